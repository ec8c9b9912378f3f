#include "screens/tutorial/TutorialPanels.h"

#include "app/ScreenTexts.h"
#include "data/Texts.h"
#include "runtime/scene/Describe.h"
#include "save/Flags.h"
#include "services/Services.h"

namespace varnholt {

void TutorialDescriptionSetter::SetTutorialDescription() {
    const std::string text =
        ScreenTexts::WithoutMarks(TutorialDescription::Instance().GetDescription(tutorialID));
    for (const Ref<Text>& shown : {tutorialDescription, worldDescription})
        if (shown) shown->text = text;
}

void TutorialDescriptionSetter::Say(std::string textID) {
    tutorialID = std::move(textID);
    SetTutorialDescription();
}

void SkipTutorialButtonController::OnClick() {
    ButtonController::OnClick();
    ReadWriteDataTutorial::Instance().SkipAllTutorials();
    ReadWriteDataTutorial::Instance().SetCurrentTutorialPass();
}

void TutorialUnitAnalytics::SendEventDoneTutorial(int tutorialStep) {
    PlatformSpecificServicesProvider::Services().Analytics().SendEvent_DoneTutorial(tutorialStep);
}

COMPONENT(TutorialPanel) {
    Call("Show", &Self::Show);
    Call("Hide", &Self::Hide);
}
COMPONENT(GameplayTutorialPanel, TutorialPanel) {}
COMPONENT(WorldMapTutorialPanel, TutorialPanel) {}
COMPONENT(TutorialHint) {
    Field("tutorialContent", &Self::tutorialContent);
    Call("Show", &Self::Show);
    Call("Hide", &Self::Hide);
}
COMPONENT(TutorialBuildTowerInMap, TutorialHint) {}
COMPONENT(TutorialMoveHeroInMap, TutorialHint) {}
COMPONENT(TutorialUseHeroSkillInMap, TutorialHint) {}
COMPONENT(TutorialDescriptionSetter) {
    Field("tutorialID", &Self::tutorialID);
    Field("tutorialDescription", &Self::tutorialDescription);
    Field("worldDescription", &Self::worldDescription);
    Call("SetTutorialDescription", &Self::SetTutorialDescription);
    Call("Say", &Self::Say);
}
COMPONENT(SkipTutorialButtonController, ButtonController) {}
COMPONENT(TutorialUnitAnalytics) { Call("SendEventDoneTutorial", &Self::SendEventDoneTutorial); }

}  // namespace varnholt
