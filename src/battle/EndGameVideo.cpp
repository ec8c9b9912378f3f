/*
 * Offers lives for a film while the battle is paused. Init starts a countdown that ends in one of
 * three ways: it runs out, Skip cuts it short, or a film leads to GoOn. The first two end in
 * defeat; GoOn adds the lives and lets the battle continue.
 */
#include "battle/EndGameVideo.h"

#include "app/LifetimeCanvas.h"
#include "app/ScreenTexts.h"
#include "battle/GameData.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "battle/GameSpeedController.h"
#include "battle/VideoPlayerManager.h"
#include "data/GameConfig.h"
#include "runtime/base/Format.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

static const ReadDataEndGameVideo& Offer() { return *SceneObject::FindFirst<ReadDataEndGameVideo>(); }

int EndGameVideoController::Lives() { return Offer().GetEndGameVideoReward(); }

void EndGameVideoController::Init() {
    OpenWithScaleAnimation();
    title->text = Format(ScreenTexts::Shown(Message::GemsSoFar), GameData::Instance().GetActuallyGemAmount());
    lifeAmount->text = "+" + std::to_string(Lives());
    GameplayManager::Instance().gameSpeedController->PauseGame();
    countdown = ICountDown();
}

// The last second is a whole one, too. A film takes none.
Routine EndGameVideoController::ICountDown() {
    // Zero is shown for a second as well: a countdown time of 5 shows 5, 4, 3, 2, 1, 0 and lasts
    // six seconds.
    for (int left = Offer().GetCountdownTime(); left >= 0; --left) {
        ShowSecond(left);
        // Real seconds, because the battle's own time is paused here.
        co_await RealSeconds{1};
        while (PopupFlags::IsPlayingVideoAds) co_await NextFrame{};
    }
    OutOfTime();
}

void EndGameVideoController::ShowSecond(int left) {
    constexpr int kFew = 2;
    countdownText->text = std::to_string(left);
    countdownText->color = left <= kFew ? lastSeconds : countdownText->style.color;
    onSecond.Dispatch();
}

void EndGameVideoController::OutOfTime() {
    CloseWithScaleAnimation();
    GameplayManager::Instance().gameLogicController->Defeated();
}

void EndGameVideoController::Skip() {
    // Stopped first, or the countdown could reach OutOfTime a second time.
    countdown.Stop();
    GameplayManager::Instance().gameSpeedController->UnPauseGame();
    OutOfTime();
}

void EndGameVideoController::Watch() {
    Gameplay::VideoPlayerManager& videos = Gameplay::VideoPlayerManager::Instance();
    // Without a film the countdown simply goes on, and the player can still try again or skip.
    if (!videos.CheckIfVideoExits()) return Tell(Message::NoFilm);
    videos.playVideoEndGame([this] { GoOn(); });
}

void EndGameVideoController::GoOn() {
    countdown.Stop();
    CloseWithScaleAnimation();
    const GameplayManager& battle = GameplayManager::Instance();
    battle.gameSpeedController->UnPauseGame();
    battle.gameLogicController->IncreaseHealth(Lives());
}

COMPONENT(EndGameVideoController, GameplayPopupController) {
    FIELDS(title, lifeAmount, countdownText, lastSeconds, onSecond);
    CALLS(Watch, Skip);
}

}  // namespace varnholt
