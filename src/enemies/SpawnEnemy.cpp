#include "enemies/SpawnEnemy.h"

#include "app/Config.h"
#include "app/MiddleDelivery.h"
#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "runtime/scene/Template.h"
#include "units/Targeting.h"

namespace varnholt {

static const SceneObject& TemplateOf(int id) { return Template::Load("Enemies/enemy_" + std::to_string(id)); }

void SpawnEnemy::InitPoolEnemies() {
    for (const int id : GameData::Instance().ListEnemyID) InitAdditionEnemy(id);
}

void SpawnEnemy::InitAdditionEnemy(int enemyID) { Pool::Register(TemplateOf(enemyID), 1); }

EnemyModel* SpawnEnemy::Get(int id) {
    if (id < 0) {
        Log::Error("Input ID < 0");
        return nullptr;
    }
    SceneObject& object = Pool::For(TemplateOf(id)).Take();
    object.SetParent(&transform());
    object.SetLocalScale(1);
    object.SetLocalAngles({});
    auto* enemy = object.GetComponent<EnemyModel>();
    GameData::Instance().AddEnemyToListActiveEnemy(enemy);
    return enemy;
}

EnemyModel* SpawnEnemy::SpawnAdditionEnemyAtGate(int id, int gate) {
    EnemyModel* enemy = Get(id);
    if (!enemy) return nullptr;
    enemy->SetDataStartRun(id, int(MiddleDelivery::Instance().BattleLevel), gate,
                           Random::Range(0, Config::Instance().LineCount));
    enemy->GetFSMController();  // begins to walk
    return enemy;
}

EnemyModel* GameTools::SummonEnemy(int enemyId, int gate) {
    return SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(enemyId, gate);
}

Routine SpawnEnemy::Push(Ref<EnemyModel> enemy, float delayTime) {
    co_await Seconds(delayTime);
    if (enemy) Pool::GiveBack(enemy->object());
}

COMPONENT(SpawnEnemy) {}

}  // namespace varnholt
