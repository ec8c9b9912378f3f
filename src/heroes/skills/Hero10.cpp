// Kettlewick, a dragon of good copper, who boils when he is cross.
#include "enemies/EnemyModel.h"
#include "heroes/HeroSkill.h"
#include "heroes/skills/TeaRain.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "runtime/time/Tween.h"
#include "units/Effects.h"
#include "units/Targeting.h"

namespace varnholt {

// Boils over: hot tea for everybody.
class Hero10Skill0 : public HeroActiveSkill<HeroSkillParameter_10_0> {
public:
    // The run takes moveToTargetDuration seconds and ends disToAttackPos units short of the chosen
    // place, on the side his scale points away from. Both count from the cast, so a change to the
    // run also lengthens the pet's rage and the time he is kept busy.
    float moveToTargetDuration = 0.5f, disToAttackPos = 1.2f, delayBtwShoot = 0.2f;

private:
    void CastSkill(Vector2 place) override { BoilOver(place); }
    Routine BoilOver(Vector2 place) {
        // The cooldown starts before the wait, so waiting counts towards it, and a cast that ends
        // early at Perform has still used it up.
        StartCooldown();
        co_await FreeMoment();
        const float rain = InSeconds(param.duration), range = InUnits(param.skill_range);
        // The time asked for covers the run and the rain together. If Perform refuses, nobody has
        // moved yet and the pet has not been roused.
        if (!heroModel->Perform(CharacterAnimation::animRun, rain + moveToTargetDuration)) co_return;
        heroModel->AddTarget(nullptr);
        const HeroModel* pet = heroModel->GetPet();
        // No pet, or a pet without a BabyDragon, leaves baby null and he boils over alone. The
        // rage begins now but the tea only after the run, so the run's seconds are added for both
        // to end together.
        if (auto* baby = pet ? pet->GetComponentInChildren<BabyDragon>() : nullptr)
            baby->TriggerBabyDragonRage(place, rain + moveToTargetDuration, range, param.magic_damage);
        heroModel->LookAt(place);
        // The sign of the scale is his facing, so LookAt has to come first. For a place at x = 5
        // he stops at 3.8 with scale 1, and at 6.2 with scale -1.
        const Vector2 beside{heroModel->transform().LocalScale().x * disToAttackPos, 0};
        Tween::Move(heroModel->transform(), place - beside, moveToTargetDuration).SetEase(Ease::Linear);
        co_await Seconds{moveToTargetDuration};
        // He may fall during the run. Then no tea is poured, though the pet's rage is already
        // under way.
        if (!heroModel->IsAlive) co_return;
        heroModel->heroAnimationController->ToSpecialState(CharacterAnimation::animActiveSkill, rain);
        Ensure<TeaRain>().Pour(place, range, param.magic_damage, rain, delayBtwShoot);
    }
};

// Forks rise from the road. Whoever is pricked forgets to hold up his shield.
class Hero10Skill1 : public HeroSkill<HeroSkillParameter_10_1, AutomaticSkill> {
public:
    float disTriggerAttack = 1, delayDealdam = 0.3f;
    // Counts the first fork too, and is also the number of effects prepared in Attach.
    int numOfSteelProj = 5;

private:
    float FirstRest() const override { return 0.7f; }
    void Attach() override { SpawnFX::InitFX("KettleFork", numOfSteelProj); }
    // CastSkill uses the current target without a null check, so this may only be true while there
    // is one.
    bool IsNeeded() override { return IsFacing(disTriggerAttack); }
    Routine CastSkill() override {
        constexpr float kBetween = 0.12f;
        Rest();
        // The place is copied before the wait. Forks and damage stay on that spot even if the
        // enemy walks on or falls.
        const Vector3 place = heroModel->GetCurrentTarget()->transform().Position();
        heroModel->Perform(CharacterAnimation::animPassiveSkill_0, delayDealdam * 2.5f);
        co_await Seconds{delayDealdam};
        RaiseFork(place);
        // Starts at 1 because the first fork already stands exactly on the place. With 5 forks,
        // four more follow 0.12 s apart, so the blow lands about 0.3 + 4 * 0.12 = 0.78 s after the
        // cast began.
        for (int i = 1; i < numOfSteelProj; ++i) {
            RaiseFork(place + Vector3(Random::InsideUnitCircle() * InUnits(param.skill_range)));
            co_await Seconds{kBetween};
            Shake();
        }
        // The forks are only for show. This one hit, after the last of them, does all the damage
        // and lowers the defence.
        DamageAt(place, {.magicDamage = param.magic_damage}, param.skill_range,
                 {std::string(BuffKeysToEnemy::DEF_DOWN), 100, param.def_down_percent,
                  InSeconds(param.def_down_duration), DamageFXType::DefDown});
    }
    static void RaiseFork(Vector2 place) {
        // Longer than the 0.48 s the default row needs to rise, so the first fork is still
        // standing when the damage lands.
        constexpr float kSeconds = 1;
        SpawnFX::Instance().GetEffect("KettleFork").Init(kSeconds, place);
    }
};

// His lid snaps.
class Hero10Skill2 : public HeroSkill<HeroSkillParameter_10_2, AutomaticSkill> {
public:
    float disTriggerAttack = 2, delayDealdam = 0.3f;

private:
    float FirstRest() const override { return 0.2f; }
    void Attach() override { SpawnFX::InitFX("KettleSnap"); }
    bool IsNeeded() override { return IsFacing(disTriggerAttack); }
    Routine CastSkill() override {
        constexpr float kSnap = 0.4f;
        Rest();
        // Kept over the wait, in which the enemy may be lost; that is why it is tested again
        // before the damage.
        const Ref<EnemyModel> enemy = heroModel->GetCurrentTarget();
        // The snap is shown where the enemy's centre was at the start, while the damage goes to
        // the enemy itself, wherever it is by then.
        const Vector3 place = enemy->effectController->centerPosition->Position();
        heroModel->Perform(CharacterAnimation::animPassiveSkill_1, delayDealdam * 3);
        co_await Seconds{delayDealdam};
        SpawnFX::Instance().GetEffect("KettleSnap").Init(kSnap, place);
        if (GameTools::IsValidEnemy(enemy))
            enemy->ProcessDamage(DamageType::Melee, {.physicsDamage = param.physic_damage});
    }
};

// A jet of steam, and everybody stands still.
class Hero10Skill3 : public HeroSkill<HeroSkillParameter_10_3, AutomaticSkill> {
public:
    float disTriggerAttack = 1, delayDealdam = 0.2f, beamDuration = 1;
    // Nothing in this class creates the jet. It must be set before BeginLife, and it stays
    // inactive between casts.
    Ref<SceneObject> lazeObj;

private:
    void BeginLife() override { lazeObj->SetActive(false); }
    float FirstRest() const override { return 0.5f; }
    // The order matters: IsFacing has to vouch for a target before its IsAir is read.
    bool IsNeeded() override { return IsFacing(disTriggerAttack) && !heroModel->GetCurrentTarget()->IsAir; }
    Routine CastSkill() override {
        constexpr float kMove = 0.5f;
        constexpr Vector3 kAway{1.2f, 0};
        Rest();
        const Vector3 place = heroModel->GetCurrentTarget()->transform().Position();
        // Run, opening and beam: 0.5 + 0.2 + 1 = 1.7 s by default. The beam's second is made of
        // 0.8 s of holding and 0.2 s of closing.
        heroModel->Perform(CharacterAnimation::animRun, kMove + delayDealdam + beamDuration);
        const bool toTheRight = heroModel->transform().LocalScale().x > 0;
        // He stops 1.2 units short, on the side he comes from, so the jet points at the place and
        // he does not stand on it.
        Tween::Move(heroModel->transform(), toTheRight ? place - kAway : place + kAway, kMove);
        co_await Seconds{kMove};
        if (!heroModel->IsAlive) co_return;
        heroModel->heroAnimationController->ToSpecialState(CharacterAnimation::animPassiveSkill_2,
                                                           delayDealdam + beamDuration);
        // Active but of no size for one frame, so nobody sees the jet before it is in position. It
        // then starts flat, with y at 0, and grows to full height.
        lazeObj->SetLocalScale(0);
        lazeObj->SetActive(true);
        co_await NextFrame{};  // it finds the spout
        lazeObj->SetLocalScale({1, 0, 1});
        Tween::Scale(*lazeObj, 1, delayDealdam);
        co_await Seconds{delayDealdam};
        Shake();
        // Comes after the opening tween, so the stun falls when the jet has reached its full
        // height.
        DamageAt(place, {.magicDamage = param.magic_damage}, param.skill_range,
                 {std::string(BuffKeysToEnemy::STUN), 100, 100, InSeconds(param.stun_duration),
                  DamageFXType::Stun});
        // Counted frame by frame so that his death cuts the holding short. The closing steps below
        // still run then, and no jet is left hanging on the field.
        for (float left = beamDuration - delayDealdam; left > 0 && heroModel->IsAlive;
             left -= Clock::DeltaTime())
            co_await NextFrame{};
        Tween::Scale(*lazeObj, {1, 0, 1}, delayDealdam);
        co_await Seconds{delayDealdam};
        lazeObj->SetActive(false);
    }
};

COMPONENT(Hero10Skill0) { FIELDS(moveToTargetDuration, disToAttackPos, delayBtwShoot); }
COMPONENT(Hero10Skill1) { FIELDS(disTriggerAttack, delayDealdam, numOfSteelProj); }
COMPONENT(Hero10Skill2) { FIELDS(disTriggerAttack, delayDealdam); }
COMPONENT(Hero10Skill3) { FIELDS(disTriggerAttack, delayDealdam, beamDuration, lazeObj); }

}  // namespace varnholt
