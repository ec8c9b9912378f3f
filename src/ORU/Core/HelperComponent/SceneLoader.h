#pragma once

#include <array>

#include "app/CustomComponent.h"

namespace varnholt::ORU::Core::HelperComponent {

enum class LoadSceneMode { Single, Additive };

constexpr auto NamesOf(LoadSceneMode) {
    using Name = std::pair<std::string_view, LoadSceneMode>;
    return std::array{Name("Single", LoadSceneMode::Single), Name("Additive", LoadSceneMode::Additive)};
}

// Loads a scene when told to: in place of the present one, or into it, below an object of its own. A picture that must
// be seen for a while lets it wait: `async`, and the least time in seconds.
class SceneLoader : public Component {
public:
    std::string sceneName;
    LoadSceneMode loadSceneMode = LoadSceneMode::Single;
    bool async = false;
    float mininumSyncLoadingTime = 0;

    void Load();

private:
    Routine LoadInTime();
    void Enter() const;
};

}  // namespace varnholt::ORU::Core::HelperComponent
