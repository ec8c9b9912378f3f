#include "towers/ultimates/GuardSkills.h"

#include "runtime/scene/Describe.h"
#include "towers/barracks/AllyControllers.h"
#include "towers/barracks/AllyModel.h"
#include "towers/barracks/TowerSpawnAllyController.h"
#include "towers/SpawnBullet.h"
#include "units/Effects.h"
#include "units/TableUnits.h"

namespace varnholt {

void SoldiersUltimate::UnlockUltimate(int ultiLevel) {
    TowerUltimateCommon::UnlockUltimate(ultiLevel);
    Teach();
    ShowLesson();
    PlayCastSound();
}

TowerSpawnAllyController& SoldiersUltimate::Barracks() const { return *towerModel->towerSpawnAllyController; }

void SoldiersUltimate::ShowLesson() const {
    constexpr float kSeconds = 1;
    for (AllyModel* soldier : Barracks().listAllyControl)
        if (soldier)
            SpawnFX::Instance()
                .GetEffect(SpawnFX::EFFECT_UPGRADE_TOWER_ON_ALLY)
                .Init(kSeconds, soldier->transform());
}

// --- cutlery -----------------------------------------------------------------------------------------------

void Tower1Ultimate0Skill0::ReadParameter(int currentSkillLevel) {
    attackRangeFar = ParamInUnits(currentSkillLevel, 0);
}

void Tower1Ultimate0Skill0::UnlockUltimate(int ultiLevel) {
    SpawnBullet::Instance().InitExtendBullet(*bulletTemplate);
    SoldiersUltimate::UnlockUltimate(ultiLevel);
}

void Tower1Ultimate0Skill0::TryToUnlockRangeAttackAbility() {
    if (unlock) Barracks().UnlockRangeAttackAbility(attackRangeFar);
}

// --- coats -------------------------------------------------------------------------------------------------

void Tower1Ultimate0Skill1::ReadParameter(int currentSkillLevel) {
    bonusArmorPhysics = AsPart(Param(currentSkillLevel, 0));
    bonusArmorMagic = AsPart(Param(currentSkillLevel, 1));
}

void Tower1Ultimate0Skill1::TryToAddPassiveArmor() {
    if (unlock) Barracks().AddPassiveArmor(bonusArmorPhysics, bonusArmorMagic);
}

// --- footwork ----------------------------------------------------------------------------------------------

void Tower1Ultimate1Skill0::ReadParameter(int currentSkillLevel) {
    dodgeChance = Param(currentSkillLevel, 0);
    ignoreArmorChance = Param(currentSkillLevel, 1);
}

void Tower1Ultimate1Skill0::TryToUnlockAbility() {
    if (!unlock) return;
    Barracks().UnlockDodgeAbility(dodgeChance);
    Barracks().UnlockIgnoreArmorAbility(ignoreArmorChance);
}

// --- whirls ------------------------------------------------------------------------------------------------

void Tower1Ultimate1Skill1::ReadParameter(int currentSkillLevel) {
    duration = float(Param(currentSkillLevel, 1));
    cooldownTime = float(Param(currentSkillLevel, 2));
}

void Tower1Ultimate1Skill1::TryToUnlockSkillSlash() {
    if (unlock) Barracks().UnlockSkillSlash(duration, cooldownTime, description, true);
}

void Tower1Ultimate1Skill1::TeachNewcomers() {
    if (!unlock) return;
    for (AllyModel* soldier : Barracks().listAllyControl)
        if (auto* slash = soldier ? soldier->GetComponent<AllySkillSlash>() : nullptr;
            slash && !slash->unLock)
            slash->Init(duration, cooldownTime, description, true);
}

COMPONENT(SoldiersUltimate, TowerUltimateCommon) {}
COMPONENT(Tower1Ultimate0Skill0, SoldiersUltimate) {
    FIELDS(bulletTemplate);
    CALLS(TryToUnlockRangeAttackAbility);
}
COMPONENT(Tower1Ultimate0Skill1, SoldiersUltimate) { CALLS(TryToAddPassiveArmor); }
COMPONENT(Tower1Ultimate1Skill0, SoldiersUltimate) { CALLS(TryToUnlockAbility); }
COMPONENT(Tower1Ultimate1Skill1, SoldiersUltimate) {
    FIELDS(description);
    CALLS(TryToUnlockSkillSlash, TeachNewcomers);
}

}  // namespace varnholt
