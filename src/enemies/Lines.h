// The ways that enemies walk. A map has gates, and each gate several lines side by side, known as gate * 100
// + line. An enemy's place on its line are two anchors a little apart; it stands in the middle between them,
// which rounds the corners.
#pragma once

#include <functional>
#include <map>
#include <optional>

#include "app/SingletonComponent.h"
#include "runtime/scene/Event.h"

namespace varnholt {

class EnemyModel;

// A line as a map's template has it. It begins where its object stands.
class LinePath : public CustomComponent {
public:
    std::vector<Vector2> waypoints;  // in the world
    bool isAir = false;              // only fliers go there
};

struct LineData {
    explicit LineData(const LinePath& line);

    Vector3 position;  // its beginning
    Vector3 endPoint;
    float length = 0;
    bool isAir = false;
    std::vector<Vector3> path;
    std::vector<Vector3> segmentForwards;  // from each point to the next: direction and length
    std::vector<float> segmentLengths;
};

struct MonsterPathAnchor {
    int curLineIndex = 0;
    int pathSegmentId = 0;
    // From the segment's first point. On the outer segments it may lie beyond their ends.
    float lenProgress = 0;
    const LineData* lineData = nullptr;

    Vector3 pos() const;
    float Way() const;  // from the line's beginning
};

// Where an enemy is on its way. `onComplete` is called once, when it has reached the end; see
// EnemyModel::SetPath.
class MonsterPathData {
public:
    // From the line's beginning.
    explicit MonsterPathData(int lineIndex, std::function<void()> onComplete = {});
    // From the point nearest to a place: of this line, or of all.
    MonsterPathData(int lineIndex, const Vector3& position, std::function<void()> onComplete = {});
    explicit MonsterPathData(const Vector3& position, std::function<void()> onComplete = {});
    explicit MonsterPathData(const MonsterPathAnchor& anchor, std::function<void()> onComplete = {});

    MonsterPathAnchor firstAnchor, secondAnchor;  // the one behind it, the one before it
    float wayOut;  // where it left the gate, or the last tunnel: nobody drives it farther back
    std::function<void()> OnCompletePath;

    Vector3 GetCurPos() const { return (firstAnchor.pos() + secondAnchor.pos()) * 0.5f; }
};

// One for each gate of the map, below the LineManager. Its children are its lines.
class MapGateController : public CustomComponent {
public:
    std::vector<LinePath*> GetLines() const;
};

// Makes gates and lines from the roads of the map's picture. It stands before the LineManager on the same
// object.
class RoadLines : public CustomComponent {
public:
    int map = 0;
    float distance = 0.2f;  // between two lines

protected:
    void OnCreate() override;
};

// The lines of the loaded map.
class LineManager : public CustomComponent {
public:
    static inline Ref<LineManager> Current;

    int GateCount() const { return int(listGates.size()); }
    static constexpr int GetLineIndex(int gate, int line) { return line + gate * 100; }
    // Both raise std::out_of_range for a line that there is not.
    const LineData& GetLine(int gate, int line) const;
    const LineData& GetLine(int lineIndex) const { return GetLine(lineIndex / 100, lineIndex % 100); }

    // Where a helper who is called to a place can stop enemies: there, or on the road if that is too far away.
    Vector2 GetPlaceForHelper(Vector2 place) const;

    static void MoveMonsterAnchor(MonsterPathAnchor& anchor, float distance);  // below 0: back
    // Moves an enemy along its way, or back. At the end of the way it may be gone when this returns.
    static void RequestMove(EnemyModel& enemy, MonsterPathData& pathData, float distance);

protected:
    void OnCreate() override;

private:
    friend class MonsterPathData;
    static constexpr int kAnyLine = -1, kAnyRoad = -2;  // not where only fliers go
    MonsterPathAnchor FindPlace(const Vector3& position, int lineIndex) const;

    std::vector<MapGateController*> listGates;
    std::map<int, LineData> linesData;
};

// A place on the map that tells when an enemy reaches it.
class MapDestinationController : public CustomComponent {
public:
    int gateID = 0;

protected:
    void OnTriggerEnter(Collider& other) override;
};

class MapController : public SingletonComponent<MapController> {
public:
    Event<Vector2> OnEnemyReachGate;
    std::vector<Ref<MapDestinationController>> listMapDestination;  // by gate

    void DispatchEventEnemyReachGate(int gateID);
};

}  // namespace varnholt
