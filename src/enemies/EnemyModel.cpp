/*
 * Leads an enemy through its life, from the pool onto its path and back, and passes hits and
 * effects to its controllers. SetDataStartRun begins a life, OnFrame drives the state machine
 * while it lasts, and Dead and ReturnPool end it. The controllers are found once, in OnCreate, and
 * used again in each life, so whatever a life leaves behind must be cleared at its start or its
 * end. IsAlive and onField are kept apart, because a dead enemy can still be on the field.
 */
#include "enemies/EnemyModel.h"

#include <cmath>
#include <utility>

#include "app/GameEventCenter.h"
#include "app/GameTools.h"
#include "app/Tournament.h"
#include "battle/BattleMode.h"
#include "battle/EndlessMode.h"
#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "enemies/EnemyStates.h"
#include "enemies/SpawnEnemy.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/physics/Collider.h"
#include "runtime/scene/Describe.h"
#include "units/Effects.h"
#include "units/Pickups.h"
#include "units/TableUnits.h"

namespace varnholt {

constexpr float kSecondsBetweenSamples = 0.3f;

bool EnemyController::IsCurrentSpeedGreaterThanMinSpeed() const {
    return enemyModel->movementController->Speed > 0.05f;
}
bool EnemyController::IsEnemyAlive() const { return enemyModel->IsAlive; }

// --- a life ------------------------------------------------------------------------------------------------

// Runs before the created hooks of the components below, which find everything here.
void EnemyModel::OnCreate() {
    // The type to look for is deduced from the member that is passed in.
    const auto find = [this]<class T>(Ref<T>& component) { component = GetComponentInChildren<T>(true); };
    find(healthController);
    find(movementController);
    find(effectController);
    find(enemyFindTargetController);
    find(enemyAnimationController);
    find(enemySoundController);
    find(enemyAttackController);
    find(buffsHolder);
    find(collider);
    controllers = GetComponentsInChildren<EnemyController>(true);
    for (EnemyController* controller : controllers) {
        // Set before Initialize, which already reaches other components through the model. That is
        // also why all of them are found first.
        controller->enemyModel = this;
        controller->Initialize();
    }
}

void EnemyModel::SetParameter(int id, int level) {
    const GameplayManager* battle = GameplayManager::Existing();
    const bool isEndless = battle && BattleMode::Current().IsEndless();
    const EnemyParameterManager& table = EnemyParameterManager::Instance();
    // In an endless battle the row also depends on how many loops have been played. Without a
    // battle the ordinary table is used.
    OriginalParameter =
        isEndless ? table.GetEnemyParameterForEndlessMode(id, level, battle->endlessModeManager->LoopAmount)
                  : table.GetEnemyParameter(id, level);
    IsAlive = true;
    IsAir = OriginalParameter.isAir;
    IsUnderground = OriginalParameter.isUnderGround;
    IsInTunnel = false;
}

void EnemyModel::SetDataStartRun(int id, int level, int gate, int line, int customLifeCount) {
    Id = id;
    Level = level;
    Gate = gate;
    moveLine = line;
    // Must come before the controllers' OnAppear: health and armour are read from this row.
    SetParameter(id, level);
    curState = EntityStateEnum::None;
    updatePhase = true;
    // Below 0, customLifeCount means the table's own number. One with 3 lives adds 3 here, and
    // each call of Dead takes 1 off.
    GameData::Instance().TotalEnemy += customLifeCount >= 0 ? customLifeCount : OriginalParameter.lifeCount;
    onField = true;
    TurnOnCollider();
    // Before OnAppear, which then sets armour and damage bonus from the table.
    buffsHolder->ResetBuffs();
    for (EnemyController* controller : controllers) controller->OnAppear();
    OnAppearEvent.Dispatch();
    OnStartRun(line);
    // Without this, the first guess of where it is going would start from where its last life
    // ended.
    SamplePosition();
}

void EnemyModel::SetPath(MonsterPathData path) {
    if (!path.OnCompletePath)
        path.OnCompletePath = [this] {
            GameEventCenter::Instance().Trigger(GameEventType::OnEnemyMoveToEndPoint, this);
        };
    // Read before the path is moved away on the next line; FaceTheWay in turn needs it in its new
    // place.
    transform().SetPosition(path.GetCurPos());
    monsterPathData = std::move(path);
    FaceTheWay();
    SamplePosition();
}

void EnemyModel::Face(float x) { transform().SetLocalScale({x > 0 ? 1.f : -1.f, 1, 1}); }

void EnemyModel::FaceTheWay() {
    const MonsterPathAnchor& ahead = monsterPathData->secondAnchor;
    // On a stretch straight up or down x is 0, and it goes on looking the way it did; Face would
    // turn it left.
    if (const float x = ahead.lineData->segmentForwards[size_t(ahead.pathSegmentId)].x; x != 0) Face(x);
}

void EnemyModel::Dead() {
    if (enemySoundController) enemySoundController->PlayDead();
    UnsubscribeSelectEnemyEvent();
    GameData& battle = GameData::Instance();
    if (BattleMode::Current().KillsPay()) DropGold();
    battle.TotalExp += OriginalParameter.lifeTaken;
    if (GameplayManager* manager = GameplayManager::Existing()) manager->OnEnemyDie();
    // Comes after the manager has been told, but before OnEnemyDied, which finds it dead and out
    // of reach of the collider.
    IsAlive = false;
    TurnOffCollider();
    OnEnemyDied();
    // Last, so that it still counts as an enemy while the calls above run.
    --battle.TotalEnemy;
}

void EnemyModel::DropGold() {
    const int gold = OriginalParameter.value;
    // The money is added before the coin is shown, so it does not wait for the effect.
    GameData::Instance().IncreaseMoney(gold);
    if (gold <= 0) return;
    EffectController& coin = SpawnFX::Instance().GetEffect(SpawnFX::DROPPED_GOLD_NAME);
    coin.Ensure<DroppedGoldController>().Init(effectController->pointEffectPosition->Position(), gold);
}

void EnemyModel::ReturnPool(float delayTime) {
    // A second return would reach it in its next life.
    if (!onField) return;
    onField = false;
    IsAlive = false;
    // The next life builds a fresh machine in GetFSMController instead of going on in an old
    // state.
    enemyFsmController.reset();
    monsterPathData.reset();
    UnsubscribeSelectEnemyEvent();
    // The controllers let go of what they hold before Push hands the enemy back.
    for (EnemyController* controller : controllers) controller->OnReturnPool();
    GameData::Instance().RemoveEnemyFromListActiveEnemy(this);
    SpawnEnemy::Instance().Push(this, delayTime);
}

// --- every frame -------------------------------------------------------------------------------------------

void EnemyModel::SamplePosition() {
    CachedPosition = preMovePos = transform().Position();
    timeTrackingUpdateCachePos = kSecondsBetweenSamples;
}

// Every other frame counts, for two.
void EnemyModel::OnFrame() {
    // The exchange gives the old phase and flips it. SetDataStartRun sets it to true, so the first
    // frame of a life counts.
    if (!std::exchange(updatePhase, !updatePhase)) return;
    const float seconds = 2 * Clock::DeltaTime();
    const Vector3 at = transform().Position();
    // Guesses where it will be by stretching the way made since the last sample. At x = 2, sampled
    // at 1.9, with a speed of 0.6 units, the way of 0.1 is taken 3 times and gives 2.3.
    preMovePos = at + (at - CachedPosition) * (InUnits(OriginalParameter.speed) * 5);
    // Relies on the countdown stopping at exactly 0.
    if (timeTrackingUpdateCachePos == 0) {
        CachedPosition = at;
        timeTrackingUpdateCachePos = kSecondsBetweenSamples;
    }
    CountDown(timeTrackingUpdateCachePos, seconds);

    if (!IsAlive || GameData::Instance().IsGameOver) return;
    EntityFSMController* machine = GetFSMController();
    machine->OnUpdate(seconds);
    // The update may have ended its life, and ReturnPool drops the machine, so it is looked at
    // only while the enemy is alive.
    if (IsAlive) curState = enemyFsmController->GetCurrentStateEnum();
}

// Builds the machine when it is first asked for. A dead enemy gets no new one, so the result can
// be null. It is stored before Start, so that a call from within Start finds it and does not build
// a second.
EntityFSMController* EnemyModel::GetFSMController() {
    if (!enemyFsmController && IsAlive) {
        enemyFsmController = std::make_shared<EnemyFsmController>(*this);
        enemyFsmController->Start();
    }
    return enemyFsmController.get();
}

void EnemyModel::ToSpecialAttack(float seconds) {
    // Set before the input, so that the duration is there when the state begins.
    SetSpecialStateDuration(seconds);
    GetFSMController()->OnInput(StateInputType::SpecialState);
    enemyAnimationController->ToSpecialAttackState();
}

// --- hits --------------------------------------------------------------------------------------------------

// Everybody's heroes and towers hit harder than their tables say.
static int Boosted(int damage) {
    constexpr float kBooster = 2, kBalance = 0.82f;
    // The two factors make 1.64, rounded to the nearest whole number: 50 becomes 82, and 10
    // becomes 16.
    return int(std::lrint(float(damage) * kBooster * kBalance));
}

static bool IsFromBlessedHero(const CommonAttackDamage& damage) {
    return damage.sourceId == GameTools::blessedHeroId && damage.damageSource == CharacterType::Hero &&
           BattleMode::Current().HasBlessedHero();
}

void EnemyModel::ProcessDamage(DamageType damageType, const CommonAttackDamage& commonAttackDamage) {
    if (!IsAlive) return;
    // One record may hit many enemies, or the same one again: it stays as its attacker made it.
    CommonAttackDamage damage = commonAttackDamage;
    // The blessed hero's hits are doubled instead of boosted: 50 becomes 100, not 82. Both happen
    // before armour, so 82 against 0.25 loses 20 and 62 goes through.
    if (IsFromBlessedHero(damage)) {
        damage.physicsDamage *= 2;
        damage.magicDamage *= 2;
    } else {
        damage.physicsDamage = Boosted(damage.physicsDamage);
        damage.magicDamage = Boosted(damage.magicDamage);
    }
    // Only melee hits can be avoided, and then neither health nor the critical effect is touched.
    if (damageType == DamageType::Melee && Random::Percent(OriginalParameter.change_avoid_melee))
        return effectController->PlayFXMiss(0.5f);
    healthController->ChangeHealth(damage);
    if (damage.isCrit) effectController->PlayFXCritical(2);
}

void EnemyModel::ProcessDamage(DamageType damageType, const CommonAttackDamage& commonAttackDamage,
                               const EffectAttack& effectAttack) {
    ProcessDamage(damageType, commonAttackDamage);
    // Rolled apart from the hit, so the effect can also follow one that was avoided. If the hit
    // has killed, ProcessEffect turns it away.
    if (Random::Percent(effectAttack.debuffChance))
        ProcessEffect(effectAttack.buffKey, effectAttack.debuffEffectValue, effectAttack.debuffEffectDuration,
                      effectAttack.damageFXType);
}

void EnemyModel::ProcessEffect(std::string_view buffKey, int effectValue, float effectDuration,
                               DamageFXType damageFXType) {
    if (effectValue == 0 || !IsAlive) return;
    buffsHolder->AddEffect(buffKey, {isPositiveForEnemy, float(effectValue), effectDuration});
    effectController->PlayDamageFX(damageFXType, effectDuration);
}

// --- taps --------------------------------------------------------------------------------------------------

void EnemyModel::OnTap() {
    // Subscribes first, so its own event reaches it too; as the id is its own, the mark stays.
    // Selected enemies of another kind drop theirs.
    OnSelected();
    GameEventCenter::Instance().Trigger(GameEventType::OnSelectEnemy, Id);
}

void EnemyModel::OnSelected() {
    // A second tap would otherwise leave the first mark and its subscription behind.
    UnsubscribeSelectEnemyEvent();
    subscriberId = Subscribe(GameEventType::OnSelectEnemy, *this, &EnemyModel::OnSelectEnemyTrigged);
    selectIndicator = SpawnFX::Instance().GetEffect("SelectEnemyIndicator");
    selectIndicator->Init(transform());
}

void EnemyModel::OnSelectEnemyTrigged(int enemyId) {
    if (enemyId != Id) UnsubscribeSelectEnemyEvent();
}

// May be called when nothing is selected, as Dead and ReturnPool do: a null mark and an id of -1
// are passed over.
void EnemyModel::UnsubscribeSelectEnemyEvent() {
    if (selectIndicator) selectIndicator->ReturnPool();
    selectIndicator = nullptr;
    if (subscriberId >= 0)
        GameEventCenter::Instance().Unsubscribe(subscriberId, GameEventType::OnSelectEnemy);
    subscriberId = -1;
}

void EnemyModel::TurnOnCollider() { collider->SetEnabled(true); }
void EnemyModel::TurnOffCollider() { collider->SetEnabled(false); }

COMPONENT(EnemyModel) {
    FIELDS(OnAppearEvent, isPositiveForEnemy);
    CALLS(Dead, ReturnPool, OnHitAlly);
}

}  // namespace varnholt
