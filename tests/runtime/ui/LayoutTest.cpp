/*
 * Places elements from JSON, changes their parent, contents or offsets and compares the boxes that
 * result. Wide plays the canvas, and Drawn turns an element's place back into the x, y, width and
 * height that templates use, so that input and result can be compared as text. Anchors and offsets
 * are checked without a frame in between, while groups and a sprite exchanged later are checked
 * after one.
 */
#include <gtest/gtest.h>

#include "runtime/App.h"
#include "runtime/scene/Template.h"
#include "runtime/ui/Graphic.h"
#include "runtime/ui/Layout.h"

using namespace runtime;

namespace {

// A parent drawn for 1280 x 720 that may have another size, as a canvas does.
struct Wide {
    // Stands before box, which is made from it, as members are initialised in this order.
    SceneObject& parent = SceneObject::Create("canvas");
    RectTransform& box = parent.AddComponent<RectTransform>();

    explicit Wide(Vector2 size = {1280, 720}) {
        // The first size is the one the boxes are drawn for, the second the one the parent has
        // now. Elements added to a parent 1600 wide should thus stand as if it had grown under
        // them.
        box.SetSize({1280, 720});
        box.SetSize(size);
    }
    ~Wide() { parent.Destroy(); }

    SceneObject& Add(const std::string& components) {
        SceneObject& made = SceneObject::Copy(
            Template::FromText("element", "{\"components\": {" + components + "}}"), &parent);
        return made;
    }
};

// As a mock-up would give it: x, y, width and height from the parent's upper left corner.
std::string Drawn(const SceneObject& object) {
    // Needs a RectTransform on the object and one above it. A LocalRect counts from its own pivot,
    // and its x and y are the lower left corner.
    const Rect outer = RectTransform::Above(object)->LocalRect();
    const Rect own = RectTransform::Of(object)->LocalRect();
    const Vector3 at = object.LocalPosition();
    char text[80];
    // y is turned from up to down by taking the element's upper edge from the parent's. For 60,64
    // 1160x600 in 1280 x 720, with pivots in the middle, the position is 0,-4 and the own corner
    // -580,-300: 0 - 580 + 640 = 60 and 360 + 4 + 300 - 600 = 64.
    std::snprintf(text, sizeof text, "%g,%g %gx%g", double(at.x + own.x - outer.x),
                  double(outer.y + outer.height - at.y - own.y - own.height), double(own.width),
                  double(own.height));
    return text;
}

}  // namespace

TEST(Layout, ElementsKeepToTheirAnchorWhenTheParentGrows) {
    // Of 320 more width, an element without an anchor moves by half, one at the right by all, and
    // a stretched or wide one grows by it; 80 more height acts likewise. An offset leads from the
    // anchor to the pivot, with y down: 40 left of 1280 and 80 wide begins at 1200. A box of two
    // numbers is a point.
    const struct {
        const char *data, *drawn, *wider, *higher;
    } cases[] = {
        {R"("box": [60, 64, 1160, 600])", "60,64 1160x600", "220,64 1160x600", "60,104 1160x600"},
        {R"("box": [60, 6, 124, 52], "anchor": "left top")", "60,6 124x52", "60,6 124x52", "60,6 124x52"},
        {R"("box": [1141, 623, 78, 78], "anchor": "right bottom")", "1141,623 78x78", "1461,623 78x78",
         "1141,703 78x78"},
        {R"("anchor": "stretch")", "0,0 1280x720", "0,0 1600x720", "0,0 1280x800"},
        {R"("box": [10, 20, 1260, 60], "anchor": "wide top")", "10,20 1260x60", "10,20 1580x60",
         "10,20 1260x60"},
        {R"("box": [0, 100, 640, 520], "anchor": "left high", "pivot": "left bottom")", "0,100 640x520",
         "0,100 640x520", "0,100 640x600"},
        {R"("anchor": "right top", "offset": [-40, 30, 80, 60])", "1200,0 80x60", "1520,0 80x60",
         "1200,0 80x60"},
        {R"("box": [320, 180])", "320,180 0x0", "480,180 0x0", "320,220 0x0"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.data);
        const std::string data = std::string("\"RectTransform\": {") + c.data + "}";
        Wide canvas;
        SceneObject& element = canvas.Add(data);
        EXPECT_EQ(Drawn(element), c.drawn);
        canvas.box.SetSize({1600, 720});
        EXPECT_EQ(Drawn(element), c.wider);
        // The width goes back to 1280 here, so the shift to the side has to be undone in full.
        canvas.box.SetSize({1280, 800});
        EXPECT_EQ(Drawn(element), c.higher);
        // The unnamed Wide lives until the whole expression ends, so Drawn can still read the
        // element.
        EXPECT_EQ(Drawn(Wide({1600, 720}).Add(data)), c.wider) << "also when the parent was wide before";
    }
}

TEST(Layout, WhereCodeAndTweensPutAnElementSurvivesANewWindow) {
    Wide canvas;
    SceneObject& button =
        canvas.Add(R"("RectTransform": {"box": [1141, 15, 78, 78], "anchor": "right top"})");
    // y goes up here, so the button moves 100 left and 50 down, to 1041,65; the wider parent then
    // adds 320.
    button.SetLocalPosition(button.LocalPosition() + Vector3(-100, -50));
    canvas.box.SetSize({1600, 720});
    EXPECT_EQ(Drawn(button), "1361,65 78x78");
    // Leads from the parent's upper right corner to the button's middle: 1361 + 39 - 1600 = -200
    // and -(65 + 39) = -104.
    EXPECT_EQ(RectTransform::Of(button)->AnchoredPosition(), (Vector2{-200, -104}));
    RectTransform::Of(button)->SetAnchoredPosition({-100, -54});
    EXPECT_EQ(Drawn(button), "1461,15 78x78");
}

TEST(Layout, SizesCanBeReadBeforeAnElementIsEverActive) {
    Wide canvas;
    // With parent and row inactive and no frame run, the sizes have to be right without either.
    canvas.parent.SetActive(false);
    SceneObject& list = SceneObject::Copy(Template::FromText("list", R"({
        "components": {"RectTransform": {"box": [96, 108, 1072, 530]}},
        "children": {"Row": {"active": false, "components": {"RectTransform": {"box": [0, 0, 1072, 98], "anchor": "top"}}}}
    })"),
                                          &canvas.parent);
    SceneObject& row = *list.FindChild("Row");
    EXPECT_EQ(Drawn(row), "0,0 1072x98");
    // As lists are filled: the content grows, and copies of the row stand one below the other.
    RectTransform::Of(list)->SetHeight(1060);
    // A height of 98 and a gap of 8 make 106. The list has doubled from 530, and the row, anchored
    // to the top, has gone along with the upper edge, so the copy is placed from the row's new
    // position.
    SceneObject& second = SceneObject::Copy(row, &list, row.LocalPosition() - Vector3(0, 106));
    EXPECT_EQ(Drawn(row), "0,0 1072x98");
    EXPECT_EQ(Drawn(second), "0,106 1072x98");
}

TEST(Layout, OffsetsAndSizesAreTwoViewsOfOneBox) {
    Wide canvas({1000, 500});
    SceneObject& bar = canvas.Add(
        R"("RectTransform": {"box": [100, 200, 300, 40], "anchor": "stretch", "pivot": "left top"})");
    RectTransform& box = *RectTransform::Of(bar);
    box.SetOffsets({0, 0}, {0, 0});
    EXPECT_EQ(Drawn(bar), "0,0 1000x500");
    // The first pair leads from the parent's lower left corner to the element's, the second from
    // upper right to upper right, with y up. That leaves 1000 - 10 - 30 = 960 by 500 - 20 - 40 =
    // 440, with the upper edge 40 down.
    box.SetOffsets({10, 20}, {-30, -40});
    EXPECT_EQ(Drawn(bar), "10,40 960x440");
    EXPECT_EQ(box.OffsetMin(), (Vector2{10, 20}));
    EXPECT_EQ(box.OffsetMax(), (Vector2{-30, -40}));
    // The pivot is at the left, so the left edge stays at 10.
    box.SetWidth(100);
    EXPECT_EQ(Drawn(bar), "10,40 100x440");
}

TEST(Layout, TextsGrowFromTheirPoint) {
    Wide canvas;
    // Gives the left and right edges from the parent's middle, which is where 640,360 lies; 0 is
    // the point itself.
    const auto ends = [&](const std::string& fields) {
        const SceneObject& object =
            canvas.Add(R"("RectTransform": {"box": [640, 360]}, "Text": {)" + fields + "}");
        const Rect box = RectTransform::Of(object)->LocalRect();
        return std::pair(object.LocalPosition().x + box.x, object.LocalPosition().x + box.x + box.width);
    };
    const auto [left, right] = ends(R"("text": "Supper is ready")");
    // Unless the free text is wider than 100, the last check, with "widest", would show nothing.
    EXPECT_GT(right, 50);
    EXPECT_EQ(left, -right);
    EXPECT_EQ(ends(R"("text": "Supper is ready", "align": "left")"), std::pair(0.f, right - left));
    EXPECT_EQ(ends(R"("text": "Supper is ready", "align": "right")"), std::pair(left - right, 0.f));
    EXPECT_LE(ends(R"("text": "Supper is ready", "widest": 100)").second, 50);
}

TEST(Layout, APictureStandsWhereItWasDrawnToStand) {
    Wide canvas;
    const SceneObject& lamp = canvas.Add(R"("RectTransform": {"box": [640, 360]}, "Image": {})");
    lamp.GetComponent<Image>()->sprite = Sprite::FromSvg("lamp", R"(<svg viewBox="-20 -100 40 110"/>)");
    Layout::Frame();
    // Two SVG units make one here, so 40 x 110 becomes 20 x 55. The pivot is 20 from the left and
    // 100 from the top of the drawing: 640 - 10 and 360 - 50.
    EXPECT_EQ(Drawn(lamp), "630,310 20x55");
}

TEST(Layout, GroupsArrangeTheirActiveChildren) {
    // A and C are 100 x 20, B is 100 x 50, and Hidden takes no room. In a row with gaps of 10 they
    // are 320 wide, so in 400 they begin at 40. The column goes 30, 30 + 20 + 5, 55 + 50 + 5, and
    // the grid's second line begins below the tallest of the first, at 50. A size of 0,0 is taken
    // from the contents: 50 + 2 * 5 = 60 high, which puts A at 20.
    const struct {
        const char *group, *size, *places;
    } cases[] = {
        {R"("flow": "row", "spacing": [10, 0], "align": "left top")", "400,100", "0,0 | 110,0 | 220,0"},
        {R"("flow": "row", "spacing": [10, 0])", "400,100", "40,40 | 150,25 | 260,40"},
        {R"("flow": "column", "spacing": [0, 5], "padding": [20, 30], "align": "right top")", "400,300",
         "280,30 | 280,55 | 280,110"},
        {R"("flow": "grid", "columns": 2, "align": "left top")", "400,100", "0,0 | 100,0 | 0,50"},
        {R"("flow": "row", "spacing": [10, 0], "padding": [5, 5])", "0,0", "5,20 | 115,5 | 225,20"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.group);
        Wide canvas;
        SceneObject& group = SceneObject::Copy(Template::FromText("group", std::string(R"({"components": {
            "RectTransform": {"box": [0, 0, )") + c.size + R"(]}, "LayoutGroup": {)" +
                                                                               c.group + R"(}},
            "children": {"A": {"components": {"RectTransform": {"box": [0, 0, 100, 20]}}},
                         "Hidden": {"active": false, "components": {"RectTransform": {"box": [0, 0, 500, 500]}}},
                         "B": {"components": {"RectTransform": {"box": [0, 0, 100, 50], "pivot": "left"}}},
                         "C": {"components": {"RectTransform": {"box": [0, 0, 100, 20]}}}}})"),
                                               &canvas.parent);
        App::Frame(0.01f);
        std::string places;
        for (const char* name : {"A", "B", "C"}) {
            const std::string drawn = Drawn(*group.FindChild(name));
            places += (places.empty() ? "" : " | ") + drawn.substr(0, drawn.find(' '));
        }
        EXPECT_EQ(places, c.places);
    }
}

TEST(Layout, AGroupCanShrinkToItsPlace) {
    Wide canvas;
    SceneObject& group = SceneObject::Copy(Template::FromText("group", R"({
        "components": {"LayoutGroup": {"widest": 300}},
        "children": {"A": {"components": {"RectTransform": {"box": [0, 0, 200, 20]}}},
                     "B": {"components": {"RectTransform": {"box": [0, 0, 400, 20]}}}}})"),
                                           &canvas.parent);
    App::Frame(0.01f);
    // The two are 200 + 400 = 600 wide, and 300 / 600 is 0.5.
    EXPECT_FLOAT_EQ(group.LocalScale().x, 0.5f);
    group.FindChild("B")->SetActive(false);
    App::Frame(0.01f);
    // The remaining 200 fit, and a group is not enlarged to fill its 300.
    EXPECT_FLOAT_EQ(group.LocalScale().x, 1);
}

TEST(Layout, GroupsFollowTheirContentsThroughAllLevelsInOneFrame) {
    Wide canvas;
    SceneObject& outer = SceneObject::Copy(Template::FromText("outer", R"({
        "components": {"RectTransform": {"box": [640, 360]}, "LayoutGroup": {"flow": "column", "padding": [10, 10]}},
        "children": {"Inner": {"components": {"LayoutGroup": {"spacing": [4, 0]}}, "children": {
            "A": {"components": {"RectTransform": {"box": [0, 0, 30, 30]}}},
            "B": {"active": false, "components": {"RectTransform": {"box": [0, 0, 50, 60]}}}}}}})"),
                                           &canvas.parent);
    App::Frame(0.01f);
    // 30 x 30 with 10 on each side, around a middle that stays at 640,360.
    EXPECT_EQ(Drawn(outer), "615,335 50x50");
    outer.FindChild("B")->SetActive(true);
    App::Frame(0.01f);
    // The inner group is now 30 + 4 + 50 = 84 by 60, and the padding adds 20 to both. It has to be
    // measured before the outer one for a single frame to be enough.
    EXPECT_EQ(Drawn(outer), "588,320 104x80");

    // A tween may move what was arranged, until something changes.
    SceneObject& a = *outer.FindChild("A");
    const Vector3 place = a.LocalPosition();
    a.SetLocalPosition({-500, 0});
    App::Frame(0.01f);
    EXPECT_EQ(a.LocalPosition(), Vector3(-500, 0));
    // B is the last already; the second call puts it before A, and the new order makes the group
    // arrange again.
    outer.FindChild("B")->SetAsLastSibling();
    outer.FindChild("B")->SetSiblingIndex(0);
    App::Frame(0.01f);
    // The inner group reaches from -42 to 42. A follows B and the gap, so its middle is at -42 +
    // 50 + 4 + 15 = 27; as the first it was at -42 + 15 = -27.
    EXPECT_EQ(a.LocalPosition(), Vector3(27, 0)) << "second now, it stood at " << place.x;
}
