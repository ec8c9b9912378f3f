/*
 * Opens windows on the test display, changes their size as a player would and checks how the
 * screen and its pictures follow. SDL_SetWindowSize changes the window without telling Screen, so
 * a DrawFrame comes before the new size is read. The tests share one static Screen: those that
 * open it in this process close it again, after destroying the objects they made.
 */
#include "runtime/render/Screen.h"

#include <gtest/gtest.h>
#include <SDL_render.h>

#include <set>
#include <vector>

#include "runtime/render/SpriteRenderer.h"

using namespace runtime;

// Tries ids upwards from 1, as SDL hands them out in rising order and earlier tests may have used
// some. A window has to be open, since finding one is what ends the loop.
static SDL_Window* TheWindow() {
    SDL_Window* window = nullptr;
    for (Uint32 id = 1; !window; ++id) window = SDL_GetWindowFromID(id);
    return window;
}

TEST(Screen, AWindowLeavesRoomForItsFrameOnASmallDisplay) {
    Screen::Open();  // tests have a display of 1024 by 768
    EXPECT_LT(Screen::Width(), 1024);
    EXPECT_GT(Screen::Width(), 960);
    Screen::Close();
}

TEST(Screen, FollowsItsWindow) {
    Screen::Open(Screen::Kind::Window, 800, 450);
    SDL_SetWindowSize(TheWindow(), 640, 480);  // the player pulls at its corner
    Screen::DrawFrame();
    // The picture keeps 16 to 9: a width of 640 gives 640 * 9 / 16 = 360 lines, and the other 120
    // of the window stay outside it.
    EXPECT_EQ(Screen::Width(), 640);
    EXPECT_EQ(Screen::Height(), 360);
    Screen::Resize(704, 396);
    EXPECT_EQ(Screen::Width(), 704);
    Screen::Close();
}

TEST(Screen, NoPictureIsMadeAnewWhileSomebodyPullsAtTheWindow) {
    Screen::Open(Screen::Kind::Window, 640, 360);
    SceneObject& wall = SceneObject::Create("Wall");
    wall.AddComponent<SpriteRenderer>().sprite =
        Sprite::FromSvg("test/wall", R"(<svg viewBox="-2400 -10 4800 20"><rect x="-2400" y="-10" width="4800"
                                     height="20" fill="#f00"/></svg>)");
    Screen::DrawFrame();
    const size_t pixels = Screen::PixelsOfPictures();
    // Steps of 64 keep width * 9 / 16 whole, 396 for 704, and the size changes before each frame.
    for (int width = 704; width <= 960; width += 64) {
        SDL_SetWindowSize(TheWindow(), width, width * 9 / 16);
        Screen::DrawFrame();
        EXPECT_EQ(Screen::PixelsOfPictures(), pixels) << width;
    }
    // Once the size has been at rest for some frames, the pictures are made for 960 and hold more
    // pixels.
    for (int i = 0; i < 20; ++i) Screen::DrawFrame();
    EXPECT_GT(Screen::PixelsOfPictures(), pixels) << "it stays blurred";
    wall.Destroy();
    Screen::Close();
}

TEST(Screen, APictureThatIsPulledLargerStaysSmooth) {
    Screen::Open(Screen::Kind::Window, 640, 360);
    SceneObject& wall = SceneObject::Create("Wall");
    wall.AddComponent<SpriteRenderer>().sprite = Sprite::FromSvg(
        "test/half",
        R"(<svg viewBox="0 -40 800 80"><rect y="-40" width="800" height="80" fill="#f00"/></svg>)");
    // How many steps lie between black and red.
    const auto steps = [] {
        // The frame comes first, as it takes over a changed window size and the row is measured by
        // Screen::Width.
        Screen::DrawFrame();
        SDL_Renderer* renderer = SDL_GetRenderer(TheWindow());
        std::vector<Uint8> row(size_t(Screen::Width()) * 3);
        const SDL_Rect middle{0, Screen::Height() / 2, Screen::Width(), 1};
        SDL_RenderReadPixels(renderer, &middle, SDL_PIXELFORMAT_RGB24, row.data(), int(row.size()));
        std::set<Uint8> reds;
        // Red is the first of a pixel's three bytes; black and red alone make a set of 2.
        for (size_t i = 0; i < row.size(); i += 3) reds.insert(row[i]);
        return reds.size();
    };
    EXPECT_EQ(steps(), 2u) << "a sharp edge";
    SDL_SetWindowSize(TheWindow(), 960, 540);
    // The edge now lies at pixel 480, again a whole number, so a new picture would still give 2.
    // More values show the old one stretched and blended.
    EXPECT_GT(steps(), 2u);
    wall.Destroy();
    Screen::Close();
}

// In a program of its own: the imitation leaves memory behind.
TEST(ScreenDeathTest, TheGameDrawsByItselfWhereAGraphicsCardIsOnlyImitated) {
    // This style starts the test program again for the child, so SDL there has no state from
    // earlier tests.
    testing::FLAGS_gtest_death_test_style = "threadsafe";
    // The variables are set in the child before SDL starts, and this process keeps its own. The
    // renderer's name goes to stderr, where "software" is looked for; _Exit skips the clean-up at
    // exit, so a leak check there cannot change the code 0.
    EXPECT_EXIT(
        {
            setenv("SDL_VIDEODRIVER", "offscreen", 1);
            setenv("LIBGL_ALWAYS_SOFTWARE", "1", 1);  // even if there is a real one
            setenv("__EGL_VENDOR_LIBRARY_FILENAMES", "/usr/share/glvnd/egl_vendor.d/50_mesa.json", 1);
            Screen::Open(Screen::Kind::Window, 640, 360);
            SDL_RendererInfo info;
            SDL_GetRendererInfo(SDL_GetRenderer(TheWindow()), &info);
            std::fputs(info.name, stderr);
            std::_Exit(0);
        },
        testing::ExitedWithCode(0), "software");
}
