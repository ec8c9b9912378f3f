/*
 * Drags enemies back along their way. Begin empties both lists, TakeAlong may then be called again
 * and again as the place moves, and Pull shifts those still held. `met` keeps everyone ever taken,
 * which sets the limit and prevents a second catch, while `taken` shrinks as enemies drop out.
 */
#include "enemies/Tow.h"

#include <algorithm>
#include <ranges>

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Backwards.h"
#include "units/Targeting.h"

namespace varnholt {

void Tow::Begin(int newMost, float newReach) {
    most = newMost;
    reach = newReach;
    taken.clear();
    met.clear();
}

bool Tow::CanBeTaken(const EnemyModel& enemy) {
    return enemy.curState != EntityStateEnum::EnemySpecialState && !enemy.OriginalParameter.isBoss &&
           enemy.monsterPathData;
}

void Tow::TakeAlong(const Vector3& place, float seconds) {
    for (EnemyModel* enemy : Backwards(GameData::Instance().ListActiveEnemy)) {
        // Counts `met` and not `taken`, so an enemy that breaks loose frees no room for another.
        if (int(met.size()) >= most) return;
        if (GameData::SqrDistance(enemy->transform().Position(), place) > reach * reach ||
            !CanBeTaken(*enemy) || std::ranges::find(met, enemy) != met.end())
            continue;
        met.push_back(enemy);
        taken.push_back(enemy);
        enemy->SetSpecialStateDuration(seconds);  // its legs go on as if it got anywhere
        enemy->GetFSMController()->OnInput(StateInputType::SpecialState);
    }
}

void Tow::Pull(float way) {
    // Drops whoever is gone, has no path or has left the special state, before PushBack moves the
    // rest.
    std::erase_if(taken, [](EnemyModel* enemy) {
        return !GameTools::IsValidEnemy(enemy) || !enemy->monsterPathData ||
               enemy->GetFSMController()->GetCurrentStateEnum() != EntityStateEnum::EnemySpecialState;
    });
    for (EnemyModel* enemy : taken) GameTools::PushBack(*enemy, way);
}

}  // namespace varnholt
