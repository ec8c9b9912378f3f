// Towers on a battlefield with two build spots, at (0, 0) and (3, 0). The test says what stands in their rows
// of the table, and where the enemies are.
#pragma once

#include "enemies/Battlefield.h"
#include "runtime/scene/Describe.h"
#include "towers/BulletModel.h"
#include "towers/SpawnBullet.h"
#include "towers/SpawnTower.h"
#include "towers/TowerAttack.h"
#include "towers/TowerFindEnemyController.h"
#include "towers/TowerModel.h"
#include "towers/ui/BuildRegion.h"

namespace varnholt {

class Towers : public Battlefield {
protected:
    Towers() {
        for (const float x : {0.f, 3.f}) SceneObject::Copy(Template::Load("Maps/spot"), nullptr, {x, 0});
        SetRows({.price = 100,
                 .reload = 1000,
                 .attackRangeMax = 160,
                 .damage_Physics_min = 10,
                 .damage_Physics_max = 10,
                 .isRoundAttack = true,
                 .isAirAttack = true,
                 .value = 60});
        battle.Money = 1000;
    }
    ~Towers() override { rows = shippedRows; }

    // All towers have these numbers, but each level costs 10 more than the one before and is worth as much
    // more.
    void SetRows(const Tower& numbers) {
        rows = {};
        for (int id = 0; id < 5; ++id)
            for (int level = 0; level < 5; ++level) {
                Tower row = numbers;
                row.id = id;
                row.level = level;
                row.price += 10 * level;
                row.value += 10 * level;
                rows.SetTowerParameter(row);
            }
    }

    static TowerModel& Build(TowerModel& tower, int spot = 0) {
        tower.StartBuild(tower.id, tower.level, spot);
        tower.Appear();
        tower.transform().SetPosition(
            BuildRegionManager::Instance().listRegions.at(size_t(spot))->transform().Position());
        return tower;
    }
    static TowerModel& Build(int id, int level = 0, int spot = 0) {
        return Build(*SpawnTower::Instance().Get(id, level), spot);
    }
    // A tower that only the test knows. `components` are those beside the model and the buffs.
    static TowerModel& BuildOwn(const std::string& components, const std::string& children = "") {
        const SceneObject& source =
            Template::FromText("own", R"({"components": {"TowerModel": {}, "BuffsHolder": {}, )" +
                                          components + R"(}, "children": {)" + children + "}}");
        return Build(*Pool::For(source).Take().GetComponent<TowerModel>());
    }

    // One attack, and no other.
    static void Attack(TowerModel& tower, float frame = 0.02f) {
        tower.towerAttackController->reload.Start(0);
        Pass(2 * frame, frame);
        tower.towerAttackController->reload.Start(99);
    }

    // An enemy that stays where it is put.
    EnemyModel& Stand(Vector2 place, const Enemy& row = {.health = 1000, .lifeCount = 1}) {
        EnemyModel& enemy = Send(0, row);
        enemy.SetEnabled(false);
        enemy.transform().SetPosition(place);
        enemy.preMovePos = place;
        return enemy;
    }
    static int Lost(const EnemyModel& enemy) {
        return enemy.healthController->OriginHealth - enemy.healthController->CurrentHealth();
    }

    TowerParameter& rows = TowerParameter::Instance();
    const TowerParameter shippedRows = rows;
};

}  // namespace varnholt
