// Where interface elements live: a sheet before the camera, 720 interface pixels high and 1280 to 1600 wide, with its
// origin in the middle. It follows the camera, so elements keep their place on the screen; their place in the world is
// where they are seen. A canvas draws what hangs below it in the order of the tree; canvases are sorted among one
// another like all renderers ("sortingLayer", "sortingOrder").
#pragma once

#include "runtime/render/Renderer.h"
#include "runtime/ui/RectTransform.h"

namespace runtime {

class Canvas : public Renderer {
public:
    Canvas() { sortingLayer = SortingLayer::Interface; }

    void Draw(Painter& painter) override;

    static Canvas* Above(const SceneObject& object);  // the one that draws it; none for things of the world
    static const std::vector<Canvas*>& All();         // active ones, from back to front
    static void FitAllToView();

protected:
    void OnPlaced() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void FitToView();
};

// For an object and all below it: fades them, or makes their buttons rest.
class CanvasGroup : public Component {
public:
    float alpha = 1;
    bool interactable = true;
    bool taps = true;           // off: fingers reach what lies below
    Ref<RectTransform> window;  // within this box they reach it anyway
};

// Nothing below this object is seen or touched outside of its box.
class Mask : public Component {};

// Keeps an element over something in the world, whichever way the camera moves.
class FollowWorld : public Component {
public:
    static constexpr float kAnywhere = -1e6f;

    Ref<Transform> target;
    Vector2 offset;  // in world units
    // The least distance from the screen's left and lower edge, and from the right and upper one. In pixels; below 0 it
    // may be out of sight.
    Vector2 lowerRim{kAnywhere, kAnywhere}, upperRim{kAnywhere, kAnywhere};

    static void MoveAll();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Follow() const;
};

}  // namespace runtime
