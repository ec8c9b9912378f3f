/*
 * Follows towers from being built through upgrade and sale to the pool and out again. One part
 * uses controllers that write each call they get into a shared string, which shows the order of
 * calls over two lives of the same object. The rest builds towers from the test's table and
 * compares money, the battle's list of towers and the events with what the table's prices and
 * values give.
 */
#include "towers/Towers.h"

using namespace varnholt;

namespace {

// Global because the controllers are made from template text and know nothing of the fixture,
// whose constructor empties it before each test.
std::string told;  // by all controllers, in their order

class Teller : public TowerController {
public:
    std::string word;

    void Initialize() override { told += word + "0 "; }
    void OnBuildFinished() override { told += word + "1 "; }
    void OnAppear() override { told += word + "2 "; }
    // The mark tells whether the object was still switched on when the call came. The test expects
    // 3, so it has to be off by then.
    void OnReturnPool() override { told += word + (object().IsActive() ? "! " : "3 "); }
};

COMPONENT(Teller) { FIELDS(word); }

struct TowerModels : Towers {
    TowerModels() { told.clear(); }
};

}  // namespace

TEST_F(TowerModels, LeadTheirControllersThroughEachLife) {
    // Holds two controllers of one type on the tower and a third on a child that is switched off,
    // which must be called as well, after those of the tower.
    const SceneObject& source = Template::FromText("told", R"({
        "components": {"TowerModel": {}, "BuffsHolder": {}, "Teller": {"word": "a"}, "Teller 2": {"word": "b"}},
        "children": {"Off": {"active": false, "components": {"Teller": {"word": "c"}}}}})");
    for (int life = 0; life < 2; ++life) {
        TowerModel& tower = *Pool::For(source).Take().GetComponent<TowerModel>();
        // Added in both lives and not removed by the pool, so the second life says "built" twice.
        // The first calls, marked 0, come in the first life alone.
        tower.OnBuildFinished.Add([](TowerModel*) { told += "built "; });
        Build(tower);
        tower.ReturnPool(true);
        EXPECT_EQ(told, std::string(life == 0 ? "a0 b0 c0 " : "") + "a1 b1 c1 built " +
                            (life == 0 ? "" : "built ") + "a2 b2 c2 a3 b3 c3 ");
        told.clear();
    }
}

TEST_F(TowerModels, AreReplacedByTheirNextLevel) {
    TowerModel& old = Build(0, 0, 1);
    old.gun->SetRotation(30);
    old.buffsHolder->AddBuff(BuffKeysToTower::Silent, {.value = 1, .duration = 9});
    std::vector<std::pair<TowerModel*, bool>> removed;
    battle.OnTowerRemoved.Add(old, [&](TowerModel* tower, bool sold) { removed.emplace_back(tower, sold); });
    TowerModel* announced = nullptr;
    // The money is taken before this event: 1000 less the price of level 1, which is 100 + 10.
    old.OnUpgrade.Add([&](TowerModel*, TowerModel* next) {
        announced = next;
        EXPECT_EQ(battle.Money, 1000 - 110) << "paid before it stands";
    });

    old.Upgrade(0);
    // Stops the test here if the event never came, since the lines below use the pointer.
    ASSERT_EQ(battle.ListActiveTower, std::vector{announced});
    EXPECT_EQ(announced->level, 1);
    EXPECT_EQ(announced->regionID, 1);
    EXPECT_EQ(announced->transform().Position(), Vector3(3, 0));
    EXPECT_NEAR(announced->gun->Rotation(), 30, 0.1);
    EXPECT_TRUE(announced->IsSilent);
    EXPECT_EQ(battle.Money, 1000 - 110);
    // The flag is false because an upgrade removes the old tower without selling it.
    EXPECT_EQ(removed, (std::vector{std::pair(&old, false)}));
    EXPECT_TRUE(Pool::IsParked(old.object()));
    // The parked tower is handed out again, and the silence that went over to its successor must
    // not have stayed with it.
    ASSERT_EQ(&Build(0, 0), &old);
    EXPECT_FALSE(old.buffsHolder->ContainsBuffKey(BuffKeysToTower::Silent)) << "that was in another life";
}

TEST_F(TowerModels, DoNotGrowBeyondTheLastLevel) {
    TowerModel& tower = *SceneObject::Copy(Template::FromText("last", R"({"components": {
        "TowerModel": {"level": 4}, "BuffsHolder": {}}})"))
                             .GetComponent<TowerModel>();
    // The rows end at level 4, so the tower stays as it is and nothing is paid.
    Build(tower).Upgrade(0);
    EXPECT_THAT(log, testing::Contains("Can't upgrade: Max level!"));
    EXPECT_EQ(battle.ListActiveTower, std::vector{&tower});
    EXPECT_EQ(battle.Money, 1000);
}

TEST_F(TowerModels, PayBackWhatTheirLevelIsWorthWhenSold) {
    const BuildRegionController& spot = *BuildRegionManager::Instance().listRegions[0];
    TowerModel& tower = Build(0, 1);
    BuildRegionManager::Instance().listRegions[0]->DisplayNotBuildable();
    bool wasStanding = false;
    tower.OnSell.Add([&](TowerModel* sold) { wasStanding = sold->object().IsActive(); });
    tower.Sell();
    // Level 1 is worth 60 + 10.
    EXPECT_EQ(battle.Money, 1000 + 70);
    EXPECT_TRUE(wasStanding);
    EXPECT_TRUE(spot.buildableImage->IsActive());
    EXPECT_TRUE(battle.ListActiveTower.empty());
}

TEST_F(TowerModels, KnowWhetherThereIsGoldForTheNextStep) {
    using enum CanUpgradeStatus;
    const TowerModel& tower = Build(0, 0);
    // The level is the one passed in, the tower itself stays at 0. From 0 the next row costs 100 +
    // 10 = 110, from 2 it is row 3 with 130, while 4 stands for the second branch and costs the
    // 140 of row 4. At 5 even 999 gold buys nothing.
    for (const auto& [level, money, expected] : {std::tuple(0, 109, CannotUpgrade),
                                                 {0, 110, CanUpgrade},
                                                 {2, 129, CannotUpgrade},
                                                 {2, 130, CanUpgrade},  // the first branch
                                                 {4, 139, CannotUpgrade},
                                                 {4, 140, CanUpgrade},  // the second
                                                 {5, 999, MaxUpgrade}}) {
        battle.Money = money;
        EXPECT_EQ(tower.GetUpgradeEnable(level), expected) << level << " with " << money;
    }
}
