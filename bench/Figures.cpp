// A crowded battle shows some 400 figures, and each is posed anew in every frame.
#include <benchmark/benchmark.h>

#include "runtime/animation/Animator.h"
#include "runtime/App.h"

using namespace runtime;

static void PoseFigures(benchmark::State& state) {
    const Figure* const figures[] = {&Figure::Load("enemy_0"), &Figure::Load("enemy_7"),
                                     &Figure::Load("hero_0"), &Figure::Load("soldier_l3")};
    const auto count = size_t(state.range(0));
    // Made once and filled anew for each figure, so making them isn't measured.
    Figure::Motion motion;
    Figure::Pose pose;
    float time = 0;
    for (auto _ : state) {
        for (size_t i = 0; i < count; ++i) {
            // Neighbours differ in figure and clip: number 5 takes the second figure and its clip
            // 5 % the number of its clips, which must not be 0.
            const Figure& figure = *figures[i % std::size(figures)];
            figure.Move(&figure.Clips()[i % figure.Clips().size()], time, motion);
            figure.Arrange(motion, {}, pose);
            // Nobody reads the pose; without this the compiler might drop the work.
            benchmark::DoNotOptimize(pose);
        }
        // Runs in steps of 0.016 s to just past half a second, then starts again at 0.
        time = time < 0.5f ? time + 0.016f : 0;
    }
}
BENCHMARK(PoseFigures)->Arg(1)->Arg(400)->Unit(benchmark::kMicrosecond);

static void StepAnimators(benchmark::State& state) {
    SceneObject& crowd = SceneObject::Create("Crowd");
    for (int i = 0; i < state.range(0); ++i) {
        SceneObject& unit = SceneObject::Create("Unit", &crowd);
        unit.AddComponent<FigureRenderer>().figure.SetFigure(&Figure::Load("enemy_0"));
        unit.AddComponent<Animator>().Play("Run");
    }
    for (auto _ : state) App::Frame(1 / 60.f);
    // All units are children of the crowd, so they go with it.
    crowd.Destroy();
    App::Frame(0);
}
BENCHMARK(StepAnimators)->Arg(400)->Unit(benchmark::kMicrosecond);
