/*
 * Carries out what an ally does: striking, shooting, being hit, walking and a few tricks. The
 * controllers take their starting values from the model in OnAppear, so the model must be filled
 * in before that. Attack and movement listen to the buffs and work out their current values from
 * the model's at a change, leaving the model untouched. Blows go out through DamageToEnemy, shots
 * through a bullet, and hits received arrive at ChangeHealth.
 */
#include "towers/barracks/AllyControllers.h"

#include "enemies/EnemyModel.h"
#include "runtime/animation/Animator.h"
#include "runtime/base/Random.h"
#include "runtime/render/Renderer.h"
#include "runtime/scene/Describe.h"
#include "towers/barracks/AllyModel.h"
#include "towers/barracks/TowerSpawnAllyController.h"
#include "towers/BulletModel.h"
#include "towers/SpawnBullet.h"
#include "units/Effects.h"
#include "units/TableUnits.h"

namespace varnholt {

// --- attack -----------------------------------------------------------------------------------------------

void AllyAttackController::Initialize() {
    // DamageToEnemy divides by it, so it must not be 0.
    attackFrame = std::max(attackFrame, 1);
    // Subscribed here and not in OnAppear, which runs for every life and would add the handlers
    // again.
    allyModel->OnHitEnemyEvent.Add(*this, &AllyAttackController::AllyModel_OnHitEnemyEvent);
    allyModel->buffsHolder->OnBuffValueChanged.Add(*this, &AllyAttackController::OnBuffValueChanged);
}

void AllyAttackController::OnAppear() {
    // So that a group does not strike as one.
    constexpr float kLongestDelay = 0.5f;
    // Drawn once for each life and kept in ownCooldown, to which cooldownTime returns when no
    // haste is left. A cooldown of 1.2 s becomes one between 1.2 and 1.7 s.
    cooldownTime = ownCooldown = allyModel->AttackCooldown + Random::Range(0.f, kLongestDelay);
    rangeAttack = false;
    atkPhysicsMin = allyModel->PhysicsDamage_min;
    atkPhysicsMax = allyModel->PhysicsDamage_max;
}

void AllyAttackController::AllyModel_OnHitEnemyEvent() {
    EnemyModel* enemy = allyModel->GetCurrentTarget();
    // The target may be gone by the time the blow lands; then OnAttack is not sent either.
    if (!enemy) return;
    DamageToEnemy(*enemy);
    OnAttack.Dispatch();
}

void AllyAttackController::DamageToEnemy(EnemyModel& enemy) {
    const int ignoreArmorChance = allyModel->GetIgnoreArmorChance();
    // The damage of an animation is shared among its blows, each rolled by itself: 10 to 20 with
    // attackFrame 2 gives bounds of 5 and 10. The division is of whole numbers, so 5 would become
    // 2.
    enemy.ProcessDamage(DamageType::Melee, {.physicsDamage = Random::Range(atkPhysicsMin / attackFrame,
                                                                           atkPhysicsMax / attackFrame),
                                            .criticalStrikeChance = allyModel->GetCriticalStrikeChance(),
                                            .ignoreArmorChance = ignoreArmorChance,
                                            .isIgnoreArmor = Random::Percent(ignoreArmorChance),
                                            .damageSource = CharacterType::Ally,
                                            .sourceId = allyModel->Id});
}

Routine AllyAttackController::CreateBullet() {
    constexpr float kAim = 0.2f;
    co_await Seconds{kAim};
    // Asked for only after the wait, so the shot goes to whoever is the target by then, or is
    // dropped if nobody is.
    EnemyModel* target = allyModel->GetCurrentTarget();
    if (!target) co_return;
    BulletModel* bullet = SpawnBullet::Instance().GetBulletByName(bulletName, gunPos->Position());
    if (!bullet) throw std::logic_error("there are no shots named \"" + bulletName + "\"");
    bullet->transform().SetRotation(gunPos->Rotation());
    const CommonAttackDamage damage{
        .physicsDamage = Random::Range(allyModel->PhysicsDamage_min, allyModel->PhysicsDamage_max)};
    // Allies set up by InitFromHero have no barracks, so no tower goes along with their shots.
    if (const TowerSpawnAllyController* barracks = allyModel->towerSpawnAllyController)
        bullet->InitFromTower(*barracks->towerModel, damage, target);
    else
        bullet->InitCommon(damage, target);
}

// Works from the model's values and what the buffs amount to now, not from its own last result. So
// a buff that ends leaves nothing behind, and the flag for added or removed is not needed.
void AllyAttackController::OnBuffValueChanged(std::string_view buffKey, bool) {
    const BuffsHolder& buffs = *allyModel->buffsHolder;
    if (IsAmong(increaseAttackSpeedBuffKeys, buffKey)) {
        const float percent = buffs.GetBuffsValue(increaseAttackSpeedBuffKeys);
        // 25 percent turns 2 s into 1.5 s. At 100 percent or more the result would be 0 or
        // negative, which the lower bound lifts to 0.1 s.
        cooldownTime = percent == 0
                           ? ownCooldown
                           : std::clamp(allyModel->AttackCooldown * (1 - percent / 100), 0.1f, 999.f);
    }
    if (IsAmong(increasePhysicsDamageBuffKeys, buffKey)) {
        const int more = int(buffs.GetBuffsValue(increasePhysicsDamageBuffKeys));
        atkPhysicsMin = allyModel->PhysicsDamage_min + more;
        atkPhysicsMax = allyModel->PhysicsDamage_max + more;
    }
}

// --- health -----------------------------------------------------------------------------------------------

void AllyHealthController::OnAppear() {
    const auto& ally = static_cast<const AllyModel&>(*characterModel);
    OriginHealth = ally.Health;
    SetCurrentHealth(OriginHealth);
    OriginPhysicsArmor = AsPart(ally.PhysicsArmor);
    OriginMagicArmor = AsPart(ally.MagicArmor);
    SetCurrentPhysicsArmor(OriginPhysicsArmor);
    SetCurrentMagicArmor(OriginMagicArmor);
    SetupHealthBar();
}

bool AllyHealthController::ShouldIgnoreMeleeDamage() const {
    const float more = characterModel->buffsHolder->GetBuffsValue(increaseDodgeRateBuffKeys);
    const int chance = characterModel->GetDodgeChance() + int(more);
    return chance > 0 && Random::Percent(chance);
}

void AllyHealthController::ChangeHealth(DamageType damageType, const CommonAttackDamage& damageInfor) {
    // Hits that arrive after death are dropped before a dodge could be shown for them.
    if (CurrentHealth() <= 0) return;
    // Only melee can be dodged, and a dodge takes away the whole hit, magic damage included.
    if (damageType == DamageType::Melee && ShouldIgnoreMeleeDamage()) return ShowDodge();
    TakeDamage(damageInfor.physicsDamage, damageInfor.magicDamage);
}

void AllyHealthController::ShowDodge() const {
    constexpr float kSeconds = 0.5f;
    Ensure<AllyAnimationController>().Gesture("Dodge");
    SpawnFX::Instance()
        .GetEffect(SpawnFX::EFFECT_MISS)
        .Init(kSeconds, Vector2(healthBarPosition->Position()));
}

// --- movement ---------------------------------------------------------------------------------------------

void AllyMovementController::Initialize() {
    allyModel->buffsHolder->OnBuffValueChanged.Add(*this, &AllyMovementController::OnBuffValueChanged);
}

void AllyMovementController::OnAppear() { moveSpeed = allyModel->MoveSpeed; }

void AllyMovementController::MoveToReadyPos(const Vector3& end) {
    // Kept even if there is no machine to tell, as may be with an ally that is not alive. For a
    // living one, asking for the machine also starts it if need be.
    assignedPosition = end;
    if (EntityFSMController* machine = allyModel->GetFSMController())
        machine->OnInput(StateInputType::UserAssignPosition, end);
}

void AllyMovementController::OnBuffValueChanged(std::string_view buffKey, bool) {
    if (!IsAmong(increaseMovementSpeedBuffKeys, buffKey)) return;
    const float percent = allyModel->buffsHolder->GetBuffsValue(increaseMovementSpeedBuffKeys);
    // The change is cut to whole pixels: 25 percent of 45 is 11.25, which gives 56.
    moveSpeed = allyModel->MoveSpeed + std::trunc(percent * allyModel->MoveSpeed / 100);
}

// --- animation --------------------------------------------------------------------------------------------

void AllyAnimationController::Initialize() { Show(*allyModel); }
void AllyAnimationController::ToAppearState() { animator->SetTrigger(triggerAppear); }
bool AllyAnimationController::ContainAppearAnim() { return animator->HasTrigger(triggerAppear); }

// --- tricks -----------------------------------------------------------------------------------------------

void AllySkillInvisible::OnFrame() {
    // Dead clears IsInvisible, and going on from here could set it again from the state.
    if (!allyModel->IsAlive) return;
    allyModel->IsInvisible = allyModel->curState == EntityStateEnum::HeroIdle;
    if (changeAlphaWhenInvisible)
        Ref(allyModel->GetComponentInChildren<Renderer>(true))->color.a = allyModel->IsInvisible ? 0.5f : 1;
}

void AllySkillSlash::Init(float seconds, float cooldown, const std::string& text, bool isActiveAtStart) {
    unLock = true;
    duration = seconds;
    cooldownTime = cooldown;
    description = text;
    rest.Start(isActiveAtStart ? 0 : cooldown);
}

bool AllySkillSlash::IsAwake() const { return unLock && allyModel->IsAlive; }

bool AllySkillSlash::IsNeeded() {
    return allyModel->IsEmptySpecialState() && allyModel->IsInMeleeRange(allyModel->GetCurrentTarget());
}

Routine AllySkillSlash::CastSkill() {
    allyModel->Perform(CharacterAnimation::animActiveSkill, duration);
    // Counted from the start of the blow, as Perform is not awaited: with a duration of 1 s and a
    // cooldown of 5 s, the pause after the blow is 4 s.
    rest.Start(cooldownTime);
    co_return;
}

COMPONENT(AllyAttackController) {
    FIELDS(OnAttack, attackFrame, gunPos, bulletName);
    CALLS(PrepareToRangeAttack);
}
COMPONENT(AllyHealthController, CharacterHealth) {}
COMPONENT(AllyMovementController) {}
COMPONENT(AllyAnimationController) { CALLS(ToDieState); }
COMPONENT(AllySkillInvisible) { FIELDS(changeAlphaWhenInvisible); }
COMPONENT(AllySkillSlash) { CALLS(TryToCastskill); }

}  // namespace varnholt
