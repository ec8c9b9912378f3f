// What a frame of the fullest battle costs: a crowd on the last map that never gets smaller, towers with all that they
// can learn, three heroes with their pets. Aim: under 1 ms on one core when nothing is drawn, 16 ms with drawing.
#include <benchmark/benchmark.h>

#include "app/MiddleDelivery.h"
#include "battle/GameData.h"
#include "battle/UIRootController.h"
#include "data/Towers.h"
#include "enemies/EnemyModel.h"
#include "enemies/SpawnEnemy.h"
#include "heroes/HeroesManager.h"
#include "heroes/HeroModel.h"
#include "Program.h"
#include "runtime/base/Random.h"
#include "runtime/render/Screen.h"
#include "runtime/scene/Template.h"
#include "towers/SpawnTower.h"
#include "towers/TowerModel.h"
#include "towers/TowerUltimate.h"
#include "towers/ui/BuildRegion.h"
#include "towers/ui/NewTowerPopup.h"

using namespace varnholt;

namespace {

// The crowd is filled up to kEnemies again at the start of every step, so each measured frame has
// at least that many to begin with.
constexpr int kLastMap = 17, kEnemies = 400;

class FullestBattle : public Program {
public:
    // The base class has started the whole game before this body runs. The parameter heroes is
    // moved from by then, so the body reads the member through this->heroes.
    FullestBattle(Picture picture, int towers, std::vector<int> heroes)
        : Program(picture), heroes(std::move(heroes)) {
        // The same seed in each run gives the same random numbers, so that runs can be compared.
        Random::Seed(1);
        OwnEverything();
        MiddleDelivery::Instance().MapIDSelected = kLastMap;
        MiddleDelivery::Instance().ListHeroesIdsSelected = this->heroes;
        Scenes::Load("Gameplay");
        Frames(2);
        Gameplay::UIRootController::Instance().newTowerInformationUIManager->CustomCancelInvoke(
            &NewTowerInformationUIManager::InitNewTowerInformationPanel);
        for (int i = 0; i < towers; ++i) AddTower(i);
        Battle().IsGameStart = true;
        for (int i = 0; i < 300; ++i) Step();
    }

    // In the first call frames is still 0, so Send spreads those first 400 enemies over the road.
    void Step() {
        while (Battle().ListActiveEnemy.size() < kEnemies) Send();
        // Set anew in each step, so that what enemies take by getting in doesn't add up.
        Battle().CurrentHealth = 20;
        constexpr int kBetweenCasts = 600;
        // Casts fall on steps 600, 1200 and so on, with the 300 steps of the constructor counted.
        if (++frames % kBetweenCasts == 0)
            for (const int id : heroes)
                HeroesManager::Instance().CastHeroSkillToAssignedPosition(
                    id, HeroesManager::Instance().GetHero(id)->transform().Position());
        Frames(1);
    }

private:
    static GameData& Battle() { return GameData::Instance(); }

    // The map has fewer places; the others lie between them.
    static void AddTower(int number) {
        // Ten to a row: tower 49 stands in column 9 of row 4, at 5.4 and 2.6.
        SceneObject::Copy(Template::Load("Maps/spot"), nullptr,
                          {float(number % 10) * 1.2f - 5.4f, float(number / 10) * 1.3f - 2.6f});
        // Relies on the spot just copied being the last entry of the list.
        const int region = int(BuildRegionManager::Instance().listRegions.size()) - 1;
        // Eight numbers in a row give four kinds in two branches: 6 gives kind 2 and, by 6 / 4 % 2
        // = 1, the second branch.
        const TowerModel& tower =
            SpawnTower::Instance().Build(number % 4, TowerParameter::kFirstBranch + number / 4 % 2, region);
        for (const int skill : {0, 1, 0, 1, 0, 1}) tower.towerUltimateController->BuyStep(skill);
    }

    // From now on anywhere on the way, at first all over it.
    void Send() {
        EnemyModel& enemy = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(Random::Range(0, 7), 0);
        if (frames == 0) LineManager::RequestMove(enemy, *enemy.monsterPathData, Random::Range(0.f, 13.f));
    }

    const std::vector<int> heroes;
    int frames = 0;
};

void Battle(benchmark::State& state, Program::Picture picture) {
    const int hero = int(state.range(1));
    // A negative first hero means none; 9 gives heroes 9, 10 and 11, the last that OwnEverything
    // unlocks.
    FullestBattle battle(picture, int(state.range(0)),
                         hero < 0 ? std::vector<int>{} : std::vector<int>{hero, hero + 1, hero + 2});
    for (auto _ : state) battle.Step();
    if (picture == Program::Picture::Drawn) state.counters["draw calls"] = Screen::DrawCalls();
}

void Fullest(benchmark::State& state) { Battle(state, Program::Picture::None); }
void FullestDrawn(benchmark::State& state) { Battle(state, Program::Picture::Drawn); }

}  // namespace

// The first pair is the crowd alone and the second adds the towers, so the differences show what
// towers and heroes cost.
BENCHMARK(Fullest)
    ->ArgNames({"towers", "first hero"})
    ->Args({0, -1})
    ->Args({50, -1})
    ->Args({50, 0})
    ->Args({50, 3})
    ->Args({50, 6})
    ->Args({50, 9})
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(3000);
// Steps 301 to 600 are measured, so the only cast falls on the last of them.
BENCHMARK(FullestDrawn)
    ->ArgNames({"towers", "first hero"})
    ->Args({50, 0})
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(300);
