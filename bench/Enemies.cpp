// What a crowd of enemies costs in a frame: they walk, are hit, fight soldiers, get in and are replaced.
#include <benchmark/benchmark.h>

#include "app/Config.h"
#include "app/ModeManager.h"
#include "battle/GameData.h"
#include "data/GameConfig.h"
#include "enemies/EnemyModel.h"
#include "enemies/SpawnEnemy.h"
#include "runtime/App.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Template.h"

using namespace varnholt;

static void CrowdOnTheRoad(benchmark::State& state) {
    const Log::Listener silence([](Log::Level, std::string_view) {});
    ModeManager::Instance().gameMode = GameMode::DailyTrialMode;  // nothing of the player's is read or kept
    SceneObject::Create("Tables").AddComponent<ReadDataEnemy>();
    Config::Instance().LineCount = 3;
    SceneObject::Copy(
        Template::FromText("road", R"({"components": {"RoadLines": {"map": 0}, "LineManager": {}}})"));
    SceneObject::Copy(Template::FromText("camera", R"({"components": {
        "CameraHolderController": {}, "CameraController": {"cameraHolderController": ""}}})"));
    GameData& battle = GameData::Instance();
    const auto count = size_t(state.range(0));
    // The way is how far along the road the enemy starts: anywhere up to 13 for the first crowd, 0
    // for those that replace others.
    const auto send = [&](float way) {
        EnemyModel& enemy = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(Random::Range(0, 7), 0);
        LineManager::RequestMove(enemy, *enemy.monsterPathData, way);
    };
    while (battle.ListActiveEnemy.size() < count) send(Random::Range(0.f, 13.f));
    // Filling up is part of the measured time, and comes before the hits, so the list isn't empty
    // when an enemy is picked from it.
    for (auto _ : state) {
        while (battle.ListActiveEnemy.size() < count) send(0);
        // The size is asked again for each hit, since a hit may shorten the list. As an index, the
        // number drawn must stay below the upper bound.
        for (int i = 0; i < 3; ++i)
            battle.ListActiveEnemy[size_t(Random::Range(0, int(battle.ListActiveEnemy.size())))]
                ->ProcessDamage(DamageType::Range, {.physicsDamage = 20});
        App::Frame(1 / 60.f);
    }
    // The roots are copied first, so that destroying them can't disturb the loop over them.
    const std::vector<SceneObject*> roots = SceneObject::Roots();
    for (SceneObject* root : roots) root->Destroy();
    App::Frame(0);
}
BENCHMARK(CrowdOnTheRoad)->Arg(400)->Unit(benchmark::kMicrosecond);
