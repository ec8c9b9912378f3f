#include "runtime/render/Screen.h"

#include <SDL.h>
#include <SDL_image.h>
#include <SDL_opengl.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>

#include "runtime/render/Atlas.h"
#include "runtime/render/Camera.h"
#include "runtime/render/Painter.h"
#include "runtime/render/Picture.h"
#include "runtime/render/SoftwareCard.h"
#include "runtime/resources/Resources.h"
#include "runtime/scene/Scenes.h"

namespace runtime {

namespace {

constexpr float kNarrowest = 16 / 9.f, kWidest = 20 / 9.f;
constexpr int kDesignHeight = 720;

struct Display {
    SDL_Window* window = nullptr;
    SDL_Renderer* renderer = nullptr;
    std::unique_ptr<SoftwareCard> softwareCard;  // where there is no other
    SDL_Rect area{0, 0, 1280, 720};              // of the window's pixels, where the game is seen
    std::unique_ptr<Atlas> atlas;
    Painter painter;
    int scene = 0;     // whose pictures are on the atlas, by its number
    int sameSize = 0;  // frames since the window had another size
    int drawCalls = 0;
    Screen::Kind kind;

    ~Display() {
        atlas.reset();
        softwareCard.reset();
        if (renderer) SDL_DestroyRenderer(renderer);
        if (window) SDL_DestroyWindow(window);
    }
};

std::unique_ptr<Display> display;

[[noreturn]] void Fail(const std::string& what) {
    const std::string reason = SDL_GetError();
    display.reset();
    throw std::runtime_error(what + ": " + reason);
}

// Smaller than asked for where the display has no room for it and the frame that the system puts around it.
void FitToDisplay(int& width, int& height) {
    constexpr int kFrame = 40;
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(0, &room) != 0) return;
    const float share =
        std::min({1.f, float(room.w - kFrame) / float(width), float(room.h - kFrame) / float(height)});
    width = int(float(width) * share), height = int(float(height) * share);
}

void DressWindow(SDL_Window& window) {
    SDL_SetWindowMinimumSize(&window, 640, 360);
    const Picture icon("menu/icon", Resources::Text("Art/menu/icon.svg"));
    SDL_Surface* surface = icon.Rasterise(icon.box, 128, 128);
    SDL_SetWindowIcon(&window, surface);
    SDL_FreeSurface(surface);
}

// Most virtual machines and remote desktops have somebody who imitates a graphics card on the processor.
bool IsImitated() {
    if (!SDL_GL_GetCurrentContext()) return false;
    using Ask = const GLubyte*(APIENTRY*)(GLenum);
    const auto ask = reinterpret_cast<Ask>(SDL_GL_GetProcAddress("glGetString"));
    const GLubyte* answer = ask ? ask(GL_RENDERER) : nullptr;
    const std::string_view name = answer ? reinterpret_cast<const char*>(answer) : "";
    return name.find("llvmpipe") != name.npos || name.find("softpipe") != name.npos;
}

SDL_Renderer* OpenCard(SDL_Window* window, Screen::Kind kind) {
    if (kind == Screen::Kind::Unseen) return SDL_CreateRenderer(window, -1, 0);
    SDL_Renderer* card = SDL_CreateRenderer(window, -1, SDL_RENDERER_PRESENTVSYNC);
    if (!card || !IsImitated()) return card;
    // SoftwareCard takes a third of the time, as long as the imitation doesn't take its picture to the window. Wayland
    // knows no other way to it: there the imitation goes on. SDL_RENDER_DRIVER=opengl keeps it, to compare the two.
    SDL_DestroyRenderer(card);
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    card = SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE | SDL_RENDERER_PRESENTVSYNC);
    return card ? card : SDL_CreateRenderer(window, -1, SDL_RENDERER_PRESENTVSYNC);
}

float UnitPixels(int height) { return 0.5f * float(height) / kDesignHeight; }

// The old pictures go first, so that there is never room for both. Drivers hold what was drawn last until they draw
// something else.
void BeginAtlas(Display& d) {
    const float unitPixels = UnitPixels(d.area.h);
    if (d.atlas) {
        if (d.atlas->unitPixels == unitPixels)
            d.atlas->Clear();
        else
            d.atlas.reset();
        SDL_RenderDrawPoint(d.renderer, 0, 0);
        SDL_RenderFlush(d.renderer);
    }
    if (!d.atlas) d.atlas = std::make_unique<Atlas>(d.softwareCard ? nullptr : d.renderer, unitPixels);
}

}  // namespace

void Screen::Open(Kind kind, int width, int height) {
    Close();
    if (kind == Kind::Unseen) {
        // The offscreen driver draws like a window does, the dummy one runs everywhere.
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen,dummy");
        SDL_SetHint(SDL_HINT_RENDER_VSYNC, "0");
    }
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("there is no screen");
    // Without a display the system falls back to drawing unseen, which is of use only to who asked for it.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if (kind == Kind::Window && driver == "offscreen" && !SDL_getenv("SDL_VIDEODRIVER")) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw std::runtime_error("there is no display to open a window on");
    }
    display = std::make_unique<Display>();
    display->kind = kind;
    if (kind == Kind::Window) FitToDisplay(width, height);
    const Uint32 flags = SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    display->window =
        SDL_CreateWindow("Varnholt", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
    if (!display->window) Fail("cannot open a window");
    display->renderer = OpenCard(display->window, kind);
    if (!display->renderer) Fail("cannot draw into the window");
    SDL_RendererInfo info;
    SDL_GetRendererInfo(display->renderer, &info);
    if (info.flags & SDL_RENDERER_SOFTWARE)
        display->softwareCard = std::make_unique<SoftwareCard>(*display->renderer);
    if (kind == Kind::Window) DressWindow(*display->window);
    FitToWindow();
}

void Screen::Close() {
    if (!display) return;
    display.reset();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Screen::IsOpen() { return display != nullptr; }

void Screen::Resize(int width, int height) {
    if (!display) return;
    if (display->kind == Kind::Unseen) return Open(Kind::Unseen, width, height);  // it cannot grow
    SDL_SetWindowSize(display->window, width, height);
    FitToWindow();
}

int Screen::Width() { return display ? display->area.w : 1280; }
int Screen::Height() { return display ? display->area.h : kDesignHeight; }
int Screen::DrawCalls() { return display ? display->drawCalls : 0; }
size_t Screen::PixelsOfPictures() { return display && display->atlas ? display->atlas->PixelCount() : 0; }

void Screen::FitToWindow() {
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(display->renderer, &width, &height);
    width = std::max(width, 16), height = std::max(height, 9);
    SDL_Rect area{0, 0, std::min(width, int(float(height) * kWidest)),
                  std::min(height, int(float(width) / kNarrowest))};
    area.x = (width - area.w) / 2, area.y = (height - area.h) / 2;
    if (area.w != display->area.w || area.h != display->area.h) display->sameSize = 0;
    display->area = area;
}

Vector2 Screen::FromWindow(Vector2 point) {
    if (!display) return point;
    int width = 1, height = 1, pixelWidth = 1, pixelHeight = 1;
    SDL_GetWindowSize(display->window, &width, &height);
    SDL_GetRendererOutputSize(display->renderer, &pixelWidth, &pixelHeight);
    return {point.x * float(pixelWidth) / float(width) - float(display->area.x),
            point.y * float(pixelHeight) / float(height) - float(display->area.y)};
}

void Screen::Draw() {
    FitToWindow();
    Display& d = *display;
    // Pictures are made anew for another size, but not while somebody is still dragging the window's edge: until he lets
    // go, all is drawn for the old height and stretched.
    constexpr int kSettled = 10;
    const bool otherSize = d.atlas && d.atlas->unitPixels != UnitPixels(d.area.h) && ++d.sameSize > kSettled;
    if (!d.atlas || otherSize || d.scene != Scenes::Count()) BeginAtlas(d);
    d.scene = Scenes::Count();

    const float stretch = UnitPixels(d.area.h) / d.atlas->unitPixels;
    d.painter.Begin(*d.atlas, Camera::View(), int(std::lround(float(d.area.w) / stretch)),
                    int(std::lround(float(d.area.h) / stretch)));
    DrawRenderers(d.painter);
    SDL_RenderSetViewport(d.renderer, nullptr);
    SDL_SetRenderDrawColor(d.renderer, 0, 0, 0, 255);
    SDL_RenderClear(d.renderer);
    SDL_RenderSetViewport(d.renderer, &d.area);
    SDL_RenderSetScale(d.renderer, stretch, stretch);
    d.drawCalls = d.painter.End(*d.renderer, d.softwareCard.get());
    SDL_RenderSetScale(d.renderer, 1, 1);
    if (d.softwareCard) d.softwareCard->Draw(d.area.w, d.area.h, stretch);
}

void Screen::DrawFrame() {
    constexpr Uint32 kAway = SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN;
    if (!display || SDL_GetWindowFlags(display->window) & kAway) return;
    Draw();
    SDL_RenderPresent(display->renderer);
    if (display->kind == Kind::Window) return;
    // Nobody waits for what is drawn unseen, and it would pile up.
    const SDL_Rect pixel{0, 0, 1, 1};
    Uint32 colour = 0;
    SDL_RenderReadPixels(display->renderer, &pixel, SDL_PIXELFORMAT_RGBA32, &colour, sizeof colour);
}

void Screen::SavePicture(const std::string& file) {
    if (!display) throw std::runtime_error("there is no screen to take a picture of");
    Draw();
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, Width(), Height(), 24, SDL_PIXELFORMAT_RGB24);
    const bool saved = surface &&
                       SDL_RenderReadPixels(display->renderer, &display->area, surface->format->format,
                                            surface->pixels, surface->pitch) == 0 &&
                       IMG_SavePNG(surface, file.c_str()) == 0;
    SDL_FreeSurface(surface);
    if (!saved) throw std::runtime_error("cannot save \"" + file + "\": " + SDL_GetError());
}

}  // namespace runtime
