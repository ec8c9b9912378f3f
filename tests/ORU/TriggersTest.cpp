/*
 * Checks components that call a list of actions when something happens: a countdown ends, a timer
 * fires, a day begins, an object passes through its life, the focus changes, or a caller picks a
 * group. A counting text, small switches and the loading of scenes are covered as well. Ring adds
 * a word to Gong::rung; RungIn empties it, runs some frames and returns what was rung in them. A
 * frame lasts a quarter of a second unless told otherwise, so the frame counts in the tests stand
 * for exact times.
 */
#include "ORU/Core/HelperComponent/Triggers.h"

#include "Hand.h"
#include "ORU/Core/HelperComponent/CountDownText.h"
#include "ORU/Core/HelperComponent/SceneLoader.h"
#include "ORU/Stage.h"
#include "runtime/render/Sketch.h"
#include "runtime/scene/Scenes.h"
#include "runtime/ui/Graphic.h"

using namespace varnholt;
using namespace varnholt::ORU::Core::HelperComponent;

namespace {

struct Triggers : Stage {
    // Takes back the date that a test has set, so that it doesn't reach the next one.
    ~Triggers() override { DateTime::SetNow({}); }
};

}  // namespace

TEST_F(Triggers, ACountdownRunsWhileItsObjectIsActive) {
    auto& trigger = Make<TimeTrigger>(R"-({"timeOutEvent": "Ring(out)"})-");
    EXPECT_EQ(RungIn(10), "") << "it waits until it is started";
    Do(trigger, "StartCountDown");
    RungIn(4);
    // A second start begins anew. The first count would be due 4 frames from here, yet 7 stay
    // silent and the 8th completes the default of 2 seconds, 8 × 0.25.
    Do(trigger, "StartCountDown");
    EXPECT_EQ(RungIn(7), "");
    EXPECT_EQ(RungIn(1), "out ");
    EXPECT_EQ(RungIn(10), "");

    Do(trigger, "StartCountDown");
    RungIn(4);
    // An inactive object pauses the count without resetting it: 4 frames before and 4 after make
    // up the 8.
    trigger.SetActive(false);
    EXPECT_EQ(RungIn(10), "");
    trigger.SetActive(true);
    EXPECT_EQ(RungIn(3), "");
    EXPECT_EQ(RungIn(1), "out ");
}

TEST_F(Triggers, ACountdownCannotStartItselfAgain) {
    // The event itself calls StartCountDown. If that start took effect, a time of 0 would ring
    // again in the following frames.
    auto& trigger =
        Make<TimeTrigger>(R"-({"countDownTime": 0, "timeOutEvent": ["Ring(out)", "StartCountDown"]})-");
    Do(trigger, "StartCountDown");
    EXPECT_EQ(RungIn(3), "out ");
}

TEST_F(Triggers, ATimerComesAgainAndAgain) {
    // Equal limits make the random interval fixed. In four frames, one second, 0 rings once per
    // frame and not endlessly within one, 0.5 rings in every second frame, and 0.75 in the third,
    // with the next due only in the sixth.
    for (const auto& [interval, rung] : {std::pair("0", "x x x x "), {"0.5", "x x "}, {"0.75", "x "}}) {
        const std::string time = interval;
        auto& timer =
            Make<RandomTimeTriggerer>("{\"minTimeInterval\": " + time + ", \"maxTimeInterval\": " + time +
                                      ", \"onTrigger\": \"Ring(x)\"}");
        EXPECT_EQ(RungIn(4), rung) << interval;
        // Left alive, this timer would ring into the next round.
        timer.object().Destroy();
    }
    auto& timer = Make<RandomTimeTriggerer>(R"-({"minTimeInterval": 2, "maxTimeInterval": 3})-");
    for (int i = 0; i < 20; ++i) {
        const float interval = timer.GetRandomInterval();
        EXPECT_TRUE(interval >= 2 && interval <= 3) << interval;
    }
}

TEST_F(Triggers, ANewDayIsToldOnceAndOnlyForward) {
    DateTime::SetNow(DateTime(2026, 12, 31, 23, 59));
    auto& trigger = Make<NextDayTriggerer>(R"-({"onNewDay": "Ring(morning)"})-");
    // All steps go to the same trigger, so their order matters. Midnight rings, noon of that day
    // does not; going back a day is silent, and so is the return to 1 January, which was told
    // before.
    for (const auto& [now, rung] : {std::pair(DateTime(2026, 12, 31, 23, 59, 59), ""),
                                    {DateTime(2027, 1, 1), "morning "},
                                    {DateTime(2027, 1, 1, 12), ""},
                                    {DateTime(2026, 12, 31), ""},
                                    {DateTime(2027, 1, 1), ""}}) {
        DateTime::SetNow(now);
        EXPECT_EQ(RungIn(1), rung) << now.ToText();
    }
    trigger.SetEnabled(false);
    DateTime::SetNow(DateTime(2027, 1, 5));
    // Being enabled takes the present day as the new start; the days that passed meanwhile are not
    // made up for.
    trigger.SetEnabled(true);
    EXPECT_EQ(RungIn(1), "") << "it was not there in that night";
}

TEST_F(Triggers, ALifeIsToldMomentByMoment) {
    Sketch::Plain("test/relay", {-100, -100, 200, 200}, "#ffffff");
    Template::FromText("Scenes/Life", R"-({"children": {"relay": {"components": {
        "Gong": {}, "SpriteRenderer": {"sprite": "test/relay"}, "BoxCollider": {},
        "ORU::Core::HelperComponent::LifecycleEventRelay": {
            "onCreated": "Ring(created)", "onEnabled": "Ring(enabled)", "onBegin": "Ring(begun)",
            "onDisabled": "Ring(disabled)", "onMouseDown": "Ring(down)", "onMouseUp": "Ring(up)",
            "onMouseUpAsButton": "Ring(click)", "onVisible": "Ring(seen)", "onInvisible": "Ring(unseen)",
            "onSceneLoaded": "Ring(loaded)", "onFirstFixedStep": "Ring(fixed)", "onFirstFrameStep": "Ring(frame)",
            "onFirstLatePhase": "Ring(late)"}}}}})-");
    Scenes::Load("Life");
    // RungIn empties the words first, and still created is among them: the scene is built in the
    // frames after Load, not within the call.
    EXPECT_EQ(RungIn(2), "created enabled loaded begun fixed frame late seen ");

    SceneObject& relay = *SceneObject::FindByName("relay");
    // RungIn would wipe out what the action rings at once, so those words are put aside and set in
    // front of what the next two frames bring.
    const auto during = [&](const std::function<void()>& action) {
        Gong::rung.clear();
        action();
        const std::string atOnce = Gong::rung;
        return atOnce + RungIn(2);
    };
    // The sprite reaches 100 to each side of its origin, so it stays visible for a while after its
    // centre has left the view. Another sprite size would shift the limit between 6.8 and 7.
    EXPECT_EQ(during([&] { relay.SetPosition({6.8f, 0}); }), "") << "its edge can still be seen";
    EXPECT_EQ(during([&] { relay.SetPosition({7, 0}); }), "unseen ");
    EXPECT_EQ(during([&] { relay.SetPosition({0, 0}); }), "seen ");
    // The tap goes to the origin, so the relay must have been moved back there first.
    EXPECT_EQ(during([&] { hand::Tap(Vector2{0, 0}); }), "down up click ");
    EXPECT_EQ(during([&] { relay.SetActive(false); }), "unseen disabled ");
    // Only enabling and being seen repeat; created, begun and the first steps come once in a life.
    EXPECT_EQ(during([&] { relay.SetActive(true); }), "enabled seen ");
}

TEST_F(Triggers, CallsByNameAndByNumber) {
    // Both groups have the same name, so the name finds only the first and the second is reached
    // by number. Upper and lower case count, and an unknown name is passed over in silence.
    auto& invoker = Make<ActionGroupInvoker>(R"-({"actionGroups": [
        {"name": "a", "actions": ["Ring(one)", "Ring(two)"]}, {"name": "a", "actions": "Ring(three)"}]})-");
    for (const auto& [call, rung] : {std::pair("InvokeActionGroupByName(a)", "one two "),
                                     {"InvokeActionGroupByName(A)", ""},
                                     {"InvokeActionGroupById(1)", "three "}}) {
        Gong::rung.clear();
        Do(invoker, call);
        EXPECT_EQ(Gong::rung, rung) << call;
    }
    // Unlike an unknown name, a number outside the list throws.
    EXPECT_THROW(invoker.InvokeActionGroupById(2), std::out_of_range);
    EXPECT_THROW(invoker.InvokeActionGroupById(-1), std::out_of_range);
}

TEST_F(Triggers, SimpleSwitches) {
    Make<ApplicationLostFocusTriggerer>(R"-({"onLost": "Ring(lost)", "onGot": "Ring(got)"})-");
    App::Focus(false);
    App::Focus(true);
    // No frame has run: the calls come within App::Focus itself.
    EXPECT_EQ(Gong::rung, "lost got ");

    auto& switcher =
        Make<ObjectActivationSwitcher>(R"-({"targetObject": "lamp"})-", R"-("children": {"lamp": {}})-");
    Do(switcher, "Switch");
    EXPECT_FALSE(switcher.targetObject->IsActive());
    Do(switcher, "Switch");
    EXPECT_TRUE(switcher.targetObject->IsActive());

    // This changes the clock for everything; the teardown of Stage sets it back to 1.
    Do(Make<TimeScaleSetter>(), "Set(0.5)");
    EXPECT_EQ(Clock::Scale(), 0.5f);
}

// --- countdown text and scenes ------------------------------------------------------------------------------------

TEST_F(Triggers, NumbersAreCountedInRealTime) {
    // Game time stands still, so the numbers can only move on by real time.
    Clock::SetScale(0);
    // The expected text holds the number after each of eight half seconds and any word rung in it.
    // A number lasts one second and so appears twice. The count goes down or up depending on which
    // end is larger, takes in both ends, and leaves the last number standing after the event.
    for (const auto& [fields, shown] :
         {std::pair(R"-({"onFinish": "Ring(end)")-", "3 3 2 2 1 1 end 1 1 "),
          {R"-({"onFinish": "Ring(end)", "startNumber": 1, "endNumber": 2)-", "1 1 2 2 end 2 2 2 2 "},
          {R"-({"onFinish": "Ring(end)", "startNumber": 5, "endNumber": 5)-", "5 5 end 5 5 5 5 5 5 "}}) {
        // The fields above come without their closing brace; the first of the three added here
        // closes them.
        SceneObject& object = Place(
            R"-({"components": {"Text": {}, "Gong": {}, "ORU::Core::HelperComponent::CountDownText": )-" +
            std::string(fields) + "}}}");
        const auto& countdown = *object.GetComponent<CountDownText>();
        EXPECT_EQ(object.GetComponent<Text>()->text, "0");
        Do(countdown, "StartCountDown");
        std::string heard;
        for (int i = 0; i < 8; ++i) {
            // Unlike TimeTrigger, a running count ignores another start; beginning anew here would
            // show the first number a third time.
            if (i == 1) Do(countdown, "StartCountDown");  // it counts already
            const std::string rung = RungIn(1, 0.25f) + RungIn(1, 0.25f);
            heard += object.GetComponent<Text>()->text + " " + rung;
        }
        EXPECT_EQ(heard, shown);
        object.Destroy();
    }
}

TEST_F(Triggers, ACountThatIsStoppedEndsInSilence) {
    SceneObject& object = Place(R"-({"components": {"Text": {}, "Gong": {},
        "ORU::Core::HelperComponent::CountDownText": {"onFinish": "Ring(end)"}}})-");
    const auto& countdown = *object.GetComponent<CountDownText>();
    Do(countdown, "StartCountDown");
    // Five frames are 1.25 seconds, so 3 has just given way to 2, and stopping leaves that 2 in
    // the text.
    RungIn(5);
    Do(countdown, "StopCounting");
    EXPECT_EQ(RungIn(12), "");
    EXPECT_EQ(object.GetComponent<Text>()->text, "2");
    // Counting begins at 3 again, not at the 2 left standing: three numbers of 4 frames each put
    // the end in the 12th.
    Do(countdown, "StartCountDown");
    EXPECT_EQ(RungIn(11), "");
    EXPECT_EQ(RungIn(1), "end ");

    // One that its object left in the middle must be stopped before the next.
    Do(countdown, "StartCountDown");
    object.SetActive(false);
    object.SetActive(true);
    // The interrupted count neither goes on when its object returns nor makes way for a new one,
    // so 12 frames, enough for a whole count, ring nothing. Only StopCounting clears the way.
    Do(countdown, "StartCountDown");
    EXPECT_EQ(RungIn(12), "");
    Do(countdown, "StopCounting");
    Do(countdown, "StartCountDown");
    EXPECT_EQ(RungIn(12), "end ");
}

TEST_F(Triggers, ASceneComesWhenItsTimeHasCome) {
    Template::FromText("Scenes/Empty", "{}");
    Template::FromText("Scenes/Next", R"-({"children": {"next": {}}})-");
    struct Case {
        const char* fields;
        float scale;
        int frames;  // until the scene is there; 0: never
    };
    // The minimum time runs in game time. Two seconds take 8 frames at scale 1 and 4 at scale 2,
    // and one more frame brings the scene, hence 9 and 5. At scale 0 they never pass.
    for (const Case& c : {Case{"", 1, 1},
                          {R"-(, "async": true)-", 1, 1},
                          {R"-(, "async": true, "mininumSyncLoadingTime": 2)-", 1, 9},
                          {R"-(, "async": true, "mininumSyncLoadingTime": 2)-", 2, 5},
                          {R"-(, "async": true, "mininumSyncLoadingTime": 2)-", 0, 0}}) {
        // Removes the object next of the round before, which would otherwise be found at once.
        Scenes::Load("Empty");
        RungIn(1);
        Clock::SetScale(c.scale);
        Do(Make<SceneLoader>(R"-({"sceneName": "Next")-" + std::string(c.fields) + "}"), "Load");
        int frames = 0;
        // Ends at the first sighting. Twenty frames count as never, well beyond the 9 of the
        // slowest case.
        for (int i = 1; i <= 20 && !frames; ++i) {
            RungIn(1);
            if (SceneObject::FindByName("next")) frames = i;
        }
        EXPECT_EQ(frames, c.frames) << c.fields << " at " << c.scale;
    }
    auto& loader = Make<SceneLoader>(R"-({"sceneName": "Next", "loadSceneMode": "Additive"})-");
    Do(loader, "Load");
    // The last case above brought no such object, so this one comes from the additive loader,
    // within the call and before any frame.
    EXPECT_TRUE(SceneObject::FindByName("next"));
    RungIn(1);
    EXPECT_FALSE(loader.IsDestroyed()) << "the present scene stays";
}
