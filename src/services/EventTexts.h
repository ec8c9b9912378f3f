// How reports name what they are about.
#pragma once

#include "services/Analytics.h"

namespace varnholt {

// The enumerator's value is the index, so the names must keep the order of the enum: value 1 gives
// "WorldMap".
inline std::string_view TextOf(SceneName scene) {
    static constexpr std::string_view names[] = {"MainMenu", "WorldMap", "Gameplay"};
    return names[int(scene)];
}
inline std::string_view TextOf(FreeResourcesType type) {
    static constexpr std::string_view names[] = {"WatchAds",  "Login",        "InviteFriend",
                                                 "JoinGroup", "ShareFanpage", "LikeFanpage"};
    return names[int(type)];
}
// Whatever is not WatchVideo is reported as "PayGem", a type added later too.
inline std::string_view TextOf(FreeChestOfferType type) {
    return type == FreeChestOfferType::WatchVideo ? "WatchVideo" : "PayGem";
}

}  // namespace varnholt
