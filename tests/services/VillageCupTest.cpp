/*
 * Plays the village cup on a cloud tree held in memory, with the clock in the hand of the test.
 * The fixture parses the tree from the resources, adds players to it and calls KeepUp with chosen
 * times; the cup changes the tree, and the tests read users, groups and season back from it. The
 * member time is the beginning of the present season, and After goes to a fraction of the week
 * that follows it. Begin has to come before Join, because it replaces the tree and everybody in
 * it.
 */
#include "services/VillageCup.h"

#include <gmock/gmock.h>

#include "app/GameTools.h"
#include "Game.h"
#include "runtime/resources/Resources.h"

using namespace varnholt;

namespace {

constexpr std::int64_t kDay = 86'400'000;

class VillagersCup : public testing::Test {
protected:
    // A Monday at 8 in Greenwich, when season `number` is to begin.
    void Begin(int number) {
        tree = Data::Parse(Resources::Text("Parameters/Cloud/tree.json"), "tree");
        // Each visit a week later begins the next season. For number 1 the visits are at kMonday
        // (season 0) and a week after it (season 1); the loop then adds one week more, which is
        // taken off again below.
        for (time = kMonday; Season().number < number; time += 7 * kDay) KeepUp(time);
        time -= 7 * kDay;
    }
    bool KeepUp(std::int64_t now) {
        cup.SetNow(now);
        return cup.KeepUp(tree);
    }
    // In the season that goes from Monday to Monday.
    void After(double part) { KeepUp(time + std::int64_t(part * double(7 * kDay))); }

    Data& Cup() { return tree.Member("Tournament"); }
    TourSeason_SeasonInfo Season() {
        return FromData<TourSeason_SeasonInfo>(Cup().Member("Seasoninfo"), "season");
    }
    // A player has to stand in two places, among the users and in the group of the league. 10
    // seconds become a score of 10'000 ms.
    void Join(const std::string& player, int league, int seconds) {
        TourUsers_UserData user;
        user.name = player;
        user.curgroupid = user.curtier = league;
        user.score = seconds * 1000;
        Cup().Member("Users").Member(player) = ToData(user);
        Cup().Member("Curseasongroups").Member(std::to_string(league)).Member(player) =
            ToData(TourSeasonGroup_Member{3, player, user.score, "gb"});
    }
    // The player must have joined, since the result of Find is used unchecked.
    TourUsers_UserData User(const std::string& player) {
        return FromData<TourUsers_UserData>(*Cup().Member("Users").Find(player), player);
    }
    const Data* Member(int league, const std::string& key) {
        return Cup().Member("Curseasongroups").Member(std::to_string(league)).Find(key);
    }

    static constexpr std::int64_t kMonday = 1'798'444'800'000;  // 28 December 2026, 8:00
    VillageCup cup;
    Data tree;
    std::int64_t time = 0;
};

}  // namespace

TEST_F(VillagersCup, PeopleEnterAndGetBetter) {
    Begin(3);
    Join("me", 2, 10);
    Join("beginner", 0, 10);
    // A jule of -1 is not compared. The last row stops about 60 seconds before the week is over,
    // since a full 1 would begin the next season.
    const struct {
        double part;
        int brunhilde, jule;  // ms; 0: not there yet
    } kWeek[] = {{0.1, 393'086, 0}, {0.5, 467'453, -1}, {0.9999, 566'610, 351'833}};
    for (const auto& [part, brunhilde, jule] : kWeek) {
        After(part);
        const auto found = FromData<TourSeasonGroup_Member>(*Member(2, "village119"), "Brunhilde");
        EXPECT_EQ(found.name, "Brunhilde");
        EXPECT_EQ(found.score, brunhilde);
        EXPECT_EQ(GameTools::DecodeHeroList(found.heroes), std::vector({0, 3, 4}));
        const Data* other = Member(0, "village33");
        const int hers = other ? FromData<TourSeasonGroup_Member>(*other, "Jule").score : 0;
        EXPECT_TRUE(jule < 0 || hers == jule) << hers;
    }
    EXPECT_EQ(FromData<Tour_GroupInfo>(Cup().Member("Groupinfo").Member("2"), "group").quantity, 44);
    // Find and not Member, which would add the group it is asked for.
    EXPECT_FALSE(Cup().Member("Curseasongroups").Find("5")) << "nobody would see it";
}

TEST_F(VillagersCup, SeasonsAreLongEnoughToBePlayed) {
    // A first visit on day 4 still leaves three days until the next Monday. From day 5 on, the
    // season lasts until the Monday after that, which is day 14.
    const struct {
        std::int64_t day;  // after a Monday at 8, of the first visit
        int ends;          // after that Monday
    } kVisits[] = {{0, 7}, {3, 7}, {4, 7}, {5, 14}, {6, 14}, {7, 14}};
    for (const auto& [day, ends] : kVisits) {
        tree = Data::Parse(Resources::Text("Parameters/Cloud/tree.json"), "tree");
        EXPECT_TRUE(KeepUp(kMonday + day * kDay));
        EXPECT_EQ((Season().endTime - kMonday) / kDay, ends) << day;
        EXPECT_EQ(Season().number, 0);
        EXPECT_FALSE(KeepUp(kMonday + day * kDay + 1));
    }
}

TEST_F(VillagersCup, TheFirstThreeRiseAndNobodyMissesASeason) {
    Begin(1);
    Join("first", 0, 9000);
    Join("last", 0, 1);
    Join("champion", 6, 9000);
    Join("guest", 1, 0);
    // He has a league but is in no group, so the change of season gives him neither a last group
    // nor a last score.
    Cup().Member("Users").Member("guest").Member("curgroupid") = -1;
    EXPECT_TRUE(KeepUp(time + 500 * kDay)) << "a long holiday";
    EXPECT_EQ(Season().number, 2) << "one season has passed, however long ago that was";
    // League 6 is the highest of the seven, so even a winner stays there. The others show a rise
    // from 0 to 1 and a score too low for one.
    const struct {
        const char* player;
        int league;
        bool hasRisen;
        int group, score;
    } kAfterwards[] = {{"first", 1, true, 0, 9'000'000},
                       {"last", 0, false, 0, 1000},
                       {"champion", 6, false, 6, 9'000'000},
                       {"guest", 1, false, -1, -1}};
    for (const auto& [player, league, hasRisen, group, score] : kAfterwards) {
        const TourUsers_UserData user = User(player);
        EXPECT_EQ(user.curtier, league) << player;
        EXPECT_EQ(user.tierup, hasRisen) << player;
        EXPECT_EQ(user.lastgroupid, group) << player;
        EXPECT_EQ(user.lastscore, score) << player;
        // Nobody is in a group of the new season before joining it.
        EXPECT_EQ(user.curgroupid, -1) << player;
    }
    EXPECT_EQ(Cup().Member("Lastseasongroups").Member("0").items.size(), 45u);
}

TEST_F(VillagersCup, AClockThatWasSetBackKeepsTheSeason) {
    Begin(4);
    Join("me", 0, 100);
    // The first visit in the past has something to adjust, the same visit again has not; number
    // and score stay untouched by both.
    EXPECT_TRUE(KeepUp(time - 365 * kDay));
    EXPECT_EQ(Season().number, 4);
    EXPECT_EQ(User("me").score, 100'000);
    EXPECT_GT(Season().endTime, time - 365 * kDay);
    EXPECT_FALSE(KeepUp(time - 365 * kDay));
}

TEST_F(VillagersCup, ATreeThatLacksPartsIsCompleted) {
    Begin(3);
    Join("me", 2, 10);
    Cup().Remove("Groupinfo");
    tree = Data(tree);  // has no room to spare
    After(0.5);
    EXPECT_TRUE(Member(2, "village119"));
    EXPECT_EQ(Cup().Member("Groupinfo").items.size(), 7u);

    // This time hides the member of the same name, to which After still adds its part of the week.
    // The 1. is a whole week, hence season 4 below.
    for (const auto& [part, time] : {std::pair("Curseasongroups", 0.6), {"Users", 1.}}) {
        Cup().Member(part) = Data::Parse("[7, 8]", "what others wrote");
        After(time);
        // Writing, reading and writing again must give the same text, so the repaired tree can
        // still be stored.
        EXPECT_EQ(Data::Parse(tree.ToJson(), "tree").ToJson(), tree.ToJson()) << part;
    }
    EXPECT_EQ(Season().number, 4);
}

TEST_F(VillagersCup, AValueThatDoesNotFitCostsNobodyTheRest) {
    Begin(3);
    Join("me", 2, 10);
    Cup().Member("Users").Member("me").Member("heroes") = "many";
    Data& group = Cup().Member("Curseasongroups").Member("2");
    group.Member("me").Member("heroes") = true;
    group.Member("nobody") = 7;
    // A number where a whole group belongs. It has to read as a group without members and not as
    // an error.
    Cup().Member("Lastseasongroups") = Data::Parse("{\"2\": 7}", "what others wrote");
    After(0.5);
    EXPECT_EQ(User("me").curgroupid, 2);
    EXPECT_EQ(User("me").score, 10'000);
    const auto members = FromData<TourGroup>(Cup().Member("Curseasongroups").Member("2"), "group");
    EXPECT_EQ(members.Find("me")->score, 10'000);
    EXPECT_EQ(FromData<TourGroup>(Cup().Member("Lastseasongroups").Member("2"), "group").Size(), 0u);
}
