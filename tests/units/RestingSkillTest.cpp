/*
 * Checks when a skill that watches for its chance casts, rests and casts again. Cough counts its
 * casts and the questions whether it is needed, while the tests switch awake and needed.
 */
#include "units/RestingSkill.h"

#include "app/CustomComponent.h"
#include "runtime/Probe.h"

using namespace varnholt;

namespace {

// Takes half a second for each cast and then needs a second's rest.
class Cough : public WatchfulSkill<CustomComponent> {
public:
    bool awake = true, needed = true;
    int casts = 0, looks = 0;

private:
    bool IsAwake() const override { return awake; }
    bool IsNeeded() override {
        ++looks;
        return needed;
    }
    Routine CastSkill() override {
        ++casts;
        co_await Seconds{0.5f};
        rest.Start(1);
    }
};

class RestingSkills : public RuntimeTest {
protected:
    Cough& cough = SceneObject::Create("cough").AddComponent<Cough>();
};

}  // namespace

TEST_F(RestingSkills, CastRestAndCastAgain) {
    InFrames(14, 0.1f);
    EXPECT_EQ(cough.casts, 1);
    InFrames(4, 0.1f);
    EXPECT_EQ(cough.casts, 2);
}

TEST_F(RestingSkills, WaitUntilTheyAreNeededButDoNotAskInEveryFrame) {
    cough.needed = false;
    InFrames(100, 0.01f);
    EXPECT_EQ(cough.casts, 0);
    // One second with about ten looks means a question every 0.1 seconds, so the 11 frames below
    // are enough for the next one.
    EXPECT_NEAR(cough.looks, 10, 1);
    cough.needed = true;
    InFrames(11, 0.01f);
    EXPECT_EQ(cough.casts, 1);
}

TEST_F(RestingSkills, DoNotRestWhileTheySleep) {
    InFrames(8, 0.1f);
    // At 0.8 seconds the cast is over and 0.7 of the rest remain. The five seconds asleep don't
    // count: 0.5 awake are too few, 0.9 are enough.
    cough.awake = false;
    InFrames(50, 0.1f);
    cough.awake = true;
    InFrames(5, 0.1f);
    EXPECT_EQ(cough.casts, 1);
    InFrames(4, 0.1f);
    EXPECT_EQ(cough.casts, 2);
}
