// What the tables ask of the player's progress. The save stores answer, under the same names.
#pragma once

#include "app/Provided.h"

namespace varnholt {

class PlayerProgress : public Provided<PlayerProgress> {
public:
    virtual int GetCurrentUpgradeLevel(int towerID) = 0;  // highest tier of global upgrades bought; -1: none
    virtual int GetUpgradeValue(int upgradeID, int towerID) = 0;
    virtual int GetCurrentDayIndex() = 0;  // of the daily trial
    virtual int GetSkillPoint(int heroID, int skillID) = 0;
    virtual bool IsHeroOwned(int heroID) = 0;
    virtual int GetMapIDUnlocked() = 0;
    virtual int GetCurrentGem() = 0;
};

}  // namespace varnholt
