// What the branches of the guns can learn.
#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "towers/BulletModel.h"
#include "towers/SpawnBullet.h"
#include "towers/TowerModel.h"
#include "towers/TowerUltimate.h"
#include "units/AreaDamage.h"
#include "units/Effects.h"
#include "units/Targeting.h"

namespace varnholt {

// --- pudding -----------------------------------------------------------------------------------------------

// One enormous shot for the toughest enemy on the screen, wherever that is.
class Tower2Ultimate0Skill0 : public Ultimate<2, 0, 0, AutomaticUltimate> {
public:
    Ref<Transform> gunPos;
    Ref<SceneObject> cannonBallTemplate;
    std::string bulletName;  // under which SpawnBullet knows it

    // The template is handed to SpawnBullet before CastNow, because CastSkill asks SpawnBullet for
    // the shot by bulletName. Rest is called here as well as in CastSkill, so the step ends in a
    // rest whether or not CastNow led to a shot.
    void UnlockUltimate(int ultiLevel) override {
        TowerUltimateCommon::UnlockUltimate(ultiLevel);
        SpawnBullet::Instance().InitExtendBullet(*cannonBallTemplate);
        CastNow();
        Rest();
    }
    void TryToCastSkill() { CastNow(); }  // at once, rested or not

private:
    void ReadParameter(int currentSkillLevel) override {
        damage = Param(currentSkillLevel, 0);
        // The reach of the blast and not of the tower: CastSkill passes it on as the aoeRange of
        // the shot.
        skillRange = ParamInUnits(currentSkillLevel, 1);
        cooldownTime = float(Param(currentSkillLevel, 2));
    }
    // Besides answering, this picks the target that CastSkill will shoot at; nothing else in the
    // class sets it. With no enemy to be found it answers false.
    bool IsNeeded() override {
        target = GameData::Instance().getEnemyWithHighestHealth<EnemyModel>(false, false);
        return bool(target);
    }
    Routine CastSkill() override {
        Log::Info("Cast skill Cannonball of Death!");
        SpawnBullet::Instance()
            .GetBulletByName(bulletName, gunPos->Position())
            ->InitFromTower(*towerModel, {.physicsDamage = damage, .aoeRange = skillRange}, target);
        PlayCastSound();
        Rest();
        // Nothing here waits, so the cast runs through in one go; the co_return is what makes the
        // function a coroutine that can hand back a Routine.
        co_return;
    }

    int damage = 0;
    float skillRange = 0;
    Ref<EnemyModel> target;
};

// --- fire --------------------------------------------------------------------------------------------------

// The tower's own shots may leave all burning whom they hit; the first one after each step does.
class Tower2Ultimate0Skill1 : public Ultimate<2, 0, 1> {
public:
    void UnlockUltimate(int ultiLevel) override {
        TowerUltimateCommon::UnlockUltimate(ultiLevel);
        // Armed anew with each step, so that the player sees the fire at once instead of waiting
        // for a lucky roll.
        firstTimeUpgrade = true;
    }
    void OnReturnPool() override {
        TowerUltimateCommon::OnReturnPool();
        // A tower that comes back from the pool must not inherit a sure fire that its last life
        // did not use up.
        firstTimeUpgrade = false;
    }
    // A shot has landed there.
    void TryToBurn(const std::vector<EnemyModel*>& enemies, Vector2 place) {
        // The order counts. While the skill is locked the flag is not touched; after that,
        // exchange reads and clears it in one go, and Roll is asked only if it was already false.
        // With a chance of 20, the first landing burns for sure and the later ones at 20 percent.
        // An empty list of enemies spends the sure fire too.
        if (!unlock || !(std::exchange(firstTimeUpgrade, false) || Roll(chanceToCastSkill))) return;
        for (EnemyModel* enemy : enemies) {
            enemy->ProcessEffect(BuffKeysToEnemy::BURNING, damageBurn, duration, DamageFXType::None);
            // Gets the same duration as the debuff, so that the flames are seen for as long as the
            // burning was ordered.
            enemy->effectController->PlayFXBurning(duration);
        }
        // The patch gets only a time and a place; the burning of the enemies has been ordered
        // above, one by one.
        SpawnFX::Instance().GetEffect(kBurningGround).Init(duration, place);
        PlayCastSound();
    }

private:
    static constexpr std::string_view kBurningGround = "BurningGround";

    void ReadParameter(int currentSkillLevel) override {
        chanceToCastSkill = Param(currentSkillLevel, 0);
        damageBurn = Param(currentSkillLevel, 1);
        duration = float(Param(currentSkillLevel, 2));
        SpawnFX::InitFX(kBurningGround);
        SpawnFX::InitFX(SpawnFX::EFFECT_BURNING);
    }

    int chanceToCastSkill = 0, damageBurn = 0;  // percent; health a second
    float duration = 0;                         // seconds
    bool firstTimeUpgrade = false;
};

// The shot's side of it.
class Tower2Ultimate1Bullet : public CustomComponent {
public:
    Vector3 scaleVector{1.3f, 1.3f, 1.3f};  // of shots that may burn

protected:
    void OnCreate() override {
        // Must come first, as both subscriptions below go through it.
        bulletModel = GetComponent<BulletModel>();
        bulletModel->OnInitialized.Add(*this, &Tower2Ultimate1Bullet::OnInitialized);
        bulletModel->onDamageAoe.Add(*this, &Tower2Ultimate1Bullet::OnDamageAoe);
    }

private:
    // Looks the skill up anew each time the shot is initialised, since the tower may have learned
    // it in between or may be another one. The pointer becomes null if there is no tower or no
    // such skill, and OnDamageAoe then does nothing.
    void OnInitialized() {
        const TowerModel* tower = bulletModel->towerModel;
        tower2UltimateSkill1 = tower ? tower->GetComponentInChildren<Tower2Ultimate0Skill1>() : nullptr;
        if (!tower2UltimateSkill1) return;
        // The plain size is set outright too, for the same object may still be enlarged from an
        // earlier flight.
        transform().SetLocalScale(tower2UltimateSkill1->unlock ? scaleVector : Vector3{1, 1, 1});
    }
    void OnDamageAoe(const std::vector<EnemyModel*>& enemies) {
        // Whether the skill is unlocked is not asked here; TryToBurn does that itself.
        if (tower2UltimateSkill1) tower2UltimateSkill1->TryToBurn(enemies, transform().Position());
    }

    Ref<BulletModel> bulletModel;
    Ref<Tower2Ultimate0Skill1> tower2UltimateSkill1;
};

// --- thunder -----------------------------------------------------------------------------------------------

// Hair on end, feet stand still: some of those nearby, if chance will have it.
class Tower2Ultimate1Skill0 : public Ultimate<2, 1, 0, AutomaticUltimate> {
public:
    Ref<DamageToEnemiesInRange> damageToEnemiesInRange;

    void UnlockUltimate(int ultiLevel) override {
        TowerUltimateCommon::UnlockUltimate(ultiLevel);
        // No sure success here: CastSkill still rolls, so the cast that comes with a step can pass
        // without a stun.
        CastNow();
    }

private:
    // The parameters are not read in the order of their numbers: 2 is the length of the stun, 3
    // the range and 4 the cooldown.
    void ReadParameter(int currentSkillLevel) override {
        chanceToCast = Param(currentSkillLevel, 0);
        enemyAffected = Param(currentSkillLevel, 1);
        commonAttackDamage.aoeRange = ParamInUnits(currentSkillLevel, 3);
        cooldownTime = float(Param(currentSkillLevel, 4));
        // The debuff itself has a chance of 100 percent, because the luck of this skill is decided
        // once for the whole cast, by the Roll in CastSkill.
        effectAttack = {std::string(BuffKeysToEnemy::STUN), 100, 100, float(Param(currentSkillLevel, 2)),
                        DamageFXType::Thunder};
        SpawnFX::InitFX(SpawnFX::EFFECT_THUNDER);
    }
    // It rests, whether it came to anything or not.
    Routine CastSkill() override {
        Rest();
        if (!Roll(chanceToCast)) co_return;
        damageToEnemiesInRange->CastDamage(enemyAffected, DamageType::Range, commonAttackDamage,
                                           effectAttack);
        // The list is the one that the cast has just filled; if it is empty nobody was hit, and
        // the skill stays silent.
        if (!damageToEnemiesInRange->enemiesInAoeRange.empty()) PlayCastSound();
    }

    int chanceToCast = 0, enemyAffected = 0;
    CommonAttackDamage commonAttackDamage;
    EffectAttack effectAttack;
};

// Lightning for several of those nearby, fliers too.
class Tower2Ultimate1Skill1 : public Ultimate<2, 1, 1, AutomaticUltimate> {
public:
    // Not one of the step's parameters: nothing in this class changes it, so it stays the same
    // while the physical damage follows the step.
    int magicDamage = 0;
    Ref<DamageToEnemiesInRange> damageToEnemiesInRange;

    void UnlockUltimate(int ultiLevel) override {
        TowerUltimateCommon::UnlockUltimate(ultiLevel);
        CastNow();
    }
    void OnReturnPool() override {
        TowerUltimateCommon::OnReturnPool();
        // Bolts still showing are switched off with the tower, otherwise they could hang on into
        // its next use.
        for (const auto& bolt : damageToEnemiesInRange->attackAnimationControllers) bolt->OnReturnPool();
    }

private:
    void ReadParameter(int currentSkillLevel) override {
        // The record is built afresh, so nothing of the former step stays in it. Fliers are
        // reached because isAir is set here.
        commonAttackDamage = {.targetType = {.isAir = true},
                              .physicsDamage = Param(currentSkillLevel, 0),
                              .magicDamage = magicDamage,
                              .aoeRange = ParamInUnits(currentSkillLevel, 3)};
        enemyAffected = Param(currentSkillLevel, 1);
        cooldownTime = float(Param(currentSkillLevel, 2));
    }
    Routine CastSkill() override {
        constexpr float kSeconds = 0.75f;
        Rest();
        // The type of the last argument chooses the overload: this one also plays a bolt on whom
        // it hits, for kSeconds, while the one with an EffectAttack plays none.
        damageToEnemiesInRange->CastDamage(enemyAffected, DamageType::Range, commonAttackDamage,
                                           AttackWithSpecialEffect{AttackFXType::Electric, kSeconds});
        if (!damageToEnemiesInRange->enemiesInAoeRange.empty()) PlayCastSound();
        co_return;
    }

    int enemyAffected = 0;
    CommonAttackDamage commonAttackDamage;
};

COMPONENT(Tower2Ultimate0Skill0, TowerUltimateCommon) {
    FIELDS(gunPos, cannonBallTemplate, bulletName);
    CALLS(TryToCastSkill);
}
// No fields are listed: its numbers come from ReadParameter and its flag from the unlocking.
COMPONENT(Tower2Ultimate0Skill1, TowerUltimateCommon) {}
COMPONENT(Tower2Ultimate1Bullet) { FIELDS(scaleVector); }
COMPONENT(Tower2Ultimate1Skill0, TowerUltimateCommon) { FIELDS(damageToEnemiesInRange); }
COMPONENT(Tower2Ultimate1Skill1, TowerUltimateCommon) { FIELDS(magicDamage, damageToEnemiesInRange); }

}  // namespace varnholt
