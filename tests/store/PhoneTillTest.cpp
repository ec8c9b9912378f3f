// What is paid with money or a film, over a phone that reports it late, twice, never or in another run.
#include "app/LifetimeCanvas.h"
#include "app/PriorityPopups.h"
#include "Disk.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "screens/Visit.h"
#include "services/Purchases.h"
#include "services/ScriptedPhone.h"
#include "services/Services.h"
#include "store/AskToBuy.h"
#include "store/Offers.h"
#include "store/Store.h"

using namespace varnholt;

namespace {

// Forgets a receipt for good, whatever happens to the game's own files.
class ForgetfulPhone : public ScriptedPhone {
    // Runs when the shop confirms a receipt, and looks at the disk before passing the call on.
    // From then on the phone won't report this receipt again, so a purchase that isn't written by
    // now would be lost for good. The order is therefore part of the test: mark, disk, then the
    // phone.
    void Confirm(const std::string& receipt) override {
        const std::string settings = Files::PrivateFolder() + "/settings.db";
        // The database may keep its latest commits in the "-wal" file next to it until they are
        // merged, so both are searched as one text. That second file may be absent, which counts
        // as empty.
        const std::string written =
            Files::Read(settings).value() + Files::Read(settings + "-wal").value_or("");
        // The mark is looked for in the raw bytes, under "paid." and the receipt: receipt "a" must
        // have left "paid.a".
        EXPECT_NE(written.find("paid." + receipt), written.npos);
        EXPECT_TRUE(Files::IsAllOnDisk()) << receipt;
        ScriptedPhone::Confirm(receipt);
    }
};

// Puts the phone's services in the place of those the map opened with. The members are built
// before the constructor's body runs, so the phone is already listening when BeginShop() starts
// the shop.
class PhoneTill : public Visit {
protected:
    PhoneTill() {
        Open(GameApplication::WorldMapSceneName);
        Find("Services").Destroy();
        BeginShop();
    }
    // Also serves as the next run: a test destroys "PhoneServices(Clone)" and calls this again,
    // while the phone and the saved data stay as they are.
    static void BeginShop() {
        SceneObject::Copy(Template::Load("Services/PhoneServices"));
        Wait(0.3f);
    }
    // Plays the phone's notice of a payment and gives the shop 0.3 seconds to deal with it. The
    // receipt tells payments apart: the same one twice is one payment reported twice, another one
    // is a new payment.
    void Report(const char* product, const char* receipt) const {
        phone.onPurchase({product, receipt});
        Wait(0.3f);
    }
    static IInappPurchase& Till() { return PlatformSpecificServicesProvider::Services().InApPurchase(); }
    static int Gems() { return ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(); }

    ForgetfulPhone phone;
    // Sleeps a millisecond in each call, for as long as the fixture lives, so that a confirmation
    // running ahead of the writing has a chance to be caught in Confirm().
    const Disk slow{[](int) { usleep(1000); }};
};

}  // namespace

TEST_F(PhoneTill, GivesWhatWasPaidOnce) {
    const int before = Gems();
    LifetimeCanvas::Instance().storePopupController().OpenAt(StorePopupController::kGems);
    Wait(1);
    // Returns how often the pack has been asked for since the test began, not just by this tap,
    // hence 1 and later 2.
    const auto tapOnPack = [this] {
        hand::Tap(Vector2(Find("Packs/Window/Rows/1/Price").Position()));
        Wait(0.7f);
        return std::ranges::count(phone.heard, "buy vh.v2.gem_pack_1");
    };
    EXPECT_EQ(tapOnPack(), 1);
    EXPECT_TRUE(phone.Heard("checkout: "));
    Wait(1);
    EXPECT_EQ(Gems(), before) << "nothing was paid yet";
    Report("vh.v2.gem_pack_1", "a");
    // The size of the pack is measured at the first delivery, so the sums below hold whatever the
    // pack contains.
    const int pack = Gems() - before;
    EXPECT_GT(pack, 0);
    LifetimeCanvas::Instance().rewardPopupController->CloseWithScaleAnimation();
    Wait(1);
    EXPECT_EQ(tapOnPack(), 2) << "whoever wants more can have it at once";
    // A second order is open by now, yet the old receipt must not settle it: what counts is the
    // receipt, not that something was asked for.
    Report("vh.v2.gem_pack_1", "a");
    EXPECT_EQ(Gems(), before + pack);
    // With the services gone, whatever they remembered is gone too, so receipt "a" can be
    // recognised only by what was saved.
    SceneObject::FindByName("PhoneServices(Clone)")->Destroy();
    BeginShop();
    Report("vh.v2.gem_pack_1", "a");
    EXPECT_EQ(Gems(), before + pack) << "also in the next run";
    Report("vh.v2.gem_pack_1", "b");
    EXPECT_EQ(Gems(), before + 2 * pack);
    EXPECT_TRUE(phone.Heard("confirmed b"));
}

// The gems are given although nothing can be written, but the receipt stays unconfirmed. When it
// is reported again with room on the disk, it is confirmed without giving the gems a second time.
TEST_F(PhoneTill, AFullDiskLeavesTheReceiptToThePhone) {
    const int before = Gems();
    {
        // The disk is full until the end of this block.
        const FullDisk full;
        Report("vh.v2.gem_pack_1", "a");
    }
    EXPECT_GT(Gems(), before);
    EXPECT_FALSE(phone.Heard("confirmed a"));
    const int after = Gems();
    Wait(0.1f);
    Report("vh.v2.gem_pack_1", "a");
    EXPECT_EQ(Gems(), after);
    EXPECT_TRUE(phone.Heard("confirmed a"));
}

// What the popup offers stands there until the store reports it, and taps go on meanwhile.
TEST_F(PhoneTill, TakesMoneyOnceForWhatIsThereOnce) {
    SingleHeroOfferController& offer =
        LifetimeCanvas::Instance().offerPopupController().SingleHeroOfferController();
    AskToBuyPopupController& question = LifetimeCanvas::Instance().askToBuyPopupController();
    const auto asked = [&](const char* product) {
        return std::ranges::count(phone.heard, "buy " + std::string(product));
    };
    // Both popups go through the same steps. The pet's product doesn't say whose pet it is: the
    // hero comes from the bundle given to InitBuyHeroPet().
    const struct {
        const char* product;
        std::function<void()> open, buy;
        const GameplayPopupController& popup;
    } cases[] = {
        {"vh.offer.luckychests.thor", [&] { offer.Init(6, OfferType::OneTime); },
         [&] { offer.ProcessBuyItem(); }, offer},
        {"vh.sale.hero.pet", [&] { question.InitBuyHeroPet("vh.sale.bundle.thor"); },
         [&] { question.PurchaseHeroPet(); }, question},
    };
    PhoneAnswer no;
    no.isCancelled = true;
    for (const auto& [product, open, buy, popup] : cases) {
        SCOPED_TRACE(product);
        open();
        // Two taps before the phone has answered must make one request.
        buy();
        buy();
        EXPECT_EQ(asked(product), 1);
        // A cancelled order has to free the popup again, or the next tap would be swallowed and
        // the count would stay at 1.
        phone.Answer("buy", no);
        Wait(0.3f);
        buy();
        EXPECT_EQ(asked(product), 2) << "he has thought better of it";
        // This answer isn't cancelled, so the order has gone through but the goods are still to
        // come. The popup must stay open and refuse further taps until the report arrives.
        phone.Answer("buy");
        Wait(0.3f);
        buy();
        EXPECT_EQ(asked(product), 2) << "paid, but not reported yet";
        EXPECT_TRUE(popup.isOpen);
        // The product's name doubles as the receipt, which gives each case a receipt of its own.
        Report(product, product);
        Wait(0.5f);
        EXPECT_FALSE(popup.isOpen);
        buy();
        EXPECT_EQ(asked(product), 2) << "it is there";
    }
}

TEST_F(PhoneTill, AFilmAddsTheSecondHelpingOfBreakfast) {
    ReadWriteDataDailyReward& days = ReadWriteDataDailyReward::Instance();
    PriorityPopupManager& queue = PriorityPopupManager::Instance();
    const auto ladles = [] { return ReadWriteDataPowerUpItem::Instance().GetCurrentItemQuantity(0); };
    days.TryIncreaseDay();
    for (const bool isSeenToItsEnd : {false, true}) {
        SCOPED_TRACE(isSeenToItsEnd);
        // Clears what the round before has received, so both rounds start from the same state.
        days.ResetData();
        const int gems = Gems(), first = ladles();
        // The reference turns empty once the popup is destroyed, which the last line of the round
        // relies on.
        const Ref<GameplayPriorityPopupController> breakfast(
            queue.CreatePopup(*queue.dailyRewardPopupTemplate, PopupPriorityEnum::Normal));
        Wait(1);
        // One tap asks for both helpings: the item comes at once, the five gems wait for the end
        // of the film.
        hand::Tap(Vector2(Find("Content/TakeBoth").Position()));
        Wait(0.5f);
        EXPECT_TRUE(phone.Heard("film"));
        EXPECT_EQ(ladles(), first + 1) << "is there anyway";
        EXPECT_EQ(Gems(), gems);
        phone.onAdvert(isSeenToItsEnd ? AdvertNotice::RewardedVideoAdRewardedEvent
                                      : AdvertNotice::RewardedVideoAdShowFailedEvent);
        Wait(1);
        EXPECT_EQ(Gems(), gems + (isSeenToItsEnd ? 5 : 0));
        EXPECT_EQ(days.IsReceivedBonus(1), isSeenToItsEnd);
        // After a film seen to its end one press of the back key is needed before breakfast is
        // gone; after a failed one it goes by itself.
        if (isSeenToItsEnd) Back();
        Wait(0.5f);
        EXPECT_FALSE(breakfast);
    }
}

// Nothing is given for these products, and none is confirmed, so the receipts stay with the phone.
// The pet is among them because no hero was named for it beforehand.
TEST_F(PhoneTill, KeepsAsideWhatItDoesntKnow) {
    const int before = Gems();
    for (const char* product : {"vh.v2.gem_pack_9", "vh.offer.worldmap.special", "", "vh.sale.hero.pet"})
        Report(product, product);
    EXPECT_EQ(Gems(), before);
    EXPECT_FALSE(phone.Heard("confirmed"));
}

TEST_F(PhoneTill, KnowsInTheNextRunForWhomLevelsWereBought) {
    ReadWriteDataHero& heroes = ReadWriteDataHero::Instance();
    Report("vh.sale.bundle.thor", "a");
    EXPECT_TRUE(heroes.IsHeroOwned(6));
    // Neither product names a hero, so the shop has to save the bundle given here. The reports
    // come after the restart and carry just the product and the receipt.
    Till().PurchaseHeroMaxLevel("vh.sale.hero.max.level", "vh.sale.bundle.thor");
    Till().PurchaseHeroPet("vh.sale.hero.pet", "vh.sale.bundle.thor");
    SceneObject::FindByName("PhoneServices(Clone)")->Destroy();
    BeginShop();
    ModeManager::Instance().gameMode = GameMode::DailyTrialMode;  // where everybody is at the top
    Report("vh.sale.hero.max.level", "b");
    Report("vh.sale.hero.pet", "c");
    EXPECT_FALSE(phone.Heard("confirmed b"));
    // Back in the campaign the waiting levels must arrive by themselves: receipt "b" isn't
    // reported a second time.
    ModeManager::Instance().gameMode = GameMode::CampaignMode;
    Wait(0.3f);
    EXPECT_TRUE(phone.Heard("confirmed b"));
    EXPECT_EQ(heroes.GetCurrentHeroLevel(6), ReadWriteDataHero::maxLevel);
    EXPECT_TRUE(heroes.IsPetUnlocked(6));
}

TEST_F(PhoneTill, WritesPricesAsTheStoreDoes) {
    phone.products["vh.sale.bundle.thor"] = {"Thor", "strong", "4,49 €", "EUR", {4.49, 2}};
    // Takes the price apart into currency, amount and decimals and has it written again, which
    // must give the store's own text, comma and sign included.
    const auto text = [](const char* product) {
        const Price price = Till().GetLocalizedProductPrice(product);
        return Till().GetFormatedProductPrice(Till().GetISOCurrencyCode(product), price.amount,
                                              price.decimals);
    };
    EXPECT_EQ(text("vh.sale.bundle.thor"), "4,49 €");
    // This bundle wasn't entered in the phone's products, so the price has to come from elsewhere.
    // Just the digits are compared.
    EXPECT_NE(text("vh.sale.bundle.golem").find("3.99"), std::string::npos) << "the store doesn't answer";
}
