/*
 * Plays fingers, wheel and keys against small interfaces written as JSON and checks which element
 * answers. Show copies the children into a canvas, the hand functions feed in input, and Frame
 * lets the interface handle it. Ear components and the buttons' onClick append words to the shared
 * string heard, and the expectations compare that log, a position or a value. Boxes read x, y,
 * width, height in the coordinates of the taps, and a nested box counts from its parent's corner.
 */
#include <gtest/gtest.h>
#include <SDL.h>

#include "Hand.h"
#include "runtime/App.h"
#include "runtime/input/Input.h"
#include "runtime/render/Screen.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/ui/Canvas.h"
#include "runtime/ui/InputField.h"
#include "runtime/ui/ScrollView.h"

using namespace runtime;

namespace {

// Show and Tap empty it. A test that drives the hand directly has to clear it itself when older
// words would matter.
std::string heard;

// Says what its object hears.
class Ear : public Component {
public:
    void Say(std::string word) { heard += word + " "; }

protected:
    void OnPointerDown() override { heard += object().name + ":down "; }
    void OnPointerUp() override { heard += object().name + ":up "; }
    void OnPointerClick() override { heard += object().name + ":click "; }
};
COMPONENT(Ear) { CALLS(Say); }

void Frame() { App::Frame(1 / 60.f); }

struct Touch : testing::Test {
    SceneObject* canvas = nullptr;

    // The children come as JSON members without outer braces, and canvasFields go inside the
    // Canvas component. An earlier canvas stays in the scene when Show is called again; only the
    // pointer moves on.
    SceneObject& Show(const std::string& children, const std::string& canvasFields = "") {
        SceneObject& source =
            Template::FromText("touched", R"({"components": {"Canvas": {)" + canvasFields + R"(}},
            "children": {)" + children + "}}");
        canvas = &SceneObject::Copy(source);
        heard.clear();
        return *canvas;
    }
    // What is heard when a finger goes down and up there.
    std::string Tap(float x, float y) {
        heard.clear();
        hand::Tap(x, y);
        Frame();
        return heard;
    }
    // Destroys the roots and not just canvas, since a test may have shown several. The loop runs
    // over its own list, so it does not depend on what Destroy does to the scene's. The time scale
    // would outlast the test, so it goes back to 1.
    ~Touch() override {
        for (int i = 0; i < 3; ++i) Frame();
        const std::vector<SceneObject*> roots = SceneObject::Roots();
        for (SceneObject* root : roots) root->Destroy();
        Clock::SetScale(1);
    }
};

// A button that says its word, with a box in the mock-up.
std::string ButtonAt(const std::string& name, const std::string& box, const std::string& more = "") {
    // The raw string stops right after the opening bracket of Say, so the name front gives
    // Say(front). The text in more lands inside the Button and must begin with a comma.
    return "\"" + name + R"(": {"components": {"RectTransform": {"box": [)" + box +
           R"(]}, "Image": {}, "Ear": {},
        "Button": {"onClick": "Say()" +
           name + ")\"" + more + "}}}";
}

}  // namespace

TEST_F(Touch, TheTopmostElementTakesTheTap) {
    // Later children lie on top. The words, the glitter with taps off and the faded group also
    // cover back, yet let its tap through; the disabled button and the cover do not.
    Show(ButtonAt("back", "100, 100, 400, 400") + "," + ButtonAt("front", "200, 200, 100, 100") + "," +
         ButtonAt("off", "300, 200, 100, 100", ", \"interactable\": false") + R"(,
        "cover": {"components": {"RectTransform": {"box": [100, 400, 400, 100]}, "Image": {}}},
        "words": {"components": {"RectTransform": {"box": [100, 100, 400, 200]}, "Text": {"text": "Supper is ready"}}},
        "glitter": {"components": {"RectTransform": {"box": [100, 100, 400, 400]}, "Image": {"taps": false}}},
        "faded": {"components": {"RectTransform": {"anchor": "stretch"}, "CanvasGroup": {"alpha": 0}, "Image": {}}})");
    const std::string back = "back:down back:up back:click back ",
                      front = "front:down front:up front:click front ";
    EXPECT_EQ(Tap(150, 150), back);
    EXPECT_EQ(Tap(250, 250), front);
    EXPECT_EQ(Tap(350, 250), "") << "a disabled button takes no tap, but covers what lies below";
    EXPECT_EQ(Tap(250, 450), "") << "so does a picture";
    EXPECT_EQ(Tap(600, 600), "");
    canvas->FindChild("front")->SetActive(false);
    EXPECT_EQ(Tap(250, 250), back);
    Clock::SetScale(0.001f);
    EXPECT_EQ(Tap(250, 250), back) << "while the battle stands still";
}

TEST_F(Touch, AGroupLetsTapsThroughItsWindow) {
    Show(ButtonAt("named", "100, 100, 100, 100") + "," + ButtonAt("neighbour", "200, 100, 100, 100") + R"(,
        "dark": {
            "components": {"RectTransform": {"anchor": "stretch"}, "CanvasGroup": {}},
            "children": {"all": {"components": {"RectTransform": {"anchor": "stretch"}, "Image": {}}}}
        })");
    EXPECT_EQ(Tap(150, 150), "");
    // The window opens only the rectangle of named, x from 100 to 200. At 250 the neighbour stays
    // covered by the dark image.
    canvas->GetComponentInChildren<CanvasGroup>()->window = RectTransform::Of(*canvas->FindChild("named"));
    EXPECT_EQ(Tap(150, 150), "named:down named:up named:click named ");
    EXPECT_EQ(Tap(250, 150), "");
}

TEST_F(Touch, AButtonThatIsOffSaysNo) {
    Show(R"("group": {"components": {"CanvasGroup": {}}, "children": {)" +
         ButtonAt("off", "100, 100, 100, 100", ", \"interactable\": false") + "}}");
    Button& button = *canvas->GetComponentInChildren<Button>();
    int refusals = 0;
    button.refused.Add([&] { ++refusals; });
    EXPECT_EQ(Tap(150, 150), "");
    EXPECT_EQ(refusals, 1);
    // The frame lets the button take the press before the finger leaves. The touch then ends 200
    // to the right of its box, which makes it no refusal.
    hand::Press(150, 150);
    Frame();
    hand::Move(400, 150);
    hand::Release();
    Frame();
    EXPECT_EQ(refusals, 1) << "the finger was lifted elsewhere";
    canvas->GetComponentInChildren<CanvasGroup>()->interactable = false;
    Tap(150, 150);
    EXPECT_EQ(refusals, 1) << "nothing is offered at all";
    canvas->GetComponentInChildren<CanvasGroup>()->interactable = button.interactable = true;
    Tap(150, 150);
    EXPECT_EQ(refusals, 1);
}

TEST_F(Touch, CanvasesLieOneOverTheOther) {
    Show(ButtonAt("overlay", "100, 100, 100, 100"), R"("sortingOrder": 5)");
    Show(ButtonAt("scene", "150, 100, 200, 100"));
    // At 175 the two boxes overlap, and the higher sortingOrder wins although that canvas was
    // shown first. Taking substr from 0 is allowed on an empty log, so a missed tap fails the
    // comparison instead of throwing.
    EXPECT_EQ(Tap(175, 150).substr(0, 7), "overlay");
    EXPECT_EQ(Tap(225, 150).substr(0, 5), "scene");
    // This canvas sets no sortingOrder, yet it covers the one with 5: the layer counts before the
    // order.
    Show(R"("door": {"components": {"RectTransform": {"anchor": "stretch"}, "Image": {}}})",
         R"("sortingLayer": "Curtain")");
    EXPECT_EQ(Tap(175, 150), "");
}

TEST_F(Touch, SmallButtonsCanBeTouchedBesideTheirBox) {
    Show(R"("panel": {"components": {"RectTransform": {"box": [0, 0, 1000, 600]}, "Image": {}}},)" +
         ButtonAt("neighbour", "240, 200, 60, 100") + "," + ButtonAt("small", "200, 200, 30, 30"));
    // The small box spans 200 to 230. A tap 15 to its left still counts, though the panel lies
    // there, and one 30 away does not. At 245 the tap is again 15 off, but inside the neighbour,
    // which wins although small lies above it.
    EXPECT_EQ(Tap(185, 220).substr(0, 5), "small");
    EXPECT_EQ(Tap(170, 220), "");
    EXPECT_EQ(Tap(245, 220).substr(0, 9), "neighbour") << "whose own box counts for more";
}

TEST_F(Touch, AClickNeedsDownAndUpOnTheSameButton) {
    Show(ButtonAt("a", "100, 100, 100, 100") + "," + ButtonAt("b", "300, 100, 100, 100"));
    // The button that was pressed keeps the finger until it lifts, so a hears the release and b
    // hears nothing.
    hand::Press(150, 150);
    Frame();
    EXPECT_TRUE(canvas->FindChild("a")->GetComponent<Button>()->IsPressed());
    hand::Move(350, 150);
    hand::Release();
    Frame();
    EXPECT_EQ(heard, "a:down a:up ");
    EXPECT_FALSE(canvas->FindChild("a")->GetComponent<Button>()->IsPressed());

    heard.clear();
    hand::Press(150, 150);
    // The third argument tells a second finger from the first, which rests on a while b is
    // clicked.
    hand::Press(350, 150, 1);
    Frame();
    hand::Release(1);
    Frame();
    hand::Release();
    Frame();
    EXPECT_EQ(heard, "a:down b:down b:up b:click b a:up a:click a ")
        << "two fingers do not disturb one another";
}

TEST_F(Touch, WhoIsSwitchedOffWhilePressedHearsNoRelease) {
    Show(ButtonAt("a", "100, 100, 100, 100"));
    SceneObject& button = *canvas->FindChild("a");
    hand::Press(150, 150);
    Frame();
    // The button is active again when the finger lifts, so the press has to be dropped while it is
    // off and not merely be paused.
    button.SetActive(false);
    Frame();
    button.SetActive(true);
    hand::Release();
    Frame();
    EXPECT_EQ(heard, "a:down ");
    EXPECT_FALSE(button.GetComponent<Button>()->IsPressed());
}

TEST_F(Touch, TheBattlefieldLearnsWhoseAFingerIs) {
    Show(ButtonAt("close", "100, 100, 100, 100"));
    // The handler switches the canvas off during the tap. Finger 0 must still count as the
    // interface's afterwards, when nothing is left under it.
    canvas->FindChild("close")->GetComponent<Button>()->clicked.Add([&] { canvas->SetActive(false); });
    hand::Press(600, 300);
    Frame();
    EXPECT_FALSE(Input::IsOverInterface(0));
    hand::Release();
    Frame();
    hand::Tap(150, 150);
    Frame();
    EXPECT_FALSE(canvas->IsActive());
    EXPECT_TRUE(Input::IsOverInterface(0)) << "the tap that closed it does not reach what lay below";
}

TEST_F(Touch, ListsScroll) {
    // The list is 1000 high in a view of 200, so it scrolls from 0 to 800. The button hidden
    // starts 250 down the list, at 350 on the screen, below the view's end at 300.
    Show(
        R"("view": {"components": {"RectTransform": {"box": [100, 100, 300, 200]}, "ScrollView": {"content": "rows"}, "Mask": {}},
        "children": {"rows": {"components": {"RectTransform": {"box": [0, 0, 300, 1000], "anchor": "top", "pivot": "top"}},
            "children": {)" +
        ButtonAt("row", "0, 0, 300, 100") + "," + ButtonAt("hidden", "0, 250, 300, 100") + "}}}}");
    RectTransform& rows = *RectTransform::Of(*canvas->FindChild("rows"));
    const auto top = [&] { return std::round(rows.AnchoredPosition().y); };
    const auto wait = [] {
        for (int i = 0; i < 180; ++i) Frame();
    };

    EXPECT_EQ(Tap(200, 150).substr(0, 3), "row");
    EXPECT_EQ(Tap(200, 400), "") << "cut off";

    // A drag scrolls, and the button under the finger is not clicked.
    heard.clear();
    hand::Press(200, 290);
    Frame();
    // The first 15 only start the drag and do not move the list. Scrolling counts from there: 275
    // to 175 gives 100.
    hand::Move(200, 275);
    Frame();
    hand::Move(200, 175);
    Frame();
    EXPECT_EQ(top(), 100);
    for (int i = 0; i < 30; ++i) Frame();  // held still, so it does not go on
    hand::Release();
    Frame();
    EXPECT_EQ(top(), 100);
    EXPECT_EQ(heard, "");

    // What code writes is brought back at once.
    rows.SetAnchoredPosition({0, -300});
    Frame();
    EXPECT_EQ(top(), 0);
    rows.SetAnchoredPosition({0, 5000});
    Frame();
    EXPECT_EQ(top(), 800);
    rows.SetHeight(150);
    Frame();
    EXPECT_EQ(top(), 0) << "a short list stays at the top";
    rows.SetHeight(1000);

    // Beyond its end it gives way and springs back.
    hand::Press(200, 120);
    Frame();
    hand::Move(200, 140);
    Frame();
    hand::Move(200, 240);
    Frame();
    // The finger pulls 100 past the top, from 140 to 240, but the list follows only part of the
    // way. The row hears its up while the finger is still down, because the drag takes the touch
    // from it, and so no click follows.
    EXPECT_LT(top(), -20);
    EXPECT_GT(top(), -100);
    EXPECT_EQ(heard, "row:down row:up ");
    hand::Release();
    wait();
    EXPECT_EQ(top(), 0);

    // A quick one goes on for a while.
    hand::Press(200, 280);
    // The finger still moves in the last frame before it lifts, which leaves the list its speed.
    // It has to come to rest before the end at 800.
    for (float y = 280; y > 120; y -= 20) {
        hand::Move(200, y);
        Frame();
    }
    const float released = top();
    hand::Release();
    wait();
    EXPECT_GT(top(), released + 100);
    EXPECT_LT(top(), 800);

    // A finger on it while it goes on stops it, and is no tap.
    rows.SetAnchoredPosition({0, 100});
    hand::Press(200, 280);
    for (float y = 280; y > 220; y -= 10) {
        hand::Move(200, y);
        Frame();
    }
    hand::Release();
    Frame();
    // This touch is spent on stopping the list. The same tap further down, with the list at rest,
    // reaches the button: scrolled to 140, for example, hidden spans 210 to 310, which includes
    // 290.
    EXPECT_EQ(Tap(200, 290), "");
    const float stopped = top();
    EXPECT_GT(stopped, 130);
    wait();
    EXPECT_EQ(top(), stopped);
    EXPECT_EQ(Tap(200, 290).substr(0, 6), "hidden");

    // A thumb begins aslant.
    heard.clear();
    hand::Press(200, 250);
    Frame();
    // The first move goes 15 sideways and just 5 down, which starts no scrolling. The drag begins
    // at 270, so the list moves by 295 - 270 = 25.
    for (const Vector2 place : {Vector2{215, 255}, {215, 270}, {215, 295}}) {
        hand::Move(place.x, place.y);
        Frame();
    }
    EXPECT_EQ(top(), stopped - 25);
    hand::Release();
    wait();
    EXPECT_EQ(heard, "hidden:down hidden:up ");

    // The pointer is put over the view and older motion is stopped, so that the wheel alone
    // accounts for the distance: two steps of 60.
    hand::Move(200, 200);
    rows.SetAnchoredPosition({0, 0});
    canvas->FindChild("view")->GetComponent<ScrollView>()->Stop();
    hand::Wheel(-2);
    wait();
    EXPECT_EQ(top(), 120);
}

TEST_F(Touch, AButtonThatIsOffSaysNothingWhenItsListIsScrolled) {
    Show(R"("view": {
        "components": {"RectTransform": {"box": [100, 100, 300, 200]}, "ScrollView": {"content": "rows"}},
        "children": {"rows": {
            "components": {"RectTransform": {"box": [0, 0, 300, 1000], "anchor": "top", "pivot": "top"}},
            "children": {)" +
         ButtonAt("off", "0, 0, 300, 200", ", \"interactable\": false") + "}}}}");
    int refusals = 0;
    canvas->GetComponentInChildren<Button>()->refused.Add([&] { ++refusals; });
    Tap(200, 250);
    EXPECT_EQ(refusals, 1);
    hand::Press(200, 250);
    // The list moves along, so the finger lifts over the button it pressed. Only the scrolling
    // tells this from the refused tap before it.
    for (const float y : {230.f, 210.f, 190.f}) {  // it follows the finger
        Frame();
        hand::Move(200, y);
    }
    Frame();
    hand::Release();
    Frame();
    EXPECT_EQ(refusals, 1);
}

TEST_F(Touch, ABarShowsWhichPartOfAListIsSeen) {
    Show(R"("view": {
        "components": {"RectTransform": {"box": [100, 100, 300, 200]}, "ScrollView": {"content": "rows", "thumb": "bar/thumb"}},
        "children": {
            "rows": {"components": {"RectTransform": {"box": [0, 0, 300, 1000], "anchor": "top", "pivot": "top"}}},
            "bar": {"components": {"RectTransform": {"box": [310, 0, 10, 200]}}, "children": {
                "thumb": {"components": {"RectTransform": {"box": [0, 0, 10, 10]}}}}}
        }})");
    RectTransform &rows = *RectTransform::Of(*canvas->FindChild("rows")),
                  &thumb = *RectTransform::Of(*canvas->FindChild("thumb"));
    // A view of 200 shows a fifth of the 1000, so the thumb is 200 / 5 = 40 high. That leaves 160
    // to travel, from 80 above the middle to 80 below it; scrolled to 400, half of the 800, it
    // stands at 0.
    for (const auto& [scrolled, place] : {std::pair(0.f, 80.f), {400, 0}, {800, -80}}) {
        rows.SetAnchoredPosition({0, scrolled});
        Frame();
        EXPECT_EQ(thumb.Size(), (Vector2{10, 40}));
        EXPECT_FLOAT_EQ(thumb.transform().LocalPosition().y, place);
    }
    rows.SetHeight(150);
    Frame();
    EXPECT_FALSE(canvas->FindChild("bar")->IsActive()) << "all is seen";
}

TEST_F(Touch, SlidersAndTogglesTellTheirValue) {
    // The raw string has a delimiter of its own because the bracket and quote that end Say(slid)
    // would close a plain one.
    Show(R"-("stars": {"components": {"RectTransform": {"box": [100, 100, 500, 80]}, "Ear": {},
            "Slider": {"max": 5, "wholeNumbers": true, "onValueChanged": "Say(slid)"}}},
        "tick": {"components": {"RectTransform": {"box": [100, 300, 80, 80]}, "Ear": {}, "Toggle": {"onValueChanged": "Say(switched)"}}})-");
    Slider& stars = *canvas->GetComponentInChildren<Slider>();
    // 390 lies 290 into a width of 500, so the value is 290 / 500 * 5 = 2.9, rounded to 3.
    Tap(390, 140);
    EXPECT_EQ(stars.value, 3);
    hand::Press(390, 140);
    Frame();
    for (float x = 390; x < 900; x += 50) {
        hand::Move(x, 140);
        Frame();
    }
    EXPECT_EQ(stars.value, 5);
    hand::Release();
    Frame();
    heard.clear();
    stars.SetValue(7);
    EXPECT_EQ(heard, "") << "nothing new";
    stars.SetValue(0);
    EXPECT_EQ(heard, "slid ");
    // The toggle starts switched on, so one tap turns it off. Its change is told after the click.
    EXPECT_EQ(Tap(110, 310), "tick:down tick:up tick:click switched ");
    EXPECT_FALSE(canvas->GetComponentInChildren<Toggle>()->isOn);
}

TEST_F(Touch, AToggleThatIsSwitchedOffUnderTheFingerDoesNotStayDark) {
    Show(R"("tick": {"components": {"RectTransform": {"box": [100, 300, 80, 80]},
        "Image": {"sprite": "ui/dim"}, "Toggle": {"targetGraphic": ""}}})");
    SceneObject& tick = *canvas->FindChild("tick");
    // A reference, so each comparison sees the image's colour at that moment. No frame runs
    // between SetActive and the check, so the colour has to return within that call.
    const Color& color = tick.GetComponent<Image>()->color;
    hand::Press(110, 310);
    Frame();
    EXPECT_LT(color.r, 1);
    tick.SetActive(false);
    EXPECT_EQ(color.r, 1);
    hand::Release();
    Frame();
}

TEST_F(Touch, AFieldShowsWhatWasTypedAndWhereItGoesOn) {
    Show(R"("name": {
        "components": {"RectTransform": {"box": [100, 100, 400, 80]}, "InputField": {"label": "text", "placeholder": "hint", "caret": "caret"}},
        "children": {
            "text": {"components": {"RectTransform": {"anchor": "stretch"}, "Text": {}}},
            "hint": {"components": {"Text": {"text": "Your name"}}},
            "caret": {"components": {"Image": {}}}
        }})");
    Screen::Open(Screen::Kind::Unseen);
    const SceneObject& caret = *canvas->FindChild("caret");
    const Text &text = *canvas->FindChild("text")->GetComponent<Text>(),
               &hint = *canvas->FindChild("hint")->GetComponent<Text>();
    // The caret blinks, and never stands on the text.
    const auto findCaret = [&] {
        // Keeps the last place seen in a second of frames, as the caret may be dark in the final
        // one. A result of 0 stands for a caret that was not shown at all.
        float place = 0;
        for (int i = 0; i < 60; ++i) {
            Frame();
            if (caret.IsActive()) place = caret.Position().x;
        }
        return place;
    };
    EXPECT_EQ(findCaret(), 0);
    EXPECT_TRUE(hint.IsEnabled());
    Tap(300, 140);
    const float first = findCaret();
    EXPECT_FALSE(hint.IsEnabled());
    // The tag stays as typed text, because markup is off for this label.
    hand::Type("<b>soup");
    EXPECT_GT(findCaret(), first + text.PreferredSize().x / 200);
    EXPECT_EQ(text.text, "<b>soup");
    EXPECT_FALSE(text.style.markup);
    Tap(900, 600);
    EXPECT_EQ(findCaret(), 0);
    Screen::Close();
}

TEST_F(Touch, TypingGoesToTheFieldThatWasTapped) {
    Show(
        R"("name": {"components": {"RectTransform": {"box": [100, 100, 400, 80]}, "InputField": {"longest": 4}}},
        "gems": {"components": {"RectTransform": {"box": [100, 300, 400, 80]}, "InputField": {"digitsOnly": true}}})");
    InputField& name = *canvas->FindChild("name")->GetComponent<InputField>();
    InputField& gems = *canvas->FindChild("gems")->GetComponent<InputField>();
    const auto type = [](const char* text) {
        hand::Type(text);
        Frame();
    };
    type("lost");
    Tap(300, 140);
    // Leading spaces of three kinds and the emoji are dropped. The limit counts characters and not
    // bytes: B, ü, ß and e make four, and the r no longer fits.
    type(" \u00a0\u3000B😀üßer");
    EXPECT_EQ(name.text, "Büße");
    type("");
    // Each stroke takes a whole character, so the two bytes of ß go together.
    hand::Key('\b');
    hand::Key('\b');
    Frame();
    EXPECT_EQ(name.text, "Bü");
    Tap(300, 340);
    type("1a2");
    EXPECT_EQ(gems.text, "12");
    EXPECT_EQ(name.text, "Bü");
    Tap(900, 600);
    type("3");
    EXPECT_EQ(gems.text, "12") << "a tap beside it takes the focus away";
    EXPECT_FALSE(SDL_IsTextInputActive());
    Tap(300, 340);
    SDL_StopTextInput();  // with the back key of a phone
    // Text input was stopped from outside after the field had been tapped, so a further tap on the
    // same field has to start it again.
    Tap(300, 340);
    EXPECT_TRUE(SDL_IsTextInputActive());
}
