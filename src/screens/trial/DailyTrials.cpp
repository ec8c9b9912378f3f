/*
 * Shows the daily trials: a popup with a tab for each listed day, and a screen for today with its
 * hero, missions and allowed towers. Both screens refill themselves through ShowDay, when they are
 * opened and when a new day begins while they are open. Days are counted from zero and compared
 * with the saved current day; the texts show them from one. The start button then leads into the
 * battle.
 */
#include "screens/trial/DailyTrials.h"

#include "app/Localization.h"
#include "app/MiddleDelivery.h"
#include "app/ScreenTexts.h"
#include "data/Texts.h"
#include "runtime/base/Format.h"
#include "runtime/scene/Describe.h"
#include "save/Calendar.h"
#include "save/Maps.h"
#include "services/ApplicationEntry.h"

namespace varnholt {

static ReadWriteDataDailyTrial& Saved() { return ReadWriteDataDailyTrial::Instance(); }

static std::string Numbered(int message, int number) {
    return ScreenTexts::Shown(Message(message)) + " " + std::to_string(number);
}

// --- a day -------------------------------------------------------------------------------------------------------

void DailyTab::Init() {
    // Comes first because InitHeroAvatar reads the slots from `param`.
    param = DailyTrialParameter::Instance().GetParameter(day);
    InitDayTitle();
    InitHeroAvatar();
    InitFigures();
    InitItems();
    InitSelectedImage();
    InitMissionStatus();
}

void DailyTab::InitDayTitle() {
    constexpr Color kToday{1, 0.88f, 0.54f, 1};
    // A tab may go without some of its parts; those tested for null here and below are simply
    // skipped.
    if (!dayTitle) return;
    dayTitle->text = Format(GameTools::GetLocalization("DAY_NUMBER"), day + 1);
    dayTitle->color = day == Saved().GetCurrentDayIndex() ? kToday : Color{};
}

void DailyTab::InitHeroAvatar() {
    // maxDay is itself the index of a day, the last one, and that day has a party instead of a
    // single hero.
    const bool isCombo = day == ReadWriteDataDailyTrial::maxDay;
    int hero = 0;
    // A negative slot is empty, and the last filled one wins: 3, -1, -1 gives hero 3, and 2, 5, -1
    // gives hero 5. With all empty it stays hero 0.
    for (const int lent :
         {param.input_hero_id_slot_0, param.input_hero_id_slot_1, param.input_hero_id_slot_2})
        if (lent >= 0) hero = lent;
    if (heroAvatar)
        heroAvatar->sprite = Sprite::Load(isCombo ? std::string("HeroesAvatar/avatar_hero_combo")
                                                  : Format("HeroesAvatar/avatar_hero_{0}", hero));
    const std::vector<int> heroes = DailyTrialParameter::Instance().getListInputHeroesID(day);
    // Stops at the shorter list, so spare pictures keep what they had.
    for (size_t i = 0; i < std::min(party.size(), heroes.size()); ++i)
        party[i]->sprite = Sprite::Load(Format("HeroesAvatar/avatar_hero_{0}", heroes[i]));
    heroLevel->text = isCombo ? "" : std::to_string(Saved().GetHeroDailyTrialLevel() + 1);
    if (levelGroup) levelGroup->SetActive(!isCombo);
    // Only the name may follow this return; anything else added below would be skipped on tabs
    // without one.
    if (!heroName) return;
    heroName->object().SetActive(!isCombo);
    heroName->text = HeroDescription::Instance().GetHeroName(hero);
}

void DailyTab::InitFigures() {
    if (figures.empty()) return;
    const std::vector<int> heroes = DailyTrialParameter::Instance().getListInputHeroesID(day);
    for (size_t i = 0; i < figures.size(); ++i) {
        // Figures beyond the day's heroes are hidden, so a day with fewer heroes leaves none
        // standing from before.
        figures[i]->object().SetActive(i < heroes.size());
        if (i >= heroes.size()) continue;
        figures[i]->figure.SetFigure(&Figure::Load("hero_" + std::to_string(heroes[i])));
        figures[i]->Ensure<Animator>().Play("Idle");
    }
}

void DailyTab::ShowItem(size_t slot, const RewardItem& item) {
    // Items that find no slot are dropped without a word. Each picture needs a quantity at the
    // same index.
    if (slot >= itemsAvatar.size()) return;
    GameTools::SetRewardSprite(item, *itemsAvatar[slot]);
    itemsAvatar[slot]->object().SetActive(true);
    itemsQuantity.at(slot)->text = std::to_string(item.value);
}

void DailyTab::InitItems() {
    // ShowItem only switches pictures on, so all are switched off first.
    for (const auto& avatar : itemsAvatar) avatar->object().SetActive(false);
    for (const auto& quantity : itemsQuantity) quantity->text.clear();
    const DailyTrialParameter& trials = DailyTrialParameter::Instance();
    size_t filled = 0;
    // Items with no amount take no slot: 0, 2, 0, 1 puts item 1 in the first slot and item 3 in
    // the second.
    const auto showItems = [&](const std::vector<int>& amounts) {
        for (int item = 0; item < 4; ++item)
            if (amounts.at(size_t(item)) > 0)
                ShowItem(filled++, RewardItem(RewardType::Item, item, amounts[size_t(item)], true));
    };
    if (displayInputItems) showItems(trials.getListInputItem(day));
    if (displayRewardItems) {
        filled = 0;
        const std::vector<int> rewards = trials.getListRewardValue(day);
        // The first four rewards are items, the fifth is gems, and the gems are shown first. From
        // 1, 0, 0, 2, 50 come 50 gems, then item 0, then item 3.
        if (rewards.at(4) > 0) ShowItem(filled++, RewardItem(RewardType::Gem, rewards[4], true));
        showItems(rewards);
    }
    // `filled` holds the count of the last group shown. A tab that shows neither group leaves its
    // holders alone.
    if (displayInputItems || displayRewardItems)
        for (size_t i = 0; i < listItemHolder.size(); ++i) listItemHolder[i]->SetActive(i < filled);
}

void DailyTab::InitSelectedImage() {
    constexpr Color kPast{0.73f, 0.69f, 0.71f, 1};
    const int today = Saved().GetCurrentDayIndex();
    if (selectedImage) selectedImage->SetActive(day == today);
    if (past) past->SetActive(day < today);
    if (past && heroAvatar) heroAvatar->color = day < today ? kPast : Color{};
}

void DailyTab::InitMissionStatus() {
    if (!notifyDone || !notifyNotDone) return;
    const int today = Saved().GetCurrentDayIndex();
    // Days to come are never done. A past day that was missed shows neither sign, because "not
    // done" is kept for today, when it can still be changed.
    const bool isDone = day <= today && Saved().IsDoneMaxTierMission(day);
    notifyDone->SetActive(isDone);
    notifyNotDone->SetActive(day == today && !isDone);
}

void DailyTabsGroupController::InitTabsData() {
    for (const auto& tab : listDailyTabs) tab->Init();
}

void TrialScreen::OnCreate() {
    GameplayPopupController::OnCreate();
    ApplicationEntry::dayBegan.Add(*this, &TrialScreen::BeginDay);
}

void TrialScreen::Init() {
    OpenWithScaleAnimation();
    transform().SetAsLastSibling();
    ShowDay();
}

void TrialScreen::BeginDay() {
    // A closed screen needs nothing, as Init calls ShowDay at the next opening.
    if (isOpen) ShowDay();
}

void DailyTrialPopupController::ShowDay() {
    dailyTabsGroupController->InitTabsData();
    const int last = ReadWriteDataDailyTrial::maxDay;
    // Shown only on the last day, and only once its highest mission is done.
    wasLast->SetActive(Saved().GetCurrentDayIndex() == last && Saved().IsDoneMaxTierMission(last));
    play->text = Format(GameTools::GetLocalization("PLAY_DAY"), Saved().GetCurrentDayIndex() + 1);
}

// --- today -------------------------------------------------------------------------------------------------------

void MissionController::InitState() {
    const int day = Saved().GetCurrentDayIndex();
    param = DailyTrialParameter::Instance().GetRewardParameter(day, missionTier);
    missionDescription->text = Numbered(missionNotifyID, param.wave_require);
    // One saved tier stands for all below it: with tier 2 done, missions 1 and 2 show as done and
    // 3 does not.
    if (Saved().GetDoneMissionTier(day) < missionTier)
        ViewMissionUnDone();
    else
        ViewMissionDone();
}

void MissionController::ViewMissionUnDone() {
    notifyDone->SetActive(false);
    notifyUnDone->SetActive(true);
    rewardGroup->SetActive(true);
    const auto rewards =
        DailyTrialParameter::Instance().GetRewards(Saved().GetCurrentDayIndex(), missionTier);
    // back() must not be called on an empty list.
    if (rewards.empty()) return;
    // There is room for one reward, so the last of the list stands for all.
    GameTools::SetRewardSprite(rewards.back(), *rewardAvatar);
    rewardQuantity->text = std::to_string(rewards.back().value);
}

void MissionController::ViewMissionDone() {
    // Both views set all three parts, since the same mission can change from one to the other
    // between openings.
    rewardGroup->SetActive(false);
    notifyUnDone->SetActive(false);
    notifyDone->SetActive(true);
}

void MissionGroupController::InitAllMissionsState() {
    for (const auto& mission : listMission) mission->InitState();
}

void LevelSelectPopupController::ShowDay() {
    currentDay = Saved().GetCurrentDayIndex();
    title->text = DailyTrialParameter::GetTitle(currentDay);
    // The day has to be set before Init, which reads everything by it.
    inputHero->day = currentDay;
    inputHero->Init();
    missionGroupController->InitAllMissionsState();
    // A tower's place in the list is the kind that is asked about.
    for (size_t kind = 0; kind < towers.size(); ++kind)
        towers[kind]->SetActive(DailyTrialParameter::Instance().IsTowerAllow(currentDay, int(kind)));
}

void DailyTrial::StartButtonController::OnClick() {
    ButtonController::OnClick();
    // Its place is not on the map. The curtain speaks of the next one there.
    MiddleDelivery::Instance().MapIDSelected = ReadWriteDataMap::Instance().NextMap();
    // Comes last, so that the chosen map is already in place when the battle button does its work.
    BattleButton::OnClick();
}

COMPONENT(DailyTab) {
    FIELDS(heroAvatar, heroName, heroLevel, levelGroup, selectedImage, itemsAvatar, itemsQuantity, day,
           notiID, dayTitle, notifyDone, notifyNotDone, displayInputItems, displayRewardItems, listItemHolder,
           figures, past, party);
}
COMPONENT(DailyTabsGroupController) { FIELDS(listDailyTabs); }
COMPONENT(DailyTrialPopupController, GameplayPopupController) {
    FIELDS(dailyTabsGroupController, play, wasLast);
}
COMPONENT(MissionController) {
    FIELDS(missionTier, rewardAvatar, rewardQuantity, missionDescription, missionNotifyID, rewardGroup,
           notifyDone, notifyUnDone);
}
COMPONENT(MissionGroupController) { FIELDS(listMission); }
// currentDay is not described, because ShowDay takes it from the save each time.
COMPONENT(LevelSelectPopupController, GameplayPopupController) {
    FIELDS(inputHero, missionGroupController, title, towers);
}
COMPONENT(DailyTrial::StartButtonController, BattleButton) {}

}  // namespace varnholt
