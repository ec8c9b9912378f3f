/*
 * Tests the cloud on two levels: LocalCloud, a tree of values in a file that answers inside the
 * call, and the game's cloud saver, whose answers come in later frames and so have to be awaited.
 * The measure is mostly Progress, the saved progress as one JSON text: it is taken, sent through a
 * backup, a restore or a killed process, and compared. The cloud's file and the player's files lie
 * in the same folder of the test. Opening a LocalCloud anew or calling Start reads them again,
 * which shows what is really on the disk.
 */
#include <filesystem>
#include <fstream>

#include "app/LifetimeCanvas.h"

#include <gmock/gmock.h>

#include "app/Localization.h"
#include "app/ScreenTexts.h"
#include "KillWhile.h"
#include "runtime/storage/Files.h"
#include "save/Backup.h"
#include "save/Calendar.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "save/UserProfile.h"
#include "screens/Messages.h"
#include "screens/Visit.h"
#include "services/LocalCloud.h"
#include "services/ScriptedCloud.h"

using namespace varnholt;

namespace {

// The tree itself. It answers at once.
class Cloud : public ProgressTest {
protected:
    using Values = std::map<std::string, Data>;

    // The tree given here is what the cloud begins with when there is no usable file; otherwise
    // the file counts.
    LocalCloud Open() const {
        return {File("/cloud.json"), Data::Parse(R"({"a": {"b": 1}, "c": "text"})", "a"), {}};
    }
    static std::string Read(LocalCloud& cloud, const std::string& path = "") {
        std::string json;
        cloud.Read(path, [&](const CloudAnswer& answer) { json = answer.isFaulted ? "fault" : answer.json; });
        return json;
    }
    static bool Update(LocalCloud& cloud, const std::string& path, const Values& values) {
        bool isDone = false;
        cloud.Update(path, values, [&](const CloudAnswer& answer) { isDone = !answer.isFaulted; });
        return isDone;
    }
};

}  // namespace

TEST_F(Cloud, KeepsSeveralValuesAtOnceOrNone) {
    // The keys of values are paths below path, and an empty Data removes a value. A branch that
    // loses its last value goes as well. A value put below a text replaces the text, while
    // removing something below it leaves it alone. A nullptr stands for a refused update: a is set
    // together with a/b inside it, or one key contains #.
    const struct {
        const char* path;
        Values values;
        const char* tree;  // afterwards
    } kUpdates[] = {
        {"", {{"a/x", 2}, {"d/e/f", true}}, R"({"a":{"b":1,"x":2},"c":"text","d":{"e":{"f":true}}})"},
        {"a", {{"b", Data()}}, R"({"c":"text"})"},
        {"c", {{"deep/er", 1}}, R"({"a":{"b":1},"c":{"deep":{"er":1}}})"},
        {"c", {{"deep", Data()}}, R"({"a":{"b":1},"c":"text"})"},
        {"", {{"a", 1}, {"a/b", 2}}, nullptr},
        {"", {{"c", 1}, {"no#key", 2}}, nullptr},
    };
    for (const auto& [path, values, expected] : kUpdates) {
        std::filesystem::remove(File("/cloud.json"));
        LocalCloud cloud = Open();
        const std::string before = Read(cloud);
        EXPECT_EQ(Update(cloud, path, values), expected != nullptr);
        EXPECT_EQ(Read(cloud), expected ? expected : before);
        LocalCloud again = Open();
        EXPECT_EQ(Read(again), Read(cloud)) << "the file holds the same";
    }
}

TEST_F(Cloud, IsWholeWheneverItIsKilled) {
    std::filesystem::create_directories(folder);
    for (int kill = 0; kill < 20; ++kill) {
        const int last = KillWhile([&](int i) {
            static LocalCloud cloud = Open();
            if (!Update(cloud, "", {{"first", i}, {"second", i}})) throw std::runtime_error("not written");
        });
        LocalCloud cloud = Open();
        EXPECT_EQ(Read(cloud, "first"), Read(cloud, "second"));
        // The leading 0 turns an empty reading into 0, where stoi would throw, and 17 into 017,
        // which is still 17. More than last is allowed, as a write can be finished before the kill
        // and not yet be counted.
        EXPECT_GE(std::stoi("0" + Read(cloud, "first")), last);
    }
}

TEST_F(Cloud, SetsDamageAsideAndBeginsAnew) {
    for (const char* damage : {"", "{\"a\": {\"b\":", "[1, 2]", "\x01\x02"}) {
        std::ofstream(File("/cloud.json")) << damage;
        log.clear();
        LocalCloud cloud = Open();
        EXPECT_EQ(Read(cloud, "a/b"), "1");
        EXPECT_TRUE(Update(cloud, "", {{"a/b", 2}}));
        // One line in all: opening reports the damage, and reading and updating afterwards add
        // nothing.
        ASSERT_EQ(log.size(), 1u) << damage;
        EXPECT_THAT(log[0], testing::HasSubstr("kept as"));
    }
}

// --- requests of the game -----------------------------------------------------------------------------------------

namespace {

class CloudService : public Visit {
protected:
    static IDataCloudSaver& Saver() { return PlatformSpecificServicesProvider::Services().DataCloudSaver(); }
    static std::string Retrieve(std::string_view path) {
        // Optional, because an empty text is a proper answer for a path that holds nothing and
        // must differ from no answer yet.
        std::optional<std::string> json;
        Saver().RetrieveData(path, [&](const IDataSnapshot& found) { json = found.GetRawJsonValue(); });
        EXPECT_FALSE(json) << "never inside of the question";
        EXPECT_TRUE(Await([&] { return json.has_value(); }));
        return json.value_or("no answer");
    }

    // Somebody who has done a little of everything.
    static void Play() {
        auto& heroes = ReadWriteDataHero::Instance();
        for (const int hero : {4, 0, 1}) heroes.UnlockHero(hero);
        heroes.AddExp(4, 4000);
        heroes.IncreaseSkillLevel(4, 2);
        heroes.UnlockPet(0);
        auto& maps = ReadWriteDataMap::Instance();
        for (int map = 0; map < 7; ++map) {
            maps.IncreaseMapIdUnlock(map);
            maps.IncreaseMapPlaycount(map, map % 2 ? BattleStatus::Victory : BattleStatus::Defeat);
            maps.SaveStarEarned(map, 1 + map % 3);
            maps.SaveMapModeResult(map, 1 + map % 3);
        }
        ReadWriteDataTheme::Instance().SaveThemeUnlockData(1);
        ReadWriteDataUserProfile::Instance().SaveLastTimeBackup();
        ReadWriteDataPlayerCurrency::Instance().ChangeGem(321, false);
        for (int item = 0; item < 9; ++item)
            ReadWriteDataPowerUpItem::Instance().ChangeItemQuantity(item, item);
        ReadWriteDataGlobalUpgrade::Instance().Save(2, 3);
        ReadWriteDataDailyTrial::Instance().SetDoneMissionTier(0, 2);
        ReadWriteDataDailyReward::Instance().SetReceiveRewardStatus(0);
        // Quotation marks and a letter outside ASCII have to come through JSON and back unchanged.
        ReadWriteDataUserProfile::Instance().SetUserName("Captain \"Soup\" 湯");
        ReadWriteDataUserProfile::Instance().SetRegionCode("pl");
    }
    static std::string Progress() { return Backup::ToNodes(Backup::Collect()).ToJson(); }
    void BeANewPlayer() const {
        // Only the .dat files go. The cloud's .json file in the same folder stays, as it would for
        // a player with a new device.
        for (const auto& file : std::filesystem::directory_iterator(folder))
            if (file.path().extension() == ".dat") std::filesystem::remove(file);
        Start();
    }
};

}  // namespace

TEST_F(CloudService, AnswersInTheOrderOfTheQuestions) {
    for (int i = 0; i < 50; ++i) Saver().WriteData(i, "somewhere/below");
    EXPECT_EQ(Retrieve("somewhere/below"), "49");
    EXPECT_EQ(Retrieve("nowhere"), "");
    Saver().ClaimPremiumUserInfor("me", "Wren", "", "7");
    EXPECT_EQ(Retrieve("PremiumUser/me"),
              R"({"userID":"me","userName":"Wren","userEmail":"","userPhoneNUmber":"7"})");
}

TEST_F(CloudService, CountsPlayersOfGroups) {
    ScriptedCloud::Open().otherwise =
        std::make_shared<LocalCloud>(File("/other.json"), Data::Record(), nullptr);
    Saver().WriteNewGroupInfoTransaction(7, true, 0);
    EXPECT_EQ(Retrieve("Tournament/Groupinfo"), "") << "somebody must have laid the first table";
    Saver().WriteData(Data::Parse(R"({"0": {"quantity": 3}, "1": 5})", ""), "Tournament/Groupinfo");
    // Group 0 starts with 3 players: a premium player joins here and a plain one below, which
    // gives 5 with 1 premium. Group 12 is laid with its first player and ends with 2. Group 1
    // holds a bare 5 and not a record, so it stays as it is, and 99, which does not exist, is not
    // created.
    for (const auto& [group, isPremium] : {std::pair(12, true), {12, false}, {0, true}, {1, true}})
        Saver().WriteNewGroupInfoTransaction(group, isPremium, 0);
    Saver().WriteGroupInfoTransaction("Tournament/Groupinfo/0", false, -1);
    Saver().WriteGroupInfoTransaction("Tournament/Groupinfo/99", false, -1);
    EXPECT_EQ(Retrieve("Tournament/Groupinfo"),
              R"({"0":{"quantity":5,"premiumCount":1},"1":5,"12":{"quantity":2,"premiumCount":1}})");
}

TEST_F(CloudService, GivesAllProgressBackToAnEmptyDevice) {
    Play();
    // Heroes are lent there, all at the highest level.
    ModeManager::Instance().gameMode = GameMode::DailyTrialMode;
    const std::string before = Progress();
    Saver().BackupData();
    ASSERT_TRUE(Await([&] { return ShownMessage() == ScreenTexts::Shown(Message::BackupDone); }));
    ModeManager::Instance().gameMode = GameMode::CampaignMode;
    EXPECT_EQ(Progress(), before);

    BeANewPlayer();
    // Otherwise the comparison after the restore would hold without any restore.
    ASSERT_NE(Progress(), before);
    LifetimeCanvas::Instance().notifyPopupController->Close();
    Open(GameApplication::WorldMapSceneName);
    Saver().RestoreData();
    ASSERT_TRUE(Await([&] { return ShownMessage() == ScreenTexts::Shown(Message::RestoreDone); }));
    EXPECT_EQ(Progress(), before);
    // Reads the stores from the disk again, so progress that was restored only in memory would be
    // missing.
    Start();
    EXPECT_EQ(Progress(), before) << "on the disk, too";
    Wait(3);
    EXPECT_EQ(Scenes::Active(), "MainMenu");
}

// The cloud knew everybody by the same name then.
TEST_F(CloudService, WhoPlayedBeforeThereWereNumbersFindsHisCopyAndHisPlaceInTheCup) {
    Play();
    const std::string before = Progress(), number = ReadWriteDataUserProfile::Instance().GetUserID();
    // From here on Progress is that of the shared name, and so it goes into the file. The text in
    // before was taken earlier, so the comparison at the end asks for his own number.
    ReadWriteDataUserProfile::Instance().SetUserID("userIDTest");
    std::ofstream(File("/cloud.json")) << R"({"userIDTest": )" << Progress() << R"(, "Tournament": {
        "Seasoninfo": {"number": 3, "startTime": 1, "endTime": 9000000000000, "groupBaseonTier": true},
        "Users": {"userIDTest": {"curgroupid": 0, "score": 240000, "name": "Wren"}},
        "Curseasongroups": {"0": {"userIDTest": {"heroes": 3, "score": 240000, "name": "Wren"}}}}})";
    BeANewPlayer();
    Saver().RestoreData();
    ASSERT_TRUE(Await([&] { return ShownMessage() == ScreenTexts::Shown(Message::RestoreDone); }));
    EXPECT_EQ(Progress(), before) << "with his number";
    // Moved and not copied: Tournament/Users/ and Tournament/Curseasongroups/0/ hold the score
    // under his number, and nothing is left under the old name.
    for (const std::string place : {"Users/", "Curseasongroups/0/"}) {
        EXPECT_EQ(Retrieve("Tournament/" + place + number + "/score"), "240000") << place;
        EXPECT_EQ(Retrieve("Tournament/" + place + "userIDTest"), "") << place;
    }
}

TEST_F(CloudService, GemsThatComeBackTakeTheHeroesAlongThatTheyPaid) {
    ReadWriteDataHero& heroes = ReadWriteDataHero::Instance();
    // With true the hero, the pet and the choice of 5 are taken back, and {5, 2, -1} becomes {-1,
    // 2, -1}; with false they stay. True has to come first: after the other pass hero 5 would be
    // owned already when before is taken.
    for (const bool costGems : {true, false}) {
        const std::string before = Progress();
        heroes.UnlockHero(5);
        heroes.UnlockPet(5);
        ReadWriteDataHeroPrepare::Instance().Save({5, 2, -1});
        Backup::Restore(Data::Parse(before, ""), costGems);
        EXPECT_EQ(heroes.IsHeroOwned(5), !costGems);
        EXPECT_EQ(heroes.IsPetUnlocked(5), !costGems);
        EXPECT_EQ(ReadWriteDataHeroPrepare::Instance().GetListHeroIDSaved(),
                  (std::vector{costGems ? -1 : 5, 2, -1}));
    }
}

TEST_F(CloudService, ARestoreThatIsKilledLeavesTheOldOrTheNewProgress) {
    const std::string before = Progress();
    Play();
    const std::string after = Progress();
    int newOnes = 0;
    for (int kill = 0; kill < 20; ++kill) {
        // Old and new progress take turns, and kill shifts which comes first: at kill 0 the call
        // with i = 0 restores the old one, at kill 1 the new one. Progress is spread over several
        // stores, so a mixture would match neither text.
        KillWhilePlaying(
            [&](int i) { Backup::Restore(Data::Parse((i + kill) % 2 ? after : before, ""), true); });
        const std::string found = Progress();
        EXPECT_TRUE(found == before || found == after) << found;
        newOnes += found == after;
    }
    EXPECT_GT(newOnes, 0);
}

TEST_F(CloudService, WhateverTheCloudAnswersThePlayerReadsIt) {
    Play();
    const std::string before = Progress();
    ScriptedCloud& cloud = ScriptedCloud::Open();
    const std::string notSaved = ScreenTexts::WithoutMarks(GameTools::GetLocalization("BACKUP_FAILED"));
    // Saving depends just on whether the cloud reports an error, whatever else the answer says.
    // Fetching needs a whole progress: in half of it the theme is readable but the map is a 7, and
    // nothing is taken over. A nullopt is a cloud that stays silent.
    const struct {
        const char* name;
        std::optional<CloudAnswer> answer;
        std::string saving, fetching;  // what the player reads
    } kAnswers[] = {
        {"an error", CloudAnswer{true, ""}, notSaved, ScreenTexts::Shown(Message::NothingFetched)},
        {"nothing", CloudAnswer{false, ""}, ScreenTexts::Shown(Message::BackupDone),
         ScreenTexts::Shown(Message::NothingFetched)},
        {"nonsense", CloudAnswer{false, "<html>"}, ScreenTexts::Shown(Message::BackupDone),
         ScreenTexts::Shown(Message::NothingFetched)},
        {"something else", CloudAnswer{false, R"({"a": 1})"}, ScreenTexts::Shown(Message::BackupDone),
         ScreenTexts::Shown(Message::NothingFetched)},
        {"half of it",
         CloudAnswer{false, R"({"userdata_theme": {"lastThemeIDPlayed": 1}, "userdata_map": 7})"},
         ScreenTexts::Shown(Message::BackupDone), ScreenTexts::Shown(Message::NothingFetched)},
        {"no answer", std::nullopt, ScreenTexts::Shown(Message::NoAnswer),
         ScreenTexts::Shown(Message::NoAnswer)},
    };
    for (const auto& [name, answer, saving, fetching] : kAnswers) {
        cloud.SetAnswers({{ReadWriteDataUserProfile::Instance().GetUserID(), answer}});
        for (const bool isFetching : {false, true}) {
            LifetimeCanvas::Instance().notifyPopupController->Close();
            isFetching ? Saver().RestoreData() : Saver().BackupData();
            EXPECT_TRUE(LifetimeCanvas::Instance().IsLoadingProgress());
            if (!answer) {
                ASSERT_TRUE(Await([&] { return cloud.CountLate() > 0; }));
                // Longer than the game waits for an answer. The question must have reached the
                // cloud first, so that there is one to answer late.
                Wait(61);
            }
            const std::string& expected = isFetching ? fetching : saving;
            EXPECT_TRUE(Await([&] { return ShownMessage() == expected; })) << name << ": " << ShownMessage();
            EXPECT_FALSE(LifetimeCanvas::Instance().IsLoadingProgress()) << name;
            cloud.AnswerLate({false, before});
            Wait(0.5f);
            EXPECT_EQ(ShownMessage(), expected) << "an answer that comes too late is no news";
        }
        EXPECT_EQ(Progress(), before) << name;
    }
}

TEST_F(CloudService, SavesByItselfOnceThereIsSomethingToLose) {
    bool isSaved = false;
    Saver().OnDataBackupCompletedEvent.Add(*LifetimeCanvas::Instance().notifyPopupController,
                                           [&] { isSaved = true; });
    const auto saves = [&] {
        isSaved = false;
        Saver().AutoBackUpData();
        // Questions are answered in their order, so once this one is answered the backup before it
        // has been dealt with and isSaved is final.
        Retrieve("anything");  // is answered later
        return isSaved;
    };
    EXPECT_FALSE(saves()) << "nothing is won";
    for (int map = 0; map < 4; ++map) ReadWriteDataMap::Instance().IncreaseMapIdUnlock(map);
    EXPECT_TRUE(saves());
    // BackupData tells the player when it is done; the backup that runs by itself says nothing.
    EXPECT_EQ(ShownMessage(), "");
}
