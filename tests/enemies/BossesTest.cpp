// How bosses come and go, on the maps where they do.
#include <algorithm>

#include "battle/BattleCamera.h"
#include "battle/Fixture.h"
#include "enemies/SpawnEnemy.h"
#include "runtime/animation/Animator.h"
#include "runtime/animation/FigureRenderer.h"
#include "runtime/ui/Canvas.h"
#include "towers/SpawnTower.h"
#include "towers/TowerModel.h"
#include "towers/ui/BuildRegion.h"
#include "units/Effects.h"
#include "units/Pickups.h"

using namespace varnholt;

namespace {

struct Appearance {
    int map, boss;
};

class Bosses : public BattleTest, public testing::WithParamInterface<Appearance> {};

}  // namespace

TEST_P(Bosses, AreLookedAtWhenTheyComeAndPayWhenTheyGo) {
    Begin(GetParam().map);
    EnemyModel& boss = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(GetParam().boss, 0);
    // Taken before the first frame after the boss was sent, so it is still the full view. The
    // camera must return to exactly this.
    const float whole = Camera::Main()->orthographicSize;
    Pass(0.9f);
    EXPECT_LT(Camera::Main()->orthographicSize, 0.6f * whole);
    EXPECT_TRUE(Camera::View().Contains(Vector2(boss.transform().Position())));
    EXPECT_EQ(Find("Canvas/Hud").GetComponent<Animator>()->State(), "Open") << "between two dark bars";
    // Looks at the figure only where there is one with this tag.
    if (const SceneObject* figure = SceneObject::FindByTag("AnimBossInMap")) {
        EXPECT_TRUE(Camera::View().Contains(Vector2(figure->Position()))) << "whom one knew before he came";
    }
    // 2.9 seconds after his arrival the boss himself must be drawn; 2 seconds later the camera has
    // let go.
    Pass(2);
    EXPECT_TRUE(boss.GetComponentInChildren<Renderer>(true)->IsEnabled());
    Pass(2);
    EXPECT_EQ(Camera::Main()->orthographicSize, whole);
    EXPECT_EQ(Find("Canvas/Hud").GetComponent<Animator>()->State(), "Close");

    boss.ProcessDamage(DamageType::Range, {.physicsDamage = 1'000'000});
    const auto coins = [] {
        return SpawnFX::Instance().GetComponentsInChildren<FlyingCoinController>().size();
    };
    // Coins appear and vanish again, so a single look could miss them. The highest number within 4
    // seconds is kept.
    size_t most = 0;
    for (int i = 0; i < 40; ++i) {
        Pass(0.1f);
        most = std::max(most, coins());
    }
    EXPECT_GT(most, 5u);
}

class GreatAuntGloom : public BattleTest {};

TEST_F(GreatAuntGloom, StaysForSoup) {
    constexpr int kBeforeHerChair = 2;
    Begin(17, {0});
    TowerModel& tower = *SpawnTower::Instance().Get(2, 4);
    // The tower goes on the region in front of the chair and is moved there by hand, so that it
    // would cover the guest at the table.
    tower.StartBuild(2, 4, kBeforeHerChair);
    tower.Appear();
    tower.transform().SetPosition(
        BuildRegionManager::Instance().listRegions.at(kBeforeHerChair)->transform().Position());
    SpawnEnemy& gate = *SpawnEnemy::Existing();
    EnemyModel& boss = *gate.SpawnAdditionEnemyAtGate(25, 0);
    EnemyModel& guest = *gate.SpawnAdditionEnemyAtGate(21, 0);
    // Without this the battle would wait for more enemies, and there would be no victory to look
    // at.
    Battle().IsLastEnemyInBattle = true;
    Pass(6);
    const Vector3 chair = MapController::Instance().listMapDestination.at(0)->transform().Position();
    CharacterModel& hero = *Battle().ListActiveAlly.at(0);
    // The hero stands in front of the chair. His assigned place is set along with his position, so
    // that he doesn't walk off by himself; later he has to be found at least 0.8 to the side.
    hero.SetAssignedPosition(chair - Vector3{0, 0.3f});
    hero.transform().SetPosition(hero.GetAssignedPosition());
    boss.ProcessDamage(DamageType::Range, {.physicsDamage = 1'000'000});
    Pass(0.1f);
    // Only the boss was struck. The enemy sent beside her must fall with her in the same moment.
    EXPECT_FALSE(guest.IsAlive) << "her moods go with her";
    Pass(4.5f);
    const SceneObject& seated = Find("gloom_at_supper(Clone)/Guest");
    EXPECT_TRUE(seated.IsActive());
    EXPECT_TRUE(Camera::View().Contains(Vector2(seated.Position())));
    // The tower in front has turned nearly transparent.
    EXPECT_LT(tower.GetComponent<FigureRenderer>()->color.a, 0.3f) << "nothing hides her";
    EXPECT_GT(std::abs(hero.transform().Position().x - chair.x), 0.8f);
    // 4.6 seconds after the blow the result must still hold off.
    EXPECT_FALSE(Battle().IsGameOver) << "time to look";
    // Begins far above the places expected, so that the first look replaces it. The lowest place
    // over 5 seconds is kept, because a short return of the counters would be missed by one look
    // at the end.
    float lowest = 1000;
    for (int i = 0; i < 50; ++i) {
        Pass(0.1f);
        lowest = std::min(lowest, Find("Canvas/Hud/Top").LocalPosition().y);
    }
    EXPECT_GT(lowest, 100) << "the counters don't come back for a moment";
    EXPECT_TRUE(Find("Canvas/Popups/result(Clone)/Content/Victory/Guest").IsActive());
}

class OldGrudge : public BattleTest {};

TEST_F(OldGrudge, ShowsThroughTheButtonsInFrontOfHim) {
    Begin(5);
    // A reference and not a copy: each check below reads the transparency of that moment.
    const float& pause = Find("Canvas/Hud/Top/Pause").GetComponent<CanvasGroup>()->alpha;
    SpawnEnemy& gate = *SpawnEnemy::Existing();
    // An ordinary enemy goes first, to show that the button doesn't fade for just anyone.
    gate.SpawnAdditionEnemyAtGate(0, 0);
    Pass(1);
    EXPECT_EQ(pause, 1) << "for somebody small";
    EnemyModel& boss = *gate.SpawnAdditionEnemyAtGate(7, 0);
    // Long enough for the camera's visit to the boss to be over, so the button fades because of
    // where he stands.
    Pass(5);
    EXPECT_LT(pause, 0.5f);
    boss.ProcessDamage(DamageType::Range, {.physicsDamage = 1'000'000});
    // With him gone the button must be fully visible again, not just nearly.
    Pass(3);
    EXPECT_EQ(pause, 1);
}

// Each pair is a map and the boss who comes there: enemy 7 on map 5, 16 on map 11 and 25 on map
// 17.
INSTANTIATE_TEST_SUITE_P(OfTheCountries, Bosses,
                         testing::Values(Appearance{5, 7}, Appearance{11, 16}, Appearance{17, 25}));
