/*
 * Plays an enemy's animations and sounds, offers the card of a newly met kind and rolls for gems.
 * The animator is looked up once, while OnAppear sets what differs from one life to the next.
 * States choose the animation; a separate component sets its pace from the movement controller's
 * speed on each frame.
 */
#include "enemies/EnemyPresentation.h"

#include <algorithm>

#include "app/Config.h"
#include "battle/BattleCamera.h"
#include "battle/BattleMode.h"
#include "battle/GameData.h"
#include "battle/NewCards.h"
#include "enemies/EnemyModel.h"
#include "runtime/animation/Animator.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "save/FirstMeetings.h"
#include "units/Effects.h"
#include "units/Pickups.h"
#include "units/UnitSounds.h"

namespace varnholt {

// --- animation ---------------------------------------------------------------------------------------------

void EnemyAnimationController::Initialize() { animator = enemyModel->GetComponentInChildren<Animator>(true); }

// OriginSpeed is set in the movement controller's own OnAppear, which has to run before this one.
void EnemyAnimationController::OnAppear() {
    animator->walkingSpeed = enemyModel->movementController->OriginSpeed;
    animator->speed = 1;
}

void EnemyAnimationController::Play(const std::string& name) { animator->Play(name); }
// The walking state asks again on its steps, so only a change reaches the animator.
void EnemyAnimationController::ToRunState(const std::string& name) {
    if (animator->State() != name) Play(name);
}

void EnemyAnimationController::ToDieState() {
    // A stun may have left the speed at 0, and nothing corrects it once the enemy is dead; the
    // death would stand still.
    animator->speed = 1;
    Play(animDie);
}

// Mirrors whatever way it faces now, so a second call undoes the first.
void EnemyAnimationController::TurnBack() {
    const Vector3 scale = enemyModel->transform().LocalScale();
    enemyModel->transform().SetLocalScale({-scale.x, scale.y, 1});
}

void EnemyAnimationSpeedController::Initialize() {
    animator = enemyModel->GetComponentInChildren<Animator>(true);
}

void EnemyAnimationSpeedController::OnFrame() {
    constexpr float kFastest = 2;
    if (!enemyModel->IsAlive) return;
    const EnemyMovementController& movement = *enemyModel->movementController;
    // Half the speed gives half the pace. An enemy whose row gives it no speed plays at 1, which
    // also avoids a division by zero. This holds for attacks as well, not just for walking.
    animator->speed =
        movement.OriginSpeed > 0 ? std::clamp(movement.Speed / movement.OriginSpeed, 0.f, kFastest) : 1;
}

// --- sound -------------------------------------------------------------------------------------------------

void EnemySoundController::OnCreate() { audioSource = GetComponent<AudioSource>(); }

void EnemySoundController::PlayAttack() {
    PlayBlow(*audioSource, attack);
    if (haveVibrateScreenOnAttack) CameraController::Instance().ShakeNormal();
}

void EnemySoundController::PlayDead() {
    if (Random::Percent(playDeadSoundRate)) Play(dead);
}

void EnemySoundController::Play(const AudioClip& clip) { PlayInBattle(*audioSource, clip); }

void EnemyFirstTimeAppear::OnAppear() {
    UnlockedEnemies* met = UnlockedEnemies::Existing();
    if (!met || !met->IsEnemyFirstTime(enemyModel->Id)) return;
    if (auto* cards = NewEnemyInformationUIManager::Existing()) cards->TryActivateButton(enemyModel->Id);
}

// --- what it leaves behind ---------------------------------------------------------------------------------

void EnemyDropGemController::OnAppear() {
    const Config& config = Config::Instance();
    const int plays = GameData::Instance().PlayCountMapInCampaign;
    const int share = plays == 0   ? config.FirstTimeGemTakenPercentage
                      : plays == 1 ? config.SecondTimeGemTakenPercentage
                                   : config.ThirdTimeGemTakenPercentage;
    const Enemy& row = enemyModel->OriginalParameter;
    // The row's chance is scaled by how often the map was played: 40 percent with a share of 50
    // leaves 20.
    dropGemPercent = float(row.dropGemPercent) * float(share) / 100;
    dropGemAmountMin = row.dropGemAmountMin;
    dropGemAmountMax = row.dropGemAmountMax;
}

void EnemyDropGemController::TryDropDiamond() {
    GameData& battle = GameData::Instance();
    if (!BattleMode::Current().DropsGems() || battle.IsGameOver) return;
    // With 20 percent the rolls from 0 to 19 give a gem. With 0 even a roll of 0 gives none.
    if (dropGemPercent <= float(Random::Range(0, 100))) return;
    const int amount = Random::Range(dropGemAmountMin, dropGemAmountMax);
    // Counted at once, before the gem is shown.
    battle.GameplayGem += amount;
    EffectController& gem = SpawnFX::Instance().GetEffect(SpawnFX::DROPPED_GEM_NAME);
    gem.Ensure<GemController>().Init(enemyModel->effectController->centerPosition->Position(), amount);
}

COMPONENT(EnemyAnimationController) { CALLS(ToDieState, ToSpecialAttackState, TurnBack); }
COMPONENT(EnemyAnimationSpeedController) {}
COMPONENT(EnemySoundController) {
    FIELDS(appear, attack, skill, dead, tunnel, playDeadSoundRate, haveVibrateScreenOnAttack);
    CALLS(PlayAppear, PlayAttack, PlaySkill);
}
COMPONENT(EnemyFirstTimeAppear) {}
COMPONENT(EnemyDropGemController) { CALLS(TryDropDiamond); }

}  // namespace varnholt
