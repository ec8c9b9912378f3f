// The effects of a battle. Each is a template below Resources/FXs, kept in a pool and used again:
//
//     EffectController& stars = SpawnFX::Instance().GetEffect(SpawnFX::EFFECT_STUN);
//     stars.Init(2, enemy.transform());    follows the enemy for 2 seconds, then goes by itself
#pragma once

#include "app/SingletonComponent.h"
#include "runtime/render/Renderer.h"
#include "runtime/time/Countdown.h"

namespace varnholt {

class CharacterModel;

class EffectController : public CustomComponent {
public:
    float sampleEnemysize = 10, sampleFrostEffectSize = 0.25f;  // a unit of that size gets that scale
    float sampleTargetSize = 64;                                // a target of that size gets the scale 1

    float LifeTime = 0;  // seconds
    Ref<Transform> Target;
    float TimeLeft() const { return untilGone.Left(); }

    // Each shows it and begins a new use. Without a life time it stays until ReturnPool.
    void Init(float lifeTime);
    void Init(Transform& target);
    void Init(float lifeTime, Transform& target);
    void Init(float lifeTime, Transform& target, float targetSize);
    void Init(float lifeTime, Vector2 place);

    void DoFadeIn(float lifeTime, float targetValue);
    void DoFadeOut(float lifeTime, float originValue);
    void SetBiggerOverTime(float duration);
    void SetSize(int targetSize);
    void SetLayerOverTarget(const SceneObject& target);
    void ReturnPool();

protected:
    void OnCreate() override;
    void OnLateFrame() override;
    void OnDisable() override;

private:
    void Fade(float from, float to, float seconds);
    void Leave();

    Countdown untilGone;
    Ref<Renderer> shown;
    Vector3 authoredScale;
    float authoredAlpha = 1;
    SortingLayer authoredLayer = SortingLayer::Default;
    int authoredOrder = 0;
};

// Casts whatever the others on its object ask for.
class EffectCaster : public Component {
public:
    void CastEffect(std::string_view effectName, float duration, Vector2 targetPosition) const;
};

// Casts its effect where something ended or struck: a shot that came too late, or the blow of a club.
class CastEffectOnDiedTarget : public Component {
public:
    std::string effectName;
    float effectDuration = 0;
    bool isLayerOverTarget = false;

    void CastEffect(const Transform& targetTransform) const;
};

// Casts its effect on whoever was hit, and it goes with him.
class ExplosionInTarget : public Component {
public:
    float explosionDuration = 0;
    std::string explosionFXName;

    void CastExplosion(Transform& targetTransform) const;  // not on one that is gone already
};

// Makes effects ready while a battle loads, so that the first of each does not hold up a frame.
class InitFXsByName : public Component {
public:
    std::vector<std::string> effectName;

protected:
    void OnCreate() override;
};

// The same for effects that need the whole scene when they are made.
class InitPoolFXByName : public Component {
public:
    std::vector<std::string> listEffectsName;

    void InitPoolFXs();

protected:
    void OnStart() override { InitPoolFXs(); }
};

// The pool of all effects, one for each battle.
class SpawnFX : public SingletonComponent<SpawnFX> {
public:
    static constexpr std::string_view
        EFFECT_MISS = "Miss",
        EFFECT_CRITICAL = "Critical", EFFECT_SLOW = "Slow", EFFECT_STUN = "Stun", EFFECT_POISON0 = "Poison0",
        EFFECT_POISON1 = "Poison1", EFFECT_BURNING = "Burning", EFFECT_ROOT = "Root",
        EFFECT_ELECTRIC = "Electric", EFFECT_THUNDER = "Thunder", EFFECT_BLEED = "Bleed",
        EFFECT_BLOOD_SPREAD = "BloodSpread", EFFECT_DEF_DOWN = "DefDown",
        EXPLOSION_CANNONBALL = "Explosion-CannonBall", BLOODY_ARROW = "BloodyArrow", FIREBALL = "FireBall",
        ARROW_ON_THE_GROUND = "ArrowOnTheGround", GROUND_BREAK = "GroundBreak",
        EFFECT_BUILD_TOWER = "BuildTower", EFFECT_PRE_BUILD_TOWER = "PreBuildTower",
        EFFECT_SELL_TOWER_ON_ALLY = "TowerSellOnAlly", EFFECT_UPGRADE_TOWER_ON_ALLY = "TowerUpgradeOnAlly",
        ICON_MOVEABLE_AllY = "Moveable_Ally", ICON_MOVEABLE_HERO = "Moveable_Hero",
        ICON_UNMOVEABLE = "UnMoveable", DROPPED_GEM_NAME = "GemDropped", DROPPED_GOLD_NAME = "GoldDropped",
        EFFECT_ITEM_FREEZE = "Item-Freeze", LIGHTNING_PROJECTILE_RANGE = "LightningProjectileRange",
        LIGHTNING_PROJECTILE = "LightningProjectile", LIGHTNING_EXPLOSION = "LightningExplosion",
        LIGHTNING_PROJECTILE_SHADOW = "LightningProjectileShadow", GROUND_STOMP = "GroundStomp",
        EFFECT_FADE_SCREEN = "FadeScreen", METEOR_EXPLOSION2 = "MeteorExplosion2",
        METEOR_SELF_EXPLOSION = "MeteorSelfExplosion", INFERNO_GOLEM_AURA = "InfernoGolemAura",
        ATTACK_UP_FX = "AttackUpFx", LIGHTNING_EXPLOSION_2 = "LightningExplosion2",
        HERO_MASSIVE_THUNDER = "MassiveThunder", HERO_LANDING_THUNDER = "LandingThunder",
        HERO_AIR_THUNDER = "AirThunder", TIMER_BOMB_EXPLOSION = "TimerBombExplosion",
        GROUND_AIMING_1 = "GroundAiming1", GOLD_CHEST = "GoldChest", FLYING_COIN = "FlyingCoin",
        METEOR_EXPLOSION = "MeteorExplosion", HEALING_WAND = "HealingWand", BUFF_SPEED_AURA = "BuffSpeedAura",
        BUFF_SPEED_ON_TOWER = "BuffSpeedOnTower", POISON_AREA = "PoisonArea", STORM = "Storm",
        EFFECT_NAP = "Nap", EFFECT_DROWSY = "Drowsy", EFFECT_HEAL_0 = "HealFX0", EFFECT_HEAL_1 = "HealFX1",
        EFFECT_HEAL_2 = "HealFX2";

    // Makes some ready.
    static void InitFX(std::string_view effectName, int numberOfAllocate = 1);
    // Ends all that follow this unit or a part of it: they would follow whoever its object is used for next.
    static void TakeOff(const Transform& unit);
    // Goes with the unit and is as wide as it is.
    static void ShowOn(const CharacterModel& unit, std::string_view effectName, float seconds);
    // Not shown yet: place it, then Init it.
    EffectController& GetEffect(std::string_view effectName);
};

}  // namespace varnholt
