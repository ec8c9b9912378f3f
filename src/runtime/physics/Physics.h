// What is where: for taps. The rest of the physics stands in Collider.h and BallisticBody.h.
#pragma once

#include <string_view>

#include "runtime/physics/Collider.h"

namespace runtime {

struct ColliderHit {
    Ref<Collider> collider;  // none if nothing was hit
    Vector2 point;           // that was asked for

    explicit operator bool() const { return collider; }
    bool HasTag(std::string_view tag) const { return collider && collider->object().tag == tag; }
};

class Physics {
public:
    // The collider at a point of the world: the one nearest to the camera (lowest z), among these the one
    // drawn on top. Only objects on that layer count. Most are on none; grounds and roads are on "Map".
    static ColliderHit At(const Vector2& point, std::string_view layer = "");
    static std::vector<Collider*> AllAt(const Vector2& point,
                                        std::string_view layer = "");  // from the top down

private:
    friend class App;
    friend class Collider;
    static void Add(Collider& collider);
    static void Remove(Collider& collider);
    static void Refresh();  // takes over where all colliders stand now
    static void Step();     // tells the touches that began
    static void Feel(Collider& feeler);
    static bool Overlap(const Collider& feeler, const Matrix* from, const Collider& other);
};

}  // namespace runtime
