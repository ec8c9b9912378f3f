/*
 * Pays the missions of a daily trial and shows them, on a bar during the battle and in a popup
 * after it. TrialMissions holds what all of them share: the day, the waves passed and the tier
 * done before this battle. WaveRankBarController starts it with Begin, Pay then notes the waves
 * and hands out rewards, and the popup afterwards only replays what has already been given. Begin
 * must therefore come before Pay, and Pay before the popup.
 */
#include "modes/TrialResult.h"

#include "app/LifetimeCanvas.h"
#include "app/Localization.h"
#include "app/ModeManager.h"
#include "app/ScreenTexts.h"
#include "app/StaticMethod.h"
#include "app/UISoundManager.h"
#include "battle/BattleMode.h"
#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/Calendar.h"
#include "save/Heroes.h"
#include "save/Rewards.h"

namespace varnholt {

// --- missions ----------------------------------------------------------------------------------------------------

// Each belongs to its own part of the bar: one that asks for fewer waves still waits for the first of them.
bool TrialMissions::IsReached(int tier) {
    // A tier without waves of its own is not reached even if its number is met: with 6 waves
    // passed and 4 required, it still fails while WavesIn gives 0.
    return WavesIn(tier) > 0 &&
           wavesPassed >= DailyTrialParameter::Instance().GetRewardParameter(day, tier).wave_require;
}

// doneBefore is a snapshot. Pay moves the saved tier on during the battle, and without the older
// value the popup would take each new reward for one received earlier.
void TrialMissions::Begin(int trialDay) {
    day = trialDay;
    wavesPassed = 0;
    doneBefore = ReadWriteDataDailyTrial::Instance().GetDoneMissionTier(day);
}

// Can be called after each wave. It begins behind the last saved tier and stops at the first one
// not reached: with tier 0 saved and tier 1 reached, it pays tier 1, and the next call starts at
// tier 2. Tier 0 is paid only if the saved value is -1.
void TrialMissions::Pay(int waves) {
    ReadWriteDataDailyTrial& saved = ReadWriteDataDailyTrial::Instance();
    wavesPassed = std::clamp(waves, 0, kTiers * kWavesPerTier);
    for (int tier = saved.GetDoneMissionTier(day) + 1; tier < kTiers && IsReached(tier); ++tier) {
        // Marked before the rewards are given, so that a tier cut short in between is not paid a
        // second time.
        saved.SetDoneMissionTier(day, tier);
        for (const RewardItem& reward : DailyTrialParameter::Instance().GetRewards(day, tier))
            GiveReward(reward);
    }
}

void RewardController::OnStart() {
    waveRank->text = std::to_string(
        DailyTrialParameter::Instance().GetRewardParameter(TrialMissions::day, missionTier).wave_require);
}

// Compares with doneBefore and not with the saved tier, which Pay has already raised. A tier done
// in an earlier battle opens empty.
void RewardController::InitRewardInfor() {
    if (TrialMissions::doneBefore < missionTier)
        ProcessReward();
    else
        animator->Play("OpenNoReward");
}

void RewardController::ProcessReward() {
    animator->Play("OpenReward");
    const std::vector<RewardItem> rewards =
        DailyTrialParameter::Instance().GetRewards(TrialMissions::day, missionTier);
    // Only the last reward of the tier is pictured, though Pay has given them all. With no rewards
    // the picture and the number stay as they were.
    if (!rewards.empty()) {
        GameTools::SetRewardSprite(rewards.back(), *rewardAvatar);
        rewardQuantity->text = std::to_string(rewards.back().value);
    }
    UISoundManager::Instance().PlayluckyChestSound();
}

// --- the bar -----------------------------------------------------------------------------------------------------

void RewardGroupController::Init() {
    // The button does more than look hidden: TryToContinue refuses to go on while it is inactive,
    // so the player can't leave before the bar is done.
    continueButton->SetActive(false);
    rankBar->SetWidth(0);
    UpdateRankBarResult();
}

// Fills the bar part by part, adding up the waves: if WavesIn gives 10 and then 4, it grows to 10,
// rests for 0.3 seconds and grows on to 14. A chest opens only when the bar has arrived at the end
// of its part. The first tier without waves ends the run.
Routine RewardGroupController::UpdateRankBarResult() {
    // One duration for each tier; it is indexed by tier, so it must have at least kTiers entries.
    static constexpr float kSeconds[] = {1, 0.75f, 0.5f}, kPause = 0.3f;
    int waves = 0;
    for (int tier = 0; tier < TrialMissions::kTiers && TrialMissions::WavesIn(tier) > 0; ++tier) {
        if (tier > 0) co_await Seconds{kPause};
        waves += TrialMissions::WavesIn(tier);
        Grow(waves, kSeconds[tier]);
        co_await Seconds{kSeconds[tier]};
        if (TrialMissions::IsReached(tier)) listRewardController.at(size_t(tier))->InitRewardInfor();
    }
    continueButton->SetActive(true);
}

Routine RewardGroupController::UpdateRankBar() {
    constexpr float kSeconds = 2;
    rankBar->SetWidth(0);
    Grow(TrialMissions::wavesPassed, kSeconds);
    co_await Seconds{kSeconds};
    continueButton->SetActive(true);
    for (int tier = 0; tier < TrialMissions::kTiers; ++tier)
        if (TrialMissions::IsReached(tier)) listRewardController.at(size_t(tier))->InitRewardInfor();
}

// Starts from the present width, so one part joins the last without a jump. With a maxValue of 600
// and 30 waves a wave is 20 wide, and 14 waves reach 280. The lower bound of 1 prevents a division
// by zero.
void RewardGroupController::Grow(int waves, float seconds) {
    const float unit = maxValue / float(std::max(GameData::Instance().TotalWave, 1));
    Tween::Value(*this, rankBar->Size().x, unit * float(waves), seconds, [this](float width) {
        rankBar->SetWidth(width);
    }).SetEase(Ease::Linear);
}

// --- the popup ---------------------------------------------------------------------------------------------------

void DailyTrialResultPopupController::Init(BattleStatus) {
    OpenWithScaleAnimation();
    // Praise depends on the first mission and not on the status of the battle, which this method
    // ignores.
    title->text = GameTools::GetLocalization(TrialMissions::IsReached(0) ? "WELL_HELD" : "SUPPER_IS_COLD");
    const bool wasAllTaken = TrialMissions::doneBefore == ReadWriteDataDailyTrial::missionDoneMaxTier;
    message->text =
        wasAllTaken ? GameTools::GetLocalization("TRIAL_TAKEN") : ScreenTexts::Shown(BattleMode::kHeldCounts);
    // The first hero lent that day stands for all of them; hero 3 appears with pet_1003. On a day
    // without lent heroes the figures are left alone.
    const std::vector<int> heroes = DailyTrialParameter::Instance().getListInputHeroesID(TrialMissions::day);
    if (!heroes.empty()) {
        hero->figure.SetFigure(&Figure::Load("hero_" + std::to_string(heroes.front())));
        pet->figure.SetFigure(&Figure::Load("pet_" + std::to_string(1000 + heroes.front())));
    }
    for (const auto& host : {hero, pet}) host->Ensure<Animator>().Play("Idle");
    watchOffer->SetActive(HeroToOffer() >= 0);
    rewardGroupController->Init();
    UpdateWavePassedAmount();
}

void DailyTrialResultPopupController::UpdateWavePassedAmount() {
    constexpr float kSeconds = 2;
    wavePassedAmount->text = "0";
    Tween::Value(*this, 0, float(TrialMissions::wavesPassed), kSeconds, [this](float waves) {
        // int cuts off the fraction, so a tween that ends at 6.9999 would show 6 instead of 7
        // without the small addition.
        wavePassedAmount->text = std::to_string(int(waves + 0.001f));
    }).SetEase(Ease::Linear);
}

static constexpr std::string_view kLastOffer = "dayOfTrialOffer";

// Gives the first lent hero, or -1 if there is nothing to offer. An offer is made at most once a
// day, not on the first or last day of the trial, and only if the player owns none of the lent
// heroes. It is asked when the popup opens and again when the player goes on, since the store's
// answer may have changed.
int DailyTrialResultPopupController::HeroToOffer() {
    const int day = TrialMissions::day;
    const std::vector<int> heroes = DailyTrialParameter::Instance().getListInputHeroesID(day);
    if (KeyValueStore::GetInt(kLastOffer) == StaticMethod::Today()) return -1;
    const auto isOwned = [](int lent) { return ReadWriteDataHero::Instance().IsHeroOwned(lent); };
    const bool isOffered = day > ReadWriteDataDailyTrial::minDay && day < ReadWriteDataDailyTrial::maxDay &&
                           !heroes.empty() && std::ranges::none_of(heroes, isOwned);
    StoreDoor* store = StoreDoor::Existing();
    return isOffered && store && store->CanOffer(heroes.front()) ? heroes.front() : -1;
}

void DailyTrialResultPopupController::TryToContinue() {
    if (isLeaving || !rewardGroupController->continueButton->IsActive()) return;
    if (const int offered = HeroToOffer(); offered >= 0) {
        StoreDoor* store = StoreDoor::Existing();
        // Noted before the store is asked, so HeroToOffer gives -1 for the rest of the day and
        // pressing again leads straight to the map.
        KeyValueStore::SetInt(kLastOffer, StaticMethod::Today());
        store->OfferHero(offered);
        // If the store did not take up the offer after all, the player goes on to the map as usual
        // and is not left in front of an empty popup.
        if (store->IsOffering()) {  // which leads on to the map
            isLeaving = true;
            return content->SetActive(false);
        }
    }
    Continue();
}

void DailyTrialResultPopupController::Continue() {
    isLeaving = true;
    GameplayManager::Instance().ReturnToWorldMap();
}

// --- during the battle -------------------------------------------------------------------------------------------

void WaveRankBarController::OnCreate() {
    SetActive(ModeManager::Instance().gameMode == GameMode::DailyTrialMode);
    // In other modes the bar is off and must not touch the shared state of the trial.
    if (!object().IsActive()) return;
    TrialMissions::Begin(ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex());
    waveRanks = DailyTrialParameter::Instance().GetListWaveRank(TrialMissions::day);
    // Each chest needs a text and a rank at the same index; at() throws if either list is shorter.
    for (size_t i = 0; i < chestBox.size(); ++i) {
        chestBox[i]->greyness = 1;
        waveRank.at(i)->text = std::to_string(waveRanks.at(i));
    }
}

void WaveRankBarController::UpdateRankBar() {
    constexpr float kSeconds = 0.2f;
    // Without a change there is no new tween. The chests are opened only when the bar has arrived:
    // with a maxValue of 400, 5 of 20 waves bring it to 100.
    if (shown == TrialMissions::wavesPassed) return;
    shown = TrialMissions::wavesPassed;
    Tween::Value(*this, rankBar->Size().x, maxValue * float(shown) / float(GameData::Instance().TotalWave),
                 kSeconds, [this](float width) { rankBar->SetWidth(width); })
        .SetEase(Ease::Linear)
        .OnComplete(*this, &WaveRankBarController::OpenChests);
}

void WaveRankBarController::OpenChests() {
    constexpr float kLarge = 1.5f, kSeconds = 0.3f;
    for (size_t i = 0; i < chestBox.size(); ++i) {
        // A greyness of 0 also serves as the mark of an open chest, so each one changes its
        // picture and springs from 1.5 back to its size only once.
        if (shown < waveRanks[i] || chestBox[i]->greyness == 0) continue;
        chestBox[i]->greyness = 0;
        chestBox[i]->sprite = reached;
        chestBox[i]->transform().SetLocalScale(kLarge);
        Tween::Scale(chestBox[i]->transform(), 1, kSeconds);
    }
}

COMPONENT(RewardController) { FIELDS(missionTier, animator, rewardAvatar, rewardQuantity, waveRank); }
COMPONENT(RewardGroupController) {
    FIELDS(continueButton, rankBar, minValue, maxValue, listRewardController);
    CALLS(UpdateRankBar_Victory, UpdateRankBar_Defeat);
}
COMPONENT(WatchOfferButtonController, ButtonController) {}
COMPONENT(DailyTrialResultPopupController, GameplayPopupController) {
    FIELDS(wavePassedAmount, rewardGroupController, content, title, message, hero, pet, watchOffer);
    CALLS(TryToContinue);
}
COMPONENT(WaveRankBarController) {
    FIELDS(rankBar, minValue, maxValue, chestBox, waveRank, reached);
    CALLS(UpdateRankBar);
}

}  // namespace varnholt
