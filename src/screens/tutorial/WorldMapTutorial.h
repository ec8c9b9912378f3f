#pragma once

#include "battle/TutorialUnit.h"

namespace varnholt {

// After the first victory: the hero camp, then the upgrades, then the next map. The two popups tell it when they close.
// All other lessons between battles are only used by event lists.
class WorldMapTutorial : public TutorialUnit {
public:
    WorldMapTutorial();
    bool ShouldShowTutorial() override;
    bool IsShowingTutorial() { return ShouldShowTutorial(); }
    void TryInvokeTutorialSelectSecondMap();
};

}  // namespace varnholt
