// The battle is seen through one camera: it shows the whole map at first, and on long screens more of the woods around
// it. The player can come closer and look around. Others reach it through CameraController:
//
//     CameraController::Instance().ShakeNormal();
//     CameraController::Instance().pinchZoomFov->MoveToOriginPos();
#pragma once

#include <optional>

#include "app/SingletonComponent.h"
#include "runtime/render/Camera.h"
#include "runtime/time/Tween.h"

namespace varnholt {

// Fits the view to the screen's shape.
class CameraMultiPlatform : public CustomComponent {
public:
    float offsetForShake = 0.1f;  // world units of the view's half height that are kept free

protected:
    void OnCreate() override { SmartSize(); }
    void OnFrame() override;

private:
    void SmartSize();
    float lastScreenAspectRatio = 0;
};

// One finger moves the map, two come closer. The view never leaves the map.
class PinchZoomFov : public CustomComponent {
public:
    static constexpr float kAnywhere = 1e6f;

    float minFov = 2, maxFov = 0;              // half heights of the view: the nearest, and that of the start
    float mapWidth = 12.8f, mapHeight = 9.6f;  // what may be seen, in world units

    // For a menu there, which fits on the screen while the view's middle is between those places. When it closes, the
    // view goes back, unless the player has moved it.
    void TryToMoveToBuildTowerPosition(Vector2 place, Vector2 least = {-kAnywhere, -kAnywhere},
                                       Vector2 most = {kAnywhere, kAnywhere});
    void ReturnFromBuildTowerPosition();
    Vector2 PlaceWithoutMenu() const { return placeBeforeMenu.value_or(transform().LocalPosition()); }
    void BeginAt(float height);  // above the map's middle; there it also goes back to
    void MoveToOriginPos();
    void MoveAndZoomToPosition(const Vector3& place, float seconds, float size);

protected:
    void OnStart() override;
    void OnLateFrame() override { Clamp(); }  // whatever fingers and tweens did

private:
    void TryToMove();
    void TryToZoom();
    void Clamp();
    Vector2 Bounds() const;  // how far it may go from the middle; 0 for a view larger than the map
    void ZoomTo(float from, float to, float seconds);

    void StayHere();  // whatever a menu did

    Ref<Camera> camera;
    Vector3 origin{0, 0, -10};
    std::optional<Vector3> placeBeforeMenu;
    Tween wayForMenu;
};

class CameraHolderController : public CustomComponent {
public:
    float duration = 0.3f;  // seconds
    Vector3 streng{0.08f, 0.08f, 0};
    int vibro = 12;

    void ShakeNormal();
};

class CameraController : public SingletonComponent<CameraController> {
public:
    Ref<PinchZoomFov> pinchZoomFov;
    Ref<CameraHolderController> cameraHolderController;

    void ShakeNormal() { cameraHolderController->ShakeNormal(); }
};

}  // namespace varnholt
