#include <gmock/gmock.h>

#include "battle/EndlessMode.h"
#include "battle/Fixture.h"
#include "battle/GameplayManager.h"
#include "data/MapRules.h"
#include "enemies/SpawnEnemy.h"

using namespace varnholt;

namespace {

class SpawnerTest : public BattleTest {
protected:
    static InMapStartWaveButtonsManager& Buttons() { return InMapStartWaveButtonsManager::Instance(); }
    static bool CanCall() { return SceneObject::FindFirst<InMapStartWaveButton>(); }
    static void WaitForButtons() {
        for (int i = 0; i < 1000 && !CanCall(); ++i) Pass(0.1f, 0.05f);
    }
};

}  // namespace

TEST_F(SpawnerTest, AnEarlyCallPaysForEachSecond) {
    Begin(0);
    const int money = Battle().Money;
    Pass(5);
    CallWave();
    EXPECT_EQ(Battle().Money, money) << "the first wave can wait";
    WaitForButtons();
    const float left = Buttons().SecondsLeft();
    EXPECT_NEAR(left, 18, 0.2f);
    Pass(6.5f);
    CallWave();
    EXPECT_NEAR(Battle().Money, float(money) + left - 6.5f, 1.01f);
    EXPECT_EQ(TextOf("Waves"), "2/7");
}

TEST_F(SpawnerTest, NobodyComesAfterTheEnd) {
    Begin(0);
    CallWave();
    WaitForButtons();
    Battle().IsGameOver = true;
    Pass(20, 0.1f);
    EXPECT_EQ(Battle().CurrentWave, 1);
}

TEST_F(SpawnerTest, TheNextWaveComesByItself) {
    Begin(0);
    CallWave();
    WaitForButtons();
    const int money = Battle().Money;
    Clock::SetScale(2);
    Pass(8.8f);
    EXPECT_EQ(Battle().CurrentWave, 1);
    Pass(0.4f);
    EXPECT_EQ(Battle().CurrentWave, 2) << "after 18 seconds at double speed";
    EXPECT_EQ(Battle().Money, money);
}

TEST_F(SpawnerTest, OneTapOnlyShowsWhoComes) {
    Begin(3);  // two gates
    const std::vector<InMapStartWaveButton*> buttons =
        SceneObject::FindByName("Canvas")->GetComponentsInChildren<InMapStartWaveButton>(true);
    ASSERT_EQ(buttons.size(), 2u);
    buttons[1]->Show(false);
    for (InMapStartWaveButton* button : buttons) {
        hand::Tap(Vector2(button->transform().Position()));
        App::Frame(0.02f);
    }
    EXPECT_EQ(buttons[0]->buttonStatus, ButtonStatus::Available) << "the second one was armed instead";
    EXPECT_EQ(buttons[1]->buttonStatus, ButtonStatus::Confirm);
    EXPECT_TRUE(PopupFlags::IsAnyPopupOpen);
    hand::Tap(Vector2{3, -3});
    App::Frame(0.02f);
    EXPECT_EQ(buttons[1]->buttonStatus, ButtonStatus::Available);
    EXPECT_FALSE(PopupFlags::IsAnyPopupOpen);
    EXPECT_EQ(Battle().CurrentWave, 0);
}

// The last wave of the sixth map: others first, then Old Grudge.
TEST_F(SpawnerTest, ABossWaitsUntilHeIsAlone) {
    Begin(5);
    GameplayManager::Instance().SetCustomWaveForTest(Battle().TotalWave);
    CallWave();
    const auto isBossThere = [] {
        for (const EnemyModel* enemy : Battle().ListActiveEnemy)
            if (enemy->OriginalParameter.isBoss) return true;
        return false;
    };
    Pass(25, 0.05f);
    EXPECT_FALSE(isBossThere());
    SendEverybodyHome();
    Pass(2, 0.05f);
    EXPECT_TRUE(isBossThere());
    EXPECT_FALSE(Battle().IsVictory) << "for a moment nobody was on the field";
    EXPECT_EQ(SceneObject::FindByTag("AnimBossInMap"), nullptr) << "the face in the oak was his";
    for (int i = 0; i < 20 && !Battle().IsVictory; ++i) {
        SendEverybodyHome();
        Pass(1, 0.05f);
    }
    EXPECT_TRUE(Battle().IsVictory);
}

// Else the battle would wait for them for ever.
TEST_F(SpawnerTest, AScriptNamesOnlyWhoCanCome) {
    for (const auto& [enemy, gate] : {std::pair{0, 7}, {99, 0}}) {
        Begin(0);
        Battle().AddWavesEnemyData(Battle().TotalWave, 0, enemy, gate, 0, 0);
        EXPECT_THROW(BattleStage::Instance().LoadMap(), std::out_of_range);
    }
}

// Twelve waves, of which the last six come again and again.
TEST_F(SpawnerTest, ATournamentNeverEnds) {
    for (int id = 0; id < EnemyParameterManager::Instance().GetNumberOfEnemy(); ++id)
        if (const std::string path = "Enemies/enemy_" + std::to_string(id); !Template::Exists(path))
            Template::FromText(path, R"({"extends": "Enemies/enemy_0"})");  // a stand-in
    TournamentMap rule;
    rule.seasonID = MapRuleParameter::Instance().GetCurrentSeasonID();
    rule.wave_loop_begin = 6;
    rule.wave_loop_end = 100;  // from outside: there are only twelve
    const MapRuleParameter before = MapRuleParameter::Instance();
    MapRuleParameter::Instance().SetMapRuleParameter(rule);
    ModeManager::Instance().gameMode = GameMode::TournamentMode;
    Begin(0);
    for (int i = 0; i < 100 && Battle().TotalWave == 0; ++i) Pass(0.1f);
    Battle().CurrentHealth = 1'000'000;
    EndlessModeManager& endless = *GameplayManager::Instance().endlessModeManager;
    for (int call = 0; call < 12; ++call) GameplayManager::Instance().StartWave();
    EXPECT_EQ(endless.LoopAmount, 0);
    for (int second = 0; second < 60 && !endless.IsLastEnemyInNormalWave; ++second) {
        Pass(1, 0.1f);
        SendEverybodyHome();
    }
    ASSERT_TRUE(endless.IsLastEnemyInNormalWave);
    std::string course;
    for (int call = 0; call < 8; ++call) {
        course += std::to_string(endless.CurrentWaveEndless()) + " ";
        GameplayManager::Instance().StartWave();
        course += "at " + std::to_string(endless.LoopAmount) + ", ";
    }
    EXPECT_EQ(course, "6 at 1, 7 at 1, 8 at 1, 9 at 1, 10 at 1, 11 at 2, 6 at 2, 7 at 2, ");
    EXPECT_EQ(TextOf("Waves"), "20");
    EXPECT_GT(Battle().tournamentBattleTime, 5);
    EXPECT_FALSE(Battle().IsVictory);
    MapRuleParameter::Instance() = before;
}
