/*
 * Carries the test overrides between the key-value store, the game's TestConfig and the fields of
 * the panel, and runs shortcuts that rewrite saved data. Opening reads the store into TestConfig
 * and shows that in the fields; closing goes the other way, so TestConfig stands between the two.
 * A day's passing is imitated by moving saved times back, as the clock itself stays as it is.
 * Actions on errands save their changes first and then start the errand system anew. The battle
 * buttons near the end act on the running battle.
 */
#include "devtools/DeveloperPanel.h"

#include "app/CommonData.h"
#include "app/EventQuests.h"
#include "app/GameApplication.h"
#include "app/GameTools.h"
#include "app/StaticMethod.h"
#include "app/TestConfig.h"
#include "app/Tournament.h"
#include "battle/GameData.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "battle/GameSpeedController.h"
#include "data/Heroes.h"
#include "devtools/Talk.h"
#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "runtime/device/Device.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/Calendar.h"
#include "save/Currencies.h"
#include "save/Flags.h"
#include "save/Heroes.h"
#include "screens/errands/EventQuestSystem.h"
#include "services/Services.h"

namespace varnholt {

void DeveloperOnly::OnPlaced() {
    if (!Device::IsDevelopmentBuild()) SetActive(false);
}
void DeveloperOnly::OnStart() { TestConfigMono::LoadPlayerprefs(); }

// Keeps the flag and its mark in step; writing isOn directly would leave the mark showing the old
// state.
void DeveloperToggle::Set(bool on) {
    isOn = on;
    mark->SetActive(on);
}

// --- overrides ----------------------------------------------------------------------------------------------------

static constexpr std::string_view KeyGemNumber = "TESTgemNumber", KeyStarsNumber = "TESTstarsNumber",
                                  KeyUnlockAllMap = "TESTunlockAllMap",
                                  KeyUnlockAllTheme = "TESTunlockAllTheme", keyUseCustomCSV = "TESTcustomCSV",
                                  keyDefaultTourMap = "TESTtourDefaultMap";

// The switches are stored as whole numbers, and exactly 1 counts as on. Whatever TestConfig held
// is overwritten, so values not yet saved are lost here.
void TestConfigMono::LoadPlayerprefs() {
    TestConfig& config = TestConfig::Instance();
    config.gemNumber = KeyValueStore::GetInt(KeyGemNumber);
    config.starsNumber = KeyValueStore::GetInt(KeyStarsNumber);
    config.unlockAllMaps = KeyValueStore::GetInt(KeyUnlockAllMap) == 1;
    config.unlockAllThemes = KeyValueStore::GetInt(KeyUnlockAllTheme) == 1;
    config.useCustomCSV = KeyValueStore::GetInt(keyUseCustomCSV) == 1;
    config.tourDefaultMapId = KeyValueStore::GetInt(keyDefaultTourMap);
}

// Writes the same six keys that LoadPlayerprefs reads. A further override needs its line in both,
// and in SynUiFromValue and LoadValueFromUI as well.
void TestConfigMono::SaveToPlayerprefs() {
    const TestConfig& config = TestConfig::Instance();
    KeyValueStore::SetInt(KeyGemNumber, config.gemNumber);
    KeyValueStore::SetInt(KeyStarsNumber, config.starsNumber);
    KeyValueStore::SetInt(KeyUnlockAllMap, config.unlockAllMaps);
    KeyValueStore::SetInt(KeyUnlockAllTheme, config.unlockAllThemes);
    KeyValueStore::SetInt(keyUseCustomCSV, config.useCustomCSV);
    KeyValueStore::SetInt(keyDefaultTourMap, config.tourDefaultMapId);
}

void TestConfigMono::SynUiFromValue() {
    const TestConfig& config = TestConfig::Instance();
    inputFieldGem->text = std::to_string(config.gemNumber);
    inputFieldStar->text = std::to_string(config.starsNumber);
    inputTourMap->text = std::to_string(config.tourDefaultMapId);
    toggleUnlockAllMap->Set(config.unlockAllMaps);
    toggleUnlockAllTheme->Set(config.unlockAllThemes);
    toggleUseCustomCSV->Set(config.useCustomCSV);
}

// All numbers are read before any value changes.
void TestConfigMono::LoadValueFromUI() {
    // Parse throws unless the whole text is a number: an empty field, "12a" or " 5" ends the
    // action here, with TestConfig still as it was.
    const int gems = WholeNumber(*inputFieldGem), stars = WholeNumber(*inputFieldStar),
              map = WholeNumber(*inputTourMap);
    TestConfig& config = TestConfig::Instance();
    config.gemNumber = gems;
    config.starsNumber = stars;
    config.tourDefaultMapId = map;
    config.unlockAllMaps = toggleUnlockAllMap->isOn;
    config.unlockAllThemes = toggleUnlockAllTheme->isOn;
    config.useCustomCSV = toggleUseCustomCSV->isOn;
    // These three go straight to GameTools; SaveToPlayerprefs doesn't store them, and
    // SynUiFromValue doesn't set their toggles.
    GameTools::isTestingSeasonReward = toggleTestSeasonReward->isOn;
    GameTools::isTestingFriendReward = toggleTestFriendReward->isOn;
    GameTools::isTestingFriendRewardNoFakeUser = toggleTestFriendRewardNoFakeUser->isOn;
}

// The store is read before the fields are filled, because SynUiFromValue shows what TestConfig
// holds.
void TestConfigMono::Open() {
    GeneralPopupController::Open();
    LoadPlayerprefs();
    SynUiFromValue();
}

// If a number can't be read, the exception leaves before anything is saved and before the base
// class closes the popup.
void TestConfigMono::Close() {
    LoadValueFromUI();
    SaveToPlayerprefs();
    // This runs at every closing, not just when the number was changed: with 100 left in the
    // field, two closings pass 100 to ChangeGem twice.
    if (const int gems = TestConfig::Instance().gemNumber; gems > 0)
        ReadWriteDataPlayerCurrency::Instance().ChangeGem(gems, true);
    GeneralPopupController::Close();
}

static constexpr double kDay = 24 * 3600;  // seconds

// --- actions --------------------------------------------------------------------------------------------------------

void TestConfigMono::ClearFreeResoucesData() {
    ReadWriteDataFreeResources::Instance().ResetFreeResourcesDailyData();
    Tell("free gems can be had again");
}
void TestConfigMono::SkipAllTutorial() {
    ReadWriteDataTutorial::Instance().SkipAllTutorials();
    Tell("there are no lessons any more");
}
// TryIncreaseDay gives no answer that is used here, so the day before and after is compared; an
// unchanged day means that today's present is still to be taken.
void TestConfigMono::NextDayDailyReward() {
    auto& presents = ReadWriteDataDailyReward::Instance();
    const int before = presents.GetCurrentDay();
    presents.TryIncreaseDay();
    Tell(presents.GetCurrentDay() == before ? "first take today's present" : "the next present is ready");
}

// As if the errands had been chosen yesterday.
static void BeginErrandsAnew() {
    // The day is taken off the time and not off the day's number, so that on 1 January the last
    // day of the old year comes out.
    GameTools::SetDayOfYearUpdateEvent(
        GameTools::DayWithYear(GameTools::GetNow() + TimeSpan::FromSeconds(-kDay)));
    // Comes after the date, and after whatever the caller has saved, so that the system starts
    // from the changed data.
    EventQuestSystem::Instance().Init();
}

// Moves each saved time back by 24 hours: a subscription checked today at ten then reads as
// checked yesterday at ten.
void TestConfigMono::OnGotoTomorrowBtnClicked() {
    const TimeSpan aDayBack = TimeSpan::FromSeconds(-kDay);
    for (const int booster : {0, 1, 2})
        GameTools::SetLastTimeCheckInSubscription(
            booster, GameTools::GetLastTimeCheckInSubscription(booster) + aDayBack);
    // Each running errand keeps its end under its own key, "ev_end_7" for number 7. One that had 5
    // hours left is now 19 hours past its end.
    for (const int quest : GameTools::GetListRunningEvent()) {
        const std::string end = "ev_end_" + std::to_string(quest);
        GameTools::WriteTimeStamp(end, GameTools::ReadTimeStamp(end) + aDayBack);
    }
    BeginErrandsAnew();
    NextDayDailyReward();
    Tell("you are on tomorrow");
}

void TestConfigMono::OnCompleteAllEventBtnClicked() {
    std::vector<EventConfigData> done;
    // Both lists are read in full before either is written. With 3 unclaimed and 5 and 8 running,
    // the unclaimed list becomes 3, 5, 8 and the running one is emptied.
    for (const auto& ids : {GameTools::GetListUnclaimedReward(), GameTools::GetListRunningEvent()})
        for (const int id : ids) done.push_back(*CommonData::Instance().eventIdToEventData.at(id));
    GameTools::SaveListRunningEvent({});
    GameTools::SaveListUnclaimedReward(done);
    BeginErrandsAnew();
    Tell(">>>> complete all events");
}

void TestConfigMono::OnAlmostCompleteEventBtnclicked() {
    std::vector<RunningEventData> running;
    for (const int id : GameTools::GetListRunningEvent()) {
        RunningEventData& quest = running.emplace_back();
        quest.configData = *CommonData::Instance().eventIdToEventData.at(id);
        GameTools::GetRunningEventProgress(quest);
        // Set after GetRunningEventProgress, so that it replaces any progress filled in there: a
        // target of 10 leaves 9, one step short.
        quest.curProgress = quest.configData.targetquantity - 1;
    }
    GameTools::SaveListRunningEvent(running);
    BeginErrandsAnew();
    Tell(">>>>>> almost complete all events");
}

void TestConfigMono::PushNotify() {
    // A delay that is no whole number throws before the notification is handed over, and both
    // fields keep their text.
    Services().GameNotification().PushNotify(inputContent->text, WholeNumber(*inputDelaySecond));
    StaticMethod::ClearInputField(*inputContent);
    StaticMethod::ClearInputField(*inputDelaySecond);
}

// Each refusal has its own message and leaves the typed number in its field; the field is cleared
// after a successful unlock. Emptiness is asked first because WholeNumber would throw on it.
void TestConfigMono::UnlockHero() {
    if (inputHeroID->text.empty()) return Tell("Input field is empty!");
    const int hero = WholeNumber(*inputHeroID);
    ReadWriteDataHero& heroes = ReadWriteDataHero::Instance();
    if (heroes.IsHeroOwned(hero)) return Tell("Hero da duoc unlock!");
    if (!HeroParameter::Instance().CheckParameter(hero, 0))
        return Tell("there is no hero " + std::to_string(hero));
    heroes.UnlockHero(hero);
    StaticMethod::ClearInputField(*inputHeroID);
    Tell("Test unlock hero ID = " + std::to_string(hero));
}

void TestConfigMono::OpenWorkshop() { GameApplication::Instance().LoadScene("Workshop"); }

// --- in battle ---------------------------------------------------------------------------------------------

void GetMoreHealth::OnClick() {
    GameplayManager::Instance().gameLogicController->IncreaseHealth(healthAmount);
}
void GetMoreMoney::OnClick() { GameData::Instance().IncreaseMoney(goldAmount); }

// Looked up anew at each use, so no reference outlives a scene. The result is used unchecked: the
// scene must hold a GameSpeedController.
static GameSpeedController& Speed() { return *SceneObject::FindFirst<GameSpeedController>(); }
void GetMoreSpeed::OnFrame() { speedText->text = "X " + Format("{0}", Speed().GameSpeed()); }
// Adds to the speed of the moment, so a click at 1 asks for 3. The label follows by itself, as
// OnFrame rewrites it each frame.
void GetMoreSpeed::OnClick() { Speed().SetSpeed(Speed().GameSpeed() + 2); }

// Beyond the last wave the battle couldn't be won any more.
void SetCustomWaveTest::OnSetWaveBtnClicked() {
    // With 20 waves in all, a typed 35 becomes 20 and a typed 12 stays 12.
    const int wave = std::min(WholeNumber(*waveInput), GameData::Instance().TotalWave);
    GameplayManager::Instance().SetCustomWaveForTest(wave);
    Tell("___Next wave will be wave " + std::to_string(wave));
}

COMPONENT(DeveloperOnly) {}
// Flip is listed because it needs no argument; Set does.
COMPONENT(DeveloperToggle) {
    FIELDS(mark);
    CALLS(Flip);
}
COMPONENT(TestConfigMono) {
    FIELDS(inputFieldGem, inputFieldStar, inputTourMap, toggleUnlockAllMap, toggleUnlockAllTheme,
           toggleUseCustomCSV, toggleTestSeasonReward, toggleTestFriendReward,
           toggleTestFriendRewardNoFakeUser, inputContent, inputDelaySecond, inputHeroID);
    CALLS(Open, Close, ClearFreeResoucesData, SkipAllTutorial, NextDayDailyReward, OnGotoTomorrowBtnClicked,
          OnCompleteAllEventBtnClicked, OnAlmostCompleteEventBtnclicked, PushNotify, UnlockHero,
          OpenWorkshop);
}
COMPONENT(GetMoreHealth) {
    FIELDS(healthAmount);
    CALLS(OnClick);
}
COMPONENT(GetMoreMoney) {
    FIELDS(goldAmount);
    CALLS(OnClick);
}
COMPONENT(GetMoreSpeed) {
    FIELDS(speedText);
    CALLS(OnClick);
}
COMPONENT(SetCustomWaveTest) {
    FIELDS(waveInput);
    CALLS(OnSetWaveBtnClicked);
}

}  // namespace varnholt
