/*
 * Orders soldiers about as a player does, by tapping on the battlefield and on the buttons of the
 * tower's ring. One barracks is built and its soldiers walk to their posts before each test
 * begins. The tests then compare the first soldier's place before and after an order, or read the
 * panel that describes him. Each tap is followed by a short wait, so the game has reacted before
 * the next step.
 */
#include "battle/Fixture.h"
#include "data/UnitAbilitiesRanking.h"
#include "runtime/base/Format.h"
#include "towers/barracks/AllyModel.h"
#include "towers/barracks/TowerSpawnAllyController.h"
#include "towers/SpawnTower.h"
#include "towers/TowerModel.h"
#include "towers/ui/RangeCircle.h"

using namespace varnholt;

namespace {

// A barracks beside the road, whose soldiers have arrived.
class RallyTest : public BattleTest {
protected:
    RallyTest() {
        Begin(3);
        barracks = &SpawnTower::Instance().Build(1, 0, 0);
        Pass(3);
    }
    // Stands for the whole group. He is looked up anew on each call.
    AllyModel& Soldier() const { return *barracks->towerSpawnAllyController->listAllyControl[0]; }
    Vector2 Post() const { return Vector2(Soldier().transform().Position()); }
    static void Tap(const Vector2& place) {
        hand::Tap(place);
        Pass(0.3f);
    }
    // Goes the whole way of one order: tap the tower, tap the flag, tap the place. The range
    // circle must vanish after the last tap even when the place is refused, as on the meadow.
    void Send(const Vector2& place) const {
        Tap(Vector2(barracks->transform().Position()) + Vector2{0, 0.2f});
        TapOn("Canvas/Towers/Upgrade/Content/Rally");
        Pass(0.3f);
        EXPECT_TRUE(TowerRangeController::Current().object().IsActive()) << "how far they may go";
        Tap(place);
        EXPECT_FALSE(TowerRangeController::Current().object().IsActive());
        Pass(2);
    }

    TowerModel* barracks;
};

}  // namespace

TEST_F(RallyTest, TheNextTapOnTheRoadIsTheirNewPost) {
    const Vector2 before = Post(), nearby{0.5f, 0};
    Send(before - Vector2{0, 2});
    EXPECT_EQ(Post(), before) << "the meadow is no road";
    Send(before + nearby);
    const Vector2 after = Post();
    EXPECT_NEAR(after.x, before.x + nearby.x, 0.1f);
    // The flag was not tapped again, so this tap on a good place must not move them.
    Tap(before);
    EXPECT_EQ(Post(), after) << "they were sent once";
}

// All other buttons of the ring want a second tap. Here it would fall on the road below.
TEST_F(RallyTest, TheirFlagWaitsForAPlaceAlsoWhenItIsTappedTwice) {
    const Vector2 before = Post(), nearby{0.5f, 0};
    barracks->ChooseTower();
    Pass(0.3f);
    // The ring must be open before the flag's position is read and tapped.
    const Vector2 flag(Find("Canvas/Towers/Upgrade/Content/Rally").Position());
    for (int tap = 0; tap < 2; ++tap) Tap(flag);
    // The second tap has neither ended the waiting nor counted as the place.
    EXPECT_TRUE(Battle().RecordingPosition);
    Tap(before + nearby);
    Pass(2);
    EXPECT_NEAR(Post().x, before.x + nearby.x, 0.1f);
}

TEST_F(RallyTest, WhoeverIsTappedIsDescribedUntilSomethingElseIs) {
    const SceneObject& panel = Find("Canvas/Hud/Soldier/Panel");
    Tap(Post() + Vector2{0, 0.2f});
    ASSERT_TRUE(panel.IsActive());
    const UnitAbilitiesRanking& ranks = UnitAbilitiesRanking::Instance();
    const Tower& row = barracks->OriginalParameter;
    // The expected words come from the tower's own row and the same ranking the game has, so new
    // balance values do not break the test. The first pair fixes the type for the bare braces
    // after it.
    for (const auto& [value, word] :
         {std::pair("Health", std::to_string(row.unit_health)),
          {"Damage", Format("{0}-{1}", row.damage_Physics_min, row.damage_Physics_max)},
          {"Armour", ranks.GetArmorDescriptionByValue(row.unit_armor_physics)},
          {"MagicArmour", ranks.GetArmorDescriptionByValue(row.unit_armor_magic)}})
        EXPECT_EQ(panel.FindChild(Format("Values/{0}/Word", value))->GetComponent<Text>()->text, word)
            << value;
    // The same distance below the post as the meadow in the first test.
    Tap(Post() - Vector2{0, 2});
    EXPECT_FALSE(panel.IsActive());
}
