/*
 * Leads a lesson from its first step to the mark in the store that it is done. CheckCondition
 * starts it, and NextStep and TryMoveToStep go forward only while showed is set. Both ways of
 * passing dispatch onPassedTutorial before they save.
 */
#include "battle/TutorialUnit.h"

#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

void TutorialUnit::CheckCondition() {
    if (!ShouldShowTutorial()) return Log::Info("Đã hoàn thành tut, hoặc không đủ điều kiện để hiện!");
    Log::Info("Show Tut thôi!");
    showed = true;
    onShowTutorial.Dispatch();
    TryDispactStep(0);
}

// One that goes on after another is the current one again.
void TutorialUnit::TryDispactStep(int stepId) {
    ReadWriteDataTutorial::Instance().currentTutorial = this;
    // Empty steps are passed over: if 1 and 2 are empty, asking for 1 dispatches 3. If none is
    // left, nothing is dispatched.
    const int count = int(steps.size());
    while (stepId < count && steps[size_t(stepId)].EventListsCount() == 0) ++stepId;
    if (stepId >= count) return;
    // Set before the dispatch, as the step's own event list may call NextStep, which counts from
    // here.
    currentStep = stepId;
    steps[size_t(stepId)].Dispatch();
}

void TutorialUnit::NextStep() {
    if (showed && currentStep < int(steps.size()) - 1) TryDispactStep(++currentStep);
}

void TutorialUnit::TryMoveToStep(int stepId) {
    if (showed && currentStep < stepId) TryDispactStep(stepId);
}

void TutorialUnit::SetTutorialPassed() {
    if (!showed) return;
    // Cleared first, so that an event list which ends the lesson again does not pass it twice.
    showed = false;
    onPassedTutorial.Dispatch();
    SaveTutorialPassed();
}

void TutorialUnit::TryToSetTutorialPassed() {
    // Does not ask for showed, so a lesson that was never given can be passed, too.
    onPassedTutorial.Dispatch();
    SaveTutorialPassed();
}

void TutorialUnit::SaveTutorialPassed() {
    if (!savedMessage.empty()) Log::Info(savedMessage);
    ReadWriteDataTutorial::Instance().SetTutorialStatus(TutorialID, true);
}

bool TutorialUnit::IsPassed() const {
    return ReadWriteDataTutorial::Instance().GetTutorialStatus(TutorialID);
}

bool TutorialUnit::PassUnseen() {
    SaveTutorialPassed();
    return false;
}

COMPONENT(TutorialUnit) {
    FIELDS(onShowTutorial, onPassedTutorial, steps);
    CALLS(CheckCondition, TryDispactStep, NextStep, TryMoveToStep, Postpone, SetTutorialPassed,
          TryToSetTutorialPassed, TryToSaveTutorialPassed);
}

}  // namespace varnholt
