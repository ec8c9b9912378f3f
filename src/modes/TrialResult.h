// The end of a daily trial: how many waves were held, and which missions that pays.
#pragma once

#include <array>

#include "app/Buttons.h"
#include "app/Popups.h"
#include "data/DailyTrials.h"
#include "runtime/animation/Animator.h"
#include "runtime/ui/Control.h"

namespace varnholt {

enum class BattleStatus;

// The missions of the last battle. Each is paid as soon as its waves are held; the popup only shows them.
class TrialMissions {
public:
    static constexpr int kTiers = 3, kWavesPerTier = 3;

    static void Begin(int day);
    static void Pay(int wavesPassed);

    static inline int day = 0, wavesPassed = 0;
    static inline int doneBefore = -1;  // when the battle began
    static bool IsReached(int tier);
    // Of that tier's part of the bar; 0 or less: it stays empty.
    static int WavesIn(int tier) { return std::min(wavesPassed - tier * kWavesPerTier, kWavesPerTier); }
};

class RewardController : public CustomComponent {
public:
    int missionTier = 0;
    Ref<Animator> animator;
    Ref<Image> rewardAvatar;
    Ref<Text> rewardQuantity, waveRank;

    void InitRewardInfor();

protected:
    void OnStart() override;

private:
    void ProcessReward();
};

class RewardGroupController : public CustomComponent {
public:
    Ref<SceneObject> continueButton;
    Ref<RectTransform> rankBar;
    float minValue = 0, maxValue = 0;
    std::vector<Ref<RewardController>> listRewardController;

    void Init();
    // In one step instead of one for each mission.
    void UpdateRankBar_Victory() { UpdateRankBar(); }
    void UpdateRankBar_Defeat() { UpdateRankBar(); }

private:
    Routine UpdateRankBarResult();
    Routine UpdateRankBar();
    void Grow(int waves, float seconds);
};

// Shows what it takes for the hero of the day to stay. It is gone once he does.
class WatchOfferButtonController : public ButtonController {
public:
    void TurnOffButton() { SetActive(false); }
};

class DailyTrialResultPopupController : public GameplayPopupController {
public:
    Ref<Text> wavePassedAmount, title, message;
    Ref<RewardGroupController> rewardGroupController;
    Ref<SceneObject> content;
    Ref<FigureRenderer> hero, pet;  // of the day
    Ref<WatchOfferButtonController> watchOffer;

    using GameplayPopupController::Init;
    void Init(BattleStatus battleStatus);
    void TryToContinue();  // a hero who was lent may want to stay
    void Continue();
    bool GoBack() override { return true; }  // it wants an answer

private:
    void UpdateWavePassedAmount();
    static int HeroToOffer();  // -1: nobody, or he has been here today

    bool isLeaving = false;
};

// The waves and their missions, during the battle.
class WaveRankBarController : public CustomComponent {
public:
    Ref<RectTransform> rankBar;
    float minValue = 0, maxValue = 0;
    std::vector<Ref<Image>> chestBox;
    std::vector<Ref<Text>> waveRank;
    Sprite reached;

    void UpdateRankBar();  // to the waves that are held by now

protected:
    void OnCreate() override;
    void OnFrame() override { UpdateRankBar(); }

private:
    void OpenChests();

    std::vector<int> waveRanks;
    int shown = 0;  // waves
};

}  // namespace varnholt
