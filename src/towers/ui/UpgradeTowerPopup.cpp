/*
 * Opens a ring of buttons around one tower, fills them from that tower's state and hands a
 * confirmed choice back to it. The tower is kept in towerModel; the upgrade and skill buttons get
 * their own reference to it and set their price in Init. Prices are worked out when the menu
 * opens, while what can be paid is judged again whenever the money changes. A confirmed button
 * finds the menu through the UI root, and an upgrade, a sale or a bought skill step then closes
 * it, so that outdated levels and prices don't stay on view.
 */
#include "towers/ui/UpgradeTowerPopup.h"

#include "app/UISoundManager.h"
#include "battle/BattleCamera.h"
#include "battle/GameData.h"
#include "battle/UIRootController.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Canvas.h"
#include "towers/SpawnTower.h"
#include "towers/TowerFindEnemyController.h"
#include "towers/TowerModel.h"
#include "towers/TowerUltimate.h"
#include "towers/ui/BuyTowerPopup.h"
#include "towers/ui/TowerInformation.h"
#include "units/TableUnits.h"

namespace varnholt {

static UpgradeTowerPopupController& Menu() {
    return *Gameplay::UIRootController::Instance().upgradeTowerPopupController;
}

// --- the menu ----------------------------------------------------------------------------------------------

void UpgradeTowerPopupController::Init(TowerModel& tower) {
    Gameplay::UIRootController::Instance().buyTowerPopupController->Close();
    // Has to be set before the calls below, since the button setup and HideNext read the tower
    // from here.
    towerModel = &tower;
    ultimateInforGroup->HideList();
    // The list needs an entry for each tower id that can be opened; at() throws for an id beyond
    // its end.
    const Vector2 offset = listOffsetTower.at(size_t(tower.id));
    const bool isStripAbove = HasRoomForStrip(tower.transform().Position().y + offset.y);
    auto& ring = Ensure<FollowWorld>();
    // Worked out from x each time, so that repeated openings don't add up. With x at 150 and a
    // strip of 60, y becomes 210 with the strip above and 150 otherwise.
    ring.upperRim.y = ring.upperRim.x + (isStripAbove ? stripHeight : 0);
    OpenAt(tower.transform(), offset);
    SetUpgrateButtonFolowTower();
    // Returns at once unless isOpen is set, and judges the prices that the line before has filled
    // in, hence its place after both.
    ShowWhatCanBePaid();
    currentLevelInformationPopup->Init(tower, isStripAbove);
    HideNext();
}

// Whether the camera can go so high that the ring is around its tower and yet below the strip.
bool UpgradeTowerPopupController::HasRoomForStrip(float height) const {
    constexpr float kUnseen = 15;  // pixels that the ring may lie too low
    // World units per pixel, on a screen reckoned as 720 pixels high. With a view 7.2 units high a
    // pixel is 0.01; a rim of 150 and a strip of 60 then need (150 + 60 - 15) * 0.01 = 1.95 units
    // above the given height.
    const float pixel = Camera::View().height / 720;
    // The map is taken to be centred on height 0, so its upper edge lies at half its height.
    const float highest = CameraController::Instance().pinchZoomFov->mapHeight / 2;
    return height + (Ensure<FollowWorld>().upperRim.x + stripHeight - kUnseen) * pixel <= highest;
}

void UpgradeTowerPopupController::Close() {
    TowerMenu::Close();
    currentLevelInformationPopup->Close();
    ultimateInforGroup->HideList();
}

// Then the tower's own reach is seen again.
void UpgradeTowerPopupController::HideNext() {
    TowerMenu::HideNext();
    ultimateInforGroup->HideList();
    const TowerFindEnemyController* finder = towerModel->towerFindEnemyController;
    // The finder's range already contains buffs and is in world units. A tower without a finder
    // falls back on its table value, which has to be converted first.
    ShowRange(finder ? finder->buffedAttackRangeMax : InUnits(towerModel->OriginalParameter.attackRangeMax));
}

void UpgradeTowerPopupController::SetUpgrateButtonFolowTower() {
    const int level = towerModel->level, highest = SpawnTower::HighestLevelNow(towerModel->id);
    const int next = TowerParameter::GetNextLevel(level);
    const bool isBranch = TowerParameter::IsBranch(level);
    // A hidden button is not initialised and keeps its old data. The levels of the branches follow
    // one another: if next is 3 and the highest is 3, branch 0 is allowed and branch 1 is shown as
    // locked.
    const auto offer = [&](Gameplay::UpgradeButtonController& button, bool seen) {
        button.SetActive(seen);
        if (seen) button.Init(*towerModel, next + button.ultimateBranch <= highest);
    };
    offer(*upgradeButtonController, !TowerParameter::IsBranch(next));
    // The second condition hides both branches once one has been chosen, even if the level after
    // it counts as a branch too.
    for (auto& branch : ultimateUpgradeButtonController)
        offer(*branch, TowerParameter::IsBranch(next) && !isBranch);
    for (auto& skill : skillUpgradeButtonController) skill->Init(*towerModel);
    ultimateInforButton->SetActive(isBranch);
    // PlaceButtons reads this state back, so it must be set before that call.
    buttonChangePosition->SetActive(towerModel->towerSpawnAllyController);
    sellButton->Init(towerModel->OriginalParameter.value);
    PlaceButtons(isBranch);
}

// Those that are seen share the lower part of the ring. Three of them push the skills up a little.
void UpgradeTowerPopupController::PlaceButtons(bool isBranch) const {
    constexpr float kRadius = 116;  // pixels; angles are degrees from the lowest point
    // 0 degrees gives (0, -116), the bottom of the ring, and 90 gives (116, 0), its right side.
    // Negative angles go to the left.
    const auto place = [](Transform& button, float degrees) {
        button.SetLocalPosition(
            {kRadius * std::sin(degrees * kRadians), -kRadius * std::cos(degrees * kRadians)});
    };
    const bool hasRally = buttonChangePosition->IsActiveSelf(), three = isBranch && hasRally;
    // Selling goes to the left by this angle and the others to the right: 55 with information in
    // the middle, 28 for selling and information, 56 for selling and rally point, 0 for selling
    // alone. Hidden buttons are placed as well, which nobody sees.
    const float aside = three ? 55 : isBranch ? 28 : hasRally ? 56 : 0;
    place(sellButton->transform(), -aside);
    place(*ultimateInforButton, three ? 0 : aside);
    place(*buttonChangePosition, aside);
    // The first skill goes left and a later one right. At 112 degrees they sit about 43 pixels
    // above the middle instead of level with it.
    for (size_t i = 0; i < skillUpgradeButtonController.size(); ++i)
        place(skillUpgradeButtonController[i]->transform(), (i ? 1.f : -1.f) * (three ? 112.f : 90.f));
}

void UpgradeTowerPopupController::OnCreate() {
    GameData::Instance().OnMoneyChange.Add(*this, &UpgradeTowerPopupController::ShowWhatCanBePaid);
}

void UpgradeTowerPopupController::ShowWhatCanBePaid() {
    // The subscription also reports money while the menu is closed, even before a first tower was
    // chosen, when the buttons have none to ask.
    if (!isOpen) return;
    upgradeButtonController->UpdateStatusButton();
    for (auto& branch : ultimateUpgradeButtonController) branch->UpdateStatusButton();
    for (auto& skill : skillUpgradeButtonController) skill->UpdateStatusButton();
}

// No price is taken here, whereas a skill pays in its own OnConfirm.
void UpgradeTowerPopupController::OnUpgrade(int branch) {
    towerModel->Upgrade(branch);
    Close();
}

void UpgradeTowerPopupController::OnSell() {
    towerModel->Sell();
    Close();
}

// --- levels and branches -----------------------------------------------------------------------------------

namespace Gameplay {

void UpgradeButtonController::Init(TowerModel& tower, bool isAllowedToUpgrade) {
    towerModel = &tower;
    nextLevel = TowerParameter::GetNextLevel(tower.level, ultimateBranch);
    // As with the skills, -1 stands for having no price; the table isn't asked about a level that
    // is locked.
    ShowPrice(isAllowedToUpgrade ? TowerParameter::Instance().GetPrice(tower.id, nextLevel) : -1);
    ShowAllowed(isAllowedToUpgrade);
    if (isUltimateUpgrade)
        picture->sprite = Sprite::Load("TowerUltimateUpgradeIcon/ultimate_" + std::to_string(tower.id) + "_" +
                                       std::to_string(ultimateBranch));
}

void UpgradeButtonController::UpdateStatusButton() {
    // A locked button must not begin to look affordable, and a hidden one may not have been given
    // a tower yet.
    if (!isAllowed || !object().IsActive()) return;
    // A branch is asked about by its own level, since the current level alone can't tell which
    // branch is meant. The plain button asks with the level that the tower has now.
    const int asked = isUltimateUpgrade ? nextLevel : towerModel->level;
    ShowAffordable(towerModel->GetUpgradeEnable(asked) == CanUpgradeStatus::CanUpgrade);
}

void UpgradeButtonController::Describe() { menu->ShowNext(towerModel->id, nextLevel, !isAllowed); }

void UpgradeButtonController::OnConfirm() {
    ControllTowerButtonController::OnConfirm();
    Menu().OnUpgrade(ultimateBranch);
}

}  // namespace Gameplay

// What comes back, not what it costs.
void SellButtonController::Init(int value) {
    ShowPrice(value);
    // Has to follow ShowPrice, which writes the text: 120 becomes +120.
    textPrice->text.insert(0, "+");
}

void SellButtonController::OnConfirm() {
    ControllTowerButtonController::OnConfirm();
    Menu().OnSell();
    UISoundManager::Instance().PlayClick();
}

// --- skills of a branch ------------------------------------------------------------------------------------

void TowerSkillUpgradeButtonController::OnCreate() {
    ControllTowerButtonController::OnCreate();
    KeepColors(*tiersHolder);
}

void TowerSkillUpgradeButtonController::Init(TowerModel& tower) {
    towerModel = &tower;
    const TowerUltimateController* ultimate = tower.towerUltimateController;
    const int branch = TowerParameter::GetUltimateBranchByLevel(tower.level);
    SetActive(ultimate && skillID < int(ultimate->listTowerUltimate.size()));
    // Past this line ultimate can't be null, because a tower without one has just had this button
    // hidden.
    if (!object().IsActive()) return;
    const std::string icon =
        std::to_string(tower.id) + "_" + std::to_string(branch) + "_" + std::to_string(skillID);
    picture->sprite = Sprite::Load("TowerUltimateUpgradeIcon/ultimate_" + icon);
    // Number of the last step bought, counted from 0 and below 0 if there is none. With maxUpgrade
    // at 2, a value of -1 asks for the price of step 0, 1 for that of step 2, and 2 gives -1,
    // nothing left to buy.
    const int bought = ultimate->currentLevelUpgrade.at(size_t(skillID));
    upgradeCost = bought < maxUpgrade ? TowerSkillParameter::Instance().GetUltimateSkillUpgradeCost(
                                            tower.id, branch, skillID, bought + 1)
                                      : -1;
    ShowPrice(upgradeCost);
    tiersHolder->SetActive(IsForSale() || bought >= 0);
    for (size_t i = 0; i < ultimateTiers.size(); ++i) ultimateTiers[i]->SetActive(int(i) <= bought);
}

void TowerSkillUpgradeButtonController::UpdateStatusButton() {
    // A skill that is fully learned counts as affordable, so that a click can still bring up its
    // description.
    if (object().IsActive()) ShowAffordable(!IsForSale() || GameData::Instance().CanPay(upgradeCost));
}

// What it does is also told when there is nothing left to buy.
void TowerSkillUpgradeButtonController::OnClickAvailable() {
    if (IsForSale()) return ControllTowerButtonController::OnClickAvailable();
    DisableConfirmAllButton();
    Describe();
}

void TowerSkillUpgradeButtonController::Describe() { Menu().ultimateInforGroup->Show(skillID); }

void TowerSkillUpgradeButtonController::OnConfirm() {
    ControllTowerButtonController::OnConfirm();
    // The money may have changed since the button was last updated, so paying can fail. Then no
    // step is bought and the menu stays open.
    if (!GameData::Instance().TryToPay(upgradeCost)) return;
    towerModel->towerUltimateController->BuyStep(skillID);
    Menu().Close();
}

// -----------------------------------------------------------------------------------------------------------

COMPONENT(Gameplay::UpgradeButtonController, ControllTowerButtonController) {
    FIELDS(isUltimateUpgrade, ultimateBranch);
}
COMPONENT(SellButtonController, ControllTowerButtonController) {}
COMPONENT(TowerSkillUpgradeButtonController, ControllTowerButtonController) {
    FIELDS(skillID, maxUpgrade, tiersHolder, ultimateTiers);
}

COMPONENT(UpgradeTowerPopupController, TowerMenu) {
    Order(-10);
    FIELDS(listOffsetTower, stripHeight, upgradeButtonController, ultimateUpgradeButtonController,
           skillUpgradeButtonController, sellButton, buttonChangePosition, ultimateInforButton,
           ultimateInforGroup, currentLevelInformationPopup);
}

}  // namespace varnholt
