/*
 * Keeps an SVG text and rasterises any part of it. The constructor finds the numbers of the
 * viewBox and remembers where they begin and end; Rasterise swaps them for another area in a copy
 * of the text, so the picture itself never changes.
 */
#include "runtime/render/Picture.h"

#include <SDL_image.h>

#include <atomic>
#include <charconv>
#include <cstdio>

#include "runtime/base/Data.h"

namespace runtime {

Picture::Picture(std::string path, std::string text) : path(std::move(path)), svg(std::move(text)) {
    static std::atomic<int> lastId = 0;  // the first scene is read beside the main thread
    id = ++lastId;
    constexpr std::string_view attribute = "viewBox=\"";
    numbers = svg.find(attribute);
    numbersEnd = numbers == svg.npos ? svg.npos : svg.find('"', numbers + attribute.size());
    // The parameter `path` has been moved from by now, hence the member.
    if (numbersEnd == svg.npos) throw DataError("the picture \"" + this->path + "\" has no viewBox");
    numbers += attribute.size();

    const char* at = svg.data() + numbers;
    const char* const end = svg.data() + numbersEnd;
    // from_chars does not skip spaces or commas by itself, so that is done before each number.
    for (float* value : {&box.x, &box.y, &box.width, &box.height}) {
        while (at < end && (*at == ' ' || *at == ',')) ++at;
        const auto read = std::from_chars(at, end, *value);
        if (read.ec != std::errc())
            throw DataError("the picture \"" + this->path + "\" has a viewBox without four numbers");
        at = read.ptr;
    }
    if (box.width <= 0 || box.height <= 0)
        throw DataError("the picture \"" + this->path + "\" has an empty viewBox");
}

// The view points into `svg` and must not outlive the picture. Without a closing tag it runs to
// the end of the text.
std::string_view Picture::Inside() const {
    const size_t start = svg.find('>', numbersEnd) + 1;
    return std::string_view(svg).substr(start, svg.rfind("</svg>") - start);
}

SDL_Surface* Picture::Rasterise(const Rect& area, int width, int height) const {
    char viewBox[200];  // has room for the largest numbers that a damaged picture may name
    const int length = std::snprintf(viewBox, sizeof viewBox, "%.5f %.5f %.5f %.5f", double(area.x),
                                     double(area.y), double(area.width), double(area.height));
    std::string text;
    text.reserve(svg.size() + sizeof viewBox);
    text.append(svg, 0, numbers).append(viewBox, size_t(length)).append(svg, numbersEnd);
    // The stream reads `text` in place without a copy, so `text` has to live until the stream is
    // closed. The loader leaves closing to its caller.
    SDL_RWops* file = SDL_RWFromConstMem(text.data(), int(text.size()));
    SDL_Surface* surface = IMG_LoadSizedSVG_RW(file, width, height);
    SDL_RWclose(file);
    return surface;
}

}  // namespace runtime
