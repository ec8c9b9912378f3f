/*
 * Shows the present of the day and gives it to the player. When its turn in the queue comes, the
 * popup looks up the current day and opens either the panel with today's two presents or, if the
 * first is already taken, the list of days. Flags in the saved data decide what is still owed, and
 * they are set before a reward is given, so that a second tap or callback pays nothing. Each panel
 * of the present keeps its own copy of the row, which passes on to the bonus panel after a film.
 */
#include "store/DailyReward.h"

#include "app/CommonData.h"
#include "app/Localization.h"
#include "app/Outside.h"
#include "runtime/animation/Animator.h"
#include "runtime/base/Format.h"
#include "save/Calendar.h"
#include "save/Rewards.h"
#include "services/ApplicationEntry.h"
#include "services/Services.h"

namespace varnholt {

static ReadWriteDataDailyReward& Saved() { return ReadWriteDataDailyReward::Instance(); }

// Days count from 0 in the saved data and from 1 on the screen: day 0 is shown as 1.
static std::string DayTitle(int day) { return Format(GameTools::GetLocalization("DAY_NUMBER"), day + 1); }

// --- what is shown ------------------------------------------------------------------------------------------------

void DailyRewardItem::Init(int newDay, const DailyRewardConfigData& row) {
    SetView(newDay, row.rewardtype, row.rewardid, row.rewardquantity);
}

void DailyRewardItem::SetView(int newDay, RewardType type, int itemID, int amount) {
    day = newDay;
    if (titleDay) titleDay->text = DayTitle(day);
    // Other types leave the picture as it was; only the number below changes.
    if (type == RewardType::Gem || type == RewardType::Item)
        GameTools::SetRewardSprite(RewardItem(type, itemID, amount, true), *icon);
    itemQuantity->text = std::to_string(amount);
}

// Reads the day that Init has set. If today is day 4 and its present is taken, item 4 is both
// received and selected but not past, while a taken item 3 is received and past.
void DailyRewardItem::RefreshStatus() {
    constexpr Color kToday{1, 0.88f, 0.54f, 1}, kPastPicture{0.79f, 0.75f, 0.77f, 1},
        kPastNumber{0.9f, 0.87f, 0.88f, 1};
    const bool isReceived = Saved().IsReceivedReward(day), isToday = day == Saved().GetCurrentDay();
    const bool isPast = isReceived && !isToday;
    if (received) received->SetActive(isReceived);
    if (selected) selected->SetActive(isToday);
    if (past) past->SetActive(isPast);
    if (auto* motion = GetComponent<Animator>()) motion->Play(isToday ? "Lift" : "Rest");
    if (titleDay) titleDay->color = isToday ? kToday : Color{};
    icon->color = isPast ? kPastPicture : Color{};
    itemQuantity->color = isPast ? kPastNumber : Color{};
}

void RewardItemGroupController::Init() {
    const auto& rows = CommonData::Instance().dailyRewardConfig.dataArray;
    OpenWithScaleAnimation();
    // The items lead: more rows than items are left out, fewer make at() throw.
    for (size_t i = 0; i < listDailyRewardItem.size(); ++i) listDailyRewardItem[i]->Init(int(i), rows.at(i));
}
void RewardItemGroupController::RefreshStatus() {
    for (const auto& item : listDailyRewardItem) item->RefreshStatus();
}

// --- today --------------------------------------------------------------------------------------------------------

void TodaysReward::Init(const DailyRewardConfigData& row) {
    // The flags go by the row's id, but ShowWhatIsDue picks the row by its position. Both must
    // agree, or the present would be marked under another day than the one that is asked about.
    data = row;
    currentDay = data.id;  // a film may last into the next one
    OpenWithScaleAnimation();
    // The 0 is no real day. Granting goes by currentDay, not by the day of these items.
    rewardItem->SetView(0, data.rewardtype, data.rewardid, data.rewardquantity);
    bonusItem->SetView(0, data.bonustype, data.bonusid, data.bonusquantity);
}
void TodaysReward::Claim() { dailyRewardPopup->CloseWithScaleAnimation(); }

void TodaysReward::GrantBonus() {
    if (Saved().IsReceivedBonus(currentDay)) return;
    Saved().SetReceiveBonusStatus(currentDay);
    GiveReward({data.bonustype, data.bonusid, data.bonusquantity, true});
}

void RewardReceivedController::Init(const DailyRewardConfigData& row) {
    TodaysReward::Init(row);
    title->text = DayTitle(currentDay);
    const bool hasFilm = Services().Ad().IsOfferVideoAvailable();
    // Three cases: with a film ready, the second helping and takeBoth are seen; with films in
    // general but none ready, neither; where there are no films, the second helping alone, since
    // Claim gives it too.
    for (const auto& part : secondHelping) part->SetActive(hasFilm || !IsThere(Outside::Films));
    takeBoth->SetActive(hasFilm && IsThere(Outside::Films));
}

// Reached from Claim and from BonusItem, so the flag has to stop the second of them.
void RewardReceivedController::Grant() {
    if (Saved().IsReceivedReward(currentDay)) return;
    Saved().SetReceiveRewardStatus(currentDay);
    GiveReward({data.rewardtype, data.rewardid, data.rewardquantity, true});
}

// Where there are no films the second helping comes along.
void RewardReceivedController::Claim() {
    Grant();
    if (!IsThere(Outside::Films)) GrantBonus();
    TodaysReward::Claim();
}

void RewardReceivedController::BonusItem() {
    IAd& films = Services().Ad();
    // The film may have gone since the panel was opened; then this is an ordinary Claim.
    if (!films.IsOfferVideoAvailable()) return Claim();
    // Given before the film starts, so that breaking it off costs only the second helping.
    Grant();
    // The panel may be gone when the film ends, hence the test of self.
    films.ShowOfferVideo([self = Ref(this)](bool completed) {
        if (self) self->OfferVideoCallback(completed);
    });
}

void RewardReceivedController::OfferVideoCallback(bool completed) {
    if (!completed) return dailyRewardPopup->CloseWithScaleAnimation();
    CloseWithScaleAnimation();
    // Hands on the row from before the film, so that the bonus belongs to the same day as the
    // present, even past midnight.
    dailyRewardPopup->bonusReceivedController->Init(data);
}

void BonusReceivedController::Init(const DailyRewardConfigData& row) {
    TodaysReward::Init(row);
    // Showing the panel is what grants; its Claim only closes the popup.
    GrantBonus();
}

// --- the popup ----------------------------------------------------------------------------------------------------

void DailyRewardPopupController::InitPriority(PopupPriorityEnum newPriority) {
    // All panels start hidden, so that only the one that is due appears.
    for (GameplayPopupController* panel : std::initializer_list<GameplayPopupController*>{
             rewardItemGroupController, rewardReceivedController, bonusReceivedController})
        panel->SetActive(false);
    GameplayPriorityPopupController::InitPriority(newPriority);
}

void DailyRewardPopupController::OnCreate() {
    GameplayPriorityPopupController::OnCreate();
    ApplicationEntry::dayBegan.Add(*this, &DailyRewardPopupController::BeginDay);
}
void DailyRewardPopupController::BeginDay() {
    // Only the list of days is replaced. Someone in the middle of taking a present keeps that
    // panel and its day.
    if (!isOpen || !rewardItemGroupController->object().IsActive()) return;
    rewardItemGroupController->SetActive(false);
    ShowWhatIsDue();
}

// Others may have been shown before: what is due is looked up when it is its turn.
void DailyRewardPopupController::OpenWithScaleAnimation() {
    GameplayPriorityPopupController::OpenWithScaleAnimation();
    Tween::StopAll(*contentHolder);  // each panel grows by itself
    // The stopped growth no longer brings the holder to full size, so it is set here.
    contentHolder->SetLocalScale(1);
    ShowWhatIsDue();
}

void DailyRewardPopupController::ShowWhatIsDue() {
    const int day = Saved().GetCurrentDay();
    if (Saved().IsReceivedReward(day))
        RefreshRewardItemGroup();
    else
        rewardReceivedController->Init(CommonData::Instance().dailyRewardConfig.dataArray.at(size_t(day)));
}

// Init goes first, because it gives each item the day that RefreshStatus asks about.
void DailyRewardPopupController::RefreshRewardItemGroup() {
    rewardItemGroupController->Init();
    rewardItemGroupController->RefreshStatus();
}

// Only joins the queue; which panel is seen is settled when the popup opens.
void DailyRewardButtonController::OnClick() {
    ButtonController::OnClick();
    PriorityPopupManager& queue = PriorityPopupManager::Instance();
    queue.CreatePopup(*queue.dailyRewardPopupTemplate, PopupPriorityEnum::Normal);
}

bool NotifyDailyReward::ShouldShowNotify() const {
    // The second helping doesn't count here: once the first present is taken the badge goes.
    return !Saved().IsReceivedReward(Saved().GetCurrentDay());
}

COMPONENT(DailyRewardItem) { FIELDS(titleDay, icon, itemQuantity, selected, received, past); }
COMPONENT(RewardItemGroupController, GameplayPopupController) { FIELDS(listDailyRewardItem); }
COMPONENT(TodaysReward, GameplayPopupController) {
    FIELDS(rewardItem, bonusItem, dailyRewardPopup);
    CALLS(Claim);
}
COMPONENT(RewardReceivedController, TodaysReward) {
    FIELDS(title, secondHelping, takeBoth);
    CALLS(BonusItem);
}
COMPONENT(BonusReceivedController, TodaysReward) {}
COMPONENT(DailyRewardPopupController, GameplayPriorityPopupController) {
    FIELDS(rewardItemGroupController, rewardReceivedController, bonusReceivedController);
}
COMPONENT(DailyRewardButtonController, ButtonController) {}
COMPONENT(NotifyDailyReward, NotifyUnit) {}

}  // namespace varnholt
