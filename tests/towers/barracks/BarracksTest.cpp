/*
 * Plays a barracks tower in a running battle and reads the outcome from its soldiers: where they
 * stand, how many live and whom they fight. The fixture hands one table row to the towers, builds
 * a barracks and lets battle time pass. Then a test wounds soldiers, orders them elsewhere, or
 * silences, upgrades or sells the tower. Towers and soldiers are used again after they leave, so
 * several tests also look for traces of the former life. A test that wants other numbers changes
 * the row and passes it on again before it builds.
 */
#include "towers/barracks/AlliesManager.h"
#include "towers/barracks/AllyControllers.h"
#include "towers/barracks/AllyModel.h"
#include "towers/barracks/TowerSpawnAllyController.h"
#include "towers/Towers.h"

using namespace varnholt;

namespace {

// Barracks with a range of 2 world units, whose soldiers come back after 4 seconds.
class BarracksTest : public Towers {
protected:
    // The row below already has its values here, because member initialisers run before the
    // constructor's body.
    BarracksTest() { SetRows(row); }

    // Sets the number of soldiers before the tower is built, then waits 2 seconds so that they
    // stand at their posts when the caller looks.
    static TowerSpawnAllyController& Barracks(int level = 0, int spot = 0) {
        TowerModel& tower = *SpawnTower::Instance().Get(1, level);
        tower.towerSpawnAllyController->desiredAlliesNumber = 3;
        Build(tower, spot);
        Pass(2);
        return *tower.towerSpawnAllyController;
    }
    // Writes one entry per slot, in slot order, as hundredths of a world unit. Rounding makes
    // positions comparable as text: x 0.4 and y -0.22 become "40,-22 ". An empty slot becomes "-
    // ", so the text also shows who is missing.
    static std::string Places(const TowerSpawnAllyController& barracks) {
        std::string places;
        for (const AllyModel* ally : barracks.listAllyControl) {
            if (!ally) {
                places += "- ";
                continue;
            }
            const Vector3 at = ally->transform().Position();
            places +=
                std::to_string(std::lround(at.x * 100)) + "," + std::to_string(std::lround(at.y * 100)) + " ";
        }
        return places;
    }
    // Enough for a soldier in the strongest armour: if 95 percent is kept off, about 500 still
    // arrives against 100 health. The blow is ranged because a full dodge chance stops melee blows
    // but not these, as the last test shows.
    static void Beat(AllyModel& ally) { ally.ProcessDamage(DamageType::Range, {.physicsDamage = 9999}); }

    // Lengths count 80 to a world unit and times are in milliseconds, so 160 is a range of 2 and
    // 4000 a wait of 4 seconds.
    Tower row{.reload = 4000,
              .attackRangeMax = 160,
              .damage_Physics_min = 10,
              .damage_Physics_max = 10,
              .unit_health = 100,
              .unit_attackCooldown = 1000,
              .unit_attack_range_min = 30,
              .unit_attack_range_average = 80,
              .unit_moveSpeed = 400};
};

}  // namespace

TEST_F(BarracksTest, GuardsAPlaceOnTheRoadAndReplacesTheFallenTogether) {
    TowerSpawnAllyController& barracks = Barracks();
    const std::string post = Places(barracks);
    EXPECT_EQ(post, "0,22 40,-22 -40,-22 ");
    EXPECT_EQ(barracks.listAllyControl[0]->Id, 4001);

    // The wait begins with the first to fall, and the second does not prolong it. The first falls
    // at 0 and the third slot empties at 3 seconds. At 3.9 one soldier is alive, and at 4.1 all
    // three are.
    Beat(*barracks.listAllyControl[0]);
    Pass(3);
    Beat(*barracks.listAllyControl[2]);
    EXPECT_EQ(Places(barracks), "- 40,-22 - ");
    Pass(0.9f);
    EXPECT_EQ(barracks.GetNumberOfLivingAllies(), 1);
    Pass(0.2f);
    EXPECT_EQ(barracks.GetNumberOfLivingAllies(), 3) << "both, though one has just fallen";
    Pass(1);
    EXPECT_EQ(Places(barracks), post);
    // If the wait ran on while the group was complete, these 10 seconds would use it up and the
    // next fallen soldier would be replaced at once.
    Pass(10);
    Beat(*barracks.listAllyControl[1]);
    Pass(3.9f);
    EXPECT_EQ(barracks.GetNumberOfLivingAllies(), 2) << "the time of a complete group stood still";
}

TEST_F(BarracksTest, SoldiersFightAndStandAsTheTableSays) {
    // With equal bounds the damage roll has one possible result.
    row.damage_Physics_min = row.damage_Physics_max = 20;
    row.unit_armor_magic = 50;
    SetRows(row);
    AllyModel& soldier = *Barracks().listAllyControl[0];
    EnemyModel& enemy = Stand(soldier.transform().Position());
    soldier.AddTarget(&enemy);
    // Strikes directly, without waiting for the soldier's attack to come round.
    soldier.OnHitEnemy();
    EXPECT_EQ(Lost(enemy), 33);
    // Magic armour of 50 halves the 60, so 30 of the 100 health is lost.
    soldier.ProcessDamage(DamageType::Range, {.magicDamage = 60});
    EXPECT_EQ(soldier.GetCurHp(), 100 - 30);
}

// Only one of them reaches it from his post.
TEST_F(BarracksTest, NobodyWatchesAComradeFight) {
    TowerSpawnAllyController& barracks = Barracks();
    const Vector3 post = barracks.listAllyControl[2]->transform().Position();
    // The third soldier stands at -0.4, so the enemy is at -1.35. That is 0.95 from him, but about
    // 1.42 and 1.75 from the other two. The large health keeps the enemy alive while they all
    // gather.
    EnemyModel& enemy = Stand(Vector2(post) - Vector2{0.95f, 0}, {.health = 100'000, .lifeCount = 1});
    Pass(3);
    int fighting = 0;
    for (const AllyModel* ally : barracks.listAllyControl) fighting += ally->GetCurrentTarget() == &enemy;
    EXPECT_EQ(fighting, 3);
}

TEST_F(BarracksTest, SomeAreReplacedAtOnce) {
    row.ignoreReloadChance = 100;
    SetRows(row);
    TowerSpawnAllyController& barracks = Barracks();
    Beat(*barracks.listAllyControl[1]);
    // Far less than the 4 seconds of the row, so a soldier who is back by now did not wait for
    // them.
    Pass(0.04f);
    EXPECT_EQ(barracks.GetNumberOfLivingAllies(), 3);
}

// Its menu may be open when it is silenced: then it can still be sold, and serves again elsewhere.
TEST_F(BarracksTest, SendsNobodyWhileItIsSilent) {
    TowerSpawnAllyController& barracks = Barracks();
    TowerModel& tower = *barracks.towerModel;
    tower.buffsHolder->AddBuff(BuffKeysToTower::Silent, {false, 1, 10});
    Beat(*barracks.listAllyControl[0]);
    // The 4 seconds are long over, but the silence lasts 10. The soldier is back by 14.2 seconds,
    // which fits a wait of 4 seconds after the silence ends.
    Pass(9);
    EXPECT_EQ(barracks.GetNumberOfLivingAllies(), 2);
    Pass(5.2f);
    EXPECT_EQ(barracks.GetNumberOfLivingAllies(), 3);

    tower.buffsHolder->AddBuff(BuffKeysToTower::Silent, {false, 1, 10});
    tower.Sell();
    Pass(0.1f);
    EXPECT_TRUE(battle.ListActiveAlly.empty());
    // The sold tower is handed out again as the same object, which is why the reference from
    // before the sale can be used below. The new silence had nearly 10 seconds left, so the sale
    // or the new building must have ended it. The second spot lies 3 units to the right, hence 300
    // in place of 0.
    ASSERT_EQ(&Barracks(0, 1), &barracks);
    EXPECT_FALSE(tower.IsSilent);
    EXPECT_EQ(Places(barracks), "300,22 340,-22 260,-22 ");
}

TEST_F(BarracksTest, SoldiersGoWhereThePlayerSendsThemAndTheNextLevelFollows) {
    TowerSpawnAllyController& barracks = Barracks();
    const TowerSpawnAllyController& other = Barracks(0, 1);
    const auto send = [&](Vector2 place) {
        AlliesManager::Instance().MoveAlliesToAssignedPosition(barracks.towerModel, place);
        Pass(2);
    };
    const std::string before = Places(barracks), others = Places(other);
    send({2, 0});
    EXPECT_EQ(Places(barracks), before) << "just out of reach";
    // The whole formation moves by the same amount: 1.9 up turns 22 into 212 and -22 into 168.
    send({0, 1.9f});
    EXPECT_EQ(Places(barracks), "0,212 40,168 -40,168 ");
    EXPECT_EQ(Places(other), others);

    // Copied before the upgrade, so the check below sees the first three soldiers whatever becomes
    // of the old barracks' own list.
    const std::array soldiers = barracks.listAllyControl;
    barracks.towerModel->Upgrade(0);
    Pass(0.1f);
    for (const AllyModel* ally : soldiers) EXPECT_FALSE(ally->object().IsActive());
    Pass(2);
    // The upgraded tower is a different object and stands last in the list of active towers.
    const TowerSpawnAllyController& next = *battle.ListActiveTower.back()->towerSpawnAllyController;
    EXPECT_EQ(Places(next), "0,212 40,168 -40,168 ");
    EXPECT_EQ(next.listAllyControl[0]->Id, 4011);
    // Three of the new level and three of the other barracks. The old soldiers no longer count.
    EXPECT_EQ(battle.ListActiveAlly.size(), 6u);

    battle.ListActiveTower.back()->Sell();
    ASSERT_EQ(&Barracks(), &barracks);
    EXPECT_EQ(Places(barracks), before) << "a new tower knows no old orders";
}

TEST_F(BarracksTest, AnUpgradeAtOnceSpawnsOneGroup) {
    TowerModel& tower = Build(1);
    Pass(0.1f);
    // The first barracks is replaced a tenth of a second after it was built, so a spawn still
    // pending there would bring the count to 6.
    tower.Upgrade(0);
    Pass(2);
    EXPECT_EQ(battle.ListActiveAlly.size(), 3u);
}

// What a branch has taught counts for one life.
TEST_F(BarracksTest, SkillsReachThoseWhoAreThere) {
    row.unit_dodge_chance = 20;
    row.ignoreArmorChance = 10;
    row.unit_armor_physics = 30;
    SetRows(row);
    TowerSpawnAllyController& barracks = Barracks();
    AllyModel& ally = *barracks.listAllyControl[0];
    EXPECT_EQ(ally.GetDodgeChance(), 0) << "nobody has taught it yet";
    // Returns the health lost to a blow of 10, so the results below can be read as tenths of it.
    const auto lose = [&](DamageType type) {
        const int before = ally.GetCurHp();
        ally.ProcessDamage(type, {.physicsDamage = 10});
        return before - ally.GetCurHp();
    };
    EXPECT_EQ(lose(DamageType::Melee), 7);
    // The row's chance of 20 counts only from here on. With the 80 it makes 100, so every melee
    // blow is dodged and the outcome needs no luck.
    barracks.UnlockDodgeAbility(80);
    barracks.UnlockIgnoreArmorAbility(15);
    // Adds to the 30 percent of the row, which would make 120. At the limit of 95 percent half a
    // point of the 10 is left, and 1 is lost.
    barracks.AddPassiveArmor(0.9f, 0);
    barracks.UnlockRangeAttackAbility(2);
    EXPECT_EQ(lose(DamageType::Melee), 0);
    EXPECT_EQ(lose(DamageType::Range), 1) << "armour of 95 percent at most";
    // The 10 of the row and the 15 that were taught.
    EXPECT_EQ(ally.GetIgnoreArmorChance(), 25);
    EXPECT_TRUE(ally.IsRanger());
    EXPECT_EQ(ally.GetRangerRange(), 2);

    Beat(ally);
    Pass(8);
    ASSERT_EQ(barracks.GetNumberOfLivingAllies(), 3);
    // The fallen soldier may come back in any slot, so he is looked up by his address.
    for (AllyModel* again : barracks.listAllyControl)
        if (again == &ally) {
            EXPECT_EQ(ally.GetDodgeChance() + ally.GetIgnoreArmorChance(), 0);
            EXPECT_FALSE(ally.IsRanger());
        }
}
