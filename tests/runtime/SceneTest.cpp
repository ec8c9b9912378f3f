/*
 * Builds small objects from JSON text, copies them and checks in which order their hooks run and
 * which object an event call reaches. The components append letters or words to one shared string,
 * which a test empties before the step it measures and then compares as a whole. Every test
 * destroys what it made, since no fixture clears the scene here.
 */
#include <gtest/gtest.h>

#include "app/SingletonComponent.h"
#include "runtime/App.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

using namespace runtime;

namespace {

std::string heard;

class Walker : public Component {
public:
    std::string word = "?";
    Ref<Walker> friendly;
    EventList greet;

    void Say() { heard += word; }
    void SayTwice() {
        Say();
        Say();
    }

protected:
    void OnCreate() override { heard += "c" + word; }
    void OnEnable() override { heard += "e" + word; }
    void OnStart() override { heard += "s" + word; }
    void OnFrame() override { heard += "f" + word; }
};

COMPONENT(Walker) {
    FIELDS(word, friendly, greet);
    CALLS(Say);
}

class Bell : public Component {
public:
    EventList ring;
};
COMPONENT(Bell) { FIELDS(ring); }

class Landlord : public varnholt::SingletonComponent<Landlord> {
public:
    void Open() { heard += "open"; }
};
COMPONENT(Landlord) {
    Single<&Landlord::Instance>();
    CALLS(Open);
}

}  // namespace

TEST(Scene, ACopyRunsItsHooksInOrder) {
    heard.clear();
    SceneObject& source = Template::FromText("Pair", R"({
        "components": {"Walker": {"word": "A", "friendly": "Child", "greet": ["Child: Say", "Say"]}},
        "children": {"Child": {"components": {"Walker": {"word": "B"}}}}
    })");
    SceneObject& copy = SceneObject::Copy(source);
    // Both objects are created before either is enabled, the parent ahead of its child.
    EXPECT_EQ(heard, "cAcBeAeB");
    Walker& walker = *copy.GetComponent<Walker>();
    EXPECT_EQ(walker.friendly, copy.FindChild("Child")->GetComponent<Walker>());
    heard.clear();
    App::Frame(0.1f);
    // Both starts come before the first frame hook, so OnFrame() can count on a started neighbour.
    EXPECT_EQ(heard, "sAsBfAfB");
    heard.clear();
    walker.greet.Invoke();
    // The list holds "Child: Say" and then "Say": the child's B comes first, then the walker's own
    // A.
    EXPECT_EQ(heard, "BA");
    copy.Destroy();
}

TEST(Scene, ACallWithoutATargetFindsTheNextObjectAboveThatHasTheComponent) {
    // Frame has no Walker, so the search from Close must pass over it and go on to Popup.
    SceneObject& source = Template::FromText("Popup", R"({
        "components": {"Walker": {"word": "popup"}},
        "children": {"Frame": {"children": {"Close": {"components": {"Bell": {"ring": "Walker.Say"}}}}}}
    })");
    SceneObject& copy = SceneObject::Copy(source);
    heard.clear();
    copy.GetComponentInChildren<Bell>()->ring.Invoke();
    EXPECT_EQ(heard, "popup");
    copy.Destroy();
}

TEST(Scene, ACallFindsTheOneOfItsKindWhereverThatStands) {
    SceneObject& copy = SceneObject::Copy(
        Template::FromText("Door", R"({"components": {"Bell": {"ring": "Landlord.Open"}}})"));
    heard.clear();
    copy.GetComponent<Bell>()->ring.Invoke();
    EXPECT_EQ(heard, "open");
    copy.Destroy();
    // Landlord stands outside the copy and would outlive it, so it is destroyed by itself.
    Landlord::Instance().object().Destroy();
}
