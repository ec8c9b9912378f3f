/*
 * Checks how one scene takes over from another: the order of hooks, what survives, and which
 * requests are refused. Load() only records a request, and the next frame carries it out, so
 * Change() pairs the two. Actions stored with the probes ask for scenes or look around in the
 * middle of a change, where ordinary test code can't get.
 */
#include "runtime/scene/Scenes.h"

#include "app/SingletonComponent.h"
#include "runtime/Probe.h"
#include "runtime/scene/Describe.h"

using namespace runtime;

namespace {

class EarlyProbe : public Probe {};
// The lower order puts its create, enable, start and frame hooks ahead of those of a and b, though
// "early" stands last in the scene. Disabling and destroying follow the order of the objects
// instead.
COMPONENT(EarlyProbe, Probe) { Order(-1); }

class Keeper : public varnholt::SingletonComponent<Keeper> {};

struct ScenesTest : RuntimeTest {
    static void SetUpTestSuite() {
        Template::FromText("Scenes/First", R"({"children": {
            "a": {"components": {"Probe": {}}, "children": {"b": {"components": {"Probe": {}}}}},
            "sleeper": {"active": false, "components": {"Probe": {}}},
            "early": {"components": {"EarlyProbe": {}}}}})");
        Template::FromText("Scenes/Second", R"({"children": {"z": {"components": {"Probe": {}}}}})");
    }
    std::string Change(const char* name) {
        EXPECT_TRUE(Scenes::Load(name));
        // No time passes in this frame, so the expected words hold no "fixed".
        return InFrames(1, 0);
    }
};

}  // namespace

TEST_F(ScenesTest, AllAreCreatedBeforeAnyIsStarted) {
    // The listener belongs to an object that isn't kept, so it must fall silent when First
    // replaces the old scene.
    Scenes::OnLoaded(SceneObject::Create("listener"),
                     [] { ADD_FAILURE() << "its owner went with the old scene"; });
    // Begins as a child of "old"; being kept must free it from that parent, which goes. It is
    // found among the roots afterwards.
    SceneObject& kept = SceneObject::Create("kept", &SceneObject::Create("old"));
    kept.KeepAcrossScenes();
    Scenes::OnLoaded(kept, [] { Probe::heard += Scenes::Active() + " "; });
    EXPECT_EQ(Change("First"),
              "early.create a.create b.create early.enable a.enable b.enable First "
              "early.start a.start b.start early.frame a.frame b.frame early.late a.late b.late ");
    EXPECT_EQ(SceneObject::Roots().front(), &kept);
    EXPECT_EQ(Change("Second"),
              "a.disable b.disable early.disable a.destroy b.destroy early.destroy z.create z.enable Second "
              "z.start z.frame z.late ");
}

TEST_F(ScenesTest, ARequestMayComeFromAnywhere) {
    EXPECT_FALSE(Scenes::Load("Third"));
    EXPECT_EQ(Logged(), "there is no scene \"Third\"\n");
    // Asked for while First is still being created, so First finishes and stays active for this
    // frame; Second follows in a later one.
    Probe::acts["a.create"] = [](Probe&) { EXPECT_TRUE(Scenes::Load("Second")); };
    Probe::acts["a.frame"] = [](Probe&) { EXPECT_FALSE(Scenes::Load("First")) << "one waits already"; };
    Probe::acts["a.destroy"] = [](Probe&) { EXPECT_FALSE(Scenes::Load("First")); };
    Change("First");
    EXPECT_EQ(Scenes::Active(), "First");
    InFrames(2);
    EXPECT_EQ(Scenes::Active(), "Second");
}

TEST_F(ScenesTest, AtTheEndAllFindOneAnotherAndNothingRemains) {
    Change("First");
    const Ref<Keeper> keeper = Keeper::Instance();
    Probe::acts["early.destroy"] = [&](Probe& early) {
        EXPECT_EQ(&Keeper::Instance(), keeper) << "it goes together with its scene";
        // The root "a" has had its destroy hook by now, yet it can still be found with its
        // components.
        EXPECT_TRUE(early.object().Roots()[0]->GetComponent<Probe>());
        // Made in the middle of the teardown, so it has to go with the old scene as well; its own
        // destroy hook makes the next checks.
        SceneObject::Create("spark").AddComponent<Probe>();
    };
    Probe::acts["spark.destroy"] = [&](Probe&) {
        EXPECT_THROW(Keeper::Instance(), std::logic_error) << "none is made any more";
        EXPECT_EQ(Keeper::Existing(), nullptr);
    };
    Change("Second");
    // Only z is left. This is counted before Instance() is called below, which makes a new Keeper.
    EXPECT_EQ(SceneObject::Roots().size(), 1u);
    EXPECT_FALSE(keeper);
    EXPECT_TRUE(Keeper::Instance().IsActiveAndEnabled()) << "the new scene has its own";
    EXPECT_EQ(Logged(), "");
}
