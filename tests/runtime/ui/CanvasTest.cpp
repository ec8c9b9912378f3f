/*
 * Follows canvases from JSON text to the screen: a Template is copied into the scene, App::Frame
 * moves it on, and the result is looked at. The fixture's tests mostly ask where elements stand,
 * seen through the camera, while the last test reads colours from a Sketch. A frame has to pass
 * between a change and a look, as elements take their places in it. Boxes in the templates are
 * meant for 1280 x 720 units with y down from the upper left corner, while y in the scene goes up.
 */
#include "runtime/ui/Canvas.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Allocations.h"
#include "runtime/App.h"
#include "runtime/base/Log.h"
#include "runtime/render/Camera.h"
#include "runtime/render/Screen.h"
#include "runtime/render/Sketch.h"
#include "runtime/scene/Template.h"
#include "runtime/time/Tween.h"
#include "runtime/ui/Graphic.h"
#include "runtime/ui/Interface.h"

using namespace runtime;

namespace {

// Keeps what a test shows under one object, so that the destructor can remove it in one go. It
// opens no screen; tests that need a certain size or real drawing do so themselves.
struct CanvasTest : testing::Test {
    SceneObject& world = SceneObject::Create("world");
    SceneObject& Show(const char* children) {
        // The argument is the inside of a JSON object, such as "a": {}, "b": {}, as the braces
        // around it are added here.
        return SceneObject::Copy(
            Template::FromText(
                "shown", std::string(R"({"components": {"Canvas": {}}, "children": {)") + children + "}}"),
            &world);
    }
    ~CanvasTest() override {
        // Destroyed objects are freed in a frame, hence one of no length at the end, so that
        // nothing is left for the next test.
        world.Destroy();
        Screen::Close();
        App::Frame(0);
    }
    // In pixels of the picture, from its upper left corner.
    static std::string Seen(const SceneObject& object) {
        // Rounding to whole pixels hides small errors of float. Each call moves time on by 0.01
        // seconds.
        App::Frame(0.01f);
        const Vector2 at = Camera::WorldToScreen(object.Position());
        return std::to_string(std::lround(at.x)) + "," + std::to_string(std::lround(at.y));
    }
};

}  // namespace

TEST_F(CanvasTest, ElementsKeepTheirPlaceOnTheScreenWhateverTheCameraDoes) {
    SceneObject& canvas = Show(R"(
        "button": {"components": {"RectTransform": {"box": [1141, 15, 78, 78], "anchor": "right top"}, "Image": {}}},
        "menu": {"components": {"FollowWorld": {"target": "tower"}}}, "tower": {})");
    SceneObject &button = *canvas.FindChild("button"), &menu = *canvas.FindChild("menu"),
                &tower = *canvas.FindChild("tower");
    // The canvas goes along with the camera, so the tower has to leave it to stand in the world.
    // It remains the menu's target.
    tower.SetParent(&world);
    tower.SetPosition({2, 1});
    Camera& camera = SceneObject::Create("camera", &world).AddComponent<Camera>();
    // The button's middle is 1141 + 39, 15 + 39. The tower is 2 units right and 1 up from the
    // middle, at 100 pixels each: 640 + 200, 360 - 100.
    EXPECT_EQ(Seen(button) + " " + Seen(menu), "1180,54 840,260");

    camera.orthographicSize = 1.8f;
    camera.transform().SetPosition({2, 0});
    // Half the height is now 1.8 units, so one unit is 360 / 1.8 = 200 pixels. The tower is
    // straight above the camera, at 360 - 200.
    EXPECT_EQ(Seen(button) + " " + Seen(menu), "1180,54 640,160");
    // The button covers 1141 to 1219 across and 15 to 93 down, so the first point hits it and the
    // second passes it on the left.
    EXPECT_EQ(Interface::TopAt(Camera::ScreenToWorld({1150, 80})), &button);
    EXPECT_EQ(Interface::TopAt(Camera::ScreenToWorld({1100, 80})), nullptr);
}

TEST_F(CanvasTest, AMenuOverTheWorldStaysOnTheScreenIfItShall) {
    SceneObject& canvas = Show(R"(
        "menu": {"components": {"FollowWorld": {"target": "tower", "lowerRim": [160, 170], "upperRim": [160, 260]}}}, "tower": {})");
    SceneObject &menu = *canvas.FindChild("menu"), &tower = *canvas.FindChild("tower");
    tower.SetParent(&world);
    SceneObject::Create("camera", &world).AddComponent<Camera>();
    std::string seen;
    for (const Vector2& place : {Vector2{2, 0.5f}, Vector2{-6, 3}, Vector2{6, -3}, Vector2{60, 0}}) {
        tower.SetPosition(place);
        seen += Seen(menu) + " ";
    }
    // Left free, the menu would stand at 840,310, then 40,60, then 1240,660, then 6640,360. The
    // rims keep it 160 from either side, 260 from the top and 170 from the bottom, so 1280 - 160 =
    // 1120 and 720 - 170 = 550. Each direction is held by itself: the last place keeps its 360.
    EXPECT_EQ(seen, "840,310 160,260 1120,550 1120,360 ");
}

TEST_F(CanvasTest, ANewWindowMovesTheRimsAndKeepsWhatATweenDid) {
    SceneObject& canvas = Show(R"(
        "purse": {"components": {"RectTransform": {"box": [60, 6, 100, 100], "anchor": "left top"}}},
        "pause": {"components": {"RectTransform": {"box": [1130, 4, 100, 100], "anchor": "right top"}}},
        "frame": {"components": {"RectTransform": {"box": [190, 300, 900, 364]}}})");
    Screen::Open(Screen::Kind::Unseen, 1280, 720);
    SceneObject& frame = *canvas.FindChild("frame");
    // A tween of no length: the middle goes 100 up, from 482 to 382.
    Tween::LocalMoveY(frame, frame.LocalPosition().y + 100, 0);
    const auto all = [&] {
        return Seen(*canvas.FindChild("purse")) + " " + Seen(*canvas.FindChild("pause")) + " " + Seen(frame);
    };
    EXPECT_EQ(all(), "110,56 1180,54 640,382");
    Screen::Resize(1600, 720);
    // Of the 320 new units the right rim moves by all, the middle by 160 and the left rim by none.
    EXPECT_EQ(all(), "110,56 1500,54 800,382");
    SceneObject& later = Show(
        R"("pause": {"components": {"RectTransform": {"box": [1130, 4, 100, 100], "anchor": "right top"}}})");
    EXPECT_EQ(Seen(*later.FindChild("pause")), "1500,54") << "opened on a wide screen";
    Screen::Resize(640, 360);
    // Half of 1280 x 720 in the same shape, so the first places are halved.
    EXPECT_EQ(all(), "55,28 590,27 320,191");
}

TEST_F(CanvasTest, AQuietFrameAsksForNoMemory) {
    Show(
        R"("list": {"components": {"RectTransform": {"box": [100, 100, 300, 200]}, "ScrollView": {"content": "rows"}}, "children": {
        "rows": {"components": {"RectTransform": {"anchor": "top", "offset": [0, 0]}, "LayoutGroup": {"flow": "column"}}, "children": {
            "first": {"components": {"Text": {"text": "The Moods have agreed to wait."}, "Button": {}}},
            "second": {"components": {"Image": {"sprite": "ui/card"}, "CanvasGroup": {"alpha": 0.5}}}}}}})");
    // The first frames may ask for memory while the layout settles; what counts is a later one in
    // which nothing changes.
    for (int i = 0; i < 5; ++i) App::Frame(0.01f);
    EXPECT_EQ(AllocationsDuring([] { App::Frame(0.01f); }), 0);
}

TEST_F(CanvasTest, AnElementThatFailsLeavesTheOthersSeen) {
    class Broken : public Graphic {
    public:
        Vector2 PreferredSize() const override { return {}; }
        void Draw(Painter&, const Matrix&, float) override { throw std::runtime_error("out of ink"); }
    };
    // Hides the fixture's Seen within this test.
    class Seen : public Broken {
    public:
        int times = 0;
        void Draw(Painter&, const Matrix&, float) override { ++times; }
    };
    std::string log;
    const Log::Listener listener([&](Log::Level, std::string_view line) { log += line; });
    SceneObject& canvas =
        Show(R"("first": {}, "second": {}, "faded": {"components": {"CanvasGroup": {"alpha": 0}}})");
    canvas.FindChild("first")->AddComponent<Broken>();
    Seen& second = canvas.FindChild("second")->AddComponent<Seen>();
    Seen& faded = canvas.FindChild("faded")->AddComponent<Seen>();
    // Opened right before the single frame, so that times can be compared with 1.
    Screen::Open(Screen::Kind::Unseen);
    App::Frame(0.01f);
    // The log names the object whose Draw threw. The one after it is drawn all the same, and one
    // under alpha 0 is not drawn.
    EXPECT_THAT(log, testing::HasSubstr("first: "));
    EXPECT_EQ(second.times, 1);
    EXPECT_EQ(faded.times, 0);
}

// Each element lies over 20 x 20 pixels; seen are its quarters, row by row.
TEST(Canvas, ShowsWhatItsElementsSay) {
    Sketch sketch;
    // The returned sprites are not kept, as the templates ask for them by name.
    Sketch::Plain("red", {0, 0, 40, 40}, "#f00");
    Sketch::Plain("blue", {0, 0, 40, 40}, "#00f");
    // On 320 pixels for 1280 units, 80 units are 20 pixels, so 4 and 15 lie on either side of the
    // middle at 10.
    const auto seen = [&](const std::string& components, const std::string& children = "") {
        SceneObject& canvas = SceneObject::Copy(
            Template::FromText("seen",
                               R"({"components": {"Canvas": {}}, "children": {"element": {"components": {
                "RectTransform": {"box": [0, 0, 80, 80]}, )" +
                                   components + "}, \"children\": {" + children + "}}}}"),
            sketch.root);
        // The canvas goes after Look, so the next case starts on an empty screen; At then reads
        // the pixels that Look has copied.
        App::Frame(0.01f);
        sketch.Look();
        canvas.Destroy();
        return sketch.At(4, 4) + sketch.At(15, 4) + sketch.At(4, 15) + sketch.At(15, 15);
    };
    const std::string cover =
        R"("cover": {"components": {"RectTransform": {"box": [0, 0, 80, 80]}, "Image": {"sprite": "red"}}})";
    // The letters stand for upper left, upper right, lower left and lower right: half a fill from
    // the left is rkrk, from the top rrkk. "around" begins at the top and goes clockwise, so a
    // quarter is krkk. The red cover shows that children are drawn over their parent and whether a
    // Toggle is on; a Mask 40 wide leaves its left half.
    const struct {
        std::string components, seen, children = {};
    } cases[] = {
        {R"("Image": {"sprite": "red"})", "rrrr"},
        {R"("Image": {"sprite": "red", "overrideSprite": "blue"})", "bbbb"},
        {R"("Image": {"sprite": "red", "fill": 0})", "kkkk"},
        {R"("Image": {"sprite": "red", "fill": 0.5})", "rkrk"},
        {R"("Image": {"sprite": "red", "fill": 0.5, "fillFrom": "right"})", "krkr"},
        {R"("Image": {"sprite": "red", "fill": 0.5, "fillFrom": "top"})", "rrkk"},
        {R"("Image": {"sprite": "red", "fill": 0.5, "fillFrom": "bottom"})", "kkrr"},
        {R"("Image": {"sprite": "red", "fill": 0.25, "fillFrom": "around"})", "krkk"},
        {R"("Area": {"color": "#00ff00"})", "gggg"},
        {R"("Image": {"sprite": "red", "greyness": 1})", "rrrr", cover},
        {R"("Image": {"sprite": "red"}, "Button": {"offSprite": "blue"})", "rrrr"},
        {R"("Image": {"sprite": "red"}, "Button": {"offSprite": "blue", "interactable": false})", "bbbb"},
        {R"("Image": {"sprite": "blue"}, "Toggle": {"graphic": "cover"})", "rrrr", cover},
        {R"("Image": {"sprite": "blue"}, "Toggle": {"graphic": "cover", "isOn": false})", "bbbb", cover},
        {R"("CanvasGroup": {})", "rkrk",
         R"("window": {"components": {"RectTransform": {"box": [0, 0, 40, 80]}, "Mask": {}}, "children": {)" +
             cover + "}}"},
    };
    for (const auto& c : cases) EXPECT_EQ(seen(c.components, c.children), c.seen) << c.components;
    // Without its cover the grey element is no longer red, so the rrrr above came from the child,
    // which keeps its colour.
    EXPECT_NE(seen(R"("Image": {"sprite": "red", "greyness": 1})"), "rrrr");
    // The sprite is 40 / 200 = 0.2 wide, times 400 is 80, and hangs from the element's upper left
    // corner. 255 * 0.6 = 153; fading it a second time would give 92.
    EXPECT_EQ(
        seen(
            R"("CanvasGroup": {"alpha": 0.6})",
            R"("figure": {"position": [-40, 40], "scale": [400, 400], "components": {"SpriteRenderer": {"sprite": "red"}}})"),
        "153 0 0153 0 0153 0 0153 0 0")
        << "in every frame";
    seen(R"("Text": {"text": "H", "style": {"size": 60}, "color": "#00ff00"})");
    // The H is centred, so its bar crosses the middle of the 20 pixels.
    EXPECT_EQ(sketch.Row(10, 8, 13), "ggggg") << "its bar";
}
