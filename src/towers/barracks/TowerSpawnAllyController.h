#pragma once

#include <array>

#include "towers/TowerModel.h"

namespace varnholt {

class AllyModel;

// Makes a tower a barracks: up to three soldiers stand on the road near it, and come back when they have
// fallen.
class TowerSpawnAllyController : public TowerController {
public:
    static constexpr int kMostAllies = 3;

    OrderedEventDispatcher OnSpawnAllies;  // some have come; skills that they should have are taught here
    BuffKeys silentBuffKeys{std::string(BuffKeysToTower::Silent)};

    int desiredAlliesNumber = kMostAllies;
    Vector2 offsetSpawnPosition{0.4f, 0.22f};  // the first stands above the rally point, the others below it
    Ref<Transform> spawnPosition;              // where they come from
    Ref<Transform> door;                       // rises for them; may be missing

    std::array<Ref<AllyModel>, kMostAllies> listAllyControl;  // by their places at the rally point
    Vector2 currentTargetPosition;  // where the player sent them; the origin: nowhere yet

    int GetNumberOfLivingAllies() const;
    bool IsAnyoneFighting() const;
    void RemoveAllyFromListControl(const AllyModel& ally);  // it has fallen

    // Skills of the ultimate branches. They reach those who are there now.
    void UnlockRangeAttackAbility(float attackRangeBonus);                 // world units
    void AddPassiveArmor(float bonusPhysicsArmor, float bonusMagicArmor);  // parts of 1
    void UnlockDodgeAbility(int dodgeRateBonus);                           // percent
    void UnlockIgnoreArmorAbility(int ignoreArmorRateBonus);               // percent
    void UnlockSkillSlash(float duration, float cooldown, const std::string& description,
                          bool isActiveAtStart);

    void Initialize() override;
    void OnAppear() override;
    void OnReturnPool() override;

protected:
    void OnFrame() override;

private:
    void OnBuffValueChanged(std::string_view buffKey, bool added);
    void TowerModel_OnUpgrade(TowerModel* oldTower, TowerModel* newTower);
    void TowerModel_OnSell(TowerModel* tower);
    void Instance_onAlliesMoveToAssignedPosition(TowerModel* tower, Vector2 targetPosition);

    void SetStartChecking() { startChecking = true; }
    void SpawnAllAllies() { SpawnAllies(desiredAlliesNumber); }
    void SpawnAllies(int amount);
    void OpenDoor();
    void SendToPlace(size_t place);
    void DismissAllies(std::string_view effectName, float effectTime);
    template <class Action>
    void ForEachAlly(Action action) const;

    Vector2 rallyPoint;
    Countdown untilReplaced;
    bool startChecking = false;
};

}  // namespace varnholt
