/*
 * Plays short battles in simulated time and checks what the heroes' skills do in them: loss dealt,
 * armour, buffs, helpers and positions. A test puts heroes on the map by id, usually sets an enemy
 * near them, and provokes a skill by casting it, by calling OnAttack or OnHitEnemy directly, or by
 * hurting the hero. Pass then moves the clock on before the state is read, so the order of the
 * calls and the seconds between them are part of what is tested. Expected values come partly from
 * Says and Loss, partly from constants written here.
 */
#include <gmock/gmock.h>

#include "enemies/Lines.h"
#include "enemies/skills/SummoningBosses.h"
#include "heroes/Fixture.h"
#include "heroes/skills/WeaponStation.h"
#include "runtime/physics/Physics.h"
#include "runtime/scene/Pool.h"
#include "runtime/scene/Template.h"
#include "towers/barracks/AllyModel.h"
#include "towers/BulletModel.h"

using namespace varnholt;

namespace {

class SkillsTest : public HeroTest {
protected:
    // Puts the hero through one defeat and return; the tenth of a second afterwards lets the
    // battle run on with him awake before anything is read.
    static void Nap(HeroModel& hero) {
        Beat(hero);
        hero.Resurge();
        Pass(0.1f);
    }
    // Filters the active allies by their dynamic type, so heroes and other units in the list are
    // left out. The order is that of the list, and the pointers are only good while those units
    // exist.
    static std::vector<AllyModel*> Helpers() {
        std::vector<AllyModel*> helpers;
        for (CharacterModel* unit : Battle().ListActiveAlly)
            if (auto* helper = dynamic_cast<AllyModel*>(unit)) helpers.push_back(helper);
        return helpers;
    }
};

}  // namespace

TEST_F(SkillsTest, HelpersAreAPartOfTheirHeroAndStayForAWhile) {
    Enter({0, 2});
    for (const int id : {0, 2}) {
        Heroes().CastHeroSkillToAssignedPosition(id, {1, 1.5f});
        const std::vector<AllyModel*> helpers = Helpers();
        ASSERT_EQ(helpers.size(), 2u);
        EXPECT_EQ(helpers[0]->Id, 2000 + id);
        // The exchange reads the flag and clears it at once, so the second hero's cast has to set
        // it again by itself.
        EXPECT_TRUE(std::exchange(Battle().PlayerKnowHowToUseSkill, false)) << "no lesson is needed";
        const int percent = int(Says(id, 0, id == 0 ? 1 : 0));
        EXPECT_EQ(helpers[0]->GetMaxHp(), Hero(id).GetMaxHp() * percent / 100);
        EXPECT_NEAR(helpers[1]->transform().Position().x - helpers[0]->transform().Position().x, 0.6f, 0.01f)
            << "one beside the other";
        // Brackets the helpers' life: alive 13.9 seconds after the cast, dead at 14.2, and out of
        // the active list by 15.4. The empty list also matters for the next hero, whose count must
        // again be exactly two.
        Pass(13.9f, 0.05f);
        EXPECT_TRUE(helpers[0]->IsAlive);
        Pass(0.3f);
        EXPECT_FALSE(helpers[0]->IsAlive);
        Pass(1.2f);
        EXPECT_TRUE(Helpers().empty());
    }
}

TEST_F(SkillsTest, HelpersComeToTheRoadIfThePlayerTapsFarFromIt) {
    // Measures how far a place is from the position MonsterPathData finds for it, in the plane
    // only.
    const auto toRoad = [](const Vector3& place) {
        return Vector2(place - MonsterPathData(place).GetCurPos()).Length();
    };
    for (const int id : {0, 2}) {
        Enter({id});
        const Vector2 behindATower{0.2f, 0.4f};
        // Guards the premise: were this point close to the road, the check below would pass
        // without the helpers having been moved.
        ASSERT_GT(toRoad(behindATower), 0.8f);
        Heroes().CastHeroSkillToAssignedPosition(id, behindATower);
        const std::vector<AllyModel*> helpers = Helpers();
        ASSERT_EQ(helpers.size(), 2u);
        // The midpoint is measured because the two stand 0.6 apart, so either of them alone may be
        // about 0.3 off the road.
        EXPECT_LT(toRoad((helpers[0]->transform().Position() + helpers[1]->transform().Position()) * 0.5f),
                  0.1f);
    }
}

// Whatever wakes a hero, his skills hear of each event once.
TEST_F(SkillsTest, ListenOnceHoweverOftenTheirHeroSleeps) {
    Enter({0, 2});
    for (const int id : {0, 2}) {
        HeroModel& hero = Hero(id);
        EnemyModel& enemy = Face(hero);
        hero.OnSpecialState();
        // The loss from a single special state before any nap is the yardstick. If waking
        // subscribed the skills again, three naps would make the later loss a multiple of it.
        const int once = TakeLoss(enemy);
        EXPECT_GT(once, 0);
        for (int i = 0; i < 3; ++i) Nap(hero);
        hero.OnSpecialState();
        EXPECT_EQ(TakeLoss(enemy), once);
        enemy.ReturnPool(0);
    }
}

TEST_F(SkillsTest, PipIsHarderToHurtTheMoreAreWatching) {
    Enter({0});
    HeroModel& hero = Hero(0);
    const HeroHealthController& health = *hero.heroHealthController;
    // Gives the armour gained over the hero's base, in whole percent. Current armour is a fraction
    // and the original parameter a percentage, so 0.30 against an original 20 would give 10;
    // lround keeps float error from dropping a point. The half second lets the skill notice a
    // changed crowd first.
    const auto armour = [&] {
        Pass(0.5f);
        EXPECT_EQ(health.CurrentMagicArmor(), health.CurrentPhysicsArmor());
        return std::lround(health.CurrentPhysicsArmor() * 100) - hero.OriginalParameter.armor_physics;
    };
    const long ribs = std::lround(Says(0, 2));
    EXPECT_EQ(armour(), ribs);
    std::vector<EnemyModel*> crowd{&Face(hero)};
    EXPECT_EQ(armour(), ribs + std::lround(Says(0, 3)));
    // Makes seven enemies in all, enough to reach the upper limit of 25 on top of the constant
    // part.
    for (int i = 0; i < 6; ++i) crowd.push_back(&Face(hero, {1.2f, 0}));
    EXPECT_EQ(armour(), ribs + 25) << "not more, however many there are";
    for (EnemyModel* enemy : crowd) enemy->ReturnPool(0);
    EXPECT_EQ(armour(), ribs);
    // Coming back must not add the constant part a second time.
    Nap(hero);
    EXPECT_EQ(armour(), ribs);
}

TEST_F(SkillsTest, PipWheelsThroughTheCrowd) {
    Enter({0});
    HeroModel& hero = Hero(0);
    EnemyModel &first = Face(hero), &second = Face(hero, {-0.8f, 0}), &far = Face(hero, {2, 0});
    int wheels = 0;
    for (int i = 0; i < 200; ++i) {
        hero.OnAttack();
        // The wheel comes by chance; an attack that did not start a special state is not counted.
        if (hero.IsEmptySpecialState()) continue;
        ++wheels;
        // Takes away whatever was lost before, so that the readings below hold the wheel's blows
        // alone.
        for (EnemyModel* enemy : {&first, &second, &far}) TakeLoss(*enemy);
        Pass(1.6f);
        // Rounding shifts a blow by at most a half, so six blows may differ from the unrounded
        // total by 3.
        EXPECT_NEAR(TakeLoss(second), Loss(Says(0, 1)), 3) << "rounded for each of six blows";
        EXPECT_EQ(TakeLoss(far), 0);
    }
    // 200 attacks at 18 percent give 36 on average with a standard deviation of about 5.4, so the
    // margin of 15 seldom fails by bad luck.
    EXPECT_NEAR(float(wheels), 36, 15) << "18 percent of the attacks";
}

TEST_F(SkillsTest, WrenSendsAThunderstorm) {
    Enter({1});
    EnemyModel& enemy = Face(Hero(1));
    Hero(1).SetEnabled(false);  // she does not shoot
    const Vector2 place = enemy.transform().Position();
    Heroes().CastHeroSkillToAssignedPosition(1, place);
    Pass(0.3f);
    EXPECT_EQ(TakeLoss(enemy), 0) << "on its way";
    Pass(3);
    const int loss = TakeLoss(enemy);
    const int letter = Loss(Says(1, 0));
    // Letters that hit do equal loss, so the total must divide evenly and the quotient is the
    // number of hits.
    EXPECT_EQ(loss % letter, 0);
    EXPECT_THAT(loss / letter, testing::AllOf(testing::Ge(3), testing::Le(9)))
        << "nine letters, not all of them near";
}

TEST_F(SkillsTest, WrenShootsFasterForAWhileAndTwiceAsHardMoreOften) {
    Enter({1});
    HeroModel& hero = Hero(1);
    EXPECT_EQ(hero.heroAttackController->CurrentCriticalStrikeChance, 5);
    Face(hero, {2.5f, 0});
    Pass(1);
    EXPECT_FLOAT_EQ(hero.GetAtkCooldownDuration(), 0.55f);
    EXPECT_EQ(float(hero.heroAttackController->CurrentCriticalStrikeChance), 5 + Says(1, 1));
    // With d for the value of Says(1, 2), the readings come after 1, 1 + d, 5 + d and 8 + d
    // seconds. The quick spell must be over at the second and third and have begun anew by the
    // last.
    Pass(Says(1, 2));
    EXPECT_FLOAT_EQ(hero.GetAtkCooldownDuration(), 1);
    Pass(4);
    EXPECT_FLOAT_EQ(hero.GetAtkCooldownDuration(), 1) << "the post leaves every 12 seconds";
    Pass(3);
    EXPECT_FLOAT_EQ(hero.GetAtkCooldownDuration(), 0.55f);
}

TEST_F(SkillsTest, WrensCopiesSlowOneEnemyEach) {
    Enter({1});
    HeroModel& hero = Hero(1);
    hero.SetEnabled(false);
    // Two enemies within reach and one outside it: the copies must spread over the first two and
    // leave the third alone.
    EnemyModel &near = Face(hero, {1, 0}), &far = Face(hero, {2, 0}), &beyond = Face(hero, {4, 0});
    int volleys = 0;
    for (int i = 0; i < 100; ++i) {
        hero.OnAttack();
        Pass(1, 0.05f);
        float slow = 0;
        // A slowed near enemy is the sign that this attack sent out copies; other attacks are
        // skipped.
        if (!near.buffsHolder->TryGetBuffValue("Slow", slow)) continue;
        ++volleys;
        EXPECT_EQ(slow, Says(1, 3));
        EXPECT_TRUE(far.buffsHolder->ContainsBuffKey("Slow"));
        EXPECT_FALSE(beyond.buffsHolder->ContainsBuffKey("Slow"));
        // Lets the slowing run out before the next attack, or one volley would be counted twice.
        Pass(2.5f, 0.05f);
    }
    EXPECT_NEAR(volleys, 15, 10);
    EXPECT_EQ(TakeLoss(near) % Loss(36), 0);
}

TEST_F(SkillsTest, EverybodySmellsTheFreshBread) {
    Enter({4});
    ReadWriteDataHero::Instance().UnlockHero(3);
    Begin(1, {4, 3});
    Pass(0.1f);
    const int blow = Hero(4).OriginalParameter.attack_physics_max,
              spell = Hero(3).OriginalParameter.attack_magic_max;
    // The bonus comes and goes, so the highest value seen in 25 seconds is kept. A bonus that
    // piled up on itself would push this maximum above 9.
    int mostBlow = 0, mostSpell = 0;
    for (int i = 0; i < 50; ++i) {
        Pass(0.5f, 0.05f);
        mostBlow = std::max(mostBlow, Hero(4).heroAttackController->atkPhysicsMax);
        mostSpell = std::max(mostSpell, Hero(3).heroAttackController->atkMagicMax);
    }
    EXPECT_EQ(mostBlow, blow + 9);
    EXPECT_EQ(mostSpell, spell + 9);
}

TEST_F(SkillsTest, HumbertShutsHisVisorWhenHeIsHurt) {
    Enter({2});
    HeroModel& hero = Hero(2);
    const HeroHealthController& health = *hero.heroHealthController;
    const float normal = health.CurrentPhysicsArmor();
    hero.ChangeHealth(10, 0, 0);
    Pass(0.1f);
    EXPECT_FLOAT_EQ(health.CurrentPhysicsArmor(), normal) << "not yet: it rests 12 seconds first";
    // Completes the first rest, so the same small hurt that did nothing before now raises the
    // armour.
    Pass(12);
    hero.ChangeHealth(10, 0, 0);
    EXPECT_FLOAT_EQ(health.CurrentPhysicsArmor(), normal + Says(2, 1) / 100);
    Pass(6.1f);
    EXPECT_FLOAT_EQ(health.CurrentPhysicsArmor(), normal);

    // With the 6.1 seconds above this makes 12.1 since the visor shut, so the skill has rested
    // again and only the defeat itself can keep the buff away.
    Pass(6);
    Beat(hero);
    Pass(1);
    EXPECT_FALSE(hero.buffsHolder->ContainsBuffKey("IncreaseArmorPhysics"))
        << "the last blow does not help him";
}

TEST_F(SkillsTest, HumbertsFourthBlowLandsTwiceAndThenComesThePan) {
    Enter({2});
    HeroModel& hero = Hero(2);
    hero.SetEnabled(false);  // he strikes when the test says so
    HeroAttackController& attack = *hero.heroAttackController;
    // Equal limits take the chance out of the damage, so loss divided by Loss(100) is the number
    // of blows that landed.
    attack.atkPhysicsMin = attack.atkPhysicsMax = 100;
    EnemyModel& enemy = Face(hero);
    std::string blows;
    // Eight strikes cover two full rounds of four, which shows that the count starts over after
    // the double blow.
    for (int i = 0; i < 8; ++i) {
        hero.OnHitEnemy();
        blows += std::to_string(TakeLoss(enemy) / Loss(100)) + " ";
    }
    EXPECT_EQ(blows, "1 1 1 2 1 1 1 2 ");
    EXPECT_EQ(Says(2, 2), 4);

    EnemyModel& other = Face(hero, {-0.8f, 0});
    Pass(20, 0.05f);
    TakeLoss(other);
    hero.OnHitEnemy();
    // The landing falls between 0.4 and 0.5 seconds after the strike, and the slowing of the
    // second enemy marks it.
    Pass(0.4f);
    EXPECT_FALSE(other.buffsHolder->ContainsBuffKey("Slow")) << "he is still in the air";
    Pass(0.1f);
    EXPECT_TRUE(other.buffsHolder->ContainsBuffKey("Slow"));
}

// Also when long frames make her late.
TEST_F(SkillsTest, MissSootSkipsBackFromHerOpponentOnly) {
    Enter({7});
    HeroModel& hero = Hero(7);
    Battle().IsGameStart = true;
    Pass(60, 0.05f);
    hero.SetEnabled(false);
    const Vector3 post = hero.transform().Position();
    EnemyModel& beaten = Face(hero);
    // The opponent is gone and back in the pool, though the hero may have met it a moment ago; she
    // must not skip away from what is left of it.
    beaten.Dead();
    beaten.ReturnPool(0);
    Pass(0.1f);
    hero.heroHealthController->SetCurrentHealth(hero.GetMaxHp() / 10);
    hero.ProcessDamage(DamageType::Range, {.physicsDamage = 1});
    Pass(1);
    EXPECT_EQ(hero.transform().Position(), post) << "nobody is there any more";
    Face(hero);
    // The same hurt with a living opponent must work at once, so the failed attempt may not have
    // used up the skill.
    hero.ProcessDamage(DamageType::Range, {.physicsDamage = 1});
    Pass(1);
    EXPECT_LT(hero.transform().Position().x, post.x - 0.5f);
}

// Where she lands she waits for the next one: not beside the road, nor outside the picture.
TEST_F(SkillsTest, MissSootSkipsBackAlongTheRoad) {
    Enter({7});
    HeroModel& hero = Hero(7);
    Battle().IsGameStart = true;
    for (const Vector3& corner : LineManager::Current->GetLine(0, 0).path) {
        // Time for the skill to be ready again before each corner, passed in coarse frames.
        Pass(25, 0.25f);
        hero.transform().SetPosition(corner);
        // The enemy stands on the side nearer the middle of the map, so skipping straight away
        // from it would lead towards the edge of the picture.
        EnemyModel& enemy = Face(hero, {corner.x > 0 ? -0.6f : 0.6f, 0});
        hero.heroHealthController->SetCurrentHealth(hero.GetMaxHp() / 10);
        hero.ProcessDamage(DamageType::Range, {.physicsDamage = 1});
        // Read without letting time pass: the new post is already assigned when the damage has
        // been dealt, before she gets there.
        const Vector3 post = hero.GetAssignedPosition();
        EXPECT_NEAR(Distance(post, corner), 1, 0.01f);
        EXPECT_TRUE(Physics::At(post, "Map").HasTag("Road")) << post.x << " " << post.y;
        enemy.ReturnPool(0);
    }
}

TEST_F(SkillsTest, CinderComesHomeFromHerSweepAndObeys) {
    Enter({11});
    HeroModel& hero = Hero(11);
    // Short and long frames are both tried, and the position is compared exactly, so overshooting
    // the post in a long step would show.
    for (const float frame : {0.02f, 0.07f})
        for (const Vector2 post : {Vector2{1, 1.5f}, Vector2{-1, 1.5f}}) {
            Heroes().CastHeroSkillToAssignedPosition(11, {0, 0});
            Pass(2, frame);
            Heroes().MoveHeroToAssignedPosition(11, post);
            Pass(5, frame);
            EXPECT_EQ(hero.curState, EntityStateEnum::HeroIdle) << frame;
            EXPECT_EQ(Vector2(hero.transform().Position()), post) << frame;
        }
}

TEST_F(SkillsTest, MissSootMayLeaveThroughHerWindowWhileSheSkipsBack) {
    Enter({7});
    HeroModel& hero = Hero(7);
    Battle().IsGameStart = true;
    Pass(17, 0.05f);
    Face(hero);
    hero.heroHealthController->SetCurrentHealth(hero.GetMaxHp() / 10);
    hero.ProcessDamage(DamageType::Range, {.physicsDamage = 1});
    Pass(0.2f);
    // Makes sure that the cast below really falls into the middle of the skip.
    ASSERT_TRUE(hero.IsSpecialState);
    const Vector3 far = hero.transform().Position() - Vector3{4, 0};
    Heroes().CastHeroSkillToAssignedPosition(7, far);
    Pass(2);
    // An exact match: nothing left over from the skip may carry her on after she has arrived.
    EXPECT_EQ(hero.transform().Position(), far);
}

// They stand farther away than everybody else.
TEST_F(SkillsTest, BossesGetForksSteamAndFireToo) {
    constexpr int kOldGrudge = 7, kLordBluster = 16;
    for (const int boss : {kOldGrudge, kLordBluster}) {
        Enter({10, 11});
        for (const auto& [id, skills] :
             {std::pair{10, std::set<std::string>{"Passive0", "Passive1", "Run"}}, {11, {"Passive0"}}}) {
            HeroModel& hero = Hero(id);
            EnemyModel& enemy = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(boss, 0);
            // Sets the boss on the path at the hero's own place, which saves its walk from the
            // gate.
            enemy.SetPath(MonsterPathData(hero.transform().Position()));
            if (auto* guests = enemy.GetComponent<LogicBoss1>()) guests->SetEnabled(false);
            std::set<std::string> seen;
            for (int i = 0; i < 200; ++i) {
                Pass(0.1f);
                // Both sides are healed every tenth of a second, so neither falls during the 20
                // seconds and all skills get their chance.
                hero.RestoreHealth();
                enemy.healthController->SetCurrentHealth(enemy.healthController->OriginHealth);
                if (hero.IsSpecialState) seen.insert(hero.GetSpecialStateAnimationName());
            }
            // The sets must be equal: a skill that never came fails the test, and so does an
            // unexpected one.
            EXPECT_EQ(seen, skills) << id << " against " << boss;
            enemy.ReturnPool(0);
        }
    }
}

// Of the fifth map.
TEST_F(SkillsTest, NobodyIsPushedBackIntoTheHollowLog) {
    Enter({9});
    Begin(4, {9});
    Battle().IsGameStart = true;
    Pass(6, 0.05f);
    HeroModel& hero = Hero(9);
    hero.SetEnabled(false);
    EnemyModel& enemy = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(0, 0);
    // Waits first until the enemy is inside and then until it is out again, for at most 20 seconds
    // each.
    for (const bool inTheLog : {true, false})
        for (int i = 0; i < 400 && enemy.IsInTunnel != inTheLog; ++i) Pass(0.05f, 0.05f);
    // The x where it came out. It then walks on for 0.3 seconds, so the push starts just beyond
    // the opening and would reach back inside if nothing stopped it.
    const float wayOut = enemy.transform().Position().x;
    Pass(0.3f);
    hero.transform().SetPosition(enemy.transform().Position());
    hero.OnHitEnemy();
    Pass(0.6f);
    EXPECT_EQ(enemy.GetFSMController()->GetCurrentStateEnum(), EntityStateEnum::EnemySpecialState);
    Pass(1.5f);
    EXPECT_GT(enemy.transform().Position().x, wayOut - 0.25f) << "it stays in the opening";
}

TEST_F(SkillsTest, WhoeverIsPushedBackGoesAsFarInLongFrames) {
    for (const float frame : {0.02f, 0.07f})
        for (const int id : {8, 9}) {
            Enter({id});
            Battle().IsGameStart = true;
            HeroModel& hero = Hero(id);
            hero.SetEnabled(false);  // strikes when the test says so
            Pass(5.8f, 0.05f);
            EnemyModel& enemy = Face(hero);
            const Vector3 from{0, -1.9f};
            enemy.SetPath(MonsterPathData(from));
            hero.transform().SetPosition(from);
            hero.OnHitEnemy();
            Pass(3, frame);
            // Hero 8 pushes a fixed distance, while the push of hero 9 grows with the enemy's own
            // speed. The margin of 0.03 is the same for both frame lengths, so a long last step
            // may not add distance.
            const float way = id == 8 ? 1.25f : 1.8f * InUnits(enemy.OriginalParameter.speed);
            EXPECT_NEAR(Distance(enemy.transform().Position(), from), way, 0.03f) << id << " " << frame;
            EXPECT_EQ(enemy.GetFSMController()->GetCurrentStateEnum(), EntityStateEnum::EnemySpecialState)
                << "and neither walks nor fights meanwhile";
        }
}

TEST_F(SkillsTest, PrivetsFlowerpotsSpitTheWayTheyLook) {
    Enter({9});
    Battle().IsGameStart = true;
    Hero(9).SetEnabled(false);
    const Vector3 enemy = Face(Hero(9)).transform().Position();
    for (const float side : {-1.f, 1.f}) {
        SceneObject& pot = Pool::For(Template::Load("Towers/WeaponStation")).Take(enemy + Vector3{side, 0});
        pot.GetComponent<WeaponStation>()->InitFromHero(9, 1, 0.1f, 2, 9);
        const BulletModel* pea = nullptr;
        // Looks after every short frame, for 2 seconds at most, to catch the pea while it is still
        // close to the pot.
        for (int i = 0; i < 100 && !pea; ++i) {
            Pass(0.02f);
            pea = SceneObject::FindFirst<BulletModel>();
        }
        ASSERT_TRUE(pea);
        // With side -1 the pot stands left of the enemy, so the pea must be to the right of the
        // pot: a positive difference times -1 is below zero. Side 1 mirrors this.
        EXPECT_LT((pea->transform().Position().x - pot.Position().x) * side, 0) << "out of its mouth";
        // The pot goes and a second passes, so that no old pea is found in the next round.
        pot.Destroy();
        Pass(1);
    }
}
