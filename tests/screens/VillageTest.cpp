#include "screens/Village.h"

#include "app/CommonData.h"
#include "app/Languages.h"
#include "data/Heroes.h"
#include "save/FirstMeetings.h"
#include "save/Heroes.h"
#include "screens/camp/HeroCamp.h"
#include "screens/camp/HeroSkills.h"
#include "screens/camp/Pets.h"
#include "screens/guide/GuideEnemies.h"
#include "screens/guide/GuideTips.h"
#include "screens/guide/GuideTowers.h"
#include "screens/ScreenRules.h"
#include "screens/tutorial/TutorialPanels.h"
#include "screens/Upgrades.h"

using namespace varnholt;

namespace {

class VillageTexts : public Village, public testing::WithParamInterface<Language> {
protected:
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
        Wait(std::max(wait, 0.05f));
        return screens::Faults(ScenePopups::Of<Popup>().object());
    }
};

INSTANTIATE_TEST_SUITE_P(InEveryLanguage, VillageTexts, testing::ValuesIn(kLanguages));

}  // namespace

TEST_P(VillageTexts, FitIntoTheHeroCamp) {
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

TEST_P(VillageTexts, FitIntoTheBubblesOfTheLessons) {
    const auto check = [](const SceneObject& popup, std::string_view panel, const char* text) {
        SceneObject& lesson = *popup.FindChild(panel);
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
