#pragma once

#include "app/CustomComponent.h"
#include "app/ModeManager.h"

namespace varnholt {

// The rules of a battle's end: when it is won, what lost lives do, and what is kept of it.
class GameLogicController : public CustomComponent {
public:
    void IncreaseHealth(int lives);  // below 0: takes them
    void DecreaseHealth(int lives);  // nothing once the last one is gone

    void Defeated();  // of a campaign battle, when there is no way to go on
    void EndGame();   // what both ends of a campaign battle have in common; the result popup calls it

protected:
    void OnFrame() override;

private:
    bool IsWon() const;
    void OnCampaignVictory();
    void OnOtherModeEnded();
};

}  // namespace varnholt
