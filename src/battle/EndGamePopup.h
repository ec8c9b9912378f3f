#pragma once

#include "app/ModeManager.h"
#include "app/Popups.h"
#include "battle/Chests.h"
#include "battle/HeroLevelUp.h"

namespace runtime {
class FigureRenderer;
}

namespace varnholt {

// How a campaign battle ended, and the ways on from there. It exists hidden for a moment before it opens.
class EndGamePopupController : public GameplayPopupController {
public:
    Ref<SceneObject> victoryGroup, defeatGroup;
    Ref<SceneObject> restartGroup, gemGroup;  // of the victory
    Ref<EndGameRewardPopupController> endGameRewardPopupController;
    Ref<HeroesLevelUpItemGroupController> heroesLevelUpItemGroupController;
    Ref<Text> gemAmountText, livesText, victoryText;
    Ref<Text> defeatText, tipName, tipText;
    Ref<Image> tipAvatar;
    std::vector<Ref<SceneObject>> listStar;
    std::vector<Ref<FigureRenderer>> winners;  // those who fought
    Ref<SceneObject> guest;                    // of the last map, in her chair
    // Seconds: until it opens, then until the first star, and between two stars.
    float delayTimeToOpen = 0, delayTImeToInvokeStars = 0, timeBetweenStars = 0;

    void Init(BattleStatus status);  // ends the battle
    void Open() override;
    bool GoBack() override { return true; }  // it wants an answer

    void TryInitEndGameRewardPopup();  // to the chests, if there are any
    void Continue();                   // to the world map
    void Restart();

private:
    void Victory();
    void ShowWinners() const;
    void Defeat();
    Routine PlayStarsEffect(int stars);
    void Leave();

    BattleStatus battleStatus = BattleStatus::Defeat;
};

}  // namespace varnholt
