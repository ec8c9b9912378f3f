/*
 * Queues input as SDL would deliver it, steps a frame and compares what the runtime made of it as
 * text. Seen steps the frame and describes its fingers; Pointer only reads flags, so it has to
 * follow Seen to speak of the same frame. HeardInAFrame does likewise for the hooks of Button
 * components, which write into one shared string. Input keeps its state between tests, so the
 * fixture lets fingers run out and tests take back the screen or interface they set.
 */
#include "runtime/input/Input.h"

#include <gtest/gtest.h>
#include <SDL.h>

#include "Hand.h"
#include "runtime/App.h"
#include "runtime/device/Device.h"
#include "runtime/physics/Collider.h"
#include "runtime/render/Screen.h"

using namespace runtime;

namespace {

// What the frame's fingers look like: "0 Began 10,20 +0,0".
std::string Seen() {
    App::Frame(1 / 60.f);
    // Indexed by the value of the phase, so the names must stay in the order of that enumeration.
    static constexpr const char* phases[] = {"Began", "Moved", "Stationary", "Ended", "Cancelled"};
    std::string all;
    for (const Finger& f : Input::Fingers()) {
        char line[80];
        // Adding 0 turns a negative zero into a positive one, which %+g would otherwise print as
        // "-0".
        std::snprintf(line, sizeof line, "%d %s %g,%g %+g,%+g; ", f.id, phases[int(f.phase)],
                      double(f.position.x), double(f.position.y), double(f.delta.x) + 0,
                      double(f.delta.y) + 0);
        all += line;
    }
    return all;
}
std::string Pointer() {
    return std::string(Input::PointerWentDown() ? "down " : "") + (Input::IsPointerHeld() ? "held " : "") +
           (Input::PointerWentUp() ? "up " : "");
}

// SDL copies the event into its queue, where the next frame finds it. The second argument matters
// for SDL_WINDOWEVENT only.
void Send(Uint32 type, int windowEvent = 0) {
    SDL_Event event{};
    event.type = type;
    event.window.event = Uint8(windowEvent);
    SDL_PushEvent(&event);
}

struct InputTest : testing::Test {
    ~InputTest() override {
        // Enough frames for a lift or a wheel pinch still under way to finish, since the fingers
        // would otherwise show up in the next test.
        for (int i = 0; i < 20; ++i) App::Frame(1 / 60.f);
        EXPECT_TRUE(Input::Fingers().empty()) << "the next test would find them";
    }
};

}  // namespace

TEST_F(InputTest, TheMouseIsTheFirstFinger) {
    hand::Press(100, 200);
    EXPECT_EQ(Seen(), "0 Began 100,200 +0,+0; ");
    EXPECT_EQ(Pointer(), "down held ");
    hand::Move(110, 200);
    // Two moves within a frame become one: from 100,200 to 130,190 makes a delta of +30,-10.
    hand::Move(130, 190);
    EXPECT_EQ(Seen(), "0 Moved 130,190 +30,-10; ");
    EXPECT_EQ(Pointer(), "held ");
    hand::Press(300, 300, 7);
    // Fingers get small ids of their own, whatever id the device uses: 7 becomes 1 beside the
    // mouse here, and 0 further down, when no other finger is left.
    EXPECT_EQ(Seen(), "0 Stationary 130,190 +0,+0; 1 Began 300,300 +0,+0; ");
    hand::Release(0);
    EXPECT_EQ(Seen(), "0 Ended 130,190 +0,+0; 1 Stationary 300,300 +0,+0; ")
        << "it still counts in this frame";
    EXPECT_EQ(Pointer(), "up ");
    EXPECT_EQ(Seen(), "1 Stationary 300,300 +0,+0; ");
    EXPECT_EQ(Pointer(), "") << "the second finger does not become the pointer";
    hand::Release(7);
    EXPECT_EQ(Seen(), "1 Ended 300,300 +0,+0; ");
    hand::Press(50, 60, 7);
    EXPECT_EQ(Seen(), "0 Began 50,60 +0,+0; ") << "so is one that touches a screen";
    EXPECT_EQ(Input::PointerPosition(), (Vector2{50, 60}));
    hand::Release(7);
    EXPECT_EQ(Seen(), "0 Ended 50,60 +0,+0; ");
}

TEST_F(InputTest, QuickTapsAreNeitherLostNorMixed) {
    // A press and release within one frame show up as a single Ended finger, without a Began,
    // while the pointer reports both down and up. The second tap waits for the next frame, so the
    // two never share one.
    hand::Tap(10, 10);
    hand::Tap(20, 20);
    EXPECT_EQ(Seen(), "0 Ended 10,10 +0,+0; ");
    EXPECT_EQ(Pointer(), "down up ");
    EXPECT_EQ(Seen(), "0 Ended 20,20 +0,+0; ");
    EXPECT_EQ(Pointer(), "down up ");
    EXPECT_EQ(Seen(), "");
}

TEST_F(InputTest, NobodyTapsBesideThePicture) {
    Screen::Open(Screen::Kind::Unseen, 1280, 800);  // 40 pixels above and below it stay black
    // The picture is 800 - 2 * 40 = 720 high, so -10 and 730 fall into the black bars while 710 is
    // still on it.
    hand::Tap(600, -10);
    EXPECT_EQ(Seen() + Pointer(), "");
    hand::Tap(600, 730);
    EXPECT_EQ(Seen() + Pointer(), "");
    hand::Tap(600, 710);
    EXPECT_EQ(Seen(), "0 Ended 600,710 +0,+0; ");
    Screen::Close();
}

TEST_F(InputTest, WheelAndRightDragPinchWithoutPressing) {
    hand::Move(600, 300);
    hand::Wheel(1);
    // Sums how much the horizontal gap between the two fingers grows per frame. One notch of the
    // wheel opens it by 40 in all, spread over several frames, and the pointer stays silent
    // meanwhile.
    float parted = 0;
    for (int i = 0; i < 20; ++i) {
        Seen();
        if (Input::Fingers().empty()) break;
        // An assertion that ends the test, because the next line reads the second finger.
        ASSERT_EQ(Input::Fingers().size(), 2u);
        parted += Input::Fingers()[1].delta.x - Input::Fingers()[0].delta.x;
        EXPECT_EQ(Pointer(), "");
    }
    EXPECT_NEAR(parted, 40, 0.01f);

    SDL_Event right{};
    right.type = SDL_MOUSEBUTTONDOWN;
    right.button.button = SDL_BUTTON_RIGHT;
    right.button.x = 700;  // a touchpad may say so without a move
    right.button.y = 300;
    SDL_PushEvent(&right);
    hand::Move(690, 300);
    // The first finger mirrors the second through the middle of the picture, 640,360: 1280 - 690 =
    // 590 and 720 - 300 = 420. Going from 700 to 690 therefore moves them by -10 and +10, which
    // shows that the press position was taken from the button event.
    EXPECT_EQ(Seen(), "0 Moved 590,420 +10,+0; 1 Moved 690,300 -10,+0; ");
    EXPECT_EQ(Pointer(), "");
    right.type = SDL_MOUSEBUTTONUP;
    SDL_PushEvent(&right);
    EXPECT_EQ(Seen(), "");
}

TEST_F(InputTest, BackCountsWhenItIsReleasedAndTextArrivesInOrder) {
    hand::Type("Möw");
    hand::Key(SDLK_BACKSPACE);
    hand::Key(SDLK_RETURN);
    hand::Key(SDLK_q);
    App::Frame(0.01f);
    // Backspace and return arrive within the text as \b and \n, in the order they were pressed.
    // The bare Q key adds no text and is seen by KeyWentDown alone.
    EXPECT_EQ(Input::Text(), "Möw\b\n");
    EXPECT_TRUE(Input::KeyWentDown('Q'));
    EXPECT_FALSE(Input::BackWentUp());
    hand::Back();
    App::Frame(0.01f);
    EXPECT_TRUE(Input::BackWentUp());
    App::Frame(0.01f);
    EXPECT_FALSE(Input::BackWentUp());
    EXPECT_EQ(Input::Text() + (Input::KeyWentDown('Q') ? "Q" : ""), "");
}

TEST_F(InputTest, WhatWasCopiedCanBePasted) {
    Screen::Open(Screen::Kind::Unseen);
    Device::SetClipboard("SÜPPCHEN");
    SDL_Event paste{};
    paste.type = SDL_KEYDOWN;
    paste.key.keysym.sym = SDLK_v;
    // A pushed event leaves SDL's own keyboard state alone, so Ctrl has to travel in the event.
    paste.key.keysym.mod = KMOD_LCTRL;
    SDL_PushEvent(&paste);
    App::Frame(0.01f);
    EXPECT_EQ(Input::Text(), "SÜPPCHEN");
    Screen::Close();
}

namespace {

std::string heard;

class Button : public Component {
    void OnPointerDown() override { heard += object().name + " down "; }
    void OnPointerUp() override { heard += object().name + " up "; }
    void OnPointerClick() override { heard += object().name + " click "; }
    void OnAppPause(bool paused) override { heard += paused ? "pause " : "resume "; }
    void OnAppFocus(bool focused) override { heard += focused ? "focus " : "blur "; }
};

SceneObject& NewButton(std::string name, Vector3 at) {
    SceneObject& object = SceneObject::Create(name);
    object.SetPosition(at);
    object.AddComponent<BoxCollider>();
    object.AddComponent<Button>();
    return object;
}

std::string HeardInAFrame() {
    // Drops what was noted earlier, so the result covers this frame only.
    heard.clear();
    App::Frame(0.01f);
    return heard;
}

}  // namespace

TEST_F(InputTest, CollidersFeelTheFingerUnlessTheInterfaceHasIt) {
    SceneObject& low = NewButton("low", {2, 1});
    SceneObject& high = NewButton("high", {2.8f, 1, -1});
    hand::Tap(Vector2{2, 1});
    EXPECT_EQ(HeardInAFrame(), "low down low up low click ");
    // The point 2.4 lies within both boxes; high wins with its z of -1.
    hand::Press(Vector2{2.4f, 1});
    EXPECT_EQ(HeardInAFrame(), "high down ") << "the topmost alone";
    hand::Move(Vector2{2, 1});
    hand::Release();
    EXPECT_EQ(HeardInAFrame(), "high up ") << "lifted elsewhere";

    // World x = 2 falls left of pixel 880 and x = 2.8 does not, so the interface takes the first
    // tap from low and leaves the second to high.
    Input::SetInterface([](const Finger& finger) { return finger.position.x < 880; });
    hand::Tap(Vector2{2, 1});
    EXPECT_EQ(HeardInAFrame(), "");
    EXPECT_TRUE(Input::IsOverInterface(0));
    hand::Tap(Vector2{2.8f, 1});
    EXPECT_EQ(HeardInAFrame(), "high down high up high click ");
    EXPECT_FALSE(Input::IsOverInterface(0));
    Input::SetInterface(nullptr);

    hand::Press(Vector2{2, 1});
    EXPECT_EQ(HeardInAFrame(), "low down ");
    // The pressed object goes before the release, which then must find nobody to call.
    low.Destroy();
    hand::Release();
    EXPECT_EQ(HeardInAFrame(), "") << "gone while it was pressed";
    high.Destroy();
}

TEST_F(InputTest, TheSystemsNoticesReachTheComponents) {
    SceneObject& button = NewButton("button", {0, 0});
    hand::Press(Vector2{0, 0});
    EXPECT_EQ(HeardInAFrame(), "button down ");
    Send(SDL_WINDOWEVENT, SDL_WINDOWEVENT_FOCUS_LOST);
    Send(SDL_APP_WILLENTERBACKGROUND);
    // Going to the background and being minimized both count as a pause, yet only one is heard.
    Send(SDL_WINDOWEVENT, SDL_WINDOWEVENT_MINIMIZED);
    EXPECT_EQ(HeardInAFrame(), "blur pause button up ") << "the finger is taken away, which is no click";
    Send(SDL_APP_DIDENTERFOREGROUND);
    Send(SDL_WINDOWEVENT, SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_EQ(HeardInAFrame(), "resume focus ");
    button.Destroy();
}
