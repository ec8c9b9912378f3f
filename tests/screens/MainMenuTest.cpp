/*
 * Checks the main menu: its panels and the back key, the choice of a language, adverts at the
 * start and the way to the world map. The tests tap fixed places and then look at what is seen, at
 * the active scene or at the lines in the log. Where lines are looked for, the log is cleared
 * first, so that only what the test itself caused is found.
 */
#include "screens/MainMenu.h"

#include <gmock/gmock.h>

#include "app/LifetimeCanvas.h"
#include "app/ScreenTexts.h"
#include "data/Texts.h"
#include "screens/Languages.h"
#include "screens/Visit.h"

using namespace varnholt;

// The key closes an open panel without asking anything. With none open it brings up the question,
// a second press takes that away, and a third brings it back for the button that really quits.
TEST_F(Visit, TheBackKeyClosesPanelsAndThenAsksWhetherToQuit) {
    const std::pair<float, const char*> buttons[] = {
        {1180, "settings(Clone)"}, {186, "credits(Clone)"}, {272, "privacy(Clone)"}};
    for (const auto& [x, panel] : buttons) {
        Tap(x, 54);
        EXPECT_TRUE(IsSeen(panel)) << x;
        Back();
        EXPECT_FALSE(IsSeen(panel));
        EXPECT_FALSE(IsSeen("quit(Clone)"));
    }
    Back();
    EXPECT_TRUE(IsSeen("quit(Clone)"));
    Back();
    EXPECT_FALSE(IsSeen("quit(Clone)"));
    Back();
    hand::Tap(Vector2(Find("quit(Clone)/Leave").Position()));
    Wait(0.1f);
    EXPECT_TRUE(App::IsQuitting());
}

TEST_F(Visit, ALanguageIsThereAtOnceAndStays) {
    // The reference is kept across the change of language, so the text has to change on the object
    // that is already there, without the scene being loaded again.
    Text& start = *Find("Start/Button/Face/Word").GetComponent<Text>();
    ASSERT_EQ(start.text, "Start");
    const std::string english = ScreenTexts::Shown(Message::NotEnoughGems);
    Tap(1180, 54);
    Tap(847, 169);
    EXPECT_FALSE(IsSeen("settings(Clone)"));
    EXPECT_EQ(start.text, "Los geht’s!");
    EXPECT_NE(ScreenTexts::Shown(Message::NotEnoughGems), english);
    EXPECT_EQ(Find("Language/Icon").GetComponent<Image>()->sprite, Sprite::Load("flag/lg_german"));
    Tap(1180, 54);
    EXPECT_TRUE(IsSeen("Languages/German/On"));
    EXPECT_FALSE(IsSeen("Languages/English/On"));
    Back();
    // Another scene, opened after the change, must come up in the new language too.
    Open(GameApplication::WorldMapSceneName);
    Tap(226, 540);
    EXPECT_EQ(Find("Levels/Easy/Word").GetComponent<Text>()->text, "Leicht");
}

TEST_F(Visit, MessagesOfTwoLinesAreWrittenAsLargeAsOthers) {
    NotifyPopupController& message = *LifetimeCanvas::Instance().notifyPopupController;
    const auto heightOf = [&](const char* text) {
        message.Init(text, "", {});
        return message.notiText->PreferredSize().y;
    };
    // The second line adds one line height to the first: with a lineHeight of 1.2 the two would be
    // 2.2 times as high as one. Letters made smaller to fit would miss this value.
    EXPECT_FLOAT_EQ(heightOf("One.\nTwo."), (message.notiText->style.lineHeight + 1) * heightOf("One."));
}

// Languages without a text of their own are shown the general one, as English is here. For each
// language all three texts are looked at, so that exactly one may be seen.
TEST_F(Visit, ThePrivacyTextIsChosenByTheLanguage) {
    const std::pair<std::string_view, const char*> texts[] = {{Config::LANGUAGE_KEY_KOREAN, "Korean"},
                                                              {Config::LANGUAGE_KEY_ENGLISH, "General"},
                                                              {Config::LANGUAGE_KEY_JAPANESE, "Japanese"}};
    for (const auto& [language, shown] : texts) {
        Config::Instance().SetLanguageID(language);
        Tap(272, 54);
        for (const char* text : {"General", "Korean", "Japanese"})
            EXPECT_EQ(IsSeen(std::string("privacy(Clone)/Content/") + text), text == std::string_view(shown))
                << language;
        Back();
    }
}

TEST_F(Visit, AdvertsComeByChanceButNotOnTheFirstDayOut) {
    // Chances of 100 and 0 take the luck out of the test. With 100 and a count of 1 only the count
    // can hold the advert back.
    const auto isShown = [&](int chance, int starts) {
        KeyValueStore::SetInt("remote_value_ads_loading", chance);
        KeyValueStore::SetInt("play_count", starts);
        log.clear();
        MainMenu::VideoPlayerManager::Instance().TryToShowInterstitialAds_Loading();
        return std::find(log.begin(), log.end(), "Show Interstitial Ads") != log.end();
    };
    EXPECT_FALSE(isShown(100, 1));
    EXPECT_TRUE(isShown(100, 2));
    EXPECT_FALSE(isShown(0, 2));
}

TEST_F(Visit, StartTappedTwiceBeginsOnce) {
    log.clear();
    hand::Tap(640, 660);
    // One short frame lies between the taps, so the second arrives while the first is already
    // being carried out. The log must then tell of a single arrival.
    App::Frame(0.02f);
    hand::Tap(640, 660);
    Wait(3);
    EXPECT_EQ(Scenes::Active(), "WorldMap");
    const auto isArrival = [](const std::string& line) {
        return line.find("Open Scene WorldMap") != line.npos;
    };
    EXPECT_EQ(std::count_if(log.begin(), log.end(), isArrival), 1);
    EXPECT_FALSE(Loading::Instance().IsLoading());
}

TEST_F(Visit, TheFirstCurtainSpeaksOfThePlaceThatComesNext) {
    for (int won = 0; won < 5; ++won) ReadWriteDataMap::Instance().IncreaseMapIdUnlock(won);
    Tap(640, 660);
    Wait(1);
    // Which sentence is drawn is left open; it only has to be one of those for map 5, the next one
    // after five wins.
    const std::string& sentence = Loading::Instance().showTextTips->textTipContent;
    const TextTipParameter& all = TextTipParameter::Instance();
    std::vector<std::string> ofMapFive;
    for (int id = 0; id < all.GetNumberTextTipByLevel(5); ++id)
        ofMapFive.push_back(all.GetTextTipParameter(5, id).textTipContent);
    EXPECT_THAT(ofMapFive, testing::Contains(sentence));
}
