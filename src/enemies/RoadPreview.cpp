/*
 * Builds a row of marks for each gate's road and plays them in and out. RoadPreviews copies the
 * template once per gate as it is created and fills in path, air flag and tunnels before the copy
 * starts. Half a second after its start each road prepares its marks, and a tween's rising count
 * settles them one by one. Hiding fades them in the same order, and the last fade resets the row
 * so that it can run again.
 */
#include "enemies/RoadPreview.h"

#include <algorithm>

#include "battle/MapPicture.h"
#include "runtime/render/SpriteRenderer.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

void ShadowRoad::OnStart() {
    constexpr float kDelay = 0.5f;
    CustomInvoke(&ShadowRoad::IERun, kDelay);
}

// A run lasts 1 / speed seconds whatever the road's length: 5 seconds at 0.2. The count is cut to
// a whole number, so the last mark settles only when the tween reaches its end.
void ShadowRoad::Run(bool haveFlyEnemy) {
    if (isAir && !haveFlyEnemy) return;
    Prepare();
    run = Tween::Value(*this, 0, float(NoteCount()), 1 / speed, [this](float count) {
              ShowUpTo(int(count));
          }).SetEase(Ease::Linear);
}

static SpriteRenderer& Picture(const SceneObject& note) {
    const Ref<SpriteRenderer> picture = note.GetComponent<SpriteRenderer>();
    return *picture;
}

// Marks are made once; later runs only reset them, so a path changed afterwards has no effect on
// their number or spacing.
void ShadowRoad::Prepare() {
    if (!listNotes.empty()) return Reload();
    length = LengthOf(path);
    const float width = Picture(*note).Bounds().width * note->LocalScale().x;
    const float noteLength = width * (1 + deltaDistanceBetweenNotesPercent / 100);
    // A mark 0.4 wide with a gap of 50 percent takes 0.6, so a road of 10 gets 16 marks. At least
    // one is kept, however short the road.
    const int notesSize = std::max(int(length / noteLength), 1);
    listNotes.push_back(note);
    while (NoteCount() < notesSize) {
        SceneObject& copy = SceneObject::Copy(*note, &transform());
        copy.name = "note" + std::to_string(NoteCount());
        listNotes.push_back(copy);
    }
    Reload();
}

// Not where the road crosses the tunnel on a bridge.
bool ShadowRoad::IsUnderground(const CoursePoint& point) const {
    // Being near is not enough: the product of both directions is about 0 where the road crosses
    // at a right angle, and there the mark stays visible.
    constexpr float kBeside = 0.3f, kAlong = 0.7f;
    return std::ranges::any_of(tunnels, [&](const std::vector<Vector2>& tunnel) {
        const Vector2 way = PointAt(tunnel, 0).along;
        return IsNear(tunnel, point.place, kBeside) && way.x * point.along.x + way.y * point.along.y > kAlong;
    });
}

void ShadowRoad::ShowUpTo(int count) {
    // One frame may bring several counts, so the loop catches up from the last settled mark. With
    // 16 marks on a road of 10, the first stands at 0.625 and the last at the very end.
    for (; settled < count; ++settled) {
        SceneObject& mark = *listNotes[size_t(settled)];
        const CoursePoint point = PointAt(path, length * float(settled + 1) / float(NoteCount()));
        mark.SetPosition(point.place);
        mark.PointRightAlong(point.along);
        mark.SetActive(!IsUnderground(point));
    }
}

void ShadowRoad::Hide() {
    constexpr float kAll = 3, kOne = 0.5f;  // seconds
    run.Stop();
    for (size_t i = 0; i < listNotes.size(); ++i) {
        SpriteRenderer& picture = Picture(*listNotes[i]);
        Tween fade = Tween::Value(picture, picture.color.a, 0, kOne,
                                  [&picture](float alpha) { picture.SetAlpha(alpha); });
        // The starts are spread over 3 seconds: of 10 marks the last begins at 2.7 and is gone at
        // 3.2.
        fade.SetEase(Ease::OutExpo).SetDelay(kAll / float(listNotes.size()) * float(i));
        if (i + 1 == listNotes.size()) fade.OnComplete(*this, &ShadowRoad::Reload);
    }
}

void ShadowRoad::Reload() {
    run.Stop();
    settled = 0;
    for (const Ref<SceneObject>& mark : listNotes) {
        Tween::StopAll(*mark);
        // The first mark is in the list too and may itself be faded, so alpha is set to 1 after
        // its colour is copied.
        Picture(*mark).color = Picture(*note).color;
        Picture(*mark).SetAlpha(1);
        mark->SetActive(false);
    }
}

// Up to where it runs into another one for good: a road needs one row of marks.
static void EndWhereItJoins(std::vector<Vector2>& road, const std::vector<Vector2>& other) {
    constexpr float kStep = 0.1f, kBeside = 0.3f;
    const float length = LengthOf(road);
    float shared = 0;
    // Walks back from the end and stops at the first point away from the other road, so an earlier
    // crossing cuts nothing off.
    while (shared + kStep < length && IsNear(other, PointAt(road, length - shared).place, kBeside))
        shared += kStep;
    Shorten(road, shared);
}

// Whoever walks touches a tunnel's areas with his front, so they lie farther on than its mouths.
static std::vector<std::vector<Vector2>> TunnelsOf(const MapLayout& map) {
    constexpr float kFront = 0.5f;
    std::vector<std::vector<Vector2>> tunnels;
    // Areas come in pairs, way in and then way out; one without a partner is passed over. A tunnel
    // from x = 2 to 6 becomes 1.5 to 5.5.
    for (size_t i = 0; i + 1 < map.tunnels.size(); i += 2) {
        const Vector2 in{map.tunnels[i].x, map.tunnels[i].y}, out{map.tunnels[i + 1].x, map.tunnels[i + 1].y};
        const Vector2 front = (out - in).Normalized() * kFront;
        tunnels.push_back({in - front, out - front});
    }
    return tunnels;
}

void RoadPreviews::OnCreate() {
    const MapLayout& map = Ensure<MapPicture>().Data();
    std::vector<const MapGate*> marked;
    for (const MapGate& gate : map.gates) {
        auto& road = SceneObject::Copy(*roadTemplate, &transform()).Ensure<ShadowRoad>();
        road.path = gate.road;
        road.isAir = gate.IsAir();
        if (!road.isAir) road.tunnels = TunnelsOf(map);
        // Compares with the full roads of earlier gates, not with their shortened copies, so a
        // road also ends where it joins a stretch that was cut from another.
        for (const MapGate* other : marked)
            if (other->IsAir() == gate.IsAir()) EndWhereItJoins(road.path, other->road);
        marked.push_back(&gate);
    }
}

void RoadPreviews::Hide() {
    for (ShadowRoad* road : GetComponentsInChildren<ShadowRoad>()) road->Hide();
}

static RoadPreviews& Previews() {
    const Ref<RoadPreviews> previews = SceneObject::FindFirst<RoadPreviews>();
    return *previews;
}

COMPONENT(ShadowRoad) {
    FIELDS(isAir, path, note, deltaDistanceBetweenNotesPercent, speed);
    CALLS(Hide, Reload);
}
COMPONENT(RoadPreviews) {
    Single<&Previews>();
    FIELDS(roadTemplate);
    CALLS(Hide);
}

}  // namespace varnholt
