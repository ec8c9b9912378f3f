/*
 * Lays marks along a road with one bend and checks, frame by frame, that they appear at an even
 * pace, reach the end turned the right way, serve again for a second run and are gone after Hide.
 */
#include "enemies/RoadPreview.h"

#include <gtest/gtest.h>

#include "runtime/App.h"
#include "runtime/render/SpriteRenderer.h"
#include "runtime/scene/Template.h"

using namespace varnholt;

TEST(RoadPreview, MarksSettleEvenlyAndFadeAway) {
    Sprite::FromSvg("test/mark", R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="-40 -40 80 80"></svg>)");
    SceneObject& road = SceneObject::Copy(Template::FromText("road", R"({
        "components": {"ShadowRoad": {"note": "Mark", "path": [[0, 0], [6, 0], [6, 4]], "deltaDistanceBetweenNotesPercent": 25}},
        "children": {"Mark": {"active": false, "components": {"SpriteRenderer": {"sprite": "test/mark"}}}}})"));
    const auto& preview = *road.GetComponent<ShadowRoad>();
    const auto pass = [](float seconds) {
        // The small remainder keeps rounding errors from adding one frame too many.
        for (; seconds > 0.001f; seconds -= 0.05f) App::Frame(0.05f);
    };
    const auto seen = [&] {
        int count = 0;
        for (const SceneObject* mark : road.Children()) count += mark->IsActive();
        return count;
    };
    pass(0.5f);
    EXPECT_EQ(seen(), 0);
    pass(2.7f);
    // A mark and its gap take 0.4 + 0.1 = 0.5 units, so 10 units hold 20.
    EXPECT_EQ(preview.NoteCount(), 20) << "10 units long, marks 0.4 wide and a gap of a quarter of that";
    EXPECT_EQ(seen(), 10);
    pass(2.7f);
    EXPECT_EQ(seen(), 20);
    EXPECT_LT((road.Child(19).Position() - Vector3(6, 4, 0)).Length(), 0.01f) << "at the end of the road";
    // The last stretch leads straight up from (6, 0) to (6, 4), hence 90 degrees.
    EXPECT_NEAR(road.Child(19).Rotation(), 90, 0.1f);

    road.GetComponent<ShadowRoad>()->Run(true);
    EXPECT_EQ(road.ChildCount(), 20) << "the same marks once more";
    pass(5.2f);
    road.GetComponent<ShadowRoad>()->Hide();
    pass(3.6f);
    EXPECT_EQ(seen(), 0);
    road.Destroy();
}
