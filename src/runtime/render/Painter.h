// What draws itself gets a painter for the frame. It collects triangles and sends them out in few calls.
// `place` leads from the drawing's own units to the world, y up.
#pragma once

#include <span>
#include <vector>

#include "runtime/render/Sprite.h"

struct SDL_Renderer;

namespace runtime {

class Atlas;
class SoftwareCard;
class TextBlock;

// A point of a line: how wide it is there, and in which colour.
struct LinePoint {
    Vector2 at;
    float width = 0.05f;
    Color color;
};

class Painter {
public:
    Painter();
    ~Painter();
    Painter(const Painter&) = delete;

    // At its own size: pivot at the origin, in world units.
    void Draw(const Sprite& sprite, const Matrix& place, Color tint = {});
    // Stretched over `box`. Of a filling image only a part is shown, as fractions from its lower left corner.
    void Draw(const Sprite& sprite, const Rect& box, const Matrix& place, Color tint = {},
              const Rect& part = {0, 0, 1, 1});
    // A clockwise cover such as a cooldown: `fill` from 0 to 1, starting at the top.
    void DrawRadial(const Sprite& sprite, float fill, const Rect& box, const Matrix& place, Color tint = {});

    // These three measure in interface pixels, as everything does in a canvas; elsewhere 100 are one unit.
    // Stretched over `box`, but the borders, `cut` SVG units wide, keep their shape; `scale` enlarges them.
    void DrawNine(const Sprite& sprite, const Rect& box, float cut, const Matrix& place, Color tint = {},
                  float scale = 1);
    // A bar: its round ends keep their shape whatever its height.
    void DrawBar(const Sprite& sprite, const Rect& box, const Matrix& place, Color tint = {});
    // From the middle of its height, and from its left edge, middle or right edge, as it is aligned.
    void DrawText(const TextBlock& text, const Matrix& place, Color tint = {});

    void DrawLine(std::span<const LinePoint> points, const Matrix& place);
    void DrawPolygon(std::span<const Vector2> points, const Matrix& place, Color color);  // convex

    // Grey pictures: 0 leaves the colours, 1 takes them away. Stays until it is set again.
    void SetGreyness(float amount);
    // Nothing outside of `box` is painted until EndClip. Clips may lie inside one another.
    void BeginClip(const Rect& box, const Matrix& place);
    void EndClip();

    const Rect& View() const { return view; }  // what the camera sees, in world units

private:
    friend class Screen;
    struct Vertex;
    struct Corner {
        Vector2 at;     // in pixels of the screen
        Vector2 piece;  // in pixels of the atlas page
    };
    struct PixelBox {
        int x = 0, y = 0, width = 0, height = 0;
        bool operator==(const PixelBox&) const = default;
    };
    // Triangles of one page within one clip.
    struct Batch {
        int page;
        size_t firstVertex, firstIndex;
        PixelBox clip;
    };

    void Begin(Atlas& pictures, const Rect& worldView, int width, int height);
    // Sends everything out; answers the number of draw calls. `softwareCard`: where there is no other.
    int End(SDL_Renderer& renderer, SoftwareCard* softwareCard);

    Vertex* AddVertices(int page, size_t count, size_t indexCount);
    void AddFan(int page, std::span<const Corner> corners, const Color& color);
    // The `part` of a picture, as fractions from its upper left corner, over `box`.
    void AddPiece(int page, const Rect& picture, const Rect& part, const Rect& box, const Matrix& place,
                  const Color& color);
    // Where a picture is cut, as a fraction of it, and where that lies when it is stretched.
    struct Cut {
        float part, at;
    };
    void AddGrid(const Sprite& sprite, float scale, std::span<const Cut> columns, std::span<const Cut> rows,
                 Matrix place, const Color& color);
    int PageForPlain() const;
    Color Greyed(const Color& color) const;

    Atlas* atlas = nullptr;
    Matrix toPixels;
    Rect view;
    float greyness = 0;
    std::vector<PixelBox> clips;
    std::vector<Vertex> vertices;
    std::vector<int> indices;  // each counts from the first vertex of its batch
    std::vector<Batch> batches;
    std::vector<Corner> polygon;
};

}  // namespace runtime
