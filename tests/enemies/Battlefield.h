// A battle on a level road from (-5, 0) to (5, 0), with enemies whose numbers the test sets.
#pragma once

#include <gmock/gmock.h>

#include "app/Config.h"
#include "app/GameEventCenter.h"
#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "enemies/SpawnEnemy.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Template.h"
#include "save/Fixture.h"

namespace varnholt {

class Battlefield : public ProgressTest {
protected:
    Battlefield() {
        Random::Seed(1);
        table = {};
        Config::Instance().LineCount = 1;
        SceneObject::Copy(Template::FromText("road", R"({"components": {"LineManager": {}}, "children": {
            "gate": {"components": {"MapGateController": {}}, "children": {
                "line": {"position": [-5, 0], "components": {"LinePath": {"waypoints": [[5, 0]]}}}}}}})"));
    }
    ~Battlefield() override {
        const std::vector<SceneObject*> roots = SceneObject::Roots();
        for (SceneObject* root : roots)
            if (!root->IsKeptAcrossScenes()) root->Destroy();
        table = shipped;
        Config::Instance().LineCount = 0;
    }

    // One of that kind, at the beginning of the road. All kinds have these numbers on all levels.
    EnemyModel& Send(int id, Enemy row = {.health = 100, .speed = 80, .lifeTaken = 1, .lifeCount = 1}) {
        table = {};
        for (row.id = 0; Template::Exists("Enemies/enemy_" + std::to_string(row.id)); ++row.id)
            for (row.level = 0; row.level < 3; ++row.level) table.SetEnemyParameter(row);
        return *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(id, 0);
    }
    static void Pass(float seconds, float step = 0.02f) {
        for (float passed = 0; passed < seconds - step / 2; passed += step) App::Frame(step);
    }

    // Itself and all that will ever come out of it.
    static int LivesOf(int id) { return id == 10 ? 3 : id == 12 ? 7 : id == 24 ? 4 : 1; }
    // Also those who come out of others.
    void BeatEverybody() {
        for (int round = 0; round < 4 && !battle.IsNoEnemyLeft(); ++round) {
            const std::vector<EnemyModel*> enemies = battle.ListActiveEnemy;
            for (EnemyModel* enemy : enemies)
                enemy->ProcessDamage(DamageType::Range, {.physicsDamage = 99'999});
            Pass(3);
        }
    }

    EnemyParameterManager& table = EnemyParameterManager::Instance();
    const EnemyParameterManager shipped = table;
    GameData& battle = GameData::Instance();
};

}  // namespace varnholt
