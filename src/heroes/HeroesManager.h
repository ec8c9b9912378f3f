#pragma once

#include "app/SingletonComponent.h"
#include "runtime/scene/Event.h"

namespace varnholt {

class HeroModel;

// The battle's heroes and the player's orders to them. A hero or a hero's skill is chosen first; the next tap
// on the map says where.
class HeroesManager : public SingletonComponent<HeroesManager> {
public:
    Event<int> onChooseHero, onUnChooseHero, onChooseHeroSkill, onUnChooseHeroSkill;  // with the hero's id
    Event<int, Vector2> onHeroMoveToAssignedPosition, onCastHeroSkillToAssignedPosition;
    int heroIDChoosing = -1, heroSkillIDChoosing = -1;  // -1: none

    void AddToList(int heroID, HeroModel& heroModel);  // each hero does it when it first appears
    HeroModel* GetHero(int heroId) const;

    void ChooseHero(int heroID);
    void UnChooseHero(int heroID);
    void MoveHeroToAssignedPosition(int heroID, const Vector3& targetPosition);
    void ChooseHeroSkill(int heroID);
    void UnChooseHeroSkill(int heroID);
    void InitDefaultData();  // neither a hero nor a skill is chosen any longer
    void CastHeroSkillToAssignedPosition(int heroID, const Vector3& targetPosition) {
        onCastHeroSkillToAssignedPosition(heroID, targetPosition);
    }

    // Shares the battle's experience among its heroes, more or less evenly.
    void CalculateExp();

private:
    struct Entry {
        int id;
        Ref<HeroModel> hero;
    };
    std::vector<Entry> listHeroes;  // in the order in which they came
};

// Where the heroes of a battle stand at first, by their place in the line-up.
class HeroStartPositionManager : public SingletonComponent<HeroStartPositionManager> {
public:
    std::vector<Ref<Transform>> listStartPosition;
};

}  // namespace varnholt
