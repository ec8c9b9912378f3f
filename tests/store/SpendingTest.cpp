// Every way to spend gems: what is paid is given, once, and kept, however the taps come and whenever the program ends.
#include <filesystem>

#include "app/Localization.h"
#include "battle/BattleMode.h"
#include "battle/GameData.h"
#include "save/Heroes.h"
#include "save/SaleBundle.h"
#include "save/UserProfile.h"
#include "screens/camp/HeroCamp.h"
#include "screens/cup/TournamentPopup.h"
#include "screens/UserProfilePopup.h"
#include "screens/Village.h"
#include "screens/WorldMap.h"
#include "services/ApplicationEntry.h"
#include "services/ScriptedCloud.h"
#include "services/Services.h"
#include "store/AskToBuy.h"
#include "store/Store.h"

using namespace varnholt;
namespace fs = std::filesystem;

namespace {

// One row of the table below. The test compares given() before and after a purchase, so it must
// rise by exactly one for each thing bought, whatever number it starts from.
struct Way {
    const char* name;
    std::function<SceneObject&()> open;  // answers the button that takes the gems
    std::function<int()> given;          // how often
};

class Spending : public Village {
protected:
    static int Owns(int hero) { return Heroes().IsHeroOwned(hero); }

    // A player who begins anew with so many gems, and stands before that button.
    SceneObject& Begin(const Way& way, int gems) {
        // Begin() runs four times for each way. The old saves must be gone before Start(), or the
        // last purchase would still be there.
        for (const auto& file : fs::directory_iterator(folder))
            if (file.path().extension() == ".dat") fs::remove(file);
        Start();
        ReadWriteDataTutorial::Instance().SkipAllTutorials();
        TakePresents();
        Arrive(7);
        // The way is walked before the purse is filled. Whatever the presents or the steps to the
        // button did to the gems, Save() overwrites it with exactly the wanted number.
        SceneObject& button = way.open();
        ReadWriteDataPlayerCurrency& purse = ReadWriteDataPlayerCurrency::Instance();
        purse.Save(gems);
        App::Frame(0);
        paid = 0;
        // Only falls are added up: a purse that goes 150, 100, 120 has paid 50, and the next fall
        // is measured from 120. The listener comes after Save(), so that filling the purse isn't
        // counted.
        purse.OnGemChangeEvent.Add(purse, [this, before = gems]() mutable {
            paid += std::max(0, before - Gems());  // what lies in chests and baskets comes back
            before = Gems();
        });
        return button;
    }

    // What lies beside it, or was valid before a sale, has numbers, too.
    static int PriceOn(const SceneObject& button) {
        int price = 0;
        const SceneObject* label = button.FindChild("Price");
        for (const Text* text : (label ? *label : button).GetComponentsInChildren<Text>()) {
            std::string digits;
            bool isMark = false;  // such as the picture of a gem
            for (const char letter : text->text) {
                // A mark runs from '<' to '>', and digits in it are left out: "<sprite=3>250"
                // gives 250. Other signs are passed over, so "1,200" is 1200.
                isMark = letter == '<' || (isMark && letter != '>');
                if (!isMark && std::isdigit(letter)) digits += letter;
            }
            // The last text with digits wins, so 500 followed by 350 answers 350. Without digits
            // the answer stays 0, which the test refuses.
            if (!digits.empty()) price = std::stoi(digits);
        }
        return price;
    }
    template <class Popup>
    static SceneObject& Opened(std::string_view button) {
        ScenePopups::Of<Popup>().Init();
        Wait(1);
        return In<Popup>(button);
    }
    static SceneObject& InCamp(std::string_view button) { return Opened<HeroCampPopupController>(button); }
    static SceneObject& InShop(int tab, std::string_view button) {
        LifetimeCanvas::Instance().storePopupController().OpenAt(tab);
        Wait(1.5f);
        return In<StorePopupController>(button);
    }
    // Goes the whole way from a won battle to the offer: the result, all chests opened, the
    // video's present taken, then on to the button that takes gems.
    static SceneObject& BesideChests() {
        for (int hero = 0; hero < 12; ++hero) Heroes().UnlockHero(hero);  // nobody greets from a chest
        MiddleDelivery::Instance().MapIDSelected = 4;
        MiddleDelivery::Instance().ListHeroesIdsSelected = {2};
        Open(GameApplication::GameplaySceneName);
        Back();
        GameData::Instance().CurrentHealth = GameData::Instance().TotalHealth;
        BattleMode::Current().Keep(BattleStatus::Victory);
        BattleMode::Current().ShowEnd(BattleStatus::Victory);
        Wait(4);
        TapOn(Find("Canvas/Popups/result(Clone)/Content/Victory/GoOn"));
        TapOn(Find("Canvas/Popups/result(Clone)/Content/Chests/Content/OpenAll"));
        Wait(1.5f);
        Services().Ad().ShowOfferVideo([](bool) {});  // the present is taken
        TapOn(Find("Canvas/Popups/result(Clone)/Content/Chests/Content/GoOn"));
        return Find("Canvas/Popups/result(Clone)/Content/Chests/Offer/Buttons/Pay");
    }
    // Hero 4 is unlocked first, as both rows that come here look at his level or his pet. The
    // button's path also chooses the question: the pet's button opens the one about the pet, any
    // other the one about levels.
    static SceneObject& InQuestion(const char* button) {
        Heroes().UnlockHero(4);
        AskToBuyPopupController& question = LifetimeCanvas::Instance().askToBuyPopupController();
        std::string_view(button) == "Content/Pet/Buy" ? question.InitBuyHeroPet("vh.sale.bundle.golem")
                                                      : question.InitBuyHeroLevel("vh.sale.bundle.golem");
        Wait(1.5f);
        return In<AskToBuyPopupController>(button);
    }

    int paid = 0;
};

}  // namespace

// Each way is walked four times: with no gems to read the price, with one too few, with just
// enough, and with three times the price for a double tap. After the last, the game starts anew
// twice, from the final save and from one copied in the middle.
TEST_F(Spending, PaysOnceForWhatIsGivenOnce) {
    RemoteSettings::Receive({{"sale_hero_bundle_option", "0"}});
    const Way ways[] = {
        {"a hero in the camp",
         []() -> SceneObject& {
             InCamp("Content");
             Tap<HeroCampPopupController>("Content/Heroes/3");
             return In<HeroCampPopupController>("Content/Next/Buy");
         },
         [] { return Owns(3); }},
        {"a level", []() -> SceneObject& { return InCamp("Content/Next/LevelUp"); },
         [] { return Heroes().GetCurrentHeroLevel(2); }},
        {"a pet",
         []() -> SceneObject& {
             Heroes().LevelUpTo(2, 9);
             InCamp("Content");
             Tap<HeroCampPopupController>("Content/Place/ShowPet");
             return In<HeroCampPopupController>("pet/Content/Adopt");
         },
         [] { return int(Heroes().IsPetUnlocked(2)); }},
        {"an item",
         []() -> SceneObject& { return InShop(StorePopupController::kItems, "Content/Items/0/Price"); },
         [] { return ReadWriteDataPowerUpItem::Instance().GetCurrentItemQuantity(0); }},
        {"a basket with a hero",
         []() -> SceneObject& {
             return InShop(StorePopupController::kOffers, "Content/Offers/Window/Rows/Heroes/3/Price");
         },
         [] { return Owns(3); }},
        {"a special pack",
         []() -> SceneObject& {
             return InShop(StorePopupController::kOffers, "Content/Offers/Window/Rows/Special/Starter/Price");
         },
         [] { return Owns(6); }},
        {"a hero who would like to stay",
         []() -> SceneObject& {
             StoreDoor::Instance().OfferHero(4);
             Wait(1.5f);
             return Find("Overlay/Screens/offer_hero(Clone)/Content/Buy");
         },
         [] { return Owns(4); }},
        {"all levels", []() -> SceneObject& { return InQuestion("Content/Top/Buy"); },
         [] { return int(Heroes().GetCurrentHeroLevel(4) == 9); }},
        {"his pet", []() -> SceneObject& { return InQuestion("Content/Pet/Buy"); },
         [] { return int(Heroes().IsPetUnlocked(4)); }},
        {"another name",
         []() -> SceneObject& {
             // Raised before the popup opens, so that this isn't the first change of name and the
             // way leads on to NamePrice, where gems are asked.
             ReadWriteDataUserProfile::Instance().IncreaseRenameCount();
             Opened<UserProfilePopupController>("Content");
             Tap<UserProfilePopupController>("Content/Who/Rename");
             hand::Type("Stew");
             Wait(0.1f);
             Tap<UserProfilePopupController>("NewName/Content/Take");
             return In<UserProfilePopupController>("NamePrice/Content/Take");
         },
         [] { return int(ReadWriteDataUserProfile::Instance().GetUserName() == "Stew"); }},
        {"more keys", []() -> SceneObject& { return BesideChests(); },
         [] { return 2 - GameData::Instance().CurrentOpenChestOffer; }},
        {"the cup",
         []() -> SceneObject& {
             // given() reads paidTourEntry, so it has to start from the same number in each
             // Begin().
             KeyValueStore::SetInt("paidTourEntry", 0);
             GameTools::SaveNumOfPlayTourCount(0);
             auto& cup = WorldMap::UIRootController::tournamentPopupController();
             cup.Init();
             EXPECT_TRUE(Await([&] { return !cup.prepareObject->IsActive(); }));
             cup.entry->IncreaseNumOfPlayTime();  // the free battle was fought
             Wait(1);
             return In<TournamentPopupController>("Content/Enter");
         },
         [] { return KeyValueStore::GetInt("paidTourEntry"); }},
    };
    for (const Way& way : ways) {
        SCOPED_TRACE(way.name);
        const int price = PriceOn(Begin(way, 0));
        ASSERT_GT(price, 0);
        // Read once and used for all later attempts, which is right only because each Begin()
        // leads to the same state.
        const int before = way.given();

        TapOn(Begin(way, price - 1));
        EXPECT_EQ(TakeMessage(), ScreenTexts::Shown(Message::NotEnoughGems));
        EXPECT_EQ(paid, 0);
        EXPECT_EQ(way.given(), before);

        TapOn(Begin(way, price), 2);
        TakeMessage();
        EXPECT_EQ(paid, price);
        EXPECT_EQ(way.given(), before + 1);

        // Both taps within one frame, by somebody who could pay them.
        SceneObject& button = Begin(way, 3 * price);
        const fs::path middle = folder + "-middle";
        // Called from within the purchase, when the purse changes. WaitForDisk() lets running
        // writes end before the copy, and the check for middle keeps the first state if the gems
        // change again.
        ReadWriteDataPlayerCurrency::Instance().OnGemChangeEvent.Add(button, [&] {
            Files::WaitForDisk();
            if (!fs::exists(middle)) fs::copy(folder, middle, fs::copy_options::recursive);
        });
        // The clicks are told directly, with no frame between them. The purse could pay for both,
        // so a lack of gems can't be what stops the second: at a price of 50, 150 gems must become
        // 100 and not 50.
        for (int tap = 0; tap < 2; ++tap) button.Tell("OnPointerClick", &Component::OnPointerClick);
        const int times = way.given() - before, left = Gems();
        EXPECT_EQ(times, 1);
        EXPECT_EQ(paid, times * price);
        // No files are deleted here, unlike in Begin(), so the game comes up with what the
        // purchase has saved.
        Start();
        EXPECT_EQ(Gems(), left) << "is kept";
        EXPECT_EQ(way.given() - before, times) << "is kept";

        // The program ended when the gems were taken, before anything was given.
        KeyValueStore::Close();
        // Pending writes have to end first, or they could bring files back into the folder that is
        // about to go.
        Files::WaitForDisk();
        // The cloud may still be writing there.
        for (std::error_code busy; fs::exists(folder);) fs::remove_all(folder, busy);
        // The folder must be gone by now, as a rename onto a filled one fails. Moving middle away
        // also lets the next way make its own copy.
        fs::rename(middle, folder);
        Start();
        // At a price of 50 the copy must hold 150, though the purse had already fallen to 100 when
        // it was made: a payment may not reach the disk ahead of what it buys.
        EXPECT_EQ(Gems(), 3 * price) << "the whole step is taken back";
    }
}
