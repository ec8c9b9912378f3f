#pragma once

#include "save/Flags.h"

namespace varnholt {

constexpr int kHumbert = 2;  // the hero whom lessons are about

// A lesson, given once. Code knows when its time has come; what it shows and what leads from one step to the next
// stands in event lists: see Resources/UI/Tutorial.
class TutorialUnit : public CustomComponent, public ICurrentTutorial {
public:
    OrderedEventDispatcher onShowTutorial, onPassedTutorial;
    std::vector<OrderedEventDispatcher> steps;
    bool showed = false;
    int currentStep = 0;
    const std::string TutorialID;  // its key in the store

    void CheckCondition();            // gives the lesson, if it is time
    void TryDispactStep(int stepId);  // that step, or the next one that does something
    void NextStep();
    void TryMoveToStep(int stepId);      // never back
    void Postpone() { showed = false; }  // nothing could be shown
    void SetTutorialPassed() override;   // only if it is being given
    virtual void TryToSetTutorialPassed();
    void TryToSaveTutorialPassed() { SaveTutorialPassed(); }

    virtual bool ShouldShowTutorial() = 0;
    void SaveTutorialPassed();
    bool IsPassed() const;

protected:
    void OnDisable() override { showed = false; }  // its screen was closed: it comes again with it

    explicit TutorialUnit(const char* key, std::string savedMessage = {})
        : TutorialID(key), savedMessage(std::move(savedMessage)) {}
    bool PassUnseen();  // for players who know it already. Answers false, as there is nothing to show

private:
    const std::string savedMessage;
};

// For event lists of what a scene makes later: its lesson of that class.
template <class T>
T& TheLesson() {
    const Ref<T> lesson = SceneObject::FindFirst<T>();
    return *lesson;
}

}  // namespace varnholt
