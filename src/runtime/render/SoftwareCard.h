// Does a graphics card's work where there is none, on all cores. The library has its own way to do that, but reads
// beyond large pictures, leaves turned ones jagged and takes five times as long.
#pragma once

#include <SDL_render.h>

#include <span>
#include <vector>

namespace runtime {

class SoftwareCard {
public:
    explicit SoftwareCard(SDL_Renderer& renderer) : renderer(renderer) {}
    ~SoftwareCard();
    SoftwareCard(const SoftwareCard&) = delete;

    // Triangles of pictures on `page`, whose pixels are BGRA32. Those whose corners show the same point of it are plain,
    // and only they may have corners in different colours. All of it has to stay until Draw.
    void Add(const SDL_Surface& page, std::span<const SDL_Vertex> vertices, std::span<const int> indices,
             const SDL_Rect& clip);
    // What was added, `stretch` times as large, over black. Like a card's, edges stay smooth then.
    void Draw(int width, int height, float stretch);

private:
    struct Call {
        const SDL_Surface* page;
        std::span<const SDL_Vertex> vertices;
        std::span<const int> indices;
        SDL_Rect clip;
    };

    SDL_Renderer& renderer;
    SDL_Texture* texture = nullptr;  // takes the finished picture to the window
    std::vector<Uint32> pixels;
    std::vector<Call> calls;
};

}  // namespace runtime
