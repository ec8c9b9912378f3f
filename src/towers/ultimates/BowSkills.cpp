// What the branches of the bow towers can learn. Templates let the tower's attacks call the operations that
// try to cast.
#include "app/GeneralVariable.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/physics/Collider.h"
#include "runtime/scene/Describe.h"
#include "runtime/time/Tween.h"
#include "towers/BulletModel.h"
#include "towers/SpawnBullet.h"
#include "towers/TowerModel.h"
#include "towers/TowerUltimate.h"
#include "units/Effects.h"
#include "units/Targeting.h"

namespace varnholt {

// --- rain --------------------------------------------------------------------------------------------------

// One arrow of a rain. It hits all that it touches on its way.
class Tower0Ultimate0Bullet : public CustomComponent {
public:
    std::string explosionFXName;  // where it strikes somebody
    float explosionFXDuration = 0;
    std::string effectName;  // where it lands
    float effectDuration = 0;

    // Everything that belongs to one fall is set here, because Land hands the arrow back to
    // SpawnBullet, from where it can be used again.
    void Init(int arrowDamage, float lifeTime, Vector2 targetPosition) {
        damage = arrowDamage;
        target = targetPosition;
        transform().PointRightAlong(target - Vector2(transform().Position()));
        // The end of this movement is what ends the arrow; a hit on the way neither stops nor
        // shortens it.
        Tween::Move(transform(), target, lifeTime)
            .SetEase(Ease::Linear)
            .OnComplete(*this, &Tower0Ultimate0Bullet::Land);
    }

protected:
    void OnTriggerEnter(Collider& other) override {
        if (other.object().tag != GeneralVariable::ENEMY_TAG) return;
        auto* enemy = other.GetComponent<EnemyModel>();
        // The validity check comes first because the pointer is read right after it. Enemies below
        // ground are passed over.
        if (!GameTools::IsValidEnemy(enemy) || enemy->IsUnderground) return;
        // Each enemy touched takes the full damage; it isn't shared out among them.
        enemy->ProcessDamage(DamageType::Range, {.physicsDamage = damage});
        SpawnFX::Instance().GetEffect(explosionFXName).Init(explosionFXDuration, target);
    }

private:
    void Land() {
        SpawnFX::Instance().GetEffect(effectName).Init(effectDuration, target);
        SpawnBullet::Instance().Push(object());
    }

    int damage = 0;
    Vector2 target;
};

// Now and then arrows rain around the tower's first target.
class Tower0Ultimate0Skill0 : public Ultimate<0, 0, 0> {
public:
    Ref<SceneObject> arrowTemplate;
    float offsetX = 0, offsetY = 0;  // world units from where an arrow lands to where it appears
    float delayTime = 0;             // seconds from one to the next
    float duration = 0;              // seconds that one falls

    // The order matters: Cast needs the numbers of the new level, and SpawnBullet must know the
    // arrow before Rain asks for it by name. This first rain comes without a roll, but still needs
    // a target.
    void UnlockUltimate(int ultiLevel) override {
        TowerUltimateCommon::UnlockUltimate(ultiLevel);
        SpawnBullet::Instance().InitExtendBullet(*arrowTemplate);
        Cast();
    }
    void TryToCastRainOfArrow() {
        // The attacks may call this before the skill has been bought, so unlock is asked before
        // the dice.
        if (unlock && Roll(chanceToCastSkill)) Cast();
    }

private:
    static constexpr std::string_view kMark = "ArrowRain";

    // The second argument is the position in the skill's table row, so the order of the columns
    // there and the numbers here must agree.
    void ReadParameter(int currentSkillLevel) override {
        chanceToCastSkill = Param(currentSkillLevel, 0);
        numberOfArrow = Param(currentSkillLevel, 1);
        damagePerArrow = Param(currentSkillLevel, 2);
        skillRange = ParamInUnits(currentSkillLevel, 3);
        SpawnFX::InitFX(kMark);
    }
    void Cast() {
        constexpr float kMarkSeconds = 0.75f;
        const EnemyModel* enemy = FirstTarget();
        // With nobody to aim at the cast is dropped, without mark or sound, and it isn't made up
        // for later.
        if (!enemy) return;
        Log::Info("Cast skill rain of arrow!");
        // Copied once, so the rain stays where the enemy stood, even if it walks on or dies
        // meanwhile.
        const Vector2 place = enemy->transform().Position();
        SpawnFX::Instance().GetEffect(kMark).Init(kMarkSeconds, place);
        PlayCastSound();
        Rain(place);
    }
    // Runs on after Cast has returned, which is why the place is passed by value. Ten arrows with
    // 0.1 seconds between them and a fall of 0.5 start over 0.9 seconds, and the last one lands
    // after 1.4.
    Routine Rain(Vector2 place) {
        for (int i = 0; i < numberOfArrow; ++i) {
            // A random point in a circle of skillRange around the place: with a range of 2, an
            // arrow lands at most 2 units away.
            const Vector2 landing = place + Random::InsideUnitCircle() * skillRange;
            // The offset is the same for all, so the arrows fall parallel to each other.
            const Vector2 start = landing + Vector2{offsetX, offsetY};
            SpawnBullet::Instance()
                .GetBulletByName<Tower0Ultimate0Bullet>("Tower0Ultimate0Bullet", start)
                ->Init(damagePerArrow, duration, landing);
            co_await Seconds{delayTime};
        }
    }

    int chanceToCastSkill = 0, numberOfArrow = 0, damagePerArrow = 0;
    float skillRange = 0;
};

// --- ice ---------------------------------------------------------------------------------------------------

// Some arrows are icicles.
class Tower0Ultimate0Skill1 : public Ultimate<0, 0, 1> {
public:
    Ref<SceneObject> arrowTemplate;
    std::string bulletName;  // under which SpawnBullet knows that arrow

    // As with the rain, the arrow is made known before the first cast, which needs no roll.
    void UnlockUltimate(int ultiLevel) override {
        TowerUltimateCommon::UnlockUltimate(ultiLevel);
        SpawnBullet::Instance().InitExtendBullet(*arrowTemplate);
        Cast();
    }
    void TryToCastFreezingArrow() {
        if (unlock && Roll(chanceToCastSkill)) Cast();
    }

private:
    void ReadParameter(int currentSkillLevel) override {
        chanceToCastSkill = Param(currentSkillLevel, 0);
        commonAttackDamage.physicsDamage = Param(currentSkillLevel, 1);
        // Built as a whole for each level, so nothing of the level before remains. Columns 2 and 3
        // hold the strength of the slowing and its seconds.
        effectAttack = {std::string(BuffKeysToEnemy::SLOW), 100, Param(currentSkillLevel, 2),
                        float(Param(currentSkillLevel, 3)), DamageFXType::Freezing};
        SpawnFX::InitFX(SpawnFX::EFFECT_ITEM_FREEZE);
    }
    void Cast() {
        EnemyModel* enemy = FirstTarget();
        // Asked before an arrow is fetched, so that none is taken from SpawnBullet without
        // somebody to fly at.
        if (!enemy) return;
        Log::Info("Cast skill freezing arrow!");
        // An extra arrow from the tower's barrel. It carries its own damage and the slowing, not
        // the damage of the tower's ordinary shot.
        SpawnBullet::Instance()
            .GetBulletByName(bulletName, towerModel->gunBarrel->Position())
            ->InitFromTower(*towerModel, commonAttackDamage, effectAttack, enemy);
        PlayCastSound();
    }

    int chanceToCastSkill = 0;
    CommonAttackDamage commonAttackDamage;
    EffectAttack effectAttack;
};

// --- hard hits ---------------------------------------------------------------------------------------------

// A few shots end a fight at once. Bosses don't mind.
class Tower0Ultimate1Skill0 : public Ultimate<0, 1, 0> {
public:
    // Works through a buff on the tower instead of a cast. So there is no chance to roll here, and
    // no operation for the template to call.
    void UnlockUltimate(int ultiLevel) override {
        TowerUltimateCommon::UnlockUltimate(ultiLevel);
        towerModel->buffsHolder->AddBuff(BuffKeysToTower::InstantKillRateIncrementCommon,
                                         {true, float(Param(ultiLevel, 0)), float(Param(ultiLevel, 1))});
        SpawnFX::InitFX("Bedtime");
        PlayCastSound();
    }
};

// The first target may take more from everybody for a while.
class Tower0Ultimate1Skill1 : public Ultimate<0, 1, 1> {
public:
    void TryToCastBleed() {
        // Buying this skill casts nothing at once; it waits for the first attack whose roll
        // succeeds.
        if (!unlock || !Roll(chanceToBleed)) return;
        EnemyModel* enemy = FirstTarget();
        if (!enemy) return;
        // Put on the enemy directly, without an arrow that would have to reach it first.
        enemy->ProcessEffect(BuffKeysToEnemy::BLEED, bonusDamagePercentage, duration, DamageFXType::Bleed);
        PlayCastSound();
    }

private:
    void ReadParameter(int currentSkillLevel) override {
        chanceToBleed = Param(currentSkillLevel, 0);
        bonusDamagePercentage = Param(currentSkillLevel, 1);
        duration = float(Param(currentSkillLevel, 2));
        SpawnFX::InitFX(SpawnFX::EFFECT_BLEED);
    }

    int chanceToBleed = 0, bonusDamagePercentage = 0;
    float duration = 0;  // seconds
};

COMPONENT(Tower0Ultimate0Bullet) { FIELDS(explosionFXName, explosionFXDuration, effectName, effectDuration); }
COMPONENT(Tower0Ultimate0Skill0, TowerUltimateCommon) {
    FIELDS(arrowTemplate, offsetX, offsetY, delayTime, duration);
    // Templates name the operation that an attack calls, so a new name here has to be carried over
    // to them.
    CALLS(TryToCastRainOfArrow);
}
COMPONENT(Tower0Ultimate0Skill1, TowerUltimateCommon) {
    FIELDS(arrowTemplate, bulletName);
    CALLS(TryToCastFreezingArrow);
}
COMPONENT(Tower0Ultimate1Skill0, TowerUltimateCommon) {}
COMPONENT(Tower0Ultimate1Skill1, TowerUltimateCommon) { CALLS(TryToCastBleed); }

}  // namespace varnholt
