/*
 * Places interface elements, cameras, blinkers and particle systems on a stage built from JSON,
 * runs a known number of frames and compares the outcome. Components are started by method name
 * through Do, and what they tell the outside is gathered as words in the shared Gong::rung. RungIn
 * runs frames and returns what was rung during them, so a word rung by a direct call has to be
 * read from Gong::rung before. Where the picture itself matters, it is painted to a Sketch and
 * sampled as letters.
 */
#include "Hand.h"
#include "ORU/Core/Gameplay/HelperComponent/Movers.h"
#include "ORU/Core/Gameplay/View/ScaleToCameraSize.h"
#include "ORU/Core/HelperComponent/InterfaceLayout.h"
#include "ORU/Core/HelperComponent/InterfaceMotion.h"
#include "ORU/Core/HelperComponent/ParticleHelpers.h"
#include "ORU/Core/HelperComponent/TextureScroller.h"
#include "ORU/Stage.h"
#include "runtime/render/Sketch.h"

using namespace varnholt;
using namespace varnholt::ORU::Core;
using namespace varnholt::ORU::Core::HelperComponent;

namespace {

struct Looks : Stage {};

// Writes down what it is told of its system.
class Listening : public ParticleSystemManipulator {
protected:
    void OnStop() override { Gong::rung += "stop "; }
    void OnPause() override { Gong::rung += "pause "; }
    // CurrentState still holds the previous state while OnPlay runs, so Pause here means that the
    // system is resuming.
    void OnPlay() override { Gong::rung += CurrentState() == SystemState::Pause ? "resume " : "play "; }
    // One star per update, so the stars count the frames in which the system was followed as
    // playing.
    void UpdateParticleSystem() override { Gong::rung += "* "; }
};
COMPONENT(Listening, ParticleSystemManipulator) {}

}  // namespace

// Each begins 10 pixels right of its anchor; a frame takes a quarter of a second.
TEST_F(Looks, ElementsMoveAndScaleInTime) {
    struct Case {
        std::string component, fields;
        // Null for UIRandomMove, which moves without being started.
        const char* start;
        // Scale of the game clock. The UIMoveTo case with 0 still travels, so its motion does not
        // depend on this scale.
        float gameSpeed;
        const char* seen;  // x, y and width scale before the first frame and after each, and what was told
    };
    // UIMoveBy takes its first step in the first frame: (4, 8) in 0.5 s is (2, 4) a frame.
    // UIMoveTo and UIScaleTo step inside the starting call already: 8 pixels in 1 s are 2 a frame,
    // so x is 12 before any frame is counted. UIMoveTo rings in the frame in which it arrives,
    // UIScaleTo one frame later. With duration 0 the move rings within the call, and the scale
    // does not ring.
    for (
        const Case& c : std::vector<Case>{
            {"UIMoveBy", R"("distance": [4, 8], "duration": 0.5)", "Move", 1, "10,0,1 12,4,1 14,8,1 14,8,1 "},
            {"UIMoveBy", R"("distance": [4, 8], "duration": 0.5)", "MoveReverse", 1,
             "10,0,1 8,-4,1 6,-8,1 6,-8,1 "},
            {"UIMoveBy", R"("distance": [4, 8])", "Move", 1, "14,8,1 14,8,1 14,8,1 14,8,1 "},
            {"UIMoveTo",
             R"-("onFinishMoving": "Ring(end)", "desireTargetPosition": [18, 9], "useX": true, "duration": 1)-",
             "Move", 0, "12,0,1 14,0,1 16,0,1 end 18,0,1 "},
            {"UIMoveTo",
             R"-("onFinishMoving": "Ring(end)", "desireTargetPosition": [18, 9], "useY": true, "duration": 0)-",
             "Move", 1, "end 10,9,1 10,9,1 10,9,1 10,9,1 "},
            {"UIScaleTo",
             R"-("onFinishScaling": "Ring(end)", "desireTargetScale": [3, 9, 9], "useX": true, "duration": 0.5)-",
             "Scale", 1, "10,0,2 10,0,3 end 10,0,3 10,0,3 "},
            {"UIScaleTo",
             R"-("onFinishScaling": "Ring(end)", "desireTargetScale": [3, 9, 9], "useX": true, "duration": 0)-",
             "Scale", 1, "10,0,3 10,0,3 10,0,3 10,0,3 "},
            {"UIRandomMove", R"("speed": 8, "minPosition": [3, 0], "maxPosition": [3, 0])", nullptr, 1,
             "10,0,1 12,0,1 13,0,1 13,0,1 "},
            {"UIRandomMove", R"("speed": 8, "deltaMoving": false)", nullptr, 1,
             "10,0,1 8,0,1 6,0,1 4,0,1 "}}) {
        SceneObject& object =
            Place(R"({"components": {"RectTransform": {"offset": [10, 0, 50, 50], "anchor": "left"},
            "Gong": {}, "ORU::Core::HelperComponent::)" +
                  c.component + "\": {" + c.fields + "}}}");
        Clock::SetScale(c.gameSpeed);
        // Gives the clock its quarter of a second before the start, which the components that step
        // inside their starting call need.
        App::Frame(0.25f);
        auto& rect = *object.GetComponent<RectTransform>();
        // UIRandomMove has moved during the frame above, so the start is restored. Speed 8 makes 2
        // pixels a frame towards 10 + 3 = 13: first 12, then 13 with a shortened step.
        rect.SetAnchoredPosition({10, 0});
        Gong::rung.clear();
        // The component under test is written last in the JSON, hence back().
        if (c.start) Do(*object.Components().back(), c.start);
        std::string seen = Gong::rung;
        const auto look = [&] {
            const Vector2 place = rect.AnchoredPosition();
            seen += ToText(place.x) + "," + ToText(place.y) + "," + ToText(object.LocalScale().x) + " ";
        };
        look();
        for (int i = 0; i < 3; ++i) {
            seen += RungIn(1);
            look();
        }
        EXPECT_EQ(seen, c.seen) << c.component << " " << c.fields;
        object.Destroy();
    }
}

TEST_F(Looks, ElementsTakeTheirSizeFromNumbers) {
    // The width lies between the two values: 100 + 0.25 * (300 - 100) = 150, applied without a
    // call to Refresh.
    auto& bar =
        Make<UISetWidthByPercentage>(R"({"minValue": 100, "maxValue": 300, "currentPercentage": 0.25})");
    EXPECT_EQ(bar.targetRect->Size().x, 150);
    bar.currentPercentage = 1;
    Do(bar, "Refresh");
    EXPECT_EQ(bar.targetRect->Size().x, 300);

    // Both sides shrink by one factor until they fit 200 x 200: 400 x 100 is halved to 200 x 50.
    // 150 x 150 fits and is not enlarged.
    for (const auto& [width, height, expected] :
         {std::tuple(400, 100, Vector2{200, 50}), {100, 400, {50, 200}}, {150, 150, {150, 150}}}) {
        // Two units of the picture make one of the element's size, hence the doubling.
        Sketch::Plain("test/size", {0, 0, float(width * 2), float(height * 2)}, "#ffffff");
        SceneObject& image = Place(R"({"components": {"Image": {"sprite": "test/size"},
            "ORU::Core::HelperComponent::ContentRatioSizeFitter": {"maxWidth": 200, "maxHeight": 200}}})");
        Do(*image.Components().front(), "SetSize");
        EXPECT_EQ(RectTransform::Of(image)->Size(), expected);
    }
    auto& fitter = Make<ContentRatioSizeFitter>();
    // The limits are checked before the picture is looked for: this object has no picture either,
    // yet it throws until both limits are set.
    EXPECT_THROW(fitter.SetSize(), std::invalid_argument);
    fitter.maxWidth = fitter.maxHeight = 1;
    EXPECT_NO_THROW(fitter.SetSize()) << "there is nothing to fit";
}

TEST_F(Looks, CamerasAndWhatTheySee) {
    SceneObject& stage = Place(R"-({"components": {"Camera": {"orthographicSize": 5},
            "ORU::Core::Gameplay::View::ScaleToCameraSize": {"targetCamera": ""}},
        "children": {"button": {"components": {"Gong": {}, "BoxCollider": {},
            "ORU::Core::HelperComponent::LifecycleEventRelay": {"onMouseDown": "Ring(down)"}}}}})-");
    App::Frame(0);
    // orthographicSize is half the height seen, so 5 gives a height of 10 and a width of 10 times
    // the aspect ratio.
    EXPECT_NEAR(stage.LocalScale().x, 10 * Camera::Aspect(), 0.001f);
    EXPECT_EQ(stage.LocalScale().y, 10);

    hand::Tap(Vector2{0, 0});
    EXPECT_EQ(RungIn(1), "down ");
    stage.AddComponent<CullAllCameraEventMask>();
    // Gives the mask a frame to take effect before the second tap.
    RungIn(1);
    hand::Tap(Vector2{0, 0});
    EXPECT_EQ(RungIn(1), "");

    auto& sync = Make<SyncCameraSizeToCanvas>(
        R"({"canvasRect": "sheet"})",
        R"("children": {"sheet": {"scale": 0.01, "components": {"RectTransform": {"offset": [0, 0, 100, 800]}}}})");
    sync.targetCamera = stage.GetComponent<Camera>();
    App::Frame(0);
    // The sheet is 800 * 0.01 = 8 units high, and half of that is 4.
    EXPECT_FLOAT_EQ(sync.targetCamera->orthographicSize, 4);
}

TEST_F(Looks, WhatBlinksIsThereEveryOtherTime) {
    SceneObject& lamp = Place(R"({"components": {"SpriteRenderer": {}, "Image": {},
        "ORU::Core::Gameplay::HelperComponent::Blinker": {"interval": 0.5},
        "ORU::Core::HelperComponent::UIBlinker": {"interval": 0.25}}})");
    std::string seen;
    for (int i = 0; i < 5; ++i) {
        RungIn(1);
        seen += lamp.GetComponent<SpriteRenderer>()->IsEnabled() ? "S" : "s";
        seen += lamp.GetComponent<Image>()->IsEnabled() ? "I " : "i ";
    }
    // Capitals mean enabled. The image changes at every frame of 0.25 s, the sprite renderer at
    // every second one, on the frames that complete 0.5 s and 1 s.
    EXPECT_EQ(seen, "Si sI si SI Si ");
}

TEST_F(Looks, APictureRunsThroughItsFrame) {
    Sketch sketch;
    // A white picture with a red left quarter, 4 units wide.
    Sprite::FromSvg("test/stripe", R"(<svg viewBox="-400 -100 800 200">
        <rect x="-400" y="-100" width="800" height="200" fill="#ffffff"/>
        <rect x="-400" y="-100" width="200" height="200" fill="#ff0000"/></svg>)");
    auto& scroller = Make<TextureScroller>(
        R"({"targetRenderer": "water"})",
        R"("children": {"water": {"components": {"SpriteRenderer": {"sprite": "test/stripe"}}}})");
    const auto look = [&] {
        sketch.Look();
        // Six samples 25 pixels apart: the outer two fall beside the picture, the inner four each
        // on one quarter of it.
        return sketch.Row(90, 98, 235, 25);
    };
    EXPECT_EQ(look(), "krwwwk");
    // A quarter of a second at the initial speed moves the picture by a quarter of its width, and
    // the red part leaving on the left comes in again on the right.
    RungIn(1);
    EXPECT_EQ(look(), "kwwwrk") << "it runs to the left";
    scroller.speed.y = 2;
    RungIn(1);
    EXPECT_EQ(look(), "kwwrwk");
    // The stripe looks the same at each height, so the vertical scroll does not show in the row
    // and is read from the field: 1 * 0.5 for x, 2 * 0.25 for y.
    EXPECT_EQ(scroller.targetRenderer->scroll, (Vector2{0.5f, 0.5f}));
}

TEST_F(Looks, ParticlesAreDrawnToAPoint) {
    SceneObject& object = Place(R"({"components": {"ParticleSystem": {"playOnEnable": false, "rate": 0},
        "ORU::Core::Gameplay::HelperComponent::ConstantPositionProvider": {"position": [4, 0]},
        "ORU::Core::HelperComponent::ParticleConvergence": {"convergencePoint": "", "speed": 8}}})");
    auto& particles = object.GetComponent<ParticleSystem>()->particles;
    // The particles are put in by hand; with rate 0 and no play the system adds none of its own.
    particles.resize(2);
    particles[1].position = {4, 1};
    RungIn(1);
    // Speed 8 makes 2 units a frame. The second particle is 1 unit away, so its step is cut short
    // at the point.
    EXPECT_EQ(particles[0].position, (Vector2{2, 0}));
    EXPECT_EQ(particles[1].position, (Vector2{4, 0})) << "not beyond";

    Particle old;
    old.startLifetime = 2;
    old.lifetime = 0.5f;
    // lifetime is the time left: 2 - 0.5 = 1.5 s have passed, and 1.5 / 2 = 0.75. Measured against
    // a lifetime of 1 it gives 1.5, as the result is not limited to 1.
    EXPECT_FLOAT_EQ(ParticleExtension::CurrentProgress(old), 0.75f);
    EXPECT_FLOAT_EQ(ParticleExtension::CurrentProgressToSpecificLifeTime(old, 1), 1.5f);
}

TEST_F(Looks, AParticleSystemIsFollowed) {
    SceneObject& object = Place(R"({"components": {
        "Listening": {}, "ORU::Core::HelperComponent::ParticleSystemStartSizeController": {
            "minStartSize": 1, "maxStartSize": 3, "lifeTimeToReachMax": 0.5},
        "ParticleSystem": {"playOnEnable": false, "duration": 4}}})");
    auto& system = *object.GetComponent<ParticleSystem>();
    EXPECT_EQ(RungIn(1), "");
    system.Play();
    EXPECT_EQ(RungIn(2), "play * * ");
    // The size goes from 1 to 3 within 0.5 s, so 0.25 s give 1 + 2 * 0.5 = 2. It trails the
    // system's own time, which after two frames is 0.5 s of 4, the 0.125 checked next.
    EXPECT_EQ(system.startSize, 2) << "after a quarter of a second";
    EXPECT_FLOAT_EQ(ParticleExtension::CurrentProgress(system), 0.125f);
    system.Pause();
    EXPECT_EQ(RungIn(2), "pause ");
    system.Play();
    EXPECT_EQ(RungIn(2), "resume * * ");
    // More than 0.5 s have been played by now, and the size stays at its maximum.
    EXPECT_EQ(system.startSize, 3);
    system.Stop();
    EXPECT_EQ(RungIn(2), "stop ");
}
