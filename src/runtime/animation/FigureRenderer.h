// Draws a figure on the battlefield. The object's scale mirrors it, the colour tints it; an Animator makes it
// move. Its shadow lies on the ground, below all who stand there.
// In an interface, where units are pixels, give its object a scale of 100.
#pragma once

#include "runtime/animation/Puppet.h"
#include "runtime/render/Renderer.h"

namespace runtime {

class FigureRenderer : public Renderer {
public:
    Puppet figure;
    bool shadow = true;

    // For towers: turns gun and crew to a point in the world, as far as the figure can.
    void AimAt(Vector2 point);
    void AimAhead() { figure.AimAhead(); }
    void ShowPart(const std::string& part) { figure.ShowPart(part, true); }
    void HidePart(const std::string& part) { figure.ShowPart(part, false); }
    Vector2 PointOf(std::string_view part) const;  // in the world

    void Draw(Painter& painter) override;
    Rect Bounds() const override;  // of the figure standing idle

protected:
    void OnCreate() override;

private:
    bool inInterface = false;
};

// Keeps its object on a part of the nearest figure: the muzzle of a gun that turns, a hand that throws.
class FigurePoint : public Component {
public:
    std::string part;

protected:
    void OnCreate() override;
    void OnLateFrame() override;

private:
    Ref<FigureRenderer> figure;
};

}  // namespace runtime
