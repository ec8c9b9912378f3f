/*
 * Checks helpers that turn values into other forms and back: days, time spans, time stamps,
 * resource paths, bits, hero line-ups, prizes, saved events and prices. Many compare a result with
 * a literal, while those that save go through KeyValueStore and read the value back. The test for
 * passing days also presets the clock, which it has to clear at the end.
 */
#include <gtest/gtest.h>

#include <limits>

#include "app/CurrencyFormat.h"
#include "app/EventQuests.h"
#include "app/GameTools.h"
#include "app/GeneralVariable.h"
#include "app/StaticMethod.h"
#include "app/Tournament.h"
#include "runtime/base/Log.h"
#include "runtime/storage/KeyValueStore.h"

using namespace varnholt;
using runtime::DateTime;
using runtime::TimeSpan;

TEST(StaticMethod, ADayPassesOnceWhateverTheClockDid) {
    // Each case is a row of clock readings with the expected answers, and what one reading stores
    // affects the next. When the clock was far ahead and is put right, going back counts as no new
    // day, and the days after that count as usual. The day that was reached too early gives false
    // when it comes again, and the one after it gives true.
    const struct {
        const char* evenings;
        std::vector<std::pair<DateTime, bool>> days;
    } cases[] = {{"one after the other",
                  {{{2026, 12, 30, 23}, false},
                   {{2026, 12, 31}, true},
                   {{2026, 12, 31, 23}, false},
                   {{2027, 1, 1}, true}}},
                 {"a day ahead, then right",
                  {{{2026, 12, 30}, false},
                   {{2026, 12, 31}, true},
                   {{2026, 12, 30}, false},
                   {{2026, 12, 31}, false},
                   {{2027, 1, 1}, true}}},
                 {"far ahead, then right",
                  {{{2026, 12, 30}, false},
                   {{2027, 6, 5}, true},
                   {{2026, 12, 30}, false},
                   {{2026, 12, 31}, true},
                   {{2027, 6, 4}, true},
                   {{2027, 6, 5}, false},
                   {{2027, 6, 6}, true}}},
                 {"back, then right",
                  {{{2026, 12, 30}, false},
                   {{2020, 1, 1}, false},
                   {{2020, 1, 2}, true},
                   {{2026, 12, 30}, false},
                   {{2026, 12, 31}, true}}}};
    for (const auto& [evenings, days] : cases) {
        // With nothing stored, the first reading of a case answers false and becomes the starting
        // point for the next.
        for (const char* key : {"savedDateTime", "savedDateTime_aside"}) runtime::KeyValueStore::Remove(key);
        for (const auto& [now, hasPassed] : days) {
            DateTime::SetNow(now);
            EXPECT_EQ(StaticMethod::CheckIfDayPassed(), hasPassed) << evenings << ", " << now.ToText();
            // Asking already records the day, so a second question on the same day must give
            // false.
            EXPECT_FALSE(StaticMethod::CheckIfDayPassed()) << evenings << ", asked again";
        }
    }
    runtime::KeyValueStore::SetText("savedDateTime", "30.12.26");
    EXPECT_FALSE(StaticMethod::CheckIfDayPassed()) << "a damaged one";
    runtime::KeyValueStore::Remove("savedDateTime");
    DateTime::SetNow({});
}

TEST(StaticMethod, TextsOfSpansAndSkillLevels) {
    // 25 hours are a day and an hour, and the text leaves out the day, so it begins with 01.
    EXPECT_EQ(StaticMethod::GetFormatedTimeSpan(TimeSpan::FromSeconds(25 * 3600 + 3 * 60 + 7)), "01:03:07");
    // The 0.4 ms beyond the second are lost, as the span is exact only to the millisecond.
    EXPECT_EQ(StaticMethod::getTimeSpanFromSecond(1.0004f).ticks, TimeSpan::kSecond);
    // Levels 0 and 1 both highlight the first value, and a level outside 0 to 3 gives an empty
    // text.
    for (const auto& [level, text] : {std::pair(0, "<color=lime>5</color>/8/12"),
                                      {1, "<color=lime>5</color>/8/12"},
                                      {2, "5/<color=lime>8</color>/12"},
                                      {3, "5/8/<color=lime>12</color>"},
                                      {4, ""},
                                      {-1, ""}})
        EXPECT_EQ(StaticMethod::GetHighLightTextByLevel("5", "8", "12", level), text) << level;
}

TEST(ResourcePathNames, BuildsPathsFromIds) {
    const auto& names = GeneralVariable::ResourcePathNames::Instance();
    EXPECT_EQ(names.GetTowerTemplateName(2, 1), "Towers/tower_2_1");
    // The number in the path is one higher than the index, and an index outside the list gives an
    // empty path.
    EXPECT_EQ(names.GetGameplayBackgroundMusicTemplateName(0), "AudioSources/Background/gameplay_theme1");
    EXPECT_EQ(names.GetGameplayBackgroundMusicTemplateName(3), "");
    EXPECT_EQ(names.GetGameplayBackgroundMusicTemplateName(-1), "");
}

TEST(GameTools, ATimeStampKeepsAMomentToTheMillisecond) {
    const char* const key = "checksubTime2";
    const DateTime epoch = GameTools::FromUnixTimeToDateTime(0);
    // One moment has a fraction of a second, and the other lies before the Unix epoch, so its
    // stamp is negative.
    for (const DateTime time :
         {DateTime(2026, 12, 25, 14, 25, 36) + TimeSpan::FromSeconds(0.25), DateTime(1969, 5, 1)}) {
        GameTools::SetLastTimeCheckInSubscription(2, time);
        EXPECT_EQ(GameTools::GetLastTimeCheckInSubscription(2), time);
        EXPECT_EQ(GameTools::FromUnixTime(GameTools::ToUnixTime(time)), time);
    }
    // The largest stamp must give a very late date instead of overflowing.
    EXPECT_GT(GameTools::FromUnixTime(std::numeric_limits<std::int64_t>::max()), DateTime(9000, 1, 1))
        << "some come from outside";
    // Stamps count milliseconds, so 1000 is one second after the epoch, and spaces around the
    // number do no harm.
    runtime::KeyValueStore::SetText(key, " 1000 ");
    EXPECT_EQ(GameTools::ReadTimeStamp(key), epoch + TimeSpan::FromSeconds(1));
    // Text that is not a number as a whole counts as 0. That goes for "12abc" too, which must not
    // be read as 12.
    for (const char* unreadable : {"abc", "12abc", "", " "}) {
        runtime::KeyValueStore::SetText(key, unreadable);
        EXPECT_EQ(GameTools::ReadTimeStamp(key), epoch) << unreadable;
    }
    const TimeSpan quarter = TimeSpan::FromSeconds(0.25);
    // Hours, minutes and seconds are cleared, but the quarter of a second stays.
    EXPECT_EQ(GameTools::GetMoment0(DateTime(2026, 12, 25, 14, 25, 36) + quarter),
              DateTime(2026, 12, 25) + quarter);
}

TEST(GameTools, BitsCountOnAfterTheHighest) {
    unsigned number = 0;
    // Positions wrap round after 32 bits: 34 - 32 = 2, and bit 2 has the value 4.
    GameTools::SetBit(number, 34, true);
    EXPECT_EQ(number, 4u);
    EXPECT_TRUE(GameTools::IsBitOn(number, 2));
    GameTools::SetBit(number, 2, false);
    EXPECT_EQ(number, 0u);
}

TEST(Tournament, LineUpsFitIntoOneNumber) {
    // Each hero takes three decimal digits and is stored as its number plus one, the first hero in
    // the lowest group: 2, 0, 11 become 3 + 1 * 1000 + 12 * 1000000. Adding one tells hero 0 from
    // an empty place. Of four heroes only the first three are stored.
    for (const auto& [heroes, code] :
         {std::pair(std::vector{2, 0, 11}, 12'001'003), {{0, 5, 11, 3}, 12'006'001}, {{7}, 8}})
        EXPECT_EQ(GameTools::GetEncodedHeroList(heroes), code);
    EXPECT_EQ(GameTools::GetEncodedHeroList({}), 0);
    EXPECT_EQ(GameTools::DecodeHeroList(12'001'003), (std::vector{2, 0, 11}));
    // Decoding 0 gives one entry, 0 - 1 = -1, and not an empty list.
    EXPECT_EQ(GameTools::DecodeHeroList(0), std::vector{-1});
}

TEST(Tournament, ListsOfNumbersMayEndWithAComma) {
    std::string log;
    const runtime::Log::Listener listener([&](runtime::Log::Level, std::string_view line) { log = line; });
    EXPECT_EQ(GameTools::DecodeStringToIntArray("1, 2 ,3,"), (std::vector{1, 2, 3}));
    EXPECT_THROW(GameTools::DecodeStringToIntArray("1,,3"), std::invalid_argument);
    // This is above the largest 32-bit int, and it is reported as invalid_argument just like an
    // empty entry.
    EXPECT_THROW(GameTools::DecodeStringToIntArray("3000000000"), std::invalid_argument);
    EXPECT_TRUE(GameTools::DecodeStringToIntArray("").empty());
    // The listener keeps only the latest line, so this is the one from the empty text.
    EXPECT_EQ(log, "DecodeStringToIntArray null or empty string");
}

TEST(Tournament, PrizesBecomeRewardsAsFarAsTheyHaveQuantities) {
    const runtime::Log::Listener silence([](runtime::Log::Level, std::string_view) {});
    TournamentPrizeConfigData prize;
    prize.leagueindex = 4;
    // Types and quantities are matched by position, and a type that is skipped still uses up its
    // quantity. So "gem" in lower case and Item7 take the two nines with them, and Item0 has no
    // quantity left. The league in the reward is one higher than leagueindex: 4 becomes 5.
    prize.itemtypes = "Gem,gem,Item2,Item7,League,Item0";
    prize.itemquantities = {50, 9, 3, 9, 1};
    EXPECT_EQ(GameTools::GetTournamentRewardList(prize),
              (std::vector{RewardItem(RewardType::Gem, 50, true), RewardItem(RewardType::Item, 2, 3, true),
                           RewardItem(RewardType::League, 5, 1, true)}));
}

TEST(EventQuests, AreReadAsTheyWereSaved) {
    std::vector<RunningEventData> quests(2);
    quests[0].configData.eventid = 12;
    quests[0].curProgress = 40;
    quests[0].endTime = DateTime(2027, 1, 1);
    quests[1].configData.eventid = 200;
    GameTools::SaveListRunningEvent(quests);
    EXPECT_EQ(GameTools::GetListRunningEvent(), (std::vector{12, 200}));
    RunningEventData read;
    // Only the id is filled in, as it is what the saved progress is found by.
    read.configData.eventid = 12;
    GameTools::GetRunningEventProgress(read);
    EXPECT_EQ(read.curProgress, 40);
    EXPECT_EQ(read.endTime, DateTime(2027, 1, 1));

    // Saving an empty list must replace the ids saved before.
    GameTools::SaveListRunningEvent({});
    EXPECT_TRUE(GameTools::GetListRunningEvent().empty());
    GameTools::SaveListUnclaimedReward({quests[1].configData});
    EXPECT_EQ(GameTools::GetListUnclaimedReward(), std::vector{200});
}

TEST(CurrencyFormat, WritesPricesAsInTheirCountry) {
    // The code may be in lower case. The euro swaps point and comma and puts its sign last, the
    // dong has no decimals, and an unknown currency gets two decimals and no sign.
    for (const auto& [currency, amount, text] : {std::tuple("USD", "1.5", "$1.5"),
                                                 {"eur", "1234567.90", "1.234.567,90 €"},
                                                 {"VND", "23000", "23.000 ₫"},
                                                 {"XYZ", "3", "3.00"}})
        EXPECT_EQ(CurrencyFormat::GetFormatCurrency(currency, amount), text);
}
