/*
 * Four enemy tricks that need no casting routine and don't depend on each other. Clearing buffs is
 * set off by a change of buffs and limited by a countdown; exploding is checked in each frame
 * against the current target. Spawning another enemy and leaving the underground happen when their
 * public methods are called from outside. All of them act through the shared enemyModel.
 */
#include "enemies/skills/Tricks.h"

#include <cmath>

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "enemies/SpawnEnemy.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "units/CharacterModel.h"
#include "units/Effects.h"

namespace varnholt {

// --- shaking things off ------------------------------------------------------------------------------------

void LogicEnemySkillClearBuff::Initialize() {
    enemyModel->buffsHolder->OnBuffValueChanged.Add(*this, &LogicEnemySkillClearBuff::OnBuffValueChanged);
}

void LogicEnemySkillClearBuff::OnAppear() { rest.Start(activeAtStart ? 0 : coolDownTime); }

void LogicEnemySkillClearBuff::OnFrame() {
    if (!IsEnemyAlive() || GameData::Instance().IsGameOver) rest.Hold();
}

void LogicEnemySkillClearBuff::OnBuffValueChanged(std::string_view, bool) {
    // A change during the rest is dropped and not kept for later: a buff that came then stays
    // until it ends or until another change arrives after the rest.
    if (!rest.IsOver() || enemyModel->buffsHolder->GetBuffsValue(ignoreBuffKeys) <= 0) return;
    // Each new change starts the delay afresh, so one call at most is waiting. With a delay of 1,
    // buffs that come at 0 and at 0.6 go together at 1.6.
    CustomCancelInvoke(&LogicEnemySkillClearBuff::ClearBuffs);
    CustomInvoke(&LogicEnemySkillClearBuff::ClearBuffs, delayTimeToClearBuffs);
}

void LogicEnemySkillClearBuff::ClearBuffs() {
    if (!IsEnemyAlive()) return;  // it would stop fading
    rest.Start(coolDownTime);     // before the buffs go: that is a change, too
    enemyModel->buffsHolder->RemoveBuffs(ignoreBuffKeys);
    // Effects and colour are reset as a whole, not just for the buffs in ignoreBuffKeys.
    enemyModel->effectController->RemoveAllFXs();
    enemyModel->effectController->SetNormalColor();
    if (enemyModel->enemySoundController) enemyModel->enemySoundController->PlaySkill();
    Log::Info("clear all buffs");
}

// --- going off ---------------------------------------------------------------------------------------------

void LogicEnemySkillExplosionItself::OnFrame() {
    // Also keeps it from going off twice: Explode leaves the enemy dead, but it stays around for a
    // while before it returns to the pool.
    if (!IsEnemyAlive() || GameData::Instance().IsGameOver) return;
    CharacterModel* unit = enemyModel->enemyFindTargetController->Target;
    if (unit && unit->IsAlive && IsNear(*unit)) Explode(*unit);
}

// The reach is a box and not a circle: its sides count as near, its upper and lower edges don't.
// The range is given in pixels, so with 100 pixels to a unit, for example, 50 would reach half a
// unit to either side.
bool LogicEnemySkillExplosionItself::IsNear(const CharacterModel& unit) const {
    constexpr float kUpOrDown = 0.25f;  // opponents come a little from above or below
    const Vector3 way = unit.transform().Position() - transform().Position();
    const float reach = float(enemyModel->OriginalParameter.attack_range_average) / GameData::PIXEL_PER_UNIT;
    return std::abs(way.x) <= reach && std::abs(way.y) < kUpOrDown;
}

void LogicEnemySkillExplosionItself::Explode(CharacterModel& unit) {
    Log::Info("Close to explosion!");
    const Enemy& row = enemyModel->OriginalParameter;
    unit.ProcessDamage(DamageType::Magic,
                       {.physicsDamage = Random::Range(row.attack_physics_min, row.attack_physics_max),
                        .magicDamage = Random::Range(row.attack_magic_min, row.attack_magic_max),
                        .damageSource = CharacterType::Enemy});
    // The bang is optional; without that component the damage and the death are the same.
    if (const auto* bang = GetComponent<CastEffectOnDiedTarget>()) bang->CastEffect(transform());
    enemyModel->enemyAnimationController->ToDieState();
    enemyModel->Dead();
    if (enemyModel->enemySoundController) enemyModel->enemySoundController->PlaySkill();
    // It returns to the pool only after its dying time, which leaves the fade below time to be
    // seen.
    enemyModel->ReturnPool(EnemyModel::GetDieDuration());
    enemyModel->effectController->FadeOut();  // within the ball of fire
}

// --- coming apart ------------------------------------------------------------------------------------------

void LogicEnemySkillCreateOthers::OnCreate() { SpawnEnemy::Instance().InitAdditionEnemy(enemyID); }

void LogicEnemySkillCreateOthers::CreateOtherEnemy(float delay) {
    constexpr float kEffectSeconds = 0.4f;
    const Vector3 place = enemyModel->transform().Position();
    if (dieEffect)
        Pool::For(*dieEffect).TakeInactive().Ensure<EffectController>().Init(kEffectSeconds, place);
    // The newcomer takes over gate, line and place, so it goes on from here instead of starting at
    // the gate. The place is the one of this moment, even if the delay is long.
    SpawnEnemy::Instance().SpawnOnTheWay(enemyID, enemyModel->Gate,
                                         enemyModel->movementController->currentLine, place, delay);
}

// --- coming up ---------------------------------------------------------------------------------------------

void LogicEnemySkillTransform::TransformUndergrounToBattleground() { enemyModel->IsUnderground = false; }

COMPONENT(LogicEnemySkillClearBuff) {
    FIELDS(coolDownTime, delayTimeToClearBuffs, activeAtStart, ignoreBuffKeys);
}
COMPONENT(LogicEnemySkillExplosionItself) {}
COMPONENT(LogicEnemySkillCreateOthers) {
    FIELDS(enemyID, dieEffect);
    CALLS(CreateOtherEnemy);
}
COMPONENT(LogicEnemySkillTransform) { CALLS(TransformUndergrounToBattleground); }

}  // namespace varnholt
