// The present of the day, with a second helping for a film, and the fourteen days that there are.
#pragma once

#include "app/Buttons.h"
#include "app/PriorityPopups.h"
#include "app/Sheets.h"
#include "screens/Badges.h"

namespace varnholt {

class DailyRewardPopupController;

// One present as it is shown: a day of the fourteen, or one of today's two. Words and marks may be missing.
class DailyRewardItem : public CustomComponent {
public:
    Ref<Text> titleDay, itemQuantity;
    Ref<Image> icon;
    Ref<SceneObject> selected, received, past;  // today's, the player has it, and his from another day
    int day = 0;

    void Init(int newDay, const DailyRewardConfigData& row);
    void SetView(int newDay, RewardType type, int itemID, int amount);
    void RefreshStatus();
};

class RewardItemGroupController : public GameplayPopupController {
public:
    std::vector<Ref<DailyRewardItem>> listDailyRewardItem;

    void Init() override;
    bool GoBack() override { return false; }
    void RefreshStatus();
};

// Today's present and its second helping.
class TodaysReward : public GameplayPopupController {
public:
    Ref<DailyRewardItem> rewardItem, bonusItem;
    Ref<DailyRewardPopupController> dailyRewardPopup;

    using GameplayPopupController::Init;
    virtual void Init(const DailyRewardConfigData& row);
    virtual void Claim();
    bool GoBack() override { return false; }  // the whole popup closes

protected:
    void GrantBonus();

    int currentDay = 0;
    DailyRewardConfigData data;
};

class RewardReceivedController : public TodaysReward {
public:
    Ref<Text> title;
    std::vector<Ref<SceneObject>> secondHelping;
    Ref<SceneObject> takeBoth;  // while a film is ready

    using TodaysReward::Init;
    void Init(const DailyRewardConfigData& row) override;
    void Claim() override;
    void BonusItem();

private:
    void Grant();
    void OfferVideoCallback(bool completed);
};

class BonusReceivedController : public TodaysReward {
public:
    using TodaysReward::Init;
    void Init(const DailyRewardConfigData& row) override;  // it belongs to the player from now on
};

class DailyRewardPopupController : public GameplayPriorityPopupController {
public:
    Ref<RewardItemGroupController> rewardItemGroupController;
    Ref<RewardReceivedController> rewardReceivedController;
    Ref<BonusReceivedController> bonusReceivedController;

    void InitPriority(PopupPriorityEnum newPriority) override;
    void OpenWithScaleAnimation() override;
    void RefreshRewardItemGroup();

protected:
    void OnCreate() override;

private:
    void BeginDay();  // whoever looks at yesterday's
    void ShowWhatIsDue();
};

class DailyRewardButtonController : public ButtonController {
public:
    void OnClick() override;
};

class NotifyDailyReward : public NotifyUnit {
public:
    bool ShouldShowNotify() const override;
};

}  // namespace varnholt
