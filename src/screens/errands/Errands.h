// The list of errands: what is done and waits for its reward comes first.
#pragma once

#include "app/Buttons.h"
#include "app/LifetimeCanvas.h"
#include "app/Rows.h"
#include "app/Sheets.h"
#include "runtime/time/Countdown.h"
#include "runtime/ui/Control.h"

namespace varnholt {

struct RunningEventData;

class ButtonEventQuestController : public ButtonController {
public:
    Ref<SceneObject> notifyObj;

    void OnClick() override;
    void OpenEventQuestPanel();

protected:
    void OnStart() override;

private:
    void ShowWhetherAnyIsDone();
};

class EventQuestEntry : public CustomComponent {
public:
    Ref<Image> iconEvent, rewardImage;
    Ref<Text> textEventTitle, textProgress, timeRemainText, rewardText, rewardQuantity;
    Ref<RectTransform> progressBar;
    float progressWidth = 0;  // of the full bar
    Ref<SceneObject> inactiveBtn, claimBtn, readyCard;
    // A copy of the table row, so the entry keeps its errand even when the system's lists change.
    // OnClaimRewardBtnClicked still needs it after the reward has left the list.
    EventConfigData curEventData;

    void Init(const EventConfigData& done);
    void Init(const RunningEventData& running);
    void OnClaimRewardBtnClicked();

protected:
    void OnEnable() override;
    void OnFrame() override;

private:
    void Show(bool isCompleted, float progress);

    // Share of the full bar, 0 to 1. Show stores it so that OnEnable can let the bar grow from
    // zero to it whenever the list opens.
    float shownProgress = 0;
    DateTime endTime;
    // True only for a running errand that has begun and not yet ended. While it is false, OnFrame
    // leaves the time text alone, which keeps the "upcoming" text standing.
    bool isCounting = false;
    Countdown nextLook;
};

class EventQuestPopup : public GameplayPopupController {
public:
    Ref<SceneObject> sampleEntry;  // template
    Ref<Transform> listEntriesParent;
    Ref<SceneObject> noEventText, eventScrollObj;

    void Init() override;
    int IndexOf(const EventQuestEntry& entry) const;  // among the finished errands; -1: it is none of them

protected:
    void OnCreate() override;

private:
    void BeginDay();
    void ShowEntries();

    // Finished errands fill the first rows in the order of unclaimedRewardList, running ones
    // follow. IndexOf relies on this: a row's place is also its index for ClaimEventReward.
    Rows<EventQuestEntry> eventList;
};

}  // namespace varnholt
