// What a player waits for, in milliseconds: the first picture of the program, and each scene until it is seen.
#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>

#include "app/MiddleDelivery.h"
#include "Game.h"
#include "runtime/App.h"
#include "runtime/render/Screen.h"
#include "runtime/scene/Scenes.h"
#include "runtime/storage/Files.h"

using namespace runtime;
using namespace varnholt;

template <class Work>
static double Milliseconds(Work work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

static void Waiting(benchmark::State& state) {
    const std::string folder = std::filesystem::temp_directory_path() / "varnholt-bench";
    Files::SetPrivateFolder(folder);
    Game::FindResources();
    for (auto _ : state) {
        state.counters["first picture"] = Milliseconds([] {
            Screen::Open(Screen::Kind::Unseen);
            Game::Start();
            App::Frame(0.02f);
        });
        MiddleDelivery::Instance().ListHeroesIdsSelected = {2};
        for (const char* scene : {"WorldMap", "Gameplay", "MainMenu"})
            state.counters[scene] = Milliseconds([&] {
                Scenes::Load(scene);
                for (int frame = 0; frame < 2; ++frame) App::Frame(0.02f);
            });
        Game::End();
        Screen::Close();
    }
    std::filesystem::remove_all(folder);
}
BENCHMARK(Waiting)->Iterations(1)->Unit(benchmark::kMillisecond);
