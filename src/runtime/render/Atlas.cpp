/*
 * Packs rasterised pictures and letters into large pages and hands out the spot where each lies.
 * Asking for a picture reserves its room at once but only queues the work; Finish then rasterises
 * the queue on all cores and copies the results to the pages one after the other. So a spot is
 * known before its pixels are there, and Finish must run before the pages are drawn. Letters
 * arrive as ready surfaces and are copied straight away. Clear drops spots, letters and jobs
 * together, since they all refer to the same pages.
 */
#include "runtime/render/Atlas.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "runtime/base/AllCores.h"
#include "runtime/base/Log.h"
#include "runtime/render/Picture.h"

namespace runtime {

// One page holds what a battle shows, so that it is drawn at once. In SVG units; the largest windows get more pages.
static constexpr float kPageWidth = 6144, kPageHeight = 4608, kMostUnitPixels = 0.75f;
static constexpr int kBandPixels = 1 << 18;  // large pictures are rasterised in bands of about that many
// Greyness is rounded to eighths, so a picture that slowly loses its colours is made at most nine
// times per size.
static constexpr int kGreySteps = 8;

Atlas::Atlas(SDL_Renderer* card, float unitPixels) : unitPixels(unitPixels), card(card) {
    SDL_RendererInfo info{};
    if (card) SDL_GetRendererInfo(card, &info);
    largest = info.max_texture_width > 0 ? std::min(info.max_texture_width, 8192) : 8192;
    // With 1 pixel per unit the scale is held at 0.75, which makes the first page 4608 by 3456
    // pixels, if the card takes that.
    const float scale = std::min(unitPixels, kMostUnitPixels);
    AddPage(std::min(int(kPageWidth * scale), largest), std::min(int(kPageHeight * scale), largest), true);
}

Atlas::~Atlas() {
    for (const Page& page : pages) Free(page);
}

void Atlas::Free(const Page& page) {
    if (page.texture) SDL_DestroyTexture(page.texture);
    SDL_FreeSurface(page.surface);
}

// The first page, which takes long to get, is painted over.
void Atlas::Clear() {
    // A Page does not free what it points to, so this must come before resize drops the pointers.
    for (size_t i = 1; i < pages.size(); ++i) Free(pages[i]);
    pages.resize(1);
    Empty(pages[0]);
    spots.clear();
    letters.clear();
    jobs.clear();
}

int Atlas::AddPage(int width, int height, bool shared) {
    Page page;
    if (card)
        page.texture =
            SDL_CreateTexture(card, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, width, height);
    else
        page.surface = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_BGRA32);
    if (!page.texture && !page.surface)
        throw std::runtime_error(std::string("no room for pictures: ") + SDL_GetError());
    if (card) {
        SDL_SetTextureBlendMode(page.texture, SDL_BLENDMODE_BLEND);
        SDL_SetTextureScaleMode(page.texture, SDL_ScaleModeLinear);
    }
    // Must be set before Empty, because Place reads the size of the page.
    page.size = {float(width), float(height)};
    page.shared = shared;
    Empty(page);
    if (shared) {
        // The block is 4 by 4 pixels and is sampled in its middle, at kWhite, so linear filtering
        // meets nothing but white there.
        const std::vector<Uint32> white(kCornerSide * kCornerSide, 0xffffffff);
        const SDL_Rect corner{0, 0, kCornerSide, kCornerSide};
        Copy(white.data(), kCornerSide * 4, page, corner);
    }
    pages.push_back(std::move(page));
    return int(pages.size()) - 1;
}

// Expects RGBA32 pixels. A texture has that format already; a page in memory is BGRA32, so there
// the bytes are converted on the way.
void Atlas::Copy(const void* pixels, int pitch, const Page& page, const SDL_Rect& to) {
    if (page.texture) {
        SDL_UpdateTexture(page.texture, &to, pixels, pitch);
        return;
    }
    SDL_Surface& surface = *page.surface;
    SDL_ConvertPixels(to.w, to.h, SDL_PIXELFORMAT_RGBA32, pixels, pitch, surface.format->format,
                      static_cast<Uint8*>(surface.pixels) + to.y * surface.pitch + to.x * 4, surface.pitch);
}

void Atlas::Empty(Page& page) {
    // A single edge at height 0 means that the full width is free. Placing the white corner turns
    // it into {0,4}, {4,0}.
    page.edges = {{0, 0}};
    if (page.shared) Place(page, kCornerSide, kCornerSide);
}

// Where it reaches down least, below all that stands there.
std::optional<SDL_Point> Atlas::Place(Page& page, int width, int height) {
    // With the edges {0,4}, {4,0}, something 10 wide and 20 high could begin at y 4 on the left or
    // at y 0 from x 4 on. It goes to (4,0), and the edges become {0,4}, {4,20}, {14,0}. Room
    // enclosed above a new edge is not used again until the page is emptied.
    std::vector<Edge>& edges = page.edges;
    size_t first = 0;
    SDL_Point best{0, int(page.size.y)};
    // Edges run from left to right, so once one is too far right for the width, the later ones are
    // too.
    for (size_t i = 0; i < edges.size() && edges[i].x + width <= int(page.size.x); ++i) {
        int y = 0;
        for (size_t j = i; j < edges.size() && edges[j].x < edges[i].x + width; ++j)
            y = std::max(y, edges[j].y);
        if (y < best.y) first = i, best = {edges[i].x, y};
    }
    // Nothing has been changed yet, so Reserve can go on to another page. If no edge had enough
    // width, y is still the page height and this fails as well.
    if (best.y + height > int(page.size.y)) return {};

    const int right = best.x + width;
    size_t next = first;
    while (next < edges.size() && edges[next].x <= right) ++next;
    // Read before the erase, which removes this edge along with the others that are covered.
    const int beside = edges[next - 1].y;  // goes on to the right of it
    edges.erase(edges.begin() + long(first), edges.begin() + long(next));
    // The right edge goes in first, then the new one in front of it, which keeps the list sorted
    // by x.
    if (right < int(page.size.x)) edges.insert(edges.begin() + long(first), {right, beside});
    edges.insert(edges.begin() + long(first), {best.x, best.y + height});
    return best;
}

Atlas::Spot Atlas::Reserve(int width, int height) {
    std::optional<SDL_Point> place;
    int index = -1;
    while (!place && ++index < int(pages.size()))
        if (pages[size_t(index)].shared) place = Place(pages[size_t(index)], width, height);
    if (!place) {
        const int wide = int(pages[0].size.x), high = int(pages[0].size.y) / 2;
        // The longer side must fit below or beside the white corner of a new page half as high as
        // the first. Anything larger gets a page of exactly its own size, without a corner, that
        // is not shared.
        const bool fits = std::max(width, height) + kCornerSide <= high;
        index = fits ? AddPage(wide, high, true) : AddPage(width, height, false);
        place = Place(pages[size_t(index)], width, height);
    }
    return {index, {float(place->x), float(place->y), float(width), float(height)}};
}

const Atlas::Spot& Atlas::Find(const Picture& picture, float scale, float grey) {
    // Sizes in steps of the square root of 2, so that a picture that grows or shrinks is not made anew all
    // the time. It may be enlarged by a tenth, which is not seen.
    const int step = int(std::clamp(std::ceil(2 * std::log2(scale / unitPixels / 1.1f)), -8.f, 8.f));
    const int greyStep = int(std::lround(Clamp01(grey) * kGreySteps));
    // The step lies between -8 and 8, so step + 8 fits its byte, as does the grey step from 0 to
    // 8; the parts of the key cannot overlap.
    const std::uint64_t key =
        std::uint64_t(picture.id) << 16 | std::uint64_t(step + 8) << 8 | std::uint64_t(greyStep);
    const auto found = spots.find(key);
    // The reference stays good while more spots are added, since an unordered_map does not move
    // its entries; Clear ends it.
    if (found != spots.end()) return found->second;

    float pixels = unitPixels * std::exp2(float(step) / 2);
    // The 4 pixels left over cover the margin of one on both sides and what floor and ceil add, so
    // the result still fits a texture.
    pixels = std::min(pixels, float(largest - 4) / std::max(picture.box.width, picture.box.height));
    // The pivot lies between pixels, so that a picture at a whole position is as sharp as can be. One more
    // pixel all around keeps neighbours out.
    const int left = int(std::floor(picture.box.x * pixels)) - 1,
              top = int(std::floor(picture.box.y * pixels)) - 1;
    const int right = int(std::ceil((picture.box.x + picture.box.width) * pixels)) + 1;
    const int bottom = int(std::ceil((picture.box.y + picture.box.height) * pixels)) + 1;
    const int width = right - left, height = bottom - top;
    Spot spot = Reserve(width, height);

    // A picture of 1024 by 1024 pixels makes 4 jobs of 256 rows, which can run on different cores.
    // The product is taken in 64 bits so that it cannot overflow.
    const int bands = std::max(1, int(std::int64_t(width) * height / kBandPixels));
    const int rows = (height + bands - 1) / bands;
    for (int row = 0; row < height; row += rows) {
        const int count = std::min(rows, height - row);
        SDL_Rect filled{};
        // Counted from the top of this band: the margin puts the picture at row 1 of the whole, so
        // in a band that starts at row 256 it begins at -255. Extend clamps that.
        if (picture.box.x == 0 && picture.box.y == 0)
            filled = {1, 1 - row, int(picture.box.width * pixels), int(picture.box.height * pixels)};
        const Rect area{float(left) / pixels, float(top + row) / pixels, float(width) / pixels,
                        float(count) / pixels};
        const SDL_Rect rect{int(spot.area.x), int(spot.area.y) + row, width, count};
        jobs.push_back({&picture, area, rect, spot.page, float(greyStep) / kGreySteps, filled});
    }
    // The jobs above needed the whole reserved room. From here on the spot is the picture alone,
    // without its margin, and may begin between two pixels.
    spot.area = {spot.area.x + picture.box.x * pixels - float(left),
                 spot.area.y + picture.box.y * pixels - float(top), picture.box.width * pixels,
                 picture.box.height * pixels};
    // Stored before the pixels exist, so a second request in the same frame finds it and queues
    // nothing.
    return spots[key] = spot;
}

// Takes over the surface and frees it. The frame of one empty pixel keeps neighbours out when the
// letter is drawn with linear filtering.
Atlas::Spot Atlas::Add(SDL_Surface* surface) {
    Spot spot = Reserve(surface->w + 2, surface->h + 2);
    SDL_Surface* framed =
        SDL_CreateRGBSurfaceWithFormat(0, surface->w + 2, surface->h + 2, 32, SDL_PIXELFORMAT_RGBA32);
    SDL_Rect inner{1, 1, surface->w, surface->h};
    // Without this the blit would blend the letter into the empty frame instead of copying its
    // alpha.
    SDL_SetSurfaceBlendMode(surface, SDL_BLENDMODE_NONE);
    SDL_BlitSurface(surface, nullptr, framed, &inner);
    const SDL_Rect rect{int(spot.area.x), int(spot.area.y), framed->w, framed->h};
    Copy(framed->pixels, framed->pitch, pages[size_t(spot.page)], rect);
    spot.area = {spot.area.x + 1, spot.area.y + 1, float(surface->w), float(surface->h)};
    SDL_FreeSurface(framed);
    SDL_FreeSurface(surface);
    return spot;
}

// Moves each channel towards the brightness of the pixel and leaves alpha alone: at grey 0.5,
// (200,100,50) has brightness 124.5 and becomes (162,112,87). Painter::Greyed uses the same
// weights for tints.
static void TakeColour(SDL_Surface& surface, float grey) {
    for (int y = 0; y < surface.h; ++y) {
        auto* pixel = static_cast<Uint8*>(surface.pixels) + y * surface.pitch;
        for (int x = 0; x < surface.w; ++x, pixel += 4) {
            const float light = 0.3f * float(pixel[0]) + 0.59f * float(pixel[1]) + 0.11f * float(pixel[2]);
            for (int i = 0; i < 3; ++i) pixel[i] = Uint8(float(pixel[i]) + (light - float(pixel[i])) * grey);
        }
    }
}

// Pictures that begin at (0,0) fill their viewBox to the edge. There they go on with the same colours, so
// that nothing shines through at the rim of the screen.
static void Extend(SDL_Surface& surface, const SDL_Rect& filled) {
    const int right = filled.x + filled.w - 1;
    // In a band from the middle of a picture the filled part starts above or ends below the
    // surface; clamped, no rows are added on that side.
    const int top = std::clamp(filled.y, 0, surface.h - 1);
    const int bottom = std::clamp(filled.y + filled.h - 1, 0, surface.h - 1);
    const auto row = [&](int y) {
        return reinterpret_cast<Uint32*>(static_cast<Uint8*>(surface.pixels) + y * surface.pitch);
    };
    // Sideways first: the rows copied up and down afterwards are then complete, so the corners are
    // filled as well.
    for (int y = top; y <= bottom; ++y) {
        std::fill(row(y), row(y) + filled.x, row(y)[filled.x]);
        std::fill(row(y) + right + 1, row(y) + surface.w, row(y)[right]);
    }
    for (int y = 0; y < top; ++y) std::copy_n(row(top), surface.w, row(y));
    for (int y = bottom + 1; y < surface.h; ++y) std::copy_n(row(bottom), surface.w, row(y));
}

void Atlas::Finish() {
    if (jobs.empty()) return;
    // Each call touches only its own job, so no lock is needed. The copying stays outside, because
    // SDL's renderer is not to be used from several threads.
    OnAllCores(jobs.size(), [&](size_t i) {
        Job& job = jobs[i];
        job.surface = job.picture->Rasterise(job.area, job.rect.w, job.rect.h);
        if (job.surface && job.filled.w > 0) Extend(*job.surface, job.filled);
        if (job.surface && job.grey > 0) TakeColour(*job.surface, job.grey);
    });
    for (Job& job : jobs) {
        // An empty surface takes its place, so that the spot shows nothing rather than what was on
        // the page before.
        if (!job.surface) {
            Log::Error("picture \"" + job.picture->path + "\" cannot be drawn: " + SDL_GetError());
            job.surface =
                SDL_CreateRGBSurfaceWithFormat(0, job.rect.w, job.rect.h, 32, SDL_PIXELFORMAT_RGBA32);
        }
        Copy(job.surface->pixels, job.surface->pitch, pages[size_t(job.page)], job.rect);
        SDL_FreeSurface(job.surface);
    }
    jobs.clear();
}

size_t Atlas::PixelCount() const {
    size_t count = 0;
    for (const Page& page : pages) count += size_t(page.size.x) * size_t(page.size.y);
    return count;
}

}  // namespace runtime
