/*
 * Checks how popups open, close, hear taps and cover one another, and how button and toggle groups
 * settle on one member. Objects are built from text by Make and moved on by single frames, with
 * taps coming from a simulated hand. Handlers append a word and a space to one shared string, so a
 * comparison checks which calls came, how often and in what order. That string and the popup flags
 * are global, and the fixture resets them around each test.
 */
#include "app/Popups.h"

#include <gtest/gtest.h>

#include "app/Buttons.h"
#include "app/ToggleGroup.h"
#include "Hand.h"
#include "runtime/App.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/ui/Canvas.h"

using namespace varnholt;

namespace {

std::string heard;

// Puts the same notes on either base class, so both kinds of popup can be held to the same
// expectations.
template <class Base>
class Listening : public Base {
public:
    void OnClickOutsideUp() override { heard += "outsideUp "; }
    void OnClickOutsideDown() override { heard += "outsideDown "; }
    void OnClick() override { heard += "click "; }
};
// "closed" is noted at the end of the closing animation and not when closing is asked for.
class Popup : public Listening<GameplayPopupController> {
    void OnCloseAnimationComplete() override { heard += "closed "; }
};
// Open doesn't call the base, so nothing in it sets the open mark. The toggle test relies on this.
class TogglePopup : public Listening<PopupSingleton> {
    void Open() override { heard += "open "; }
};
// Lets the templates name the class as a component and set the fields of its base, such as
// contentHolder.
COMPONENT(Popup, GameplayPopupController) {}
COMPONENT(TogglePopup, PopupSingleton) {}

// Notes what event lists tell.
class WordListener : public Component {
public:
    void Hear(std::string word) { heard += word + " "; }
};
// Makes Hear callable from the event texts in the templates, with the word in brackets as its
// argument.
COMPONENT(WordListener) { CALLS(Hear); }

class Popups : public testing::Test {
protected:
    Popups() { heard.clear(); }
    ~Popups() override {
        PopupFlags::IsAnyPopupOpen = PopupFlags::IsAnyTutorialPopupOpen = false;
        // Goes through a copy, since destroying a root may change the list itself.
        for (SceneObject* root : std::vector(SceneObject::Roots())) root->Destroy();
        App::Frame(0);
    }
    static SceneObject& Make(std::string_view text) {
        return SceneObject::Copy(Template::FromText("Popup", text));
    }
};

}  // namespace

TEST_F(Popups, HearTapsOnTheirBoxAndBesideIt) {
    for (const char* popup : {"Popup", "TogglePopup"}) {
        // The box begins at 100, 100 and is 200 wide and high. So x = 110 lies 10 inside its left
        // edge and x = 90 lies 10 outside, while y = 290 is within its height for both.
        SceneObject& canvas = Make(R"({"components": {"Canvas": {}}, "children": {"Box": {
            "components": {"RectTransform": {"box": [100, 100, 200, 200]}, ")" +
                                   std::string(popup) + R"(": {}}}}})");
        App::Frame(0.1f);
        const auto drag = [](Vector2 from, Vector2 to) {
            heard.clear();
            hand::Press(from.x, from.y);
            // The frame between pressing and letting go makes this a slow drag. The quick tap
            // further down has both in one frame, and both must still be noticed.
            App::Frame(0.1f);
            hand::Move(to.x, to.y);
            hand::Release();
            App::Frame(0.1f);
            return heard;
        };
        const Vector2 inside{110, 290}, outside{90, 290};
        EXPECT_EQ(drag(inside, outside), "outsideUp ") << popup;
        // Letting go over the box counts as a click even though the press began beside it.
        EXPECT_EQ(drag(outside, inside), "outsideDown click ") << popup;
        heard.clear();
        hand::Tap(outside.x, outside.y);
        App::Frame(0.1f);
        EXPECT_EQ(heard, "outsideDown outsideUp ") << "a quick tap, " << popup;
        PopupFlags::IsAnyTutorialPopupOpen = true;
        EXPECT_EQ(drag(outside, inside), "") << "behind a tutorial, " << popup;
        PopupFlags::IsAnyTutorialPopupOpen = false;
        canvas.Destroy();
    }
}

TEST_F(Popups, GrowBeyondTheirSizeWhileTheBattleIsPaused) {
    SceneObject& object =
        Make(R"({"active": false, "children": {"Content": {}, "Buttons": {}, "Title": {}}, "components": {
        "Popup": {"contentHolder": "Content", "buttonScalerHolder": "Buttons", "titleScaleHolder": "Title"}}})");
    auto& popup = *object.GetComponent<Popup>();
    // The x scale of each child, in the order of the children.
    const auto scales = [&] {
        std::vector<float> all;
        for (const SceneObject* part : object.Children()) all.push_back(part->LocalScale().x);
        return all;
    };
    const auto advance = [](float seconds) {
        for (; seconds > 0.005f; seconds -= 0.01f) App::Frame(0.01f);
    };
    // The clock almost stands still: the 0.68 seconds until the popup has grown would be 0.00068
    // on it. The animation has to run on real time to get there.
    Clock::SetScale(0.001f);
    popup.OpenWithScaleAnimation();
    EXPECT_TRUE(object.IsActive() && popup.isOpen && PopupFlags::IsAnyPopupOpen);
    // One part starts at 0.8 and is visible at once, the other two grow from nothing.
    EXPECT_EQ(scales(), (std::vector<float>{0.8f, 0, 0}));
    advance(0.2f);
    // The first part is past its full size while the third hasn't begun. The second has its peak
    // about 0.18 seconds later, and at 0.68 all have settled at 1.
    EXPECT_NEAR(scales()[0], 1.1f, 0.01f);
    EXPECT_NEAR(scales()[2], 0, 0.01f);
    advance(0.18f);
    EXPECT_NEAR(scales()[1], 1.15f, 0.03f);
    advance(0.3f);
    EXPECT_EQ(scales(), (std::vector<float>{1, 1, 1}));

    popup.CloseWithScaleAnimation();
    EXPECT_FALSE(popup.isOpen);
    // Closing takes the mark away at once but leaves the object active until it has shrunk.
    EXPECT_TRUE(object.IsActive());
    advance(0.05f);
    // Comes 0.05 seconds into the closing, whose end must not switch the popup off any more.
    popup.OpenWithScaleAnimation();
    advance(0.2f);
    EXPECT_TRUE(object.IsActive()) << "opened again while it closed";
    popup.CloseWithScaleAnimation();
    advance(0.12f);
    EXPECT_FALSE(object.IsActive() || PopupFlags::IsAnyPopupOpen);
    // Noted once for two closings, since the one that was interrupted never ended.
    EXPECT_EQ(heard, "closed ");
    // The scale is global and would slow down the tests that follow.
    Clock::SetScale(1);
}

// A second tap meets neither what the first one has brought nor what it has uncovered.
TEST_F(Popups, TakeNoTapsUntilTheyStandAndNobodyDoesWhileTheyGo) {
    // Seconds after opening from which taps are taken: 0.3 as a rule, or the popup's own
    // secondsToRead.
    const struct {
        const char* popup;
        float stands;
    } kinds[] = {{R"("GameplayPopupController": {"contentHolder": "Content"})", 0.3f},
                 {R"("GameplayPopupController": {"contentHolder": "Content", "secondsToRead": 1})", 1},
                 {R"("GeneralPopupController": {})", 0.3f}};
    for (const auto& [kind, stands] : kinds) {
        // Both buttons fill the screen, so the same tap can reach either, and the word tells which
        // one it was.
        SceneObject& canvas = Make(R"json({"components": {"Canvas": {}}, "children": {
            "Below": {"components": {"RectTransform": {"anchor": "stretch"}, "WordListener": {},
                "Button": {"onClick": "WordListener.Hear(below)"}}},
            "Popup": {"active": false, "components": {"RectTransform": {"anchor": "stretch"}, )json" +
                                   std::string(kind) + R"json(},
                "children": {"Content": {"components": {"RectTransform": {"anchor": "stretch"}, "WordListener": {},
                    "Button": {"onClick": "WordListener.Hear(bought)"}}}}}}})json");
        auto& popup = *canvas.FindChild("Popup")->GetComponent<IPopup>();
        const auto hearTap = [] {
            heard.clear();
            hand::Tap(640, 360);
            App::Frame(0.01f);
            return heard;
        };
        const auto pass = [](float seconds) {
            for (; seconds > 0.005f; seconds -= 0.01f) App::Frame(0.01f);
        };
        // The second visit shows that the waiting time begins anew with each opening.
        for (int visit = 0; visit < 2; ++visit) {
            popup.Init();
            // Stops 0.05 seconds short of the moment, and the next step goes just beyond it.
            pass(stands - 0.05f);
            EXPECT_EQ(hearTap(), "") << kind;
            pass(0.1f);
            EXPECT_EQ(hearTap(), "bought ") << kind;
            popup.GoBack();
            // Taps go on for about 0.3 seconds after going back. Neither the popup that leaves nor
            // the button it uncovers may answer.
            for (int tap = 0; tap < 3; ++tap, pass(0.1f)) EXPECT_EQ(hearTap(), "") << kind;
            pass(0.2f);
            EXPECT_EQ(hearTap(), "below ") << kind;
        }
        canvas.Destroy();
    }
}

TEST_F(Popups, OpenedAgainWhileTheyCloseShowAllTheirParts) {
    SceneObject& object = Make(
        R"({"active": false, "children": {"Content": {"children": {"Card": {"components": {"PopIn": {}}}}}},
        "components": {"Popup": {"contentHolder": "Content"}}})");
    auto& popup = *object.GetComponent<Popup>();
    popup.OpenWithScaleAnimation();
    App::Frame(0.05f);
    // The card is interrupted while it pops in. Opening again has to bring it to full size and not
    // leave it at the scale it had reached.
    popup.CloseWithScaleAnimation();
    App::Frame(0.05f);
    popup.OpenWithScaleAnimation();
    for (int i = 0; i < 10; ++i) App::Frame(0.1f);
    EXPECT_EQ(object.FindChild("Card")->LocalScale().x, 1);
}

// Ribbons, and buttons at the foot. Those of the others would look out from behind it.
TEST_F(Popups, OnlyTheTopmostShowsItsRim) {
    // The rim consists of the title, a child of the frame, and the button Go in the group below
    // it. The same popup is used three times.
    constexpr const char* popup = R"({"active": false, "components": {"Popup": {"contentHolder": "Content"}},
        "children": {"Content": {"children": {
            "Frame": {"components": {"RectTransform": {"box": [0, 0, 90, 90]}}, "children": {"Title": {}}},
            "Group": {"children": {"Go": {"components": {"RectTransform": {"box": [0, 70, 30, 30]}, "Button": {}}}}}
        }}}})";
    // Rewards comes after Screens, so it lies above Shop and Offer whatever the order in which
    // they open.
    SceneObject& canvas = Make(std::string(R"({"components": {"Canvas": {}}, "children": {
        "Screens": {"components": {"RectTransform": {}}, "children": {"Shop": )") +
                               popup + R"(, "Offer": )" + popup + R"(}}, "Rewards": )" + popup + "}}");
    const auto at = [&](const char* name) { return canvas.FindChild(name)->GetComponent<Popup>(); };
    // Adds the name of an open popup once for each part of its rim that is fully seen, so a name
    // that comes twice means title and button.
    const auto shown = [&] {
        std::string names;
        for (const char* name : {"Screens/Shop", "Screens/Offer", "Rewards"})
            for (const char* part : {"Content/Frame/Title", "Content/Group/Go"}) {
                const auto* group = at(name)->object().FindChild(part)->GetComponent<CanvasGroup>();
                if (at(name)->isOpen && group->alpha == 1) names += std::string(name) + " ";
            }
        return names;
    };
    at("Screens/Shop")->OpenWithScaleAnimation();
    EXPECT_EQ(shown(), "Screens/Shop Screens/Shop ");
    at("Rewards")->OpenWithScaleAnimation();
    EXPECT_EQ(shown(), "Rewards Rewards ");
    at("Screens/Offer")->OpenWithScaleAnimation();
    EXPECT_EQ(shown(), "Rewards Rewards ") << "it opened below them";
    at("Rewards")->CloseWithScaleAnimation();
    // Offer was opened while it was covered and gets its rim only now, as the topmost that is
    // left. Shop still has to wait.
    EXPECT_EQ(shown(), "Screens/Offer Screens/Offer ");
    at("Screens/Offer")->CloseWithScaleAnimation();
    EXPECT_EQ(shown(), "Screens/Shop Screens/Shop ");
}

TEST_F(Popups, WithoutContentCloseAtOnce) {
    SceneObject& object = Make(R"({"components": {"Popup": {}}})");
    object.GetComponent<Popup>()->OpenWithScaleAnimation();
    // There is nothing to animate, so the object is off and the end is noted before any frame has
    // run.
    object.GetComponent<Popup>()->CloseWithScaleAnimation();
    EXPECT_FALSE(object.IsActive());
    EXPECT_EQ(heard, "closed ");
}

TEST_F(Popups, PlainOnesShrinkBeforeTheyAreGone) {
    SceneObject& object =
        Make(R"({"children": {"Dim": {}, "Content": {}}, "components": {"GeneralPopupController": {}}})");
    auto& popup = *object.GetComponent<GeneralPopupController>();
    const SceneObject& content = *object.FindChild("Content");
    // The template gives Dim no CanvasGroup, so the popup itself has to add one.
    const auto darkness = [&] { return object.FindChild("Dim")->GetComponent<CanvasGroup>()->alpha; };
    const auto isWhole = [&] {
        return content.LocalScale().x == 1 && content.GetComponent<CanvasGroup>()->alpha == 1;
    };
    popup.Open();
    // Read before the first frame: the background starts clear and is fully dark 0.2 seconds
    // later.
    EXPECT_EQ(darkness(), 0);
    App::Frame(0.2f);
    EXPECT_EQ(darkness(), 1);
    popup.Close();
    App::Frame(0.1f);
    EXPECT_TRUE(object.IsActive() && !popup.isOpen);
    // Half way through closing the content has already shrunk or faded.
    EXPECT_FALSE(isWhole());
    popup.Open();  // again, while it closes
    App::Frame(0.2f);
    EXPECT_TRUE(object.IsActive() && isWhole());
    EXPECT_EQ(darkness(), 1);
    popup.Close();
    App::Frame(0.2f);
    EXPECT_FALSE(object.IsActive());
    // The last closing ran to its end, so opening has to restore the scale and the opacity it left
    // behind.
    popup.Open();
    App::Frame(0.2f);
    EXPECT_TRUE(isWhole());
}

TEST_F(Popups, ToggleByTheirOpenMark) {
    SceneObject& object = Make(R"({"components": {"GeneralPopupController": {}, "TogglePopup": {}}})");
    auto& plain = *object.GetComponent<GeneralPopupController>();
    auto& single = *object.GetComponent<TogglePopup>();
    single.Toggle();
    single.Toggle();
    // The overridden Open never sets isOpen, so the second Toggle finds the popup closed and opens
    // it again.
    EXPECT_EQ(heard, "open open ") << "derived classes keep the mark";
    plain.Toggle();
    EXPECT_TRUE(plain.isOpen);
    plain.Toggle();
    EXPECT_FALSE(object.IsActive() || plain.isOpen);
}

TEST_F(Popups, OfUnifiedButtonsThatArePressedTogetherTheHighestAnswers) {
    SceneObject& object = Make(R"json({"children": {
        "Low": {"components": {"WordListener": {}, "UnifiedButtonUi": {"sortingOrder": 3, "onClick": "Hear(low)", "onMouseDown": "Hear(lowDown)"}}},
        "High": {"components": {"WordListener": {}, "UnifiedButtonUi": {"sortingOrder": 5, "onClick": "Hear(high)", "onMouseDown": "Hear(highDown)"}}}}})json");
    const auto buttons = object.GetComponentsInChildren<UnifiedButton>();
    for (UnifiedButton* button : buttons) button->SetMouseDown();
    App::Frame(0.1f);
    // Low is told first that it was released, yet stays silent. The choice is made among all that
    // were pressed and not by who reports first.
    for (UnifiedButton* button : buttons) button->SetMouseUpAsButton();
    EXPECT_EQ(heard, "highDown high ");

    App::Frame(0.1f);
    heard.clear();
    buttons[1]->SetMouseDown();
    // High would win by its order, but once inactive it must not keep Low from answering.
    buttons[1]->SetActive(false);  // its finger will not be reported any more
    buttons[0]->SetMouseDown();
    App::Frame(0.1f);
    buttons[0]->SetMouseUpAsButton();
    EXPECT_EQ(heard, "lowDown low ");
}

TEST_F(Popups, OneMemberOfAToggleGroupIsSelected) {
    const std::string member =
        R"json({"components": {"WordListener": {}, "ToggleMemberController": {"selected": "Hear(+NAME)", "deselected": "Hear(-NAME)"}}})json";
    std::string children;
    for (const std::string name : {"a", "b", "c"}) {
        std::string text = member;
        // Replaces both places in the text. It comes to an end because none of the names contains
        // NAME itself.
        for (size_t at; (at = text.find("NAME")) != text.npos;) text.replace(at, 4, name);
        children += (children.empty() ? "\"" : ", \"") + name + "\": " + text;
    }
    SceneObject& object =
        Make(R"({"components": {"ToggleGroupController": {}}, "children": {)" + children + "}}");
    auto& group = *object.GetComponent<ToggleGroupController>();
    // Has to come before a selection, which picks the members by index from 0, so 1 is b.
    group.AddMember();
    group.SelectedMember(1);
    EXPECT_EQ(heard, "+b -a -c ") << "all begin selected";
    heard.clear();
    group.SelectedMember(2);
    // Only b is told to give way, since a and c have been deselected already.
    EXPECT_EQ(heard, "+c -b ");
}
