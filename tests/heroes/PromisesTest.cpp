// What skills do to Moods and friends is measured on the field and compared with their tables: how much they take from
// one of them, how far they reach, how many they hold or weaken, how much and for how long. On all levels, with short and
// long frames, and beside a Lullaby Bell, which slows everybody. For those with a story of their own see EverySkillTest.
#include "heroes/Fixture.h"

using namespace varnholt;

namespace {

// Measured values start at 0 and don't go below, so -1 can't be mistaken for one. A field with
// this value is left out of the comparison.
constexpr float kNotPromised = -1;

// Used for both sides: what a table promises, with the rest left at kNotPromised, and what was
// seen, where each field is filled.
struct Effects {
    float loss = kNotPromised, reach = kNotPromised, count = kNotPromised;  // points, world units, Moods
    float percent = kNotPromised, seconds = kNotPromised;                   // slower, or weaker
};

// An id of 1000 or more means a pet. The expected values come from a function and not from stored
// numbers, because the row depends on the skill level, which is set later, when the test is built.
struct Promise {
    int hero, skill;  // of pets 0
    std::string name;
    Effects (*says)();
    bool isForFliers = false;
};

// The circumstances of one run: the skill level, the length of a frame in seconds, and whether all
// the enemies are slowed by a bell besides.
struct Evening {
    std::string name;
    int level;
    float frame;
    bool hasBell;
};

using Occasion = std::tuple<Promise, Evening>;

// Puts the hero at one end of a long row of enemies, waits until one skill has touched somebody,
// and then records frame by frame what happens to each. The constructor prepares the field, Use
// runs it and sums up, and Step does a single frame.
class Promises : public HeroTest, public testing::WithParamInterface<Occasion> {
protected:
    static constexpr float kBetween = 0.07f;  // two Moods; how exactly a reach is measured

    Promises() {
        const int id = promise.hero % 1000;
        ReadWriteDataHero& progress = ReadWriteDataHero::Instance();
        if (!progress.IsHeroOwned(id)) progress.UnlockHero(id);
        // The level has to be right before the battle begins and before the promise is read, as
        // Row looks up the level of that moment. Pets have no levels here.
        if (IsPets())
            progress.UnlockPet(id);
        else
            while (progress.GetSkillPoint(id, promise.skill) < evening.level)
                progress.IncreaseSkillLevel(id, promise.skill);
        Begin(1, {id});
        Pass(0.1f);
        Battle().IsGameStart = true;
        hero = Hero(id);
        actor = IsPets() ? hero->GetPet() : hero.Get();
        // The hero himself is switched off and keeps his place; his skills still run. A pet's hero
        // stays on.
        if (!IsPets()) hero->SetEnabled(false);  // stands where he is, in the midst of them
        // With no attack of their own left, ordinary blows take nothing, and each loss that is
        // measured comes from the skill.
        for (const HeroModel* unit : {hero.Get(), actor.Get()}) {
            HeroAttackController& attack = *unit->heroAttackController;
            attack.atkPhysicsMin = attack.atkPhysicsMax = attack.atkMagicMin = attack.atkMagicMax = 0;
        }
        // One every 0.07 units, the last at 59 * 0.07 = 4.13. A reach is found by seeing who was
        // touched, so it is known no more closely than this distance.
        for (int i = 0; i < 60; ++i) {
            crowd.push_back({Face(*hero, {kBetween * float(i), 0})});
            crowd.back().foe->IsAir = promise.isForFliers;
        }
        hero->AddTarget(crowd[0].foe);
    }
    bool IsPets() const { return promise.hero >= 1000; }

    // Once, and until it is over.
    Effects Use() {
        constexpr float kLongest = 60, kOver = 7;
        // Up to a minute for the skill to begin, and it ends with the first frame that leaves a
        // mark on somebody.
        for (float passed = 0; passed < kLongest && !HasBegun(); passed += evening.frame) Step(passed);
        EXPECT_TRUE(HasBegun());
        // From here on no second use may begin, or losses and times would add up. The 7 seconds
        // that follow are for the one already running.
        actor->SetEnabled(false);
        isCast = true;
        for (float passed = 0; passed < kOver; passed += evening.frame) Step(passed);

        // Zeros instead of kNotPromised: an effect that was promised and never seen then differs
        // from its promise.
        Effects seen{0, 0, 0, 0, 0};
        for (const Struck& one : crowd) {
            if (one.loss == 0 && one.percent == 0) continue;
            ++seen.count;
            // Measured between the places where they stood at first, so that walking or being
            // pushed meanwhile makes no difference. The other values are the largest found on a
            // single enemy.
            seen.reach = std::max(seen.reach, Distance(one.from, crowd[0].from));
            seen.loss = std::max(seen.loss, float(one.loss));
            // The time belongs to the strongest effect. Somebody held at 100 percent for 2 seconds
            // counts before somebody slowed by 30 for 5.
            if (one.percent < seen.percent) continue;
            seen.percent = one.percent;
            seen.seconds = one.seconds;
        }
        return seen;
    }

    const Promise& promise = std::get<0>(GetParam());
    const Evening& evening = std::get<1>(GetParam());

private:
    static constexpr float kBell = 10;  // percent

    // The place is taken from foe when the entry is made, so foe has to stay the first member.
    struct Struck {
        Ref<EnemyModel> foe;
        Vector3 from = foe->transform().Position();
        int loss = 0;
        float percent = 0, seconds = 0;
    };

    bool HasBegun() const {
        return std::ranges::any_of(crowd, [](const Struck& one) { return one.loss > 0 || one.percent > 0; });
    }
    void Step(float passed) {
        // The doubled time passes a whole number every half second. The bell's effect lasts 1
        // second, so each stroke renews it before it ends.
        if (evening.hasBell && int(passed * 2) != int((passed - evening.frame) * 2))
            for (const Struck& one : crowd)
                one.foe->ProcessEffect(BuffKeysToEnemy::SLOW, int(kBell), 1, DamageFXType::Slow);
        // What calls for the skill has to come before the frame, and the look at the results after
        // it, so that the first effect is seen in the frame in which it appears.
        if (!isCast) Provoke();
        App::Frame(evening.frame);
        for (Struck& one : crowd) Look(one);
    }
    // Whatever it waits for.
    void Provoke() {
        // Skill 0 of a hero is cast by order, at the first of the row. The flag keeps it to a
        // single cast, while the others are provoked again in each frame until something happens.
        if (promise.skill == 0 && !IsPets()) {
            Heroes().CastHeroSkillToAssignedPosition(hero->heroID, crowd[0].from);
            isCast = true;
            return;
        }
        // At a quarter of his health he also sets off what waits for a hurt hero. For pets this is
        // all that is done.
        hero->heroHealthController->SetCurrentHealth(hero->GetMaxHp() / 4);
        if (IsPets()) return;
        hero->OnBeHit();
        hero->OnAttack();
        hero->OnHitEnemy();
    }
    void Look(Struck& one) const {
        // TakeLoss gives what was lost since it was last asked, so the sum over the frames is the
        // total, with burning and repeated hits included.
        one.loss += TakeLoss(*one.foe);
        const EnemyMovementController& legs = *one.foe->movementController;
        // Read from the speed: 0.7 left of 1 is 30 percent, and somebody who can't move at all
        // counts as 100. Stuns and holds therefore appear in the tables as 100 percent.
        float percent = 100 * (1 - legs.Speed / legs.OriginSpeed), weaker = 0;
        // What the bell does alone isn't the skill's work. When both slow an enemy, the stronger
        // one shows.
        if (percent <= kBell + 0.1f) percent = 0;
        // Weakened armour or attack doesn't change the speed, so it is read from the buffs and
        // takes the place of the slowing.
        for (const std::string_view key :
             {BuffKeysToEnemy::DEF_DOWN, BuffKeysToEnemy::DECREASE_ATTACK_BY_PERCENTAGE})
            if (one.foe->buffsHolder->TryGetBuffValue(key, weaker)) percent = weaker;
        // A stronger effect starts the clock again. The tenth keeps small differences in the speed
        // from doing the same.
        if (percent > one.percent + 0.1f) {
            one.percent = percent;
            one.seconds = 0;
        }
        // Counts whole frames, so a time is right to within a frame or so at each end. That is
        // where the tolerance in the test comes from.
        if (percent > 0) one.seconds += evening.frame;
    }

    Ref<HeroModel> hero, actor;
    std::vector<Struck> crowd;
    bool isCast = false;
};

// Fetches the row for the level the skill has now, so it has to be called after the level was
// raised and not while the tables in this file are filled.
template <class Store>
auto Row() {
    return HeroSkillRow<Store>(GetSkillPoint(Store::heroID, Store::skillID));
}
// The id without its 1000 is the place in the table, so 1005 reads entry 5. Units differ from pet
// to pet: some values are seconds already, others go through InSeconds. A wrong place throws
// instead of giving a false number.
float Value(int pet, size_t place) {
    return float(CommonData::Instance().petConfig.dataArray.at(size_t(pet % 1000)).skillvalues.at(place));
}
// Rounded for each kind of damage separately, as this can make a point of difference: 10 and 10
// give 16 + 16 = 32, but 20 at once would give 33.
float Boosted(int damage) { return float(std::lround(float(damage) * 1.64f)); }

// A field that isn't named is not checked. Ranges and times of the rows are turned into world
// units and seconds first, as that is what is measured.
const Promise kPromises[] = {
    {2, 3, "DroppedPan",
     [] {
         const auto row = Row<HeroSkillParameter_2_3>();
         return Effects{.loss = Boosted(row.damage),
                        .reach = InUnits(row.aoeRange),
                        .percent = float(row.slow_value),
                        .seconds = InSeconds(row.slow_duration)};
     }},
    {3, 2, "BlackIce",
     [] {
         // This burns over time: the damage counts once for each second, so 20 over 3 seconds make
         // 60. It isn't boosted.
         const auto row = Row<HeroSkillParameter_3_2>();
         return Effects{.loss = float(row.damage_burn) * InSeconds(row.duration),
                        .percent = float(row.slow_percent),
                        .seconds = InSeconds(row.duration)};
     }},
    {3, 3, "SuddenSunshine",
     [] {
         // Both kinds are dealt to the same enemy, so the loss is the sum of the two rounded
         // parts.
         const auto row = Row<HeroSkillParameter_3_3>();
         return Effects{.loss = Boosted(row.physics_damage) + Boosted(row.magic_damage),
                        .reach = InUnits(row.skill_range)};
     }},
    {4, 0, "OvenDoor",
     [] {
         const auto row = Row<HeroSkillParameter_4_0>();
         return Effects{.loss = Boosted(row.physics_damage),
                        .reach = InUnits(row.skill_range),
                        .percent = 100,
                        .seconds = InSeconds(row.duration)};
     }},
    {4, 2, "HeavyLoaf",
     [] {
         // A count of 1 also says that nobody beside the target is held, although the next one
         // stands 0.07 away.
         return Effects{
             .count = 1, .percent = 100, .seconds = InSeconds(Row<HeroSkillParameter_4_2>().duration)};
     }},
    {5, 2, "StickyToes",
     [] {
         // The number of those who stick comes from the row and grows or not with the level; the
         // test wants it exactly.
         const auto row = Row<HeroSkillParameter_5_2>();
         return Effects{
             .count = float(row.enemy_affected), .percent = 100, .seconds = InSeconds(row.duration)};
     }},
    {6, 0, "CarpetClap",
     [] {
         const auto row = Row<HeroSkillParameter_6_0>();
         return Effects{.loss = Boosted(row.physics_damage) + Boosted(row.magic_damage),
                        .reach = InUnits(row.skill_range),
                        .percent = 100,
                        .seconds = InSeconds(row.stun_duration)};
     }},
    {6, 2, "LandingRumble",
     [] {
         const auto row = Row<HeroSkillParameter_6_2>();
         return Effects{.loss = Boosted(row.physics_damage) + Boosted(row.magic_damage),
                        .reach = InUnits(row.aoe_range)};
     }},
    {6, 3, "SwatTheSky",
     [] {
         // The closing true puts the whole row into the air, since this skill is meant for fliers.
         const auto row = Row<HeroSkillParameter_6_3>();
         return Effects{.loss = Boosted(row.physics_damage) + Boosted(row.magic_damage),
                        .reach = InUnits(row.skill_range)};
     },
     true},
    {7, 0, "ThroughTheWindow",
     [] {
         // Three scratches, each with a third in whole points: 100 / 3 is 33, boosted 54, and
         // three times that is 162, where 100 boosted at once would be 164.
         const auto row = Row<HeroSkillParameter_7_0>();
         return Effects{.loss = 3 * Boosted(row.physics_damage / 3), .reach = InUnits(row.skill_range)};
     }},
    {7, 1, "DrawingPins",
     [] {
         const auto row = Row<HeroSkillParameter_7_1>();
         return Effects{.percent = float(row.slow_percent), .seconds = InSeconds(row.slow_duration)};
     }},
    {7, 2, "LooseFloorboard",
     [] { return Effects{.loss = Boosted(Row<HeroSkillParameter_7_2>().physics_damage)}; }},
    {7, 3, "AlarmClock",
     [] {
         const auto row = Row<HeroSkillParameter_7_3>();
         return Effects{.loss = Boosted(row.physics_damage), .reach = InUnits(row.skill_range)};
     }},
    {8, 1, "PoppedCork",
     [] {
         // The percentage here is lost attack and not lost speed; Look finds it among the buffs.
         const auto row = Row<HeroSkillParameter_8_1>();
         return Effects{.loss = Boosted(row.physics_damage),
                        .reach = InUnits(row.skill_range),
                        .percent = float(row.attack_damage_decrease_percentage),
                        .seconds = InSeconds(row.duration)};
     }},
    {8, 2, "SneezingPowder",
     [] {
         return Effects{
             .count = 1, .percent = 100, .seconds = InSeconds(Row<HeroSkillParameter_8_2>().duration)};
     }},
    {10, 0, "BoilingOver",
     [] { return Effects{.reach = InUnits(Row<HeroSkillParameter_10_0>().skill_range)}; }},
    {10, 1, "BestCutlery",
     [] {
         // Weakened armour, likewise read from the buffs and not from the speed.
         const auto row = Row<HeroSkillParameter_10_1>();
         return Effects{.loss = Boosted(row.magic_damage),
                        .reach = InUnits(row.skill_range),
                        .percent = float(row.def_down_percent),
                        .seconds = InSeconds(row.def_down_duration)};
     }},
    {10, 2, "LidSnap",
     [] { return Effects{.loss = Boosted(Row<HeroSkillParameter_10_2>().physic_damage), .count = 1}; }},
    {10, 3, "SteamWhistle",
     [] {
         const auto row = Row<HeroSkillParameter_10_3>();
         return Effects{.loss = Boosted(row.magic_damage),
                        .reach = InUnits(row.skill_range),
                        .percent = 100,
                        .seconds = InSeconds(row.stun_duration)};
     }},
    {11, 1, "RuffledFeathers",
     [] {
         const auto row = Row<HeroSkillParameter_11_1>();
         return Effects{.loss = Boosted(row.magic_damage), .reach = InUnits(row.skill_range)};
     }},
    {1002, 0, "Gravy", [] { return Effects{.count = 1, .percent = 100, .seconds = Value(1002, 0)}; }},
    {1005, 0, "SirBumble",
     [] { return Effects{.count = 1, .percent = 100, .seconds = InSeconds(Value(1005, 1))}; }},
    {1006, 0, "Static",
     [] { return Effects{.count = 1, .percent = Value(1006, 0), .seconds = Value(1006, 1)}; }},
    {1008, 0, "Bosun", [] { return Effects{.count = 1, .percent = 100, .seconds = Value(1008, 0)}; }},
};

// The three evenings cover the levels 3, 1 and 2. The bell shows whether a skill still keeps its
// promise when something weaker of the same kind is there, and the long frames show whether its
// times depend on the frame rate.
const Evening kEvenings[] = {{"Master", 3, 0.02f, false},
                             {"BesideABell", 1, 0.02f, true},
                             {"BesideABellInLongFrames", 2, 0.07f, true}};

}  // namespace

TEST_P(Promises, AreKept) {
    const Effects seen = Use(), said = promise.says();
    // Passes what was not promised; otherwise the message gives both numbers and the unit.
    const auto compare = [](const char* what, float is, float should, float nearly) {
        EXPECT_TRUE(should == kNotPromised || std::abs(is - should) <= nearly)
            << is << " instead of " << should << " " << what;
    };
    // One point of tolerance for rounding, and for the reach the distance between two enemies. The
    // count has to be exact.
    compare("points", seen.loss, said.loss, 1.01f);
    compare("world units", seen.reach, said.reach, kBetween);
    compare("Moods", seen.count, said.count, 0);
    compare("percent", seen.percent, said.percent, 0.1f);
    // Two frames of tolerance, one for each end: 0.05 seconds in short frames and 0.15 in long
    // ones.
    compare("seconds", seen.seconds, said.seconds, 2 * evening.frame + 0.01f);
}

INSTANTIATE_TEST_SUITE_P(Heroes, Promises,
                         testing::Combine(testing::ValuesIn(kPromises), testing::ValuesIn(kEvenings)),
                         [](const auto& occasion) {
                             // Both names together tell the runs apart, as in DroppedPanMaster.
                             return std::get<0>(occasion.param).name + std::get<1>(occasion.param).name;
                         });

// --- to friends --------------------------------------------------------------------------------------------

namespace {

// How much shorter the pause between attacks has become: from 2 seconds to 1.5 is 25 percent.
float Faster(const HeroModel& hero) {
    return 100 * (1 - hero.GetAtkCooldownDuration() / InSeconds(hero.OriginalParameter.attack_cooldown));
}
// The difference in points of a hundred and not in proportion: from 0.5 to 0.7 is 20.
float Tougher(const HeroModel& hero) {
    return 100 *
           (hero.heroHealthController->CurrentPhysicsArmor() - hero.heroHealthController->OriginPhysicsArmor);
}
// Compares with the row, for the kind of damage this hero deals, so what others have given him is
// included.
float Stronger(const HeroModel& hero) {
    return float(hero.IsMagicAttack()
                     ? hero.heroAttackController->atkMagicMax - hero.OriginalParameter.attack_magic_max
                     : hero.heroAttackController->atkPhysicsMax - hero.OriginalParameter.attack_physics_max);
}

// A difference in the row's own unit of speed and not a percentage, unlike Faster.
float Quicker(const HeroModel& hero) { return hero.GetSpeed() - float(hero.OriginalParameter.speed); }

// A skill that helps the hero himself. The percent in says holds whatever unit strength measures
// in, be it percent, points or speed, so the two functions of an entry have to fit together.
struct Help {
    int hero, skill;
    std::string name;
    float (*strength)(const HeroModel& hero);
    Effects (*says)(const HeroModel& hero);
};

const Help kHelp[] = {
    {1, 2, "LastCollection", &Faster,
     [](const HeroModel&) {
         const auto row = Row<HeroSkillParameter_1_2>();
         return Effects{.percent = float(row.attack_speed_increase), .seconds = InSeconds(row.duration)};
     }},
    {2, 1, "LidOn", &Tougher,
     [](const HeroModel&) {
         const auto row = Row<HeroSkillParameter_2_1>();
         return Effects{.percent = float(row.armorBonus), .seconds = InSeconds(row.duration)};
     }},
    {3, 1, "BrightSpells", &Faster,
     [](const HeroModel&) {
         const auto row = Row<HeroSkillParameter_3_1>();
         return Effects{.percent = float(row.attack_speed_increase), .seconds = InSeconds(row.duration)};
     }},
    {3, 1, "BrighterSpells", &Stronger,
     [](const HeroModel&) {
         // Plain points on top of the magic damage, although they travel in the field for percent.
         const auto row = Row<HeroSkillParameter_3_1>();
         return Effects{.percent = float(row.magic_damage_bonus), .seconds = InSeconds(row.duration)};
     }},
    {4, 1, "HotCrust", &Tougher,
     [](const HeroModel&) {
         const auto row = Row<HeroSkillParameter_4_1>();
         return Effects{.percent = float(row.physics_armor_bonus), .seconds = InSeconds(row.duration)};
     }},
    {4, 3, "FreshBread", &Faster,
     [](const HeroModel&) {
         const auto row = Row<HeroSkillParameter_4_3>();
         return Effects{.percent = float(row.attack_speed_bonus), .seconds = InSeconds(row.duration)};
     }},
    {4, 3, "FreshBreadForLegs", &Quicker,
     [](const HeroModel& hero) {
         // The order matters with whole numbers: 55 * 10 / 100 is 5, while 10 / 100 taken first
         // would be 0.
         const auto row = Row<HeroSkillParameter_4_3>();
         return Effects{.percent = float(hero.OriginalParameter.speed * row.movement_speed_bonus / 100),
                        .seconds = InSeconds(row.duration)};
     }},
    {6, 1, "UpYouGet", &Stronger,
     [](const HeroModel& hero) {
         const auto row = Row<HeroSkillParameter_6_1>();
         // Halves go to the even side, as with the attack buffs: 50 percent of 11 is 5.5 and
         // counts as 6.
         const float most = float(hero.OriginalParameter.attack_physics_max);
         return Effects{.percent = std::nearbyint(most * float(row.percent_attack_damage_bonus) / 100),
                        .seconds = InSeconds(row.duration)};
     }},
};

class Helps : public HeroTest, public testing::WithParamInterface<std::tuple<Help, Evening>> {};

}  // namespace

// Beside something weaker that somebody else has given for longer.
TEST_P(Helps, AsMuchAndAsLongAsItsTableSays) {
    const auto& [help, evening] = GetParam();
    ReadWriteDataHero& progress = ReadWriteDataHero::Instance();
    if (!progress.IsHeroOwned(help.hero)) progress.UnlockHero(help.hero);
    while (progress.GetSkillPoint(help.hero, help.skill) < evening.level)
        progress.IncreaseSkillLevel(help.hero, help.skill);
    Begin(1, {help.hero});
    Pass(0.1f);
    Battle().IsGameStart = true;
    HeroModel& hero = Hero(help.hero);
    // Here the bell stands for weaker gifts that last 90 seconds, longer than the whole
    // measurement. The stronger help has to show its full value, neither added to them nor held
    // back by them: 20 beside 5 is 20, not 25.
    if (evening.hasBell)
        for (const auto& [key, value] : {std::pair{"IncreaseAttackSpeed", 5.f},
                                         {"IncreaseArmorPhysics", 0.02f},
                                         {"IncreaseDamageMagic", 1.f}})
            hero.buffsHolder->AddEffect(key, {true, value, 90});
    Face(hero, {2.5f, 0});  // some skills begin with a shot
    // Taken after the weaker gifts, so that these don't pass for the beginning of the help, and
    // their staying on doesn't pass for its lasting.
    const float before = help.strength(hero);
    const Effects said = help.says(hero);
    float seconds = 0;
    // Waits for the help to begin and then follows it until it is gone, for a minute at the most.
    // While seconds is 0, it hasn't come yet.
    for (float passed = 0; passed < 60 && (seconds == 0 || help.strength(hero) > before + 0.1f);
         passed += evening.frame) {
        // Called for only until it comes. A further call could start it again and make it look
        // longer than it is.
        if (seconds == 0) {
            hero.OnBeHit();
            hero.OnAttack();
        }
        App::Frame(evening.frame);
        if (help.strength(hero) <= before + 0.1f) continue;
        // Checked in each frame while it lasts, so the strength must be there at once and must not
        // fade.
        EXPECT_NEAR(help.strength(hero), said.percent, 0.1f);
        seconds += evening.frame;
    }
    EXPECT_NEAR(seconds, said.seconds, 2 * evening.frame + 0.01f);
}

INSTANTIATE_TEST_SUITE_P(Heroes, Helps,
                         testing::Combine(testing::ValuesIn(kHelp), testing::ValuesIn(kEvenings)),
                         [](const auto& occasion) {
                             return std::get<0>(occasion.param).name + std::get<1>(occasion.param).name;
                         });

// --- between two uses --------------------------------------------------------------------------------------

namespace {

// A use is recognised by the gesture that goes with it: the name of the animation in the unit's
// special state. says gives the pause in seconds.
struct Rest {
    int hero;  // or pet
    std::string gesture;
    float (*says)();
};

// Turns a table into a plain function for the list below. The row is read when the test calls it,
// at the level the hero has then.
template <class Store>
float RestOf() {
    return InSeconds(Row<Store>().cooldown_time);
}

// Several units share the names of their gestures, so a gesture means something only together with
// its id.
const Rest kRests[] = {
    {2, "Passive0", &RestOf<HeroSkillParameter_2_1>},
    {2, "Passive2", &RestOf<HeroSkillParameter_2_3>},
    {3, "Passive0", &RestOf<HeroSkillParameter_3_1>},
    {3, "Passive1", &RestOf<HeroSkillParameter_3_2>},
    {3, "Passive2", &RestOf<HeroSkillParameter_3_3>},
    {4, "Passive0", &RestOf<HeroSkillParameter_4_1>},
    {4, "Passive2", &RestOf<HeroSkillParameter_4_3>},
    {5, "Passive1", &RestOf<HeroSkillParameter_5_2>},
    {6, "Passive0", &RestOf<HeroSkillParameter_6_1>},
    {6, "Passive1", &RestOf<HeroSkillParameter_6_2>},
    {7, "Passive0", &RestOf<HeroSkillParameter_7_1>},
    {7, "Passive1", &RestOf<HeroSkillParameter_7_2>},
    {7, "Passive2", &RestOf<HeroSkillParameter_7_3>},
    {8, "Passive0", &RestOf<HeroSkillParameter_8_1>},
    {8, "Passive1", &RestOf<HeroSkillParameter_8_2>},
    {9, "Passive0", &RestOf<HeroSkillParameter_9_1>},
    {9, "Passive1", &RestOf<HeroSkillParameter_9_2>},
    {9, "Passive2", &RestOf<HeroSkillParameter_9_3>},
    {10, "Passive0", &RestOf<HeroSkillParameter_10_1>},
    {10, "Passive1", &RestOf<HeroSkillParameter_10_2>},
    {10, "Run", &RestOf<HeroSkillParameter_10_3>},
    {11, "Passive0", &RestOf<HeroSkillParameter_11_1>},
    {1002, "ActiveSkill", [] { return InSeconds(Value(1002, 2)); }},
    {1003, "Run", [] { return 1 + InSeconds(Value(1003, 4)); }},  // he flies home first
    {1006, "ActiveSkill", [] { return Value(1006, 3); }},
    {1008, "ActiveSkill", [] { return Value(1008, 1); }},
    {1009, "ActiveSkill", [] { return Value(1009, 3); }},
    {1011, "Run", [] { return InSeconds(Value(1011, 6)); }},
};

class Rests : public HeroTest, public testing::WithParamInterface<int> {};

}  // namespace

// However busy they are, and whatever calls for their skills.
TEST_P(Rests, AreAsLongAsTheirTablesSay) {
    constexpr float kFrame = 0.05f, kGestures = 1.6f;  // of others, and its own until the rest begins
    const int id = GetParam();
    ReadWriteDataHero::Instance().UnlockHero(id);
    ReadWriteDataHero::Instance().UnlockPet(id);
    Enter({id});
    Battle().IsGameStart = true;
    HeroModel& hero = Hero(id);
    // Keeps him from recovering by himself; his health is set by hand in each frame instead.
    hero.heroHealthController->SetEnabled(false);
    EnemyModel* crowd[] = {&Face(hero), &Face(hero), &Face(hero)};

    std::map<std::pair<int, std::string>, std::vector<float>> uses;
    std::map<int, std::string> gestures;
    for (float now = 0; now < 60; now += kFrame) {
        // Brought back to his side in each frame, so that there is somebody to fight however far
        // he or they have moved.
        for (EnemyModel* foe : crowd)
            foe->transform().SetPosition(hero.transform().Position() + Vector3{0.6f, 0});
        hero.heroHealthController->SetCurrentHealth(hero.GetMaxHp() / 4);
        hero.OnBeHit();
        hero.OnAttack();
        hero.OnHitEnemy();
        App::Frame(kFrame);
        for (const HeroModel* unit : {&hero, hero.GetPet()}) {
            // Outside a special state the gesture is empty, which lets the same gesture count
            // again later.
            const std::string gesture = unit->IsSpecialState ? unit->GetSpecialStateAnimationName() : "";
            // Stores the present gesture and hands back the one before, so the time is noted in
            // the frame of a change. A gesture held over ten frames counts once.
            if (std::exchange(gestures[unit->heroID], gesture) != gesture)
                uses[{unit->heroID, gesture}].push_back(now);
        }
    }
    for (const Rest& rest : kRests) {
        // Hero and pet are measured in the same run: both 7 and 1007 belong to id 7.
        if (rest.hero % 1000 != id) continue;
        const std::vector<float>& times = uses[{rest.hero, rest.gesture}];
        // One use alone has no distance to another, and the loop below would pass without checking
        // anything.
        EXPECT_GT(times.size(), 1u) << rest.hero << rest.gesture;
        // A use may come at most 0.1 early, and late by the 1.6 for gestures and another 0.1. With
        // a pause of 8 seconds, 7.9 to 9.7 are accepted.
        for (size_t i = 1; i < times.size(); ++i)
            EXPECT_NEAR(times[i] - times[i - 1], rest.says() + kGestures / 2, kGestures / 2 + 0.1f)
                << rest.hero << rest.gesture;
    }
}

// The ids 2 to 11, as the list holds no entry for the heroes 0 and 1 or their pets.
INSTANTIATE_TEST_SUITE_P(Heroes, Rests, testing::Range(2, 12));
