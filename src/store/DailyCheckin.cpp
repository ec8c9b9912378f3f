#include "store/DailyCheckin.h"

#include <array>

#include "app/Loading.h"
#include "app/Localization.h"
#include "app/PriorityPopups.h"
#include "app/Products.h"
#include "app/Sheets.h"
#include "app/WrongClock.h"
#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/Calendar.h"
#include "save/Maps.h"
#include "save/Rewards.h"
#include "save/SaleBundle.h"
#include "screens/tutorial/WorldMapTutorial.h"

namespace varnholt {

static constexpr TimeSpan kDay{TimeSpan::kSecond * 86400};

void DailyCheckinManager::WorldMapCheckIn(WorldMapTutorial& tutorial) {
    constexpr int kFirstMapWithPresents = 3;
    if (tutorial.IsShowingTutorial()) return;
    CheckDailyBooster();
    if (ReadWriteDataMap::Instance().GetMapIDUnlocked() < kFirstMapWithPresents) return;
    CheckDailyReward();
    ShowSpecialOfferPopup();
}

// --- the basket of each day ---------------------------------------------------------------------------------------

int DailyCheckinManager::DaysSince(DateTime last, DateTime now) {
    constexpr int kMost = 15;
    if (last == GameTools::FromUnixTimeToDateTime(0)) return 1;
    if (now.Date() <= last.Date()) return 0;
    int days = 0;
    while (last.Date() != now.Date() && days < kMost) {
        const int before = last.DayOfYear();
        last = last + kDay;
        ++days;
        Log::Info(Format("___Counting daily booster day, lastcheck before {0} and after {1}, target {2}",
                         before, last.DayOfYear(), now.DayOfYear()));
    }
    return days;
}

void DailyCheckinManager::CheckDailyBooster() {
    constexpr int kDailyBooster = 0;
    const DateTime now = GameTools::GetNow();
    const DateTime last =
        NotAfter(EndOfToday(), GameTools::GetLastTimeCheckInSubscription(kDailyBooster), "daily_basket");
    Log::Info(
        Format("__Check daily booster: lastCheckIn day {0}, today {1}", last.DayOfYear(), now.DayOfYear()));
    const SaleBundleConfigData* booster = StoreBundleData::GetDataSaleBundle("vh.sale.bundle.dailybooster");
    GameTools::SetLastTimeCheckInSubscription(kDailyBooster, last);
    const int days = DaysSince(last, now);
    if (days == 0 || !booster || booster->subcribedur <= 0) return;
    GameTools::SetLastTimeCheckInSubscription(kDailyBooster, now);
    std::vector<RewardItem> rewards;
    for (size_t i = 0; i < booster->itemids.size(); ++i) {
        const int amount = booster->itemquatities.at(i) / booster->subcribedur * days;
        GiveReward(rewards.emplace_back(RewardType::Item, booster->itemids[i], amount, true));
    }
    PriorityPopupManager& queue = PriorityPopupManager::Instance();
    auto& popup = queue.CreatePopup(*queue.rewardPopupTemplate, PopupPriorityEnum::Normal);
    dynamic_cast<RewardPriorityPopupController&>(popup).SetRewardData(
        rewards, GameTools::GetLocalization("dailyBooster"));
}

// --- what else is due ---------------------------------------------------------------------------------------------

void DailyCheckinManager::CheckDailyReward() {
    auto& saved = ReadWriteDataDailyReward::Instance();
    if (saved.IsReceivedReward(saved.GetCurrentDay())) return;
    PriorityPopupManager& queue = PriorityPopupManager::Instance();
    queue.CreatePopup(*queue.dailyRewardPopupTemplate, PopupPriorityEnum::Normal);
}

void DailyCheckinManager::ShowSpecialOfferPopup() {
    constexpr std::string_view kLastDay = "LastDayShowSpecialOffer";
    const int today = GameTools::GetNow().DayOfYear();
    if (KeyValueStore::GetInt(kLastDay) == today && !firstTimeOfSession) return;
    KeyValueStore::SetInt(kLastDay, today);
    firstTimeOfSession = false;
    PriorityPopupManager& queue = PriorityPopupManager::Instance();
    const std::array offers{queue.offerStarterPopup, queue.offerTrioPopup, queue.offerLandskyPopup,
                            queue.offerTwoGodPopup};
    const int index = ReadWriteDataSaleBundle::Instance().GetCurrentAvailableSpeciakPackIndex();
    if (index >= 0 && index < int(offers.size()))
        queue.CreatePopup(*offers[size_t(index)], PopupPriorityEnum::Normal);
}

Routine ArrivalOnWorldMap::CheckIn() {
    constexpr float kQuiet = 0.4f;
    for (float quiet = 0; quiet < kQuiet; quiet += Clock::DeltaTime()) {
        co_await NextFrame{};
        const Loading* curtain = Loading::Existing();
        if (PopupFlags::IsAnyTutorialPopupOpen || (curtain && curtain->IsLoading())) quiet = 0;
    }
    if (DailyCheckinManager* presents = DailyCheckinManager::Existing()) presents->WorldMapCheckIn(*tutorial);
}

COMPONENT(DailyCheckinManager) {}
COMPONENT(ArrivalOnWorldMap) { FIELDS(tutorial); }

}  // namespace varnholt
