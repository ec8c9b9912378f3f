/*
 * Checks when the notification dots of the world map light up and go out again. The Badges tests
 * fill the progress stores and ask a badge component directly, without a map. The Village and Jar
 * tests open the map and look at the dots themselves, so there the notification manager has to
 * refresh before a change can be seen.
 */
#include "screens/Badges.h"

#include "app/Outside.h"
#include "data/Heroes.h"
#include "save/Calendar.h"
#include "save/Currencies.h"
#include "save/Fixture.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "save/Prices.h"
#include "screens/gift/GiftCodes.h"
#include "screens/Village.h"
#include "screens/WorldMap.h"
#include "services/Services.h"

using namespace varnholt;

namespace {

// A new player owns hero 2 and 20 gems. Here a hero's first level takes 1000 points of experience.
class Badges : public ProgressTest {
protected:
    Badges() {
        // Both tables are emptied and filled anew, so the prices below follow from the numbers
        // here and not from the game's own data.
        HeroParameter::Instance() = {};
        UnlockHeroParameter::Instance() = {};
        for (int id = 0; id < 3; ++id)
            for (int level = 0; level < 10; ++level) {
                Hero hero;
                hero.id = id;
                hero.level = level;
                hero.exp_per_level = 1000 * (level + 1);
                // Levels 0 and 1 bring a skill point, the later ones none, so the first level
                // gained gives something to learn.
                hero.skillPointBonus = level < 2;
                HeroParameter::Instance().SetHeroParameter(hero);
            }
    }
    ~Badges() override {
        HeroParameter::Instance() = heroes;
        UnlockHeroParameter::Instance() = unlock;
    }

    template <class Badge>
    static bool IsShown() {
        SceneObject& object = SceneObject::Create("badge");
        const bool shown = object.AddComponent<Badge>().ShouldShowNotify();
        object.Destroy();
        return shown;
    }

    // Members are initialized before the constructor's body runs, so these copies still hold the
    // tables as they were. The destructor puts them back for the tests that follow.
    const HeroParameter heroes = HeroParameter::Instance();
    const UnlockHeroParameter unlock = UnlockHeroParameter::Instance();
};

}  // namespace

TEST_F(Badges, ALevelCostsHalfAGemForEachMissingPoint) {
    auto& store = ReadWriteDataHero::Instance();
    int missing = 1000;
    // Halves are rounded to the even number: 9 missing points make 4.5 and cost 4, 7 make 3.5 and
    // cost 4, 5 make 2.5 and cost 2. Each round adds only the difference to the last one: 991
    // points, then 2, then 2.
    for (const auto& [left, gems] : {std::pair(9, 4), {7, 4}, {5, 2}}) {
        store.AddExp(2, missing - left);
        missing = left;
        EXPECT_EQ(HeroesLevelGemCalculator::GetGemAmountToLevelUp(2), gems) << left;
    }
    EXPECT_TRUE(HeroesLevelGemCalculator::IsEnoughGemToUpgrade(2));
    store.LevelUpTo(2, 9);
    EXPECT_FALSE(HeroesLevelGemCalculator::IsEnoughGemToUpgrade(2)) << "there is no higher level";
}

TEST_F(Badges, TheHeroCampCallsWhenAHeroCanLearnOrCome) {
    // The 40 points still missing cost 20 gems, just what a new player owns. So the level can be
    // paid for, and the badge must keep quiet all the same.
    ReadWriteDataHero::Instance().AddExp(2, 960);
    ASSERT_TRUE(HeroesLevelGemCalculator::IsEnoughGemToUpgrade(2));
    EXPECT_FALSE(IsShown<NotifyHeroCamp>()) << "nobody is called to spend gems on a level";
    ReadWriteDataHero::Instance().AddExp(2, 40);
    EXPECT_TRUE(IsShown<NotifyHeroCamp>()) << "a skill point";
    ReadWriteDataHero::Instance().IncreaseSkillLevel(2, 0);
    EXPECT_FALSE(IsShown<NotifyHeroCamp>());
    HeroUnlockParam forPlay;
    forPlay.isUnlockByPlay = 1;
    UnlockHeroParameter::Instance().SetHeroUnlockParamParameter(forPlay);
    EXPECT_TRUE(IsShown<NotifyHeroCamp>()) << "hero 0 comes with the first map";
}

TEST_F(Badges, UpgradesCallWhenTheFreeStarsSufficeForTheNextTier) {
    EXPECT_FALSE(IsShown<NotifyGlobalUpgrade>());
    ReadWriteDataMap::Instance().SaveStarEarned(0, 3);
    ReadWriteDataMap::Instance().SaveStarEarned(1, 2);
    EXPECT_EQ(UpgradeStarCalculator::GetCurrentStar(), 5);
    EXPECT_TRUE(IsShown<NotifyGlobalUpgrade>());
    // A first tier costs one star, so four of them leave 1 of the 5, which is too little for a
    // second tier.
    for (int tower = 0; tower < 4; ++tower) ReadWriteDataGlobalUpgrade::Instance().Save(tower, 0);
    EXPECT_EQ(UpgradeStarCalculator::GetCurrentStar(), 1);
    EXPECT_FALSE(IsShown<NotifyGlobalUpgrade>()) << "second tiers cost 2";
}

TEST_F(Badges, TheTrialCallsUntilItsHardestMissionIsDone) {
    auto& trial = ReadWriteDataDailyTrial::Instance();
    EXPECT_TRUE(IsShown<NotifyDailyTrial>());
    trial.SetDoneMissionTier(trial.GetCurrentDayIndex(), 2);
    EXPECT_FALSE(IsShown<NotifyDailyTrial>());
}

TEST_F(Village, WhoeverComesByAGiftCodeIsNotCalledForAnyMore) {
    ReadWriteDataHero::Instance().UnlockHero(1);
    Arrive(4);
    // The dot must be there first, or its absence after the code would prove nothing.
    EXPECT_TRUE(IsSeen("Own/Heroes/Dot")) << "Pip waits in the next chest";
    SceneObject::FindFirst<GiftCodeManager>()->SubmitGiftCode("HOPLA-HOP", "me");
    Wait(0.2f);
    EXPECT_FALSE(IsSeen("Own/Heroes/Dot"));
}

// On the map, where the services are.
class Jar : public Village {
protected:
    static bool Calls() {
        WorldMapNotificationManager::Instance().RefreshAllNotifyStatus();
        return IsSeen("Own/FreeGems/Dot");
    }
};

TEST_F(Jar, CallsWhileThereIsSomethingToTake) {
    Arrive(1);
    EXPECT_TRUE(Calls());
    PlatformSpecificServicesProvider::Services().Ad().ShowOfferVideo([](bool) {});  // beside the chests
    EXPECT_FALSE(Calls());
    // Nothing refreshes the dots by hand here, as Calls would. The clock moves on by 16 minutes,
    // and in the 21 seconds of play the manager has to notice it by itself.
    DateTime::SetNow(DateTime::Now() + TimeSpan::FromSeconds(16 * 60));
    Wait(21);
    EXPECT_TRUE(IsSeen("Own/FreeGems/Dot")) << "the player has only waited";
    ReadWriteDataFreeResources::Instance().SetCurrentWatchAdsPerDay(0);
    EXPECT_FALSE(Calls()) << "there is nobody to sign in with or to invite";
}

TEST_F(Jar, CallsForFavoursWhereThereAreOthers) {
    Arrive(1);
    // Nothing is handed this object; it works by being there, so it needs a name and must live to
    // the end of the test.
    const struct : Surroundings {
        bool Has(Outside) const override { return true; }
    } town;
    auto& free = ReadWriteDataFreeResources::Instance();
    // The sources are used up one after the other: videos, signing in, then invitations. The dot
    // goes out with the last of them.
    free.SetCurrentWatchAdsPerDay(0);
    EXPECT_TRUE(Calls());
    free.SetOneTimeRewardStatus(free.KEY_ONCE_LOGIN);
    EXPECT_TRUE(Calls());
    free.SetCurrentGemCollectedByInvite(100);
    EXPECT_FALSE(Calls());
}
