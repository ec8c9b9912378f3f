#include "ORU/Core/Architecture/SimpleRenderer.h"

#include "runtime/scene/Describe.h"

namespace varnholt::ORU::Core::Architecture {

void SimpleRenderer::SelfVisible(bool visible) {
    selfVisible = visible;
    SetActive(visible);
}

void SimpleRenderer::Initialize() {
    if (initialized) return;
    OnInitialize();
    initialized = true;
}

void SkewRectangle::Draw(Painter& painter) {
    const std::array<Vector3, 6> vertices = GetVerticesArray();
    for (size_t first : {0u, 3u}) {
        const Vector2 triangle[] = {vertices[first], vertices[first + 1], vertices[first + 2]};
        painter.DrawPolygon(triangle, transform().LocalToWorld(), color);
    }
}

COMPONENT(SimpleRenderer) {
    Field("selfVisible", &Self::selfVisible);
    Call("SelfVisible", &Self::SelfVisible);
    Call("Initialize", &Self::Initialize);
}
COMPONENT(SkewRectangle, Renderer) {
    Field("v0", &Self::v0);
    Field("v1", &Self::v1);
    Field("v2", &Self::v2);
    Field("v3", &Self::v3);
}

}  // namespace varnholt::ORU::Core::Architecture
