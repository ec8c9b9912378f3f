// An unseen screen of 320 x 180 pixels, 25 of which are one world unit, and what was drawn on it.
#pragma once

#include <SDL_image.h>

#include <filesystem>
#include <functional>

#include "runtime/App.h"
#include "runtime/render/Renderer.h"
#include "runtime/render/Screen.h"

namespace runtime {

class Sketch {
public:
    explicit Sketch(int width = 320, int height = 180) {
        const std::vector<SceneObject*> left = SceneObject::Roots();  // by other tests
        for (SceneObject* object : left) object->Destroy();
        Screen::Open(Screen::Kind::Unseen, width, height);
        root = &SceneObject::Create("Sketch");
    }
    ~Sketch() {
        root->Destroy();
        Screen::Close();
        App::Frame(0);  // frees what was destroyed
        if (pixels) SDL_FreeSurface(pixels);
    }

    // A picture in one colour; `box` in SVG units around its pivot.
    static Sprite Plain(const std::string& name, const Rect& box, const std::string& color) {
        const auto text = [](float value) { return std::to_string(value); };
        const std::string size =
            text(box.x) + " " + text(box.y) + " " + text(box.width) + " " + text(box.height);
        return Sprite::FromSvg(name, "<svg viewBox=\"" + size + "\"><rect x=\"" + text(box.x) + "\" y=\"" +
                                         text(box.y) + "\" width=\"" + text(box.width) + "\" height=\"" +
                                         text(box.height) + "\" fill=\"" + color + "\"/></svg>");
    }

    void Look() {
        if (pixels) SDL_FreeSurface(pixels);
        const std::string file =
            std::filesystem::temp_directory_path() / ("sketch" + std::to_string(getpid()) + ".png");
        Screen::SavePicture(file);
        SDL_Surface* loaded = IMG_Load(file.c_str());
        pixels = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGB24, 0);
        SDL_FreeSurface(loaded);
        std::filesystem::remove(file);
    }
    void Draw(std::function<void(Painter&)> draw) {
        class Pen : public Renderer {
        public:
            std::function<void(Painter&)> draw;
            void Draw(Painter& painter) override { draw(painter); }
        };
        Pen& pen = root->AddComponent<Pen>();
        pen.draw = std::move(draw);
        Look();
        pen.Destroy();
    }

    // "r", "g", "b", "w" or "k" for a pure colour, else its three numbers.
    std::string At(int x, int y) const {
        const auto* pixel = static_cast<const Uint8*>(pixels->pixels) + y * pixels->pitch + x * 3;
        const int r = pixel[0], g = pixel[1], b = pixel[2];
        const auto is = [&](int red, int green, int blue) {
            return std::abs(r - red) < 12 && std::abs(g - green) < 12 && std::abs(b - blue) < 12;
        };
        if (is(255, 0, 0)) return "r";
        if (is(0, 255, 0)) return "g";
        if (is(0, 0, 255)) return "b";
        if (is(255, 255, 255)) return "w";
        if (is(0, 0, 0)) return "k";
        return std::to_string(r) + " " + std::to_string(g) + " " + std::to_string(b);
    }
    // A row of pixels as one text, such as "kkrrrrkk".
    std::string Row(int y, int from, int to, int step = 1) const {
        std::string row;
        for (int x = from; x < to; x += step) row += At(x, y);
        return row;
    }
    std::string Column(int x, int from, int to, int step = 1) const {
        std::string column;
        for (int y = from; y < to; y += step) column += At(x, y);
        return column;
    }

    SceneObject* root;

private:
    SDL_Surface* pixels = nullptr;
};

}  // namespace runtime
