/*
 * Plays battles on the maps and checks that roads, waves, building spots and those who walk there
 * fit together. Begin starts a map and sets up the shared state behind Battle() and the managers,
 * CallWave brings enemies and Pass lets time run, so the order of these calls decides what a check
 * sees. Some tests sweep the eighteen campaign maps, others look at one map with a peculiarity,
 * and the two suites at the end play desert and mountain maps wave after wave.
 */
#include <filesystem>
#include <set>

#include "app/Config.h"
#include "battle/Fixture.h"
#include "battle/IncomingWavePopup.h"
#include "battle/MapPicture.h"
#include "enemies/Lines.h"
#include "enemies/RoadPreview.h"
#include "enemies/SpawnEnemy.h"
#include "heroes/HeroesManager.h"
#include "modes/Fisher.h"
#include "play/RulePlayer.h"
#include "runtime/animation/Animator.h"
#include "runtime/physics/Physics.h"
#include "runtime/render/Camera.h"
#include "runtime/render/ParticleSystem.h"
#include "runtime/resources/Resources.h"
#include "save/FirstMeetings.h"
#include "screens/ScreenRules.h"
#include "towers/ui/BuildRegion.h"
#include "units/Presentation.h"

using namespace varnholt;

TEST_F(BattleTest, EveryMapHasWhatABattleNeeds) {
    int maps = 0;
    for (const auto& file : std::filesystem::directory_iterator(Resources::Root() + "/Maps")) {
        const std::string name = file.path().stem().string();
        if (!name.starts_with("map_")) continue;
        ++maps;
        // The managers below are reached through static access, so this copy has to be the one map
        // they speak for. It is destroyed before the next file is loaded.
        SceneObject& map = SceneObject::Copy(Template::Load("Maps/" + name));
        const int gates = LineManager::Current->GateCount();
        EXPECT_GE(gates, 1) << name;
        EXPECT_EQ(StartWavePositionManager::Instance().listStartPosition.size(), size_t(gates)) << name;
        EXPECT_GE(HeroStartPositionManager::Instance().listStartPosition.size(), 3u) << name;
        EXPECT_GE(map.FindChild("Spots")->ChildCount(), 6) << name;
        map.Destroy();
    }
    EXPECT_EQ(maps, 18 + 7 + 6) << "campaign, daily trials, cups";
}

TEST_F(BattleTest, EveryWaveIsAnnouncedByAllWhoCome) {
    for (int map = 0; map < 18; ++map) {
        Begin(map);
        auto& preview = Gameplay::UIRootController::Instance().incomingWavePopupController();
        const SceneObject& button = SceneObject::FindFirst<InMapStartWaveButton>()->object();
        // A reference: the loop itself moves the battle from wave to wave, because Init is told
        // the place and size of the button but not the wave.
        for (int& wave = Battle().CurrentWave; wave < Battle().TotalWave; ++wave) {
            SCOPED_TRACE(std::to_string(map) + ", wave " + std::to_string(wave));
            preview.Init(button.LocalPosition(), RectTransform::Of(button)->Size());
            size_t announced = 0;
            // The number follows two leading characters, which are cut off before it is read. The
            // sum over the kinds has to equal the list of the wave, so a kind left out is noticed.
            for (const EnemyPreview* kind : preview.GetComponentsInChildren<EnemyPreview>())
                announced += std::stoul(kind->amount->text.substr(2));
            EXPECT_EQ(announced, Battle().GetListEnemyWithWave(wave).size());
            const Rect box = RectTransform::Of(preview.object())->LocalRect();
            for (const Vector2 corner : {Vector2{box.x, box.y}, {box.x + box.width, box.y + box.height}})
                EXPECT_TRUE(Camera::View().Contains(Vector2(preview.transform().TransformPoint(corner))));
        }
    }
}

// The road of the fifth map leads through a fallen tree.
TEST_F(BattleTest, NobodyIsSeenInTheHollowLog) {
    Begin(4);
    Pass(6, 0.1f);
    for (const SceneObject* mark : SceneObject::FindFirst<ShadowRoad>()->transform().Children()) {
        const Vector3 at = mark->Position();
        // The log covers x from -3.4 to -0.5 and y from -0.2 to 0. Marks turned by 1 or more are
        // let through, for the road also crosses the log on a bridge.
        const bool inTheLog = std::abs(at.y + 0.1f) < 0.1f && at.x > -3.4f && at.x < -0.5f;
        EXPECT_FALSE(inTheLog && std::abs(mark->Rotation()) < 1 && mark->IsActive()) << at.x;
    }
    CallWave();
    Pass(0.1f);
    // This refers to the enemy himself and not to his place in the list, which he leaves inside
    // the log.
    const EnemyModel& enemy = *Battle().ListActiveEnemy.at(0);
    // Waits up to 400 steps of 0.1 seconds for the change and returns where it happened. He starts
    // outside, so the way in has to be asked for first; the other order would return at once.
    const auto passed = [&](bool inTunnel) {
        for (int i = 0; i < 400 && enemy.IsInTunnel != inTunnel; ++i) Pass(0.1f, 0.05f);
        return enemy.transform().Position().x;
    };
    EXPECT_NEAR(passed(true), -3.55f, 0.7f);
    EXPECT_FALSE(Battle().IsListActiveEnemyContainThis(&enemy));
    EXPECT_NEAR(passed(false), -0.45f, 0.7f);
    EXPECT_TRUE(Battle().IsListActiveEnemyContainThis(&enemy));
}

// The same road crosses it on a bridge, close to the way in. Who vanished there would get in unseen.
TEST_F(BattleTest, TheLargestAreSeenOnTheBridgeOverTheHollowLog) {
    constexpr int kOldGrudge = 7;
    Begin(4);
    EnemyModel& enemy = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(kOldGrudge, 0);
    for (int lane = 0; lane < Config::Instance().LineCount; ++lane) {
        enemy.SetPath(MonsterPathData(LineManager::GetLineIndex(0, lane), {-2, 1, 0}));
        for (int i = 0; i < 400 && enemy.transform().Position().y > -1; ++i) {
            Pass(0.1f, 0.05f);
            ASSERT_FALSE(enemy.IsInTunnel) << lane << " at " << enemy.transform().Position().y;
        }
        // Without this an enemy who never got across would pass, since the loop also ends after 40
        // seconds.
        EXPECT_LT(enemy.transform().Position().y, -1);
    }
}

TEST_F(BattleTest, WhoeverIsCalledBelowTheFliersComesToTheRoad) {
    Begin(10);
    const Vector2 place = LineManager::Current->GetPlaceForHelper({-5, -1.1f});
    EXPECT_TRUE(Physics::At(place, "Map").HasTag("Road")) << place.x << " " << place.y;
}

TEST_F(BattleTest, WhereRoadsJoinOneRowOfMarksIsEnough) {
    Begin(3);
    Pass(6, 0.1f);
    const std::vector<ShadowRoad*> roads =
        SceneObject::FindFirst<RoadPreviews>()->GetComponentsInChildren<ShadowRoad>();
    ASSERT_EQ(roads.size(), 2u);
    // Marks are compared whether they are active or not, so it is not enough to hide a doubled
    // one.
    for (const SceneObject* mark : roads[0]->transform().Children())
        for (const SceneObject* other : roads[1]->transform().Children())
            EXPECT_GT((mark->Position() - other->Position()).Length(), 0.3f);
}

TEST_F(BattleTest, EveryTowerCanBeTappedOnEverySpot) {
    for (int map = 0; map < 18; ++map) {
        Begin(map);
        const auto& spots = BuildRegionManager::Instance().listRegions;
        for (const Ref<BuildRegionController>& spot : spots) {
            spot->TryToClick();
            Pass(0.4f, 0.1f);
            EXPECT_EQ(screens::Faults(Find("Canvas/Towers/Buy")), "") << map << " " << spot->regionID;
        }
    }
}

TEST_F(BattleTest, TheHighestSpotsHaveRoomForARoof) {
    // Height kept free above a spot. With a view from -5 to 5, a spot has to lie below 3.3.
    constexpr float kRoof = 1.7f;
    for (int map = 0; map < 18; ++map) {
        Begin(map);
        for (const Ref<BuildRegionController>& spot : BuildRegionManager::Instance().listRegions)
            EXPECT_GT(Camera::View().y + Camera::View().height, spot->transform().Position().y + kRoof)
                << map << " " << spot->regionID;
    }
}

// He begins with the battle and shows what he has caught.
TEST_F(BattleTest, TheAnglerFishesForGold) {
    Begin(1);
    auto& angler = *SceneObject::FindFirst<FisherController>();
    angler.cooldownTime = 2;
    Pass(3);
    EXPECT_EQ(angler.Ensure<MapPicture>().Marker("fisher")->GetComponent<Animator>()->State(), "Idle");
    for (const int boots : {-1, 100}) {  // only gold, only boots
        angler.chanceToSuccessFishing = boots;
        Battle().IsGameStart = true;
        const int money = Battle().Money;
        // Longer than one cooldown of 2 seconds and shorter than two, so a single catch is
        // counted.
        Pass(3.5f);
        EXPECT_EQ(Battle().Money - money, boots < 0 ? angler.goldAmount : 0);
        Battle().IsGameStart = false;
        Pass(0.5f);
    }
}

TEST_F(BattleTest, NowAndThenItSnowsInTheMountains) {
    Begin(12);
    auto& snow = *SceneObject::FindFirst<SnowfallEffect>();
    const auto& flakes = *snow.GetComponent<ParticleSystem>();
    Pass(0.1f);
    EXPECT_EQ(flakes.CurrentState(), ParticleSystem::State::Playing);
    // Waits out the longest spell of snow and further down the longest rest, as the actual times
    // may be shorter.
    Pass(snow.playTimeMax, 0.1f);
    EXPECT_EQ(flakes.CurrentState(), ParticleSystem::State::Stopped);
    Pass(snow.restTimeMax, 0.1f);
    EXPECT_EQ(flakes.CurrentState(), ParticleSystem::State::Playing);
}

class DesertBattle : public BattleTest, public testing::WithParamInterface<int> {};

TEST_P(DesertBattle, IsWonWhenAllWhoComeAreBeaten) {
    Begin(GetParam());
    std::set<int> met;
    for (int second = 0; second < 1000 && !Battle().IsVictory; ++second) {
        CallWave();
        Pass(1, 0.05f);
        // Noted before SendEverybodyHome clears the field, or they would be missing from the set.
        for (const EnemyModel* enemy : Battle().ListActiveEnemy) met.insert(enemy->Id);
        SendEverybodyHome();
    }
    EXPECT_TRUE(Battle().IsVictory) << Battle().TotalEnemy << " left in wave " << Battle().CurrentWave;
    EXPECT_EQ(Battle().TotalEnemy, 0);
    for (const int id : Battle().ListEnemyID) {
        EXPECT_TRUE(met.contains(id)) << "enemy " << id;
        EXPECT_TRUE(UnlockedEnemies::EnemyAppeared(id)) << "the guide knows enemy " << id;
    }
}

// The end of a Range is left out, so these are maps 7 to 11.
INSTANTIATE_TEST_SUITE_P(Maps, DesertBattle, testing::Range(7, 12));

class MountainBattle : public BattleTest, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(Maps, MountainBattle, testing::Range(12, 18));

// Among towers, soldiers and a hero, so that all have somebody to try their skills on.
TEST_P(MountainBattle, AllWhoAreAnnouncedCome) {
    Begin(GetParam(), {2});
    ASSERT_EQ(Scenes::Active(), "Gameplay");
    Battle().Money = 4000;
    RulePlayer player{{}};
    const std::set<int> announced(Battle().ListEnemyID.begin(), Battle().ListEnemyID.end());
    std::set<int> seen;
    // Ends early once everybody announced was seen. Somebody who was not announced keeps the sets
    // unequal, so the time runs out and the check below fails.
    for (int second = 0; second < 600 && seen != announced; ++second) {
        player.Act();
        CallWave();
        Pass(1, 0.05f);
        // Filled up each second, so that enemies who get through do not end the battle before the
        // rest have come.
        Battle().CurrentHealth = 20;
        for (const EnemyModel* enemy : Battle().ListActiveEnemy) seen.insert(enemy->Id);
        // Enemies have up to thirty seconds to use their skills before the field is cleared, for
        // the first time at second 29.
        if (second % 30 == 29) SendEverybodyHome();
    }
    EXPECT_EQ(seen, announced);
    // Nothing is compared after this; skills still under way get 20 more seconds in which a
    // failure would show.
    Pass(20, 0.05f);
}
