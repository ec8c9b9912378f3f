/*
 * Takes units out of pools that are found by template, puts them under this object and gives them
 * back. A unit comes out inactive, so the caller can fill it in and place it before it is
 * activated. Soldiers and helpers go back through a delayed Park, heroes at once.
 * InitHeroesStartPosition fills ListActiveHero, which the skill queries read, so it has to run
 * before them.
 */
#include "towers/barracks/SpawnAlly.h"

#include "battle/BattleMode.h"
#include "battle/GameData.h"
#include "heroes/HeroesManager.h"
#include "heroes/HeroModel.h"
#include "heroes/HeroSkill.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "runtime/scene/Template.h"
#include "towers/barracks/AllyModel.h"

namespace varnholt {

// Id 100 with level 100, as for a helper, gives Allies/ally_100_100.
static const SceneObject& TemplateOf(int id, int level) {
    return Template::Load("Allies/ally_" + std::to_string(id) + "_" + std::to_string(level));
}
static const SceneObject& TemplateOf(int heroID) {
    return Template::Load("Heroes/hero_" + std::to_string(heroID));
}

// --- soldiers and helpers ---------------------------------------------------------------------------------

void SpawnAlly::PushAlliesToPool(int towerID, int towerLevel, int allocateNumber) {
    Pool::Prepare(TemplateOf(towerID, towerLevel), allocateNumber);
}

AllyModel& SpawnAlly::Get(int id, int level) {
    SceneObject& ally = Pool::For(TemplateOf(id, level)).TakeInactive();
    ally.SetParent(&transform());
    ally.SetLocalScale(1);  // it may have looked the other way
    return ally.Ensure<AllyModel>();
}

// Its own delayed call: it goes when the unit is parked, and cannot reach it in its next life.
void SpawnAlly::Push(AllyModel& ally, float delayTime) {
    // Movement ends now, not after the delay, so the unit stays where it is until it is parked.
    Tween::StopAll(ally.transform());
    ally.CustomInvoke(&AllyModel::Park, delayTime);
}

// --- heroes -----------------------------------------------------------------------------------------------

std::vector<int> SpawnAlly::GetListHeroesID() { return BattleMode::Current().Heroes(); }

void SpawnAlly::InitPoolHeroes() {
    for (const int id : GetListHeroesID()) Pool::Register(TemplateOf(id), 1);
}

void SpawnAlly::InitHeroesStartPosition() {
    const auto& places = HeroStartPositionManager::Instance().listStartPosition;
    size_t place = 0;
    // Places are dealt out in the order of the list: the first hero gets place 0, the second place
    // 1. With more heroes than places, at() throws.
    for (const int id : GetListHeroesID()) {
        HeroModel& hero = *Get(id);
        hero.transform().SetPosition(places.at(place++)->Position());
        // Reads back the position set just above, so the hero's post is the place where he starts.
        // Both are set before he is activated.
        hero.SetAssignedPosition(hero.transform().Position());
        hero.SetActive(true);
        // An id that is already in the map keeps its first entry.
        ListActiveHero.try_emplace(id, hero);
    }
}

HeroModel* SpawnAlly::Get(int id) {
    if (id < 0) {
        Log::Error("Input Id <0");
        return nullptr;
    }
    SceneObject& hero = Pool::For(TemplateOf(id)).TakeInactive();
    hero.SetParent(&transform());
    return &hero.Ensure<HeroModel>();
}

void SpawnAlly::Push(HeroModel& hero) { Pool::GiveBack(hero.object()); }

// --- all --------------------------------------------------------------------------------------------------

void SpawnAlly::RestoreHealthForAllAllies() {
    // By copy: heroes that come back may bring others.
    const std::vector<CharacterModel*> units = GameData::Instance().ListActiveAlly;
    for (CharacterModel* unit : units) unit->RestoreHealth();
}

float SpawnAlly::GetHeroSkillCooldownTime(int heroID) const {
    // at() throws for a hero who is not in ListActiveHero, here and in the next method.
    return ListActiveHero.at(heroID)->heroSkillController->GetActiveSkillCooldownTime();
}
std::string SpawnAlly::GetHeroSkillUseType(int heroID) const {
    return ListActiveHero.at(heroID)->heroSkillController->GetActiveSkillUseType();
}

COMPONENT(SpawnAlly) {}

}  // namespace varnholt
