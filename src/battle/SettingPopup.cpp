/*
 * Runs the pause popup and the question that takes the place of its panel before a battle is given
 * up. Opening it writes down where the battle stands and whether a restart is allowed.
 * InitConfirmGroup then swaps the panel for the question, and Click_YES acts on the kind of exit
 * that Init stored last.
 */
#include "battle/SettingPopup.h"

#include "app/ScreenTexts.h"
#include "battle/BattleMode.h"
#include "battle/BattleReports.h"
#include "battle/GameData.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "battle/UIRootController.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

void ConfirmGroup::Init(CancelGameType type) {
    cancelGameType = type;
    const bool quits = type == CancelGameType::Quit;
    warning->text =
        quits ? BattleMode::Current().AboutLeaving() : ScreenTexts::Shown(Message(warningRestartID));
    title->localizeKey = quits ? "LEAVE_THE_TABLE" : "RESTART";
    yes->localizeKey = quits ? "LEAVE" : "RESTART";
    title->SetLocalizeContent();
    yes->SetLocalizeContent();
}

void ConfirmGroup::Click_YES() {
    GameplayManager& battle = GameplayManager::Instance();
    if (cancelGameType == CancelGameType::Quit) {
        // A mode that does not count a battle when it is left goes straight to the map. Otherwise
        // leaving is a defeat, and the pause is closed before Defeated takes over.
        if (!BattleMode::Current().CountsWhenLeft()) return battle.ReturnToWorldMap();
        Gameplay::UIRootController::Instance().settingPopupController().Close();
        return battle.gameLogicController->Defeated();
    }
    battle.ReloadCurrentScene();
    BattleReports::RestartedFromPause();
}

namespace Gameplay {

static std::string WhereTheBattleStands() {
    return BattleMode::Current().WhereItStands() + ScreenTexts::Shown(Message::TheyWait);
}

void SettingPopupController::Open() {
    DroppingPopup::Open();
    // The popup begins without the question, even if it was last left while asking.
    confirmGroup->SetActive(false);
    message->text = WhereTheBattleStands();
    restartButton->interactable = BattleMode::Current().MayBeRestarted();
}

void SettingPopupController::Close() {
    DroppingPopup::Close();
    confirmGroup->SetActive(false);
}

void SettingPopupController::InitConfirmGroup(CancelGameType type) {
    panel->SetActive(false);
    confirmGroup->SetActive(true);
    confirmGroup->Init(type);
}

}  // namespace Gameplay

COMPONENT(ConfirmGroup) {
    FIELDS(warning, warningRestartID, title, yes);
    CALLS(Click_YES);
}

COMPONENT(Gameplay::SettingPopupController, Gameplay::DroppingPopup) {
    FIELDS(confirmGroup, restartButton, message);
    CALLS(InitConfirmGroup);
}

}  // namespace varnholt
