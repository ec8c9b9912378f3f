// Rasterised pictures and letters, side by side on a few large textures. A picture is rasterised when it is
// first drawn, at about the size shown; all that a frame misses is made on all cores before it is sent out.
#pragma once

#include <SDL_render.h>

#include <cstdint>
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "runtime/base/Math.h"

namespace runtime {

class Picture;

class Atlas {
public:
    // Where something lies, in pixels of its page, y down.
    struct Spot {
        int page = 0;
        Rect area;
    };

    // Its corner lies at `offset` from the point on the baseline where it begins, y down.
    struct Letter {
        Spot spot;
        Vector2 offset;
        float capital = 0;  // pixels that an H of this size is high
    };

    // `unitPixels` is how many pixels an SVG unit takes at scale 1. Without a graphics card the pages lie in memory.
    Atlas(SDL_Renderer* card, float unitPixels);
    ~Atlas();
    void Clear();  // for another scene

    // The whole picture, to be drawn with `scale` pixels for each SVG unit. `grey` takes its colours away.
    const Spot& Find(const Picture& picture, float scale, float grey);
    // Room for `surface`, which is copied and freed. For letters.
    Spot Add(SDL_Surface* surface);
    void Finish();  // rasterises what was asked for since the last time

    SDL_Texture* Texture(int page) const { return pages[size_t(page)].texture; }
    const SDL_Surface& Surface(int page) const { return *pages[size_t(page)].surface; }  // without a card
    Vector2 PageSize(int page) const { return pages[size_t(page)].size; }
    bool IsShared(int page) const { return pages[size_t(page)].shared; }
    // A white pixel, which every shared page has in its corner.
    static constexpr Vector2 kWhite{2, 2};
    size_t PixelCount() const;

    const float unitPixels;
    std::unordered_map<std::uint64_t, Letter> letters;  // Font keeps them here

private:
    static constexpr int kCornerSide = 4;
    // The lower edge of what stands on a page, from left to right.
    struct Edge {
        int x, y;
    };
    struct Page {
        SDL_Texture* texture = nullptr;
        SDL_Surface* surface = nullptr;
        Vector2 size;
        bool shared = false;
        std::vector<Edge> edges;
    };
    struct Job {
        const Picture* picture;
        Rect area;      // of the picture, in SVG units
        SDL_Rect rect;  // of the page
        int page;
        float grey;
        SDL_Rect filled;  // where a background ends, in pixels of the surface; elsewhere empty
        SDL_Surface* surface = nullptr;
    };

    static void Empty(Page& page);  // but for its white corner
    static void Free(const Page& page);
    Spot Reserve(int width, int height);
    static std::optional<SDL_Point> Place(Page& page, int width, int height);
    int AddPage(int width, int height, bool shared);
    static void Copy(const void* pixels, int pitch, const Page& page, const SDL_Rect& to);

    SDL_Renderer* card;
    int largest = 0;  // side of a texture
    std::vector<Page> pages;
    std::unordered_map<std::uint64_t, Spot> spots;
    std::vector<Job> jobs;
};

}  // namespace runtime
