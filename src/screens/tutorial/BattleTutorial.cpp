/*
 * Decides when the lessons of a battle are due and pushes the two hero lessons on from battle
 * events. Each lesson gives TutorialUnit its store ID and a text, then answers ShouldShowTutorial
 * from its saved state, the map and, for the hero lessons, the mode. GameplayTutorialManager
 * subscribes at its start: the spawner's event leads, after a delay, to a check of the skill
 * lesson, while choosing a hero or a skill moves a lesson to step 1.
 */
#include "screens/tutorial/BattleTutorial.h"

#include "app/ModeManager.h"
#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "battle/GameSpeedController.h"
#include "battle/InputFilterManager.h"
#include "enemies/SpawnEnemy.h"
#include "heroes/HeroesManager.h"
#include "heroes/HeroModel.h"
#include "runtime/input/Input.h"
#include "runtime/render/Camera.h"
#include "runtime/scene/Describe.h"
#include "save/Maps.h"
#include "screens/tutorial/TutorialPanels.h"
#include "towers/ui/BuildRegion.h"

namespace varnholt {

using Store = ReadWriteDataTutorial;

static bool IsCampaign() { return ModeManager::Instance().gameMode == GameMode::CampaignMode; }
static bool IsMap(int mapID) { return GameData::Instance().MapID() == mapID; }
// The map ID is compared in whatever mode is running, so the mode has to be asked as well.
static bool IsFirstMap() { return IsCampaign() && IsMap(0); }

// --- lessons ----------------------------------------------------------------------------------------------------

class TutorialBuildTower : public TutorialUnit {
public:
    TutorialBuildTower()
        : TutorialUnit(Store::TUTORIAL_ID_BUILD_TOWER, "Xây trụ thành công hoàn thành tut!") {}
    bool ShouldShowTutorial() override { return !IsPassed() && IsMap(0); }
    void InvokeBuildRegionClick(int regionID) {
        BuildRegionManager::Instance().Region(regionID).TryToClick();
    }

protected:
    // Asks at once, on its own start. The other lessons here don't override OnStart.
    void OnStart() override { CheckCondition(); }
};

class TutorialCallEnemy : public TutorialUnit {
public:
    TutorialCallEnemy()
        : TutorialUnit(Store::TUTORIAL_ID_CALL_ENEMY, "Click gọi quái, hoàn thành gọi quái!") {}
    bool ShouldShowTutorial() override { return !IsPassed() && IsMap(0); }
};

class TutorialUseSpeedButton : public TutorialUnit {
public:
    TutorialUseSpeedButton() : TutorialUnit(Store::TUTORIAL_ID_USE_SPEED_UP, "Hoàn thành tut sử dụng X2!") {}
    bool ShouldShowTutorial() override { return !IsPassed() && IsMap(0); }
};

TutorialMoveHero::TutorialMoveHero()
    : TutorialUnit(Store::TUTORIAL_ID_HERO_MOVE, "Hoàn thành tut di chuyển hero!") {}

// In the campaign, map 0 shows it until it is passed, and every other map goes to PassUnseen.
// Outside the campaign the answer is no, and PassUnseen is not called.
bool TutorialMoveHero::ShouldShowTutorial() {
    if (!IsCampaign()) return false;
    return IsFirstMap() ? !IsPassed() : PassUnseen();
}

void TutorialMoveHero::MoveHeroToPosition() {
    // A second tap on his face has let go of him.
    HeroesManager& heroes = HeroesManager::Instance();
    // A negative ID means that no hero is chosen. The first of the selected heroes is taken then,
    // so that list must not be empty.
    if (heroes.heroIDChoosing < 0) heroes.ChooseHero(GameData::Instance().ListHeroesIdsSelected.front());
    const Vector2 point = Camera::ScreenToWorld(Input::PointerPosition());
    const ColliderHit ground = Physics::At(point, "Map");
    // The handler is called directly, since the battlefield takes no taps while a panel is seen.
    // The same ground hit fills both collider places.
    InputFilterManager::Instance().OnHandleInput_ClickMapToMoveHero({point, ground, ground});
}

TutorialUseHeroSkill::TutorialUseHeroSkill()
    : TutorialUnit(Store::TUTORIAL_ID_HERO_SKILL, "Hoàn thành tut sử dụng skill hero!") {}

bool TutorialUseHeroSkill::ShouldShowTutorial() {
    if (!IsCampaign()) return false;
    // The condition of ?: is the whole && expression. On map 0 with the skill still unknown,
    // !IsPassed() decides; on map 0 with the skill known, or on map 3, it is PassUnseen().
    return IsFirstMap() && !GameData::Instance().PlayerKnowHowToUseSkill ? !IsPassed() : PassUnseen();
}

// Looks the hint up again before each use. If no object has the tag, tut keeps what was found
// before; if the object lacks the component, tut becomes null and the callers do nothing.
void TutorialUseHeroSkill::FindHint() {
    if (SceneObject* hint = SceneObject::FindByTag(TUTORIAL_USE_HERO_SKILL))
        tut = hint->GetComponent<TutorialUseHeroSkillInMap>();
}
void TutorialUseHeroSkill::ShowTutorialUseHeroSkill() {
    FindHint();
    if (tut) tut->Show();
}
void TutorialUseHeroSkill::HideTutorialUseHeroSkill() {
    FindHint();
    if (tut) tut->Hide();
}

TutorialOpenLuckyChest::TutorialOpenLuckyChest()
    : TutorialUnit(Store::TUTORIAL_ID_LUCKY_CHEST, "Click gọi quái, hoàn thành gọi quái!") {}

// The unlocked map is asked first: from 2 on, PassUnseen() answers even if the player is back on
// map 0.
bool TutorialOpenLuckyChest::ShouldShowTutorial() {
    if (ReadWriteDataMap::Instance().GetMapIDUnlocked() > 1) return PassUnseen();
    return !IsPassed() && IsMap(0);
}

TutorialGetFreeLuckyChestByVideo::TutorialGetFreeLuckyChestByVideo()
    : TutorialUnit(Store::TUTORIAL_ID_GET_LUCKY_CHEST_BY_VIDEO, "Click button watch video, hoàn thành Tut!") {
}

bool TutorialGetFreeLuckyChestByVideo::ShouldShowTutorial() { return !IsPassed() && IsMap(1); }

// --- the battle's side ------------------------------------------------------------------------------------------

void GameplayTutorialManager::OnFrame() {
    const GameData& battle = GameData::Instance();
    // The && leaves skillWasSeen alone until the player knows the skill. The exchange then sets it
    // and returns the old false, so the lesson is passed once and not in every frame.
    if (battle.PlayerKnowHowToUseSkill && !std::exchange(skillWasSeen, true))
        tutorialUseHeroSkill->SetTutorialPassed();
    if (battle.IsGameOver) SetActive(false);
}

void GameplayTutorialManager::OnStart() {
    SpawnEnemy::Instance().onDispatchEventTutorialHeroSkill.Add(
        *this, &GameplayTutorialManager::CheckConditionAfterTime);
    HeroesManager& heroes = HeroesManager::Instance();
    heroes.onChooseHero.Add(*this, &GameplayTutorialManager::HeroIsChosen);
    heroes.onChooseHeroSkill.Add(*this, &GameplayTutorialManager::HeroSkillIsChosen);
}

// Without its hero, the lesson waits for another battle.
void GameplayTutorialManager::DoCheck() {
    if (HeroesManager::Instance().GetHero(kHumbert)) tutorialUseHeroSkill->CheckCondition();
}

// The wait shrinks as the game runs faster: a delay of 3 at speed 2 is scheduled as 1.5. The speed
// is read once, when the event comes, and must be above zero.
void GameplayTutorialManager::CheckConditionAfterTime() {
    const float speed = GameplayManager::Instance().gameSpeedController->GameSpeed();
    CustomInvoke(&GameplayTutorialManager::DoCheck, delayTimeToStartTutorialControlHero / speed);
}

// Once it is, the store need not be asked any more: a camera that follows the finger asks in every frame.
bool GameplayTutorialManager::IsTutorialDone() {
    isDone = isDone || Store::Instance().GetTutorialStatus(tutorialID);
    return isDone;
}
bool GameplayTutorialManager::IsTutorialMap() const { return IsFirstMap(); }

// The next tap moves him.
void GameplayTutorialManager::HeroIsChosen(int) {
    if (IsTutorialMap()) tutorialMoveHero->TryMoveToStep(1);
}
// Unlike HeroIsChosen, this asks for the hero and not for the map, because the skill lesson is
// about him alone.
void GameplayTutorialManager::HeroSkillIsChosen(int heroID) {
    if (heroID == kHumbert) tutorialUseHeroSkill->TryMoveToStep(1);
}

COMPONENT(TutorialBuildTower, TutorialUnit) { CALLS(InvokeBuildRegionClick); }
COMPONENT(TutorialMoveHero, TutorialUnit) { CALLS(MoveHeroToPosition); }
COMPONENT(TutorialCallEnemy, TutorialUnit) {}
COMPONENT(TutorialUseSpeedButton, TutorialUnit) {}
COMPONENT(TutorialUseHeroSkill, TutorialUnit) { CALLS(ShowTutorialUseHeroSkill, HideTutorialUseHeroSkill); }
COMPONENT(TutorialOpenLuckyChest, TutorialUnit) {}
COMPONENT(TutorialGetFreeLuckyChestByVideo, TutorialUnit) {}
COMPONENT(GameplayTutorialManager) {
    FIELDS(tutorialID, tutorialUseHeroSkill, tutorialMoveHero, delayTimeToStartTutorialControlHero);
}

}  // namespace varnholt
