/*
 * Fills the skill part of the camp for one hero and lets the player spend or take back his skill
 * points. The group holds the shown hero and the chosen skill, and both buttons read them from
 * there, so Init comes before all else. A tap on a skill goes through SelectSkill, which moves the
 * mark, sets the buttons and rewrites the text. Training and resetting change the save first and
 * then have the group redraw itself from it.
 */
#include "screens/camp/HeroSkills.h"

#include "app/ScreenTexts.h"
#include "app/StaticMethod.h"
#include "app/UISoundManager.h"
#include "data/Heroes.h"
#include "data/HeroSkills.h"
#include "data/Texts.h"
#include "runtime/base/Format.h"
#include "runtime/scene/Describe.h"
#include "save/Heroes.h"

namespace varnholt {

// --- all four --------------------------------------------------------------------------------------------------------

void HeroSkillGroupController::Init(int newHeroID) {
    // Stored before the rest, because SelectSkill and the buttons read the hero from this object.
    // Each newly shown hero starts with skill 0 chosen.
    heroID = newHeroID;
    for (const auto& item : listAbilityItem) item->Init(heroID);
    SelectSkill(0);
    RefreshSkillPoint();
}

// The ID doubles as the index into listAbilityItem, so an item's skillID must equal its place in
// that list. The at() throws for an ID outside it.
void HeroSkillGroupController::SelectSkill(int newSkillID) {
    skillID = newSkillID;
    selectedImage->Init(listAbilityItem.at(size_t(skillID))->skillIcon->transform());
    trainButtonController->RefreshButtonStatus();
    resetButtonController->RefreshButtonStatus();
    RefreshSkillInformation();
}

// Draws the free points and the skill levels from the save. The train button is set again here
// because spending the last point, or bringing a skill to its top, must switch it off.
void HeroSkillGroupController::RefreshSkillPoint() {
    currentSkillPoint->text = std::to_string(Heroes().GetCurrentSkillPoint(heroID));
    for (const auto& item : listAbilityItem) item->RefreshSkillPoint(heroID);
    trainButtonController->RefreshButtonStatus();
}

void HeroSkillGroupController::CastUpgradeSkillFX() { listAbilityItem.at(size_t(skillID))->PlayFXUpgrade(); }

// --- one of them -----------------------------------------------------------------------------------------------------

namespace HeroCamp {

void HeroSkill::Init(int heroID) {
    skillIcon->sprite = Sprite::Load(Format("HeroCamp/SkillIcons/hero_{0}_skill_{1}", heroID, skillID));
}

void HeroSkill::RefreshSkillPoint(int heroID) {
    const int level = Heroes().GetSkillPoint(heroID, skillID);
    // Level 2 lights the marks at 0 and 1 and darkens the rest; level 0 lights none.
    for (size_t i = 0; i < skillPoints.size(); ++i) skillPoints[i]->SetActive(int(i) < level);
}

void HeroSkill::OnClick() {
    ButtonController::OnClick();
    heroSkillGroupController->SelectSkill(skillID);
}

}  // namespace HeroCamp

void HeroSkillInformation::Init(int heroID, int skillID) {
    const HeroDescription& words = HeroDescription::Instance();
    skillName->text = ScreenTexts::WithoutMarks(words.GetHeroSkillName(heroID, skillID));
    skillType->text = words.GetHeroSkillType(heroID, skillID);
    // The lambda passes on the first three steps it is given, together with the hero's present
    // level in this skill. Fewer than three steps make at() throw.
    skillDescription->text = DescribeHeroSkill(heroID, skillID, [&](const std::vector<float>& steps) {
        return StaticMethod::GetHighLightTextByLevel(ToText(steps.at(0)), ToText(steps.at(1)),
                                                     ToText(steps.at(2)),
                                                     Heroes().GetSkillPoint(heroID, skillID));
    });
}

// --- points ----------------------------------------------------------------------------------------------------------

bool TrainButtonController::CanTrain() const {
    const HeroSkillGroupController& chosen = *heroSkillGroupController;
    return Heroes().GetCurrentSkillPoint(chosen.heroID) > 0 &&
           !Heroes().IsMaxSkill(chosen.heroID, chosen.skillID);
}

void TrainButtonController::RefreshButtonStatus() { Ensure<Button>().interactable = CanTrain(); }

void TrainButtonController::OnClick() {
    ButtonController::OnClick();
    // Asked again at the tap, since the button's look is only as new as its last refresh.
    if (!CanTrain()) return;
    HeroSkillGroupController& chosen = *heroSkillGroupController;
    // The level has to rise first: the redraws below read it from the save. The text needs its own
    // refresh, as RefreshSkillPoint leaves it alone.
    Heroes().IncreaseSkillLevel(chosen.heroID, chosen.skillID);
    chosen.RefreshSkillPoint();
    chosen.CastUpgradeSkillFX();
    chosen.RefreshSkillInformation();
    UISoundManager::Instance().PlayUpgradeSuccess();
    Heroes().OnSkillPointChange(true);
}

namespace HeroCamp {

void ResetButtonController::RefreshButtonStatus() {
    // Owning the hero is enough, even with no point spent. OnClick finds out whether there was
    // anything to give back.
    Ensure<Button>().interactable = Heroes().IsHeroOwned(heroSkillGroupController->heroID);
}

void ResetButtonController::OnClick() {
    ButtonController::OnClick();
    HeroSkillGroupController& chosen = *heroSkillGroupController;
    // The free points are counted before and after. With 2 and then 5, points came back; with 2
    // and still 2, nothing did, and the button's refused() is called.
    const int before = Heroes().GetCurrentSkillPoint(chosen.heroID);
    Heroes().ResetSkillPoint(chosen.heroID);
    if (Heroes().GetCurrentSkillPoint(chosen.heroID) == before) Ensure<Button>().refused();
    chosen.RefreshSkillPoint();
    chosen.RefreshSkillInformation();
    // Raised last, when this screen already shows the new state.
    Heroes().OnSkillPointChange(true);
}

}  // namespace HeroCamp

COMPONENT(HeroSkillGroupController) {
    FIELDS(currentSkillPoint, listAbilityItem, heroSkillInformation, selectedImage, trainButtonController,
           resetButtonController);
}
COMPONENT(HeroCamp::HeroSkill, ButtonController) {
    FIELDS(skillID, skillIcon, skillPoints, animator, heroSkillGroupController);
}
COMPONENT(HeroCamp::ResetButtonController, ButtonController) { FIELDS(heroSkillGroupController); }
COMPONENT(TrainButtonController, ButtonController) { FIELDS(heroSkillGroupController); }
COMPONENT(HeroSkillInformation) { FIELDS(skillName, skillType, skillDescription); }

}  // namespace varnholt
