// The preparation of a campaign battle: place, difficulty, line-up, items, and the way into it.
#pragma once

#include "app/Buttons.h"
#include "app/MiddleDelivery.h"
#include "app/Popups.h"
#include "app/ScreenParts.h"
#include "runtime/animation/Animator.h"
#include "screens/BattleButton.h"

namespace varnholt {

// Names suffice here because the popup only keeps references to these classes; code that calls
// their members needs the full types.
class GameModeSelectGroupController;
class HeroesInputGroupController;
class PowerUpItemGroupController;
class SceneryChoice;

// Keeps only the map ID itself. Heroes, items and difficulty live in their groups, and the start
// button asks for the map through CurrentMapID.
class MapLevelSelectPopupController : public GameplayPopupController {
public:
    OrderedEventDispatcher OnInitPopupEvent, OnChooseHeroEvent, OnStartGameEvent;
    Ref<StarGroupController> starGroupController;
    Ref<Text> levelName, mapName;
    Ref<SceneryChoice> place;
    // The varnholt:: prefix is needed because the accessors below bear the same names as the
    // classes and hide them inside this class.
    Ref<varnholt::HeroesInputGroupController> heroesInputGroupController;
    Ref<varnholt::PowerUpItemGroupController> powerUpItemGroupController;
    Ref<varnholt::GameModeSelectGroupController> gameModeSelectGroupController;

    int CurrentMapID() const { return currentMapID; }
    // This accessor and the two after it dereference without a check, so the references must be
    // set before use.
    varnholt::HeroesInputGroupController& HeroesInputGroupController() const {
        return *heroesInputGroupController;
    }
    varnholt::PowerUpItemGroupController& PowerUpItemGroupController() const {
        return *powerUpItemGroupController;
    }
    varnholt::GameModeSelectGroupController& GameModeSelectGroupController() const {
        return *gameModeSelectGroupController;
    }

    void Init(int mapID);
    void CloseWithScaleAnimation() override;
    void InitListHeroesIDSelected();  // for the battle
    void SaveListHeroIDSelected();    // for the next time
    void OnInitPopup() { OnInitPopupEvent.Dispatch(); }
    void OnChooseHero() { OnChooseHeroEvent.Dispatch(); }
    void OnStartGame() { OnStartGameEvent.Dispatch(); }

private:
    // Counts from zero; it names the map on show once Init has run.
    int currentMapID = 0;
};

class ModeSelectButtonController : public ButtonController {
public:
    Ref<GameModeSelectGroupController> gameModeSelectGroupController;
    // Must match this button's place in listSelectModeButtons, since ChooseDefault picks by index
    // while Choose passes on this value.
    BattleLevel battleLevel = BattleLevel::Easy;

    void OnClick() override;
    void Choose();  // without a sound
};

class GameModeSelectGroupController : public CustomComponent {
public:
    std::vector<Ref<ModeSelectButtonController>> listSelectModeButtons;  // by BattleLevel, as the next
    std::vector<Ref<Transform>> selectedImageHolder;
    Ref<Transform> selectedImage;

    void InitDefault() { ChooseDefault(); }
    void ChooseDefault();  // as the last time
    void ShowSelectedImage(BattleLevel level);
};

namespace MapLevel {

// How many the player has of one item.
class PowerUpItem : public CustomComponent {
public:
    int powerUpItemID = 0;
    Ref<Text> quantityText;
    Ref<Image> picture;
    // The saved number as of the last RefreshQuantity; the saved data remains the source.
    int quantity = 0;

    void RefreshQuantity();
};

}  // namespace MapLevel

class PowerUpItemGroupController : public CustomComponent {
public:
    std::vector<Ref<MapLevel::PowerUpItem>> listPowerUpItem;

    void RefreshPowerupItems();

protected:
    void OnCreate() override;
};

namespace MapLevel {

// Can be tapped once at least one hero is chosen, and hands the line-up over before the battle
// loads.
class StartButtonController : public BattleButton {
public:
    Ref<MapLevelSelectPopupController> mapLevelSelectPopupController;
    Ref<HeroesInputGroupController> heroesInputGroupController;
    Ref<Text> textNotification;
    int readyContentID = 0, notReadyContentID = 0;  // messages
    Color readyColor, notReadyColor;
    Ref<Animator> breath;  // while it can be tapped

    void OnPrepareToLoad() override;
    void DoLoadSceneGameplay() override;
    void SendEvent_StartGame() const;
    // Holds only until the next OnFrame, which sets the button back to whether a hero is chosen.
    // The same goes for SetStartButtonDisable.
    void SetStartButtonEnable() { Display(true); }
    void SetStartButtonDisable() { Display(false); }

protected:
    // Has to run before OnEnable and OnFrame, which both use startButton.
    void OnCreate() override { startButton = GetComponent<Button>(); }
    void OnEnable() override;
    void OnFrame() override;
    GameMode Mode() const override { return GameMode::CampaignMode; }

private:
    void Display(bool ready);

    Ref<Button> startButton;
};

}  // namespace MapLevel
}  // namespace varnholt
