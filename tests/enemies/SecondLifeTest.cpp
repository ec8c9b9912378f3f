/*
 * Sends every kind of enemy, burdens it with effects and changed state, beats it and sends it
 * again. Look writes the state down as text, at once and half a second later, and both texts must
 * be the same in the second life. The kinds are found by their templates, so a new one needs no
 * entry here.
 */
#include <regex>

#include "enemies/Battlefield.h"
#include "runtime/animation/Animator.h"
#include "runtime/base/Format.h"
#include "runtime/physics/Collider.h"
#include "runtime/render/Renderer.h"
#include "runtime/resources/Resources.h"
#include "units/Effects.h"

using namespace varnholt;

namespace {

// Every enemy that the game has, by id.
std::vector<int> AllKinds() {
    std::vector<int> ids;
    // Gaps between ids are skipped, but an enemy with an id of 100 or more would not be tested.
    for (int id = 0; id < 100; ++id)
        if (Template::Exists("Enemies/enemy_" + std::to_string(id))) ids.push_back(id);
    return ids;
}

class EveryEnemy : public Battlefield, public testing::WithParamInterface<int> {
protected:
    // All that the battle and the eye can tell of it.
    static std::string Look(const EnemyModel& enemy) {
        const EnemyHealthController& health = *enemy.healthController;
        const EnemyMovementController& movement = *enemy.movementController;
        const auto* animator = enemy.GetComponentInChildren<Animator>();
        const auto* shown = enemy.GetComponentInChildren<Renderer>();
        std::string text = animator->State();
        // Only what is listed here is compared. State that a new skill changes has to be added, or
        // its leftovers go unnoticed.
        for (const float value :
             {float(health.CurrentHealth()), health.CurrentPhysicsArmor(), health.CurrentMagicArmor(),
              health.inputDamageIncrementPercentage, movement.Speed, animator->speed, shown->color.r,
              shown->color.a, enemy.transform().LocalScale().x, enemy.transform().Position().x,
              enemy.transform().Position().y, enemy.preMovePos.x, float(enemy.IsAlive),
              float(enemy.IsUnderground), float(enemy.IsInTunnel), float(int(enemy.curState)),
              float(shown->IsEnabled()), float(enemy.GetComponent<Collider>()->IsEnabled())})
            text += " " + ToText(value);
        return text;
    }
};

}  // namespace

TEST_P(EveryEnemy, BeginsItsSecondLifeAsNew) {
    const Enemy row{.health = 1000,
                    .armor_physics = 20,
                    .attack_cooldown = 1000,
                    .speed = 80,
                    .lifeCount = LivesOf(GetParam())};
    EnemyModel& enemy = Send(GetParam(), row);
    const std::string first = Look(enemy);
    Pass(0.5f);
    const std::string later = Look(enemy);

    // The effects are given 60 seconds and are still running when the enemy is beaten, so they
    // cannot simply have run out before its return.
    for (const std::string_view key :
         {"Slow", "Stun", "Bleed", "DefDown", "ReduceMagicArmor", "Burning", "DecreaseAttackByPercentage"})
        enemy.ProcessEffect(key, 40, 60, DamageFXType::Freezing);
    enemy.transform().SetLocalScale({-1, 1, 1});
    enemy.OnSelected();
    enemy.IsInTunnel = true;
    Pass(1.5f);
    BeatEverybody();
    ASSERT_EQ(battle.TotalEnemy, 0);
    // Started after the death, so clearing up at that moment alone is not enough.
    enemy.effectController->PlayFXBurning(60);  // as the blast did that beat it

    // It must be the very same object, or the comparison would say nothing about leftovers.
    ASSERT_EQ(&Send(GetParam(), row), &enemy);
    for (const auto* effect : SpawnFX::Instance().GetComponentsInChildren<EffectController>())
        EXPECT_FALSE(effect->Target && effect->Target->IsChildOf(enemy.transform())) << effect->object().name;
    // No time may pass between Send and this check, as the first text was also taken at once.
    EXPECT_EQ(Look(enemy), first);
    Pass(0.5f);
    EXPECT_EQ(Look(enemy), later);
}

INSTANTIATE_TEST_SUITE_P(AllKinds, EveryEnemy, testing::ValuesIn(AllKinds()));
