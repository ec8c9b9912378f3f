// The bag in the lower right corner. Its button opens a panel with nine items. Some work as soon as they are
// tapped; others are armed, and the next tap on the map says where. What each does stands in
// PowerUpEffects.cpp, on the item's own button.
#pragma once

#include <array>

#include "app/SingletonComponent.h"
#include "runtime/time/Tween.h"
#include "runtime/ui/Graphic.h"

namespace runtime {
class Button;
class CanvasGroup;
}  // namespace runtime

namespace varnholt {

struct ClickedObjectData;

namespace Gameplay {

enum class PowerUpItemUseType { TapToUse, TapNClickOutSideToUse };
constexpr auto NamesOf(PowerUpItemUseType) {
    using enum PowerUpItemUseType;
    using Name = std::pair<std::string_view, PowerUpItemUseType>;
    return std::array{Name("TapToUse", TapToUse), Name("TapNClickOutSideToUse", TapNClickOutSideToUse)};
}

class PowerUpItem : public CustomComponent {
public:
    OrderedEventDispatcher OnCastItemSkillEvent;  // what it does
    PowerUpItemUseType useType = PowerUpItemUseType::TapToUse;
    int powerUpItemID = 0;
    bool isForMoods = false;  // and refuses while there are none
    Ref<Text> quantity;
    Ref<Image> imageIcon;
    Ref<Image> imageCooldown;  // its colours, which come back while it rests
    Ref<SceneObject> buttonBuyMore;

    void Init(float cooldown) { cooldownTime = cooldown; }
    void RefreshQuantity();
    void OnClick();
    void CastItemSkill();

private:
    bool FindsNobody() const;
    void Rest();
    void CoolDown();
    void EndRest();
    bool IsResting() const;

    float cooldownTime = 0;
};

}  // namespace Gameplay

class PowerUpItemPopupController : public SingletonComponent<PowerUpItemPopupController> {
public:
    Ref<SceneObject> popup;
    Ref<CanvasGroup> items;
    Ref<SceneObject> limit;  // seen where only so many may be used
    Ref<Text> limitText;
    float timeToOpen = 0.2f, timeToClose = 0;  // seconds: of the motion, and until it begins
    Ref<SceneObject> imageCancel;              // covers the button's own picture while an item is armed
    Ref<Image> currentItemIcon;                // the armed one
    int selectingItemID = -1;

    void OnClick();
    void Arm(int item);
    void CastItemSkill();  // where the finger is
    bool IsInUse() const { return toggle || selectingItemID >= 0; }
    void RequestClose();  // if it is open
    void PutAway();       // the same while the battle waits, at once
    void RefreshQuantityAllItems();

    int QuantityOf(int item) const;
    bool SellsItems() const { return lent.empty(); }
    void Spend(int item);

protected:
    void OnCreate() override;
    void OnStart() override;

private:
    void HandleBtnClicked(const ClickedObjectData* clicked);
    void Disarm();
    void OpenPopup();
    void DoClose();
    void Move(const Vector3& place, float scale, void (PowerUpItemPopupController::*complete)());
    void Shrink();
    void Opened();
    void Closed() { isOnAnimation = false; }

    std::vector<Gameplay::PowerUpItem*> listPowerUpItem;  // by id
    std::vector<int> lent;                                // by id; empty: the player's own are used
    bool toggle = false;                                  // it counts as open
    bool isOnAnimation = false;
    Tween growing, moving;
};

// Leads to the shop, while the battle waits.
class BuyMoreItemButtonController : public CustomComponent {
public:
    EventList showItems;  // opens the shop

    void OnClick();
};

}  // namespace varnholt
