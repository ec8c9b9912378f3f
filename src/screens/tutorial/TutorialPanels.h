// What lessons are made of: see Resources/UI/Tutorial.
#pragma once

#include "app/Buttons.h"
#include "app/Popups.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

// Lies over a scene. While it is seen, the battlefield takes no taps, and popups don't close when somebody taps beside them.
class TutorialPanel : public CustomComponent {
public:
    void Show() { SetActive(true); }
    void Hide() { SetActive(false); }

protected:
    void OnEnable() override { PopupFlags::IsAnyTutorialPopupOpen = true; }
    void OnDisable() override { PopupFlags::IsAnyTutorialPopupOpen = false; }
};
class GameplayTutorialPanel : public TutorialPanel {};
class WorldMapTutorialPanel : public TutorialPanel {};

// A hint on the battle map itself.
class TutorialHint : public CustomComponent {
public:
    Ref<SceneObject> tutorialContent;

    void Show() { tutorialContent->SetActive(true); }
    void Hide() { tutorialContent->SetActive(false); }
};
class TutorialBuildTowerInMap : public TutorialHint {};
class TutorialMoveHeroInMap : public TutorialHint {};
class TutorialUseHeroSkillInMap : public TutorialHint {};

class TutorialDescriptionSetter : public CustomComponent {
public:
    std::string tutorialID;  // of the text
    Ref<Text> tutorialDescription, worldDescription;

    void SetTutorialDescription();
    void Say(std::string textID);  // another text from now on

protected:
    void OnStart() override { SetTutorialDescription(); }
};

// Passes the lesson that is being given, and all others with it.
class SkipTutorialButtonController : public ButtonController {
public:
    void OnClick() override;
};

class TutorialUnitAnalytics : public CustomComponent {
public:
    void SendEventDoneTutorial(int tutorialStep);
};

}  // namespace varnholt
