// Plays the shipped program as a player does: looks at what is on the screen, waits, and taps.
#pragma once

#include <cstdlib>
#include <functional>
#include <string>

#include "app/ScenePopups.h"

namespace varnholt {

class TowerModel;

// How long a test plays that somebody can let run longer.
inline int FromEnvironment(const char* name, int otherwise) {
    const char* value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
}

// What the counters in the corners say that isn't so, and what is promised although it is nothing; empty if all is right.
std::string FindWrongNumbers();

class Player {
public:
    std::function<void(const std::string& what)> look = [](const std::string&) {
    };  // called at every new sight

    void Wait(float seconds);
    void Tap(float x, float y, float wait = 0.4f);  // pixels of 1280 x 720
    void Tap(const runtime::Vector2& place, float wait = 0.4f);
    bool TapOn(std::string_view path, float wait = 0.4f);  // an object that is seen; false if it is not
    template <class Popup>
    bool TapIn(std::string_view part, float wait = 0.4f) {  // of a popup of the scene
        const SceneObject* found = ScenePopups::Of<Popup>().object().FindChild(part);
        if (!found || !found->IsActive()) return false;
        Tap(runtime::Vector2(found->Position()), wait);
        return true;
    }
    void Arrive(std::string_view scene);  // waits for it; a failure if it doesn't come
    void TakePresents();                  // closes what comes by itself

    void FollowTheHand();  // does what the lessons point at, until there are none
    void SkipLessons();
    void FightOn();  // builds, raises and calls waves until the battle is over
    void OpenChests(
        int extraKeys = 0);  // from a first victory's result to the world map; so often it pays for more

    TowerModel* Build(int kind, int spot);  // none if it didn't come about
    void Open(const TowerModel& tower);     // its menu
    void CallWave();

private:
    void BuildAndRaise();
};

}  // namespace varnholt
