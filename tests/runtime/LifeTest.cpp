/*
 * Puts trees of Probe components through creation, switching, stepping and destruction, and
 * compares the hooks they report with a transcript in exact order. During collects what an action
 * causes before it returns, InFrames what the following frames cause, and Logged the errors caught
 * on the way. An entry in Probe::acts runs a function from inside the named hook, which is how
 * tests change the tree while the runtime is walking over it. The family copied throughout is a
 * with the children b and d, and c below b.
 */
#include "app/SingletonComponent.h"
#include "runtime/Probe.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

using namespace runtime;

namespace {

using LifeTest = RuntimeTest;

// For an active object the create and enable hooks have run when this returns, so acts must be set
// before. Below an inactive parent they wait for the first activation.
SceneObject& NewProbe(std::string name, Transform* parent = nullptr) {
    SceneObject& object = SceneObject::Create(name, parent);
    object.AddComponent<Probe>();
    return object;
}

}  // namespace

TEST_F(LifeTest, AnObjectGoesThroughItsHooksInOrder) {
    SceneObject* a = nullptr;
    EXPECT_EQ(During([&] { a = &SceneObject::Copy(Family()); }),
              "a.create b.create c.create d.create a.enable b.enable c.enable d.enable ")
        << "before the call returns, parents before children";
    SceneObject& b = *a->FindChild("b");
    SceneObject& d = *a->FindChild("d");
    // Switched off before their first frame, b and c have not started yet; they do so in the first
    // frame after they return.
    b.SetActive(false);
    // A frame of 0.02 s brings one fixed step, while the frame of 0 s further down brings none.
    EXPECT_EQ(InFrames(1, 0.02f), "a.start d.start a.fixed d.fixed a.frame d.frame a.late d.late ");
    EXPECT_EQ(During([&] { b.SetActive(true); }), "b.enable c.enable ");
    EXPECT_EQ(During([&] { d.GetComponent<Probe>()->SetEnabled(false); }), "d.disable ");
    EXPECT_EQ(InFrames(1, 0), "b.start c.start a.frame b.frame c.frame a.late b.late c.late ")
        << "what takes part again keeps its place";
    // Every disable hook comes before the first destroy hook. The probe of d was disabled already,
    // so it hears only the destroy.
    EXPECT_EQ(During([&] { a->Destroy(); }),
              "a.disable b.disable c.disable a.destroy b.destroy c.destroy d.destroy ");
    EXPECT_EQ(InFrames(2), "");
}

TEST_F(LifeTest, AnInactiveObjectIsCreatedAtItsFirstActivation) {
    SceneObject& parent = SceneObject::Create("parent");
    parent.SetActive(false);
    SceneObject* child = nullptr;
    EXPECT_EQ(During([&] { child = &NewProbe("child", &parent); }), "");
    child->GetComponent<Probe>()->Note("called");  // its operations can be called before
    EXPECT_EQ(InFrames(2), "");
    EXPECT_EQ(During([&] { parent.SetActive(true); }), "child.create child.enable ");
    EXPECT_EQ(During([&] { parent.Destroy(); }), "child.disable child.destroy ");
}

TEST_F(LifeTest, WhoComesBelowASleeperSleeps) {
    SceneObject& sleeper = SceneObject::Create("sleeper");
    sleeper.SetActive(false);
    SceneObject& guest = NewProbe("guest");
    // The guest itself stays switched on; its place below the sleeper is what silences it. Leaving
    // is therefore enough to wake it, without SetActive.
    EXPECT_EQ(During([&] { guest.SetParent(&sleeper); }), "guest.disable ");
    EXPECT_EQ(During([&] { guest.SetParent(nullptr); }), "guest.enable ");
}

TEST_F(LifeTest, WhoRemainsGoesOnSteppingWhoeverGoes) {
    std::vector<SceneObject*> all;
    for (const char* name : {"a", "b", "c", "d", "e", "f"}) all.push_back(&NewProbe(name));
    InFrames(1);
    // Takes away the first two and then the last two, with a frame after each, so that c and d
    // have to keep their order and miss no step whichever end shrinks.
    for (const size_t gone : {0, 1, 5, 4}) {
        all[gone]->Destroy();
        InFrames(1);
    }
    EXPECT_EQ(InFrames(1, 0.001f), "c.frame d.frame c.late d.late ");
}

TEST_F(LifeTest, MemoryIsFreedWhenTheFrameIsOver) {
    // Static because a local class cannot use the automatic variables of its function. It keeps
    // its value when the test is repeated, hence the reset below.
    static int freed;
    class Heavy : public Component {
        ~Heavy() override { ++freed; }
    };
    freed = 0;
    SceneObject& object = SceneObject::Create("object");
    object.AddComponent<Heavy>().Destroy();
    // Destroy ends the component at once but leaves its memory until the frame is over, so code
    // still running inside it does not lose its object.
    EXPECT_EQ(freed, 0);
    InFrames(1);
    EXPECT_EQ(freed, 1);
    // The child is never destroyed by name; it has to be freed along with its parent.
    SceneObject::Create("child", &object).AddComponent<Heavy>();
    object.Destroy();
    InFrames(1);
    EXPECT_EQ(freed, 2);
}

TEST_F(LifeTest, WhatJoinsDuringAFrameStepsInTheNextOne) {
    NewProbe("a");
    NewProbe("sleeper").SetActive(false);
    InFrames(1);
    Probe::acts["a.frame"] = [](Probe& a) {
        NewProbe("new");
        // Roots are listed in order of creation, a, sleeper, new, so index 1 is the sleeper.
        a.object().Roots()[1]->SetActive(true);
    };
    // Both newcomers hear create and enable immediately but have no part in the rest of this
    // frame, not even its late step. In the next one they start in the order they were enabled,
    // new before sleeper, but step in the order of the tree.
    EXPECT_EQ(InFrames(1, 0.001f), "a.frame new.create new.enable sleeper.enable a.late ");
    EXPECT_EQ(InFrames(1, 0.001f),
              "new.start sleeper.start a.frame sleeper.frame new.frame a.late sleeper.late new.late ");
}

TEST_F(LifeTest, WhoDestroysItselfWhileBeingCreatedHearsNothingMoreNorDoThoseBelow) {
    for (const char* when : {"a.create", "b.create"}) {
        // The second pass expects a to survive its creation, so it relies on the act of the first
        // pass being spent after one run.
        Probe::acts[when] = [](Probe& probe) { probe.object().Destroy(); };
        const bool all = when[0] == 'a';
        // When a goes, nobody below it is created, and a hears no destroy hook either. When b
        // goes, only c is lost with it, and d and a carry on.
        EXPECT_EQ(During([&] { SceneObject::Copy(Family()); }),
                  all ? "a.create " : "a.create b.create d.create a.enable d.enable ");
        EXPECT_EQ(InFrames(1, 0.001f), all ? "" : "a.start d.start a.frame d.frame a.late d.late ");
    }
}

TEST_F(LifeTest, AReferenceReadsAsNoneAtOnce) {
    SceneObject& a = SceneObject::Copy(Family());
    const Ref<SceneObject> b = a.FindChild("b");
    const Ref<Probe> c = b->FindChild("c")->GetComponent<Probe>();
    EXPECT_NE(b->InstanceId(), a.InstanceId());
    // During the last hook the reference still finds its object; it reads as none as soon as
    // Destroy has returned.
    Probe::acts["c.destroy"] = [&](Probe& probe) { EXPECT_EQ(c, &probe) << "still there for its last hook"; };
    a.Destroy();
    EXPECT_FALSE(b || c);
    // Using an empty reference throws instead of touching an object that is gone.
    EXPECT_THROW(c->Note("never"), MissingReference);
    // Others take over its memory and its place.
    for (int i = 0; i < 50; ++i) SceneObject::Copy(Family());
    App::Frame(0);
    EXPECT_FALSE(b || c);
}

TEST_F(LifeTest, AnExceptionEndsOneCallOnly) {
    SceneObject& a = SceneObject::Create("a");
    const std::string hooks[] = {"create", "enable", "start", "fixed", "frame", "late", "disable", "destroy"};
    // Every hook of b throws, while its sibling c behaves. That c hears the full sequence shows
    // that an exception costs neither the failing probe its later hooks nor the others their turn.
    for (const std::string& hook : hooks)
        Probe::acts["b." + hook] = [hook](Probe&) { throw std::runtime_error("no " + hook); };
    EXPECT_EQ(
        During([&] {
            NewProbe("b", &a);
            NewProbe("c", &a);
            // Long enough for a fixed step, so that this hook gets to throw as well.
            App::Frame(0.02f);
            a.Destroy();
        }),
        "b.create b.enable c.create c.enable b.start c.start b.fixed c.fixed b.frame c.frame b.late c.late "
        "b.disable c.disable b.destroy c.destroy ");
    EXPECT_EQ(
        Logged(),
        "a/b: Probe.OnCreate: no create\na/b: Probe.OnEnable: no enable\na/b: Probe.OnStart: no start\n"
        "a/b: Probe.OnFixedStep: no fixed\na/b: Probe.OnFrame: no frame\na/b: Probe.OnLateFrame: no late\n"
        "a/b: Probe.OnDisable: no disable\na/b: Probe.OnDestroy: no destroy\n");
}

// Hooks that change the tree around them while the runtime walks over it.
TEST_F(LifeTest, HooksMayTakeApartWhatIsBeingSwitched) {
    const auto above = [](Probe& probe) -> SceneObject& { return probe.transform().Parent()->object(); };
    // In each case one act is let loose at the hook "when". In the first, b switches a off while
    // being created, so c and d are not created at all; later only a and b hear a destroy, and
    // nobody hears enable or disable.
    const struct {
        const char* what;
        const char* when;
        std::function<void(Probe&)> act;
        const char* heard;  // while a copy is made, switched off and destroyed
    } cases[] = {
        {"its parent is switched off in a created hook", "b.create",
         [&](Probe& b) { above(b).SetActive(false); }, "a.create b.create a.destroy b.destroy "},
        {"its parent is switched off in an enabled hook", "b.enable",
         [&](Probe& b) { above(b).SetActive(false); },
         "a.create b.create c.create d.create a.enable b.enable a.disable b.disable "
         "a.destroy b.destroy c.destroy d.destroy "},
        {"its parent is destroyed in an enabled hook", "b.enable", [&](Probe& b) { above(b).Destroy(); },
         "a.create b.create c.create d.create a.enable b.enable a.disable b.disable a.destroy b.destroy "},
        {"all is switched on again in a disabled hook", "b.disable",
         [&](Probe& b) { above(b).SetActive(true); },
         "a.create b.create c.create d.create a.enable b.enable c.enable d.enable a.disable b.disable "
         "a.enable "
         "b.enable a.disable b.disable c.disable d.disable a.destroy b.destroy c.destroy d.destroy "},
        {"a sibling goes in a destroyed hook", "b.destroy",
         [&](Probe& b) { above(b).FindChild("d")->Destroy(); },
         "a.create b.create c.create d.create a.enable b.enable c.enable d.enable a.disable b.disable "
         "c.disable "
         "d.disable a.destroy b.destroy c.destroy d.destroy "},
        {"one leaves its dying parent", "c.destroy", [&](Probe& c) { c.transform().SetParent(nullptr); },
         "a.create b.create c.create d.create a.enable b.enable c.enable d.enable a.disable b.disable "
         "c.disable "
         "d.disable a.destroy b.destroy c.destroy d.destroy "},
        {"a child is destroyed in a disabled hook", "a.disable",
         [&](Probe& a) { a.object().FindChild("b")->Destroy(); },
         "a.create b.create c.create d.create a.enable b.enable c.enable d.enable a.disable b.disable "
         "b.destroy c.disable c.destroy d.disable a.destroy d.destroy "},
        {"a component destroys itself, and once more in its disabled hook", "b.enable",
         [&](Probe& b) {
             // Set from within the act, so the second Destroy arrives while the first is still
             // disabling b. It must change nothing: b hears disable and destroy once, and c below
             // it is enabled as usual, since only the component goes and not its object.
             Probe::acts["b.disable"] = [](Probe& again) { again.Destroy(); };
             b.Destroy();
         },
         "a.create b.create c.create d.create a.enable b.enable b.disable b.destroy c.enable d.enable "
         "a.disable "
         "c.disable d.disable a.destroy c.destroy d.destroy "},
        {"a component destroys itself", "b.enable", [&](Probe& b) { b.Destroy(); },
         "a.create b.create c.create d.create a.enable b.enable b.disable b.destroy c.enable d.enable "
         "a.disable "
         "c.disable d.disable a.destroy c.destroy d.destroy "},
    };
    for (const auto& one : cases) {
        Probe::acts[one.when] = one.act;
        EXPECT_EQ(During([&] {
                      // A Ref, because an act may have destroyed the copy before Copy returns. It
                      // then reads as none, and the two calls below are skipped.
                      Ref<SceneObject> a = SceneObject::Copy(Family());
                      if (a) a->SetActive(false);
                      if (a) a->Destroy();
                  }),
                  one.heard)
            << one.what;
        // An act whose hook never came must not go off in the next case.
        Probe::acts.clear();
        EXPECT_EQ(InFrames(2), "") << one.what;
        // Finds survivors, such as c, which leaves its dying parent in its destroy hook and must
        // go all the same.
        EXPECT_TRUE(SceneObject::Roots().empty()) << one.what;
    }
}

TEST_F(LifeTest, AtTheEndAllHearOfItAndGo) {
    NewProbe("kept").KeepAcrossScenes();
    NewProbe("resting").SetActive(false);
    NewProbe("a");
    // Quit reaches all who are active before the first disable, and the disables come before the
    // first destroy. The resting one was created before it was switched off, so it hears only
    // destroy. Being kept across scenes spares nobody here.
    EXPECT_EQ(During([] { App::End(); }),
              "kept.quit a.quit kept.disable a.disable kept.destroy resting.destroy a.destroy ");
    EXPECT_TRUE(SceneObject::Roots().empty());
}

TEST_F(LifeTest, OnlyThoseWhoStepAreAsked) {
    class Still : public Component {};
    class Late : public Still {
        void OnLateFrame() override {}
    };
    class Later : public Late {};
    const auto steps = [](const ComponentType& type) {
        return std::vector<bool>(std::begin(type.steps), std::end(type.steps));
    };
    EXPECT_EQ(steps(ComponentType::Of<Still>()), (std::vector{false, false, false}));
    // The last flag stands for OnLateFrame. Later declares no hook itself, so the flag has to
    // follow from the one it inherits.
    EXPECT_EQ(steps(ComponentType::Of<Later>()), (std::vector{false, false, true}));
}

TEST_F(LifeTest, AnObjectInPlayHearsItsEndAlsoFromAComponentBeingCreated) {
    SceneObject& a = NewProbe("a");
    Probe::acts["a.create"] = [](Probe& second) { second.object().Destroy(); };
    // The second probe hears nothing after its create hook. The disable and destroy belong to the
    // first one, which was already in play.
    EXPECT_EQ(During([&] { a.AddComponent<Probe>(); }), "a.create a.disable a.destroy ");
    // The memory of a lasts until the frame is over, so it can still be named here, but it takes
    // no more children, neither new ones nor existing ones.
    EXPECT_THROW(SceneObject::Create("child", &a), std::logic_error);
    EXPECT_THROW(SceneObject::Create("child").SetParent(&a), std::logic_error);
}

TEST_F(LifeTest, WhoGoesDoesNotWakeWithItsParent) {
    SceneObject& parent = SceneObject::Create("parent");
    SceneObject& child = NewProbe("child", &parent);
    // With two probes, the hook of the first wakes the parent while the second still awaits its
    // own destroy. The second must not be enabled in between, so the transcript holds two destroys
    // and nothing else.
    child.AddComponent<Probe>();
    parent.SetActive(false);
    Probe::acts["child.destroy"] = [&](Probe&) { parent.SetActive(true); };
    EXPECT_EQ(During([&] { child.Destroy(); }), "child.destroy child.destroy ");
}
