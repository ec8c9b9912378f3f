/*
 * Drives scene loading and a background task through App::Frame. The first test checks that the
 * switcher already in place outlives a second load of the same scene; the other checks that a
 * routine goes on in a later frame even if its task threw.
 */
#include <gtest/gtest.h>

#include <thread>

#include "app/GameApplication.h"
#include "app/ThreadedTask.h"
#include "runtime/App.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"

using namespace varnholt;

TEST(GameApplication, TheFirstSwitcherStaysAndLoadsScenes) {
    Template::FromText("Scenes/Attic",
                       R"({"children": {"Switcher": {"components": {"GameApplication": {}}}}})");
    Scenes::Load("Attic");
    App::Frame(0.1f);
    GameApplication& first = GameApplication::Instance();
    const size_t roots = SceneObject::Roots().size();
    first.LoadScene("Attic");
    // The load asked for above is still pending in this frame, so another request is refused.
    EXPECT_FALSE(Scenes::Load("Attic")) << "one scene at a time";
    App::Frame(0.1f);
    EXPECT_EQ(first.GetCurrentSceneName(), "Attic");
    EXPECT_EQ(&GameApplication::Instance(), &first);
    EXPECT_EQ(SceneObject::Roots().size(), roots) << "the copy of the second scene has gone";
    // The switcher outlives a scene load, so the test has to remove it itself.
    first.object().Destroy();
}

TEST(ThreadedTask, ARoutineWaitsForItsTask) {
    class Waiting : public CustomComponent {
    public:
        std::string steps;
        Routine Work(bool fail) {
            const auto checker = std::make_shared<TaskCompleteChecker>();
            const auto task = [checker, fail] {
                // Set before the throw, as nothing after it would run and the flag would stay
                // false.
                checker->isTaskCompleted = true;
                if (fail) throw std::runtime_error("no such cloud");
            };
            co_await WaitForThreadedTaskWithChecker(task, checker, ThreadPriority::Lowest);
            steps += "done";
        }
    };
    std::string log;
    std::atomic<bool> logged = false;
    const Log::Listener listener([&](Log::Level, std::string_view line) {
        log += line;
        // Set after the text is appended, so that the line is complete when the spinning test
        // thread reads it.
        logged = true;
    });
    auto& waiting = SceneObject::Create("waiting").AddComponent<Waiting>();
    waiting.Work(true);
    while (!logged) std::this_thread::yield();
    EXPECT_EQ(waiting.steps, "") << "never in the frame that began it";
    EXPECT_EQ(log, "worker: no such cloud");
    App::Frame(0.1f);
    EXPECT_EQ(waiting.steps, "done");
    waiting.object().Destroy();
}
