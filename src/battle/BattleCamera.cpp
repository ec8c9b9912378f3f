/*
 * Fits the orthographic camera to the screen, and lets fingers, build menus and tweens of its own
 * move it over the map. InputFilterManager's events lead to the finger handlers, which change
 * position or size and then clamp both; the clamp also runs each late frame, so that a tween can't
 * leave the map either. A menu's move remembers where the view stood until it is back there, or
 * until a finger or a larger move calls StayHere. OnStart takes the size it finds as the farthest
 * zoom, so SmartSize has to run before it, in OnCreate.
 */
#include "battle/BattleCamera.h"

#include <algorithm>

#include "app/Config.h"
#include "battle/InputFilterManager.h"
#include "runtime/base/Log.h"
#include "runtime/device/Device.h"
#include "runtime/input/Input.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

// --- size ---------------------------------------------------------------------------------------------------------

void CameraMultiPlatform::SmartSize() {
    constexpr float kHalfWidth = 6.4f, kHalfHeight = 3.6f;
    lastScreenAspectRatio = Camera::Aspect();
    const Ref<Camera> camera = GetComponent<Camera>();
    // orthographicSize is half the view's height. At 4:3 the width decides: 6.4 / 1.333 = 4.8,
    // less 0.1 gives 4.7. At 2:1 the height does: 3.6 beats 3.2 and gives 3.5, and more is seen at
    // the sides.
    camera->orthographicSize = std::max(kHalfWidth / lastScreenAspectRatio, kHalfHeight) - offsetForShake;
}

void CameraMultiPlatform::OnFrame() {
    if (Camera::Aspect() == lastScreenAspectRatio) return;
    Log::Info("Screen aspect change!");
    SmartSize();
}

// --- fingers ------------------------------------------------------------------------------------------------------

void PinchZoomFov::OnStart() {
    camera = GetComponent<Camera>();
    maxFov = camera->orthographicSize;
    InputFilterManager::Instance().onMoveCamera.Add(*this, &PinchZoomFov::TryToMove);
    InputFilterManager::Instance().onZoomCamera.Add(*this, &PinchZoomFov::TryToZoom);
}

static Vector2 WorldDelta(const Finger& finger) {
    return Camera::ScreenToWorld(finger.position) - Camera::ScreenToWorld(finger.position - finger.delta);
}

// The map sticks to the finger, whatever the frame rate and the speed of the game.
void PinchZoomFov::TryToMove() {
    StayHere();
    // The camera goes against the finger: a drag of one world unit to the right moves it one to
    // the left.
    transform().SetLocalPosition(transform().LocalPosition() - Vector3(WorldDelta(Input::Fingers().at(0))));
    Clamp();
}

// What lies between the fingers stays there.
void PinchZoomFov::TryToZoom() {
    StayHere();
    const Finger &one = Input::Fingers().at(0), &other = Input::Fingers().at(1);
    const float now = (one.position - other.position).Length();
    const float before = (one.position - one.delta - other.position + other.delta).Length();
    // Fingers on one point would divide by zero now, or throw the size to minFov if they were
    // there before.
    if (now == 0 || before == 0) return;
    const Vector2 middle = (one.position + other.position) / 2;
    const Vector2 held = Camera::ScreenToWorld(middle);
    camera->orthographicSize = std::clamp(camera->orthographicSize * before / now, minFov, maxFov);
    // The new size puts another world point under the middle; moving by the difference brings the
    // held one back. A point 2 units right of the centre at size 4 would be seen at 1 unit for
    // size 2, so the camera moves 1 to the right.
    transform().SetLocalPosition(transform().LocalPosition() + Vector3(held - Camera::ScreenToWorld(middle)));
    Clamp();
}

Vector2 PinchZoomFov::Bounds() const {
    const float size = camera->orthographicSize;
    return {std::max(0.f, mapWidth / 2 - size * Camera::Aspect()), std::max(0.f, mapHeight / 2 - size)};
}

void PinchZoomFov::Clamp() {
    // Size comes first, as Bounds is worked out from it.
    camera->orthographicSize = std::clamp(camera->orthographicSize, minFov, maxFov);
    const Vector2 most = Bounds();
    const Vector3 at = transform().LocalPosition();
    transform().SetLocalPosition({std::clamp(at.x, -most.x, most.x), std::clamp(at.y, -most.y, most.y), -10});
}

// --- moves of its own ---------------------------------------------------------------------------------------------

void PinchZoomFov::TryToMoveToBuildTowerPosition(Vector2 place, Vector2 least, Vector2 most) {
    const Vector2 end = Bounds();
    // Scales the map's half width to the camera's reach, so a place at the edge asks for the
    // farthest view: with a reach of 2, x = 3.2 gives 3.2 * 2 / 6.4 = 1. The menu's range comes
    // next, and the map's bounds have the last word.
    const float x = std::clamp(place.x * end.x / (mapWidth / 2), least.x, most.x);
    const float y = std::clamp(place.y * end.y / (mapHeight / 2), least.y, most.y);
    wayForMenu.Stop();
    // A second menu opened before the view is back keeps the first one's place.
    if (!placeBeforeMenu) placeBeforeMenu = transform().LocalPosition();
    wayForMenu = Tween::LocalMove(transform(),
                                  {std::clamp(x, -end.x, end.x), std::clamp(y, -end.y, end.y), -10}, 0.2f);
}

void PinchZoomFov::ReturnFromBuildTowerPosition() {
    constexpr float kSeconds = 0.3f;
    if (!placeBeforeMenu) return;
    wayForMenu.Stop();
    wayForMenu =
        Tween::LocalMove(transform(), *placeBeforeMenu, kSeconds).OnComplete(*this, &PinchZoomFov::StayHere);
}

void PinchZoomFov::StayHere() {
    wayForMenu.Stop();
    placeBeforeMenu.reset();
}

void PinchZoomFov::ZoomTo(float from, float to, float seconds) {
    Tween::Value(*this, from, to, seconds, [this](float size) {
        camera->orthographicSize = size;
    }).SetEase(Ease::Linear);
}

void PinchZoomFov::BeginAt(float height) {
    origin.y = height;
    transform().SetLocalPosition(origin);
}

void PinchZoomFov::MoveToOriginPos() {
    constexpr float kSeconds = 1.5f;
    StayHere();
    Tween::LocalMove(transform(), origin, kSeconds);
    ZoomTo(camera->orthographicSize, maxFov, kSeconds);
}

void PinchZoomFov::MoveAndZoomToPosition(const Vector3& place, float seconds, float size) {
    StayHere();
    ZoomTo(maxFov, size, seconds);
    Tween::LocalMove(transform(), {place.x, place.y, -10}, seconds);
}

void CameraHolderController::ShakeNormal() {
    // The setting decides over the shake on the screen as well as that of the device.
    if (!Config::Instance().Vibration()) return;
    Tween::Shake(transform(), streng, duration, vibro);
    Device::Vibrate();
}

COMPONENT(CameraMultiPlatform) { FIELDS(offsetForShake); }
COMPONENT(PinchZoomFov) { FIELDS(minFov, mapWidth, mapHeight); }
COMPONENT(CameraHolderController) { FIELDS(duration, streng, vibro); }
COMPONENT(CameraController) { FIELDS(pinchZoomFov, cameraHolderController); }

}  // namespace varnholt
