/*
 * Changes the listeners of an event while it is being raised, and lets one of them throw. The
 * expected texts fix who hears which raise and in what order.
 */
#include "runtime/scene/Event.h"

#include "runtime/Probe.h"

using namespace runtime;

using EventTest = RuntimeTest;

TEST_F(EventTest, ListenersMayComeAndGoWhileItIsRaised) {
    std::string heard;
    Event<int> event;
    SceneObject& first = SceneObject::Create("first");
    SceneObject& second = SceneObject::Create("second");
    event.Add(first, [&, word = std::string("a long word, so that its memory counts ")](int n) {
        // The listener removes itself but still reads its captured word afterwards, so the event
        // has to keep it alive until the call returns.
        event.Remove(first);
        for (int i = 0; i < 20; ++i) event.Add(second, [&](int) { heard += "."; });
        heard += word + std::to_string(n);
        // The nested raise reaches only b: the removed listener is skipped, and the twenty new
        // ones first hear event(3).
        if (n == 1) event(2);
    });
    event.Add(second, [&](int n) { heard += " b" + std::to_string(n); });
    event(1);
    EXPECT_EQ(heard, "a long word, so that its memory counts 1 b2 b1");
    heard.clear();
    event(3);
    EXPECT_EQ(heard, " b3....................");
    second.Destroy();
    event(4);
    EXPECT_EQ(heard, " b3....................");
}

TEST_F(EventTest, AFailingListenerDoesNotStopTheOthers) {
    Event<> event;
    Probe& probe = SceneObject::Create("object").AddComponent<Probe>();
    event.Add(probe, [] { throw std::runtime_error("broken"); });
    event.Add(probe, &Probe::Ring);
    // The exception is logged under its owner's name, and Ring still gets its call.
    EXPECT_EQ(During([&] { event(); }), "object.ring ");
    EXPECT_EQ(Logged(), "object: Probe.event listener: broken\n");
}
