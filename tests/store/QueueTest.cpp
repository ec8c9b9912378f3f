// Popups that come by themselves: one after the other, and each can be left by the back key.
#include "app/PriorityPopups.h"
#include "app/ReadWriteData.h"
#include "runtime/device/Device.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "screens/Visit.h"
#include "services/ApplicationEntry.h"
#include "store/Rating.h"

using namespace varnholt;

namespace {

// Adds popups to the manager's queue and closes them as a player would. Tests hold them in a Ref,
// which turns empty when the popup is destroyed and so shows that it has really gone.
class Queue : public Visit {
protected:
    // Both settings belong to the whole process and would reach into the next test. The link
    // opener also holds a reference to a list that ends with its test.
    ~Queue() override {
        Device::SetLinkOpener({});
        setenv("VARNHOLT_DEVELOPER", "", 1);
    }
    // The result refers to the new popup, not to the template, and is valid just until that popup
    // is closed.
    GameplayPriorityPopupController& Add(const Ref<SceneObject>& popup,
                                         PopupPriorityEnum priority = PopupPriorityEnum::Normal) {
        return manager.CreatePopup(*popup, priority);
    }
    // Returns the popup ready for Rate(). The button has to be dead until the slider is moved, so
    // a rating without stars can't be sent.
    AskToRatePopupController& AskToRate(float stars) {
        auto& popup = static_cast<AskToRatePopupController&>(Add(manager.ratePopupTemplate));
        Wait(0.6f);
        EXPECT_FALSE(popup.rateButton->interactable) << "no star yet";
        popup.starSlider->SetValue(stars);
        EXPECT_TRUE(popup.rateButton->interactable);
        return popup;
    }

    PriorityPopupManager& manager = PriorityPopupManager::Instance();
};

}  // namespace

TEST_F(Queue, ShowsOneAfterTheOtherTheMostUrgentNext) {
    // The first popup is up before the others matter, so the urgent one doesn't push it aside. It
    // does overtake the second, though it was added last.
    Ref<GameplayPriorityPopupController> first(Add(manager.rewardPopupTemplate)),
        second(Add(manager.offerTrioPopup)),
        urgent(Add(manager.ratePopupTemplate, PopupPriorityEnum::Highest));
    for (const auto& popup : {first, urgent, second}) {
        Wait(0.6f);
        EXPECT_TRUE(popup->isOpen);
        // Exactly one popup may be active each time; those already closed are empty references and
        // count as inactive.
        for (const auto& other : {first, second, urgent})
            EXPECT_EQ(other && other->object().IsActive(), other == popup);
        Back();
        EXPECT_FALSE(popup) << "gone for good";
    }
    Open(GameApplication::WorldMapSceneName);
    Ref<GameplayPriorityPopupController> last(Add(manager.offerTrioPopup));
    Wait(0.6f);
    Back();
    EXPECT_FALSE(last) << "in another scene, too";
}

TEST_F(Queue, ASpecialPackLeavesWhenItIsBought) {
    ReadWriteDataPlayerCurrency& purse = ReadWriteDataPlayerCurrency::Instance();
    Ref<GameplayPriorityPopupController> popup(Add(manager.offerStarterPopup));
    Wait(1.5f);
    Tap(868, 660);
    EXPECT_TRUE(popup->isOpen) << "too few gems";
    // Closes what the failed purchase put on top; the pack itself must still be there for the taps
    // below.
    Back();
    Wait(0.5f);
    // Enough for two packs, so a second sale wouldn't fail for want of gems. One sale leaves 798 -
    // 399 = 399, plus the 50 gems in the pack.
    purse.Save(2 * 399);
    hand::Tap(868, 660);
    App::Frame(0.01f);
    hand::Tap(868, 660);
    Wait(0.7f);
    EXPECT_FALSE(popup);
    EXPECT_EQ(purse.GetCurrentGem(), 399 + 50);
    EXPECT_TRUE(ReadWriteDataHero::Instance().IsHeroOwned(6));
    EXPECT_EQ(ReadWriteDataHero::Instance().GetCurrentHeroLevel(6), 2) << "as the pack says";
    EXPECT_FALSE(ReadWriteDataHero::Instance().IsPetUnlocked(6));
}

TEST_F(Queue, StarsLeadToTheStoreOrToThanks) {
    std::vector<std::string> links;
    Device::SetLinkOpener([&](const std::string& link) { links.push_back(link); });
    ToastPopupController& thanks = *LifetimeCanvas::Instance().toastPopupController;
    // Five stars without an address end in thanks, four with one lead to the store. At three stars
    // the remote setting decides: thanks, the store, or neither if it is empty.
    const struct {
        float stars;
        const char* behaviour;
        bool hasAddress, linked, thanked;
    } cases[] = {{5, "", false, false, true},
                 {4, "", true, true, false},
                 {3, "thanknhide", true, false, true},
                 {3, "tostore", true, true, false},
                 {3, "", true, false, false}};
    EXPECT_FALSE(ReadWriteData::Instance().IsUserRated());
    for (const auto& test : cases) {
        links.clear();
        setenv("VARNHOLT_DEVELOPER", test.hasAddress ? "1" : "", 1);
        RemoteSettings::Receive({{"rating_behavior", test.behaviour}});
        AskToRate(test.stars).Rate();
        Wait(0.5f);
        // The flag counts as 0 or 1, so a link opened twice fails as well.
        EXPECT_EQ(links.size(), test.linked) << test.stars << test.behaviour;
        EXPECT_EQ(thanks.object().IsActive(), test.thanked) << test.stars << test.behaviour;
        // The same toast serves all cases, so it must be gone before the next one looks at it.
        thanks.Close();
    }
    EXPECT_TRUE(ReadWriteData::Instance().IsUserRated()) << "and is not asked again";
    // A space has to become %20 and not a plus, and a real plus is escaped so that it isn't read
    // as a space.
    EXPECT_EQ(AskToRatePopupController::MyEscapeURL("[VH] a+b"), "%5BVH%5D%20a%2Bb");
}
