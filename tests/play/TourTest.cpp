// Walks through the whole program. With VARNHOLT_SHOTS set to a folder (./test shots DIR) they leave a picture of all
// that they see; VARNHOLT_SIZE (such as 1600x720) and LANG (such as de_DE) choose another screen.
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "app/GameApplication.h"
#include "app/LifetimeCanvas.h"
#include "app/MiddleDelivery.h"
#include "app/PriorityPopups.h"
#include "app/ScenePopups.h"
#include "battle/GameData.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "battle/NewCards.h"
#include "battle/UIRootController.h"
#include "data/MapRules.h"
#include "enemies/EnemyModel.h"
#include "enemies/WaveButtons.h"
#include "Game.h"
#include "Hand.h"
#include "heroes/HeroesManager.h"
#include "heroes/HeroModel.h"
#include "play/Player.h"
#include "runtime/base/Random.h"
#include "runtime/render/Screen.h"
#include "runtime/scene/Scenes.h"
#include "runtime/storage/Files.h"
#include "save/Calendar.h"
#include "save/Currencies.h"
#include "save/FirstMeetings.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "save/UserProfile.h"
#include "screens/camp/HeroCamp.h"
#include "screens/cup/StartGame.h"
#include "screens/errands/Errands.h"
#include "screens/errands/EventQuestSystem.h"
#include "screens/gift/GiftCodes.h"
#include "screens/guide/Guide.h"
#include "screens/LevelSelect.h"
#include "screens/MainMenu.h"
#include "screens/MapThemes.h"
#include "screens/ThemeUnlock.h"
#include "screens/trial/DailyTrials.h"
#include "screens/Upgrades.h"
#include "screens/UserProfilePopup.h"
#include "screens/WorldMap.h"
#include "services/ApplicationEntry.h"
#include "services/ScriptedCloud.h"
#include "store/AskToBuy.h"
#include "store/FreeGems.h"
#include "store/Store.h"
#include "towers/TowerModel.h"
#include "towers/ui/BuildRegion.h"

using namespace runtime;
using namespace varnholt;

// Each test gets a new game in a folder of its own and a Player whose sights go to Show. The
// helpers tap, check and then take a picture; without VARNHOLT_SHOTS the pictures are left out but
// the checks still run. An ASSERT in a helper ends that helper only, so the test goes on with its
// next line.
class Tour : public testing::Test {
protected:
    Tour() {
        // A fixed seed before anything draws from it, so that a tour meets the same battle each
        // time.
        Random::Seed(1);
        std::filesystem::remove_all(folder);  // of a process that had the same number and crashed
        // Before Game::Start, so that the game reads and writes its saves here and begins as a new
        // player's.
        Files::SetPrivateFolder(folder);
        if (pictures) OpenScreen();
        Game::Start();
        // A test may put its own function here, but has to call Show itself if it still wants the
        // pictures.
        player.look = [this](const std::string& what) { Show(what); };
    }
    ~Tour() override {
        // The clock is shared by the whole process; a day set by one test would otherwise last
        // into the next one.
        DateTime::SetNow({});
        Game::End();
        Screen::Close();
        // Last, when the game has ended and no longer needs its files.
        std::filesystem::remove_all(folder);
    }

    static void OpenScreen() {
        int width = 1280, height = 720;
        // A text that doesn't fit leaves the defaults: "1600x720" sets both numbers, "1600" only
        // the width, and "wide" neither.
        if (const char* size = std::getenv("VARNHOLT_SIZE")) std::sscanf(size, "%dx%d", &width, &height);
        Screen::Open(Screen::Kind::Unseen, width, height);
    }

    void Show(const std::string& what) {
        if (!pictures) return;
        // Adding 1000 and dropping the first digit pads to three places, so 7 becomes "007" and
        // the pictures sort in the order they were taken.
        const std::string number = std::to_string(1000 + ++taken).substr(1);
        const std::string name = testing::UnitTest::GetInstance()->current_test_info()->name();
        Screen::SavePicture(std::string(pictures) + "/" + name + "-" + number + "-" + what + ".png");
    }
    // What opens at a tap, and closes by the back key.
    void Visit(const std::string& what, std::string_view button) {
        // TapOn is false for a button out of sight, so a door that has vanished is a failure and
        // not a tap into nothing.
        ASSERT_TRUE(player.TapOn(button, 0.8f)) << button;
        Show(what);
        hand::Back();
        player.Wait(0.5f);
    }
    // In by a tap and out by its own button; in again, and out by the back key.
    void GoInAndOut(const std::string& button, const std::function<SceneObject*()>& screen,
                    std::string_view wayOut) {
        // The screen is asked for anew each time, since there may be none before the first tap;
        // null counts as closed.
        const auto isOpen = [&] { return screen() && screen()->IsActive(); };
        for (const bool byKey : {false, true}) {
            ASSERT_TRUE(player.TapOn(button, 0.9f)) << button;
            ASSERT_TRUE(isOpen()) << button;
            // Named after the last part of the path: "WorldMap/Hub/Own/Book" gives "Book". Without
            // a slash rfind gives npos, and npos + 1 is 0, so "Map_3" stays whole.
            if (!byKey) Show(button.substr(button.rfind('/') + 1));
            // The button is looked for in both rounds, so it has to be there even when the back
            // key does the closing.
            const SceneObject* own = screen()->FindChild(wayOut);
            ASSERT_TRUE(own) << wayOut;
            if (!byKey) hand::Tap(Vector2(own->Position()));
            if (byKey) hand::Back();
            player.Wait(0.6f);
            EXPECT_FALSE(isOpen()) << button << (byKey ? ": the back key" : ": its own button");
        }
    }
    template <class Popup>
    static SceneObject* ScreenOf() {
        return &ScenePopups::Of<Popup>().object();
    }
    // A part of a popup of the world map.
    template <class Popup>
    void TapIn(std::string_view part, const std::string& what, float wait = 0.5f) {
        // The path starts at the popup itself, so it doesn't matter where in the scene the popup
        // hangs. A hidden part fails the test before any tap.
        const SceneObject* button = ScenePopups::Of<Popup>().object().FindChild(part);
        ASSERT_TRUE(button && button->IsActive()) << part;
        player.Tap(Vector2(button->Position()), wait);
        Show(what);
    }
    void TapAndShow(const std::string& what, std::string_view button, float wait = 0.5f) {
        ASSERT_TRUE(player.TapOn(button, wait)) << button;
        Show(what);
    }

    // Somebody who has won the first country and has three heroes.
    static void Prepare() {
        // Six maps with 1, 2, 3, 1, 2 and 3 stars, twelve in all. It goes straight into the save
        // and must come before the screens that show it, so the tests call it ahead of the first
        // Arrive.
        for (int map = 0; map < 6; ++map) {
            ReadWriteDataMap::Instance().SaveStarEarned(map, 1 + map % 3);
            ReadWriteDataMap::Instance().SaveMapModeResult(map, 1 + map % 3);
            ReadWriteDataMap::Instance().IncreaseMapIdUnlock(map);
        }
        for (const int hero : {1, 0}) ReadWriteDataHero::Instance().UnlockHero(hero);
    }

    // On the map of the first boss, with more gold than anybody has.
    void Fight(std::vector<int> heroes) {
        Prepare();
        player.Arrive("MainMenu");
        // Map and heroes are handed over before the scene is loaded. This takes the place of the
        // world map and the preparation, which this way leaves out.
        MiddleDelivery::Instance().MapIDSelected = 5;
        MiddleDelivery::Instance().ListHeroesIdsSelected = std::move(heroes);
        GameApplication::Instance().LoadScene(GameApplication::GameplaySceneName);
        player.Arrive("Gameplay");
        player.SkipLessons();
        player.Wait(1);
        Show("new-towers");
        player.Tap(640, 660, 1);
        // Last, once the battle is there, so that the towers of a tour don't have to wait for
        // gold.
        GameData::Instance().IncreaseMoney(5000);
    }

    Player player;

    const char* const pictures = std::getenv("VARNHOLT_SHOTS");

private:
    // The process number keeps tests that run at the same time out of each other's saves.
    const std::string folder = testing::TempDir() + "varnholt-tour-" + std::to_string(getpid());
    // Starts at 0 in each test, as each has its own Tour; the test's name in the file name keeps
    // the pictures apart.
    int taken = 0;
};

TEST_F(Tour, OfANewPlayer) {
    int presents = 0;
    // Replaces the fixture's function so as to count the presents that TakePresents reports, and
    // hands each sight on to Show.
    player.look = [&](const std::string& what) {
        Show(what);
        presents += what == "present";
    };
    // No Prepare here: the save is empty, so the lessons are still to come and are followed
    // instead of skipped.
    player.Arrive("MainMenu");
    player.Tap(640, 660);
    player.Arrive("WorldMap");
    player.FollowTheHand();
    // Nothing here chooses a map; following the lessons has to lead into the battle by itself.
    player.Arrive("Gameplay");
    EXPECT_EQ(presents, 0) << "they wait on the map until the battle is over";
    player.FollowTheHand();
    player.FightOn();
    player.Wait(6);
    Show("result");
    // Asserts the victory's button first, so a battle that was lost fails here.
    player.OpenChests();
    player.FollowTheHand();
}

TEST_F(Tour, OfTheMenus) {
    Prepare();
    player.Arrive("MainMenu");
    // This button and the next one open the same popup.
    GoInAndOut("Menu/Settings", &ScreenOf<LanguageChoosePanelController>, "Content/Frame/Close");
    GoInAndOut("Menu/Language", &ScreenOf<LanguageChoosePanelController>, "Content/Frame/Close");
    GoInAndOut("Menu/Credits", &ScreenOf<CreditPopupController>, "Content/Lovely");
    GoInAndOut("Menu/Privacy", &ScreenOf<PolicyPopupController>, "Content/ISee");
    // The back key brings up the question in both rounds. It is then answered with a tap in the
    // first round and with the key again in the second, and either way it must be gone while the
    // program runs on.
    for (const bool byKey : {false, true}) {
        hand::Back();
        player.Wait(0.8f);
        Show("quit");
        EXPECT_TRUE(ScreenOf<AskToQuitPopupController>()->IsActive());
        byKey ? hand::Back() : hand::Tap(640, 660);
        player.Wait(0.5f);
        EXPECT_FALSE(ScreenOf<AskToQuitPopupController>()->IsActive());
    }
    // Short enough to catch the curtain on its way; the 0.3 seconds after the first picture let it
    // close.
    player.Tap(640, 660, 0.25f);
    Show("curtain-half-closed");
    player.Wait(0.3f);
    Show("curtain");
    player.Arrive("WorldMap");
    player.SkipLessons();
    Show("woods");
    Visit("settings", "WorldMap/Hub/Settings");
    // A template, because the two buttons it serves have different types. Its assertion leaves
    // only the lambda.
    const auto tapFirst = [this]<class Button>(const Button* button) {
        ASSERT_TRUE(button);
        player.Tap(Vector2(button->transform().Position()), 1);
    };
    tapFirst(SceneObject::FindFirst<UnlockThemeButtonController>());
    Show("next-country");
    player.Tap(640, 660, 1);  // opens it
    Show("countries");
    TapAndShow("canyon", "WorldMap/Hub/Countries/Canyon", 1);
    // Written into the save instead of being earned, so that the way to the third country is open.
    ReadWriteDataTheme::Instance().SaveThemeUnlockData(2);
    player.Wait(0.1f);  // the button sees it in its next frame
    player.TapOn("WorldMap/Hub/Countries/Next", 1);
    Show("mountain");
    player.TapOn("WorldMap/Hub/Countries/Woods", 1);
    tapFirst(SceneObject::FindFirst<MapButtonController>());
    Show("preparation-for-one");
    player.Tap(461, 300, 0.6f);
    player.Tap(461, 300, 0.6f);
    Show("preparation-one-too-many");
    player.Tap(1143, 300, 0.8f);
    Show("hero-at-the-camp");
    // Two steps back: out of the camp, then out of the preparation below it.
    hand::Back();
    player.Wait(0.5f);
    hand::Back();
    player.Wait(0.5f);
    // Called up directly, without a purchase that fails or a prize that is won; only their looks
    // matter here.
    LifetimeCanvas::Instance().notifyPopupController->Init(Message::NotEnoughGems);
    player.Wait(0.6f);
    Show("message");
    LifetimeCanvas::Instance().notifyPopupController->Close();
    LifetimeCanvas::Instance().rewardPopupController->Init(
        {RewardItem(RewardType::Gem, 50, true), RewardItem(RewardType::Item, 0, 2, true)});
    player.Wait(1.2f);
    Show("reward");
}

// What they are for is done in the other tours.
TEST_F(Tour, ThroughAllDoorsOfTheMap) {
    Prepare();
    player.Arrive("MainMenu");
    player.Tap(640, 660);
    player.Arrive("WorldMap");
    player.SkipLessons();
    // One row for each door below the hub. The screen is a function and not an object, so it is
    // asked for only once the door has been tapped. Rows without a third entry are left by the
    // usual button in the frame.
    const struct {
        const char* button;
        SceneObject* (*screen)();
        const char* wayOut = "Content/Frame/Close";
    } doors[] = {
        {"Settings", &ScreenOf<WorldMap::SettingPopupController>},
        {"Own/Profile", &ScreenOf<UserProfilePopupController>},
        {"Own/Heroes", &ScreenOf<HeroCampPopupController>},
        {"Own/Towers", &ScreenOf<UpgradePopupController>},
        {"Own/Book", &ScreenOf<GuidePopupController>},
        {"Own/Shop", &ScreenOf<StorePopupController>},
        {"Own/FreeGems", &ScreenOf<FreeResources::FreeResourcesPopupController>},
        {"Offers/Offer", &ScreenOf<StorePopupController>},
        {"Challenges/Errands", &ScreenOf<EventQuestPopup>},
        {"Challenges/Trial", &ScreenOf<DailyTrialPopupController>},
    };
    for (const auto& [button, screen, wayOut] : doors)
        GoInAndOut("WorldMap/Hub/" + std::string(button), screen, wayOut);
    // These two stand on the map itself and not below the hub, so their paths are given in full.
    GoInAndOut("Map_3", &ScreenOf<MapLevelSelectPopupController>, "Content/Frame/Close");
    GoInAndOut("theme_0(Clone)/Unlock", &ScreenOf<UnlockThemePopupController>, "Content/Frame/Close");
}

TEST_F(Tour, OfTheVillage) {
    Prepare();
    // Enough for all that is bought below, and in the purse before the map is shown.
    ReadWriteDataPlayerCurrency::Instance().ChangeGem(1000, false);
    player.Arrive("MainMenu");
    player.Tap(640, 660);
    player.Arrive("WorldMap");
    player.SkipLessons();

    TapAndShow("camp", "WorldMap/Hub/Own/Heroes", 1);
    // The short wait catches the change while it runs; the second after it lets it finish before
    // the next tap.
    TapIn<HeroCampPopupController>("Content/Next/LevelUp", "camp-level-up", 0.2f);
    player.Wait(1);
    TapIn<HeroCampPopupController>("Content/Skills/About/Train", "camp-trained", 0.2f);
    TapIn<HeroCampPopupController>("Content/Skills/2", "camp-skill");
    TapIn<HeroCampPopupController>("Content/Heroes/3", "camp-sale", 1);
    TapIn<HeroCampPopupController>("Content/Next/Buy", "camp-bought", 0.4f);
    player.Wait(1);
    Show("camp-greeting");
    hand::Back();
    player.Wait(0.5f);
    TapIn<HeroCampPopupController>("Content/Place/ShowPet", "camp-pet", 1);
    hand::Back();
    player.Wait(0.5f);
    // Lifts the hero in the save instead of training him step by step. He is then tapped again, so
    // that the camp shows him with his new level and his pet can be adopted.
    ReadWriteDataHero::Instance().LevelUpTo(3, 9);
    TapIn<HeroCampPopupController>("Content/Heroes/3", "camp-top", 1);
    TapIn<HeroCampPopupController>("Content/Place/ShowPet", "camp-waiting-pet", 1);
    TapIn<HeroCampPopupController>("pet/Content/Adopt", "camp-adopted", 0.4f);
    // Asks the save and not the screen, so a popup that only looks right isn't enough.
    EXPECT_TRUE(ReadWriteDataHero::Instance().IsPetUnlocked(3));
    TapIn<HeroCampPopupController>("pet/Content/Frame/Close", "camp-with-pet", 0.2f);
    player.Wait(1);
    Show("camp-with-pet");
    TapIn<HeroCampPopupController>("Content/Frame/Close", "camp-left");

    player.TapOn("WorldMap/Hub/Own/Towers", 0.2f);
    Show("upgrades-come");
    player.Wait(1);
    Show("upgrades");
    TapIn<UpgradePopupController>("Content/0/Step_0_0", "upgrades-chosen", 0.7f);
    TapIn<UpgradePopupController>("Content/BuildIt", "upgrades-built", 0.2f);
    // Levels count from 0 here: 0 is the first step, Step_0_0, which has just been built.
    EXPECT_EQ(ReadWriteDataGlobalUpgrade::Instance().GetCurrentUpgradeLevel(0), 0);
    TapIn<UpgradePopupController>("Content/2/Step_2_3", "upgrades-later");
    TapIn<UpgradePopupController>("Content/Reset", "upgrades-reset");
    TapIn<UpgradePopupController>("Content/Frame/Close", "upgrades-left");

    TapAndShow("book-towers", "WorldMap/Hub/Own/Book", 1);
    TapIn<GuidePopupController>("Content/TowerPage/0/select_tower(Clone)", "book-tower");
    player.Tap(550, 156);
    Show("book-branch");
    // Before the tab is opened, so that its page has an enemy to show.
    UnlockedEnemies::UnlockEnemy(0);
    TapIn<GuidePopupController>("Content/Side/Tabs/Moods", "book-moods");
    for (int tip = 0; tip < 7; ++tip) {
        // The tab is tapped in the first round only; the seven tips are then chosen on the same
        // page by their numbers.
        if (tip == 0) TapIn<GuidePopupController>("Content/Side/Tabs/Tips", "book-tips");
        TapIn<GuidePopupController>("Content/TipPage/" + std::to_string(tip), "book-tip");
    }
    TapIn<GuidePopupController>("Content/Frame/Close", "book-left");
}

// Each opens by a tap, and is left by its own button or by the back key.
TEST_F(Tour, OfTheProfileAndTheCup) {
    // Takes a path as well as a name, so it also answers for a dialog inside a popup, such as
    // "profile(Clone)/Cloud". The world map must be the scene that is shown, as its object isn't
    // checked for null.
    const auto isOpen = [](std::string_view popup) {
        const SceneObject* map = SceneObject::FindByName("WorldMap");
        const SceneObject* found = map->FindChild("Popups/" + std::string(popup));
        return found && found->IsActive();
    };
    const std::string profile = "profile(Clone)", cup = "cup(Clone)";
    const auto on = [](const std::string& popup, const std::string& part) {
        return "WorldMap/Popups/" + popup + "/" + part;
    };
    // Opens a dialog inside a popup twice, leaving it once by its button and once by the back key.
    // The popup below must then still be open, so a key press that closes both at once is caught.
    const auto visitTwice = [&](const std::string& popup, const std::string& button,
                                const std::string& dialog, const std::string& wayOut) {
        GoInAndOut(
            on(popup, button), [&] { return SceneObject::FindByName(popup)->FindChild(dialog); },
            "Content/" + wayOut);
        EXPECT_TRUE(isOpen(popup));
    };
    Prepare();
    player.Arrive("MainMenu");
    player.Tap(640, 660);
    player.Arrive("WorldMap");
    player.SkipLessons();
    TapAndShow("profile", "WorldMap/Hub/Profile", 0.8f);
    ASSERT_TRUE(isOpen(profile));
    visitTwice(profile, "Content/Who/Rename", "NewName", "Cancel");
    player.TapOn(on(profile, "Content/Who/Rename"), 0.8f);
    // Nothing taps the field first, so the dialog has to take the keyboard as soon as it opens.
    hand::Type("Ladle");
    player.Wait(0.1f);
    player.TapOn(on(profile, "NewName/Content/Take"), 0.8f);
    EXPECT_EQ(ReadWriteDataUserProfile::Instance().GetUserName(), "Ladle");
    visitTwice(profile, "Content/Who/Region", "Regions", "Frame/Close");
    player.TapOn(on(profile, "Content/Who/Region"), 0.8f);
    player.TapOn(on(profile, "Regions/Content/Regions/pl"), 0.8f);
    // Choosing a region is enough; unlike the name it needs no button to confirm it.
    EXPECT_EQ(ReadWriteDataUserProfile::Instance().GetUserRegionCode(), "pl");
    visitTwice(profile, "Content/Save", "Cloud", "Cancel");
    player.TapOn(on(profile, "Content/Save"), 0.8f);
    TapAndShow("saved", on(profile, "Cloud/Content/Confirm"), 0.8f);
    EXPECT_FALSE(isOpen(profile + "/Cloud"));
    // The answer comes at its own time, so this waits for the message itself and not for a fixed
    // number of seconds.
    EXPECT_TRUE(Await([] { return LifetimeCanvas::Instance().notifyPopupController->isOpen; }));
    hand::Back();
    player.Wait(0.6f);
    EXPECT_TRUE(player.TapOn(on(profile, "Content/Frame/Close"), 0.5f));
    EXPECT_FALSE(isOpen(profile));

    EXPECT_TRUE(player.TapOn("WorldMap/Hub/Challenges/Cup", 0.2f));
    // The same for the cup, whose contents come after it has opened; a picture taken at once would
    // show it loading.
    EXPECT_TRUE(Await([&] { return !isOpen(cup + "/Content/Loading"); }));
    player.Wait(1.5f);
    Show("cup");
    visitTwice(cup, "Content/Help", "Rules", "Frame/Close");
    visitTwice(cup, "Content/Gifts", "Prizes", "Frame/Close");
    TapAndShow("entry", on(cup, "Content/Enter"), 1);
    player.Tap(461, 300, 0.6f);
    player.Tap(640, 660, 0.8f);
    player.Arrive("Gameplay");
    // Set by hand instead of calling a wave, so that the clock runs and can be pictured at 200
    // seconds.
    GameData::Instance().IsGameStart = true;
    GameData::Instance().tournamentBattleTime = 200;
    player.Wait(1);
    Show("clock");
    // A negative increase takes the health away and ends the battle.
    GameplayManager::Instance().gameLogicController->IncreaseHealth(-100);
    player.Wait(3);
    Show("result");
    hand::Back();
    player.Wait(2);
    // The back key must not lead out of the result. The tap that follows is the answer, and only
    // that goes back to the map.
    EXPECT_EQ(Scenes::Active(), GameApplication::GameplaySceneName) << "it wants an answer";
    player.Tap(640, 660);
    player.Arrive("WorldMap");
}

// What a day brings: its trial, fought to the first present, and its errands.
TEST_F(Tour, OfADay) {
    // Before the save is prepared and the map is entered, so that trial, present and errands all
    // belong to this day.
    DateTime::SetNow(DateTime(2026, 12, 25, 13, 5));  // a holiday
    Prepare();
    player.Arrive("MainMenu");
    player.Tap(640, 660);
    player.Arrive("WorldMap");
    player.SkipLessons();

    EventQuestSystem& errands = EventQuestSystem::Instance();
    // One errand more than the easy and the hard ones together: the holiday brings it.
    ASSERT_EQ(errands.runningEventList.size(),
              size_t(errands.requiredEasyEvent + errands.requiredHardEvent) + 1)
        << "with a holiday";
    // Moved to a day from now, so that the errand can't run out before it is claimed below.
    errands.runningEventList[0].endTime = GameTools::GetNow() + TimeSpan{TimeSpan::kSecond * 86400};
    // A copy, since the list may change when the errand is claimed and its reward is still
    // compared after that.
    const EventConfigData first = errands.runningEventList[0].configData;
    // Fulfils the errand at one stroke instead of playing for it. The kind of event has to match
    // what the errand listens for, and the full target is reported at once. An errand without
    // trigger values gets 0.
    GameEventCenter::Instance().Trigger(
        first.eventtriggertype == EventTriggerType::KillMonster ? GameEventType::EventKillMonster
                                                                : GameEventType::EventCampaign,
        EventTriggerData(first.eventtriggertype, first.triggervalue.empty() ? 0 : first.triggervalue[0],
                         first.targetquantity, true));
    const int gems = ReadWriteDataPlayerCurrency::Instance().GetCurrentGem();
    TapAndShow("errands", "WorldMap/Hub/Challenges/Errands", 1.2f);
    TapIn<EventQuestPopup>("Content/List/Window/Rows/errand(Clone)/Claim", "errand-paid", 1);
    // The gems were counted before the claim, so this holds only if the reward is paid once and in
    // gems.
    EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(), gems + first.rewardquantity);
    hand::Back();
    player.Wait(0.6f);
    Show("errands-left");
    TapIn<EventQuestPopup>("Content/Frame/Close", "errands-closed");
    Visit("errands-again", "WorldMap/Hub/Challenges/Errands");

    // today's present, with its second helping
    TapAndShow("present", "WorldMap/Hub/Own/Breakfast", 1.2f);
    // Counted with the popup already open, because the ladle is handed over by the tap and not on
    // opening.
    const int ladles = ReadWriteDataPowerUpItem::Instance().GetCurrentItemQuantity(2);
    player.Tap(640, 660, 1.2f);
    EXPECT_EQ(ReadWriteDataPowerUpItem::Instance().GetCurrentItemQuantity(2), ladles + 1);
    Visit("fourteen-days", "WorldMap/Hub/Own/Breakfast");

    player.TapOn("WorldMap/Hub/Settings", 0.8f);
    const std::string gift = "WorldMap/Popups/settings(Clone)/Content/Languages/GiftCode";
    // Opened three times: left by the back key here, then by its own button, and at last used with
    // a code.
    Visit("gift", gift);
    player.TapOn(gift, 0.8f);
    TapIn<GiftCodePopupController>("Content/Cancel", "gift-cancelled");
    player.TapOn(gift, 0.8f);
    // Put straight into the field, past the keyboard; the name in the profile is the one that is
    // typed.
    ScenePopups::Of<GiftCodePopupController>().inputField->text = "soup 4 two";
    player.Wait(0.1f);
    Show("gift-typed");
    TapIn<GiftCodePopupController>("Content/Open", "gift-opened", 1.5f);
    EXPECT_TRUE(ReadWriteDataHero::Instance().IsHeroOwned(3));
    // The gift leaves two popups on top of each other, and each takes a back key of its own.
    for (int popup = 0; popup < 2; ++popup) {
        hand::Back();
        player.Wait(0.8f);
    }

    TapAndShow("trials", "WorldMap/Hub/Challenges/Trial", 1.2f);
    TapIn<DailyTrialPopupController>("Content/Play", "trial-today", 1.2f);
    hand::Back();
    player.Wait(0.6f);
    Show("trials-again");
    TapIn<DailyTrialPopupController>("Content/0/On", "trial-today", 1.2f);
    TapIn<LevelSelectPopupController>("Content/Start", "trial-starts", 0.2f);
    player.Arrive("Gameplay");
    player.SkipLessons();
    player.Wait(1);
    Show("trial-battle");
    GameData& battle = GameData::Instance();
    // Jumps ahead, so that a single call is enough to get the trial to its first present.
    battle.CurrentWave = 6;
    player.CallWave();
    player.Wait(2);
    Show("trial-wave");
    // Takes exactly the health that is left. The trial ends in a defeat, and the tier reached
    // still has to count.
    GameplayManager::Instance().gameLogicController->DecreaseHealth(battle.CurrentHealth);
    // Early enough to see the numbers run; the three seconds after it bring them to their end.
    player.Wait(1.6f);
    Show("trial-result-runs");
    player.Wait(3);
    Show("trial-result");
    EXPECT_EQ(ReadWriteDataDailyTrial::Instance().GetDoneMissionTier(0), 1);
    player.Tap(640, 660);
    player.Arrive("WorldMap");
}

TEST_F(Tour, OfABattle) {
    // Before anything is changed, so that a run without pictures leaves the rules alone for the
    // tests after it.
    if (!pictures) GTEST_SKIP() << "only for pictures, since it changes the rules of the whole process";
    // Here all towers may grow to the end: the rules that are there first count.
    CampaignMap rule;
    // Level 4 opens both branches for all four kinds.
    rule.tower_0_level = rule.tower_1_level = rule.tower_2_level = rule.tower_3_level = 4;
    rule.hero_allowed_max = 3;
    // The same rule is stored for one map after another up to 17, with mapID as the counter. It
    // has to happen before Fight loads its map.
    for (; rule.mapID < 18; ++rule.mapID) MapRuleParameter::Instance().SetMapRuleParameter(rule);
    Fight({2, 1, 0});
    GameData& battle = GameData::Instance();
    // By single taps and not by Player::Build, so that the open menu and the armed button can each
    // be pictured.
    player.Tap(Vector2(BuildRegionManager::Instance().Region(0).transform().Position()));
    Show("buy");
    TapAndShow("buy-armed", "Canvas/Towers/Buy/Content/0");
    player.TapOn("Canvas/Towers/Buy/Content/0", 1);
    // Spots 1 to 5 get the kinds 1, 2, 3, 0 and 1, so with the first tower each of the four kinds
    // is there.
    for (int spot = 1; spot < 6; ++spot) player.Build(spot % 4, spot);
    // A copy, so that towers[0] stays the same tower whatever the taps do to the list.
    const std::vector<TowerModel*> towers = battle.ListActiveTower;
    ASSERT_GE(towers.size(), 4u);
    player.Open(*towers[0]);
    Show("upgrade");
    TapAndShow("upgrade-armed", "Canvas/Towers/Upgrade/Content/Step");
    // Selling is armed but not confirmed, so the tower stays. The step then gets both of its taps
    // again.
    TapAndShow("sell-armed", "Canvas/Towers/Upgrade/Content/Sell");
    player.TapOn("Canvas/Towers/Upgrade/Content/Step", 0.1f);
    player.TapOn("Canvas/Towers/Upgrade/Content/Step", 1);
    for (const TowerModel* tower : battle.ListActiveTower)
        if (tower->id == 1) {
            // Only the first tower with id 1 is opened. Its new rallying point lies 0.8 below the
            // tower, and the loop ends there, as one picture is enough.
            player.Open(*tower);
            TapAndShow("rally", "Canvas/Towers/Upgrade/Content/Rally");
            player.Tap(Vector2(tower->transform().Position()) + Vector2{0, -0.8f}, 1);
            break;
        }
    // Two steps bring the newest tower from level 0 to 2, from where the next one is a choice of
    // branch. The first menu has been pictured already, so only the second one is.
    for (int step = 0; step < 2; ++step) {
        player.Open(*battle.ListActiveTower.back());
        if (step == 1) Show("upgrade-again");
        player.TapOn("Canvas/Towers/Upgrade/Content/Step", 0.1f);
        player.TapOn("Canvas/Towers/Upgrade/Content/Step", 1);
    }
    player.Open(*battle.ListActiveTower.back());
    Show("branches");
    TapAndShow("branch-armed", "Canvas/Towers/Upgrade/Content/Branch0");
    player.TapOn("Canvas/Towers/Upgrade/Content/Branch0", 1);
    player.Open(*battle.ListActiveTower.back());
    Show("skills");
    TapAndShow("skills-information", "Canvas/Towers/Upgrade/Content/Info");
    player.Tap(640, 20);
    player.Tap(640, 20);

    // A single tap only shows what is coming. The tap elsewhere puts it away, and CallWave then
    // taps twice to start the wave.
    if (auto* button = SceneObject::FindFirst<InMapStartWaveButton>())
        player.Tap(Vector2(button->transform().Position()));
    Show("incoming-wave");
    player.Tap(640, 20);
    player.CallWave();
    player.Wait(7);
    Show("wave");
    // The taps below use front(), which needs at least one enemy.
    ASSERT_FALSE(battle.ListActiveEnemy.empty());
    player.Tap(Vector2(battle.ListActiveEnemy.front()->transform().Position()) + Vector2{0, 0.2f});
    Show("enemy-tapped");
    // Heroes are among the allies too; the cast leaves them out, so that a soldier's panel is
    // shown and not a hero's.
    for (const CharacterModel* ally : battle.ListActiveAlly)
        if (!dynamic_cast<const HeroModel*>(ally)) {
            player.Tap(Vector2(ally->transform().Position()) + Vector2{0, 0.2f});
            Show("soldier-tapped");
            break;
        }
    player.Tap(106, 656);
    Show("hero-chosen");
    // The wave may be over by now. Without an enemy the hero is sent to the middle of the world,
    // as front() must not be called on an empty list.
    player.Tap(Vector2(battle.ListActiveEnemy.empty()
                           ? Vector2{}
                           : Vector2(battle.ListActiveEnemy.front()->transform().Position())),
               3);
    Show("hero-fights");
    player.Tap(196, 662);
    Show("skill-chosen");
    // Cast half a unit beside the hero himself, so the skill has a place to fall even if no enemy
    // is left.
    player.Tap(Vector2(HeroesManager::Instance().GetHero(2)->transform().Position()) + Vector2{0.5f, 0},
               0.7f);
    Show("skill");

    TapAndShow("pause", "Canvas/Hud/Top/Pause", 0.8f);
    TapAndShow("leave", "Canvas/Popups/pause(Clone)/Panel/Leave", 0.8f);
    // The answer is no, so the test ends inside the battle and the fixture has to take it down
    // from there.
    player.TapOn("Canvas/Popups/pause(Clone)/Question/No", 0.8f);
}

// Everything the shop is for, with enough gems; the purse is counted at each step.
TEST_F(Tour, OfTheShop) {
    static const std::string kShop = "Overlay/Screens/screen(Clone)/Content/";
    Prepare();
    player.Arrive("MainMenu");
    player.Tap(640, 660);
    player.Arrive("WorldMap");
    player.SkipLessons();
    auto& purse = ReadWriteDataPlayerCurrency::Instance();
    // Sets the purse to an exact sum, so that the price can be checked: 2000 less 12 for the item
    // makes 1988.
    purse.Save(2000);
    TapAndShow("free", "WorldMap/Hub/Own/Shop", 1.2f);
    TapAndShow("items", kShop + "Tabs/Tabs/ToItems", 1);
    TapAndShow("item-bought", kShop + "Items/0/Price");
    EXPECT_EQ(purse.GetCurrentGem(), 1988);
    TapAndShow("offers", kShop + "Tabs/Tabs/ToOffers", 1);
    TapAndShow("pack-bought", kShop + "Offers/Window/Rows/Special/Starter/Price", 1.5f);
    // Puts away what the purchase brought up, which would otherwise take the next tap.
    hand::Back();
    player.Wait(0.8f);
    Show("offers-next");
    TapAndShow("basket-bought", kShop + "Offers/Window/Rows/Heroes/3/Price", 1.5f);
    hand::Back();
    player.Wait(0.8f);
    Show("ask-level");
    hand::Back();
    player.Wait(0.5f);
    hand::Wheel(-40);
    player.Wait(1.5f);
    Show("offers-end");
    // Adds the difference to the wanted sum: with 1500 in the purse it is -1495, and 5 are left.
    // That is too little for the next item, so the shop has to say so and offer help.
    purse.ChangeGem(5 - purse.GetCurrentGem(), true);
    TapAndShow("too-few", kShop + "Tabs/Tabs/ToItems", 1);
    TapAndShow("too-few-message", kShop + "Items/1/Price", 0.7f);
    // The way to free gems is taken from the message itself, which proves that its button leads
    // somewhere.
    TapAndShow("free-gems", "Overlay/Message/Content/Help/FreeGems", 1.5f);
    hand::Back();
    player.Wait(0.6f);
    player.Tap(1180, 54, 0.6f);
    Show("closed");
}

// What the shop asks and offers by itself. Developers also see what waits for a real address.
TEST_F(Tour, OfTheOffers) {
    // The environment belongs to the whole process, so it is emptied again as soon as the three
    // popups that depend on it have been seen.
    setenv("VARNHOLT_DEVELOPER", "1", 1);
    Prepare();
    player.Arrive("MainMenu");
    player.Wait(2);
    Show("links");
    player.Tap(640, 660);
    player.Arrive("WorldMap");
    player.SkipLessons();
    Visit("free-gems-with-addresses", "WorldMap/Hub/Own/FreeGems");
    Visit("neighbours", "WorldMap/Hub/Offers/Neighbours");
    Visit("gem-packs", "WorldMap/Hub/Own/Shop");
    setenv("VARNHOLT_DEVELOPER", "", 1);

    auto& queue = PriorityPopupManager::Instance();
    // Put into the queue directly, without waiting for the occasion on which each would come. Each
    // is closed before the next is queued, so that they don't hide one another.
    for (const auto& offer :
         {queue.offerStarterPopup, queue.offerTrioPopup, queue.offerLandskyPopup, queue.offerTwoGodPopup}) {
        queue.CreatePopup(*offer, PopupPriorityEnum::Normal);
        player.Wait(1.5f);
        Show("special");
        hand::Back();
        player.Wait(0.5f);
    }
    queue.CreatePopup(*queue.ratePopupTemplate, PopupPriorityEnum::Normal);
    player.Wait(1);
    player.Tap(770, 514, 0.6f);
    Show("rate");
    player.Tap(640, 660, 0.6f);
    Show("rated");

    auto& purse = ReadWriteDataPlayerCurrency::Instance();
    // Exactly the price of the hero, so that the purse must be empty afterwards; paying twice or
    // too little would show.
    purse.ChangeGem(412 - purse.GetCurrentGem(), true);
    StoreDoor::Instance().OfferHero(4);
    player.Wait(1.5f);
    Show("hero");
    player.Tap(868, 660, 1.5f);
    EXPECT_TRUE(ReadWriteDataHero::Instance().IsHeroOwned(4));
    EXPECT_EQ(purse.GetCurrentGem(), 0);
    hand::Back();
    player.Wait(0.5f);

    // The purse is empty at this point, so 498 has to cover the hero's level and his pet together
    // and leave nothing.
    purse.ChangeGem(498, true);
    AskToBuyPopupController& question = LifetimeCanvas::Instance().askToBuyPopupController();
    // Received before the question is asked, so that the question already follows this setting.
    RemoteSettings::Receive({{"sale_hero_bundle_option", "0"}});
    question.InitBuyHeroLevel("vh.sale.bundle.golem");
    player.Wait(1.5f);
    Show("ask-top");
    // The same button answers two questions in turn: this tap pays for the level, the next one for
    // the pet.
    player.Tap(868, 660, 1.5f);
    Show("ask-pet");
    player.Tap(868, 660, 1);
    EXPECT_TRUE(ReadWriteDataHero::Instance().IsPetUnlocked(4));
    EXPECT_EQ(purse.GetCurrentGem(), 0);
    Show("pet-moved-in");
}

// He comes when everybody else has gone home, and nobody stops him.
TEST_F(Tour, OfABossAndADefeat) {
    // Without heroes and towers nobody fights the boss, so he gets through.
    Fight({});
    GameData& battle = GameData::Instance();
    const auto isBoss = [](const EnemyModel* enemy) { return enemy->OriginalParameter.isBoss; };
    // One before the end, so that the next call brings the last wave.
    GameplayManager::Instance().SetCustomWaveForTest(battle.TotalWave - 1);
    // Up to 200 rounds of half a second. Each calls what can be called and removes everybody but
    // the boss, so that nobody else ends the battle before he comes.
    for (int i = 0; i < 200 && std::ranges::none_of(battle.ListActiveEnemy, isBoss); ++i) {
        player.CallWave();
        player.Wait(0.5f);
        // A copy, because the damage kills and may take enemies off the battle's list while the
        // loop runs over it.
        const std::vector<EnemyModel*> enemies = battle.ListActiveEnemy;
        for (EnemyModel* enemy : enemies)
            if (!isBoss(enemy)) enemy->ProcessDamage(DamageType::Range, {.physicsDamage = 100'000});
    }
    ASSERT_TRUE(std::ranges::any_of(battle.ListActiveEnemy, isBoss));
    for (const char* moment : {"boss-wakes", "boss-comes", "boss-is-there"}) {
        Show(moment);
        player.Wait(1.6f);
    }
    player.TapOn("Canvas/Hud/Top/Speed");
    // With one health left the boss needs to get through just once.
    battle.CurrentHealth = 1;
    // A boss who never arrives ends the loop after 100 seconds of waiting, and the check below
    // then fails.
    for (int i = 0; i < 200 && !battle.IsGameOver; ++i) player.Wait(0.5f);
    EXPECT_TRUE(battle.IsGameOver);
    player.Wait(4);
    Show("defeat");
}

// Everything in the bag, what is new, help from next door, and the last lamp.
TEST_F(Tour, OfTheBagAndTheNews) {
    if (!pictures) GTEST_SKIP() << "only for pictures";
    Fight({2, 1, 0});
    GameData& battle = GameData::Instance();
    for (int spot = 0; spot < 6; ++spot) player.Build(spot % 4, spot);
    // The amounts run 0, 1, 2, 3 and start again, so the picture shows items that have run out
    // beside others that haven't.
    for (int item = 0; item < 9; ++item) ReadWriteDataPowerUpItem::Instance().Save(item, item % 4);
    TapAndShow("bag", "Canvas/Hud/Corner/Late/Bag/Button");
    TapAndShow("bag-closed", "Canvas/Hud/Corner/Late/Bag/Button");
    // Two of each, so that none is missing when its turn comes.
    for (int item = 0; item < 9; ++item) ReadWriteDataPowerUpItem::Instance().Save(item, 2);
    const std::string items = "Canvas/Hud/Corner/Late/Bag/Place/Items/Panel/";
    for (const int item : {1, 2, 4, 5, 6, 7, 8, 3, 0}) {
        // Each item gets a fresh wave to work on, whatever the one before has left of its enemies.
        GameplayManager::Instance().SetCustomWaveForTest(2);
        player.CallWave();
        player.Wait(5);
        // Makes up for whoever got in during the last round, so that the battle outlasts all nine
        // items.
        battle.CurrentHealth = 20;
        player.TapOn("Canvas/Hud/Corner/Late/Bag/Button", 0.7f);
        player.TapOn(items + std::to_string(item));
        if (item == 1) Show("bag-armed");
        if (!battle.ListActiveEnemy.empty())
            player.Tap(Vector2(battle.ListActiveEnemy.front()->transform().Position()), 0.6f);
        // Three pictures over a second and a half, since an effect may begin late or linger.
        Show("item-" + std::to_string(item));
        player.Wait(0.5f);
        Show("item-" + std::to_string(item) + "-later");
        player.Wait(1);
        Show("item-" + std::to_string(item) + "-latest");
    }
    player.Wait(5);
    TapAndShow("bag-resting", "Canvas/Hud/Corner/Late/Bag/Button");
    player.TapOn("Canvas/Hud/Corner/Late/Bag/Button");

    for (const int enemy : {8, 11}) NewEnemyInformationUIManager::Instance().TryActivateButton(enemy);
    for (const int tip : {4, 5, 6}) NewTipInformationUIManager::Instance().TryActivateButton(tip);
    player.Wait(0.5f);
    Show("new-cards");
    for (const int enemy : {13, 25}) {
        // Opened directly, without going through the buttons pictured above.
        Gameplay::UIRootController::Instance().NewEnemyInformationPopup().Init(enemy);
        player.Wait(0.8f);
        Show("new-enemy");
        player.Tap(640, 660, 0.5f);
    }
    Gameplay::UIRootController::Instance().GameplayTipPopup().Init(4);
    player.Wait(0.8f);
    Show("new-tip");
    player.Tap(640, 660, 0.5f);

    TapAndShow("help", "Canvas/Hud/Corner/Late/Help/Button", 0.8f);
    player.Tap(429, 480, 1);
    Show("help-reward");
    player.Tap(640, 660, 0.5f);
    Show("help-taken");
    DateTime::SetNow(DateTime::Now() + TimeSpan::FromSeconds(1000));
    // Takes all that is left, which brings up the last lamp instead of the defeat at once.
    GameplayManager::Instance().gameLogicController->DecreaseHealth(battle.CurrentHealth);
    player.Wait(0.8f);
    Show("continue");
    // With the wait before it this is 9.3 seconds after the blow, when the countdown is almost
    // over but can still be skipped.
    player.Wait(8.5f);
    Show("continue-last-seconds");
    player.TapOn("Canvas/Popups/last_lamp(Clone)/Content/Skip", 3);
    Show("skipped");
    DateTime::SetNow({});
}
