#include "screens/errands/Errands.h"

#include "app/Localization.h"
#include "runtime/base/Format.h"
#include "save/Rewards.h"
#include "screens/errands/EventQuestSystem.h"
#include "screens/WorldMap.h"
#include "services/ApplicationEntry.h"
#include "services/Services.h"

namespace varnholt {

static EventQuestSystem& Errands() { return EventQuestSystem::Instance(); }

void ButtonEventQuestController::OnStart() {
    ShowWhetherAnyIsDone();
    Errands().onDone.Add(*this, &ButtonEventQuestController::ShowWhetherAnyIsDone);
}
void ButtonEventQuestController::ShowWhetherAnyIsDone() {
    notifyObj->SetActive(!Errands().unclaimedRewardList.empty());
}
void ButtonEventQuestController::OnClick() {
    ButtonController::OnClick();
    OpenEventQuestPanel();
    notifyObj->SetActive(false);
}
void ButtonEventQuestController::OpenEventQuestPanel() {
    WorldMap::UIRootController::eventQuestPopup().Init();
}

// --- one errand --------------------------------------------------------------------------------------------------

static std::optional<RewardItem> RewardOf(const EventConfigData& errand) {
    if (errand.rewardtype != RewardType::Gem && errand.rewardtype != RewardType::Item) return {};
    return RewardItem(errand.rewardtype, errand.rewardid, errand.rewardquantity, true);
}

void EventQuestEntry::Show(bool isCompleted, float progress) {
    constexpr Color kDone{0.5f, 0.82f, 0.29f, 1}, kUnderWay{0.34f, 0.72f, 0.94f, 1};
    const EventConfigData& errand = curEventData;
    iconEvent->sprite = Sprite::Load(Format("EventQuest/icon/EventIcon{0}", int(errand.eventicontype)));
    textEventTitle->text =
        Format(GameTools::GetLocalization(errand.eventtitlekey), errand.targetquantity, errand.textextradata);
    shownProgress = progress;
    progressBar->SetWidth(progressWidth * progress);
    Ref(progressBar->GetComponent<Image>())->color = isCompleted ? kDone : kUnderWay;
    readyCard->SetActive(isCompleted);
    claimBtn->SetActive(isCompleted);
    inactiveBtn->SetActive(!isCompleted);
    rewardText->text = GameTools::GetLocalization(isCompleted ? "CLAIM" : "REWARD");
    rewardQuantity->text = std::to_string(errand.rewardquantity);
    if (const auto reward = RewardOf(errand)) GameTools::SetRewardSprite(*reward, *rewardImage);
}

void EventQuestEntry::Init(const EventConfigData& done) {
    curEventData = done;
    isCounting = false;
    textProgress->text = Format("{0}/{0}", done.targetquantity);
    timeRemainText->text.clear();
    Show(true, 1);
}

void EventQuestEntry::Init(const RunningEventData& running) {
    curEventData = running.configData;
    endTime = running.endTime;
    isCounting = GameTools::GetNow() >= EventQuestSystem::StartOf(running);
    nextLook.Finish();
    if (isCounting) {
        textProgress->text = Format("{0}/{1}", running.curProgress, curEventData.targetquantity);
        timeRemainText->text.clear();
    } else {
        textProgress->text = R"(??/??)";
        timeRemainText->text = GameTools::GetLocalization("UPCOMING_EVENT");
    }
    Show(false, isCounting ? float(running.curProgress) / float(curEventData.targetquantity) : 0);
}

// Whenever the list opens.
void EventQuestEntry::OnEnable() {
    constexpr float kSeconds = 0.4f;
    progressBar->SetWidth(0);
    Tween::Value(*this, 0, 1, kSeconds,
                 [this](float part) { progressBar->SetWidth(progressWidth * shownProgress * part); });
}

void EventQuestEntry::OnFrame() {
    constexpr float kSecondsBetweenLooks = 1.1f;
    if (!isCounting || !nextLook.IsOver()) return;
    nextLook.Start(kSecondsBetweenLooks);
    const TimeSpan left = endTime - GameTools::GetNow();
    isCounting = left.ticks >= 0;
    timeRemainText->text =
        isCounting ? GameTools::GetLocalization("TIME_LEFT") + " " + GameTools::GetTimeText(left) : "";
}

void EventQuestEntry::OnClaimRewardBtnClicked() {
    EventQuestPopup& popup = WorldMap::UIRootController::eventQuestPopup();
    const int index = popup.IndexOf(*this);
    if (index < 0) return;
    const EventConfigData errand = curEventData;
    Errands().ClaimEventReward(index);
    if (const auto reward = RewardOf(errand)) GiveAndShow({*reward});
    Analytics().SendEvent_CompleteEvent(errand.eventid);
    popup.Init();
}

// --- all of them -------------------------------------------------------------------------------------------------

void EventQuestPopup::OnCreate() {
    GameplayPopupController::OnCreate();
    ApplicationEntry::dayBegan.Add(*this, &EventQuestPopup::BeginDay);
}
void EventQuestPopup::BeginDay() {
    if (isOpen) Init();
}

void EventQuestPopup::Init() {
    Errands().RefreshOnNewDay();
    ShowEntries();
    if (!isOpen) OpenWithScaleAnimation();
}

int EventQuestPopup::IndexOf(const EventQuestEntry& entry) const {
    for (size_t i = 0; i < Errands().unclaimedRewardList.size() && i < eventList.Count(); ++i)
        if (&eventList[i] == &entry) return int(i);
    return -1;
}

void EventQuestPopup::ShowEntries() {
    const auto& unclaimed = Errands().unclaimedRewardList;
    const auto& running = Errands().runningEventList;
    const size_t total = unclaimed.size() + running.size();
    eventList.Show(total, *sampleEntry, *listEntriesParent);
    for (size_t i = 0; i < unclaimed.size(); ++i) eventList[i].Init(unclaimed[i]);
    for (size_t i = 0; i < running.size(); ++i) eventList[unclaimed.size() + i].Init(running[i]);
    noEventText->SetActive(total == 0);
    eventScrollObj->SetActive(total > 0);
}

COMPONENT(ButtonEventQuestController, ButtonController) { FIELDS(notifyObj); }
COMPONENT(EventQuestEntry) {
    FIELDS(iconEvent, textEventTitle, textProgress, progressBar, progressWidth, timeRemainText, inactiveBtn,
           claimBtn, readyCard, rewardText, rewardQuantity, rewardImage);
    CALLS(OnClaimRewardBtnClicked);
}
COMPONENT(EventQuestPopup, GameplayPopupController) {
    FIELDS(sampleEntry, listEntriesParent, noEventText, eventScrollObj);
}

}  // namespace varnholt
