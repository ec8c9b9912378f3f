/*
 * Sets how fast an enemy walks, carries out its arrival at the end of the way, and hides it in
 * tunnels. The speed comes from the row when a life begins and is worked out anew when a slow or
 * stun buff changes; the walking state reads it on its steps. Arrival comes as a game event,
 * tunnels as trigger contacts. In a tunnel the enemy is off the list of active enemies, and the
 * way out puts it back.
 */
#include <algorithm>
#include <cmath>

#include "app/GameEventCenter.h"
#include "app/GameTools.h"
#include "battle/BattleCamera.h"
#include "battle/GameData.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "enemies/EnemyModel.h"
#include "runtime/physics/Collider.h"
#include "runtime/scene/Describe.h"
#include "units/TableUnits.h"
#include "units/Targeting.h"

namespace varnholt {

void EnemyMovementController::Initialize() {
    enemyModel->buffsHolder->OnBuffValueChanged.Add(*this, &EnemyMovementController::OnBuffValueChanged);
    Subscribe(GameEventType::OnEnemyMoveToEndPoint, *this, &EnemyMovementController::OnMoveToEndPoint);
}

// The object may have lived before, so the percentages of its last life are cleared here.
void EnemyMovementController::OnAppear() {
    Speed = OriginSpeed = InUnits(enemyModel->OriginalParameter.speed);
    currentSlowPercentage = currentStunPercentage = 0;
}

void EnemyMovementController::OnReturnPool() { Tween::StopAll(enemyModel->transform()); }

// The stronger of both counts.
void EnemyMovementController::OnBuffValueChanged(std::string_view buffKey, bool) {
    // Whether the buff came or went does not matter, as both values are read afresh from the
    // holder.
    if (!IsAmong(slowBuffKeys, buffKey) && !IsAmong(stunBuffKeys, buffKey)) return;
    currentSlowPercentage = enemyModel->buffsHolder->GetBuffsValue(slowBuffKeys);
    currentStunPercentage = enemyModel->buffsHolder->GetBuffsValue(stunBuffKeys);
    // Slow 30 and stun 0 leave 0.7 of OriginSpeed; 100 or more stops it, and the clamp keeps it
    // from walking backwards. Starting from OriginSpeed keeps repeated changes from adding up.
    Speed = OriginSpeed * Clamp01(1 - std::max(currentSlowPercentage, currentStunPercentage) / 100);
}

void EnemyMovementController::OnMoveToEndPoint(EnemyModel* enemy) {
    constexpr float kSecondsToGoIn = 0.45f;
    // Other enemies' controllers listen to the same event.
    if (enemy != enemyModel.Get()) return;
    const Enemy& row = enemy->OriginalParameter;
    if (CameraController* camera = CameraController::Existing()) camera->ShakeNormal();
    onFinishPath.Dispatch();
    if (GameplayManager* battle = GameplayManager::Existing())
        battle->gameLogicController->LetIn(enemy->Id, row.lifeTaken);
    const bool hasMoreLives = EnemyParameterManager::Instance().IsEnemyHasMoreThanOneLife(enemy->Id);
    GameData::Instance().TotalEnemy -= hasMoreLives ? row.lifeCount : 1;
    enemy->TurnOffCollider();
    enemy->ReturnPool(kSecondsToGoIn);
    enemy->effectController->GoIn(kSecondsToGoIn);
}

// --- tunnels -----------------------------------------------------------------------------------------------

// The road may pass a tunnel again, so closely that large ones touch it. They would go in and never come out.
static bool HasComeTo(const Collider& tunnel, const EnemyModel& enemy) {
    constexpr float kNear = 2;
    // The second path is set back from its place just as the enemy's own is, so both ways can be
    // compared. An enemy at 12 has come to a tunnel at 13.5, but not to one at 20.
    if (!enemy.monsterPathData) return true;
    const MonsterPathAnchor& here = enemy.monsterPathData->firstAnchor;
    const MonsterPathData there(here.curLineIndex, tunnel.transform().Position());
    return std::abs(there.firstAnchor.Way() - here.Way()) < kNear;
}

void EnemyTunnelTracking::OnTriggerEnter(Collider& other) {
    // A dead enemy has no machine, and the one below is used unchecked.
    if (!enemyModel->IsAlive || !GameTools::IsEnemyAbleToGoTunnel(*enemyModel)) return;
    const std::string& tag = other.object().tag;
    if (tag == "TunnelIn" && !enemyModel->IsInTunnel && HasComeTo(other, *enemyModel)) OnGoIntoTunnel();
    if (tag != "TunnelOut") return;
    if (enemyModel->IsInTunnel) return OnGoOutOfTunnel();
    // Nobody fits in backwards: whoever is blown against it stays before it.
    const EntityFSMController& machine = *enemyModel->GetFSMController();
    if (machine.GetCurrentStateEnum() == EntityStateEnum::EnemySpecialState)
        machine.GetCurrentState()->SetTransition(EntityStateEnum::EnemyMove);
}

void EnemyTunnelTracking::OnGoIntoTunnel() {
    enemyModel->IsInTunnel = true;
    GameData::Instance().RemoveEnemyFromListActiveEnemy(enemyModel);
    enemyModel->effectController->GoIntoTheDark();
    enemyModel->healthController->HideHealthBar();
    if (enemyModel->enemySoundController) enemyModel->enemySoundController->PlayTunnel();
}

void EnemyTunnelTracking::OnGoOutOfTunnel() {
    enemyModel->IsInTunnel = false;
    // From here on a push backwards ends at this place, so it cannot be blown back through the
    // tunnel.
    if (auto& path = enemyModel->monsterPathData) path->wayOut = path->firstAnchor.Way();
    GameData::Instance().AddEnemyToListActiveEnemy(enemyModel);
    enemyModel->effectController->ComeOutOfTheDark();
}

COMPONENT(EnemyMovementController) {
    FIELDS(onFinishPath, haveRestOnTheWay, timeStepToRest, restTimeMin, restTimeMax, slowBuffKeys,
           stunBuffKeys);
}

COMPONENT(EnemyTunnelTracking) {}

}  // namespace varnholt
