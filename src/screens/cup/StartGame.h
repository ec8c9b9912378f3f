// From the world map into the cup, and from there into its battle.
#pragma once

#include "screens/LevelSelect.h"

namespace varnholt {

// The line-up for a battle whose entry is paid.
class StartGamePopupController : public GameplayPopupController {
public:
    Ref<varnholt::HeroesInputGroupController> heroesInputGroupController;
    Ref<varnholt::PowerUpItemGroupController> powerUpItemGroupController;
    Ref<SceneryChoice> place;
    Ref<Text> cupName, cupDescription, rules;
    Ref<Image> blessedHeroIcon;
    Ref<SceneObject> buttonBelow;  // of the cup: it would look out

    void Init() override;
    void CloseWithScaleAnimation() override;
    void InitListHeroesIDSelected();  // for the battle
    void SaveListHeroIDSelected();    // for the next time
};

class StartGameButtonController : public MapLevel::StartButtonController {
public:
    Ref<StartGamePopupController> startGamePopupController;  // that it stands on

    void OnPrepareToLoad() override;
    void DoLoadSceneGameplay() override;

protected:
    void OnCreate() override;
    GameMode Mode() const override { return GameMode::TournamentMode; }
};

// The world map's button.
class TournamentButtonController : public ButtonController {
public:
    void OnClick() override;

private:
    void TryToOpenTournamentPopup();
};

class EndlessPopupController : public GameplayPopupController {};

}  // namespace varnholt
