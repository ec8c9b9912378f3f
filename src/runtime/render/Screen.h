// The window and the picture in it. Where no window is wanted, the same picture is drawn unseen.
#pragma once

#include <string>

#include "runtime/base/Math.h"

namespace runtime {

class Painter;

class Screen {
public:
    enum class Kind { Window, Unseen };
    static void Open(Kind kind = Kind::Window, int width = 1280, int height = 720);
    static void Close();
    static bool IsOpen();
    static void Resize(int width, int height);

    // Of the game's picture, in pixels. In a window narrower than 16:9 or wider than 20:9 bars fill the rest.
    static int Width();
    static int Height();
    // From a point that an event of the window reports to one of the picture.
    static Vector2 FromWindow(Vector2 point);

    static void DrawFrame();                           // App::Frame does it
    static void SavePicture(const std::string& file);  // a PNG of what is to be seen now
    static int DrawCalls();                            // of the last frame
    static size_t PixelsOfPictures();                  // that are kept ready to be drawn

private:
    static void Draw();
    static void DrawRenderers(Painter& painter);
    static void FitToWindow();
};

}  // namespace runtime
