/*
 * Follows visual effects and health bars through their use: taken from a pool, started with a
 * duration at a place or on a unit, and parked again when the time is over. An effect does nothing
 * until Init is called, and the same object is handed out again later. Many tests therefore change
 * size, order or target and check that the next use begins without them. Other tests cover missing
 * effects, pools filled in advance, and the look of the bar in drawn pixels.
 */
#include "units/Effects.h"

#include <set>

#include "runtime/base/Random.h"
#include "runtime/Probe.h"
#include "runtime/render/Sketch.h"
#include "runtime/render/SpriteRenderer.h"
#include "runtime/scene/Pool.h"
#include "runtime/scene/Template.h"
#include "units/HealthBars.h"

using namespace varnholt;

namespace {

class Effects : public RuntimeTest {
protected:
    // Each call takes one from the pool. Two calls without a return in between give two different
    // effects.
    static EffectController& Stars() { return SpawnFX::Instance().GetEffect(SpawnFX::EFFECT_STUN); }
    SceneObject& unit = SceneObject::Create("unit");
};

}  // namespace

TEST_F(Effects, ComeBackAfterTheirTimeAndBeginAnew) {
    EffectController& stars = Stars();
    EXPECT_FALSE(stars.object().IsActive()) << "until it is told what to do";
    stars.Init(2, unit);
    stars.SetSize(20);
    InFrames(10, 0.1f);
    unit.SetPosition({3, 4});
    InFrames(1, 0.1f);
    EXPECT_EQ(stars.transform().Position(), (Vector3{3, 4}));
    stars.ReturnPool();

    EffectController& again = Stars();
    // The checks below mean something only if the very same object comes back.
    ASSERT_EQ(&again, &stars);
    again.Init(2, Vector2{1, -2});
    EXPECT_EQ(again.transform().LocalScale(), (Vector3{1, 1, 1}));
    // This is 2.6 seconds after the first Init. A timer left over from that use would have ended
    // the effect at 2.
    InFrames(15, 0.1f);
    EXPECT_TRUE(again.object().IsActive()) << "the first use would have ended by now";
    // Placed at a point this time, it must no longer follow the unit at 3, 4.
    EXPECT_EQ(again.transform().Position(), (Vector3{1, -2}));
    InFrames(6, 0.1f);
    EXPECT_TRUE(Pool::IsParked(again.object()));
}

// The others show themselves in battles.
TEST_F(Effects, ThatNobodyCastsYetAreThere) {
    for (const std::string_view name : {SpawnFX::BLOODY_ARROW, SpawnFX::EFFECT_PRE_BUILD_TOWER,
                                        SpawnFX::LIGHTNING_PROJECTILE, SpawnFX::HERO_MASSIVE_THUNDER})
        EXPECT_TRUE(Template::Exists("FXs/" + std::string(name))) << name;
}

// Else the shot that wants to show it would never come to its end.
TEST_F(Effects, ThatAreMissingAreUnseenAndGoTheSameWay) {
    for (int i = 0; i < 2; ++i) {
        EffectController& nothing = SpawnFX::Instance().GetEffect("Yawn");
        // The missing resource is logged on the first request only. The second one is silent and
        // still gives a usable effect.
        EXPECT_EQ(Logged(), i == 0 ? "there is no resource \"FXs/Yawn.json\"\n" : "");
        nothing.Init(1, Vector2{1, 2});
        InFrames(12, 0.1f);
        EXPECT_TRUE(Pool::IsParked(nothing.object()));
    }
}

TEST_F(Effects, GoWithWhomTheyFollow) {
    SceneObject &head = SceneObject::Create("head", &unit), &other = SceneObject::Create("other");
    EffectController &above = Stars(), &beside = Stars();
    above.Init(2, head);
    beside.Init(2, other);
    // Reaches effects on anything below the unit too: the head is its child, while the other
    // object stands apart.
    SpawnFX::TakeOff(unit);
    EXPECT_TRUE(Pool::IsParked(above.object()));
    EXPECT_TRUE(beside.object().IsActive());
}

TEST_F(Effects, AreAsLargeAsWhomTheyBelongTo) {
    EffectController& effect = SceneObject::Create("effect").AddComponent<EffectController>();
    effect.SetSize(20);
    EXPECT_EQ(effect.transform().LocalScale().x, 0.5f);
    effect.Init(1, unit, 32);
    EXPECT_EQ(effect.transform().LocalScale().x, 0.5f);
}

TEST_F(Effects, StandInFrontOfWhomTheyBelongToForOneUse) {
    auto& picture = SceneObject::Create("picture").AddComponent<SpriteRenderer>();
    picture.sortingOrder = 5;
    // Inactive children are included, because an effect fresh from the pool is still switched off.
    const auto orderOf = [](const EffectController& effect) {
        return effect.GetComponentInChildren<Renderer>(true)->sortingOrder;
    };
    EffectController& stars = Stars();
    const int authored = orderOf(stars);
    stars.Init(1, unit);
    stars.SetLayerOverTarget(picture.object());
    // One above the picture's order of 5.
    EXPECT_EQ(orderOf(stars), 6);
    stars.ReturnPool();
    EXPECT_EQ(orderOf(Stars()), authored);
}

TEST_F(Effects, AnExplosionGoesWithWhomItHit) {
    auto& caster = SceneObject::Create("shot").AddComponent<ExplosionInTarget>();
    caster.explosionFXName = SpawnFX::EFFECT_STUN;
    caster.explosionDuration = 1;
    const auto shown = [] { return SpawnFX::Instance().GetComponentsInChildren<EffectController>(); };
    unit.SetActive(false);
    caster.CastExplosion(unit);
    // A target that is switched off gets no explosion at all.
    EXPECT_TRUE(shown().empty());
    unit.SetActive(true);
    caster.CastExplosion(unit);
    unit.SetPosition({3, 4});
    InFrames(1, 0.1f);
    ASSERT_EQ(shown().size(), 1u);
    EXPECT_EQ(shown()[0]->transform().Position(), (Vector3{3, 4}));
}

TEST_F(Effects, AreMadeReadyByLists) {
    SceneObject::Copy(Template::FromText("scene", R"({"components": {
        "InitFXsByName": {"effectName": ["Slow", "Root"]}, "InitPoolFXByName": {"listEffectsName": ["Bleed", "Slow"]}}})"));
    // A pool that does not exist yet counts as empty.
    const auto ready = [](const char* name) {
        const Pool* pool = Pool::Find(name);
        return pool ? pool->FreeCount() : 0;
    };
    // The first list is made ready as soon as the scene is copied, the second only in the next
    // frame.
    EXPECT_EQ(ready("Slow") + ready("Root"), 2);
    EXPECT_EQ(ready("Bleed"), 0);
    InFrames(1);
    EXPECT_EQ(ready("Bleed"), 1);
    EXPECT_EQ(ready("Slow"), 1) << "once is enough";
}

TEST_F(Effects, AHealthBarIsSeenWhenSomethingIsMissing) {
    using enum CharacterType;
    struct Case {
        CharacterType type;
        int current;
        bool seen;
    };
    // One bar serves all the cases, so each setup must also undo what the case before it left.
    UnitHealthView& bar = SpawnUnitHealthBar::Instance().Get();
    // An enemy's bar appears at the first loss, at 99 of 100. A health below zero still counts as
    // a loss. A boss shows his bar from the setup on, even unhurt.
    for (const Case& unitWith :
         {Case{Enemy, 100, false}, {Enemy, 99, true}, {Ally, -5, true}, {Boss, 100, true}}) {
        bar.SetupHealth(unitWith.type, unit);
        EXPECT_EQ(bar.IsEnabled(), unitWith.type == Boss);
        bar.UpdateHealth(unitWith.current, 100);
        EXPECT_EQ(bar.IsEnabled(), unitWith.seen) << unitWith.current;
    }
}

// On a screen of 100 pixels for each world unit.
TEST(HealthBar, IsAsLongAsWhatIsLeftAndNeverAboveTheScreen) {
    Sketch sketch(1280, 720);
    SceneObject& unit = SceneObject::Create("unit");
    UnitHealthView& bar = SpawnUnitHealthBar::Instance().Get();
    bar.frame = Sketch::Plain("test/frame", {-50, -10, 100, 20}, "#0000ff");
    // White, so that the colour for foes or friends alone decides what is seen over the blue
    // frame.
    bar.fill = Sketch::Plain("test/fill", {-50, -10, 100, 20}, "#ffffff");
    bar.foeColor = {1, 0, 0};
    bar.friendColor = {0, 1, 0};
    // How much of it has this colour, in percent.
    const auto filled = [&](CharacterType type, int health, char color, int row) {
        bar.SetupHealth(type, unit);
        bar.UpdateHealth(health, 100);
        sketch.Look();
        // Reads 80 pixels around the middle of the screen, where a unit at the origin stands. The
        // share is the sought colour against that colour and blue together, so pixels beside the
        // bar do not count.
        const std::string line = sketch.Row(row, 600, 680);
        const auto pixels = [&](char sought) { return float(std::ranges::count(line, sought)); };
        return 100 * pixels(color) / (pixels(color) + pixels('b'));
    };
    constexpr int kAbove = 352, kUpperEdge = 14;
    EXPECT_NEAR(filled(CharacterType::Enemy, 90, 'r', kAbove), 85, 8);
    EXPECT_NEAR(filled(CharacterType::Enemy, 20, 'r', kAbove), 15, 8);
    EXPECT_NEAR(filled(CharacterType::Hero, 50, 'g', kAbove), 45, 8);
    // Five units up is 500 pixels above the middle, but the screen ends after 360. The bar must be
    // found just below the upper edge instead.
    unit.SetPosition({0, 5});
    EXPECT_NEAR(filled(CharacterType::Boss, 50, 'r', kUpperEdge), 45, 8) << "he is taller than the screen";
    SpawnUnitHealthBar::Instance().object().Destroy();
}

TEST_F(Effects, AreCastWhereTheyAreWanted) {
    const auto& caster = SceneObject::Create("caster").AddComponent<EffectCaster>();
    caster.CastEffect(SpawnFX::EFFECT_STUN, 1, {3, -2});
    // The effect cast last is the last child.
    const SceneObject& stars = *SpawnFX::Instance().transform().Children().back();
    EXPECT_TRUE(stars.IsActive());
    EXPECT_EQ(stars.Position(), (Vector3{3, -2}));
    InFrames(11, 0.1f);
    EXPECT_TRUE(Pool::IsParked(stars));
}

TEST_F(Effects, BurstsDifferAndLeaveTheBattleItsLuck) {
    std::set<float> angles;
    // Starts from the same seed each time and returns the next random number after some bursts.
    // Equal results with 3 bursts and with none show that their angles do not draw from the shared
    // numbers. Each burst goes back to the pool, so its angle must be chosen anew at every start.
    const auto luckAfter = [&](int bursts) {
        Random::Seed(1);
        for (int i = 0; i < bursts; ++i) {
            EffectController& burst = SpawnFX::Instance().GetEffect(SpawnFX::EXPLOSION_CANNONBALL);
            burst.Init(1, Vector2{});
            angles.insert(burst.transform().Rotation());
            burst.ReturnPool();
        }
        return Random::Range(0, 1'000'000);
    };
    EXPECT_EQ(luckAfter(3), luckAfter(0));
    EXPECT_EQ(angles.size(), 3u);
}
