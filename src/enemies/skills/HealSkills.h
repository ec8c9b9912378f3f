#pragma once

#include "enemies/EnemyController.h"

namespace varnholt {

// Heals now and then, as soon as somebody is hurt badly enough. It stands still meanwhile.
class HealSkill : public EnemyController {
public:
    int healthRestoreAmount = 0;
    float criticalHealthPercentage = 0;  // of the full health; who has no more than that needs it
    float coolDownTimeMillisecond = 0;
    float attackAnimationDuration = 1;   // seconds
    bool isActiveSkillOnAppear = false;  // may heal at once

    void OnAppear() override;

protected:
    void OnFrame() override;
    void OnDisable() override { isCastingSkill = false; }

    bool IsHurt(const EnemyModel& enemy) const;
    void Restore(EnemyModel& enemy, float effectSeconds) const;
    virtual bool IsNeeded() = 0;
    virtual void Heal() = 0;

private:
    Routine Cast();

    float coolDownTimeTracking = 0;  // seconds; it may cast at 0
    float untilNextLook = 0;
    bool isCastingSkill = false;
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
