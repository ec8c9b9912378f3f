#pragma once

#include "runtime/scene/Pool.h"
#include "runtime/time/Tween.h"

namespace varnholt {

// Something in the air, which points to the right. It is gone when it has landed, and at the latest with the routine
// that threw it:
//
//     const Missile bomb(*bombTemplate, hand->Position());
//     bomb.FlyTo(place, 0.5f);
//     co_await Seconds{0.5f};
class Missile {
public:
    Missile(const runtime::SceneObject& source, const runtime::Vector3& from)
        : object(runtime::Pool::For(source).Take(from)) {}
    Missile(const Missile&) = delete;
    Missile& operator=(const Missile&) = delete;
    ~Missile() {
        if (object) runtime::Pool::GiveBack(*object);
    }

    void PointAt(const runtime::Vector3& place) const { object->PointRightAlong(place - object->Position()); }
    void FlyTo(const runtime::Vector3& place, float seconds) const {
        PointAt(place);
        runtime::Tween::Move(*object, place, seconds).SetEase(runtime::Ease::Linear);
    }
    runtime::Transform& transform() const { return *object; }

private:
    runtime::Ref<runtime::SceneObject> object;
};

}  // namespace varnholt
