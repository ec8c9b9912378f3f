// Before the first wave, marks run along the roads of a map and show where enemies will walk.
#pragma once

#include "app/CustomComponent.h"
#include "data/Course.h"
#include "runtime/time/Tween.h"

namespace varnholt {

// The marks of one road. They settle one after another, evenly spaced.
class ShadowRoad : public CustomComponent {
public:
    bool isAir = false;
    std::vector<Vector2> path;
    // Through which it leads, each from its way in to its way out: no marks there.
    std::vector<std::vector<Vector2>> tunnels;
    Ref<SceneObject> note;                        // the first mark, which the others are copies of
    float deltaDistanceBetweenNotesPercent = 50;  // the gap, as part of a mark's width
    float speed = 0.2f;                           // roads a second

    void Run(bool haveFlyEnemy);
    void Hide();
    void Reload();  // hides them at once
    int NoteCount() const { return int(listNotes.size()); }

protected:
    void OnStart() override;

private:
    void IERun() { Run(true); }
    void Prepare();
    bool IsUnderground(const CoursePoint& point) const;
    void ShowUpTo(int count);

    std::vector<Ref<SceneObject>> listNotes;
    float length = 0;
    int settled = 0;
    Tween run;
};

// Lays them along the roads of the map's picture, which stands on the same object.
class RoadPreviews : public CustomComponent {
public:
    Ref<SceneObject> roadTemplate;

    void Hide();  // the enemies come

protected:
    void OnCreate() override;
};

}  // namespace varnholt
