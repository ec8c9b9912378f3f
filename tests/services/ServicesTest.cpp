#include "services/Services.h"

#include "../save/Fixture.h"
#include "runtime/scene/Template.h"
#include "save/Calendar.h"
#include "services/ApplicationEntry.h"

using namespace varnholt;

class ServicesTest : public ProgressTest {
protected:
    // What the first scene brings along; the next test begins without it.
    ServicesTest() {
        SceneObject::Copy(Template::Load("Services/PlatformSpecificServices"));
        SceneObject::Copy(Template::Load("Services/ApplicationEntry"));
        App::Frame(0.1f);
    }
    ~ServicesTest() override {
        SceneObject::FindByName("PlatformSpecificServices(Clone)")->Destroy();
        SceneObject::FindByName("ApplicationEntry(Clone)")->Destroy();
    }
    bool Logged(std::string_view text) const {
        return std::any_of(log.begin(), log.end(),
                           [&](const std::string& line) { return line.find(text) != line.npos; });
    }
};

TEST_F(ServicesTest, TheFirstRegistryStays) {
    IPlatformSpecificServices& first = PlatformSpecificServicesProvider::Services();
    SceneObject& second = SceneObject::Copy(Template::Load("Services/PlatformSpecificServices"));
    EXPECT_TRUE(second.IsDestroyed());
    EXPECT_EQ(&PlatformSpecificServicesProvider::Services(), &first);
    EXPECT_THROW(PlatformSpecificServicesProvider::SetServices(first), std::logic_error);
}

TEST_F(ServicesTest, VideosAreRewardedAndSignInsAreKept) {
    auto& services = PlatformSpecificServicesProvider::Services();
    bool rewarded = false;
    services.Ad().ShowOfferVideo([&](bool completed) { rewarded = completed; });
    EXPECT_TRUE(rewarded);
    EXPECT_TRUE(Logged("AnalyticsEditor.SendEvent: Watch Video Reward"));
    services.UserProfile().LogIn_Google();
    EXPECT_TRUE(services.UserProfile().IsLoggedIn_Google());
    EXPECT_FALSE(services.UserProfile().IsLoggedIn_Facebook());
}

TEST_F(ServicesTest, ANewDayBeginsOncePerStart) {
    const int firstDay = ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex();
    const auto startAgain = [] {
        SceneObject::FindByName("ApplicationEntry(Clone)")->Destroy();
        SceneObject::Copy(Template::Load("Services/ApplicationEntry"));
        App::Frame(0.1f);
    };
    startAgain();
    EXPECT_EQ(ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex(), firstDay) << "the same day";
    DateTime::SetNow(DateTime(2026, 12, 28));
    startAgain();
    EXPECT_EQ(ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex(), firstDay + 1) << "three days later";
}

TEST_F(ServicesTest, RemoteSettingsOutliveTheirService) {
    auto& settings = ApplicationEntry::Instance().ReadWriteRemoteSettingData();
    EXPECT_EQ(settings.GetHolidayEventId(), -1);
    EXPECT_EQ(settings.GetRatingBehavior(), "thanknhide");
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
    RemoteSettings::Receive({});
}
