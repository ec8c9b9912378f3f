/*
 * Plays on the world map and compares what it shows with what is saved. A test writes progress
 * into the ReadWriteData stores, loads the scene with Arrive, then taps at fixed points of a
 * screen 1280 wide and reads the objects. The scene takes the progress from the stores when it
 * loads; what is saved afterwards shows after a refresh call or, for the dots, some frames later.
 * References into the scene do not outlast the next Arrive or Open, which load another one.
 */
#include "screens/WorldMap.h"

#include "Allocations.h"
#include "app/CommonData.h"
#include "app/Languages.h"
#include "data/Texts.h"
#include "runtime/render/Screen.h"
#include "save/Calendar.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "screens/Badges.h"
#include "screens/camp/HeroCamp.h"
#include "screens/camp/Pets.h"
#include "screens/LevelSelect.h"
#include "screens/MapThemes.h"
#include "screens/ScreenRules.h"
#include "screens/ThemeUnlock.h"
#include "screens/Visit.h"

using namespace varnholt;

namespace {

class OnTheMap : public Visit {
protected:
    // A player who has won all maps below that one.
    static void Arrive(int unlockedMap = 0) {
        // Unlocks only, without stars or a result, so the places of these maps count as open and
        // not as won. Saves add up within a test: a second Arrive goes on from the first.
        for (int map = 0; map < unlockedMap; ++map) ReadWriteDataMap::Instance().IncreaseMapIdUnlock(map);
        Open(GameApplication::WorldMapSceneName);
    }
    static MapThemesController& Themes() {
        return WorldMap::UIRootController::Instance().MapThemesController();
    }
    // Of a theme's places from the first to the last: o open, w won, l locked.
    static std::string Places(ThemeController& theme) {
        std::string places;
        // The lock is asked first, so a locked place is l whatever else is switched on.
        // IsActiveSelf looks at the object's own switch and not at its parents, so a country that
        // is not on the screen can be read as well.
        for (const auto& place : theme.mapButtonsController->listButtons)
            places += place->lockObject->IsActiveSelf() ? 'l' : place->wonPlace->IsActiveSelf() ? 'w' : 'o';
        return places;
    }
    static int ShownTheme() { return ReadWriteDataTheme::Instance().GetLastThemeIDPlayed(); }
};

}  // namespace

TEST_F(OnTheMap, ButtonsComeWithTheFirstVictories) {
    const auto groups = [] {
        const auto& root = WorldMap::UIRootController::Instance();
        return std::vector{root.buttonGroup_normal->IsActive(), root.buttonGroup_offer->IsActive(),
                           root.buttonGroup_challenge->IsActive()};
    };
    Arrive();
    EXPECT_EQ(groups(), std::vector({false, false, false}));
    Arrive(1);
    EXPECT_EQ(groups(), std::vector({true, false, false}));
    Arrive(2);
    EXPECT_EQ(groups(), std::vector({true, true, true}));
}

TEST_F(OnTheMap, PlacesOpenOneAfterTheOther) {
    Arrive(7);
    EXPECT_EQ(Places(Themes().theme0Controller()), "oooooo");
    ReadWriteDataMap::Instance().SaveMapModeResult(0, 1);
    ReadWriteDataMap::Instance().SaveMapModeResult(1, 3);
    // Called for their effect, not for the result: both countries have to be there before the
    // refresh goes over the buttons.
    Themes().theme1Controller();
    Themes().theme2Controller();
    Themes().RefreshListMapButtons();
    EXPECT_EQ(Places(Themes().theme0Controller()), "wwoooo");
    // A country has six places. Arrive(7) goes through maps 0 to 6 and thereby opens map 7: 6 and
    // 7 are the first two places here, 8 to 11 are locked, and 12 to 17 make up the next country.
    EXPECT_EQ(Places(Themes().theme1Controller()), "oollll");
    EXPECT_EQ(Places(Themes().theme2Controller()), "llllll");
    const auto& places = Themes().theme0Controller().mapButtonsController->listButtons;
    const auto flags = [&](size_t map) {
        std::string shown;
        for (const auto& flag : places[map]->listFlagObject) shown += flag->IsActiveSelf() ? '1' : '0';
        return shown;
    };
    EXPECT_EQ(flags(0), "100");
    EXPECT_EQ(flags(1), "001");
    EXPECT_EQ(flags(2), "100") << "never won: as easy";
}

TEST_F(OnTheMap, TheChairStaysEmptyUntilTheLastVictory) {
    constexpr int kLast = 17;
    Arrive(kLast);
    ThemeController& mountain = Themes().theme2Controller();
    // IsActive also asks the parents, so the country must be on the screen, or the guest would not
    // count as active even after the victory.
    mountain.Show();
    const Ref<SceneObject> guest =
        mountain.mapButtonsController->listButtons.back()->wonPlace->FindChild("Guest");
    EXPECT_FALSE(guest->IsActive());
    ReadWriteDataMap::Instance().SaveMapModeResult(kLast, 1);
    Themes().RefreshListMapButtons();
    EXPECT_TRUE(guest->IsActive());
}

TEST_F(OnTheMap, CountriesThatAreLockedCannotBeReached) {
    Arrive();
    const float next = 808, previous = 472, canyon = 640;
    for (const float button : {next, previous, canyon}) {
        Tap(button, 46);
        EXPECT_EQ(ShownTheme(), 0) << button;
    }
    ReadWriteDataTheme::Instance().SaveThemeUnlockData(1);
    Themes().RefreshSelectThemesButtonStatus();
    Wait(0.05f);
    const auto& countries = *Themes().selectThemeButtonGroupController;
    // Country 1 is open now and 2 is still locked, so the second tap on next stays at 1. The
    // canyon's own button leads there directly.
    const std::pair<float, int> taps[] = {{next, 1}, {next, 1}, {previous, 0}, {canyon, 1}};
    for (const auto& [button, theme] : taps) {
        Tap(button, 46);
        EXPECT_EQ(ShownTheme(), theme);
        EXPECT_EQ(countries.selectedImage->Position(),
                  countries.listSelectThemeButtons[size_t(theme)]->transform().Position());
        EXPECT_EQ(IsSeen("theme_0(Clone)"), theme == 0);
        EXPECT_EQ(IsSeen("theme_1(Clone)"), theme == 1);
    }
    // From country 1 to 0, to 1 and back to 0. The taps come 0.1 seconds apart instead of the 0.7
    // that Tap waits, so one change can begin while the last is still moving. It must still end
    // with country 0 at x = 0 and the other hidden.
    for (const float button : {previous, next, previous}) {  // quickly
        hand::Tap(button, 46);
        Wait(0.1f);
    }
    Wait(1);
    EXPECT_TRUE(IsSeen("theme_0(Clone)"));
    EXPECT_EQ(Find("theme_0(Clone)").LocalPosition().x, 0);
    EXPECT_FALSE(IsSeen("theme_1(Clone)"));
}

TEST_F(OnTheMap, TheMapFillsWideScreensAndCannotBeDraggedAway) {
    const std::pair<int, float> screens[] = {{1280, 720}, {1600, 576}};
    for (const auto& [width, height] : screens) {
        Screen::Open(Screen::Kind::Unseen, width / 4, 180);
        Arrive();
        const RectTransform& map = *RectTransform::Of(Find("WorldMap/Map"));
        EXPECT_EQ(map.Size(), (Vector2{1280, height}));
        // At 1600 the map is 1280 by 576 in its own units and is drawn 1.25 times as large, which
        // fills 1600 by 720.
        EXPECT_NEAR(map.transform().LocalScale().x * 1280, width, 0.5f);
        hand::Press(700, 250);
        Wait(0.05f);
        for (float way = 0; way <= 300; way += 50) {
            hand::Move(700 + way, 250 + way);
            Wait(0.05f);
        }
        hand::Release();
        Wait(1);
        const Vector2 place = RectTransform::Of(Find("Map/Land"))->AnchoredPosition();
        EXPECT_NEAR(place.x, 0, 0.01f);
        // The drag goes on for 300, yet the land stops at its limit: -(720 - 576) / 2 = -72 on the
        // wide screen, and 0 on the other, where nothing is left to move.
        EXPECT_NEAR(place.y, -(720 - height) / 2, 0.01f);
        Screen::Close();
    }
}

TEST_F(OnTheMap, AThumbThatSlipsStillOpensThePlaceWhereTheMapCannotMove) {
    for (const auto& way : {Vector2{20, 5}, {-5, 20}}) {
        Arrive();
        hand::Press(226, 540);
        Wait(0.05f);
        hand::Move(226 + way.x, 540 + way.y);
        Wait(0.05f);
        hand::Release();
        Wait(0.05f);
        EXPECT_TRUE(ScenePopups::Of<MapLevelSelectPopupController>().isOpen) << way.x;
    }
}

TEST_F(OnTheMap, LiesAsHighInAWindowThatBecomesWideAsInAWideOne) {
    std::vector<float> heights;
    for (const int width : {400, 320}) {
        Screen::Open(Screen::Kind::Unseen, width, 180);
        Arrive();
        // Runs in the second pass only: a press at 250, then moves to 300 and 350. The drag has no
        // effect in the narrow window and must not leave a shift behind that shows once the window
        // is 400 wide.
        for (int way = 0; width == 320 && way < 3; ++way) {  // it cannot be moved there
            way ? hand::Move(700, 250 + 50 * float(way)) : hand::Press(700, 250);
            Wait(0.05f);
        }
        hand::Release();
        Wait(1);
        Screen::Resize(400, 180);
        Wait(0.2f);
        heights.push_back(Find("Map/Land").Position().y);
        Screen::Close();
    }
    EXPECT_GT(heights[0], 0.4f) << "no button lies on a place";
    EXPECT_NEAR(heights[1], heights[0], 0.001f);
}

TEST_F(OnTheMap, AProgressFromTheCloudShowsItsStars) {
    ReadWriteDataMap::Instance().SaveStarEarned(0, 2);  // it does not know how hard that was
    Arrive(2);
    // Arrive(2) opens the places up to map 2, and the stars alone make the first of them won,
    // without a result for its mode.
    EXPECT_EQ(Places(Themes().theme0Controller()), "woolll");
    const auto& first = *Themes().theme0Controller().mapButtonsController->listButtons[0];
    EXPECT_EQ(std::ranges::count_if(first.starGroupController->listStarGroup,
                                    [](const auto& star) { return star->IsActiveSelf(); }),
              2);
}

TEST_F(OnTheMap, PopupsAreMadeAheadAndClosedInTheirTurn) {
    Arrive();
    const ScenePopups& popups = *WorldMap::UIRootController::Instance().GetComponent<ScenePopups>();
    EXPECT_GT(Find("WorldMap/Popups").Children().size(), 0u);
    auto& camp = ScenePopups::Of<HeroCampPopupController>();
    EXPECT_FALSE(camp.isOpen);
    Tap(1180, 54);  // settings
    camp.Init();
    camp.ultimateUpgradePopupController->Init();
    Wait(0.5f);
    EXPECT_EQ(popups.underneath->alpha, 0);
    // From the top to the bottom, the reverse of how they were opened. Each has to be open still
    // when its turn comes, which shows that the Back before it closed just one.
    const IPopup* const all[] = {camp.ultimateUpgradePopupController, &camp,
                                 &ScenePopups::Of<WorldMap::SettingPopupController>()};
    for (const IPopup* popup : all) {
        EXPECT_TRUE(popup->isOpen);
        Back();
        EXPECT_FALSE(popup->isOpen);
    }
    EXPECT_EQ(popups.underneath->alpha, 1);
    EXPECT_FALSE(Loading::Instance().IsLoading());
}

TEST_F(OnTheMap, DotsFollowTheGemsAFrameLater) {
    Arrive(1);
    const SceneObject& dot = Find("Own/Heroes/Dot");
    ReadWriteDataPlayerCurrency::Instance().ChangeGem(-20, true);
    Wait(0.1f);
    // Kept and not taken as false, since only the change matters. Right after the gems change the
    // dot is as before; it is brought up to date in a later frame.
    const bool without = dot.IsActiveSelf();
    ReadWriteDataPlayerCurrency::Instance().ChangeGem(100'000, true);
    EXPECT_EQ(dot.IsActiveSelf(), without);
    Wait(0.1f);
    EXPECT_TRUE(dot.IsActiveSelf());
}

TEST_F(OnTheMap, NoDotStaysOverAPresentThatWasTaken) {
    auto& breakfast = ReadWriteDataDailyReward::Instance();
    // Undoes what the constructor of Visit did, so that there is a present to take and a dot over
    // it when the map loads.
    breakfast.ResetData();
    Arrive(1);
    const SceneObject& dot = Find("Own/Breakfast/Dot");
    EXPECT_TRUE(dot.IsActiveSelf());
    breakfast.SetReceiveRewardStatus(breakfast.GetCurrentDay());
    ReadWriteDataPowerUpItem::Instance().ChangeItemQuantity(0, 1);
    Wait(0.1f);
    EXPECT_FALSE(dot.IsActiveSelf());
}

TEST_F(OnTheMap, AQuietScreenAllocatesNothing) {
    Arrive(3);
    const auto frames = [] {
        return AllocationsDuring([] {
            for (int i = 0; i < 30; ++i) App::Frame(0.02f);
        });
    };
    EXPECT_EQ(frames(), 0);
    Tap(226, 540);
    Wait(1);
    EXPECT_EQ(frames(), 0) << "in the preparation";
    Open(GameApplication::MainMenuSceneName);
    EXPECT_EQ(frames(), 0) << "in the menu";
}

// --- the next country ------------------------------------------------------------------------------------------

TEST_F(OnTheMap, ACountryOpensWhenItsConditionsAreMet) {
    Arrive(5);
    const float key = 1180;
    const auto conditions = [] {
        std::string shown;
        // Rows that are not needed are inactive and left out. Each other row gives its text and
        // then its mark: Yes from the toggle, Not yet from the other object.
        for (const auto& row : ScenePopups::Of<UnlockThemePopupController>()
                                   .unlockConditionGroupController->listUnlockConditionContents)
            if (row->object().IsActive())
                shown += row->descriptionText->text + (row->unlockStateToggle->isOn ? " Yes. " : "") +
                         (row->stillOpen->IsActive() ? " Not yet. " : "");
        return shown;
    };
    EXPECT_FALSE(IsSeen("Unlock/Ready"));
    Tap(key, 420);
    EXPECT_EQ(conditions(), "Send Old Grudge home from Grudge Oak. Not yet. Win 10 stars. Not yet. ");
    Tap(640, 660);
    EXPECT_FALSE(ReadWriteDataTheme::Instance().IsNextThemeUnlock(0)) << "map 5 has not been won yet";
    Back();
    ReadWriteDataMap::Instance().IncreaseMapIdUnlock(5);
    // Four maps with 3 stars each make 12, enough for the 10 asked for; three maps would give 9.
    // The scene is already loaded, so it has to be refreshed to notice.
    for (int map = 0; map < 4; ++map) ReadWriteDataMap::Instance().SaveStarEarned(map, 3);
    Themes().RefreshUnlockThemesStatus();
    EXPECT_TRUE(IsSeen("Unlock/Ready"));
    Tap(key, 420);
    EXPECT_EQ(conditions(), "Send Old Grudge home from Grudge Oak. Yes. Win 10 stars. Yes. ");
    Tap(640, 660);
    EXPECT_TRUE(ReadWriteDataTheme::Instance().IsNextThemeUnlock(0));
    EXPECT_EQ(ShownTheme(), 1);
    EXPECT_FALSE(IsSeen("unlock(Clone)"));
    EXPECT_FALSE(Themes().theme0Controller().unlockThemeButtonController->object().IsActiveSelf());
    EXPECT_TRUE(IsSeen("theme_1(Clone)/Unlock"));
}

// --- all screens -----------------------------------------------------------------------------------------------

TEST_F(OnTheMap, ScreensFitInEveryLanguage) {
    for (const Language& language : kLanguages) {
        const auto check = [&](std::string_view screen) {
            EXPECT_TRUE(IsSeen(screen)) << screen;
            EXPECT_EQ(screens::Faults(Find(screen)), "") << screen << " " << language.key;
        };
        // Texts and the conditions of the countries are read again before a scene opens, so that
        // it is built in the new language.
        Config::Instance().SetLanguageID(language.key);
        CommonData::Instance().multiLanguaguageDataReader->ReloadParameters();
        ReadWriteDataTheme::Instance().ReadParameterUnlockTheme();
        Open(GameApplication::MainMenuSceneName);
        check("Menu");
        // The 0 is not a place to tap: it stands for Back, which asks in the menu whether to quit.
        const std::pair<float, const char*> panels[] = {
            {1180, "settings(Clone)"}, {186, "credits(Clone)"}, {272, "privacy(Clone)"}, {0, "quit(Clone)"}};
        for (const auto& [x, panel] : panels) {
            x > 0 ? Tap(x, 54) : Back();
            check(panel);
            Back();
        }
        Arrive(6);
        check("WorldMap/Hub");
        Tap(1180, 420);
        check("unlock(Clone)");
        Back();
        Tap(922, 300);
        EXPECT_EQ(screens::Faults(*ScenePopups::Of<MapLevelSelectPopupController>().contentHolder), "")
            << language.key;
        Tap(597, 300);
        check("AskToBuy");
    }
}
