/*
 * Turns the numbers of a hero's row into what he does in battle: blows and volleys, hits and
 * recovery, speed and post. Initialize hooks the controllers to the buffs, and OnAppear copies the
 * row into working fields whenever HeroModel begins a life. A change of buffs then works out the
 * fields it touches. Attack, range and speed start from the row again each time, whereas
 * percentage armour and health build on what was already raised. Damage leaves through
 * EnemyModel::ProcessDamage or a bullet, and arrives through HeroHealthController::ChangeHealth.
 */
#include "heroes/HeroControllers.h"

#include <cmath>
#include <limits>

#include "enemies/EnemyModel.h"
#include "heroes/HeroBar.h"
#include "heroes/HeroesManager.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "towers/BulletModel.h"
#include "towers/SpawnBullet.h"
#include "units/TableUnits.h"
#include "units/UnitSounds.h"

namespace varnholt {

// A half goes to the even neighbour.
static int Nearest(double value) {
    // The cap has to come before the conversion, because a double beyond the range of int has no
    // defined int value. Half of the range leaves Raised room to add the row's value and the
    // points.
    constexpr double kMost = std::numeric_limits<int>::max() / 2;  // long battles pile up buffs
    return int(std::nearbyint(std::min(value, kMost)));
}

// --- attack -----------------------------------------------------------------------------------------------

void HeroAttackController::Initialize() {
    // DamageToEnemy divides by it, so a zero from a template must not get through.
    attackFrame = std::max(attackFrame, 1);
    heroModel->OnHitEnemyEvent.Add(*this, &HeroAttackController::HeroModel_OnHitEnemyEvent);
    // The buffs report only the key that changed; the handler asks for the new totals itself.
    heroModel->buffsHolder->OnBuffValueChanged.Add(*this, &HeroAttackController::OnBuffValueChanged);
    if (!bulletParametersInOneTurn.empty())
        SpawnBullet::Instance().InitBulletsFromHeroes(heroModel->heroID, 0);
}

// Sets everything back to the plain row. HeroModel::ReloadData lets the buffs speak again
// afterwards, so nothing raised in the last life is carried over here.
void HeroAttackController::OnAppear() {
    const Hero& row = heroModel->OriginalParameter;
    CooldownTime = InSeconds(row.attack_cooldown);
    OriginCriticalStrikeChance = CurrentCriticalStrikeChance = row.critical_strike_change;
    CurrentAttackRangeMax = InUnits(row.attack_range_max);
    atkPhysicsMin = row.attack_physics_min;
    atkPhysicsMax = row.attack_physics_max;
    atkMagicMin = row.attack_magic_min;
    atkMagicMax = row.attack_magic_max;
}

void HeroAttackController::HeroModel_OnHitEnemyEvent() {
    if (EnemyModel* enemy = heroModel->GetCurrentTarget()) DamageToEnemy(*enemy);
}

// Each blow rolls for itself within its share of the row: 30 to 60 with an attackFrame of 3 gives
// every blow the bounds 10 and 20.
void HeroAttackController::DamageToEnemy(EnemyModel& enemy) {
    enemy.ProcessDamage(
        DamageType::Melee,
        {.physicsDamage = Random::Range(atkPhysicsMin / attackFrame, atkPhysicsMax / attackFrame),
         .magicDamage = Random::Range(atkMagicMin / attackFrame, atkMagicMax / attackFrame),
         .criticalStrikeChance = CurrentCriticalStrikeChance,
         .damageSource = CharacterType::Hero,
         .sourceId = heroModel->heroID});
}

void HeroAttackController::PrepareToRangeAttack() {
    // Every shot runs as its own routine with its own delay, so the volley does not wait for one
    // bullet before it starts the next. Shoot takes the shot by value and keeps its copy while it
    // waits.
    for (const BulletParameter& shot : bulletParametersInOneTurn) Shoot(shot);
}

Routine HeroAttackController::Shoot(BulletParameter shot) {
    co_await Seconds{shot.delayTime};
    // Asked after the delay, not before: the target may have changed or gone meanwhile, and
    // without one the bullet is dropped.
    EnemyModel* target = heroModel->GetCurrentTarget();
    if (!target) co_return;
    // The full damage is rolled for each bullet and then divided by the size of the volley, so a
    // roll of 50 in a volley of two makes a bullet of 25.
    const int shots = int(bulletParametersInOneTurn.size()), heroID = heroModel->heroID;
    BulletModel* bullet = SpawnBullet::Instance().GetForHero(heroID, 0, shot.gunBarrel->Position());
    bullet->transform().SetRotation(shot.gunBarrel->Rotation());
    bullet->InitFromHero(heroID,
                         {.targetType = {.isAir = heroModel->CanAttackAirEnemy()},
                          .physicsDamage = Random::Range(atkPhysicsMin, atkPhysicsMax) / shots,
                          .magicDamage = Random::Range(atkMagicMin, atkMagicMax) / shots,
                          .criticalStrikeChance = CurrentCriticalStrikeChance},
                         target);
}

// What its row gives, more points and more percent of the row.
int HeroAttackController::Raised(int value, const BuffKeys& pointBuffKeys) const {
    // The percentage counts on the row's value alone, not on the added points: 50 with 10 points
    // and 25 percent is 50 + 10 + 12, since the 12.5 goes to the even neighbour.
    const BuffsHolder& buffs = *heroModel->buffsHolder;
    return value + int(buffs.GetBuffsValue(pointBuffKeys)) +
           Nearest(double(buffs.GetBuffsValue(increaseAttackPercentBuffKey)) / 100 * value);
}

// Every branch starts from the row and the present total of its keys, never from the current
// field. So being told twice changes nothing, and a buff that ends takes its share with it.
void HeroAttackController::OnBuffValueChanged(std::string_view buffKey, bool) {
    const Hero& row = heroModel->OriginalParameter;
    const auto valueOf = [&](const BuffKeys& keys) { return heroModel->buffsHolder->GetBuffsValue(keys); };
    if (IsAmong(increaseAttackSpeedBuffKeys, buffKey)) {
        const float seconds = InSeconds(row.attack_cooldown);
        // A cooldown of 1 second with a total of 30 becomes 0.7. A total of 100 would leave none
        // at all, hence the lower bound of a tenth of a second.
        CooldownTime =
            std::clamp(seconds - valueOf(increaseAttackSpeedBuffKeys) / 100 * seconds, 0.1f, 999.f);
    }
    const bool isForAll = IsAmong(increaseAttackPercentBuffKey, buffKey);
    // The percentage keys reach both kinds of damage, but a hero who lacks a kind does not gain it
    // from a buff.
    if (heroModel->IsPhysicsAttack() && (isForAll || IsAmong(increasePhysicsDamageBuffKeys, buffKey))) {
        atkPhysicsMin = Raised(row.attack_physics_min, increasePhysicsDamageBuffKeys);
        atkPhysicsMax = Raised(row.attack_physics_max, increasePhysicsDamageBuffKeys);
    }
    if (heroModel->IsMagicAttack() && (isForAll || IsAmong(increaseMagicDamageBuffKeys, buffKey))) {
        atkMagicMin = Raised(row.attack_magic_min, increaseMagicDamageBuffKeys);
        atkMagicMax = Raised(row.attack_magic_max, increaseMagicDamageBuffKeys);
    }
    if (IsAmong(increaseAttackRangePercentBuffKey, buffKey)) {
        const float range = InUnits(row.attack_range_max);
        CurrentAttackRangeMax = range + valueOf(increaseAttackRangePercentBuffKey) / 100 * range;
    }
}

// --- health -----------------------------------------------------------------------------------------------

void HeroHealthController::Initialize() {
    characterModel->buffsHolder->OnBuffValueChanged.Add(*this, &HeroHealthController::OnBuffValueChanged);
}

void HeroHealthController::OnAppear() {
    const varnholt::Hero& row = Hero().OriginalParameter;
    OriginHealth = row.health;
    SetCurrentHealth(row.health);
    OriginPhysicsArmor = AsPart(row.armor_physics);
    OriginMagicArmor = AsPart(row.armor_magic);
    // Listeners may change the armour of the row here. That is why it is sent after both origins
    // are set and before the current values are taken from them.
    onAppearEvent.Dispatch();
    SetCurrentPhysicsArmor(OriginPhysicsArmor);
    SetCurrentMagicArmor(OriginMagicArmor);
    untilRegen.Start(InSeconds(row.health_regen_cooldown));
    SetupHealthBar();
}

// Once health is gone further hits are ignored, and skills hear nothing of them. A hit that counts
// is reported after its damage was taken, even if it was the last one.
void HeroHealthController::ChangeHealth(int physicsAttackDamage, int magicAttackDamage) {
    if (CurrentHealth() <= 0) return;
    TakeDamage(physicsAttackDamage, magicAttackDamage);
    Hero().OnBeHitEvent();
}

void HeroHealthController::UpdateHealthView() {
    CharacterHealth::UpdateHealthView();
    GameplayUIHeroManager::Instance().UpdateHeroHealthBarStatus(Hero().heroID, CurrentHealth(), OriginHealth);
}

// It recovers only while something is missing.
void HeroHealthController::OnFrame() {
    // Resting and unhurt heroes stop here in every frame, before the countdown is asked.
    if (!characterModel->IsAlive || CurrentHealth() >= OriginHealth) return untilRegen.Hold();
    if (!untilRegen.IsOver()) return;
    const varnholt::Hero& row = Hero().OriginalParameter;
    AddHealth(row.health_regen);
    untilRegen.Start(InSeconds(row.health_regen_cooldown));
}

void HeroHealthController::OnBuffValueChanged(std::string_view buffKey, bool) {
    const auto valueOf = [&](const BuffKeys& keys) {
        return characterModel->buffsHolder->GetBuffsValue(keys);
    };
    if (IsAmong(increaseArmorPhysicsBuffKeys, buffKey))
        SetCurrentPhysicsArmor(OriginPhysicsArmor + valueOf(increaseArmorPhysicsBuffKeys));
    if (IsAmong(increaseArmorMagicBuffKeys, buffKey))
        SetCurrentMagicArmor(OriginMagicArmor + valueOf(increaseArmorMagicBuffKeys));
    // These two raise what was raised before, until the next life.
    if (IsAmong(increaseArmorByPercentageBuffKeys, buffKey)) {
        // With armour of 0.2 and a total of 50 the origin itself becomes 0.3, and the same total
        // told once more makes it 0.45. OnAppear sets it back.
        const float part = valueOf(increaseArmorByPercentageBuffKeys) / 100;
        SetCurrentPhysicsArmor(OriginPhysicsArmor += OriginPhysicsArmor * part);
        SetCurrentMagicArmor(OriginMagicArmor += OriginMagicArmor * part);
    }
    if (IsAmong(buffHpKeys, buffKey)) {
        // 200 health with a total of 15 becomes 230. The hero is also filled up to the new
        // maximum, whatever he had lost.
        OriginHealth =
            Nearest(double(OriginHealth) + Nearest(double(valueOf(buffHpKeys)) / 100 * OriginHealth));
        SetCurrentHealth(OriginHealth);
    }
}

// --- movement ---------------------------------------------------------------------------------------------

void HeroMovementController::Initialize() {
    heroModel->buffsHolder->OnBuffValueChanged.Add(*this, &HeroMovementController::OnBuffValueChanged);
}

void HeroMovementController::OnStart() {
    HeroesManager::Instance().onHeroMoveToAssignedPosition.Add(
        *this, &HeroMovementController::Instance_onHeroMoveToAssignedPosition);
}

void HeroMovementController::OnAppear() {
    assignedPosition = transform().Position();
    speed = float(heroModel->OriginalParameter.speed);
}

// There is no state machine until HeroModel::OnStart has made one; until then he counts as
// standing.
bool HeroMovementController::isMoving() const {
    const EntityFSMController* machine = heroModel->GetFSMController();
    return machine && machine->GetCurrentStateEnum() == EntityStateEnum::HeroMove;
}

// Every hero hears every order, so each picks out his own. One who was beaten after he was chosen
// cannot go, and gives up the choice instead.
void HeroMovementController::Instance_onHeroMoveToAssignedPosition(int heroID, Vector2) {
    if (heroID != heroModel->heroID) return;
    if (heroModel->IsAlive)
        heroModel->unitSoundController->PlayStartMove();
    else
        HeroesManager::Instance().UnChooseHero(heroID);
}

void HeroMovementController::OnBuffValueChanged(std::string_view buffKey, bool) {
    if (!IsAmong(increaseMovementSpeedBuffKeys, buffKey)) return;
    const float normal = float(heroModel->OriginalParameter.speed);
    // Only whole steps are added: a speed of 55 with a total of 10 gains 5.5, cut to 5, and
    // becomes 60.
    speed = normal +
            std::trunc(heroModel->buffsHolder->GetBuffsValue(increaseMovementSpeedBuffKeys) * normal / 100);
}

COMPONENT(HeroAttackController) { FIELDS(bulletParametersInOneTurn, attackFrame); }
COMPONENT(HeroHealthController, CharacterHealth) { FIELDS(onAppearEvent); }
COMPONENT(HeroMovementController) {}
COMPONENT(HeroAnimationController) {}
COMPONENT(PetComponent) {}

}  // namespace varnholt
