/*
 * Picks the towers to introduce in a battle and fills the panel that shows them in one of three
 * ways. The manager checks at the start whether this battle has a panel coming and, if so, lets
 * the popup's Init run after a delay. Init opens the panel, chooses a layout from the battle mode
 * and the map's tip, and leaves the rest to one fill method, which passes tower ids and levels to
 * the avatars. Where waves bring new towers, opening also pauses the game and closing resumes it,
 * so the two belong together. Levels count from 0 in the data and from 1 on the screen.
 */
#include "towers/ui/NewTowerPopup.h"

#include "app/Localization.h"
#include "app/ScenePopups.h"
#include "app/ScreenTexts.h"
#include "battle/BattleMode.h"
#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "battle/GameSpeedController.h"
#include "battle/Lessons.h"
#include "data/MapRules.h"
#include "data/Texts.h"
#include "data/Towers.h"
#include "runtime/animation/FigureRenderer.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Graphic.h"
#include "save/FirstMeetings.h"

namespace varnholt {

// --- when --------------------------------------------------------------------------------------------------

// In the first battle the lessons introduce the towers. Whoever tries a map again has met its towers.
void NewTowerInformationUIManager::OnStart() {
    if (BattleMode::Current().WavesBringNewTowers() || BattleMode::Current().IsEndless() ||
        Lessons::AreBringingInterface())
        return;
    const int map = GameData::Instance().MapID();
    // MeetTowersOf is asked last, so a map without tutorial towers never reaches it from here.
    if (MapRuleParameter::Instance().HaveTutorialTowerInMap(map) && MeetTowersOf(map))
        CustomInvoke(&NewTowerInformationUIManager::InitNewTowerInformationPanel, delayTimeToCheck);
}

void NewTowerInformationUIManager::InitNewTowerInformationPanel() {
    ScenePopups::Of<NewTowerInformationPopup>().Init();
}

// --- what --------------------------------------------------------------------------------------------------

void NewTowerInformationPopup::Init() {
    OpenWithScaleAnimation();
    // An id of 0 or below means that the map has no tip.
    const bool hasTip = MapRuleParameter::Instance().getTipInforID(GameData::Instance().MapID()) > 0;
    // The two conditions are exact opposites, so one holder is seen and the other hidden, whatever
    // the mode and the map.
    normalDescriptionHolder->SetActive(BattleMode::Current().WavesBringNewTowers() || hasTip);
    ultimateDescriptionHolder->SetActive(!BattleMode::Current().WavesBringNewTowers() && !hasTip);
    // The fill methods show only as many avatars as there are towers; without this, those of an
    // earlier opening would stay.
    for (auto& avatar : listNormalTowerAvatars) avatar->Hide();
    // The mode goes before the tip, as it does for the holders above. With another order here the
    // text could be written into the hidden half.
    if (BattleMode::Current().WavesBringNewTowers())
        InitNormalInformation_DailyTrial();
    else if (hasTip)
        InitNormalInformation_Campaign();
    else
        InitUltimateInformation_Campaign();
}

void NewTowerInformationPopup::OpenWithScaleAnimation() {
    GameplayPopupController::OpenWithScaleAnimation();
    if (BattleMode::Current().WavesBringNewTowers())
        GameplayManager::Instance().gameSpeedController->PauseGame();
}

// The condition must stay the same as in OpenWithScaleAnimation, or the game would stay paused or
// be resumed without a pause.
void NewTowerInformationPopup::CloseWithScaleAnimation() {
    GameplayPopupController::CloseWithScaleAnimation();
    if (BattleMode::Current().WavesBringNewTowers())
        GameplayManager::Instance().gameSpeedController->UnPauseGame();
}

void NewTowerInformationPopup::InitNormalInformation_Campaign() {
    const MapRuleParameter& rules = MapRuleParameter::Instance();
    const int map = GameData::Instance().MapID();
    const std::vector<TowerTutorial> towers = rules.getListTowerTutorialInMap(map);
    // Only the first entry is looked at. Two towers that start with level 1 count as known ones
    // that grow; a single tower of level 2 still gets the map's tip.
    const bool isNothingNew = towers.size() > 1 && towers[0].level > 0;
    normalDescription->text =
        isNothingNew ? ScreenTexts::Shown(Message::KnownTowersGrow)
                     : ScreenTexts::WithoutMarks(
                           GameplayTipsDescription::Instance().GetDescription(rules.getTipInforID(map)));
    // The panel needs an avatar for each listed tower: at() throws when there are more towers than
    // avatars.
    for (size_t i = 0; i < towers.size(); ++i)
        listNormalTowerAvatars.at(i)->Init(towers[i].id, towers[i].level);
}

void NewTowerInformationPopup::InitUltimateInformation_Campaign() {
    const TowerDescription& words = TowerDescription::Instance();
    // This layout has room for one tower, so later entries are not shown. An empty list would
    // throw here.
    const TowerTutorial tower =
        MapRuleParameter::Instance().getListTowerTutorialInMap(GameData::Instance().MapID()).at(0);
    ultimateTowerAvatars->Init(tower.id, tower.level);
    generalDescription->text =
        ScreenTexts::WithoutMarks(words.GetTowerUnlockDescription(tower.id, tower.level));
    ultimateDescription->SetActive(TowerParameter::IsBranch(tower.level));
    // Both skills, 0 and 1, share one text with a line break between them. It is also written when
    // the line above has hidden it.
    ultimateDescription->text =
        ScreenTexts::WithoutMarks(words.GetTowerUltimateDescription(tower.id, tower.level, 0) + "\n" +
                                  words.GetTowerUltimateDescription(tower.id, tower.level, 1));
}

void NewTowerInformationPopup::InitNormalInformation_DailyTrial() {
    const MapRuleParameter& rules = MapRuleParameter::Instance();
    const int wave = GameData::Instance().CurrentWave;
    normalDescription->text = ScreenTexts::Shown(Message::NewTowers);
    const std::vector<int> towers = rules.GetListTowerIDForPopup(wave);
    // The level depends on the wave as well as on the tower, so the same tower can appear at
    // another level in a later wave.
    for (size_t i = 0; i < towers.size(); ++i)
        listNormalTowerAvatars.at(i)->Init(towers[i],
                                           rules.GetMaxLevelTowerCanUpgrade_Daily(wave, towers[i]));
}

void TowerAvatar::Init(int towerID, int towerLevel) {
    // Indexed by the level, which must be from 0 to 4: tower 2 at level 3 loads "tower2_a", at
    // level 0 "tower2_l1".
    static constexpr const char* kForms[] = {"l1", "l2", "l3", "a", "b"};
    Show();
    figure->figure.SetFigure(&Figure::Load("tower" + std::to_string(towerID) + "_" + kForms[towerLevel]));
    towerNameText->text = TowerDescription::Instance().GetTowerParameter(towerID, towerLevel).name;
    towerLevelText->text = std::to_string(towerLevel + 1);
}

// Reads its tower from its own fields, and only once: changing them after the start leaves the
// texts as they are.
void TowerAvatarController::OnStart() {
    towerNameText->text = TowerDescription::Instance().GetTowerParameter(towerID, towerLevel).name;
    towerLevelText->text = GameTools::GetLocalization("LEVEL") + " " + std::to_string(towerLevel + 1);
}

COMPONENT(TowerAvatar) { FIELDS(figure, towerNameText, towerLevelText); }
COMPONENT(TowerAvatarController) { FIELDS(towerNameText, towerLevelText, towerID, towerLevel); }
COMPONENT(TowerSlot) {}
COMPONENT(NewTowerInformationPopup, GameplayPopupController) {
    FIELDS(listNormalTowerAvatars, normalDescriptionHolder, normalDescription, ultimateTowerAvatars,
           ultimateDescriptionHolder, generalDescription, ultimateDescription);
}
COMPONENT(NewTowerInformationUIManager) { FIELDS(delayTimeToCheck); }

}  // namespace varnholt
