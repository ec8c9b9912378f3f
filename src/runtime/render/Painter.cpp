/*
 * Collects everything drawn in a frame as triangles in pixels and sends them out at the end. Begin
 * sets the view and empties the lists; the drawing methods turn pictures, lines and areas into
 * vertices and indices, which join the last batch as long as page and clip stay the same. End lets
 * the atlas finish its pictures first, then passes the batches on in the order they were drawn, to
 * SDL or to the software card. Greyness and clips apply to what is drawn after they are set.
 */
#include "runtime/render/Painter.h"

#include <SDL_render.h>

#include <algorithm>
#include <array>

#include "runtime/render/Atlas.h"
#include "runtime/render/Picture.h"
#include "runtime/render/SoftwareCard.h"

namespace runtime {

// Must not get fields of its own: End walks over these as plain SDL_Vertex, so both need the same
// size.
struct Painter::Vertex : SDL_Vertex {};

Painter::Painter() = default;
Painter::~Painter() = default;

static SDL_Color ToBytes(const Color& c) {
    const auto byte = [](float v) { return Uint8(Clamp01(v) * 255 + 0.5f); };
    return {byte(c.r), byte(c.g), byte(c.b), byte(c.a)};
}

// How much the matrix enlarges at most along its two axes, which serves as the scale for choosing
// how finely to rasterise.
static float LongestSide(const Matrix& m) {
    return std::sqrt(std::max(m.a * m.a + m.b * m.b, m.c * m.c + m.d * m.d));
}

// --- a frame ---

void Painter::Begin(Atlas& pictures, const Rect& worldView, int width, int height) {
    atlas = &pictures;
    view = worldView;
    const float pixels = float(height) / view.height;
    // World y goes up and pixel y down, hence the minus. With the view {-6.4, -3.6, 12.8, 7.2} on
    // 720 rows, (0,0) lands at (640,360) and (1,1) at (740,260).
    toPixels = {pixels, 0, 0, -pixels, -view.x * pixels, (view.y + view.height) * pixels};
    greyness = 0;
    // The whole picture is the outermost clip. It stays at the bottom of the stack, so
    // clips.back() has something to return.
    clips.assign(1, {0, 0, width, height});
    vertices.clear();
    indices.clear();
    batches.clear();
}

int Painter::End(SDL_Renderer& renderer, SoftwareCard* softwareCard) {
    // Must come before the batches, whose pages may still lack pictures that were first asked for
    // in this frame.
    atlas->Finish();
    for (size_t i = 0; i < batches.size(); ++i) {
        const Batch& batch = batches[i];
        const bool last = i + 1 == batches.size();
        // A batch stores just its beginnings; it ends where the next one begins.
        const size_t vertexEnd = last ? vertices.size() : batches[i + 1].firstVertex;
        const size_t indexEnd = last ? indices.size() : batches[i + 1].firstIndex;
        const SDL_Vertex* first = vertices.data() + batch.firstVertex;
        const std::span corners(first, vertexEnd - batch.firstVertex);
        const std::span order(indices.data() + batch.firstIndex, indexEnd - batch.firstIndex);
        const SDL_Rect clip{batch.clip.x, batch.clip.y, batch.clip.width, batch.clip.height};
        if (softwareCard) {
            softwareCard->Add(atlas->Surface(batch.page), corners, order, clip);
            continue;
        }
        SDL_RenderSetClipRect(&renderer, &clip);
        SDL_RenderGeometry(&renderer, atlas->Texture(batch.page), corners.data(), int(corners.size()),
                           order.data(), int(order.size()));
    }
    SDL_RenderSetClipRect(&renderer, nullptr);
    return int(batches.size());
}

// Returns room for `count` vertices, valid until the next call, as the vector may move. The caller
// then adds its indices, which count from the first vertex of the batch and not of the frame.
Painter::Vertex* Painter::AddVertices(int page, size_t count, size_t indexCount) {
    const PixelBox& clip = clips.back();
    const bool goesOn = !batches.empty() && batches.back().page == page && batches.back().clip == clip;
    if (!goesOn) batches.push_back({page, vertices.size(), indices.size(), clip});
    vertices.resize(vertices.size() + count);
    indices.reserve(indices.size() + indexCount);
    return vertices.data() + vertices.size() - count;
}

// Needs at least three corners, or the count of indices would wrap around. Triangles all start at
// the first corner, so the shape must be convex or wholly visible from there. What lies entirely
// outside the clip adds nothing.
void Painter::AddFan(int page, std::span<const Corner> corners, const Color& color) {
    const PixelBox& clip = clips.back();
    float left = 1e9f, top = 1e9f, right = -1e9f, bottom = -1e9f;
    for (const Corner& corner : corners) {
        left = std::min(left, corner.at.x), right = std::max(right, corner.at.x);
        top = std::min(top, corner.at.y), bottom = std::max(bottom, corner.at.y);
    }
    // Written so that a corner that is no number is left out, too.
    if (!(right > float(clip.x) && bottom > float(clip.y) && left < float(clip.x + clip.width) &&
          top < float(clip.y + clip.height)))
        return;

    Vertex* vertex = AddVertices(page, corners.size(), (corners.size() - 2) * 3);
    const Vector2 size = atlas->PageSize(page);
    const SDL_Color bytes = ToBytes(color);
    for (const Corner& corner : corners) {
        vertex->position = {corner.at.x, corner.at.y};
        vertex->color = bytes;
        // Rounding may push an edge slightly past the page, and SDL wants texture coordinates
        // between 0 and 1.
        vertex->tex_coord = {Clamp01(corner.piece.x / size.x), Clamp01(corner.piece.y / size.y)};
        ++vertex;
    }
    // Four corners at the start of a batch give the triangles 0 1 2 and 0 2 3.
    const int first = int(vertices.size() - corners.size() - batches.back().firstVertex);
    for (int i = 2; i < int(corners.size()); ++i)
        indices.insert(indices.end(), {first, first + i - 1, first + i});
}

// `part` is in fractions of the picture counted down from its top, while `box` has y going up, so
// the upper corners of the box get the top of the part.
void Painter::AddPiece(int page, const Rect& picture, const Rect& part, const Rect& box, const Matrix& place,
                       const Color& color) {
    const float left = picture.x + part.x * picture.width, right = left + part.width * picture.width;
    const float top = picture.y + part.y * picture.height, bottom = top + part.height * picture.height;
    const Corner corners[] = {
        {place * Vector2{box.x, box.y + box.height}, {left, top}},
        {place * Vector2{box.x + box.width, box.y + box.height}, {right, top}},
        {place * Vector2{box.x + box.width, box.y}, {right, bottom}},
        {place * Vector2{box.x, box.y}, {left, bottom}},
    };
    AddFan(page, corners, color);
}

// --- pictures ---

void Painter::Draw(const Sprite& sprite, const Matrix& place, Color tint) {
    if (sprite) Draw(sprite, sprite.Box(), place, tint);
}

void Painter::Draw(const Sprite& sprite, const Rect& box, const Matrix& place, Color tint, const Rect& part) {
    if (!sprite || tint.a <= 0) return;
    const Picture& picture = *sprite.picture;
    const Matrix m = toPixels * place;
    // Pixels for each SVG unit: a picture 200 units wide in a box 2 wide, at 100 pixels a world
    // unit, gives 1.
    const float scale =
        LongestSide({m.a * box.width / picture.box.width, m.b * box.width / picture.box.width,
                     m.c * box.height / picture.box.height, m.d * box.height / picture.box.height, 0, 0});
    // Also stops a scale that is no number, before the atlas takes its logarithm.
    if (!(scale > 0)) return;
    const Atlas::Spot& spot = atlas->Find(picture, scale, greyness);
    const Rect shown{box.x + part.x * box.width, box.y + part.y * box.height, part.width * box.width,
                     part.height * box.height};
    // Here `part` counts from the bottom, but AddPiece counts from the top: the lowest quarter {0,
    // 0, 1, 0.25} becomes {0, 0.75, 1, 0.25}.
    AddPiece(spot.page, spot.area, {part.x, 1 - part.y - part.height, part.width, part.height}, shown, m,
             Greyed(tint));
}

void Painter::DrawRadial(const Sprite& sprite, float fill, const Rect& box, const Matrix& place, Color tint) {
    if (fill >= 1) return Draw(sprite, box, place, tint);
    if (!sprite || fill <= 0) return;
    const Matrix m = toPixels * place;
    const Atlas::Spot& spot =
        atlas->Find(*sprite.picture, LongestSide(m) * box.width / sprite.picture->box.width, greyness);
    // From the middle to the top, past the corners, to where the hand of the clock crosses the edge.
    std::array<Vector2, 7> points{Vector2{0, 0}, Vector2{0, 1}};
    size_t count = 2;
    constexpr Vector2 corners[] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
    // The hand passes the corners at 1/8, 3/8, 5/8 and 7/8 of a turn. At a fill of 0.5 that takes
    // in the two on the right, and the hand ends at (0,-1), which makes five points. Seven are the
    // most there can be.
    for (int i = 0; i < 4 && fill > 0.125f + 0.25f * float(i); ++i) points[count++] = corners[i];
    const float angle = fill * 360 * kRadians;
    const Vector2 hand{std::sin(angle), std::cos(angle)};
    // Dividing by the larger part stretches the hand from the circle to the edge of the square.
    points[count++] = hand / std::max(std::abs(hand.x), std::abs(hand.y));

    std::array<Corner, 7> fan;
    for (size_t i = 0; i < count; ++i) {
        const Vector2 part{(points[i].x + 1) / 2, (points[i].y + 1) / 2};
        fan[i] = {m * Vector2{box.x + part.x * box.width, box.y + part.y * box.height},
                  {spot.area.x + part.x * spot.area.width, spot.area.y + (1 - part.y) * spot.area.height}};
    }
    AddFan(spot.page, std::span(fan).first(count), Greyed(tint));
}

// Pieces of a picture side by side. They end on whole pixels, so that no gap opens between them and edges are sharp.
void Painter::AddGrid(const Sprite& sprite, float scale, std::span<const Cut> columns,
                      std::span<const Cut> rows, Matrix place, const Color& color) {
    const Atlas::Spot& spot = atlas->Find(*sprite.picture, scale, greyness);
    // Rounding makes sense only if the box is not turned. The edges are then pixels already, so
    // the pieces are drawn with an empty matrix. Neighbours round the same cut and therefore meet
    // exactly.
    const bool level = place.b == 0 && place.c == 0;
    const auto edgeX = [&](const Cut& cut) {
        return level ? std::round(place.a * cut.at + place.tx) : cut.at;
    };
    const auto edgeY = [&](const Cut& cut) {
        return level ? std::round(place.d * cut.at + place.ty) : cut.at;
    };
    for (size_t y = 1; y < rows.size(); ++y)
        for (size_t x = 1; x < columns.size(); ++x) {
            const Cut &left = columns[x - 1], &right = columns[x], &top = rows[y - 1], &bottom = rows[y];
            // Rows come from top to bottom. In level pixels the height is negative, as y goes down
            // there, and AddPiece still finds the upper edge at y + height.
            AddPiece(spot.page, spot.area,
                     {left.part, top.part, right.part - left.part, bottom.part - top.part},
                     {edgeX(left), edgeY(bottom), edgeX(right) - edgeX(left), edgeY(top) - edgeY(bottom)},
                     level ? Matrix{} : place, color);
        }
}

void Painter::DrawNine(const Sprite& sprite, const Rect& box, float cut, const Matrix& place, Color tint,
                       float scale) {
    if (!sprite || tint.a <= 0 || box.width <= 0 || box.height <= 0) return;
    const Rect& size = sprite.picture->box;
    const Matrix m = toPixels * place;
    // Half a pixel for each SVG unit, less if the borders don't fit.
    const float border = std::min(cut * scale / 2, std::min(box.width, box.height) / 2);
    const float x = cut / size.width, y = cut / size.height, right = box.x + box.width,
                top = box.y + box.height;
    const Cut columns[] = {{0, box.x}, {x, box.x + border}, {1 - x, right - border}, {1, right}};
    const Cut rows[] = {{0, top}, {y, top - border}, {1 - y, box.y + border}, {1, box.y}};
    // The borders take scale / 2 units of the box for each SVG unit, so the picture is rasterised
    // to be sharp there and not in the stretched middle.
    AddGrid(sprite, LongestSide(m) * scale / 2, columns, rows, m, Greyed(tint));
}

void Painter::DrawBar(const Sprite& sprite, const Rect& box, const Matrix& place, Color tint) {
    if (!sprite || tint.a <= 0 || box.width <= 0 || box.height <= 0) return;
    const Rect& size = sprite.picture->box;
    const Matrix m = toPixels * place;
    // The ends are as long as half the height, which keeps round ones round: a picture of 100 by
    // 20 is cut at 0.1 and 0.9, and in a box of 50 by 10 these cuts lie at 5 and 45. If the box is
    // narrower than it is high, the middle vanishes and the ends are squeezed.
    const float end = std::min(box.height, box.width) / 2, x = size.height / 2 / size.width,
                right = box.x + box.width;
    const Cut columns[] = {{0, box.x}, {x, box.x + end}, {1 - x, right - end}, {1, right}};
    const Cut rows[] = {{0, box.y + box.height}, {1, box.y}};
    AddGrid(sprite, LongestSide(m) * box.height / size.height, columns, rows, m, Greyed(tint));
}

// --- lines and areas ---

// A page with a white pixel, the one in use if possible.
int Painter::PageForPlain() const {
    // Staying on the current page avoids a new batch. Page 0 will do otherwise, since the atlas
    // makes it shared and keeps it.
    return !batches.empty() && atlas->IsShared(batches.back().page) ? batches.back().page : 0;
}

// The edges of lines and areas fade out over one pixel.
void Painter::DrawLine(std::span<const LinePoint> points, const Matrix& place) {
    const size_t count = points.size();
    if (count < 2) return;
    const Matrix m = toPixels * place;
    const float scale = LongestSide(m);
    const int page = PageForPlain();
    const Vector2 size = atlas->PageSize(page);
    // Four vertices lie across the line at each point, which makes three strips between two
    // points: a fading edge, the full middle and another edge. Each strip is two triangles, so 18
    // indices.
    Vertex* vertex = AddVertices(page, count * 4, (count - 1) * 18);
    Vector2 along{1, 0};
    for (size_t i = 0; i < count; ++i) {
        const Vector2 at = m * points[i].at;
        const Vector2 before = i > 0 ? (at - m * points[i - 1].at).Normalized() : Vector2{};
        const Vector2 after = i + 1 < count ? (m * points[i + 1].at - at).Normalized() : Vector2{};
        // Where points coincide or the line turns straight back there is no common direction, and
        // the previous one is kept.
        if (const Vector2 both = (before + after).Normalized(); both != Vector2{}) along = both;
        // In a bend the line keeps its width, up to a limit where it turns back on itself.
        const float bend =
            before == Vector2{} || after == Vector2{} ? 1 : before.x * along.x + before.y * along.y;
        // `bend` is the cosine of half the turn. At a right angle it is 0.71 and the corner
        // reaches 1.41 times as far; the limit of 0.5 allows twice at most.
        const Vector2 side = Vector2{along.y, -along.x} / std::max(bend, 0.5f);
        const float half = points[i].width * scale / 2;
        Color color = Greyed(points[i].color);
        // A line thinner than a pixel is drawn fainter instead: a quarter of a pixel to each side
        // halves its alpha.
        color.a *= Clamp01(half * 2);
        const SDL_Color full = ToBytes(color), none{full.r, full.g, full.b, 0};
        const float inner = std::max(half - 0.5f, 0.f);
        for (const float reach : {inner + 1, inner, -inner, -inner - 1}) {
            const Vector2 corner = at + side * reach;
            vertex->position = {corner.x, corner.y};
            vertex->color = std::abs(reach) > inner ? none : full;
            vertex->tex_coord = {Atlas::kWhite.x / size.x, Atlas::kWhite.y / size.y};
            ++vertex;
        }
    }
    const int first = int(vertices.size() - count * 4 - batches.back().firstVertex);
    for (int i = 0; i + 1 < int(count); ++i)
        for (int strip = 0; strip < 3; ++strip) {
            // The strip runs from a and a + 1 to the same two places at the next point, four
            // vertices on.
            const int a = first + i * 4 + strip;
            indices.insert(indices.end(), {a, a + 1, a + 4, a + 1, a + 4, a + 5});
        }
}

void Painter::DrawPolygon(std::span<const Vector2> points, const Matrix& place, Color color) {
    if (points.size() < 3) return;
    const Matrix m = toPixels * place;
    const int page = PageForPlain();
    // Kept between calls to save allocating it anew. The points must suit AddFan's triangles.
    polygon.clear();
    for (const Vector2& point : points) polygon.push_back({m * point, Atlas::kWhite});
    AddFan(page, polygon, Greyed(color));
}

// --- state ---

void Painter::SetGreyness(float amount) { greyness = Clamp01(amount); }

// Greys the tint by the exact amount, whereas the picture below it comes from the atlas in the
// nearest eighth.
Color Painter::Greyed(const Color& color) const {
    if (greyness <= 0) return color;
    const float light = 0.3f * color.r + 0.59f * color.g + 0.11f * color.b;
    return {Lerp(color.r, light, greyness), Lerp(color.g, light, greyness), Lerp(color.b, light, greyness),
            color.a};
}

void Painter::BeginClip(const Rect& box, const Matrix& place) {
    const Matrix m = toPixels * place;
    const Vector2 a = m * Vector2{box.x, box.y}, b = m * Vector2{box.x + box.width, box.y + box.height};
    const PixelBox& outer = clips.back();
    // The flip of y swaps upper and lower corner, so the smaller value is sought each time. The
    // maximum with the outer box makes an inner clip unable to widen it.
    const int left = std::max(outer.x, int(std::lround(std::min(a.x, b.x))));
    const int top = std::max(outer.y, int(std::lround(std::min(a.y, b.y))));
    const int right = std::min(outer.x + outer.width, int(std::lround(std::max(a.x, b.x))));
    const int bottom = std::min(outer.y + outer.height, int(std::lround(std::max(a.y, b.y))));
    // A box wholly outside the outer one gets the size 0, not a negative one.
    clips.push_back({left, top, std::max(0, right - left), std::max(0, bottom - top)});
}

void Painter::EndClip() {
    // The outermost clip stays even if EndClip is called too often, because AddFan and AddVertices
    // read the last entry unchecked.
    if (clips.size() > 1) clips.pop_back();
}

}  // namespace runtime
