/*
 * Goes through the screens of a battle in each language and lets screens::Faults look for what
 * does not fit. The texts are reloaded before Begin, so that the battle starts with the words of
 * the new language. Then the strip and the popups are filled one after another with their
 * different contents, and most are closed before the next one opens. English is restored at the
 * end.
 */
#include "app/CommonData.h"
#include "app/Languages.h"
#include "battle/ArmedStrip.h"
#include "battle/EndGamePopup.h"
#include "battle/EndGameVideo.h"
#include "battle/Fixture.h"
#include "battle/FreeResources.h"
#include "battle/NewCards.h"
#include "battle/SettingPopup.h"
#include "battle/UIRootController.h"
#include "data/Texts.h"
#include "runtime/base/Format.h"
#include "screens/ScreenRules.h"

using namespace varnholt;

TEST_F(BattleTest, ScreensFitInEveryLanguage) {
    for (const Language& language : kLanguages) {
        // Lets the screen settle before it is looked at. One that is just opening gets 1.5
        // seconds; one that is already open and gets other words needs 0.05.
        const auto check = [&](const char* screen, float seconds = 1.5f) {
            Pass(seconds, 0.05f);
            EXPECT_EQ(screens::Faults(Find(screen)), "") << language.key;
        };
        Config::Instance().SetLanguageID(language.key);
        CommonData::Instance().multiLanguaguageDataReader->ReloadParameters();
        Begin(4, {2, 1, 4});
        check("Canvas/Hud");
        const auto explain = [&](const std::string& picture, const std::string& name,
                                 const std::string& does) {
            Gameplay::UIRootController::Instance().armedStrip->Tell(picture, name, does);
            check("Canvas/Hud/Armed", 0.05f);
        };
        for (int hero = 0; hero < 12; ++hero)
            explain(Format("HeroCamp/SkillIcons/hero_{0}_skill_0", hero),
                    HeroDescription::Instance().GetHeroSkillName(hero, 0),
                    HeroDescription::Instance().GetHeroSkillDescription(hero, 0));
        for (int item = 0; item < 9; ++item)
            explain(Format("LuckyChest/Items/lucky_item_pw_{0}", item),
                    PowerupItemDescription::Instance().GetName(item),
                    PowerupItemDescription::Instance().GetDescription(item));
        Gameplay::UIRootController::Instance().armedStrip->Close();
        auto& popups = Gameplay::UIRootController::Instance();
        popups.settingPopupController().Open();
        check("Canvas/Popups/pause(Clone)");
        // Both questions appear inside the pause popup, so the same path is checked again for
        // each.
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
            // The popup stays open from one enemy to the next, so the first alone needs time to
            // open.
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
        // Victory comes last, so the chests below are tried on the result of a battle that was
        // won.
        for (const BattleStatus status : {BattleStatus::Defeat, BattleStatus::Victory}) {
            popups.endGamePopupController().Init(status);
            check("Canvas/Popups/result(Clone)");
        }
        popups.endGamePopupController().TryInitEndGameRewardPopup();
        check("Canvas/Popups/result(Clone)/Content/Chests");
        // The offer is looked at after this, when the chests have been opened.
        SceneObject::FindFirst<EndGameRewardPopupController>()->AutoOpen();
        check("Canvas/Popups/result(Clone)/Content/Chests/Offer");
    }
    // Config and CommonData are shared, so tests that run later in the same process would
    // otherwise get the last language of the list.
    Config::Instance().SetLanguageID(Config::LANGUAGE_KEY_ENGLISH);
    CommonData::Instance().multiLanguaguageDataReader->ReloadParameters();
}
