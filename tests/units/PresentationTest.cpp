/*
 * Builds small scenes from text, runs frames and checks what the components have done to parents,
 * positions, angles and sizes. Make turns the text into objects and keeps the topmost in root, and
 * Pass advances the time, by default in steps of 0.05 seconds. Several expected values depend on
 * the number of frames or on the state before a deadline and after it, so steps and durations
 * can't be changed freely.
 */
#include "units/Presentation.h"

#include <gtest/gtest.h>

#include "runtime/App.h"
#include "runtime/render/LineRenderer.h"
#include "runtime/render/ParticleSystem.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

using namespace varnholt;

namespace {

class PresentationTest : public testing::Test {
protected:
    // Needs a living root, so a test that destroys its object has to make another one before it
    // ends.
    ~PresentationTest() override { root->Destroy(); }
    SceneObject& Make(const std::string& text) {
        root = SceneObject::Copy(Template::FromText("presentation", text));
        return *root;
    }
    static void Pass(float seconds, float step = 0.05f) {
        // The small margin swallows what rounding leaves of the seconds after the last step, which
        // would otherwise cost an extra frame.
        for (; seconds > 0.001f; seconds -= step) App::Frame(step);
    }
    Ref<SceneObject> root;
};

}  // namespace

TEST_F(PresentationTest, ObjectsMoveToAnotherParentAndBack) {
    SceneObject& all = Make(R"({"children": {
        "Home": {"position": [1, 0], "children": {
            "First": {}, "Guest": {"position": [0, 2], "components": {"TransformParentSwitcher": {"temporaryParent": "Inn"}}},
            "Last": {}}},
        "Inn": {"position": [5, 0]}}})");
    SceneObject& guest = *all.FindChild("Home/Guest");
    auto& switcher = *guest.GetComponent<TransformParentSwitcher>();
    switcher.SwitchBackToOriginalParent();
    EXPECT_EQ(guest.Parent(), all.FindChild("Home")) << "it has not left yet";
    // The delay counts in milliseconds: after 0.05 seconds the guest is still at home, after 0.2
    // it has moved.
    switcher.SwitchToTemporayParent(100);
    Pass(0.05f);
    EXPECT_EQ(guest.Parent(), all.FindChild("Home"));
    Pass(0.15f);
    EXPECT_EQ(guest.Parent(), all.FindChild("Inn"));
    EXPECT_EQ(guest.Position(), Vector3(1, 2, 0)) << "where it was";
    // The guest is already at the inn. Were this call to note its parent anew, the way back would
    // lead to the inn instead of home.
    switcher.SwitchToTemporayParent(0);  // changes nothing
    switcher.SwitchBackToOriginalParent();
    EXPECT_EQ(guest.Parent(), all.FindChild("Home"));
    EXPECT_EQ(guest.SiblingIndex(), 1);
    // It comes back to its old place among its siblings but not to its old position: (0, 2) has
    // become zero.
    EXPECT_EQ(guest.LocalPosition(), Vector3());
}

TEST_F(PresentationTest, FollowersKeepTheirWay) {
    SceneObject& all = Make(R"({"children": {
        "Target": {"position": [2, 1]},
        "Shadow": {"position": [2, 0.8], "components": {"ShadowController": {"target": "Target"}}},
        "Marker": {"components": {"FollowerManager": {"target": "Target", "offset": [0, 1]}}}}})");
    // The shadow keeps the distance it had at the start, 0.2 below the target, while the marker
    // takes its own from the offset.
    all.FindChild("Target")->SetPosition({-3, 2});
    Pass(0.05f);
    EXPECT_EQ(all.FindChild("Shadow")->Position(), Vector3(-3, 1.8f, 0));
    EXPECT_EQ(all.FindChild("Marker")->Position(), Vector3(-3, 3, 0));
}

TEST_F(PresentationTest, PatternsHaveThreeToFivePoints) {
    const SceneObject& all = Make(R"({
        "components": {"PointPatternsGroup": {"_3pointPattern": "Three"}},
        "children": {"Three": {"position": [4, 1], "components": {"PointPattern": {"points": ["A", "B", "C"]}},
            "children": {"A": {}, "B": {}, "C": {}}}}})");
    const auto& group = *all.GetComponent<PointPatternsGroup>();
    EXPECT_EQ(group.getPoints(3).size(), 3u);
    EXPECT_EQ(group.getPoints(3)[1].Get(), all.FindChild("Three/B"));
    EXPECT_EQ(group.getParentPointsPosition(3), (Vector2{4, 1}));
    EXPECT_TRUE(group.getPoints(6).empty());
    EXPECT_EQ(group.getParentPointsPosition(6), Vector2());
}

// How an object stands after one second, in 20 frames.
TEST_F(PresentationTest, TurnInTheirOwnWays) {
    const struct {
        const char* component;
        Vector3 angles, scale;
    } cases[] = {
        {R"("AutoRotation": {"timeRepeat": 0.3})", {}, {-1, 1, 1}},
        {R"("AutoRotationZ": {"rotateSpd": 90})", {0, 0, 90}, {1, 1, 1}},
        {R"("Rotate": {})", {0, 100, 0}, {1, 1, 1}},
        {R"("RotationOverPivot": {"speed": 2, "RotateDirection": -1})", {0, 0, 40}, {1, 1, 1}},
        {R"("RandomRotationAtStart": {"minValue": 30, "maxValue": 30})", {0, 0, 30}, {1, 1, 1}},
    };
    // The scale flips at 0.3, 0.6 and 0.9 seconds, and three flips leave it at -1.
    // RotationOverPivot turns by its speed in each frame, 20 times 2 degrees, so another step in
    // Pass would change the 40.
    for (const auto& [component, angles, scale] : cases) {
        SceneObject& object = Make(R"({"components": {)" + std::string(component) + "}}");
        Pass(1);
        EXPECT_LT((object.LocalAngles() - angles).Length(), 0.1f) << component;
        EXPECT_EQ(object.LocalScale(), scale) << component;
        object.Destroy();
    }
    Make(R"({"components": {"AutoDestroy": {"lifeTime": 0.5}}})");
    Pass(0.4f);
    EXPECT_TRUE(root);
    Pass(0.2f);
    EXPECT_FALSE(root);
    // AutoDestroy has taken the root away, and the destructor of the fixture needs one.
    Make("{}");
}

TEST_F(PresentationTest, ParticlesLeanAndRibbonsGrow) {
    const SceneObject& all = Make(R"({"components": {
        "ParticleSystem": {"playOnEnable": false}, "ParticleCustomController": {"isRotationFolowTarget": true},
        "MyParticleScaler": {"particleScale": 2}
    }, "children": {"Leaf": {"rotation": 90}, "Ribbon": {"components": {"TrailRenderer": {}}}}})");
    // The calls are read from text, with the component and an object as argument or with the bare
    // name of the method.
    for (const char* call : {"ParticleCustomController.Init(Leaf)", "ScaleParticle"})
        Reading(*root).ReadCall(call)();
    Pass(0.05f);
    // The leaf's 90 degrees arrive in radians and with the opposite sign.
    EXPECT_FLOAT_EQ(all.GetComponent<ParticleSystem>()->startRotation, -std::numbers::pi_v<float> / 2);
    EXPECT_EQ(all.LocalScale(), Vector3(2, 2, 2));
    EXPECT_EQ(all.FindChild("Ribbon")->GetComponent<TrailRenderer>()->endWidth, 2);
}

TEST_F(PresentationTest, OthersAreTurnedAndMoved) {
    SceneObject& object = Make("{}");
    Pass(0.1f, 0.1f);
    object.SetRotation(-170);
    // From -170 to 180 the shorter way is 10 degrees through -180, and a tenth of it leads to
    // -171.
    MyTween::MyTweenLookAt2D(object, {0, 3});
    EXPECT_NEAR(object.Rotation(), -171, 0.01f) << "a tenth of the shorter way to 180";
    MyTween::MyTweenLookAtDirect2D(object, {0, 3});
    EXPECT_EQ(object.LocalAngles(), Vector3(180, 0, 0));
    // The way is 10 long, as 6² + 8² = 10², and takes two seconds at a speed of 5. The checks lie
    // at 1.9 and 2.05.
    EXPECT_EQ(&MyTween::MyTweenMoveToPosition(object, {6, 8}, 5), &object);
    Pass(1.9f);
    EXPECT_NE(object.Position(), Vector3(6, 8));
    Pass(0.15f);
    EXPECT_EQ(object.Position(), Vector3(6, 8));
}
