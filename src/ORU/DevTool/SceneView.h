// Guide lines and boxes around the things of a scene, for those who lay it out.
#pragma once

#include "ORU/Core/Architecture/ParametersTable/ParametersTable.h"
#include "runtime/render/Renderer.h"

namespace varnholt::ORU::DevTool::SceneViewUtility {

using namespace runtime;
using Core::Architecture::ParametersTable::FloatParameterGetter;
using Core::Architecture::ParametersTable::IParametersTable;
using Core::Architecture::ParametersTable::IParametersTableChangeListener;

// Draws in its colour while it should. An editor would switch that by what is selected; here the scene's data do.
class GizmosIllustrator : public Renderer {
public:
    bool shouldDrawGizmos = false;
    bool alwaysDraw = false;
    Ref<Transform> rootTransform, targetTransform;  // its own object's if left open

    GizmosIllustrator();
    Transform& TargetTransform() const { return *targetTransform; }
    void OnSelectionChanged() {}
    void CheckShouldDrawGizmos() {}
    void ForceDraw() {}

protected:
    void OnPlaced() override;
    void Draw(Painter& painter) override;
    virtual void DrawGizmos(Painter& painter) const = 0;
    void DrawLine(Painter& painter, Vector2 from, Vector2 to) const;
};

// A cross with arms of their own lengths, which may come from a table of parameters.
class LineGizmosIllustrator : public GizmosIllustrator, public IParametersTableChangeListener {
public:
    FloatParameterGetter offsetX, offsetY, leftLength, rightLength, upLength, downLength;

    void OnParametersTableChanged(const IParametersTable& table) override;

protected:
    void DrawGizmos(Painter& painter) const override;
};

class RectangleGizmosIllustrator : public GizmosIllustrator {
public:
    Vector2 offset, size{1, 1};

protected:
    void DrawGizmos(Painter& painter) const override;
};

// Names in scenes; only an editor gives them work.
class ChildAligner : public Component {};
class LocalTransformPinner : public Component {};
class PositionMark : public Component {};

}  // namespace varnholt::ORU::DevTool::SceneViewUtility
