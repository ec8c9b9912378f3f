#include "runtime/scene/Event.h"

#include <gtest/gtest.h>

#include "runtime/scene/Component.h"

using namespace runtime;

TEST(Event, ListenersMayComeAndGoWhileItIsRaised) {
    std::string heard;
    Event<int> event;
    SceneObject& first = SceneObject::Create("first");
    SceneObject& second = SceneObject::Create("second");
    event.Add(first, [&](int n) {
        heard += "a" + std::to_string(n);
        event.Remove(first);
        event.Add([&](int) { heard += "new"; });
    });
    event.Add(second, [&](int) { heard += "b"; });
    event(1);
    EXPECT_EQ(heard, "a1b");
    second.Destroy();
    event(2);
    EXPECT_EQ(heard, "a1bnew");
    first.Destroy();
}
