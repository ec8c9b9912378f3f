/*
 * Checks what a hit does to an enemy: how much health it costs once boosts, armour and listeners
 * have had their say, and which effects, bars and sprites are seen meanwhile. Tests send an enemy
 * through the Battlefield fixture, hit it with ProcessDamage or ProcessEffect and read its health,
 * the shown effects or the battle's counters. Lost wraps the plain case of one hit, and Listen
 * hooks into the events raised on the way. Pass lets time run, so checks before and after it tell
 * how long something lasts.
 */
#include "app/ModeManager.h"
#include "app/Tournament.h"
#include "enemies/Battlefield.h"
#include "runtime/animation/Animator.h"
#include "runtime/render/SpriteRenderer.h"
#include "units/Effects.h"
#include "units/HealthBars.h"

using namespace varnholt;

namespace {

class Damage : public Battlefield {
protected:
    static inline const Enemy kStrong{.health = 1000, .speed = 80, .lifeCount = 1};

    // What an enemy with these numbers loses to a hit. Its amounts grow by 1.64 on the way, to the nearest
    // whole.
    int Lost(const Enemy& row, const CommonAttackDamage& damage, DamageType type = DamageType::Range) {
        // A new enemy for each call, since the loss is counted from the full health in `row`; what
        // an earlier hit took would be counted again.
        EnemyModel& enemy = Send(0, row);
        enemy.ProcessDamage(type, damage);
        return row.health - enemy.healthController->CurrentHealth();
    }
    // Calls `listener` for each of these events in this test.
    void Listen(GameEventType event, std::function<void(CommonAttackDamage*)> listener) {
        GameEventCenter::Instance().Subscribe(event, DamageInfoSubscriberData(1, std::move(listener)));
    }
};

}  // namespace

TEST_F(Damage, WhatHoldsAFlierIsUpThereWithIt) {
    for (const int id : {0, 3}) {
        EnemyModel& enemy = Send(id);
        Pass(0.1f);
        enemy.effectController->PlayDamageFX(DamageFXType::Root, 1);
        const auto effects = SpawnFX::Instance().GetComponentsInChildren<EffectController>();
        ASSERT_EQ(effects.size(), 1u);
        const float height = effects[0]->transform().Position().y - enemy.transform().Position().y;
        EXPECT_EQ(height > 0.1f, enemy.Id == 3) << height;
        // The next round expects exactly one effect among the children of SpawnFX, so this one has
        // to go first.
        enemy.effectController->RemoveAllFXs();
    }
}

TEST_F(Damage, WhoIsOnePictureHasAnotherWhileFrozen) {
    Send(0);
    // The null entries drop what enemy_0 brings along, and a single SpriteRenderer takes their
    // place, since the swap of pictures is read from its path.
    auto& enemy =
        *SceneObject::Copy(Template::FromText("Snowman", R"({"extends": "Enemies/enemy_0", "components": {
        "FigureRenderer": null, "UnitBody": null, "SpriteRenderer": {}, "EnemyEffectController": {
            "changeSpriteWhenFreezing": true, "normalSprite": "fx/star_burst", "freezingSprite": "fx/shock"}
    }})"))
             .GetComponent<EnemyModel>();
    enemy.SetDataStartRun(0, 0, 0, 0);
    const auto seen = [&] { return enemy.GetComponent<SpriteRenderer>()->sprite.Path(); };
    EXPECT_EQ(seen(), "fx/star_burst");
    enemy.effectController->PlayDamageFX(DamageFXType::Freezing, 1);
    EXPECT_EQ(seen(), "fx/shock");
    EXPECT_FALSE(enemy.GetComponent<Animator>()->IsEnabled());
    Pass(1.1f);
    EXPECT_EQ(seen(), "fx/star_burst");
    EXPECT_TRUE(enemy.GetComponent<Animator>()->IsEnabled());
}

TEST_F(Damage, NothingHoldsWhoIsBeatenByTheSameHit) {
    EnemyModel& enemy = Send(0);
    Pass(0.1f);
    // The blow and its stun come in one call. The stun has to be dropped because the blow, 1640
    // after the boost, has killed already.
    enemy.ProcessDamage(DamageType::Range, {.physicsDamage = 1000},
                        {std::string(BuffKeysToEnemy::STUN), 100, 100, 2, DamageFXType::Stun});
    Pass(0.1f);
    for (const auto* effect : SpawnFX::Instance().GetComponentsInChildren<EffectController>())
        EXPECT_FALSE(effect->object().name.starts_with("Stun")) << effect->object().name;
}

TEST_F(Damage, NothingIsSeenOfWhoeverIsInATunnel) {
    EnemyModel& enemy = Send(0);
    Pass(0.1f);
    enemy.effectController->PlayFXBurning(9);
    const auto* bar = SceneObject::FindFirst<UnitHealthView>();
    ASSERT_TRUE(bar);
    EXPECT_FALSE(bar->IsEnabled()) << "it is as healthy as can be";
    enemy.ProcessDamage(DamageType::Range, {.physicsDamage = 10});
    EXPECT_TRUE(bar->IsEnabled());
    auto& tunnels = *enemy.GetComponent<EnemyTunnelTracking>();
    tunnels.OnGoIntoTunnel();
    // Effects and bar have to vanish at once, with no frame in between. The enemy's own picture is
    // looked at only after 0.3 seconds, but on the way out it must be back immediately.
    EXPECT_TRUE(SpawnFX::Instance().GetComponentsInChildren<EffectController>().empty());
    EXPECT_FALSE(bar->IsEnabled());
    Pass(0.3f);
    EXPECT_FALSE(enemy.GetComponent<Renderer>()->IsEnabled());
    tunnels.OnGoOutOfTunnel();
    EXPECT_TRUE(enemy.GetComponent<Renderer>()->IsEnabled());
}

TEST_F(Damage, EverybodyShowsHisOwnHealthAndTakesItWithHim) {
    EnemyModel& enemy = Send(0);
    enemy.ProcessDamage(DamageType::Range, {.physicsDamage = 10});
    enemy.healthController->AddHealth(100);
    EXPECT_FALSE(enemy.healthController->enemyHealthView->IsEnabled()) << "it is whole again";
    enemy.ReturnPool(0);
    EXPECT_FALSE(SceneObject::FindFirst<UnitHealthView>());
    Pass(0.1f);
    // Somebody else is sent before the first enemy is used again, so that he could take a bar that
    // was given back. The returning enemy must not still hold on to it.
    const EnemyModel& other = Send(1);
    ASSERT_EQ(&Send(0), &enemy);
    EXPECT_NE(enemy.healthController->enemyHealthView, other.healthController->enemyHealthView);
}

// Else an enemy that nobody beat would be gone, and the battle would wait for it for ever.
TEST_F(Damage, WhoeverIsTakenAwayTwiceGoesOnce) {
    EnemyModel& enemy = Send(0);
    enemy.ReturnPool(0);
    // This call has a delay of one second. By then the same object walks again as the next enemy,
    // and the 1.5 seconds below lead past that moment.
    enemy.ReturnPool(1);
    Pass(0.1f);
    ASSERT_EQ(&Send(0), &enemy);
    Pass(1.5f);
    EXPECT_TRUE(enemy.object().IsActive());
    EXPECT_FALSE(battle.IsNoEnemyLeft());
}

TEST_F(Damage, ArmorTakesItsPartAndLeavesAtLeastOne) {
    struct Case {
        int physics, magic, armorPhysics, armorMagic, lost;
    };
    // Each kind of damage is boosted and rounded first, then armour takes its rounded share: 100
    // becomes 164, and 30 percent of that, 49.2, takes 49. Twice 50 gives 82 and 82. A hit of 1
    // becomes 2, of which 95 percent armour would leave nothing, so one point is kept; a hit of 0
    // stays 0.
    for (const Case& hit : {Case{100, 0, 0, 0, 164},
                            {100, 0, 30, 0, 164 - 49},
                            {0, 100, 30, 50, 82},
                            {50, 50, 0, 0, 164},
                            {1, 0, 95, 0, 1},
                            {6, 0, 95, 0, 1},
                            {6, 0, 100, 0, 1},  // no armour is better than 95
                            {0, 0, 0, 0, 0}}) {
        Enemy row = kStrong;
        row.armor_physics = hit.armorPhysics;
        row.armor_magic = hit.armorMagic;
        EXPECT_EQ(Lost(row, {.physicsDamage = hit.physics, .magicDamage = hit.magic}), hit.lost)
            << hit.physics << " " << hit.magic;
    }
}

TEST_F(Damage, WhatAHitIsAndWhomItHitsCounts) {
    Enemy armored = kStrong, boss = kStrong, nimble = kStrong;
    armored.armor_physics = 50;
    boss.isBoss = true;
    nimble.change_avoid_melee = 100;
    // The armour of 50 would have left 82 of the 164. It is against physics alone, so the magic
    // blow in the next line has nothing to pass and must come out the same.
    EXPECT_EQ(Lost(armored, {.physicsDamage = 100, .isIgnoreArmor = true}), 164);
    EXPECT_EQ(Lost(armored, {.magicDamage = 100, .isIgnoreArmor = true}), 164);
    EXPECT_EQ(Lost(kStrong, {.physicsDamage = 1, .isInstantKill = true}), 1000);
    EXPECT_EQ(Lost(boss, {.physicsDamage = 100, .isInstantKill = true}), 164);
    EXPECT_EQ(Lost(kStrong, {.magicDamage = 50, .isInstantKill = true}), 82) << "only blows kill at once";
    // A chance of 100 leaves nothing to luck: the melee blow has to miss, while the same blow from
    // afar lands.
    EXPECT_EQ(Lost(nimble, {.physicsDamage = 100}, DamageType::Melee), 0);
    EXPECT_EQ(Lost(nimble, {.physicsDamage = 100}), 164);
}

TEST_F(Damage, ItIsSeenWhenABlowFindsTheGapInThePlate) {
    SceneObject& common = SceneObject::Copy(Template::FromText(
        "common", R"({"components": {"CommonData": {"IgnoreDefTemplate": "@FXs/IgnoreArmor"}}})"));
    const auto isSeen = [] { return SceneObject::FindByName("IgnoreArmor(Clone)") != nullptr; };
    Enemy armored = kStrong;
    armored.armor_physics = 50;
    // The two cases without the effect come first: isSeen searches the scene by name, and what the
    // last case leaves there would be found by them too.
    Lost(kStrong, {.physicsDamage = 10, .isIgnoreArmor = true});
    Lost(armored, {.physicsDamage = 10, .isIgnoreArmor = true, .isNotPlayIgnoreArmorEffect = true});
    EXPECT_FALSE(isSeen());
    Lost(armored, {.physicsDamage = 10, .isIgnoreArmor = true});
    EXPECT_TRUE(isSeen());
    Pass(1);
    EXPECT_FALSE(isSeen());
    common.Destroy();
}

TEST_F(Damage, TheSeasonsBlessedHeroHitsTwiceAsHardInItsTournament) {
    GameTools::blessedHeroId = 3;
    const CommonAttackDamage hit{
        .physicsDamage = 50, .magicDamage = 50, .damageSource = CharacterType::Hero, .sourceId = 3};
    EXPECT_EQ(Lost(kStrong, hit), 164);
    ModeManager::Instance().gameMode = GameMode::TournamentMode;
    // Twice the raw 50 and 50. The boost of 1.64 does not come on top, or it would be 328.
    EXPECT_EQ(Lost(kStrong, hit), 200);
    // It belongs to GameTools and not to the test, so it would stay set for the tests that follow.
    GameTools::blessedHeroId = -1;
}

TEST_F(Damage, EveryHitStartsFromWhatItsAttackerMade) {
    const CommonAttackDamage hit{.physicsDamage = 100};
    Enemy armored = kStrong;
    armored.armor_physics = 50;
    // Were the boosted or reduced amount written back into the hit, the second round would not
    // start from 100 and would not end at 82, half of 164, again.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(Lost(armored, hit), 82);
    EXPECT_EQ(hit.physicsDamage, 100);
    EXPECT_FALSE(hit.targetEnemyModel);
}

TEST_F(Damage, ListenersChangeAHitStepByStep) {
    std::string heard;
    // Called after the boost and before the armour: 10 has become 16 already, and the 100 set here
    // is not boosted any more. As isIgnoreArmor is set too, the armour of 50 does not halve it,
    // and the next listener hears 100.
    Listen(GameEventType::OnBeforeCalculatePhysicsDamage, [&](CommonAttackDamage* damage) {
        heard += "before " + std::to_string(damage->physicsDamage) + " ";
        damage->physicsDamage = 100;
        damage->isIgnoreArmor = true;
    });
    Listen(GameEventType::OnAfterCalculatePhysicsDamage, [&](CommonAttackDamage* damage) {
        heard += "after " + std::to_string(damage->physicsDamage) + " ";
        EXPECT_EQ(damage->targetInstanceId, damage->targetEnemyModel->object().InstanceId());
        damage->physicsDamage = 7;
    });
    // Magic has its turn when physics is done. What the last listeners leave is what is lost, 7
    // and 3.
    Listen(GameEventType::OnAfterCalculateMagicDamage, [&](CommonAttackDamage* damage) {
        heard += "magic " + std::to_string(damage->magicDamage);
        damage->magicDamage = 3;
    });
    Enemy armored = kStrong;
    armored.armor_physics = 50;
    EXPECT_EQ(Lost(armored, {.physicsDamage = 10, .magicDamage = 10}), 10);
    EXPECT_EQ(heard, "before 16 after 100 magic 16");
}

TEST_F(Damage, OneDeathHoweverManyBlows) {
    int kills = 0, magicHits = 0;
    GameEventCenter::Instance().Subscribe(
        GameEventType::EventKillMonster,
        EventTriggerSubscriberData(1, [&](const EventTriggerData* event) { kills += event->addedQuantity; }));
    Listen(GameEventType::OnAfterCalculateMagicDamage, [&](CommonAttackDamage*) { ++magicHits; });
    Enemy row = kStrong;
    row.value = 6;
    row.lifeTaken = 2;
    EnemyModel& enemy = Send(0, row);
    // 900 is boosted to 1476, so the first of the three blows kills. The other two meet a dead
    // enemy and must neither raise the magic event nor pay again.
    for (int i = 0; i < 3; ++i)
        enemy.ProcessDamage(DamageType::Range, {.physicsDamage = 900, .magicDamage = 5});
    // The listeners refer to kills and magicHits, which end with this function.
    GameEventCenter::Instance().Unsubscribe(1);
    EXPECT_EQ(kills, 1);
    EXPECT_EQ(magicHits, 1) << "also of the blow that killed";
    EXPECT_EQ(battle.Money, 6);
    EXPECT_EQ(battle.TotalExp, 2);
    EXPECT_EQ(battle.TotalEnemy, 0);
    EXPECT_FALSE(enemy.IsAlive);
}

TEST_F(Damage, DebuffsWeakenItWhileTheyLast) {
    Enemy row = kStrong;
    row.armor_physics = 30;
    row.armor_magic = 50;
    EnemyModel& enemy = Send(0, row);
    const EnemyHealthController& health = *enemy.healthController;
    const auto armors = [&] { return std::pair(health.CurrentPhysicsArmor(), health.CurrentMagicArmor()); };
    const auto near = [](float a, float b) {
        return testing::Pair(testing::FloatNear(a, 1e-5f), testing::FloatNear(b, 1e-5f));
    };
    const auto give = [&](std::string_view key, int value, float seconds) {
        enemy.ProcessEffect(key, value, seconds, DamageFXType::None);
    };
    // Takes 20 points from both armours, not a fifth of them: 0.3 becomes 0.1, and 0.5 becomes
    // 0.3.
    give(BuffKeysToEnemy::DEF_DOWN, 20, 0.1f);
    EXPECT_THAT(armors(), near(0.1f, 0.3f));
    Pass(0.2f);
    EXPECT_THAT(armors(), near(0.3f, 0.5f));
    // More than either armour has, so both stop at 0 instead of going below.
    give(BuffKeysToEnemy::DEF_DOWN, 60, 0.1f);
    EXPECT_THAT(armors(), near(0, 0));
    Pass(0.2f);
    give(BuffKeysToEnemy::REDUCE_MAGIC_ARMOR, 10, 9);
    EXPECT_THAT(armors(), near(0.3f, 0.4f));

    // 100 becomes 164, bleeding makes it 246, and the magic armour, still lowered to 0.4, takes 98
    // of it. So 148 are lost and 852 are left.
    give(BuffKeysToEnemy::BLEED, 50, 9);
    enemy.ProcessDamage(DamageType::Range, {.magicDamage = 100});
    EXPECT_EQ(health.CurrentHealth(), 1000 - (246 - 98)) << "1.64, then half as much again, then armour";
    give(BuffKeysToEnemy::BURNING, 0, 9);
    EXPECT_FALSE(enemy.buffsHolder->ContainsBuffKey(BuffKeysToEnemy::BURNING));
}

TEST_F(Damage, FireBurnsOnceASecondAndIsNotBoosted) {
    EnemyModel& enemy = Send(0, kStrong);
    Pass(0.5f);
    // The fire lasts from 0.5 to 3.3 and so meets the enemy's seconds 1, 2 and 3: three times 10,
    // not 16 each. Counted from the lighting, only two full seconds would fit into 2.8.
    enemy.ProcessEffect(BuffKeysToEnemy::BURNING, 10, 2.8f, DamageFXType::None);
    Pass(0.4f);
    EXPECT_EQ(enemy.healthController->CurrentHealth(), 1000) << "at the enemy's own pace";
    Pass(5);
    EXPECT_EQ(enemy.healthController->CurrentHealth(), 970);
}

TEST_F(Damage, ALastingEffectIsSeenOnceForAsLongAsTheLongest) {
    Enemy row = kStrong;
    row.size = 10;
    EnemyModel& enemy = Send(0, row);
    // A flame shrunk to nothing is not counted, even if its object is still active.
    const auto flames = [] {
        int count = 0;
        for (const SceneObject* effect : SpawnFX::Instance().transform().Children())
            count += effect->IsActive() && effect->name == "Burning(Clone)" && effect->LocalScale().x > 0;
        return count;
    };
    // The second, shorter fire is lit at 0.1 and alone would end at 1.1. At 1.9 the flame must
    // still be there from the first, which lasts until 2.
    for (const float seconds : {2.f, 1.f}) {
        enemy.effectController->PlayFXBurning(seconds);
        EXPECT_EQ(flames(), 1);
        Pass(0.1f);
    }
    Pass(1.7f);
    EXPECT_EQ(flames(), 1);
    // Lit at 1.9, this one lasts until 2.9: seen at 2.7, gone at 3.
    enemy.effectController->PlayFXBurning(1);
    Pass(0.8f);
    EXPECT_EQ(flames(), 1) << "it was leaving when it was lit again";
    Pass(0.3f);
    EXPECT_EQ(flames(), 0);
}
