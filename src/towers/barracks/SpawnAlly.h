#pragma once

#include <map>

#include "app/SingletonComponent.h"

namespace varnholt {

class AllyModel;
class HeroModel;

// Brings friendly units onto the field and takes them off it. Soldiers have the id and level of their tower;
// whoever is called in has one number for both. The templates are Allies/ally_<id>_<level> and
// Heroes/hero_<id>.
class SpawnAlly : public SingletonComponent<SpawnAlly> {
public:
    std::map<int, Ref<HeroModel>> ListActiveHero;  // of this battle, by id

    void PushAlliesToPool(int towerID, int towerLevel, int allocateNumber);
    AllyModel& Get(int id, int level);            // not active yet: init it, place it, let it go
    void Push(AllyModel& ally, float delayTime);  // stands still, and is gone after so many seconds

    static std::vector<int> GetListHeroesID();  // who fights in this battle, by mode
    void InitPoolHeroes();
    void InitHeroesStartPosition();
    HeroModel* Get(int id);  // none for an id below 0
    void Push(HeroModel& hero);

    void RestoreHealthForAllAllies();
    float GetHeroSkillCooldownTime(int heroID) const;
    std::string GetHeroSkillUseType(int heroID) const;
};

}  // namespace varnholt
