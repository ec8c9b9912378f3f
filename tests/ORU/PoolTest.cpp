/*
 * Checks object pools: one that keeps the instances of several prototypes apart by id, one that
 * serves a single prototype, and a loader that fills a runtime pool from a template. The tests
 * send instances through pushing, taking, cloning and returning, and compare addresses to tell a
 * waiting instance from a new copy. A member holds a shared pointer to its pool, so the tests also
 * look at what remains when one side is destroyed.
 */
#include "ORU/Core/Architecture/Pool/GeneralObjectPool.h"
#include "ORU/Core/Architecture/Pool/PoolLoader.h"
#include "runtime/Probe.h"

using namespace runtime;
using varnholt::GeneralObjectPool;
using varnholt::GeneralPoolMember;
namespace Pools = varnholt::ORU::Core::Architecture::Pool;

namespace {

struct FrameworkPoolTest : RuntimeTest {
    // Each call gives a new object. Members made with the same id count as instances of one
    // prototype, whichever of them is pushed as such.
    GeneralPoolMember& Member(int id = 7) {
        static const SceneObject& plate =
            Template::FromText("plate", R"({"components": {"GeneralPoolMember": {}}})");
        auto& member = *SceneObject::Copy(plate).GetComponent<GeneralPoolMember>();
        member.PrototypeId(id);
        return member;
    }
    GeneralObjectPool& home = SceneObject::Create("home").AddComponent<GeneralObjectPool>();
    // The component holds its pool by shared pointer, so the pool can outlive it.
    GeneralObjectPool::ObjectPool& pool = *home.pool;
};

// For a pool with one prototype.
class Cup : public Component, public Pools::IPoolMember<Cup> {
public:
    std::shared_ptr<Pools::IPool<Cup>> home;
    bool waits = false;
    std::shared_ptr<Pools::IPool<Cup>> Pool() const override { return home; }
    void Pool(std::shared_ptr<Pools::IPool<Cup>> pool) override { home = std::move(pool); }
    bool InPool() const override { return waits; }
    void InPool(bool on) override { waits = on; }
    // The new cup knows neither pool nor state of this one; a home found in a clone was set by the
    // pool.
    Cup& Clone() override { return SceneObject::Create("cup").AddComponent<Cup>(); }
};

}  // namespace

TEST_F(FrameworkPoolTest, TheLastOneBackIsTakenFirst) {
    GeneralPoolMember &prototype = Member(), &a = Member(), &b = Member();
    // The prototype must be in the pool before its instances. A refused push leaves the member
    // unmarked.
    EXPECT_THROW(pool.PushInstance(a), std::out_of_range) << "its prototype is unknown";
    EXPECT_FALSE(a.InPool());
    pool.PushPrototype(prototype);
    // This member has the id 7 too, and an id can have only one prototype.
    EXPECT_THROW(pool.PushPrototype(a), std::runtime_error);

    pool.PushInstance(a);
    pool.PushInstance(b);
    EXPECT_TRUE(b.InPool() && b.Pool() == home.pool);
    EXPECT_EQ(&pool.TakeInstance(7, true), &b) << "no copy is made while one waits";
    // The second argument says whether a copy may be made when nobody waits; with false an empty
    // pool throws, as the next line shows.
    EXPECT_EQ(&pool.TakeInstance(7, false), &a);
    EXPECT_THROW(pool.TakeInstance(7, false), std::runtime_error);

    GeneralPoolMember& clone = pool.TakeInstance(7, true);
    EXPECT_TRUE(&clone != &prototype && clone.PrototypeId() == 7 && !clone.InPool());
    clone.TryReturnToPool();
    // The second return finds the member waiting already and does nothing. Entered twice, one
    // object could be handed to two takers.
    clone.TryReturnToPool();
    EXPECT_EQ(&pool.TakeInstance(7, false), &clone);
    EXPECT_THROW(pool.TakeInstance(7, false), std::runtime_error)
        << "it waited once, however often it came back";

    clone.TryReturnToPool();
    // The waiting clone is left where it is, so the next line still gets it, and after that
    // nothing waits.
    EXPECT_NE(&pool.TakeInstanceByClonning(7), &clone) << "a copy, whoever waits";
    EXPECT_EQ(&pool.TakeInstanceAvailableInDictionary(7), &clone);
    EXPECT_THROW(pool.TakeInstanceAvailableInDictionary(7), std::runtime_error);
}

TEST_F(FrameworkPoolTest, CopiesCarryTheIdOfTheirPrototype) {
    static const SceneObject& bowl =
        Template::FromText("bowl", R"({"components": {"GeneralPoolMember": {}}})");
    auto& prototype = *bowl.GetComponent<GeneralPoolMember>();
    // No id was set here, so the member answers with its own InstanceId.
    EXPECT_EQ(prototype.PrototypeId(), prototype.InstanceId());
    // The prototype was not pushed before; taking by prototype enters it into the pool on the way.
    GeneralPoolMember& clone = GeneralObjectPool::Current().pool->TakeInstanceByPrototype(prototype);
    EXPECT_EQ(clone.PrototypeId(), prototype.InstanceId());
    EXPECT_TRUE(pool.ContainsPrototype(prototype.InstanceId()));
    EXPECT_NE(&pool.TakeInstanceByPrototype(clone), &clone);
}

TEST_F(FrameworkPoolTest, WhatIsGoneIsNotTaken) {
    GeneralPoolMember &prototype = Member(), &a = Member(), &b = Member();
    pool.PushPrototype(prototype);
    pool.PushInstance(a);
    pool.PushInstance(b);
    // b would be next, being the last one back. Destroyed while it waits, it is passed over and a
    // comes out.
    b.object().Destroy();
    EXPECT_EQ(&pool.TakeInstance(7, false), &a);
    home.object().Destroy();
    InFrames(1);
    a.TryReturnToPool();  // its pool lives as long as a member knows it
    EXPECT_TRUE(a.InPool());
    // This member was never pushed and knows no pool, so returning it must pass without an
    // exception.
    Member().TryReturnToPool();
}

TEST_F(FrameworkPoolTest, OnePrototype) {
    const auto cups = std::make_shared<Pools::Pool<Cup>>();
    // Copying is allowed, but there is no prototype to copy from.
    EXPECT_THROW(cups->TakeInstance(true), MissingReference);
    Cup &prototype = SceneObject::Create("cup").AddComponent<Cup>(), &cup = prototype.Clone();
    cups->PushPrototype(prototype);
    cups->PushInstance(cup);
    EXPECT_EQ(&cups->TakeInstance(true), &cup);
    EXPECT_FALSE(cup.waits);
    EXPECT_THROW(cups->TakeInstance(false), std::runtime_error);
    EXPECT_EQ(cups->TakeInstance(true).home, cups);
    cups->PushInstance(cup);
    EXPECT_NE(&cups->TakeIntanceByClonning(), &cup);
    EXPECT_EQ(&cups->TakeAvailableInstance(), &cup);
}

TEST_F(FrameworkPoolTest, ATemplatePreparedTwiceHasOnePool) {
    EXPECT_THROW(varnholt::PoolLoader::InitPool("FXs/none", 0), DataError);
    Template::FromText("FXs/plates", "{}");
    varnholt::PoolLoader::InitPool("FXs/plates", 1);
    // The pool goes by the last part of the path with (Clone) added.
    runtime::Pool* pool = runtime::Pool::Find("plates(Clone)");
    ASSERT_TRUE(pool);
    EXPECT_EQ(pool->FreeCount(), 2);
    // The first call for 1 left 2 free; the same call again adds one to the existing pool.
    varnholt::PoolLoader::InitPool("FXs/plates", 1);
    EXPECT_EQ(runtime::Pool::Find("plates(Clone)"), pool);
    EXPECT_EQ(pool->FreeCount(), 3);
}
