/*
 * Turns the roads of a map into lines and moves enemies along them. RoadLines builds a gate object
 * with several lines side by side for each road; LineManager gathers the lines below it into
 * LineData, so they have to exist by then. An enemy's place is held by two anchors a fixed way
 * apart, which move together, and it stands between them. When the rear anchor reaches the end of
 * the line, the callback of the path is called once.
 */
#include "enemies/Lines.h"

#include <algorithm>
#include <limits>
#include <numeric>
#include <utility>

#include "app/Config.h"
#include "data/Course.h"
#include "data/MapLayout.h"
#include "data/PlaneGeometry.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Log.h"
#include "runtime/physics/Collider.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

constexpr float kHalfBetweenAnchors = 0.4f;

// The object's own position is the first point and the waypoints follow. Piece i leads from point
// i to point i + 1, so there is one piece less than there are points.
LineData::LineData(const LinePath& line)
    : position(line.transform().Position()), isAir(line.isAir), path{position} {
    path.insert(path.end(), line.waypoints.begin(), line.waypoints.end());
    // Code below reads the first and the last piece without asking whether there is one.
    if (path.size() < 2) throw std::runtime_error(line.object().Path() + " needs a waypoint");
    endPoint = path.back();
    for (size_t i = 1; i < path.size(); ++i) {
        const Vector3 way = path[i] - path[i - 1];
        segmentForwards.push_back(way.Normalized());
        segmentLengths.push_back(way.Length());
        length += way.Length();
    }
}

// The progress may lie below 0 on the first piece or beyond the last one's length; the point then
// lies on the piece's straight extension.
Vector3 MonsterPathAnchor::pos() const {
    const auto segment = size_t(pathSegmentId);
    return lineData->path[segment] + lineData->segmentForwards[segment] * lenProgress;
}

// With pieces of 3 and 5, a progress of 2 on the second gives 5.
float MonsterPathAnchor::Way() const {
    const auto begin = lineData->segmentLengths.begin();
    return std::accumulate(begin, begin + pathSegmentId, lenProgress);
}

// --- places on a line --------------------------------------------------------------------------------------

static MonsterPathAnchor Beginning(int lineIndex) {
    // The anchor points into the line manager's data and must not outlive it.
    return {lineIndex, 0, 0, &LineManager::Current->GetLine(lineIndex)};
}

MonsterPathData::MonsterPathData(const MonsterPathAnchor& anchor, std::function<void()> onComplete)
    : firstAnchor(anchor),
      secondAnchor(anchor),
      wayOut(-kHalfBetweenAnchors),
      OnCompletePath(std::move(onComplete)) {
    // At the start of a line the rear anchor gets a progress of -0.4. The first limit for pushes
    // backwards is the same, so nobody is blown out behind the gate.
    LineManager::MoveMonsterAnchor(firstAnchor, -kHalfBetweenAnchors);
    LineManager::MoveMonsterAnchor(secondAnchor, kHalfBetweenAnchors);
}

MonsterPathData::MonsterPathData(int lineIndex, std::function<void()> onComplete)
    : MonsterPathData(Beginning(lineIndex), std::move(onComplete)) {}

MonsterPathData::MonsterPathData(int lineIndex, const Vector3& position, std::function<void()> onComplete)
    : MonsterPathData(LineManager::Current->FindPlace(position, lineIndex), std::move(onComplete)) {}

MonsterPathData::MonsterPathData(const Vector3& position, std::function<void()> onComplete)
    : MonsterPathData(LineManager::Current->FindPlace(position, LineManager::kAnyLine),
                      std::move(onComplete)) {}

// --- the lines of a map ------------------------------------------------------------------------------------

std::vector<LinePath*> MapGateController::GetLines() const {
    std::vector<LinePath*> lines;
    for (const SceneObject* child : transform().Children())
        if (auto* line = child->GetComponent<LinePath>()) lines.push_back(line);
    return lines;
}

void LineManager::OnCreate() {
    Current = this;
    listGates = GetComponentsInChildren<MapGateController>(true);
    for (int gate = 0; gate < GateCount(); ++gate) {
        int line = 0;
        // Lines are numbered in the order of the children below their gate.
        for (const LinePath* path : listGates[size_t(gate)]->GetLines())
            linesData.emplace(GetLineIndex(gate, line++), *path);
    }
}

const LineData& LineManager::GetLine(int gate, int line) const {
    const auto found = linesData.find(GetLineIndex(gate, line));
    // A line from LineCount upwards is refused even if the map has it.
    if (gate < 0 || line < 0 || line >= Config::Instance().LineCount || found == linesData.end())
        throw std::out_of_range("there is no line " + std::to_string(line) + " at gate " +
                                std::to_string(gate));
    return found->second;
}

// The nearest point. Of equally near places the one on the earlier line counts, and on a line the one farther on.
MonsterPathAnchor LineManager::FindPlace(const Vector3& position, int lineIndex) const {
    std::optional<MonsterPathAnchor> nearest;
    float least = std::numeric_limits<float>::max();
    for (const auto& [index, line] : linesData) {
        // Any road leaves out lines for the air, any line takes them all, and another value takes
        // just the line with that index.
        if (lineIndex == kAnyRoad ? line.isAir : lineIndex != kAnyLine && lineIndex != index) continue;
        // Going backwards and skipping equal distances lets the later piece win: a corner belongs
        // to the piece that begins there, with progress 0.
        for (size_t i = line.segmentLengths.size(); i-- > 0;) {
            const Vector3 &from = line.path[i], &to = line.path[i + 1];
            const float distance = GameTools::SquareDistancePointSegment(position, from, to);
            if (distance >= least) continue;
            least = distance;
            const Vector3 way = position - from, forward = line.segmentForwards[i];
            // Kept on the piece: from (0, 0) to (4, 0) the position (5, 1) gives 4.
            const float progress =
                std::clamp(way.x * forward.x + way.y * forward.y, 0.f, line.segmentLengths[i]);
            nearest = {index, int(i), progress, &line};
        }
    }
    if (!nearest) throw std::out_of_range("the map has no line " + std::to_string(lineIndex));
    return *nearest;
}

Vector2 LineManager::GetPlaceForHelper(Vector2 place) const {
    constexpr float kRoadside = 0.7f;
    const Vector2 road = FindPlace(place, kAnyRoad).pos();
    // Up to 0.7 from the nearest road the place is kept; farther off it becomes the nearest point
    // on the road.
    return (road - place).Length() > kRoadside ? road : place;
}

// With pieces of 3 and 5, moving 0.5 on from 2.8 on the first gives 0.3 on the second, and moving
// back by 0.5 returns to 2.8. At either end of the line the rest stays in the progress, so an
// anchor can reach beyond it.
void LineManager::MoveMonsterAnchor(MonsterPathAnchor& anchor, float distance) {
    const std::vector<float>& lengths = anchor.lineData->segmentLengths;
    auto segment = size_t(anchor.pathSegmentId);
    float progress = anchor.lenProgress + distance;
    while (progress < 0 && segment > 0) progress += lengths[--segment];
    while (progress > lengths[segment] && segment + 1 < lengths.size()) progress -= lengths[segment++];
    anchor.pathSegmentId = int(segment);
    anchor.lenProgress = progress;
}

void LineManager::RequestMove(EnemyModel& enemy, MonsterPathData& pathData, float distance) {
    // With the limit at 5 and the rear anchor at 6, a push of -2 becomes -1. If it is already
    // behind the limit, it stays where it is.
    if (distance < 0) distance = std::clamp(pathData.wayOut - pathData.firstAnchor.Way(), distance, 0.f);
    MoveMonsterAnchor(pathData.firstAnchor, distance);
    MoveMonsterAnchor(pathData.secondAnchor, distance);
    enemy.transform().SetPosition(pathData.GetCurPos());

    const MonsterPathAnchor& last = pathData.firstAnchor;
    const std::vector<float>& lengths = last.lineData->segmentLengths;
    if (!pathData.OnCompletePath || last.pathSegmentId + 1 < int(lengths.size()) ||
        last.lenProgress < lengths.back())
        return;
    // The enemy may drop its path now.
    const auto complete = std::exchange(pathData.OnCompletePath, {});
    // The callback was taken out of the path first, so it runs once and survives if the path is
    // dropped meanwhile. Nothing may touch the path after this call.
    complete();
}

// --- lines from the picture of a road ----------------------------------------------------------------------

// As the road, but to one side of it. In a corner the line keeps its distance from both pieces.
static std::vector<Vector2> Beside(const std::vector<Vector2>& road, float distance) {
    std::vector<Vector2> line;
    for (size_t i = 0; i < road.size(); ++i) {
        const Vector2 before = (road[i] - road[i > 0 ? i - 1 : 0]).Normalized();
        const Vector2 after = (road[std::min(i + 1, road.size() - 1)] - road[i]).Normalized();
        const Vector2 along = (before + after).Normalized();
        // The first point has no piece before it, so the one after it gives the direction.
        const Vector2 straight = i > 0 ? before : after;
        const float cosine = along.x * straight.x + along.y * straight.y;
        // A corner point has to lie farther out: at a right angle the cosine is 0.707, and 0.3
        // becomes 0.42. The lower bound of 0.5 keeps sharp corners from throwing it out by more
        // than twice the distance.
        line.push_back(road[i] + Vector2{-along.y, along.x} * (distance / std::max(cosine, 0.5f)));
    }
    return line;
}

// Everybody comes out of the middle of the gate and goes in by the middle of the door. A place lies between two
// anchors, so at both ends the way is straight for as long as these are apart, and ends as far before the door as they
// reach beyond it.
static void JoinDoors(std::vector<Vector2>& line, Vector2 gate, Vector2 door) {
    // Shortens one end, turns the line round, shortens the other and turns it back.
    for (int end = 0; end < 2; ++end) {
        Shorten(line, 2 * kHalfBetweenAnchors);
        std::ranges::reverse(line);
    }
    line.insert(line.begin(), gate);
    // The line stops 0.4 before the door. When the rear anchor gets there the front one is 0.4
    // beyond it, and the enemy between them stands in the door.
    line.push_back(door - (door - line.back()).Normalized() * kHalfBetweenAnchors);
}

void RoadLines::OnCreate() {
    const int lineCount = Config::Instance().LineCount;
    for (const MapGate& data : MapLayout::Load(map).gates) {
        SceneObject& gate = SceneObject::Create(data.name, &transform());
        gate.AddComponent<MapGateController>();
        for (int i = 0; i < lineCount; ++i) {
            // The lines lie evenly about the middle of the road: three at a distance of 0.5 are at
            // -0.5, 0 and 0.5, two at -0.25 and 0.25.
            std::vector<Vector2> line = Beside(data.road, distance * (float(i) - float(lineCount - 1) / 2));
            JoinDoors(line, data.road.front(), data.road.back());
            SceneObject& begin = SceneObject::Create("Line " + std::to_string(i), &gate);
            begin.SetPosition(line.front());
            // LineData takes the first point from the object's position; left in, it would make a
            // first piece of no length.
            line.erase(line.begin());
            auto& path = begin.AddComponent<LinePath>();
            path.waypoints = std::move(line);
            path.isAir = data.IsAir();
        }
    }
}

// --- destinations ------------------------------------------------------------------------------------------

void MapDestinationController::OnTriggerEnter(Collider& other) {
    if (other.object().tag != "Enemy") return;
    Log::Info("Enemy Reach Gate!");
    MapController::Instance().DispatchEventEnemyReachGate(gateID);
}

void MapController::DispatchEventEnemyReachGate(int gateID) {
    // The gate's number is its index in this list, and at throws if there is no such destination.
    OnEnemyReachGate(listMapDestination.at(size_t(gateID))->transform().Position());
}

COMPONENT(LinePath) { FIELDS(waypoints, isAir); }
COMPONENT(MapGateController) {}
COMPONENT(RoadLines) { FIELDS(map, distance); }
COMPONENT(LineManager) {}
COMPONENT(MapDestinationController) { FIELDS(gateID); }
COMPONENT(MapController) { FIELDS(listMapDestination); }

}  // namespace varnholt
