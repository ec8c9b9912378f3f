/*
 * Runs the bag from the tap on its button to the spending of an item. The button only raises an
 * event, and the tray's handler decides whether to put back an armed item, open the panel or close
 * it. A tapped item either casts at once or is armed in the tray, which later hands the cast back
 * to the same item. A cast fires the item's event, starts its rest and then takes one from the
 * stock, which is either the player's saved one or the counts lent by the battle mode. Item ids
 * serve as indexes into both the item list and the lent counts.
 */
#include "items/PowerUpTray.h"

#include "app/GameEventCenter.h"
#include "app/LifetimeCanvas.h"
#include "app/Localization.h"
#include "app/ScreenTexts.h"
#include "app/UISoundManager.h"
#include "battle/ArmedStrip.h"
#include "battle/BattleMode.h"
#include "battle/GameData.h"
#include "battle/InputFilterManager.h"
#include "battle/PowerupItemData.h"
#include "battle/SettingPopup.h"
#include "battle/UIRootController.h"
#include "data/Texts.h"
#include "runtime/base/Format.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Canvas.h"
#include "runtime/ui/Control.h"
#include "save/Currencies.h"
#include "services/Analytics.h"
#include "services/Services.h"

namespace varnholt {

static PowerUpItemPopupController& Tray() { return PowerUpItemPopupController::Instance(); }

// --- one item -----------------------------------------------------------------------------------------------------

namespace Gameplay {

void PowerUpItem::RefreshQuantity() {
    constexpr Color kUsable, kUseless{0.55f, 0.52f, 0.57f};
    const int left = Tray().QuantityOf(powerUpItemID);
    // ItemsLeft may be empty, which means no limit, and an empty optional compares unequal to 0.
    // So no limit and 2 left both allow the item, and only a limit used up to 0 forbids it.
    const bool isAllowed = BattleMode::Current().ItemsLeft() != 0;
    const bool isUsable = left > 0 && isAllowed && !IsResting();
    quantity->text = std::to_string(left);
    Ensure<Button>().interactable = isUsable;
    imageIcon->color = isUsable ? kUsable : kUseless;
    // Resting plays no part here: more can be bought while the last one cools down. Lent items are
    // never for sale.
    buttonBuyMore->SetActive(left <= 0 && isAllowed && Tray().SellsItems());
}

void PowerUpItem::OnClick() {
    UISoundManager::Instance().PlayClick();
    // A refused tap ends here and leaves the panel open. Only a cast or an armed item gets as far
    // as closing it.
    if (GameData::Instance().IsGameOver || FindsNobody()) return;
    if (useType == PowerUpItemUseType::TapToUse)
        CastItemSkill();
    else
        Tray().Arm(powerUpItemID);
    InputFilterManager::Instance().IgnoreSecondTap();
    Tray().RequestClose();
}

// Also shows the message when it refuses, so it should be asked once per attempt. Items without
// isForMoods always pass.
bool PowerUpItem::FindsNobody() const {
    const bool isUseless = isForMoods && GameData::Instance().IsNoEnemyLeft();
    if (isUseless)
        LifetimeCanvas::Instance().toastPopupController->Init(ScreenTexts::Shown(Message::NobodyHere));
    return isUseless;
}

// The last Mood may have gone while it was armed.
void PowerUpItem::CastItemSkill() {
    if (FindsNobody()) return;
    // The rest has to begin before the item is spent: spending refreshes all buttons, and this one
    // is only disabled if it already counts as resting.
    OnCastItemSkillEvent.Dispatch();
    Rest();
    Tray().Spend(powerUpItemID);
    Analytics().SendEvent_UsePowerupItem(PowerupItemDescription::Instance().GetName(powerUpItemID));
}

// The cooldown picture is the state itself; there is no separate flag. Whoever hides it ends the
// rest.
bool PowerUpItem::IsResting() const { return imageCooldown->object().IsActiveSelf(); }

void PowerUpItem::Rest() {
    imageCooldown->sprite = imageIcon->sprite;
    imageCooldown->SetActive(true);
    imageCooldown->fill = 0;
    CoolDown();
}

// Time counts from the first wave on: of each kind one can be used before it.
void PowerUpItem::CoolDown() {
    // Until the battle has started this only looks again every 0.1 seconds, so the item stays
    // resting with its fill at 0. After that the fill grows evenly: with a cooldown of 20 seconds
    // it is at 0.25 after 5.
    if (!GameData::Instance().IsGameStart) return CustomInvoke(&PowerUpItem::CoolDown, 0.1f);
    const auto show = [this](float part) { imageCooldown->fill = part; };
    Tween::Value(*this, 0, 1, cooldownTime, show)
        .SetEase(Ease::Linear)
        .OnComplete(*this, &PowerUpItem::EndRest);
}

void PowerUpItem::EndRest() {
    // Hidden first, because RefreshQuantity would otherwise still find the item resting and leave
    // the button disabled.
    imageCooldown->SetActive(false);
    RefreshQuantity();
}

}  // namespace Gameplay

// --- how many there are -------------------------------------------------------------------------------------------

int PowerUpItemPopupController::QuantityOf(int item) const {
    return lent.empty() ? ReadWriteDataPowerUpItem::Instance().GetCurrentItemQuantity(item)
                        : lent.at(size_t(item));
}

void PowerUpItemPopupController::Spend(int item) {
    // Lent items count as used, too.
    ++GameData::Instance().PowerupItemData->totalPowerupItemUsed;
    if (lent.empty())
        return ReadWriteDataPowerUpItem::Instance().ChangeItemQuantity(item,
                                                                       -1);  // which tells this tray, too
    // No event reports a change of the lent counts, so the buttons are refreshed by hand.
    --lent.at(size_t(item));
    RefreshQuantityAllItems();
}

void PowerUpItemPopupController::RefreshQuantityAllItems() {
    const std::optional<int> allowed = BattleMode::Current().ItemsLeft();
    limit->SetActive(allowed.has_value());
    if (allowed) limitText->text = Format(GameTools::GetLocalization("BAG_LEFT"), *allowed);
    for (Gameplay::PowerUpItem* item : listPowerUpItem) item->RefreshQuantity();
}

// --- the button ---------------------------------------------------------------------------------------------------

void PowerUpItemPopupController::OnCreate() {
    // The list is later indexed by item id, so the items must be found in the order of their ids,
    // starting with 0.
    listPowerUpItem = GetComponentsInChildren<Gameplay::PowerUpItem>(true);
    ReadWriteDataPowerUpItem::Instance().OnItemQuantityChangeEvent.Add(
        *this, &PowerUpItemPopupController::RefreshQuantityAllItems);
}

void PowerUpItemPopupController::OnStart() {
    // Taken before the first refresh, which reads its numbers from here if there are any. Spend
    // lowers only this vector.
    lent = BattleMode::Current().LentItems();
    RefreshQuantityAllItems();
    Subscribe(GameEventType::OnClickButton, *this, &PowerUpItemPopupController::HandleBtnClicked);
}

void PowerUpItemPopupController::OnClick() {
    UISoundManager::Instance().PlayClick();
    GameEventCenter::Instance().Trigger(GameEventType::OnClickButton,
                                        ClickedObjectData{ClickedObjectType::ItemSkillBtn});
}

// Whichever button it was, it puts an armed item back first.
void PowerUpItemPopupController::HandleBtnClicked(const ClickedObjectData* clicked) {
    // The order of these tests matters. While an item is armed, a press on the bag only puts it
    // back, and a second press is needed to open the panel. Other buttons close the panel even
    // while it is moving; only the bag's own button waits for the motion.
    if (selectingItemID >= 0) return Disarm();
    if (clicked->clickedObjType != ClickedObjectType::ItemSkillBtn) return RequestClose();
    if (isOnAnimation) return;  // an eager second tap
    if (toggle) return RequestClose();
    toggle = true;
    OpenPopup();
}

void PowerUpItemPopupController::Arm(int item) {
    const std::string picture = "LuckyChest/Items/lucky_item_pw_" + std::to_string(item);
    const PowerupItemDescription& words = PowerupItemDescription::Instance();
    selectingItemID = item;
    currentItemIcon->sprite = Sprite::Load(picture);
    Gameplay::UIRootController::Instance().armedStrip->Tell(picture, words.GetName(item),
                                                            words.GetDescription(item));
    imageCancel->SetActive(true);
}

void PowerUpItemPopupController::Disarm() {
    selectingItemID = -1;
    Gameplay::UIRootController::Instance().armedStrip->Close();
    imageCancel->SetActive(false);
}

void PowerUpItemPopupController::CastItemSkill() {
    if (selectingItemID < 0) return;
    // Fetched before Disarm, which resets the id to -1. The item can still refuse because no enemy
    // is left; then it is disarmed but not spent.
    Gameplay::PowerUpItem& item = *listPowerUpItem.at(size_t(selectingItemID));
    Disarm();
    item.CastItemSkill();
}

// --- the panel ----------------------------------------------------------------------------------------------------

// It grows out of the button, and taps wait until it stands. Behind a popup it moves while the battle doesn't.
void PowerUpItemPopupController::Move(const Vector3& place, float scale,
                                      void (PowerUpItemPopupController::*complete)()) {
    isOnAnimation = true;
    // Taps are taken from the moment it starts to open until it starts to close, but its items
    // only react once Opened has run.
    items->taps = scale > 0;
    items->interactable = false;
    const bool waits = GameData::Instance().IsPause;
    // Both earlier motions are stopped so that their ending can't interfere: an Opened that came
    // late would enable a panel that is already closing.
    growing.Stop();
    moving.Stop();
    growing = Tween::Scale(*popup, scale, timeToOpen).SetUnscaled(waits);
    // Only this one reports the end, which suffices because both motions take equally long.
    moving = Tween::LocalMove(*popup, place, timeToOpen).SetUnscaled(waits).OnComplete(*this, complete);
}

void PowerUpItemPopupController::OpenPopup() {
    UISoundManager::Instance().PlayOpenPopup();
    Move({}, 1, &PowerUpItemPopupController::Opened);
}

void PowerUpItemPopupController::Opened() {
    isOnAnimation = false;
    items->interactable = true;
    RefreshQuantityAllItems();
}

void PowerUpItemPopupController::RequestClose() {
    // Clears the flag and reads its old value in one step, so repeated requests schedule only one
    // closing.
    if (!std::exchange(toggle, false)) return;
    CustomInvoke(&PowerUpItemPopupController::DoClose, timeToClose);
}

void PowerUpItemPopupController::DoClose() {
    UISoundManager::Instance().PlayClosePopup();
    Shrink();
}

void PowerUpItemPopupController::Shrink() {
    constexpr Vector3 kButton{220, -450};
    Move(kButton, 0, &PowerUpItemPopupController::Closed);
}

// Also when it was just opening or closing.
void PowerUpItemPopupController::PutAway() {
    toggle = false;
    // The first test finds a panel that is open or opening, the second one that is closing.
    // Starting the motion again lets Move look anew at whether the battle is paused, so a panel
    // caught halfway doesn't get stuck behind a popup.
    if (items->taps || isOnAnimation) Shrink();
}

// --- more of them -------------------------------------------------------------------------------------------------

void BuyMoreItemButtonController::OnClick() {
    UISoundManager::Instance().PlayClick();
    if (GameData::Instance().IsGameOver) return;
    // The settings popup has to be open before showItems is invoked.
    Gameplay::UIRootController::Instance().settingPopupController().Open();
    showItems.Invoke();
}

COMPONENT(Gameplay::PowerUpItem) {
    FIELDS(OnCastItemSkillEvent, useType, powerUpItemID, isForMoods, quantity, imageIcon, imageCooldown,
           buttonBuyMore);
    CALLS(OnClick);
}
COMPONENT(PowerUpItemPopupController) {
    Single<&Tray>();
    FIELDS(popup, items, limit, limitText, timeToOpen, timeToClose, imageCancel, currentItemIcon);
    CALLS(OnClick, RequestClose);
}
COMPONENT(BuyMoreItemButtonController) {
    FIELDS(showItems);
    CALLS(OnClick);
}

}  // namespace varnholt
