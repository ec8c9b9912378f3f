// Lines in the world: beams, lightning, and what moving things leave behind.
#pragma once

#include "runtime/render/Renderer.h"

namespace runtime {

class LineRenderer : public Renderer {
public:
    std::vector<Vector2> points;
    bool inWorld = true;  // the points are places in the world, not in this object
    float startWidth = 0.05f, endWidth = 0.05f;
    // Instead of a plain line, pictures put one behind the other, each drawn from its pivot to the right.
    // While the line is shown they change places, `flicker` times a second.
    std::vector<Sprite> pieces;
    float flicker = 12;

    void Draw(Painter& painter) override;

private:
    void DrawPieces(Painter& painter, const Matrix& place) const;
    std::vector<LinePoint> line;
};

// A ribbon behind its object, which narrows and fades as it grows old.
class TrailRenderer : public Renderer {
public:
    float lifetime = 0.3f;  // seconds
    float startWidth = 0.1f, endWidth = 0;

    void Clear() { trail.clear(); }
    void Draw(Painter& painter) override;

protected:
    void OnEnable() override;
    void OnLateFrame() override;

private:
    struct Step {
        Vector2 at;
        float age;
    };
    std::vector<Step> trail;  // the oldest first
    std::vector<LinePoint> line;
};

}  // namespace runtime
