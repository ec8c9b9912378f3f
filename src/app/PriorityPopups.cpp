/*
 * Lets popups that come unasked take turns. A popup enters the manager's queue through
 * AddPriority, and the manager opens the front one whenever none is shown. When its closing
 * animation ends, the popup reports back, the next one opens, and the old one destroys its object.
 */
#include "app/PriorityPopups.h"

#include "app/ScreenTexts.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

void GameplayPriorityPopupController::AddPriority(PopupPriorityEnum newPriority) {
    // A second call changes neither its place nor its priority.
    if (isInQueue) return;
    isInQueue = true;
    priority = newPriority;
    PriorityPopupManager::Instance().AddPopup(*this);
}

void GameplayPriorityPopupController::OnCloseAnimationComplete() {
    // One that was opened without the queue is kept, and can open again.
    if (!isInQueue) return;
    isInQueue = false;
    PriorityPopupManager::Instance().RemoveCurrentPopup(*this);
    object().Destroy();
}

GameplayPriorityPopupController& PriorityPopupManager::CreatePopup(const SceneObject& popupTemplate,
                                                                   PopupPriorityEnum priority) {
    const Ref popup =
        SceneObject::Copy(popupTemplate, popupParent).GetComponent<GameplayPriorityPopupController>();
    popup->InitPriority(priority);
    return *popup;
}

void PriorityPopupManager::AddPopup(GameplayPriorityPopupController& popup) {
    // Highest goes to the front, even before others of that kind, but doesn't interrupt the popup
    // being shown.
    const bool isFirst = popup.priority == PopupPriorityEnum::Highest;
    popupQueue.insert(isFirst ? popupQueue.begin() : popupQueue.end(), Ref(popup));
    // Hidden while it waits. This must precede the next line, which may open it at once.
    popup.SetActive(false);
    TryShowNextPopupInQueue();
}

void PriorityPopupManager::TryShowNextPopupInQueue() {
    // Waiting popups may have been destroyed with their parents.
    std::erase_if(popupQueue, [](const auto& popup) { return !popup; });
    if (currentPopup || popupQueue.empty()) return;
    currentPopup = popupQueue.front();
    popupQueue.erase(popupQueue.begin());
    currentPopup->OpenWithScaleAnimation();
}

void PriorityPopupManager::RemoveCurrentPopup(const GameplayPriorityPopupController& popup) {
    // Only the one being shown may free the place.
    if (currentPopup != &popup) return;
    currentPopup = nullptr;
    TryShowNextPopupInQueue();
}

void RewardPriorityPopupController::SetRewardData(const std::vector<RewardItem>& listData,
                                                  const std::string& customTitle) {
    transform().SetAsLastSibling();
    generalItemGroupController->InitListItems(listData);
    // An empty title means the default message.
    title->text = customTitle.empty() ? ScreenTexts::Shown(Message(defaultLocalId)) : customTitle;
}

COMPONENT(GameplayPriorityPopupController, GameplayPopupController) {}
COMPONENT(PriorityPopupManager) {
    FIELDS(popupParent, rewardPopupTemplate, dailyRewardPopupTemplate, ratePopupTemplate, offerStarterPopup,
           offerTrioPopup, offerLandskyPopup, offerTwoGodPopup);
}
COMPONENT(RewardPriorityPopupController, GameplayPriorityPopupController) {
    FIELDS(generalItemGroupController, title, about, defaultLocalId);
}

}  // namespace varnholt
