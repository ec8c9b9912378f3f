// What some towers do beside shooting, from the day they are built. The numbers stand in the table of default
// skills, or in the tower's row.
#pragma once

#include "data/Towers.h"
#include "towers/TowerController.h"

namespace varnholt {

class EnemyModel;
class ProducedGoldController;

// Shots hit harder the farther away their target is, or the nearer.
class TowerSkillScaleDamageByRange : public TowerController {
public:
    int towerID = 0, towerLevel = 0;               // whose row of the table counts
    float DamageScaleMin = 0, DamageScaleMax = 0;  // factors at the tower and at the end of its range

    int GetScaledDamage(int damage, float range, const EnemyModel& target) const;

    void OnAppear() override;
};

// Makes gold, which gathers in a bubble until it is tapped, or until the tower banks it after a while.
class TowerSkillProduceGold : public TowerController {
public:
    OrderedEventDispatcher onProduceGold;
    Ref<ProducedGoldController> producedGoldController;

    void OnAppear() override;
    void OnReturnPool() override;

protected:
    void OnFrame() override;

private:
    void ProduceGold();
    void AutoCollect();

    int goldProduce = 0;
    float cooldownTimeProduce = 0, cooldownTimeAutoCollect = 0;  // seconds
    Countdown untilNext, untilBanked;
    bool isProducingGold = false;  // there is some to bank
};

// Slows whoever walks nearby, again and again. Bosses hardly notice; one kind is all nerves and notices twice
// as much.
class TowerSkillSlowNearbyEnemies : public TowerController {
public:
    int towerID = 0, towerLevel = 0;
    Ref<SceneObject> slowEffect;  // seen while there is somebody to slow

    void OnAppear() override;

protected:
    void OnFrame() override;

private:
    void CastSlow();

    TowerDefaultSkill param;
    Countdown rest;
    std::vector<EnemyModel*> enemies;
};

}  // namespace varnholt
