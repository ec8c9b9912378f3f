/*
 * Checks the stored switches, language, rating and first-run defaults, both through their
 * accessors and as raw keys in the store. The store and the singletons live on from test to test,
 * so the fixture removes the settings' keys first and clears the preset clock at the end.
 */
#include <gtest/gtest.h>

#include "app/Config.h"
#include "app/ReadWriteData.h"
#include "runtime/base/DateTime.h"
#include "runtime/storage/KeyValueStore.h"

using namespace varnholt;
namespace KeyValueStore = runtime::KeyValueStore;

namespace {

class Settings : public testing::Test {
protected:
    Settings() {
        for (const char* key :
             {"setting", "sound", "music", "vibrate", "notification", "language_", "rate_game"})
            KeyValueStore::Remove(key);
    }
    ~Settings() override { runtime::DateTime::SetNow({}); }
    ReadWriteData& stored = ReadWriteData::Instance();
};

}  // namespace

TEST_F(Settings, ASwitchIsOnUntilItIsSetToZeroOrLess) {
    EXPECT_TRUE(stored.ReadSound());
    for (const auto& [value, on] : {std::pair(0, false), {-3, false}, {1, true}, {7, true}}) {
        stored.WriteSound(value);
        EXPECT_EQ(stored.ReadSound(), on) << value;
    }
}

TEST_F(Settings, ConfigKeepsWhatThePlayerChooses) {
    Config& config = Config::Instance();
    EXPECT_EQ(config.LanguageID(), "lg_en");
    config.SetLanguageID(Config::LANGUAGE_KEY_KOREAN);
    EXPECT_EQ(config.LanguageID(), "lg_korean");
    EXPECT_EQ(KeyValueStore::GetText("language_"), "lg_korean");
    for (const bool on : {false, true}) {
        config.SetSound(on);
        config.SetMusic(on);
        config.SetVibration(on);
        config.SetAllowPushNoti(on);
        // For false this only shows that at least one switch is off, so the loop below reads each
        // key by itself.
        EXPECT_EQ(config.Sound() && config.Music() && config.Vibration() && config.AllowPushNoti(), on);
        // The fallback of -1 equals neither false nor true, so a key that was not written fails
        // the check.
        for (const char* key : {"sound", "music", "vibrate", "notification"})
            EXPECT_EQ(KeyValueStore::GetInt(key, -1), on) << key;
    }
}

TEST_F(Settings, TheFirstRunTakesTheLanguageOfTheDeviceAndLaterRunsKeepTheChoice) {
    runtime::DateTime::SetNow(runtime::DateTime(2026, 12, 25, 13, 5));
    const char* const before = getenv("LANG");
    // LANG may be unset, and setenv may invalidate the pointer from getenv, hence the copy.
    const std::string usual = before ? before : "C";
    // The region matters for Chinese, where zh_TW falls back to English, but Portuguese from
    // Portugal gets the Brazilian text.
    for (const auto& [system, key] : {std::pair("pt_PT.UTF-8", "lg_brazil"),
                                      {"vi_VN.UTF-8", "lg_vi"},
                                      {"zh.UTF-8", "lg_chinese"},
                                      {"zh_CN.UTF-8", "lg_chinese"},
                                      {"zh_TW.UTF-8", "lg_en"},
                                      {"nl_NL.UTF-8", "lg_en"},
                                      {"C", "lg_en"}}) {
        setenv("LANG", system, 1);
        // Without this key the next call counts as a first run and writes the defaults again.
        KeyValueStore::Remove("setting");
        stored.WriteDefaultSetting();
        EXPECT_EQ(stored.ReadLanguage(), key) << system;
    }
    setenv("LANG", usual.c_str(), 1);
    EXPECT_EQ(KeyValueStore::GetInt("setting"), 1);
    // Only the day is kept: 13:05 has become midnight.
    EXPECT_EQ(KeyValueStore::GetText("savedDateTime"), "2026-12-25 00:00:00");

    stored.WriteMusic(0);
    stored.WriteLanguage("lg_polish");
    // The key "setting" is 1 by now, so this call must leave both choices alone.
    stored.WriteDefaultSetting();
    EXPECT_FALSE(stored.ReadMusic());
    EXPECT_EQ(stored.ReadLanguage(), "lg_polish");
    stored.WriteLanguage("lg_of_a_newer_version");
    EXPECT_EQ(stored.ReadLanguage(), "lg_en");
}

TEST_F(Settings, OnlyOneMeansRated) {
    EXPECT_FALSE(stored.IsUserRated());
    KeyValueStore::SetInt("rate_game", 2);
    EXPECT_FALSE(stored.IsUserRated());
    stored.SetDataRated();
    EXPECT_TRUE(stored.IsUserRated());
}

TEST_F(Settings, TheFirstQuestionOfARunIsAnsweredOnce) {
    // Static, because the question is answered with true once per process, and a repeated run of
    // this test would get false.
    static const bool first = stored.IsFirstTimeSession();
    EXPECT_TRUE(first);
    EXPECT_FALSE(stored.IsFirstTimeSession());
}
