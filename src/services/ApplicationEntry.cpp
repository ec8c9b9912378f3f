/*
 * Keeps the settings that come from outside and renews what goes by days. RemoteSettings holds two
 * lists as JSON text in the key-value store, asks the received one before the suggested one, and
 * fires Updated when a list is written. ReadWriteRemoteSettingData answers that event by copying
 * the settings to keys of its own, and its getters read those copies alone. ApplicationEntry looks
 * at the date once a second and, outside a battle, renews the daily records before it fires
 * dayBegan.
 */
#include "services/ApplicationEntry.h"

#include <charconv>
#include <nlohmann/json.hpp>

#include "app/GameApplication.h"
#include "app/Products.h"
#include "app/StaticMethod.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/Calendar.h"
#include "save/Maps.h"
#include "save/SaleBundle.h"

namespace varnholt {

// --- the service ------------------------------------------------------------------------------------------------

static constexpr std::string_view kReceived = "settings_from_outside", kSuggested = "settings_of_the_house";

// Broken UTF-8 is replaced instead of raising an exception. Keys come out sorted and without line
// breaks, so equal maps give equal texts, on which the comparison in Suggest relies.
static std::string Written(const nlohmann::json& values) {
    return values.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

// The whole text has to be a number that fits: "12" gives 12, while "", "12x", " 12" and, for an
// int, "99999999999" give `otherwise`.
template <class Number>
static Number Parsed(std::string_view text, Number otherwise) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? number : otherwise;
}

// Parsing raises nothing: a text that is not JSON gives a discarded value, in which no key is
// found. Only strings count, so {"a":"5"} has a value for "a" and {"a":5} has none.
static std::optional<std::string> Find(std::string_view list, std::string_view key) {
    const auto values = nlohmann::json::parse(KeyValueStore::GetText(list), nullptr, false);
    const auto found = values.find(key);
    return found != values.end() && found->is_string() ? std::optional(found->get<std::string>())
                                                       : std::nullopt;
}

// The choice is made key by key: what the received list lacks can still come from the suggested
// one. A received empty text counts as found.
std::string RemoteSettings::GetText(std::string_view key, std::string_view missing) {
    if (const auto received = Find(kReceived, key)) return *received;
    return Find(kSuggested, key).value_or(std::string(missing));
}
// An absent key becomes "", which is no number, so it ends in `missing` just as unreadable text
// does. A received "abc" also gives `missing`, not the suggested number.
int RemoteSettings::GetInt(std::string_view key, int missing) { return Parsed(GetText(key, ""), missing); }
Event<>& RemoteSettings::Updated() {
    // Made at the first call, so it is there however early another file asks for it.
    static Event<> updated;
    return updated;
}
void RemoteSettings::Receive(const std::map<std::string, std::string>& values) {
    // Stored before the event, because its handlers read the new values from the store.
    KeyValueStore::SetText(kReceived, Written(values));
    Updated()();
}
void RemoteSettings::Suggest(const std::map<std::string, std::string>& values) {
    const std::string written = Written(values);
    // The same suggestion again stays silent. Otherwise each repetition would fire Updated and
    // roll the free-gem offer anew.
    if (written == KeyValueStore::GetText(kSuggested)) return;
    KeyValueStore::SetText(kSuggested, written);
    Updated()();
}

// --- the settings -------------------------------------------------------------------------------------------------

static constexpr std::string_view REMOTE_CONFIG_KEY_GEM = "free_gem_config";
// Holds the outcome of the roll, not the percentage it was rolled with.
static constexpr std::string_view CURRENT_REMOTE_SETTING_VALUE_GEM = "current_remote_setting_value";
static constexpr std::string_view REMOTE_VALUE_ADS_END_GAME = "remote_value_ads_endGame";
static constexpr std::string_view REMOTE_VALUE_ADS_LOADING = "remote_value_ads_loading";
static constexpr std::string_view REMOTE_VALUE_SHOW_ASK_RATING = "remote_chance_to_show_ask_rating";
static constexpr std::string_view REMOTE_VALUE_RATING_BEHAVIOR = "remote_rating_behavior";
static constexpr std::string_view REMOTE_VALUE_HERO_BUNDLE_OPTION = "remote_sale_hero_bundle_option";
// This key and the next name both the remote setting and its local copy.
static constexpr std::string_view HOLIDAY_EVENT_ID_KEY = "holiday_event_id";
static constexpr std::string_view HOLIDAY_EVENT_START_DAY = "holiday_event_start_day";

static void Copy(std::string_view remoteKey, std::string_view key, int missing) {
    KeyValueStore::SetInt(key, RemoteSettings::GetInt(remoteKey, missing));
}
// Reads the stored copy back, so it has to follow the Copy of that key.
static void Tell(std::string_view what, std::string_view key) {
    Log::Info(std::string(what) + std::to_string(KeyValueStore::GetInt(key)));
}

// Makes the copies at once from what is stored or set as default, without waiting for an update.
void ReadWriteRemoteSettingData::OnCreate() {
    WriteDefaultRemoteSettingValue_Gem();
    WriteDefaultRemoteSettingValue_Ads();
    WriteDefaultRemoteSettingValue_AskRating();
    WriteDefaultRemoteSettingValue_RatingBehavior();
    WriteDefaultRemoteSettingValue_HeroBundleOption();
}

void ReadWriteRemoteSettingData::OnStart() {
    RemoteSettings::Updated().Add(*this, &ReadWriteRemoteSettingData::RemoteSettingHandleUpdate);
}

// The gem setting is rolled again here, so an update in the middle of a day can change whether the
// offers are shown.
void ReadWriteRemoteSettingData::RemoteSettingHandleUpdate() {
    WriteDefaultRemoteSettingValue_Gem();
    WriteDefaultRemoteSettingValue_Ads();
    WriteDefaultRemoteSettingValue_AskRating();
    WriteDefaultRemoteSettingValue_RatingBehavior();
    GetHolidayEvent();
    WriteDefaultRemoteSettingValue_HeroBundleOption();
}

// The roll is made once and its outcome stored, so that all who ask isDisplayFreeGem until the
// next roll get the same answer.
void ReadWriteRemoteSettingData::WriteDefaultRemoteSettingValue_Gem() {
    const int chance = RemoteSettings::GetInt(REMOTE_CONFIG_KEY_GEM, defaultRemoteSettingValue_gem);
    KeyValueStore::SetInt(CURRENT_REMOTE_SETTING_VALUE_GEM, Random::Percent(chance));
}
void ReadWriteRemoteSettingData::WriteDefaultRemoteSettingValue_Ads() {
    Copy(MarketingConfig::REMOTE_KEY_ADS_END_GAME, REMOTE_VALUE_ADS_END_GAME, defaultRemoteSettingValue_ads);
    Copy(MarketingConfig::REMOTE_KEY_ADS_LOADING, REMOTE_VALUE_ADS_LOADING, defaultRemoteSettingValue_ads);
    Tell("Chance to show ad loading = ", REMOTE_VALUE_ADS_LOADING);
    Tell("Chance to show ad end game = ", REMOTE_VALUE_ADS_END_GAME);
}
void ReadWriteRemoteSettingData::WriteDefaultRemoteSettingValue_AskRating() {
    Copy(MarketingConfig::REMOTE_KEY_ASK_RATING, REMOTE_VALUE_SHOW_ASK_RATING,
         defaultRemoteSettingValue_askRating);
    Tell("chance to show ask rating = ", REMOTE_VALUE_SHOW_ASK_RATING);
}
void ReadWriteRemoteSettingData::WriteDefaultRemoteSettingValue_RatingBehavior() {
    KeyValueStore::SetText(
        REMOTE_VALUE_RATING_BEHAVIOR,
        RemoteSettings::GetText(MarketingConfig::REMOTE_KEY_RATING_BEHAVIOR, "thanknhide"));
    Log::Info("rating behavior = " + GetRatingBehavior());
}
void ReadWriteRemoteSettingData::WriteDefaultRemoteSettingValue_HeroBundleOption() {
    Copy(MarketingConfig::REMOTE_KEY_HERO_BUNDLE_OPTION, REMOTE_VALUE_HERO_BUNDLE_OPTION,
         defaultRemoteSettingValue_heroBundleOption);
    Tell("hero bundle option = ", REMOTE_VALUE_HERO_BUNDLE_OPTION);
}
void ReadWriteRemoteSettingData::GetHolidayEvent() {
    KeyValueStore::SetInt(HOLIDAY_EVENT_ID_KEY, RemoteSettings::GetInt(HOLIDAY_EVENT_ID_KEY, -1));
    // Kept as text because milliseconds since 1970, such as 1700000000000, do not fit into an int.
    KeyValueStore::SetText(HOLIDAY_EVENT_START_DAY, RemoteSettings::GetText(HOLIDAY_EVENT_START_DAY, "0"));
    Log::Info("_____ set remote config holiday event " + std::to_string(GetHolidayEventId()) + " start day " +
              KeyValueStore::GetText(HOLIDAY_EVENT_START_DAY));
}

bool ReadWriteRemoteSettingData::isDisplayFreeGem() const {
    return KeyValueStore::GetInt(CURRENT_REMOTE_SETTING_VALUE_GEM) == 1;
}
int ReadWriteRemoteSettingData::ChanceToShowInterAds_EndGame() const {
    return KeyValueStore::GetInt(REMOTE_VALUE_ADS_END_GAME);
}
int ReadWriteRemoteSettingData::ChanceToShowInterAds_Loading() const {
    return KeyValueStore::GetInt(REMOTE_VALUE_ADS_LOADING);
}
int ReadWriteRemoteSettingData::GetChanceToShowAskRating() const {
    return KeyValueStore::GetInt(REMOTE_VALUE_SHOW_ASK_RATING);
}
std::string ReadWriteRemoteSettingData::GetRatingBehavior() const {
    return KeyValueStore::GetText(REMOTE_VALUE_RATING_BEHAVIOR);
}
int ReadWriteRemoteSettingData::GetHeroBundleOption() const {
    return KeyValueStore::GetInt(REMOTE_VALUE_HERO_BUNDLE_OPTION);
}
int ReadWriteRemoteSettingData::GetHolidayEventId() const {
    return KeyValueStore::GetInt(HOLIDAY_EVENT_ID_KEY, -1);
}
std::int64_t ReadWriteRemoteSettingData::GetHolidayStartDay() const {
    // The typed zero makes Parsed read 64 bits. With a plain 0 it would read an int, and a real
    // date would overflow and come back as 0.
    return Parsed(KeyValueStore::GetText(HOLIDAY_EVENT_START_DAY), std::int64_t(0));
}

// --- the start of the game -------------------------------------------------------------------------------------------

void ApplicationEntry::OnStart() {
    BeginDays();
    ReadWriteDataSaleBundle::Instance().SetLastTimePlay();
}

// A battle is fought to its end on the day on which it began.
Routine ApplicationEntry::BeginDays() {
    // Remembers the day last looked at in this run. Starting from 0 makes the first pass outside a
    // battle look as well.
    int today = 0;
    while (true) {
        // During a battle `today` keeps its old value, so the condition still holds afterwards: a
        // battle from day 10 into day 11 delays the new day until the first pass after its scene
        // is left.
        if (const int day = StaticMethod::Today();
            day != today && Scenes::Active() != GameApplication::GameplaySceneName) {
            // Set before the check, so CheckIfDayPassed is asked once for a day and not every
            // second.
            today = day;
            if (StaticMethod::CheckIfDayPassed()) BeginDay();
        }
        // Without this wait the loop would never hand control back to the game.
        co_await RealSeconds{1};
    }
}

// The event comes last, so that its listeners find the daily records already renewed.
void ApplicationEntry::BeginDay() {
    Log::Info("Ngày mới trôi quaaa!");
    ReadWriteDataFreeResources::Instance().ResetFreeResourcesDailyData();
    // Inside this class the name means the accessor, not the type: this is the component held by
    // the Ref, with its own default percentage, and no temporary.
    ReadWriteRemoteSettingData().WriteDefaultRemoteSettingValue_Gem();
    const bool areTrialsOpen = ReadWriteDataMap::Instance().GetMapIDUnlocked() > 1;  // as their button
    // With map 1 as the highest one open the trial day stands still; from map 2 on it advances.
    if (areTrialsOpen) ReadWriteDataDailyTrial::Instance().IncreaseDay();
    ReadWriteDataDailyReward::Instance().TryIncreaseDay();
    dayBegan();
}

COMPONENT(ReadWriteRemoteSettingData) {
    FIELDS(defaultRemoteSettingValue_gem, defaultRemoteSettingValue_ads, defaultRemoteSettingValue_askRating,
           defaultRemoteSettingValue_heroBundleOption);
}
COMPONENT(ApplicationEntry) { FIELDS(readWriteRemoteSettingData); }

}  // namespace varnholt
