// All maps, fought by players made of rules in the real battle. What they must reach stands in
// Resources/Parameters/README.md. Always run is what shows a broken map soon; `./test balance` judges in full.
#include <fstream>
#include <map>
#include <sstream>

#include "battle/Fixture.h"

#include <gmock/gmock.h>

#include "play/Player.h"
#include "play/RulePlayer.h"
#include "save/CloudRecords.h"
#include "save/Heroes.h"

using namespace varnholt;

namespace {

// The tables of levels in Prepare have this size as well. A new map needs its entry there, or it
// silently gets level 0.
constexpr int kMaps = 18, kPip = 0, kWren = 1, kHumbert = 2;
// Fights knows by this name that the plan is to change after a defeat, and Aims finds its battles
// by it.
constexpr const char* kGood = "HardGood";

struct Outcome {
    bool won = false;
    int lives = 0;    // that were kept; none if it was lost
    int overrun = 0;  // most lives that went within ten seconds
    float minutes = 0;

    // As the file of all battles has it.
    friend std::ostream& operator<<(std::ostream& file, const Outcome& o) {
        // The order must be the same as in the operator below, as nothing in the file names the
        // values. "1 17 3 12.5" is a battle won with 17 lives kept, at most 3 lost within ten
        // seconds, in 12.5 minutes.
        return file << o.won << ' ' << o.lives << ' ' << o.overrun << ' ' << o.minutes;
    }
    friend std::istream& operator>>(std::istream& file, Outcome& o) {
        return file >> o.won >> o.lives >> o.overrun >> o.minutes;
    }
};

// Who fights, and how.
struct Habit {
    // Stands in the name of the test and as the first word of a line in the file, so only letters
    // and digits will do: a space would shift all that is read after it.
    std::string name;
    BattleLevel level = BattleLevel::Normal;
    Plan plan{};
    // The order counts: Prepare cuts from the end, so on the first map only the first of them
    // fights.
    std::vector<int> heroes{kHumbert, kWren, kPip};  // as many as the map allows
    int pet = -1;                                    // of that hero
};

// While a battle of this fixture runs, each error in the log is a failure of the test, even if the
// battle ends as it should.
class MapBalance : public BattleTest {
protected:
    MapBalance()
        : listener([](Log::Level level, std::string_view line) {
              if (level == Log::Level::Error) ADD_FAILURE() << line;
          }) {}

    // Fights one battle from preparation to its end and tells how it went. The rules look at the
    // battle only every few frames, as a person would, while the battle itself runs in steps of
    // 1/30 second.
    static Outcome Play(int map, const Habit& habit, unsigned seed) {
        // Comes before all else, so that everything which draws on chance, from the preparation
        // on, starts from the same seed.
        Random::Seed(seed);
        MiddleDelivery::Instance().BattleLevel = habit.level;
        // Prepare is an argument and so is done before the battle begins: levels, skills and
        // upgrades are saved by then.
        Begin(map, Prepare(map, habit));
        const Plan& plan = habit.plan;
        RulePlayer player(plan);
        // The start gold is spent before the first wave is called. With onlyStartGold this remains
        // the only time that the player builds.
        if (!plan.idle) player.Act();
        CallWave();
        constexpr float step = 1 / 30.f, longest = 1800;
        // In whole looks: 300 / 8 gives 37, and 37 looks of 8/30 second are a little under ten
        // seconds.
        constexpr size_t kMoment = 10 * 30 / 8;  // ten seconds of looks
        std::vector<int> lives;                  // at each look
        Outcome outcome;
        float time = 0;
        for (; time < longest && !Battle().IsVictory && !Battle().IsGameOver; time += step) {
            App::Frame(step);
            if (int(time / step) % 8 != 0) continue;
            if (!plan.idle && !plan.onlyStartGold) player.Act();
            if (!plan.idle) player.CastSkills();
            // Heroes and items don't depend on idle. A player without towers still sends his
            // heroes.
            player.SendHeroes();
            player.UseItem();
            if (PopupFlags::IsAnyPopupOpen) hand::Back();  // that tap may have hit the pause button
            lives.push_back(Battle().CurrentHealth);
            // The look with which the present one is compared. With 40 looks it is number 3, and
            // in the first ten seconds it stays at 0. If 20 lives were left then and 14 now, 6
            // went in that time.
            const size_t before = lives.size() - std::min(lives.size(), kMoment);
            outcome.overrun = std::max(outcome.overrun, lives[before] - lives.back());
        }
        // After 1800 seconds of battle, half an hour, it is given up. The test fails, but an
        // outcome still comes back and counts as lost.
        EXPECT_TRUE(Battle().IsVictory || Battle().IsGameOver)
            << habit.name << " never ends on map " << map << ": " << WhoIsLeft();
        outcome.won = Battle().IsVictory;
        // A lost battle counts as 0 lives. UsualLives and the judgements built on it rely on this.
        outcome.lives = outcome.won ? Battle().CurrentHealth : 0;
        outcome.minutes = time / 60;
        return outcome;
    }

private:
    // What a player has who comes to the map for the first time.
    static std::vector<int> Prepare(int map, const Habit& habit) {
        constexpr int kItems = 3;
        static constexpr std::array<int, kMaps> kOldFriends{0, 1, 1, 2, 3, 4, 5, 6, 7,
                                                            7, 8, 8, 8, 9, 9, 9, 9, 9},
            kNewOnes{0, 0, 0, 0, 1, 2, 2, 2, 3, 3, 3, 4, 5, 5, 5, 5, 5, 5};  // levels
        std::vector<int> party = habit.heroes;
        // One hero on the first map, two on the next three, then three. The inner min keeps a
        // shorter list as it is; resize would fill it up with zeros, and 0 is a hero, too.
        party.resize(std::min(party.size(), size_t(map == 0 ? 1 : map < 4 ? 2 : 3)));
        ReadWriteDataHero& heroes = ReadWriteDataHero::Instance();
        for (const int hero : party) {
            // What they learnt in the battle before is forgotten.
            heroes.RestoreDataFromCloud({{{.id = hero, .isOwned = true, .skillUpgraded = {1, 0, 0, 0}}}});
            heroes.LevelUpTo(hero,
                             (hero == kWren || hero == kHumbert ? kOldFriends : kNewOnes).at(size_t(map)));
            // Points go round the four skills one at a time, past those that are full. It ends
            // only when no point is left, so the levels in the tables mustn't give more points
            // than the skills can take.
            for (int skill = 0; heroes.GetCurrentSkillPoint(hero) > 0; skill = (skill + 1) % 4)
                if (!heroes.IsMaxSkill(hero, skill)) heroes.IncreaseSkillLevel(hero, skill);
            if (habit.pet == hero) heroes.UnlockPet(hero);
        }
        // Whole stars only: none on the first map, 12 on map 5 and 40 on the last.
        ImproveTowers(map * 12 / 5);  // of nearly three stars a map, so many are spent by then
        if (habit.plan.item >= 0) ReadWriteDataPowerUpItem::Instance().Save(habit.plan.item, kItems);
        return party;
    }
    static void ImproveTowers(int stars) {
        ReadWriteDataGlobalUpgrade& upgrades = ReadWriteDataGlobalUpgrade::Instance();
        // What the battle before has bought is taken back first, since the stars are counted from
        // the beginning.
        for (int tower = 0; tower < 4; ++tower) upgrades.Save(tower, -1);
        // Buys tier by tier, so that no tower gets ahead by more than one. The price is taken off
        // even if it is too high, which ends the spending: with 2 stars and prices of 1, 2 and 1
        // the rest goes 1, -1, -2, and only the first is bought.
        for (int tier = 0; tier < 5; ++tier)
            for (const int tower : {0, 3, 2, 1})
                if ((stars -= upgrades.GetStarRequireForUpgrade(tower, tier)) >= 0)
                    upgrades.Save(tower, tier);
    }

    // It lives as long as the fixture, so it hears the preparation as well as the battle.
    Log::Listener listener;
};

// --- the players -------------------------------------------------------------------------------------------

// First those that the aims speak of. Then others who do without something or have something more than one who builds
// tower by tower; what that is worth shows best where things are tight.
std::vector<Habit> AllHabits() {
    using enum BattleLevel;
    // One plan for two levels, so that EasyChild and NormalChild differ in nothing but the level.
    const Plan child{.kinds = {0, 1, 2, 3, 4}, .isChild = true, .castsWithin = 30, .castsBeside = 1};
    const auto byEye = [](std::vector<int> kinds = {0, 3, 2, 1}) {
        return Plan{.kinds = std::move(kinds),
                    .towersFirst = 99,
                    .missesCrowd = 30,
                    .goesByEye = true,
                    .pause = 1.2f};
    };
    // This is the player with whom those below are compared: each differs from him in one thing,
    // and the difference in lives is what that thing is worth.
    const auto towerByTower = [](std::vector<int> kinds = {0, 3, 2, 1}) {
        return Plan{.kinds = std::move(kinds), .towersFirst = 2, .raisedTo = 4};
    };
    // Where no plan is given, the defaults of Plan hold. Of the plan of kGood only the two values
    // for casting matter, as Fights replaces the others.
    std::vector<Habit> all{
        {"EasyChild", Easy, child},
        {"NormalOrdinary", Normal},
        {"NormalTowerByTower", Normal, towerByTower()},
        {"NormalChild", Normal, child},
        {"NormalOnlyBows", Normal, {.kinds = {0}}},
        {"NormalOnlyGuards", Normal, {.kinds = {1}}},
        {"NormalOnlyPots", Normal, {.kinds = {2}}},
        {"NormalOnlyLamps", Normal, {.kinds = {3}}},
        {"NormalByEye", Normal, byEye()},
        {"NormalBowsByEye", Normal, byEye({0})},
        {"NormalGuardsByEye", Normal, byEye({1})},
        {"NormalPotsByEye", Normal, byEye({2})},
        {"NormalLampsByEye", Normal, byEye({3})},
        {"HardByEye", Hard, byEye()},
        {kGood, Hard, {.castsWithin = 4, .castsBeside = 0.2f}},
        {"HardOrdinary", Hard},
        {"HardTowerByTower", Hard, towerByTower()},
        {"HardWithoutBows", Hard, towerByTower({3, 2, 1})},
        {"HardWithoutGuards", Hard, towerByTower({0, 3, 2})},
        {"HardWithoutPots", Hard, towerByTower({0, 3, 1})},
        {"HardWithoutLamps", Hard, towerByTower({0, 2, 1})},
        {"HardWithAMint", Hard, towerByTower({4, 0, 3, 2, 1, 0, 3, 2, 1, 0, 3, 2})},
    };
    // Starts from the hard tower by tower player and lets the caller change one thing. Names are
    // put together, so "outBranches" becomes HardWithoutBranches. The reference stays valid
    // because nothing is added to the list while the change is made.
    const auto add = [&](const std::string& name, auto change) {
        change(all.emplace_back(Habit{"HardWith" + name, Hard, towerByTower()}));
    };
    add("outBranches", [](Habit& habit) { habit.plan.highest = 2; });
    add("outBranchSkills", [](Habit& habit) { habit.plan.teaches = false; });
    add("outCasting", [](Habit& habit) { habit.plan.castsWithin = -1; });
    // The new hero takes the last of three places. On the first four maps the party is shorter and
    // he is cut off, so there these habits fight just like HardTowerByTower.
    for (int hero = 3; hero < 12; ++hero)
        add("Hero" + std::to_string(hero), [&](Habit& habit) { habit.heroes.back() = hero; });
    for (int hero = 0; hero < 12; ++hero)
        add("Pet" + std::to_string(hero), [&](Habit& habit) {
            // The first three heroes are in the party anyway. Any other has to take the last
            // place, or his pet would never be unlocked.
            if (hero > kHumbert) habit.heroes.back() = hero;
            habit.pet = hero;
        });
    for (int item = 0; item < 9; ++item)
        add("Item" + std::to_string(item), [&](Habit& habit) { habit.plan.item = item; });
    return all;
}

// Whoever knows how, tries another way after each defeat.
const std::vector<Plan> kGoodPlans{{},
                                   {.kinds = {2, 0, 3, 1}, .towersFirst = 4, .raisedTo = 2},
                                   {.kinds = {0, 1, 2, 3}, .towersFirst = 99},
                                   {.kinds = {3, 2, 0, 0}, .towersFirst = 2},
                                   {.kinds = {0, 2, 3, 1}, .towersFirst = 2, .raisedTo = 3},
                                   {.kinds = {1, 0, 2, 3}, .towersFirst = 4, .raisedTo = 2},
                                   {.kinds = {0, 3, 0, 2}, .towersFirst = 99},
                                   {.kinds = {2, 3, 1, 2}, .towersFirst = 3}};

// One test for each pair of habit and map, so that they can be chosen by name and run side by
// side.
class Fights : public MapBalance, public testing::WithParamInterface<std::tuple<Habit, int>> {};

class AnyMap : public MapBalance, public testing::WithParamInterface<int> {};

// How all battles of one habit ended, by map.
using Record = std::map<int, std::vector<Outcome>>;

int Count(const Record& record, bool (*is)(const Outcome&)) {
    int count = 0;
    for (const auto& [map, outcomes] : record) count += int(std::ranges::count_if(outcomes, is));
    return count;
}
// Asks about each map as a whole, where Count asks about single battles. Maps without battles
// aren't in the record and are never counted.
int CountMaps(const Record& record, bool (*is)(std::vector<Outcome>)) {
    return int(std::ranges::count_if(record, [&](const auto& entry) { return is(entry.second); }));
}

bool IsWon(const Outcome& o) { return o.won; }
bool IsOverrun(const Outcome& o) { return o.overrun >= 6; }
// The median: lives of 0, 0, 12, 15 and 18 give 12. With an even number it is the upper of the two
// in the middle. The list mustn't be empty. It is passed by value because it gets sorted.
int UsualLives(std::vector<Outcome> outcomes) {
    std::ranges::sort(outcomes, {}, &Outcome::lives);
    return outcomes[outcomes.size() / 2].lives;
}
// As defeats count 0, a middle above 0 means that at least half of the battles were won, and with
// an odd number more than half.
bool IsUsuallyWon(std::vector<Outcome> outcomes) { return UsualLives(std::move(outcomes)) > 0; }
bool HasThreeStars(std::vector<Outcome> outcomes) { return UsualLives(std::move(outcomes)) >= 18; }
bool IsWonOnce(std::vector<Outcome> outcomes) { return std::ranges::any_of(outcomes, IsWon); }

// Without a map it takes all of them. Defeats pull the mean down with their 0, and without any
// battle the result is 0.
float MeanLives(const Record& record, int map = -1) {
    int sum = 0, count = 0;
    for (const auto& [id, outcomes] : record)
        for (const Outcome& outcome : outcomes)
            if (map < 0 || id == map) sum += outcome.lives, ++count;
    return float(sum) / float(std::max(count, 1));
}

}  // namespace

// --- always ------------------------------------------------------------------------------------------------

// Chance decides much: one of three battles is enough.
TEST_P(AnyMap, CanBeWonOnNormalByAnOrdinaryPlayer) {
    bool won = false;
    // Stops at the first victory, so most of the time is spent on maps that are hard to win. The
    // empty habit is the ordinary player on the normal level.
    for (unsigned seed = 1; seed <= 3 && !won; ++seed) won = Play(GetParam(), {}, seed).won;
    EXPECT_TRUE(won);
}

TEST_P(AnyMap, IsLostWithoutTowers) {
    // He never builds nor casts, and the level is the easiest. If even that is enough, the waves
    // of the map are too weak or don't reach the end.
    EXPECT_FALSE(Play(GetParam(), {"", BattleLevel::Easy, {.idle = true}}, 1).won) << "it defends itself";
}
INSTANTIATE_TEST_SUITE_P(Balance, AnyMap, testing::Range(0, kMaps));

// --- in full -----------------------------------------------------------------------------------------------

// A line for each battle goes into the file VARNHOLT_FOUGHT.
TEST_P(Fights, DISABLED_AreFought) {
    const auto& [habit, map] = GetParam();
    const bool hasOneKind = habit.plan.kinds.size() == 1;
    if (hasOneKind && map < 3) GTEST_SKIP() << "it isn't allowed everywhere yet";
    // VARNHOLT_FOUGHT must be set. Lines are added at the end, so results of an earlier run stay
    // and are judged together with the new ones unless the file is removed.
    std::ofstream file(std::getenv("VARNHOLT_FOUGHT"), std::ios::app);
    const bool isGood = habit.name == kGood;
    // Who has one kind of tower often wins every other battle: five don't tell whether that is usual.
    const int battles =
        isGood ? int(kGoodPlans.size()) : FromEnvironment("VARNHOLT_BATTLES", 5) * (hasOneKind ? 5 : 1);
    bool won = false;
    // The good player stops at his first victory, after eight defeats at the latest. All others
    // fight every battle, since their share of victories is what counts.
    for (int i = 0; i < battles && !(isGood && won); ++i) {
        Habit now = habit;
        if (isGood) {
            now.plan = kGoodPlans[size_t(i)];
            // The plans in kGoodPlans say nothing about casting. Without these two lines he would
            // cast like an ordinary player.
            now.plan.castsWithin = habit.plan.castsWithin;
            now.plan.castsBeside = habit.plan.castsBeside;
        }
        // Seeds start at 1 in each test, so every habit meets the same ones on a map and a battle
        // can be repeated by its number.
        const Outcome outcome = Play(map, now, unsigned(i + 1));
        won = outcome.won;
        // The line is put together first and then written in one piece, so that lines of several
        // processes don't get mixed.
        std::ostringstream line;
        line << habit.name << ' ' << map << ' ' << outcome << '\n';
        file << line.str() << std::flush;  // at once: others write there, too
    }
}
INSTANTIATE_TEST_SUITE_P(Maps, Fights,
                         testing::Combine(testing::ValuesIn(AllHabits()), testing::Range(0, kMaps)),
                         [](const auto& fight) {
                             return std::get<0>(fight.param).name + "_" +
                                    std::to_string(std::get<1>(fight.param));
                         });

// Reads that file, prints who keeps how many lives, and judges.
TEST(Aims, DISABLED_AreReached) {
    // Needs the file that Fights has written, so it has to run after all of them, in a process
    // that sees the same VARNHOLT_FOUGHT.
    std::map<std::string, Record> records;
    std::ifstream file(std::getenv("VARNHOLT_FOUGHT"));
    std::string name;
    int map = 0;
    // Name and map come first, just as Fights writes them, then the outcome. Reading ends at the
    // end of the file or at the first thing that doesn't fit.
    for (Outcome outcome; file >> name >> map >> outcome;) records[name][map].push_back(outcome);

    std::printf("%-24s", "lives usually kept");
    for (map = 0; map < kMaps; ++map) std::printf("%3d", map);
    std::printf("   won     3 stars  overrun  mean\n");
    for (const Habit& habit : AllHabits()) {
        // Habits that haven't fought get no line, so a part of them can be looked at alone.
        if (!records.contains(habit.name)) continue;
        const Record& record = records[habit.name];
        std::printf("%-24s", habit.name.c_str());
        for (map = 0; map < kMaps; ++map) {
            // Three cases: a number for a map that is usually won, a dash for one that is usually
            // lost, and a blank where nobody has fought.
            const int lives = record.contains(map) ? UsualLives(record.at(map)) : -1;
            std::printf("%3s", lives > 0 ? std::to_string(lives).c_str() : lives == 0 ? "-" : "");
        }
        std::printf("  %3d/%-3d  %4d  %6d  %8.1f\n", Count(record, IsWon),
                    Count(record, [](const Outcome&) { return true; }), CountMaps(record, HasThreeStars),
                    Count(record, IsOverrun), double(MeanLives(record)));
    }

    // Whole percent, rounded down: 113 of 120 are 94 and would miss an aim of 95. A habit without
    // battles gives 0.
    const auto part = [&](const char* who, bool (*is)(const Outcome&)) {  // percent
        const Record& record = records[who];
        return 100 * Count(record, is) / std::max(1, Count(record, [](const Outcome&) { return true; }));
    };
    const auto partWon = [&](const char* who) { return part(who, IsWon); };
    EXPECT_GE(partWon("EasyChild"), 97);
    EXPECT_GE(partWon("NormalOrdinary"), 95);
    EXPECT_EQ(CountMaps(records["NormalOrdinary"], IsUsuallyWon), kMaps);
    // The normal level should be won everywhere but not perfectly: on 9 of the 18 maps at most may
    // he usually keep 18 lives or more.
    EXPECT_LE(CountMaps(records["NormalOrdinary"], HasThreeStars), kMaps / 2);
    EXPECT_LE(part("NormalOrdinary", IsOverrun), 5);
    EXPECT_THAT(partWon("NormalChild"), testing::AllOf(testing::Ge(55), testing::Le(77)));
    EXPECT_THAT(partWon("HardOrdinary"), testing::AllOf(testing::Ge(40), testing::Le(60)));
    EXPECT_EQ(CountMaps(records["NormalByEye"], IsUsuallyWon), kMaps);
    EXPECT_LE(CountMaps(records["NormalByEye"], HasThreeStars), 10);
    // Counts the maps that are usually lost, so between 8 and 13 of the 18 must be usually won. A
    // map without battles counts as lost here.
    EXPECT_THAT(kMaps - CountMaps(records["HardByEye"], IsUsuallyWon),
                testing::AllOf(testing::Ge(5), testing::Le(10)));
    EXPECT_EQ(CountMaps(records[kGood], IsWonOnce), kMaps);
    // One kind of tower alone mustn't be enough: it may usually win on five maps at most. The
    // first three maps are skipped for these habits and can't be among them.
    for (const char* who : {"NormalOnlyBows", "NormalOnlyGuards", "NormalOnlyPots", "NormalOnlyLamps"})
        EXPECT_LE(CountMaps(records[who], IsUsuallyWon), 5) << who;
    for (const char* who : {"NormalBowsByEye", "NormalGuardsByEye", "NormalPotsByEye", "NormalLampsByEye"})
        EXPECT_LE(partWon(who), 50) << who;
}
