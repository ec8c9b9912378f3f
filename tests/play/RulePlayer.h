// A player made of rules: it builds and raises towers as its plan says, with the gold that the battle gives. For
// judging a map it never taps; whoever plays the whole game gives it hands (Campaigner.h). Parameters/README.md tells
// what its results mean.
#pragma once

#include <array>

#include "battle/GameData.h"

namespace varnholt {

struct Plan {
    std::array<int, 4> kinds{0, 3, 2, 1};  // of new towers, in turn, as far as the map allows them
    int towersFirst = 3;                   // so many before the weakest ones are raised first
    int raisedTo = 1;                      // how far that goes before the next new one
    bool idle = false;                     // builds nothing at all
    bool onlyStartGold = false;            // builds before the first wave and then watches
};

class RulePlayer {
public:
    explicit RulePlayer(const Plan& plan) : plan(plan) {}
    virtual ~RulePlayer() = default;

    void Act();  // carries out steps as long as there is gold for the next one

protected:
    // The hands. There is enough gold; false if it didn't come about.
    virtual bool BuildTower(int kind, int spot);
    virtual bool RaiseTower(TowerModel& tower, int branch);
    virtual bool TeachTower(TowerModel& tower, int skill);

private:
    bool Build();
    bool Raise(int below);
    bool Teach();
    int NextKind() const;

    Plan plan;
    int built = 0;
    int branches = 0;
    bool saving = false;
};

}  // namespace varnholt
