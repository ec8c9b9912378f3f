/*
 * Drives the clock, delayed calls, routines and tweens with frames of chosen length and compares
 * what is heard. A Labourer notes words, which InFrames and During hand back for the span they
 * cover, as in "w.work " with the object's name in front; Logged hands back the error lines. An
 * action filed in Probe::acts runs when its word is noted, which lets a test step in during a hook
 * or call. Scale and fixed step belong to the whole program, so the fixture puts them back.
 */
#include <cmath>

#include "runtime/Probe.h"
#include "runtime/time/Tween.h"

using namespace runtime;

namespace {

// Waits and calls write a word each into what is heard.
class Labourer : public Probe {
public:
    void Work() { Note("work"); }
    void Fail() { throw std::runtime_error("broken"); }

    Routine Wait(float seconds) {
        Note("begin");
        co_await Seconds{seconds};
        Note("end");
    }
    Routine Break() {
        co_await NextFrame();
        throw std::runtime_error("broken");
    }
    Routine EachKind() {
        co_await NextFrame();
        Note("next");
        co_await EndOfFrame();
        Note("last");
        co_await RealSeconds{0.1f};
        Note("real");
        bool open = false;
        Invoke(&Labourer::Work, 0);
        // Holds from the second frame after this one, so the delayed Work is heard one frame
        // before "until".
        co_await Until([&, frame = Clock::FrameCount()] { return open = Clock::FrameCount() > frame + 1; });
        Note("until");
        // Awaiting a routine starts it at once, with "begin" in the same frame, and goes on here
        // after its end.
        co_await Wait(0);
        Note("other");
    }
    Routine WaitFor(std::function<bool()> holds) {
        co_await Until(holds);
        Note("never");
    }
    Routine StopItself() {
        co_await NextFrame();
        // Stopping from within does not cut the code off here: it runs on to the next co_await and
        // is not resumed from there.
        StopRoutines();
        Note("stopped");
        co_await NextFrame();
        Note("never");
    }
    Routine EndItsObject() {
        co_await NextFrame();
        object().Destroy();
        co_await NextFrame();
        Note("never");
    }

protected:
    // Empty, so that the per-frame hooks add no words to the texts compared.
    void OnFrame() override {}
    void OnFixedStep() override { ++fixedSteps; }
    void OnLateFrame() override {}

public:
    int fixedSteps = 0;
};

struct TimeTest : RuntimeTest {
    SceneObject& object = SceneObject::Create("w");
    Labourer& worker = object.AddComponent<Labourer>();
    TimeTest() {
        InFrames(1);
        Logged();
    }
    ~TimeTest() override {
        Clock::SetScale(1);
        Clock::SetFixedStep(0.02f);
    }
};

}  // namespace

TEST_F(TimeTest, GameTimeIsScaledAndStepsEvenly) {
    const double game = Clock::Time(), real = Clock::RealTime();
    Clock::SetScale(2);
    for (int i = 0; i < 10; ++i) App::Frame(0.1f);
    EXPECT_NEAR(Clock::Time() - game, 2, 1e-5);
    EXPECT_NEAR(Clock::RealTime() - real, 1, 1e-5);
    EXPECT_FLOAT_EQ(Clock::DeltaTime(), 0.2f);
    EXPECT_FLOAT_EQ(Clock::UnscaledDeltaTime(), 0.1f);
    EXPECT_NEAR(worker.fixedSteps, 100, 1);

    // A paused battle: time creeps, and a change of the step does not cause a burst of steps.
    Clock::SetScale(0.001f);
    Clock::SetFixedStep(0.0001f);
    worker.fixedSteps = 0;
    // 100 frames of 1/60 s at a scale of 0.001 make 0.00167 s of game time, which holds 16 steps
    // of 0.0001 s.
    for (int i = 0; i < 100; ++i) App::Frame(1 / 60.f);
    EXPECT_NEAR(worker.fixedSteps, 16, 1);
}

TEST_F(TimeTest, DelayedCallsCountGameTimeAsItPasses) {
    worker.Invoke(&Labourer::Work, 1);
    Clock::SetScale(0.001f);
    // These frames pass 0.002 s of game time and the next nine 0.9 s, so the call due after 1 s
    // comes in the tenth, at 1.002 s.
    EXPECT_EQ(InFrames(20, 0.1f), "");
    Clock::SetScale(1);
    object.SetActive(false);
    EXPECT_EQ(InFrames(9, 0.1f), "") << "disabled hook alone";
    EXPECT_EQ(InFrames(1, 0.1f), "w.work ") << "also while the object is inactive";

    worker.Invoke(&Labourer::Work, 0);
    // Stands between two working calls to show that its exception is logged and does not hold up
    // the next one.
    worker.Invoke(&Labourer::Fail, 0);
    worker.Invoke(&Labourer::Work, 0);
    worker.InvokeRepeating(&Labourer::Work, 0.1f, 0.2f);
    EXPECT_EQ(InFrames(1, 0.05f), "w.work w.work ");
    EXPECT_EQ(Logged(), "w: Labourer.delayed call: broken\n");
    // Between 0.05 s and 0.45 s the repeated call falls due twice, at 0.1 s and 0.3 s.
    EXPECT_EQ(InFrames(8, 0.05f), "w.work w.work ");
    worker.CancelInvoke(&Labourer::Work);
    EXPECT_EQ(InFrames(8, 0.05f), "");
}

TEST_F(TimeTest, ARoutineWaitsAsItSays) {
    Routine routine;
    EXPECT_EQ(During([&] { routine = worker.Wait(0); }), "w.begin ") << "runs at once up to its first wait";
    EXPECT_EQ(InFrames(1), "w.end ");
    EXPECT_FALSE(routine.IsRunning());
    worker.Invoke(&Labourer::Work, 0);
    Probe::acts["w.work"] = [this](Probe&) { worker.Wait(0); };
    EXPECT_EQ(InFrames(1), "w.work w.begin ") << "goes on in the next frame, when all has its place";
    EXPECT_EQ(InFrames(1), "w.end ");

    worker.EachKind();
    // Game time stands still from here, yet RealSeconds{0.1f} ends after two frames of 0.06 s, and
    // a delay of 0 needs no game time to fall due.
    Clock::SetScale(0);
    EXPECT_EQ(InFrames(1), "w.next w.last ");
    EXPECT_EQ(InFrames(1, 0.06f), "");
    EXPECT_EQ(InFrames(1, 0.06f), "w.real ");
    EXPECT_EQ(InFrames(1), "w.work ");
    EXPECT_EQ(InFrames(1), "w.until w.begin ");
    Clock::SetScale(1);
    EXPECT_EQ(InFrames(2), "w.end w.other ");
}

TEST_F(TimeTest, ARoutineEndsWithItsObjectsActivity) {
    // Both note "begin" right here, before the frames that InFrames listens to, so it does not
    // appear in the text below.
    Routine first = worker.Wait(0.01f);
    worker.Wait(0.01f);
    first.Stop();
    EXPECT_EQ(InFrames(3), "w.end ") << "one of two was stopped";

    SceneObject& parent = SceneObject::Create("parent");
    object.SetParent(&parent);
    worker.Wait(0.01f);
    parent.SetActive(false);
    worker.Wait(0.01f);  // runs to its first wait, no further
    parent.SetActive(true);
    EXPECT_EQ(InFrames(3), "") << "becoming active again does not resume it";

    worker.SetEnabled(false);
    worker.Wait(0);
    EXPECT_EQ(InFrames(2), "w.end ") << "a disabled component's routines go on";
    worker.Break();
    worker.StopItself();
    EXPECT_EQ(InFrames(3), "w.stopped ");
    EXPECT_EQ(Logged(), "parent/w: Labourer.routine: broken\n");
    bool asked = false;
    // The condition stops its own routine and then answers true. The stop has to win, so "never"
    // must not be heard.
    worker.WaitFor([&] {
        worker.StopRoutines();
        return asked = true;
    });
    EXPECT_EQ(InFrames(3), "");
    EXPECT_TRUE(asked);
    worker.EndItsObject();
    EXPECT_EQ(InFrames(3), "w.destroy ");
}

TEST_F(TimeTest, WhatIsBegunInTheLastHooksDiesToo) {
    for (const bool componentAlone : {true, false}) {
        SceneObject& dying = SceneObject::Create("x");
        Labourer& last = dying.AddComponent<Labourer>();
        // Begins a delayed call, a routine and two tweens. It runs before the end, in both last
        // hooks and once more after Destroy, when the object can still be reached because it is
        // freed in a later frame.
        const auto begin = [&](Probe&) {
            last.Invoke(&Labourer::Work, 0);
            last.Wait(0);
            Tween::Move(dying, {1, 1}, 0.1f);
            Tween::Value(last, 0, 1, 0.1f, [&](float) { last.Note("value"); });
        };
        begin(last);
        Probe::acts["x.disable"] = begin;
        Probe::acts["x.destroy"] = begin;
        componentAlone ? last.Destroy() : dying.Destroy();
        begin(last);
        EXPECT_EQ(InFrames(20), "");
    }
}

TEST_F(TimeTest, TweensWriteAbsoluteValuesAfterTheSteps) {
    std::string done;
    const auto x = [&] { return object.Position().x; };
    Tween::Move(object, {10, 0}, 1).SetEase(Ease::Linear).OnComplete([&] { done += "moved "; });
    InFrames(5, 0.1f);
    EXPECT_NEAR(x(), 5, 1e-4f);
    // A tween works out its place from start, target and time passed, so the next frame writes 6
    // instead of adding 1 to -100.
    object.SetPosition({-100, 0});
    object.SetActive(false);
    InFrames(1, 0.1f);
    EXPECT_NEAR(x(), 6, 1e-4f) << "neither a push nor inactivity changes its way";
    Clock::SetScale(0);
    Tween::LocalMoveY(object, 3, 0.2f).SetUnscaled();
    InFrames(2, 0.1f);
    EXPECT_FLOAT_EQ(object.Position().y, 3);
    Clock::SetScale(1);
    EXPECT_EQ(done, "");
    InFrames(5, 0.1f);
    EXPECT_EQ(done, "moved ");
    EXPECT_FLOAT_EQ(x(), 10);

    done.clear();
    Tween::Scale(object, 2, 0).OnComplete([&] { done += "scaled "; });
    Tween::Move(object, {0, 0}, 0.1f).OnComplete([&] { done += "never "; });
    Tween later = Tween::Wait(worker, 0.1f).OnComplete([&] { done += "never "; });
    InFrames(1, 0);
    EXPECT_EQ(done + std::to_string(int(object.LocalScale().x)), "scaled 2") << "no duration: once, at once";
    Tween::StopAll(object);
    EXPECT_FALSE(later.IsRunning()) << "those of its components too";
    InFrames(3, 0.1f);
    EXPECT_EQ(done, "scaled ");
}

TEST_F(TimeTest, TweensMayStopAndStartOthersWhileTheyRun) {
    std::string done;
    const auto note = [&](const char* word) { return [&done, word] { done += word; }; };
    Tween second;
    // The tweens run in the order they were begun. This one stops the second, begins "new" and
    // throws, which is logged without ending the round. The third completes itself from its own
    // value callback. The fourth then stops what is left on the object and its components, "new"
    // and "stopped" included, so "third " alone is heard.
    Tween::Wait(object, 0.1f).OnComplete([&] {
        second.Stop();
        Tween::Wait(object, 0).OnComplete(note("new "));
        throw std::runtime_error("broken");
    });
    second = Tween::Wait(object, 0.1f).OnComplete(note("second "));
    Tween third = Tween::Value(object, 0, 1, 1, [&](float) { third.Complete(); }).OnComplete(note("third "));
    Tween::Value(object, 0, 1, 1, [&](float) { Tween::StopAll(object); }).OnComplete(note("never "));
    Tween::Wait(worker, 0.1f).OnComplete(note("stopped "));
    InFrames(1, 0.1f);
    EXPECT_EQ(done, "third ");
    EXPECT_EQ(Logged(), "w: completion of a tween: broken\n");
    InFrames(3, 0.1f);
    EXPECT_EQ(done, "third ");
}

TEST_F(TimeTest, ATweenForEverStaysSmooth) {
    float value = 0;
    Tween::Value(object, 0, 1, 1, [&](float v) { value = v; }).SetEase(Ease::Linear).SetLoops(-1, true);
    Clock::SetScale(1000);
    // 2000 frames of 250 s make 500,000 s, and the frame at scale 4 adds one more, which leaves
    // the value at 1 and about to turn back. A float near 500,000 has steps of 1/32 s, so a
    // running total kept in one would lose the frames of 1/64 s that follow.
    InFrames(2000, 0.25f);
    Clock::SetScale(4);
    InFrames(1, 0.25f);
    Clock::SetScale(1);
    for (const float wanted : {0.984375f, 0.96875f, 0.953125f}) {  // on its way back
        InFrames(1, 0.015625f);
        EXPECT_FLOAT_EQ(value, wanted);
    }
}

TEST_F(TimeTest, ShakesLeaveNothingBehind) {
    object.SetPosition({1, 2});
    // A new shake begins every 0.05 s while earlier ones still run. They must add up and take off
    // just their own share, or the object would drift from (1, 2). The last has 0.25 s left after
    // the loop, which the seven frames below cover.
    for (int i = 0; i < 10; ++i) {
        Tween::Shake(object, {0.5f, 0.5f}, 0.3f);
        InFrames(1, 0.05f);
    }
    EXPECT_NE(object.Position(), (Vector3{1, 2}));
    InFrames(7, 0.05f);
    EXPECT_EQ(object.Position(), (Vector3{1, 2}));

    Tween::Shake(object, {0.5f, 0.5f}, 0.3f);
    InFrames(1, 0.05f);
    Tween::StopAll(object);  // as a popup does when it closes
    EXPECT_EQ(object.Position(), (Vector3{1, 2}));

    // With 0 frames the shake is completed before it has moved the object, with 1 while it holds
    // it off its place.
    for (const int frames : {0, 1}) {
        Tween shake = Tween::Shake(object, {0.5f, 0.5f}, 0.3f);
        InFrames(frames, 0.05f);
        shake.Complete();
        EXPECT_EQ(object.Position(), (Vector3{1, 2})) << frames;
    }
}

TEST_F(TimeTest, AJumpGoesInArcs) {
    Tween::Jump(object, {4, 2}, 1, 2, 1);
    // Two leaps of height 1 lie on the straight line to (4, 2). After a quarter the line is at (1,
    // 0.5) and the first leap at its top, giving (1, 1.5); after half the object touches the line
    // at (2, 1).
    for (const Vector3 wanted : {Vector3{1, 1.5f}, {2, 1}, {3, 2.5f}, {4, 2}}) {
        InFrames(1, 0.25f);
        EXPECT_EQ(object.Position(), wanted);
    }
    Tween::Jump(object, {0, 0}, 1, 1, 1).Complete();
    EXPECT_EQ(object.Position(), (Vector3{}));
}

TEST(Tween, EveryEaseGoesFromBeginningToEndWithoutALeap) {
    // Relies on Linear being the first value and OutElastic the last, without gaps; an ease added
    // behind OutElastic would go untested. As before starts at 0, the first comparison also checks
    // the beginning.
    for (Ease ease = Ease::Linear; ease <= Ease::OutElastic; ease = Ease(int(ease) + 1)) {
        float before = 0, leap = 0;
        for (int i = 0; i <= 1000; ++i) {
            const float now = Eased(ease, float(i) / 1000);
            leap = std::max(leap, std::abs(now - before));
            before = now;
        }
        EXPECT_LT(leap, 0.03f) << int(ease);
        EXPECT_FLOAT_EQ(before, 1) << int(ease);
    }
}

TEST_F(TimeTest, ShakesSwingAsOftenAsAskedHoweverShortTheFrames) {
    for (const int vibrato : {4, 20})
        for (const float frame : {0.005f, 0.01f}) {
            int turns = 0;
            float before = 0;
            Tween::Shake(object, {1, 0}, 1, vibrato);
            for (float time = 0; time < 1; time += frame) {
                InFrames(1, frame);
                const float side = object.LocalPosition().x;
                turns += side * before < 0;
                // A place of exactly 0 is passed over, so that a swing through it still counts as
                // one turn. Four swings have three turns between them.
                if (side != 0) before = side;
            }
            EXPECT_NEAR(turns, vibrato - 1, 1) << frame;
            // Lets the shake run out, since the summed frame times may stop just short of its end
            // and the next one would mix with it.
            InFrames(2, frame);
        }
}

TEST(Math, ACountdownLandsOnExactlyZero) {
    for (float wait : {1.f, 0.1f, -0.35f}) {
        int frames = 0;
        // A second at 60 frames takes 60 calls, and one more is allowed for rounding. A negative
        // wait has to reach 0 as well, and a further call must leave it there, so that callers can
        // compare with 0.
        for (; wait != 0 && frames < 100; ++frames) CountDown(wait, 1 / 60.f);
        EXPECT_LE(frames, 61);
        CountDown(wait, 1);
        EXPECT_EQ(wait, 0);
    }
}
