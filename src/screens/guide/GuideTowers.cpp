/*
 * Fills the page of towers: one row of buttons per tower, one button per level, and a panel for
 * the chosen one. The rows are built once, while the locks are worked out at each opening from the
 * map the player has reached. Select moves the mark and hands tower and level to the panel, which
 * has a second layout for branches with their ultimates.
 */
#include "screens/guide/GuideTowers.h"

#include <algorithm>

#include "app/ScreenTexts.h"
#include "data/MapRules.h"
#include "data/Texts.h"
#include "data/Towers.h"
#include "runtime/base/Format.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "save/Maps.h"
#include "towers/ui/TowerInformation.h"

namespace varnholt {

// Levels run from 0 to 4. kForms in the panel's Init is indexed by level and needs an entry for
// each.
static constexpr int kLevels = 5;

// --- the towers of the page ------------------------------------------------------------------------------------------

void SelectTowerButtonController::Init(int newTowerID, int newTowerLevel) {
    constexpr Vector2 kRoom{0.74f, 0.8f};  // in world units
    constexpr float kLargest = 0.52f;
    towerID = newTowerID;
    towerLevel = newTowerLevel;
    towerAvatar->sprite = Sprite::Load(Format("Preview/Towers/p_tower_{0}_{1}", towerID, towerLevel));
    const Rect box = towerAvatar->sprite.Box();
    // Fits the picture into the room without distorting it, and never above kLargest. A box of 1
    // by 1 gets min(0.52, 0.74, 0.8) = 0.52; one of 2 by 2 gets min(0.52, 0.37, 0.4) = 0.37.
    towerAvatar->scale = std::min({kLargest, kRoom.x / box.width, kRoom.y / box.height});
}

void SelectTowerButtonController::SetLocked(bool locked) {
    Ensure<Button>().interactable = !locked;
    lockImage->SetActive(locked);
    normalImage->SetActive(!locked);
}

void SelectTowerButtonController::OnClick() {
    ButtonController::OnClick();
    page->Select(*this);
}

void GuideTowerController::MakeButtons() {
    const SceneObject& source = Template::Load("UI WorldMap/Guide/SelectTower/select_tower");
    // The scene must offer a holder for each tower, or at() throws.
    for (int tower = 0; tower < TowerParameter::Instance().GetNumberOfTower(); ++tower) {
        // The reference stays valid because the outer list does not grow until this row is full.
        auto& row = listSelectTower.emplace_back();
        for (int level = 0; level < kLevels; ++level) {
            auto& button = *SceneObject::Copy(source, listButtonsHolder.at(size_t(tower)))
                                .GetComponent<SelectTowerButtonController>();
            button.page = this;
            button.Init(tower, level);
            row.emplace_back(button);
        }
    }
}

void GuideTowerController::Init() {
    Open();
    ReadDataTower::Instance()->ReadTowerParameter();  // steps may have been built since the map was entered
    if (listSelectTower.empty()) MakeButtons();
    // After the last victory there is no next map to ask.
    const int map =
        std::min(ReadWriteDataMap::Instance().GetMapIDUnlocked(), ReadWriteDataMap::currentMapIDMax);
    // One highest level per tower, indexed by towerID. With 2 for a tower, its levels 0 to 2 are
    // open and 3 and 4 are locked.
    const std::vector<int> highest = MapRuleParameter::Instance().GetMaxTowerLevelByMapID(map);
    for (const auto& row : listSelectTower)
        for (const auto& button : row)
            button->SetLocked(button->towerLevel > highest.at(size_t(button->towerID)));
    // Needs at least one tower. The choice goes back to the first button at each opening.
    Select(*listSelectTower.at(0).at(0));
}

void GuideTowerController::Select(SelectTowerButtonController& tower) {
    // The old mark goes out before the new one is lit, so choosing the same tower twice leaves it
    // lit.
    if (selected) selected->mark->SetActive(false);
    selected = tower;
    selected->mark->SetActive(true);
    towerInformationController->Init(tower.towerID, tower.towerLevel);
}

// --- the chosen one --------------------------------------------------------------------------------------------------

void TowerInformationController::Init(int towerID, int towerLevel) {
    static constexpr const char* kForms[] = {"l1", "l2", "l3", "a", "b"};
    constexpr float kHigh = 452, kLow = 228;  // of the picture's card
    const TowerDescription& words = TowerDescription::Instance();
    towerName->text = words.GetTowerParameter(towerID, towerLevel).name;
    description->text = ScreenTexts::WithoutMarks(words.GetTowerDescription(towerID, towerLevel));
    Ensure<TowerAbilities>().Show(TowerParameter::Instance().GetTowerParameter(towerID, towerLevel));

    const bool isBranch = TowerParameter::IsBranch(towerLevel);
    picture->SetHeight(isBranch ? kLow : kHigh);
    // The figure gets 54 less than its card: 398 on the high one, 174 on the low one.
    figure->room.y = (isBranch ? kLow : kHigh) - 54;
    // Tower 2 at level 3 asks for "tower2_a", at level 0 for "tower2_l1".
    figure->Show(Format("tower{0}_{1}", towerID, kForms[towerLevel]));
    ultimates->SetActive(isBranch);
    // The ultimates were hidden just above, so what they last showed may stay in them.
    if (!isBranch) return;
    // The number of descriptions sets the count; there must be at least as many icons.
    for (int skill = 0; skill < int(ultimateDescriptions.size()); ++skill) {
        ultimateDescriptions[size_t(skill)]->Init(towerID, towerLevel, skill);
        ultimateIcons.at(size_t(skill))->sprite =
            Sprite::Load(Format("TowerUltimateUpgradeIcon/ultimate_{0}_{1}_{2}", towerID,
                                TowerParameter::GetUltimateBranchByLevel(towerLevel), skill));
    }
}

// `page`, towerID and towerLevel are not listed, since MakeButtons sets them on each copy.
COMPONENT(SelectTowerButtonController, ButtonController) {
    FIELDS(lockImage, normalImage, mark, towerAvatar);
}
COMPONENT(TowerInformationController) {
    FIELDS(figure, towerName, description, picture, ultimates, ultimateDescriptions, ultimateIcons);
}
COMPONENT(GuideTowerController, GuidePage) { FIELDS(listButtonsHolder, towerInformationController); }

}  // namespace varnholt
