/*
 * Fills the popup that prepares a campaign battle and passes the player's choices on. Init writes
 * everything for one map; after that the item counts and the start button keep themselves current.
 * The difficulty goes to MiddleDelivery as soon as it is chosen, whereas the heroes are handed
 * over only in OnPrepareToLoad. Map IDs count from zero, and one is added where a level number is
 * displayed or sent to analytics.
 */
#include "screens/LevelSelect.h"

#include <algorithm>

#include "app/Localization.h"
#include "app/ScreenTexts.h"
#include "data/MapRules.h"
#include "data/Texts.h"
#include "runtime/scene/Describe.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "screens/HeroLineUp.h"
#include "screens/Scenery.h"
#include "services/Services.h"

namespace varnholt {

void MapLevelSelectPopupController::Init(int mapID) {
    // Stored first, since the start button and InitListHeroesIDSelected read the map from here
    // later.
    currentMapID = mapID;
    OpenWithScaleAnimation();
    transform().SetAsLastSibling();
    // Map 0 is shown as level 1, but its name is looked up under MAP_NAME_0.
    levelName->text = std::to_string(mapID + 1);
    mapName->text = GameTools::GetLocalization("MAP_NAME_" + std::to_string(mapID));
    place->Show(mapID);
    starGroupController->DisplayStarGroup(ReadWriteDataMap::Instance().GetStarEarnedByMap(mapID));
    heroesInputGroupController->heroesSelectedController->InitHeroesSlot();
    heroesInputGroupController->heroesSelectedController->CloseSlots(
        MapRuleParameter::Instance().GetMaxHeroAllowed(mapID));
    heroesInputGroupController->heroesSelectController->InitListHeroToSelect();
    powerUpItemGroupController->RefreshPowerupItems();
    gameModeSelectGroupController->ChooseDefault();
    // Dispatched after the parts have been filled, so listeners find the popup complete.
    OnInitPopup();
    Analytics().SendEvent_OpenMapLevelSelect(mapID + 1);
}

void MapLevelSelectPopupController::CloseWithScaleAnimation() {
    GameplayPopupController::CloseWithScaleAnimation();
    heroesInputGroupController->Leave();
}

void MapLevelSelectPopupController::InitListHeroesIDSelected() {
    heroesInputGroupController->BringChosen(MapRuleParameter::Instance().GetMaxHeroAllowed(currentMapID));
}

void MapLevelSelectPopupController::SaveListHeroIDSelected() { heroesInputGroupController->RememberChosen(); }

// --- difficulty ------------------------------------------------------------------------------------------------

void ModeSelectButtonController::OnClick() {
    ButtonController::OnClick();
    Choose();
}

// Both a tap and ChooseDefault end here, so the battle level, the mark and the saved choice change
// together.
void ModeSelectButtonController::Choose() {
    MiddleDelivery::Instance().BattleLevel = battleLevel;
    gameModeSelectGroupController->ShowSelectedImage(battleLevel);
    // Saved one higher than the enum value, which leaves 0 to mean that nothing has been chosen
    // yet.
    ReadWriteDataMap::Instance().SaveLastMapModeChoose(int(battleLevel) + 1);
}

void GameModeSelectGroupController::ChooseDefault() {
    const int last = ReadWriteDataMap::Instance().GetLastMapModeChoose();
    // A saved 2 picks button 1, and 0 falls back to Normal. Going through Choose also sets the
    // battle level, so the player can start without touching the difficulty. A saved value beyond
    // the list makes at() throw.
    listSelectModeButtons.at(last > 0 ? size_t(last) - 1 : size_t(BattleLevel::Normal))->Choose();
}

void GameModeSelectGroupController::ShowSelectedImage(BattleLevel level) {
    // The image is moved under the holder of the level, and the zero local position then puts it
    // right on that holder.
    selectedImage->SetParent(selectedImageHolder.at(size_t(level)), false);
    selectedImage->SetLocalPosition({});
}

// --- items -----------------------------------------------------------------------------------------------------

void PowerUpItemGroupController::OnCreate() {
    // Listens for changes in quantity, so the counts stay right between two calls of Init.
    ReadWriteDataPowerUpItem::Instance().OnItemQuantityChangeEvent.Add(
        *this, &PowerUpItemGroupController::RefreshPowerupItems);
}

void PowerUpItemGroupController::RefreshPowerupItems() {
    for (const auto& item : listPowerUpItem) item->RefreshQuantity();
}

namespace MapLevel {

void PowerUpItem::RefreshQuantity() {
    quantity = ReadWriteDataPowerUpItem::Instance().GetCurrentItemQuantity(powerUpItemID);
    quantityText->text = std::to_string(quantity);
    quantityText->color = quantity > 0 ? Color{} : Color{0.8f, 0.75f, 0.78f, 1};
    picture->color = quantity > 0 ? Color{} : Color{0.55f, 0.52f, 0.57f, 1};
}

// --- into the battle -------------------------------------------------------------------------------------------

void StartButtonController::OnEnable() {
    // Runs without a comparison, because text and colours must be written even if interactable
    // already has the right value.
    Display(heroesInputGroupController->heroesSelectedController->IsChooseAtLeastOneHero());
}

void StartButtonController::OnFrame() {
    const bool ready = heroesInputGroupController->heroesSelectedController->IsChooseAtLeastOneHero();
    // The button's own interactable flag serves as the remembered state, so the text is rewritten
    // only when readiness changes.
    if (ready != startButton->interactable) Display(ready);
}

void StartButtonController::Display(bool ready) {
    startButton->interactable = ready;
    breath->SetEnabled(ready);
    textNotification->text = ScreenTexts::Shown(Message(ready ? readyContentID : notReadyContentID));
    textNotification->color = ready ? readyColor : notReadyColor;
}

void StartButtonController::OnPrepareToLoad() {
    BattleButton::OnPrepareToLoad();
    mapLevelSelectPopupController->OnStartGame();
    // Takes no more heroes than the map allows. This comes before the choice is remembered for the
    // next time.
    mapLevelSelectPopupController->InitListHeroesIDSelected();
    mapLevelSelectPopupController->SaveListHeroIDSelected();
    SendEvent_StartGame();
}

void StartButtonController::SendEvent_StartGame() const {
    Analytics().SendEvent_StartGame_MapLevel(mapLevelSelectPopupController->CurrentMapID() + 1);
}

void StartButtonController::DoLoadSceneGameplay() {
    // Saved before the base class goes on to load the battle.
    ReadWriteDataMap::Instance().SaveLastMapPlayed(mapLevelSelectPopupController->CurrentMapID());
    BattleButton::DoLoadSceneGameplay();
}

}  // namespace MapLevel

// --- data ------------------------------------------------------------------------------------------------------

COMPONENT(MapLevelSelectPopupController, GameplayPopupController) {
    FIELDS(OnInitPopupEvent, OnChooseHeroEvent, OnStartGameEvent, starGroupController, levelName, mapName,
           place, heroesInputGroupController, powerUpItemGroupController, gameModeSelectGroupController);
    CALLS(OnInitPopup, OnChooseHero, OnStartGame);
}
COMPONENT(ModeSelectButtonController, ButtonController) {
    FIELDS(gameModeSelectGroupController, battleLevel);
}
COMPONENT(GameModeSelectGroupController) {
    FIELDS(listSelectModeButtons, selectedImageHolder, selectedImage);
}
COMPONENT(PowerUpItemGroupController) { FIELDS(listPowerUpItem); }
COMPONENT(MapLevel::PowerUpItem) { FIELDS(powerUpItemID, quantityText, picture); }
COMPONENT(MapLevel::StartButtonController, BattleButton) {
    FIELDS(mapLevelSelectPopupController, heroesInputGroupController, textNotification, readyContentID,
           notReadyContentID, readyColor, notReadyColor, breath);
}

}  // namespace varnholt
