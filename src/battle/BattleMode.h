// What a kind of battle is, all in one place. The answers here are the campaign's; src/modes changes them for the daily
// trial and the cup.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/Message.h"
#include "app/ModeManager.h"

namespace varnholt {

class BattleMode {
public:
    static const BattleMode& Current();  // by ModeManager::gameMode

    // What is said of leaving.
    static constexpr Message kNothingKept{4}, kHeldCounts{110};

    // --- what it is fought with
    virtual std::string Map() const;                 // its template is Maps/map_<Map>
    virtual std::string WaveScript() const;          // its table; none: the script comes from outside
    virtual std::vector<int> Heroes() const;         // in the order of their places
    virtual int HighestTowerLevel(int tower) const;  // that it may reach by the end
    virtual int HighestTowerLevelNow(int tower) const { return HighestTowerLevel(tower); }
    virtual std::string WhereItComes(int tower, int level) const;  // of what is locked now; may be empty
    virtual bool HasBlessedHero() const { return false; }
    // How many of each; none: the player's own are used.
    virtual std::vector<int> LentItems() const { return {}; }

    // --- how it goes
    virtual bool IsEndless() const { return false; }
    virtual bool KillsPay() const { return true; }
    virtual bool DropsGems() const { return true; }
    virtual bool WavesComeByThemselves() const { return true; }
    virtual bool WavesOverlap() const { return true; }  // else the next one can be called once nobody is left
    virtual void OnWaveHeld(int) const {}               // so many by now, where they don't overlap
    virtual bool WavesBringNewTowers() const { return false; }
    virtual int PayForEarlyCall(float secondsLeft) const;  // answers the gold that shall be seen
    virtual bool MayBeRestarted() const { return true; }
    virtual std::optional<int> ItemsLeft() const { return {}; }  // that may still be used; none: all
    virtual bool HasFreeResources() const { return true; }
    virtual bool MayGoOnAfterDefeat() const { return true; }  // once, for a film
    virtual std::string WhereItStands() const;                // in front of "they wait for you"; may be empty
    virtual std::string AboutLeaving() const;
    virtual bool CountsWhenLeft() const { return false; }  // ends as if it were lost

    // --- how it ends
    // All that it brought, at once. Nothing waits for a popup, which may never be seen.
    virtual void Keep(BattleStatus status) const;
    virtual void ShowEnd(BattleStatus status) const;

protected:
    explicit BattleMode(GameMode mode);
    ~BattleMode() = default;
};

}  // namespace varnholt
