/*
 * Builds small screen components from JSON templates and drives them with frames, activation or
 * direct calls. The results are read back from the scene as text, scale, position, colour or pool
 * state. The fixture clears the preset clock after each test, and the test for wide screens opens
 * and closes a screen of its own.
 */
#include "app/ScreenParts.h"

#include "runtime/animation/FigureRenderer.h"
#include "runtime/Probe.h"
#include "runtime/render/Screen.h"
#include "runtime/render/SpriteRenderer.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "runtime/ui/RectTransform.h"

using namespace varnholt;

namespace {

class ScreenParts : public RuntimeTest {
protected:
    ~ScreenParts() override { DateTime::SetNow({}); }
    template <class T>
    static T& Make(std::string_view text) {
        return *SceneObject::Copy(Template::FromText("Part", text)).GetComponentInChildren<T>();
    }
};

}  // namespace

TEST_F(ScreenParts, TheCountdownBeginsAnewAtMidnight) {
    const auto& countdown =
        Make<NextDayCountdown>(R"({"components": {"Text": {}, "NextDayCountdown": {"label": ""}}})");
    const auto shown = [&](DateTime now) {
        DateTime::SetNow(now);
        App::Frame(0.1f);
        return countdown.label->text;
    };
    // Switched off while the clock is set, so that the countdown is activated at the preset time
    // and not at the real one.
    countdown.object().SetActive(false);
    DateTime::SetNow(DateTime(2026, 12, 31, 23, 59, 0));
    countdown.object().SetActive(true);
    EXPECT_EQ(shown(DateTime(2026, 12, 31, 23, 59, 30)), "00 : 00 : 30");
    // The clock goes back a minute and the display grows from 30 to 90 seconds, so the rest is
    // worked out from the current time and not counted down.
    EXPECT_EQ(shown(DateTime(2026, 12, 31, 23, 58, 30)), "00 : 01 : 30");
    EXPECT_EQ(shown(DateTime(2027, 1, 1, 0, 0, 1)), "23 : 59 : 59");
}

TEST_F(ScreenParts, StarsAreShownAsFarAsThereAreAny) {
    auto& stars = Make<StarGroupController>(
        R"({"children": {"1": {}, "2": {}, "3": {}}, "components": {"StarGroupController": {"listStarGroup": ["1", "2", "3"]}}})");
    // Amounts beyond the three stars show all of them and negative ones show none. Going from 2 to
    // 0 and from 5 to -1 also proves that lit stars go out again.
    for (const auto& [amount, count] : {std::pair(2, 2), {0, 0}, {5, 3}, {-1, 0}}) {
        stars.DisplayStarGroup(amount);
        int shown = 0;
        for (const SceneObject* star : stars.object().Children()) shown += star->IsActive();
        EXPECT_EQ(shown, count) << amount;
    }
}

TEST_F(ScreenParts, WhatPopsInWaitsForItsTurnEachTime) {
    SceneObject& prize = Make<PopIn>(R"({"components": {"PopIn": {"from": 0, "delay": 0.5}}})").object();
    // These 0.4 s are within the delay of 0.5 s. If they still counted after the restart, the next
    // four frames would pass the delay and the scale would no longer be 0.
    InFrames(4, 0.1f);
    prize.SetActive(false);
    prize.SetActive(true);
    InFrames(4, 0.1f);
    EXPECT_EQ(prize.LocalScale().x, 0);
    InFrames(5, 0.1f);
    EXPECT_EQ(prize.LocalScale().x, 1);
}

TEST_F(ScreenParts, EveryMoodFitsIntoItsPlace) {
    auto& figure = Make<FittedFigure>(R"({"children": {"Figure": {"components": {
        "RectTransform": {"box": [300, 0]}, "FigureRenderer": {"figure": ""}, "FittedFigure": {"room": [236, 222], "largest": 260}
    }}}, "components": {"RectTransform": {"box": [0, 0, 484, 276]}}})");
    // One figure shows all moods in turn, so a fit that built on the scale of the mood before
    // would be noticed.
    for (int mood = 27; mood >= 0; --mood) {
        figure.Show("enemy_" + std::to_string(mood));
        const Rect box = figure.GetComponent<FigureRenderer>()->Bounds();
        const Transform& place = figure.transform();
        const float left = place.LocalPosition().x + box.x * place.LocalScale().x;
        // Half the parent's width of 484 is 242, which puts the place at 300 - 242 = 58 from the
        // middle. Half the room of 236 is 118, and 0.1 is tolerance, so the figure must lie
        // between -60.1 and 176.1.
        EXPECT_GE(left, 300 - 242 - 118.1f) << mood;
        EXPECT_LE(left + box.width * place.LocalScale().x, 300 - 242 + 118.1f) << mood;
        EXPECT_LE(box.height * place.LocalScale().y, 222.1f) << mood;
    }
}

TEST_F(ScreenParts, AnEffectGoesBackToItsPoolInTime) {
    Pool& pool =
        Pool::For(Template::FromText("Spark", R"({"components": {"CFX_AutoPlayAndDestruction": {}}})"));
    SceneObject &usual = pool.Take(), &longer = pool.Take();
    longer.GetComponent<CFX_AutoPlayAndDestruction>()->SetTimer(3);
    // Five frames make 1.25 s, enough for the usual timer but not for 3 s. The eight frames
    // further down bring the total to 3.25 s.
    for (int i = 0; i < 5; ++i) App::Frame(0.25f);
    EXPECT_TRUE(Pool::IsParked(usual));
    EXPECT_FALSE(Pool::IsParked(longer));
    for (int i = 0; i < 8; ++i) App::Frame(0.25f);
    EXPECT_TRUE(Pool::IsParked(longer));
}

TEST_F(ScreenParts, TheMarkFollowsWhatIsChosenUntilThatIsGone) {
    auto& mark = Make<SelectedImageController>(R"({"components": {"SelectedImageController": {}}})");
    SceneObject& chosen = SceneObject::Create("chosen");
    mark.Init(chosen);
    chosen.SetPosition({3, 4});
    App::Frame(0.1f);
    chosen.Destroy();
    App::Frame(0.1f);
    EXPECT_EQ(mark.transform().Position(), Vector3(3, 4));
}

TEST_F(ScreenParts, PicturesAreDarkenedAndColoured) {
    const SceneObject& lamp = SceneObject::Copy(
        Template::FromText("Lamp", R"({"components": {"SpriteRenderer": {}, "BrightnessShaderValue": {}}})"));
    const auto after = [&](const char* call) {
        Reading(lamp.Components().front()->object()).ReadCall(call)();
        return lamp.GetComponent<SpriteRenderer>()->color;
    };
    EXPECT_EQ(after("SetMaterialBrightnessValue(0.5)"), (Color{0.5f, 0.5f, 0.5f, 1}));
    // The digits are read as red, green, blue and alpha. The brightness of 0.5 set before still
    // applies to the colour but not to alpha, so ff becomes 0.5 and alpha is 0.
    EXPECT_EQ(after("SetMaterialColorValue(#ff00ff00)"), (Color{0.5f, 0, 0.5f, 0}));
    EXPECT_EQ(after("SetMaterialBrightnessValue(1)"), (Color{1, 0, 1, 0}));
}

TEST_F(ScreenParts, ElementsFitAWideScreen) {
    Screen::Open(Screen::Kind::Unseen, 1440, 720);
    const SceneObject& canvas =
        SceneObject::Copy(Template::FromText("Canvas", R"({"components": {"Canvas": {}}, "children": {
        "Wall": {"components": {"RectTransform": {"box": [0, 0, 10, 10]}, "CanvasAutoFitScreenSize": {}}},
        "Board": {"components": {"RectTransform": {"box": [0, 0, 1280, 720]}, "CanvasMultiAspectRatio": {}}}
    }})"));
    App::Frame(0.1f);
    EXPECT_EQ(RectTransform::Of(*canvas.FindChild("Wall"))->Size(), (Vector2{1440, 720}));
    // The board is 1280 wide on a screen of 1440, and 1280 / 1440 = 8 / 9.
    EXPECT_FLOAT_EQ(canvas.FindChild("Board")->LocalScale().x, 8 / 9.f);
    Screen::Close();
}
