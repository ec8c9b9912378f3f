/*
 * Fits canvases to the camera's view and paints the tree of objects below each. Enabled canvases
 * stand in a shared list, which All sorts from back to front when needed. Draw walks down from the
 * canvas's children and hands the press effect, group opacity and clipping from parent to child.
 * FollowWorld keeps a list of its own and places its objects at world targets, held within the
 * view.
 */
#include "runtime/ui/Canvas.h"

#include <algorithm>

#include "runtime/input/Input.h"
#include "runtime/render/Camera.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Guard.h"
#include "runtime/ui/Control.h"
#include "runtime/ui/Interface.h"

namespace runtime {

// The height is the fixed measure: each view is 720 canvas pixels high, and the width follows the
// aspect.
constexpr float kWidth = 1280, kHeight = 720;

static std::vector<Canvas*>& Canvases() {
    static auto* all = new std::vector<Canvas*>;
    return *all;
}

// Sorts only if a layer or order has changed the sequence; equal ones keep their order in the
// list. The result is the live list, so enabling or disabling a canvas while iterating over it
// changes it.
const std::vector<Canvas*>& Canvas::All() {
    const auto isBehind = [](const Canvas* a, const Canvas* b) {
        return std::pair(a->sortingLayer, a->sortingOrder) < std::pair(b->sortingLayer, b->sortingOrder);
    };
    auto& all = Canvases();
    if (!std::is_sorted(all.begin(), all.end(), isBehind)) std::stable_sort(all.begin(), all.end(), isBehind);
    return all;
}

// The object's own canvas counts first, then the nearest one above, enabled or not.
Canvas* Canvas::Above(const SceneObject& object) {
    for (const Transform* t = &object; t; t = t->Parent())
        for (Component* component : t->object().Components())
            if (component->Type().role == ElementRole::Canvas) return static_cast<Canvas*>(component);
    return nullptr;
}

void Canvas::OnPlaced() { FitToView(); }

void Canvas::OnEnable() {
    Renderer::OnEnable();
    Canvases().push_back(this);
    Input::SetInterface(&Interface::Serve);
}

void Canvas::OnDisable() {
    Renderer::OnDisable();
    std::erase(Canvases(), this);
    if (Canvases().empty()) Interface::rest = 0;  // nothing is left to be mistaken
}

void Canvas::FitAllToView() {
    for (Canvas* canvas : Canvases()) canvas->FitToView();
}

void Canvas::FitToView() {
    RectTransform& box = RectTransform::Ensure(object());
    if (box.Size() == Vector2{}) box.SetSize({kWidth, kHeight});  // first as mock-ups are drawn
    const runtime::Rect view = Camera::View();
    // A view 7.2 units high gives 0.01 world units for a canvas pixel.
    const float scale = view.height / kHeight;
    const Vector3 middle = view.Center();
    if (transform().Position() != middle) transform().SetPosition(middle);
    if (transform().LocalScale().x != scale) transform().SetLocalScale(scale);
    // An aspect of 4:3 gives 960 by 720. Like position and scale, the size is written only when it
    // differs.
    if (const Vector2 size{kHeight * Camera::Aspect(), kHeight}; box.Size() != size) box.SetSize(size);
}

// --- drawing ------------------------------------------------------------------------------------------------------

// A pressed control sinks and shrinks a little. `around` leads from its own pixels to the world.
static Matrix Pressed(const Matrix& around) {
    constexpr float kSinks = 3, kShrinks = 0.97f;
    // Read from right to left: from the world into the control's pixels, shrink and sink, and
    // back. A point at height 100 lands at 97 - 3 = 94.
    return around * Matrix{kShrinks, 0, 0, kShrinks, 0, -kSinks} * around.Inverse();
}

namespace {

class TreePainter {
public:
    explicit TreePainter(Painter& painter) : painter(painter) {}

    // `look` moves what is drawn within the world, `opacity` is that of all groups around.
    void Draw(const SceneObject& object, Matrix look, float opacity) {
        if (!object.IsActive()) return;
        const RectTransform* clip = nullptr;
        // A full pass before anything is drawn, so that a control, group or mask also affects
        // graphics that stand before it among the components.
        for (Component* component : object.Components()) {
            if (!component->IsEnabled()) continue;
            const ElementRole role = component->Type().role;
            if (role == ElementRole::Control) {
                auto& control = static_cast<Control&>(*component);
                Guard(&control, "UpdateLook", [&] { control.UpdateLook(); });
                if (control.IsPressed()) look = look * Pressed(object.LocalToWorld());
            } else if (role == ElementRole::Group) {
                // Nested groups multiply: 0.5 within 0.5 leaves 0.25.
                opacity *= static_cast<CanvasGroup&>(*component).alpha;
            } else if (role == ElementRole::Mask) {
                clip = RectTransform::Of(object);
            }
        }
        // Leaves before BeginClip, which keeps the calls of BeginClip and EndClip in pairs.
        if (opacity <= 0) return;
        if (clip) painter.BeginClip(clip->LocalRect(), look * object.LocalToWorld());
        // Own graphics come first and children follow in order, so later ones lie on top. A mask
        // clips both.
        for (Component* component : object.Components())
            if (component->IsEnabled()) DrawOne(*component, look, opacity);
        for (const SceneObject* child : object.Children()) Draw(*child, look, opacity);
        if (clip) painter.EndClip();
    }

private:
    void DrawOne(Component& component, const Matrix& look, float opacity) {
        if (component.Type().role == ElementRole::Graphic) {
            const Matrix place = look * component.transform().LocalToWorld();
            Guard(&component, "Draw",
                  [&] { static_cast<Graphic&>(component).Draw(painter, place, opacity); });
        } else if (component.Type().role == ElementRole::Renderer) {
            auto& renderer = static_cast<Renderer&>(component);
            const Color own = renderer.color;
            // This Draw takes no opacity, so the colour carries it for one call. Without the
            // reset, 0.5 would fade the renderer further in every frame.
            renderer.color.a *= opacity;
            Guard(&component, "Draw", [&] { renderer.Draw(painter); });
            renderer.color = own;
        }
    }

    Painter& painter;
};

}  // namespace

void Canvas::Draw(Painter& painter) {
    TreePainter tree(painter);
    // Starts with the children, so graphics on the canvas's own object are not painted here.
    for (const SceneObject* child : object().Children()) tree.Draw(*child, {}, 1);
}

// --- helpers ------------------------------------------------------------------------------------------------------

static std::vector<FollowWorld*>& Followers() {
    static auto* all = new std::vector<FollowWorld*>;
    return *all;
}
void FollowWorld::OnEnable() {
    Followers().push_back(this);
    // Placed at once, so that it doesn't show at its old place until the next MoveAll.
    Follow();
}
void FollowWorld::OnDisable() { std::erase(Followers(), this); }
void FollowWorld::Follow() const {
    if (!target) return;
    const Rect view = Camera::View();
    // Turns the rims from canvas pixels into world units: 50 pixels in a view 7.2 high are 0.5.
    const float pixel = view.height / kHeight;
    const Vector2 least = Vector2{view.x, view.y} + lowerRim * pixel;
    const Vector2 most = Vector2{view.x + view.width, view.y + view.height} - upperRim * pixel;
    const Vector2 at = Vector2(target->Position()) + offset;
    // The upper limit is applied last and wins if the rims leave no room between them.
    transform().SetPosition(
        {std::min(std::max(at.x, least.x), most.x), std::min(std::max(at.y, least.y), most.y)});
}

void FollowWorld::MoveAll() {
    for (const FollowWorld* follower : Followers()) follower->Follow();
}

COMPONENT(Canvas, Renderer) {}
COMPONENT(CanvasGroup) { FIELDS(alpha, interactable, taps); }
COMPONENT(Mask) {}
COMPONENT(FollowWorld) { FIELDS(target, offset, lowerRim, upperRim); }

}  // namespace runtime
