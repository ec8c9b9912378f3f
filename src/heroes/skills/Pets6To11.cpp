/*
 * Lets six more pets act, some on a cooldown and some when an event calls them. Pet1007Skill
 * listens for hits on its owner and draws the enemies to itself, while Pet1010Skill answers both
 * the gate event and a call from outside through BabyDragon. The others hang on a cooldown set in
 * BeginLife and act on one enemy or ally at a time. Lasting effects for the owner are given in
 * Attach, next to the preparation of effects and bullets that the skills use later.
 */
#include <cmath>

#include "enemies/EnemyModel.h"
#include "heroes/skills/PetSkill.h"
#include "heroes/skills/TeaRain.h"
#include "runtime/base/Backwards.h"
#include "runtime/scene/Describe.h"
#include "runtime/time/Tween.h"
#include "towers/BulletModel.h"
#include "towers/SpawnBullet.h"
#include "units/Effects.h"
#include "units/Targeting.h"

namespace varnholt {

// Whoever Static rubs past is slower.
class Pet1006Skill : public PetRunningSkill {
    void Attach() override { SpawnFX::InitFX(SpawnFX::EFFECT_ELECTRIC); }
    // Taken as it stands, where some other pets use InSeconds: the unit belongs to the row, so a
    // formula can't simply be copied from one pet to another.
    void BeginLife() override { cooldown = Value(3); }
    void Touch(EnemyModel& enemy) const override {
        enemy.ProcessEffect(BuffKeysToEnemy::SLOW, int(Value(0)), Value(1), DamageFXType::Electric);
    }
};

// The Constable takes his lady's enemies on himself.
class Pet1007Skill : public PetSkill {
    // The handler is added only when there is an owner, and relies on that when it dereferences
    // PetOwner().
    void Attach() override {
        if (HeroModel* owner = heroModel->PetOwner())
            owner->OnBeHitEvent.Add(*this, &Pet1007Skill::HeroModel_OnBeHitEvent);
    }
    // Whoever strikes or shoots her has chosen already, and is made to change his mind.
    void HeroModel_OnBeHitEvent() {
        if (!heroModel->IsAlive) return;
        const HeroModel& lady = *heroModel->PetOwner();
        EnemyModel* opponent = lady.GetCurrentTarget();
        // Her opponent counts only if the pet really got into a fight with it; otherwise it keeps
        // its target.
        if (opponent && !GoesFor(*opponent)) opponent = nullptr;
        for (const EnemyModel* enemy : GameData::Instance().ListActiveEnemy) {
            EnemyFindTargetController* finder = enemy->enemyFindTargetController;
            // Enemies busy with somebody else are left alone; those without a target or aiming at
            // the lady go on to the next test.
            if (!finder || (finder->Target && finder->Target != &lady)) continue;
            // Two kinds are turned: the opponent the pet now fights, and a shooter in the middle
            // of its attack that is able to shoot the pet.
            if (enemy == opponent || (enemy->curState == EntityStateEnum::EnemyRangerAtk &&
                                      enemy->enemyAttackController->CanShoot(heroModel)))
                finder->Target = heroModel;
        }
    }
    // Else the enemy would fight somebody who isn't there.
    bool GoesFor(EnemyModel& enemy) const {
        // A pet already in melee is not sent anywhere, so the answer is true only if this enemy is
        // the one it fights.
        if (!heroModel->IsMeleeAttacking()) {
            heroModel->SetAssignedPosition(heroModel->PetOwner()->transform().Position());
            heroModel->GetFSMController()->OnInput(StateInputType::MonsterInAtkRange, &enemy);
        }
        // Asks for the result instead of assuming it, since the state machine may not have taken
        // the input.
        return heroModel->GetCurrentTarget() == &enemy;
    }
};

// Bosun pinches.
class Pet1008Skill : public PetSkillWithCooldown {
public:
    float animDuration = 1;

private:
    void Attach() override {
        SpawnFX::InitFX(SpawnFX::EFFECT_STUN);
        BuffOwner("BuffHpByPercentage", Value(2));
    }
    void BeginLife() override { cooldown = Value(1); }
    Routine CastSkill() override {
        Rest();
        // Uses the enemy the pet is fighting already; without a valid one the cast ends, with its
        // rest already begun.
        EnemyModel* enemy = heroModel->GetCurrentTarget();
        if (!GameTools::IsValidEnemy(enemy)) co_return;
        heroModel->Perform(CharacterAnimation::animActiveSkill, animDuration);
        enemy->ProcessEffect(BuffKeysToEnemy::STUN, 100, Value(0), DamageFXType::Stun);
    }
};

// Snap spits pollen over a crowd.
class Pet1009Skill : public PetSkillWithCooldown {
public:
    float animDuration = 1, delayTimeCastSkill = 0.5f;
    Ref<Transform> gunPos;

private:
    static constexpr int kPollen = 1;  // its second shot

    void Attach() override {
        SpawnBullet::Instance().InitBulletsFromHeroes(heroModel->heroID, kPollen);
        BuffOwner("BuffDeffenseByPercentage", Value(0));
    }
    void BeginLife() override { cooldown = Value(3); }
    Routine CastSkill() override {
        Rest();
        const Ref<EnemyModel> enemy = heroModel->GetCurrentTarget();
        if (!GameTools::IsValidEnemy(enemy)) co_return;
        heroModel->Perform(CharacterAnimation::animActiveSkill, animDuration);
        // The muzzle position is read after this wait, so the bullet starts from where the pet is
        // by then, by default halfway through an animation of 1 s.
        co_await Seconds{delayTimeCastSkill};
        SpawnBullet::Instance()
            .GetForHero(heroModel->heroID, kPollen, gunPos->Position())
            ->InitFromHero(heroModel->heroID, {.physicsDamage = int(Value(1)), .aoeRange = InUnits(Value(2))},
                           enemy);
    }
};

// Thimble boils over whenever a Mood gets in, and together with Kettlewick.
class Pet1010Skill : public PetSkill, public BabyDragon {
public:
    float moveToTargetSpeed = 5, disToAttackPos = 0.8f;  // world units
    float delayBtwShoot = 0.4f;

    // Neither asks for nor starts the rest, so a call from outside works at any time while the pet
    // is alive and leaves the gate's countdown as it was. Unlike the gate case, the pet goes to
    // the place.
    void TriggerBabyDragonRage(Vector2 place, float seconds, float range, int damage) override {
        if (heroModel->IsAlive) Rage(place, seconds, range, damage, true);
    }

private:
    void Attach() override {
        MapController::Instance().OnEnemyReachGate.Add(*this, &Pet1010Skill::OnEnemyReachGate);
        BuffOwner("PetAttackByPercentage", Value(0));
        BuffOwner("BuffHpByPercentage", Value(1));
    }
    // Life begins with a full rest, so an enemy at the gate before it is over sets nothing off.
    void BeginLife() override { rest.Start(InSeconds(Value(5))); }
    void OnEnemyReachGate(Vector2 gate) {
        if (!rest.IsOver() || !heroModel->IsAlive) return;
        rest.Start(InSeconds(Value(5)));
        // The row gives a count that becomes a time: 5 with a delay of 0.4 s makes 2 s. The pet
        // stays where it is and pours from there.
        Rage(gate, Value(3) * delayBtwShoot, InUnits(Value(4)), int(Value(2)), false);
    }
    Routine Rage(Vector2 place, float seconds, float range, int damage, bool moveNearTarget) {
        constexpr float kHop = 0.7f;
        if (!heroModel->IsEmptySpecialState()) co_await NextFrame{};
        const float distance = Distance(heroModel->transform().Position(), place);
        const float way = moveNearTarget ? distance / moveToTargetSpeed : 0;
        heroModel->Perform(CharacterAnimation::animRun, way + seconds);
        heroModel->LookAt(place);
        if (moveNearTarget) {
            // The offset follows the sign of the scale: with x at 1 the pet lands 0.8 to the left
            // of the place, with -1 as far to the right.
            const Vector2 beside{heroModel->transform().LocalScale().x * disToAttackPos, 0};
            // One jump for every 2 units begun: a distance of 5 takes 3 jumps, and 1 s at a speed
            // of 5.
            Tween::Jump(heroModel->transform(), place - beside, kHop, int(std::ceil(distance / 2)), way)
                .SetEase(Ease::Linear);
            co_await Seconds{way};
        }
        heroModel->heroAnimationController->ToSpecialState(CharacterAnimation::animActiveSkill, seconds);
        Ensure<TeaRain>().Pour(place, range, damage, seconds, delayBtwShoot);
    }

    Countdown rest;
};

// Dot flies to whoever needs her most.
class Pet1011Skill : public PetSkillWithCooldown {
public:
    float flyToWoundedAllySpd = 3, disToWoundedAlly = 1.5f;  // world units
    float healDuration = 1;

private:
    void Attach() override {
        SpawnFX::InitFX(SpawnFX::EFFECT_HEAL_0);
        SpawnFX::InitFX("ChickWarm");
        BuffOwner("PetAttackByPercentage", Value(3));
        BuffOwner("BuffHpByPercentage", Value(4));
    }
    void BeginLife() override { cooldown = InSeconds(Value(6)); }
    float FirstRest() const override { return 0.2f; }
    bool IsNeeded() override {
        constexpr float kNobody = 0.1f;
        patient = nullptr;
        // Starting at 1 leaves out everybody in full health. After that only a strictly lower part
        // wins: 0.4 replaces 0.6, and on a tie the unit found first stays.
        float worst = 1;
        for (CharacterModel* unit : Backwards(GameData::Instance().ListActiveAlly)) {
            const float health = float(unit->GetCurHp()) / float(unit->GetMaxHp());
            if (health >= worst || !GameTools::IsValidCharacter(unit)) continue;
            worst = health;
            patient = unit;
        }
        // With nobody to heal, a tenth of the cooldown passes before the next look: 1 s for a
        // cooldown of 10 s.
        if (!patient) rest.Start(kNobody * cooldown);
        return bool(patient);
    }
    Routine CastSkill() override {
        constexpr float kAbove = 0.3f;
        Rest();
        // Copied because IsNeeded clears and refills patient.
        const Ref<CharacterModel> unit = patient;
        // For a unit at (4, 2) the pet flies to (2.5, 2.3), to its left and a little above.
        const Vector3 beside = unit->transform().Position() + Vector3{-disToWoundedAlly, kAbove};
        const float way = Distance(heroModel->transform().Position(), beside) / flyToWoundedAllySpd;
        heroModel->Perform(CharacterAnimation::animRun, way + healDuration);
        heroModel->LookAt(beside);
        Tween::Move(heroModel->transform(), beside, way);
        co_await Seconds{way};
        // The ally may have fallen during the flight. Then nobody is healed, but the wait at the
        // end still runs, matching the time given to Perform.
        if (GameTools::IsValidCharacter(unit)) {
            heroModel->heroAnimationController->ToSpecialState(CharacterAnimation::animPassiveSkill_0,
                                                               healDuration);
            heroModel->LookAt(unit->transform().Position());
            SpawnFX::Instance().GetEffect("ChickWarm").Init(healDuration, heroModel->transform());
            Heal(*unit, int(std::nearbyint(float(unit->GetMaxHp()) * AsPart(Value(5)))));
        }
        co_await Seconds{healDuration};
    }

    Ref<CharacterModel> patient;
};

COMPONENT(Pet1006Skill) { FIELDS(animationTime); }
COMPONENT(Pet1007Skill) {}
COMPONENT(Pet1008Skill) { FIELDS(animDuration); }
COMPONENT(Pet1009Skill) { FIELDS(animDuration, delayTimeCastSkill, gunPos); }
COMPONENT(Pet1010Skill) { FIELDS(moveToTargetSpeed, disToAttackPos, delayBtwShoot); }
COMPONENT(Pet1011Skill) { FIELDS(flyToWoundedAllySpd, disToWoundedAlly, healDuration); }

}  // namespace varnholt
