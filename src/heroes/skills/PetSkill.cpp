/*
 * Gives pet skills their shared steps: a lasting effect for the owner, a search for an enemy in
 * melee reach, and a walk to it while it stands still. PetRunningSkill chains them, picking a
 * target, awaiting RunTo and then calling Touch. The target is checked before and after the walk,
 * because it can stop being valid on the way.
 */
#include "heroes/skills/PetSkill.h"

#include "enemies/EnemyModel.h"
#include "runtime/base/Backwards.h"
#include "runtime/scene/Describe.h"
#include "units/Targeting.h"

namespace varnholt {

void PetSkill::BuffOwner(std::string_view key, float value) const {
    if (HeroModel* owner = heroModel->PetOwner())
        owner->buffsHolder->AddEffect(key, {true, value, Buff::kForGood});
}

EnemyModel* PetSkill::FindNear(const std::function<bool(const EnemyModel&)>& isRight) const {
    const CombatReach reach = heroModel->GetReach();
    for (EnemyModel* enemy : Backwards(GameData::Instance().ListActiveEnemy))
        if (reach.IsInMeleeRange(*enemy) && !enemy->IsUnderground && !enemy->IsInTunnel && isRight(*enemy))
            return enemy;
    return nullptr;
}

Routine PetSkill::RunTo(Ref<EnemyModel> enemy, float seconds) {
    const Vector3 spot = GameTools::CalculateAttackPosition(*heroModel, *enemy);
    const float speed = heroModel->GetSpeed(), way = GameTools::CalculatePosition(*heroModel, speed, spot);
    // The run lasts kArrival longer than the way: 1.5 s of walking gives 1.6 s, so the pet is
    // still in it when the wait below ends.
    heroModel->Perform(CharacterAnimation::animRun, way + kArrival);
    Hold(*enemy, way + kArrival + seconds);
    heroModel->LookAt(spot);
    GameTools::TimeMoveToPosition(*heroModel, speed, spot);
    co_await Seconds{way};
    if (!heroModel->IsAlive) heroModel->heroAnimationController->ToDieState();  // it walked in its sleep
}

// Whoever performs something is seen to go on with it.
void PetSkill::Hold(EnemyModel& enemy, float seconds) {
    enemy.SetSpecialStateDuration(seconds);
    // The idle pose follows only if the state machine accepts the input; otherwise the enemy keeps
    // its animation.
    if (enemy.GetFSMController()->OnInput(StateInputType::SpecialState))
        enemy.enemyAnimationController->ToIdleState();
}

Routine PetRunningSkill::CastSkill() {
    Rest();
    // With nobody in reach, the target left by an unfinished cast is kept.
    if (EnemyModel* near = FindNear([](const EnemyModel&) { return true; })) target = near;
    if (!GameTools::IsValidEnemy(target)) co_return;
    co_await RunTo(target);
    if (!GameTools::IsValidEnemy(target)) co_return;
    heroModel->Perform(CharacterAnimation::animActiveSkill, animationTime);
    heroModel->AddTarget(target);
    heroModel->LookAtEnemy();
    Touch(*target);
    target = nullptr;
}

}  // namespace varnholt
