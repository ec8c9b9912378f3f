/*
 * Starts one area effect in its three ways, as a trap, as a strike at once and as a bomb with a
 * countdown, and checks whom each hurts and when it ends. The fixture registers one template under
 * "alarm" for all the tests, and Leave puts a copy of it at a place. A copy does its work after
 * one of the Init calls; from there Pass moves the time, and the tests read the losses, the buffs
 * and whether the object is still active.
 */
#include "heroes/HeroSkillAOE.h"

#include "heroes/Fixture.h"
#include "runtime/render/SpriteRenderer.h"
#include "towers/SpawnBullet.h"
#include "units/Presentation.h"

using namespace varnholt;

namespace {

// Two enemies stand close together, far from everybody else; one of them flies.
class HeroSkillAOETest : public HeroTest {
protected:
    HeroSkillAOETest() {
        Enter({2});
        SpawnBullet::Instance().InitExtendBullet(Template::FromText("alarm", R"({"components": {
            "CircleCollider": {"radius": 0.2, "touches": "Enemy"}, "DamageToAOERange": {}, "HeroSkillAOECommon": {},
            "EffectController": {},
            "WorldText": {}, "TimerBombCountdown": {"text": "", "intType": true},
            "EventAnimation": {"stop": ["TimerBombCountdown.FinishCountDown"]}}})"));
        flier = &Face(Hero(2), {0, 3});
        flier->IsAir = true;
        // The two are 0.6 apart, so a hit with an aoeRange of 1 at the flier's place covers both.
        // Whoever goes unhurt there was spared by a rule and not by distance.
        walker = &Face(Hero(2), {0.6f, 3});
        place = flier->transform().Position();
    }
    HeroSkillAOECommon& Leave(const Vector3& at) const {
        return *SpawnBullet::Instance().GetBulletByName<HeroSkillAOECommon>("alarm", at);
    }

    EnemyModel *flier, *walker;
    Vector3 place;
    const CommonAttackDamage damage{.physicsDamage = 100, .aoeRange = 1};
    const EffectAttack stun{"Stun", 100, 100, 2, DamageFXType::Stun};
};

}  // namespace

TEST_F(HeroSkillAOETest, ATrapWaitsForSomebodyOnTheGround) {
    HeroSkillAOECommon& trap = Leave(place);
    trap.Init_DamageOnTrap(damage, stun, 3, "Hit", 1);
    // The trap lies right under the flier, while the walker is 0.6 away and the collider reaches
    // 0.2, so a whole second passes without setting it off.
    Pass(1);
    EXPECT_TRUE(trap.object().IsActive());
    walker->transform().SetPosition(place);
    Pass(0.1f);
    EXPECT_FALSE(trap.object().IsActive());
    EXPECT_EQ(TakeLoss(*walker), Loss(100));
    EXPECT_EQ(TakeLoss(*flier), 0);
    EXPECT_TRUE(walker->buffsHolder->ContainsBuffKey("Stun"));

    // The same one again, elsewhere: it stays for its own time.
    ASSERT_EQ(&Leave({9, 9}), &trap);
    // The assertion above shows that the ended trap is used again, so Init has to set the whole
    // state anew, the waiting time of 3 included.
    trap.Init_DamageOnTrap(damage, stun, 3, "Hit", 1);
    Pass(2.5f);
    EXPECT_TRUE(trap.object().IsActive());
    Pass(0.6f);
    EXPECT_FALSE(trap.object().IsActive());
}

TEST_F(HeroSkillAOETest, AStrikeAtOnceStuns) {
    HeroSkillAOECommon& bolt = Leave(place);
    bolt.Init_DamageImmediately(damage, stun, 1);
    // No time passes between Init and this check: the damage falls within the call itself. The
    // object then stays for the 1 second given last.
    EXPECT_EQ(TakeLoss(*walker), Loss(100));
    EXPECT_TRUE(walker->buffsHolder->ContainsBuffKey("Stun"));
    EXPECT_TRUE(bolt.object().IsActive());
    Pass(1.1f);
    EXPECT_FALSE(bolt.object().IsActive());
}

TEST_F(HeroSkillAOETest, ABombCountsDown) {
    HeroSkillAOECommon& bomb = Leave(place);
    bomb.Init_DamgeAfterTime(damage, 2.5f, "Hit", 1);
    const std::string& shown = bomb.GetComponent<WorldText>()->text;
    std::string seen;
    for (int i = 0; i < 24; ++i) {
        Pass(0.1f);
        // The reference follows the live text, and a digit is noted when it differs from the last
        // one. 24 steps of 0.1 make 2.4 seconds, just short of the 2.5 at which the bomb goes off.
        if (seen.empty() || seen.back() != shown.back()) seen += shown;
    }
    EXPECT_EQ(seen, "321");
    EXPECT_EQ(TakeLoss(*walker), 0);
    Pass(0.2f);
    EXPECT_EQ(TakeLoss(*walker), Loss(100));
    EXPECT_FALSE(walker->buffsHolder->ContainsBuffKey("Stun"));
    EXPECT_FALSE(bomb.object().IsActive());
}

TEST_F(HeroSkillAOETest, ATemplateMayStopTheCountdown) {
    HeroSkillAOECommon& bomb = Leave(place);
    bomb.Init_DamgeAfterTime(damage, 2.5f, "Hit", 1);
    Pass(0.1f);
    bomb.GetComponent<EventAnimation>()->Stop();
    Pass(1);
    // Without the stop the text would have moved on: 1.1 of 2.5 seconds are gone, which leaves 1.4
    // and would show 2.
    EXPECT_EQ(bomb.GetComponent<WorldText>()->text, "3");
    EXPECT_TRUE(bomb.GetComponent<TimerBombCountdown>()->IsCountDownReachZero());
}
