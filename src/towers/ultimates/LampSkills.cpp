#include "towers/ultimates/LampSkills.h"

#include <ranges>

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/animation/Animator.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/render/LineRenderer.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "runtime/time/Tween.h"
#include "towers/BulletModel.h"
#include "towers/SpawnBullet.h"
#include "towers/SpawnTower.h"
#include "towers/TowerFindEnemyController.h"
#include "towers/TowerModel.h"
#include "units/CharacterModel.h"
#include "units/Effects.h"
#include "units/Targeting.h"

namespace varnholt {

// --- paper dragons -----------------------------------------------------------------------------------------

void Leash::OnCreate() { line = GetComponent<LineRenderer>(); }
void Leash::OnLateFrame() { line->points.assign({holder->Position(), transform().Position()}); }

void MiniDragonController::OnCreate() {
    animator = GetComponentInChildren<Animator>(true);
    width = transform().LocalScale().x;
}

void MiniDragonController::Init(TowerModel& tower, int damage) {
    towerModel = tower;
    magicDamage = damage;
    leash->holder = tower.gunBarrel;
}

void MiniDragonController::StartAttack(EnemyModel* enemy) {
    const bool right = enemy->transform().Position().x > transform().Position().x;
    const Vector3 scale = transform().LocalScale();
    transform().SetLocalScale({right ? width : -width, scale.y, scale.z});
    Spit(enemy);
}

Routine MiniDragonController::Spit(Ref<EnemyModel> enemy) {
    co_await Seconds{delayTime};
    animator->Play("Attack");
    SpawnBullet::Instance()
        .GetBulletByName(bulletName, gunPos->Position())
        ->InitFromTower(*towerModel, {.magicDamage = magicDamage}, enemy);
}

void MiniDragonController::ReturnPool() { SpawnTower::Instance().Push(object()); }

void Tower3Ultimate0Skill0::InitTowerModel(TowerModel& tower) {
    TowerUltimateCommon::InitTowerModel(tower);
    ClearData();
}

void Tower3Ultimate0Skill0::OnReturnPool() {
    TowerUltimateCommon::OnReturnPool();
    ClearData();
}

void Tower3Ultimate0Skill0::ClearData() {
    for (const auto& dragon : miniDragonControllers)
        if (dragon) dragon->ReturnPool();
    miniDragonControllers.clear();
    if (!towerModel) return;
    for (const std::string& part : nest) towerModel->Ensure<FigureRenderer>().ShowPart(part);
}

void Tower3Ultimate0Skill0::UnlockUltimate(int ultiLevel) {
    TowerUltimateCommon::UnlockUltimate(ultiLevel);
    SpawnBullet::Instance().InitExtendBullet(*miniDragonBullet);
    TryToCreateMiniDragon(Param(ultiLevel, 1));
    PlayCastSound();
}

void Tower3Ultimate0Skill0::TryToCreateMiniDragon(int damage) {
    constexpr float kLeavesNest = 0.6f;  // seconds
    const size_t number = miniDragonControllers.size();
    if (number < nest.size()) towerModel->Ensure<FigureRenderer>().HidePart(nest[number]);
    SceneObject& object = Pool::For(*miniDragonTemplate).TakeInactive();
    object.SetParent(&transform(), false);
    object.SetLocalPosition({});
    Tween::Move(object, miniDragonPositions.at(number)->Position(), kLeavesNest);
    auto& dragon = object.Ensure<MiniDragonController>();
    dragon.Init(*towerModel, damage);
    miniDragonControllers.emplace_back(dragon);
    object.SetActive(true);
}

void Tower3Ultimate0Skill0::StartAttack() {
    const std::vector<EnemyModel*>& targets = towerModel->towerFindEnemyController->targets;
    if (targets.empty() || miniDragonControllers.empty()) return;
    EnemyModel* target = targets.at(size_t(Random::Range(0, int(targets.size()))));
    for (const auto& dragon : miniDragonControllers) dragon->StartAttack(target);
}

// --- a warm ring -------------------------------------------------------------------------------------------

void Tower3Ultimate0Skill1::ReadParameter(int currentSkillLevel) {
    hpGenerate = Param(currentSkillLevel, 0);
    reloadDecrease = Param(currentSkillLevel, 1);
    skillRange = ParamInUnits(currentSkillLevel, 2);
    cooldownTime = float(Param(currentSkillLevel, 3));
    Rest();
}

void Tower3Ultimate0Skill1::UnlockUltimate(int ultiLevel) {
    TowerUltimateCommon::UnlockUltimate(ultiLevel);
    magicCircle->SetActive(true);
    SpawnFX::InitFX(SpawnFX::EFFECT_HEAL_1);
    PlayCastSound();
}

void Tower3Ultimate0Skill1::OnReturnPool() {
    TowerUltimateCommon::OnReturnPool();
    magicCircle->SetActive(false);
}

Routine Tower3Ultimate0Skill1::CastSkill() {
    Rest();
    GetAlliesInRange();
    for (CharacterModel* ally : allyInRange) {
        if (ally->IsAlive) HealingAlly(*ally);
        ally->buffsHolder->AddBuff("IncreaseAttackSpeed", {true, float(reloadDecrease), cooldownTime});
    }
    co_return;
}

void Tower3Ultimate0Skill1::GetAlliesInRange() {
    allyInRange.clear();
    for (CharacterModel* ally : GameData::Instance().ListActiveAlly)
        if (GameData::IsInRange(transform(), ally->transform(), skillRange * skillRange, 0))
            allyInRange.push_back(ally);
    Log::Info("ally in range " + std::to_string(allyInRange.size()));
}

void Tower3Ultimate0Skill1::HealingAlly(CharacterModel& ally) const {
    constexpr float kLonger = 0.5f;  // seconds than until the next time
    ally.IncreaseHealth(hpGenerate);
    const float width = Ref(ally.GetComponentInChildren<FigureRenderer>())->Bounds().width * 100;  // pixels
    SpawnFX::Instance()
        .GetEffect(SpawnFX::EFFECT_HEAL_1)
        .Init(cooldownTime + kLonger, ally.transform(), width);
}

// --- back along the road -----------------------------------------------------------------------------------

static bool CanBePulled(const EnemyModel& enemy) {
    return enemy.curState != EntityStateEnum::EnemySpecialState && !enemy.OriginalParameter.isBoss &&
           enemy.monsterPathData;
}

void Tower3Ultimate1Skill0::ReadParameter(int currentSkillLevel) {
    maxEnemyAffected = Param(currentSkillLevel, 0);
    cooldownTime = float(Param(currentSkillLevel, 1));
    distance = ParamInUnits(currentSkillLevel, 2);
    commonAttackDamage.aoeRange = ParamInUnits(currentSkillLevel, 3);
}

void Tower3Ultimate1Skill0::UnlockUltimate(int ultiLevel) {
    TowerUltimateCommon::UnlockUltimate(ultiLevel);
    CastNow();
}

void Tower3Ultimate1Skill0::OnReturnPool() {
    TowerUltimateCommon::OnReturnPool();
    RecycleDragon();
}

bool Tower3Ultimate1Skill0::IsAwake() const { return unlock && GameData::Instance().IsGameStart; }

bool Tower3Ultimate1Skill0::IsNeeded() {
    GameTools::GetListEnemiesInRange(transform().Position(), commonAttackDamage, listNearbyEnemies);
    return !listNearbyEnemies.empty();
}

// It rests, even if nobody nearby can be pulled.
Routine Tower3Ultimate1Skill0::CastSkill() {
    Rest();
    PlayCastSound();
    if (const EnemyModel* nearest = GetNearest()) PushbackSequence(nearest->monsterPathData->secondAnchor);
    co_return;
}

EnemyModel* Tower3Ultimate1Skill0::GetNearest() const {
    EnemyModel* nearest = nullptr;
    float least = 0;
    for (EnemyModel* enemy : listNearbyEnemies | std::views::reverse) {
        const float away = GameData::SqrDistance(enemy->transform(), transform());
        if (!CanBePulled(*enemy) || (nearest && away >= least)) continue;
        nearest = enemy;
        least = away;
    }
    return nearest;
}

Routine Tower3Ultimate1Skill0::PushbackSequence(MonsterPathAnchor way) {
    constexpr float kPuff = 0.1f;  // seconds
    ShowPuff(way.pos());
    co_await Seconds{kPuff};
    RecycleDragon();
    dragon = Pool::For(*dragonTemplate).Take(way.pos());
    Ref(dragon->GetComponentInChildren<Leash>())->holder = towerModel->gunBarrel;
    const Ref<SceneObject> mine = dragon;
    pushedbackEnemies.clear();
    collidedFlag.clear();
    pushCount = 0;
    for (float left = distance; left > 0; co_await NextFrame{}) {
        if (dragon != mine) co_return;  // another one has taken over
        const float step = dragonSpd * Clock::DeltaTime();
        left -= step;
        LineManager::MoveMonsterAnchor(way, -step);
        const bool toTheRight = way.pos().x > dragon->Position().x;
        dragon->SetLocalScale({toTheRight ? -1.f : 1.f, 1, 1});  // it walks backwards
        dragon->SetPosition(way.pos());
        FindCollidedEnemies(left / dragonSpd, way.pos());
        PullBack(step);
    }
    ShowPuff(way.pos());
    co_await Seconds{kPuff};
    RecycleDragon();
}

void Tower3Ultimate1Skill0::FindCollidedEnemies(float pushDuration, const Vector3& dragonPos) {
    if (pushCount >= maxEnemyAffected) return;
    for (EnemyModel* enemy : GameData::Instance().ListActiveEnemy | std::views::reverse) {
        if (GameData::SqrDistance(enemy->transform().Position(), dragonPos) > dragonRadius * dragonRadius ||
            !CanBePulled(*enemy) || std::ranges::find(collidedFlag, enemy) != collidedFlag.end())
            continue;
        collidedFlag.push_back(enemy);
        pushedbackEnemies.push_back(enemy);
        enemy->SetSpecialStateDuration(pushDuration);  // its legs go on as if it got anywhere
        enemy->GetFSMController()->OnInput(StateInputType::SpecialState);
        ++pushCount;
    }
}

void Tower3Ultimate1Skill0::PullBack(float step) {
    std::erase_if(pushedbackEnemies, [](const EnemyModel* enemy) {
        return !GameTools::IsValidEnemy(enemy) || !enemy->monsterPathData;
    });
    for (EnemyModel* enemy : pushedbackEnemies)
        LineManager::RequestMove(*enemy, *enemy->monsterPathData, -step);
}

void Tower3Ultimate1Skill0::ShowPuff(const Vector3& place) const {
    constexpr float kSeconds = 0.5f;
    SpawnFX::Instance().GetEffect(spawnEffect).Init(kSeconds, Vector2(place));
}

void Tower3Ultimate1Skill0::RecycleDragon() {
    if (dragon) Pool::GiveBack(*dragon);
    dragon = nullptr;
}

// --- unravelled armour -------------------------------------------------------------------------------------

void Tower3Ultimate1Skill1::ReadParameter(int currentSkillLevel) {
    commonAttackDamage.aoeRange = ParamInUnits(currentSkillLevel, 1);
    effectAttack = {std::string(BuffKeysToEnemy::REDUCE_MAGIC_ARMOR), 100, Param(currentSkillLevel, 0),
                    duration, damageFXType};
}

bool Tower3Ultimate1Skill1::IsAwake() const { return unlock && GameData::Instance().IsGameStart; }

Routine Tower3Ultimate1Skill1::CastSkill() {
    Rest();
    damageToAOERange->CastDamage(DamageType::Range, commonAttackDamage, effectAttack);
    PlayCastSound();
    co_return;
}

COMPONENT(Leash) {}
COMPONENT(MiniDragonController) { FIELDS(delayTime, gunPos, bulletName, leash); }
COMPONENT(Tower3Ultimate0Skill0, TowerUltimateCommon) {
    FIELDS(miniDragonTemplate, miniDragonBullet, miniDragonPositions, nest);
    CALLS(StartAttack);
}
COMPONENT(Tower3Ultimate0Skill1, TowerUltimateCommon) { FIELDS(magicCircle); }
COMPONENT(Tower3Ultimate1Skill0, TowerUltimateCommon) {
    FIELDS(dragonSpd, dragonRadius, spawnEffect, dragonTemplate);
}
COMPONENT(Tower3Ultimate1Skill1, TowerUltimateCommon) {
    FIELDS(duration, cooldownTime, damageFXType, damageToAOERange);
}

}  // namespace varnholt
