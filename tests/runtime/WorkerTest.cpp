/*
 * Checks work done on a second thread: a routine that awaits it, an exception thrown in it, and
 * the end of the program while it still runs. Results are read after the work is done, either
 * behind co_await or once IsDone() answers true, so the tests need no lock of their own.
 */
#include "runtime/time/Worker.h"

#include <gmock/gmock.h>
#include <SDL_error.h>

#include <thread>

#include "runtime/App.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"

using namespace runtime;

namespace {

class Waiter : public Component {
public:
    std::string result;

    Routine Wait() {
        // Held by the routine and the work together, so the text lives on whichever of them ends
        // first.
        const auto shared = std::make_shared<std::string>();
        const Worker worker([shared, main = std::this_thread::get_id()] {
            *shared = std::this_thread::get_id() == main ? "main thread" : "worked";
        });
        co_await worker;
        result = *shared;
    }
};

}  // namespace

TEST(Worker, ARoutineWaitsForWhatAnotherThreadDoes) {
    Waiter& waiter = SceneObject::Create("waiter").AddComponent<Waiter>();
    waiter.Wait();
    EXPECT_EQ(waiter.result, "") << "never in the call that starts it";
    // Real time has to pass for the other thread, while App::Frame is what resumes the routine.
    // The limit keeps a failure from hanging the test.
    for (int i = 0; i < 5000 && waiter.result.empty(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        App::Frame(0.001f);
    }
    EXPECT_EQ(waiter.result, "worked");
    waiter.object().Destroy();
}

TEST(Worker, AnExceptionIsLoggedAndEndsOnlyTheWork) {
    std::string logged;
    Log::Listener listener([&](Log::Level, std::string_view line) { logged += line; });
    const Worker worker([] { throw std::runtime_error("out of wool"); });
    while (!worker.IsDone()) std::this_thread::yield();
    EXPECT_THAT(logged, testing::HasSubstr("out of wool"));
    EXPECT_TRUE(Worker().IsDone());
}

TEST(WorkerDeathTest, TheProgramEndsWhenTheWorkHas) {
    // Runs the statement in a freshly started process, which suits a program that already has
    // threads.
    testing::FLAGS_gtest_death_test_style = "threadsafe";
    EXPECT_EXIT(
        {
            Worker([] {
                SDL_SetError("what only this thread knows");
                while (!Worker::IsProgramEnding()) std::this_thread::yield();
                std::this_thread::sleep_for(std::chrono::milliseconds(50));
                std::fputs("finished", stderr);
            });
            std::exit(0);
        },
        testing::ExitedWithCode(0), "finished");
}
