/*
 * Checks how pools lend out copies of a template and take them back. The tests read the events
 * that Probe components report, such as "a.enable", and hang their own acts on them to interfere
 * in the middle of a pool's work. FreeCount shows after each step whether an object is waiting,
 * lent out or gone.
 */
#include "runtime/scene/Pool.h"

#include "runtime/Probe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/time/Tween.h"

using namespace runtime;

namespace {

struct PoolTest : RuntimeTest {
    SceneObject& Take() { return Pool::For(Family()).Take({3, 0}); }
};

}  // namespace

TEST_F(PoolTest, ObjectsAreUsedAgain) {
    Pool& pool = Pool::Register(Family(), 2);
    EXPECT_EQ(pool.FreeCount(), 2);
    EXPECT_EQ(InFrames(2), "") << "what waits does not start";
    SceneObject* a = nullptr;
    // The object has to be in its place before it is enabled, or its components would see the old
    // position.
    Probe::acts["a.enable"] = [](Probe& probe) { EXPECT_EQ(probe.transform().Position(), (Vector3{3, 0})); };
    EXPECT_EQ(During([&] {
                  a = &Pool::Find("a(Clone)")->Take({3, 0});
              }),
              "a.enable b.enable c.enable d.enable ");
    EXPECT_EQ(InFrames(1, 0.001f).substr(0, 16), "a.start b.start ");
    // Takes the second and last free object without enabling it, so the next Take finds the pool
    // empty.
    EXPECT_EQ(During([&] { EXPECT_FALSE(pool.TakeInactive().IsActive()); }), "");
    EXPECT_EQ(During([&] { pool.Take(); }).substr(0, 18), "a.create b.create ")
        << "an empty pool makes one more";

    EXPECT_EQ(During([&] { Pool::GiveBack(*a); }), "a.disable b.disable c.disable d.disable ");
    Pool::GiveBack(*a);
    EXPECT_EQ(pool.FreeCount(), 1) << "once, however often it is given back";
    const Ref<SceneObject> stranger = SceneObject::Copy(Family());
    Pool::GiveBack(*stranger);
    EXPECT_FALSE(stranger) << "it came from no pool";
    // Register adds to what is free, from 1 to 2 here, while Prepare below only fills up to the
    // number asked for.
    EXPECT_EQ(&Pool::Register(*a, 1), &pool) << "a known name keeps its pool, found from any copy";
    EXPECT_EQ(pool.FreeCount(), 2);
    EXPECT_EQ(Pool::Prepare(*a, 2).FreeCount(), 2) << "there are as many already";
    EXPECT_EQ(Pool::Prepare(*a, 3).FreeCount(), 3);
}

TEST_F(PoolTest, GivingBackEndsWhatWaitsHereAndBelow) {
    SceneObject& a = Take();
    Probe& c = *a.FindChild("c")->GetComponent<Probe>();
    // Due in the next frame, so it would ring after the object is taken again if giving back did
    // not cancel it.
    c.Invoke(&Probe::Ring, 0);
    bool ended = false;
    Tween::Move(c.transform(), {9, 9}, 0.01f).OnComplete([&] { ended = true; });
    Pool::GiveBack(a);
    EXPECT_EQ(&Take(), &a);
    EXPECT_EQ(InFrames(3, 0.1f).find("ring"), std::string::npos);
    EXPECT_FALSE(ended);

    const SceneObject& alone = Template::FromText("alone", R"({"components": {"Probe": {}}})");
    SceneObject& shot = Pool::For(alone).Take();
    shot.GetComponent<Probe>()->Invoke(&Probe::Ring, 0);
    Pool::GiveBack(shot);
    EXPECT_EQ(InFrames(3, 0.1f).find("ring"), std::string::npos) << "also with nothing below";
}

TEST_F(PoolTest, ACopyIsMadeFromAuthoredDataWhateverBecameOfTheFirst) {
    SceneObject& a = Take();
    a.tag = "changed";
    a.FindChild("b")->Destroy();
    // Asking with a changed copy leads to the pool of its template, so the new copy has no tag and
    // still has its b.
    SceneObject& other = Pool::For(a).Take();
    EXPECT_TRUE(other.tag.empty() && other.FindChild("b"));
}

TEST_F(PoolTest, EachTemplateHasItsOwnWhateverItsName) {
    const SceneObject& tower = Template::FromText("tower", R"({"children": {"fx": {"tag": "smoke"}}})");
    const SceneObject& trap = Template::FromText("trap", R"({"children": {"fx": {"tag": "fire"}}})");
    // Both children are called fx, so a pool found by name alone would hand out the wrong one.
    EXPECT_EQ(Pool::For(tower.Child(0)).Take().tag, "smoke");
    EXPECT_EQ(Pool::For(trap.Child(0)).Take().tag, "fire");
}

TEST_F(PoolTest, ItSurvivesWhatItsObjectsDo) {
    Probe::acts["a.enable"] = [](Probe& probe) {  // while it is made for the pool
        Pool::GiveBack(probe.object());
        Probe::acts["a.enable"] = [](Probe& a) { EXPECT_EQ(a.transform().Position(), (Vector3{3, 0})); };
    };
    SceneObject& a = Take();
    EXPECT_TRUE(a.IsActive());
    // Giving back disables the object, which gives it back a second time from within. It must be
    // counted once.
    Probe::acts["a.disable"] = [](Probe& probe) { Pool::GiveBack(probe.object()); };
    Pool::GiveBack(a);
    Pool& pool = Pool::For(Family());
    EXPECT_EQ(pool.FreeCount(), 1);

    Probe::acts["a.disable"] = [](Probe& probe) { Pool::GiveBack(probe.object()); };
    // An object that is being destroyed must not get into the pool, though it is given back while
    // it is disabled.
    pool.Take().Destroy();
    InFrames(1);
    EXPECT_EQ(pool.FreeCount(), 0);
    SceneObject& last = pool.Take();
    Probe::acts["a.disable"] = [](Probe& probe) { probe.object().Destroy(); };
    Pool::GiveBack(last);
    EXPECT_EQ(pool.FreeCount(), 0) << "it went on its way back";
    Probe::acts["a.create"] = [](Probe& probe) { probe.object().Destroy(); };
    // The new object destroys itself while it is made, so there is nothing to return and Take
    // throws.
    EXPECT_THROW(pool.Take(), std::runtime_error);
    EXPECT_TRUE(pool.Take().IsActive()) << "still usable after its last object went";
}
