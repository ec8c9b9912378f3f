/*
 * Keeps the battle's heroes by id and passes the player's choices and orders on to whoever listens
 * to its events. Hero and skill are chosen independently, each with its own id and its own pair of
 * events. At the end it also shares out the experience.
 */
#include "heroes/HeroesManager.h"

#include "battle/GameData.h"
#include "heroes/HeroModel.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

void HeroesManager::AddToList(int heroID, HeroModel& heroModel) {
    // A second call with the same id changes nothing; the first hero stays.
    if (!GetHero(heroID)) listHeroes.push_back({heroID, heroModel});
}

HeroModel* HeroesManager::GetHero(int heroId) const {
    for (const Entry& entry : listHeroes)
        if (entry.id == heroId) return entry.hero;
    return nullptr;
}

void HeroesManager::ChooseHero(int heroID) {
    heroIDChoosing = heroID;
    onChooseHero(heroID);
}

void HeroesManager::UnChooseHero(int heroID) {
    if (heroID == -1) return;
    // Listeners are called while heroIDChoosing still holds the old id; it is cleared afterwards.
    onUnChooseHero(heroID);
    heroIDChoosing = -1;
}

void HeroesManager::MoveHeroToAssignedPosition(int heroID, const Vector3& targetPosition) {
    // Used without a null check, so the hero must have been added with AddToList before.
    const Ref<HeroModel> hero = GetHero(heroID);
    hero->GetFSMController()->OnInput(StateInputType::UserAssignPosition, targetPosition);
    onHeroMoveToAssignedPosition(heroID, targetPosition);
}

void HeroesManager::ChooseHeroSkill(int heroID) {
    heroSkillIDChoosing = heroID;
    onChooseHeroSkill(heroID);
}

void HeroesManager::UnChooseHeroSkill(int heroID) {
    onUnChooseHeroSkill(heroID);
    heroSkillIDChoosing = -1;
}

void HeroesManager::InitDefaultData() {
    UnChooseHero(heroIDChoosing);
    // UnChooseHeroSkill has no test for -1 of its own, so without this one its event would go out
    // with no skill chosen.
    if (heroSkillIDChoosing != -1) UnChooseHeroSkill(heroSkillIDChoosing);
}

void HeroesManager::CalculateExp() {
    if (listHeroes.empty()) return;
    // The early return above also keeps this from dividing by zero. With 1000 points and three
    // heroes the share is 333; a hero who draws 90 gets 299.
    const int share = GameData::Instance().TotalExp / int(listHeroes.size());
    for (const Entry& entry : listHeroes)
        entry.hero->AddExp(int(float(Random::Range(85, 115)) / 100 * float(share)));
}

COMPONENT(HeroesManager) {
    Single<&HeroesManager::Instance>();
    CALLS(InitDefaultData);
}
COMPONENT(HeroStartPositionManager) {}

}  // namespace varnholt
