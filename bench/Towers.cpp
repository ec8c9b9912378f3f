// What 50 towers cost in a frame while they shoot at a crowd that never gets smaller; those of the branches with all that
// they can learn.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "app/Config.h"
#include "battle/GameData.h"
#include "data/GameConfig.h"
#include "data/Towers.h"
#include "enemies/EnemyModel.h"
#include "enemies/SpawnEnemy.h"
#include "runtime/App.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Template.h"
#include "runtime/storage/Files.h"
#include "save/SaveStores.h"
#include "towers/SpawnTower.h"
#include "towers/TowerModel.h"
#include "towers/TowerUltimate.h"
#include "towers/ui/BuildRegion.h"

using namespace varnholt;

// Towers take lowestLevel and the level above it by turns, so one function serves both plain
// towers and branches.
static void AtACrowd(benchmark::State& state, int lowestLevel) {
    const Log::Listener silence([](Log::Level, std::string_view) {});
    const std::string folder = std::filesystem::temp_directory_path() / "varnholt-bench";
    // Must come before the stores are opened, for they are to use this folder.
    Files::SetPrivateFolder(folder);  // nothing of the player's is read or kept
    SaveStores::Open();
    SceneObject::Copy(
        Template::FromText("tables", R"({"components": {"ReadDataEnemy": {}, "ReadDataTower": {}}})"));
    Config::Instance().LineCount = 3;
    SceneObject::Copy(
        Template::FromText("road", R"({"components": {"RoadLines": {"map": 0}, "LineManager": {}}})"));
    SceneObject::Copy(Template::FromText("camera", R"({"components": {"GameplayManager": {},
        "CameraHolderController": {}, "CameraController": {"cameraHolderController": ""}}})"));
    GameData& battle = GameData::Instance();
    const auto send = [&](float way) {
        EnemyModel& enemy = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(Random::Range(0, 7), 0);
        LineManager::RequestMove(enemy, *enemy.monsterPathData, way);
    };
    while (battle.ListActiveEnemy.size() < 400) send(Random::Range(0.f, 13.f));
    // Kind 1 is left out; the fullest battle in bench/Battle.cpp builds all four.
    constexpr int kShooting[] = {0, 2, 3};
    for (int i = 0; i < state.range(0); ++i) {
        // Ten spots to a row, so 50 towers fill five rows, from -2.6 up to 2.6.
        SceneObject::Copy(Template::Load("Maps/spot"), nullptr,
                          {float(i % 10) * 1.2f - 5.4f, float(i / 10) * 1.3f - 2.6f});
        // The number of the tower serves as its region, which holds as long as these spots are the
        // only ones. Six towers in a row cover all pairs of kind and level: number 5 gets kind 3
        // and lowestLevel + 1.
        const TowerModel& tower = SpawnTower::Instance().Build(kShooting[i % 3], lowestLevel + i % 2, i);
        // A tower may have no such controller, and then it learns nothing.
        if (tower.towerUltimateController)
            for (const int skill : {0, 1, 0, 1, 0, 1}) tower.towerUltimateController->BuyStep(skill);
    }
    battle.IsGameStart = true;
    // Shared by the warm-up and the measured loop, so both fill the crowd up in the same way, with
    // newcomers at the start of the road.
    const auto frame = [&] {
        while (battle.ListActiveEnemy.size() < 400) send(0);
        App::Frame(1 / 60.f);
    };
    // Five seconds of battle pass unmeasured, so that the towers are already at work when the
    // clock starts.
    for (int i = 0; i < 300; ++i) frame();
    for (auto _ : state) frame();
    // A copy, since destroying the roots may change the list that is walked through.
    const std::vector<SceneObject*> roots = SceneObject::Roots();
    for (SceneObject* root : roots) root->Destroy();
    App::Frame(0);
    std::filesystem::remove_all(folder);
}
static void TowersAtACrowd(benchmark::State& state) { AtACrowd(state, 1); }
static void BranchesAtACrowd(benchmark::State& state) { AtACrowd(state, TowerParameter::kFirstBranch); }
// Without towers it shows what the crowd alone costs, to be taken off the result with 50.
BENCHMARK(TowersAtACrowd)->Arg(0)->Arg(50)->Unit(benchmark::kMicrosecond);
BENCHMARK(BranchesAtACrowd)->Arg(50)->Unit(benchmark::kMicrosecond);
