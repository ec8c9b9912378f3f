/*
 * Checks that a pet stays near its hero, fights and naps by itself, and strengthens him by a fixed
 * amount. PetOf unlocks hero and pet, enters a battle with that hero alone and returns the pet,
 * whose PetOwner leads back to the hero; Away measures how far apart they are. Where a test loops
 * over several heroes, it calls PetOf on each turn and fetches its references anew.
 */
#include "heroes/Fixture.h"
#include "runtime/animation/Animator.h"

using namespace varnholt;

namespace {

class PetTest : public HeroTest {
protected:
    static HeroModel& PetOf(int hero) {
        ReadWriteDataHero::Instance().UnlockHero(hero);
        ReadWriteDataHero::Instance().UnlockPet(hero);
        Enter({hero});
        const Ref<HeroModel> pet = Hero(hero).GetPet();
        return *pet;
    }
    static float Away(const HeroModel& pet) {
        return Distance(pet.transform().Position(), pet.PetOwner()->transform().Position());
    }
};

}  // namespace

TEST_F(PetTest, StaysWithItsHeroWhereverHeGoes) {
    HeroModel& pet = PetOf(0);
    std::set<std::pair<long, long>> spots;
    for (int i = 0; i < 60; ++i) {
        Pass(0.5f, 0.05f);
        EXPECT_LT(Away(pet), 1.3f);
        const Vector3 at = pet.transform().Position();
        // Places are counted in steps of a quarter unit, so trembling on the spot adds little: 1.1
        // gives 4 and 1.2 gives 5.
        spots.insert({std::lround(at.x * 4), std::lround(at.y * 4)});
    }
    EXPECT_GT(spots.size(), 3u) << "it trots around him";
    EXPECT_EQ(Battle().ListActiveAlly.size(), 1u) << "it fights nobody, and nobody fights it";
    Heroes().MoveHeroToAssignedPosition(0, {-3, 1.5f});
    Pass(12, 0.05f);
    EXPECT_LT(Away(pet), 1.3f);
}

TEST_F(PetTest, KeepsStepWithAWalkingHero) {
    for (int id = 0; id < 12; ++id) {
        HeroModel& pet = PetOf(id);
        const HeroModel& hero = *pet.PetOwner();
        const auto* animator = pet.GetComponentInChildren<Animator>();
        Heroes().MoveHeroToAssignedPosition(id, hero.transform().Position() + Vector3{-5, 0});
        Pass(2);
        // Runs as long as the hero is on his way. The 2 seconds before it give the pet time to
        // fall into step.
        for (; hero.curState == EntityStateEnum::HeroMove; Pass(0.05f))
            ASSERT_EQ(animator->State(), "Run") << id;
    }
}

TEST_F(PetTest, LeavesAFightWhenItsHeroWalks) {
    HeroModel& pet = PetOf(7);
    HeroModel& hero = *pet.PetOwner();
    hero.SetEnabled(false);  // he lets his pet do the work
    EnemyModel& enemy = Face(pet);
    pet.AddTarget(nullptr);
    Pass(3);
    EXPECT_GT(TakeLoss(enemy), 0);
    EXPECT_EQ(pet.curState, EntityStateEnum::HeroMeleeAtk);
    // He has to be switched on again before he can follow the order to walk.
    hero.SetEnabled(true);
    Heroes().MoveHeroToAssignedPosition(7, {-3, 1.5f});
    Pass(0.1f);
    // A tenth of a second after the order the pet has already let go of its target, though the
    // enemy still lives.
    EXPECT_EQ(pet.GetCurrentTarget(), nullptr);

    Beat(pet);
    EXPECT_FALSE(pet.IsAlive);
    enemy.healthController->SetCurrentHealth(1);
    SendEverybodyHome();
    // The nap, and 8 seconds to catch up with the hero, who has walked away meanwhile.
    Pass(pet.GetDieDuration() + 8, 0.05f);
    EXPECT_TRUE(pet.IsAlive);
    EXPECT_LT(Away(pet), 1.5f);
}

// She scratches at once where she lands, or she was just performing something else.
TEST_F(PetTest, TheConstableFollowsMissSootThroughHerWindow) {
    // First she has an enemy at -3.5, half a unit from where she lands at -4, and fights at once.
    // Then she is called away during a performance of 1.5 seconds.
    for (const bool performs : {false, true}) {
        HeroModel& pet = PetOf(7);
        HeroModel& soot = *pet.PetOwner();
        const Vector2 far = soot.transform().Position() - Vector3{4, 0};
        if (!performs) Face(soot, {-3.5f, 0});
        Face(pet);
        pet.AddTarget(nullptr);
        Pass(3);
        // If the pet weren't fighting here, its following her would prove nothing.
        ASSERT_EQ(pet.curState, EntityStateEnum::HeroMeleeAtk);
        if (performs) soot.Perform("PassiveSkill_0", 1.5f);
        Heroes().CastHeroSkillToAssignedPosition(7, far);
        Pass(4);
        EXPECT_LT(Away(pet), 1.5f) << performs;
    }
}

TEST_F(PetTest, HelpsItsHeroNoMoreAfterEachNap) {
    for (int id = 0; id < 12; ++id) {
        HeroModel& pet = PetOf(id);
        HeroModel& hero = *pet.PetOwner();
        const HeroHealthController& health = *hero.heroHealthController;
        // Reads the values afresh at each call, so one tuple from before can be compared with the
        // state after the naps.
        const auto strengths = [&] {
            return std::tuple(hero.GetMaxHp(), health.OriginPhysicsArmor, health.CurrentMagicArmor(),
                              hero.heroAttackController->atkPhysicsMax,
                              hero.heroAttackController->atkMagicMax);
        };
        Pass(1.5f);
        const auto before = strengths();
        for (int nap = 0; nap < 3; ++nap) {
            // No time passes between falling and rising. Help that is given on waking but not
            // taken back on falling would be there four times after three rounds.
            pet.Dead();
            pet.Resurge();
        }
        EXPECT_EQ(strengths(), before) << id;
        hero.Dead();
        hero.Resurge();
        Pass(1.5f);
        EXPECT_EQ(strengths(), before) << id;
    }
}

TEST_F(PetTest, MakesItsHeroHarderToBeat) {
    struct Gift {
        int hero;
        float health, armour;  // percent more
    };
    // Pets 3, 8, 10 and 11 add to the health and pet 9 to the armour. Where a gift is 0, the value
    // of the row has to come out unchanged.
    for (const auto& [id, health, armour] :
         {Gift{3, 10, 0}, {8, 12, 0}, {9, 0, 15}, {10, 12, 0}, {11, 30, 0}}) {
        const HeroModel& hero = *PetOf(id).PetOwner();
        const varnholt::Hero& row = hero.OriginalParameter;
        // Health is whole points, so up to half a point may be lost or won by rounding.
        EXPECT_NEAR(float(hero.GetMaxHp()), float(row.health) * (1 + health / 100), 0.51f) << id;
        EXPECT_FLOAT_EQ(hero.heroHealthController->CurrentPhysicsArmor() * 100,
                        float(row.armor_physics) * (1 + armour / 100))
            << id;
    }
}

TEST_F(PetTest, DotFliesToWhoeverIsHurtMost) {
    // Done by hand, since PetOf enters a single hero and somebody has to be hurt beside him.
    ReadWriteDataHero::Instance().UnlockHero(11);
    ReadWriteDataHero::Instance().UnlockPet(11);
    Enter({11, 2, 4}, 0);
    std::map<int, int> health;
    // Hero 2 has the smallest share left, 20 percent, against 50 and 80. The last check wants more
    // health for him and none for the other two.
    for (const auto& [id, percent] : {std::pair{11, 50}, {2, 20}, {4, 80}}) {
        HeroHealthController& controller = *Hero(id).heroHealthController;
        controller.SetEnabled(false);  // nobody recovers
        controller.SetCurrentHealth(health[id] = controller.OriginHealth * percent / 100);
    }
    Pass(3);
    for (const auto& [id, before] : health) EXPECT_EQ(Hero(id).GetCurHp() > before, id == 2) << id;
}

// Granny Rumble's rally comes on top of a pet's help, and ends; so does Crumbold's bread.
TEST_F(PetTest, HelpsBesideWhatOthersGive) {
    for (const int id : {0, 4, 10, 11}) {
        HeroModel& hero = *PetOf(id).PetOwner();
        const HeroAttackController& attack = *hero.heroAttackController;
        const bool isMagic = hero.IsMagicAttack();
        // A reference, so it follows the changes below, while alone keeps the value with nothing
        // but the pet's help.
        const int& most = isMagic ? attack.atkMagicMax : attack.atkPhysicsMax;
        const int row =
            isMagic ? hero.OriginalParameter.attack_magic_max : hero.OriginalParameter.attack_physics_max;
        const int alone = most;
        EXPECT_GT(alone, row);
        hero.buffsHolder->AddEffect("BuffAttackByPercentage", {true, 50, 1});
        // Half of the row's value is added, and not half of what the pet has already raised it to.
        EXPECT_NEAR(most - alone, float(row) / 2, 1);
        hero.buffsHolder->AddEffect(isMagic ? "IncreaseDamageMagic" : "IncreaseDamagePhysics", {true, 5, 2});
        EXPECT_NEAR(most - alone, float(row) / 2 + 5, 1);
        // Past the 1 second of the first effect and the 2 seconds of the other. The pet's share
        // must be left exactly as it was.
        Pass(2.2f);
        EXPECT_EQ(most, alone) << id;
    }
}

// A few long frames last longer than what he shows.
TEST_F(PetTest, NoonNeverRunsOnTheSpot) {
    constexpr float kFrame = 0.1f;
    HeroModel& pet = PetOf(3);
    Battle().IsGameStart = true;
    Face(*pet.PetOwner());
    const auto* animator = pet.GetComponentInChildren<Animator>();
    float onTheSpot = 0;
    for (int i = 0; i < 300; ++i) {
        const Vector3 before = pet.transform().Position();
        Pass(kFrame, kFrame);
        const bool isMoving = pet.transform().Position() != before;
        // Adds up time in which he runs without moving, and starts over whenever he moves or shows
        // something else. With frames of 0.1 two in a row pass, and a third makes 0.3 and fails.
        onTheSpot = isMoving || animator->State() != "Run" ? 0 : onTheSpot + kFrame;
        ASSERT_LT(onTheSpot, 0.25f);
    }
}

TEST_F(PetTest, ASleepwalkerLiesDownAgain) {
    HeroModel& pet = PetOf(6);
    Battle().IsGameStart = true;
    Face(pet);
    Beat(pet);
    const Vector3 bed = pet.transform().Position();
    // Stops 1 second before the end of the nap: he has left his bed by then, but must be lying
    // down.
    Pass(pet.GetDieDuration() - 1, 0.05f);
    EXPECT_NE(pet.transform().Position(), bed);
    EXPECT_EQ(pet.GetComponentInChildren<Animator>()->State(), "Die");
}

// The daily trial lends heroes together with their pets.
TEST_F(PetTest, EveryHeroHasOne) {
    for (int id = 0; id < 12; ++id) {
        HeroModel& pet = PetOf(id);
        // A pet has the id of its hero plus 1000, and no pet of its own.
        EXPECT_EQ(pet.heroID, 1000 + id);
        EXPECT_EQ(pet.GetPet(), nullptr);
        Pass(3);
        EXPECT_LT(Away(pet), 1.3f);
    }
}

TEST_F(PetTest, AHeroForWhomNoneWasMadeFightsAlone) {
    std::vector<PetConfigData>& pets = CommonData::Instance().petConfig.dataArray;
    const std::vector<PetConfigData> all = pets;
    // Leaves the entries 0 to 6, so there is none for hero 7. The table is shared by all tests and
    // has to be put back at the end; the check before that uses EXPECT, which goes on after a
    // failure, so the last line is still reached.
    pets.resize(7);
    ReadWriteDataHero::Instance().UnlockHero(7);
    ReadWriteDataHero::Instance().UnlockPet(7);
    Enter({7});
    EnemyModel& enemy = Face(Hero(7));
    Pass(3);
    EXPECT_GT(TakeLoss(enemy), 0);
    pets = all;
}
