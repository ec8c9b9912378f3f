// What the towers' branches learn, bought by hand in a real battle.
#include "battle/Fixture.h"
#include "data/Towers.h"
#include "enemies/SpawnEnemy.h"
#include "towers/barracks/AllyControllers.h"
#include "towers/barracks/AllyModel.h"
#include "towers/barracks/TowerSpawnAllyController.h"
#include "towers/BulletModel.h"
#include "towers/LineAttack.h"
#include "towers/SpawnBullet.h"
#include "towers/SpawnTower.h"
#include "towers/TowerAttack.h"
#include "towers/TowerModel.h"
#include "towers/TowerUltimate.h"
#include "towers/ui/BuildRegion.h"
#include "units/Effects.h"

using namespace varnholt;

namespace {

// A tower of a branch beside a road full of Moods that nobody can beat.
class Branches : public BattleTest {
protected:
    Branches() {
        Begin(0, {2});
        Battle().IsGameStart = true;
        Battle().Money = 1000;
    }

    TowerModel& Build(int id, int level) {
        TowerModel& built = SpawnTower::Instance().Build(id, level, 1);
        tower = built;
        for (int i = 0; i < 6; ++i) {
            EnemyModel& enemy = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(i == 5 ? 3 : 21, 0);
            // A raised limit needs the health to go with it, as IsHurt() takes anything below a
            // full million for a wound.
            enemy.healthController->OriginHealth = 1'000'000;
            enemy.healthController->AddHealth(1'000'000);
            enemies.emplace_back(enemy);
        }
        Gather();
        Pass(1);
        return built;
    }
    // All come back to where the road passes the tower, and the hero with them.
    void Gather() {
        // It falls before each use: 0.7, 0.4, 0.1, -0.2, -0.5, -0.8. So the six get places 0.3
        // apart, on both sides of zero, and don't stand in one spot.
        float way = 1;
        for (EnemyModel* enemy : enemies) {
            enemy->SetPath(MonsterPathData(enemy->moveLine, tower->transform().Position()));
            LineManager::RequestMove(*enemy, *enemy->monsterPathData, way -= 0.3f);
        }
        for (CharacterModel* ally : Battle().ListActiveAlly)
            if (ally->IsHero()) ally->transform().SetPosition(enemies[0]->transform().Position());
    }
    // The first tap opens the tower's menu, which gets 0.3 seconds to appear. The two taps on the
    // skill make one purchase: the test expects its cost to be taken once.
    void Buy(int skill) {
        hand::Tap(Vector2(tower->transform().Position()) + Vector2{0, 0.3f});
        Pass(0.3f);
        for (int tap = 0; tap < 2; ++tap)
            TapOn("Canvas/Towers/Upgrade/Content/Skill" + std::to_string(skill));
    }
    bool AnyEnemy(const std::function<bool(EnemyModel&)>& is) const {
        return std::ranges::any_of(enemies, [&](EnemyModel* enemy) { return is(*enemy); });
    }
    // The comparison is exact, so a buff of the same name but another strength doesn't count.
    bool AnyEnemyHas(std::string_view buff, float value) const {
        return AnyEnemy([&](EnemyModel& enemy) {
            float found = 0;
            return enemy.buffsHolder->TryGetBuffValue(buff, found) && found == value;
        });
    }
    // Needs a tower whose first soldier is already there; the lessons of tower 1 are the ones that
    // ask for him.
    const AllyModel& Soldier() const { return *tower->towerSpawnAllyController->listAllyControl[0]; }
    // Shots that went back to their pool can still be found by name, but are inactive, so finding
    // one is not enough.
    static bool Flies(const std::string& name) {
        const SceneObject* shot = SceneObject::FindByName(name + "(Clone)");
        return shot && shot->IsActive();
    }
    static int CountActive(const Component& pool) {
        int count = 0;
        for (const SceneObject* object : pool.transform().Children()) count += object->IsActive();
        return count;
    }

    Ref<TowerModel> tower;
    std::vector<Ref<EnemyModel>> enemies;

public:
    // It must be set before the signs below are asked. They are public, since the table at the end
    // takes their addresses from outside the class.
    float says = 0;  // the number in the text of what is learnt

    // What the first step of each does to those on the field.
    bool Rains() const { return Flies("Tower0Ultimate0Bullet") && AnyEnemy(&IsHurt); }
    bool Freezes() const { return AnyEnemyHas("Slow", says); }
    bool SendsToBed() const {
        return float(tower->GetComponent<TowerAttackSingleTargetController>()->BuffedInstantKillChance) ==
               says;
    }
    bool Leaks() const { return AnyEnemyHas("Bleed", says); }
    bool Throws() const { return Flies("spoon"); }
    // 0.35 is the armor he has without the coat, and the number in the text is a percentage: at 10
    // the sum must be 0.45. The margin takes up rounding.
    bool WearsCoats() const {
        return std::abs(Soldier().allyHealthController->CurrentPhysicsArmor() - 0.35f - says / 100) < 0.01f;
    }
    bool Dodges() const {
        return float(Soldier().GetDodgeChance()) == says && Soldier().GetIgnoreArmorChance() == 15;
    }
    bool Whirls() const { return Soldier().curState == EntityStateEnum::HeroSpecialState; }
    bool BringsPudding() const { return Flies("big_pudding"); }
    bool Burns() const { return AnyEnemyHas("Burning", says); }
    bool Stuns() const { return AnyEnemyHas("Stun", 100); }
    bool Strikes() const { return SceneObject::FindFirst<LightningBoltController>() && AnyEnemy(&IsHurt); }
    bool SendsDragons() const { return Flies("dragon_spark"); }
    bool Warms() const {
        return std::ranges::any_of(Battle().ListActiveAlly, [](const CharacterModel* ally) {
            return ally->buffsHolder->ContainsBuffKey("IncreaseAttackSpeed");
        });
    }
    bool WindsBack() const {
        return AnyEnemy(
            [](EnemyModel& enemy) { return enemy.curState == EntityStateEnum::EnemySpecialState; });
    }
    bool Unravels() const { return AnyEnemyHas("ReduceMagicArmor", says); }

private:
    static bool IsHurt(EnemyModel& enemy) { return enemy.healthController->CurrentHealth() < 1'000'000; }
};

struct Lesson {
    int tower, branch, skill;
    bool (Branches::*isSeen)() const;

    // GoogleTest finds this by the type of its argument and names a failing case with it, instead
    // of printing raw bytes.
    friend void PrintTo(const Lesson& lesson, std::ostream* out) {
        *out << "tower " << lesson.tower << ", branch " << lesson.branch << ", skill " << lesson.skill;
    }
};

class Learning : public Branches, public testing::WithParamInterface<Lesson> {};

}  // namespace

// Each lesson buys the first step of a skill, waits until its effect is seen, sells the tower
// right then, while the effect may still be going on, and looks for what is left of it.
TEST_P(Learning, IsPaidAndSeenAndLeavesNothingBehind) {
    const auto& [id, branch, skill, isSeen] = GetParam();
    const int level = TowerParameter::kFirstBranch + branch;
    const TowerSkillParameter& table = TowerSkillParameter::Instance();
    // These are the places of the numbers in the skill's list of parameters; the first is the one
    // the signs compare with. at() throws if there is none.
    const std::vector<int> numbers = table.GetListParamNumber(id, branch, skill, 0);
    says = float(table.GetParamBySkillLevel(id, branch, skill, 0, numbers.at(0)));
    Build(id, level);
    Buy(skill);
    const int cost = table.GetUltimateSkillUpgradeCost(id, branch, skill, 0);
    EXPECT_EQ(Battle().Money, 1000 - cost);

    constexpr float kStep = 0.05f, kLongest = 60;
    float time = 0;
    // The sign is asked after each 0.05 seconds, since a bullet or a state may be there only
    // briefly.
    for (; time < kLongest && !(this->*isSeen)(); time += kStep) {
        Pass(kStep, kStep);
        // 80 steps of 0.05 make 4 seconds. By then the enemies have walked on, and without being
        // brought back they could leave the tower with no target.
        if (int(time / kStep) % 80 == 79) Gather();
    }
    ASSERT_LT(time, kLongest) << "it was never seen";

    // Read only now, as the long wait may have changed the money. The expected refund is the
    // table's value of this level alone, with nothing for the skill.
    const int money = Battle().Money;
    tower->Sell();
    EXPECT_EQ(Battle().Money, money + TowerParameter::Instance().GetTowerParameter(id, level).value);
    EXPECT_TRUE(Battle().ListActiveTower.empty());
    // Shots in the air and running effects get 6 seconds to end. Objects may stay in the pools
    // after that, but none of them active.
    Pass(6);
    EXPECT_EQ(CountActive(SpawnBullet::Instance()), 0);
    EXPECT_EQ(CountActive(SpawnTower::Instance()), 0);
    for (const char* left : {"MiniDragon(Clone)", "wool_dragon(Clone)"})
        EXPECT_FALSE(SceneObject::FindByName(left));
    EXPECT_EQ(SceneObject::FindFirst<LightningBoltController>(), nullptr);
    for (const EnemyModel* enemy : enemies) EXPECT_NE(enemy->curState, EntityStateEnum::EnemySpecialState);
}

TEST_F(Branches, AreBuiltAndTaughtAgainWithWhatIsThere) {
    // A std::function, because a lambda can't call itself by name. Inactive children count as
    // well, so what waits in the pools is part of the sum.
    const std::function<int(const SceneObject&)> count = [&](const SceneObject& object) {
        int objects = 1;
        for (const SceneObject* child : object.Children()) objects += count(*child);
        return objects;
    };
    std::vector<int> objects;
    for (int round = 0; round < 3; ++round) {
        for (const int level : {3, 4})
            for (int id = 0; id < 4; ++id) {
                TowerModel& built = SpawnTower::Instance().Build(id, level, 1);
                for (const int skill : {0, 1, 0, 1, 0, 1}) built.towerUltimateController->BuyStep(skill);
                Pass(1, 0.05f);
                built.Sell();
                Pass(2, 0.05f);
            }
        objects.push_back(0);
        for (const SceneObject* root : SceneObject::Roots()) objects.back() += count(*root);
    }
    // The first round may create what the pools lack. After that, eight towers a round must do
    // with what is there; a third total above the second would mean that something stays behind
    // after the sales.
    EXPECT_EQ(objects[2], objects[1]);
}

// Four towers with two branches of two skills each make 16 lessons, each with the sign by which it
// is recognized.
INSTANTIATE_TEST_SUITE_P(
    Branches, Learning,
    testing::Values(Lesson{0, 0, 0, &Branches::Rains}, Lesson{0, 0, 1, &Branches::Freezes},
                    Lesson{0, 1, 0, &Branches::SendsToBed}, Lesson{0, 1, 1, &Branches::Leaks},
                    Lesson{1, 0, 0, &Branches::Throws}, Lesson{1, 0, 1, &Branches::WearsCoats},
                    Lesson{1, 1, 0, &Branches::Dodges}, Lesson{1, 1, 1, &Branches::Whirls},
                    Lesson{2, 0, 0, &Branches::BringsPudding}, Lesson{2, 0, 1, &Branches::Burns},
                    Lesson{2, 1, 0, &Branches::Stuns}, Lesson{2, 1, 1, &Branches::Strikes},
                    Lesson{3, 0, 0, &Branches::SendsDragons}, Lesson{3, 0, 1, &Branches::Warms},
                    Lesson{3, 1, 0, &Branches::WindsBack}, Lesson{3, 1, 1, &Branches::Unravels}));
