// What items leave on the map: it arrives, works for a while by itself, goes, and is used again.
#pragma once

#include "app/CustomComponent.h"
#include "enemies/Tow.h"
#include "runtime/time/Countdown.h"

namespace varnholt {

class TowerModel;

// Heals everybody around it, once in a while. Its effect says when it goes.
class HealingWandController : public CustomComponent {
public:
    void Init(float activationTime, int hpPerSecond, float healingRange, float timeTracking);

protected:
    void OnFrame() override;

private:
    void Heal();
    void End();

    int hpPerSecond = 0;
    float healingRange = 0, timeTracking = 1;
    Countdown rest;
};

// Works when it has arrived, and then once in a while until its time is over.
class PlacedArea : public CustomComponent {
public:
    float appearAnimDuration = 0, disAppearAnimDuration = 0;  // seconds, as its figure has them
    float untilFirstWork = 0;                                 // seconds after its arrival
    float trackingDuration = 1;                               // seconds between two works

protected:
    void Begin(float range, float activationTime);
    void EndOfLifeTime();
    virtual void Work() = 0;
    void OnFrame() override;

    float aoeRange = 0;

private:
    void GetReady();
    void ReturnPool();

    bool isReady = false, isOver = false;
    Countdown rest;
};

// Lets all towers in it work faster.
class SpeedUpAuraController : public PlacedArea {
public:
    void Init(float range, float activationTime, int speedPercentage);  // of the normal speed

private:
    void Work() override;

    int attackSpeedIncreasePercentage = 0;
    std::vector<TowerModel*> listInRangeTowers;
};

// Burns all enemies that are in it.
class PoisonAreaController : public PlacedArea {
public:
    void Init(float range, float activationTime, int damage);

private:
    void Work() override;

    int burnDamage = 0;
};

// Runs back along the nearest road and takes enemies along.
class StormController : public PlacedArea {
public:
    float stormSpeed = 1;  // world units a second

    void Init(float range, float activationTime, float pushBackDistance, int maxEnemyAffected);

private:
    void Work() override { PushbackSequence(); }
    Routine PushbackSequence();

    float pushBackDistance = 0;
    int maxEnemyAffected = 0;
    Tow tow;  // of the last pass; one that is still running goes on with it
};

}  // namespace varnholt
