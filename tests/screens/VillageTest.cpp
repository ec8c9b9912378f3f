/*
 * Looks for texts that do not fit into the village's popups, once for each language in kLanguages.
 * The fixture sets the language and reloads the texts before it loads the map of a far advanced
 * player, so that the scene is built with them. A test then takes a popup from ScenePopups, fills
 * it with Init, walks through its pages or entries, lets frames pass and expects screens::Faults
 * to have nothing to report. Language and texts live in singletons that outlast a test, so the
 * destructor sets English again.
 */
#include "screens/Village.h"

#include "app/CommonData.h"
#include "app/Languages.h"
#include "data/Heroes.h"
#include "data/MapRules.h"
#include "save/FirstMeetings.h"
#include "save/Heroes.h"
#include "screens/camp/HeroCamp.h"
#include "screens/camp/HeroSkills.h"
#include "screens/camp/Pets.h"
#include "screens/cup/StartGame.h"
#include "screens/cup/TournamentPopup.h"
#include "screens/errands/Errands.h"
#include "screens/errands/EventQuestSystem.h"
#include "screens/gift/GiftCodes.h"
#include "screens/guide/GuideEnemies.h"
#include "screens/guide/GuideTips.h"
#include "screens/guide/GuideTowers.h"
#include "screens/ScreenRules.h"
#include "screens/trial/DailyTrials.h"
#include "screens/tutorial/TutorialPanels.h"
#include "screens/Upgrades.h"
#include "screens/UserProfilePopup.h"
#include "screens/WorldMap.h"
#include "services/ScriptedCloud.h"
#include "store/DailyReward.h"

using namespace varnholt;

namespace {

class VillageTexts : public Village, public testing::WithParamInterface<Language> {
protected:
    // The base class has already opened the main menu in the language that was set before. Arrive
    // comes last because it loads the map anew, now with the reloaded texts.
    VillageTexts() {
        Config::Instance().SetLanguageID(GetParam().key);
        CommonData::Instance().multiLanguaguageDataReader->ReloadParameters();
        Arrive(18);
    }
    ~VillageTexts() override {
        Config::Instance().SetLanguageID(Config::LANGUAGE_KEY_ENGLISH);
        CommonData::Instance().multiLanguaguageDataReader->ReloadParameters();
    }
    template <class Popup>
    static std::string FaultsOf(float wait = 0) {
        // Wait(0) would run no frame at all, so the default of 0 still becomes one frame of 0.05
        // seconds between the change and the look at it.
        Wait(std::max(wait, 0.05f));
        return screens::Faults(ScenePopups::Of<Popup>().object());
    }
};

INSTANTIATE_TEST_SUITE_P(InEveryLanguage, VillageTexts, testing::ValuesIn(kLanguages));

}  // namespace

TEST_P(VillageTexts, FitIntoTheHeroCamp) {
    // The loop below goes by the list of HeroParameter and not by these three, so a hero is shown
    // whether he is unlocked or not.
    for (const int hero : {0, 1, 5}) ReadWriteDataHero::Instance().UnlockHero(hero);
    ReadWriteDataHero::Instance().LevelUpTo(5, 9);
    auto& camp = ScenePopups::Of<HeroCampPopupController>();
    camp.Init();
    for (const int hero : HeroParameter::Instance().GetListHeroID()) {
        camp.ChooseDefaultHero(hero);
        Wait(0.6f);
        for (int skill = 0; skill < 4; ++skill) {
            camp.heroSkillGroupController->SelectSkill(skill);
            EXPECT_EQ(FaultsOf<HeroCampPopupController>(), "") << hero << " " << skill;
        }
        // This popup lies over the camp and is judged by its own object. It has to be closed
        // before the next hero is chosen, or it would still be open over his page.
        camp.ultimateUpgradePopupController->Init();
        Wait(0.6f);
        EXPECT_EQ(screens::Faults(camp.ultimateUpgradePopupController->object()), "") << hero;
        camp.ultimateUpgradePopupController->Close();
    }
}

TEST_P(VillageTexts, FitIntoTheBook) {
    auto& book = ScenePopups::Of<GuidePopupController>();
    for (int enemy = 0; enemy < UnlockedEnemies::Instance().NumberOfEnemies; ++enemy)
        UnlockedEnemies::UnlockEnemy(enemy);
    book.Init();
    Wait(1);
    auto& towers = *book.GetComponentInChildren<GuideTowerController>();
    for (const auto& row : towers.listSelectTower)
        for (const auto& tower : row) {
            towers.Select(*tower);
            EXPECT_EQ(FaultsOf<GuidePopupController>(), "") << tower->towerID << " " << tower->towerLevel;
        }
    book.OpenGuideEnemy(0);
    Wait(0.5f);
    auto& moods = *book.GetComponentInChildren<GuideEnemyController>();
    for (const auto& mood : moods.listSelectEnemy) {
        moods.Select(*mood);
        EXPECT_EQ(FaultsOf<GuidePopupController>(), "") << mood->enemyID;
    }
    book.OpenGuideTip(0);
    Wait(0.5f);
    auto& tips = *book.GetComponentInChildren<GuideTipsController>();
    for (const auto& tip : tips.listSelectTips) {
        tips.Select(*tip);
        EXPECT_EQ(FaultsOf<GuidePopupController>(), "") << tip->tipID;
    }
}

TEST_P(VillageTexts, FitIntoTheStarUpgrades) {
    auto& upgrades = ScenePopups::Of<UpgradePopupController>();
    upgrades.Init();
    Wait(1);
    for (const auto& tower : upgrades.upgradeGroupControllers)
        for (const auto& step : tower->listTierUpgrade) {
            upgrades.Select(step);
            EXPECT_EQ(FaultsOf<UpgradePopupController>(), "") << step->towerID << " " << step->tierID;
        }
}

TEST_P(VillageTexts, FitIntoWhatADayBrings) {
    auto& trials = ScenePopups::Of<DailyTrialPopupController>();
    auto& today = ScenePopups::Of<LevelSelectPopupController>();
    // The counter only names the day in a failure; IncreaseDay moves the saved day on. The trials
    // popup stays open over the whole loop and is filled again by Init, while the level selection
    // closes each time.
    for (int day = 0; day <= ReadWriteDataDailyTrial::maxDay; ++day) {
        trials.Init();
        EXPECT_EQ(FaultsOf<DailyTrialPopupController>(1), "") << day;
        today.Init();
        EXPECT_EQ(FaultsOf<LevelSelectPopupController>(1), "") << day;
        today.CloseWithScaleAnimation();
        ReadWriteDataDailyTrial::Instance().IncreaseDay();
    }
    trials.CloseWithScaleAnimation();

    auto& errands = ScenePopups::Of<EventQuestPopup>();
    for (const EventConfigData& row : CommonData::Instance().eventConfig.dataArray) {
        // A row of 3 days ends 3 * 86400 = 259200 seconds from now. The lists below are replaced
        // and not added to, so the popup gets this one row, both as an unclaimed reward and as a
        // running event.
        const DateTime end = GameTools::GetNow() + TimeSpan{TimeSpan::kSecond * 86400 * row.durationinday};
        EventQuestSystem::Instance().unclaimedRewardList = {row};
        EventQuestSystem::Instance().runningEventList = {{.configData = row, .endTime = end}};
        errands.Init();
        const std::string faults = FaultsOf<EventQuestPopup>(row.eventid == 1 ? 1 : 0.1f);
        // One finding is allowed: a report that ends with the empty Time of an errand's copy.
        EXPECT_TRUE(faults.empty() || faults.ends_with("/errand(Clone)/Time is empty\n")) << faults;
    }
    errands.CloseWithScaleAnimation();
    ScenePopups::Of<GiftCodePopupController>().Init();
    ScenePopups::Of<GiftCodePopupController>().inputField->label->text = "A LONG CODE, 24 LETTERS!";
    EXPECT_EQ(FaultsOf<GiftCodePopupController>(1), "");
    Back();
    ScenePopups::Of<WorldMap::SettingPopupController>().Init();
    EXPECT_EQ(FaultsOf<WorldMap::SettingPopupController>(1), "");
    Back();

    // The constructor of Visit has marked today's present as received. Without the reset there
    // would be none to take at breakfast.
    ReadWriteDataDailyReward::Instance().ResetData();
    TapOn(Find("Hub/Own/Breakfast"));
    const auto check = [](const char* panel) {
        Wait(1);
        EXPECT_EQ(screens::Faults(Find(panel)), "");
    };
    check("Panels/Today");
    auto& popup = *SceneObject::FindFirst<DailyRewardPopupController>();
    popup.bonusReceivedController->Init(CommonData::Instance().dailyRewardConfig.dataArray.at(0));
    check("Panels/Bonus");
    popup.RefreshRewardItemGroup();
    check("Panels/Days");
}

TEST_P(VillageTexts, FitIntoTheProfile) {
    auto& profile = ScenePopups::Of<UserProfilePopupController>();
    profile.Init();
    EXPECT_EQ(FaultsOf<UserProfilePopupController>(1), "");
    // Takes any dialog with Init, object and CloseWithScaleAnimation. What follows the dialog goes
    // on to Init: nothing for the first two, the kind of cloud action for the confirmation, which
    // is looked at once for Backup and once for Restore.
    const auto check = [&](const char* name, auto& dialog, auto... with) {
        dialog.Init(with...);
        Wait(1);
        EXPECT_EQ(screens::Faults(dialog.object()), "") << name;
        dialog.CloseWithScaleAnimation();
        Wait(0.3f);
    };
    check("regions", *profile.GetComponentInChildren<ChangeRegionPopupController>(true));
    check("price", *profile.GetComponentInChildren<ConfirmRenamePopupController>(true));
    for (const auto action : {CloudDataInteraction::Backup, CloudDataInteraction::Restore})
        check("cloud", *profile.confirmPopup, action);
}

TEST_P(VillageTexts, FitIntoTheLineUpOfEachCupAndNameTheTowersThatStayAtHome) {
    auto& cup = ScenePopups::Of<TournamentPopupController>();
    auto& rules = MapRuleParameter::Instance();
    cup.Init();
    // The rules may arrive some frames after Init. Nothing below makes sense without them, so the
    // test stops here if they do not come.
    ASSERT_TRUE(Await([&] { return rules.IsMapRuleRead && cup.IsReady(); }));
    for (int season = 0; season < 6; ++season) {
        rules.SetCurrentSeasonID(season);
        cup.entry->lineUp->Init();
        Wait(0.6f);
        EXPECT_EQ(screens::Faults(cup.entry->lineUp->object()), "") << season;
        const std::string& text = cup.entry->lineUp->cupDescription->text;
        // Both sides must agree. For a tower that may not be used the name is found, so the left
        // side is false like IsTowerAllowed_Tournament; if the text left it out, true would meet
        // false and the test would fail.
        for (int tower = 0; tower < 5; ++tower)
            EXPECT_EQ(text.find(TowerDescription::Instance().GetTowerName(tower)) == text.npos,
                      rules.IsTowerAllowed_Tournament(rules.GetCurrentSeasonID(), tower));
    }
}

TEST_P(VillageTexts, FitIntoTheBubblesOfTheLessons) {
    const auto check = [](const SceneObject& popup, std::string_view panel, const char* text) {
        SceneObject& lesson = *popup.FindChild(panel);
        // Visit has skipped all tutorials, so the lesson is switched on by hand. It is switched
        // off again at the end, so the next text starts from a hidden panel, even where two texts
        // share one.
        lesson.SetActive(true);
        SceneObject& speaker = *lesson.FindChild("Speaker");
        Wait(0.5f);
        speaker.GetComponent<TutorialDescriptionSetter>()->Say(text);
        Wait(0.05f);
        EXPECT_EQ(screens::Faults(speaker), "") << text;
        lesson.SetActive(false);
    };
    auto& camp = ScenePopups::Of<HeroCampPopupController>();
    camp.Init();
    check(camp.object(), "Lessons/NextLevel/Panel", "TutorialUpgradeHero_0");
    check(camp.object(), "Lessons/SkillPoint/Panel", "TutorialUseSkillPoint_0");
    auto& upgrades = ScenePopups::Of<UpgradePopupController>();
    upgrades.Init();
    for (const char* text : {"TutorialInUpgrades_0", "TutorialInUpgrades_1"})
        check(upgrades.object(), "Lesson/Panel", text);
}
