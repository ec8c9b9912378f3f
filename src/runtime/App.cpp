/*
 * Advances the game by one frame and hands the system's notices to components. Frame moves the
 * clocks first, since the later steps read them, then goes from input over scene changes, fixed
 * steps and game logic to layout and the picture. Pause, Focus and End work outside of that order,
 * and hooks run before stores are closed or the disk is waited for.
 */
#include "runtime/App.h"

#include <algorithm>

#include "runtime/audio/Audio.h"
#include "runtime/input/Input.h"
#include "runtime/physics/Physics.h"
#include "runtime/render/Screen.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Guard.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Schedule.h"
#include "runtime/storage/Files.h"
#include "runtime/storage/KeyValueStore.h"
#include "runtime/time/Tween.h"
#include "runtime/ui/Interface.h"

namespace runtime {

void App::Frame(float seconds) {
    // After a long stop the game goes on where it was, instead of leaping.
    Clock::unscaledDelta = std::min(seconds, 0.25f);
    // Game time grows by the capped step, real time by the full one: a stop of 3 seconds at scale
    // 1 adds 0.25 to time and 3 to realTime.
    Clock::delta = Clock::unscaledDelta * Clock::scale;
    Clock::time += double(Clock::delta);
    Clock::realTime += double(seconds);
    ++Clock::frameCount;

    Input::Read();
    if (Scenes::IsLoading()) {  // nobody sees a frame that takes longer
        KeyValueStore::TakeOverLog();
        Audio::ReplaceLostDevice();
    }
    Scenes::ChangeIfAsked();
    Schedule::BeginFrame();
    Input::Dispatch();
    FixedSteps();
    Schedule::Run(Schedule::Frame);
    Calls::Frame();
    Routine::Frame();
    Tween::Frame();
    Schedule::Run(Schedule::Late);
    KeyValueStore::EndFrame();  // whatever the picture shows is kept
    Interface::LayOut();
    Screen::DrawFrame();
    Routine::FrameEnd();
    Schedule::EndFrame();
    Scenes::FreeBuried();
    Audio::Frame();
}

void App::FixedSteps() {
    constexpr int kMostInAFrame = 25;
    // Catches up with the game clock, which Frame has moved already. What is less than a whole
    // step stays for the next frame.
    for (int i = 0; Clock::fixedTime + double(Clock::fixedStep) <= Clock::time; ++i) {
        // After 25 steps the rest of the time is dropped, so that slow steps can't pile up ever
        // more work.
        if (i == kMostInAFrame) {
            Clock::fixedTime = Clock::time;
            break;
        }
        Clock::fixedTime += double(Clock::fixedStep);
        Schedule::Run(Schedule::Fixed);
        Physics::Step();
    }
}

// By copy: a hook may add or remove components.
template <class Hook>
static void ForAll(std::string_view name, Hook hook) {
    const std::vector<SceneObject*> roots = SceneObject::Roots();
    // IsDestroyed is asked right before each hook, because an earlier hook may have ended
    // something that is still in these lists.
    for (SceneObject* root : roots)
        if (!root->IsDestroyed())
            for (Component* component : root->GetComponentsInChildren<Component>())
                if (!component->IsDestroyed()) Guard(component, name, [&] { hook(*component); });
}

void App::Pause(bool paused) {
    static bool isPaused = false;
    if (paused == isPaused) return;  // some systems say it twice
    isPaused = paused;
    ForAll("OnAppPause", [&](Component& c) { c.OnAppPause(paused); });
    Audio::HoldAll(paused);
    // Coming back needs no storing. On the way into a pause the hooks have run by now, so what
    // they changed is there before the store and the disk get their turn.
    if (!paused) return;
    KeyValueStore::Pause();
    Files::WaitForDisk();
}
void App::Focus(bool focused) {
    ForAll("OnAppFocus", [&](Component& c) { c.OnAppFocus(focused); });
}

void App::End() {
    ForAll("OnAppQuit", [](Component& c) { c.OnAppQuit(); });
    // Takes the mark off each root before UnloadAll, so that it holds nothing back at the end.
    for (SceneObject* root : SceneObject::Roots()) root->kept = false;
    Scenes::UnloadAll();
    Scenes::next.clear();  // whatever was asked for last
    Audio::Close();
    KeyValueStore::Close();
    Files::WaitForDisk();
}

}  // namespace runtime
