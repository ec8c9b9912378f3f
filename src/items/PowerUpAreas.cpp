#include "items/PowerUpAreas.h"

#include <algorithm>

#include "enemies/EnemyModel.h"
#include "runtime/animation/Animator.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "units/CharacterModel.h"
#include "units/Effects.h"
#include "units/Targeting.h"

namespace varnholt {

static void Play(const Component& area, const std::string& state) {
    const Ref<Animator> animator = area.GetComponent<Animator>();
    animator->Play(state);
}

// --- soup ---------------------------------------------------------------------------------------------------------

void HealingWandController::Init(float activationTime, int hp, float range, float seconds) {
    constexpr float kFarewell = 0.5f;
    hpPerSecond = hp;
    healingRange = range;
    timeTracking = seconds;
    rest.Start(timeTracking);
    CustomInvoke(&HealingWandController::End, activationTime - kFarewell);
}

void HealingWandController::End() { Play(*this, "End"); }

void HealingWandController::OnFrame() {
    if (!rest.IsOver()) return;
    rest.Start(timeTracking);
    Heal();
}

void HealingWandController::Heal() {
    constexpr float kLonger = 0.5f;
    // By copy: who is healed may bring others.
    const std::vector<CharacterModel*> units = GameData::Instance().ListActiveAlly;
    for (CharacterModel* unit : units) {
        if (!unit->IsAlive ||
            GameData::SqrDistance(unit->transform(), transform()) > healingRange * healingRange)
            continue;
        unit->IncreaseHealth(hpPerSecond);
        SpawnFX::ShowOn(*unit, SpawnFX::EFFECT_HEAL_2, timeTracking + kLonger);
    }
}

// --- what works once in a while -----------------------------------------------------------------------------------

void PlacedArea::Begin(float range, float activationTime) {
    aoeRange = range;
    isReady = isOver = false;
    CustomInvoke(&PlacedArea::GetReady, appearAnimDuration);
    CustomInvoke(&PlacedArea::EndOfLifeTime, appearAnimDuration + activationTime);
}

void PlacedArea::OnFrame() {
    if (!isReady || !rest.IsOver()) return;
    rest.Start(trackingDuration);
    Work();
}

void PlacedArea::EndOfLifeTime() {
    if (std::exchange(isOver, true)) return;
    isReady = false;
    Play(*this, "Disappear");
    CustomInvoke(&PlacedArea::ReturnPool, disAppearAnimDuration);
}

void PlacedArea::ReturnPool() { Pool::GiveBack(object()); }

// --- cheese -------------------------------------------------------------------------------------------------------

void PoisonAreaController::Init(float range, float activationTime, int damage) {
    burnDamage = damage;
    Begin(range, activationTime);
}

// A little longer than until the next time, so that nobody stops burning in between.
void PoisonAreaController::Work() {
    std::vector<EnemyModel*> enemies;
    GameTools::GetListEnemiesInRange(transform().Position(),
                                     {.targetType = {.isGround = true, .isAir = true}, .aoeRange = aoeRange},
                                     enemies);
    for (EnemyModel* enemy : enemies)
        if (GameTools::IsValidEnemy(enemy) && !enemy->IsInTunnel)
            enemy->ProcessEffect(BuffKeysToEnemy::BURNING, burnDamage, trackingDuration + Clock::DeltaTime(),
                                 DamageFXType::Poison1);
}

// --- whirlwind ----------------------------------------------------------------------------------------------------

void StormController::Init(float range, float activationTime, float distance, int maxEnemies) {
    pushBackDistance = distance;
    maxEnemyAffected = maxEnemies;
    Begin(range, activationTime);
}

Routine StormController::PushbackSequence() {
    std::optional<MonsterPathAnchor> place = LineManager::Current->FindNearestLine(transform().Position());
    if (!place) co_return;
    pushedbackEnemies.clear();
    collidedFlag.clear();
    for (float remaining = pushBackDistance; remaining > 0;) {
        const float way = stormSpeed * Clock::DeltaTime();
        remaining -= way;
        LineManager::MoveMonsterAnchor(*place, -way);
        transform().SetPosition(place->pos());
        FindCollidedEnemies(place->pos(), remaining / stormSpeed);
        Drag(way);
        co_await NextFrame{};
    }
    EndOfLifeTime();
}

void StormController::FindCollidedEnemies(const Vector3& place, float pushTime) {
    if (int(collidedFlag.size()) >= maxEnemyAffected) return;
    const std::vector<EnemyModel*> enemies = GameData::Instance().ListActiveEnemy;
    for (EnemyModel* enemy : enemies) {
        if (GameData::SqrDistance(enemy->transform().Position(), place) > aoeRange * aoeRange ||
            enemy->OriginalParameter.isBoss || enemy->curState == EntityStateEnum::EnemySpecialState ||
            std::ranges::count(collidedFlag, enemy->InstanceId()))
            continue;
        EntityFSMController* machine = enemy->GetFSMController();
        if (!machine) continue;
        pushedbackEnemies.push_back(enemy);
        collidedFlag.push_back(enemy->InstanceId());
        enemy->SetSpecialStateDuration(pushTime);
        machine->OnInput(StateInputType::SpecialState);
    }
}

void StormController::Drag(float way) {
    std::erase_if(pushedbackEnemies, [](const EnemyModel* enemy) { return !GameTools::IsValidEnemy(enemy); });
    for (EnemyModel* enemy : pushedbackEnemies)
        if (enemy->monsterPathData) LineManager::RequestMove(*enemy, *enemy->monsterPathData, -way);
}

COMPONENT(HealingWandController) {}
COMPONENT(PlacedArea) { FIELDS(appearAnimDuration, disAppearAnimDuration, trackingDuration); }
COMPONENT(PoisonAreaController, PlacedArea) {}
COMPONENT(StormController, PlacedArea) { FIELDS(stormSpeed); }

}  // namespace varnholt
