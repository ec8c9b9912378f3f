#include "towers/TowerSkills.h"

#include "enemies/EnemyModel.h"
#include "runtime/scene/Describe.h"
#include "towers/TowerModel.h"

namespace varnholt {

static const TowerDefaultSkill& Row(int towerID, int towerLevel) {
    return TowerDefaultSkillParameter::Instance().GetTowerParameter(towerID, towerLevel);
}

// --- damage by distance ------------------------------------------------------------------------------------

void TowerSkillScaleDamageByRange::OnAppear() {
    const TowerDefaultSkill& row = Row(towerID, towerLevel);
    DamageScaleMin = float(row.skillParam0) / 100;
    DamageScaleMax = float(row.skillParam1) / 100;
}

int TowerSkillScaleDamageByRange::GetScaledDamage(int damage, float range, const EnemyModel& target) const {
    if (range <= 0) return int(float(damage) * DamageScaleMin);
    const float part = Distance(transform().Position(), target.transform().Position()) / range;
    return int(float(damage) * (DamageScaleMin + part * (DamageScaleMax - DamageScaleMin)));
}

COMPONENT(TowerSkillScaleDamageByRange) {
    Field("towerID", &Self::towerID);
    Field("towerLevel", &Self::towerLevel);
}

}  // namespace varnholt
