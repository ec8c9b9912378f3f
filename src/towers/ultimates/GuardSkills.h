// What the branches of the guards' houses can learn. It improves all soldiers that a house has, and those who come later: its
// template calls the operations again whenever some have come.
#pragma once

#include "towers/TowerUltimate.h"

namespace varnholt {

class TowerSpawnAllyController;

class SoldiersUltimate : public TowerUltimateCommon {
public:
    void UnlockUltimate(int ultiLevel) override;

protected:
    TowerSpawnAllyController& Barracks() const;
    virtual void Teach() = 0;

private:
    void ShowLesson() const;
};

// They throw things.
class Tower1Ultimate0Skill0 : public Ultimate<1, 0, 0, SoldiersUltimate> {
public:
    Ref<SceneObject> bulletTemplate;

    void UnlockUltimate(int ultiLevel) override;
    void TryToUnlockRangeAttackAbility();

protected:
    void ReadParameter(int currentSkillLevel) override;
    void Teach() override { TryToUnlockRangeAttackAbility(); }

private:
    float attackRangeFar = 0;  // world units more than they reach with their hands
};

// They wear thicker coats.
class Tower1Ultimate0Skill1 : public Ultimate<1, 0, 1, SoldiersUltimate> {
public:
    void TryToAddPassiveArmor();

protected:
    void ReadParameter(int currentSkillLevel) override;
    void Teach() override { TryToAddPassiveArmor(); }

private:
    float bonusArmorPhysics = 0, bonusArmorMagic = 0;  // parts of 1
};

// They dodge, and find the gap in the plate.
class Tower1Ultimate1Skill0 : public Ultimate<1, 1, 0, SoldiersUltimate> {
public:
    void TryToUnlockAbility();

protected:
    void ReadParameter(int currentSkillLevel) override;
    void Teach() override { TryToUnlockAbility(); }

private:
    int dodgeChance = 0, ignoreArmorChance = 0;  // percent
};

// They whirl around now and then.
class Tower1Ultimate1Skill1 : public Ultimate<1, 1, 1, SoldiersUltimate> {
public:
    std::string description;

    void TryToUnlockSkillSlash();
    void TeachNewcomers();  // others go on resting

protected:
    void ReadParameter(int currentSkillLevel) override;
    void Teach() override { TryToUnlockSkillSlash(); }

private:
    float duration = 0, cooldownTime = 0;  // seconds
};

}  // namespace varnholt
