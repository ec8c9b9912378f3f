/*
 * Gives towers in range a short attack-speed buff again and again until its time is up. Init
 * schedules both the start and the end; in between OnFrame casts whenever the countdown has run
 * out, and EndOfLifeTime plays the closing animation before the object goes back to its pool.
 */
#include "towers/SpeedUpAura.h"

#include "battle/GameData.h"
#include "runtime/animation/Animator.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "towers/SpawnTower.h"
#include "towers/TowerModel.h"
#include "units/Effects.h"

namespace varnholt {

void SpeedUpAuraController::Init(float range, float activeSeconds, int speedPercentage) {
    aoeRange = range;
    attackSpeedIncreasePercentage = speedPercentage;
    isReady = false;
    CustomInvoke(&SpeedUpAuraController::GetReady, appearAnimDuration);
    // Counted from the end of the appear animation, so activeSeconds is the full working time: 0.5
    // and 10 give an end after 10.5 seconds.
    CustomInvoke(&SpeedUpAuraController::EndOfLifeTime, appearAnimDuration + activeSeconds);
}

void SpeedUpAuraController::GetReady() {
    isReady = true;
    untilNext.Start(trackingDuration);
}

void SpeedUpAuraController::OnFrame() {
    if (isReady && untilNext.IsOver()) TryToCastBuff();
}

void SpeedUpAuraController::TryToCastBuff() {
    Log::Info("Try To cast buff speed!");
    untilNext.Start(trackingDuration);
    GameData::Instance().GetInRangeTowers(transform().Position(), aoeRange, listInRangeTowers);
    for (TowerModel* tower : listInRangeTowers) {
        tower->buffsHolder->AddBuff(BuffKeysToTower::INCREASE_ATTACK_SPEED_BY_PERCENTAGE,
                                    {false, float(attackSpeedIncreasePercentage), trackingDuration});
        // Lasts one frame longer than the buff, so it still shows when the next cast comes.
        SpawnFX::Instance()
            .GetEffect(SpawnFX::BUFF_SPEED_ON_TOWER)
            .Init(trackingDuration + Clock::DeltaTime(), Vector2(tower->transform().Position()));
    }
}

void SpeedUpAuraController::EndOfLifeTime() {
    // Stops the casts while the closing animation runs.
    isReady = false;
    listInRangeTowers.clear();
    Ensure<Animator>().Play("Disappear");
    CustomInvoke(&SpeedUpAuraController::ReturnPool, disAppearAnimDuration);
}

void SpeedUpAuraController::ReturnPool() { SpawnTower::Instance().Push(object()); }

COMPONENT(SpeedUpAuraController) { FIELDS(trackingDuration, appearAnimDuration, disAppearAnimDuration); }

}  // namespace varnholt
