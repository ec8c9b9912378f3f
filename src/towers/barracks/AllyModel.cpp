/*
 * Leads one ally, a soldier of a barracks or one called in for a time, through lives that reuse
 * the same object. OnCreate gathers the controllers once; InitFromTower or InitFromHero fills in
 * the values and then calls Appear, which enters the ally in ListActiveAlly and wakes the
 * controllers. A life ends through Dead or EndOfLifeTime, and ReturnPool takes the ally off the
 * list. Damage, healing and questions about its present state are passed on to the controllers.
 */
#include "towers/barracks/AllyModel.h"

#include "app/GameEventCenter.h"
#include "runtime/physics/Collider.h"
#include "runtime/render/Renderer.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "towers/barracks/AllyControllers.h"
#include "towers/barracks/SpawnAlly.h"
#include "towers/barracks/TowerSpawnAllyController.h"
#include "units/Effects.h"
#include "units/FriendlyStates.h"
#include "units/TableUnits.h"
#include "units/Targeting.h"
#include "units/UnitSounds.h"

namespace varnholt {

void AllyModel::OnCreate() {
    const auto find = [this]<class T>(Ref<T>& component) { component = GetComponentInChildren<T>(true); };
    find(allyMovementController);
    find(allyAttackController);
    find(allyHealthController);
    find(allyAnimationController);
    find(unitSoundController);
    find(collider);
    // Must come before InitializeControllers, as AllyAttackController::Initialize already uses
    // allyModel. AllyHealthController is no AllyController and goes by characterModel instead.
    for (AllyController* controller : GetComponentsInChildren<AllyController>(true))
        controller->allyModel = this;
    InitializeControllers();
}

// --- a life -----------------------------------------------------------------------------------------------

void AllyModel::InitFromTower(const Tower& row, TowerSpawnAllyController& barracks) {
    // Sets soldiers apart from called-in allies, whose ids count from 2000. The id goes along with
    // each blow as its sourceId.
    constexpr int kSoldiers = 4000;
    towerSpawnAllyController = barracks;
    Id = kSoldiers + GameTools::GetTowerSourceId(row.level, row.id);
    Level = row.level;
    Health = row.unit_health;
    PhysicsArmor = row.unit_armor_physics;
    MagicArmor = row.unit_armor_magic;
    PhysicsDamage_min = row.damage_Physics_min;
    PhysicsDamage_max = row.damage_Physics_max;
    CriticalStrikeChange = row.criticalStrikeChance;
    AttackCooldown = InSeconds(row.unit_attackCooldown);
    AttackRangeMin = InUnits(row.unit_attack_range_min);
    AttackRangeAverage = InUnits(row.unit_attack_range_average);
    AttackRangeMax = InUnits(row.unit_attack_range_max);
    MoveSpeed = float(row.unit_moveSpeed);
    DodgeChance = row.unit_dodge_chance;
    IgnoreArmorChance = row.ignoreArmorChance;
    Appear();
}

void AllyModel::InitFromHero(const Hero& row, float parameterScale, float lifeTime) {
    constexpr int kCalledIn = 2000;
    // Cut to whole numbers, so 55 at a scale of 0.5 gives 27. Times, ranges and speed are taken
    // unscaled.
    const auto scaled = [&](int value) { return int(float(value) * parameterScale); };
    Id = kCalledIn + row.id;
    Level = row.level;
    Health = scaled(row.health);
    PhysicsArmor = scaled(row.armor_physics);
    MagicArmor = scaled(row.armor_magic);
    PhysicsDamage_min = scaled(row.attack_physics_min);
    PhysicsDamage_max = scaled(row.attack_physics_max);
    CriticalStrikeChange = scaled(row.critical_strike_change);
    AttackCooldown = InSeconds(row.attack_cooldown);
    AttackRangeMin = InUnits(row.attack_range_min);
    AttackRangeAverage = InUnits(row.attack_range_average);
    AttackRangeMax = InUnits(row.attack_range_max);
    MoveSpeed = float(row.speed);
    SetAssignedPosition(transform().Position());
    Appear();
    // A former life may have left it half transparent, as AllySkillInvisible can.
    Ref(GetComponentInChildren<Renderer>(true))->color.a = 1;
    // The object is reused, so a call still waiting from an earlier life would end this one too
    // soon.
    CustomCancelInvoke(&AllyModel::EndOfLifeTime);
    CustomInvoke(&AllyModel::EndOfLifeTime, lifeTime);
}

void AllyModel::Appear() {
    CurrentAttackRangeMax = AttackRangeMax;
    CurrentDodgeChance = CurrentIgnoreArmorChance = 0;
    AddTarget(nullptr);
    // Done before the controllers' OnAppear, which writes their starting values, so that nothing
    // the reset sets off can change them afterwards.
    buffsHolder->ResetBuffs();
    GameData::Instance().ListActiveAlly.push_back(this);
    TurnOnCollider();
    IsAlive = true;
    TellControllers(&CharacterController::OnAppear);
}

// Leaves the ally in ListActiveAlly, from which ReturnPool removes it. The barracks has to be told
// here, while towerSpawnAllyController is still set; for a called-in ally it is null.
void AllyModel::Dead() {
    if (unitSoundController) unitSoundController->PlayDie();
    TurnOffCollider();
    if (towerSpawnAllyController) towerSpawnAllyController->RemoveAllyFromListControl(*this);
    IsAlive = IsInvisible = false;
    SpawnFX::TakeOff(transform());
}

void AllyModel::EndOfLifeTime() {
    constexpr float kFarewell = 1;
    // Whoever fell before the time ran out is not returned a second time from here.
    if (!IsAlive) return;
    IsAlive = false;
    allyAnimationController->ToDisappearState();
    ReturnPool(kFarewell);
}

void AllyModel::OnFadeOutComplete() {
    TurnOffCollider();
    ReturnPool(0);
}

void AllyModel::ReturnPool(float delayTime) {
    // IsAlive is cleared before the machine is dropped: while it is set, GetFSMController would
    // make a new one.
    IsAlive = IsInvisible = IsSpecialState = false;
    allyFsmController.reset();
    SpawnFX::TakeOff(transform());
    std::erase(GameData::Instance().ListActiveAlly, this);
    towerSpawnAllyController = nullptr;
    TellControllers(&CharacterController::OnReturnPool);
    SpawnAlly::Instance().Push(*this, delayTime);
}

void AllyModel::Park() { Pool::GiveBack(object()); }

// The machine is made when first asked for in a life, and only for the living, so callers must
// expect null.
EntityFSMController* AllyModel::GetFSMController() {
    if (!allyFsmController && IsAlive) {
        allyFsmController = std::make_shared<NewAllyFsmController>(*this);
        // Stored before it starts, so that a state asking for the machine during Start gets this
        // one and no second is made.
        allyFsmController->Start();
    }
    return allyFsmController.get();
}

// --- what it is asked -------------------------------------------------------------------------------------

void AllyModel::OnTap() { GameEventCenter::Instance().Trigger(GameEventType::OnSelectAlly, this); }
void AllyModel::TurnOnCollider() { collider->SetEnabled(true); }
void AllyModel::TurnOffCollider() { collider->SetEnabled(false); }

void AllyModel::ProcessDamage(DamageType damageType, const CommonAttackDamage& commonAttackDamage) {
    allyHealthController->ChangeHealth(damageType, commonAttackDamage);
}
void AllyModel::RestoreHealth() { allyHealthController->RestoreHealth(); }
void AllyModel::IncreaseHealth(int hpAmount) { allyHealthController->AddHealth(hpAmount); }
int AllyModel::GetCurHp() const { return allyHealthController->CurrentHealth(); }
int AllyModel::GetMaxHp() const { return allyHealthController->OriginHealth; }

// Nobody watches while a comrade fights: whom one of them reaches from his post, all do.
float AllyModel::GetMeleeRange() const {
    constexpr float kBetweenPosts = 0.85f;
    // Without a barracks there is nobody to help, and the plain AttackRangeAverage counts. With
    // one, 0.6 becomes 1.45 as soon as somebody of the group fights.
    const bool helps = towerSpawnAllyController && towerSpawnAllyController->IsAnyoneFighting();
    return AttackRangeAverage + (helps ? kBetweenPosts : 0);
}

// What the buffs have made of it, not MoveSpeed from the row. GetAtkCooldownDuration does
// likewise.
float AllyModel::GetSpeed() const { return allyMovementController->moveSpeed; }
bool AllyModel::IsRanger() const { return allyAttackController->rangeAttack; }
IAnimationController* AllyModel::GetAnimationController() const { return allyAnimationController; }
void AllyModel::DoRangeAttack() { allyAttackController->PrepareToRangeAttack(); }
float AllyModel::GetAtkCooldownDuration() const { return allyAttackController->cooldownTime; }
Vector3 AllyModel::GetAssignedPosition() const { return allyMovementController->assignedPosition; }
void AllyModel::SetAssignedPosition(const Vector3& assignedPos) {
    // Only notes the post; MoveToReadyPos also tells the state machine.
    allyMovementController->assignedPosition = assignedPos;
}

COMPONENT(AllyModel, CharacterModel) { CALLS(OnHitEnemy, OnFadeOutComplete, Dead, ReturnPool); }

}  // namespace varnholt
