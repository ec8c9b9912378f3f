/*
 * Shows the clock of an endless battle and, after it, the result among the player's group. The
 * popup runs two things side by side: a tween that counts the time up and then places the player's
 * row, and a routine that waits for the result to be sent. They share awaitsGroup, which decides
 * whether the leaderboard or the waiting sign is seen. A player without a group gets one read from
 * the cloud once the sending is through; if the sending fails or takes too long, he is asked to
 * try again.
 */
#include "modes/TournamentResultPopup.h"

#include "app/Localization.h"
#include "battle/BattleMode.h"
#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "services/CloudReading.h"
#include "services/Services.h"
#include "services/TournamentRecords.h"
#include "services/TournamentResult.h"

namespace varnholt {

void BattleTimeCounter::OnStart() {
    if (BattleMode::Current().IsEndless())
        UpdateTime();
    else
        SetActive(false);
}

// The text is made anew only when the whole second changes, not in each frame.
void BattleTimeCounter::OnFrame() {
    const int seconds = int(GameData::Instance().tournamentBattleTime);
    if (seconds != shownSeconds) UpdateTime();
}

// 3725 seconds give 1 hour, 62 % 60 = 2 minutes and 5 seconds, shown as 01:02:05.
void BattleTimeCounter::UpdateTime() {
    shownSeconds = int(GameData::Instance().tournamentBattleTime);
    timeValue->text =
        Format("{0:00}:{1:00}:{2:00}", shownSeconds / 3600, shownSeconds / 60 % 60, shownSeconds % 60);
    // Zero is a multiple of 60 too, so without the first test the clock would beat at the very
    // start.
    if (shownSeconds > 0 && shownSeconds % 60 == 0) beat->Play("Beat");
}

// --- the result -------------------------------------------------------------------------------------------------

// Whoever has no group has only seen himself until now.
static bool HasGroup() { return GameTools::tourplayers.size() > 1 || !GameTools::tourUserSelfInfo; }
static TimeSpan FromMilliseconds(int milliseconds) { return {milliseconds * (TimeSpan::kSecond / 1000)}; }

void TournamentResultPopupController::Init() {
    // Taken once, so that the tween, the comparison and the list all work with the same time. It
    // and awaitsGroup must be set before InitResult, which shows the list at once.
    milliseconds = int(GameData::Instance().tournamentBattleTime * 1000);
    awaitsGroup = !HasGroup();
    OpenWithScaleAnimation();
    InitResult();
    AwaitSending();
}

// The time runs up; then the player's row goes to its place.
void TournamentResultPopupController::InitResult() {
    constexpr float kSeconds = 1;
    ShowList();
    // The product is made in double because a float holds whole numbers exactly only up to
    // 16777216, and milliseconds pass that after less than five hours.
    const auto show = [this](float part) {
        timeResult->text =
            TourRankEntryManager::ToText(FromMilliseconds(int(double(milliseconds) * double(part))));
    };
    Tween::Value(*this, 0, 1, kSeconds, show)
        .SetUnscaled()
        .OnComplete(*this, &TournamentResultPopupController::ShowPlace);
}

// May run twice, after the tween and after a new group was read. The row is changed only if the
// new time is longer than the listed one, so a second run does no harm and a worse battle leaves
// the better time standing. Sorting then moves the row to its place.
void TournamentResultPopupController::ShowPlace() {
    std::vector<TourPlayerInfo>& players = GameTools::tourplayers;
    const int place = GameTools::GetYourIndex(players);
    if (place < 0) return;
    TourPlayerInfo& own = players[size_t(place)];
    if (own.isYou && own.time < FromMilliseconds(milliseconds)) {
        own.time = FromMilliseconds(milliseconds);
        own.heroIds = GameData::Instance().ListHeroesIdsSelected;
        GameTools::SortList(players);
    }
    ShowList();
}

// Alone one would always be the first.
void TournamentResultPopupController::ShowList() {
    leaderboard->SetActive(!awaitsGroup);
    waiting->SetActive(awaitsGroup);
    if (!awaitsGroup) leaderboard->SetupLeaderboard(GameTools::tourplayers);
}
// The exchange lets the list be shown only if it was still awaited; later calls do nothing.
void TournamentResultPopupController::StopWaiting() {
    if (std::exchange(awaitsGroup, false)) ShowList();
}

Routine TournamentResultPopupController::AwaitSending() {
    constexpr double kLongestWait = 20;
    constexpr float kWaitForGroup = 4;
    co_await RealSeconds{1.5f};
    const double end = Clock::RealTime() + kLongestWait;
    const auto hasEnded = [end] {
        return TournamentResult::GetState() != TournamentResult::State::OnItsWay || Clock::RealTime() > end;
    };
    co_await Until(hasEnded);
    // Nothing left to send counts as success. Any other state, including still being on its way
    // after 20 seconds, leads to the question below.
    if (TournamentResult::GetState() == TournamentResult::State::Nothing) {
        // Not awaited: the reading runs alongside, and after four seconds the waiting ends whether
        // it has answered or not.
        if (!HasGroup()) ReadNewGroup();
        co_await RealSeconds{kWaitForGroup};
        StopWaiting();
        co_return;
    }
    StopWaiting();
    // The popup may be gone when the player answers, so it is held by a Ref and tested; the result
    // is sent again in either case.
    const auto tryAgain = [popup = Ref<TournamentResultPopupController>(*this)] {
        TournamentResult::SendAgain();
        if (popup) popup->AwaitSending();
    };
    LifetimeCanvas::Instance().notifyPopupController->Init(
        GameTools::GetLocalization("CUP_NOT_SENT"), GameTools::GetLocalization("TRY_AGAIN"), tryAgain, {});
}

// Reads tourUserSelfInfo without a test, so it may be called only when HasGroup is false, which
// implies that the pointer is set. If the group is not found, the old list stays and AwaitSending
// ends the waiting.
Routine TournamentResultPopupController::ReadNewGroup() {
    const CloudReading group("Tournament/Curseasongroups/" +
                             std::to_string(GameTools::tourUserSelfInfo->curgroupid));
    co_await group;
    if (!group.Found()) co_return;
    GameTools::tourplayers = GetTourGroupList(group.As<TourGroup>(), GameTools::tourUserId);
    awaitsGroup = false;
    ShowPlace();
}

void TournamentResultPopupController::Continue() { GameplayManager::Instance().ReturnToWorldMap(); }

COMPONENT(BattleTimeCounter) { FIELDS(timeValue, beat); }
COMPONENT(TournamentResultPopupController, GameplayPopupController) {
    FIELDS(timeResult, leaderboard, waiting);
    CALLS(Continue);
}

}  // namespace varnholt
