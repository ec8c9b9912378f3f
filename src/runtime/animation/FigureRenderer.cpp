/*
 * Joins a puppet to a scene object: points pass through the object's transform on their way in and
 * out, while pose and pictures stay the puppet's concern. Outside an interface, creation adds a
 * second renderer to the same object that draws the shadow on the ground layer; inside one, Draw
 * paints the shadow just before the body. FigurePoint asks the renderer for a part's world
 * position in its late frame and moves its own object there.
 */
#include "runtime/animation/FigureRenderer.h"

#include "runtime/scene/Describe.h"
#include "runtime/ui/Canvas.h"

namespace runtime {

namespace {

class FigureShadow : public Renderer {
public:
    Ref<FigureRenderer> of;

    void Draw(Painter& painter) override {
        // Checked at each drawing, so that switching off the figure or its `shadow` also hides
        // this separate component.
        if (const FigureRenderer* figure = of; figure && figure->IsActiveAndEnabled() && figure->shadow)
            figure->figure.DrawShadow(painter, transform().LocalToWorld(), figure->color);
    }
};

}  // namespace

// An interface is drawn in the order of its tree; there the shadow comes first.
void FigureRenderer::OnCreate() {
    inInterface = Canvas::Above(object());
    if (inInterface) return;
    auto& below = object().AddComponent<FigureShadow>();
    below.of = this;
    below.sortingLayer = SortingLayer::Ground;
    below.sortingOrder = 100;
}

void FigureRenderer::AimAt(Vector2 point) { figure.AimAt(transform().InverseTransformPoint(point)); }

Vector2 FigureRenderer::PointOf(std::string_view part) const {
    return transform().TransformPoint(figure.PointOf(part));
}

void FigureRenderer::Draw(Painter& painter) {
    if (inInterface && shadow) figure.DrawShadow(painter, transform().LocalToWorld(), color);
    figure.DrawBody(painter, transform().LocalToWorld(), color);
}

Rect FigureRenderer::Bounds() const { return figure.OfFigure() ? figure.OfFigure()->Box() : Rect{}; }

void FigurePoint::OnCreate() {
    // Climbs from its own object and searches below each ancestor in turn, so a figure in a near
    // branch wins over one further up.
    for (Transform* t = &transform(); t && !figure; t = t->Parent())
        figure = t->object().GetComponentInChildren<FigureRenderer>(true);
    if (!figure) throw std::logic_error("there is no figure around it");
}

void FigurePoint::OnLateFrame() { transform().SetPosition(figure->PointOf(part)); }

COMPONENT(FigureRenderer, Renderer) {
    FIELDS(figure, shadow);
    CALLS(AimAhead, ShowPart, HidePart);
}

COMPONENT(FigurePoint) { FIELDS(part); }

}  // namespace runtime
