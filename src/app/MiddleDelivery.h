#pragma once

#include <vector>

#include "app/ModeManager.h"

namespace varnholt {

enum class BattleLevel { Easy, Normal, Hard };

// What the screens hand to the battle. A new start overwrites what it chooses and leaves the rest.
class MiddleDelivery : public Singleton<MiddleDelivery> {
public:
    int OpenSceneCount = 0;  // scenes loaded since the program started
    int MapIDSelected = 0;
    varnholt::BattleLevel BattleLevel = varnholt::BattleLevel::Easy;  // chosen for the campaign
    std::vector<int> ListHeroesIdsSelected;  // in slot order, without the empty slots

    // That of the battle at hand. Trials and cups are the same for everybody.
    varnholt::BattleLevel LevelNow() const {
        return ModeManager::Instance().gameMode == GameMode::CampaignMode ? BattleLevel
                                                                          : varnholt::BattleLevel::Normal;
    }
    void IncreaseOpenSceneCount() { ++OpenSceneCount; }
    void ClearListHeroID() { ListHeroesIdsSelected.clear(); }
    void AddHeroIDToList(int heroID) { ListHeroesIdsSelected.push_back(heroID); }
};

}  // namespace varnholt
