// Whatever the player's files, the settings and what servers sent hold: the game opens, and he can walk through the
// village and into a battle. Runs for a moment; VARNHOLT_FUZZ_SECONDS gives it longer.
#include <gtest/gtest.h>
#include <sqlite3.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <random>

#include "app/GameApplication.h"
#include "app/MiddleDelivery.h"
#include "Game.h"
#include "Hand.h"
#include "play/Player.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Scenes.h"
#include "runtime/storage/Files.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "services/ScriptedCloud.h"
#include "services/Services.h"

using namespace varnholt;
namespace fs = std::filesystem;

namespace {

// Keeps two folders: the one the game uses, which gets damaged, and a sound copy from which each
// round is laid out afresh.
class Outside : public testing::Test {
protected:
    Outside() : folder(testing::TempDir() + "varnholt-outside-" + std::to_string(getpid())) {
        fs::remove_all(folder);
        fs::remove_all(sound);
    }
    ~Outside() override {
        fs::remove_all(folder);
        fs::remove_all(sound);
    }

    int Any(int count) { return std::uniform_int_distribution(0, count - 1)(chance); }
    template <class T>
    T One(std::initializer_list<T> values) {
        // The list must not be empty, as Any needs at least one value to choose from.
        return values.begin()[Any(int(values.size()))];
    }

    // Somebody who has done a little of everything, the cup included.
    void Prepare() {
        Files::SetPrivateFolder(folder);
        Game::Start();
        player.Arrive("MainMenu");
        for (int map = 0; map < 7; ++map) ReadWriteDataMap::Instance().IncreaseMapIdUnlock(map);
        for (const int hero : {0, 4}) ReadWriteDataHero::Instance().UnlockHero(hero);
        ReadWriteDataPlayerCurrency::Instance().Save(5000);
        Walk();
        // The game has to end before the copy is made, so that its files are closed and complete.
        Game::End();
        fs::copy(folder, sound, fs::copy_options::recursive);
    }

    // Opens the screens of the village one after another, with a tap into each and the back key
    // twice, then enters a battle. Prepare walks with sound files to fill them; the test walks
    // again with damaged ones.
    void Walk() {
        player.Arrive("MainMenu");
        player.Tap(640, 660);
        player.Arrive("WorldMap");
        player.SkipLessons();
        for (const char* button : {"Own/Heroes", "Own/Towers", "Own/Book", "Own/Shop", "Own/Breakfast",
                                   "Challenges/Errands", "Challenges/Trial", "Challenges/Cup"}) {
            player.TapOn("WorldMap/Hub/" + std::string(button), 0.8f);
            for (int i = 0; i < 2; ++i) {
                player.Tap(640, 400);
                hand::Back();
                player.Wait(0.4f);
            }
        }
        MiddleDelivery::Instance().ListHeroesIdsSelected = {
            ReadWriteDataHero::Instance().GetListHeroIDOwned().front()};
        GameApplication::Instance().LoadScene(GameApplication::GameplaySceneName);
        player.Arrive("Gameplay");
    }

    std::string DamageAFile() {
        std::vector<fs::path> files;
        for (const auto& file : fs::recursive_directory_iterator(folder))
            if (file.is_regular_file() && file.file_size() > 0) files.push_back(file);
        // A directory lists its files in no fixed order. Sorted, the same draw hits the same file
        // again.
        std::ranges::sort(files);
        const std::string path = files[size_t(Any(int(files.size())))];
        std::string bytes = Files::Read(path).value();
        // One time in eight the file is cut to a random shorter length, possibly to nothing; then
        // there is no byte left to overwrite and the loop below does not run.
        if (Any(8) == 0) bytes.resize(size_t(Any(int(bytes.size()))));
        // Overwrites one to five bytes, as the count runs from Any(5) down to 0. The same place
        // may be hit twice.
        for (int i = Any(5); i >= 0 && !bytes.empty(); --i)
            bytes[size_t(Any(int(bytes.size())))] = char(One({Any(256), 0x7f, 0xff, 0, int('['), int('"')}));
        Files::Write(path, bytes);
        return path;
    }
    // Sound as a file, but not what it says.
    std::string ChangeASetting() {
        sqlite3* settings = nullptr;
        sqlite3_open((folder + "/settings.db").c_str(), &settings);
        // Pieces of SQL, not plain values: bare numbers are stored as numbers, quoted ones as
        // text, and x'...' as raw bytes.
        const std::string value = One<std::string>(
            {"0", "-1", "2147483647", "-2147483648", "99", "''", "'{}'", "'[[[[[['", "'\xff\xfe'",
             "'99999999999999999999'", "'-9223372036854775808'", "x'ff00ff01'", "'9999-99-99 99:99:99'"});
        std::string key;
        // The plus turns the lambda into the plain function pointer that SQLite wants. Returning 0
        // lets the query go on.
        const auto take = +[](void* to, int, char** row, char**) {
            *static_cast<std::string*>(to) = row[0];
            return 0;
        };
        // Wrapped around by the query to the number of entries: 150 among 40 entries picks the one
        // at 30. Ordering by key keeps that choice repeatable.
        const std::string row = std::to_string(Any(200));
        sqlite3_exec(settings,
                     ("SELECT key FROM entries ORDER BY key LIMIT 1 OFFSET " + row +
                      " % (SELECT count(*) FROM entries)")
                         .c_str(),
                     take, &key, nullptr);
        // To SQLite a text and a blob are unequal even with the same bytes, so without the cast a
        // key kept as a blob would not be found.
        sqlite3_exec(
            settings,
            ("UPDATE entries SET value = " + value + " WHERE key = CAST('" + key + "' AS BLOB)").c_str(),
            nullptr, nullptr, nullptr);
        sqlite3_close(settings);
        return key + " = " + value;
    }

    // The sound folder takes its name from the other, so folder must be declared first.
    const std::string folder, sound = folder + "-sound";
    std::mt19937 chance{1};
    Player player;
};

}  // namespace

TEST_F(Outside, NothingKeepsThePlayerOut) {
    const int seconds = FromEnvironment("VARNHOLT_FUZZ_SECONDS", 1);
    // The short run keeps its fixed seed and does the same damage in the same order; a longer one
    // draws a new seed to find other cases.
    if (seconds > 1) chance.seed(std::random_device()());
    Prepare();
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(seconds);
    for (int round = 0; std::chrono::steady_clock::now() < end && !HasFailure(); ++round) {
        // Each round begins with sound files, so damage does not add up and a failure belongs to
        // the one change that was printed. The time is checked between rounds, so a round that has
        // begun is played to its end.
        fs::remove_all(folder);
        fs::copy(sound, folder, fs::copy_options::recursive);
        Random::Seed(unsigned(round));
        const std::string damage = Any(2) ? DamageAFile() : ChangeASetting();
        std::printf("%s\n", damage.c_str());
        SCOPED_TRACE(damage);
        Game::Start();
        Walk();
        Game::End();
    }
}
