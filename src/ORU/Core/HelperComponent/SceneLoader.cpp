#include "ORU/Core/HelperComponent/SceneLoader.h"

#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"

namespace varnholt::ORU::Core::HelperComponent {

void SceneLoader::Load() {
    if (async && mininumSyncLoadingTime > 0)
        LoadInTime();
    else
        Enter();
}

Routine SceneLoader::LoadInTime() {
    Template::Load("Scenes/" + sceneName);  // read while it waits, and a wrong name is told at once
    co_await Seconds{mininumSyncLoadingTime};
    Enter();
}

void SceneLoader::Enter() const {
    if (loadSceneMode == LoadSceneMode::Single)
        Scenes::Load(sceneName);
    else
        SceneObject::Copy(Template::Load("Scenes/" + sceneName));
}

COMPONENT(SceneLoader) {
    FIELDS(sceneName, loadSceneMode, async, mininumSyncLoadingTime);
    CALLS(Load);
}

}  // namespace varnholt::ORU::Core::HelperComponent
