#include "app/CommonData.h"
#include "app/Languages.h"
#include "battle/EndGamePopup.h"
#include "battle/EndGameVideo.h"
#include "battle/Fixture.h"
#include "battle/FreeResources.h"
#include "battle/NewCards.h"
#include "battle/SettingPopup.h"
#include "battle/UIRootController.h"
#include "data/Texts.h"
#include "screens/ScreenRules.h"

using namespace varnholt;

TEST_F(BattleTest, ScreensFitInEveryLanguage) {
    for (const Language& language : kLanguages) {
        const auto check = [&](const char* screen, float seconds = 1.5f) {
            Pass(seconds, 0.05f);
            EXPECT_EQ(screens::Faults(Find(screen)), "") << language.key;
        };
        Config::Instance().SetLanguageID(language.key);
        CommonData::Instance().multiLanguaguageDataReader->ReloadParameters();
        Begin(4, {2, 1, 4});
        check("Canvas/Hud");
        auto& popups = Gameplay::UIRootController::Instance();
        popups.settingPopupController().Open();
        check("Canvas/Popups/pause(Clone)");
        for (const CancelGameType type : {CancelGameType::Quit, CancelGameType::Restart}) {
            popups.settingPopupController().InitConfirmGroup(type);
            check("Canvas/Popups/pause(Clone)");
        }
        popups.settingPopupController().Close();
        Pass(0.5f);
        popups.freeResourcesPopupController().Open();
        check("Canvas/Popups/free_help(Clone)");
        popups.freeResourcesPopupController().Close();
        Pass(0.5f);
        for (int enemy = 0; enemy < 28; ++enemy) {
            popups.NewEnemyInformationPopup().Init(enemy);
            check("Canvas/Popups/enemy(Clone)", enemy == 0 ? 1.5f : 0.05f);
        }
        popups.NewEnemyInformationPopup().CloseWithScaleAnimation();
        for (int tip = 0; tip < 7; ++tip) {
            popups.GameplayTipPopup().Init(tip);
            check("Canvas/Popups/tip(Clone)", tip == 0 ? 1.5f : 0.05f);
        }
        popups.GameplayTipPopup().CloseWithScaleAnimation();
        popups.endGameVideoController().Init();
        check("Canvas/Popups/last_lamp(Clone)");
        popups.endGameVideoController().CloseWithScaleAnimation();
        Pass(0.5f);
        for (const BattleStatus status : {BattleStatus::Defeat, BattleStatus::Victory}) {
            popups.endGamePopupController().Init(status);
            check("Canvas/Popups/result(Clone)");
        }
        popups.endGamePopupController().TryInitEndGameRewardPopup();
        check("Canvas/Popups/result(Clone)/Content/Chests");
        SceneObject::FindFirst<EndGameRewardPopupController>()->AutoOpen();
        check("Canvas/Popups/result(Clone)/Content/Chests/Offer");
    }
    Config::Instance().SetLanguageID(Config::LANGUAGE_KEY_ENGLISH);
    CommonData::Instance().multiLanguaguageDataReader->ReloadParameters();
}
