// The daily trial's waves: each waits for the player, and for the end of the one before.
#include "app/ScenePopups.h"
#include "battle/Fixture.h"
#include "save/Calendar.h"
#include "save/Currencies.h"

using namespace varnholt;

using Trial = BattleTest;

TEST_F(Trial, AWaveIsHeldOnceNobodyIsLeftAndItsChestIsPaidAtOnce) {
    Begin(0);  // the way leads through the campaign's tables
    ModeManager::Instance().gameMode = GameMode::DailyTrialMode;
    Begin(0);
    const int gems = ReadWriteDataPlayerCurrency::Instance().GetCurrentGem();
    const auto tier = [] { return ReadWriteDataDailyTrial::Instance().GetDoneMissionTier(0); };
    for (int wave = 1; wave <= 3; ++wave) {
        ASSERT_TRUE(CallWave()) << wave;
        if (auto& towers = ScenePopups::Of<NewTowerInformationPopup>(); towers.isOpen)
            towers.CloseWithScaleAnimation();  // the battle waits for it
        EXPECT_EQ(tier(), -1) << "called is not held";
        bool hasCome = false;
        for (float time = 0; time < 120 && !SceneObject::FindFirst<InMapStartWaveButton>(); time += 0.1f) {
            App::Frame(0.1f);
            if (Battle().IsNoEnemyLeft()) continue;
            hasCome = true;
            EXPECT_FALSE(SceneObject::FindFirst<InMapStartWaveButton>()) << "wave " << wave << " is there";
            SendEverybodyHome();
        }
        EXPECT_TRUE(hasCome);
    }
    EXPECT_EQ(tier(), 0);
    EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(), gems + 10)
        << "whoever leaves now has it";
}
