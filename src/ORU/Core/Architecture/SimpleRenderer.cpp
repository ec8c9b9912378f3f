/*
 * Shows and hides whole objects, runs their set-up once, and paints an area with four corners as
 * two triangles.
 */
#include "ORU/Core/Architecture/SimpleRenderer.h"

#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core::Architecture {

void SimpleRenderer::SelfVisible(bool visible) {
    selfVisible = visible;
    SetActive(visible);
}

void SimpleRenderer::Initialize() {
    if (initialized) return;
    // The flag is set only after this returns, so a set-up that throws can be tried again.
    OnInitialize();
    initialized = true;
}

void SkewRectangle::Draw(Painter& painter) {
    const std::array<Vector3, 6> vertices = GetVerticesArray();
    // 0 and 3 are where the two triangles start among the six vertices.
    for (size_t first : {0u, 3u}) {
        const Vector2 triangle[] = {vertices[first], vertices[first + 1], vertices[first + 2]};
        painter.DrawPolygon(triangle, transform().LocalToWorld(), color);
    }
}

COMPONENT(SimpleRenderer) {
    FIELDS(selfVisible);
    CALLS(SelfVisible, Initialize);
}
COMPONENT(SkewRectangle, Renderer) { FIELDS(v0, v1, v2, v3); }

}  // namespace varnholt::ORU::Core::Architecture
