/*
 * Lets six pets help, either by a lasting effect on their owner, given once in Attach, or by a
 * skill cast again and again. The numbers come by place from the pet's own row and are read in
 * Attach, in BeginLife or at the moment of use. In the skills that look for a target first,
 * IsNeeded stores whom it found and CastSkill then works on that enemy. Since a cast waits several
 * times, it asks again after a wait whether the enemy is still valid.
 */
#include <cmath>

#include "data/Enemies.h"
#include "enemies/EnemyModel.h"
#include "heroes/skills/PetSkill.h"
#include "runtime/base/Backwards.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "units/Effects.h"
#include "units/Missile.h"
#include "units/Targeting.h"

namespace varnholt {

// Tock keeps time.
class Pet1000Skill : public PetSkill {
    // Pet1004Skill inherits this unchanged, so both pets give the same effect, each with the first
    // number of its own row.
    void Attach() override { BuffOwner("PetAttackByPercentage", Value(0)); }
};

// Parcel, a goose, returns weak Moods to where they came from.
class Pet1001Skill : public PetSkillWithCooldown {
public:
    // Value(2) is read only when this is set; otherwise the limit is kWeak.
    bool readMaxTargetHpFromConfig = false;
    float animationTime = 0.8f;
    float outsideX = 9.5f;  // beyond the widest screen
    Ref<Transform> attachPoint;

private:
    void BeginLife() override {
        constexpr int kWeak = 300;
        cooldown = InSeconds(Value(1));
        maxTargetHp = readMaxTargetHpFromConfig ? int(Value(2)) : kWeak;
    }
    // Divides by cooldown, so BeginLife has to set that first; a cooldown of 20 gives 0.1.
    float FirstRest() const override { return 2 / cooldown; }
    bool IsNeeded() override {
        target = FindNear([this](const EnemyModel& enemy) {
            // Compares the health an enemy began with, not what is left: with a limit of 300, one
            // that began with 1000 and is down to 50 is still passed over.
            return !enemy.OriginalParameter.isBoss && enemy.healthController->OriginHealth <= maxTargetHp;
        });
        // Finding nobody costs this short rest instead of a whole cooldown.
        if (!target) rest.Start(1);
        return bool(target);
    }
    Routine CastSkill() override {
        // The local copy keeps the cast on one enemy, whatever IsNeeded writes to target during
        // the waits.
        const Ref<EnemyModel> enemy = target;
        Rest();
        // Holds the enemy past the animation: a walk of 1 s gives 1 + 0.1 + 0.8 + 0.1 = 2 s, while
        // the pet lifts it after 1.8 s.
        co_await RunTo(enemy, animationTime + kArrival);
        if (!GameTools::IsValidEnemy(enemy)) co_return;
        heroModel->Perform(CharacterAnimation::animActiveSkill, animationTime);
        co_await Seconds{animationTime};
        const Vector3 outside{Random::Percent(50) ? outsideX : -outsideX, Random::Range(-5.f, 5.f)};
        const float speed = 2 * heroModel->GetSpeed(),
                    way = GameTools::CalculatePosition(*heroModel, speed, outside);
        heroModel->Perform(CharacterAnimation::animRun, way + kArrival);
        heroModel->LookAt(outside);
        GameTools::TimeMoveToPosition(*heroModel, speed, outside);
        // Remembered, so that Deliver runs exactly when PickUp did, even if the enemy dies on the
        // way.
        const bool isCarried = GameTools::IsValidEnemy(enemy);
        if (isCarried) PickUp(*enemy);
        co_await Seconds{way};
        if (isCarried) Deliver(*enemy);
        // The second Rest counts the cooldown from the end of the trip; the first one covers the
        // early return.
        Rest();
    }
    void PickUp(EnemyModel& enemy) const {
        enemy.SetEnabled(false);  // it would walk on
        enemy.enemyAnimationController->ToIdleState();
        // FindNear skips enemies with this flag, so no other pet that searches with it picks one
        // that is being carried.
        enemy.IsInTunnel = true;
        enemy.TurnOffCollider();
        enemy.healthController->HideHealthBar();
        enemy.transform().SetParent(attachPoint, false);
        enemy.transform().SetLocalPosition({});
        enemy.transform().SetLocalScale(1);
    }
    // It may have burnt out on the way.
    void Deliver(EnemyModel& enemy) const {
        // Comes before both returns, so an enemy that has left the attach point or died is not
        // left disabled.
        enemy.SetEnabled(true);
        if (!enemy.transform().IsChildOf(*attachPoint)) return;
        enemy.transform().SetParent(nullptr);
        if (!enemy.IsAlive) return;
        // Its death takes one from the count.
        if (EnemyParameterManager::Instance().IsEnemyHasMoreThanOneLife(enemy.Id))
            GameData::Instance().TotalEnemy -= enemy.OriginalParameter.lifeCount - 1;
        // With a lifeCount of 3, the lines above have taken 2 from TotalEnemy, and the last one is
        // left to this death.
        enemy.Dead();
        enemy.ReturnPool(0);
    }

    int maxTargetHp = 0;
    Ref<EnemyModel> target;
};

// Gravy holds on to trousers.
class Pet1002Skill : public PetRunningSkill {
    void Attach() override { SpawnFX::InitFX(SpawnFX::EFFECT_STUN); }
    void BeginLife() override { cooldown = InSeconds(Value(2)); }
    void Touch(EnemyModel& enemy) const override {
        enemy.ProcessEffect(BuffKeysToEnemy::SLOW, 100, Value(0), DamageFXType::Stun);
    }
};

// Noon, a pocket-sized sun, throws sparks, and a part of the damage warms Umber.
class Pet1003Skill : public PetSkillWithCooldown {
public:
    Ref<Transform> gunBarrel;
    Ref<SceneObject> projectile;
    float atkDuration = 0.3f, flyHeight = 0.3f;

private:
    void Attach() override {
        Pool::Register(*projectile, 1);
        SpawnFX::InitFX(SpawnFX::EFFECT_HEAL_0);
        SpawnFX::InitFX(SpawnFX::FIREBALL);
        BuffOwner("BuffHpByPercentage", Value(3));
    }
    void BeginLife() override {
        cooldown = InSeconds(Value(4));
        detectRange = InUnits(Value(5));
    }
    float FirstRest() const override { return 0; }
    bool IsNeeded() override {
        curTarget = Find(detectRange);
        return bool(curTarget);
    }
    EnemyModel* Find(float range) const {
        const Vector3 at = heroModel->transform().Position();
        for (EnemyModel* enemy : Backwards(GameData::Instance().ListActiveEnemy))
            if (!enemy->IsUnderground &&
                GameData::SqrDistance(at, enemy->transform().Position()) < range * range)
                return enemy;
        return nullptr;
    }
    Routine CastSkill() override {
        const Vector3 home = heroModel->transform().Position(),
                      spot = GameTools::CalculateAttackPosition(*heroModel, *curTarget);
        const float way = GameTools::CalculatePosition(*heroModel, 2 * heroModel->GetSpeed(), spot);
        // Covers the whole trip: with a way of 1 s this is 2.5 s, while hop, shot, pause and hop
        // back take 1 + 0.3 + 0.1 + 1 = 2.4 s.
        heroModel->Perform(CharacterAnimation::animRun, 2 * (way + kArrival) + atkDuration);
        Hold(*curTarget, way + atkDuration + kArrival);
        co_await Hop(spot, flyHeight, way);
        // If the target is gone after the hop, another is sought from the new place within half
        // the range, and without one the pet just goes home.
        if (!GameTools::IsValidEnemy(curTarget)) curTarget = Find(detectRange / 2);
        if (GameTools::IsValidEnemy(curTarget)) co_await Shoot(curTarget);
        co_await Seconds{kArrival};
        if (heroModel->IsSpecialState) {  // else frames were long, and he is on his way already
            heroModel->heroAnimationController->ToRunState();
            co_await Hop(home, -flyHeight, way);
        }
        // Rests only now, so the cooldown counts from the end of the trip.
        Rest();
    }
    Routine Hop(Vector3 place, float height, float seconds) {
        heroModel->LookAt(place);
        Tween::Jump(heroModel->transform(), place, height, 1, seconds);
        co_await Seconds{seconds};
    }
    Routine Shoot(Ref<EnemyModel> enemy) {
        heroModel->LookAt(enemy->transform().Position());
        heroModel->heroAnimationController->ToSpecialState(CharacterAnimation::animActiveSkill, atkDuration);
        {
            // The block ends the spark's life once its flight has been awaited, before the
            // fireball shows.
            const Missile spark(*projectile, gunBarrel->Position());
            spark.FlyTo(enemy->effectController->centerPosition->Position(), atkDuration);
            co_await Seconds{atkDuration};
        }
        SpawnFX::Instance().GetEffect(SpawnFX::FIREBALL).Init(1, *enemy->effectController->centerPosition);
        const int before = enemy->healthController->CurrentHealth();
        enemy->ProcessDamage(DamageType::Range,
                             {.physicsDamage = Random::Range(int(Value(0)), int(Value(1)) + 1)});
        // The heal follows the health really lost, not the damage rolled. A loss of 45 and a part
        // of 0.5 give 22.5, which nearbyint turns into 22, as it rounds halves to even by default.
        const int loss = before - enemy->healthController->CurrentHealth();
        HeroModel* owner = heroModel->PetOwner();
        if (loss > 0 && owner && owner->IsAlive)
            Heal(*owner, int(std::nearbyint(float(loss) * AsPart(Value(2)))));
    }

    float detectRange = 0;
    Ref<EnemyModel> curTarget;
};

// Sourdough rises.
class Pet1004Skill : public Pet1000Skill {};

// Some stings of Sir Bumble's stop a Mood.
class Pet1005Skill : public PetSkill {
    void Attach() override {
        SpawnFX::InitFX(SpawnFX::EFFECT_STUN);
        heroModel->OnHitEnemyEvent.Add(*this, &Pet1005Skill::HeroModel_OnHitEnemyEvent);
        // One number feeds both kinds of armour, so the row can't set them apart.
        BuffOwner("IncreaseArmorPhysics", AsPart(Value(3)));
        BuffOwner("IncreaseArmorMagic", AsPart(Value(3)));
    }
    void HeroModel_OnHitEnemyEvent() {
        EnemyModel* enemy = heroModel->GetCurrentTarget();
        if (enemy && Random::Percent(int(Value(0))))
            enemy->ProcessEffect(BuffKeysToEnemy::SLOW, 100, InSeconds(Value(1)), DamageFXType::Stun);
    }
};

COMPONENT(Pet1000Skill) {}
COMPONENT(Pet1001Skill) { FIELDS(readMaxTargetHpFromConfig, animationTime, outsideX, attachPoint); }
COMPONENT(Pet1002Skill) { FIELDS(animationTime); }
COMPONENT(Pet1003Skill) { FIELDS(gunBarrel, projectile, atkDuration, flyHeight); }
COMPONENT(Pet1004Skill) {}
COMPONENT(Pet1005Skill) {}

}  // namespace varnholt
