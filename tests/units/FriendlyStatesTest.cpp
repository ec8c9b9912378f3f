/*
 * Lets heroes and soldiers meet enemies and checks their state, their place and how often they
 * have struck or shot. EnemyAt sets up an enemy, Fighter::Stand makes a unit with its state
 * machine, and Pass runs the frames in which that machine acts. Orders and death reach it through
 * OnInput. Distances and times hang together, at one length unit a second, so a changed position
 * or Pass shifts what the later checks see.
 */
#include "enemies/Battlefield.h"
#include "units/Fighter.h"

using namespace varnholt;
using enum EntityStateEnum;

namespace {

// Heroes and soldiers against enemies that stand still.
class FriendlyUnits : public Battlefield {
protected:
    // The tests count on 1000 health to outlast their blows and shots, so that an enemy goes when
    // they send it back with ReturnPool.
    EnemyModel& EnemyAt(float x, float y = 0, Enemy row = {.health = 1000, .body_size = 20}) {
        EnemyModel& enemy = Send(0, row);
        enemy.transform().SetPosition({x, y});
        enemy.monsterPathData.reset();
        return enemy;
    }
    // Both go through the same fight, each with a machine of its own.
    void AsHeroAndSoldier(bool shoots, const std::function<void(Fighter&)>& fight) {
        const auto prepare = [&](Fighter& unit) { unit.shoots = shoots; };
        for (const bool soldier : {false, true}) {
            SCOPED_TRACE(soldier ? "soldier" : "hero");
            Fighter& unit = soldier ? Fighter::Stand<NewAllyFsmController>({0, 0}, prepare)
                                    : Fighter::Stand<HeroFsmController>({0, 0}, prepare);
            fight(unit);
            // The soldier fights in the same battle as the hero before it, so enemies and the list
            // of allies are emptied between the rounds. A fight must not keep its unit, which is
            // destroyed here.
            BeatEverybody();
            battle.ListActiveAlly.clear();
            unit.object().Destroy();
        }
    }
};

}  // namespace

TEST_F(FriendlyUnits, AHeroFightsRestsAndGoesBackToItsPost) {
    EnemyModel& enemy = EnemyAt(1);
    Fighter& hero = Fighter::Stand<HeroFsmController>({0, 0});
    EXPECT_EQ(hero.State(), HeroMovetoTarget);
    // The enemy at 1 is struck from 0.5. The walk ends after 0.5 seconds, and the remaining 0.1 is
    // enough for the first blow.
    Pass(0.6f);  // half a unit away at one a second
    EXPECT_EQ(hero.State(), HeroMeleeAtk);
    EXPECT_NEAR(hero.transform().Position().x, 0.5f, 0.001f);
    EXPECT_EQ(hero.blows, 1) << "at once";
    Pass(1);
    EXPECT_EQ(hero.blows, 2);
    hero.played.clear();
    enemy.ReturnPool(0);
    // After one second the hero still rests at 0.5, and two more see the end of its rest. The way
    // back of 0.5 then fits into the last 0.6 seconds.
    Pass(1);
    EXPECT_EQ(hero.State(), HeroIdleForAWhile);
    Pass(2);
    EXPECT_EQ(hero.State(), HeroMove);
    EXPECT_EQ(hero.transform().LocalScale().x, -1) << "it looks where it goes";
    Pass(0.6f);
    EXPECT_EQ(hero.State(), HeroIdle);
    EXPECT_EQ(hero.transform().Position(), hero.post);
    EXPECT_EQ(hero.played, "idle run idle ");
}

TEST_F(FriendlyUnits, NobodyRestsWhileTheNextOneComesBy) {
    AsHeroAndSoldier(false, [&](Fighter& unit) {
        EnemyModel& enemy = EnemyAt(1);
        Pass(0.8f);
        enemy.ReturnPool(0);
        Pass(1);
        ASSERT_EQ(unit.State(), HeroIdleForAWhile);
        // The unit stands at 0.5, so this enemy is 0.3 away and within reach. The second blow
        // replaces what is left of the rest.
        EnemyAt(0.8f);
        Pass(0.5f);
        EXPECT_EQ(unit.blows, 2);
    });
}

TEST_F(FriendlyUnits, OfTwoWhoStrikeTheSameOneTakesTheNext) {
    // At 0.1 seconds both heroes are still walking, at 0.9 both are fighting. Either way the
    // second enemy must part them, but which of the two changes over is left open.
    for (const float later : {0.1f, 0.9f}) {  // on their way, and when they are there
        EnemyModel& enemy = EnemyAt(0.9f);
        Fighter &one = Fighter::Stand<HeroFsmController>({0, 0.2f}),
                &other = Fighter::Stand<HeroFsmController>({0, -0.2f});
        Pass(later);
        ASSERT_TRUE(one.GetCurrentTarget() == &enemy && other.GetCurrentTarget() == &enemy);
        EnemyModel& next = EnemyAt(0.8f);
        Pass(0.5f);
        EXPECT_NE(one.GetCurrentTarget(), other.GetCurrentTarget()) << later;
        enemy.ReturnPool(0);
        next.ReturnPool(0);
        battle.ListActiveAlly.clear();
        for (Fighter* fighter : {&one, &other}) fighter->object().Destroy();
    }
}

TEST_F(FriendlyUnits, AShooterKeepsItsTargetUntilThatComesClose) {
    EnemyModel& enemy = EnemyAt(1.5f);
    Fighter& hero = Fighter::Stand<HeroFsmController>({0, 0}, [](Fighter& unit) { unit.shoots = true; });
    Pass(0.1f);
    EXPECT_EQ(hero.shots, 1);
    EnemyAt(1.2f);  // nearer, but nobody interrupts a shooter
    Pass(1);
    EXPECT_EQ(hero.shots, 2);
    EXPECT_EQ(hero.GetCurrentTarget(), &enemy);
    // From 1.5, beyond the melee range of 1, the target comes inside it. The hero stops shooting,
    // so the count stays at 2, and strikes instead.
    enemy.transform().SetPosition({0.9f, 0});
    Pass(1.5f);
    EXPECT_EQ(hero.shots, 2);
    EXPECT_EQ(hero.blows, 1);
}

TEST_F(FriendlyUnits, AShooterLooksNowhereElseWhenItsTargetIsGone) {
    AsHeroAndSoldier(true, [&](Fighter& unit) {
        EnemyModel& enemy = EnemyAt(-1.5f);
        Pass(0.3f);
        enemy.ReturnPool(0);
        Pass(1);
        EXPECT_EQ(unit.State(), HeroIdleForAWhile);
        EXPECT_EQ(unit.transform().LocalScale().x, -1);
    });
}

TEST_F(FriendlyUnits, OrdersComeFirst) {
    struct Case {
        bool soldier;
        StateInputType earlier;
        EntityStateEnum then;
    };
    // The order leads to HeroMove unless the earlier input holds the unit. States are compared
    // right after both inputs, with no frame in between.
    for (const Case& order :
         {Case{false, StateInputType::SpecialState, HeroSpecialState},  // a hero finishes its skill first
          {true, StateInputType::SpecialState, HeroMove},
          {false, StateInputType::Die, HeroDie},
          {true, StateInputType::Die, HeroDie},
          {false, StateInputType::Disappear, HeroMove},  // it has no such state
          {true, StateInputType::Disappear, HeroDisappear}}) {
        Fighter& unit = order.soldier ? Fighter::Stand<NewAllyFsmController>({0, 0})
                                      : Fighter::Stand<HeroFsmController>({0, 0});
        unit.machine->OnInput(order.earlier);
        unit.machine->OnInput(StateInputType::UserAssignPosition, Vector3{2, 1});
        EXPECT_EQ(unit.State(), order.then) << order.soldier << int(order.earlier);
        EXPECT_EQ(unit.post, (Vector3{2, 1})) << "the post counts in any case";
    }
}

TEST_F(FriendlyUnits, AHeroObeysAnOrderWhenItsSkillIsOver) {
    Fighter& hero = Fighter::Stand<HeroFsmController>({0, 0});
    EXPECT_TRUE(hero.Perform("Bow", 0.5f));
    EXPECT_FALSE(hero.Perform("Wave", 3)) << "one after the other";
    // The order waits for the skill. Half a second of skill and one second of walking make 1.5,
    // and the last check comes after 1.9.
    hero.machine->OnInput(StateInputType::UserAssignPosition, Vector3{1, 0});
    Pass(0.4f);
    EXPECT_EQ(hero.State(), HeroSpecialState);
    Pass(1.5f);
    EXPECT_EQ(hero.State(), HeroIdle);
    EXPECT_EQ(hero.transform().Position(), (Vector3{1, 0}));
}

TEST_F(FriendlyUnits, ASoldierWakesUpFightsAtOnceAndLeavesForGood) {
    const auto appears = [](Fighter& unit) { unit.appears = true; };
    Fighter& calm = Fighter::Stand<NewAllyFsmController>({0, 0}, appears);
    EXPECT_EQ(calm.played, "appear ");
    Pass(0.82f);
    EXPECT_EQ(calm.State(), HeroIdle);
    EXPECT_EQ(Fighter::Stand<NewAllyFsmController>({0, 3}).State(), HeroIdle) << "nothing to show";

    EnemyAt(3);
    // With an enemy half a unit away the soldier goes for it at once, although it has an
    // appearance to play.
    Fighter& attacked = Fighter::Stand<NewAllyFsmController>({3.5f, 0}, appears);
    EXPECT_EQ(attacked.State(), HeroMovetoTarget);
    attacked.machine->OnInput(StateInputType::Die);
    Pass(0.9f);
    EXPECT_FALSE(attacked.returned);
    Pass(0.2f);
    EXPECT_TRUE(attacked.returned);
}

TEST_F(FriendlyUnits, NewcomersAreAnnouncedOnce) {
    class Listening : public NewHeroState {
    public:
        using NewHeroState::NewHeroState;
        int heard = 0;
        void OnInput(StateInputType input, const StateArgument&) override {
            heard += input == StateInputType::MonsterInAtkRange;
        }
    };
    struct Machine : EntityFSMController {
        explicit Machine(CharacterModel& unit) {
            AddState(HeroIdle, std::make_unique<Listening>(*this, unit));
            AddBackgroundState(std::make_unique<NewEntityDetectEnemyState>(*this, unit));
        }
    };
    EnemyModel& enemy = EnemyAt(0.5f);
    Fighter& unit = Fighter::Stand<Machine>({0, 0});
    const int& heard = static_cast<Listening*>(unit.machine->GetCurrentState())->heard;
    Pass(1);
    EXPECT_EQ(heard, 1);
    // At 3 the enemy is out of range. The 0.2 seconds let the detection notice that, or the return
    // would not count as a new arrival.
    enemy.transform().SetPosition({3, 0});
    Pass(0.2f);
    enemy.transform().SetPosition({0.5f, 0});
    Pass(1);
    EXPECT_EQ(heard, 2);
}
