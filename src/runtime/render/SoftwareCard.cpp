/*
 * Draws triangles on the processor into an array of pixels and hands it to SDL as one texture. Add
 * only notes calls; Draw cuts the picture into bands of rows, and on all cores each band goes
 * through the calls in the order of their adding, so later ones cover earlier ones. A Triangle
 * finds the pixels whose middles it covers and steps colours, or places on the page, along each
 * row in fixed point. Bands only read the calls and write to separate rows, so they need no lock.
 */
#include "runtime/render/SoftwareCard.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <stdexcept>
#include <string>

#include "runtime/base/AllCores.h"

namespace runtime {

namespace {

// --- colours: eight channels at once, blue, green, red and alpha of two pixels side by side ---

using Channels = Uint16 __attribute__((vector_size(16)));

// A zero behind each byte, for which there is a single instruction; compilers make five of a plain conversion.
Channels Spread(Uint64 pixels) {
    using Pixels = Uint64 __attribute__((vector_size(16)));
    using Bytes = Uint8 __attribute__((vector_size(16)));
    return Channels(__builtin_shufflevector(Bytes(Pixels{pixels}), Bytes{}, 0, 16, 1, 17, 2, 18, 3, 19, 4, 20,
                                            5, 21, 6, 22, 7, 23));
}
Uint32 Join(const Channels& colour) {
    using Bytes = Uint8 __attribute__((vector_size(8)));
    const Bytes bytes = __builtin_convertvector(colour, Bytes);
    Uint32 pixel;
    std::memcpy(&pixel, &bytes, sizeof pixel);
    return pixel;
}

// A share of 256 is all of `b`.
Channels Mix(const Channels& a, const Channels& b, Uint16 share) {
    // Where `b` is less than `a` the difference wraps around, but the sum comes out right, as the
    // result is never above 255 * 256 + 128 and fits 16 bits. For 200, 100 and a share of 64:
    // 51200 - 6400 + 128 = 44928, and 44928 >> 8 = 175.
    return ((a << 8) + (b - a) * share + 128) >> 8;
}
// Makes 255 a share of 256, so that an opaque colour leaves nothing of what was there; 0 stays 0,
// 128 becomes 129.
Uint16 ToShare(int byte) { return Uint16(byte + (byte >> 7)); }

void Cover(Uint32& pixel, const Channels& colour) {
    pixel = Join(colour[3] == 255 ? colour : Mix(Spread(pixel), colour, ToShare(colour[3])));
}

// --- places: with 16 bits behind the point ---

// Also for what is far outside, or no number.
int ToFixed(float value, int most) {
    value *= 65536;
    // Written as a negation so that NaN gives 0 too. Both limits come before the cast, which is
    // undefined for a float beyond int.
    return !(value > 0) ? 0 : value >= float(most) ? most : int(value);
}
// The first pixel whose middle lies behind `edge`.
int FirstBehind(float edge, int least, int most) {
    // A middle exactly on the edge counts as behind it: 2.5 gives pixel 2, 2.6 gives pixel 3. With
    // this rule at both ends of a row, a pixel on a common edge goes to only one of two
    // neighbours.
    edge = std::ceil(edge - 0.5f);
    return !(edge > float(least)) ? least : edge >= float(most) ? most : int(edge);
}

// Goes from one value to another and never beyond either.
struct Way {
    // The division drops its remainder towards zero: from 0 to 10 in 3 steps goes 3, 6, 9. A row
    // of one pixel has no steps.
    Way(int from, int to, int steps) : at(from), step(steps > 0 ? (to - from) / steps : 0) {}
    int at, step;
};

// How a value changes over a triangle, of which the value at each corner is known.
struct Slope {
    float start, x, y;
    float At(float atX, float atY) const { return start + atX * x + atY * y; }
};

// --- triangles ---

struct Band {
    // Of the whole picture, not of the band: row y begins at y * width. Only `clip` keeps a
    // triangle within the band's rows.
    Uint32* pixels;
    int width;
    SDL_Rect clip;
};

class Triangle {
public:
    Triangle(const SDL_Surface& page, const SDL_Vertex& a, const SDL_Vertex& b, const SDL_Vertex& c)
        : page(page), a(a), b(b), c(c) {}

    void Draw(const Band& band) {
        const auto [top, bottom] = std::minmax({a.position.y, b.position.y, c.position.y});
        const int first = FirstBehind(top, band.clip.y, band.clip.y + band.clip.h);
        const int end = FirstBehind(bottom, band.clip.y, band.clip.y + band.clip.h);
        if (first >= end) return;
        // Twice the area, negative for one of the two directions round. Dividing by it with its
        // sign makes the slopes right for both.
        const float area = (b.position.x - a.position.x) * (c.position.y - a.position.y) -
                           (c.position.x - a.position.x) * (b.position.y - a.position.y);
        if (area == 0) return;
        isPlain = IsSame(a.tex_coord, b.tex_coord) && IsSame(a.tex_coord, c.tex_coord);
        Prepare(1 / area);
        for (int y = first; y < end; ++y) {
            const auto [left, right] = Edges(float(y) + 0.5f);
            const int from = FirstBehind(left, band.clip.x, band.clip.x + band.clip.w);
            const int to = FirstBehind(right, band.clip.x, band.clip.x + band.clip.w);
            if (from < to) DrawRow(band.pixels + y * band.width + from, from, to - 1, float(y) + 0.5f);
        }
    }

private:
    static bool IsSame(const SDL_FPoint& a, const SDL_FPoint& b) { return a.x == b.x && a.y == b.y; }

    // Finds the plane through the three values. With corners at (0, 0), (4, 0) and (0, 2) and
    // values 0, 8 and 0, the doubled area is 8, so x is (8 * 2 - 0 * 0) / 8 = 2 for each pixel to
    // the right, and y is 0.
    Slope Between(float atA, float atB, float atC, float perArea) const {
        const float acrossB = b.position.x - a.position.x, downB = b.position.y - a.position.y;
        const float acrossC = c.position.x - a.position.x, downC = c.position.y - a.position.y;
        return {atA, ((atB - atA) * downC - (atC - atA) * downB) * perArea,
                ((atC - atA) * acrossB - (atB - atA) * acrossC) * perArea};
    }
    void Prepare(float perArea) {
        if (!isPlain) {
            // The middle of the page's first pixel is its point 0, 0.
            const auto across = [&](const SDL_Vertex& v) { return v.tex_coord.x * float(page.w) - 0.5f; };
            const auto down = [&](const SDL_Vertex& v) { return v.tex_coord.y * float(page.h) - 0.5f; };
            slopes[0] = Between(across(a), across(b), across(c), perArea);
            slopes[1] = Between(down(a), down(b), down(c), perArea);
            return;
        }
        size_t i = 0;
        for (Uint8 SDL_Color::*channel : {&SDL_Color::b, &SDL_Color::g, &SDL_Color::r, &SDL_Color::a})
            slopes[i++] = Between(a.color.*channel, b.color.*channel, c.color.*channel, perArea);
    }

    // Where the row at `y` begins and ends. Triangles side by side come to the same answer for their common edge.
    std::pair<float, float> Edges(float y) const {
        // A row that meets no edge keeps these; after clipping its end is not behind its
        // beginning, so nothing is drawn.
        float left = 1e9f, right = -1e9f;
        for (const auto& [one, other] : {std::pair(&a, &b), std::pair(&b, &c), std::pair(&c, &a)}) {
            const bool isDown = one->position.y < other->position.y;
            // Reckoning from the upper end, however the triangle lists its corners, gives both
            // neighbours the same rounding.
            const SDL_FPoint &upper = (isDown ? one : other)->position,
                             &lower = (isDown ? other : one)->position;
            // The lower end is left out, so a corner between an upper and a lower edge counts
            // once, and level edges never reach the division by their height of 0.
            if (!(upper.y <= y && y < lower.y)) continue;
            const float x = upper.x + (y - upper.y) * (lower.x - upper.x) / (lower.y - upper.y);
            left = std::min(left, x), right = std::max(right, x);
        }
        return {left, right};
    }

    void DrawRow(Uint32* pixel, int from, int last, float middle) const {
        // Both ends are reckoned at the middle of their pixel and held between 0 and `most`; the
        // pixels between are stepped from one to the other, so none leaves that range.
        const auto way = [&](const Slope& slope, int most) {
            const float y = middle - a.position.y, x = 0.5f - a.position.x;
            return Way(ToFixed(slope.At(float(from) + x, y), most),
                       ToFixed(slope.At(float(last) + x, y), most), last - from);
        };
        const int count = last - from + 1;
        if (isPlain) {
            constexpr int kMost = 255 << 16;
            DrawPlain(
                pixel, count,
                {way(slopes[0], kMost), way(slopes[1], kMost), way(slopes[2], kMost), way(slopes[3], kMost)});
            return;
        }
        // Up to the last pixel that has neighbours on the page.
        const Way across = way(slopes[0], ((page.w - 1) << 16) - 1),
                  down = way(slopes[1], ((page.h - 1) << 16) - 1);
        const SDL_Color& tint = a.color;
        if ((tint.r & tint.g & tint.b & tint.a) == 255)
            DrawPicture(pixel, count, across, down, [](const Channels& colour) { return colour; });
        else
            DrawPicture(
                pixel, count, across, down,
                [shares = Channels{ToShare(tint.b), ToShare(tint.g), ToShare(tint.r), ToShare(tint.a)}](
                    const Channels& colour) { return (colour * shares + 128) >> 8; });
    }

    static void DrawPlain(Uint32* pixel, int count, std::array<Way, 4> channels) {
        const auto colour = [&] {
            const auto& [blue, green, red, alpha] = channels;
            return Channels{Uint16(blue.at >> 16), Uint16(green.at >> 16), Uint16(red.at >> 16),
                            Uint16(alpha.at >> 16)};
        };
        if (std::ranges::all_of(channels, [](const Way& way) { return way.step == 0; })) {
            std::for_each_n(pixel, count, [only = colour()](Uint32& covered) { Cover(covered, only); });
            return;
        }
        for (; count > 0; --count, ++pixel) {
            Cover(*pixel, colour());
            for (Way& way : channels) way.at += way.step;
        }
    }

    template <class Change>
    void DrawPicture(Uint32* pixel, int count, Way across, Way down, Change change) const {
        const auto* bytes = static_cast<const Uint8*>(page.pixels);
        for (; count > 0; --count, ++pixel, across.at += across.step, down.at += down.step) {
            // Four neighbours: two of this row, two of the next.
            const Uint8* texels = bytes + (down.at >> 16) * page.pitch + (across.at >> 16) * 4;
            // Eight bytes are two pixels side by side, so the whole part of `across` may be at
            // most page.w - 2. DrawRow's limit sees to it: for a width of 64 it is (63 << 16) - 1,
            // whose whole part is 62. The page has to be at least two pixels wide and high.
            Uint64 upper, lower;
            std::memcpy(&upper, texels, sizeof upper);
            std::memcpy(&lower, texels + page.pitch, sizeof lower);
            constexpr Uint64 kAlpha = 0xff000000ff000000;
            if (((upper | lower) & kAlpha) == 0) continue;
            // First between the rows, for both columns at once; then the halves change places, so
            // that channels 0 to 3 can be mixed between left and right.
            const Channels left = Mix(Spread(upper), Spread(lower), Uint16(down.at >> 8 & 0xff));
            const Channels right = __builtin_shufflevector(left, left, 4, 5, 6, 7, 0, 1, 2, 3);
            Cover(*pixel, change(Mix(left, right, Uint16(across.at >> 8 & 0xff))));
        }
    }

    const SDL_Surface& page;
    const SDL_Vertex &a, &b, &c;
    bool isPlain = false;
    std::array<Slope, 4> slopes;  // of the place on the page, or of a plain one's colour
};

}  // namespace

SoftwareCard::~SoftwareCard() {
    // Has to come before the renderer's end, which frees its textures too; Display's destructor
    // keeps that order.
    if (texture) SDL_DestroyTexture(texture);
}

void SoftwareCard::Add(const SDL_Surface& page, std::span<const SDL_Vertex> vertices,
                       std::span<const int> indices, const SDL_Rect& clip) {
    calls.push_back({&page, vertices, indices, clip});
}

void SoftwareCard::Draw(int width, int height, float stretch) {
    pixels.resize(size_t(width) * size_t(height));
    constexpr int kRows = 32;  // of a band
    OnAllCores(size_t((height + kRows - 1) / kRows), [&](size_t number) {
        const SDL_Rect rows{0, int(number) * kRows, width, std::min(kRows, height - int(number) * kRows)};
        std::fill_n(pixels.begin() + long(rows.y) * width, long(rows.h) * width, 0xff000000);
        for (const Call& call : calls) {
            const auto stretched = [&](int edge) { return int(std::lround(float(edge) * stretch)); };
            // Both edges are rounded, not the width, so that clips that touch go on touching: at a
            // stretch of 1.5, x = 3 with w = 3 becomes 5 to 9, and a neighbour at x = 6 begins at
            // 9.
            const int left = stretched(call.clip.x), top = stretched(call.clip.y);
            const SDL_Rect clip{left, top, stretched(call.clip.x + call.clip.w) - left,
                                stretched(call.clip.y + call.clip.h) - top};
            Band band{pixels.data(), width, {}};
            if (!SDL_IntersectRect(&rows, &clip, &band.clip)) continue;
            for (size_t i = 0; i < call.indices.size(); i += 3) {
                const auto corner = [&](size_t n) {
                    SDL_Vertex vertex = call.vertices[size_t(call.indices[i + n])];
                    vertex.position.x *= stretch, vertex.position.y *= stretch;
                    return vertex;
                };
                // The triangle only refers to its corners, which live until the end of this
                // statement, so it must not be kept.
                Triangle(*call.page, corner(0), corner(1), corner(2)).Draw(band);
            }
        }
    });
    // Done before anything below can throw, as the calls point to memory that need not outlast
    // Draw.
    calls.clear();

    int oldWidth = 0, oldHeight = 0;
    if (texture) SDL_QueryTexture(texture, nullptr, nullptr, &oldWidth, &oldHeight);
    if (oldWidth != width || oldHeight != height) {
        if (texture) SDL_DestroyTexture(texture);
        texture =
            SDL_CreateTexture(&renderer, SDL_PIXELFORMAT_BGRA32, SDL_TEXTUREACCESS_STREAMING, width, height);
        if (!texture) throw std::runtime_error(std::string("no room for the picture: ") + SDL_GetError());
        // Cover lowers the alpha of pixels under half-transparent colours; that must not let what
        // lies behind show through.
        SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_NONE);
    }
    SDL_UpdateTexture(texture, nullptr, pixels.data(), width * 4);
    SDL_RenderCopy(&renderer, texture, nullptr, nullptr);
}

}  // namespace runtime
