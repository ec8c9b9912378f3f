// The daily trial's waves: each waits for the player, and for the end of the one before.
#include "app/Localization.h"
#include "app/ScenePopups.h"
#include "battle/Fixture.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "data/MapRules.h"
#include "modes/TrialResult.h"
#include "save/Calendar.h"
#include "save/Currencies.h"

using namespace varnholt;

namespace {

class Trial : public BattleTest {
protected:
    // Hides the fixture's own Begin. The mode is set between two beginnings, so that the second
    // one starts the battle with the trial already chosen.
    static void Begin() {
        BattleTest::Begin(0);  // the way leads through the campaign's tables
        ModeManager::Instance().gameMode = GameMode::DailyTrialMode;
        BattleTest::Begin(0);
    }
    // Takes exactly the health that is left, so the battle is lost whatever it began with, and
    // gives the result time to appear.
    static const DailyTrialResultPopupController& Lose() {
        WaitForAFilm();  // which doesn't help here
        GameplayManager::Instance().gameLogicController->DecreaseHealth(Battle().CurrentHealth);
        Pass(4);
        return ScenePopups::Of<DailyTrialResultPopupController>();
    }
};

}  // namespace

TEST_F(Trial, AWaveIsHeldOnceNobodyIsLeftAndItsChestIsPaidAtOnce) {
    Begin();
    const int gems = ReadWriteDataPlayerCurrency::Instance().GetCurrentGem();
    const auto tier = [] { return ReadWriteDataDailyTrial::Instance().GetDoneMissionTier(0); };
    for (int wave = 1; wave <= 3; ++wave) {
        const int gold = Battle().Money;
        // A whole minute without a call must bring no wave.
        Pass(60, 0.1f);
        ASSERT_TRUE(CallWave()) << wave;
        EXPECT_EQ(Battle().CurrentWave, wave) << "none comes by itself";
        // Waves are counted from 1 here and from 0 in the rules, so the bonus for calling wave 1
        // is that of 0.
        EXPECT_EQ(Battle().Money - gold, MapRuleParameter::Instance().GetGoldBonusForCallEnemy(wave - 1));
        auto& towers = ScenePopups::Of<NewTowerInformationPopup>();
        EXPECT_EQ(towers.isOpen, wave == 2) << "what may be built from now on";
        if (towers.isOpen) towers.CloseWithScaleAnimation();  // the battle waits for it
        EXPECT_EQ(tier(), -1) << "called is not held";
        bool hasCome = false;
        // The start button's return is the sign that a wave is over; 120 s keep a wave that never
        // ends from hanging the test. Before the first enemy the field is empty as well, so
        // hasCome makes sure that somebody was there.
        for (float time = 0; time < 120 && !SceneObject::FindFirst<InMapStartWaveButton>(); time += 0.1f) {
            App::Frame(0.1f);
            if (Battle().IsNoEnemyLeft()) continue;
            hasCome = true;
            EXPECT_FALSE(SceneObject::FindFirst<InMapStartWaveButton>()) << "wave " << wave << " is there";
            SendEverybodyHome();
        }
        EXPECT_TRUE(hasCome);
    }
    // The tier stays at -1 through all three calls and becomes 0 only once the third wave is
    // beaten, together with the 10 gems.
    EXPECT_EQ(tier(), 0);
    EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(), gems + 10)
        << "whoever leaves now has it";
}

TEST_F(Trial, ItsEndShowsWhatIsNew) {
    // The same result twice: the first time the chest pays, the second time it has already been
    // emptied.
    for (const char* chest : {"OpenReward", "OpenNoReward"}) {
        Begin();
        EXPECT_EQ(TrialMissions::wavesPassed, 0);
        // The wave in which the battle is lost doesn't count, so 5 shows as 4.
        Battle().CurrentWave = 5;
        const DailyTrialResultPopupController& result = Lose();
        EXPECT_EQ(result.wavePassedAmount->text, "4");
        const auto& chests = result.rewardGroupController->listRewardController;
        EXPECT_EQ(chests[0]->animator->State(), chest);
        EXPECT_EQ(chests[1]->animator->State(), "Rest");
    }
}

TEST_F(Trial, ItSaysThatItsChestsAreTakenOnlyOnceTheyWere) {
    // Both rounds reach the highest tier, but only the second may say that the chests were taken.
    for (const bool wasBefore : {false, true}) {
        Begin();
        Battle().CurrentWave = 10;
        EXPECT_EQ(Lose().message->text == GameTools::GetLocalization("TRIAL_TAKEN"), wasBefore);
        EXPECT_TRUE(ReadWriteDataDailyTrial::Instance().IsDoneMaxTierMission(0));
    }
}

TEST_F(Trial, ItsBarCanAlsoGrowInOneStep) {
    Begin();
    Battle().CurrentWave = 5;
    RewardGroupController& missions = *Lose().rewardGroupController;
    const float width = missions.rankBar->Size().x;
    missions.UpdateRankBar_Defeat();
    Pass(1);
    // Half of the bar after one second, give or take a twentieth of the whole; after 2.1 s it must
    // have stopped at exactly its old width.
    EXPECT_NEAR(missions.rankBar->Size().x, width / 2, width / 20);
    Pass(1.1f);
    EXPECT_EQ(missions.rankBar->Size().x, width);
}

TEST_F(Trial, WhoWasLentAsksOnceADay) {
    ReadWriteDataPlayerCurrency::Instance().Save(1000);
    for (int day = 0; day < 2; ++day) ReadWriteDataDailyTrial::Instance().IncreaseDay();
    // The first defeat of the day shows the offer. Going on from its result and losing again must
    // not.
    for (const bool asks : {true, false}) {
        Begin();
        const DailyTrialResultPopupController& result = Lose();
        EXPECT_EQ(result.watchOffer->object().IsActive(), asks);
        hand::Tap(Vector2(Ref(result.object().FindChild("Content/Ways/GoOn"))->Position()));
        Pass(0.5f);
    }
}
