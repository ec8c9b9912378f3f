/*
 * Turns hits, burning and healing into changes of an enemy's health, and sends events when it
 * falls, rises or runs out. A hit enters at ChangeHealth, where bleeding raises it, then meets the
 * armour for its kind, and Lose takes off what is left. When a buff changes, armour is worked out
 * anew from the table's values. The model must have its parameters before OnAppear, which sets
 * everything back for a new life.
 */
#include <algorithm>

#include "app/CommonData.h"
#include "app/GameEventCenter.h"
#include "enemies/EnemyModel.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "units/Effects.h"
#include "units/HealthBars.h"

namespace varnholt {

using enum GameEventType;

constexpr float kMostArmor = 0.95f;
constexpr int kMostDamage = 999999;

// Called from the model's OnCreate, once buffsHolder has been found, and not again for each life
// from the pool.
void EnemyHealthController::Initialize() {
    enemyModel->buffsHolder->OnBuffValueChanged.Add(*this, &EnemyHealthController::OnBuffValueChanged);
}

void EnemyHealthController::OnAppear() {
    const Enemy& row = enemyModel->OriginalParameter;
    // The table gives armour in percent: 25 becomes 0.25. The Origin values stay as they are, so
    // that buffs can be taken off them and wear off again.
    OriginHealth = currentHealth = row.health;
    OriginPhysicsArmor = float(row.armor_physics) / 100;
    OriginMagicArmor = float(row.armor_magic) / 100;
    SetCurrentPhysicsArmor(OriginPhysicsArmor);
    SetCurrentMagicArmor(OriginMagicArmor);
    inputDamageIncrementPercentage = 0;
    timeTrackingOverTimeDamage = 0;
    SetupHealthBar();
}

void EnemyHealthController::OnReturnPool() {
    if (enemyHealthView) enemyHealthView->OnReturnPool();
    // Forgotten here, so that the next life takes a bar of its own and does not move one that may
    // by then belong to another enemy.
    enemyHealthView = nullptr;
}

void EnemyHealthController::SetupHealthBar() {
    if (!haveHealthBar) return;
    const bool isBoss = enemyModel->OriginalParameter.isBoss;
    if (!enemyHealthView) enemyHealthView = SpawnUnitHealthBar::Instance().Get();
    enemyHealthView->SetupHealth(isBoss ? CharacterType::Boss : CharacterType::Enemy, *healthBarPosition);
}

void EnemyHealthController::UpdateHealthView() {
    // In a tunnel the bar is left alone, though health can still fall there.
    if (enemyHealthView && !enemyModel->IsInTunnel)
        enemyHealthView->UpdateHealth(currentHealth, OriginHealth);
}

void EnemyHealthController::HideHealthBar() {
    if (enemyHealthView) enemyHealthView->Hide();
}

void EnemyHealthController::SetCurrentPhysicsArmor(float armor) {
    currentPhysicsArmor = std::clamp(armor, 0.f, kMostArmor);
}
void EnemyHealthController::SetCurrentMagicArmor(float armor) {
    currentMagicArmor = std::clamp(armor, 0.f, kMostArmor);
}

// --- hits --------------------------------------------------------------------------------------------------

static void Increase(int& damage, float percentage) { damage = int(float(damage) * (percentage / 100 + 1)); }

// The physical and the magic part are taken one after the other, each against its own armour. A
// bleed of 25 turns a part of 40 into 50 before armour is counted.
void EnemyHealthController::ChangeHealth(CommonAttackDamage& damage) {
    if (currentHealth <= 0 || !enemyModel->IsAlive) return;
    if (inputDamageIncrementPercentage > 0) {
        Increase(damage.physicsDamage, inputDamageIncrementPercentage);
        Increase(damage.magicDamage, inputDamageIncrementPercentage);
    }
    // Filled in before the events below, so that listeners can tell who is hit.
    damage.targetInstanceId = enemyModel->object().InstanceId();
    damage.targetEnemyModel = enemyModel;
    if (damage.physicsDamage > 0) TakePhysicsDamage(damage);
    if (damage.magicDamage > 0) TakeMagicDamage(damage);
}

// Listeners may change the hit at each event.
void EnemyHealthController::TakePhysicsDamage(CommonAttackDamage& damage) {
    GameEventCenter& events = GameEventCenter::Instance();
    events.Trigger(OnBeforeCalculatePhysicsDamage, &damage);
    // A reference into the record: what listeners change counts here, and they see what armour has
    // left.
    int& amount = damage.physicsDamage;
    if (currentPhysicsArmor > 0) {
        // The part held back is rounded down, in favour of the attacker: of 10 against 0.25,
        // int(2.5) = 2 is held back and 8 goes through.
        if (!damage.isIgnoreArmor)
            amount -= int(currentPhysicsArmor * float(amount));
        else if (!damage.isNotPlayIgnoreArmorEffect)
            ShowIgnoredArmor();
        amount = std::clamp(amount, 1, kMostDamage);
    }
    // Comes after armour, so that exactly the health that is left is taken. A boss takes the
    // ordinary amount.
    if (damage.isInstantKill && !enemyModel->OriginalParameter.isBoss) amount = currentHealth;
    if (amount <= 0) return;
    events.Trigger(OnAfterCalculatePhysicsDamage, &damage);
    Lose(amount);
}

void EnemyHealthController::TakeMagicDamage(CommonAttackDamage& damage) {
    int& amount = damage.magicDamage;
    if (currentMagicArmor > 0) {
        amount -= int(float(amount) * currentMagicArmor);
        amount = std::clamp(amount, 1, kMostDamage);
    }
    GameEventCenter::Instance().Trigger(OnAfterCalculateMagicDamage, &damage);
    Lose(amount);
}

void EnemyHealthController::Lose(int amount) {
    // Asked again because listeners may have lowered the amount since; a negative one would heal.
    if (amount <= 0) return;  // it slid off
    SetCurrentHealth(currentHealth - amount);
    onDecreaseHealthEvent.Dispatch();
    UpdateHealthView();
}

void EnemyHealthController::SetCurrentHealth(int value) {
    // Only the step from above 0 to 0 or below counts as a kill. With 10 left, a hit of 15 and
    // then 5 goes to -5 and -10, and is counted once.
    if (value <= 0 && currentHealth > 0)
        GameEventCenter::Instance().Trigger(
            EventKillMonster, EventTriggerData(EventTriggerType::KillMonster, enemyModel->Id, 1, false));
    // Set before the death is announced, so that a hit dealt by one of its listeners is turned
    // away by ChangeHealth.
    currentHealth = value;
    if (value <= 0 && enemyModel->IsAlive) outOfHealthEvent.Dispatch();
}

void EnemyHealthController::AddHealth(int amount) {
    // Never above the full health: 90 of 100 and 25 more make 100.
    SetCurrentHealth(std::min(currentHealth + amount, OriginHealth));
    onIncreaseHealthEvent.Dispatch();
    UpdateHealthView();
}

void EnemyHealthController::ShowIgnoredArmor() {
    constexpr float kSeconds = 0.6f, kAbove = 0.2f;
    const CommonData* data = CommonData::Existing();
    if (!data || !data->IgnoreDefTemplate) return;
    auto& effect = Pool::For(*data->IgnoreDefTemplate).TakeInactive().Ensure<EffectController>();
    effect.Init(kSeconds, enemyModel->transform().Position() + Vector3{0, kAbove});
}

// --- buffs -------------------------------------------------------------------------------------------------

void EnemyHealthController::OnBuffValueChanged(std::string_view buffKey, bool) {
    const auto valueOf = [&](const BuffKeys& keys) { return enemyModel->buffsHolder->GetBuffsValue(keys); };
    if (IsAmong(bleededBuffKeys, buffKey)) inputDamageIncrementPercentage = valueOf(bleededBuffKeys);
    if (IsAmong(reduceMagicArmorBussKeys, buffKey) || IsAmong(defDownBuffKeys, buffKey)) {
        // DefDown weakens both armours, the other buff only the magic one. With 50 physical, 30
        // magic, DefDown 20 and ReduceMagicArmor 15, physical armour is 0.3, and magic would be
        // -0.05, which the setter raises to 0.
        const float less = valueOf(defDownBuffKeys) / 100;
        SetCurrentMagicArmor(OriginMagicArmor - less - valueOf(reduceMagicArmorBussKeys) / 100);
        SetCurrentPhysicsArmor(OriginPhysicsArmor - less);
    }
}

void EnemyHealthController::OnFrame() {
    if (!enemyModel->IsAlive) return;
    // Counts down to the next burn, once a second. What runs over is kept: at -0.02 the next one
    // is due in 0.98 seconds.
    timeTrackingOverTimeDamage -= Clock::DeltaTime();
    if (timeTrackingOverTimeDamage > 0) return;
    timeTrackingOverTimeDamage += 1;  // and not a frame later
    Burn();
}

// Burning is a physical hit without a source, so bleeding raises it and armour lowers it. It goes
// straight to ChangeHealth and misses the boost that the model gives to attacks.
void EnemyHealthController::Burn() {
    const int amount = int(enemyModel->buffsHolder->GetBuffsValue(overtimeDamageBuffKeys));
    if (amount <= 0) return;
    CommonAttackDamage damage{.physicsDamage = amount};
    ChangeHealth(damage);
}

COMPONENT(EnemyHealthController) {
    FIELDS(outOfHealthEvent, onIncreaseHealthEvent, onDecreaseHealthEvent, haveHealthBar, healthBarPosition,
           overtimeDamageBuffKeys, bleededBuffKeys, reduceMagicArmorBussKeys, defDownBuffKeys);
}

}  // namespace varnholt
