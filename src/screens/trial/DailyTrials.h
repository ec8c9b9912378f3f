// The seven days of the daily trial on the world map, the missions of today, and the way into the battle.
#pragma once

#include "app/Popups.h"
#include "app/RewardItem.h"
#include "data/DailyTrials.h"
#include "runtime/animation/Animator.h"
#include "runtime/ui/Control.h"
#include "screens/BattleButton.h"

namespace varnholt {

// A day at a glance. What its template leaves out isn't shown.
class DailyTab : public CustomComponent {
public:
    Ref<Image> heroAvatar;
    std::vector<Ref<Image>> party;  // portraits of all who are lent
    Ref<Text> heroName, heroLevel, dayTitle;
    std::vector<Ref<FigureRenderer>> figures;  // all who are lent, the first in front
    Ref<SceneObject> levelGroup, selectedImage, past, notifyDone, notifyNotDone;
    std::vector<Ref<Image>> itemsAvatar;
    std::vector<Ref<Text>> itemsQuantity;  // as many
    std::vector<Ref<SceneObject>> listItemHolder;
    int day = 0, notiID = 0;
    bool displayInputItems = false, displayRewardItems = false;
    DailyTrialParam param;

    void Init();

private:
    void InitDayTitle();
    void InitHeroAvatar();
    void InitFigures();
    void InitItems();
    void ShowItem(size_t slot, const RewardItem& item);
    void InitSelectedImage();
    void InitMissionStatus();
};

class DailyTabsGroupController : public CustomComponent {
public:
    std::vector<Ref<DailyTab>> listDailyTabs;

    void InitTabsData();
};

// Shows the day that it is, also if that begins while the player is looking.
class TrialScreen : public GameplayPopupController {
public:
    void Init() override;

protected:
    void OnCreate() override;
    virtual void ShowDay() = 0;

private:
    void BeginDay();
};

class DailyTrialPopupController : public TrialScreen {
public:
    Ref<DailyTabsGroupController> dailyTabsGroupController;
    Ref<Text> play;
    Ref<SceneObject> wasLast;  // says that there is no eighth day

protected:
    void ShowDay() override;
};

// --- today -------------------------------------------------------------------------------------------------------

class MissionController : public CustomComponent {
public:
    int missionTier = 0, missionNotifyID = 0;
    Ref<Image> rewardAvatar;
    Ref<Text> rewardQuantity, missionDescription;
    Ref<SceneObject> rewardGroup, notifyDone, notifyUnDone;
    DailyTrialRewardParam param;

    void InitState();

private:
    void ViewMissionDone();
    void ViewMissionUnDone();
};

class MissionGroupController : public CustomComponent {
public:
    std::vector<Ref<MissionController>> listMission;

    void InitAllMissionsState();
};

class LevelSelectPopupController : public TrialScreen {
public:
    Ref<DailyTab> inputHero;
    Ref<MissionGroupController> missionGroupController;
    Ref<Text> title;
    std::vector<Ref<SceneObject>> towers;  // that may be built today, by kind
    int currentDay = 0;

protected:
    void ShowDay() override;
};

namespace DailyTrial {

class StartButtonController : public BattleButton {
public:
    void OnClick() override;

protected:
    GameMode Mode() const override { return GameMode::DailyTrialMode; }
};

}  // namespace DailyTrial
}  // namespace varnholt
