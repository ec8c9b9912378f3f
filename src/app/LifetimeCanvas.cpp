/*
 * Fills the popups that lie over every screen and sees to their closing. Code elsewhere calls an
 * Init, mostly through Tell or the one LifetimeCanvas; it opens the popup, sets its texts and
 * switches its parts on or off. The notify popup has the most state: buttons and two callbacks
 * stay set until it closes, and the frame is measured last because it depends on both words and
 * buttons. The toast and the waiting cover close themselves after a time.
 */
#include "app/LifetimeCanvas.h"

#include <algorithm>

#include "app/GameApplication.h"
#include "app/GameTools.h"
#include "app/GeneralVariable.h"
#include "app/Loading.h"
#include "app/Localization.h"
#include "app/Outside.h"
#include "app/ReadWriteData.h"
#include "app/ScreenParts.h"
#include "app/ScreenTexts.h"
#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

// --- messages ----------------------------------------------------------------------------------------------

std::string ScreenTexts::WithoutMarks(std::string message) {
    // For example, "Wait@3#5 days" is shown as "Wait", a line break, then "3-5 days".
    std::replace(message.begin(), message.end(), '@', '\n');
    std::replace(message.begin(), message.end(), '#', '-');
    return message;
}

// Also puts the title back to the plain one, so a title of its own must be set after this call.
void NotifyPopupController::SetContent(std::string content) {
    SetTitle("A_NOTE");
    notiText->text = ScreenTexts::WithoutMarks(std::move(content));
}

void NotifyPopupController::Init(Message message, bool isShowButtonFreeResources,
                                 bool isShowButtonGoToStore) {
    // Below 0 there is nothing to show in these surroundings: without films, NoFilm gives -1, and
    // the popup is left as it was.
    if (TrueMessage(int(message)) < 0) return;
    Init(ScreenTexts::Shown(message), isShowButtonFreeResources, isShowButtonGoToStore);
    // Only after the other Init, since its SetContent has just written the plain title.
    if (message == Message::NotEnoughGems) SetTitle("NOT_ENOUGH_GEMS");
}
void NotifyPopupController::SetTitle(std::string_view key) {
    if (title) title->text = GameTools::GetLocalization(key);
}

void NotifyPopupController::Init(std::string content, bool isShowButtonFreeResources,
                                 bool isShowButtonGoToStore) {
    Open();
    SetContent(std::move(content));
    transform().SetAsLastSibling();
    // Without gem packs the way to the shop is withheld, whatever the caller asked for.
    isShowButtonGoToStore &= IsThere(Outside::GemPacks);
    freeResourcesButton->SetActive(isShowButtonFreeResources);
    goToStoreButton->SetActive(isShowButtonGoToStore);
    buttonGroup->SetActive(isShowButtonFreeResources || isShowButtonGoToStore);
    // Both calls read which buttons are active, so they come after the switching above.
    PlaceFreeGems();
    FitFrame();
}

// The confirm button must be switched before FitFrame, which offers the seen button only where no
// other is active. The label is tested before it is moved from.
void NotifyPopupController::Init(std::string content, std::string label, std::function<void()> onConfirm,
                                 std::function<void()> onClose) {
    Open();
    SetContent(std::move(content));
    transform().SetAsLastSibling();
    freeResourcesButton->SetActive(false);
    goToStoreButton->SetActive(false);
    confirmCallback = std::move(onConfirm);
    closeCallback = std::move(onClose);
    if (!label.empty()) {
        confirmBtnObj->SetActive(true);
        confirmText->text = std::move(label);
    }
    FitFrame();
}

// Beside the way to the shop, or in its place.
void NotifyPopupController::PlaceFreeGems() {
    constexpr float kBeside = 298;
    const RectTransform* shop = RectTransform::Of(*goToStoreButton);
    RectTransform* gems = RectTransform::Of(*freeResourcesButton);
    if (!shop || !gems) return;
    // With the shop button at x = 100, the free gems stand at 398 beside it, or at 100 if it is
    // hidden.
    const float x = shop->AnchoredPosition().x + (goToStoreButton->IsActiveSelf() ? kBeside : 0);
    gems->SetAnchoredPosition({x, gems->AnchoredPosition().y});
}

// Words that need 60 get 66: the frame becomes 210 high and the hosts move to y = 210 - 294 = -84.
// Words that need 200 are held at 150, which gives the full 294 and leaves the hosts at 0.
void NotifyPopupController::FitFrame() {
    constexpr float kAround = 144, kHighest = 294;  // with the ribbon and the buttons
    constexpr float kBelowLastLine = 6;             // else the words would shrink
    if (!frame) return;
    seenButton->SetActive(!goToStoreButton->IsActiveSelf() && !freeResourcesButton->IsActiveSelf() &&
                          !confirmBtnObj->IsActiveSelf());
    // Given its greatest height before it is measured, so that the height left by an earlier
    // message has no part in the result.
    notiText->Rectangle().SetHeight(kHighest - kAround);
    const float words = std::min(notiText->PreferredSize().y + kBelowLastLine, kHighest - kAround);
    notiText->Rectangle().SetHeight(words);
    frame->SetHeight(kAround + words);
    hosts->SetLocalPosition({0, kAround + words - kHighest});
}

// Runs through OnClosed. It hides the confirm button, which the plain form of Init would otherwise
// show again with the next message.
void NotifyPopupController::ClearContent() {
    notiText->text.clear();
    confirmBtnObj->SetActive(false);
    confirmCallback = closeCallback = nullptr;
}

// Each callback is taken out before it runs, so that one that closes the popup itself does no harm.
void NotifyPopupController::Close() {
    // A callback that calls Close again finds closeCallback empty, so it neither runs twice nor
    // recurses without end.
    if (const auto callback = std::exchange(closeCallback, nullptr)) callback();
    // Closing without confirming drops this one unrun.
    confirmCallback = nullptr;
    GeneralPopupController::Close();
}

// The confirm callback runs first, the close callback second, inside Close. If the first has
// closed the popup already, the close callback has run by then and is not run again.
void NotifyPopupController::OnClickConfirmButton() {
    if (const auto callback = std::exchange(confirmCallback, nullptr)) callback();
    Close();
}

void NotifyPopupController::OpenGemPackTab() {
    CustomInvoke(&NotifyPopupController::DoOpen, Clock::DeltaTime());  // the store has opened by then
}

// --- rewards -----------------------------------------------------------------------------------------------

void GeneralItem::Init(const RewardItem& reward) {
    // A shown amount of 0 hides the whole slot; a reward whose amount is not displayed stays
    // visible even at 0.
    SetActive(!reward.isDisplayQuantity || reward.value != 0);
    GameTools::SetRewardSprite(reward, *itemAvatar);
    itemQuantity->text = std::to_string(reward.value);
    itemQuantity->SetActive(reward.isDisplayQuantity);
}

void GeneralItemGroupController::InitListItems(std::span<const RewardItem> rewards) {
    // Slots are reused, so those beyond the end of a shorter list must not keep earlier rewards in
    // sight.
    HideAllItems();
    // Some lists come from downloaded tables. What has no slot was granted all the same.
    if (rewards.size() > listItems.size())
        Log::Warning(Format("{0} rewards for {1} slots", long(rewards.size()), long(listItems.size())));
    // Stops at the shorter of the two: five rewards in three slots show the first three, and no
    // rewards leave all slots hidden.
    for (size_t i = 0; i < std::min(rewards.size(), listItems.size()); ++i) listItems[i]->Init(rewards[i]);
    if (const auto* row = GetComponent<LayoutGroup>())  // many of them stand closer together
        transform().SetLocalScale(std::min(1.f, row->Rectangle().Size().x / row->PreferredSize().x));
}

void GeneralItemGroupController::HideAllItems() {
    for (const Ref<GeneralItem>& item : listItems) item->SetActive(false);
}

// Only stores the reward; a counter starts in Show, so this has to come first.
void SingleItemGroupController::InitValue(RewardType type, int amount) {
    rewardType = type;
    value = amount;
    HideCounters();
}

// Starts the one counter that fits the type. For a type other than these three the group appears
// without a counter.
void SingleItemGroupController::Show() {
    if (rewardType == RewardType::Gem) gemQuantity->Init(value);
    if (rewardType == RewardType::Life) lifeQuantity->Init(value);
    if (rewardType == RewardType::Money) moneyQuantity->Init(value);
    SetActive(true);
}

void SingleItemGroupController::Hide() {
    SetActive(false);
    HideCounters();
}

void SingleItemGroupController::HideCounters() {
    for (const auto& counter : {gemQuantity, lifeQuantity, moneyQuantity}) counter->Hide();
}

void RewardPopupController::Init(const std::vector<RewardItem>& rewards) {
    OpenWithScaleAnimation();
    transform().SetAsLastSibling();
    generalItemGroupController->InitListItems(rewards);
}

// --- notes and waiting -------------------------------------------------------------------------------------

void ToastPopupController::Init(std::string value) {
    SetActive(false);  // else a second one would not be noticed
    SetActive(true);
    text->text = std::move(value);
    // The close still pending from an earlier note would cut this one short: with a lifetime of 2
    // seconds, a note that follows after 1.5 would vanish after 0.5.
    CustomCancelInvoke(&ToastPopupController::Close);
    CustomInvoke(&ToastPopupController::Close, popupLifeTime);
}

void ToastPopupController::Close() {
    SetActive(false);
    text->text.clear();
}

// Whoever opens it has to close it when the answer comes; otherwise GiveUpLater does so and tells
// the player. The object is made active first, since its routines end when it is switched off.
void LoadingProgressPopupController::Open() {
    SetActive(true);
    GiveUpLater();
}

// Closing it ends the wait, since it ends the routines of the object.
Routine LoadingProgressPopupController::GiveUpLater() {
    co_await Seconds{GeneralVariable::CONNECTION_TIMEOUT};
    Close();
    Tell(Message::NoAnswer);
}

Routine LifetimeCanvas::NotifyLater(Component& /*owner*/, Message message) {
    // Existing is asked before Instance, for the canvas as for the curtain, because either may not
    // be there yet while this waits.
    const auto isSeen = [] {
        return Existing() && Scenes::Active() != GameApplication::GameplaySceneName &&
               !(Loading::Existing() && Loading::Instance().IsLoading());
    };
    co_await Until{isSeen};
    // The canvas is looked up only now, as it may have been made during the wait.
    Instance().notifyPopupController->Init(message);
}

void LifetimeCanvas::TryToOpenPopupAskRate(int currentMapID) {
    if (currentMapID != 2 && currentMapID != 4) return;
    if (ReadWriteData::Instance().IsUserRated()) return;
    RatingRequest* request = RatingRequest::Existing();
    if (!request) return;  // without a store there is nowhere to rate the game
    // The chance is drawn only after three stars: at 25 percent, about one such battle in four
    // leads to a request.
    if (request->GetStarEarnedByMap(currentMapID) == 3 &&
        Random::Percent(request->GetChanceToShowAskRating()))
        request->AskSoon();
}

COMPONENT(NotifyPopupController, GeneralPopupController) {
    FIELDS(title, notiText, buttonGroup, goToStoreButton, freeResourcesButton, confirmBtnObj, confirmText,
           seenButton, frame, hosts, showGemPacks);
    CALLS(OnClickConfirmButton, OpenGemPackTab);
}

COMPONENT(GeneralItem) { FIELDS(itemAvatar, itemQuantity); }

COMPONENT(GeneralItemGroupController) {
    FIELDS(listItems);
    CALLS(HideAllItems);
}

COMPONENT(SingleItemGroupController) {
    FIELDS(gemQuantity, lifeQuantity, moneyQuantity, rewardType, value);
    CALLS(Show, Hide);
}

COMPONENT(RewardPopupController, GameplayPopupController) { FIELDS(generalItemGroupController); }

COMPONENT(ToastPopupController) {
    FIELDS(popupLifeTime, text);
    CALLS(Close);
}

COMPONENT(LoadingProgressPopupController) { CALLS(Open, Close); }

COMPONENT(LifetimeCanvas) {
    FIELDS(rewardPopupController, notifyPopupController, toastPopupController,
           loadingProgressPopupController);
}

}  // namespace varnholt
