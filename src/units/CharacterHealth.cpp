/*
 * Carries a hit from TakeDamage, which splits it into its physical and magic parts, through Lose,
 * which takes off the armour, to SetCurrentHealth, which announces death. The bar is optional:
 * without one, health changes just the same.
 */
#include "units/CharacterHealth.h"

#include "runtime/scene/Describe.h"
#include "units/HealthBars.h"

namespace varnholt {

// Who has no health at all, such as some pets, cannot run out of it.
void CharacterHealth::SetCurrentHealth(int value) {
    currentHealth = value;
    if (value <= 0 && OriginHealth > 0 && characterModel->IsAlive) outOfHealthEvent.Dispatch();
}

void CharacterHealth::TakeDamage(int physicsDamage, int magicDamage) {
    // A unit already at 0 takes no further hits, so its death is not announced again from here.
    if (currentHealth <= 0) return;
    if (physicsDamage > 0) Lose(physicsDamage, currentPhysicsArmor);
    if (magicDamage > 0) Lose(magicDamage, currentMagicArmor);
}

void CharacterHealth::Lose(int damage, float armor) {
    constexpr int kMostDamage = 999999;
    // Armour is a share: 50 damage against 0.25 loses int(12.5) = 12 and leaves 38. At least 1
    // always gets through armour.
    if (armor > 0) damage = std::clamp(damage - int(float(damage) * armor), 1, kMostDamage);
    SetCurrentHealth(currentHealth - damage);
    onHealthChangeEvent.Dispatch();
    UpdateHealthView();
}

void CharacterHealth::AddHealth(int amount) {
    SetCurrentHealth(std::min(currentHealth + amount, OriginHealth));
    UpdateHealthView();
}

void CharacterHealth::RestoreHealth() {
    // Set directly, so no event is sent, not even for a unit whose full health is 0.
    currentHealth = OriginHealth;
    UpdateHealthView();
}

// --- the bar above it -------------------------------------------------------------------------------------

void CharacterHealth::SetupHealthBar() {
    // A bar still held is used again, so a repeated setup does not take a second one.
    if (!healthView) healthView = SpawnUnitHealthBar::Instance().Get();
    healthView->SetupHealth(CharacterType::Ally, *healthBarPosition);
}

void CharacterHealth::ReturnHealthBar() {
    if (healthView) healthView->OnReturnPool();
    healthView = nullptr;
}

void CharacterHealth::UpdateHealthView() {
    if (healthView) healthView->UpdateHealth(currentHealth, OriginHealth);
}

COMPONENT(CharacterHealth) { FIELDS(outOfHealthEvent, onHealthChangeEvent, healthBarPosition); }

}  // namespace varnholt
