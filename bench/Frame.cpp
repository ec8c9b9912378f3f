// What a frame costs the runtime when nothing is drawn: 2,000 objects with a picture, a collider and a frame step.
#include <benchmark/benchmark.h>

#include "runtime/App.h"
#include "runtime/physics/Collider.h"
#include "runtime/render/SpriteRenderer.h"

using namespace runtime;

namespace {

// Walks around a point, a little slower or faster than its neighbours.
class Walker : public Component {
public:
    Vector2 middle;
    float angle = 0, speed = 0;

protected:
    void OnFrame() override {
        angle += speed * Clock::DeltaTime();
        transform().SetLocalPosition({middle.x + std::cos(angle), middle.y + std::sin(angle)});
    }
};

class Still : public Component {
    void OnFrame() override { benchmark::DoNotOptimize(this); }
};

template <class Step>
SceneObject& NewUnit(int number) {
    SceneObject& unit = SceneObject::Create("unit");
    unit.tag = "Enemy";
    unit.SetPosition({float(number % 50) * 0.25f - 6, float(number / 50) * 0.15f - 3});
    unit.AddComponent<SpriteRenderer>();
    unit.AddComponent<BoxCollider>().size = {0.3f, 0.5f};
    unit.AddComponent<Step>();
    return unit;
}

void Run(benchmark::State& state) {
    for (int i = 0; i < 10; ++i) App::Frame(1 / 60.f);
    for (auto _ : state) App::Frame(1 / 60.f);
    App::End();
}

void StillObjects(benchmark::State& state) {
    for (int i = 0; i < 2000; ++i) NewUnit<Still>(i);
    Run(state);
}

// All of them move, and 50 shots feel for whom they touch.
void MovingObjects(benchmark::State& state) {
    for (int i = 0; i < 2000; ++i) {
        auto& walker = *NewUnit<Walker>(i).GetComponent<Walker>();
        walker.middle = walker.transform().Position();
        walker.speed = 0.5f + float(i % 7) * 0.1f;
        if (i % 40 == 0) walker.GetComponent<BoxCollider>()->touches = "Enemy";
    }
    Run(state);
}

}  // namespace

BENCHMARK(StillObjects)->Unit(benchmark::kMicrosecond);
BENCHMARK(MovingObjects)->Unit(benchmark::kMicrosecond);
