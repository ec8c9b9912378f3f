// Throws its object: from Launch on it flies along its parabola, exactly and at any frame rate, until it is
// deactivated.
#pragma once

#include "runtime/scene/Component.h"

namespace runtime {

class BallisticBody : public Component {
public:
    float gravity = -10;        // units per second squared
    float angularVelocity = 0;  // degrees per second

    // Units per second; the flight begins with the next frame. One that flies already goes on that way.
    void Launch(const Vector2& velocity);
    Vector2 Velocity() const { return velocity; }

protected:
    void OnFrame() override;
    void OnDisable() override;

private:
    Vector2 velocity;
    bool flying = false;
    int launchFrame = 0;
};

}  // namespace runtime
