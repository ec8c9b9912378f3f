#pragma once

#include "app/PersistentComponent.h"

namespace varnholt {

enum class SceneName { MainMenu, WorldMap, Gameplay };

// Switches between the three scenes. Usually behind the closed curtain, see Loading.
class GameApplication : public PersistentComponent<GameApplication> {
public:
    static constexpr std::string_view GameplaySceneName = "Gameplay";
    static constexpr std::string_view WorldMapSceneName = "WorldMap";
    static constexpr std::string_view MainMenuSceneName = "MainMenu";

    void LoadScene(std::string_view sceneName) { DoLoad(std::string(sceneName)); }
    void ReloadCurrentScene() { LoadScene(GameplaySceneName); }  // a battle begins anew
    Routine DoLoad(std::string sceneName);                       // ends when the scene has been loaded
    std::string GetCurrentSceneName() const;
};

// Keeps its object from the first scene on.
class UserData : public PersistentComponent<UserData> {};

}  // namespace varnholt
