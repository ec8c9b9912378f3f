#pragma once

#include "app/CustomComponent.h"

namespace varnholt {

// The rules of a battle's end: when it is won, what lost lives do, and what is kept of it.
class GameLogicController : public CustomComponent {
public:
    float secondsToRejoice = 2;  // between a victory and its result

    void IncreaseHealth(int lives);  // below 0: takes them
    void DecreaseHealth(int lives);  // nothing once the last one is gone

    void Defeated();  // there is no way to go on, or the player doesn't want to
    void EndGame();   // the interface leaves; result popups call it

protected:
    void OnFrame() override;

private:
    bool IsWon() const;
    bool MayGoOn() const;
    void ShowVictory();
};

}  // namespace varnholt
