/*
 * Runs the rating question, the pack that introduces itself and the buttons that open links, and
 * answers what lower rooms ask of the store. The slider's value drives the rating popup: it lights
 * the stars, enables the button and, together with a remote setting, decides where Rate leads.
 * Links are tested before they are offered. Door and Request hold no state of their own; they pass
 * questions on to the till, the settings, the saved maps and the daily check-in.
 */
#include "store/Rating.h"

#include "app/Localization.h"
#include "app/ReadWriteData.h"
#include "app/ScreenTexts.h"
#include "app/StaticMethod.h"
#include "runtime/device/Device.h"
#include "runtime/scene/Describe.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/Maps.h"
#include "services/ApplicationEntry.h"
#include "services/Purchases.h"
#include "services/Services.h"
#include "store/DailyCheckin.h"
#include "store/Offers.h"

namespace varnholt {

static ReadWriteRemoteSettingData& Settings() {
    return ApplicationEntry::Instance().ReadWriteRemoteSettingData();
}

// --- the question ----------------------------------------------------------------------------------------------

void AskToRatePopupController::OnEnable() {
    starSlider->SetValue(0);
    // Called outright, so that stars and button match the zero even if the slider reports no
    // change.
    UpdateStarSliderValue();
    // Tests the part behind the '@'. Without an '@', find gives npos, and npos + 1 wraps to 0, so
    // the whole text is tested.
    feedbackButton->SetActive(MarketingConfig::LeadsSomewhere(
        MarketingConfig::companyEmail.substr(MarketingConfig::companyEmail.find('@') + 1)));
}

// The slider stands at the middle of the stars, and rounds.
void AskToRatePopupController::UpdateStarSliderValue() {
    const int stars = int(starSlider->value);
    // A value of 3 lights the entries 0, 1 and 2 and darkens the rest. At 0 the button below is
    // off, so Rate needs at least one star.
    for (int i = 0; i < int(starGroup.size()); ++i) starGroup[size_t(i)]->SetActive(i < stars);
    rateButton->interactable = stars > 0;
}

void AskToRatePopupController::Rate() {
    constexpr int kHappy = 4;
    const int stars = int(starSlider->value);
    const std::string behaviour = Settings().GetRatingBehavior();
    // Stands before the branches, so the player counts as having rated whichever way the answer
    // goes.
    ReadWriteData::Instance().SetDataRated();
    CloseWithScaleAnimation();
    ToastPopupController& note = *LifetimeCanvas::Instance().toastPopupController;
    if (stars < kHappy && behaviour == "thanknhide")
        return note.Init(ScreenTexts::Shown(Message::RatingThanks));
    // Four stars or more go on to the store whatever the setting. With 3 stars, "thanknhide" has
    // already shown its thanks above, "tostore" goes on as well, and any other setting ends here
    // with the popup closed.
    if (stars < kHappy && behaviour != "tostore") return;
    if (MarketingConfig::LeadsSomewhere(MarketingConfig::rateGameLink))
        Device::OpenLink(std::string(MarketingConfig::rateGameLink));
    else
        note.Init(GameTools::GetLocalization("RATE_THANKS"));
}

void AskToRatePopupController::SendFeedback() {
    CloseWithScaleAnimation();
    // Subject and body are escaped because a bare '&' or space in them would cut the link or start
    // another field.
    Device::OpenLink("mailto:" + std::string(MarketingConfig::companyEmail) +
                     "?subject=" + MyEscapeURL(MarketingConfig::feedbackTitle) +
                     "&body=" + MyEscapeURL("Please Enter your message here"));
    ReadWriteData::Instance().SetDataRated();
}

std::string AskToRatePopupController::MyEscapeURL(std::string_view text) {
    static constexpr char kDigits[] = "0123456789ABCDEF";
    std::string escaped;
    for (const char letter : text) {
        // As a plain char a byte above 0x7F may be negative, which std::isalnum must not be given
        // and which would index before the start of kDigits.
        const auto byte = static_cast<unsigned char>(letter);
        // Bytes from 0x80 up are escaped whatever the locale thinks of them, so a letter of
        // several UTF-8 bytes becomes several groups: "é" turns into "%C3%A9", and a space, 0x20,
        // into "%20".
        if (byte < 0x80 &&
            (std::isalnum(byte) || std::string_view("-_.!*()").find(letter) != std::string_view::npos))
            escaped += letter;
        else
            escaped.append({'%', kDigits[byte >> 4], kDigits[byte & 15]});
    }
    return escaped;
}

void SpecialOfferPriorityPopup::InitPriority(PopupPriorityEnum newPriority) {
    GameplayPriorityPopupController::InitPriority(newPriority);
    // Init shows the basket, so RefreshStatus has to follow it to hide one whose heroes are owned.
    // The other way round it would show again.
    saleBundleItem->Init();
    saleBundleItem->RefreshStatus();
}

// --- ways out of the game ----------------------------------------------------------------------------------------

void LinkButtonController::OnCreate() { SetActive(MarketingConfig::LeadsSomewhere(Link())); }
void LinkButtonController::OnClick() { Device::OpenLink(std::string(Link())); }

// --- what lower rooms ask ----------------------------------------------------------------------------------------

namespace {

class Door : public StoreDoor {
public:
    bool CanOffer(int heroID) override {
        // heroID is the position in this table; a hero beyond its end has no pack. The size is
        // compared first, so that the till is not asked with an entry that does not exist.
        constexpr auto& offers = MarketingConfig::productIDHeroPackOffer;
        const IInappPurchase& till = Services().InApPurchase();
        return heroID < int(offers.size()) && till.IsWithinReach(offers[size_t(heroID)]);
    }
    void OfferHero(int heroID) override {
        KeyValueStore::SetInt(DailyCheckinManager::kDayOfOffer,
                              StaticMethod::Today());  // that will do for now
        LifetimeCanvas::Instance().offerPopupController().InitSingleHeroOffer(heroID, OfferType::OneTime);
    }
    // Searches the scene instead of keeping a flag, so nothing has to be reset when the popup goes
    // away.
    bool IsOffering() override { return SceneObject::FindFirst<SingleHeroOfferController>(); }
} door;

class Request : public RatingRequest {
public:
    int GetChanceToShowAskRating() override { return Settings().GetChanceToShowAskRating(); }
    int GetStarEarnedByMap(int mapID) override {
        return ReadWriteDataMap::Instance().GetStarEarnedByMap(mapID);
    }
    // Opens nothing itself; it leaves a mark for DailyCheckinManager.
    void AskSoon() override { DailyCheckinManager::Instance().isRatingDue = true; }
} request;

}  // namespace

COMPONENT(AskToRatePopupController, GameplayPriorityPopupController) {
    FIELDS(starGroup, starSlider, feedbackButton, rateButton);
    CALLS(UpdateStarSliderValue, Rate, SendFeedback);
}
COMPONENT(SpecialOfferPriorityPopup, GameplayPriorityPopupController) { FIELDS(saleBundleItem); }
// LinkButtonController is left out between these three and ButtonController: it is abstract, as
// Link has no body there, and it adds no fields.
COMPONENT(RateGameButtonController, ButtonController) {}
COMPONENT(OpenFBFanpageButtonController, ButtonController) {}
COMPONENT(MoreGameButtonController, ButtonController) {}

}  // namespace varnholt
