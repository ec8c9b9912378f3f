// The skills of the ultimate branches, levels 3 and 4 of a tower. Each is bought in up to three steps, which
// are forgotten when the tower goes.
#pragma once

#include "towers/TowerController.h"

namespace varnholt {

// The base of all these skills. While it is locked it does nothing, whatever sets it off.
class TowerUltimateCommon : public CustomComponent {
public:
    bool unlock = false;

    // That step was bought, from 0 on. Its values replace the earlier ones.
    virtual void UnlockUltimate(int ultiLevel);
    virtual void InitTowerModel(TowerModel& towerModel);  // its tower begins to work
    virtual void OnReturnPool() { unlock = false; }       // ends whatever is under way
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
