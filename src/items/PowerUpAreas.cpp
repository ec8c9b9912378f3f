/*
 * Drives areas placed on the map that heal units, speed up towers, burn enemies or push them back.
 * The healing area keeps its own countdown in OnFrame. The others share PlacedArea: Begin sets the
 * timers, GetReady opens the working time, OnFrame calls Work at each interval, and EndOfLifeTime
 * closes it and gives the object back to the pool. The storm can also end its life itself, once it
 * has covered its distance.
 */
#include "items/PowerUpAreas.h"

#include <algorithm>

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "enemies/Lines.h"
#include "runtime/animation/Animator.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "towers/TowerModel.h"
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
    // The first healing comes after a full interval, not at once.
    rest.Start(timeTracking);
    // The farewell starts half a second before the end: at 9.5 s for an activationTime of 10.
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
        // Compares squares, which saves a root; a unit exactly on the rim is still healed.
        if (!unit->IsAlive ||
            GameData::SqrDistance(unit->transform(), transform()) > healingRange * healingRange)
            continue;
        // The whole amount is given each time: 10 with a timeTracking of 2 means 10 every 2 s.
        unit->IncreaseHealth(hpPerSecond);
        // Lasts half a second beyond the interval, so the effect doesn't break off before the next
        // healing.
        SpawnFX::ShowOn(*unit, SpawnFX::EFFECT_HEAL_2, timeTracking + kLonger);
    }
}

// --- what works once in a while -----------------------------------------------------------------------------------

void PlacedArea::Begin(float range, float activationTime) {
    aoeRange = range;
    // Clears what an earlier use left behind. If isOver stayed true, EndOfLifeTime would return at
    // once and the area would never go back to the pool.
    isReady = isOver = false;
    CustomInvoke(&PlacedArea::GetReady, appearAnimDuration);
    // The appearance doesn't eat into the working time: 0.5 s of appearing and an activationTime
    // of 8 s end it after 8.5 s.
    CustomInvoke(&PlacedArea::EndOfLifeTime, appearAnimDuration + activationTime);
}

void PlacedArea::GetReady() {
    isReady = true;
    // The wait for the first Work has its own length; later ones are trackingDuration apart.
    rest.Start(untilFirstWork);
}

void PlacedArea::OnFrame() {
    if (!isReady || !rest.IsOver()) return;
    rest.Start(trackingDuration);
    Work();
}

void PlacedArea::EndOfLifeTime() {
    // Both the timer from Begin and the storm can get here. Only the first call passes, so the
    // object isn't given back twice.
    if (std::exchange(isOver, true)) return;
    isReady = false;
    Play(*this, "Disappear");
    CustomInvoke(&PlacedArea::ReturnPool, disAppearAnimDuration);
}

void PlacedArea::ReturnPool() { Pool::GiveBack(object()); }

// --- coffee -------------------------------------------------------------------------------------------------------

void SpeedUpAuraController::Init(float range, float activationTime, int speedPercentage) {
    attackSpeedIncreasePercentage = speedPercentage;
    Begin(range, activationTime);
}

void SpeedUpAuraController::Work() {
    Log::Info("Try To cast buff speed!");
    GameData::Instance().GetInRangeTowers(transform().Position(), aoeRange, listInRangeTowers);
    for (TowerModel* tower : listInRangeTowers) {
        tower->buffsHolder->AddBuff(BuffKeysToTower::INCREASE_ATTACK_SPEED_BY_PERCENTAGE,
                                    {false, float(attackSpeedIncreasePercentage), trackingDuration});
        // One frame longer than the interval, so that the effect is still there when the next Work
        // renews it.
        SpawnFX::Instance()
            .GetEffect(SpawnFX::BUFF_SPEED_ON_TOWER)
            .Init(trackingDuration + Clock::DeltaTime(), Vector2(tower->transform().Position()));
    }
}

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
    // Enemies in a tunnel are spared, and so is one that Pet1001Skill is carrying, since it sets
    // the same flag.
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
    MonsterPathData road(transform().Position());
    tow.Begin(maxEnemyAffected, aoeRange);
    for (float remaining = pushBackDistance; remaining > 0;) {
        const float way = stormSpeed * Clock::DeltaTime();
        // Taken off before TakeAlong, which thus gets the time still left: 2 units at a speed of 4
        // are 0.5 s.
        remaining -= way;
        // The minus sign moves both anchors backwards along the road, by the same step as the
        // storm. At a speed of 2, a frame of 0.02 s moves them 0.04, and a frame of no length
        // moves nothing.
        LineManager::MoveMonsterAnchor(road.firstAnchor, -way);
        LineManager::MoveMonsterAnchor(road.secondAnchor, -way);
        transform().SetPosition(road.GetCurPos());
        tow.TakeAlong(road.GetCurPos(), remaining / stormSpeed);
        tow.Pull(way);
        co_await NextFrame{};
    }
    // Ends the area as soon as the distance is covered, without waiting for the timer from Begin.
    EndOfLifeTime();
}

COMPONENT(HealingWandController) {}
COMPONENT(PlacedArea) { FIELDS(appearAnimDuration, disAppearAnimDuration, untilFirstWork, trackingDuration); }
// Names PlacedArea as its base, where the shared durations are listed, and adds no fields of its
// own.
COMPONENT(SpeedUpAuraController, PlacedArea) {}
COMPONENT(PoisonAreaController, PlacedArea) {}
COMPONENT(StormController, PlacedArea) { FIELDS(stormSpeed); }

}  // namespace varnholt
