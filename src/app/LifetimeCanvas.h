// What all screens can show on top of themselves: messages, rewards, a short note, a cover while something is
// awaited.
//
//     Tell(Message::NotEnoughGems);
//     LifetimeCanvas::Instance().rewardPopupController->Init({RewardItem(RewardType::Gem, 50, true)});
#pragma once

#include <functional>
#include <span>

#include "app/Message.h"
#include "app/Popups.h"
#include "app/Provided.h"
#include "app/RewardItem.h"
#include "app/ScenePopups.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

class NotifyPopupController : public GeneralPopupController {
public:
    Ref<Text> title, notiText;
    Ref<SceneObject> buttonGroup;  // with the next two
    Ref<SceneObject> goToStoreButton, freeResourcesButton;
    Ref<SceneObject> confirmBtnObj;
    Ref<Text> confirmText;
    Ref<SceneObject> seenButton;  // where there is no other
    Ref<RectTransform> frame;     // as high as its words
    Ref<Transform> hosts;         // stand on it
    EventList showGemPacks;       // turns the store to its gem packs

    // A message takes the place of the one before. This form leaves an earlier confirm button as it is.
    void Init(std::string content, bool isShowButtonFreeResources = false,
              bool isShowButtonGoToStore = false);
    void Init(Message message, bool isShowButtonFreeResources = false, bool isShowButtonGoToStore = false);
    // With a button, unless its label is empty. A confirmed message runs both callbacks, then closes.
    void Init(std::string content, std::string confirmText, std::function<void()> confirmCallback,
              std::function<void()> closeCallback);
    void SetContent(std::string content);
    void ClearContent();
    void Close() override;
    void OnClickConfirmButton();

    void OpenGemPackTab();
    void DoOpen() { showGemPacks.Invoke(); }

protected:
    void OnClosed() override { ClearContent(); }

private:
    void SetTitle(std::string_view key);
    void PlaceFreeGems();
    void FitFrame();

    std::function<void()> confirmCallback, closeCallback;
};

// One slot of a row of rewards.
class GeneralItem : public Component {
public:
    Ref<Image> itemAvatar;
    Ref<Text> itemQuantity;

    void Init(const RewardItem& reward);
};

class GeneralItemGroupController : public Component {
public:
    std::vector<Ref<GeneralItem>> listItems;

    void InitListItems(std::span<const RewardItem> rewards);
    void HideAllItems();
};

class ItemQuantityController;

// One reward of gems, lives or gold, each with a counter of its own.
class SingleItemGroupController : public Component {
public:
    Ref<ItemQuantityController> gemQuantity, lifeQuantity, moneyQuantity;
    RewardType rewardType = RewardType::Gem;
    int value = 0;

    void InitValue(RewardType type, int amount);
    void Show();
    void Hide();

private:
    void HideCounters();
};

class RewardPopupController : public GameplayPopupController {
public:
    Ref<GeneralItemGroupController> generalItemGroupController;

    // Only shows them: whoever calls it has granted them.
    void Init(const std::vector<RewardItem>& rewards);
};

class ToastPopupController : public CustomComponent {
public:
    float popupLifeTime = 0;  // seconds
    Ref<Text> text;

    void Init(std::string value);
    void Close();
};

// Covers the screen while something is awaited, but never for longer than a minute.
class LoadingProgressPopupController : public Component {
public:
    void Open();
    void Close() { SetActive(false); }
    bool IsObjectActive() const { return object().IsActive(); }

private:
    Routine GiveUpLater();
};

class AskToBuyPopupController;
class AskToRatePopupController;
class OfferPopupController;
class StorePopupController;
namespace FreeResources {
class FreeResourcesPopupController;
}

// What other rooms ask of the store.
class StoreDoor : public Provided<StoreDoor> {
public:
    virtual bool CanOffer(int heroID) = 0;   // the player could pay him
    virtual void OfferHero(int heroID) = 0;  // this once
    virtual bool IsOffering() = 0;           // that offer is still open
};

// What the request for a rating depends on. The store answers.
class RatingRequest : public Provided<RatingRequest> {
public:
    virtual int GetChanceToShowAskRating() = 0;  // percent
    virtual int GetStarEarnedByMap(int mapID) = 0;
    virtual void AskSoon() = 0;  // on the map, when nothing else comes by itself
};

class LifetimeCanvas : public SingletonComponent<LifetimeCanvas> {
public:
    Ref<RewardPopupController> rewardPopupController;
    Ref<NotifyPopupController> notifyPopupController;
    Ref<ToastPopupController> toastPopupController;
    Ref<LoadingProgressPopupController> loadingProgressPopupController;
    // These belong to the store, and are made when they are first asked for.
    static constexpr PopupAccessor<StorePopupController> storePopupController{};
    static constexpr PopupAccessor<OfferPopupController> offerPopupController{};
    static constexpr PopupAccessor<FreeResources::FreeResourcesPopupController>
        freeResourcesPopupController{};
    static constexpr PopupAccessor<AskToRatePopupController> askToRatePopupController{};
    static constexpr PopupAccessor<AskToBuyPopupController> askToBuyPopupController{};

    bool IsLoadingProgress() const { return loadingProgressPopupController->IsObjectActive(); }

    // Shows a message as soon as a menu or the world map can be seen: a player who is on the way there would
    // miss it, and in a battle it would be in the way. It waits as long as `owner` lives.
    static Routine NotifyLater(Component& owner, Message message);

    // After a battle. Only now and then, when it went very well, and never again once the player has rated.
    void TryToOpenPopupAskRate(int currentMapID);
};

inline void Tell(Message message, bool withFreeGems = false) {
    LifetimeCanvas::Instance().notifyPopupController->Init(message, withFreeGems);
}
inline LoadingProgressPopupController& Overlay() {
    return *LifetimeCanvas::Instance().loadingProgressPopupController;
}

}  // namespace varnholt
