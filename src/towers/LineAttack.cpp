/*
 * Replaces a tower's shots with a growing beam and draws lightning. When the attacker fires, the
 * controller takes the effect and critical flag from the bullet, sends the bullet back and sets a
 * direction, a tip and a distance left. Each frame then moves the tip, has LazeController redraw
 * the line and strikes enemies near the newly covered stretch. A distance left above 0 means that
 * a beam is under way. Lightning runs apart from this: it ties a line to its source and the struck
 * object and fades it by a countdown.
 */
#include "towers/LineAttack.h"

#include <algorithm>
#include <ranges>

#include "battle/GameData.h"
#include "data/PlaneGeometry.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Backwards.h"
#include "runtime/base/Random.h"
#include "runtime/render/LineRenderer.h"
#include "runtime/scene/Describe.h"
#include "towers/BulletModel.h"
#include "towers/TowerAttack.h"
#include "towers/TowerFindEnemyController.h"
#include "towers/TowerModel.h"
#include "units/Effects.h"
#include "units/Targeting.h"

namespace varnholt {

// --- how a beam looks --------------------------------------------------------------------------------------

void LazeController::Init() {
    // Fetched on demand, so StopImmediate also works before the first shot. Resize doesn't fetch
    // it and needs an Init before it.
    if (!line) line = GetComponent<LineRenderer>();
    // Both points lie at the muzzle, which gives a line of no length until the first Resize.
    line->points.assign(2, Vector2(firePosition->Position()));
}

void LazeController::Resize(const Vector3& end, float strength) {
    const Vector3 start = firePosition->Position();
    line->points.assign({start, end});
    line->color.a = strength;
    ShowEnds(true);
    if (effectStart) effectStart->SetPosition(start);
    if (!effectEnd) return;
    effectEnd->SetPosition(end);
    effectEnd->PointRightAlong(end - start);
}

void LazeController::StopImmediate() {
    Init();
    ShowEnds(false);
}

void LazeController::ShowEnds(bool shown) const {
    // Either end may be missing.
    for (SceneObject* end : {effectStart.Get(), effectEnd.Get()})
        if (end) end->SetActive(shown);
}

// --- what it does ------------------------------------------------------------------------------------------

void TowerAttackAnimLineController::OnCreate() {
    towerAttackSingleTargetCommonController->OnFireBullet.Add(*this,
                                                              &TowerAttackAnimLineController::OnFireBullet);
}

void TowerAttackAnimLineController::OnReturnPool() {
    // At 0 OnFrame does nothing, so a tower in the pool can't go on with an old beam.
    moveDisLeft = 0;
    lazeController->StopImmediate();
    Hide();
}

void TowerAttackAnimLineController::OnFireBullet(BulletModel* bullet, EnemyModel*) {
    constexpr float kFromTower = 0.4f;
    if (!towerModel->towerFindEnemyController->FirstTarget()) return;
    // Effect and critical flag are copied before the bullet goes back, for it may be handed out
    // again afterwards.
    effectAttack = bullet->effectAttack;
    isCrit = bullet->commonAttackDamage.isCrit;
    bullet->ReturnPool();
    const Vector3 root = towerModel->transform().Position();
    // The direction is measured from the tower's root, not from the muzzle. With the root at (0,
    // 0) and the enemy at (3, 4) it is (0.6, 0.8) and the tip starts at (0.24, 0.32); a range of 2
    // then ends 2.4 units from the root.
    moveDir = (GetTarget().transform().Position() - root).Normalized();
    endPos = root + moveDir * kFromTower;
    moveDisLeft = lineShotMaxRange;
    // Each beam may hit everybody afresh. A shot fired during a beam restarts it from the tower.
    enemyFlag.clear();
    lazeController->Init();
    Show();
}

// One kind is hurt twice as much by it.
const EnemyModel& TowerAttackAnimLineController::GetTarget() const {
    // An enemy with this id in range is preferred, searched from the end of the list. Otherwise it
    // is the finder's first target, which must exist; OnFireBullet checks that beforehand.
    constexpr int kSpite = 22;
    const TowerFindEnemyController& finder = *towerModel->towerFindEnemyController;
    const float sqrRange = finder.attackRangeMax * finder.attackRangeMax;
    for (const EnemyModel* enemy : Backwards(GameData::Instance().ListActiveEnemy))
        if (enemy->Id == kSpite &&
            GameData::IsInRange(towerModel->transform(), enemy->transform(), sqrRange, 0))
            return *enemy;
    return *finder.FirstTarget();
}

void TowerAttackAnimLineController::OnFrame() {
    constexpr float kFades = 0.8f;  // units before its end
    if (moveDisLeft <= 0) return;
    // Cut to what is left, so the distance ends at exactly 0: with 0.3 left, a step of 0.5 becomes
    // 0.3.
    const float step = std::min(Clock::DeltaTime() * lineShotSpeed, moveDisLeft);
    const Vector3 before = endPos;
    moveDisLeft -= step;
    endPos += moveDir * step;
    // Full strength until 0.8 units remain, then falling evenly: 0.4 left gives 0.5.
    lazeController->Resize(endPos, Clamp01(moveDisLeft / kFades));
    const std::vector<EnemyModel*>& enemies = GameData::Instance().ListActiveEnemy;
    // Measures from the stretch covered in this frame, not just from the tip, so a fast beam can't
    // jump over an enemy. Whoever walks into the older part of the beam isn't hit. Going
    // backwards, with the index checked again, copes with a list that shrinks during a strike.
    for (size_t i = enemies.size(); i-- > 0;)
        if (i < enemies.size() &&  // whoever is struck may take others along
            GameTools::SquareDistancePointSegment(enemies[i]->transform().Position(), before, endPos) <
                bulletRadius * bulletRadius &&
            std::ranges::find(enemyFlag, enemies[i]) == enemyFlag.end())
            Strike(*enemies[i]);
    if (moveDisLeft <= 0) lazeController->StopImmediate();
}

void TowerAttackAnimLineController::Strike(EnemyModel& enemy) {
    constexpr float kSeconds = 0.18f;
    const Tower& row = towerModel->OriginalParameter;
    // Noted before the damage, so the enemy counts as hit whatever ProcessDamage sets off.
    enemyFlag.push_back(&enemy);
    SpawnFX::Instance()
        .GetEffect(behitEffectTemplate->name)
        .Init(kSeconds, Vector2(enemy.effectController->centerPosition->Position()));
    // The damage is drawn anew for each enemy from the tower's row, but the critical is that of
    // the shot: a draw of 12 becomes 24 for everybody or for nobody. It is doubled here already,
    // and isCrit only goes along with it.
    enemy.ProcessDamage(
        DamageType::Range,
        {.magicDamage = Random::Range(row.damage_Magic_min, row.damage_Magic_max) * (isCrit ? 2 : 1),
         .criticalStrikeChance = towerModel->finalCriticalStrikeChange(),
         .isCrit = isCrit,
         .damageSource = CharacterType::Tower,
         .sourceId = GameTools::GetTowerSourceId(towerModel->level, towerModel->id)},
        effectAttack);
}

// --- lightning ---------------------------------------------------------------------------------------------

void LightningBoltController::Init(SceneObject& struck, float lifeTime) {
    AttackAnimationController::Init(struck, lifeTime);
    const auto* enemy = struck.GetComponent<EnemyModel>();
    // An enemy is struck in its middle, anything else at its own transform.
    end = enemy ? *enemy->effectController->centerPosition : struck;
    untilGone.Start(lifeTime);
    line = GetComponent<LineRenderer>();
    Run();
    // Called at once so that the line has its points before it is first seen. It needs the end,
    // the countdown and the line set above.
    OnLateFrame();
}

void LightningBoltController::OnLateFrame() {
    constexpr float kFades = 0.3f;  // seconds at its end
    if (!end) return;
    // Both ends are read again each frame, so the line follows whoever moves.
    line->points.assign({source->Position(), end->Position()});
    // With 0.15 seconds left the line is at half strength; above 0.3 it stays at full.
    line->color.a = std::min(untilGone.Left() / kFades, 1.f);
}

COMPONENT(LazeController) { FIELDS(effectStart, effectEnd, firePosition); }
COMPONENT(TowerAttackAnimLineController) {
    FIELDS(lazeController, towerAttackSingleTargetCommonController, lineShotSpeed, lineShotMaxRange,
           bulletRadius, behitEffectTemplate);
    CALLS(Reset, OnLineShotComplete);
}
COMPONENT(LightningBoltController, AttackAnimationController) {}

}  // namespace varnholt
