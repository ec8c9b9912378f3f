// Popups that come by themselves wait in one queue, and are shown one after the other, whatever scene is there.
//
//     auto& manager = PriorityPopupManager::Instance();
//     manager.CreatePopup(*manager.dailyRewardPopupTemplate, PopupPriorityEnum::Normal);
#pragma once

#include "app/LifetimeCanvas.h"
#include "app/PersistentComponent.h"

namespace varnholt {

enum class PopupPriorityEnum { Highest, Normal };

class GameplayPriorityPopupController : public GameplayPopupController {
public:
    bool isInQueue = false;  // waiting or shown; it goes for good when it has closed
    PopupPriorityEnum priority = PopupPriorityEnum::Normal;

    virtual void InitPriority(PopupPriorityEnum newPriority) { AddPriority(newPriority); }
    void AddPriority(PopupPriorityEnum newPriority);
    void OnCloseAnimationComplete() override;
};

class PriorityPopupManager : public PersistentComponent<PriorityPopupManager> {
public:
    Ref<Transform> popupParent;
    Ref<SceneObject> rewardPopupTemplate, dailyRewardPopupTemplate, ratePopupTemplate;
    Ref<SceneObject> offerStarterPopup, offerTrioPopup, offerLandskyPopup,
        offerTwoGodPopup;  // special packs 0 to 3

    // With an empty queue it is opening already when this returns.
    GameplayPriorityPopupController& CreatePopup(const SceneObject& popupTemplate,
                                                 PopupPriorityEnum priority);
    void AddPopup(GameplayPriorityPopupController& popup);
    void TryShowNextPopupInQueue();
    void RemoveCurrentPopup(const GameplayPriorityPopupController& popup);

private:
    std::vector<Ref<GameplayPriorityPopupController>> popupQueue;
    Ref<GameplayPriorityPopupController> currentPopup;
};

// What has been given while nobody asked for it.
class RewardPriorityPopupController : public GameplayPriorityPopupController {
public:
    Ref<GeneralItemGroupController> generalItemGroupController;
    Ref<Text> title, about;
    int defaultLocalId = 32;  // message

    void SetRewardData(const std::vector<RewardItem>& listData, const std::string& customTitle);
};

}  // namespace varnholt
