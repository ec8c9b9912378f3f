/*
 * Runs the screen on which stars are spent on steps for each tower. The popup holds the free stars
 * and the selected step; tapping a step only selects it, and the upgrade button then buys it.
 * Buying and resetting both save the levels, refresh the stars and steps, select a next step and
 * report the change. Each level exists twice, in the store and in its tower's group, and SaveLevel
 * keeps the two equal.
 */
#include "screens/Upgrades.h"

#include <algorithm>

#include "app/ScreenTexts.h"
#include "app/UISoundManager.h"
#include "data/Texts.h"
#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "save/Currencies.h"
#include "save/Prices.h"
#include "screens/tutorial/WorldMapTutorial.h"
#include "screens/WorldMap.h"
#include "services/Services.h"

namespace varnholt {

static ReadWriteDataGlobalUpgrade& Upgrades() { return ReadWriteDataGlobalUpgrade::Instance(); }
// All stars the player has earned, spent ones included. What is left to spend comes from
// UpgradeStarCalculator, whose method has the same name.
static int AllStars() { return ReadWriteDataPlayerCurrency::Instance().GetCurrentStar(); }

// --- a step --------------------------------------------------------------------------------------------------------

int TierUpgradeController::Price() const { return Upgrades().GetStarRequireForUpgrade(towerID, tierID); }

void TierUpgradeController::OnStart() { starRequire->text = std::to_string(Price()); }

// Steps are bought in order, and -1 means none. At level 1 the steps 0 and 1 are bought, 2 is
// next, and those from 3 on are dark. Only the next one can glow, and only if the free stars cover
// its price.
void TierUpgradeController::Display(int currentUpgradeLevel, int freeStars) {
    constexpr Color kFrameLater{0.725f, 0.678f, 0.714f, 1}, kPictureLater{0.55f, 0.52f, 0.57f, 1};
    const bool bought = tierID <= currentUpgradeLevel, next = tierID == currentUpgradeLevel + 1;
    upgradedImage->SetActive(bought);
    starHolder->SetActive(!bought);
    glow->SetActive(next && freeStars >= Price());
    frame->color = bought || next ? Color{} : kFrameLater;
    image->color = bought || next ? Color{} : kPictureLater;
}

void TierUpgradeController::OnClick() {
    ButtonController::OnClick();
    popup->Select(this);
}

void UpgradeGroupController::RefreshListTier(int freeStars) {
    for (const auto& tier : listTierUpgrade) tier->Display(currentUpgradeLevel, freeStars);
}

void UpgradeInformationController::InitData(const TierUpgradeController& tier) {
    constexpr float kHeight = 1.9f, kLargest = 1.2f;  // of the tower's picture: the room below the text
    upgradeTierIcon->sprite = tier.image->sprite;
    const GlobalUpgradeDescription& words = GlobalUpgradeDescription::Instance();
    upgradeTierTitle->text = words.GetTitle(tier.upgradeAbilityID);
    // The same ability can have another value for another tower, so both ids are needed.
    const int value = Upgrades().GetUpgradeValue(tier.upgradeAbilityID, tier.towerID);
    // The text can use the value as it is, {0}, or a thousandth of it, {1}: 1500 becomes 1.5. The
    // cast keeps the fraction.
    upgradeTierDescription->text = ScreenTexts::WithoutMarks(
        Format(words.GetDescription(tier.upgradeAbilityID), value, float(value) / 1000));  // {1}: seconds
    towerPicture->sprite = Sprite::Load(Format("Preview/Towers/p_tower_{0}_2", tier.towerID));
    // Fits the picture to the height without blowing up small ones: a height of 2.5 gives 0.76, a
    // height of 1 would give 1.9 and is held at 1.2.
    towerPicture->scale = std::min(kLargest, kHeight / towerPicture->sprite.Box().height);
}

// --- the whole screen ----------------------------------------------------------------------------------------------

void UpgradePopupController::Init() {
    // The levels come before RefreshStars, which draws each step by its group's level.
    for (size_t tower = 0; tower < upgradeGroupControllers.size(); ++tower)
        upgradeGroupControllers[tower]->currentUpgradeLevel = Upgrades().GetCurrentUpgradeLevel(int(tower));
    RefreshStars();
    OpenWithScaleAnimation();
    // Fills the panel in case all steps are built: SelectNext then selects none, and Select leaves
    // the panel as it is.
    upgradeInformationController->InitData(*upgradeGroupControllers.at(0)->listTierUpgrade.at(0));
    SelectNext(0);
    OnInitEvent.Dispatch();
    Analytics().SendEvent_OpenGlobalUpgrade(currentStar, AllStars());
}

void UpgradePopupController::CloseWithScaleAnimation() {
    GameplayPopupController::CloseWithScaleAnimation();
    // Closing is enough to pass the tutorial, whether or not a step was bought.
    WorldMapManager::Instance().WorldMapTutorial().SetTutorialPassed();
}

void UpgradePopupController::RefreshStars() {
    currentStar = UpgradeStarCalculator::GetCurrentStar();
    playerStar->text = std::to_string(currentStar) + "/" + std::to_string(AllStars());
    for (const auto& group : upgradeGroupControllers) group->RefreshListTier(currentStar);
}

void UpgradePopupController::Select(TierUpgradeController* tier) {
    // The old mark goes out before the new one is lit, so tapping the selected step again leaves
    // it marked.
    if (selected) selected->mark->SetActive(false);
    selected = tier;
    if (selected) {
        selected->mark->SetActive(true);
        upgradeInformationController->InitData(*selected);
    }
    TryShowButtonUpgrade();
}

// The step that can be built now, of that tower if possible. If the stars are too few it is one to look forward to.
void UpgradePopupController::SelectNext(int tower) {
    TierUpgradeController* found = nullptr;
    // Starts at the given tower and goes round: with four towers and tower 2 the order is 2, 3, 0,
    // 1.
    for (size_t i = 0; i < upgradeGroupControllers.size(); ++i) {
        const UpgradeGroupController& group =
            *upgradeGroupControllers[(size_t(tower) + i) % upgradeGroupControllers.size()];
        // Level -1 gives index 0, the first step. A tower with all its steps built gives an index
        // past the end and is skipped.
        const auto next = size_t(group.currentUpgradeLevel + 1);
        if (next >= group.listTierUpgrade.size()) continue;
        TierUpgradeController& step = *group.listTierUpgrade[next];
        if (currentStar >= step.Price()) return Select(&step);
        // Only the first step that is too dear is kept, the one nearest to the given tower in that
        // order. If every tower is finished it stays null.
        if (!found) found = &step;
    }
    Select(found);
}

void UpgradePopupController::TryShowButtonUpgrade() {
    // True as well for steps that can't be bought yet: their button is shown, but grey.
    // RefreshButtonStatus reads the selected step's price, so it must not run without a selection.
    const bool isLeft = selected && selected->tierID > Upgrades().GetCurrentUpgradeLevel(selected->towerID);
    upgradeButton->SetActive(isLeft);
    if (isLeft) upgradeButton->RefreshButtonStatus();
}

// Writes both copies of the level. The buttons ask the store, while Display and SelectNext read
// the group's, so a change to one alone would make them disagree.
void UpgradePopupController::SaveLevel(int towerID, int level) {
    Upgrades().Save(towerID, level);
    upgradeGroupControllers.at(size_t(towerID))->currentUpgradeLevel = level;
}

void UpgradePopupController::ShowUpgradedEffect() {
    // Plays over the selected step, so it has to come before SelectNext moves the selection on.
    upgradedEffectAnimator->transform().SetPosition(selected->frame->transform().Position());
    upgradedEffectAnimator->SetTrigger("Effect");
}

void UpgradePopupController::Reset() {
    // Reported first, while currentStar still holds the number from before the reset.
    Analytics().SendEvent_ResetGlobalUpgrade(currentStar, AllStars());
    for (int tower = 0; tower < int(upgradeGroupControllers.size()); ++tower) SaveLevel(tower, -1);
    RefreshStars();
    SelectNext(0);
    Upgrades().OnStarChange(true);
}

// --- its buttons ---------------------------------------------------------------------------------------------------

namespace Upgrade {

// The selected step must be affordable and directly follow its tower's level. That rules out steps
// already built and steps further ahead.
bool UpgradeButtonController::CanUpgrade() const {
    const UpgradePopupController& popup = *upgradePopupController;
    return popup.selected && popup.currentStar >= popup.selected->Price() &&
           popup.selected->tierID == Upgrades().GetCurrentUpgradeLevel(popup.selected->towerID) + 1;
}

void UpgradeButtonController::RefreshButtonStatus() {
    const bool can = CanUpgrade();
    Ensure<Button>().interactable = can;
    auto* colours = GetComponent<RGBToGrayscale>();
    can ? colours->SwitchToRGB() : colours->SwitchToGrayscale();
    starRequired->text = std::to_string(upgradePopupController->selected->Price());
}

void UpgradeButtonController::OnClick() {
    ButtonController::OnClick();
    if (CanUpgrade()) DoUpgrade();
}

void UpgradeButtonController::DoUpgrade() {
    UpgradePopupController& popup = *upgradePopupController;
    popup.SaveLevel(popup.selected->towerID, popup.selected->tierID);
    // Before SelectNext, which judges what can be bought by the popup's currentStar.
    popup.RefreshStars();
    popup.ShowUpgradedEffect();
    // Must come before SelectNext, which shows the button again if a step is left. The other way
    // round it would stay hidden.
    SetActive(false);  // it comes anew for the next step
    popup.SelectNext(popup.selected->towerID);
    UISoundManager::Instance().PlayUpgradeSuccess();
    Upgrades().OnStarChange(true);
}

void ResetButtonController::OnClick() {
    ButtonController::OnClick();
    // As many free stars as earned ones means that no step is paid for, so there is nothing to
    // reset.
    if (upgradePopupController->currentStar == AllStars()) return Ensure<Button>().refused();  // none is lent
    upgradePopupController->Reset();
}

}  // namespace Upgrade

COMPONENT(TierUpgradeController, ButtonController) {
    FIELDS(popup, towerID, tierID, upgradeAbilityID, starRequire, starHolder, upgradedImage, glow, mark,
           frame, image);
}
COMPONENT(UpgradeGroupController) { FIELDS(listTierUpgrade); }
COMPONENT(UpgradeInformationController) {
    FIELDS(upgradeTierIcon, towerPicture, upgradeTierTitle, upgradeTierDescription);
}
COMPONENT(Upgrade::UpgradeButtonController, ButtonController) {
    FIELDS(upgradePopupController, starRequired);
}
COMPONENT(Upgrade::ResetButtonController, ButtonController) { FIELDS(upgradePopupController); }
COMPONENT(UpgradePopupController, GameplayPopupController) {
    FIELDS(OnInitEvent, upgradeInformationController, upgradeGroupControllers, upgradedEffectAnimator,
           upgradeButton, playerStar);
}

}  // namespace varnholt
