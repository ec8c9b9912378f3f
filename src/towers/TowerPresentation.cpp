/*
 * Makes towers seen and heard. Crew and gun follow the finder's first target, a building fades
 * while it hides fighters, and shots, skills, upgrades and sales get their sounds. Shot sounds
 * hang on the attacker's OnFireBullet event, while the other sounds are asked for by callers.
 * Figures and a tower's audio sources are looked up once on creation, and the later calls rely on
 * them.
 */
#include "towers/TowerPresentation.h"

#include <algorithm>
#include <cmath>

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/animation/Animator.h"
#include "runtime/scene/Describe.h"
#include "towers/TowerAttack.h"
#include "towers/TowerFindEnemyController.h"
#include "towers/TowerModel.h"
#include "units/CharacterModel.h"
#include "units/UnitSounds.h"

namespace varnholt {

// --- seen --------------------------------------------------------------------------------------------------

void TowerAnimationController::OnCreate() { figure = GetComponentInChildren<FigureRenderer>(true); }

// Crew and gun follow the target; the building stays as it is.
void TowerAnimationController::OnFrame() {
    const EnemyModel* enemy = towerModel->towerFindEnemyController->FirstTarget();
    // Without a target, crew and gun keep their last pose.
    if (!enemy) return;
    const Vector3 at = enemy->transform().Position() + Vector3{0, aimAbove};
    if (figure) figure->AimAt(at);
    // Measured from the gun itself, not from the tower's foot, so that the barrel's line goes
    // through the aimed point.
    if (towerModel->gun) towerModel->gun->PointRightAlong(at - towerModel->gun->Position());
}

void TowerAnimationController::TurnAround() {
    // The last target is remembered, so a turn asked for after it has left the list still faces
    // its way. Before the first target nothing is turned.
    if (EnemyModel* enemy = towerModel->towerFindEnemyController->FirstTarget()) target = enemy;
    if (!target) return;
    const bool right = target->transform().Position().x > transform().Position().x;
    // The sprites are drawn facing left: with the tower at x 3 and the enemy at x 5 the scale is
    // -1, which mirrors them to the right.
    for (Transform* mirrored : listSprite) mirrored->SetLocalScale({right ? -1.f : 1.f, 1, 1});
}

void TowerAnimationController::PlayAnimAttack(int index) { listAnim.at(size_t(index))->Play("Attack"); }

void ShowsFighters::OnCreate() { figure = GetComponent<FigureRenderer>(); }

// Those whose heads look over the roof are seen anyway.
bool ShowsFighters::HidesSomebody() const {
    constexpr float kHalfWidth = 0.5f, kHead = 0.45f;
    const Vector3 foot = transform().Position();
    const Rect box = figure->Bounds();
    // Height above the foot up to which a unit is covered. With a box from 0 to 2 that is 1.55:
    // somebody standing 1 above the foot is hidden, at 1.7 the head shows. Units at or below the
    // foot stand in front.
    const float highest = box.y + box.height - kHead;
    const auto isHidden = [&](const auto* unit) {
        const Vector3 way = unit->transform().Position() - foot;
        return std::abs(way.x) < kHalfWidth && way.y > 0 && way.y < highest && unit->IsAlive;
    };
    const GameData& battle = GameData::Instance();
    return std::ranges::any_of(battle.ListActiveEnemy, isHidden) ||
           std::ranges::any_of(battle.ListActiveAlly, isHidden);
}

// Towers take turns to look: a few frames later nobody sees the difference.
void ShowsFighters::OnFrame() {
    constexpr float kThin = 0.62f, kSeconds = 0.4f;
    constexpr int kTurns = 6;
    // The instance id shifts the turn: a tower with id 14 looks in frames 4, 10, 16 and so on. In
    // between, the last answer holds.
    if ((Clock::FrameCount() + InstanceId()) % kTurns == 0) isHiding = HidesSomebody();
    float& alpha = figure->color.a;
    // The full way from 0 to 1 would take 0.4 seconds, so fading from 1 to 0.62 takes about 0.15.
    alpha = MoveToward(alpha, isHiding ? kThin : 1, Clock::DeltaTime() / kSeconds);
}

// --- heard -------------------------------------------------------------------------------------------------

static void PlayOneOf(AudioSource& source, const std::vector<AudioClip>& clips, int index) {
    // An index outside the list plays nothing, so a kind or skill without a clip is simply silent.
    if (index >= 0 && index < int(clips.size())) PlayInBattle(source, clips[size_t(index)]);
}

void TowerSoundController::OnCreate() {
    audioSourceNormal = GetComponent<AudioSource>();
    const auto sources = GetComponentsInChildren<AudioSource>(true);
    // With a single source, shots and skills share it. At least one must exist, or `at` throws.
    audioSourceSkill = sources.at(sources.size() > 1 ? 1 : 0);  // a shot doesn't cut off a skill
    if (towerAttackSingleTargetCommonController)
        towerAttackSingleTargetCommonController->OnFireBullet.Add(
            *this, [this](BulletModel*, EnemyModel*) { PlayAttack(); });
}

void TowerSoundController::Play(const AudioClip& clip) { PlayInBattle(*audioSourceNormal, clip); }
void TowerSoundController::PlayCastSkillSound(int skill) { PlayOneOf(*audioSourceSkill, castSkill, skill); }
void TowerSkillsSoundController::PlayCastSkillSound(int skill) { PlayOneOf(*audioSource, castSkill, skill); }

// The tower's id serves as the index, so the clips must be listed in the order of the ids.
void TowerControlSoundController::Play(const std::vector<AudioClip>& clips, int towerID) {
    PlayOneOf(*audioSource, clips, towerID);
}
void TowerControlSoundController::PlayUpgradeUltimate() { PlayInBattle(*audioSource, upgradeUltimate); }
void TowerControlSoundController::PlaySell() { PlayInBattle(*audioSource, sell); }

COMPONENT(TowerAnimationController) {
    FIELDS(listAnim, listSprite, aimAbove);
    CALLS(TurnAround, PlayAnimAttack);
}

COMPONENT(ShowsFighters) {}

COMPONENT(TowerSoundController) {
    FIELDS(towerAttackSingleTargetCommonController, attack, hitEnemyWithArmor, hitEnemyWithoutArmor,
           explosion, castSkill);
}

COMPONENT(TowerSkillsSoundController) {
    FIELDS(castSkill);
    CALLS(PlayCastSkillSound);
}

COMPONENT(TowerControlSoundController) { FIELDS(buildTowers, upgradeNormals, upgradeUltimate, sell); }

}  // namespace varnholt
