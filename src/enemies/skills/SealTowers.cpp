/*
 * Silences up to maxTowers towers near an enemy that is on its way. FindTowers runs while the
 * skill decides whether it is needed and leaves its choice in nearestTowers; CastSkill works from
 * a copy of that list. Seal then puts two buffs on a tower and lays the effect over it, and the
 * second buff hides the tower from later searches.
 */
#include "enemies/skills/SealTowers.h"

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "towers/TowerModel.h"
#include "units/Effects.h"
#include "units/TableUnits.h"

namespace varnholt {

void LogicEnemySkillSealTowers::OnAppear() { rest.Start(activateAtStart ? 0 : coolDownTime); }

void LogicEnemySkillSealTowers::OnStart() { Pool::Register(*sealEffectTemplate, 0); }

bool LogicEnemySkillSealTowers::IsAwake() const { return IsEnemyAlive() && !GameData::Instance().IsGameOver; }

// On a tower that was sealed, also for a while afterwards: several enemies together don't silence it for good.
constexpr std::string_view kLeaveAlone = "LeaveAlone";

bool LogicEnemySkillSealTowers::FindTowers() {
    const GameData& battle = GameData::Instance();
    const Vector2 here = enemyModel->transform().Position();
    battle.GetInRangeTowers(here, InUnits(rangeInPixel), inRangeTowers);
    // Has to come before the nearest are picked, or towers left alone would take up some of the
    // maxTowers places.
    std::erase_if(inRangeTowers,
                  [](const TowerModel* tower) { return tower->buffsHolder->ContainsBuffKey(kLeaveAlone); });
    battle.GetNearestTowers(here, maxTowers, inRangeTowers, nearestTowers, towersSquaredDistances);
    return !nearestTowers.empty();
}

// What is on its way lands, whatever becomes of the enemy.
Routine LogicEnemySkillSealTowers::CastSkill() {
    onStartAttack.Dispatch();
    // FindTowers refills nearestTowers, and a tower may go during the wait. So the cast keeps
    // references of its own and skips the empty ones.
    const std::vector<Ref<TowerModel>> towers(nearestTowers.begin(), nearestTowers.end());
    enemyModel->ToSpecialAttack(attackAnimationDuration);
    co_await Seconds{attackAnimationDuration / 2};
    for (TowerModel* tower : towers)
        if (tower) Seal(*tower);
    rest.Start(coolDownTime);
    onFinishAttack.Dispatch();
}

void LogicEnemySkillSealTowers::Seal(TowerModel& tower) const {
    constexpr float kLower = 0.05f;
    tower.buffsHolder->AddBuff(silentBuffKey, {.isPositive = false, .value = 1, .duration = effectTime});
    // Both buffs start together. With an effectTime of 3, the tower is silent for 3 and passed
    // over for 6, which leaves it 3 to work in.
    tower.buffsHolder->AddBuff(kLeaveAlone, {.isPositive = false, .value = 1, .duration = 2 * effectTime});
    EffectController& seal = SpawnFX::Instance().GetEffect(sealEffectTemplate->name);
    seal.Init(effectTime, Vector2(tower.transform().Position()) - Vector2{0, kLower});
    seal.SetLayerOverTarget(tower.object());
}

COMPONENT(LogicEnemySkillSealTowers) {
    FIELDS(coolDownTime, maxTowers, effectTime, rangeInPixel, silentBuffKey, activateAtStart,
           attackAnimationDuration, sealEffectTemplate, onStartAttack, onFinishAttack);
}

}  // namespace varnholt
