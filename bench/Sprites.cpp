// What a frame full of pictures costs, apart from what the graphics card does with it.
#include <benchmark/benchmark.h>

#include "runtime/base/Random.h"
#include "runtime/render/Screen.h"
#include "runtime/render/SpriteRenderer.h"

using namespace runtime;

static void Sprites(benchmark::State& state) {
    Screen::Open(Screen::Kind::Unseen);
    SceneObject& root = SceneObject::Create("Sprites");
    for (int i = 0; i < state.range(0); ++i) {
        SpriteRenderer& renderer = SceneObject::Create("Sprite", &root).AddComponent<SpriteRenderer>();
        static constexpr const char* parts[] = {"head", "body", "arm_front", "leg_front", "leg_back"};
        // Twelve heroes with five parts make 60 pictures: number 13 takes hero 1 and, by 13 / 12 %
        // 5 = 1, the body.
        renderer.SetSprite("hero_" + std::to_string(i % 12) + "/" + parts[i / 12 % 5]);
        // A random order mixes the pictures, so sprites drawn one after another needn't share one.
        renderer.sortingOrder = Random::Range(0, 700);
        renderer.transform().SetLocalPosition({Random::Range(-6.f, 6.f), Random::Range(-3.f, 3.f)});
        renderer.transform().SetLocalAngles({0, 0, Random::Range(-30.f, 30.f)});
    }
    // The first frame is drawn outside the loop, so that what is done only once isn't measured.
    Screen::DrawFrame();
    for (auto _ : state) Screen::DrawFrame();
    state.counters["draw calls"] = Screen::DrawCalls();
    // The sprites go while the screen is still open.
    root.Destroy();
    Screen::Close();
}
BENCHMARK(Sprites)->Arg(200)->Arg(2000)->Unit(benchmark::kMillisecond);
