// The first registry stays for the whole run; a later one goes again.
#pragma once

#include "services/Services.h"

namespace varnholt {

inline void RegisterServices(SceneObject& object, IPlatformSpecificServices& registry) {
    if (PlatformSpecificServicesProvider::HasServices()) return object.Destroy();
    object.KeepAcrossScenes();
    PlatformSpecificServicesProvider::SetServices(registry);
}

}  // namespace varnholt
