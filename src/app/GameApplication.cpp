/*
 * Loads scenes by name in a coroutine that ends once no load is under way.
 */
#include "app/GameApplication.h"

#include "app/Loading.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

namespace varnholt {

Routine GameApplication::DoLoad(std::string sceneName) {
    // If the load is refused while another one runs, the curtain is left alone, since that other
    // load still needs it.
    if (Scenes::Load(sceneName))
        co_await Until{[] { return !Scenes::IsLoading(); }};
    else if (Loading* curtain = Loading::Existing(); curtain && !Scenes::IsLoading())
        curtain->LoadSceneCompleted();  // the old scene stays, and must be seen again
}

std::string GameApplication::GetCurrentSceneName() const { return Scenes::Active(); }

COMPONENT(GameApplication) {}
COMPONENT(UserData) {}

}  // namespace varnholt
