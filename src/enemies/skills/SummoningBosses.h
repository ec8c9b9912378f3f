#pragma once

#include "enemies/EnemyController.h"
#include "units/RestingSkill.h"

namespace varnholt {

// A boss that calls others onto the map while it walks.
class SummoningBoss : public WatchfulSkill<EnemyController> {
public:
    OrderedEventDispatcher onStartAttack, onFinishAttack;
    float coolDownTime = 0;
    int minionAmount = 0, minionId = 0;
    std::vector<int> minionGate;   // where they may come from
    bool activateAtStart = false;  // may call at once
    float minSpeed = 0.05f;        // it must walk at least that fast, in world units a second
    float randomTimeDelayMin = 0, randomTimeDelayMax = 2;  // seconds after each of them

    void OnAppear() override;

protected:
    void OnStart() override;
    bool IsAwake() const override { return IsEnemyAlive(); }
    bool IsNeeded() override;
    void Finish();
    int ChooseGate();  // not the one before, if there is another
    void SummonMinion(int gate) const;
    float Pause() const;

private:
    int lastGate = 0;  // by its place in the list
};

// Stands still to call a whole group from one gate.
class LogicBoss0 : public SummoningBoss {
public:
    float attackAnimationDuration = 1;  // seconds

private:
    Routine CastSkill() override;
};

// Walks on, and each comes from another gate.
class LogicBoss1 : public SummoningBoss {
    Routine CastSkill() override;
};

}  // namespace varnholt
