// What lies over all screens: messages, rewards, notes, the busy cover and the curtain.
#include "app/GameApplication.h"
#include "app/LifetimeCanvas.h"
#include "app/Loading.h"
#include "app/MiddleDelivery.h"
#include "app/Outside.h"
#include "app/ReadWriteData.h"
#include "app/ScreenParts.h"
#include "app/ScreenTexts.h"
#include "Hand.h"
#include "runtime/Probe.h"
#include "runtime/resources/Resources.h"
#include "runtime/scene/Scenes.h"
#include "runtime/storage/KeyValueStore.h"

using namespace varnholt;

namespace {

// Both getters return a reference to the same string, so a result holds only until the next call.
// The @ in a message lets the tests see it turned into a line break.
class FakeTexts : public ScreenTexts {
public:
    const std::string& GetNotiContent(int notiID) override {
        return text = "message@" + std::to_string(notiID);
    }
    const std::string& GetRandomTextTipContent(int mapID) override {
        return text = "tip " + std::to_string(mapID) + std::string(lettersMore, '.');
    }

    // Dots added to each tip, which make it longer to read without changing how it begins.
    size_t lettersMore = 0;

private:
    std::string text;
};

class Overlay : public RuntimeTest {
protected:
    // Builds the canvas with its four popups from text. The values of the component fields are
    // names of child objects, so renaming a child means changing both places. All popups begin
    // inactive.
    Overlay() {
        const std::string notify =
            R"json("Notify": {"active": false, "components": {"NotifyPopupController": {
            "notiText": "Content", "buttonGroup": "Group", "goToStoreButton": "Store", "freeResourcesButton": "Free",
            "confirmBtnObj": "Confirm", "confirmText": "Label"}}, "children": {
            "Content": {"components": {"Text": {}}}, "Group": {"children": {"Store": {}, "Free": {}}},
            "Confirm": {"active": false, "children": {"Label": {"components": {"Text": {}}}}}}})json";
        // One slot, put into the reward popup twice, as First and Second.
        const std::string slot =
            R"json({"components": {"GeneralItem": {"itemAvatar": "Icon", "itemQuantity": "Count"}},
            "children": {"Icon": {"components": {"Image": {}}}, "Count": {"components": {"Text": {}}}}})json";
        const std::string reward = R"json("Reward": {"active": false, "components": {
            "RewardPopupController": {"generalItemGroupController": ""},
            "GeneralItemGroupController": {"listItems": ["First", "Second"]}}, "children": {"First": )json" +
                                   slot + R"json(, "Second": )json" + slot + "}}";
        SceneObject::Copy(Template::FromText("Overlay", R"json({"components": {"LifetimeCanvas": {
            "notifyPopupController": "Notify", "rewardPopupController": "Reward", "toastPopupController": "Toast",
            "loadingProgressPopupController": "Busy"}}, "children": {)json" +
                                                            notify + ", " + reward + R"json(,
            "Toast": {"active": false, "components": {"Text": {}, "ToastPopupController": {"popupLifeTime": 2, "text": ""}}},
            "Busy": {"active": false, "components": {"LoadingProgressPopupController": {}}}}})json"));
    }
    // The flag is static and would otherwise still be set for the next test.
    ~Overlay() override { PopupFlags::IsAnyPopupOpen = false; }

    static bool IsShown(std::string_view path) { return Canvas().object().FindChild(path)->IsActive(); }
    static std::string TextOf(std::string_view path) {
        return Canvas().object().FindChild(path)->GetComponent<Text>()->text;
    }
    static LifetimeCanvas& Canvas() { return LifetimeCanvas::Instance(); }
    static void Wait(float seconds) {
        // Goes in frames of a quarter second, so Wait(1.75f) makes seven. The small margin keeps a
        // rounding remainder from adding another.
        for (; seconds > 0.01f; seconds -= 0.25f) App::Frame(0.25f);
    }

    FakeTexts texts;
};

}  // namespace

TEST_F(Overlay, MessagesShowTheirTextAndTheButtonsAskedFor) {
    const class : public Surroundings {
        bool Has(Outside) const override { return true; }
    } shop;  // else nothing leads there
    NotifyPopupController& popup = *Canvas().notifyPopupController;
    // The text shows both replacements: # becomes a dash and @ a line break. Of the two buttons
    // only the store's is asked for.
    popup.Init("a#b@c", false, true);
    EXPECT_EQ(TextOf("Notify/Content"), "a-b\nc");
    EXPECT_TRUE(IsShown("Notify/Group/Store"));
    EXPECT_FALSE(IsShown("Notify/Group/Free"));
    EXPECT_EQ(Canvas().transform().Children().back(), &popup.object()) << "above the others";
    popup.Init(Message::NotEnoughGems);
    // The message's number, 20, is the id its text is looked up by.
    EXPECT_EQ(TextOf("Notify/Content"), "message\n20");
    // With no button asked for, the whole group is hidden and not just its members.
    EXPECT_FALSE(IsShown("Notify/Group"));
    popup.Close();
    Wait(0.25f);
    EXPECT_FALSE(IsShown("Notify"));
}

TEST_F(Overlay, AConfirmedMessageRunsBothCallbacksThenCloses) {
    NotifyPopupController& popup = *Canvas().notifyPopupController;
    std::string calls;
    const auto open = [&](std::string label) {
        popup.Init(
            "Sure?", std::move(label), [&] { calls += "confirm "; }, [&] { calls += "close "; });
    };
    open("OK");
    EXPECT_TRUE(IsShown("Notify/Confirm"));
    EXPECT_EQ(TextOf("Notify/Confirm/Label"), "OK");
    popup.OnClickConfirmButton();
    // Confirming also runs the close callback, after its own.
    EXPECT_EQ(calls, "confirm close ");
    // The mark falls at once, while the object and its text stay until the closing animation has
    // ended.
    EXPECT_FALSE(popup.isOpen);
    EXPECT_EQ(TextOf("Notify/Content"), "Sure?") << "still seen while it closes";
    Wait(0.25f);
    EXPECT_EQ(TextOf("Notify/Content"), "");
    // An empty label means there is nothing to confirm, so the button stays away.
    open("");
    EXPECT_FALSE(IsShown("Notify/Confirm"));
    // Close is called again from within the callback that closing runs. This must neither go round
    // for ever nor leave the popup standing.
    popup.Init("Again?", "", {}, [&] { popup.Close(); });
    popup.Close();
    Wait(0.25f);
    EXPECT_FALSE(IsShown("Notify")) << "a callback may close it, too";
}

TEST_F(Overlay, ASingleRewardHasACounterForItsKind) {
    const std::string counter =
        R"({"components": {"Text": {}, "ItemQuantityController": {"itemQuantity": ""}}})";
    SceneObject& group =
        SceneObject::Copy(Template::FromText("Group", R"({"components": {"SingleItemGroupController": {
            "gemQuantity": "Gems", "lifeQuantity": "Lives", "moneyQuantity": "Gold"}},
            "children": {"Gems": )" + counter + R"(, "Lives": )" +
                                                          counter + R"(, "Gold": )" + counter + "}}"));
    auto& reward = *group.GetComponent<SingleItemGroupController>();
    // What is seen is the name and text of each visible counter. An amount of 0 shows none, and
    // neither does an item, for which the group has no counter.
    const struct {
        RewardType type;
        int value;
        const char* seen;
    } cases[] = {{RewardType::Gem, 7, "Gems + 7 "},
                 {RewardType::Life, 2, "Lives + 2 "},
                 {RewardType::Money, 30, "Gold + 30 "},
                 {RewardType::Money, 0, ""},
                 {RewardType::Item, 3, ""}};
    for (const auto& test : cases) {
        // The group is used for all the cases, so the counter of the one before must go first.
        reward.Hide();
        reward.InitValue(test.type, test.value);
        reward.Show();
        std::string seen;
        for (const SceneObject* kind : group.Children())
            if (kind->IsActive()) seen += kind->name + " " + kind->GetComponent<Text>()->text + " ";
        EXPECT_EQ(seen, test.seen);
    }
}

TEST_F(Overlay, AMessageStandsInTheTextsThatAreNamed) {
    // Makes a part with all three texts, fills in the given fields and tells which texts were
    // written, in the order Text, Title, World.
    const auto shown = [](std::string_view texts) {
        const SceneObject& part = SceneObject::Copy(Template::FromText(
            "Part",
            R"({"components": {"NotificationDescriptionSetter": {"notiID": 7, )" + std::string(texts) +
                R"(}}, "children": {"Text": {"components": {"Text": {}}}, "Title": {"components": {"Text": {}}},
                "World": {"components": {"WorldText": {}}}}})"));
        return std::vector{!part.FindChild("Text")->GetComponent<Text>()->text.empty(),
                           !part.FindChild("Title")->GetComponent<Text>()->text.empty(),
                           !part.FindChild("World")->GetComponent<WorldText>()->text.empty()};
    };
    EXPECT_EQ(shown(R"("notiDescription": "Text", "titleRichText": "Title")"),
              (std::vector{true, true, false}));
    // Title is named here as well but stays empty, since a world text takes precedence.
    EXPECT_EQ(shown(R"("worldText": "World", "titleRichText": "Title")"), (std::vector{false, false, true}));
}

TEST_F(Overlay, RewardsFillTheSlotsThereAre) {
    RewardPopupController& popup = *Canvas().rewardPopupController;
    // A reward keeps the slot of its place in the list: the first has an amount of 0 and leaves
    // its slot empty, and the second doesn't move up. The league, with 0 as its amount, shows an
    // icon without a count.
    popup.Init({RewardItem(RewardType::Gem, 0, true), RewardItem(RewardType::League, 2, 0, false)});
    EXPECT_FALSE(IsShown("Reward/First")) << "nothing to show";
    EXPECT_TRUE(IsShown("Reward/Second"));
    EXPECT_FALSE(IsShown("Reward/Second/Count"));
    EXPECT_EQ(Canvas().object().FindChild("Reward/Second/Icon")->GetComponent<Image>()->sprite,
              Sprite::Load("LuckyChest/Items/h3"));
    // Drops what has been logged so far, so that the next reading holds the new message alone.
    Logged();
    // One reward more than there are slots. The surplus is logged and the others are shown as
    // usual.
    popup.Init(std::vector(3, RewardItem(RewardType::Item, 1, 5, true)));
    EXPECT_EQ(TextOf("Reward/First/Count"), "5");
    EXPECT_EQ(Logged(), "3 rewards for 2 slots\n");
    // Fewer rewards than last time, so the second slot, filled a moment ago, has to be hidden
    // again.
    popup.Init({RewardItem(RewardType::Life, 1, true)});
    EXPECT_FALSE(IsShown("Reward/Second"));
}

TEST_F(Overlay, ANoteStaysForItsTimeAfterTheLastOne) {
    ToastPopupController& toast = *Canvas().toastPopupController;
    toast.Init("first");
    Wait(1);
    toast.Init("second");
    // Now 2.75 seconds after the first note but 1.75 after the second. With a life of 2 seconds it
    // is still there only because the second began the time anew.
    Wait(1.75f);
    EXPECT_EQ(TextOf("Toast"), "second");
    Wait(0.5f);
    EXPECT_FALSE(IsShown("Toast"));
}

TEST_F(Overlay, TheBusyCoverGivesUpAfterAMinute) {
    LoadingProgressPopupController& busy = *Canvas().loadingProgressPopupController;
    busy.Open();
    Wait(30);
    busy.Close();
    // 70 seconds after opening, well past the limit, so closing must have stopped the count.
    Wait(40);
    EXPECT_FALSE(IsShown("Notify")) << "closed in time";
    busy.Open();
    Wait(30);
    // Opening it again doesn't begin a new minute: the cover goes between 59 and 61 seconds after
    // the first Open, when only about 31 have passed since this one.
    busy.Open();
    Wait(29);
    EXPECT_TRUE(Canvas().IsLoadingProgress());
    Wait(2);
    EXPECT_FALSE(Canvas().IsLoadingProgress());
    EXPECT_EQ(TextOf("Notify/Content"), "message\n150");
}

TEST_F(Overlay, ARatingIsAskedForAfterThreeStarsOnTwoOfTheMaps) {
    // The chances are 100 or 0, so the outcome doesn't hang on luck.
    class Request : public RatingRequest {
    public:
        int chance = 100, stars = 3, popups = 0;
        int GetChanceToShowAskRating() override { return chance; }
        int GetStarEarnedByMap(int) override { return stars; }
        void AskSoon() override { ++popups; }
    } request;
    // Clears the count before each question, so true means this map alone led to exactly one
    // popup.
    const auto isAsked = [&](int map) {
        request.popups = 0;
        Canvas().TryToOpenPopupAskRate(map);
        return request.popups == 1;
    };
    // Something stored under this key could decide the matter beforehand.
    runtime::KeyValueStore::Remove("rate_game");
    EXPECT_TRUE(isAsked(2) && isAsked(4));
    EXPECT_FALSE(isAsked(3));
    request.chance = 0;
    EXPECT_FALSE(isAsked(2));
    request.chance = 100;
    request.stars = 2;
    EXPECT_FALSE(isAsked(2));
}

namespace {

// Empty scenes stand in for the shipped ones.
class Curtain : public RuntimeTest {
protected:
    // The count of opened scenes begins at 0, as at the start of the program, and the selected map
    // is 7, which the tip's text shows later. Both live in a shared object and have to be set for
    // each test.
    Curtain() {
        for (const std::string scene : {"WorldMap", "Gameplay"}) Template::FromText("Scenes/" + scene, "{}");
        MiddleDelivery::Instance().OpenSceneCount = 0;
        MiddleDelivery::Instance().MapIDSelected = 7;
        SceneObject::Copy(Template::Load("UI/curtain"));
    }
    ~Curtain() override {
        // Templates outlast the test, so the real scenes are put back where their files exist.
        // Otherwise later tests would get the empty ones.
        for (const std::string scene : {"Scenes/WorldMap", "Scenes/Gameplay"})
            if (Resources::Exists(scene + ".json"))
                Template::FromText(scene, Resources::Text(scene + ".json"));
    }

    static void Load(std::string_view scene) {
        Scenes::Load(std::string(scene));
        App::Frame(0.01f);
    }
    static void Wait(float seconds) {
        // Frames of 0.05 can't be subtracted exactly. The margin, a tenth of a frame, keeps the
        // remainder from costing one more.
        for (; seconds > 0.005f; seconds -= 0.05f) App::Frame(0.05f);
    }
    // Where the right door stands, and whether the tip is seen.
    static std::pair<float, bool> Seen() {
        // The right door stands at 320 when the curtain is shut and at 960 when it is open.
        const SceneObject& curtain = Loading::Instance().object();
        return {curtain.FindChild("Gate/RightDoor")->LocalPosition().x,
                curtain.FindChild("Gate/Tip")->IsActive()};
    }

    FakeTexts texts;
};

}  // namespace

TEST_F(Curtain, OpensInMenusAtOnceAndInBattlesWhenTheyAreReady) {
    Loading& curtain = Loading::Instance();
    Load("WorldMap");
    EXPECT_EQ(MiddleDelivery::Instance().OpenSceneCount, 1) << "the first scene begins without a curtain";
    EXPECT_FALSE(curtain.IsLoading());

    curtain.ShowLoading();
    Wait(0.15f);
    curtain.ShowLoading();  // changes nothing
    Wait(0.4f);
    // 0.55 seconds after the first call the doors have met. The second call, made at 0.15, didn't
    // send them back to the start.
    EXPECT_EQ(Seen(), std::pair(320.f, true));
    EXPECT_EQ(curtain.showTextTips->textTipContent, "tip 7");
    Load("Gameplay");
    Wait(1);
    EXPECT_EQ(Seen(), std::pair(320.f, true)) << "the battle isn't ready";
    // A battle has to report that it is ready. Until then the curtain stays shut, however long ago
    // the scene was loaded.
    curtain.LoadSceneCompleted();
    Wait(0.3f);
    EXPECT_TRUE(curtain.IsLoading());
    // The tip goes first, while the curtain still counts as loading, and then the doors finish
    // opening.
    EXPECT_FALSE(Seen().second);
    Wait(0.4f);
    EXPECT_EQ(Seen().first, 960);
    EXPECT_FALSE(curtain.IsLoading());

    curtain.ShowLoading();
    Wait(0.1f);
    // The scene is there after 0.1 seconds, while the doors are still closing. They must open
    // again all the same and leave no tip behind.
    Load("WorldMap");  // before the doors have met
    Wait(0.7f);
    EXPECT_FALSE(curtain.IsLoading());
    EXPECT_EQ(Seen(), std::pair(960.f, false));
}

TEST_F(Curtain, StaysUntilItsTipCanHaveBeenRead) {
    // Returns how long the tip stays once the scene is there. The half second in which the doors
    // close isn't counted.
    const auto secondsToOpen = [](float tapAfter) {
        // Not 0, since the first scene of all begins without a curtain.
        MiddleDelivery::Instance().OpenSceneCount = 1;
        Loading::Instance().ShowLoading();
        Wait(0.5f);
        Load("WorldMap");
        float seconds = 0;
        // The limit of 10 seconds lets a curtain that never opens fail the test instead of holding
        // it up.
        for (; Seen().second && seconds < 10; seconds += 0.05f) {
            // Frames are 0.05 apart, so no more than one of them comes this close to the chosen
            // moment.
            if (std::abs(seconds - tapAfter) < 0.01f) hand::Tap(640, 360);
            App::Frame(0.05f);
        }
        // Lets the doors open fully, so that the next measurement begins from the same place.
        Wait(1);
        EXPECT_EQ(Seen(), std::pair(960.f, false));
        return seconds;
    };
    // Beyond the 10 seconds of the loop, so the tap never comes.
    constexpr float kNever = 100;
    texts.lettersMore = 40;
    const float middle = secondsToOpen(kNever);
    texts.lettersMore = 55;
    // 15 letters more must add over 0.3 seconds, so the time grows with the length of the tip.
    EXPECT_GT(secondsToOpen(kNever), middle + 0.3f);
    texts.lettersMore = 900;
    EXPECT_NEAR(secondsToOpen(kNever), 3.4f, 0.2f) << "nobody waits for longer";
    // The tip still has its 900 letters, so only the tap can have opened the curtain this early.
    EXPECT_NEAR(secondsToOpen(1), 1, 0.1f) << "a tap opens it";
}
