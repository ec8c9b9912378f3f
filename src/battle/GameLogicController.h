#pragma once

#include <map>

#include "app/CustomComponent.h"

namespace varnholt {

// The rules of a battle's end: when it is won, what lost lives do, and what is kept of it.
class GameLogicController : public CustomComponent {
public:
    float secondsToRejoice = 2;       // between a victory and its result
    std::map<int, int> livesTakenBy;  // by the number of a kind of enemy

    void IncreaseHealth(int lives);    // below 0: takes them
    void DecreaseHealth(int lives);    // nothing once the last one is gone
    void LetIn(int enemy, int lives);  // one of that kind got in, and takes so many

    void Defeated();              // there is no way to go on, or the player doesn't want to
    void KeepWhatCounts() const;  // as if he left now
    void EndGame();               // the interface leaves; result popups call it

protected:
    void OnFrame() override;
    void OnAppQuit() override { KeepWhatCounts(); }

private:
    bool IsWon() const;
    bool MayGoOn() const;
    void ShowVictory();
};

}  // namespace varnholt
