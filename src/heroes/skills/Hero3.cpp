// Umber Almanac, whose weather comes a day late, but it comes.
#include "app/GeneralVariable.h"
#include "battle/BattleCamera.h"
#include "enemies/EnemyModel.h"
#include "heroes/HeroSkill.h"
#include "runtime/base/Log.h"
#include "runtime/physics/Collider.h"
#include "runtime/scene/Describe.h"
#include "runtime/time/Tween.h"
#include "towers/SpawnBullet.h"
#include "units/Effects.h"
#include "units/Presentation.h"

namespace varnholt {

// --- hail, large ------------------------------------------------------------------------------------------

// Falls from the sky and rolls on, away from him. It hits everybody on the ground whom it touches.
class Hero3Skill0Meteor : public Component {
public:
    Ref<RotationOverPivot> meteorObject;
    Ref<SceneObject> shadow;

    // Starts the whole journey: fall, burst, roll, and back to the pool. The object is used again
    // and again, so everything a journey needs is set anew here.
    void Init(const Hero3Skill0Param& newParam, Vector2 heroPosition, Vector2 newPlace) {
        constexpr float kFall = 0.5f;
        param = newParam;
        place = newPlace;
        // A direction of length 1, so the roll's length depends on speed and time alone. From (0,
        // 0) to (3, 4) it is (0.6, 0.8).
        way = (place - heroPosition).Normalized();
        shadow->SetActive(false);
        meteorObject->RotateDirection = way.x > 0 ? 1 : -1;
        // Hero3Skill0 sets it straight above the place, so the fall is vertical and the roll
        // begins only when OnFallingComplete is called.
        Tween::Move(transform(), place, kFall)
            .SetEase(Ease::Linear)
            .OnComplete(*this, &Hero3Skill0Meteor::OnFallingComplete);
    }

protected:
    void OnTriggerEnter(Collider& other) override {
        // Tested before the component is fetched, because the pointer is then used unchecked:
        // whatever carries this tag must have an EnemyModel.
        if (other.object().tag != GeneralVariable::ENEMY_TAG) return;
        auto* enemy = other.GetComponent<EnemyModel>();
        if (!enemy->IsAlive || enemy->IsAir || enemy->IsUnderground) return;
        Log::Info("Deal damage!");
        // Damage comes with the touching and not with the staying, so an enemy that remains inside
        // is not hurt every frame.
        enemy->ProcessDamage(DamageType::Range,
                             {.physicsDamage = param.physics_damage, .magicDamage = param.magic_damage});
    }

private:
    static constexpr float kBurst = 2;  // seconds

    void OnFallingComplete() {
        shadow->SetActive(true);
        SpawnFX::Instance().GetEffect(SpawnFX::METEOR_EXPLOSION2).Init(kBurst, place);
        // There may be no camera, and then the landing simply goes without a shake.
        if (CameraController* camera = CameraController::Existing()) camera->ShakeNormal();
        const float seconds = InSeconds(param.duration);
        // If meteor_speed comes to 2 units a second and the duration to 3 s, it rolls 6 units past
        // the place.
        Tween::Move(transform(), place + way * (InUnits(param.meteor_speed) * seconds), seconds)
            .OnComplete(*this, &Hero3Skill0Meteor::OnMoveComplete);
    }
    void OnMoveComplete() {
        SpawnFX::Instance().GetEffect(SpawnFX::METEOR_SELF_EXPLOSION).Init(kBurst, transform().Position());
        // The object is kept for the next cast instead of being destroyed, so nothing here may be
        // used after this line.
        SpawnBullet::Instance().Push(object());
    }

    Hero3Skill0Param param;
    Vector2 place, way;
};

// Has the hail ready in the pool and sends one down at each cast; from then on Hero3Skill0Meteor
// looks after itself.
class Hero3Skill0 : public HeroActiveSkill<HeroSkillParameter_3_0> {
public:
    Ref<SceneObject> meteor;
    float offsetHigh = 6;  // where it comes from, in world units

private:
    void Attach() override {
        PlayerSkill::Attach();
        // Must come before the first cast, which asks for the hail by the name of this same
        // object.
        SpawnBullet::Instance().InitExtendBullet(*meteor);
        SpawnFX::InitFX(SpawnFX::METEOR_EXPLOSION2);
        SpawnFX::InitFX(SpawnFX::METEOR_SELF_EXPLOSION);
    }
    void CastSkill(Vector2 place) override { CreateMeteor(place); }
    Routine CreateMeteor(Vector2 place) {
        constexpr float kDrumming = 0.5f;
        co_await Perform(CharacterAnimation::animActiveSkill, kGesture);
        co_await Seconds{kDrumming};
        // His position is read only now, after the gesture and the drumming, so the hail rolls
        // away from where he stands at this moment.
        SpawnBullet::Instance()
            .GetBulletByName<Hero3Skill0Meteor>(meteor->name, {place.x, offsetHigh})
            ->Init(param, transform().Position(), place);
        // The cooldown runs from the dropping of the hail, so the gesture and the drumming come on
        // top of it.
        StartCooldown();
    }
};

// --- the rest of the forecast -----------------------------------------------------------------------------

// The sun comes out for him.
class Hero3Skill1 : public HeroSkill<HeroSkillParameter_3_1, AutomaticSkill> {
    void Attach() override { SpawnFX::InitFX("MagicOrb"); }
    Routine CastSkill() override {
        co_await Perform(CharacterAnimation::animPassiveSkill_0, kGesture);
        Rest();
        const float seconds = InSeconds(param.duration);
        BuffsHolder& buffs = *heroModel->buffsHolder;
        // Speed and magic bonuses go in as plain numbers, unlike armour bonuses, which pass
        // through AsPart first.
        buffs.AddEffect("IncreaseAttackSpeed", {true, float(param.attack_speed_increase), seconds});
        buffs.AddEffect("IncreaseDamageMagic", {true, float(param.magic_damage_bonus), seconds});
        SpawnFX::Instance()
            .GetEffect("MagicOrb")
            .Init(seconds, *heroModel->heroHealthController->healthBarPosition);
    }
};

// A patch of road that slows and nips.
class Hero3Skill2IceTrap : public CustomComponent {
public:
    // The trap must already lie in its place, since the effect is shown at its own position. One
    // duration serves the effect and the trap, so they vanish together.
    void Init(const Hero3Skill2Param& newParam) {
        param = newParam;
        const float seconds = InSeconds(param.duration);
        SpawnFX::Instance().GetEffect("IceTrap").Init(seconds, transform().Position());
        CustomInvoke(&Hero3Skill2IceTrap::ReturnPool, seconds);
    }

protected:
    void OnTriggerEnter(Collider& other) override {
        if (other.object().tag != GeneralVariable::ENEMY_TAG) return;
        auto* enemy = other.GetComponent<EnemyModel>();
        // The tunnel is asked about as well, which the meteor does not do.
        if (enemy->IsAlive && !enemy->IsAir && !enemy->IsUnderground && !enemy->IsInTunnel)
            DamageEnemy(*enemy);
    }

private:
    // Each effect gets the full duration from the moment of stepping in. On a trap of 4 s, an
    // enemy that enters after 3 s is slowed until second 7, long after the ice is gone.
    void DamageEnemy(EnemyModel& enemy) const {
        const float seconds = InSeconds(param.duration);
        enemy.ProcessEffect(BuffKeysToEnemy::SLOW, param.slow_percent, seconds, DamageFXType::Slow);
        enemy.ProcessEffect(BuffKeysToEnemy::BURNING, param.damage_burn, seconds, DamageFXType::None);
    }
    void ReturnPool() { SpawnBullet::Instance().Push(object()); }

    Hero3Skill2Param param;
};

// Lays a trap under the current enemy's feet. The trap then works by itself, and this class keeps
// no hold on it.
class Hero3Skill2 : public HeroSkill<HeroSkillParameter_3_2, AutomaticSkill> {
public:
    Ref<SceneObject> iceTrap;

private:
    void Attach() override {
        SpawnBullet::Instance().InitExtendBullet(*iceTrap);
        SpawnFX::InitFX("IceTrap");
    }
    Routine CastSkill() override {
        co_await Perform(CharacterAnimation::animPassiveSkill_1, kGesture);
        Rest();
        // The enemy is looked up after the gesture, as the earlier one may be gone. With none, no
        // trap is laid, though the rest has already begun.
        if (const EnemyModel* enemy = heroModel->GetCurrentTarget())
            SpawnBullet::Instance()
                .GetBulletByName<Hero3Skill2IceTrap>(iceTrap->name, enemy->transform().Position())
                ->Init(param);
    }
};

// A sunbeam finds the toughest, in the air if it can.
class Hero3Skill3 : public HeroSkill<HeroSkillParameter_3_3, AutomaticSkill> {
    void Attach() override { SpawnFX::InitFX("SunStrike"); }
    Routine CastSkill() override {
        co_await Perform(CharacterAnimation::animPassiveSkill_2, kGesture);
        Rest();
        const EnemyModel* enemy = GameData::Instance().getEnemyWithHighestHealth(true, false);
        // With nobody to strike, the cast ends here and still costs a full rest.
        if (!enemy) co_return;
        const Vector3 place = enemy->transform().Position();
        // time_step only says how long the beam is seen. The damage is a single hit on all within
        // skill_range of the toughest, not on him alone.
        SpawnFX::Instance().GetEffect("SunStrike").Init(InSeconds(param.time_step), place);
        DamageAt(place, {.physicsDamage = param.physics_damage, .magicDamage = param.magic_damage},
                 param.skill_range);
    }
};

COMPONENT(Hero3Skill0Meteor) { FIELDS(meteorObject, shadow); }
COMPONENT(Hero3Skill0) { FIELDS(meteor, offsetHigh); }
COMPONENT(Hero3Skill1) {}
COMPONENT(Hero3Skill2IceTrap) {}
COMPONENT(Hero3Skill2) { FIELDS(iceTrap); }
COMPONENT(Hero3Skill3) {}

}  // namespace varnholt
