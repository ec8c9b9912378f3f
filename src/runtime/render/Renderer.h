// The base of all that is drawn in the world: sorted by layer, then order, then who joined first. Interface elements
// are drawn by their canvas instead, in the order of the tree.
#pragma once

#include <string>

#include "runtime/render/Painter.h"
#include "runtime/scene/Component.h"

namespace runtime {

class Renderer : public Component {
public:
    Color color;
    std::string sortingLayer = "Default";  // the known names stand in Camera.h, from back to front
    int sortingOrder = 0;

    virtual void Draw(Painter& painter) = 0;
    virtual Rect Bounds() const { return {}; }  // in its own units; with an empty box it is always drawn

protected:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace runtime
