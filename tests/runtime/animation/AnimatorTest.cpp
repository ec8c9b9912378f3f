/*
 * Plays animations on small units built from JSON and checks their states, the operations they
 * call at given moments and the motion they give to objects. Make builds a Fighter with a Body
 * that carries the Animator, and a Lid below it; Run then lets time pass. Operations on the
 * Fighter add words to the list called, while the listener gathers log lines, so a test can
 * compare both with what it expects.
 */
#include <gmock/gmock.h>

#include "runtime/animation/Animator.h"
#include "runtime/App.h"
#include "runtime/base/Log.h"
#include "runtime/render/SpriteRenderer.h"
#include "runtime/scene/Template.h"
#include "runtime/ui/Canvas.h"

using namespace runtime;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

std::vector<std::string> called;

// Has the operations that an animation calls on a unit.
class Fighter : public Component {
public:
    Ref<Animator> animator;
    void OnHitEnemy() { called.push_back("hit"); }
    void Step() { called.push_back("step"); }
    void Fall() {
        called.push_back("fall");
        animator->Play("Die");
    }
};
// Makes the field and the operations known by name, which is how the templates below reach them:
// "animator": "Body" fills the field, and "Step": 0.1 calls the method.
COMPONENT(Fighter) {
    FIELDS(animator);
    CALLS(OnHitEnemy, Step, Fall);
}

class AnimatorTest : public testing::Test {
protected:
    ~AnimatorTest() override {
        Clock::SetScale(1);
        // A test may have destroyed the unit itself, and the Ref is then false.
        if (unit) unit->Destroy();
        App::Frame(0);  // frees it
    }

    // A soldier whose figure and Animator hang below the fighter.
    Animator& Make(const std::string& animator) {
        called.clear();
        log.clear();
        // The running number gives each text a template name of its own. The argument is set in as
        // JSON, with "{}" for an Animator that has nothing but its defaults.
        unit = &SceneObject::Copy(Template::FromText(std::to_string(++made) + "/Soldier", R"({
            "components": {"Fighter": {"animator": "Body"}},
            "children": {"Body": {
                "components": {"FigureRenderer": {"figure": "soldier_l1"}, "Animator": )" + animator +
                                                                                              R"(},
                "children": {"Lid": {"position": [3, 0], "rotation": 10, "components": {"SpriteRenderer": {}}}}
            }}
        })"));
        return *unit->GetComponentInChildren<Animator>();
    }
    // In steps of a sixtieth, and half a step more, so that rounding decides nothing.
    static void Run(float seconds) {
        // Run(0.25f) thus passes 0.258 s, so a moment at a whole sixtieth lies clearly before or
        // behind the end.
        App::Frame(1 / 120.f);
        for (int i = 0; i < int(std::lround(seconds * 60)); ++i) App::Frame(1 / 60.f);
    }

    static inline int made = 0;
    Ref<SceneObject> unit;
    // Declared before the listener that writes into it, so that it is also destroyed after it.
    std::vector<std::string> log;
    Log::Listener listener{[this](Log::Level, std::string_view line) { log.emplace_back(line); }};
};

}  // namespace

TEST_F(AnimatorTest, AFigureNeedsNoMoreThanAnAnimator) {
    Animator& animator = Make("{}");
    EXPECT_EQ(animator.State(), "Idle");
    const auto hand = [&] { return animator.GetComponent<FigureRenderer>()->PointOf("weapon"); };
    const Vector2 atRest = hand();
    animator.Play("MeleeAttack");
    Run(0.25f);
    EXPECT_GT(Distance(hand(), atRest), 0.1f) << "the figure moves";
    EXPECT_THAT(called, IsEmpty());
    // The two runs add up to 0.367 s, past the blow at 0.3 s.
    Run(0.1f);
    EXPECT_THAT(called, ElementsAre("hit")) << "at 0.3 s, found further up";
    EXPECT_EQ(animator.State(), "MeleeAttack");
    Run(0.3f);
    EXPECT_EQ(animator.State(), "Idle") << "what follows a blow";
    animator.Play("Die");
    Run(2);
    EXPECT_EQ(animator.State(), "Die") << "nothing follows";
    EXPECT_THAT(called, ElementsAre("hit"));
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(AnimatorTest, AStateBeginsAnewEachTimeItIsPlayed) {
    Animator& animator = Make("{}");
    // Each round stops at 0.208 s, short of the blow at 0.3 s. If Play did not start from 0 again,
    // the second round would already reach it.
    for (int i = 0; i < 3; ++i) {
        animator.Play("MeleeAttack");
        Run(0.2f);
    }
    EXPECT_THAT(called, IsEmpty());
    Run(0.2f);
    EXPECT_THAT(called, ElementsAre("hit"));
}

TEST_F(AnimatorTest, UnknownStatesAreLoggedAndChangeNothing) {
    Animator& animator = Make("{}");
    animator.Play("Run");
    animator.Play("Jump");
    EXPECT_EQ(animator.State(), "Run");
    EXPECT_THAT(log, ElementsAre(HasSubstr("no state \"Jump\"")));
    EXPECT_FALSE(animator.HasTrigger("Jump"));
    EXPECT_TRUE(animator.HasTrigger("AppearTrigger")) << "another name for Appear";
    animator.SetTrigger("AppearTrigger");
    Run(0.6f);
    EXPECT_EQ(animator.State(), "Idle");
}

TEST_F(AnimatorTest, CallsComeAtTheirMomentsWhateverThePace) {
    Animator& animator = Make(R"({"play": "Run", "states": {
        "Run": {"calls": {"Step": [0, 0.3]}},
        "MeleeAttack": {"calls": {"OnHitEnemy": [0.2, 0.36], "Step": 0.2}}
    }})");
    const auto count = [](float speed, float seconds, Animator& of) {
        called.clear();
        of.Play("Run");
        of.speed = speed;
        Run(seconds);
        return called.size();
    };
    // In 1.108 s, Step falls due at 0, 0.3, 0.6 and 0.9 s. At double speed 2.217 s of the
    // animation pass, which adds 1.2, 1.5, 1.8 and 2.1 s. At speed 0 even the call at 0 does not
    // come, so Play itself makes no calls.
    EXPECT_EQ(count(1, 1.1f, animator), 4u) << "two in each round of 0.6 s";
    EXPECT_EQ(count(2, 1.1f, animator), 8u);
    EXPECT_EQ(count(0, 1.1f, animator), 0u) << "a stunned unit stands still";
    animator.speed = 1;
    animator.Play("MeleeAttack");
    called.clear();
    // One long frame has to make the calls it skips over, in order of time: the first covers those
    // at 0.2 s, the second the one at 0.36 s.
    App::Frame(0.25f);
    App::Frame(0.25f);
    EXPECT_THAT(called, ElementsAre("hit", "step", "hit")) << "instead of the one that all figures have";
    called.clear();
    animator.states.all["MeleeAttack"].calls = {{0.1f, "Animator.Step", {}}, {0.1f, "Fighter.Step", {}}};
    animator.Play("MeleeAttack");
    Run(0.2f);
    EXPECT_THAT(called, ElementsAre("step")) << "of the class that is named";
}

TEST_F(AnimatorTest, ACallMayBeginAnotherStateOrEndItAll) {
    // Both calls share a moment. Fall begins "Die", so the Step that comes after it in the old
    // state has to be dropped.
    Animator& animator = Make(R"({"states": {"MeleeAttack": {"calls": {"Fall": 0.1, "Step": 0.1}}}})");
    animator.Play("MeleeAttack");
    Run(0.4f);
    EXPECT_THAT(called, ElementsAre("fall"));
    EXPECT_EQ(animator.State(), "Die");

    // The name before the colon picks the object to call. Destroying it ends the round, so nothing
    // may be called on the Fighter afterwards.
    Make(R"({"states": {"MeleeAttack": {"calls": {"Soldier: Destroy": 0.1, "Step": 0.1}}}})")
        .Play("MeleeAttack");
    Run(0.4f);
    EXPECT_THAT(called, IsEmpty());
    EXPECT_FALSE(unit);
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(AnimatorTest, SwitchedOffItPausesAndWithItsObjectItBeginsAnew) {
    Animator& animator = Make("{}");
    animator.Play("MeleeAttack");
    Run(0.2f);
    animator.SetEnabled(false);
    Run(1);
    animator.SetEnabled(true);
    EXPECT_EQ(animator.State(), "MeleeAttack");
    // Time stood still while the component was off, so 0.208 s before and after add up to 0.417 s
    // and pass the blow once.
    Run(0.2f);
    EXPECT_THAT(called, ElementsAre("hit"));
    unit->SetActive(false);
    unit->SetActive(true);
    EXPECT_EQ(animator.State(), "Idle");
    unit->SetActive(false);
    animator.Play("Run");
    unit->SetActive(true);
    EXPECT_EQ(animator.State(), "Run") << "asked for while it was away";
}

TEST_F(AnimatorTest, MovesObjectsAroundTheirPlaceOfRest) {
    Animator& animator = Make(R"({"states": {
        "Open": {"motion": ["Lid r 0:0 0.5:70", "Lid x 0:1", "Lid a 0:0.5", ". sx 0:2 0.5:3"], "then": "Shut"},
        "Shut": {"motion": ["Lid y 0:0 0.2:5"]}
    }})");
    SceneObject& lid = *unit->FindChild("Body/Lid");
    animator.Play("Open");
    // Play applies the first moment without waiting for a frame, and x is added to the place of
    // rest: 3 + 1 = 4.
    EXPECT_EQ(lid.LocalPosition(), Vector3(4, 0));
    EXPECT_EQ(animator.transform().LocalScale().x, 2);
    EXPECT_EQ(lid.GetComponent<SpriteRenderer>()->color.a, 0.5f);
    lid.SetLocalPosition({5, 0});  // somebody else moves it by one
    Run(0.4f);
    // The motion still adds its 1, now to a rest of 4. Once "Open" is over that 1 is taken off
    // again, which leaves the 4 checked below.
    EXPECT_EQ(lid.LocalPosition().x, 5);
    // A straight line from 0 to 70 would be at 57 after 0.408 s, or 67 with the 10 of rest, so the
    // way between two moments has to be eased.
    EXPECT_GT(lid.LocalAngles().z, 70);
    Run(0.5f);
    EXPECT_EQ(animator.State(), "Shut");
    EXPECT_NEAR(lid.LocalPosition().x, 4, 1e-4f);
    EXPECT_NEAR(lid.LocalPosition().y, 5, 1e-4f) << "it stays in its last moment";
    EXPECT_NEAR(lid.LocalAngles().z, 10, 1e-4f);
    EXPECT_EQ(animator.transform().LocalScale().x, 1);
}

TEST_F(AnimatorTest, FadesElementsOfAnInterfaceWithAllBelow) {
    unit = &SceneObject::Copy(Template::FromText("AnimatorTest/Sheet", R"({
        "components": {"Canvas": {}},
        "children": {"Popup": {"components": {"Animator": {"unscaled": true, "states": {
            "Open": {"motion": [". a 0:0 0.2:1"]}
        }}}}}
    })"));
    auto& animator = *unit->GetComponentInChildren<Animator>();
    EXPECT_THAT(log, IsEmpty()) << "it needs no Idle";
    Clock::SetScale(0.001f);
    animator.SetTrigger("Open");
    // The template names no CanvasGroup, yet there is one to fade by the time the state has begun.
    EXPECT_EQ(animator.GetComponent<CanvasGroup>()->alpha, 0);
    Run(0.1f);
    EXPECT_NEAR(animator.GetComponent<CanvasGroup>()->alpha, 0.5f, 0.1f);
    Run(0.1f);
    EXPECT_EQ(animator.GetComponent<CanvasGroup>()->alpha, 1);
}

TEST_F(AnimatorTest, LegsKeepStepWithTheGround) {
    Animator& animator = Make("{}");
    animator.Play("Run");
    // One round of "Run" lasts 0.6 s and covers one stride, which gives the speed the legs are
    // drawn for. At half of it, 0.308 s move the animation on by 0.154 s.
    const float drawn = animator.GetComponent<FigureRenderer>()->figure.OfFigure()->Stride() / 0.6f;
    animator.walkingSpeed = drawn / 2;
    Run(0.3f);
    EXPECT_NEAR(animator.Time(), 0.15f, 0.01f);
    animator.Play("MeleeAttack");
    Run(0.3f);
    EXPECT_NEAR(animator.Time(), 0.3f, 0.01f) << "arms are as fast as ever";
}

TEST_F(AnimatorTest, FaultsInTemplatesAreFoundWhenTheyLoad) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"states": {"Run": {"calls": {"Stumble": 0.1}}}})", "Stumble"},
        {R"({"states": {"Run": {"calls": {"Lid: Step": 0.1}}}})", "Step"},
        {R"({"states": {"Open": {"motion": ["Cup x 0:1"]}}})", "Cup"},
        {R"({"states": {"Open": {"motion": ["Lid w 0:1"]}}})", "\"w\" is none of"},
        {R"({"states": {"Run": {"cals": {}}}})", "has no field \"cals\""},
    };
    for (const auto& [animator, message] : cases) {
        // No frame runs here, so the message has to come from building the unit. ElementsAre with
        // one entry also demands that a fault is reported once and brings no others with it.
        Make(animator);
        EXPECT_THAT(log, ElementsAre(HasSubstr(message))) << animator;
        unit->Destroy();
    }
}
