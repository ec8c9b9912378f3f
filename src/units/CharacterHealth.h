/*
 * Holds what a friendly unit has at full strength beside what it has now. A derived class supplies
 * the armour limit through MostArmor and decides when to call TakeDamage and when the bar comes
 * and goes.
 */
#pragma once

#include "units/CharacterController.h"

namespace varnholt {

class UnitHealthView;

// Health, armour and health bar of a friendly unit.
class CharacterHealth : public CharacterController {
public:
    OrderedEventDispatcher outOfHealthEvent;     // its death: see Allies/ally.json, Heroes/hero.json
    OrderedEventDispatcher onHealthChangeEvent;  // after each loss
    Ref<Transform> healthBarPosition;

    // While this is 0, running out of health sends no death event.
    int OriginHealth = 0;
    float OriginPhysicsArmor = 0, OriginMagicArmor = 0;  // parts of 1

    int CurrentHealth() const { return currentHealth; }
    void SetCurrentHealth(int value);  // 0 or less kills it
    float CurrentPhysicsArmor() const { return currentPhysicsArmor; }
    float CurrentMagicArmor() const { return currentMagicArmor; }
    // Limits what is stored, so the surplus is forgotten: armour raised beyond the limit and then
    // lowered starts from the limit.
    void SetCurrentPhysicsArmor(float armor) { currentPhysicsArmor = std::clamp(armor, 0.f, MostArmor()); }
    void SetCurrentMagicArmor(float armor) { currentMagicArmor = std::clamp(armor, 0.f, MostArmor()); }

    void AddHealth(int amount);
    void RestoreHealth();
    virtual void UpdateHealthView();

protected:
    virtual float MostArmor() const = 0;
    void TakeDamage(int physicsDamage, int magicDamage);
    void SetupHealthBar();
    void ReturnHealthBar();

private:
    void Lose(int damage, float armor);

    // Starts at 0, where TakeDamage ignores hits, so health must be set before the unit can be
    // hurt.
    int currentHealth = 0;
    float currentPhysicsArmor = 0, currentMagicArmor = 0;
    Ref<UnitHealthView> healthView;
};

}  // namespace varnholt
