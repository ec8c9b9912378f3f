/*
 * Puts enemies with special skills on a test field and checks which damage they let through and
 * what they do to soldiers, heroes and towers. Live sends the enemy, the helpers and Build set up
 * those around it, and Pass lets time run so that the skill can act. The tests run with the
 * parameters 1 and 2, so they see an enemy in its first life and again after one of the same id
 * was beaten; state that outlives a death would make the second run fail. Many checks lie just
 * before and just after an effect, so the waits hang on the timing of the skills.
 */
#include "enemies/skills/SealTowers.h"
#include "heroes/HeroModel.h"
#include "runtime/animation/Animator.h"
#include "runtime/scene/Pool.h"
#include "towers/barracks/AllyModel.h"
#include "towers/barracks/SpawnAlly.h"
#include "towers/Towers.h"
#include "units/Fighter.h"

using namespace varnholt;

namespace {

constexpr CharacterType kTower = CharacterType::Tower, kAlly = CharacterType::Ally;

// A hero without his figure and skills.
class PlainHero : public HeroModel {
public:
    int taken = 0;  // of magic

    // Only the magic part is added up and no health is lost, so a hero can be hit over and over
    // and still tells the exact sum.
    void ProcessDamage(DamageType, const CommonAttackDamage& damage) override { taken += damage.magicDamage; }
    void Dead() override { IsAlive = false; }
    float GetRangerRange() const override { return 1; }

protected:
    // The base version is not called, so the hero is made alive and entered among the active
    // allies by hand. A skill that looks for its victims in that list could not find him
    // otherwise.
    void OnCreate() override {
        IsAlive = true;
        GameData::Instance().ListActiveAlly.push_back(this);
    }
    void OnStart() override {}
};

// Enemies are used again and again: all that a skill does it does in the first life and in the second.
class EnemySkillLives : public Towers, public testing::WithParamInterface<int> {
protected:
    // The health is far above the few hundred points that the damage tests take, so nobody is
    // beaten by accident and a loss can be read as a plain difference.
    static inline const Enemy kRow{.health = 100'000, .speed = 8, .lifeCount = 1};

    // With parameter 1 the loop is skipped. With 2 an enemy is sent, its health is set to 0 and
    // three seconds pass in which it can leave the field; then the one under test comes. Note that
    // this costs three seconds of game time in the second run.
    EnemyModel& Live(int id, const Enemy& row = kRow) {
        for (int life = 1; life < GetParam(); ++life) {
            Send(id, row).healthController->SetCurrentHealth(0);
            Pass(3, 0.1f);
        }
        return Send(id, row);
    }
    // Returns what the hit really took, after armour and skills had their say. A result of 0 means
    // that it was kept off altogether.
    static int Hit(EnemyModel& enemy, CommonAttackDamage damage) {
        const int before = enemy.healthController->CurrentHealth();
        enemy.healthController->ChangeHealth(damage);
        return before - enemy.healthController->CurrentHealth();
    }
    static int HitFrom(EnemyModel& enemy, CharacterType source, int sourceId) {
        return Hit(enemy, {.physicsDamage = 100, .damageSource = source, .sourceId = sourceId});
    }

    // They stay where they are, whoever comes by.
    static Fighter& Stand(Vector2 place) {
        return Fighter::Stand<HeroFsmController>(place, [](Fighter& unit) { unit.meleeRange = 0; });
    }
    // Gives a true AllyModel where a test needs his health or his way back to the pool. Place and
    // health are set before he is made active, so that nobody meets him half prepared.
    static AllyModel& StandSoldier(Vector2 place) {
        Hero row;
        row.health = 1000;
        AllyModel& soldier = SpawnAlly::Instance().Get(1, 0);
        soldier.transform().SetPosition(place);
        soldier.InitFromHero(row, 1, 1000);
        soldier.SetActive(true);
        return soldier;
    }
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Life, EnemySkillLives, testing::Values(1, 2));

TEST_P(EnemySkillLives, OneTakesNoHarmFromArchersAndMagesWhileItWalks) {
    EnemyModel& enemy = Live(17);
    Pass(0.1f);
    EXPECT_EQ(HitFrom(enemy, kTower, 0), 0);
    EXPECT_EQ(Hit(enemy, {.magicDamage = 100, .damageSource = kTower, .sourceId = 43}), 0);
    EXPECT_EQ(HitFrom(enemy, kTower, 42), 100) << "a gun";
    EXPECT_EQ(HitFrom(enemy, CharacterType::Hero, 0), 100);
    Pass(1.2f);
    EXPECT_EQ(Pool::Find("ColdShield")->FreeCount(), 1) << "one shield for both, and it has gone";

    // The special attack stops its walk. The same hit from tower 0 that took nothing before must
    // now take its full 100.
    enemy.ToSpecialAttack(1);
    Pass(0.1f);
    EXPECT_EQ(HitFrom(enemy, kTower, 0), 100) << "it stands";
}

TEST_P(EnemySkillLives, FencersHitItTwiceAsHardOnceASecondAndOftenThroughItsArmour) {
    Enemy row = kRow;
    // Armour of 50 halves a hit of 100 to 50. A fencer's doubled hit then takes 100, or 200 if it
    // also goes through the armour.
    row.armor_physics = 50;
    EnemyModel& enemy = Live(17, row);
    int pierced = 0;
    for (int i = 0; i < 40; ++i) {
        const int loss = HitFrom(enemy, kAlly, 4041);
        EXPECT_TRUE(loss == 100 || loss == 200) << loss;
        pierced += loss == 200;
        // This hit follows at once, within the second, so it is neither doubled nor piercing. The
        // pause of 1.1 seconds below makes the next round count again.
        EXPECT_EQ(HitFrom(enemy, kAlly, 4041), 50) << "too soon";
        Pass(1.1f, 0.1f);
    }
    // The bounds lie evenly around 30 of 40 and leave room for chance.
    EXPECT_GT(pierced, 22);
    EXPECT_LT(pierced, 38);
    // More than a second has passed since the last hit, so the plain 50 comes from the other
    // source id and not from the pause.
    EXPECT_EQ(HitFrom(enemy, kAlly, 4031), 50) << "others";
}

TEST_P(EnemySkillLives, EachThrowerFearsOneTower) {
    EnemyModel& bomber = Live(22);
    const auto magic = [&](int sourceId) {
        return Hit(bomber, {.magicDamage = 100, .damageSource = kTower, .sourceId = sourceId});
    };
    EXPECT_EQ(magic(43), 210);
    EXPECT_EQ(magic(33), 100);
    EXPECT_EQ(magic(40), 100);
    EXPECT_EQ(HitFrom(bomber, kTower, 43), 100) << "not magic";

    EnemyModel& looker = Live(23);
    EXPECT_EQ(HitFrom(looker, kTower, 40), 300);
    EXPECT_EQ(HitFrom(looker, kTower, 30), 100);
    EXPECT_EQ(HitFrom(looker, kTower, 43), 100);
    EXPECT_EQ(HitFrom(looker, kAlly, 40), 100);
    // The lambda still aims at the bomber, not at the looker. Its 210 must be the same as before,
    // although another enemy with a skill of this sort has come and been hit meanwhile.
    EXPECT_EQ(magic(43), 210) << "each hears of the other's hits";
}

TEST_P(EnemySkillLives, BombsFallAmongSoldiers) {
    Enemy row = kRow;
    // The upper end is never drawn, so 10 to 11 means exactly 10 for each hit.
    row.attack_physics_min = 10;
    row.attack_physics_max = 11;
    const EnemyModel& bomber = Live(22, row);
    // Seen from the soldier, the neighbour is 0.8 away and the other one 2, which is out of reach
    // of the blast.
    const Fighter &other = Stand({-3.5f, 1}), &neighbour = Stand({-3.5f, -1.8f});
    Fighter &late = Stand({3, 0}), &quick = Stand({-3.2f, -1.2f});
    const AllyModel& soldier = StandSoldier({-3.5f, -1});
    Pass(0.8f);
    EXPECT_EQ(bomber.curState, EntityStateEnum::EnemySpecialState) << "nobody throws while he walks";
    // The two change places while the bomb flies. Who is hurt depends on where they stand as it
    // lands: late is then 0.3 from the soldier and loses 10, quick is far off and loses nothing.
    late.transform().SetPosition({-3.2f, -1});
    quick.transform().SetPosition({3, 0});
    EXPECT_EQ(soldier.GetCurHp(), 1000) << "it is in the air";
    Pass(0.4f);
    EXPECT_EQ(soldier.GetCurHp(), 990);
    EXPECT_EQ(neighbour.taken, 10);
    EXPECT_EQ(late.taken, 10);
    EXPECT_EQ(quick.taken, 0);
    EXPECT_EQ(other.taken, 0) << "as near to the enemy, but no soldier";
    // This reaches 4.9 seconds, still with one bomb landed; the wait after it reaches 6.4, by
    // which time the second has come down.
    Pass(3.7f);
    EXPECT_EQ(soldier.GetCurHp(), 990);
    Pass(1.5f);
    EXPECT_EQ(soldier.GetCurHp(), 980) << "the next one";
}

TEST_P(EnemySkillLives, ABombFindsWhoeverWalksAwayWhileItIsTakenOut) {
    Enemy row = kRow;
    row.attack_physics_min = 10;
    row.attack_physics_max = 11;
    Live(22, row);
    Fighter& walker = Stand({-3.5f, -1});
    Pass(0.3f);
    // He moves 2.5 units after 0.3 seconds. Were the aim taken at the start, the bomb would fall
    // where he stood and miss him.
    walker.transform().SetPosition({-3.5f, 1.5f});
    Pass(1);
    EXPECT_EQ(walker.taken, 10);
}

TEST_P(EnemySkillLives, ABombIsGoneWithItsThrower) {
    EnemyModel& enemy = Live(22);
    Stand({-3.5f, 0});
    Pass(0.6f);
    // The bomb has to be out at this moment, or finding it in the pool at the end would prove
    // nothing.
    ASSERT_EQ(Pool::Find("enemy_22_bullet")->FreeCount(), 0);
    enemy.ReturnPool(0);
    Pass(0.1f);
    EXPECT_EQ(Pool::Find("enemy_22_bullet")->FreeCount(), 1);
}

TEST_P(EnemySkillLives, SoldiersFaintAtALookAndHeroesBearIt) {
    Enemy row = kRow;
    row.attack_magic_min = 40;
    row.attack_magic_max = 41;
    const EnemyModel& enemy = Live(23, row);
    PlainHero& hero = SceneObject::Create("hero").AddComponent<PlainHero>();
    hero.transform().SetPosition({-3.5f, 0});
    AllyModel& soldier = StandSoldier({-3.5f, -0.2f});
    Pass(0.5f);
    EXPECT_EQ(enemy.curState, EntityStateEnum::EnemySpecialState);
    EXPECT_TRUE(soldier.IsAlive);
    Pass(0.2f);
    EXPECT_FALSE(soldier.IsAlive);
    EXPECT_TRUE(Pool::IsParked(soldier.object()));
    EXPECT_EQ(hero.taken, 0);
    Pass(7);
    // Exactly one look has reached him, and only after the soldier was gone: 40 points of magic,
    // which he survives.
    EXPECT_EQ(hero.taken, 40);
    EXPECT_TRUE(hero.IsAlive);
}

TEST_P(EnemySkillLives, ABarracksSendsOthersForThoseWhomAMoodTakes) {
    SetRows({.reload = 1000, .attackRangeMax = 160, .unit_health = 1000, .unit_moveSpeed = 400});
    Build(1);
    // A reference to the live list, so its size is read anew at every step below.
    const std::vector<CharacterModel*>& soldiers = battle.ListActiveAlly;
    for (const int id : {23, 25}) {
        EnemyModel& enemy = Live(id);
        enemy.SetPath(MonsterPathData(Vector3{-1, 0}));
        Pass(2.5f);
        const size_t all = soldiers.size();
        // Waits up to 200 seconds and stops at the first step that leaves a soldier missing.
        for (int i = 0; i < 4000 && soldiers.size() == all; ++i) Pass(0.05f, 0.05f);
        EXPECT_LT(soldiers.size(), all) << id;
        // The enemy has to go first, or it could take the replacement too and the count might
        // never be full again.
        enemy.ReturnPool(0);
        Pass(2);
        EXPECT_EQ(soldiers.size(), all) << id;
    }
}

TEST_P(EnemySkillLives, OneHushesTheTowersNearIt) {
    TowerModel &near = Build(0, 0, 0), &far = Build(2, 0, 1);
    EnemyModel& enemy = Live(26);
    const auto& skill = *enemy.GetComponent<LogicEnemySkillSealTowers>();
    enemy.SetPath(MonsterPathData(Vector3{-2.3f, 0}));
    // The times are read from the skill, so the test follows them if they change. The cosy starts
    // after the cool-down and the silence sets in between 0.3 and 0.7 seconds later.
    Pass(skill.coolDownTime + 0.3f);
    EXPECT_EQ(enemy.curState, EntityStateEnum::EnemySpecialState);
    EXPECT_FALSE(near.IsSilent) << "the cosy is on its way";
    Pass(0.4f);
    EXPECT_TRUE(near.IsSilent);
    EXPECT_FALSE(far.IsSilent);
    Pass(skill.effectTime);
    EXPECT_FALSE(near.IsSilent);
    EXPECT_EQ(Pool::Find("TowerCosy")->FreeCount(), 1);
}

TEST_P(EnemySkillLives, ItHushesNoMoreThanItCanAndOnlyOnItsWay) {
    const TowerModel &first = Build(0, 0, 0), &second = Build(2, 0, 1);
    EnemyModel& enemy = Live(26);
    auto& skill = *enemy.GetComponent<LogicEnemySkillSealTowers>();
    skill.maxTowers = 1;
    enemy.SetPath(MonsterPathData(Vector3{1, 0}));
    // The stun outlasts the cool-down by two seconds. The first check comes one second before it
    // ends, with the skill long ready; the second comes one second after, which leaves time for
    // the cosy to arrive.
    enemy.ProcessEffect(BuffKeysToEnemy::STUN, 100, skill.coolDownTime + 2, DamageFXType::Stun);
    Pass(skill.coolDownTime + 1, 0.1f);
    EXPECT_FALSE(first.IsSilent || second.IsSilent) << "it stands";
    Pass(2);
    EXPECT_TRUE(first.IsSilent);
    EXPECT_FALSE(second.IsSilent);
}

// Eight who come one after the other, past a tower that stands alone.
TEST_P(EnemySkillLives, ManyTogetherLeaveATowerABreak) {
    const TowerModel& tower = Build(0, 0, 0);
    // They come 1.7 seconds apart in the first run, but 4.7 in the second, as Live then spends
    // three seconds on an earlier life.
    for (int i = 0; i < 8; ++i) {
        Live(26).SetPath(MonsterPathData(Vector3{-1, 0}));
        Pass(1.7f, 0.1f);
    }
    // The first is the present stretch of silence and falls back to 0 when the tower is heard, the
    // second is the longest stretch, the third the sum of all.
    float silent = 0, longest = 0, whole = 0;
    for (int i = 0; i < 300; ++i) {
        Pass(0.1f, 0.1f);
        silent = tower.IsSilent ? silent + 0.1f : 0;
        longest = std::max(longest, silent);
        if (tower.IsSilent) whole += 0.1f;
    }
    EXPECT_LT(longest, 5);
    EXPECT_GT(whole, 8);
    EXPECT_LT(whole, 18) << "of 30 seconds";
}

// At first somebody holds her by the skirts, also as she takes off.
TEST_P(EnemySkillLives, TheLastBossFliesAndCallsTenTimesBeforeSheGoesHome) {
    Enemy row = kRow;
    row.speed = 160;
    row.isBoss = true;
    EnemyModel& boss = Live(25, row);
    const Animator& animator = *boss.GetComponent<Animator>();
    const SceneObject& owl = *boss.object().FindChild("Owl");
    std::map<std::string, int> played;
    int most = 0, strolls = 0, unseen = 0;
    float longest = 0, nearest = 9, farthest = -9;
    std::string last;
    for (int i = 0; i < 6000 && battle.IsListActiveEnemyContainThis(&boss); ++i) {
        if (animator.State() != last) {
            // Counts a state once when it begins, however many steps it lasts, because last takes
            // the new name in the same line.
            ++played[last = animator.State()];
            if (last == "TurnToBoss") {
                nearest = std::min(nearest, boss.transform().Position().x);
                farthest = std::max(farthest, boss.transform().Position().x);
            }
        }
        most = std::max(most, battle.TotalEnemy);
        // For the first 50 seconds a special state of 0.2 seconds is asked for at every step of
        // 0.05, so the interruptions overlap. Her flights and calls must still come out complete
        // in the counts below.
        if (i < 1000) {
            boss.SetSpecialStateDuration(0.2f);
            boss.GetFSMController()->OnInput(StateInputType::SpecialState);
        }
        const Vector3 place = boss.transform().Position();
        Pass(0.05f, 0.05f);
        if (owl.IsActive()) {
            strolls += boss.GetFSMController()->GetCurrentStateEnum() == EntityStateEnum::EnemyMove;
        } else {
            unseen += !boss.GetComponent<Renderer>()->IsEnabled();
            // Measured over a single step and only on the ground, so a jump back to where she took
            // off would show up as a large value.
            longest = std::max(longest, Distance(boss.transform().Position(), place));
        }
    }
    EXPECT_EQ(strolls, 0) << "in the air";
    EXPECT_EQ(unseen, 0) << "on the ground";
    EXPECT_LT(longest, 0.3f) << "she goes on from where she landed";
    EXPECT_GT(nearest, -1.6f) << "which is never at the gate";
    EXPECT_LT(farthest, 2.1f) << "nor at the door";
    EXPECT_FALSE(battle.IsListActiveEnemyContainThis(&boss)) << "she got in";
    // One flight more than there are calls, and as many landings as take-offs.
    EXPECT_EQ(played["TurnToBird"], 11);
    EXPECT_EQ(played["TurnToBoss"], 11);
    EXPECT_EQ(played["SpecialAttack"], 10);
    EXPECT_GT(most, 2);
}

TEST_P(EnemySkillLives, SoldiersHaveSecondThoughts) {
    EnemyModel& boss = Live(25);
    const AllyModel &one = StandSoldier({0, 0.3f}), &another = StandSoldier({1, 0.3f});
    for (int i = 0; i < 4000 && one.IsAlive; ++i) Pass(0.05f, 0.05f);
    ASSERT_FALSE(one.IsAlive);
    EXPECT_FALSE(another.IsAlive) << "all at once";
    const auto count = [&](float x) {
        return std::ranges::count_if(battle.ListActiveEnemy, [x](const EnemyModel* enemy) {
            return enemy->Id == 21 && std::abs(enemy->transform().Position().x - x) < 0.2f;
        });
    };
    // Others of id 21 may already be near those places, so only the growth counts: one more for
    // each of the two soldiers.
    const auto before = count(0) + count(1);
    Pass(0.9f);
    EXPECT_EQ(count(0) + count(1), before + 2);
    EXPECT_TRUE(boss.IsAlive);
}

TEST_P(EnemySkillLives, WhoeverBeatsHerInTheAirSeesHerSitDownThere) {
    EnemyModel& boss = Live(25);
    const Animator& animator = *boss.GetComponent<Animator>();
    for (int i = 0; i < 200 && animator.State() != "Bird-Run-Right"; ++i) Pass(0.05f, 0.05f);
    Pass(0.2f);
    EXPECT_TRUE(boss.object().FindChild("Owl")->IsActive());
    boss.healthController->SetCurrentHealth(0);
    // Taken right after she is beaten, so any drift or jump during the next two seconds is
    // noticed.
    const Vector3 place = boss.transform().Position();
    Pass(2);
    EXPECT_EQ(boss.transform().Position(), place);
    EXPECT_EQ(animator.State(), "Die");
    EXPECT_FALSE(boss.object().FindChild("Owl")->IsActive());
    EXPECT_TRUE(boss.GetComponent<Renderer>()->IsEnabled());
}
