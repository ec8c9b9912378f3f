/*
 * Checks the state of a battle without its scene, and the searches that choose enemies and towers
 * on the field. The BattleState tests share one way of working: they take the GameData singleton,
 * change it directly, and destroy it at the end so that nothing reaches the next test. The
 * FieldSearch tests place small units that have just the members the searches read, and compare by
 * pointer which of them come back and in what order.
 */
#include "battle/GameData.h"

#include "app/GameEventCenter.h"
#include "runtime/Probe.h"
#include "save/Fixture.h"

using namespace varnholt;

namespace {

class BattleState : public ProgressTest {
protected:
    ~BattleState() override { data.object().Destroy(); }
    GameData& data = GameData::Instance();
};

struct Health {
    int value;
    int CurrentHealth() const { return value; }
};
// What the searches need to know of units.
class Unit : public CustomComponent {
public:
    bool IsAir = false, IsUnderground = false;
    Health health{10};
    // Points into the unit itself, so a Unit must stay where it was created. At therefore hands
    // out pointers and never copies.
    Health* healthController = &health;
    Vector3 CachedPosition;

    static Unit* At(float x, float y) {
        Unit& unit = SceneObject::Create("unit").AddComponent<Unit>();
        // Sets the cached position and the transform together, so that the two can't differ.
        unit.transform().SetPosition(unit.CachedPosition = {x, y});
        return &unit;
    }
};

using FieldSearchTest = RuntimeTest;

}  // namespace

TEST_F(BattleState, WavesComeInOrderAndKnowTheirLastEntry) {
    // Enemy 3 comes in all three waves but is listed once below. Wave 1 has two entries at the
    // latest time, 900, and only the first of them is marked as last.
    for (const auto& [wave, time, enemy] : {std::tuple(0, 500, 3), {1, 900, 3}, {1, 900, 7}, {2, 0, 3}})
        data.AddWavesEnemyData(wave, time, enemy, 0, 0, 0);
    // Has to follow the last entry, since only then is it known which one ends its wave.
    data.PostprocessWavesEnemyData();
    EXPECT_EQ(data.TotalWave, 3);
    EXPECT_EQ(data.ListEnemyID, (std::vector{3, 7}));
    const auto wave = data.GetListEnemyWithWave(1);
    EXPECT_TRUE(wave[0].isLastInWave);
    EXPECT_FALSE(wave[1].isLastInWave) << "the first of two latest";
    EXPECT_TRUE(data.GetListEnemyWithWave(3).empty());
    EXPECT_EQ(data.GetTotalEnemyInWave(7, 1), 1);
    // Waves have to come without a gap: after 0, 1 and 2, number 5 is refused, and so is a
    // negative one.
    EXPECT_THROW(data.AddWavesEnemyData(5, 0, 1, 0, 0, 0), std::out_of_range);
    EXPECT_THROW(data.AddWavesEnemyData(-1, 0, 1, 0, 0, 0), std::out_of_range);
}

TEST_F(BattleState, GoldTellsItsChangesAndWhatWasEarned) {
    int changes = 0, earned = 0;
    data.OnMoneyChange.Add(data, [&] { ++changes; });
    GameEventCenter::Instance().Subscribe(GameEventType::EventEarnGold,
                                          EventTriggerSubscriberData(1, [&](const EventTriggerData* event) {
                                              earned += event->addedQuantity;
                                          }));
    // Adding nothing still counts as a change, so there are three in all, while only the 30 count
    // as earned. DecreaseMoney has no floor: 0 + 30 - 50 is -20.
    data.IncreaseMoney(0);
    data.IncreaseMoney(30);
    data.DecreaseMoney(50);
    EXPECT_EQ(changes, 3);
    EXPECT_EQ(earned, 30);
    EXPECT_EQ(data.Money, -20);
    GameEventCenter::Instance().Unsubscribe(1);
}

TEST_F(BattleState, NobodyPaysWhatHeDoesNotHave) {
    // The rows share one purse. 101 and -1 are refused and leave the 100 alone, 100 empties it,
    // and a price of 0 can be paid even then.
    data.Money = 100;
    for (const auto& [price, paid, left] :
         {std::tuple(101, false, 100), {-1, false, 100}, {100, true, 0}, {0, true, 0}}) {
        EXPECT_EQ(data.TryToPay(price), paid) << price;
        EXPECT_EQ(data.Money, left);
    }
}

TEST_F(BattleState, AResetLeavesGoldLivesAndWaves) {
    data.Money = 100;
    data.CurrentHealth = 20;
    data.AddWavesEnemyData(0, 0, 1, 0, 0, 0);
    data.IsAnyPopupOpen = data.IsGameOver = true;
    // Uses up the three keys and one offer, so that the reset has something to bring back: 3 keys
    // and 2 offers.
    data.ChangeOpenChestTurn(-3);
    data.ChangeOpenChestOffer();
    EXPECT_FALSE(data.isAvailableOpenChestTurn());
    int selections = 0;
    GameEventCenter::Instance().Subscribe(GameEventType::OnSelectHero,
                                          SelectCharacterSubscriberData(1, [&](int) { ++selections; }));
    // The reset also drops the listeners for hero selection, so the trigger that follows reaches
    // nobody.
    data.SetDefaultGameData();
    GameEventCenter::Instance().Trigger(GameEventType::OnSelectHero, 2);
    EXPECT_EQ(selections, 0);
    EXPECT_EQ(std::tuple(data.CurrentOpenChestTurn, data.CurrentOpenChestOffer), std::tuple(3, 2));
    EXPECT_FALSE(PopupFlags::IsAnyPopupOpen || data.IsGameOver);
    EXPECT_EQ(std::tuple(data.Money, data.CurrentHealth, data.TotalWave), std::tuple(100, 20, 1));
}

TEST_F(BattleState, ATutorialEndsWithItsScene) {
    data.IsAnyTutorialPopupOpen = true;
    // The flag lives in PopupFlags and not in the object, so it would outlast the scene if the
    // object didn't clear it when it goes.
    data.object().Destroy();
    EXPECT_FALSE(PopupFlags::IsAnyTutorialPopupOpen);
}

TEST_F(BattleState, TheClockOfATournamentRunsWhileItIsFought) {
    const auto time = [&](GameMode mode, bool paused) {
        ModeManager::Instance().gameMode = mode;
        data.IsGameStart = true;
        data.IsPause = paused;
        // Set to zero so that each call measures one frame. 0.125 has an exact float value, which
        // is why plain equality will do.
        data.tournamentBattleTime = 0;
        App::Frame(0.125f);
        return data.tournamentBattleTime;
    };
    EXPECT_EQ(time(GameMode::TournamentMode, false), 0.125f);
    EXPECT_EQ(time(GameMode::TournamentMode, true), 0);
    EXPECT_EQ(time(GameMode::CampaignMode, false), 0);
}

TEST_F(FieldSearchTest, FindsEnemiesByRangeScreenAndHealth) {
    // edge and below lie exactly 5 from the centre, which still counts as in range; corner is
    // about 7 away. under is at the centre but underground, so the range leaves it out, while the
    // screen search takes it. The screen leaves out edge at height 4 and keeps corner at 3.9. Each
    // search replaces what found held before.
    Unit *edge = Unit::At(3, 4), *under = Unit::At(0, 0), *below = Unit::At(0, -5),
         *corner = Unit::At(5.9f, 3.9f);
    under->IsUnderground = true;
    const std::vector<Unit*> all = {edge, under, below, corner};
    std::vector<Unit*> found;
    FieldSearch::EnemiesInRange(all, {0, 0}, 5, found);
    EXPECT_EQ(found, (std::vector{edge, below}));
    FieldSearch::EnemiesOnScreen(all, found);
    EXPECT_EQ(found, (std::vector{under, corner}));

    edge->health.value = 12;
    below->health.value = 11;
    under->health.value = 13;
    // The first flag lets fliers in, the second those underground. With both, under wins with 13;
    // without the second, edge with 12.
    EXPECT_EQ(FieldSearch::HighestHealth(all, true, true), under);
    EXPECT_EQ(FieldSearch::HighestHealth(all, true, false), edge);
    edge->IsAir = true;
    EXPECT_EQ(FieldSearch::HighestHealth(all, true, false), edge);
    // edge now flies and is first in the list, so it may not even serve as the starting candidate.
    // With only a flier and one underground, nobody is left.
    EXPECT_EQ(FieldSearch::HighestHealth(all, false, false), below) << "the flier leads the list";
    EXPECT_EQ(FieldSearch::HighestHealth(std::vector{edge, under}, false, false), nullptr);
}

TEST_F(FieldSearchTest, ANearerTowerTakesThePlaceOfAFartherOne) {
    const std::vector<Unit*> all = {Unit::At(5, 0), Unit::At(3, 0), Unit::At(4, 0)};
    std::vector<Unit*> found;
    std::vector<float> distances;
    // Only one place is free. The tower at 5 takes it, the one at 3 pushes it out, and the one at
    // 4 comes too late. Distances are squared, hence 9.
    FieldSearch::NearestTowers(all, {0, 0}, 1, found, distances);
    EXPECT_EQ(found, std::vector{all[1]});
    EXPECT_EQ(distances, std::vector{9.f});
}
