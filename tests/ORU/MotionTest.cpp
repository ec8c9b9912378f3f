/*
 * Checks components that move, turn or stretch objects, and the position providers that tell them
 * where to go. Objects are built from JSON, started by method name through Do where they wait for
 * a call, and then followed frame by frame; Motion supplies the recording and the comparison. A
 * destination is given as the name of an object that carries a provider, and an empty name means
 * the object itself. The expected places depend on the order within a frame: some components take
 * a step in the first frame after the start, others still show their starting place there.
 */
#include "ORU/Core/Gameplay/HelperComponent/Followers.h"
#include "ORU/Core/Gameplay/HelperComponent/Movers.h"
#include "ORU/Core/Gameplay/HelperComponent/Oscillators.h"
#include "ORU/Core/Gameplay/HelperComponent/PositionProviders.h"
#include "ORU/Core/Gameplay/HelperComponent/QuadStretcher.h"
#include "ORU/Core/HelperComponent/Trackers.h"
#include "ORU/Stage.h"

using namespace varnholt;
using namespace varnholt::ORU::Core;
using namespace varnholt::ORU::Core::Gameplay::HelperComponent;
using namespace varnholt::ORU::Core::HelperComponent;

namespace {

using Places = std::vector<Vector3>;

struct Motion : Stage {
    // The place is taken after each frame, so the first entry shows the object one frame later,
    // not where it stood at the call.
    static Places PlacesIn(const Transform& object, size_t frames, float seconds = 0.25f) {
        Places places;
        for (size_t i = 0; i < frames; ++i) {
            App::Frame(seconds);
            places.push_back(object.Position());
        }
        return places;
    }
    static void ExpectNear(const Places& found, const Places& expected, const std::string& who) {
        // ASSERT leaves this helper before the loop could read past the shorter list. It does not
        // end the calling test, which goes on to its next check.
        ASSERT_EQ(found.size(), expected.size()) << who;
        for (size_t i = 0; i < found.size(); ++i)
            EXPECT_NEAR(Distance(found[i], expected[i]), 0, 0.0001f)
                << who << ", frame " << i + 1 << ": " << found[i].x << " " << found[i].y << " " << found[i].z;
    }
};

}  // namespace

// Each begins at the origin; whoever has a destination goes to (4, 0). A frame takes a quarter of a second.
TEST_F(Motion, EachMovesInItsWay) {
    // One object per case, with the places expected after each frame. The list also sets how many
    // frames run, so a longer list watches the object longer.
    struct Case {
        std::string component, fields;
        const char* start;  // dormant until this is called; none: it always moves
        Places places;
        // True if the component must have disabled itself after the listed frames, false if it
        // must still be enabled, as a follower is that has reached its target.
        bool rests = false;  // at the end
    };
    // The empty name points to the moving object itself, which carries the provider for (4, 0).
    // That provider gives a fixed place, so the goal does not move along.
    const std::string there = R"("destination": "")";
    // FreeFall moves by the speed it has and then gains 16 * 0.25 = 4: the steps are 0, 1 and 2,
    // and the next one of 3 is cut to 1 at the goal. SmoothFollower covers factor times frame time
    // of the rest: 2 * 0.25 is half, so x goes 2, 3, 3.5. A factor of 0 puts y there at once, and
    // 40 does not overshoot. CurvyChaser adds its curve to the straight way: halfway x is 2 and y
    // is raised by 1.
    for (const Case& c : std::vector<Case>{
             {"LinearMover", R"("velocity": [4, 0, -4])", nullptr, {{1, 0, -1}, {2, 0, -2}}},
             {"MoveTo",
              there + R"(, "duration": 1)",
              "StartMove",
              {{1, 0}, {2, 0}, {3, 0}, {4, 0}, {4, 0}},
              true},
             {"MoveTo", there, "StartMove", {{4, 0}}, true},
             {"FreeFall", there + R"(, "gravity": 16)", "StartFall", {{0, 0}, {1, 0}, {3, 0}, {4, 0}}, true},
             {"FreeFall", there + R"(, "gravity": 0)", "StartFall", {{0, 0}, {0, 0}, {0, 0}}},
             {"RandomMove",
              R"("speed": 8, "minPosition": [3, 0], "maxPosition": [3, 0])",
              nullptr,
              {{2, 0}, {3, 0}, {3, 0}}},
             {"VerticalLinearOscillator",
              "",
              nullptr,
              {{0, 0.5f}, {0, 1}, {0, 0.5f}, {0, 0}, {0, -0.5f}, {0, -1}, {0, -0.5f}}},
             {"VerticalBouncing",
              R"("gravityMagnitude": 16, "groundY": -2)",
              nullptr,
              {{0, -1}, {0, -2}, {0, 0}, {0, 0}, {0, -1}}},
             {"VerticalBouncing", R"("groundY": -2)", nullptr, {{0, 0}, {0, 0}}},
             {"GeneralOscillator",
              R"("positionCurve": {"x": [[0, 0], [1, 4]], "y": [[0, 9]]}, "ignoreY": true)",
              nullptr,
              {{0, 0}, {1, 0}, {2, 0}, {3, 0}, {4, 0}, {0, 0}}},
             {"PositionOffsetAnimator",
              R"("offsetYCurve": [[0, 0], [0.5, 1]], "amplitudeY": 2, "duration": 0.5)",
              "StartAnimate",
              {{0, 0}, {0, 1}, {0, 2}, {0, 2}},
              true},
             {"PositionOffsetAnimator",
              R"("offsetYCurve": [[0, 0], [0.5, 1]], "amplitudeY": 2, "duration": 0.5, "loop": true)",
              "StartAnimate",
              {{0, 0}, {0, 1}, {0, 2}, {0, 0}, {0, 1}}},
             {"HardFollower",
              there + R"(, "offset": [1, 1, 1], "followY": false)",
              nullptr,
              {{5, 0, 1}, {5, 0, 1}}},
             {"SmoothFollower",
              there + R"(, "offset": [0, 1, 1], "smoothFactor": [2, 0, 0])",
              nullptr,
              {{2, 1}, {3, 1}, {3.5f, 1}}},
             {"SmoothFollower", there + R"(, "smoothFactor": 40)", nullptr, {{4, 0}}},
             {"MoveToWardFollower", there + R"(, "speed": 10)", nullptr, {{2.5f, 0}, {4, 0}, {4, 0}}},
             {"SemiHardFollower",
              there + R"(, "offset": [0, 1], "reachDestinationTime": 0.25)",
              "StartFollow",
              {{0, 0}, {4, 1}, {4, 1}}},
             {"CurvyChaser",
              there + R"(, "duration": 0.5, "distubingCurves": [{"y": [[0, 0], [0.5, 1], [1, 0]]}])",
              "StartChase",
              {{0, 0}, {2, 1}, {4, 0}},
              true},
             {"CurvyChaser",
              there + R"(, "duration": 0.25)",
              "StartChase",
              {{0, 0}, {4, 0}, {4, 0}},
              true}}) {
        const std::string space = "ORU::Core::Gameplay::HelperComponent::";
        SceneObject& object = Place("{\"components\": {\"" + space + c.component + "\": {" + c.fields +
                                    "}, \"" + space + "ConstantPositionProvider\": {\"position\": [4, 0]}}}");
        // The component under test is written first in the JSON, before the provider.
        const Component& component = *object.Components().front();
        if (c.start) {
            // A component with a start method has to stay put and disabled for a frame first,
            // which shows that the movement below comes from the call.
            ExpectNear(PlacesIn(object, 1), {{0, 0}}, c.component + " at rest");
            EXPECT_FALSE(component.IsEnabled());
            Do(component, c.start);
        }
        ExpectNear(PlacesIn(object, c.places.size()), c.places, c.component);
        EXPECT_EQ(component.IsEnabled(), !c.rests) << c.component;
        // Removes the object before the next case places its own.
        object.Destroy();
    }
}

TEST_F(Motion, TheirEndsAreTold) {
    const std::string goal = R"("children": {"goal": {"components": {
        "ORU::Core::Gameplay::HelperComponent::ConstantPositionProvider": {}}}})";
    auto& fall = Make<FreeFall>(R"-({"destination": "goal", "stopFallingEvent": "Ring(landed)"})-", goal);
    Do(fall, "StartFall");
    // The goal stands at the origin like the faller. The word comes once in three frames, so the
    // event does not repeat while the object rests there.
    EXPECT_EQ(RungIn(3), "landed ") << "it was there already";
    auto& follower =
        Make<SemiHardFollower>(R"-({"destination": "goal", "onReachTarget": "Ring(there)"})-", goal);
    Do(follower, "StartFollow");
    EXPECT_EQ(RungIn(3), "there ");
    // FreeFall ends at its goal, but a follower stays enabled and tells its arrival once.
    EXPECT_TRUE(follower.IsEnabled()) << "it goes on following";
}

TEST_F(Motion, ACurveRunsThroughItsKeys) {
    const auto curve = [](std::vector<Vector2> keys) { return Curve{std::move(keys)}; };
    // An empty curve gives 0, a single key its value at any time. Before the first and after the
    // last key the nearest key's value holds, so the line gives 0 at time 0 and 4 at time 9.
    const Curve none, point = curve({{1, 5}}), line = curve({{1, 0}, {3, 4}}),
                      arch = curve({{0, 0}, {1, 1}, {2, 0}});
    // Two keys make a straight line, three a smooth arch. At 0.5 the arch gives 0.625 and not 0.5:
    // its slope is 1 at the first key and 0 at the top, and a cubic between them adds (1 - 0) / 8
    // to the middle.
    for (const auto& [shape, time, value] : {std::tuple(&none, 1.f, 0.f),
                                             {&point, 0, 5},
                                             {&point, 2, 5},
                                             {&line, 0, 0},
                                             {&line, 1.5f, 1},
                                             {&line, 2, 2},
                                             {&line, 9, 4},
                                             {&arch, 0.5f, 0.625f},
                                             {&arch, 1, 1},
                                             {&arch, 1.5f, 0.625f},
                                             {&arch, 2, 0}})
        EXPECT_FLOAT_EQ(shape->At(time), value) << time;
    // Each axis runs by itself; time 1 is halfway, so x is 1, y stays 2 and z is 2.
    EXPECT_EQ(Vector3AnimationCurve::Linear(0, {0, 2, 4}, 2, {2, 2, 0}).Evaluate(1), Vector3(1, 2, 2));

    // Two keys at the same time are reported in the log with the field's name; creating the
    // component does not throw.
    Make<PositionOffsetAnimator>(R"({"offsetXCurve": [[0, 0], [0, 1]]})");
    EXPECT_NE(Logged().find("offsetXCurve: each key must be later"), std::string::npos);
}

TEST_F(Motion, PlacesToGoTo) {
    // The child a stands at (1, 0) + 2 * (1, 1) = (3, 2) in the world. Its z stays 1, as a scale
    // given as one number leaves that axis alone.
    const std::string objects =
        R"("position": [1, 0], "scale": 2, "children": {"a": {"position": [1, 1, 1]}})";
    // From (3, 2, 1) the offset raises y to 3, and overrideX replaces x by the override vector's
    // 0.
    EXPECT_EQ(
        Make<TransformPositionProvider>(
            R"({"targetTransform": "a", "modifier": {"offsetVector": [0, 1], "overrideX": true}})", objects)
            .Position(),
        Vector3(0, 3, 1));
    EXPECT_EQ(
        Make<TransformPositionProvider>(R"({"targetTransform": "a", "useLocal": true})", objects).Position(),
        Vector3(1, 1, 1));
    // The quad is centred on x 1 and 2 wide, so its left edge is at 1 - 2 / 2 = 0.
    EXPECT_EQ(Make<QuadStretcherLeftPositionProvider>("{}", objects).Position(), Vector3(0, 0));

    auto& random = Make<TransformRandomPositionProvider>(R"({"transforms": ["a", ""]})", objects);
    int first = 0;
    // Counts how often a is drawn; the other choice is the object itself. With equal chances about
    // 50 of 100 are expected, and the wide bounds below keep chance from failing the test.
    for (int i = 0; i < 100; ++i) first += random.Position() == Vector3(3, 2, 1);
    EXPECT_TRUE(first > 10 && first < 90) << first;
    random.transforms.clear();
    // With no transforms left there is nothing to choose from, and asking throws.
    EXPECT_THROW(random.Position(), std::out_of_range);

    auto& curve = Make<YCurveRandomPositionProvider>(
        R"({"originalPositionProvider": "ten", "leftDistance": 1, "rightDistance": 3, "yCurve": [[0, 0], [1, 8]]})",
        R"("children": {"ten": {"components": {"ORU::Core::Gameplay::HelperComponent::ConstantPositionProvider":
            {"position": [10, 1]}}}})");
    for (int i = 0; i < 20; ++i) {
        const Vector3 place = curve.Position();
        EXPECT_TRUE(place.x >= 9 && place.x <= 13) << place.x;
        // The curve's time from 0 to 1 is spread over the whole width from 10 - 1 to 10 + 3. Its
        // value rises by 8 over these 4 units, so y gains 2 per unit, starting from the provider's
        // height of 1.
        EXPECT_NEAR(place.y, 1 + (place.x - 9) * 2, 0.001f);
    }
}

TEST_F(Motion, ARiderMovesOnceAFrameBetweenGroundAndCeiling) {
    auto& rider = Make<JetPackRidePositionProvider>(
        R"({"referencePositionProvider": "road", "maxY": 1.5, "minY": 0})",
        R"("children": {"road": {"components": {"ORU::Core::Gameplay::HelperComponent::ConstantPositionProvider":
            {"position": [7, 0]}}}})");
    const auto heights = [&] {
        std::string text;
        for (int i = 0; i < 3; ++i) {
            App::Frame(0.5f);  // counts as a quarter of a second
            // The first call in a frame moves the rider; asking again in the same frame must give
            // the same height, or the sums below would not come out.
            rider.Position();
            text += ToText(rider.Position().y) + " ";
        }
        return text;
    };
    Do(rider, "Initialize");
    // The steps grow by 0.125: 0.5, 0.625, then 0.75, which would lead to 1.875 and is stopped at
    // maxY.
    EXPECT_EQ(heights(), "0.5 1.125 1.5 ");
    Do(rider, "SwitchToFall");
    // The fall starts with a fresh speed and mirrors the rise: 1.5 - 0.5 = 1, then 0.375, and the
    // next step ends at minY.
    EXPECT_EQ(heights(), "1 0.375 0 ");
    EXPECT_EQ(rider.Position().x, 7);
}

TEST_F(Motion, ObjectsTurnToTheirDestination) {
    const auto turned = [&](const std::string& component, const std::string& fields,
                            const std::string& object) {
        SceneObject& made =
            Place("{" + object + "\"components\": {\"" + component + "\": {\"destination\": \"\"" + fields +
                  "}, \"ORU::Core::Gameplay::HelperComponent::ConstantPositionProvider\": "
                  "{\"position\": [-2, 2]}}}");
        // A frame of no length turns the object without moving it, so the angle is still measured
        // from the origin.
        App::Frame(0);
        return made.LocalAngles().z;
    };
    const std::string look = "ORU::Core::HelperComponent::LookAtTartget2D";
    const std::string follower = "ORU::Core::Gameplay::HelperComponent::MoveToWardFollower";
    // The way to (-2, 2) points at 135 degrees. With the up axis in place of the right one, the
    // object needs 90 degrees less.
    EXPECT_FLOAT_EQ(turned(look, "", ""), 135);
    EXPECT_FLOAT_EQ(turned(look, R"(, "useRightAxis": false)", ""), 45);
    // A follower only rises or sinks its head; a flipped one the other way round.
    EXPECT_FLOAT_EQ(turned(follower, R"(, "lookAtDestination": true)", ""), 45);
    // The mirrored object gets the angle of the same rise, 2 up for 2 across, with its sign
    // turned.
    EXPECT_FLOAT_EQ(turned(follower, R"(, "lookAtDestination": true)", R"("scale": [-1, 1, 1], )"), -45);

    auto& rotator = Make<Rotator>(R"({"angularSpeed": [0, 0, 720]})");
    RungIn(3);
    // 720 degrees a second for 0.75 s are 540, which is a full turn and 180.
    EXPECT_FLOAT_EQ(rotator.transform().LocalAngles().z, 180);
}

TEST_F(Motion, CodeMayGiveAFollowerItsDestination) {
    auto& follower = Make<HardFollower>(
        R"({"destination": "a"})",
        R"("children": {"a": {"components": {"ORU::Core::Gameplay::HelperComponent::ConstantPositionProvider": {}}}})");
    auto& other = SceneObject::Create("other").AddComponent<ConstantPositionProvider>();
    other.position = {3, 3};
    follower.SetDestination(other);
    // The destination given by code takes the place of the one from the JSON, whose field is
    // emptied.
    EXPECT_FALSE(follower.destination);
    follower.followX = follower.followY = false;
    // FollowImmediate goes to the destination on x and y even though following is switched off on
    // both axes.
    Do(follower, "FollowImmediate");
    EXPECT_EQ(follower.transform().Position(), Vector3(3, 3));

    EXPECT_EQ(follower.TargetScale(), Vector3(1, 1, 1));
    follower.useLocalScale = false;
    // Setting the target scale works on the local scale, so it throws as soon as useLocalScale is
    // off.
    EXPECT_THROW(follower.SetTargetScale({2, 2, 2}), std::logic_error);
}

TEST_F(Motion, AnOffsetComesFromATableOfParameters) {
    SceneObject& object = Place(R"({"components": {
        "ORU::Core::Architecture::ParametersTable::EditorParametersTable": {
            "parameterSetters": [{"key": "height", "primeValueType": "Float", "floatValue": 2}]},
        "ORU::Core::Gameplay::HelperComponent::SemiHardFollowerRE": {
            "offsetXParameter": {"useKey": false, "value": 1}, "offsetYParameter": {"key": "height"},
            "offsetZParameter": {"key": "depth", "defaultValue": 3}}}})");
    // Sends the table's values to the follower. The x offset is the written 1, since useKey is
    // off; y finds height in the table and gets 2; depth is not in the table, so z takes its
    // default of 3.
    Do(*object.Components().front(), "DispatchChangeEvent");
    EXPECT_EQ(object.GetComponent<SemiHardFollowerRE>()->offset, Vector3(1, 2, 3));
}

TEST_F(Motion, OneObjectMovesAsAnotherDoes) {
    SceneObject& stage = Place(R"({
        "components": {"ORU::Core::HelperComponent::DeltaPositionSync": {
            "sourceAnchor": "sun", "sourceObject": "earth", "targetAnchor": "lamp", "targetObject": "moth"}},
        "children": {"sun": {}, "earth": {"position": [1, 1, 5]}, "lamp": {"position": [10, 0]},
            "moth": {"position": [0, 0, 3]},
            "mars": {"position": [5, 1], "components": {"ORU::Core::HelperComponent::DeltaPositionSourceSetter": {
                "deltaPositionSync": "Stage", "sourceType": "sourceObject", "transitionTime": 1}}}}})");
    const Transform& moth = *stage.FindChild("moth");
    const Component& setter = *stage.FindChild("mars")->Components().front();
    // The target gets the lamp's place plus the way from sun to earth: (10, 0) + (1, 1). Its own z
    // of 3 is kept, whatever z the source has.
    ExpectNear(PlacesIn(moth, 1), {{11, 1, 3}}, "moth");
    Do(setter, "Set");
    // The source goes from x 1 to x 5 in 1 s, one unit a frame. Set makes the first step itself,
    // to 12, so the first frame already shows 13 and the end is reached in the third.
    ExpectNear(PlacesIn(moth, 4), {{13, 1, 3}, {14, 1, 3}, {15, 1, 3}, {15, 1, 3}}, "moth on its way over");

    stage.FindChild("earth")->SetPosition({3, 1});
    auto& sync = *stage.GetComponent<DeltaPositionSync>();
    sync.ChangeSources(*stage.FindChild("sun"), *stage.FindChild("earth"), 1);
    // Disabling in the middle of a transition must complete it: the next place is the lamp's 10
    // plus the earth's new x of 3, without a remainder of the way from mars.
    stage.SetActive(false);
    stage.SetActive(true);
    ExpectNear(PlacesIn(moth, 1), {{13, 1, 3}}, "moth, which did not stay halfway");
    // With a time of 0 the new sources count from the next frame, with no places in between.
    sync.ChangeSources(*stage.FindChild("sun"), *stage.FindChild("mars"), 0);
    ExpectNear(PlacesIn(moth, 1), {{15, 1, 3}}, "moth at once");
}

TEST_F(Motion, AQuadIsStretchedBetweenItsEdges) {
    // Edges are distances from the place where the quad began, counted outwards. Scale 2 gives 1
    // on each side; bottom 0 leaves the height from 5 to 6, so the middle is at 5.5 and the height
    // is 1.
    SceneObject& quad = Place(R"({"position": [5, 5], "scale": 2, "components": {
        "ORU::Core::Gameplay::HelperComponent::QuadStretcher": {"bottom": 0},
        "ORU::Core::Gameplay::HelperComponent::QuadStretchTo": {
            "duration": 1, "targetStretch": {"left": 1, "right": 11, "top": 1}}}})");
    const Component& stretch = *quad.GetComponent<QuadStretchTo>();
    App::Frame(0);
    EXPECT_EQ(quad.LocalPosition(), Vector3(5, 5.5f)) << "its other sides stay as they were placed";
    EXPECT_EQ(quad.LocalScale(), Vector3(2, 1, 1));

    const auto widths = [&](int frames) {
        std::string text;
        for (int i = 0; i < frames; ++i) {
            App::Frame(0.25f);
            text += ToText(quad.LocalScale().x) + " ";
        }
        return text;
    };
    Do(stretch, "StopStretching");  // nothing to stop, now or later
    Do(stretch, "Stretch");
    // The target reaches 1 to the left and 11 to the right, so the width grows from 2 to 12 by 2.5
    // a frame and then stays.
    EXPECT_EQ(widths(6), "4.5 7 9.5 12 12 12 ");
    // The edges now lie at 5 - 1 = 4 and 5 + 11 = 16, which puts the middle at 10.
    EXPECT_EQ(quad.LocalPosition(), Vector3(10, 5.5f));
    quad.GetComponent<QuadStretcher>()->SetToZero();
    Do(stretch, "Stretch");
    // From zero width a quarter of the way to 12 is 3.
    EXPECT_EQ(widths(1), "3 ");
    Do(stretch, "StopStretching");
    // Stopping keeps the width reached; it neither completes the stretch nor returns to the start.
    EXPECT_EQ(widths(2), "3 3 ");
    quad.GetComponent<QuadStretchTo>()->duration = 0;
    Do(stretch, "Stretch");
    // With duration 0 the next frame shows the full target width.
    EXPECT_EQ(widths(1), "12 ");
}
