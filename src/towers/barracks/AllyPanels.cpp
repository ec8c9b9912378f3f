/*
 * Shows the state of friendly units on screen and starts the choice of a new post for soldiers.
 * The OnSelectAlly event carries a unit to the information panel, which fills its texts once and
 * does not follow the unit afterwards. The move button gives no order itself: it sets
 * RecordingPosition, closes the tower's menu and leaves the range in sight for the player's next
 * tap.
 */
#include "towers/barracks/AllyPanels.h"

#include "app/GameEventCenter.h"
#include "app/GameTools.h"
#include "battle/GameData.h"
#include "battle/InputFilterManager.h"
#include "battle/UIRootController.h"
#include "data/Texts.h"
#include "data/UnitAbilitiesRanking.h"
#include "runtime/animation/FigureRenderer.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Graphic.h"
#include "towers/barracks/AllyModel.h"
#include "towers/TowerModel.h"
#include "towers/ui/RangeCircle.h"
#include "towers/ui/UpgradeTowerPopup.h"
#include "units/TableUnits.h"

namespace varnholt {

void MoveAllyButtonController::OnClick() {
    ButtonController::OnClick();
    // Held before the menu closes, so the circle below does not depend on what closing does to the
    // selection.
    const Ref<TowerModel> barracks = GameData::Instance().CurrentTowerSelected;
    GameData::Instance().RecordingPosition = true;
    InputFilterManager::Instance().IgnoreSecondTap();
    Gameplay::UIRootController::Instance().upgradeTowerPopupController->Close();
    // How far they go stays in sight until it is decided.
    TowerRangeController::Current().SetRangeAttackMax(barracks->transform(),
                                                      InUnits(barracks->OriginalParameter.attackRangeMax));
}

void AllyInformationPopup::OnStart() {
    Subscribe(GameEventType::OnSelectAlly, *this, &AllyInformationPopup::SetInformation);
}

// A soldier goes by the name of his tower; whoever is called in by that of the skill or the whistle that called him.
static const std::string& NameOf(const AllyModel& ally) {
    constexpr int kOfHeroes = 2000, kOfWhistles = 3000, kFirstWhistle = 6;
    constexpr int kGardener = 9, kCutting = 3;  // the others call with the skill that is tapped
    // This has to be asked first: the ids of soldiers start at 4000 and would otherwise be taken
    // for whistles.
    if (ally.towerSpawnAllyController) return TowerDescription::Instance().GetTowerName(1);
    // Id 2004 gives hero 4 and his skill 0; id 2009 gives hero 9 and his skill 3.
    if (const int hero = ally.Id - kOfHeroes; ally.Id < kOfWhistles)
        return HeroDescription::Instance().GetHeroSkillName(hero, hero == kGardener ? kCutting : 0);
    // Id 3000 becomes item 6 and id 3001 item 7.
    return PowerupItemDescription::Instance().GetName(ally.Id - kOfWhistles + kFirstWhistle);
}

void AllyInformationPopup::SetInformation(AllyModel* allyModel) {
    panel->SetActive(allyModel);
    if (!allyModel) return;
    nameText->text = NameOf(*allyModel);
    // Without a figure the portrait keeps the sprite it had.
    if (const Figure* figure = Ref(allyModel->GetComponentInChildren<FigureRenderer>())->figure.OfFigure())
        portrait->sprite = Sprite::Load(figure->path);
    const UnitAbilitiesRanking& ranking = UnitAbilitiesRanking::Instance();
    damageText->text =
        std::to_string(allyModel->PhysicsDamage_min) + "-" + std::to_string(allyModel->PhysicsDamage_max);
    healthText->text = std::to_string(allyModel->Health);
    physicsArmorText->text = ranking.GetArmorDescriptionByValue(allyModel->PhysicsArmor);
    magicArmorText->text = ranking.GetArmorDescriptionByValue(allyModel->MagicArmor);
}

void AllyCounter::OnFrame() {
    const size_t allies = GameData::Instance().ListActiveAlly.size();
    // The text is set only when the number changes. As shown starts at the largest size_t, the
    // first frame writes even a 0.
    if (allies == shown) return;
    shown = allies;
    text->text = std::to_string(allies);
}

COMPONENT(MoveAllyButtonController) { CALLS(OnClick); }
COMPONENT(AllyInformationPopup) {
    FIELDS(panel, portrait, nameText, physicsArmorText, magicArmorText, damageText, healthText);
}
COMPONENT(AllyCounter) { FIELDS(text); }

}  // namespace varnholt
