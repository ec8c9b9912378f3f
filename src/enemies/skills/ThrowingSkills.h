#pragma once

#include "enemies/skills/HitChangingSkill.h"
#include "units/RestingSkill.h"

namespace varnholt {

// Throws something at the best friendly unit in its reach, soldiers first. It stands still meanwhile. What it throws
// starts where this component's object is.
class ThrowingSkill : public WatchfulSkill<HitChangingSkill> {
public:
    float delayAttack = 0;                   // seconds from a throw to the next search
    float detectRange = 0;                   // world units
    Ref<SceneObject> explodeEffectTemplate;  // an effect, seen where it lands

    void OnAppear() override { rest.Finish(); }

protected:
    bool IsAwake() const override { return IsEnemyAlive(); }
    bool IsNeeded() override;
    Routine CastSkill() override;

    virtual Routine Throw(Ref<CharacterModel> target) = 0;
    void Prepare(const CharacterModel& target, float seconds);  // to throw, which takes it so long
    void ShowExplosion(Vector2 place) const;

private:
    Ref<CharacterModel> target;  // of the next throw
};

// A bomb, which hits all who stand around the place. Untanglers hurt it twice as much.
class LogicEnemySkill22 : public ThrowingSkill {
public:
    float explodeRange = 0;  // world units
    Ref<SceneObject> bombTemplate;

    void OnAppear() override;

private:
    Routine Throw(Ref<CharacterModel> target) override;
    void Explode(const Vector3& place, int minDamage, int maxDamage);
    void OnAfterMagicHit(CommonAttackDamage* damage);

    std::vector<CharacterModel*> inExplodeRange;
};

// A bolt, at which soldiers faint. Heroes can take it. The Quiet Window hurts it three times as much.
class LogicEnemySkill23 : public ThrowingSkill {
public:
    Ref<SceneObject> projTemplate;  // points to the right

    void OnAppear() override;

private:
    Routine Throw(Ref<CharacterModel> target) override;
    void Strike(CharacterModel& unit) const;
    void OnAfterPhysicsHit(CommonAttackDamage* damage);
};

}  // namespace varnholt
