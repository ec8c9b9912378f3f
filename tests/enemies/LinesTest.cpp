#include "enemies/Lines.h"

#include "enemies/Battlefield.h"
#include "units/PlaneGeometry.h"

using namespace varnholt;

namespace {

// Gate 0 has a line with a corner, gate 1 a level one above it.
class MapLines : public Battlefield {
protected:
    MapLines() {
        SceneObject::Copy(Template::FromText("crossing", R"({"components": {"LineManager": {}}, "children": {
            "gate_0": {"components": {"MapGateController": {}}, "children": {
                "line": {"position": [0, 0], "components": {"LinePath": {"waypoints": [[2, 0], [2, 3]]}}}}},
            "gate_1": {"components": {"MapGateController": {}}, "children": {
                "line": {"position": [0, 4], "components": {"LinePath": {"waypoints": [[6, 4]]}}}}}}})"));
    }
    const Ref<LineManager>& lines = LineManager::Current;
};

}  // namespace

TEST_F(MapLines, AnAnchorGoesRoundCornersAndBeyondBothEnds) {
    struct Case {
        int segment;
        float progress, by;
        int toSegment;
        float toProgress;
    };
    for (const Case& way : {Case{0, 1.8f, 0.5f, 1, 0.3f},
                            {1, 0.3f, -0.5f, 0, 1.8f},
                            {0, 0.1f, -0.4f, 0, -0.3f},
                            {1, 2.8f, 0.5f, 1, 3.3f},
                            {0, -1, 7, 1, 4}}) {
        MonsterPathAnchor anchor{0, way.segment, way.progress, &lines->GetLine(0)};
        LineManager::MoveMonsterAnchor(anchor, way.by);
        EXPECT_EQ(anchor.pathSegmentId, way.toSegment) << way.by;
        EXPECT_NEAR(anchor.lenProgress, way.toProgress, 1e-5f) << way.by;
    }
}

TEST_F(MapLines, LinesAreKnownByGateAndNumber) {
    EXPECT_EQ(LineManager::GetLineIndex(2, 3), 203);
    EXPECT_EQ(lines->GetLine(100).position, (Vector3{0, 4}));
    EXPECT_EQ(lines->GetLine(0).endPoint, (Vector3{2, 3}));
    EXPECT_FLOAT_EQ(lines->GetLine(0).length, 5);
    EXPECT_THROW(lines->GetLine(2, 0), std::out_of_range);
    EXPECT_THROW(lines->GetLine(0, 1), std::out_of_range);
}

TEST_F(MapLines, APathBeginsAtTheNearestPoint) {
    EXPECT_EQ(MonsterPathData(0).GetCurPos(), (Vector3{0, 0})) << "the line's beginning";
    EXPECT_EQ(MonsterPathData(Vector3{1, 0.5f}).GetCurPos(), (Vector3{1, 0}));
    EXPECT_EQ(MonsterPathData(Vector3{5, 3}).GetCurPos(), (Vector3{5, 4})) << "on another line";
    EXPECT_EQ(lines->FindNearestLine({1, 2})->curLineIndex, 0) << "of equally near lines the first";
    EXPECT_FALSE(lines->FindNearestLine({9, 9}));
    EXPECT_EQ(MonsterPathData(Vector3{9, 9}).firstAnchor.curLineIndex, 100) << "beside none: the nearest end";
}

TEST_F(MapLines, ThePathEndsOnce) {
    EnemyModel& enemy = Send(0);
    int ends = 0;
    MonsterPathData path(100, [&] { ++ends; });
    LineManager::RequestMove(enemy, path, 6.3f);
    EXPECT_EQ(ends, 0) << "its rear is still on the way";
    LineManager::RequestMove(enemy, path, 0.2f);
    LineManager::RequestMove(enemy, path, 1);
    EXPECT_EQ(ends, 1);
    EXPECT_NEAR(enemy.transform().Position().x, 7.5f, 1e-4f);
}

TEST_F(Battlefield, RoadsOfAMapBecomeLinesSideBySide) {
    Config::Instance().LineCount = 3;
    SceneObject::Copy(
        Template::FromText("map", R"({"components": {"RoadLines": {"map": 0}, "LineManager": {}}})"));
    const LineManager& lines = *LineManager::Current;
    EXPECT_EQ(lines.GateCount(), 1);
    // Everywhere as far apart as at the beginning, also in the corners.
    for (const Vector3& point : lines.GetLine(0, 1).path) {
        float nearest = 9;
        const std::vector<Vector3>& other = lines.GetLine(0, 2).path;
        for (size_t i = 1; i < other.size(); ++i)
            nearest = std::min(nearest, GameTools::SquareDistancePointSegment(point, other[i - 1], other[i]));
        EXPECT_NEAR(std::sqrt(nearest), 0.2f, 0.03f) << point.x;
    }
}
