/*
 * Runs the parts that lessons are put together from: texts, a pointer to a button, a choice among
 * waiting lessons and the skip button. The pointer looks for its place whenever it is enabled,
 * follows it and passes its taps on as onTap, or dispatches onMissing. The choice and the skip
 * button work on TutorialUnit objects directly.
 */
#include "screens/tutorial/TutorialPanels.h"

#include "app/ScreenTexts.h"
#include "data/Texts.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Canvas.h"
#include "runtime/ui/Control.h"
#include "save/Flags.h"
#include "services/Services.h"

namespace varnholt {

void TutorialDescriptionSetter::SetTutorialDescription() {
    const std::string text =
        ScreenTexts::WithoutMarks(TutorialDescription::Instance().GetDescription(tutorialID));
    for (const Ref<Text>& shown : {tutorialDescription, worldDescription})
        if (shown) shown->text = text;
}

// The ID is kept, so a text set before OnStart is shown again there and not replaced.
void TutorialDescriptionSetter::Say(std::string textID) {
    tutorialID = std::move(textID);
    SetTutorialDescription();
}

// A plain name is searched in the whole scene. A path such as "Shop/Buy" is tried from the parent,
// then from each object further out; an inactive match doesn't end the climb.
SceneObject* TutorialPointer::FindPlace() const {
    if (place.find('/') == place.npos) return SceneObject::FindByName(place);
    for (const Transform* around = transform().Parent(); around; around = around->Parent())
        if (SceneObject* found = around->object().FindChild(place); found && found->IsActive()) return found;
    return nullptr;
}

// What takes something has not been tapped before it is paid.
static Event<>* TapsOn(SceneObject& place) {
    if (PriceTag* price = place.GetComponent<PriceTag>()) return &price->paid;
    Button* button = place.GetComponent<Button>();
    return button ? &button->clicked : nullptr;
}

void TutorialPointer::OnEnable() {
    if (place.empty()) return;
    SceneObject* found = FindPlace();
    if (!found) return onMissing.Dispatch();
    Ensure<FollowWorld>().target = found;
    if (dark) dark->window = RectTransform::Of(*found);
    // Enabled again with the same target, it must not subscribe twice, or one tap could dispatch
    // onTap twice.
    if (target == found) return;
    target = found;
    if (Event<>* taps = TapsOn(*found)) taps->Add(*this, &TutorialPointer::OnTapped);
}

void TutorialPointer::OnTapped() {
    // The subscription outlives OnDisable, so taps that come while the pointer is hidden are
    // dropped here.
    if (IsActiveAndEnabled()) onTap.Dispatch();
}

void SeenInLessons::OnFrame() { Ensure<CanvasGroup>().alpha = PopupFlags::IsAnyTutorialPopupOpen ? 1 : 0; }

// The order of the list is the priority: once a lesson has showed set after its check, the later
// ones aren't checked in this call.
void TutorialChoice::GiveNext() {
    for (const Ref<TutorialUnit>& lesson : lessons) {
        lesson->CheckCondition();
        if (lesson->showed) return;
    }
}

void SkipTutorialButtonController::OnClick() {
    ButtonController::OnClick();
    ReadWriteDataTutorial::Instance().SkipAllTutorials();
    ReadWriteDataTutorial::Instance().SetCurrentTutorialPass();
    // The one that is seen need not be the current one: the tap that brought it may have led on another behind it.
    for (const SceneObject* root : SceneObject::Roots())
        for (TutorialUnit* lesson : root->GetComponentsInChildren<TutorialUnit>())
            lesson->SetTutorialPassed();
}

void TutorialUnitAnalytics::SendEventDoneTutorial(int tutorialStep) {
    Analytics().SendEvent_DoneTutorial(tutorialStep);
}

COMPONENT(TutorialPanel) { CALLS(Show, Hide); }
COMPONENT(GameplayTutorialPanel, TutorialPanel) {}
COMPONENT(WorldMapTutorialPanel, TutorialPanel) {}
COMPONENT(SeenInLessons) {}
COMPONENT(TutorialHint) {
    FIELDS(tutorialContent);
    CALLS(Show, Hide);
}
COMPONENT(TutorialBuildTowerInMap, TutorialHint) {}
COMPONENT(TutorialMoveHeroInMap, TutorialHint) {}
// Adds only a type of its own, by which TutorialUseHeroSkill::FindHint gets it.
COMPONENT(TutorialUseHeroSkillInMap, TutorialHint) {}
COMPONENT(TutorialDescriptionSetter) {
    FIELDS(tutorialID, tutorialDescription, worldDescription);
    CALLS(SetTutorialDescription, Say);
}
COMPONENT(TutorialPointer) { FIELDS(place, dark, onTap, onMissing); }
COMPONENT(TutorialChoice) {
    FIELDS(lessons, atStart);
    CALLS(GiveNext);
}
COMPONENT(SkipTutorialButtonController, ButtonController) {}
COMPONENT(TutorialUnitAnalytics) { CALLS(SendEventDoneTutorial); }

}  // namespace varnholt
