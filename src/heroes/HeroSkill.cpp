/*
 * Holds what the skills of heroes and pets share, and the controller that hands them out.
 * HeroSkillController collects the skills once, and HeroModel has it set them up again at each
 * life. Init attaches a skill to its events the first time only, then begins the new life. A
 * PlayerSkill waits for the player's order, casts, and counts as busy until StartCooldown.
 */
#include "heroes/HeroSkill.h"

#include "battle/BattleCamera.h"
#include "enemies/EnemyModel.h"
#include "heroes/HeroBar.h"
#include "heroes/HeroesManager.h"
#include "runtime/scene/Describe.h"
#include "save/Heroes.h"
#include "towers/barracks/AllyModel.h"
#include "towers/barracks/SpawnAlly.h"
#include "units/Effects.h"
#include "units/Targeting.h"
#include "units/UnitSounds.h"

namespace varnholt {

// Zero points mean that the skill is not learnt; InitHeroSkills then leaves it alone.
int GetSkillPoint(int heroID, int skillID) {
    const int level = ReadWriteDataHero::Instance().GetCurrentHeroLevel(heroID);
    return HeroParameter::Instance().GetSkillPoint(heroID, level, skillID);
}

void HeroSkillCommon::Init(HeroModel& hero) {
    heroModel = hero;
    unLock = true;
    // exchange gives back the old value, so Attach runs in the first life only. A second time
    // would add the listeners twice.
    if (!std::exchange(attached, true)) Attach();
    BeginLife();
}

// The name is taken by value, because the routine may still be waiting when the caller's string is
// gone.
Routine HeroSkillCommon::Perform(std::string animationName, float seconds) {
    if (!heroModel->IsEmptySpecialState()) co_await NextFrame{};
    heroModel->Perform(animationName, seconds);
}

Routine HeroSkillCommon::FreeMoment() {
    while (!heroModel->IsEmptySpecialState()) co_await NextFrame{};
}

bool HeroSkillCommon::IsFacing(float distance) const {
    const EnemyModel* enemy = heroModel->GetCurrentTarget();
    // The enemy must be checked before its transform is touched. Squares are compared, which
    // spares the root.
    return heroModel->IsEmptySpecialState() && GameTools::IsValidEnemy(enemy) &&
           GameData::SqrDistance(heroModel->transform(), enemy->transform()) < distance * distance;
}

bool HeroSkillCommon::IsInThreatenState(int percent) const {
    // Multiplying keeps whole numbers exact: at 30 percent of 200, 60 health counts as threatened
    // and 61 does not.
    return heroModel->IsEmptySpecialState() && GameTools::IsValidEnemy(heroModel->GetCurrentTarget()) &&
           heroModel->GetCurHp() * 100 <= percent * heroModel->GetMaxHp();
}

void HeroSkillCommon::DamageAt(const Vector3& place, CommonAttackDamage damage, int range,
                               const EffectAttack& effect) const {
    damage.aoeRange = InUnits(range);
    Ensure<DamageToAOERange>().CastDamage(place, DamageType::Range, damage, effect);
}

void HeroSkillCommon::Shake() {
    if (CameraController* camera = CameraController::Existing()) camera->ShakeNormal();
}

void HeroSkillCommon::Heal(CharacterModel& unit, int amount) {
    constexpr float kSeconds = 1.5f;
    unit.IncreaseHealth(amount);
    SpawnFX::ShowOn(unit, SpawnFX::EFFECT_HEAL_0, kSeconds);
}

void HeroSkillCommon::CallHelper(int id, Vector2 place, int percent, int duration) const {
    AllyModel& helper = SpawnAlly::Instance().Get(id, id);
    helper.transform().SetPosition(place);
    helper.InitFromHero(heroModel->OriginalParameter, AsPart(percent), InSeconds(duration));
    // Shown last, when its place and numbers are set.
    helper.SetActive(true);
}

// --- cast by the player -----------------------------------------------------------------------------------

void PlayerSkill::Init(HeroModel& hero) {
    HeroSkillCommon::Init(hero);
    // A cast that was cut short by death would otherwise block the skill in the next life.
    isCasting = false;
}

void PlayerSkill::Attach() {
    HeroesManager::Instance().onCastHeroSkillToAssignedPosition.Add(
        *this, &PlayerSkill::Instance_onCastHeroSkillToAssignedPosition);
}

void PlayerSkill::Instance_onCastHeroSkillToAssignedPosition(int heroID, Vector2 targetPosition) {
    // All player skills hear each order. One that is still casting ignores it, so CastSkill has to
    // lead to StartCooldown in the end.
    if (heroID != heroModel->heroID || !heroModel->IsAlive || isCasting) return;
    isCasting = true;
    heroModel->unitSoundController->PlaySpecialAttack();
    CastSkill(targetPosition);
}

void PlayerSkill::StartCooldown() {
    isCasting = false;
    GameplayUIHeroManager::Instance().DoCooldownSkill(heroModel->heroID);
}

// --- of one hero ------------------------------------------------------------------------------------------

void HeroSkillController::Initialize() {
    // The order found here is the skill's index, which is also its ID in the table of skill
    // points.
    for (HeroSkillCommon* skill : heroModel->GetComponentsInChildren<HeroSkillCommon>(true))
        listHeroSkill.emplace_back(skill);
}

void HeroSkillController::InitHeroSkills() {
    for (size_t skill = 0; skill < listHeroSkill.size(); ++skill)
        if (GetSkillPoint(heroModel->heroID, int(skill)) > 0) listHeroSkill[skill]->Init(*heroModel);
}

void HeroSkillController::InitPetSkills() {
    for (HeroSkillCommon* skill : listHeroSkill) skill->Init(*heroModel);
}

HeroSkillCommon* HeroSkillController::GetSkill(size_t skillIndex) const {
    // An index past the end gives null, which callers have to expect.
    return skillIndex < listHeroSkill.size() ? listHeroSkill[skillIndex].Get() : nullptr;
}

void HeroSkillController::OnReturnPool() {
    for (HeroSkillCommon* skill : listHeroSkill) skill->OnHeroReturnPool();
}

COMPONENT(HeroSkillController) {}

}  // namespace varnholt
