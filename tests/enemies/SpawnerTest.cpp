/*
 * Plays the start of waves on the real maps: the buttons that call them, the countdown, the money
 * for calling early, and who comes through which gate. Most tests begin a battle with Begin, call
 * waves through the button or straight through GameplayManager, let time pass and then read the
 * battle's counters. The later ones cover the boss who comes last, scripts that name unknown
 * enemies and the endless tournament. Managers are singletons, so what a test changes there before
 * Begin shapes the battle that follows.
 */
#include <gmock/gmock.h>

#include <utility>

#include "battle/EndlessMode.h"
#include "battle/Fixture.h"
#include "battle/GameplayManager.h"
#include "battle/IncomingWavePopup.h"
#include "data/MapRules.h"
#include "enemies/SpawnEnemy.h"
#include "runtime/render/Camera.h"
#include "towers/SpawnTower.h"
#include "towers/TowerModel.h"
#include "towers/ui/BuildRegion.h"

using namespace varnholt;

namespace {

class SpawnerTest : public BattleTest {
protected:
    static InMapStartWaveButtonsManager& Buttons() { return InMapStartWaveButtonsManager::Instance(); }
    static bool CanCall() { return SceneObject::FindFirst<InMapStartWaveButton>(); }
    static void WaitForButtons() {
        // Waits up to 1000 steps of 0.1 seconds, 100 seconds in all. It returns silently if no
        // button turns up, and then the expectations of the test itself have to tell.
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
    // One coin for each second left: called 6.5 seconds into a wait of 18, it pays about 11.5.
    // Money is whole, hence the tolerance of one coin.
    EXPECT_NEAR(Battle().Money, float(money) + left - 6.5f, 1.01f);
    EXPECT_EQ(TextOf("Waves"), "2/7");
}

TEST_F(SpawnerTest, MoodsAreAsToughAsTheDifficultySays) {
    int before = 0;
    for (const int level : {0, 1, 2}) {
        // Set before Begin, so that the battle starts with this level.
        MiddleDelivery::Instance().BattleLevel = BattleLevel(level);
        Begin(0);
        CallWave();
        Pass(1);
        const EnemyModel& first = *Battle().ListActiveEnemy.at(0);
        const int health = first.healthController->CurrentHealth();
        EXPECT_EQ(health, EnemyParameterManager::Instance().GetEnemyParameter(first.Id, level).health);
        // exchange stores this health and returns the one before, so each level has to be strictly
        // harder than the last; the first is compared with 0.
        EXPECT_GT(health, std::exchange(before, health)) << level;
    }
}

TEST_F(SpawnerTest, NobodyComesAfterTheEnd) {
    Begin(0);
    CallWave();
    WaitForButtons();
    // The countdown is already running here. The 20 seconds below outlast its 18, so the second
    // wave would come if the end did not stop it.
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
    // At double speed 8.8 seconds count as 17.6, just short of 18; the next 0.4 bring it to 18.4.
    Pass(8.8f);
    EXPECT_EQ(Battle().CurrentWave, 1);
    Pass(0.4f);
    EXPECT_EQ(Battle().CurrentWave, 2) << "after 18 seconds at double speed";
    // Whoever waits to the end gets nothing for it.
    EXPECT_EQ(Battle().Money, money);
}

TEST_F(SpawnerTest, OneTapOnlyShowsWhoComes) {
    Begin(3);  // two gates
    // The true asks for hidden buttons as well, so that both gates are in the list whichever of
    // them the first wave uses.
    const std::vector<InMapStartWaveButton*> buttons =
        SceneObject::FindByName("Canvas")->GetComponentsInChildren<InMapStartWaveButton>(true);
    ASSERT_EQ(buttons.size(), 2u);
    buttons[1]->Show(false);
    for (InMapStartWaveButton* button : buttons) {
        // Each button is tapped once. The second tap must arm its own button and disarm the first,
        // not count as the confirming tap that calls the wave.
        hand::Tap(Vector2(button->transform().Position()));
        App::Frame(0.02f);
    }
    EXPECT_EQ(buttons[0]->buttonStatus, ButtonStatus::Available) << "the second one was armed instead";
    EXPECT_EQ(buttons[1]->buttonStatus, ButtonStatus::Confirm);
    EXPECT_TRUE(PopupFlags::IsAnyPopupOpen);
    // A tap beside the buttons takes the choice back and closes the popup.
    hand::Tap(Vector2{3, -3});
    App::Frame(0.02f);
    EXPECT_EQ(buttons[1]->buttonStatus, ButtonStatus::Available);
    EXPECT_FALSE(PopupFlags::IsAnyPopupOpen);
    EXPECT_EQ(Battle().CurrentWave, 0);
}

// They need bows, so one should know where they come.
TEST_F(SpawnerTest, WingsMarkTheGatesOfFliers) {
    Begin(3);
    const std::vector<InMapStartWaveButton*> buttons =
        SceneObject::FindByName("Canvas")->GetComponentsInChildren<InMapStartWaveButton>(true);
    for (int wave = 0; wave < Battle().TotalWave; ++wave) {
        // Shows the buttons for a wave without starting it, so all waves of the map can be looked
        // at in one battle.
        Buttons().Show(wave, EnemyParameterManager::Instance().getListEnemyGate(wave), 18);
        // Worked out from the wave's own entries, independently of the list of gates that Show was
        // given. One flier among many is enough for the wings.
        std::vector<bool> come(2), fly(2);
        for (const EnemyData& entry : Battle().GetListEnemyWithWave(wave)) {
            come.at(size_t(entry.gate)) = true;
            if (EnemyParameterManager::Instance().GetEnemyParameter(entry.id, 0).isAir)
                fly[size_t(entry.gate)] = true;
        }
        for (size_t gate = 0; gate < 2; ++gate) {
            EXPECT_EQ(buttons.at(gate)->object().IsActive(), come[gate])
                << "wave " << wave << " gate " << gate;
            EXPECT_EQ(buttons[gate]->flyEnemiesImage->IsActive(), fly[gate])
                << "wave " << wave << " gate " << gate;
            // A hidden button's arrow says nothing, so its direction is not checked.
            if (!come[gate]) continue;
            const Vector3 way =
                buttons[gate]->StartWavePosition->Position() - buttons[gate]->transform().Position();
            // The arrow turns with the way from the button to the start of the road: a way of (0,
            // 1), straight up, should read 90 degrees. One degree either way is allowed.
            EXPECT_NEAR(buttons[gate]->indicator->Rotation(), std::atan2(way.y, way.x) / kRadians, 1)
                << "its arrow points there";
        }
    }
}

TEST_F(SpawnerTest, NoSpotLiesBelowTheButtonsThatCallWaves) {
    for (int map = 0; map < 18; ++map) {
        Begin(map);
        for (auto* button :
             SceneObject::FindByName("Canvas")->GetComponentsInChildren<InMapStartWaveButton>(true)) {
            // Shown whether or not the first wave uses this gate, since a later one may.
            button->Show(false);
            const Vector2 place = button->transform().Position();
            // Both places are cut down to two dimensions, so a difference in depth cannot pass for
            // a distance on the map.
            for (const Ref<BuildRegionController>& spot : BuildRegionManager::Instance().listRegions)
                EXPECT_GT((place - Vector2(spot->transform().Position())).Length(), 0.5f) << "map " << map;
        }
    }
}

TEST_F(SpawnerTest, TheButtonThatCallsAWaveKeepsUpWithAMapThatIsDragged) {
    Begin(1);
    const SceneObject& button = SceneObject::FindFirst<InMapStartWaveButton>()->object();
    const float view = Camera::View().x;
    hand::Press(640, 360);
    App::Frame(0.02f);
    hand::Move(680, 360);
    App::Frame(0.02f);
    // Dragging 40 pixels to the right moves the view to the left.
    EXPECT_LT(Camera::View().x, view - 0.3f);
    // Taken after the frame that moved the view. A button that follows one frame late would still
    // move in the next one, although the finger rests.
    const Vector3 place = button.Position();
    App::Frame(0.02f);
    EXPECT_EQ(button.Position(), place) << "the finger rests";
    // Lifts the finger, so that the press does not last beyond this test.
    hand::Release();
    App::Frame(0.02f);
}

// The menu brings the view along.
TEST_F(SpawnerTest, TheButtonsThatCallWavesStayAtTheirGatesAndClearOfATowersStrip) {
    constexpr float kNear = 1.5f, kRadius = 43;  // world units; pixels
    for (const int map : {2, 3, 7}) {
        Begin(map);
        // Choosing the new tower opens its strip; the 0.6 seconds below give the view time to come
        // along.
        SpawnTower::Instance().Build(0, 0, 3).ChooseTower();
        Pass(0.6f, 0.1f);
        const SceneObject& strip = Find("Canvas/Hud/Building");
        const Rect box = RectTransform::Of(strip)->LocalRect();
        // Without an open strip the distances below would prove nothing.
        ASSERT_TRUE(strip.IsActive());
        for (auto* button :
             SceneObject::FindByName("Canvas")->GetComponentsInChildren<InMapStartWaveButton>(true)) {
            button->Show(false);
            // The button's place in the strip's own coordinates, where its box is upright and
            // measured in pixels.
            const Vector2 place = button->transform().Position(),
                          onStrip = strip.InverseTransformPoint(place);
            // The point of the box nearest to the button. If the box reaches from -100 to 100 and
            // the button is level with it at 150, that is 100, and the distance is 50, more than
            // kRadius. Inside the box it would be 0.
            const Vector2 nearest{std::clamp(onStrip.x, box.x, box.x + box.width),
                                  std::clamp(onStrip.y, box.y, box.y + box.height)};
            EXPECT_LT((place - Vector2(button->StartWavePosition->Position())).Length(), kNear) << map;
            EXPECT_GT((onStrip - nearest).Length(), kRadius) << map;
        }
    }
}

TEST_F(SpawnerTest, EverybodyComesThroughHisGate) {
    Begin(3);
    for (int gate = 0; gate < 2; ++gate) {
        const EnemyModel& enemy = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(0, gate);
        const Vector3 begin = LineManager::Current->GetLine(gate, 0).position;
        EXPECT_LT(Distance(enemy.transform().Position(), begin), 0.5f) << gate;
    }
}

TEST_F(SpawnerTest, ItIsHeardWhenSomebodyGetsIn) {
    Begin(0);
    std::vector<Vector2> places;
    MapController& map = MapController::Instance();
    map.OnEnemyReachGate.Add(map, [&](Vector2 place) { places.push_back(place); });
    const Vector2 door = map.listMapDestination.at(0)->transform().Position();
    // Its road begins right at the door, so it gets in almost at once.
    SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(0, 0)->SetPath(MonsterPathData(0, door));
    Pass(3);
    EXPECT_TRUE(Battle().IsNoEnemyLeft());
    // Comparing whole lists checks two things: the place is exact, and it is told once.
    EXPECT_EQ(places, std::vector{door}) << "by those who do something about it";
}

// In the first garden, with a lesson about what heroes can do.
TEST_F(SpawnerTest, TheFirstCrowdIsAnnouncedOnce) {
    std::string told;
    for (const int map : {0, 1}) {
        Begin(map);
        SpawnEnemy::Instance().onDispatchEventTutorialHeroSkill.Add(SpawnEnemy::Instance(), [&] {
            told += "map " + std::to_string(map) + " wave " + std::to_string(Battle().CurrentWave) + " ";
        });
        for (int wave = 0; wave < 6; ++wave) {
            // Starts the waves directly, without waiting for buttons, so six of them are under way
            // within 18 seconds.
            GameplayManager::Instance().StartWave();
            Pass(3, 0.1f);
        }
    }
    EXPECT_EQ(told, "map 0 wave 4 ");
}

// The last wave of the sixth map: others first, then Old Grudge.
TEST_F(SpawnerTest, ABossWaitsUntilHeIsAlone) {
    Begin(5);
    // Skips ahead, so that the next call brings the last wave.
    GameplayManager::Instance().SetCustomWaveForTest(Battle().TotalWave);
    CallWave();
    const auto isBossThere = [] {
        for (const EnemyModel* enemy : Battle().ListActiveEnemy)
            if (enemy->OriginalParameter.isBoss) return true;
        return false;
    };
    // Long enough for the others to have come. While they are on the field the boss must stay
    // away.
    Pass(25, 0.05f);
    EXPECT_FALSE(isBossThere());
    // Leaves the field empty before the boss has come, which must not be taken for a victory.
    SendEverybodyHome();
    Pass(2, 0.05f);
    EXPECT_TRUE(isBossThere());
    EXPECT_FALSE(Battle().IsVictory) << "for a moment nobody was on the field";
    EXPECT_EQ(SceneObject::FindByTag("AnimBossInMap"), nullptr) << "the face in the oak was his";
    // More may still appear after the boss has been sent home, so the field is cleared again until
    // the battle is won, 20 times at most.
    for (int i = 0; i < 20 && !Battle().IsVictory; ++i) {
        SendEverybodyHome();
        Pass(1, 0.05f);
    }
    EXPECT_TRUE(Battle().IsVictory);
}

// Else the battle would wait for them for ever.
TEST_F(SpawnerTest, AScriptNamesOnlyWhoCanCome) {
    // First a known enemy at a gate the map does not have, then an unknown enemy at a good gate.
    // Either has to stop the map from loading.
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
    // Waves count from 0, so the loop runs from 6 to 11, the last of the twelve.
    rule.wave_loop_begin = 6;
    rule.wave_loop_end = 100;  // from outside: there are only twelve
    // A copy of the whole singleton, put back at the end because later tests share it.
    const MapRuleParameter before = MapRuleParameter::Instance();
    MapRuleParameter::Instance().SetMapRuleParameter(rule);
    ModeManager::Instance().gameMode = GameMode::TournamentMode;
    Begin(0);
    // The waves may arrive some frames after Begin; this gives them up to ten seconds.
    for (int i = 0; i < 100 && Battle().TotalWave == 0; ++i) Pass(0.1f);
    // Enough hearts that enemies who get in do not end the battle early.
    Battle().CurrentHealth = 1'000'000;
    EndlessModeManager& endless = *GameplayManager::Instance().endlessModeManager;
    // Uses up the twelve normal waves; none of them may count as a loop yet.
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
    // The first extra call opens loop 1. Calling wave 11 already raises the count to 2, before
    // wave 6 comes round again.
    EXPECT_EQ(course, "6 at 1, 7 at 1, 8 at 1, 9 at 1, 10 at 1, 11 at 2, 6 at 2, 7 at 2, ");
    // Twelve normal calls and eight more, shown without a total because there is none.
    EXPECT_EQ(TextOf("Waves"), "20");
    EXPECT_EQ(endless.WaveAfter(8), 9);
    EXPECT_EQ(endless.WaveAfter(11), 6) << "which says at which gates to wait";
    Pass(3);
    EXPECT_FALSE(Battle().IsNoEnemyLeft());
    auto& preview = Gameplay::UIRootController::Instance().incomingWavePopupController();
    preview.Init({}, {});
    // Wave 7 was the last one called, so the preview must show wave 8, with one entry for each
    // kind of enemy in it.
    EXPECT_EQ(preview.GetComponentsInChildren<EnemyPreview>().size(),
              Battle().GetListEnemyIDWithWave(8).size());
    EXPECT_GT(Battle().tournamentBattleTime, 5);
    EXPECT_FALSE(Battle().IsVictory);
    MapRuleParameter::Instance() = before;
}
