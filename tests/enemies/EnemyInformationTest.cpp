/*
 * Selects enemies and checks that one marker at most is shown and that the strip tells the row of
 * the selected enemy at the battle's level. The first test goes the whole way from the finger to
 * the marker; the second raises OnSelectEnemy itself, with an enemy's id, or -1 for nobody.
 */
#include "enemies/EnemyInformation.h"

#include "app/GameEventCenter.h"
#include "battle/Fixture.h"
#include "data/Texts.h"
#include "data/UnitAbilitiesRanking.h"
#include "enemies/SpawnEnemy.h"
#include "units/Effects.h"

using namespace varnholt;

TEST_F(BattleTest, OneTappedEnemyAtMostIsMarked) {
    Begin(0);
    const auto tap = [](Vector2 place) {
        hand::Tap(place);
        App::Frame(0.02f);
        return std::ranges::count_if(
            SpawnFX::Instance().transform().Children(), [](const SceneObject* effect) {
                return effect->IsActive() && effect->name == "SelectEnemyIndicator(Clone)";
            });
    };
    // The second enemy is tapped while the marker of the first may still be there, so the count
    // stays at 1 only if the old one goes.
    for (int i = 0; i < 2; ++i) {
        const EnemyModel& enemy = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(0, 0);
        Pass(2);
        EXPECT_EQ(tap(Vector2(enemy.transform().Position()) + Vector2{0, 0.3f}), 1);
    }
    EXPECT_EQ(tap({0, 3}), 0) << "nobody stands there";
}

// What the strip says of a tapped enemy is what its row in the table says.
TEST_F(BattleTest, ATappedEnemyIsDescribedForAWhile) {
    Begin(0);
    const auto& strip = *SceneObject::FindFirst<EnemyInformationPopup>();
    const auto select = [](int id) { GameEventCenter::Instance().Trigger(GameEventType::OnSelectEnemy, id); };
    const EnemyParameterManager& enemies = EnemyParameterManager::Instance();
    for (const int id : enemies.GetAllEnemyIds()) {
        // The level changes with the id, so that rows of different levels are compared. It has to
        // be set before the selection.
        const int level = id % 3;
        MiddleDelivery::Instance().BattleLevel = BattleLevel(level);
        select(id);
        const Enemy& row = enemies.GetEnemyParameter(id, level);
        EXPECT_TRUE(strip.panel->IsActive());
        EXPECT_EQ(strip.enemyAvatar->sprite.Path(), "enemy_" + std::to_string(id) + "/portrait");
        EXPECT_EQ(strip.nameText->text, EnemyDescription::Instance().GetEnemyName(id));
        EXPECT_EQ(strip.healthText->text, std::to_string(row.health)) << row.name;
        EXPECT_EQ(strip.magicDamage->IsActive(), row.attack_physics_max == 0) << row.name;
        EXPECT_NE(strip.magicDamage->IsActive(), strip.physicsDamage->IsActive()) << row.name;
        EXPECT_EQ(strip.magicArmor->IsActive(), row.armor_magic > 0) << row.name;
        EXPECT_NE(strip.magicArmor->IsActive(), strip.physicsArmor->IsActive()) << row.name;
        EXPECT_EQ(strip.armorText->text, UnitAbilitiesRanking::Instance().GetArmorDescriptionByValue(
                                             row.armor_magic > 0 ? row.armor_magic : row.armor_physics))
            << row.name;
        // Of physics and magic the larger number is told at either end: 10 to 20 physics without
        // magic reads "10-20".
        EXPECT_EQ(strip.damageText->text,
                  std::to_string(std::max(row.attack_physics_min, row.attack_magic_min)) + "-" +
                      std::to_string(std::max(row.attack_physics_max, row.attack_magic_max)))
            << row.name;
        EXPECT_EQ(strip.lifeTakenText->text, std::to_string(row.lifeTaken)) << row.name;
    }
    select(-1);
    EXPECT_FALSE(strip.panel->IsActive());
    // The second selection comes while the strip is open and must start its time anew. Counted on
    // from the first, it would be at 8 seconds after the 5, past the 7 at which it is found closed
    // below.
    for (const float shown : {3.f, 5.f}) {  // the second one is read as long as the first
        select(0);
        Pass(shown, 0.1f);
        EXPECT_TRUE(strip.panel->IsActive()) << shown;
    }
    Pass(2, 0.1f);
    EXPECT_FALSE(strip.panel->IsActive()) << "the road below is free";
    // At double speed the five seconds would count as ten and the strip would be closed, if it
    // went by the battle's pace.
    Clock::SetScale(2);
    select(0);
    Pass(5, 0.1f);
    EXPECT_TRUE(strip.panel->IsActive()) << "nobody reads faster";
}
