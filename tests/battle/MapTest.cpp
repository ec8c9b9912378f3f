/*
 * Checks the layouts of eighteen maps as plain data, and then the scene object built from one of
 * them. MapLayout::Load gives gates, roads, spots and goal, and DistanceToRoad measures how the
 * spots lie to the roads. MapPicture offers the layout it was built from, so the second test can
 * compare where things stand, and what is drawn in front, with the numbers in the data.
 */
#include <gtest/gtest.h>

#include "battle/MapPicture.h"
#include "runtime/animation/Animator.h"
#include "runtime/App.h"

using namespace varnholt;

static constexpr int kMaps = 18;

// Drops the point onto each stretch of road and clamps the foot to its ends. For a stretch from
// (0, 0) to (4, 0), the point (5, 1) gives u = 20 / 16, clamped to 1, and a distance of about
// 1.41. Roads through the air are left out; without any other road the result stays at 1e9.
static float DistanceToRoad(const MapLayout& map, Vector2 point) {
    float least = 1e9f;
    for (const MapGate& gate : map.gates)
        for (size_t i = 1; i < gate.road.size() && !gate.IsAir(); ++i) {
            const Vector2 from = gate.road[i - 1], way = gate.road[i] - from, to = point - from;
            const float u = Clamp01((to.x * way.x + to.y * way.y) / way.SquaredLength());
            least = std::min(least, (to - way * u).Length());
        }
    return least;
}

// Every map: roads lead from gate to goal in small turns, towers stand beside them, soldiers on them.
TEST(MapLayout, RoadsLeadFromGateToGoalPastTheSpots) {
    for (int id = 0; id < kMaps; ++id) {
        SCOPED_TRACE(id);
        const MapLayout& map = MapLayout::Load(id);
        EXPECT_EQ(map.id, id);
        for (const MapGate& gate : map.gates) {
            SCOPED_TRACE(gate.name);
            const std::vector<Vector2>& road = gate.road;
            EXPECT_LT(Distance(road.front(), Vector3(gate.x, gate.y)), 0.05f);
            EXPECT_LT(Distance(road.back(), Vector3(map.goal.x, map.goal.y)), 0.05f);
            for (size_t i = 1; i + 1 < road.size(); ++i) {
                const Vector2 a = (road[i] - road[i - 1]).Normalized(),
                              b = (road[i + 1] - road[i]).Normalized();
                // Both directions have length 1, so this is the cosine of the turn, which must
                // stay under 60 degrees.
                EXPECT_GT(a.x * b.x + a.y * b.y, 0.5f) << "a corner at " << road[i].x << ", " << road[i].y;
            }
        }
        for (const MapSpot& spot : map.spots) {
            EXPECT_GE(DistanceToRoad(map, {spot.x, spot.y}), 0.7f) << spot.x << ", " << spot.y;
            EXPECT_LT(DistanceToRoad(map, spot.rally), 0.15f) << spot.x << ", " << spot.y;
        }
    }
}

TEST(MapPicture, PlacesWhatStandsThereByItsHeight) {
    SceneObject& object = SceneObject::Create("Map");
    // Inactive while the component is added, so that its map number is set before it becomes
    // active.
    object.SetActive(false);
    auto& picture = object.AddComponent<MapPicture>();
    picture.map = 1;
    object.SetActive(true);

    SceneObject* fisher = picture.Marker("fisher");
    ASSERT_TRUE(fisher);
    EXPECT_TRUE(fisher->GetComponent<Animator>()->HasTrigger("Catch"));
    EXPECT_EQ(picture.Marker("boss"), nullptr);

    const MapLayout& map = picture.Data();
    const auto orderOf = [&](const char* name) {
        return object.FindChild(name)->GetComponent<Renderer>()->sortingOrder;
    };
    const Vector3 gate = object.FindChild("gate_0")->LocalPosition();
    EXPECT_EQ(std::pair(gate.x, gate.y), std::pair(map.gates[0].x, map.gates[0].y));
    EXPECT_NEAR(orderOf("gate_0"), MapPicture::OrderAt(map.gates[0].y), 20);
    EXPECT_LT(orderOf("gate_0"), MapPicture::OrderAt(map.gates[0].y)) << "whoever steps out is in front";
    EXPECT_LT(orderOf("spot"), MapPicture::OrderAt(map.spots[0].y)) << "whoever stands on it is in front";
    object.Destroy();
    App::Frame(0);
}
