#pragma once

#include "app/Singleton.h"
#include "runtime/device/Device.h"
#include "runtime/storage/KeyValueStore.h"

namespace varnholt {

// What a developer set in the panel for this run. Without the panel all of it is 0 and the game is as it is.
class TestConfig : public Singleton<TestConfig> {
public:
    int gemNumber = 0;    // given at each start
    int starsNumber = 0;  // reported in place of those earned
    bool unlockAllMaps = false, unlockAllThemes = false, useCustomCSV = false;
    int tourDefaultMapId = 0;

    // What the panel stored under that key. It outlives the run, but never reaches a player's game.
    static int Get(std::string_view key) {
        return runtime::Device::IsDevelopmentBuild() ? runtime::KeyValueStore::GetInt(key) : 0;
    }
};

}  // namespace varnholt
