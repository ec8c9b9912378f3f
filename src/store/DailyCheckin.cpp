/*
 * Decides what greets the player on the world map: breakfast, the daily basket, a request to rate
 * or a special offer. ArrivalOnWorldMap waits for a calm moment and then calls WorldMapCheckIn,
 * which tries them in turn and stops at the first that opens a popup. The days on which something
 * was last shown or given are saved, so coming back to the map doesn't repeat it. The basket also
 * makes up for missed days.
 */
#include "store/DailyCheckin.h"

#include <array>

#include "app/Loading.h"
#include "app/Localization.h"
#include "app/PriorityPopups.h"
#include "app/Products.h"
#include "app/Sheets.h"
#include "app/StaticMethod.h"
#include "app/WrongClock.h"
#include "data/Texts.h"
#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/Calendar.h"
#include "save/Maps.h"
#include "save/Rewards.h"
#include "save/SaleBundle.h"
#include "screens/tutorial/WorldMapTutorial.h"
#include "services/Purchases.h"
#include "services/Services.h"

namespace varnholt {

static constexpr TimeSpan kDay{TimeSpan::kSecond * 86400};

void DailyCheckinManager::WorldMapCheckIn(WorldMapTutorial& tutorial) {
    constexpr int kFirstMapWithPresents = 3;
    if (tutorial.IsShowingTutorial()) return;
    // Breakfast and special offers wait for the third map; the basket and the request to rate
    // don't.
    const bool isSettled = ReadWriteDataMap::Instance().GetMapIDUnlocked() >= kFirstMapWithPresents;
    if (isSettled && CheckDailyReward()) return;
    if (CheckDailyBooster() || AskToRate()) return;  // the basket keeps, breakfast doesn't
    if (isSettled) ShowSpecialOfferPopup();
}

// --- the basket of each day ---------------------------------------------------------------------------------------

int DailyCheckinManager::DaysSince(DateTime last, DateTime now) {
    constexpr int kMost = 15;
    // The start of Unix time stands for a player who has had no basket yet, and who gets one day's
    // worth.
    if (last == GameTools::FromUnixTimeToDateTime(0)) return 1;
    // Also covers a last day that lies in the future, which gives nothing and keeps the loop below
    // from running.
    if (now.Date() <= last.Date()) return 0;
    int days = 0;
    // Dates are compared, not hours: from 23:00 to 01:00 the next morning counts as one day. After
    // 20 days away the loop stops at 15.
    while (last.Date() != now.Date() && days < kMost) {
        const int before = last.DayOfYear();
        last = last + kDay;
        ++days;
        Log::Info(Format("___Counting daily booster day, lastcheck before {0} and after {1}, target {2}",
                         before, last.DayOfYear(), now.DayOfYear()));
    }
    return days;
}

// Each day has one kind of thing, chosen by its number. With 3 kinds, today 100 and 2 days due,
// days 99 and 100 give kinds 0 and 1. The list of kinds must not be empty and the duration must be
// above zero; CheckDailyBooster sees to both.
std::vector<RewardItem> DailyCheckinManager::Basket(const SaleBundleConfigData& booster, int days) {
    std::vector<RewardItem> things;
    const int today = StaticMethod::Today();
    for (int day = today - days + 1; day <= today; ++day) {
        const size_t kind = size_t(day) % booster.itemids.size();
        // A day's share of the whole bundle in whole numbers: 30 pieces over 30 days give 1, and 7
        // over 3 give 2.
        const int amount = booster.itemquatities.at(kind) / booster.subcribedur;
        // After more days than there are kinds, a kind comes round again. Its amount is added to
        // the entry already there, so the popup shows it once.
        const auto same = std::ranges::find(things, booster.itemids[kind], &RewardItem::itemID);
        if (same == things.end())
            things.emplace_back(RewardType::Item, booster.itemids[kind], amount, true);
        else
            same->value += amount;
    }
    return things;
}

// A single thing also tells what it does.
static std::string About(const std::vector<RewardItem>& things) {
    const PowerupItemDescription& words = PowerupItemDescription::Instance();
    std::string names;
    for (const RewardItem& thing : things)
        names += (names.empty() ? "" : " · ") + words.GetName(thing.itemID);
    return things.size() == 1 ? names + "\n" + words.GetDescription(things[0].itemID) : names;
}

bool DailyCheckinManager::CheckDailyBooster() {
    constexpr int kDailyBooster = 0;
    const DateTime now = GameTools::GetNow();
    const DateTime last =
        NotAfter(EndOfToday(), GameTools::GetLastTimeCheckInSubscription(kDailyBooster), "daily_basket");
    Log::Info(
        Format("__Check daily booster: lastCheckIn day {0}, today {1}", last.DayOfYear(), now.DayOfYear()));
    const SaleBundleConfigData* booster = StoreBundleData::GetDataSaleBundle("vh.sale.bundle.dailybooster");
    // Written back before the early return, so the time that NotAfter gave is kept even when no
    // basket is due.
    GameTools::SetLastTimeCheckInSubscription(kDailyBooster, last);
    const int days = DaysSince(last, now);
    if (days == 0 || !booster || booster->subcribedur <= 0 || booster->itemids.empty()) return false;
    // Today is noted only when there is a basket to give, so missing bundle data doesn't use up
    // the days. From here on a second call on the same date finds 0 days.
    GameTools::SetLastTimeCheckInSubscription(kDailyBooster, now);
    const std::vector<RewardItem> rewards = Basket(*booster, days);
    // The things are given before the popup is made, so they don't depend on the player closing
    // it.
    for (const RewardItem& reward : rewards) GiveReward(reward);
    PriorityPopupManager& queue = PriorityPopupManager::Instance();
    auto& popup = queue.CreatePopup(*queue.rewardPopupTemplate, PopupPriorityEnum::Normal);
    // The template has to be a RewardPriorityPopupController; with any other kind this cast
    // throws.
    auto& basket = dynamic_cast<RewardPriorityPopupController&>(popup);
    basket.SetRewardData(rewards, GameTools::GetLocalization("dailyBooster"));
    basket.about->text = About(rewards);
    return true;
}

// --- what else is due ---------------------------------------------------------------------------------------------

// By itself once a day. Whoever closes it finds it behind its button.
bool DailyCheckinManager::CheckDailyReward() {
    constexpr std::string_view kLastDay = "dayOfBreakfast";
    auto& saved = ReadWriteDataDailyReward::Instance();
    const int today = StaticMethod::Today();
    // Two reasons to stay quiet: the current day's reward has been received, or the popup has
    // already come up today.
    if (saved.IsReceivedReward(saved.GetCurrentDay()) || KeyValueStore::GetInt(kLastDay) == today)
        return false;
    KeyValueStore::SetInt(kLastDay, today);
    PriorityPopupManager& queue = PriorityPopupManager::Instance();
    queue.CreatePopup(*queue.dailyRewardPopupTemplate, PopupPriorityEnum::Normal);
    return true;
}

bool DailyCheckinManager::AskToRate() {
    // Reading the mark also clears it, so one mark leads to one request.
    if (!std::exchange(isRatingDue, false)) return false;
    PriorityPopupManager& queue = PriorityPopupManager::Instance();
    queue.CreatePopup(*queue.ratePopupTemplate, PopupPriorityEnum::Normal);
    return true;
}

// Every third day at most, never the same twice in a row, and nothing that the player can't pay.
void DailyCheckinManager::ShowSpecialOfferPopup() {
    constexpr int kDaysBetween = 3;
    constexpr std::string_view kLast = "lastSpecialOffer";
    const int today = StaticMethod::Today();
    // After an offer on day 100, day 102 brings none and day 103 may. The absolute distance
    // matters when the clock goes back: on day 90 it is 10, so offers don't wait for day 103 to
    // return.
    if (std::abs(today - KeyValueStore::GetInt(kDayOfOffer)) < kDaysBetween) return;
    PriorityPopupManager& queue = PriorityPopupManager::Instance();
    // The position here is also the index of the pack and of its product, so all three orders have
    // to agree.
    const std::array offers{queue.offerStarterPopup, queue.offerTrioPopup, queue.offerLandskyPopup,
                            queue.offerTwoGodPopup};
    const IInappPurchase& till = Services().InApPurchase();
    for (int index = 0; index < int(offers.size()); ++index) {
        // Without a saved offer, -1 matches no index. The first that passes is taken, so while all
        // four are available and within reach, 0 and 1 take turns.
        if (KeyValueStore::GetInt(kLast, -1) == index ||
            !ReadWriteDataSaleBundle::Instance().IsSpecialPackAvailable(index) ||
            !till.IsWithinReach(MarketingConfig::productIDSpecialPack.at(size_t(index))))
            continue;
        // Day and index are saved only for an offer that is shown. If none fits, the next visit
        // looks again.
        KeyValueStore::SetInt(kDayOfOffer, today);
        KeyValueStore::SetInt(kLast, index);
        queue.CreatePopup(*offers[size_t(index)], PopupPriorityEnum::Normal);
        return;
    }
}

Routine ArrivalOnWorldMap::CheckIn() {
    constexpr float kQuiet = 0.4f;
    for (float quiet = 0; quiet < kQuiet; quiet += Clock::DeltaTime()) {
        co_await NextFrame{};
        const Loading* curtain = Loading::Existing();
        const bool isElsewhere = SceneObject::FindFirst<GameplayPopupController>();  // such as at the camp
        // The quiet time has to be unbroken: after 0.3 seconds of calm, a popup or the loading
        // curtain starts the count again from zero.
        if (PopupFlags::IsAnyTutorialPopupOpen || isElsewhere || (curtain && curtain->IsLoading())) quiet = 0;
    }
    // Nothing happens when no manager exists by then; this lookup doesn't count on one.
    if (DailyCheckinManager* presents = DailyCheckinManager::Existing()) presents->WorldMapCheckIn(*tutorial);
}

COMPONENT(DailyCheckinManager) {}
COMPONENT(ArrivalOnWorldMap) { FIELDS(tutorial); }

}  // namespace varnholt
