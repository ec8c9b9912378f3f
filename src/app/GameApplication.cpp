#include "app/GameApplication.h"

#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

namespace varnholt {

Routine GameApplication::DoLoad(std::string sceneName) {
    if (Scenes::Load(sceneName)) co_await Until{[] { return !Scenes::IsLoading(); }};
}

std::string GameApplication::GetCurrentSceneName() const { return Scenes::Active(); }

COMPONENT(GameApplication) {}
COMPONENT(UserData) {}

}  // namespace varnholt
