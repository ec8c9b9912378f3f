/*
 * Checks the lines that enemies walk on: how a place on them is found and moved, what happens at
 * their ends, and how a map's roads become such lines. A MonsterPathData has two anchors on its
 * line; RequestMove moves an enemy along with them, while MoveMonsterAnchor shifts a single one.
 * The MapLines tests use two small lines of known length. Those on Battlefield build the roads of
 * maps, and LineCount is set before a map is copied into the scene.
 */
#include "enemies/Lines.h"

#include "data/MapLayout.h"
#include "data/PlaneGeometry.h"
#include "enemies/Battlefield.h"
#include "units/Fighter.h"
#include "units/Targeting.h"

using namespace varnholt;

namespace {

// Gate 0 has a line with a corner, gate 1 a level one above it.
class MapLines : public Battlefield {
protected:
    // Gate 0 goes from (0, 0) round (2, 0) to (2, 3) and is 2 + 3 = 5 long; gate 1 goes from (0,
    // 4) to (6, 4) and is 6 long. The numbers in the tests come from these.
    MapLines() {
        SceneObject::Copy(Template::FromText("crossing", R"({"components": {"LineManager": {}}, "children": {
            "gate_0": {"components": {"MapGateController": {}}, "children": {
                "line": {"position": [0, 0], "components": {"LinePath": {"waypoints": [[2, 0], [2, 3]]}}}}},
            "gate_1": {"components": {"MapGateController": {}}, "children": {
                "line": {"position": [0, 4], "components": {"LinePath": {"waypoints": [[6, 4]]}}}}}}})"));
    }
    // A reference, because members are set before the constructor's body puts the manager into the
    // scene; a copy would be taken too early.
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
    // Progress counts from the start of its segment. From 1.8 on the first, which is 2 long, 0.5
    // more leads 0.3 into the second. Nothing stops it at the ends: it falls below 0 before the
    // gate and rises above 3 after the last point. From -1, 7 more make 6, which is 4 on the
    // second.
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
    // (5, 4) is one unit away, the end of gate 0's line at (2, 3) three.
    EXPECT_EQ(MonsterPathData(Vector3{5, 3}).GetCurPos(), (Vector3{5, 4})) << "on another line";
    EXPECT_EQ(MonsterPathData(Vector3{1, 2}).firstAnchor.curLineIndex, 0)
        << "of equally near lines the first";
    EXPECT_EQ(MonsterPathData(Vector3{2.5f, -0.5f}).GetCurPos().x, 1.8f) << "outside of the corner";
    // Gate 1's line ends at (6, 4), about 5.8 away, gate 0's at (2, 3), about 9.2.
    EXPECT_EQ(MonsterPathData(Vector3{9, 9}).firstAnchor.curLineIndex, 100) << "the nearest end";
}

TEST_F(MapLines, ThePathEndsOnce) {
    EnemyModel& enemy = Send(0);
    int ends = 0;
    MonsterPathData path(100, [&] { ++ends; });
    LineManager::RequestMove(enemy, path, 6.3f);
    EXPECT_EQ(ends, 0) << "its rear is still on the way";
    LineManager::RequestMove(enemy, path, 0.2f);
    // A move after the end still carries the enemy on, to 6.3 + 0.2 + 1 = 7.5, but must not report
    // the end again.
    LineManager::RequestMove(enemy, path, 1);
    EXPECT_EQ(ends, 1);
    EXPECT_NEAR(enemy.transform().Position().x, 7.5f, 1e-4f);
}

TEST_F(MapLines, NobodyIsPushedFartherThanHisGate) {
    EnemyModel& enemy = Send(0);
    MonsterPathData path(0, Vector3{2, 0.3f});
    // These lead 4.5 back, though the gate is only about 2.3 away. The surplus is forgotten, so
    // half a unit forwards then leads straight to 0.5. A bare MoveMonsterAnchor would go below 0;
    // RequestMove must not.
    for (const float way : {-0.5f, -3.f, -1.f}) LineManager::RequestMove(enemy, path, way);
    EXPECT_NEAR(enemy.transform().Position().x, 0, 1e-4f);
    LineManager::RequestMove(enemy, path, 0.5f);
    EXPECT_NEAR(enemy.transform().Position().x, 0.5f, 1e-4f);
}

TEST_F(Battlefield, RoadsOfAMapBecomeLinesSideBySide) {
    Config::Instance().LineCount = 3;
    SceneObject::Copy(
        Template::FromText("map", R"({"components": {"RoadLines": {"map": 0}, "LineManager": {}}})"));
    const LineManager& lines = *LineManager::Current;
    EXPECT_EQ(lines.GateCount(), 1);
    // Everywhere as far apart, also in the corners, but not where they leave the gate and meet at the door.
    const std::vector<Vector3>& path = lines.GetLine(0, 1).path;
    for (const Vector3& point : path) {
        if ((point - path.front()).Length() < 1 || (point - path.back()).Length() < 1) continue;
        float nearest = 9;
        const std::vector<Vector3>& other = lines.GetLine(0, 2).path;
        for (size_t i = 1; i < other.size(); ++i)
            nearest = std::min(nearest, GameTools::SquareDistancePointSegment(point, other[i - 1], other[i]));
        EXPECT_NEAR(std::sqrt(nearest), 0.2f, 0.03f) << point.x;
    }
}

// Nobody appears beside a gate or climbs the walls of a house.
TEST_F(Battlefield, EverybodyComesOutOfAGateAndGoesInByTheDoor) {
    Config::Instance().LineCount = 3;
    for (int map = 0; map < 18; ++map) {
        SceneObject& roads = SceneObject::Copy(Template::FromText(
            "map" + std::to_string(map),
            R"({"components": {"RoadLines": {"map": )" + std::to_string(map) + R"(}, "LineManager": {}}})"));
        const MapLayout& layout = MapLayout::Load(map);
        for (size_t gate = 0; gate < layout.gates.size(); ++gate)
            for (int line = 0; line < 3; ++line) {
                MonsterPathData way(LineManager::GetLineIndex(int(gate), line));
                const Vector2 out(way.GetCurPos());
                // Both anchors are moved by what the first has left, so the gap between them stays
                // as it was.
                const float toItsEnd = way.firstAnchor.lineData->length - way.firstAnchor.lenProgress;
                LineManager::MoveMonsterAnchor(way.firstAnchor, toItsEnd);
                LineManager::MoveMonsterAnchor(way.secondAnchor, toItsEnd);
                const Vector2 in(way.GetCurPos()), door{layout.goal.x, layout.goal.y};
                const Vector2 foot{layout.gates[gate].x, layout.gates[gate].y};
                EXPECT_LT((out - foot).Length(), 0.05f) << "map " << map << ", gate " << gate;
                EXPECT_LT((in - door).Length(), 0.05f) << "map " << map << ", gate " << gate;
            }
        // Otherwise these roads would still stand when the next map is built.
        roads.Destroy();
    }
}

TEST_F(Battlefield, InACrowdEverybodyIsToBeSeen) {
    Config::Instance().LineCount = 3;
    SceneObject::Copy(
        Template::FromText("map", R"({"components": {"RoadLines": {"map": 0}, "LineManager": {}}})"));
    std::vector<EnemyModel*> crowd;
    for (int i = 0; i < 8; ++i) crowd.push_back(&Send(0));
    Pass(5);
    const auto place = [&](int i) { return Vector2(crowd[size_t(i)]->transform().Position()); };
    const auto order = [&](int i) {
        return crowd[size_t(i)]->GetComponentInChildren<Renderer>()->sortingOrder;
    };
    std::set<int> lanes;
    for (const EnemyModel* enemy : crowd) lanes.insert(enemy->monsterPathData->firstAnchor.curLineIndex);
    EXPECT_EQ(lanes.size(), 3u);
    for (int i = 0; i < 8; ++i) {
        const Vector2 lane = MonsterPathData(Vector3(place(i))).GetCurPos();
        EXPECT_LT((place(i) - lane).Length(), 0.3f) << "it walks on the road";
        for (int j = 0; j < i; ++j) {
            EXPECT_GT((place(i) - place(j)).Length(), 0.02f) << i << " and " << j;
            const float higher = place(i).y - place(j).y;
            // Whoever stands higher must have the lower order, so that those in front are drawn
            // over him. For two who are almost level either order will do.
            if (std::abs(higher) > 0.02f) {
                EXPECT_EQ(order(i) < order(j), higher > 0) << i << " and " << j;
            }
        }
    }
    const Vector2 door{MapLayout::Load(0).goal.x, MapLayout::Load(0).goal.y};
    // Watches the last of the crowd until he is gone and keeps where he stood a frame before. If
    // he went while another was being watched, `last` is still zero and nothing is asked of him.
    for (Vector2 last; !crowd.empty(); Pass(0.02f)) {
        if (crowd.back()->IsAlive) {
            last = place(int(crowd.size()) - 1);
            continue;
        }
        EXPECT_TRUE(last == Vector2{} || (last - door).Length() < 0.1f) << last.x;
        last = {};
        crowd.pop_back();
    }
}

TEST_F(Battlefield, NobodyJumpsToHisLaneWhenHeStopsOrIsDrivenBack) {
    Config::Instance().LineCount = 3;
    SceneObject::Copy(
        Template::FromText("map", R"({"components": {"RoadLines": {"map": 0}, "LineManager": {}}})"));
    std::vector<EnemyModel*> throwers;
    for (int i = 0; i < 8; ++i)
        throwers.push_back(&Send(8, {.health = 100, .attack_range_max = 160, .speed = 80, .lifeCount = 1}));
    Pass(4);
    // Compares the places before and after the step and gives the longest way, so a single one who
    // jumps is enough to fail.
    const auto longestStep = [&](const std::function<void()>& step) {
        std::vector<Vector3> places;
        for (const EnemyModel* enemy : throwers) places.push_back(enemy->transform().Position());
        step();
        float longest = 0;
        for (size_t i = 0; i < places.size(); ++i)
            longest = std::max(longest, (throwers[i]->transform().Position() - places[i]).Length());
        return longest;
    };
    Fighter::Stand<HeroFsmController>(throwers[0]->transform().Position() + Vector3{1.5f, 1});
    // At one unit a second a frame of 0.02 covers 0.02. The 0.05 leaves some room for changing
    // over, but not for a leap to a lane 0.2 away.
    for (int i = 0; i < 50; ++i) EXPECT_LT(longestStep([] { Pass(0.02f); }), 0.05f);
    // If nobody had stopped to shoot, the loop above would have tested plain walking and no stop.
    EXPECT_TRUE(std::ranges::any_of(throwers, [](const EnemyModel* enemy) {
        return enemy->curState == EntityStateEnum::EnemyRangerAtk;
    }));
    for (int i = 0; i < 50; ++i)
        EXPECT_LT(longestStep([&] {
                      // No frame runs here, so what is measured is the push alone.
                      for (EnemyModel* enemy : throwers) GameTools::PushBack(*enemy, 0.02f);
                  }),
                  0.05f);
}
