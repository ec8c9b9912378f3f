#include "enemies/EnemyInformation.h"

#include "app/GameEventCenter.h"
#include "battle/Fixture.h"

using namespace varnholt;

// What the strip says of a tapped enemy is what its row in the table says.
TEST_F(BattleTest, ATappedEnemyIsDescribedForAWhile) {
    Begin(0);
    const auto& strip = *SceneObject::FindFirst<EnemyInformationPopup>();
    const auto select = [](int id) { GameEventCenter::Instance().Trigger(GameEventType::OnSelectEnemy, id); };
    const EnemyParameterManager& enemies = EnemyParameterManager::Instance();
    for (const int id : enemies.GetAllEnemyIds()) {
        const int level = id % 3;
        MiddleDelivery::Instance().BattleLevel = BattleLevel(level);
        select(id);
        const Enemy& row = enemies.GetEnemyParameter(id, level);
        EXPECT_TRUE(strip.panel->IsActive());
        EXPECT_EQ(strip.healthText->text, std::to_string(row.health)) << row.name;
        EXPECT_EQ(strip.magicDamage->IsActive(), row.attack_physics_max == 0) << row.name;
        EXPECT_NE(strip.magicDamage->IsActive(), strip.physicsDamage->IsActive()) << row.name;
        EXPECT_EQ(strip.magicArmor->IsActive(), row.armor_magic > 0) << row.name;
        EXPECT_NE(strip.magicArmor->IsActive(), strip.physicsArmor->IsActive()) << row.name;
    }
    select(-1);
    EXPECT_FALSE(strip.panel->IsActive());
    for (const float shown : {3.f, 5.f}) {  // the second one is read as long as the first
        select(0);
        Pass(shown, 0.1f);
        EXPECT_TRUE(strip.panel->IsActive()) << shown;
    }
    Pass(2, 0.1f);
    EXPECT_FALSE(strip.panel->IsActive()) << "the road below is free";
    Clock::SetScale(2);
    select(0);
    Pass(5, 0.1f);
    EXPECT_TRUE(strip.panel->IsActive()) << "nobody reads faster";
}
