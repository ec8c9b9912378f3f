/*
 * Checks how a battle is prepared on the world map: who is put into the line-up, what is saved of
 * it and what is handed to the battle. Most tests own some heroes first, open the popup for a map
 * and then tap fixed places on the screen. The results are read from three sides: the line-up that
 * is shown, the list saved for the next time, and MiddleDelivery, which carries the choice into
 * the battle. In the line-up and the saved list -1 stands for an empty place, while the list for
 * the battle holds heroes only.
 */
#include "screens/LevelSelect.h"

#include "save/Currencies.h"
#include "save/Heroes.h"
#include "screens/camp/HeroCamp.h"
#include "screens/HeroLineUp.h"
#include "screens/Visit.h"
#include "screens/WorldMap.h"
#include "services/Purchases.h"
#include "services/Services.h"
#include "store/Store.h"

using namespace varnholt;

namespace {

// The preparation of a battle. Heroes that are owned stand first in the list, at its left.
class Preparation : public Visit {
protected:
    using Ids = std::vector<int>;

    // Wins just the maps that are still missing, so it can be called again within a test: from 0,
    // Open(4) unlocks after 0, 1, 2 and 3, and a following Open(5) only after 4.
    static void Open(int map) {
        for (int won = ReadWriteDataMap::Instance().GetMapIDUnlocked(); won < map; ++won)
            ReadWriteDataMap::Instance().IncreaseMapIdUnlock(won);
        Visit::Open(GameApplication::WorldMapSceneName);
        WorldMap::UIRootController::Instance().mapLevelSelectPopupController().Init(map);
        Wait(1);
    }
    static HeroesSelectedGroupController& LineUp() {
        return *WorldMap::UIRootController::Instance()
                    .mapLevelSelectPopupController()
                    .HeroesInputGroupController()
                    .heroesSelectedController;
    }
    // The buttons stand 136.4 apart: place 0 is at 461, place 1 at about 597 and place 3 at about
    // 870. The list is ordered by ownership, so a place is not the id of a hero.
    static void TapHero(int place) { Tap(461 + 136.4f * float(place), 300); }
    // Slots count from 0 here, while the objects in the scene are named from 1: TapSlot(0) empties
    // Places/1.
    static void TapSlot(int slot) { Tap(542 + 260 * float(slot), 174); }
    static void Start() { Tap(640, 660); }
};

}  // namespace

// Goes through real taps from the menu on. The sole hero already stands in his place, so the first
// tap on him takes him out and the battle must refuse to start; the tap in the list puts him back.
TEST_F(Visit, ANewPlayerFindsTheWayIntoTheFirstBattle) {
    Tap(640, 660);  // start
    Wait(2);
    Tap(226, 540);  // the first place
    ASSERT_TRUE(IsSeen("Places/1/Filled")) << "he is the only one";
    Tap(542, 174);  // back home
    Tap(640, 660);
    EXPECT_FALSE(Loading::Instance().IsLoading()) << "nobody goes alone";
    Tap(461, 300);  // Sir Humbert
    Tap(640, 660);
    EXPECT_TRUE(Loading::Instance().IsLoading());
    Wait(1);
    EXPECT_EQ(Scenes::Active(), "Gameplay");
    const auto& delivery = MiddleDelivery::Instance();
    EXPECT_EQ(delivery.MapIDSelected, 0);
    EXPECT_EQ(delivery.BattleLevel, BattleLevel::Normal);
    EXPECT_EQ(delivery.ListHeroesIdsSelected, std::vector{2});
    // The saved list keeps its three places and fills them with -1, unlike the one for the battle
    // above.
    EXPECT_EQ(ReadWriteDataHeroPrepare::Instance().GetListHeroIDSaved(), std::vector({2, -1, -1}));
}

// Each press may close one layer only, so the preparation has to be still open after the question
// about the hero is gone.
TEST_F(Visit, TheBackKeyLeadsFromTheInnermostPopupToTheMenu) {
    Open(GameApplication::WorldMapSceneName);
    Tap(226, 540);
    Tap(597, 300);  // a hero who is not there yet
    ASSERT_TRUE(IsSeen("AskToBuy"));
    Back();
    EXPECT_FALSE(IsSeen("AskToBuy"));
    const auto& preparation = ScenePopups::Of<MapLevelSelectPopupController>();
    EXPECT_TRUE(preparation.isOpen);
    Back();
    EXPECT_FALSE(preparation.isOpen);
    Back();
    Wait(2);
    EXPECT_EQ(Scenes::Active(), "MainMenu");
    Open(GameApplication::WorldMapSceneName);
    Tap(1094, 54);
    Wait(2);
    EXPECT_EQ(Scenes::Active(), "MainMenu") << "as does the button with the house";
}

TEST_F(Preparation, HeroesTakeTheFirstFreePlace) {
    for (const int hero : {0, 1, 4}) ReadWriteDataHero::Instance().UnlockHero(hero);
    Open(4);
    for (int i = 0; i < 4; ++i) TapHero(i);
    // The owned heroes stand in the order 4, 2, 1, 0, so the four taps offer them in that order
    // and hero 0 finds no place left.
    EXPECT_EQ(LineUp().listHeroesIDSelected, Ids({4, 2, 1})) << "the fourth one stays at home";
    for (const float hero : {597.f, 870.f}) {  // who comes already, and the fourth one
        hand::Tap(hero, 300);
        // The slots shrink for a moment, which is looked at after 0.05 seconds. The longer wait
        // below lets the movement end before the next tap.
        Wait(0.05f);
        EXPECT_LT(Find("Places/2/Filled/Slot").LocalScale().x, 1) << "shows who could go back";
        Wait(0.7f);
    }
    TapSlot(0);
    // The others do not move up: the gap stays where it is, and the next hero chosen fills it.
    EXPECT_EQ(LineUp().listHeroesIDSelected, Ids({-1, 2, 1}));
    EXPECT_FALSE(IsSeen("Places/1/Filled"));
    EXPECT_EQ(ReadWriteDataHeroPrepare::Instance().GetListHeroIDSaved(), Ids({-1, 2, 1}))
        << "also for whoever closes the game here";
    TapHero(3);
    EXPECT_EQ(LineUp().listHeroesIDSelected, Ids({0, 2, 1}));
    EXPECT_EQ(ReadWriteDataHeroPrepare::Instance().GetListHeroIDSaved(), Ids({0, 2, 1}));
    EXPECT_FALSE(IsSeen("Places/1/Filled/Booster")) << "nobody is blessed here";
    Back();
    // Cleared so that only the second opening is counted, which must log a choice for each of the
    // three heroes it puts back.
    log.clear();
    Open(5);
    EXPECT_EQ(LineUp().listHeroesIDSelected, Ids({0, 2, 1})) << "as the last time";
    const auto isChoice = [](const std::string& line) { return line.find("choose hero") != line.npos; };
    EXPECT_EQ(std::ranges::count_if(log, isChoice), 3);
}

// Map 1 takes two heroes. A longer saved line-up is cut for the battle, but stays whole in the
// save, so that it is there again for a map with more room.
TEST_F(Preparation, OnlyAsManyGoAsTheMapAllows) {
    for (const int hero : {0, 1}) ReadWriteDataHero::Instance().UnlockHero(hero);
    Open(1);
    for (int i = 0; i < 3; ++i) TapHero(i);
    EXPECT_EQ(LineUp().listHeroesIDSelected, Ids({2, 1, -1}));
    Back();
    const std::vector<int> three{0, 1, 2};  // of a map with more room
    ReadWriteDataHeroPrepare::Instance().Save(three);
    Open(1);
    EXPECT_FALSE(IsSeen("Places/3/Filled"));
    Start();
    EXPECT_EQ(MiddleDelivery::Instance().ListHeroesIdsSelected, Ids({0, 1}));
    EXPECT_EQ(ReadWriteDataHeroPrepare::Instance().GetListHeroIDSaved(), three);
}

TEST_F(Preparation, WhoFoundNoRoomCanTakeThePlaceOfAnother) {
    for (const int hero : {0, 1}) ReadWriteDataHero::Instance().UnlockHero(hero);
    // Hero 0 is saved in the third place, which this map does not have. When he is then chosen for
    // the first place, the old entry must go, or he would be in the list twice.
    ReadWriteDataHeroPrepare::Instance().Save({2, 1, 0});
    Open(1);  // has room for two
    TapSlot(0);
    TapSlot(1);
    Start();
    EXPECT_FALSE(Loading::Instance().IsLoading()) << "nobody goes alone";
    TapHero(2);
    TapHero(1);
    Start();
    EXPECT_EQ(MiddleDelivery::Instance().ListHeroesIdsSelected, Ids({0, 1}));
    EXPECT_EQ(ReadWriteDataHeroPrepare::Instance().GetListHeroIDSaved(), Ids({0, 1, -1})) << "only once";
}

TEST_F(Preparation, AHeroWhoJoinsStepsForwardAtOnce) {
    Open(0);
    const auto& heroes = Find("LineUp/Heroes");
    // Looked up anew on each call, because the list is sorted again when a hero joins and another
    // button may then be the first child.
    const auto first = [&] { return heroes.Child(0).GetComponent<HeroSelectButtonController>(); };
    ASSERT_EQ(first()->HeroID(), 2);
    ReadWriteDataHero::Instance().UnlockHero(7);
    EXPECT_EQ(first()->HeroID(), 7);
    EXPECT_FALSE(first()->lockImage->IsActiveSelf());
    ReadWriteDataPlayerCurrency::Instance().Save(399);
    Services().InApPurchase().PurchaseSaleBundle("vh.sale.bundle.starter");
    EXPECT_EQ(Find("LineUp/Heroes/Hero_6/Level").GetComponent<Text>()->text, "3") << "as her basket says";
}

TEST_F(Preparation, AHeroAtTheCampIsAskedThere) {
    Open(0);
    TapHero(1);
    ASSERT_TRUE(IsSeen("AskToBuy"));
    // Read before the tap, as the tap closes the question and opens the camp, which must show the
    // same hero.
    const int hero = Find("AskToBuy").GetComponent<AskToBuyHeroPopupController>()->currentHeroIDSelected;
    Tap(640, 660);
    const auto& camp = ScenePopups::Of<HeroCampPopupController>();
    EXPECT_TRUE(camp.isOpen);
    EXPECT_EQ(camp.currentHeroID, hero);
    EXPECT_FALSE(IsSeen("AskToBuy"));
    ReadWriteDataPlayerCurrency::Instance().Save(1000);
    camp.selectHeroButtonGroupController->AutoChoseHero(2);
    camp.upgradeNBuyGroupController->upgradeButtonController->OnClick();
    Back();
    EXPECT_FALSE(camp.isOpen);
    // The camp was opened over the preparation, so the back key returns there, and the level shown
    // in the line-up has to be the new one.
    EXPECT_TRUE(ScenePopups::Of<MapLevelSelectPopupController>().isOpen);
    EXPECT_EQ(Find("Places/1/Filled/Level").GetComponent<Text>()->text, "2")
        << "he has learnt something there";
}

TEST_F(Preparation, ItemsLeadToTheirTabOfTheShop) {
    Open(0);
    Tap(500, 520);
    EXPECT_TRUE(LifetimeCanvas::Instance().storePopupController().isOpen);
    // An open shop is not enough; the tab with the items has to be the active one.
    EXPECT_TRUE(ScenePopups::Of<StorePopupController>().itemPowerUpGroupController->object().IsActive());
}

TEST_F(Preparation, TheDifficultyStaysAsChosen) {
    Open(0);
    EXPECT_EQ(MiddleDelivery::Instance().BattleLevel, BattleLevel::Normal);
    Tap(348, 520);
    EXPECT_EQ(MiddleDelivery::Instance().BattleLevel, BattleLevel::Hard);
    // Changed behind the popup's back: if it were still Hard, the check after the second opening
    // would pass even if nothing had been restored.
    MiddleDelivery::Instance().BattleLevel = BattleLevel::Easy;
    Open(1);
    EXPECT_EQ(MiddleDelivery::Instance().BattleLevel, BattleLevel::Hard);
    EXPECT_TRUE(Find("Levels/Hard/Mark").FindChild("Chosen"));
}
