/*
 * Works out what an entry into the cup costs, shows it, and lets the player in for gems or a
 * watched film. A stored count of entries and a stored time of the next free one carry the state;
 * once that time has come, Refresh sets the count back to 0. Both buttons go straight to the
 * line-up if an entry is already paid, and otherwise reach it through Enter.
 */
#include "screens/cup/Entry.h"

#include "app/GameEventCenter.h"
#include "app/LifetimeCanvas.h"
#include "app/Localization.h"
#include "app/ScreenTexts.h"
#include "app/Tournament.h"
#include "app/WrongClock.h"
#include "data/MapRules.h"
#include "runtime/base/Format.h"
#include "runtime/scene/Describe.h"
#include "screens/cup/StartGame.h"
#include "screens/cup/TournamentPopup.h"
#include "services/BuyForGems.h"
#include "services/Services.h"

namespace varnholt {

void TournamentEntryController::OnCreate() { cup = GetComponent<TournamentPopupController>(); }

// --- what it costs ----------------------------------------------------------------------------------------------

// None without the league's prices: they come from outside.
static std::optional<int> EntryPrice() {
    // An entry paid for but not yet used costs 0. The league's prices are looked for only when the
    // count is above 0, so the first entry of a round does without them.
    if (GameTools::HasPaidTourEntry()) return 0;
    const auto& prices = MapRuleParameter::Instance().leagueIndexToPriceConstants;
    if (GameTools::GetNumOfPlayTourCount() > 0 &&
        !prices.contains(GameTools::tourUserSelfInfo.value().curtier))
        return {};
    return GameTools::GetGemQuantityTostartTour(false);
}

static constexpr TimeSpan kFreeEvery{12 * 3600 * TimeSpan::kSecond};

void TournamentEntryController::Refresh() {
    const DateTime now = DateTime::DeviceNow();
    // The limit given to NotAfter is twelve hours from now, the longest wait that an entry sets.
    // The result is written back for later readings.
    const DateTime free =
        NotAfter(now + kFreeEvery, GameTools::ReadTimeStamp(NEXT_FREE_TIME_KEY), NEXT_FREE_TIME_KEY);
    GameTools::WriteTimeStamp(NEXT_FREE_TIME_KEY, free);
    const TimeSpan left = free - now;
    const bool isFree = left <= TimeSpan();
    // The count must be cleared before EntryPrice reads it below. A wait of exactly zero is
    // already free.
    if (isFree) GameTools::SaveNumOfPlayTourCount(0);
    nextFree->text =
        isFree ? "" : Format(GameTools::GetLocalization("FREE_ENTRY_TEXT"), GameTools::GetTimeText(left));
    nextFree->transform().Parent()->object().SetActive(!isFree);
    const std::optional<int> gems = EntryPrice();
    // An empty price is not equal to 0, so the gem stays beside the "?" and goes only when the
    // entry is free.
    gem->SetActive(gems != 0);
    price->text = !gems ? "?" : *gems > 0 ? std::to_string(*gems) : ScreenTexts::Shown(Message::Free);
}

void TournamentEntryController::LookForFilm() {
    // Kept for the tap, which tests this answer and does not ask again.
    isFilmThere = Services().Ad().IsOfferVideoAvailable();
    noFilm->SetActive(!isFilmThere);
}

// --- entering ---------------------------------------------------------------------------------------------------

bool TournamentEntryController::IsReadyToStart() const {
    if (Services().IsOnline()) return cup->IsReady();
    Tell(Message::Offline);
    return false;
}

void TournamentEntryController::OnStartWithGemButtonClicked() {
    if (!IsReadyToStart()) return;
    const std::optional<int> gems = EntryPrice();
    if (!gems)
        return LifetimeCanvas::Instance().notifyPopupController->Init(
            GameTools::GetLocalization("CUP_NO_ANSWER"));
    // Enter is passed over here, or the same entry would be counted twice.
    if (GameTools::HasPaidTourEntry()) return lineUp->Init();
    BuyForGems(*gems, [this] { Enter(); });
}

void TournamentEntryController::OnStartWithAdsButtonClicked() {
    if (!IsReadyToStart()) return;
    if (GameTools::HasPaidTourEntry()) return lineUp->Init();
    if (!isFilmThere) return Tell(Message::NoFilm);
    // The film may outlast this screen, so the callback holds a Ref and tests it. A film broken
    // off lets nobody in.
    Services().Ad().ShowOfferVideo([entry = Ref<TournamentEntryController>(*this)](bool completed) {
        if (completed && entry) entry->Enter();
    });
}

void TournamentEntryController::Enter() {
    // Set before counting, because the Refresh in there reads it and then shows the entry as paid.
    GameTools::SetTourEntryPaid(true);
    IncreaseNumOfPlayTime();
    GameEventCenter::Instance().Trigger(GameEventType::EventPlayTournament,
                                        EventTriggerData(EventTriggerType::PlayTournament, 1, true));
    lineUp->Init();
}

void TournamentEntryController::IncreaseNumOfPlayTime() {
    const int count = GameTools::GetNumOfPlayTourCount();
    // Only the first entry of a round starts the twelve hours. Going from 0 to 1 writes the time;
    // going from 1 to 2 leaves it as it was.
    if (count == 0) GameTools::WriteTimeStamp(NEXT_FREE_TIME_KEY, DateTime::DeviceNow() + kFreeEvery);
    GameTools::SaveNumOfPlayTourCount(count + 1);
    Refresh();
}

COMPONENT(TournamentEntryController) {
    FIELDS(lineUp, price, gem, nextFree, noFilm);
    CALLS(OnStartWithGemButtonClicked, OnStartWithAdsButtonClicked);
}

}  // namespace varnholt
