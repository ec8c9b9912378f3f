#pragma once

#include "enemies/EnemyController.h"
#include "runtime/time/Countdown.h"
#include "units/BuffsHolder.h"

namespace varnholt {

class CharacterModel;

// Shakes off what slows and burns it, a moment after it came, and then not again for a while.
class LogicEnemySkillClearBuff : public EnemyController {
public:
    float coolDownTime = 0;
    float delayTimeToClearBuffs = 0;
    bool activeAtStart = false;  // may do so at once
    BuffKeys ignoreBuffKeys{"Slow", "Burning"};

    void Initialize() override;
    void OnAppear() override;

protected:
    void OnFrame() override;

private:
    void OnBuffValueChanged(std::string_view buffKey, bool added);
    void ClearBuffs();

    Countdown rest;
};

// Goes off as soon as its opponent is near. A CastEffectOnDiedTarget beside it shows the bang.
class LogicEnemySkillExplosionItself : public EnemyController {
protected:
    void OnFrame() override;

private:
    bool IsNear(const CharacterModel& unit) const;
    void Explode(CharacterModel& unit);
};

// Has others inside, who go on from where it stands. Its template says when: see Enemies/enemy_10.json.
class LogicEnemySkillCreateOthers : public EnemyController {
public:
    int enemyID = 0;
    Ref<SceneObject> dieEffect;

    void CreateOtherEnemy(float delay);  // one of them, in so many seconds

protected:
    void OnCreate() override;
};

// Comes out of the ground. Its animation says when.
class LogicEnemySkillTransform : public EnemyController {
public:
    void TransformUndergrounToBattleground();
};

}  // namespace varnholt
