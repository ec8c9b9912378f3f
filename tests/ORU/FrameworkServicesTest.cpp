/*
 * Checks the framework's shared services: hubs that wait for their members, single instances,
 * fixed steps that come once in a frame, animated numbers and assets read from files. The small
 * components below append what happens to them to Probe::heard. During and InFrames hand that text
 * back, so one string comparison checks both which calls came and in what order.
 */
#include <cmath>
#include <filesystem>
#include <fstream>

#include "ORU/Core/Architecture/CollabHub.h"
#include "ORU/Core/Architecture/ComponentSingleton.h"
#include "ORU/Core/Architecture/LoopTimelineAnimationObject.h"
#include "ORU/Core/Architecture/Singleton.h"
#include "runtime/Probe.h"
#include "runtime/scene/Scenes.h"

using namespace runtime;
using namespace varnholt::ORU::Core::Architecture;

namespace {

struct FrameworkServices : RuntimeTest {};

class Porter : public CollabMember {
public:
    // The test sets this by hand to decide when a porter's work is over.
    bool done = false;
    void OnStartWorking() override { Probe::heard += object().name + " "; }
    bool IsFinished() const override { return done; }
};
COMPONENT(Porter, CollabMember) {}

class Bell {
public:
    virtual ~Bell() = default;
};
// A component that is found as a Bell: GetInstance supplies the object that Instance() then
// answers with.
class Tower : public ComponentSingleton<Bell>, public Bell {
public:
    void FirstWake() override {
        // The base must run too, as the override replaces it; the note after it shows when it
        // happened.
        ComponentSingleton::FirstWake();
        Probe::heard += object().name + ".wake ";
    }

protected:
    Bell& GetInstance() override { return *this; }
};
COMPONENT(Tower) {}

class Ticking : public OneTimeFixedStepObject {
public:
    std::function<void()> step;
    void OneTimeFixedStep() override {
        // Noted before the step runs, so even one that throws shows up in the text.
        Probe::heard += object().name + " ";
        if (step) step();
    }
};
COMPONENT(Ticking) {}

class Wheel : public LoopTimelineAnimationObject {
protected:
    // An exclamation mark tells a new position from one that is merely repeated.
    void UpdateState(float position, bool isNew) override {
        Probe::heard += std::to_string(int(position)) + (isNew ? "! " : " ");
    }
};

class Prices : public AssetSingleton<Prices> {
public:
    static constexpr std::string_view assetName = "Prices";
    int bread = 0;
    int rounds = 0;
    // Counts its calls, so that the test can prove there was just one.
    void Initialize() { ++rounds; }
    DESCRIBED_RECORD();
};
RECORD(Prices) { FIELDS(bread); }

}  // namespace

TEST_F(FrameworkServices, AHubIsDoneWhenAllItsMembersAre) {
    // Two porters register when they wake. The third knows the hub but doesn't register, so that
    // the test can add it later.
    SceneObject& yard = SceneObject::Copy(Template::FromText("yard", R"json({"children": {
        "hub": {"components": {"ORU::Core::Architecture::CollabHub": {
            "isOpening": true, "onFinished": ["lamp: SetActive(true)"]}}},
        "a": {"components": {"Porter": {"collabHub": "hub", "registerAtWake": true}}},
        "b": {"components": {"Porter": {"collabHub": "hub", "registerAtWake": true}}},
        "late": {"components": {"Porter": {"collabHub": "hub"}}},
        "lamp": {"active": false}}})json"));
    CollabHub& hub = *yard.Child(0).GetComponent<CollabHub>();
    ICollabHub& coordinated = hub.EncapsulatedClass();
    const auto porter = [&](int child) -> Porter& { return *yard.Child(child).GetComponent<Porter>(); };
    const SceneObject& lamp = yard.Child(4);
    // Starts as true, so the last check also fails if the listener is never called.
    bool litBefore = true;
    // Finish listeners run before the onFinished actions: the lamp must still be dark here and lit
    // afterwards.
    coordinated.Finish().Add([&] { litBefore = lamp.IsActive(); });
    coordinated.CloseRegistration();
    InFrames(1);
    EXPECT_FALSE(hub.IsEnabled() || hub.IsFinished()) << "nothing was to be done yet";

    EXPECT_EQ(During([&] { coordinated.StartWorking(); }), "a b ");
    // Joins while the others are at work. Those two are then done, yet the hub has to go on
    // waiting for this one.
    hub.Register(porter(3));
    porter(1).done = porter(2).done = true;
    InFrames(1);
    EXPECT_FALSE(hub.IsFinished()) << "who joins during the work counts too";
    // This porter never finishes; its destruction alone lets the hub finish.
    yard.Child(3).Destroy();
    InFrames(1);
    EXPECT_TRUE(hub.IsFinished() && !hub.IsEnabled()) << "nobody waits for one who is gone";
    EXPECT_TRUE(lamp.IsActive() && !litBefore);

    coordinated.OpenRegistration();
    // The porters of the first round aren't told again, so the hub starts this round without
    // members.
    EXPECT_EQ(During([&] { coordinated.StartWorking(); }), "");
    EXPECT_FALSE(hub.IsFinished());
    // Even an empty round ends only with the next frame, not within StartWorking.
    InFrames(1);
    EXPECT_TRUE(hub.IsFinished()) << "without members it is done at once";
}

TEST_F(FrameworkServices, SingleInstancesWakeBeforeTheirScene) {
    // Isn't in the scene that is loaded, so its name must not appear among those that wake.
    SceneObject& kept = SceneObject::Create("kept");
    kept.AddComponent<Tower>();
    kept.KeepAcrossScenes();
    // Stored under the name by which Scenes::Load finds the scene. The service comes after one
    // tower and before another, and both must wake before anything is created.
    Template::FromText("Scenes/Town", R"({"children": {
        "a": {"components": {"Probe": {}, "Tower": {}}},
        "asleep": {"components": {"Tower": {}}, "active": false},
        "first": {"components": {"ORU::Core::Architecture::FirstWakeService": {}}},
        "b": {"children": {"c": {"components": {"Tower": {}}}}}}})");
    Scenes::Load("Town");
    // The first 23 characters are exactly these three notes; what the probe tells later doesn't
    // matter here. The inactive tower is absent.
    EXPECT_EQ(InFrames(1, 0).substr(0, 23), "a.wake c.wake a.create ");

    auto& a = *SceneObject::FindByName("a")->GetComponent<Tower>();
    auto& c = *SceneObject::FindByName("c")->GetComponent<Tower>();
    EXPECT_EQ(Tower::Instance(), &c) << "the newest";
    // A second service must not wake again those who have been woken.
    EXPECT_EQ(During([] { SceneObject::Create("again").AddComponent<FirstWakeService>(); }), "");
    a.Destroy();
    EXPECT_EQ(Tower::Instance(), &c);
    // With the newest gone there is no instance at all: neither the kept tower nor the inactive
    // one has had its first wake, so they can't step in.
    c.Destroy();
    EXPECT_EQ(Tower::Instance(), nullptr);
}

TEST_F(FrameworkServices, SomeStepsComeOnceInAFrame) {
    SceneObject::Create("none").AddComponent<Ticking>();
    EXPECT_NE(Logged().find("reference to nothing"), std::string::npos) << "the service must be there before";

    auto& service = SceneObject::Create("service").AddComponent<OneTimeFixedStepService>();
    // There is no FirstWakeService in this test, so the service is woken by hand before anybody
    // registers with it.
    service.FirstWake();
    auto& a = SceneObject::Create("a").AddComponent<Ticking>();
    auto& b = SceneObject::Create("b").AddComponent<Ticking>();
    auto& c = SceneObject::Create("c").AddComponent<Ticking>();
    InFrames(1, 0);
    // The frame spans three whole fixed steps, but each object is told once, the newest first.
    EXPECT_EQ(InFrames(1, 3.5f * Clock::FixedStep()), "c b a ");
    // A frame in which no time passes has no fixed step, so nobody is told.
    EXPECT_EQ(InFrames(1, 0), "");

    b.SetEnabled(false);
    c.step = [] { throw std::runtime_error("broken"); };
    EXPECT_EQ(InFrames(1, 2 * Clock::FixedStep()), "c a ")
        << "one that fails doesn't keep the others from theirs";
    b.SetEnabled(true);
    // Removes itself while the service is going through its objects. The next one, b, must still
    // get its turn: "c b" in the first frame, "b" alone in the second.
    c.step = [&] { service.RemoveFixedStepObject(c); };
    a.object().Destroy();
    EXPECT_EQ(InFrames(2, 2 * Clock::FixedStep()), "c b b ");
}

TEST_F(FrameworkServices, AnAnimatedNumberIsToldInEachFrame) {
    auto& wheel = SceneObject::Create("wheel").AddComponent<Wheel>();
    // Collected before the position changes. The first frame counts as new although nobody has set
    // a position, and so does the first one after the change to 3.
    std::string told = InFrames(2);
    wheel.CurrentPosition(3);
    EXPECT_EQ(told + InFrames(2), "0! 0 3! 3 ");
}

TEST_F(FrameworkServices, AnAssetIsReadOnce) {
    const std::string shipped = Resources::Root();
    // The process number keeps test runs at the same time out of each other's folder.
    const std::filesystem::path folder = testing::TempDir() + "varnholt-assets-" + std::to_string(getpid());
    std::filesystem::create_directories(folder / "ApplicationData");
    Resources::SetRoot(folder);
    // A missing file gives null, not an error.
    EXPECT_EQ(Prices::Instance(), nullptr);
    const auto write = [&](const char* text) {
        std::ofstream(folder / "ApplicationData/Prices.json") << text;
    };
    // The record has no such field, so reading must fail. The failure isn't remembered: the
    // corrected file below is read afresh.
    write(R"({"beer": 3})");
    EXPECT_THROW(Prices::Instance(), DataError);
    write(R"({"bread": 3})");
    Prices* prices = Prices::Instance();
    // With the file gone, the second call can only succeed from memory, and it must give the same
    // object.
    std::filesystem::remove_all(folder);
    ASSERT_TRUE(prices);
    EXPECT_EQ(Prices::Instance(), prices);
    EXPECT_TRUE(prices->bread == 3 && prices->rounds == 1);
    // The root is shared by the whole process, so tests that follow need the old one back.
    Resources::SetRoot(shipped);
}
