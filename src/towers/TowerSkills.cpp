/*
 * Gives towers three side jobs: scaling damage by distance, making gold and slowing enemies. Each
 * reads its numbers in OnAppear, so a change of row or level counts from the next appearance on.
 * Scaling answers when it is asked, while gold and slowness run on countdowns looked at each
 * frame, and neither does its work before the battle has started.
 */
#include "towers/TowerSkills.h"

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/base/Backwards.h"
#include "runtime/scene/Describe.h"
#include "towers/TowerModel.h"
#include "units/Effects.h"
#include "units/Pickups.h"
#include "units/TableUnits.h"
#include "units/Targeting.h"

namespace varnholt {

static const TowerDefaultSkill& Row(int towerID, int towerLevel) {
    return TowerDefaultSkillParameter::Instance().GetTowerParameter(towerID, towerLevel);
}

// --- damage by distance ------------------------------------------------------------------------------------

void TowerSkillScaleDamageByRange::OnAppear() {
    const TowerDefaultSkill& row = Row(towerID, towerLevel);
    DamageScaleMin = AsPart(row.skillParam0);
    DamageScaleMax = AsPart(row.skillParam1);
}

int TowerSkillScaleDamageByRange::GetScaledDamage(int damage, float range, const EnemyModel& target) const {
    // A range of 0 would divide by zero below, so the target counts as standing at the tower.
    if (range <= 0) return int(float(damage) * DamageScaleMin);
    const float part = Distance(transform().Position(), target.transform().Position()) / range;
    // A straight line between the two factors, whichever is greater. With factors 0.5 and 1.5,
    // range 4 and distance 1, part is 0.25 and the factor 0.75, so 100 becomes 75.
    return int(float(damage) * (DamageScaleMin + part * (DamageScaleMax - DamageScaleMin)));
}

// --- gold --------------------------------------------------------------------------------------------------

void TowerSkillProduceGold::OnAppear() {
    const Tower& row = towerModel->OriginalParameter;
    goldProduce = row.goldProduce;
    cooldownTimeProduce = InSeconds(row.reload);
    cooldownTimeAutoCollect = InSeconds(row.autoCollectTime);
    untilNext.Start(cooldownTimeProduce);
    isProducingGold = false;
    producedGoldController->ResetParameter();
}

// What still lies in its bubble belongs to the player, whether it is raised or sold.
void TowerSkillProduceGold::OnReturnPool() { producedGoldController->TapOnGold(); }

void TowerSkillProduceGold::OnFrame() {
    if (!GameData::Instance().IsGameStart) return untilNext.Hold();
    if (untilNext.IsOver()) ProduceGold();
    if (isProducingGold && untilBanked.IsOver()) AutoCollect();
}

void TowerSkillProduceGold::ProduceGold() {
    untilNext.Start(cooldownTimeProduce);
    // The first gold in the bubble sets the time of banking, and later gold does not put it off.
    // With 10 s between gold and 25 s until banking, gold comes at 10, 20 and 30 s and is banked
    // at 35.
    if (!isProducingGold) untilBanked.Start(cooldownTimeAutoCollect);
    isProducingGold = true;
    producedGoldController->Init(goldProduce);
    onProduceGold.Dispatch();
}

void TowerSkillProduceGold::AutoCollect() {
    isProducingGold = false;
    producedGoldController->TapOnGold();
}

// --- slowness ----------------------------------------------------------------------------------------------

void TowerSkillSlowNearbyEnemies::OnAppear() {
    param = Row(towerID, towerLevel);
    SpawnFX::InitFX(SpawnFX::EFFECT_DROWSY);
    if (slowEffect) slowEffect->SetActive(false);
}

void TowerSkillSlowNearbyEnemies::OnFrame() {
    if (GameData::Instance().IsGameStart && rest.IsOver()) CastSlow();
}

static int SlowPercent(const EnemyModel& enemy, int percent) {
    constexpr int kNervous = 18;
    // Bosses are tested first, so the id does not matter for them. Of 30 percent a boss keeps 7,
    // as 7.5 is cut; the nervous kind adds 65 percent of the missing 70 and comes to 75.
    if (enemy.OriginalParameter.isBoss) return int(float(percent) * 0.25f);
    if (enemy.Id == kNervous) return percent + int(float(100 - percent) * 0.65f);
    return percent;
}

void TowerSkillSlowNearbyEnemies::CastSlow() {
    // Starts whether or not anybody is near, so an empty cast also costs a full rest.
    rest.Start(InSeconds(param.skillParam4));
    const CommonAttackDamage area{.aoeRange = InUnits(param.skillParam1)};
    GameTools::GetListEnemiesInRange(transform().Position(), area, enemies);
    for (EnemyModel* enemy : Backwards(enemies))
        enemy->ProcessDamage(
            DamageType::Range, area,
            {std::string(BuffKeysToEnemy::SLOW), param.skillParam0, SlowPercent(*enemy, param.skillParam2),
             InSeconds(param.skillParam3), DamageFXType::Drowsy});
    if (slowEffect) slowEffect->SetActive(!enemies.empty());
}

COMPONENT(TowerSkillScaleDamageByRange) { FIELDS(towerID, towerLevel); }

COMPONENT(TowerSkillProduceGold) { FIELDS(onProduceGold, producedGoldController); }

COMPONENT(TowerSkillSlowNearbyEnemies) { FIELDS(towerID, towerLevel, slowEffect); }

}  // namespace varnholt
