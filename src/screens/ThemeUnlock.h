// What the next country of the world map asks for, and the button that opens the road.
#pragma once

#include <array>

#include "app/Popups.h"
#include "runtime/ui/Control.h"

namespace varnholt {

// Answers straight from the saved data, so it can be asked without opening the popup.
bool AreThemeConditionsMet(int themeID);

class UnlockConditionContent : public CustomComponent {
public:
    Ref<Text> descriptionText;
    Ref<Toggle> unlockStateToggle;
    Ref<SceneObject> stillOpen;  // seen instead of a tick

    // Exactly one of the tick and stillOpen is on afterwards.
    void InitContent(int conditionType, int themeID, bool isPassDescription);
    void Show() { SetActive(true); }
    void Hide() { SetActive(false); }
};

class UnlockConditionGroupController : public CustomComponent {
public:
    std::vector<Ref<UnlockConditionContent>> listUnlockConditionContents;

    void InitConditionContent(int index, int conditionType, int themeID, bool isPassedCondition);
    void HideAll();
};

class UnlockThemePopupController : public GameplayPopupController {
public:
    Ref<Button> unlockButton;
    Ref<UnlockConditionGroupController> unlockConditionGroupController;

    void Init(int themeID);
    void InitAllUnlockCondition(int themeID);
    bool IsAllConditionPass() const;
    // Call it after InitAllUnlockCondition, whose results it reads.
    void InitUnlockButton() { unlockButton->interactable = IsAllConditionPass(); }
    void OnClick_UnlockTheme();

private:
    // NotRequired must stay the first, with the value 0: emptying the array with {} relies on it.
    enum Value { NotRequired, NotMet, Met };
    // One Value for each row, in the order of kConditions.
    std::array<int, 6> listConditionsValue{};
    // Set by Init and used when the unlock button is clicked.
    int currentThemeIDToUnlock = 0;
};

}  // namespace varnholt
