/*
 * Tests the soldiers and helpers who fight on the ground: how they block, hit, take damage, use
 * skills, leave and come back from the pool. The fixture takes an ally from the spawner and gives
 * it the numbers of one shared row, which a test changes before the call. Blows and damage are
 * mostly dealt directly, so the results do not hang on animations. The last part puts each kind of
 * ally for which a template exists through two lives and compares how it looks in both.
 */
#include <gmock/gmock.h>

#include <set>

#include "runtime/animation/Animator.h"
#include "runtime/base/Format.h"
#include "runtime/physics/Collider.h"
#include "runtime/scene/Pool.h"
#include "towers/barracks/AllyControllers.h"
#include "towers/barracks/AllyModel.h"
#include "towers/barracks/SpawnAlly.h"
#include "towers/Towers.h"
#include "units/HealthBars.h"

using namespace varnholt;

namespace {

class AllyTest : public Towers {
protected:
    // Somebody who is called in, with all that a hero's row gives.
    static AllyModel& Call(int id, int level, Vector2 place = {}, float seconds = 100, float scale = 1) {
        // The spawner may hand out an ally that has lived before. Place, numbers and time are set
        // before it is switched on.
        AllyModel& ally = SpawnAlly::Instance().Get(id, level);
        ally.transform().SetPosition(place);
        ally.InitFromHero(row, scale, seconds);
        ally.SetActive(true);
        return ally;
    }
    // What its blows deal, before all hits on enemies are raised by as much.
    static std::set<int> Blows(AllyModel& ally, EnemyModel& enemy) {
        // The damage is rolled, so 60 blows are dealt to see each possible value. With five
        // values, a given one is missed about once in 650,000 runs. The enemy has to outlive them
        // all: 60 blows of 9 cost 60 * 15 = 900.
        std::set<int> dealt;
        ally.AddTarget(&enemy);
        for (int i = 0; i < 60; ++i) {
            const int before = Lost(enemy);
            ally.OnHitEnemy();
            dealt.insert(int(std::lround(float(Lost(enemy) - before) / 1.64f)));
        }
        return dealt;
    }
    static inline Hero row;
    AllyTest() {
        // The row is static, so that the static helpers can read it, and would otherwise keep the
        // changes of the test before.
        row = {};
        row.health = 101;
        row.attack_physics_min = 10;
        row.attack_physics_max = 21;
        row.attack_cooldown = 1000;
        row.attack_range_min = 30;
        row.attack_range_average = 80;
        row.speed = 80;
    }
};

}  // namespace

TEST_F(AllyTest, BlocksAnEnemyBeatsItAndGoesBackToItsPost) {
    AllyModel& ally = Call(1, 0, {-2, 0});
    EnemyModel& enemy = Send(0, {.health = 40, .speed = 80, .lifeTaken = 1, .lifeCount = 1});
    Pass(4);
    EXPECT_NEAR(enemy.transform().Position().x, -3, 0.1f) << "it stands and waits";
    // The blows are rolled, from 16 to 33 after the raise, so 40 health last for two or three. The
    // loop ends with the death instead of counting on a fixed time.
    for (int i = 0; i < 10 && enemy.IsAlive; ++i) Pass(1);
    EXPECT_FALSE(enemy.IsAlive);
    Pass(4);
    EXPECT_EQ(ally.transform().Position(), (Vector3{-2, 0}));
    EXPECT_EQ(ally.curState, EntityStateEnum::HeroIdle);
}

TEST_F(AllyTest, WhoIsCalledInLeavesWhenTheTimeIsUp) {
    AllyModel& ally = Call(100, 100, {1, 0}, 5, 0.5f);
    EXPECT_EQ(ally.Id, 2000);
    // 50.5 is cut down, not rounded up.
    EXPECT_EQ(ally.GetMaxHp(), 50) << "half of 101";
    ally.ProcessDamage(DamageType::Range, {.physicsDamage = 50});
    Pass(2.1f);
    EXPECT_TRUE(Pool::IsParked(ally.object()));

    // Must be the same object, or the test would say nothing about a timer left over from the
    // first life.
    ASSERT_EQ(&Call(100, 100, {1, 0}, 5), &ally);
    // 6.9 seconds after the first call, whose 5 seconds ended 1.9 seconds ago. The second life has
    // 0.2 left.
    Pass(4.8f);
    EXPECT_TRUE(ally.IsAlive) << "the end of its first life was two seconds ago";
    Pass(0.4f);
    EXPECT_FALSE(ally.IsAlive);
    EXPECT_TRUE(ally.object().IsActive()) << "it says goodbye";
    Pass(1);
    EXPECT_TRUE(Pool::IsParked(ally.object()));
    EXPECT_TRUE(battle.ListActiveAlly.empty());
}

TEST_F(AllyTest, HisHealthIsSeenWhileSomethingIsMissing) {
    AllyModel& ally = Call(1, 0);
    // Takes the first health bar in the scene, which will do as long as the ally is the one unit
    // there.
    const auto isSeen = [] {
        const auto* bar = SceneObject::FindFirst<UnitHealthView>();
        return bar && bar->IsEnabled();
    };
    EXPECT_FALSE(isSeen());
    // The plus signs turn both lambdas into plain function pointers. Without them they have
    // different types and cannot stand in one list.
    for (const auto heal : {+[](AllyModel& hurt) { hurt.RestoreHealth(); },
                            +[](AllyModel& hurt) { hurt.IncreaseHealth(1000); }}) {
        ally.ProcessDamage(DamageType::Range, {.physicsDamage = 50});
        EXPECT_TRUE(isSeen());
        heal(ally);
        EXPECT_FALSE(isSeen());
    }
    ally.ProcessDamage(DamageType::Range, {.physicsDamage = 50});
    // It leaves hurt, and the bar must not stay behind in the scene.
    ally.ReturnPool(0);
    EXPECT_FALSE(isSeen());
}

// Armour in percent, the hit, and what it takes.
TEST_F(AllyTest, ArmourTakesItsPart) {
    struct Case {
        int physicsArmor, magicArmor;
        CommonAttackDamage hit;
        int loss;
    };
    row.health = 2000;
    // Armour counts up to 95 percent: 99 lets 50 of 1000 through, not 10. Half a point of damage
    // still costs 1. Each kind of damage meets its own armour: 10 at 50 percent and 10 at 20
    // percent make 5 + 8 = 13. A hit of nothing costs nothing.
    for (const Case& c : {Case{0, 0, {.physicsDamage = 10}, 10}, Case{95, 0, {.physicsDamage = 10}, 1},
                          Case{99, 0, {.physicsDamage = 1000}, 50}, Case{50, 0, {.physicsDamage = 1}, 1},
                          Case{50, 20, {.physicsDamage = 10, .magicDamage = 10}, 13}, Case{0, 0, {}, 0}}) {
        row.armor_physics = c.physicsArmor;
        row.armor_magic = c.magicArmor;
        AllyModel& ally = Call(1, 0);
        ally.ProcessDamage(DamageType::Melee, c.hit);
        EXPECT_EQ(2000 - ally.GetCurHp(), c.loss) << c.physicsArmor << " " << c.hit.physicsDamage;
    }
}

TEST_F(AllyTest, EachBlowOfAnAttackDealsItsPart) {
    AllyModel& ally = Call(1, 4);
    EnemyModel& enemy = Stand({0.3f, 0});
    ally.OnHitEnemy();
    EXPECT_EQ(Lost(enemy), 0) << "it has no target";
    // The upper end is not reached: 21 halves to 10, and 9 is the highest blow.
    EXPECT_THAT(Blows(ally, enemy), testing::ElementsAre(5, 6, 7, 8, 9)) << "half of 10 to 21";
}

TEST_F(AllyTest, BuffsMakeItFasterAndStronger) {
    // Leaves two rolls, 10 and 11, as the upper end is not one of them.
    row.attack_physics_max = 12;
    AllyModel& ally = Call(1, 0);
    const float usual = ally.GetAtkCooldownDuration();
    ally.buffsHolder->AddBuff("IncreaseAttackSpeed", {true, 50, 9});
    // The percentage is taken off the second between blows: 1 - 0.5. However large the buff is, a
    // tenth of a second stays.
    EXPECT_FLOAT_EQ(ally.GetAtkCooldownDuration(), 0.5f);
    ally.buffsHolder->AddBuff("IncreaseAttackSpeed", {true, 500, 9});
    EXPECT_FLOAT_EQ(ally.GetAtkCooldownDuration(), 0.1f);
    ally.buffsHolder->AddBuff("IncreaseMovementSpeed", {true, 33, 9});
    // 33 percent of 80 are 26.4, of which the whole part counts.
    EXPECT_FLOAT_EQ(ally.GetSpeed(), 80 + 26);
    ally.buffsHolder->AddBuff("IncreaseDamagePhysics", {true, 50, 9});
    // 60 blows of 61 cost about 6000 after the raise, far more than the usual 1000 health.
    EnemyModel& enemy = Stand({9, 0}, {.health = 100'000, .lifeCount = 1});
    // Unlike the others this buff adds points, not percent: 10 + 50 and 11 + 50.
    EXPECT_THAT(Blows(ally, enemy), testing::ElementsAre(60, 61));
    ally.AddTarget(nullptr);
    // The buffs last 9 seconds, so they have just run out.
    Pass(9.1f);
    EXPECT_EQ(ally.GetAtkCooldownDuration(), usual);
}

TEST_F(AllyTest, NobodyNoticesWhoHidesAtItsPost) {
    // Takes an ordinary ally and adds the skill. It is drawn from the pool by hand, as this
    // template is known to the test alone.
    const SceneObject& hidden = Template::FromText("ally_7_7", R"({
        "extends": "Allies/ally_1_0",
        "components": {"AllySkillInvisible": {"changeAlphaWhenInvisible": true}}})");
    AllyModel& ally = *Pool::For(hidden).Take().GetComponent<AllyModel>();
    ally.InitFromHero(row, 1, 100);
    Pass(1);
    const auto* shown = ally.GetComponent<FigureRenderer>();
    EXPECT_TRUE(ally.IsInvisible);
    EXPECT_EQ(shown->color.a, 0.5f);
    // Leaving the post ends the hiding, and the colour has to come back with it.
    ally.allyMovementController->MoveToReadyPos({2, 0});
    Pass(0.1f);
    EXPECT_FALSE(ally.IsInvisible);
    EXPECT_EQ(shown->color.a, 1);
}

TEST_F(AllyTest, WhirlsWhenItHasLearntTo) {
    AllyModel& ally = Call(1, 4);
    EnemyModel& enemy = Stand({0.3f, 0});
    int lostInWhirls = 0;
    // Steps through the time and counts the steps in which a special state is on. Damage is added
    // up in those steps alone, so ordinary blows do not pass for whirling.
    const auto whirling = [&](int seconds) {  // tenths of a second
        int time = 0;
        for (int i = 0; i < seconds * 10; ++i) {
            const int before = Lost(enemy);
            Pass(0.1f);
            if (ally.IsEmptySpecialState()) continue;
            ++time;
            lostInWhirls += Lost(enemy) - before;
        }
        return time;
    };
    EXPECT_EQ(whirling(3), 0);
    // One second of whirling and then a rest of 5. The first 4 seconds have room for one whirl,
    // and the next 6 for the second.
    ally.GetComponent<AllySkillSlash>()->Init(1, 5, "", true);
    EXPECT_NEAR(whirling(4), 10, 1);
    EXPECT_GT(lostInWhirls, 0);
    EXPECT_NEAR(whirling(6), 10, 1) << "once more, after a rest";
}

// --- every kind -------------------------------------------------------------------------------------------

namespace {

class EveryAlly : public AllyTest, public testing::WithParamInterface<std::pair<int, int>> {
protected:
    // Puts what can be seen or asked of an ally into one line of text, so that a difference shows
    // both states in the message. A value that might survive the pool by mistake belongs in here.
    static std::string Look(const AllyModel& ally) {
        const auto* animator = ally.GetComponent<Animator>();
        const Color color = ally.GetComponent<FigureRenderer>()->color;
        std::string text = animator->State();
        for (const float value :
             {float(ally.GetCurHp()), ally.allyHealthController->CurrentPhysicsArmor(), ally.GetSpeed(),
              float(ally.GetDodgeChance()), float(ally.IsRanger()), color.r, color.a,
              ally.transform().Position().x, ally.transform().LocalScale().x, float(ally.curState),
              float(ally.IsAlive), float(ally.IsInvisible), float(!ally.GetCurrentTarget()),
              float(ally.buffsHolder->ContainsBuffKey("IncreaseAttackSpeed")),
              float(ally.GetComponent<Collider>()->IsEnabled())})
            text += " " + ToText(value);
        return text;
    }
};

// Is called while the tests are being registered, before a fixture exists, so it may use the
// templates but nothing that a fixture sets up. Kinds without a template are left out instead of
// failing.
std::vector<std::pair<int, int>> AllKinds() {
    std::vector<std::pair<int, int>> kinds;
    for (const auto& [id, level] : {std::pair(1, 0),
                                    {1, 1},
                                    {1, 2},
                                    {1, 3},
                                    {1, 4},
                                    {100, 100},
                                    {102, 102},
                                    {109, 109},
                                    {1000, 1000},
                                    {1001, 1001}})
        if (Template::Exists(Format("Allies/ally_{0}_{1}", id, level))) kinds.emplace_back(id, level);
    return kinds;
}

}  // namespace

TEST_P(EveryAlly, BeginsItsSecondLifeAsNew) {
    const auto [id, level] = GetParam();
    // Gives the armour a value other than 0, so that losing it in the second life would show.
    row.armor_physics = 20;
    AllyModel& ally = Call(id, level, {1, 0});
    Pass(1);
    const std::string first = Look(ally);

    // They last 60 seconds, far beyond the end of this life, so time alone cannot remove them
    // before the second look.
    for (const std::string_view key :
         {"IncreaseAttackSpeed", "IncreaseDamagePhysics", "IncreaseMovementSpeed"})
        ally.buffsHolder->AddBuff(key, {true, 50, 60});
    EnemyModel& enemy = Stand({0.5f, 0});
    Pass(1);
    ASSERT_EQ(ally.GetCurrentTarget(), &enemy);
    ASSERT_GT(Lost(enemy), 0) << "its blows must land";
    // The look includes whether there is a target, so the enemy must be gone before the second
    // life begins.
    enemy.ReturnPool(0);
    ally.ProcessDamage(DamageType::Range, {.physicsDamage = 9999});
    EXPECT_FALSE(ally.IsAlive);
    Pass(3);
    ASSERT_TRUE(Pool::IsParked(ally.object()));

    // The same place and the same second of waiting as the first time, since position and
    // animation are compared as well.
    ASSERT_EQ(&Call(id, level, {1, 0}), &ally);
    Pass(1);
    EXPECT_EQ(Look(ally), first);
}

INSTANTIATE_TEST_SUITE_P(AllKinds, EveryAlly, testing::ValuesIn(AllKinds()));
