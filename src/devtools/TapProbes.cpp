/*
 * Components that wait for the pointer to go down, leave a small coloured mark and log which
 * collider lies at that point of the world. Raycast2dTest asks its layers one after another, while
 * TestClickObject asks once without naming a layer. The marks are objects of their own,
 * independent of the component that drew them.
 */
#include "devtools/TapProbes.h"

#include "app/GeneralVariable.h"
#include "devtools/Talk.h"
#include "runtime/base/Log.h"
#include "runtime/input/Input.h"
#include "runtime/physics/Physics.h"
#include "runtime/render/Camera.h"
#include "runtime/render/Renderer.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

// A ray that leads straight away from the eye: it is seen as a spot.
class DebugRay : public Renderer {
public:
    static void Draw(const Vector3& from, const Color& color, float seconds) {
        DebugRay& ray = SceneObject::Create("DebugRay").AddComponent<DebugRay>();
        ray.transform().SetPosition(from);
        ray.color = color;
        ray.sortingLayer = SortingLayer::Effects;
        // Each call of Draw creates a new object, and this delayed call is what removes it again.
        ray.Invoke(&DebugRay::Go, seconds);
    }

protected:
    void Draw(Painter& painter) override {
        constexpr float kHalf = 0.04f;
        // Four corners, each 0.04 from the origin, make a diamond 0.08 across; the transform then
        // carries it to its place.
        const Vector2 corners[] = {{0, -kHalf}, {kHalf, 0}, {0, kHalf}, {-kHalf, 0}};
        painter.DrawPolygon(corners, transform().LocalToWorld(), color);
    }

private:
    void Go() { object().Destroy(); }
};

// The z is only passed through: x and y come from the main conversion and are the same for each
// plane asked for.
Vector3 Raycast2dTest::GetWorldPositionOnPlane(Vector2 screenPosition, float z) {
    const Vector2 point = Camera::ScreenToWorld(screenPosition);
    return {point.x, point.y, z};
}

void Raycast2dTest::OnFrame() {
    if (!Input::PointerWentDown()) return;
    const Vector2 point = Camera::ScreenToWorld(Input::PointerPosition());
    DebugRay::Draw(transform().Position(), {1, 0, 0}, 1.5f);
    // The first layer with a hit ends the search, so the order in layerMask decides which object
    // is named where several overlap. If no layer has one, nothing is logged.
    for (const std::string& layer : layerMask) {
        const ColliderHit hit = Physics::At(point, layer);
        if (!hit) continue;
        const Camera* camera = Camera::Main();
        Log::Info(hit.collider->object().name);
        Log::Info(Words(GetWorldPositionOnPlane(Input::PointerPosition(), 0)));
        // Without a main camera the z is logged as 0.
        Log::Info(Words(Vector3(point.x, point.y, camera ? camera->transform().Position().z : 0)));
        return;
    }
}

void TestClickObject::OnFrame() {
    if (!Input::PointerWentDown()) return;
    DebugRay::Draw(Input::PointerPosition(), {0, 1, 0}, 0);
    const ColliderHit hit = Physics::At(Camera::ScreenToWorld(Input::PointerPosition()));
    if (!hit) Log::Info("Click wtf!");
    if (hit.HasTag(GeneralVariable::BUILD_REGION_TAG)) Log::Info("1");
}

COMPONENT(DebugRay) {}
COMPONENT(Raycast2dTest) { FIELDS(layerMask); }
COMPONENT(TestClickObject) {}
COMPONENT(LoadAllElementAndSegment) {}

}  // namespace varnholt
