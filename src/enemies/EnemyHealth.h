#pragma once

#include "enemies/EnemyController.h"
#include "units/CommonAttackDamage.h"

namespace varnholt {

class UnitHealthView;

// Health and armour of an enemy: what a hit takes away, and what burns it.
class EnemyHealthController : public EnemyController {
public:
    OrderedEventDispatcher outOfHealthEvent;  // its death: see Enemies/enemy.json
    OrderedEventDispatcher onIncreaseHealthEvent, onDecreaseHealthEvent;

    std::vector<std::string> overtimeDamageBuffKeys{"Burning"}, bleededBuffKeys{"Bleed"},
        reduceMagicArmorBussKeys{"ReduceMagicArmor"}, defDownBuffKeys{"DefDown"};

    int OriginHealth = 0;
    float OriginPhysicsArmor = 0, OriginMagicArmor = 0;  // parts of 1
    float inputDamageIncrementPercentage = 0;            // it bleeds: added to whatever hits it

    bool haveHealthBar = true;
    Ref<Transform> healthBarPosition;
    Ref<UnitHealthView> enemyHealthView;

    int CurrentHealth() const { return currentHealth; }  // may be below 0
    void SetCurrentHealth(int value);                    // 0 or less kills it
    float CurrentPhysicsArmor() const { return currentPhysicsArmor; }
    float CurrentMagicArmor() const { return currentMagicArmor; }
    void SetCurrentPhysicsArmor(float armor);  // at most 0.95
    void SetCurrentMagicArmor(float armor);

    // Takes a hit that has come through. `damage` is changed on the way: by armour, and by those who listen.
    void ChangeHealth(CommonAttackDamage& damage);
    void AddHealth(int amount);

    void SetupHealthBar();
    void UpdateHealthView();
    void HideHealthBar();  // until it is hit again

    void Initialize() override;
    void OnAppear() override;
    void OnReturnPool() override;

protected:
    void OnFrame() override;

private:
    void OnBuffValueChanged(std::string_view buffKey, bool added);
    void TakePhysicsDamage(CommonAttackDamage& damage);
    void TakeMagicDamage(CommonAttackDamage& damage);
    void Lose(int amount);
    void ShowIgnoredArmor();
    void Burn();

    int currentHealth = 0;
    float currentPhysicsArmor = 0, currentMagicArmor = 0;
    float timeTrackingOverTimeDamage = 0;
};

}  // namespace varnholt
