/*
 * Decides which lesson is due between battles, from the way into a map to the hero camp, the
 * upgrades and the tournament. Each lesson reads saved progress anew whenever it is asked: the
 * unlocked map, the hero with ID 1, stars, gems or skill points. Where progress has overtaken a
 * lesson, ShouldShowTutorial hands over to PassUnseen, so this question can do more than read.
 * Some lessons depend on the stored status of another, which makes their order matter.
 */
#include "screens/tutorial/WorldMapTutorial.h"

#include "runtime/scene/Describe.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "save/Prices.h"
#include "screens/HeroLineUp.h"
#include "screens/LevelSelect.h"

namespace varnholt {

using Store = ReadWriteDataTutorial;

static int UnlockedMap() { return ReadWriteDataMap::Instance().GetMapIDUnlocked(); }

// --- the way into a battle --------------------------------------------------------------------------------------

class TutorialSelectMap : public TutorialUnit {
public:
    TutorialSelectMap()
        : TutorialUnit(Store::TUTORIAL_ID_SELECT_MAP, "Click vào chọn map, hoàn thành bước chọn map!") {}
    bool ShouldShowTutorial() override { return !IsPassed(); }
};

class TutorialSelectSecondMap : public TutorialUnit {
public:
    TutorialSelectSecondMap()
        : TutorialUnit(Store::TUTORIAL_ID_SELECT_SECOND_MAP,
                       "Click vào chọn map, hoàn thành bước chọn map!") {}
    // Names no map, so the moment is up to the caller;
    // WorldMapTutorial::TryInvokeTutorialSelectSecondMap is one.
    bool ShouldShowTutorial() override { return !IsPassed(); }
};

class TutorialBringFirstHeroPrepare : public TutorialUnit {
public:
    TutorialBringFirstHeroPrepare()
        : TutorialUnit(Store::TUTORIAL_ID_BRING_FIRST_HERO, "Hoàn thành bước chọn First Hero!") {}
    bool ShouldShowTutorial() override { return !IsPassed(); }
};

class TutorialBringSecondHeroPrepare : public TutorialUnit {
public:
    TutorialBringSecondHeroPrepare()
        : TutorialUnit(Store::TUTORIAL_ID_BRING_SECOND_HERO, "Hoàn thành bước chọn Second Hero") {}
    // Needs the hero with ID 1 and a free slot, else there would be nobody to bring or no place
    // for him.
    bool ShouldShowTutorial() override { return !IsPassed() && Heroes().IsHeroOwned(1) && HasRoom(); }
    // Without the hero with ID 1 the lesson stays open, so it can still be given once he is owned.
    void TryToSetTutorialPassed() override {
        if (!IsPassed() && Heroes().IsHeroOwned(1)) SetTutorialPassed();
    }

private:
    // The first map has room for one hero only, and the others may be full.
    bool HasRoom() const {
        // Outside a level select popup there are no slots to ask about, and that counts as room.
        const auto* popup = object().GetComponentInParent<MapLevelSelectPopupController>();
        return !popup || !popup->HeroesInputGroupController().heroesSelectedController->IsFullSlot();
    }
};

class TutorialMapLevelStartGame : public TutorialUnit {
public:
    TutorialMapLevelStartGame()
        : TutorialUnit(Store::TUTORIAL_ID_START_GAME_MAP_LEVEL,
                       "Hoàn thành bước chọn StartGame tại MapLevelSelect") {}
    bool ShouldShowTutorial() override { return !IsPassed(); }
    // Keeps the order of the two lessons: until the one for the first hero has its status in the
    // store, the start button's lesson isn't even checked.
    void TryToCheckCondition() {
        if (Store::Instance().GetTutorialStatus(Store::TUTORIAL_ID_BRING_FIRST_HERO)) CheckCondition();
    }
};

// --- between battles --------------------------------------------------------------------------------------------

WorldMapTutorial::WorldMapTutorial() : TutorialUnit(Store::TUTORIAL_ID_WORLD_MAP) {}

// With map 0 unlocked it isn't due yet, with map 1 it is due until passed, and from map 2 on
// PassUnseen() answers. IsShowingTutorial asks the same question and so has the same effects.
bool WorldMapTutorial::ShouldShowTutorial() {
    if (UnlockedMap() > 1) return PassUnseen();
    return !IsPassed() && UnlockedMap() > 0;
}

// Finds the map by its object name. If the object or its lesson isn't there, nothing happens and
// nothing is reported.
void WorldMapTutorial::TryInvokeTutorialSelectSecondMap() {
    const SceneObject* map = SceneObject::FindByName("Map_1");
    if (!map) return;
    if (auto* lesson = map->GetComponent<TutorialSelectSecondMap>()) lesson->CheckCondition();
}

class TutorialToHeroCampPanel : public TutorialUnit {
public:
    TutorialToHeroCampPanel()
        : TutorialUnit(Store::TUTORIAL_ID_GO_HERO_CAMP_1ST, "Mở panel hero camp, hoàn thành tut!") {}
    bool ShouldShowTutorial() override {
        // A level above 0 shows that the hero has been upgraded already, so the way to the camp
        // needs no lesson.
        if (UnlockedMap() > 1 || Heroes().GetCurrentHeroLevel(1) > 0) return PassUnseen();
        return !IsPassed() && Heroes().IsHeroOwned(1);
    }
};

class TutorialUpgradeHeroByGem : public TutorialUnit {
public:
    TutorialUpgradeHeroByGem()
        : TutorialUnit(Store::TUTORIAL_ID_UPGRADE_HERO_LEVEL, "Upgrade level cho hero, hoàn thành tut!") {}
    bool ShouldShowTutorial() override {
        if (UnlockedMap() > 1) return PassUnseen();
        // Levels 0 and 1 qualify, so this lesson can still be due at level 1, where the one that
        // leads to the camp has gone to PassUnseen. Without enough gems it just waits.
        return !IsPassed() && Heroes().IsHeroOwned(1) && Heroes().GetCurrentHeroLevel(1) < 2 &&
               HeroesLevelGemCalculator::IsEnoughGemToUpgrade(1);
    }
};

// Comes again to those who went in and left without building anything.
class TutorialToUpgradePanel : public TutorialUnit {
public:
    TutorialToUpgradePanel()
        : TutorialUnit(Store::TUTORIAL_ID_GO_GLOBAL_UPGRADE, "Mở panel upgrade, hoàn thành tut!") {}
    bool ShouldShowTutorial() override {
        // Its own status isn't asked. What ends it is the status of TutorialInUpgradePanel, or map
        // 3 being unlocked; with map 2 it can still come.
        if (UnlockedMap() > 2 || Store::Instance().GetTutorialStatus(Store::TUTORIAL_ID_GLOBAL_UPGRADE))
            return PassUnseen();
        return UpgradeStarCalculator::GetCurrentStar() > 0;
    }
};

class TutorialInUpgradePanel : public TutorialUnit {
public:
    TutorialInUpgradePanel()
        : TutorialUnit(Store::TUTORIAL_ID_GLOBAL_UPGRADE, "Đã upgrade thành công 1 tier, hoàn thành tut!") {}
    bool ShouldShowTutorial() override {
        constexpr int kBow = 0;  // everybody can build it
        // Level 0 already counts as an upgrade that was built; only a negative level means none.
        // This comes before the stars, so having spent them all doesn't keep the lesson open.
        if (ReadWriteDataGlobalUpgrade::Instance().GetCurrentUpgradeLevel(kBow) >= 0) return PassUnseen();
        return !IsPassed() && UpgradeStarCalculator::GetCurrentStar() > 0;  // else the button would not move
    }
};

// What the next two lessons are about: his first skill, and a point for it.
static bool HasHumbertLearntHisSkill() { return Heroes().GetSkillPoint(kHumbert, 0) >= 2; }
// Exactly 1 is asked for. At 2 the skill counts as learnt, and at 0 neither function is true, so
// the next two lessons wait without being passed.
static bool HasHumbertAPoint() {
    return Heroes().GetSkillPoint(kHumbert, 0) == 1 && Heroes().GetCurrentSkillPoint(kHumbert) > 0;
}

class TutorialToHeroCampPanel2 : public TutorialUnit {
public:
    TutorialToHeroCampPanel2()
        : TutorialUnit(Store::TUTORIAL_ID_GO_HERO_CAMP_2ND, "Mở panel hero camp, hoàn thành tut!") {}
    bool ShouldShowTutorial() override {
        // A 1 stored directly under the lesson's ID also counts as given, apart from what IsPassed
        // says.
        if (KeyValueStore::GetInt(TutorialID) == 1 || HasHumbertLearntHisSkill()) return PassUnseen();
        // Starts at map 2, just where the first hero camp lesson stops, so the two are never due
        // together.
        return !IsPassed() && HasHumbertAPoint() && UnlockedMap() > 1;
    }
};

class TutorialUseHeroSkillPoint : public TutorialUnit {
public:
    TutorialUseHeroSkillPoint()
        : TutorialUnit(Store::TUTORIAL_ID_UPGRADE_HERO_SKILL,
                       "Upgrade skill level cho hero, hoàn thành tut!") {}
    // Shares its conditions with the lesson that leads to the camp, except for the stored 1, so it
    // can be due when that one no longer is.
    bool ShouldShowTutorial() override {
        if (HasHumbertLearntHisSkill()) return PassUnseen();
        return !IsPassed() && HasHumbertAPoint() && UnlockedMap() > 1;
    }
};

class TutorialToTournamentPanel : public TutorialUnit {
public:
    TutorialToTournamentPanel()
        : TutorialUnit(Store::TUTORIAL_ID_GO_TOURNAMENT, "Mở panel tournament, hoàn thành tut!") {}
    // Map 4 is the first that makes it due; there is no upper end.
    bool ShouldShowTutorial() override { return !IsPassed() && UnlockedMap() > 3; }
};

COMPONENT(TutorialSelectMap, TutorialUnit) {}
COMPONENT(TutorialSelectSecondMap, TutorialUnit) { Single<&TheLesson<TutorialSelectSecondMap>>(); }
COMPONENT(TutorialBringFirstHeroPrepare, TutorialUnit) {}
COMPONENT(TutorialBringSecondHeroPrepare, TutorialUnit) {}
COMPONENT(TutorialMapLevelStartGame, TutorialUnit) { CALLS(TryToCheckCondition); }
COMPONENT(WorldMapTutorial, TutorialUnit) {
    Single<&TheLesson<WorldMapTutorial>>();
    CALLS(TryInvokeTutorialSelectSecondMap);
}
COMPONENT(TutorialToHeroCampPanel, TutorialUnit) {}
COMPONENT(TutorialUpgradeHeroByGem, TutorialUnit) {}
COMPONENT(TutorialToUpgradePanel, TutorialUnit) {}
COMPONENT(TutorialInUpgradePanel, TutorialUnit) {}
COMPONENT(TutorialToHeroCampPanel2, TutorialUnit) {}
COMPONENT(TutorialUseHeroSkillPoint, TutorialUnit) {}
COMPONENT(TutorialToTournamentPanel, TutorialUnit) {}

}  // namespace varnholt
