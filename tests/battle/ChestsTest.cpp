/*
 * Checks what the chests after a victory hold and how they open, from drawing a kind by its rate
 * to keys, offers and greetings. Most tests call Win, which keeps a result, shows its popup and
 * taps on to the chests; they then tap inside the chest popup. They compare the key and offer
 * counters in Battle(), the stores of gems, items and heroes, and the words on screen. Prizes
 * enter the stores before their chests open, so Gems() less UnseenGems() is what the player can
 * know of. FillAllWith rewrites the shared tables to force a draw, and must run before the chests
 * are filled.
 */
#include "app/GameTools.h"
#include "battle/Chests.h"

#include "app/LifetimeCanvas.h"
#include "battle/BattleMode.h"
#include "battle/EndGamePopup.h"
#include "battle/Fixture.h"
#include "battle/GameLogicController.h"
#include "battle/HeroLevelUp.h"
#include "data/LuckyChests.h"
#include "data/Texts.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "store/Offers.h"

using namespace varnholt;

namespace {

class ChestsTest : public BattleTest {
protected:
    // The first victory on a map, up to the chests.
    static void Win(int map) {
        Begin(map, {2});
        Battle().CurrentHealth = Battle().TotalHealth;
        // Keep stores the result together with its prizes, and ShowEnd opens the popup afterwards.
        // That spares the test a real fight.
        BattleMode::Current().Keep(BattleStatus::Victory);
        BattleMode::Current().ShowEnd(BattleStatus::Victory);
        Pass(4);
        // Either this is the first victory or AGAIN is shown, never both. On a first victory GO ON
        // leads to the chests, later straight to the map.
        EXPECT_NE(Find("Canvas/Popups/result(Clone)/Content/Victory/Again").IsActive(),
                  ReadWriteDataMap::Instance().IsFirstVictory(map))
            << "who fights again at once would never see them";
        TapOn("Canvas/Popups/result(Clone)/Content/Victory/GoOn");
        Pass(1);
    }
    // Rates are upper bounds, so kinds before the wanted one get 0 and all from it on get 100.
    // With kind 2 that is 0, 0, 100, 100 and so on: any draw from 0 to 99 passes the first two and
    // stops at 2. All three turns are filled alike.
    static void FillAllWith(int kind, int value) {
        for (int other = 0; other < LuckyChestParameter::kKinds; ++other)
            for (const int turn : {0, 1, 2})
                LuckyChestParameter::Instance().SetParameter(
                    {.id = other, .name = {}, .turn = turn, .rate = other < kind ? 0 : 100, .value = value});
    }
    // The path starts below the chest popup, not at the canvas. The popup must be there already,
    // so this works only once the chests have been reached.
    static SceneObject& InChests(std::string_view path) {
        return *SceneObject::FindFirst<EndGameRewardPopupController>()->object().FindChild(path);
    }
    static void TapInChests(std::string_view path) {
        hand::Tap(Vector2(InChests(path).Position()));
        App::Frame(0.02f);
    }
    // The stored sum, which includes the gems in chests that are still closed.
    static int Gems() { return ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(); }
    static int Opened() {
        int opened = 0;
        for (const auto& chest : SceneObject::FindFirst<ChestGroupController>()->listChestItems)
            opened += chest->IsOpened;
        return opened;
    }
};

}  // namespace

TEST(ChestPrizes, ADrawOnABoundaryBelongsToTheLaterKind) {
    // Each number is the bound below which a draw belongs to that kind. In steps, 10 isn't below
    // 10 but is below 20, so it is kind 1. Kind 3 has the same bound as kind 2 and can't be drawn,
    // so 30 goes on to kind 4. 91 lies beyond the last bound and gives -1.
    const int steps[] = {10, 20, 30, 30, 90}, promised[] = {0, 0, 100, 100};
    const struct {
        std::span<const int> rates;
        int draw, kind;
    } cases[] = {{steps, 0, 0},  {steps, 9, 0},   {steps, 10, 1},   {steps, 19, 1},    {steps, 20, 2},
                 {steps, 30, 4}, {steps, 91, -1}, {promised, 0, 2}, {promised, 50, 2}, {promised, 99, 2}};
    for (const auto& [rates, draw, kind] : cases)
        EXPECT_EQ(BattleResult::GetRewardByRate(rates, draw), kind) << draw;
}

TEST_F(ChestsTest, HoldWhatThePlayerHasFromThenOn) {
    Begin(4, {2});
    // Forces one kind, fills the chests and opens one. CurrentOpenChestTurn is the number of keys
    // left, and FillChests draws a prize for each. With a single key, the gains measured below are
    // those of a single prize.
    const auto open = [](int drawn) {
        FillAllWith(drawn, 7);
        Battle().Result.prizes.clear();
        Battle().CurrentOpenChestTurn = 1;
        Battle().Result.FillChests();
        return Battle().Result.OpenChest();
    };
    ReadWriteDataHero& heroes = ReadWriteDataHero::Instance();
    EXPECT_EQ(open(14).picture, "gem") << "nobody finds a price there that he can't pay";
    // The tables and the kind stay as they were and only the purse changes, which shows that the
    // offer depends on what the player can pay.
    ReadWriteDataPlayerCurrency::Instance().Save(2000);
    EXPECT_EQ(open(14).picture, "hero_offer");
    FillAllWith(1, 7);
    Battle().Result.prizes.clear();
    // Two keys draw two prizes of the same kind. Only the first may offer hero 0; the second has
    // to fall back to gems.
    Battle().CurrentOpenChestTurn = 2;
    Battle().Result.FillChests();
    EXPECT_EQ(Battle().Result.prizes[0].offeredHero, 0);
    EXPECT_EQ(Battle().Result.prizes[1].picture, "gem") << "by then he may have been bought";
    // Kind 0 brings one new hero after another, each owned at once. When nobody is left to give,
    // gems take the place and end the loop.
    for (Prize prize = open(0); prize.picture != "gem"; prize = open(0))
        ASSERT_TRUE(heroes.IsHeroOwned(prize.newHero)) << prize.picture;
    EXPECT_FALSE(heroes.IsHeroOwned(std::vector{0, 1})) << "they wait in chests of their own";

    const auto bag = [](int item) {
        return [item] { return ReadWriteDataPowerUpItem::Instance().GetCurrentItemQuantity(item); };
    };
    // The inner lambda copies hero, because the outer one's parameter is gone by the time the
    // table's row is read.
    const auto level = [&](int hero) { return [&, hero] { return heroes.GetCurrentHeroLevel(hero); }; };
    const auto owned = [&](int hero) { return [&, hero] { return int(heroes.IsHeroOwned(hero)); }; };
    // The rows run from top to bottom on the same stores, so their order counts. Kind 1 offers
    // hero 0 until kind 12 has brought him and gives gems after that. Kinds 12 and 13 bring their
    // hero once and gems the second time. An offer by itself changes no purse, hence its 0.
    const struct {
        int kind;
        const char* picture;
        std::function<int()> kept;
        int more;
    } draws[] = {{14, "gem", Gems, 7},
                 {1, "hero_offer", Gems, 0},
                 {2, "hero_1_max", level(1), 1},
                 {3, "hero_2_max", level(2), 1},
                 {4, "gem", Gems, 7},
                 {5, "gem", Gems, 7},
                 {6, "gem", Gems, 7},
                 {7, "pw_0", bag(0), 7},
                 {8, "pw_1", bag(1), 7},
                 {9, "pw_2", bag(2), 7},
                 {10, "pw_3", bag(3), 7},
                 {11, "pw_1", bag(1), 7},
                 {12, "hero_0", owned(0), 1},
                 {12, "gem", Gems, 7},
                 {1, "gem", Gems, 7},
                 {13, "hero_1", owned(1), 1},
                 {13, "gem", Gems, 7}};
    for (const auto& [kind, picture, kept, more] : draws) {
        const int before = kept();
        EXPECT_EQ(open(kind).picture, picture) << kind;
        EXPECT_EQ(kept() - before, more) << kind;
    }
    // Kind 3 raised hero 2 by a level in the table above. At the highest level it has to turn into
    // gems.
    heroes.LevelUpTo(2, ReadWriteDataHero::maxLevel);
    const int gems = Gems();
    EXPECT_EQ(open(3).picture, "gem") << "nobody finds a level there that he can't use";
    EXPECT_EQ(Gems(), gems + 7);
}

// The prizes belong to the player before the chests are seen. The purse counts those that have been.
TEST_F(ChestsTest, TheFirstChestBringsThePromisedHero) {
    for (const auto& [map, hero] : {std::pair{0, 1}, {3, 0}}) {
        const int gems = Gems();
        Win(map);
        EXPECT_TRUE(ReadWriteDataHero::Instance().IsHeroOwned(hero));
        EXPECT_EQ(Gems(), gems + 50) << "twice 25 in place of somebody who is there already";
        for (int tap = 0; tap < 2; ++tap) {
            // The first chest opened holds the hero, whichever one is tapped, so all 50 gems stay
            // unseen. If the second tap used up a key, 25 of them would be seen.
            TapInChests("Content/Chests/Upper/Chest_4");
            EXPECT_EQ(Battle().Result.UnseenGems(), 50) << "each chest opens once";
        }
        TapInChests("Content/Chests/Lower/Chest_5");
        Pass(1);
        const auto* greeting = SceneObject::FindFirst<HeroGreetingController>();
        ASSERT_TRUE(greeting);
        EXPECT_EQ(greeting->title->text, HeroDescription::Instance().GetHeroName(hero));
        // The counter shows the stored gems less the unseen ones: gems + 50 - 25. The store itself
        // doesn't change when a chest opens.
        EXPECT_EQ(InChests("Counters/Gems/Number").GetComponent<Text>()->text, std::to_string(gems + 25));
        const auto& chest = *InChests("Content/Chests/Lower/Chest_5").GetComponent<ChestItem>();
        EXPECT_TRUE(chest.rewardImage->object().IsActive() && chest.rewardValueText->object().IsActive());
        EXPECT_EQ(chest.rewardValueText->text, "25");
        EXPECT_EQ(Gems(), gems + 50);
    }
}

TEST_F(ChestsTest, ALevelInAClosedChestIsntSeenYet) {
    Begin(4, {2});
    // Has to come before Keep, which draws the prizes. Win isn't used because it would tap past
    // the card that is looked at below.
    FillAllWith(3, 1);
    BattleMode::Current().Keep(BattleStatus::Victory);
    BattleMode::Current().ShowEnd(BattleStatus::Victory);
    Pass(5);
    EXPECT_EQ(ReadWriteDataHero::Instance().GetCurrentHeroLevel(2), 3) << "out of three chests";
    // The store has gone from level 0 to 3 already, but the card must show the level without the
    // prizes: 0, written as "Level 1".
    const auto& card = *SceneObject::FindFirst<HeroLevelUpItem>();
    EXPECT_EQ(card.heroLevelText->text, "Level 1");
    EXPECT_FALSE(card.levelUpEffect->IsActive());
}

TEST_F(ChestsTest, MoreKeysAreFreeOnTheFirstMap) {
    Win(0);
    const int gems = Gems();
    TapInChests("Content/OpenAll");
    Pass(3);
    // The promised hero is greeted after the chests open, and the greeting has to go before GO ON
    // can be reached.
    SceneObject::FindFirst<HeroGreetingController>()->CloseWithScaleAnimation();
    Pass(1);
    TapInChests("Content/GoOn");
    Pass(1);
    EXPECT_TRUE(InChests("Offer").IsActive());
    EXPECT_FALSE(InChests("Offer/Buttons/Pay/Face/Icon").IsActive()) << "no gem beside a price of nothing";
    TapInChests("Offer/Buttons/Pay");
    EXPECT_EQ(Battle().CurrentOpenChestTurn, 3);
    // The first three prizes were in the store when gems was read, and all have been seen since.
    // Paying draws new ones, which are stored but unseen. Without those the sum is unchanged, so
    // the price was nothing.
    EXPECT_EQ(Gems() - Battle().Result.UnseenGems(), gems);
    EXPECT_FALSE(InChests("Content/Preview/5").IsActive()) << "Wren has come out already";
}

TEST_F(ChestsTest, MoreKeysAreAPresentFirstAndCostGemsThen) {
    // The fixture's constructor has used up the film. Later in the day one can be offered again.
    WaitForAFilm();
    Win(4);
    // The first three prizes are drawn already, so this touches only the chests of later keys.
    FillAllWith(4, 7);  // nobody wants to be welcomed
    // A number other than the usual three shows that the offer's title, its key pictures and the
    // keys paid for all follow the table.
    SceneObject::FindFirst<ReadDataLuckyChest>()->freeChestOffer.turnAmountToBuyEach = 4;
    TapInChests("Content/OpenAll");
    EXPECT_EQ(Opened(), 3);
    Pass(5);
    EXPECT_FALSE(InChests("Offer").IsActive()) << "the player is still looking";
    TapInChests("Content/GoOn");
    Pass(0.5f);
    EXPECT_FALSE(InChests("Offer/Buttons/Pay").IsActive()) << "nobody pays for a present";
    // The tap goes to a place and not to a button. The offer now lies over GO ON, so its own
    // button there takes the tap and brings three keys.
    TapInChests("Content/GoOn");  // without looking
    EXPECT_EQ(Battle().CurrentOpenChestTurn, 3);
    EXPECT_FALSE(Battle().IsPlayingVideoAds);
    LifetimeCanvas::Instance().notifyPopupController->Close();
    Pass(0.8f);

    TapInChests("Content/OpenAll");
    EXPECT_EQ(Opened(), 6);
    Pass(2);
    // Six chests are open and no key is left, so touching a closed chest brings the offer just as
    // GO ON does.
    TapInChests("Content/Chests/Lower/Chest_8");
    Pass(0.5f);
    EXPECT_FALSE(InChests("Offer/Buttons/Watch").IsActive());
    EXPECT_EQ(InChests("Offer/Frame/Title/Word").GetComponent<Text>()->text, "4 more?");
    EXPECT_TRUE(InChests("Offer/Ways/Gems/Keys/4").IsActive());
    EXPECT_FALSE(InChests("Offer/Ways/Gems/Keys/5").IsActive());
    const auto x = [](std::string_view path) { return InChests(path).Position().x; };
    EXPECT_LT(std::abs(x("Offer/Buttons/NotNow") - x("Content/GoOn")), 1) << "gems aren't where GO ON was";
    EXPECT_EQ(SceneObject::FindFirst<ChestOfferController>()->gemAmountToBuyText.back()->text, "30");
    // The price is 30. With 29 nothing is bought and no key comes; with 31 below, one gem remains.
    ReadWriteDataPlayerCurrency::Instance().Save(29);
    TapInChests("Offer/Buttons/Pay");
    EXPECT_EQ(Battle().CurrentOpenChestTurn, 0) << "too poor";
    LifetimeCanvas::Instance().notifyPopupController->Close();
    Pass(0.8f);
    ReadWriteDataPlayerCurrency::Instance().Save(31);
    TapInChests("Offer/Buttons/Pay");
    EXPECT_EQ(Gems() - Battle().Result.UnseenGems(), 1);
    EXPECT_EQ(Battle().CurrentOpenChestTurn, 4);
    EXPECT_EQ(Battle().CurrentOpenChestOffer, 0) << "that was the last time";
    Pass(0.5f);
    TapInChests("Content/OpenAll");
    // Four keys were bought, but only three of the nine chests were still closed.
    EXPECT_EQ(Opened(), 9);
    Pass(2);
    TapInChests("Content/GoOn");
    Pass(2.5f);
    EXPECT_EQ(Scenes::Active(), "WorldMap") << "all are open";
}

TEST_F(ChestsTest, WithoutAKeyAChestStaysClosed) {
    Win(1);
    TapInChests("Content/OpenAll");
    // The three keys are used up and now no offer is left either, so a tap on a closed chest can
    // only bring a notice.
    Battle().CurrentOpenChestOffer = 0;
    Pass(2);
    TapInChests("Content/Chests/Lower/Chest_8");
    EXPECT_EQ(Opened(), 3);
    EXPECT_TRUE(LifetimeCanvas::Instance().notifyPopupController->isOpen);
}

TEST_F(ChestsTest, TheBackKeyClosesTheOfferAndLeavesTheChests) {
    Win(4);
    TapInChests("Content/OpenAll");
    Pass(2);
    TapInChests("Content/GoOn");
    Pass(0.5f);
    // In the first round the back key closes the offer. In the second there is none to close, and
    // the chests must still be in view.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(InChests("Offer").IsActive(), i == 0);
        hand::Back();
        Pass(0.5f);
        EXPECT_TRUE(InChests("Content/GoOn").IsActive());
    }
    TapInChests("Content/GoOn");
    Pass(2.5f);
    EXPECT_EQ(Scenes::Active(), "WorldMap") << "asked once";
}

TEST_F(ChestsTest, WhatMayBeInsideIsToldOnceWithItsLeastAndMost) {
    Win(0);
    // One slot stands for many possible prizes, so its count is a span from the least to the most,
    // such as 13-80.
    const auto said = [](int slot) {
        return InChests("Content/Preview/" + std::to_string(slot) + "/Count").GetComponent<Text>()->text;
    };
    EXPECT_EQ(said(0), "13-80");
    EXPECT_EQ(said(2), "1-3");
    EXPECT_EQ(InChests("Content/Preview/5/Slot/Picture").GetComponent<Image>()->sprite,
              Sprite::Load("LuckyChest/Items/lucky_item_hero_1"))
        << "she is in the first chest";
    EXPECT_FALSE(InChests("Content/Preview/5/Count").IsActive());
    Win(4);
    EXPECT_EQ(said(0), "Rare") << "somebody else might be";
}

TEST_F(ChestsTest, WhoGoesOnAtOnceStillGetsEverything) {
    GameTools::SetLastTimeCheckInSubscription(0, GameTools::GetNow());  // no present waits on the map
    Win(0);
    TapInChests("Content/GoOn");
    // Going on with unused keys opens their chests by itself, so no prize stays unseen.
    EXPECT_EQ(Opened(), 3);
    EXPECT_TRUE(ReadWriteDataHero::Instance().IsHeroOwned(1));
    Pass(2);
    EXPECT_EQ(Scenes::Active(), "Gameplay") << "she wants to be welcomed";
    hand::Back();
    Pass(1);
    EXPECT_TRUE(InChests("Offer").IsActive()) << "more keys are a present on this map";
    TapInChests("Offer/Buttons/NotNow");
    Pass(2.5f);
    EXPECT_EQ(Scenes::Active(), "WorldMap");

    // Win taps GO ON itself. The map has been won before, so that tap already leads to the world
    // map.
    Win(0);
    Pass(1);
    EXPECT_EQ(Scenes::Active(), "WorldMap") << "no chests the second time";
}

TEST_F(ChestsTest, AHeroOfferOpensWithItsChestAndIsNotTakenAway) {
    Win(4);
    // Replaces the first drawn prize by an offer of hero 3. The first chest to be opened takes it.
    Battle().Result.prizes[0] = {"hero_offer", 0, 3};
    TapInChests("Content/Chests/Chest_0");
    Pass(1.5f);
    auto& offer = LifetimeCanvas::Instance().offerPopupController().SingleHeroOfferController();
    ASSERT_TRUE(offer.isOpen);
    // Asks to go on while the offer is open. The request is kept waiting and may neither close the
    // offer nor change the scene.
    SceneObject::FindFirst<EndGameRewardPopupController>()->Continue();
    Pass(3);
    EXPECT_TRUE(offer.isOpen) << "the way to the map waits";
    ReadWriteDataPlayerCurrency::Instance().Save(341);
    offer.ProcessBuyItem();
    EXPECT_TRUE(offer.isOpen) << "too few gems";
    // This is the exact price. One gem less left the offer open and the hero unbought.
    ReadWriteDataPlayerCurrency::Instance().Save(342);
    offer.ProcessBuyItem();
    EXPECT_TRUE(ReadWriteDataHero::Instance().IsHeroOwned(3));
    EXPECT_FALSE(offer.isOpen);
}
