// The whole game as one thing: from the first start to the victory on the last map. `./test evening` plays it to the
// end and prints the diary; VARNHOLT_LUCK=7 plays with other luck, VARNHOLT_HOME=1 leaves Wren at home. With
// VARNHOLT_SHOTS set to a folder it leaves small pictures there, and VARNHOLT_FROM="map 12" begins with that battle, for
// to draw takes long.
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>

#include "play/Campaigner.h"
#include "runtime/base/DateTime.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/render/Screen.h"
#include "runtime/storage/Files.h"

using namespace varnholt;

namespace {

class Campaign : public testing::Test {
protected:
    using Entry = Campaigner::Entry;

    Campaign()
        : listener([](Log::Level level, std::string_view line) {
              if (level == Log::Level::Error) ADD_FAILURE() << line;
          }) {
        // Without the variable the seed is 1, so plain runs share their luck; text that isn't a
        // number becomes seed 0 through atoi.
        const char* luck = std::getenv("VARNHOLT_LUCK");
        Random::Seed(luck ? unsigned(std::atoi(luck)) : 1);
        Files::SetPrivateFolder(folder);
        campaigner.staysAtHome = FromEnvironment("VARNHOLT_HOME", -1);
        if (std::getenv("VARNHOLT_SHOTS"))
            campaigner.player.look = [this](const std::string& what) { Show(what); };
    }
    ~Campaign() override {
        // Clock and screen are global and would outlast the fixture, so both are reset here,
        // before the folder goes.
        DateTime::SetNow({});
        Screen::Close();
        std::filesystem::remove_all(folder);
    }

    // Until the first picture is taken, VARNHOLT_FROM is compared with the newest diary entry.
    // From then on `taken` isn't 0, and whatever comes is pictured, also the battles after that
    // one.
    void Show(const std::string& what) {
        const char* from = std::getenv("VARNHOLT_FROM");
        if (taken == 0 && from && (campaigner.diary.empty() || campaigner.diary.back().battle != from))
            return;
        if (taken == 0) Screen::Open(Screen::Kind::Unseen, 640, 360);
        // Adding 10000 and dropping the first digit keeps the leading zeros: the first picture
        // gives 10001 and so "0001". Names sort in the order of the pictures up to 9999.
        const std::string number = std::to_string(10000 + ++taken).substr(1);
        Screen::SavePicture(std::string(std::getenv("VARNHOLT_SHOTS")) + "/Campaign-" + number + "-" + what +
                            ".png");
    }

    // The clock must be set first, for Day() grows only at the end of the campaigner's evening.
    // With Day() at 2 it is 3 March, 19:00.
    void SpendEvening(int battles) {
        constexpr double kDay = 86400;
        const DateTime first(2027, 3, 1, 19);
        DateTime::SetNow(first + TimeSpan::FromSeconds(kDay * campaigner.Day()));
        campaigner.SpendEvening(battles);
    }

    Campaigner campaigner;

private:
    const std::string folder = testing::TempDir() + "varnholt-campaign-" + std::to_string(getpid());
    const Log::Listener listener;
    int taken = 0;
};

}  // namespace

TEST_F(Campaign, BeginsWithVictoriesAndPresents) {
    SpendEvening(1);
    SpendEvening(1);
    // Two evenings of one battle give two entries only while no trial can be played, for a trial
    // writes an entry of its own.
    ASSERT_EQ(campaigner.diary.size(), 2u);
    for (const Entry& entry : campaigner.diary) {
        EXPECT_TRUE(entry.won) << entry.ToText();
        EXPECT_GT(entry.stars, 0) << entry.ToText();
        EXPECT_FALSE(entry.news.empty()) << entry.ToText();
        EXPECT_FALSE(entry.bought.empty()) << entry.ToText();
    }
}

TEST_F(Campaign, DISABLED_NeverStalls) {
    constexpr int kDays = 14, kBattlesADay = 3;
    campaigner.tell = [](const Entry& entry) { std::printf("%s\n", entry.ToText().c_str()); };
    while (!campaigner.hasWon && campaigner.Day() < kDays && !HasFailure()) SpendEvening(kBattlesADay);
    EXPECT_TRUE(campaigner.hasWon);
    const std::vector<Entry>& diary = campaigner.diary;
    for (size_t i = 1; i < diary.size(); ++i) {
        const auto brings = [](const Entry& entry) { return !entry.news.empty() || !entry.bought.empty(); };
        EXPECT_TRUE(brings(diary[i - 1]) || brings(diary[i])) << "nothing new:\n" << diary[i].ToText();
        const auto isSame = [&](const Entry& entry) { return entry.battle == diary[i].battle; };
        // This counts over the whole diary, so a battle may be lost once and has to be won at the
        // second try.
        EXPECT_LE(std::ranges::count_if(diary, isSame), 2) << "stuck:\n" << diary[i].ToText();
    }
}
