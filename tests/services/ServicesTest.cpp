/*
 * Checks the services that the first scene normally brings along: the registry with its
 * advertising, social and profile parts, the entry object that starts a new day, and the settings
 * that arrive from outside. The fixture copies three templates before a test and destroys them
 * afterwards; a test can replace the entry object alone to play a further start of the program.
 * Results are read where they are kept, in the ReadWriteData singletons and the KeyValueStore.
 * What goes to analytics is recognised by its line in the log.
 */
#include "services/Services.h"

#include "../save/Fixture.h"
#include "app/FreeResourceConfig.h"
#include "app/LifetimeCanvas.h"
#include "runtime/scene/Template.h"
#include "save/Calendar.h"
#include "save/Currencies.h"
#include "save/Maps.h"
#include "save/UserProfile.h"
#include "services/ApplicationEntry.h"
#include "services/SocialServices.h"

using namespace varnholt;

class ServicesTest : public ProgressTest {
protected:
    // What the first scene brings along; the next test begins without it.
    ServicesTest() {
        SceneObject::Copy(Template::Load("Services/PlatformSpecificServices"));
        SceneObject::Copy(Template::Load("Services/ApplicationEntry"));
        SceneObject::Copy(Template::Load("UI/Overlay/canvas"));
        App::Frame(0.1f);
    }
    ~ServicesTest() override {
        SceneObject::FindByName("PlatformSpecificServices(Clone)")->Destroy();
        SceneObject::FindByName("ApplicationEntry(Clone)")->Destroy();
        LifetimeCanvas::Instance().object().Destroy();
        // A static flag outlives the destroyed canvas; a reward popup left open by one test would
        // otherwise count as open in the next.
        PopupFlags::IsAnyPopupOpen = false;
    }
    // Registry, canvas and saved data stay as they are. The new copy gets the same "(Clone)" name,
    // so this can be called repeatedly.
    static void StartAgain() {
        SceneObject::FindByName("ApplicationEntry(Clone)")->Destroy();
        SceneObject::Copy(Template::Load("Services/ApplicationEntry"));
        App::Frame(0.1f);
    }
    // Looks for a part of a line. An empty text is part of any line, so it is found as soon as
    // anything at all was logged.
    bool Logged(std::string_view text) const {
        return std::any_of(log.begin(), log.end(),
                           [&](const std::string& line) { return line.find(text) != line.npos; });
    }
};

TEST_F(ServicesTest, TheFirstRegistryStays) {
    IPlatformSpecificServices& first = PlatformSpecificServicesProvider::Services();
    SceneObject& second = SceneObject::Copy(Template::Load("Services/PlatformSpecificServices"));
    // No frame has passed since the copy, so the second registry must have given way while it was
    // being created.
    EXPECT_TRUE(second.IsDestroyed());
    EXPECT_EQ(&PlatformSpecificServicesProvider::Services(), &first);
    EXPECT_THROW(PlatformSpecificServicesProvider::SetServices(first), std::logic_error);
}

TEST_F(ServicesTest, WhatAFilmWouldPayIsGivenAtOnce) {
    auto& services = PlatformSpecificServicesProvider::Services();
    bool rewarded = false;
    // The callback has to run before the call returns, as nothing waits for it here.
    services.Ad().ShowOfferVideo([&](bool completed) { rewarded = completed; });
    EXPECT_TRUE(rewarded);
    EXPECT_TRUE(Logged("AnalyticsEditor.SendEvent: Watch Video Reward"));
}

TEST_F(ServicesTest, WhatIsDoneForTheGameIsPaid) {
    using namespace FreeResourceConfig;
    IFacebookServices& social = PlatformSpecificServicesProvider::Services().FacebookServices();
    const struct {
        std::string_view reward;
        std::function<void()> act;
        // True if a second call pays nothing. The report below is empty for acts that send no
        // event to analytics.
        bool once;
        std::string_view report;
    } cases[] = {
        {REWARD_ID_LOGIN, [&] { social.LogIn(); }, true, "Type: Login"},
        {REWARD_ID_LIKE_FANPAGE, [&] { social.LikeFanpage(); }, true, "Type: LikeFanpage"},
        {REWARD_ID_JOIN_GROUP, [&] { social.InviteToGroup(); }, true, "Type: JoinGroup"},
        {REWARD_ID_INVITE_FRIEND, [&] { social.InviteFriend(); }, false, "Type: InviteFriend"},
        {REWARD_ID_SHARE_FANPAGE, [&] { social.ShareFanpage(); }, false, "Type: ShareFanpage"},
        {REWARD_ID_SHARE_LINK_GAME, [&] { social.ShareLinkGame(SceneName::WorldMap, 3); }, false,
         "mapID : 3"},
        {REWARD_ID_SHARE_PROMOTION_IMAGE, [&] { social.SharePromotionImage(1); }, false, ""},
        {REWARD_ID_SHARE_SCREENSHOT, [&] { social.ShareScreenShot(); }, false, ""},
    };
    auto& currency = ReadWriteDataPlayerCurrency::Instance();
    SceneObject& popup = LifetimeCanvas::Instance().rewardPopupController->object();
    for (const auto& [reward, act, once, report] : cases) {
        SCOPED_TRACE(reward);
        // Hidden first, so that finding it active afterwards proves that this act opened it.
        popup.SetActive(false);
        log.clear();
        const int before = currency.GetCurrentGem(), gems = social.GetFreeResources(reward);
        act();
        EXPECT_EQ(currency.GetCurrentGem(), before + gems);
        EXPECT_TRUE(popup.IsActive());
        EXPECT_EQ(Logged("AnalyticsEditor.SendEvent"), !report.empty());
        EXPECT_TRUE(Logged(report));
        act();
        // An act that pays once leaves before + gems after two calls, any other before + 2 * gems.
        EXPECT_EQ(currency.GetCurrentGem(), before + (once ? 1 : 2) * gems);
    }
    EXPECT_EQ(ReadWriteDataFreeResources::Instance().GetCurrentGemCollectedByInvite(),
              2 * social.GetFreeResources(REWARD_ID_INVITE_FRIEND));
}

TEST_F(ServicesTest, ARewardThatNobodyKnowsCostsNoGem) {
    auto& table = *SceneObject::FindByName("PlatformSpecificServices(Clone)")
                       ->GetComponent<ReadDataFacebookServicesReward>();
    IFacebookServices& social = PlatformSpecificServicesProvider::Services().FacebookServices();
    const int before = ReadWriteDataPlayerCurrency::Instance().GetCurrentGem();
    // With an empty table the amount cannot be looked up. The exception must come before anything
    // is saved, or the login would be marked as rewarded without its gems.
    table.facebookServicesReward.listReward.clear();
    EXPECT_THROW(social.LogIn(), std::runtime_error);
    EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(), before);
    EXPECT_FALSE(ReadWriteDataFreeResources::Instance().IsUserGetReward_LogInFacebook());
}

// Backup and cup find him by it.
TEST_F(ServicesTest, ThePlayerHasANumberFromTheFirstStart) {
    IUserProfile& profile = PlatformSpecificServicesProvider::Services().UserProfile();
    auto& stored = ReadWriteDataUserProfile::Instance();
    const std::string number = stored.GetUserID();
    EXPECT_TRUE(profile.IsLoggedIn_Google());
    EXPECT_EQ(number.size(), 8u) << number;
    EXPECT_EQ(number.find_first_not_of("0123456789"), number.npos) << number;
    // The stored number wins over a changed device id; a different one appears once the stored one
    // is cleared.
    KeyValueStore::SetText("deviceId", "lost");
    EXPECT_EQ(profile.GetFireseBaseUserID(), number);
    stored.ClearUserID();
    EXPECT_NE(profile.GetFireseBaseUserID(), number) << "another device";
    int answers = 0;
    profile.GetUidsOfUserFriends(
        [&](const std::vector<std::string>& friends) { answers += friends.empty(); });
    EXPECT_EQ(answers, 1);
}

TEST_F(ServicesTest, ANewDayBeginsOnce) {
    // Two unlocked maps open the daily trial, whose day index is what moves on here.
    for (int map = 0; map < 2; ++map) ReadWriteDataMap::Instance().IncreaseMapIdUnlock(map);
    const int firstDay = ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex();
    StartAgain();
    EXPECT_EQ(ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex(), firstDay) << "the same day";
    DateTime::SetNow(DateTime(2026, 12, 28));
    StartAgain();
    // A longer absence still moves the index by one and not by the number of days.
    EXPECT_EQ(ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex(), firstDay + 1) << "three days later";
    DateTime::SetNow(DateTime(2026, 12, 29));
    // 250 frames of 0.25 seconds are 62.5 seconds, in which the running entry object has to notice
    // the new date by itself.
    for (int i = 0; i < 250; ++i) App::Frame(0.25f);
    EXPECT_EQ(ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex(), firstDay + 2) << "while it runs";
}

TEST_F(ServicesTest, RemoteSettingsOutliveTheirService) {
    auto& settings = ApplicationEntry::Instance().ReadWriteRemoteSettingData();
    EXPECT_EQ(settings.GetHolidayEventId(), -1);
    EXPECT_EQ(settings.GetRatingBehavior(), "thanknhide");
    EXPECT_TRUE(settings.isDisplayFreeGem());
    EXPECT_EQ(settings.GetChanceToShowAskRating(), settings.defaultRemoteSettingValue_askRating);
    EXPECT_EQ(settings.GetHeroBundleOption(), settings.defaultRemoteSettingValue_heroBundleOption);
    // Values arrive as texts. One that cannot be read as a number leaves its setting at the
    // default and does not keep the others from being taken over.
    RemoteSettings::Receive({{"free_gem_config", "0"},
                             {"rating_behavior", "tostore"},
                             {"holiday_event_id", "3"},
                             {"holiday_event_start_day", "1798000000"},
                             {"chance_to_show_ask_rating", "many"}});
    EXPECT_FALSE(settings.isDisplayFreeGem());
    EXPECT_EQ(settings.GetRatingBehavior(), "tostore");
    EXPECT_EQ(settings.GetHolidayEventId(), 3);
    EXPECT_EQ(settings.GetHolidayStartDay(), 1798000000);
    EXPECT_EQ(settings.GetChanceToShowAskRating(), settings.defaultRemoteSettingValue_askRating)
        << "no number";
    // Closing and opening the store again shows that the settings are in the file and not just in
    // memory.
    KeyValueStore::Close();
    KeyValueStore::Open(File("/settings.db"));
    StartAgain();
    EXPECT_EQ(ApplicationEntry::Instance().ReadWriteRemoteSettingData().GetRatingBehavior(), "tostore")
        << "nothing new has arrived since";
    // No JSON at all, JSON that is no object, and an object whose value is no text: each has to
    // end in the fallback.
    for (const char* damaged : {"<html>", "[1]", R"({"rating_behavior": 5})"}) {
        KeyValueStore::SetText("settings_from_outside", damaged);
        EXPECT_EQ(RemoteSettings::GetText("rating_behavior", "none"), "none") << damaged;
    }
}
