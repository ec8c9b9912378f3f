// The lessons of the first battles. Their templates are in Resources/UI/Tutorial/battle.json.
#pragma once

#include "app/SingletonComponent.h"
#include "battle/Lessons.h"
#include "battle/TutorialUnit.h"

namespace varnholt {

class TutorialUseHeroSkillInMap;

class TutorialMoveHero : public TutorialUnit {
public:
    TutorialMoveHero();
    bool ShouldShowTutorial() override;
    void MoveHeroToPosition();  // where the finger is, though a tutorial panel lies over the map
};

class TutorialUseHeroSkill : public TutorialUnit {
public:
    static constexpr const char* TUTORIAL_USE_HERO_SKILL = "TutorialUseHeroSkill";  // tag of the hint
    Ref<TutorialUseHeroSkillInMap> tut;                                             // as it was last found

    TutorialUseHeroSkill();
    bool ShouldShowTutorial() override;
    void ShowTutorialUseHeroSkill();
    void HideTutorialUseHeroSkill();

private:
    void FindHint();
};

class TutorialOpenLuckyChest : public TutorialUnit {
public:
    TutorialOpenLuckyChest();
    bool ShouldShowTutorial() override;
    bool IsTutorialDone() const { return IsPassed(); }
};

class TutorialGetFreeLuckyChestByVideo : public TutorialUnit {
public:
    TutorialGetFreeLuckyChestByVideo();
    bool ShouldShowTutorial() override;
};

// What the rest of the battle asks and tells the tutorial.
class GameplayTutorialManager : public SingletonComponent<GameplayTutorialManager>, public Lessons {
public:
    std::string tutorialID = ReadWriteDataTutorial::TUTORIAL_ID_BUILD_TOWER;
    Ref<varnholt::TutorialUseHeroSkill> tutorialUseHeroSkill;
    Ref<varnholt::TutorialMoveHero> tutorialMoveHero;
    float delayTimeToStartTutorialControlHero = 0;  // seconds

    bool IsTutorialDone();
    bool IsTutorialMap() const;

    bool BringInterface() override { return IsTutorialMap() && !IsTutorialDone(); }
    bool LeaveCameraFree() override { return IsTutorialDone(); }

protected:
    void OnStart() override;
    void OnFrame() override;  // a lesson that is still open leaves with the battle

private:
    void CheckConditionAfterTime();
    void DoCheck();
    void HeroIsChosen(int heroID);
    void HeroSkillIsChosen(int heroID);

    bool isDone = false, skillWasSeen = false;
};

}  // namespace varnholt
