#include "enemies/RoadPreview.h"

#include "battle/MapPicture.h"
#include "runtime/render/SpriteRenderer.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

void ShadowRoad::OnStart() {
    constexpr float kDelay = 0.5f;
    CustomInvoke(&ShadowRoad::IERun, kDelay);
}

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

void ShadowRoad::Prepare() {
    if (!listNotes.empty()) return Reload();
    for (size_t i = 1; i < path.size(); ++i) length += (path[i] - path[i - 1]).Length();
    const float width = Picture(*note).Bounds().width * note->LocalScale().x;
    const float noteLength = width * (1 + deltaDistanceBetweenNotesPercent / 100);
    const int notesSize = std::max(int(length / noteLength), 1);
    listNotes.push_back(note);
    while (NoteCount() < notesSize) {
        SceneObject& copy = SceneObject::Copy(*note, &transform());
        copy.name = "note" + std::to_string(NoteCount());
        listNotes.push_back(copy);
    }
    Reload();
}

// Puts an object on the road, so far from its beginning, and turns it along.
static void Place(SceneObject& note, const std::vector<Vector2>& road, float way) {
    size_t i = 1;
    for (; i + 1 < road.size() && way > (road[i] - road[i - 1]).Length(); ++i)
        way -= (road[i] - road[i - 1]).Length();
    const Vector2 along = (road[i] - road[i - 1]).Normalized();
    note.SetPosition(road[i - 1] + along * way);
    note.PointRightAlong(along);
}

void ShadowRoad::ShowUpTo(int count) {
    for (; settled < count; ++settled) {
        SceneObject& mark = *listNotes[size_t(settled)];
        Place(mark, path, length * float(settled + 1) / float(NoteCount()));
        mark.SetActive(true);
    }
}

void ShadowRoad::Hide() {
    constexpr float kAll = 3, kOne = 0.5f;  // seconds
    run.Stop();
    for (size_t i = 0; i < listNotes.size(); ++i) {
        SpriteRenderer& picture = Picture(*listNotes[i]);
        Tween fade = Tween::Value(picture, picture.color.a, 0, kOne,
                                  [&picture](float alpha) { picture.SetAlpha(alpha); });
        fade.SetEase(Ease::OutExpo).SetDelay(kAll / float(listNotes.size()) * float(i));
        if (i + 1 == listNotes.size()) fade.OnComplete(*this, &ShadowRoad::Reload);
    }
}

void ShadowRoad::Reload() {
    run.Stop();
    settled = 0;
    for (const Ref<SceneObject>& mark : listNotes) {
        Tween::StopAll(*mark);
        Picture(*mark).color = Picture(*note).color;
        Picture(*mark).SetAlpha(1);
        mark->SetActive(false);
    }
}

void RoadPreviews::OnCreate() {
    for (const MapGate& gate : Ensure<MapPicture>().Data().gates) {
        auto& road = SceneObject::Copy(*roadTemplate, &transform()).Ensure<ShadowRoad>();
        road.path = gate.road;
        road.isAir = gate.IsAir();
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
