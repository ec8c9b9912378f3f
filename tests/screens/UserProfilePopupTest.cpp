/*
 * Tests the profile popup of the world map: the player's name and its price, the region, the
 * backup and the copied ID. The fixture opens the popup, and the tests work it by taps at fixed
 * points, so a changed layout means changed numbers here. What counts is the stored profile, the
 * purse and the message shown.
 */
#include "screens/UserProfilePopup.h"

#include <SDL_keycode.h>

#include "app/Config.h"
#include "app/LifetimeCanvas.h"
#include "app/Localization.h"
#include "app/ScreenTexts.h"
#include "app/Tournament.h"
#include "save/Currencies.h"
#include "save/UserProfile.h"
#include "screens/Messages.h"
#include "screens/Visit.h"
#include "screens/WorldMap.h"
#include "services/ScriptedCloud.h"

using namespace varnholt;

namespace {

class ProfileScreen : public Visit {
protected:
    // The point (100, 114) on the map opens the profile; tests that close it tap there again.
    ProfileScreen() {
        ReadWriteDataMap::Instance().IncreaseMapIdUnlock(0);
        Open(GameApplication::WorldMapSceneName);
        Tap(100, 114);
    }
    static UserProfilePopupController& Screen() {
        return WorldMap::UIRootController::userProfilePopupController();
    }
    static ReadWriteDataUserProfile& Stored() { return ReadWriteDataUserProfile::Instance(); }
    // Opens the field, types and confirms. The name need not be stored afterwards, since a message
    // or a question about the price may come first.
    static void Rename(const std::string& name) {
        Tap(406, 373);
        hand::Type(name);
        Wait(0.1f);
        Tap(640, 660);
    }
};

}  // namespace

TEST_F(ProfileScreen, WhoHasNoNameIsCalledSoInHisLanguage) {
    for (const auto& [language, name] :
         {std::pair("lg_german", "Namenloser Held"), {"lg_en", "Nameless hero"}}) {
        // The popup is closed and opened again so that it reads the name in the new language.
        Config::Instance().SetLanguageID(language);
        Back();
        Tap(100, 114);
        EXPECT_EQ(Screen().userName->text, name);
    }
}

TEST_F(ProfileScreen, ReturnTakesTheNewName) {
    Tap(406, 373);
    hand::Type("Soup");
    hand::Key(SDLK_RETURN);
    Wait(0.1f);
    EXPECT_EQ(Stored().GetUserName(), "Soup");
}

TEST_F(ProfileScreen, TwoQuickPressesOfTheBackKeyLeaveNothingOverIt) {
    Tap(406, 373);
    // The second press comes 0.05 s after the first, while things may still be closing.
    for (int press = 0; press < 2; ++press) {
        hand::Back();
        App::Frame(0.05f);
    }
    Wait(0.5f);
    Tap(100, 114);
    EXPECT_TRUE(Screen().isOpen);
    EXPECT_FALSE(Screen().object().FindChild("NewName")->IsActive());
}

TEST_F(ProfileScreen, OnlyTheFirstNewNameIsFree) {
    auto& purse = ReadWriteDataPlayerCurrency::Instance();
    // Enough for one change at 50 gems but not for two: 99 - 50 leaves 49.
    purse.Save(99);
    Rename("");
    EXPECT_EQ(ShownMessage(), ScreenTexts::Shown(Message::NoName));
    Back();
    Back();
    // The refused name has not used up the free change, so this one costs nothing.
    Rename("Soup");
    EXPECT_EQ(Stored().GetUserName(), "Soup");
    EXPECT_EQ(Screen().userName->text, "Soup");
    EXPECT_EQ(purse.GetCurrentGem(), 99);
    Rename("Stew");
    EXPECT_EQ(Stored().GetUserName(), "Soup") << "it asks first";
    // The second tap hits the question while it closes and must not charge again.
    hand::Tap(640, 660);
    App::Frame(0.02f);
    Tap(640, 660);  // while it closes
    EXPECT_EQ(Stored().GetUserName(), "Stew");
    EXPECT_EQ(purse.GetCurrentGem(), 49);
    Rename("Broth");
    Tap(640, 660);
    EXPECT_EQ(ShownMessage(), ScreenTexts::Shown(Message::NotEnoughGems));
    EXPECT_EQ(Stored().GetUserName(), "Stew");
}

TEST_F(ProfileScreen, TheCupHearsOfANewRegion) {
    ScriptedCloud& cloud = ScriptedCloud::Open();
    cloud.SetAnswers({{"Tournament/", std::nullopt}});
    GameTools::tourUserId = Stored().GetUserID();
    GameTools::tourUserSelfInfo = TourUserSelfInfo();
    // Only the entry marked true is the player's own: it goes from gb to pl, while Eve keeps de.
    GameTools::tourplayers = {{"Eve", {}, {}, false, "de"}, {"Me", {}, {}, true, "gb"}};
    Tap(188, 462);
    Tap(993, 400);
    Wait(0.2f);
    EXPECT_EQ(Stored().GetUserRegionCode(), "pl");
    EXPECT_EQ(GameTools::tourUserSelfInfo->countryCode, "pl");
    EXPECT_EQ(GameTools::tourplayers[0].countryCode, "de");
    EXPECT_EQ(GameTools::tourplayers[1].countryCode, "pl");
    EXPECT_TRUE(Await([&] { return cloud.CountLate() == 1; }));
}

TEST_F(ProfileScreen, SavingAsksFirstAndTellsWhen) {
    Tap(640, 660);
    EXPECT_EQ(ShownMessage(), "") << "there is nothing to save yet";
    // A star gives the player something to save, and opening the popup anew lets it notice.
    ReadWriteDataMap::Instance().SaveStarEarned(0, 1);
    Back();
    Tap(100, 114);
    // A fixed clock makes the stored time of the backup exact.
    DateTime::SetNow(DateTime(2027, 1, 2, 3, 4));
    Tap(640, 660);
    ASSERT_TRUE(Screen().confirmPopup->isOpen);
    EXPECT_EQ(Screen().confirmPopup->noti->text, ScreenTexts::Shown(Message::AskToBackup));
    Tap(640, 660);
    EXPECT_TRUE(Await([&] { return ShownMessage() == ScreenTexts::Shown(Message::BackupDone); }));
    EXPECT_EQ(Stored().GetLastTimeBackup(), "2027-01-02 03:04:00");
    Back();
    Tap(1134, 150);
    EXPECT_EQ(LifetimeCanvas::Instance().toastPopupController->text->text,
              GameTools::GetLocalization("COPY_USERID_SUCCESS"));
}
