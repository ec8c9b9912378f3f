// A player made of rules: it builds and raises towers as its plan says, with the gold that the battle gives, and casts its
// heroes' skills as people do. For judging a map it never taps; whoever plays the whole game gives it hands
// (Campaigner.h). Parameters/README.md tells what its results mean.
#pragma once

#include <map>
#include <vector>

#include "battle/GameData.h"

namespace varnholt {

struct Plan {
    std::vector<int> kinds{0, 3, 2, 1};  // of new towers, in turn, as far as the map allows them
    int towersFirst = 3;                 // so many before the weakest ones are raised first
    int raisedTo = 1;                    // how far that goes before the next new one; 4: with all skills
    int highest = 4;                     // level that he ever wants; 2 does without branches
    bool teaches = true;                 // the branches' skills
    bool isChild = false;                // taps anywhere
    float castsWithin = 20;              // seconds after a skill is ready; below 0: never
    float castsBeside = 0.5f;            // so far from the middle of the crowd
    int missesCrowd = 0;                 // percent of his casts; they fall on anybody
    bool goesByEye = false;              // to spots that see most of the road, and to whoever gets far
    float pause = 0;                     // seconds between two purchases
    int item = -1;                       // out of the bag, whenever it is ready
    bool idle = false;                   // does nothing at all
    bool onlyStartGold = false;          // builds before the first wave and then watches
};

std::string WhoIsLeft();  // and where, for a battle that never ends

class RulePlayer {
public:
    explicit RulePlayer(Plan what) : plan(std::move(what)) {}
    virtual ~RulePlayer() = default;

    void Act();         // carries out steps as long as there is gold for the next one
    void CastSkills();  // those that are ready, sooner or later
    void SendHeroes();  // to whoever has got farthest
    void UseItem();     // without taps on the bag

protected:
    // The hands. There is enough gold; false if it didn't come about.
    virtual bool BuildTower(int kind, int spot);
    virtual bool RaiseTower(TowerModel& tower, int branch);
    virtual bool TeachTower(TowerModel& tower, int skill);
    virtual bool CastSkill(const SceneObject& button, runtime::Vector2 place);

private:
    void ChooseSpots();
    int Rank(const TowerModel& tower) const;  // 0 stands on the best spot
    bool Build();
    bool Raise(int below);
    bool Teach();
    int NextKind() const;
    void TapAnywhere();
    // False if there isn't enough gold, or if it didn't come about.
    bool TryToBuild(int kind, int spot);
    bool TryToRaise(TowerModel& tower, int branch);
    bool TryToTeach(TowerModel& tower, int skill);

    Plan plan;
    std::vector<int> spots;  // best first
    int built = 0;
    int branches = 0;
    bool saving = false;
    double busyUntil = 0, nextOrder = 0;
    std::map<const SceneObject*, double> casts;  // when, by button, once the skill is ready
};

}  // namespace varnholt
