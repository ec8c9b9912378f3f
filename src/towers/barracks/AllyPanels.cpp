#include "towers/barracks/AllyPanels.h"

#include "app/GameEventCenter.h"
#include "app/GameTools.h"
#include "battle/GameData.h"
#include "battle/InputFilterManager.h"
#include "data/UnitAbilitiesRanking.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Graphic.h"
#include "towers/barracks/AllyModel.h"

namespace varnholt {

void MoveAllyButtonController::OnClick() {
    ButtonController::OnClick();
    GameData::Instance().RecordingPosition = true;
    InputFilterManager::Instance->SetIsClickingUI();
}

void AllyInformationPopup::Init() {
    GameEventCenter::Instance().Subscribe(
        GameEventType::OnSelectAlly,
        AllySubscriberData(GameTools::GetUniqueId(), *this, &AllyInformationPopup::SetInformation));
}

void AllyInformationPopup::SetInformation(AllyModel* allyModel) {
    SetActive(allyModel);
    if (!allyModel) return;
    const UnitAbilitiesRanking& ranking = UnitAbilitiesRanking::Instance();
    damageText->text =
        std::to_string(allyModel->PhysicsDamage_min) + "-" + std::to_string(allyModel->PhysicsDamage_max);
    healthText->text = std::to_string(allyModel->Health);
    physicsArmorText->text = ranking.GetArmorDescriptionByValue(allyModel->PhysicsArmor);
    magicArmorText->text = ranking.GetArmorDescriptionByValue(allyModel->MagicArmor);
}

void AllyCounter::OnFrame() {
    const size_t allies = GameData::Instance().ListActiveAlly.size();
    if (allies == shown) return;
    shown = allies;
    text->text = std::to_string(allies);
}

COMPONENT(MoveAllyButtonController) { Call("OnClick", &Self::OnClick); }
COMPONENT(AllyInformationPopup) {
    Field("physicsArmorText", &Self::physicsArmorText);
    Field("magicArmorText", &Self::magicArmorText);
    Field("damageText", &Self::damageText);
    Field("healthText", &Self::healthText);
}
COMPONENT(AllyCounter) { Field("text", &Self::text); }

}  // namespace varnholt
