// The lucky chests after the first victory on a map: see Resources/UI/Battle/Chests.
#pragma once

#include "app/Buttons.h"
#include "app/Popups.h"
#include "battle/BattleResult.h"
#include "battle/ChestOffer.h"
#include "runtime/animation/Animator.h"
#include "runtime/ui/Control.h"

namespace varnholt {

// How large the pictures of prizes are drawn in one place.
struct PrizeSizes {
    float hero = 1, gem = 1, item = 1;

    void Show(const std::string& prize, Image& image) const;
    DESCRIBED_RECORD();
};

class ChestItem : public ButtonController {
public:
    Ref<Button> button;
    Ref<Animator> animatorChest;
    Ref<Image> rewardImage;
    Ref<Text> rewardValueText;
    PrizeSizes sizes;
    float timeToOpen = 0;  // seconds until its prize is seen
    EventList onNoKey;     // a tap while there is none
    bool IsOpened = false;

    void OnClick() override;

private:
    Routine DisplayReward(Prize prize);
};

class ChestGroupController : public CustomComponent {
public:
    std::vector<Ref<ChestItem>> listChestItems;

    ChestItem* FirstClosed() const;
    void AutoOpenChest();  // as many as there are keys
};

// What may be inside, one thing in each slot, and how much of it.
class PreviewRewardGroupController : public CustomComponent {
public:
    std::vector<Ref<Image>> listItem;
    std::vector<Ref<Text>> listItemQuantity;
    PrizeSizes sizes;

    void InitListPreviewItems();
};

// Says what the chests are, sentence by sentence.
class LuckyChestIntroPopupController : public CustomComponent {
public:
    OrderedEventDispatcher OnShowDescriptionComplete;
    std::vector<int> descriptionsKey;  // messages
    Ref<Text> description;
    std::vector<Ref<SceneObject>> turns;  // what is seen with each of them

    void Init();
    void OnClickButtonNext();
    void Close() { SetActive(false); }

private:
    size_t currentStep = 0;
};

class EndGameRewardPopupController : public GameplayPopupController {
public:
    Ref<ChestGroupController> chestGroupController;
    Ref<ChestOfferController> chestOfferController;
    Ref<PreviewRewardGroupController> previewRewardGroupController;
    std::vector<Ref<Image>> listCountObject;  // the keys
    Color usedKey;
    Ref<SceneObject> continueGroup;
    Ref<Button> autoOpenChestButton;
    Ref<Animator> continueAnimator, autoOpenAnimator;  // each beckons when it is the way on
    Ref<TutorialUnit> tutorialOpenLuckyChest;
    EventList onContinue;

    void Init() override;
    bool GoBack() override;  // only from the offer: the chests want an answer
    void EnableContinueGroup() { ShowButtons(true); }
    void AutoOpen() { chestGroupController->AutoOpenChest(); }
    void AskForKeys();  // a chest was tapped without one
    void Decline();     // the keys that were offered
    void Continue();    // opens what can be opened, offers more keys, and leaves

protected:
    void OnCreate() override;

private:
    void OnOpenChestTurnChange();
    void GiveLesson();
    void ShowButtons(bool shown);
    bool OfferKeys();  // false if there are none
    void DoContinue();

    bool isDeclined = false, isGoingOn = false;
};

// Says who has come out of a chest to stay.
class HeroGreetingController : public GameplayPopupController {
public:
    Ref<Text> title, sentence;
    Ref<FigureRenderer> figure;

    void Greet(int hero);
    void OnCloseAnimationComplete() override { GreetNext(); }

private:
    void GreetNext();

    std::vector<int> waiting;
};

}  // namespace varnholt
