// All heroes and pets in turn, three at a time, in long battles.
#include <gmock/gmock.h>

#include <map>

#include "Allocations.h"
#include "data/Towers.h"
#include "heroes/Fixture.h"
#include "towers/SpawnTower.h"
#include "towers/TowerModel.h"
#include "towers/TowerUltimate.h"
#include "towers/ui/BuildRegion.h"

using namespace varnholt;

namespace {

// The parameter is the id of the first of three neighbours: 3 stands for the heroes 3, 4 and 5,
// each with a pet.
class Parties : public HeroTest, public testing::WithParamInterface<int> {
protected:
    static constexpr int kHeroes = 3;

    Parties() {
        for (int i = 0; i < kHeroes; ++i) team.push_back(GetParam() + i);
        for (const int id : team) {
            ReadWriteDataHero& progress = ReadWriteDataHero::Instance();
            // Progress is shared, and a hero may be owned already, so this is asked first. Heroes
            // and pets have to be unlocked before Enter brings the team to the field.
            if (!progress.IsHeroOwned(id)) progress.UnlockHero(id);
            progress.UnlockPet(id);
        }
        Enter(team);
        Pass(5);
    }

    // What is to be seen on the field, by name.
    static std::map<std::string, int> Field() {
        std::map<std::string, int> count;
        // Walks down from the roots and counts active copies by name. An inactive object ends the
        // walk with all its children, so what has been put away for later use doesn't count. The
        // function has a declared type because it calls itself.
        const std::function<void(const SceneObject&)> visit = [&](const SceneObject& object) {
            if (!object.IsActive()) return;
            if (object.name.ends_with("(Clone)")) ++count[object.name];
            for (const SceneObject* child : object.Children()) visit(*child);
        };
        for (const SceneObject* root : SceneObject::Roots())
            if (!root->IsKeptAcrossScenes()) visit(*root);
        return count;
    }

    // A mixed crowd on the road, where the heroes are.
    static void SendCrowd() {
        // Three of each of the six kinds make 18 enemies a round. Each gets the same 900 health,
        // and a path of a single point scattered around the post.
        constexpr int kKinds[] = {0, 1, 2, 3, 5, 8};
        for (const int kind : kKinds)
            for (int i = 0; i < 3; ++i) {
                EnemyModel& enemy = *SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(kind, 0);
                const Vector2 aside{Random::Range(-1.5f, 1.5f), Random::Range(-0.4f, 0.4f)};
                enemy.SetPath(MonsterPathData(Vector3(kPost + aside)));
                enemy.healthController->OriginHealth = 900;
                enemy.healthController->SetCurrentHealth(900);
            }
    }
    void CastAll() const {
        for (const int id : team) Heroes().CastHeroSkillToAssignedPosition(id, kPost);
    }

    // Some of them do something even when nobody is there.
    void SetSkills(bool on) const {
        // Goes through the heroes and their pets alike, so each hero of the team must have a pet
        // here.
        for (const int id : team)
            for (const HeroModel* unit : {&Hero(id), Hero(id).GetPet()})
                for (HeroSkillCommon* skill : unit->heroSkillController->listHeroSkill) skill->SetEnabled(on);
    }

    static constexpr Vector2 kPost{-0.5f, -1.9f};  // in the middle of the road
    std::vector<int> team;
};

}  // namespace

TEST_P(Parties, LeaveNothingBehind) {
    // The ids are neighbours, so their remainders by 3 are 0, 1 and 2 in some order, and the
    // heroes stand 0.4 apart.
    for (const int id : team)
        Heroes().MoveHeroToAssignedPosition(id, kPost + Vector2{0.4f * float(id % 3), 0});
    SetSkills(false);
    Pass(20, 0.05f);
    // Taken with all skills off and after 20 quiet seconds, so nothing short-lived is counted in.
    // The count at the end is taken in the same state.
    const std::map<std::string, int> before = Field();
    SetSkills(true);
    Battle().IsGameStart = true;
    // Enough for the enemies that get through, so the battle isn't lost before the twelve rounds
    // are over.
    Battle().CurrentHealth = 10'000;
    for (int round = 0; round < 12; ++round) {
        SendCrowd();
        CastAll();
        Pass(3, 0.05f);
        if (round % 4 == 1) MapController::Instance().OnEnemyReachGate(kPost);
        // This comes in rounds 2, 6 and 10, where round / 4 is 0, 1 and 2: each hero of the team
        // is beaten once.
        if (round % 4 == 2) Beat(Hero(team[size_t(round / 4)]));
        if (round % 4 == 3) CastAll();  // also in the middle of whatever they do
        Pass(6, 0.05f);
        SendEverybodyHome();
        Pass(2, 0.05f);
    }
    SetSkills(false);
    // A minute without skills lets effects run out, nappers wake and everybody walk back before
    // the field is counted again.
    Pass(60, 0.05f);

    EXPECT_FALSE(Battle().IsGameOver);
    EXPECT_EQ(Battle().ListActiveEnemy.size(), 0u);
    EXPECT_THAT(Field(), testing::ContainerEq(before));
    for (const int id : team) {
        HeroModel& hero = Hero(id);
        EXPECT_TRUE(hero.IsAlive) << id;
        EXPECT_TRUE(hero.IsEmptySpecialState()) << id;
        EXPECT_LT(Distance(hero.transform().Position(), hero.GetAssignedPosition()), 0.15f) << id;
        EXPECT_LT(Distance(hero.GetPet()->transform().Position(), hero.transform().Position()), 1.5f) << id;
        EXPECT_TRUE(hero.GetPet()->IsEmptySpecialState()) << id;
    }
}

TEST_P(Parties, AllocateNothingWhileNothingHappens) {
    const auto& spots = BuildRegionManager::Instance().listRegions;
    // Four kinds of tower in turn: the first four spots take the first branch, the next four the
    // second, and so on. Both skills of each are then bought three steps up.
    for (size_t i = 0; i < spots.size(); ++i) {
        const TowerModel& tower = SpawnTower::Instance().Build(
            int(i % 4), TowerParameter::kFirstBranch + int(i / 4 % 2), spots[i]->regionID);
        for (const int skill : {0, 1, 0, 1, 0, 1}) tower.towerUltimateController->BuyStep(skill);
    }
    Pass(6);
    // Now and then somebody uses a skill although nobody is there.
    const auto least = [] {
        // The least of four stretches of half a second counts. A skill used in one of them may
        // allocate, but what allocates all the time shows in all four and can't hide.
        int count = 1000;
        for (int i = 0; i < 4; ++i) count = std::min(count, AllocationsDuring([] { Pass(0.5f); }));
        return count;
    };
    EXPECT_EQ(least(), 0);

    SetSkills(false);
    // Those in a tunnel can't be fought, so the search for targets is busy with 30 candidates and
    // finds none. That search must not allocate either.
    for (int i = 0; i < 30; ++i) SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(0, 0)->IsInTunnel = true;
    Pass(3);
    EXPECT_EQ(least(), 0) << "while Moods go by whom nobody may fight";
}

INSTANTIATE_TEST_SUITE_P(All, Parties, testing::Values(0, 3, 6, 9),
                         [](const auto& first) { return "From" + std::to_string(first.param); });
