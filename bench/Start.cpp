// What a player waits for: the first picture, each scene, and each popup when it opens for the first time. And how much
// memory all of that takes.
#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdio>
#include <ctime>
#include <fstream>
#include <memory>

#include "app/MiddleDelivery.h"
#include "app/ScenePopups.h"
#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "data/Towers.h"
#include "enemies/SpawnEnemy.h"
#include "Program.h"
#include "runtime/App.h"
#include "runtime/render/Screen.h"
#include "towers/SpawnTower.h"
#include "towers/ui/BuildRegion.h"

using namespace varnholt;

namespace {

constexpr double kFirstPicture = 300, kScene = 150, kPopup = 100;  // milliseconds

double ProcessorTime() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

// The clock on the wall, and the work of the main thread: on a busy machine only the latter says something, and where
// there is no graphics card, threads of the system do its work.
template <class Work>
void Measure(const std::string& what, double aim, Work work) {
    const auto start = std::chrono::steady_clock::now();
    const double before = ProcessorTime();
    work();
    const double worked = ProcessorTime() - before;
    const double waited =
        std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
    std::printf("%-32s %5.0f ms, %4.0f of work; aim %3.0f%s\n", what.c_str(), waited, worked, aim,
                std::min(waited, worked) > aim ? "  TOO LONG" : "");
}

// Without a graphics card, libraries of the system for drawing take a third of it.
void PrintMemory(const std::string& when) {
    std::ifstream status("/proc/self/status");
    double all = 0, most = 0, files = 0;
    for (std::string word; status >> word;) {
        if (word == "VmRSS:") status >> all;
        if (word == "VmHWM:") status >> most;
        if (word == "RssFile:") status >> files;
    }
    std::printf("memory %-25s %5.0f MB, %4.0f of it programs and libraries; %4.0f at most, aim 300\n",
                when.c_str(), all / 1024, files / 1024, most / 1024);
    std::fflush(stdout);
}

void OpenAllPopups() {
    std::vector<Ref<ScenePopups>> groups;
    for (SceneObject* root : SceneObject::Roots())
        for (ScenePopups* group : root->GetComponentsInChildren<ScenePopups>()) groups.emplace_back(group);
    for (const Ref<ScenePopups>& group : groups)
        for (size_t i = 0; group && i < group->popups.size(); ++i) {
            const Ref<SceneObject> popup = group->popups[i];
            Measure("    " + popup->Path(), kPopup, [&] {
                group->Open(popup);
                Program::Frames(1);
            });
            const Ref<SceneObject> made = &ScenePopups::Made(*popup);
            if (auto* open = made->GetComponent<IPopup>(); open->isOpen) open->GoBack();
            for (int frame = 0; frame < 4; ++frame) App::Frame(0.2f);
            if (made) made->SetActive(false);  // else its back key led to another scene
        }
}

void Waiting(benchmark::State& state, bool popups) {
    for (auto _ : state) {
        std::unique_ptr<Program> program;
        Measure("first picture", kFirstPicture,
                [&] { program = std::make_unique<Program>(Program::Picture::Drawn); });
        Program::OwnEverything();
        MiddleDelivery::Instance().ListHeroesIdsSelected = {2};
        MiddleDelivery::Instance().MapIDSelected = 0;  // has new towers, for their popup
        for (const char* scene : {"WorldMap", "Gameplay", "MainMenu", "WorldMap"}) {
            Measure(scene, kScene, [&] {
                Scenes::Load(scene);
                Program::Frames(2);
            });
            Program::Frames(12);
            std::printf("    %d draw calls, %zu MB of pictures\n", Screen::DrawCalls(),
                        Screen::PixelsOfPictures() * 4 >> 20);
            if (popups) OpenAllPopups();
        }
        PrintMemory("after these scenes");
    }
}

void ForScenes(benchmark::State& state) { Waiting(state, false); }
void ForPopups(benchmark::State& state) { Waiting(state, true); }

// Whoever gets in takes no lamp, and the next wave comes as soon as nobody is left.
void Fight(float seconds) {
    constexpr float kStep = 0.2f;  // in fast motion
    GameData& battle = GameData::Instance();
    for (const Ref<BuildRegionController>& spot : BuildRegionManager::Instance().listRegions)
        SpawnTower::Instance().Build(spot->regionID % 4, TowerParameter::kFirstBranch, spot->regionID);
    for (; seconds > 0 && !battle.IsGameOver; seconds -= kStep) {
        battle.CurrentHealth = 20;
        if (SpawnEnemy::Instance().IsFieldClear()) GameplayManager::Instance().StartWave();
        App::Frame(kStep);
    }
}

// Two hours of battles on all maps.
void Evening(benchmark::State& state) {
    constexpr int kMaps = 18, kBattles = 36;
    constexpr float kBattle = 2 * 3600.f / kBattles;
    for (auto _ : state) {
        const Program program(Program::Picture::Drawn);
        Program::OwnEverything();
        MiddleDelivery::Instance().ListHeroesIdsSelected = {2, 5, 8};
        for (int i = 0; i < kBattles; ++i) {
            MiddleDelivery::Instance().MapIDSelected = i % kMaps;
            Scenes::Load("Gameplay");
            Program::Frames(2);
            Fight(kBattle);
            Scenes::Load("WorldMap");
            Program::Frames(60);
            PrintMemory("after battle " + std::to_string(i + 1));
        }
    }
}

}  // namespace

BENCHMARK(ForScenes)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(ForPopups)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(Evening)->Iterations(1)->Unit(benchmark::kSecond);
