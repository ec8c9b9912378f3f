// The skills of the ultimate branches, levels 3 and 4 of a tower. Each is bought in up to three steps, which
// are forgotten when the tower goes. What their values mean stands in the classes, the values in
// Parameters/TowerSkills.
#pragma once

#include "towers/TowerController.h"
#include "units/RestingSkill.h"

namespace varnholt {

class EnemyModel;

// The base of all these skills. While it is locked it does nothing, whatever sets it off.
class TowerUltimateCommon : public CustomComponent {
public:
    int towerID = 0, ultimateBranch = 0, skillID = 0;  // whose values in the table it has
    bool unlock = false;
    Ref<TowerModel> towerModel;

    // That step was bought, from 0 on. Its values replace the earlier ones.
    virtual void UnlockUltimate(int ultiLevel);
    virtual void InitTowerModel(TowerModel& tower);  // it begins to work
    virtual void OnReturnPool() { unlock = false; }  // ends whatever is under way

protected:
    virtual void ReadParameter(int /*currentSkillLevel*/) {}
    int Param(int currentSkillLevel, int index) const;
    float ParamInUnits(int currentSkillLevel, int index) const;  // of a distance

    EnemyModel* FirstTarget() const;
    static bool Roll(int chance);  // percent
    void PlayCastSound() const;
};

// One that sets itself off, time and again.
class AutomaticUltimate : public WatchfulSkill<TowerUltimateCommon> {
public:
    float cooldownTime = 0;  // seconds

protected:
    bool IsAwake() const override { return unlock; }
    void CastNow();  // without a rest before, if it is needed
    void Rest() { rest.Start(cooldownTime); }
};

template <int Tower, int Branch, int Skill, class Kind = TowerUltimateCommon>
class Ultimate : public Kind {
public:
    Ultimate() {
        this->towerID = Tower;
        this->ultimateBranch = Branch;
        this->skillID = Skill;
    }
};

class TowerUltimateController : public TowerController {
public:
    std::vector<Ref<TowerUltimateCommon>> listTowerUltimate;  // by the number of the skill
    std::vector<int> currentLevelUpgrade;  // the last step of each that was bought, -1: none

    void BuyStep(int skillID);  // the next one; the buyer pays

    void OnAppear() override;
    void OnReturnPool() override;
};

}  // namespace varnholt
