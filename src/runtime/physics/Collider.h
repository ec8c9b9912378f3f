// Areas that feel each other and the finger. Nothing is pushed apart. An area follows its object however that is moved,
// turned or scaled: by a tween, by hand, by its parent. Switch one off with SetEnabled(false).
//
//     "BoxCollider": {"size": [0.5, 0.6], "offset": [0, 0.3]}    an enemy: it is touched, and can be tapped
//     "CircleCollider": {"radius": 0.15, "touches": "Enemy"}     an arrow: it feels for objects with that tag
//
// Each touch is told once, to the components of both objects (OnTriggerEnter): in the first fixed step after it began,
// also for what stood inside already, and however fast a shot flies past. Two areas without `touches` never feel each
// other, so crowds cost little. An area with `touches` cannot be tapped: an arrow must not take the tap meant for the
// enemy below it.
#pragma once

#include <string>
#include <vector>

#include "runtime/scene/Component.h"

namespace runtime {

class Collider : public Component {
public:
    Vector2 offset;       // of its middle from the object's place
    std::string touches;  // the tag of the objects whose touch it tells; none if empty

    bool Contains(const Vector2& point) const;  // in the world, as are the bounds
    Rect Bounds() const;

    // All points that are at most `radius` away from the convex body between up to four corners.
    struct Part {
        Vector2 corners[4];
        int count = 0;
        float radius = 0;
    };

protected:
    void OnEnable() override;
    void OnDisable() override;
    virtual int PartCount() const { return 1; }
    virtual Part PartAt(int index, const Matrix& place) const = 0;

private:
    friend class Physics;
    Rect BoundsAt(const Matrix& place) const;

    int index = -1;                  // among the active colliders
    int leaf = -1;                   // in the tree of their bounds
    unsigned life = 0;               // a number of its own for each time it becomes active
    Rect bounds;                     // when the tree was last told
    std::vector<unsigned> touching;  // lives
    Matrix before;                   // its place in the last fixed step
    bool hasBefore = false;
};

class BoxCollider : public Collider {
public:
    Vector2 size{1, 1};

protected:
    Part PartAt(int index, const Matrix& place) const override;
};

class CircleCollider : public Collider {
public:
    float radius = 0.5f;  // grows with the larger of both scales

protected:
    Part PartAt(int index, const Matrix& place) const override;
};

// Along a line of points with round ends: a road, a river.
class BandCollider : public Collider {
public:
    std::vector<Vector2> points;
    float width = 1;

protected:
    int PartCount() const override;
    Part PartAt(int index, const Matrix& place) const override;
};

}  // namespace runtime
