// A hero's four skills, and the points that train them.
#pragma once

#include "app/Buttons.h"
#include "app/ScreenParts.h"

namespace varnholt {

// Shows a hero's skills with their levels and lets the player train or reset them.
// HeroSkillGroupController holds the state they share, the hero and the chosen skill; the skills
// and both buttons point back to it. Its Init sets the hero, SelectSkill changes the skill, and
// the refresh methods redraw the parts from the save.
class HeroSkillGroupController;

namespace HeroCamp {

// One of the skills. A tap tells what it does.
class HeroSkill : public ButtonController {
public:
    // Must equal the item's place in the group's listAbilityItem; it also picks the icon's file.
    int skillID = 0;
    Ref<Image> skillIcon;
    std::vector<Ref<SceneObject>> skillPoints;  // one is lit for each level
    Ref<Animator> animator;
    Ref<HeroSkillGroupController> heroSkillGroupController;

    void Init(int heroID);
    void RefreshSkillPoint(int heroID);
    void PlayFXUpgrade() { animator->SetTrigger("CooldownDone"); }
    void OnClick() override;
};

class ResetButtonController : public ButtonController {
public:
    Ref<HeroSkillGroupController> heroSkillGroupController;

    void OnClick() override;
    void RefreshButtonStatus();
};

}  // namespace HeroCamp

class TrainButtonController : public ButtonController {
public:
    Ref<HeroSkillGroupController> heroSkillGroupController;

    void OnClick() override;
    void RefreshButtonStatus();

private:
    // One test for both the button's look and the tap itself, so the two follow the same rule.
    bool CanTrain() const;
};

class HeroSkillInformation : public CustomComponent {
public:
    Ref<Text> skillName, skillType, skillDescription;

    void Init(int heroID, int skillID);
};

class HeroSkillGroupController : public CustomComponent {
public:
    Ref<Text> currentSkillPoint;
    std::vector<Ref<HeroCamp::HeroSkill>> listAbilityItem;
    Ref<HeroSkillInformation> heroSkillInformation;
    Ref<SelectedImageController> selectedImage;
    Ref<TrainButtonController> trainButtonController;
    Ref<HeroCamp::ResetButtonController> resetButtonController;
    // There is no hero until Init has run.
    int heroID = -1, skillID = 0;

    void Init(int newHeroID);
    void SelectSkill(int newSkillID);
    void RefreshSkillPoint();
    // Needed after a change of level as well as of skill, since the description depends on the
    // level.
    void RefreshSkillInformation() { heroSkillInformation->Init(heroID, skillID); }
    void CastUpgradeSkillFX();
};

}  // namespace varnholt
