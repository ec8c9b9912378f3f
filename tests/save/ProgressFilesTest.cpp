/*
 * Checks that the player's files keep what was played, whatever happens to them: a new start,
 * damage, a full disk, a kill or a loss of power. Most tests play something, harm the folder, call
 * Start and compare either the bytes from Read or the answers of the stores. A change reaches its
 * file at once, but counts as done only with its step, which App::Frame ends; an unfinished step
 * is taken back at the next start. LossOfPower adds a second folder that holds what the disk was
 * surely asked to keep.
 */
#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/stat.h>

#include <chrono>
#include <map>
#include <mutex>
#include <random>

#include "app/LifetimeCanvas.h"
#include "app/Products.h"
#include "Disk.h"
#include "Fixture.h"
#include "Game.h"
#include "runtime/scene/Template.h"
#include "save/Backup.h"
#include "save/Calendar.h"
#include "save/Currencies.h"
#include "save/Flags.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "save/SaleBundle.h"
#include "save/UserProfile.h"
#include "save/WholeStep.h"

using namespace varnholt;
namespace fs = std::filesystem;
using testing::AllOf, testing::Ge, testing::HasSubstr, testing::Le;

namespace {

// Read and PlayALittle work together: a test takes the files before and after and compares them
// byte by byte. That works because the fixture holds the clock still, so the same changes give the
// same dates.
class ProgressFiles : public ProgressTest {
protected:
    using Contents = std::map<std::string, std::string>;

    // The fourteen files, by name.
    Contents Read() const {
        // Only files ending in .dat count. The settings, and what is called .new, .damaged or
        // .away, stay outside the comparison. A file that can't be read throws here instead of
        // passing for an empty one.
        Contents files;
        for (const auto& file : std::filesystem::directory_iterator(folder))
            if (file.path().extension() == ".dat")
                files[file.path().filename()] = Files::Read(file.path()).value();
        return files;
    }
    // Something of everything that is kept. What is new joins here, too.
    static void PlayALittle(const std::function<void()>& afterEach = [] {}) {
        ReadWriteDataMap& maps = ReadWriteDataMap::Instance();
        ReadWriteDataTheme& themes = ReadWriteDataTheme::Instance();
        ReadWriteDataHero& heroes = ReadWriteDataHero::Instance();
        ReadWriteDataDailyTrial& trial = ReadWriteDataDailyTrial::Instance();
        ReadWriteDataDailyReward& breakfast = ReadWriteDataDailyReward::Instance();
        ReadWriteDataFreeResources& favours = ReadWriteDataFreeResources::Instance();
        ReadWriteDataSaleBundle& packs = ReadWriteDataSaleBundle::Instance();
        ReadWriteDataUserProfile& profile = ReadWriteDataUserProfile::Instance();
        // The order matters, because HoldEachChangeAtOnce wants every entry to alter some file.
        // Hero 4 must be there before his pet and his skills, points must be spent before they are
        // reset, and a reward must be received before ResetData has anything to clear. An entry
        // that repeats a value already stored would fail there.
        const std::function<void()> changes[] = {
            [&] { maps.SaveStarEarned(0, 3); },
            [&] { maps.SaveMapModeResult(0, 2); },
            [&] { maps.IncreaseMapPlaycount(0); },
            [&] { maps.IncreaseMapPlaycount(0, BattleStatus::Victory); },
            [&] { maps.IncreaseMapPlaycount(0, BattleStatus::Defeat); },
            [&] { maps.IncreaseMapIdUnlock(0); },
            [&] { maps.SaveLastMapPlayed(1); },
            [&] { maps.SaveLastMapModeChoose(2); },
            [&] { themes.SaveThemeUnlockData(1); },
            [&] { themes.SaveLastThemePlayed(1); },
            [&] { heroes.UnlockHero(4); },
            [&] { heroes.UnlockPet(4); },
            [&] { heroes.IncreaseSkillLevel(4, 1); },
            [&] { heroes.ResetSkillPoint(4); },
            [&] { heroes.IncreaseSkillLevel(4, 2); },
            [] {
                ReadWriteDataHeroPrepare::Instance().Save({2, 4, -1});
            },
            [] { ReadWriteDataPlayerCurrency::Instance().ChangeGem(57, true); },
            [] { ReadWriteDataPowerUpItem::Instance().ChangeItemQuantity(8, 2); },
            [] { ReadWriteDataGlobalUpgrade::Instance().Save(1, 0); },
            [&] { trial.SetDoneMissionTier(0, 1); },
            [&] { trial.IncreasePlayCount(0); },
            [&] { trial.IncreaseDay(); },
            [&] { breakfast.SetReceiveRewardStatus(0); },
            [&] { breakfast.ResetData(); },
            [&] { breakfast.SetReceiveRewardStatus(0); },
            [&] { breakfast.SetReceiveBonusStatus(0); },
            [&] { breakfast.TryIncreaseDay(); },
            [&] { favours.SetOneTimeRewardStatus(favours.KEY_ONCE_LOGIN); },
            [&] { favours.SetOneTimeRewardStatus(favours.KEY_ONCE_LIKE_FANPAGE); },
            [&] { favours.SetOneTimeRewardStatus(favours.KEY_ONCE_JOIN_GROUP); },
            [&] { favours.SetCurrentSharePerDay(0); },
            [&] { favours.SetCurrentWatchAdsPerDay(0); },
            [&] { favours.SetCurrentGemCollectedByInvite(10); },
            [] { ReadWriteDataOffers::Instance().SetOfferStatus("key_offer_special", true); },
            [&] { packs.SetSpecialPackBought("vh.sale.bundle.starter"); },
            [&] { packs.SetLastTimePlay(); },
            [] { ReadWriteDataTutorial::Instance().SetTutorialStatus("TutorialOpenLuckyChest", true); },
            [&] { profile.SetUserID("7"); },
            [&] { profile.SetUserName("Wren"); },
            [&] { profile.SetRegionCode("de"); },
            [&] { profile.IncreaseRenameCount(); },
            [&] { profile.RenameItemQuantityChange(1); },
            [&] { profile.SetLeague(2); },
            [&] { profile.SaveLastTimeBackup(); }};
        for (const auto& change : changes) {
            change();
            afterEach();
        }
    }

    // What screens and battles do with values that they take for sound.
    static void AskAndChange() {
        // Called after a file was changed at random. The bounds are those that the stores must
        // keep for any input, so a value outside them means that a broken number got through the
        // reading. Calls without an expectation need only return without throwing.
        const ReadWriteDataHero& heroes = ReadWriteDataHero::Instance();
        for (const int id : heroes.GetListHeroIDOwned()) {
            EXPECT_THAT(heroes.GetCurrentHeroLevel(id), AllOf(Ge(0), Le(9)));
            // Four skills of at most 3 points each.
            EXPECT_THAT(heroes.GetUsedSkillPoint(id), AllOf(Ge(0), Le(12)));
            EXPECT_LT(id, 20);
        }
        for (const int id : ReadWriteDataHeroPrepare::Instance().GetListHeroIDSaved())
            EXPECT_THAT(id, Ge(-1));
        // Eighteen maps of at most three stars each.
        EXPECT_THAT(ReadWriteDataMap::Instance().GetTotalStarEarned(), AllOf(Ge(0), Le(54)));
        EXPECT_THAT(ReadWriteDataMap::Instance().GetMapIDUnlocked(), AllOf(Ge(0), Le(18)));
        EXPECT_THAT(ReadWriteDataTheme::Instance().GetThemeIDUnlocked(), AllOf(Ge(0), Le(2)));
        // Close to the largest int, 2'147'483'647: together with a stored amount above 147'483'647
        // a plain sum would overflow. The same goes for the items in the next line.
        ReadWriteDataPlayerCurrency::Instance().ChangeGem(2'000'000'000, false);
        ReadWriteDataPowerUpItem::Instance().ChangeItemQuantity(8, 2'000'000'000);
        ReadWriteDataGlobalUpgrade& upgrades = ReadWriteDataGlobalUpgrade::Instance();
        for (int tower = 0; tower < 4; ++tower)
            EXPECT_GE(upgrades.GetStarRequireForUpgrade(tower, upgrades.GetCurrentUpgradeLevel(tower)), 0);
        ReadWriteDataDailyTrial& trial = ReadWriteDataDailyTrial::Instance();
        EXPECT_GE(trial.GetDoneMissionTier(trial.GetCurrentDayIndex()), -1);
        ReadWriteDataDailyReward::Instance().TryIncreaseDay();
        EXPECT_GE(ReadWriteDataFreeResources::Instance().GetCurrentSharePerDay(), 0);
        ReadWriteDataOffers::Instance().IsOfferProcessed("key_offer_starter");
        ReadWriteDataSaleBundle::Instance().GetCurrentSpecialPackIndex();
        ReadWriteDataSaleBundle::Instance().GetLastTimePlay().ToText();
        ReadWriteDataTutorial::Instance().GetTutorialStatus("TutorialToTournament");
        ReadWriteDataUserProfile::Instance().IncreaseRenameCount();
    }
};

}  // namespace

TEST_F(ProgressFiles, HoldTheirClassesAndMembersByName) {
    // The kinds: 0 a number or flag, 1 a text, 3 a list or dictionary, 7 an array of numbers.
    const struct {
        // A row is one class in one file. `kinds` has a digit for each word of `members`, in the
        // same order, and its length is also taken as the number of members.
        const char *file, *type, *members, *kinds;
    } expected[] = {
        {"heroInfor.dat", "HeroSerializeData", "listHeroesData listHeroOwned", "33"},
        {"heroInfor.dat", "HeroData", "level totalExp skillPoints havePet", "0070"},
        {"mapInfor.dat", "MapSerializeData", "mapIDUnlocked lastMapIDPlayed lastMapModeChoose listMapsData",
         "0003"},
        {"mapInfor.dat", "MapData", "playCount starEarned modePassed playCount_victory playCount_defeat",
         "00000"},
        {"playerCurrencyInfor.dat", "PlayerCurrencyData", "totalGem", "0"},
        {"powerUpItemQuantity.dat", "PowerUpItemData", "itemQuantity", "7"},
        {"upgradeInfor.dat", "ReadWriteDataGlobalUpgrade+UpgradeSerializeData", "listUpgradeData", "3"},
        {"upgradeInfor.dat", "ReadWriteDataGlobalUpgrade+UpgradeData", "towerID currentUpgradeLevel", "00"},
        {"themeInfor.dat", "ThemeSerializeData", "listThemeIDUnlocked lastThemeIDPlayed listStatueData",
         "303"},
        {"heroPrepareInfor.dat", "HeroPrepareSerializeData", "listHeroIDSaved", "7"},
        {"dailyTrialData.dat", "DailyTrialSerializeData", "currentDay listDailyTrialData", "03"},
        {"dailyTrialData.dat", "DailyTrialData", "missionDoneTier playCount", "00"},
        {"dailyRewardData.dat", "DailyRewardSerializeData", "currentDay listDailyRewardData", "03"},
        {"dailyRewardData.dat", "DailyRewardData", "day isReceivedReward isReceivedBonus", "000"},
        {"freeResourcesInfor.dat", "FreeResourcesData",
         "isUserGetRewardLoggedInFacebook isUserGetRewardLikeFanpage isUserGetRewardJoinGroup "
         "currentSharePerDay "
         "currentWatchAdsPerDay currentGemCollectedByInvite",
         "000000"},
        {"offerInfor.dat", "OfferData", "listOfferData", "3"},
        {"saleBundleInfor.dat", "SaleBundleData", "listSpecialBundleData lastTimePlayed", "31"},
        {"saleBundleInfor.dat", "SerializeBundleItem", "bundleID isExpired isBought", "100"},
        {"tutorialInfor.dat", "TutorialData", "listTutorialData", "3"},
        {"userProfile.dat", "UserProfileData",
         "userID userName renameCount renameItemQuantity userCountryCode league lastTimeBackup", "1100101"}};

    // Not const, since files[file] below needs operator[]. A missing file then gives an empty text
    // and fails its row with a message.
    Contents files = Read();
    EXPECT_EQ(files.size(), 14u);
    for (const auto& [file, type, members, kinds] : expected) {
        // A text is one byte for its length and then its letters, so totalGem becomes 8 and
        // "totalGem". One byte is enough as long as names stay below 128 letters.
        const auto text = [](const std::string& word) { return char(word.size()) + word; };
        std::string description =
            text(std::string("Data.") + type) + char(strlen(kinds)) + std::string(3, '\0');
        // The row for PlayerCurrencyData thus becomes 23, "Data.PlayerCurrencyData", the count 1
        // in four bytes with the lowest first, 8, "totalGem" and the kind 0. All names come first,
        // then all kinds. It is looked for in one piece, so members in another order fail as well.
        std::istringstream words(members);
        for (std::string word; words >> word;) description += text(word);
        for (const char* kind = kinds; *kind; ++kind) description += char(*kind - '0');
        EXPECT_NE(files[file].find(description), std::string::npos)
            << type
            << " has other members than here. A new one joins the table above and PlayALittle, old ones "
               "stay.";
    }
}

TEST_F(ProgressFiles, AreReadAgainAsTheyWereWritten) {
    PlayALittle();
    const Contents played = Read();
    // Taken before Start, to tell a file that was left alone from one that was written again with
    // the same bytes.
    const auto written = std::filesystem::last_write_time(File("/heroInfor.dat"));
    Start();
    EXPECT_EQ(std::filesystem::last_write_time(File("/heroInfor.dat")), written)
        << "a start alone writes nothing";
    // 57 of these come from PlayALittle, so the number changes with it.
    EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(), 77);
    EXPECT_EQ(ReadWriteDataTheme::Instance().Data().listStatueData, std::nullopt);
    // Start wrote nothing, so comparing the files now would compare them with themselves. Writing
    // the maps and the bundles again from what was read shows that reading lost nothing of them.
    ReadWriteDataMap::Instance().SaveAll();
    ReadWriteDataSaleBundle::Instance().SaveAll();
    EXPECT_EQ(Read(), played);
}

// Whatever comes next, also the end of the program.
TEST_F(ProgressFiles, HoldEachChangeAtOnce) {
    int changes = 0;
    // `before` begins with the files of a new player and moves on after each change. No frame
    // passes in between, so a change that waited for the end of the frame would be noticed.
    PlayALittle([&, before = Read()]() mutable {
        const Contents now = Read();
        EXPECT_NE(now, before) << "change " << changes;
        before = now;
        ++changes;
    });
}

TEST_F(ProgressFiles, ComeBackFromACopy) {
    PlayALittle();
    const Contents played = Read();
    const Data copy = Backup::ToNodes(Backup::Collect());
    // The names come from `played`, so the settings stay and only the progress is gone. Start then
    // makes a new player, and what he has afterwards must come from the copy.
    for (const auto& [name, bytes] : played) std::filesystem::remove(File("/" + name));
    Start();
    Backup::Restore(copy, false);
    ReadWriteDataSaleBundle::Instance().SetLastTimePlay();  // as each start of the game does
    for (const auto& [name, bytes] : Read()) {
        if (name == "heroPrepareInfor.dat") continue;  // whom the player takes along is no progress
        EXPECT_TRUE(bytes == played.at(name)) << "the copy lacks something of " << name;
    }
}

TEST_F(ProgressFiles, ADamagedFileIsKeptAndOnlyItsStoreBeginsAnew) {
    // Read before anything is played: this is what a store must fall back to when its file is
    // damaged.
    const Contents fresh = Read();
    PlayALittle();
    Files::WaitForDisk();
    const Contents played = Read();
    // Each file is damaged in five ways: empty, cut in half, one byte too long, two mebibytes of
    // nonsense, and the sound file of another store. The last can be read without error but holds
    // the wrong classes, so being readable must not be enough.
    for (const auto& [name, bytes] : played)
        for (const std::string& damaged :
             {std::string(), bytes.substr(0, bytes.size() / 2), bytes + "x", std::string(2 << 20, 'x'),
              played.at(name == "mapInfor.dat" ? "heroInfor.dat" : "mapInfor.dat")}) {
            Files::Write(File("/" + name), damaged);
            log.clear();
            Start();
            // Only the damaged store may begin anew. The thirteen others must be the same to the
            // byte, and what was damaged must still lie beside them under its new name.
            Contents expected = played;
            expected[name] = fresh.at(name);
            ASSERT_EQ(Read(), expected) << name << " of " << damaged.size() << " bytes";
            ASSERT_EQ(Files::Read(File("/" + name + ".damaged")), damaged);
            ASSERT_THAT(log, testing::Contains(HasSubstr(name + ".damaged")));
            // Both steps put the folder back, so that the next damage meets sound files and its
            // own .damaged file.
            std::filesystem::remove(File("/" + name + ".damaged"));
            Files::Write(File("/" + name), bytes);
        }
}

TEST_F(ProgressFiles, AFileDamagedDuringPlayCostsNothing) {
    ReadWriteDataPlayerCurrency& gems = ReadWriteDataPlayerCurrency::Instance();
    gems.Save(300);
    // The first round damages the file, the second removes it. Either way the running game must
    // still know the 300, and so must the next start, though nobody saves the gems again.
    for (int i = 0; i < 2; ++i) {
        if (i == 0)
            Files::Write(File(gems.DB_NAME), "damaged");
        else
            std::filesystem::remove(File(gems.DB_NAME));
        EXPECT_EQ(gems.GetCurrentGem(), 300);
        Start();
        EXPECT_EQ(gems.Instance().GetCurrentGem(), 300);
    }
}

// Names reach the disk in order. What files hold comes there in any order: surely when the game asks for it, and perhaps
// sooner.
class LossOfPower : public ProgressFiles {
protected:
    // Tests of this class play in `folder`, while `ear` notes in `disk` what was surely brought to
    // the disk. CutPower mixes the two into `cut`, StartAfterIt goes on there as after a loss of
    // power, and StartOnWholeDisk returns to the first folder with everything on the disk.
    LossOfPower() { fs::create_directory(disk); }
    ~LossOfPower() override {
        // Waits first, so that nothing is still being written while the folders go.
        Files::WaitForDisk();
        for (const std::string& whole : {cut, disk}) fs::remove_all(whole);
    }

    // Of each file what the disk was asked to hold, also by a program that was killed.
    std::string OnDisk(const fs::path& file) const {
        // The copy is named after the file's inode number, not its path. So it stays the right one
        // when a file is written as .new and then renamed, and also for the hard links in `cut`,
        // which share the number. Two files with one number at the same time can't happen within
        // one file system.
        struct stat about = {};
        stat(file.c_str(), &about);
        return disk + "/" + std::to_string(about.st_ino);
    }
    void BringToDisk(const fs::path& file) {
        // CutPower holds the same lock while it reads these copies, so it can't meet one that is
        // half written.
        const std::lock_guard lock(mutex);
        Files::WriteWithoutWaiting(OnDisk(file), Files::Read(file).value());
    }
    // As a new program does.
    static void ForgetWhatIsUnderway() {
        Files::WaitForDisk();
        App::Frame(0);
    }
    // What the disk would hold now.
    void CutPower() {
        std::error_code error;
        do {  // again if something was just being removed
            fs::remove_all(cut);
            // Hard links instead of copies: the names are those of one moment, and the inode
            // numbers stay those of the game's files, which OnDisk needs to find what the disk
            // holds of them.
            fs::copy(folder, cut, fs::copy_options::recursive | fs::copy_options::create_hard_links, error);
        } while (error);
        const std::lock_guard lock(mutex);
        // All paths are collected first, because the loop removes and creates files in the very
        // folders that the iterator would walk through.
        const std::vector<fs::path> files(fs::recursive_directory_iterator(cut), {});
        for (const fs::path& file : files) {
            if (!fs::is_regular_file(file)) continue;
            // By chance a file has its latest contents, as if the system had written them early,
            // or just what the disk was asked to hold. A file that was never brought there has its
            // name but is empty.
            const std::string source = random() % 2 ? file.string() : OnDisk(file),
                              bytes = Files::Read(source).value_or("");
            fs::remove(file);  // it is the game's own, too
            Files::WriteWithoutWaiting(file, bytes);
        }
    }
    void StartAfterIt() {
        ForgetWhatIsUnderway();
        Files::SetPrivateFolder(cut);
        Start();
    }
    // Begins a round with nothing in doubt: every file in the folder counts as being on the disk.
    // It also leads back from `cut`, so what was lost there isn't lost for the next round.
    void StartOnWholeDisk() {
        KeyValueStore::Close();
        Files::WaitForDisk();
        for (const auto& old : fs::directory_iterator(disk)) fs::remove(old);  // others get the same numbers
        for (const auto& file : fs::directory_iterator(folder)) BringToDisk(file);
        Files::SetPrivateFolder(folder);
        Start();
    }

    // Beside the folder and not in it, or the recursive copy would take them along.
    const std::string cut = folder + "-cut", disk = folder + "-disk";
    // A fixed seed, so the choices are the same in each run.
    std::mt19937 random{1};
    std::mutex mutex;
    // The name under /proc/self/fd leads to the open file itself, so its inode number and contents
    // can be read without knowing its path. Being declared last, this member is the first to be
    // destroyed, while the mutex and the names it uses are still there.
    const Disk ear{[this](int file) { BringToDisk("/proc/self/fd/" + std::to_string(file)); }};
};

TEST_F(LossOfPower, LeavesAllOfOneMoment) {
    using State = std::tuple<int, int, std::string>;
    const auto state = [] {
        return State{ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(),
                     ReadWriteDataPowerUpItem::Instance().GetCurrentItemQuantity(8),
                     ReadWriteDataUserProfile::Instance().Data().userName};
    };

    App::Frame(0);
    StartOnWholeDisk();
    // A state's place in this list is the number that its step stores as "moment". After a cut,
    // the settings thus tell which state all the other files must show. Place 0 is the state
    // before the first step.
    std::vector<State> moments{state()};
    for (int round = 0; round < 40; ++round) {
        Files::WaitForDisk();
        // After WaitForDisk nothing up to here may get lost any more. With safe = 4 and two
        // further steps, the start may find moment 4, 5 or 6, but not 3.
        const int safe = int(moments.size()) - 1;
        // One to four steps, as the loop also runs for 0.
        for (int steps = int(random() % 4); steps >= 0; --steps) {
            KeyValueStore::SetInt("moment", int(moments.size()));
            ReadWriteDataPlayerCurrency::Instance().ChangeGem(1, true);
            if (random() % 2) ReadWriteDataPowerUpItem::Instance().ChangeItemQuantity(8, 1);
            // Here the settings, the gems and perhaps the items are written, but the name isn't,
            // and no frame has ended the step. A start from this cut has to take the step back.
            if (steps == 0 && random() % 2) CutPower();  // in the middle of a step
            if (random() % 2) ReadWriteDataUserProfile::Instance().SetUserName(std::to_string(round));
            moments.push_back(state());
            App::Frame(0);
            if (random() % 2) App::Frame(0);
            if (random() % 2) ForgetWhatIsUnderway();
        }
        // Without a cut in the middle of the last step, it comes now, after the step.
        if (!fs::exists(cut)) CutPower();
        StartAfterIt();
        const int moment = KeyValueStore::GetInt("moment");
        ASSERT_GE(moment, safe) << round;
        // One comparison for three files: gems of one moment with items or a name of another would
        // fail, even if each value alone were a real one.
        ASSERT_EQ(state(), moments.at(size_t(moment))) << round << ", " << moment << " of " << moments.size();
        App::Frame(0);
        StartOnWholeDisk();
        fs::remove_all(cut);
    }
}

// What the killed program wrote can be read, but may not be on the disk.
TEST_F(LossOfPower, SoonAfterAKillLeavesAllOfOneMoment) {
    // Should the first kill come before a frame was complete, no "moment" is stored yet. The gems
    // have to match that as 0.
    ReadWriteDataPlayerCurrency::Instance().Save(0);
    for (int round = 0; round < 20; ++round) {
        App::Frame(0);
        StartOnWholeDisk();
        ForgetWhatIsUnderway();
        // How far it came doesn't matter here, so the answer isn't used. The numbers begin at 1
        // again in each round.
        KillWhilePlaying([](int i) {
            KeyValueStore::SetInt("moment", i);
            ReadWriteDataPlayerCurrency::Instance().Save(i);
            ReadWriteDataPowerUpItem::Instance().Save(8, i);
        });
        // None to two frames after the new start, so the power also fails before the files left by
        // the killed program were surely brought to the disk.
        for (int frames = int(random() % 3); frames > 0; --frames) {
            App::Frame(0);
            Files::WaitForDisk();
        }
        CutPower();
        StartAfterIt();
        const int moment = KeyValueStore::GetInt("moment");
        ASSERT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(), moment) << round;
        ASSERT_EQ(ReadWriteDataPowerUpItem::Instance().GetCurrentItemQuantity(8), moment) << round;
    }
}

// Nobody plays as a new player meanwhile, and nothing is written over it.
TEST_F(ProgressFiles, WhatCantBeReadForAMomentIsLeftAlone) {
    PlayALittle();
    // Ends the step first, so that the starts below find none to take back, which would change the
    // files.
    App::Frame(0);
    const Contents played = Read();
    rlimit files;
    getrlimit(RLIMIT_NOFILE, &files);
    // With a limit of 3 only the descriptors 0 to 2 are allowed, so no further file can be opened.
    // The hard limit stays as it was, or the old one couldn't be set again below.
    const rlimit none{3, files.rlim_max};
    setrlimit(RLIMIT_NOFILE, &none);
    EXPECT_THROW(Start(), std::runtime_error);
    setrlimit(RLIMIT_NOFILE, &files);
    for (const auto& [name, bytes] : played) {
        const std::string path = File("/" + name), away = path + ".away";
        std::filesystem::rename(path, away);
        // A folder of the same name: the file can't be read, but it isn't missing either. If Start
        // took this for a new player, it would go on with empty progress instead of throwing.
        std::filesystem::create_directory(path);
        EXPECT_THROW(Start(), std::runtime_error) << name;
        std::filesystem::remove(path);
        std::filesystem::rename(away, path);
    }
    Start();
    EXPECT_EQ(Read(), played);
    EXPECT_EQ(ReadWriteDataMap::Instance().GetStarEarnedByMap(0), 3);
}

TEST_F(ProgressFiles, WhatCantBeReadDuringPlayIsKnownAnyway) {
    ReadWriteDataPlayerCurrency& gems = ReadWriteDataPlayerCurrency::Instance();
    gems.Save(300);
    const std::string path = File(gems.DB_NAME);
    std::filesystem::remove(path);
    std::filesystem::create_directory(path);
    EXPECT_EQ(gems.GetCurrentGem(), 300);
    // This can't reach the file, as a folder still has its name. The 301 is known only to the
    // running game and wherever it puts what it couldn't write.
    gems.ChangeGem(1, true);
    std::filesystem::remove(path);
    // The gems aren't changed again after the way is clear. Saving something else must be enough
    // for the 301 to be there after the start.
    ReadWriteDataMap::Instance().SaveLastMapPlayed(0);
    Start();
    EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(), 301);
}

// As on a full disk.
TEST_F(ProgressFiles, WhatCantBeWrittenHoldsAndIsTriedAgain) {
    ReadWriteDataPlayerCurrency& gems = ReadWriteDataPlayerCurrency::Instance();
    const std::string inTheWay = File(gems.DB_NAME) + ".new";
    // A file is first written under this name, so a folder here makes the gems' writing fail while
    // the old file stays readable.
    std::filesystem::create_directory(inTheWay);
    // The popup that tells the player belongs to this canvas, so it has to be there before the
    // frames below.
    SceneObject& canvas = SceneObject::Copy(Template::Load("UI/Overlay/canvas"));
    log.clear();
    for (const int count : {300, 301}) gems.Save(count);
    EXPECT_EQ(gems.GetCurrentGem(), 301);
    // Two saves failed, but the log gets one line and not one for each attempt.
    EXPECT_EQ(log.size(), 1u) << testing::PrintToString(log);
    App::Frame(0.1f);
    App::Frame(0.1f);
    EXPECT_TRUE(LifetimeCanvas::Instance().notifyPopupController->isOpen) << "the player knows";
    canvas.Destroy();

    std::filesystem::remove(inTheWay);
    ReadWriteDataMap::Instance().SaveLastMapPlayed(0);
    Start();
    EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(), 301);
}

// The disk had room for the first file of a step, and none for the second. Then the program was killed.
TEST_F(ProgressFiles, AStepIsWholeEvenIfOneOfItsFilesCantBeWritten) {
    App::Frame(0);
    const int gems = ReadWriteDataPlayerCurrency::Instance().GetCurrentGem();
    // The folder isn't empty, so neither a plain remove nor a rename over it gets it out of the
    // way. The hero's file thus can't be written, while the one with the gems can.
    fs::create_directories(File(ReadWriteDataHero::DB_NAME) + ".new/in the way");
    const std::string killed = folder + "-killed";
    ReadWriteDataPlayerCurrency::Instance().ChangeGem(-5, true);
    ReadWriteDataHero::Instance().UnlockHero(4);
    for (int frames = 0; frames < 3; ++frames) {
        App::Frame(0);
        Files::WaitForDisk();
    }
    fs::remove_all(killed);
    // The copy is what a killed program would have left, with the obstacle in it, since that is
    // copied too. The starts below work on it.
    fs::copy(folder, killed, fs::copy_options::recursive);
    Files::SetPrivateFolder(killed);
    // In the first round the hero's file still can't be written, so hero 4 must come from
    // somewhere else. In the second there is room, and UnlockPet makes the store write again; then
    // hero 4 must not be lost on the way into the file. The price stays paid in both.
    for (const bool isThereRoom : {false, true}) {
        if (isThereRoom) {
            fs::remove_all(killed + std::string(ReadWriteDataHero::DB_NAME) + ".new");
            ReadWriteDataHero::Instance().UnlockPet(2);
        }
        Start();
        EXPECT_TRUE(ReadWriteDataHero::Instance().IsHeroOwned(4)) << isThereRoom;
        EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(), gems - 5);
    }
    Files::WaitForDisk();
    fs::remove_all(killed);
}

// Only the gems found room, neither the hero nor the settings.
TEST_F(ProgressFiles, ThePriceComesBackIfNothingCouldKeepWhatWasBought) {
    App::Frame(0);
    const int gems = ReadWriteDataPlayerCurrency::Instance().GetCurrentGem();
    fs::create_directories(File(ReadWriteDataHero::DB_NAME) + ".new/in the way");
    const std::string killed = folder + "-killed";
    {
        // Lasts until the end of the block, so the copy that follows finds room again. The wait
        // stands inside, so that what is written in the background meets the full disk as well.
        const FullDisk full(1000);
        ReadWriteDataPlayerCurrency::Instance().ChangeGem(-5, true);
        ReadWriteDataHero::Instance().UnlockHero(4);
        App::Frame(0);
        Files::WaitForDisk();
    }
    fs::copy(folder, killed, fs::copy_options::recursive);
    Files::SetPrivateFolder(killed);
    Start();
    // Since the hero could be kept nowhere, the gems must not stay paid: the start takes back the
    // one file that was written. In the test before this, the hero was kept and so was the price.
    EXPECT_FALSE(ReadWriteDataHero::Instance().IsHeroOwned(4));
    EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(), gems);
    Files::WaitForDisk();
    fs::remove_all(killed);
}

// Else a step of which only this file finds room could not be taken back.
TEST_F(ProgressFiles, AFileThatCantBePutAsideWaitsInTheSettings) {
    App::Frame(0);
    Files::WaitForDisk();
    ReadWriteDataPlayerCurrency& purse = ReadWriteDataPlayerCurrency::Instance();
    const int gems = purse.GetCurrentGem();
    const auto before = Files::Read(File(purse.DB_NAME));
    // The next step would use this name, one above the number of steps done. A plain file there
    // keeps the step from putting the old gems aside.
    Files::Write(File("/step" + std::to_string(KeyValueStore::GetInt("steps_done") + 1)), "in the way");
    purse.ChangeGem(-5, true);
    // Still the old bytes: the store doesn't write over a file whose former contents it couldn't
    // keep. The new amount must reach the start below by another way.
    EXPECT_EQ(Files::Read(File(purse.DB_NAME)), before);
    App::Frame(0);
    Start();
    EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(), gems - 5);
}

TEST_F(ProgressFiles, NobodyIsLeftWithoutAHeroOrAPlaceForStars) {
    // A sound file that can be read, but in which nobody is owned. Start must add the first hero,
    // or the player would have none to play with.
    Files::Write(File(ReadWriteDataHero::DB_NAME), ObjectStream::Write(HeroSerializeData()));
    MapSerializeData maps = ReadWriteDataMap::Instance().Data();
    Dictionary<int, MapData> known;
    // Leaves out the record of map 3. The start has to add it, since stars for a map without a
    // record would be lost.
    for (const auto& [id, map] : maps.listMapsData)
        if (id != 3) known[id] = map;
    maps.listMapsData = known;
    Files::Write(File(ReadWriteDataMap::DB_NAME), ObjectStream::Write(maps));
    Start();
    EXPECT_TRUE(ReadWriteDataHero::Instance().IsHeroOwned(2));
    ReadWriteDataMap::Instance().SaveStarEarned(3, 2);
    EXPECT_EQ(ReadWriteDataMap::Instance().GetStarEarnedByMap(3), 2);
}

TEST_F(ProgressFiles, ImpossibleValuesAreMendedAndTheRestIsKept) {
    HeroSerializeData heroes = ReadWriteDataHero::Instance().Data();
    // Hero 5 has level 300 and no skill points at all, and two of the owned numbers belong to no
    // hero. Unlike a file that can't be read, this one is mended value by value: the level becomes
    // 9, the first skill gets its point, and the pet stays.
    heroes.listHeroOwned = {2, 5, 2'000'000'000, -7};
    heroes.listHeroesData[5] = {300, 1000, {}, true};
    const std::string before = ObjectStream::Write(heroes);
    Files::Write(File(ReadWriteDataHero::DB_NAME), before);
    Start();
    const ReadWriteDataHero& store = ReadWriteDataHero::Instance();
    EXPECT_EQ(store.GetListHeroIDOwned(), (std::vector{2, 5}));
    EXPECT_EQ(store.GetCurrentHeroLevel(5), 9);
    EXPECT_TRUE(store.IsPetUnlocked(5));
    EXPECT_EQ(store.GetSkillPoint(5, 0), 1);
    // The mended store goes on, but the file as it was found is put aside all the same.
    EXPECT_EQ(Files::Read(File("/heroInfor.dat.damaged")), before);
}

TEST_F(ProgressFiles, GettersFollowTheFile) {
    ReadWriteDataHeroPrepare& heroes = ReadWriteDataHeroPrepare::Instance();
    const std::vector<int> before = heroes.GetListHeroIDSaved();
    // A sound file that was changed from outside is taken over without a new start, while a
    // damaged or missing one leaves the known values in place.
    Files::Write(File(heroes.DB_NAME), ObjectStream::Write(HeroPrepareSerializeData{{3, 0, 7}}));
    EXPECT_EQ(heroes.GetListHeroIDSaved(), (std::vector{3, 0, 7}));
    EXPECT_EQ(before, (std::vector{-1, -1, -1}));
}

// Two would write over each other's progress.
TEST_F(ProgressFiles, OnlyOneProgramPlaysThem) {
    Game::TakePrivateFolder();
    EXPECT_EXIT(
        {
            try {
                // Runs in a child process while this one holds the folder, so it must be refused.
                // If it weren't, nothing would be printed, and the test would fail for want of
                // "Varnholt" although the child exits with 0.
                Game::TakePrivateFolder();
            } catch (const std::exception& refusal) {
                std::fputs(refusal.what(), stderr);
            }
            std::_Exit(0);
        },
        testing::ExitedWithCode(0), "Varnholt");
}

// Gems go from one file, something else comes to others and to the settings.
TEST_F(ProgressFiles, AFrameIsKeptWholeOrNotAtAll) {
    for (int round = 0; round < 20; ++round) {
        // Each frame changes the settings and three files, the gems even twice. A kill can strike
        // between any of them, and afterwards all must tell the same number.
        const int last = KillWhilePlaying([](int i) {
            KeyValueStore::SetInt("played", i);
            ReadWriteDataPlayerCurrency::Instance().Save(i);
            // The remainders keep the map within 0 to 100 and the result within 0 to 3, however
            // many frames are played.
            ReadWriteDataMap::Instance().SaveMapModeResult(i % 101, i % 4);
            ReadWriteDataPlayerCurrency::Instance().ChangeGem(1, true);
            ReadWriteDataUserProfile::Instance().SetUserName(std::to_string(i) + std::string(900, '.'));
        });
        ASSERT_THAT(log, testing::Not(testing::Contains(HasSubstr("damaged"))));
        const int played = KeyValueStore::GetInt("played");
        // The frame after the last reported one may have been finished, too, if the kill came
        // before it could be reported. With last = 12, both 12 and 13 are right.
        ASSERT_TRUE(played == last || played == last + 1) << played << " after " << last;
        // The frame saved i and then added 1. An amount equal to `played` would be half a frame.
        ASSERT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(), played + 1);
        // Reads the digits and stops at the first dot of the padding.
        ASSERT_EQ(std::stoi(ReadWriteDataUserProfile::Instance().GetUserName()), played);
        // The folders in which steps put old files aside must be gone after the start.
        for (const auto& file : std::filesystem::directory_iterator(folder))
            ASSERT_FALSE(file.is_directory()) << file.path() << " is left over";
    }
}

TEST_F(ProgressFiles, AStepThatCantBeTakenBackIsStillMade) {
    App::Frame(0);
    // As above, the next step can't make its folder. Keeping the change matters more than being
    // able to take it back, so the 300 must be there after the start.
    Files::Write(File("/step" + std::to_string(KeyValueStore::GetInt("steps_done") + 1)), "in the way");
    ReadWriteDataPlayerCurrency::Instance().Save(300);
    App::Frame(0);
    Start();
    EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(), 300);
}

TEST_F(ProgressFiles, AnUnfinishedStepIsTakenBackWhateverTheSettingsCount) {
    const std::string path = File(ReadWriteDataPlayerCurrency::DB_NAME);
    // The next step takes the number above this one. For -1 that is 0, and above the largest int
    // there is none, so a plain + 1 would overflow.
    for (const int done : {7, -1, std::numeric_limits<int>::max()}) {
        // Ends whatever step is open, so that the change below begins one under the new number.
        WholeStep::End();
        Files::WaitForDisk();  // it may still remove a step of the number that comes next
        KeyValueStore::SetInt("steps_done", done);
        const auto before = Files::Read(path);
        ReadWriteDataPlayerCurrency::Instance().ChangeGem(1, true);
        // Without a change in the file, the comparison after TakeBackUnfinished would prove
        // nothing.
        ASSERT_NE(Files::Read(path), before);
        WholeStep::TakeBackUnfinished();
        EXPECT_EQ(Files::Read(path), before) << done;
    }
}

// Runs for a moment; VARNHOLT_FUZZ_SECONDS gives it longer. Whatever a file holds, the game goes on.
TEST_F(ProgressFiles, Fuzz) {
    const char* seconds = std::getenv("VARNHOLT_FUZZ_SECONDS");
    const auto end =
        std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds ? atof(seconds) : 0.5);
    // The short run uses the same seed each time, a longer one a new seed. The trace prints it
    // with a failure, so that the run can be repeated with that number put in here.
    const unsigned seed = seconds ? std::random_device()() : 1;
    SCOPED_TRACE(seed);
    std::mt19937 random(seed);
    PlayALittle();
    const Contents played = Read();
    while (std::chrono::steady_clock::now() < end) {
        const auto& [name, sound] = *std::next(played.begin(), int(random() % played.size()));
        std::string bytes = sound;
        // One to four bytes change, perhaps the same one twice. About a third become 0x7f: as the
        // highest byte of an int this gives a value of at least 2'130'706'432, which random bytes
        // would seldom reach. The file must not be empty, or the remainder would divide by zero.
        for (unsigned changes = random() % 4 + 1; changes > 0; --changes)
            bytes[random() % bytes.size()] = char(random() % 3 ? random() : 0x7f);
        Files::Write(File("/" + name), bytes);
        Start();
        AskAndChange();
        std::filesystem::remove(File("/" + name + ".damaged"));
        // The sound bytes come back, so damage doesn't pile up in this file. What AskAndChange did
        // to the other files stays.
        Files::Write(File("/" + name), sound);
    }
}
