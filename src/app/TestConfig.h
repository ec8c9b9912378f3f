#pragma once

#include "app/Singleton.h"

namespace varnholt {

// What a developer set in the panel for this run. Without the panel all of it is 0 and the game is as it is.
class TestConfig : public Singleton<TestConfig> {
public:
    int gemNumber = 0;    // given at each start
    int starsNumber = 0;  // reported in place of those earned
    bool unlockAllMaps = false, unlockAllThemes = false, useCustomCSV = false;
    int tourDefaultMapId = 0;
};

}  // namespace varnholt
