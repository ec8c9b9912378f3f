// The root of one tower of one kind and level. Its components stand on the same object or below it and are
// found by themselves. A tower never changes its level: the next level is another object from SpawnTower,
// built on the same spot.
//
//     TowerModel& tower = SpawnTower::Instance().Build(id, 0, regionID);
//     tower.Upgrade(0);    from here on `tower` is parked
#pragma once

#include "battle/TapTarget.h"
#include "data/Towers.h"
#include "runtime/scene/Event.h"
#include "towers/TowerController.h"
#include "units/BuffsHolder.h"

namespace varnholt {

class TowerAttackController;
class TowerFindEnemyController;
class TowerSoundController;
class TowerSpawnAllyController;
class TowerUltimateController;

enum class CanUpgradeStatus { CanUpgrade, CannotUpgrade, MaxUpgrade };

class TowerModel : public CustomComponent, public TapTarget {
public:
    OrderedEventDispatcher OnAppearEvent;
    Event<TowerModel*> OnBuildFinished;
    Event<TowerModel*, TowerModel*> OnUpgrade;  // this one and the next level, which is not built yet
    Event<TowerModel*> OnSell;
    Event<TowerModel*> OnReturnToPool;

    int id = 0, level = 0;    // of its template; levels 3 and 4 are the two ultimate branches
    int bonusDmgPercent = 0;  // of this template beyond its row
    int bonusCriticalStrikeChange = 0;
    Ref<Transform> gun;  // turns to the target; shots begin turned like it
    Ref<Transform> gunBarrel;
    Ref<TowerUltimateController> towerUltimateController;  // levels 3 and 4 have one

    Tower OriginalParameter;  // its row
    int regionID = 0;         // the build spot on which it stands
    bool IsSilent = false;    // finds no targets and cannot be chosen
    Vector3 CachedPosition;   // in the last frame

    Ref<BuffsHolder> buffsHolder;
    // Each may be missing.
    Ref<TowerAttackController> towerAttackController;
    Ref<TowerFindEnemyController> towerFindEnemyController;
    Ref<TowerSoundController> towerSoundController;
    Ref<TowerSpawnAllyController> towerSpawnAllyController;  // of barracks; it enters itself

    // With what its template adds.
    int finalDamagePhysics_min() const;
    int finalDamagePhysics_max() const;
    int finalDamageMagic_min() const;
    int finalDamageMagic_max() const;
    int finalCriticalStrikeChange() const;

    // A new life, in these two steps. Neither takes gold. See also SpawnTower::Build.
    void StartBuild(int towerID, int towerLevel, int spot);
    void Appear();

    // To the next level, or from level 2 to that branch, if there is gold for it.
    void Upgrade(int ultiNo);
    void Sell();
    void ReturnPool(bool isSold);

    void ChooseTower();    // opens its menu
    void UnChooseTower();  // and closes it
    void OnTap() override { ChooseTower(); }

    // Whether there is gold for the step after that level, or for that branch itself.
    CanUpgradeStatus GetUpgradeEnable(int towerLevel) const;

protected:
    void OnCreate() override;
    void OnFrame() override { CachedPosition = transform().Position(); }

private:
    void ShowRuin() const;

    std::vector<TowerController*> controllers;
};

}  // namespace varnholt
