// What the branches of the guards' houses can learn. It improves all soldiers that a house has, and those who
// come later: its template calls the operations again whenever some have come.
#include "runtime/scene/Describe.h"
#include "towers/barracks/AllyControllers.h"
#include "towers/barracks/AllyModel.h"
#include "towers/barracks/TowerSpawnAllyController.h"
#include "towers/SpawnBullet.h"
#include "towers/TowerUltimate.h"
#include "units/Effects.h"
#include "units/TableUnits.h"

namespace varnholt {

// Fixes the order for the skills of soldiers: take the new level, teach those who are there, then
// show it on them. A skill supplies its numbers through ReadParameter and the lesson itself
// through Teach.
class SoldiersUltimate : public TowerUltimateCommon {
public:
    void UnlockUltimate(int ultiLevel) override {
        // Has to come first, since the lessons below do nothing until unlock is set, and they hand
        // on the numbers of the new level.
        TowerUltimateCommon::UnlockUltimate(ultiLevel);
        Teach();
        ShowLesson();
        PlayCastSound();
    }

protected:
    // Needs a tower that has soldiers; the others have no such controller to refer to.
    TowerSpawnAllyController& Barracks() const { return *towerModel->towerSpawnAllyController; }
    virtual void Teach() = 0;

private:
    void ShowLesson() const {
        constexpr float kSeconds = 1;
        // The list can hold empty places, which are skipped.
        for (AllyModel* soldier : Barracks().listAllyControl)
            if (soldier)
                SpawnFX::Instance()
                    .GetEffect(SpawnFX::EFFECT_UPGRADE_TOWER_ON_ALLY)
                    .Init(kSeconds, soldier->transform());
    }
};

// They throw things.
class Tower1Ultimate0Skill0 : public Ultimate<1, 0, 0, SoldiersUltimate> {
public:
    Ref<SceneObject> bulletTemplate;

    // Runs on two occasions: from Teach when a step is bought, and from the template when soldiers
    // have come. The second can happen before the skill is bought, hence the question about
    // unlock.
    void TryToUnlockRangeAttackAbility() {
        if (unlock) Barracks().UnlockRangeAttackAbility(attackRangeFar);
    }

private:
    void ReadParameter(int currentSkillLevel) override {
        // The missile is made known here, ahead of Teach, so that no soldier is allowed to throw
        // before it exists.
        SpawnBullet::Instance().InitExtendBullet(*bulletTemplate);
        attackRangeFar = ParamInUnits(currentSkillLevel, 0);
    }
    void Teach() override { TryToUnlockRangeAttackAbility(); }

    float attackRangeFar = 0;  // world units more than they reach with their hands
};

// They wear thicker coats.
class Tower1Ultimate0Skill1 : public Ultimate<1, 0, 1, SoldiersUltimate> {
public:
    void TryToAddPassiveArmor() {
        // Hands over the full values of the current level, not the difference from the level
        // before.
        if (unlock) Barracks().AddPassiveArmor(bonusArmorPhysics, bonusArmorMagic);
    }

private:
    void ReadParameter(int currentSkillLevel) override {
        // The table holds percent: 25 becomes 0.25.
        bonusArmorPhysics = AsPart(Param(currentSkillLevel, 0));
        bonusArmorMagic = AsPart(Param(currentSkillLevel, 1));
    }
    void Teach() override { TryToAddPassiveArmor(); }

    float bonusArmorPhysics = 0, bonusArmorMagic = 0;  // parts of 1
};

// They dodge, and find the gap in the plate.
class Tower1Ultimate1Skill0 : public Ultimate<1, 1, 0, SoldiersUltimate> {
public:
    void TryToUnlockAbility() {
        if (!unlock) return;
        Barracks().UnlockDodgeAbility(dodgeChance);
        Barracks().UnlockIgnoreArmorAbility(ignoreArmorChance);
    }

private:
    void ReadParameter(int currentSkillLevel) override {
        dodgeChance = Param(currentSkillLevel, 0);
        ignoreArmorChance = Param(currentSkillLevel, 1);
    }
    void Teach() override { TryToUnlockAbility(); }

    int dodgeChance = 0, ignoreArmorChance = 0;  // percent
};

// They whirl around now and then.
class Tower1Ultimate1Skill1 : public Ultimate<1, 1, 1, SoldiersUltimate> {
public:
    std::string description;

    void TryToUnlockSkillSlash() {
        // Gives the skill to the whole house with the new numbers, as is wanted after buying a
        // step. For mere newcomers there is the gentler way below.
        if (unlock) Barracks().UnlockSkillSlash(duration, cooldownTime, description, true);
    }
    // Others go on resting.
    void TeachNewcomers() {
        if (!unlock) return;
        // Skips empty places, soldiers without this component and those who already know the
        // skill. A new Init for the last would disturb the rest they are taking between two
        // whirls.
        for (AllyModel* soldier : Barracks().listAllyControl)
            if (auto* slash = soldier ? soldier->GetComponent<AllySkillSlash>() : nullptr;
                slash && !slash->unLock)
                slash->Init(duration, cooldownTime, description, true);
    }

private:
    void ReadParameter(int currentSkillLevel) override {
        // Column 0 is not read here; the seconds begin at column 1.
        duration = float(Param(currentSkillLevel, 1));
        cooldownTime = float(Param(currentSkillLevel, 2));
    }
    void Teach() override { TryToUnlockSkillSlash(); }

    float duration = 0, cooldownTime = 0;  // seconds
};

COMPONENT(SoldiersUltimate, TowerUltimateCommon) {}
COMPONENT(Tower1Ultimate0Skill0, SoldiersUltimate) {
    FIELDS(bulletTemplate);
    CALLS(TryToUnlockRangeAttackAbility);
}
COMPONENT(Tower1Ultimate0Skill1, SoldiersUltimate) { CALLS(TryToAddPassiveArmor); }
COMPONENT(Tower1Ultimate1Skill0, SoldiersUltimate) { CALLS(TryToUnlockAbility); }
COMPONENT(Tower1Ultimate1Skill1, SoldiersUltimate) {
    FIELDS(description);
    CALLS(TryToUnlockSkillSlash, TeachNewcomers);
}

}  // namespace varnholt
