/*
 * Shows the tips: a click on a button marks it and puts its picture, name and text in the panel.
 * Nothing is built or locked here; the buttons and their IDs come described with the scene.
 */
#include "screens/guide/GuideTips.h"

#include "app/ScreenTexts.h"
#include "data/Texts.h"
#include "runtime/scene/Describe.h"
#include "screens/Scenery.h"

namespace varnholt {

void SelectTipButtonController::OnEnable() {
    tipName->text = GameplayTipsDescription::Instance().GetName(tipID);
}

void SelectTipButtonController::OnClick() {
    ButtonController::OnClick();
    page->Select(*this);
}

void TipInformationController::InitInformation(int tipID) {
    const GameplayTipsDescription& words = GameplayTipsDescription::Instance();
    picture->Show(tipID);
    tipName->text = words.GetName(tipID);
    tipDescription->text = ScreenTexts::WithoutMarks(words.GetDescription(tipID));
}

void GuideTipsController::Init() {
    Open();
    // Each opening starts again with the first tip, and an empty list leaves the panel as it is.
    if (!listSelectTips.empty()) Select(*listSelectTips.front());
}

void GuideTipsController::Select(SelectTipButtonController& tip) {
    // Goes through all buttons, so the old mark goes out without anyone remembering which it was.
    for (const auto& other : listSelectTips) other->mark->SetActive(other == &tip);
    tipInformationController->InitInformation(tip.tipID);
}

COMPONENT(SelectTipButtonController, ButtonController) { FIELDS(tipID, tipName, mark, page); }
COMPONENT(TipInformationController) { FIELDS(picture, tipName, tipDescription); }
COMPONENT(GuideTipsController, GuidePage) { FIELDS(listSelectTips, tipInformationController); }

}  // namespace varnholt
