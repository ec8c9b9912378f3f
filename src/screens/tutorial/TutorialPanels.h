// What lessons are made of: see Resources/UI/Tutorial.
#pragma once

#include "app/Buttons.h"
#include "app/Popups.h"
#include "battle/TutorialUnit.h"
#include "runtime/ui/Canvas.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

// Lies over a scene. While it is seen, the battlefield takes no taps, and popups don't close when somebody taps beside
// them.
class TutorialPanel : public CustomComponent {
public:
    void Show() { SetActive(true); }
    void Hide() { SetActive(false); }

protected:
    void OnEnable() override { PopupFlags::IsAnyTutorialPopupOpen = ++seen > 0; }
    void OnDisable() override {
        PopupFlags::IsAnyTutorialPopupOpen = --seen > 0;
        Hide();  // or it would come back with its popup
    }

private:
    static inline int seen = 0;  // one lesson may begin before the last one has left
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

// Points at a button of the scene. Its dark, if it has one, takes the taps of all others.
class TutorialPointer : public CustomComponent {
public:
    // The name of its object, or the way to it from any object around the lesson. None: it stays where it is.
    std::string place;
    Ref<CanvasGroup> dark;
    OrderedEventDispatcher onTap, onMissing;  // the button was tapped; there is none

protected:
    void OnEnable() override;

private:
    SceneObject* FindPlace() const;
    void OnTapped();

    Ref<SceneObject> target;
};

// Something in a menu that is only seen while a lesson is being given.
class SeenInLessons : public CustomComponent {
protected:
    void OnFrame() override;
};

// Lessons that wait for the same moment: the first one whose time has come is given, the others wait for the next time.
class TutorialChoice : public CustomComponent {
public:
    std::vector<Ref<TutorialUnit>> lessons;
    bool atStart = false;  // of the scene; else somebody says when

    void GiveNext();

protected:
    void OnStart() override {
        if (atStart) GiveNext();
    }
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
