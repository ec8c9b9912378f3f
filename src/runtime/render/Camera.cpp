/*
 * Turns screen pixels into world units and back, through the view of the camera that was enabled
 * first. When that one is disabled, the next in the list takes over.
 */
#include "runtime/render/Camera.h"

#include "runtime/render/Screen.h"
#include "runtime/scene/Describe.h"

namespace runtime {

static std::vector<Camera*> cameras;

void Camera::OnEnable() { cameras.push_back(this); }
void Camera::OnDisable() { std::erase(cameras, this); }

Camera* Camera::Main() { return cameras.empty() ? nullptr : cameras.front(); }

float Camera::Aspect() { return float(Screen::Width()) / float(Screen::Height()); }

Rect Camera::View() {
    const Camera* main = Main();
    const Vector2 middle = main ? Vector2(main->transform().Position()) : Vector2{};
    // The floor of 0.01 keeps the divisions by the view height finite. A size of 3.6 shows 7.2
    // units, so 720 rows give 100 pixels a unit.
    const float height = 2 * (main ? std::max(main->orthographicSize, 0.01f) : 3.6f),
                width = height * Aspect();
    return {middle.x - width / 2, middle.y - height / 2, width, height};
}

Vector2 Camera::ScreenToWorld(Vector2 point) {
    const Rect view = View();
    const float unit = view.height / float(Screen::Height());
    // Screen y counts down and world y up, hence from the upper edge.
    return {view.x + point.x * unit, view.y + view.height - point.y * unit};
}

Vector2 Camera::WorldToScreen(Vector2 point) {
    const Rect view = View();
    const float pixels = float(Screen::Height()) / view.height;
    return {(point.x - view.x) * pixels, (view.y + view.height - point.y) * pixels};
}

COMPONENT(Camera) { FIELDS(orthographicSize, taps); }

}  // namespace runtime
