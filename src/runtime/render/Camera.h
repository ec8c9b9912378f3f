// What the player sees of the world. Without a camera in the scene, that is what a new one shows.
#pragma once

#include "runtime/scene/Component.h"

namespace runtime {

class Camera : public Component {
public:
    float orthographicSize = 3.6f;  // half the height of the view, in world units
    bool taps = true;               // off: colliders hear of no fingers

    static Camera* Main();  // the one that was enabled first
    static float Aspect();  // width by height
    // Screen points are pixels from the upper left corner of the picture.
    static Vector2 ScreenToWorld(Vector2 point);
    static Vector2 WorldToScreen(Vector2 point);
    static Rect View();  // in world units

protected:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace runtime
