/*
 * Checks that files and settings survive kills, full disks, damage and folders that can't be used,
 * and that the game doesn't wait for the disk meanwhile. The fixture gives each test an empty
 * folder and closes the store before it removes that folder. Disk lets a test watch, delay or fail
 * the moment a file is brought to disk, FullDisk limits the room, and KillWhile breaks off
 * repeated writes at some point. The settings tests often look at the "-wal" log beside the store
 * to see what was written and when.
 */
#include <gmock/gmock.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <functional>
#include <future>
#include <thread>

#include "Disk.h"
#include "KillWhile.h"
#include "runtime/App.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/storage/Files.h"
#include "runtime/storage/KeyValueStore.h"

using namespace runtime;
namespace fs = std::filesystem;

namespace {

class Storage : public testing::Test {
protected:
    // The process id keeps test programs that run at the same time out of each other's folders.
    Storage() : folder(testing::TempDir() + "varnholt-storage-" + std::to_string(getpid())) {
        fs::remove_all(folder);
        Files::SetPrivateFolder(folder);
    }
    ~Storage() override {
        // The store closes and the disk work ends before the folder goes, or a late write could
        // meet a folder that is no longer there.
        KeyValueStore::Close();
        Files::WaitForDisk();
        fs::remove_all(folder);
    }
    std::string In(const char* name) const { return folder + "/" + name; }
    size_t ChangesInLog() const {  // bytes; it has room for more
        // The unused end of the log is zeros, so its size says nothing about the changes. If there
        // are only zeros, find_last_not_of() gives npos, and npos + 1 wraps round to 0.
        return Files::Read(In("settings.db-wal")).value().find_last_not_of('\0') + 1;
    }

    const std::string folder;
};

}  // namespace

TEST_F(Storage, AFileIsWrittenWholeOrNotAtAll) {
    const std::string path = In("save.dat");
    EXPECT_EQ(Files::Read(path), std::nullopt);
    // The length is given because the text would otherwise end at its zero byte. The line ending
    // shows that nothing is translated on the way.
    const std::string bytes("a\0b\r\n", 5);
    Files::Write(path, bytes);
    EXPECT_EQ(Files::Read(path), bytes);

    for (int round = 0; round < 40; ++round) {
        // Turn i writes one letter 50000 times, chosen by i % 26: turn 27 writes only "b". A file
        // mixed from two turns would hold two letters, and a partly written one would be too
        // short.
        const int last =
            KillWhile([&](int i) { Files::Write(path, std::string(50000, char('a' + i % 26))); });
        const std::string found = Files::Read(path).value();
        ASSERT_EQ(found.size(), 50000u);
        ASSERT_EQ(found.find_first_not_of(found[0]), found.npos);
        // The kill may come just before or just after the next write took effect, so the letter of
        // either turn is right.
        ASSERT_TRUE(found[0] == char('a' + last % 26) || found[0] == char('a' + (last + 1) % 26));
    }
}

TEST_F(Storage, AFileTakesThePlaceOfTheOldOneWhenTheDiskHasIt) {
    const std::string path = In("save.dat");
    Files::Write(path, "one");
    std::optional<std::string> meanwhile;
    // Reads the file at the moment the new bytes are brought to disk; until that is done, the old
    // contents must stand under the name.
    const Disk disk([&](int) { meanwhile = Files::Read(path); });
    Files::Write(path, "two");
    EXPECT_EQ(meanwhile, "one");
}

TEST_F(Storage, TheDiskIsToldBesideTheGameAndInOrder) {
    // Holds the disk back until set_value(), so the check for unfinished work can't come too late.
    std::promise<void> goOn;
    std::vector<std::string> told;
    const Disk disk([&, wait = goOn.get_future().share()](int file) {
        wait.wait();
        // On Linux this link leads from an open descriptor to its file, which gives the name.
        told.push_back(fs::read_symlink("/proc/self/fd/" + std::to_string(file)).filename());
        EXPECT_TRUE(fs::exists(In("old")));
    });
    fs::create_directory(In("old"));
    for (const char* name : {"save.dat", "log"}) Files::WriteWithoutWaiting(In(name), "x");
    // "log" is asked for twice before the disk gets on, and is expected only once.
    for (const char* name : {"save.dat", "log", "log"}) Files::BringToDiskSoon(In(name));
    // Asked for last, so the folder must still be there while the files before it are brought to
    // disk.
    Files::RemoveSoon(In("old"));
    EXPECT_FALSE(Files::IsAllOnDisk());
    goOn.set_value();
    // `told` is filled while the disk work runs, so it is read only after the wait.
    Files::WaitForDisk();
    EXPECT_THAT(told, testing::ElementsAre("save.dat", "log"));
    EXPECT_FALSE(fs::exists(In("old")));
}

TEST_F(Storage, WhatFailsOnTheWayToTheDiskKeepsNobodyWaiting) {
    // Every attempt fails. The wait must end all the same, the removal queued behind the failure
    // must not happen, and the work must still count as unfinished.
    const Disk disk([](int) { throw std::runtime_error("no room"); });
    Files::WriteWithoutWaiting(In("save.dat"), "x");
    fs::create_directory(In("old"));
    Files::BringToDiskSoon(In("save.dat"));
    Files::RemoveSoon(In("old"));
    Files::WaitForDisk();
    EXPECT_TRUE(fs::exists(In("old"))) << "the disk has nothing newer";
    EXPECT_FALSE(Files::IsAllOnDisk());
}

TEST_F(Storage, OneProgramHasTheFolderForItself) {
    EXPECT_TRUE(Files::TakePrivateFolder());
    // The same process may take the folder again, as the last line shows, so it needs another one
    // to be refused.
    const pid_t other = fork();
    // The refusal, false, becomes exit code 0. _exit() also keeps the child from running the
    // fixture's destructor, which would remove the folder under the parent.
    if (other == 0) _exit(Files::TakePrivateFolder());
    int answer = -1;
    waitpid(other, &answer, 0);
    EXPECT_EQ(answer, 0);
    EXPECT_TRUE(Files::TakePrivateFolder());
}

TEST_F(Storage, TheLogKeepsItsFileSmallAndSecretsOut) {
    // The log is sent to the file in a child process, so the test program's own log stays as it
    // was.
    const pid_t game = fork();
    if (game == 0) {
        Log::KeepIn(In("log.txt"));
        // Three million bytes, more than the 2,100,000 allowed below for both files together, so
        // the oldest lines must have been dropped.
        for (int i = 0; i < 3000; ++i) Log::Info(std::string(1000, '.'));
        Log::Error("no answer from https://cups.example/5?token=secret in time");
        _exit(0);
    }
    waitpid(game, nullptr, 0);
    const std::string log = Files::Read(In("log.txt")).value();
    EXPECT_TRUE(log.ends_with("\nerror: no answer from https://cups.example/5 in time\n"));
    EXPECT_LT(log.size() + fs::file_size(In("log.txt.old")), 2'100'000u);
}

TEST_F(Storage, WhatCantBeWrittenOrReadIsAnError) {
    EXPECT_THROW(Files::Write(In("missing/save.dat"), "x"), std::runtime_error);
    EXPECT_THROW(Files::Read(folder), std::runtime_error);
    fs::create_directory(In("taken"));
    // A file can't take the place of a folder. After the failure, the "taken.new" beside it must
    // not be left behind.
    EXPECT_THROW(Files::Write(In("taken"), "x"), std::runtime_error);
    EXPECT_FALSE(fs::exists(In("taken.new")));
    EXPECT_THROW(Files::KeepDamaged(In("missing")), std::runtime_error);
    // Linux file systems commonly allow 255 bytes for a name. This error differs from "not found"
    // and must not pass for it.
    EXPECT_THROW(Files::Version(In(std::string(300, 'x').c_str())), std::runtime_error) << "no missing file";
}

TEST_F(Storage, DamagedFilesAreKeptSideBySide) {
    for (const char* bytes : {"one", "two"}) {
        Files::Write(In("save.dat"), bytes);
        EXPECT_EQ(Files::Read(Files::KeepDamaged(In("save.dat"))), bytes);
    }
    EXPECT_EQ(Files::Read(In("save.dat")), "two") << "it is never away";
    // These are save.dat and its two kept copies, so the second copy didn't overwrite the first.
    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 3);
}

TEST_F(Storage, ValuesOutliveTheProgram) {
    // Zero bytes at both ends would be lost if the value were treated as a C string.
    const std::string zeros("\0x\0", 3);
    KeyValueStore::Open(In("settings.db"));
    EXPECT_EQ(KeyValueStore::GetInt("gems", 7), 7);
    EXPECT_EQ(KeyValueStore::GetText("language", "lg_en"), "lg_en");
    KeyValueStore::SetInt("gems", -2147483647);
    KeyValueStore::SetText("language", "lg_vi");
    KeyValueStore::SetText("", "");
    KeyValueStore::SetBytes("quests", zeros);
    KeyValueStore::SetInt("gone", 1);
    KeyValueStore::Save();
    // No Save() follows, so opening the store again has to carry the removal over by itself.
    KeyValueStore::Remove("gone");

    KeyValueStore::Open(In("settings.db"));
    EXPECT_EQ(KeyValueStore::GetInt("gems"), -2147483647);
    EXPECT_EQ(KeyValueStore::GetText("language"), "lg_vi");
    EXPECT_EQ(KeyValueStore::GetBytes("quests"), zeros);
    EXPECT_TRUE(KeyValueStore::Has(""));
    EXPECT_FALSE(KeyValueStore::Has("gone"));
    EXPECT_EQ(KeyValueStore::GetInt("language", 3), 3) << "a text is no number";
}

TEST_F(Storage, AFrameWritesWhatChangedAndNothingElse) {
    KeyValueStore::Open(In("settings.db"));
    KeyValueStore::SetInt("gems", 1);
    const auto before = ChangesInLog();
    App::Frame(0.02f);
    const auto after = ChangesInLog();
    EXPECT_GT(after, before);
    // Setting the value it already has must not count as a change, so the next frame leaves the
    // log as it is.
    KeyValueStore::SetInt("gems", 1);
    App::Frame(0.02f);
    EXPECT_EQ(ChangesInLog(), after);
    App::Pause(true);
    // Pausing moves the changes into the store itself and leaves the log with nothing but zeros.
    EXPECT_EQ(ChangesInLog(), 0u) << "all stands in the one file";
    App::Pause(false);
}

TEST_F(Storage, SavingSettingsNeverWaitsForTheDisk) {
    KeyValueStore::Open(In("settings.db"));
    bool waited = false;
    // The id is taken here, on the game's thread, and compared with that of whoever brings a file
    // to disk. `waited` is written only on the game's own thread, so a plain bool will do.
    const Disk disk([&, game = std::this_thread::get_id()](int) {
        if (std::this_thread::get_id() == game) waited = true;
    });
    for (int i = 0; i < 1000; ++i) {
        // The number makes every value a new one, and the dots make the log grow by some five
        // million bytes if nothing empties it.
        KeyValueStore::SetText("quests", std::to_string(i) + std::string(5000, '.'));
        KeyValueStore::Save();
        ASSERT_FALSE(waited) << "save " << i;
    }
    Template::FromText("Scenes/next", "{}");
    Scenes::Load("next");
    App::Frame(0);
    EXPECT_EQ(ChangesInLog(), 0u) << "their log grows for no longer than a scene";
}

TEST_F(Storage, AKillInTheMiddleOfASaveLosesNothingOlder) {
    for (int round = 0; round < 40; ++round) {
        const int last = KillWhile([&](int i) {
            // Opened in the first turn of the action, and kept open for the turns after it.
            if (i == 1) KeyValueStore::Open(In("settings.db"));
            // Both keys get the same value before one Save(), so a save kept by halves would show
            // as two different values.
            for (const char* key : {"a", "b"})
                KeyValueStore::SetText(key, std::to_string(i) + std::string(5000, '.'));
            KeyValueStore::Save();
        });
        KeyValueStore::Open(In("settings.db"));
        // stoi() stops at the first dot: "17....." gives 17.
        const int found = std::stoi(KeyValueStore::GetText("a"));
        ASSERT_TRUE(found == last || found == last + 1) << found << " after " << last;
        ASSERT_EQ(KeyValueStore::GetText("b"), KeyValueStore::GetText("a"));
        KeyValueStore::Close();
    }
    EXPECT_FALSE(fs::exists(In("settings.db.damaged")));
}

TEST_F(Storage, ADamagedStoreBeginsAnewAndIsKept) {
    const std::string file = In("settings.db");
    KeyValueStore::Open(file);
    for (int i = 0; i < 500; ++i) KeyValueStore::SetInt("key" + std::to_string(i), i);
    KeyValueStore::Close();
    const std::string sound = Files::Read(file).value();

    std::string noPage = sound;
    // Blanks the second 4096 bytes and leaves the beginning as it was, so the damage shows only
    // further inside.
    noPage.replace(4096, 4096, std::string(4096, '\0'));
    for (const std::string& damaged : {std::string("not a store at all"), noPage, sound.substr(0, 5000)}) {
        Files::Write(file, damaged);
        std::string logged;
        Log::Listener listener([&](Log::Level, std::string_view line) { logged += line; });
        KeyValueStore::Open(file);
        EXPECT_THAT(logged, testing::HasSubstr("settings.db.damaged"));
        EXPECT_FALSE(KeyValueStore::Has("key1"));
        KeyValueStore::SetInt("new", 1);
        // Opened once more to show that the new store was really written under the old name.
        KeyValueStore::Open(file);
        EXPECT_EQ(KeyValueStore::GetInt("new"), 1);
        KeyValueStore::Close();
        fs::remove(file);
        EXPECT_EQ(Files::Read(file + ".damaged"), damaged);
        // Cleared so that the next kind of damage can be kept under the same name.
        fs::remove(file + ".damaged");
    }
}

TEST_F(Storage, SettingsOfAFolderThatCantBeWrittenToHold) {
    // In a file URI, "%3f" would turn into a question mark and "?" would begin the query. The name
    // must reach the disk as it stands.
    const std::string file = In("settings %3f?.db");
    KeyValueStore::Open(file);
    KeyValueStore::SetInt("gems", 5);
    KeyValueStore::Close();
    fs::remove(file + "-wal");
    // A folder where the log belongs keeps the log from being opened, even for root, whom file
    // permissions wouldn't stop.
    fs::create_directory(file + "-wal");
    Log::Listener listener([](Log::Level, std::string_view) {});
    KeyValueStore::Open(file);
    EXPECT_EQ(KeyValueStore::GetInt("gems"), 5);
}

TEST_F(Storage, SettingsStayThePlayersWhenTheGameRunsAsRoot) {
    constexpr uid_t kPlayer = 1000;
    KeyValueStore::Open(In("settings.db"));
    KeyValueStore::Close();
    // Removed so that the next Open() has to create it: the owner of a newly made file is what
    // counts here.
    fs::remove(In("settings.db-wal"));
    if (chown(In("settings.db").c_str(), kPlayer, kPlayer) != 0)
        GTEST_SKIP() << "only root can play for somebody else, and not in every sandbox";
    KeyValueStore::Open(In("settings.db"));
    KeyValueStore::Close();
    for (const fs::directory_entry& file : fs::directory_iterator(folder)) {
        struct stat state {};
        EXPECT_EQ(stat(file.path().c_str(), &state), 0);
        EXPECT_EQ(state.st_uid, kPlayer) << file;
    }
}

TEST_F(Storage, WithoutAUsableFileSettingsLastForTheRun) {
    // The first has room, 1048576 bytes, but no folder; the second can't write at all; the third
    // runs out of room after 5000 bytes.
    for (const auto& [name, room] :
         {std::pair("missing/settings.db", rlim_t(1) << 20), {"none.db", 0}, {"some.db", 5000}}) {
        std::string logged;
        Log::Listener listener([&](Log::Level, std::string_view line) { logged += line; });
        const FullDisk full(room);
        KeyValueStore::Open(In(name));
        KeyValueStore::SetInt("gems", 5);
        KeyValueStore::Save();
        EXPECT_THAT(logged, testing::HasSubstr(name));
        EXPECT_EQ(KeyValueStore::GetInt("gems"), 5);
        // The value can be read during the run, but the store must not claim to have saved it.
        EXPECT_FALSE(KeyValueStore::IsSaved("gems"));
    }
}

TEST_F(Storage, SettingsOfAFullDiskAreKeptAsSoonAsThereIsRoom) {
    KeyValueStore::Open(In("settings.db"));
    KeyValueStore::SetInt("gems", 5);
    KeyValueStore::Close();
    {
        const Log::Listener listener([](Log::Level, std::string_view) {});
        const FullDisk full;
        KeyValueStore::Open(In("settings.db"));
        KeyValueStore::SetInt("gems", 6);
        KeyValueStore::Save();
    }
    // There is room again once the block has ended. The 6 set meanwhile must go out now without
    // being set again.
    KeyValueStore::Save();
    EXPECT_TRUE(KeyValueStore::IsSaved("gems"));
    KeyValueStore::Open(In("settings.db"));
    EXPECT_EQ(KeyValueStore::GetInt("gems"), 6);
}

TEST_F(Storage, AFullDiskHasRoomForSettingsWhereTheirLogWas) {
    KeyValueStore::Open(In("settings.db"));
    // The hundred saves come to more than 500,000 bytes, five times the limit, so they succeed
    // only if the log's room is used again.
    const FullDisk full(100'000);
    for (int i = 0; i < 100; ++i) {
        KeyValueStore::SetText("quests", std::to_string(i) + std::string(5000, '.'));
        KeyValueStore::Save();
        ASSERT_TRUE(KeyValueStore::IsSaved("quests")) << "save " << i;
    }
}

TEST_F(Storage, HasRoomForSettingsWhateverFillsTheDisk) {
    const auto room = [&] {
        struct stat log;
        // st_blocks counts units of 512 bytes that are really taken up. The size alone could
        // promise room that a sparse file doesn't have.
        return stat(In("settings.db-wal").c_str(), &log) == 0 ? log.st_blocks * 512 : 0;
    };
    KeyValueStore::Open(In("settings.db"));
    KeyValueStore::SetInt("gems", 5);
    for (const auto& then : {KeyValueStore::Pause, KeyValueStore::Close}) {
        then();
        // Room of 131072 bytes must stay reserved after pausing as well as after closing, so that
        // later saves have somewhere to go.
        EXPECT_GE(room(), 128 * 1024);
    }
}
