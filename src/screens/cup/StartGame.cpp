/*
 * Leads from the world map into the cup, and from the cup's line-up into its battle. The map's
 * button opens the tournament popup if the device is online and the player has an ID. The line-up
 * popup shows the current cup's name, rules, scenery and heroes afresh at each Init. Its start
 * button finds the popup among its own parents and, just before the battle loads, has it hand over
 * the chosen heroes and remember them.
 */
#include "screens/cup/StartGame.h"

#include "app/LifetimeCanvas.h"
#include "app/Loading.h"
#include "app/Localization.h"
#include "app/Outside.h"
#include "app/ScreenTexts.h"
#include "data/MapRules.h"
#include "data/Texts.h"
#include "runtime/base/Format.h"
#include "save/Maps.h"
#include "save/UserProfile.h"
#include "screens/cup/TournamentPopup.h"
#include "screens/HeroLineUp.h"
#include "screens/Scenery.h"
#include "screens/UserProfilePopup.h"
#include "screens/WorldMap.h"
#include "services/Services.h"

namespace varnholt {

void TournamentButtonController::OnClick() {
    ButtonController::OnClick();
    TryToOpenTournamentPopup();
}

void TournamentButtonController::TryToOpenTournamentPopup() {
    if (!Services().IsOnline()) return Tell(Message::Offline);
    const std::string player = ReadWriteDataUserProfile::Instance().GetUserID();
    // The word "empty" counts as no ID, just as an empty text does. Without an ID the player gets
    // a notice that can lead on to the profile popup.
    if (!player.empty() && player != "empty")
        return WorldMap::UIRootController::tournamentPopupController().Init();
    LifetimeCanvas::Instance().notifyPopupController->Init(
        ScreenTexts::Shown(Message::SignInFirst), GameTools::GetLocalization("I_SEE"), {},
        [] { WorldMap::UIRootController::userProfilePopupController().Init(); });
}

// --- the line-up ------------------------------------------------------------------------------------------------

// Whom the cup is for, and which towers stay at home.
static std::string About(int cup) {
    const MapRuleParameter& season = MapRuleParameter::Instance();
    const TowerDescription& towers = TowerDescription::Instance();
    // The messages about the cups must follow one another in the enum, in the order of the cups:
    // cup 2 takes the message two after AboutCup0.
    std::string text = ScreenTexts::Shown(Message::AboutCup0 + cup);
    for (int tower = 0; tower < towers.GetNumberOfTower(); ++tower)
        if (!season.IsTowerAllowed_Tournament(season.GetCurrentSeasonID(), tower))
            text += "\n" + Format(GameTools::GetLocalization("CUP_WITHOUT"), towers.GetTowerName(tower));
    return text;
}

void StartGamePopupController::Init() {
    constexpr int kPlaces[] = {3, 8, 11, 13, 15, 17};  // of the campaign, that the cups' maps look like
    const int cup = MapRuleParameter::Instance().GetCurrentSeasonMapID();
    MiddleDelivery::Instance().MapIDSelected = cup;
    cupName->text = GameTools::GetLocalization("CUP_NAME_" + std::to_string(cup));
    cupDescription->text = About(cup);
    rules->text =
        GameTools::GetLocalization("ENTRY_STAMPED") + "\n" +
        Format(GameTools::GetLocalization("CUP_BAG"), MapRuleParameter::Instance().GetPowerupItemLimit());
    // The clamp keeps the index inside kPlaces: cup 2 shows place 11, and a cup numbered 7 would
    // show 17, the last one.
    place->Show(kPlaces[std::clamp(cup, 0, 5)]);
    GameTools::SetRewardSprite(RewardItem(RewardType::SingleHero, GameTools::blessedHeroId, 1, false),
                               *blessedHeroIcon);
    OpenWithScaleAnimation();
    transform().SetAsLastSibling();
    buttonBelow->SetActive(false);
    heroesInputGroupController->heroesSelectedController->InitHeroesSlot();
    heroesInputGroupController->heroesSelectController->InitListHeroToSelect();
    powerUpItemGroupController->RefreshPowerupItems();
}

void StartGamePopupController::CloseWithScaleAnimation() {
    GameplayPopupController::CloseWithScaleAnimation();
    // Init has hidden this button. It comes back just where films exist, since elsewhere it has no
    // use even without the line-up above it.
    buttonBelow->SetActive(IsThere(Outside::Films));
    heroesInputGroupController->Leave();
}

void StartGamePopupController::InitListHeroesIDSelected() {
    heroesInputGroupController->BringChosen(
        heroesInputGroupController->heroesSelectedController->maxHeroCanBring);
}

void StartGamePopupController::SaveListHeroIDSelected() { heroesInputGroupController->RememberChosen(); }

// The button has to sit somewhere below a StartGamePopupController, or OnPrepareToLoad would have
// no popup to ask for the heroes.
void StartGameButtonController::OnCreate() {
    MapLevel::StartButtonController::OnCreate();
    startGamePopupController = object().GetComponentInParent<StartGamePopupController>();
}

void StartGameButtonController::OnPrepareToLoad() {
    // Its place is not on the map. The curtain speaks of the next one there.
    Loading::Instance().ShowLoading(ReadWriteDataMap::Instance().NextMap());
    // Calls BattleButton directly and so passes over whatever MapLevel::StartButtonController does
    // at this point. The heroes are taken from the line-up, so this has to happen before the scene
    // is changed.
    BattleButton::OnPrepareToLoad();
    startGamePopupController->InitListHeroesIDSelected();
    startGamePopupController->SaveListHeroIDSelected();
}

// No place of the campaign is remembered.
void StartGameButtonController::DoLoadSceneGameplay() { BattleButton::DoLoadSceneGameplay(); }

COMPONENT(TournamentButtonController, ButtonController) {}
COMPONENT(EndlessPopupController, GameplayPopupController) {}
COMPONENT(StartGamePopupController, GameplayPopupController) {
    FIELDS(heroesInputGroupController, powerUpItemGroupController, place, cupName, cupDescription, rules,
           blessedHeroIcon, buttonBelow);
}
COMPONENT(StartGameButtonController, MapLevel::StartButtonController) {}

}  // namespace varnholt
