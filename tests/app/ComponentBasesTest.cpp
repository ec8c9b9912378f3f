/*
 * Checks that a singleton component is made on demand and dies with its object, and that delayed
 * calls wait for a frame and can be cancelled by method.
 */
#include <gtest/gtest.h>

#include "app/SingletonComponent.h"
#include "runtime/App.h"
#include "runtime/scene/Describe.h"

using namespace varnholt;

namespace {

class Manager : public SingletonComponent<Manager> {
public:
    int calls = 0;
    virtual void Ring() { ++calls; }
};
class LoudManager : public Manager {
    // Adds 10 instead of 1, so the count tells which Ring ran.
    void Ring() override { calls += 10; }
};

}  // namespace

TEST(SingletonComponent, IsFoundOrMadeOnceAndDiesWithItsObject) {
    Manager& made = Manager::Instance();
    EXPECT_EQ(made.object().name, "Manager");
    EXPECT_EQ(&Manager::Instance(), &made);
    made.SetActive(false);
    EXPECT_EQ(&Manager::Instance(), &made) << "once found, an inactive one still counts";
    made.object().Destroy();
    EXPECT_EQ(Manager::Existing(), nullptr);
}

TEST(CustomComponent, DelayedCallsRunTheOverrideAndAreCancelledByMethod) {
    auto& manager = SceneObject::Create("Loud").AddComponent<LoudManager>();
    manager.CustomInvoke(&Manager::Ring, 0);
    manager.CustomInvoke(&Manager::Ring, 0.15f);
    EXPECT_EQ(manager.calls, 0);
    App::Frame(0.1f);
    // Only the call without delay was due. The other, at 0.15, comes with the second frame, when
    // 0.2 have passed.
    EXPECT_EQ(manager.calls, 10);
    App::Frame(0.1f);
    EXPECT_EQ(manager.calls, 20);
    manager.CustomInvoke(&Manager::Ring, 0);
    manager.CustomCancelInvoke(&Manager::Ring);
    App::Frame(0.1f);
    EXPECT_EQ(manager.calls, 20);
    manager.object().Destroy();
}
