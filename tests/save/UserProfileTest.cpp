/*
 * Checks what the profile holds at a first start, which changes it announces, and what survives a
 * restart. Calling Start again makes the profile be read afresh, from its file or, without one,
 * from the defaults. The league is also driven from outside, by the tournament event.
 */
#include "save/UserProfile.h"

#include <gmock/gmock.h>

#include "app/GameEventCenter.h"
#include "app/Tournament.h"
#include "Fixture.h"
#include "save/CloudRecords.h"

using namespace varnholt;

namespace {

class Profile : public ProgressTest {
protected:
    ReadWriteDataUserProfile& profile = ReadWriteDataUserProfile::Instance();
};

}  // namespace

TEST_F(Profile, BeginsWithoutANameAndTellsItsChanges) {
    EXPECT_EQ(profile.GetUserID(), "empty");
    EXPECT_EQ(profile.Data().userName, "Nameless hero");
    EXPECT_EQ(profile.GetUserRegionCode(), "gb");
    EXPECT_EQ(profile.GetRenameItemQuantity(), 1);
    EXPECT_EQ(profile.GetLastTimeBackup(), "") << "nothing is saved yet";
    int changes = 0;
    // Three of the calls below raise the event once each. The rename counters and the restored
    // record must leave the count at 3.
    profile.OnUserInforChangeEvent.Add(profile, [&] { ++changes; });
    profile.SetUserName("Wren");
    profile.SetRegionCode("de");
    profile.ClearUserID();
    EXPECT_EQ(changes, 3);
    profile.IncreaseRenameCount();
    profile.RenameItemQuantityChange(-1);
    profile.RestoreDataFromCloud({"id7", "Ned", 4, 2, "empty", 3, 0, "fr", 99, "2026-01-02 03:04:05"});
    EXPECT_EQ(changes, 3);
    Start();
    const UserProfileData& again = ReadWriteDataUserProfile::Instance().Data();
    EXPECT_EQ(again.userID + again.userName + again.userCountryCode, "id7Nedfr");
    // Three fields are packed into one number: 4 renames, 2 items and league 3 give 423, as the
    // restored record has them.
    EXPECT_EQ(again.renameCount * 100 + again.renameItemQuantity * 10 + again.league, 423);
    EXPECT_EQ(again.lastTimeBackup, "2026-01-02 03:04:05");
}

TEST_F(Profile, TheLeagueFollowsTheTournament) {
    App::Frame(0.02f);
    GameTools::tourUserSelfInfo.emplace().curtier = 3;
    GameEventCenter::Instance().Trigger(GameEventType::OnTournamentTierUp);
    EXPECT_EQ(profile.GetLeagueValue(), 3);
    // The same tier a second time must not write the file again, so its version has to stay.
    const std::uint64_t written = Files::Version(File(profile.DB_NAME));
    GameEventCenter::Instance().Trigger(GameEventType::OnTournamentTierUp);
    EXPECT_EQ(Files::Version(File(profile.DB_NAME)), written) << "nothing new, nothing written";
    GameTools::tourUserSelfInfo.reset();
    profile.SetLeague(-1);
    EXPECT_EQ(profile.GetLeagueName(), "");
}

TEST_F(Profile, LivesWhereHisLanguageIsSpoken) {
    const char* const before = getenv("LANG");
    const std::string usual = before ? before : "C";
    for (const auto& [system, region] : {std::pair("pt_BR.UTF-8", "br"), {"nl_NL.UTF-8", "gb"}}) {
        setenv("LANG", system, 1);
        // A saved profile would bring its old region along, so the file goes before each start.
        // Brazil has its own region, while the Dutch setting falls back to gb.
        std::filesystem::remove(folder + "/userProfile.dat");
        Start();
        EXPECT_EQ(ReadWriteDataUserProfile::Instance().GetUserRegionCode(), region) << system;
    }
    setenv("LANG", usual.c_str(), 1);
}
