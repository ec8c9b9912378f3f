// What only developers see: overrides that outlive the run, and actions that save them a day's play. A game started
// without VARNHOLT_DEVELOPER has none of it.
#pragma once

#include "app/Popups.h"
#include "runtime/ui/Graphic.h"
#include "runtime/ui/InputField.h"

namespace varnholt {

// Its object is there for developers alone.
class DeveloperOnly : public Component {
protected:
    void OnPlaced() override;
    void OnStart() override;  // what was set in an earlier run holds from the first scene on
};

class DeveloperToggle : public Component {
public:
    Ref<SceneObject> mark;  // seen while it is on
    bool isOn = false;

    void Set(bool on);
    void Flip() { Set(!isOn); }
};

class TestConfigMono : public GeneralPopupController {
public:
    Ref<InputField> inputFieldGem, inputFieldStar, inputTourMap;
    Ref<DeveloperToggle> toggleUnlockAllMap, toggleUnlockAllTheme, toggleUseCustomCSV;
    Ref<DeveloperToggle> toggleTestSeasonReward, toggleTestFriendReward, toggleTestFriendRewardNoFakeUser;
    Ref<InputField> inputContent, inputDelaySecond, inputHeroID;

    static void LoadPlayerprefs();  // into what the game reads
    void Open() override;
    void Close() override;  // keeps the values; not while one of them is no number

    void ClearFreeResoucesData();
    void SkipAllTutorial();
    void NextDayDailyReward();
    void OnGotoTomorrowBtnClicked();
    void OnCompleteAllEventBtnClicked();
    void OnAlmostCompleteEventBtnclicked();
    void PushNotify();
    void UnlockHero();
    void OpenWorkshop();

private:
    void SynUiFromValue();
    void LoadValueFromUI();
    static void SaveToPlayerprefs();
};

// --- in battle ----------------------------------------------------------------------------------------------------

class GetMoreHealth : public Component {
public:
    int healthAmount = 0;
    void OnClick();
};
class GetMoreMoney : public Component {
public:
    int goldAmount = 0;
    void OnClick();
};
class GetMoreSpeed : public Component {
public:
    Ref<Text> speedText;
    void OnClick();

protected:
    void OnFrame() override;
};
class SetCustomWaveTest : public Component {
public:
    Ref<InputField> waveInput;
    void OnSetWaveBtnClicked();
};

}  // namespace varnholt
