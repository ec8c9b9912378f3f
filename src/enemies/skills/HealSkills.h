#pragma once

#include "enemies/EnemyController.h"
#include "units/RestingSkill.h"

namespace varnholt {

// Heals now and then, as soon as somebody is hurt badly enough. It stands still meanwhile. After a while it is too tired:
// else two of them, held by guards, would keep each other up for ever.
class HealSkill : public WatchfulSkill<EnemyController> {
public:
    static constexpr int kStrength = 15;  // times in a life

    int healthRestoreAmount = 0;
    float criticalHealthPercentage = 0;  // of the full health; who has no more than that needs it
    float coolDownTime = 0;
    float attackAnimationDuration = 1;   // seconds
    bool isActiveSkillOnAppear = false;  // may heal at once

    void OnAppear() override;

protected:
    bool IsAwake() const override;
    bool IsNeeded() override = 0;
    Routine CastSkill() override;

    bool IsHurt(const EnemyModel& enemy) const;
    void Restore(EnemyModel& enemy, float effectSeconds) const;
    virtual void Heal() = 0;

private:
    int times = 0;
};

// All around, itself included.
class LogicEnemySkillHeal : public HealSkill {
public:
    float skillRange = 0;  // px

private:
    bool IsNeeded() override;
    void Heal() override;
    bool Needs(const EnemyModel& enemy) const;
};

class LogicEnemySkillHealItself : public HealSkill {
    bool IsNeeded() override { return IsHurt(*enemyModel); }
    void Heal() override { Restore(*enemyModel, attackAnimationDuration); }
};

}  // namespace varnholt
