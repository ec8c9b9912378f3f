/*
 * Shows the ads of a battle and pays for those seen to the end. Each offer hands its reward to
 * Play, which marks the battle as showing a film, starts it and runs the reward from the ad's
 * callback. Money and lives are paid through Grant, while chest keys and going on after a defeat
 * are handled in their own callbacks. The interstitial pays nothing and depends on chance.
 */
#include "battle/VideoPlayerManager.h"

#include "app/FreeResourceConfig.h"
#include "app/LifetimeCanvas.h"
#include "battle/GameData.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "data/FilmRewards.h"
#include "runtime/base/Random.h"
#include "services/ApplicationEntry.h"
#include "services/Services.h"

namespace varnholt::Gameplay {

static IAd& Ad() { return Services().Ad(); }

bool VideoPlayerManager::CheckIfVideoExits() const { return Ad().IsOfferVideoAvailable(); }

// Pays whoever has seen it to its end, unless the battle is over or left by then.
static void Play(std::function<void()> reward) {
    GameData::Instance().IsPlayingVideoAds = true;  // before it begins, as it may be over at once
    Ad().ShowOfferVideo(
        [battle = Ref<GameData>(GameData::Instance()), reward = std::move(reward)](bool completed) {
            // Cleared whether or not the film was seen to its end, and before the reward runs. It
            // does not go through the battle, which may be gone by now.
            PopupFlags::IsPlayingVideoAds = false;
            // The rewards reach for GameData::Instance(), so they run only while the battle that
            // began the film still exists.
            if (completed && battle) reward();
        });
}

static void Grant(std::string_view id, RewardType type, const std::string& name, void (*pay)(int amount)) {
    // Looked up once, so that the amount paid and the amount shown in the popup are the same.
    const int amount = SceneObject::FindFirst<ReadDataAdsReward>()->GetRewardValue(id);
    pay(amount);
    LifetimeCanvas::Instance().rewardPopupController->Init({RewardItem(type, amount, true)});
    // The report counts maps from 1: MapID 0 is sent as 1.
    Analytics().SendEvent_WatchGameplayVideoRewardComplete(GameData::Instance().MapID() + 1,
                                                           "Reward: " + name);
}

void VideoPlayerManager::playVideoGameplay_ForMoney() {
    Play([] {
        GameData::Instance().PlayedGameplayVideo_ForMoney = true;
        Grant(FreeResourceConfig::REWARD_ID_VIDEOREWARD_MONEY, RewardType::Money, "Money",
              [](int gold) { GameData::Instance().IncreaseMoney(gold); });
    });
}

void VideoPlayerManager::playVideoGameplay_ForLife() {
    Play([] {
        GameData::Instance().PlayedGameplayVideo_ForLife = true;
        Grant(FreeResourceConfig::REWARD_ID_VIDEOREWARD_LIFE, RewardType::Life, "Life",
              [](int lives) { GameplayManager::Instance().gameLogicController->IncreaseHealth(lives); });
    });
}

void VideoPlayerManager::playVideoGameplay_ForOpenChestOffer() {
    Play([] {
        constexpr int kKeys = 3;
        GameData& battle = GameData::Instance();
        battle.PlayedVideoLucky = true;
        battle.ChangeOpenChestOffer();
        battle.ChangeOpenChestTurn(kKeys);
    });
}

void VideoPlayerManager::playVideoEndGame(std::function<void()> watched) {
    Play([watched = std::move(watched)] {
        GameData& battle = GameData::Instance();
        if (battle.IsGameOver) return;  // the time to decide ran out meanwhile
        // Set before watched runs, so that whatever it calls already finds the film used up.
        battle.PlayedVideoEndGame = true;
        watched();
    });
}

void VideoPlayerManager::TryToShowInterstitialAds_EndGame() {
    const int chance =
        ApplicationEntry::Instance().ReadWriteRemoteSettingData().ChanceToShowInterAds_EndGame();
    // Maps with MapID 0 and 1 never show one, whatever the chance; 2 is the first that can.
    if (Random::Percent(chance) && GameData::Instance().MapID() > 1) Ad().ShowInterstitial();
}

}  // namespace varnholt::Gameplay
