// The village shop as the player meets it: what it takes, what it gives, and what is kept.
#include <gmock/gmock.h>

#include <filesystem>
#include <sstream>

#include "app/Languages.h"
#include "app/LifetimeCanvas.h"
#include "app/PriorityPopups.h"
#include "app/Products.h"
#include "app/Sheets.h"
#include "runtime/device/Device.h"
#include "save/Calendar.h"
#include "save/CloudRecords.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "save/SaleBundle.h"
#include "screens/ScreenRules.h"
#include "screens/Visit.h"
#include "services/ApplicationEntry.h"
#include "services/ScriptedCloud.h"
#include "services/Services.h"
#include "store/AskToBuy.h"
#include "store/FreeGems.h"
#include "store/Offers.h"
#include "store/SaleBundles.h"
#include "store/Store.h"
#include "store/Till.h"

using namespace varnholt;

namespace {

// Opens the world map afresh for each test and pays with gems from the purse. The helpers fetch
// their objects anew at each call, so they can still be used after a test has restarted the game
// or opened another scene.
class Shop : public Visit {
protected:
    Shop() {
        // Set before the scene opens, so that the map finds this record while it is being built.
        ReadWriteDataMap::Instance().RestoreDataFromCloud({9, 0, 0, {}});
        Open(GameApplication::WorldMapSceneName);
    }
    // The variable belongs to the process: left at "1" by the developers' test, it would make the
    // shop free in later ones.
    ~Shop() override { setenv("VARNHOLT_DEVELOPER", "", 1); }

    static ReadWriteDataPlayerCurrency& Purse() { return ReadWriteDataPlayerCurrency::Instance(); }
    static ReadWriteDataHero& Heroes() { return ReadWriteDataHero::Instance(); }
    static int Items(int item) { return ReadWriteDataPowerUpItem::Instance().GetCurrentItemQuantity(item); }
    static IInappPurchase& Till() { return PlatformSpecificServicesProvider::Services().InApPurchase(); }
    static StorePopupController& Store() { return LifetimeCanvas::Instance().storePopupController(); }
    static bool IsMessageOpen() { return LifetimeCanvas::Instance().notifyPopupController->isOpen; }
    // Presses back five times without asking what is open, so callers needn't know how many popups
    // lie on top of each other.
    static void CloseAll() {
        for (int i = 0; i < 5; ++i) Back();
    }
};

}  // namespace

// Two taps in one frame are two taps: the second one finds an item that can be paid, or not, but never a hero twice.
TEST_F(Shop, TakesThePriceOnceForWhatItGivesOnce) {
    const auto buyItem = [] { Store().itemPowerUpGroupController->listItemPowerUp[0]->OnClick(); };
    const auto buyHero = [] { Till().PurchaseSaleBundle("vh.sale.bundle.golem"); };
    const auto buyOffer = [] { Till().PurchaseOfferBundle("vh.offer.luckychests.naturequeen"); };
    const auto buyDragon = [] { Till().PurchaseHero("vh.hero.dragon"); };
    // The first name says what is sold, the second for whom: Thor's bundle stands for hero 6. The
    // pet below works the same way.
    const auto buyLevels = [] {
        Till().PurchaseHeroMaxLevel("vh.sale.hero.max.level", "vh.sale.bundle.thor");
    };
    const auto buyPet = [] { Till().PurchaseHeroPet("vh.sale.hero.pet", "vh.sale.bundle.thor"); };
    // Levels and the pet are for a hero who is already there, so he joins before the cases run.
    Heroes().UnlockHero(6);
    // The price is what the purse must hold, and "back" is what it holds afterwards. The basket
    // costs 399 and contains 13 gems, so 13 remain; the other cases end at 0.
    const struct {
        const char* name;
        std::function<void()> buy;
        std::function<bool()> isGiven;
        int price, back;
    } cases[] = {{"item", buyItem, [] { return Items(0) == 1; }, 12, 0},
                 {"basket", buyHero, [] { return Heroes().IsHeroOwned(4) && Items(2) == 3; }, 399, 13},
                 {"offer", buyOffer, [] { return Heroes().IsHeroOwned(5) && Items(3) == 2; }, 442, 0},
                 {"hero", buyDragon, [] { return Heroes().IsHeroOwned(10); }, 790, 0},
                 {"levels", buyLevels, [] { return Heroes().GetCurrentHeroLevel(6) == 9; }, 299, 0},
                 {"pet", buyPet, [] { return Heroes().IsPetUnlocked(6); }, 199, 0}};
    for (const auto& test : cases) {
        // One gem short, such as 398 for the basket: nothing may be given or taken, and the player
        // must be told.
        Purse().Save(test.price - 1);
        test.buy();
        EXPECT_FALSE(test.isGiven()) << test.name;
        EXPECT_TRUE(IsMessageOpen()) << test.name;
        EXPECT_EQ(Purse().GetCurrentGem(), test.price - 1) << test.name;
        // The message has to go, or the check in the next case would find this one still open.
        CloseAll();

        // Exactly the price, so the limit itself is tested: having as much as it costs is enough.
        Purse().Save(test.price);
        test.buy();
        // The second call must change nothing. The item can't be paid again from an empty purse,
        // and the exact amounts in isGiven would show a second helping.
        test.buy();
        EXPECT_TRUE(test.isGiven()) << test.name;
        EXPECT_EQ(Purse().GetCurrentGem(), test.back) << test.name;
        // Starts the game again, so what follows is read from what was saved and not from memory.
        Start();
        EXPECT_TRUE(test.isGiven()) << test.name << " is kept";
        EXPECT_EQ(Purse().GetCurrentGem(), test.back) << test.name << " is kept";
        CloseAll();
    }
}

// A purchase that brings a hero has to lead to a backup in the cloud without waiting for another
// occasion.
TEST_F(Shop, WhoeverJoinsStandsInTheCopyAtOnce) {
    int copies = 0;
    PlatformSpecificServicesProvider::Services().DataCloudSaver().OnDataBackupCompletedEvent.Add(
        Store(), [&] { ++copies; });
    Purse().Save(5000);
    Till().PurchaseHero("vh.hero.dragon");
    // Awaited before the next purchase, so that one copy can't stand for both. The second purchase
    // must then bring the count to 2.
    EXPECT_TRUE(Await([&] { return copies == 1; }));
    Till().PurchaseOfferBundle("vh.offer.luckychests.naturequeen");
    EXPECT_TRUE(Await([&] { return copies == 2; }));
}

TEST_F(Shop, SellsNothingUnknownAndNoGems) {
    // More than enough gems, so that no purchase is refused merely because the purse is too light.
    Purse().Save(5000);
    Till().PurchaseGem("vh.v2.gem_pack_5");
    // Each name goes through every kind of purchase, since each must refuse by itself what it
    // can't sell. The empty name is one of them.
    for (const char* product : {"vh.v2.gem_pack_9", "vh.offer.worldmap.special", ""}) {
        Till().PurchaseGem(product);
        Till().PurchaseHero(product);
        Till().PurchaseOfferBundle(product);
        Till().PurchaseSaleBundle(product);
        Till().PurchaseHeroPet(product, product);
    }
    EXPECT_EQ(Purse().GetCurrentGem(), 5000);
    // The one hero is the one the player starts with.
    EXPECT_EQ(Heroes().GetHeroOwnedAmount(), 1);
    EXPECT_FALSE(LifetimeCanvas::Instance().rewardPopupController->isOpen);
}

TEST_F(Shop, IsFreeForDevelopers) {
    setenv("VARNHOLT_DEVELOPER", "1", 1);
    // An empty purse shows that nothing is charged. The contents are still given in full: 13 gems
    // from the basket and 250 from the pack make 263.
    Purse().Save(0);
    EXPECT_EQ(PriceText("vh.sale.bundle.golem"), "$0.01");
    Till().PurchaseSaleBundle("vh.sale.bundle.golem");
    EXPECT_TRUE(Heroes().IsHeroOwned(4));
    Till().PurchaseGem("vh.v2.gem_pack_2");
    EXPECT_EQ(Purse().GetCurrentGem(), 13 + 250);
}

TEST_F(Shop, OffersTheNextPackToWhoeverHasTheHeroOfThisOne) {
    const auto& packs = Store().saleBundleGroupController->listSpecialItem;
    // Fills the shop anew and returns the place of the special pack on show, or -1 if there is
    // none. Without Init() the list would still show the state before the last purchase.
    const auto shown = [&] {
        Store().Init();
        int index = -1;
        for (int i = 0; i < int(packs.size()); ++i)
            if (packs[size_t(i)]->object().IsActiveSelf()) index = i;
        return index;
    };
    EXPECT_EQ(shown(), 0);
    // Hero 6 is the one in the first pack, so that pack has nothing new to offer and the second
    // takes its place.
    Heroes().UnlockHero(6);
    EXPECT_EQ(shown(), 1);
    const auto& baskets = Store().saleBundleGroupController->listSaleBundleItem;
    // This basket holds the hero of the pack now on show, so she isn't offered twice at the same
    // time. The basket after it stays.
    EXPECT_FALSE(baskets[3]->object().IsActiveSelf()) << "nor is she offered by herself";
    EXPECT_TRUE(baskets[4]->object().IsActiveSelf());
    // The purchase must leave 50 of these 799 gems, and be remembered under the pack's product
    // name, which moves the offer on to the third pack.
    Purse().Save(799);
    packs[1]->OnClick();
    EXPECT_EQ(Purse().GetCurrentGem(), 50);
    EXPECT_TRUE(ReadWriteDataSaleBundle::Instance().GetSpecialPackBuyStatus(packs[1]->productID));
    EXPECT_EQ(shown(), 2);
}

TEST_F(Shop, HidesFavoursForNobodyAndPresentsThatAreNotReady) {
    LifetimeCanvas::Instance().freeResourcesPopupController().Init();
    Wait(1);
    const std::string cards = "free_gems(Clone)/Content/Column/Cards/";
    // None of these favours can be done here, so their cards must stay hidden.
    for (const char* card : {"SignIn", "Page", "Group", "Tell", "Invite"})
        EXPECT_FALSE(IsSeen(cards + card)) << card;
    const int gems = Purse().GetCurrentGem();
    // Returns what has been gained since the test began, not by this tap alone: 0, 8, 8 and then
    // 16. A message that the tap brings up is closed again, so it can't lie over the cards.
    const auto tap = [&](const char* card) {
        Find(cards + card).GetComponent<ButtonController>()->OnClick();
        if (IsMessageOpen()) CloseAll();
        return Purse().GetCurrentGem() - gems;
    };
    // A film shown elsewhere also starts the wait for the next present, so this card has to count
    // down although it wasn't touched.
    PlatformSpecificServicesProvider::Services().Ad().ShowOfferVideo([](bool) {});
    Wait(1.5f);
    EXPECT_TRUE(IsSeen(cards + "Film/Waiting"));
    // A space that doesn't break keeps the number and its unit on one line.
    EXPECT_EQ(Find(cards + "Film/Waiting/Word").GetComponent<Text>()->text, "15\u00A0min");
    EXPECT_EQ(tap("Film"), 0) << "the last present was only just taken";
    // Sixteen minutes on, the wait of fifteen is over and the film pays 8 gems. That uses up the
    // day's one film, so the next tap brings nothing more.
    DateTime::SetNow(DateTime::Now() + TimeSpan{16 * 60 * TimeSpan::kSecond});
    EXPECT_EQ(tap("Film"), 8);
    EXPECT_EQ(ReadWriteDataFreeResources::Instance().GetCurrentWatchAdsPerDay(), 0);
    EXPECT_EQ(tap("Film"), 8) << "one a day";
    EXPECT_TRUE(IsSeen(cards + "Film/Tomorrow"));
    // The day changes while the popup stays open. The pause gives the cards time to notice it by
    // themselves, as nothing opens them again.
    DateTime::SetNow(DateTime::Now() + TimeSpan::FromSeconds(86400));
    Wait(1.5f);
    EXPECT_FALSE(IsSeen(cards + "Film/Tomorrow")) << "midnight came while they were open";
    EXPECT_EQ(tap("Film"), 16);
}

TEST_F(Shop, AFavourIsPaidOnceOrOnceADay) {
    LifetimeCanvas::Instance().freeResourcesPopupController().Init();
    // Returns the gain of this one tap. The button is called directly, so it also works for cards
    // that the player doesn't get to see.
    const auto brings = [](const char* card) {
        const int before = Purse().GetCurrentGem();
        Find("free_gems(Clone)/Content/Column/Cards/" + std::string(card))
            .GetComponent<ButtonController>()
            ->OnClick();
        return Purse().GetCurrentGem() - before;
    };
    ReadWriteDataFreeResources& saved = ReadWriteDataFreeResources::Instance();
    // Each favour pays at the first tap and not at the second. Clearing the day's data stands for
    // midnight: after it just the daily one may pay again.
    for (const auto& [card, isDaily] :
         {std::pair("SignIn", false), {"Page", false}, {"Group", false}, {"Tell", true}}) {
        SCOPED_TRACE(card);
        EXPECT_GT(brings(card), 0);
        EXPECT_EQ(brings(card), 0);
        saved.ResetFreeResourcesDailyData();
        EXPECT_EQ(brings(card) > 0, isDaily);
    }
    EXPECT_GT(brings("Invite"), 0);
    // Sets the invitations to their limit, after which a further one must bring nothing.
    saved.SetCurrentGemCollectedByInvite(saved.MAX_INVITE_GEM);
    EXPECT_EQ(brings("Invite"), 0);
}

// In the first round the question opens and the film brings the hero to level 1. In the second it
// stays shut, and calling the purchase all the same must leave the level at 1.
TEST_F(Shop, AFilmTeachesANewHeroOneLevel) {
    RemoteSettings::Receive({{"sale_hero_bundle_option", "1"}});
    AskToBuyPopupController& question = LifetimeCanvas::Instance().askToBuyPopupController();
    Heroes().UnlockHero(4);
    for (int time = 0; time < 2; ++time) {  // there is no second film so soon
        question.InitBuyHeroLevel("vh.sale.bundle.golem");
        EXPECT_EQ(question.isOpen, time == 0);
        question.PurchaseHeroOneLevel();
        EXPECT_EQ(Heroes().GetCurrentHeroLevel(4), 1);
    }
}

TEST_F(Shop, FreeGemsAreReachedFromTheMessageOfAnEmptyPurse) {
    NotifyPopupController& message = *LifetimeCanvas::Instance().notifyPopupController;
    Store().OpenAt(StorePopupController::kItems);
    // Without gems on sale the button to the store must be hidden, and the tap below has to lead
    // to the free gems instead.
    message.Init(Message::NotEnoughGems, true, true);
    Wait(0.5f);
    EXPECT_FALSE(message.goToStoreButton->IsActive()) << "there are no gems for sale";
    Tap(640, 660);
    EXPECT_FALSE(message.isOpen);
    EXPECT_TRUE(LifetimeCanvas::Instance().freeResourcesPopupController().isOpen);
    // Now the message lies over the free gems, which are still open. One press of the back key may
    // close just the message.
    message.Init(Message::NotEnoughGems, true, true);
    Wait(0.5f);
    Back();
    EXPECT_FALSE(message.isOpen) << "what lies on top closes first";
    EXPECT_TRUE(LifetimeCanvas::Instance().freeResourcesPopupController().isOpen);
    // The same popup is used for every message, so the title about gems must be replaced and not
    // left over from the last time.
    message.Init(Message::Offline);
    EXPECT_EQ(message.title->text, "A note") << "the next one isn't about gems";
}

TEST_F(Shop, FitsInEveryLanguage) {
    // Waits until the popup has finished opening, since sizes and places are still moving before
    // that. It then closes the popup and waits again, so that the next one is measured alone.
    const auto check = [](GameplayPopupController& popup, std::string_view what) {
        Wait(1.2f);
        // One fault per line; with no faults the text is empty and the loop doesn't run.
        std::istringstream faults(screens::Faults(popup.object()));
        for (std::string fault; std::getline(faults, fault);)  // a list goes on below the screen
            EXPECT_TRUE(fault.find("/Rows/") != fault.npos && fault.ends_with("outside of the screen"))
                << fault << " in " << Config::Instance().LanguageID() << ", " << what;
        popup.CloseWithScaleAnimation();
        Wait(0.4f);
    };
    for (const Language& language : kLanguages) {
        Config::Instance().SetLanguageID(language.key);
        // The scene is opened again after the change of language, so that its texts are built in
        // the new one.
        Open(GameApplication::WorldMapSceneName);
        for (const int tab :
             {StorePopupController::kGems, StorePopupController::kItems, StorePopupController::kOffers}) {
            Store().OpenAt(tab);
            check(Store(), "tab " + std::to_string(tab));
        }
        LifetimeCanvas& overlay = LifetimeCanvas::Instance();
        overlay.freeResourcesPopupController().Init();
        check(overlay.freeResourcesPopupController(), "free gems");
        overlay.askToBuyPopupController().InitBuyHeroPet("vh.sale.bundle.golem");
        check(overlay.askToBuyPopupController(), "pet");
        overlay.offerPopupController().InitSingleHeroOffer(4, OfferType::OneTime);
        check(overlay.offerPopupController().SingleHeroOfferController(), "offer");
        PriorityPopupManager& queue = PriorityPopupManager::Instance();
        // These popups come from templates, so each is created through the queue and closed by the
        // check before the next one is due.
        for (const auto& popup : {queue.offerStarterPopup, queue.offerTrioPopup, queue.ratePopupTemplate})
            check(queue.CreatePopup(*popup, PopupPriorityEnum::Normal), popup->name);
    }
}

TEST_F(Shop, ShowsWhatABundleHolds) {
    // Builds a small group with two children, A and B, each with a picture and a text. The fields
    // name the child in which the controller should write each value, so a test can read there
    // what it wrote.
    const auto place = [](const char* kind, const char* fields, const char* bundle) -> const SceneObject& {
        // The braces stay open here and are closed by the text added in the next statement.
        const std::string component = std::string("{\"components\": {\"") + kind + "\": " + fields;
        SceneObject& group = SceneObject::Copy(Template::FromText(kind, component + R"(}, "children": {
            "A": {"components": {"Image": {}, "Text": {}}}, "B": {"components": {"Image": {}, "Text": {}}}}})"));
        // Makes the call from its written form, with the bundle's name as the argument, and runs
        // it at once.
        Reading(group).ReadCall("InitValue(" + std::string(bundle) + ")")();
        return group;
    };
    const auto picture = [](const SceneObject& group, const char* name) {
        return group.FindChild(name)->GetComponent<Image>()->sprite;
    };
    const auto icon = [](const char* name) {
        return Sprite::Load(std::string("LuckyChest/Items/lucky_item_") + name);
    };
    // Both amounts are written to B, so the one written last remains: the 3 that belongs to the
    // second item, whose picture is there too. The 300 gems stand in A.
    const SceneObject& items = place(
        "ItemsGroupController", R"({"gemAmount": "A", "itemsAvatar": ["A", "B"], "itemsAmount": ["B", "B"]})",
        "vh.offer.worldmap.starterbundle");
    EXPECT_EQ(items.FindChild("A")->GetComponent<Text>()->text, "300");
    EXPECT_EQ(items.FindChild("B")->GetComponent<Text>()->text, "3");
    EXPECT_EQ(picture(items, "B"), icon("pw_1"));
    // Thor's offer has to show hero 6 in A, and in B its first item with the amount 2.
    const SceneObject& hero = place("SingleHeroGroupController",
                                    R"({"heroAvatar": "A", "itemsAvatar": ["B"], "itemsAmount": ["B"]})",
                                    "vh.offer.luckychests.thor");
    EXPECT_EQ(picture(hero, "A"), icon("hero_6"));
    EXPECT_EQ(picture(hero, "B"), icon("pw_0"));
    EXPECT_EQ(hero.FindChild("B")->GetComponent<Text>()->text, "2");
    // B is the second place in the list, so it must show the second hero of the bundle, number 4.
    const SceneObject& heroes =
        place("MultiHeroesGroupController", R"({"heroesAvatar": ["A", "B"]})", "vh.offer.worldmap.special");
    EXPECT_EQ(picture(heroes, "B"), icon("hero_4"));
}
