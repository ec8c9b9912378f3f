/*
 * Throws a missile at the best allied unit in reach. IsNeeded picks the target, CastSkill starts
 * the rest and hands the target to Throw, which each kind of enemy fills in for itself. Both
 * throws wind up, correct their aim until the missile flies, wait for the landing and only then do
 * the harm themselves; the missile is just for show. Each enemy also listens to damage
 * calculations, to raise what it takes from one kind of tower.
 */
#include "enemies/skills/ThrowingSkills.h"

#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "units/Effects.h"
#include "units/Missile.h"
#include "units/Targeting.h"

namespace varnholt {

constexpr float kWindUp = 0.4f;  // seconds until it leaves the hand

static bool Everybody(const CharacterModel&) { return true; }

static float PreferSoldiers(const CharacterModel& unit, const EnemyModel&) {
    return unit.IsSoldier() ? 7 : 0;
}

static bool IsFromSecondBranchOf(int tower, const CommonAttackDamage& damage) {
    return damage.damageSource == CharacterType::Tower &&
           damage.sourceId == GameTools::GetTowerSourceId(4, tower);
}

// Whoever has fallen and been taken away is aimed at where he was.
static void Follow(const CharacterModel* target, Vector3& place) {
    if (GameTools::IsValidCharacter(target)) place = target->transform().Position();
}

bool ThrowingSkill::IsNeeded() {
    target = GameTools::GetAllyWithHighestScore(*enemyModel, Everybody, detectRange, PreferSoldiers);
    return bool(target);
}

// The rest starts with the throw and not at its end, so delayAttack includes wind-up and flight.
// The target goes along as a copy of the reference: a later search may change the member, but not
// the aim of this throw.
Routine ThrowingSkill::CastSkill() {
    rest.Start(delayAttack);
    return Throw(target);
}

// Reads where the target is, so it has to be called before the first wait, while the target is
// surely there.
void ThrowingSkill::Prepare(const CharacterModel& target, float seconds) {
    enemyModel->ToSpecialAttack(seconds);
    enemyModel->Face(target.transform().Position().x - enemyModel->transform().Position().x);
}

void ThrowingSkill::ShowExplosion(Vector2 place) const {
    constexpr float kSeconds = 0.4f;
    SpawnFX::Instance().GetEffect(explodeEffectTemplate->name).Init(kSeconds, place);
}

// --- bombs -------------------------------------------------------------------------------------------------

void LogicEnemySkill22::OnAppear() {
    // The base finishes the rest, so the first throw doesn't have to wait for delayAttack.
    ThrowingSkill::OnAppear();
    Listen(GameEventType::OnAfterCalculateMagicDamage, &LogicEnemySkill22::OnAfterMagicHit);
}

Routine LogicEnemySkill22::Throw(Ref<CharacterModel> target) {
    constexpr float kThrow = 0.9f, kFlight = 0.6f, kHeight = 0.9f;
    // Read before the first wait: the bomb lands about 0.4 + 0.6 = 1 second later, and the enemy
    // may be dead by then.
    const int minDamage = enemyModel->OriginalParameter.attack_physics_min;
    const int maxDamage = enemyModel->OriginalParameter.attack_physics_max;
    Vector3 place = target->transform().Position();
    Prepare(*target, kThrow);
    co_await Seconds{kWindUp};
    Follow(target, place);
    {
        const Missile bomb(*bombTemplate, transform().Position());
        bomb.PointAt(place);
        co_await NextFrame{};
        // The last correction. From here on the place is fixed for flight, explosion and damage
        // alike, so a target that walks on can get out of explodeRange.
        Follow(target, place);
        Tween::Jump(bomb.transform(), place, kHeight, 1, kFlight).SetEase(Ease::Linear);
        co_await Seconds{kFlight};
    }
    ShowExplosion(place);
    Explode(place, minDamage, maxDamage);
}

// Every unit in range draws its own amount, so two who stand side by side may lose different
// amounts.
void LogicEnemySkill22::Explode(const Vector3& place, int minDamage, int maxDamage) {
    GameTools::GetAllyInRange(place, Everybody, explodeRange, inExplodeRange);
    for (CharacterModel* unit : inExplodeRange)
        unit->ProcessDamage(DamageType::Magic, {.physicsDamage = Random::Range(minDamage, maxDamage)});
}

void LogicEnemySkill22::OnAfterMagicHit(CommonAttackDamage* damage) {
    constexpr int kMages = 3;
    // Multiplies before it divides, because 21 / 10 alone would be 2 in whole numbers. A damage of
    // 10 becomes 21, and 7 becomes 147 / 10 = 14.
    if (IsOnThisEnemy(*damage) && IsFromSecondBranchOf(kMages, *damage))
        damage->magicDamage = damage->magicDamage * 21 / 10;
}

// --- bolts -------------------------------------------------------------------------------------------------

void LogicEnemySkill23::OnAppear() {
    ThrowingSkill::OnAppear();
    Listen(GameEventType::OnAfterCalculatePhysicsDamage, &LogicEnemySkill23::OnAfterPhysicsHit);
}

Routine LogicEnemySkill23::Throw(Ref<CharacterModel> target) {
    constexpr float kThrow = 0.55f, kFlight = 0.15f;
    Vector3 place = target->transform().Position();
    Prepare(*target, kThrow);
    co_await Seconds{kWindUp};
    Follow(target, place);
    {
        const Missile bolt(*projTemplate, transform().Position());
        bolt.PointAt(place);
        co_await NextFrame{};
        Follow(target, place);
        if (GameTools::IsValidEnemy(enemyModel))
            Tween::Move(bolt.transform(), place, kFlight).SetEase(Ease::Linear);
        co_await Seconds{kFlight};
    }
    ShowExplosion(place);
    // The bolt is meant for one unit. It strikes the target itself, even if it has moved during
    // the flight, and nobody else who stands at the place.
    if (GameTools::IsValidCharacter(target)) Strike(*target);
}

// A hero loses a random amount and may survive. Anyone else is killed directly, without
// ProcessDamage, so no amount is drawn and his health doesn't matter; he goes back to the pool
// without a delay.
void LogicEnemySkill23::Strike(CharacterModel& unit) const {
    const Enemy& row = enemyModel->OriginalParameter;
    if (unit.IsHero()) {
        const int amount = Random::Range(row.attack_magic_min, row.attack_magic_max);
        return unit.ProcessDamage(DamageType::Magic, {.magicDamage = amount});
    }
    unit.Dead();
    unit.ReturnPool(0);
}

void LogicEnemySkill23::OnAfterPhysicsHit(CommonAttackDamage* damage) {
    constexpr int kArchers = 0;
    if (IsOnThisEnemy(*damage) && IsFromSecondBranchOf(kArchers, *damage)) damage->physicsDamage *= 3;
}

COMPONENT(ThrowingSkill) { FIELDS(delayAttack, detectRange, explodeEffectTemplate); }
COMPONENT(LogicEnemySkill22, ThrowingSkill) { FIELDS(explodeRange, bombTemplate); }
COMPONENT(LogicEnemySkill23, ThrowingSkill) { FIELDS(projTemplate); }

}  // namespace varnholt
