/*
 * Lets the player earn gems through small favours and through a neighbouring game. Each card
 * points to one constant Favour, whose state function decides how the card looks and whether a tap
 * runs its act. Daily counts and lasting flags live in the saved data, so cards hold no truth of
 * their own and must be drawn again after a change. Films are paid by VideoPlayerManager, which
 * then tells its listeners; the neighbours' game is paid on a tap of its button once the game is
 * found on the device. The other favours are handed to the social services, and no gems are given
 * for them here.
 */
#include "store/FreeGems.h"

#include "app/FreeResourceConfig.h"
#include "app/Localization.h"
#include "app/Products.h"
#include "app/StaticMethod.h"
#include "battle/GameData.h"
#include "runtime/base/Log.h"
#include "runtime/device/Device.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Control.h"
#include "save/Calendar.h"
#include "save/Flags.h"
#include "save/Rewards.h"
#include "screens/WorldMap.h"
#include "services/ApplicationEntry.h"
#include "services/Services.h"
#include "services/SocialServices.h"

namespace varnholt {

using namespace FreeResourceConfig;

static IFacebookServices& Friends() { return Services().FacebookServices(); }
static std::string Gems(int gems) { return "+" + std::to_string(gems) + "<sprite=11>"; }

static void GiveGems(int gems) { GiveAndShow({RewardItem(RewardType::Gem, gems, true)}); }

namespace FreeResources {

// --- films -----------------------------------------------------------------------------------------------------

bool VideoPlayerManager::CheckIfVideoExits() const { return Services().Ad().IsOfferVideoAvailable(); }

void VideoPlayerManager::PlayRewardVideo(std::function<void(bool)> callback) const {
    Services().Ad().ShowOfferVideo(std::move(callback));
}
void VideoPlayerManager::playVideoGameplay_ForGem() {
    PlayRewardVideo([this](bool completed) { OfferVideoGameplayCallback_Gem(completed); });
}

// A film that was broken off pays nothing and uses up no turn. Outside a battle there is no
// GameData to mark.
void VideoPlayerManager::OfferVideoGameplayCallback_Gem(bool completed) {
    if (!completed) return;
    if (GameData* battle = GameData::Existing()) battle->PlayedVideoGems = true;
    GetReward();
}

// Pays for one finished film. The count goes down before OnRewarded is raised, because the
// listening cards read it again: with one film left it becomes 0, and the card changes to
// Tomorrow. The count isn't tested here; the card lets a film start only while it is above 0.
void VideoPlayerManager::GetReward() {
    const int gems = Friends().GetFreeResources(REWARD_ID_WATCH_AD);
    ReadWriteDataFreeResources& saved = ReadWriteDataFreeResources::Instance();
    saved.SetCurrentWatchAdsPerDay(saved.GetCurrentWatchAdsPerDay() - 1);
    GiveGems(gems);
    Log::Info("Get reward video: Gem + " + std::to_string(gems));
    Friends().SendEvent_GetFreeResourcesComplete(FreeResourcesType::WatchAds);
    OnRewarded();
}

// --- the favours -------------------------------------------------------------------------------------------------

static ReadWriteDataFreeResources& Saved() { return ReadWriteDataFreeResources::Instance(); }
static FavourState OnceOnly(bool isDone) { return isDone ? FavourState::Done : FavourState::Open; }
// A daily favour is never Done: at 0 or below it rests until the count is filled up again.
static FavourState EachDay(int left) { return left > 0 ? FavourState::Open : FavourState::Tomorrow; }

// The turn is used at the tap, before the page is asked for, so the InitData that follows in
// OnClick already shows the lower count.
static void ShareWithOthers() {
    Saved().SetCurrentSharePerDay(Saved().GetCurrentSharePerDay() - 1);
    Friends().ShareFanpage();
}
// Asks again whether a film is there, since a card may also be tapped while none is loaded; then
// the player is told so instead.
static void WatchFilm() {
    VideoPlayerManager& films = VideoPlayerManager::Instance();
    if (films.CheckIfVideoExits())
        films.playVideoGameplay_ForGem();
    else
        Tell(Message::NoFilm);
}

// These records are filled at compile time, so no card can meet one half built, whatever the order
// in which static objects start. The lambdas capture nothing and can therefore be held as plain
// function pointers. An empty link means that no address is needed, and the last entry hides the
// card where accounts are missing.
constinit const Favour kSignIn{
    REWARD_ID_LOGIN,           {}, [] { return OnceOnly(Saved().IsUserGetReward_LogInFacebook()); },
    [] { Friends().LogIn(); }, {}, Outside::Accounts};
constinit const Favour kVisitPage{REWARD_ID_LIKE_FANPAGE, MarketingConfig::fbFanpageLinkWeb,
                                  [] { return OnceOnly(Saved().IsUserGetReward_LikeFanpage()); },
                                  [] { Friends().LikeFanpage(); }};
constinit const Favour kJoinGroup{REWARD_ID_JOIN_GROUP, MarketingConfig::fbGroupLinkWeb,
                                  [] { return OnceOnly(Saved().IsUserGetReward_JoinGroup()); },
                                  [] { Friends().InviteToGroup(); }};
constinit const Favour kTellOthers{REWARD_ID_SHARE_FANPAGE, MarketingConfig::fbFanpageLinkWeb,
                                   [] { return EachDay(Saved().GetCurrentSharePerDay()); }, ShareWithOthers,
                                   "Da het luot share trong ngay!"};
constinit const Favour kInviteFriends{REWARD_ID_INVITE_FRIEND,
                                      {},
                                      [] {
                                          // Counted in gems, not in friends: reaching the limit
                                          // ends the favour for good, and so does a sum beyond it.
                                          return OnceOnly(Saved().GetCurrentGemCollectedByInvite() >=
                                                          ReadWriteDataFreeResources::MAX_INVITE_GEM);
                                      },
                                      [] { Friends().InviteFriend(); },
                                      "Đã đạt max số lượng nhận thưởng invite friends!",
                                      Outside::Friends};
// Names no Outside thing, although it needs films. The card thus stays on the screen without them,
// and IsReady refuses the tap.
constinit const Favour kWatchFilm{REWARD_ID_WATCH_AD,
                                  {},
                                  [] { return EachDay(Saved().GetCurrentWatchAdsPerDay()); },
                                  WatchFilm,
                                  "Da het luot xem video trong ngay!"};

// --- their cards -------------------------------------------------------------------------------------------------

bool FreeResourcesButtonController::IsOffered() const {
    // Takes the members apart by position, so a new member in Favour needs a new name here too. A
    // link that leads nowhere hides the card, and so does a needed thing that is missing; either
    // is enough.
    const auto& [reward, link, state, act, doneMessage, thing] = About();
    return (link.empty() || MarketingConfig::LeadsSomewhere(link)) && (!thing || IsThere(*thing));
}

// Draws the card from the state as it is now. Of highlight, titleReceived and timeCountDown just
// one is switched on, as the states exclude each other. The remote setting comes last because it
// overrides some of what was set before it.
void FreeResourcesButtonController::InitData() {
    static constexpr Color kResting{0.553f, 0.522f, 0.573f, 1};
    SetActive(IsOffered());
    const FavourState state = About().state();
    const bool isOpen = state == FavourState::Open;
    highlight->SetActive(isOpen);
    gemAmount->SetActive(isOpen);
    gemAmount->text = Gems(Friends().GetFreeResources(About().reward));
    titleReceived->SetActive(state == FavourState::Done);
    timeCountDown->SetActive(state == FavourState::Tomorrow);
    icon->color = isOpen ? Color() : kResting;
    if (visualDependOnRemoteSetting) SetDisplayByRemoteSetting(isOpen);
}

// With free gems switched off this hides the amount, the notification and the received title,
// while highlight and countdown stay as InitData left them.
void FreeResourcesButtonController::SetDisplayByRemoteSetting(bool isOpen) {
    const bool isOn = ApplicationEntry::Instance().ReadWriteRemoteSettingData().isDisplayFreeGem();
    gemAmount->SetActive(isOn && isOpen);
    if (notification) notification->SetActive(isOn && isOpen);
    if (!isOn) titleReceived->SetActive(false);
}

// Asks for the state anew instead of relying on how the card looks, which may be out of date.
// Subclasses can't replace this method; they differ through About, IsReady and InitData. The
// redraw at the end shows what act changed at once; a film finishes later and is followed by
// OnRewarded.
void FreeResourcesButtonController::OnClick() {
    ButtonController::OnClick();
    if (About().state() != FavourState::Open || !IsReady()) return Refuse();
    About().act();
    InitData();
}
void FreeResourcesButtonController::Refuse() {
    // Sign-in, page and group carry no message, so refusing them logs nothing.
    if (const std::string_view reason = About().doneMessage; !reason.empty()) Log::Info(reason);
    Ensure<Button>().refused();
}

void InviteFriendsButtonController::InitData() {
    constexpr int kMost = ReadWriteDataFreeResources::MAX_INVITE_GEM;
    FreeResourcesButtonController::InitData();
    const int gems = Saved().GetCurrentGemCollectedByInvite();
    currentGemRewardProgress->text = std::to_string(gems) + "/" + std::to_string(kMost);
    // The cast matters: with a limit of 100, 25 gems fill 0.25, while whole numbers would give 0.
    progress->fill = float(gems) / kMost;
}

void WatchAdButtonController::OnCreate() {
    // A film ends long after OnClick has redrawn the card, so the payment itself has to call for
    // another redraw.
    VideoPlayerManager::Instance().OnRewarded.Add(*this, &WatchAdButtonController::InitData);
}
// A film that isn't there yet is spoken of, a present isn't.
bool WatchAdButtonController::IsReady() const {
    return IsThere(Outside::Films) || VideoPlayerManager::Instance().CheckIfVideoExits();
}
// Nothing announces here that a film has become ready, so the card looks for itself, spaced out by
// the countdown instead of at each frame. The whole card is redrawn only if the answer differs
// from the one it was last drawn with.
void WatchAdButtonController::OnFrame() {
    if (!nextLook.IsOver()) return;
    nextLook.Start(1);
    if (wasReady != VideoPlayerManager::Instance().CheckIfVideoExits()) InitData();
    const TimeSpan left = Services().Ad().TimeToNextOffer();
    if (left.ticks > 0) timeToWait->text = GameTools::GetTimeText(left);
}
// Lets the base draw the card first, then takes back highlight and amount if no film is ready. In
// the other order the base would switch them on again. wasReady is stored here, so that OnFrame
// compares with what is on the screen.
void WatchAdButtonController::InitData() {
    FreeResourcesButtonController::InitData();
    wasReady = VideoPlayerManager::Instance().CheckIfVideoExits();
    // A used-up day isn't waiting: then the countdown to tomorrow is shown, whether a film is
    // ready or not.
    const bool isWaiting = !wasReady && About().state() == FavourState::Open;
    waiting->SetActive(isWaiting);
    if (!isWaiting) return;
    highlight->SetActive(false);
    gemAmount->SetActive(false);
}

// --- all of them -----------------------------------------------------------------------------------------------

void FavoursController::OnCreate() { ApplicationEntry::dayBegan.Add(*this, &FavoursController::InitData); }

// Redraws the cards and counts those on offer, each true adding 1. With 3 offered they fit in a
// row and few is seen; with 4 it gives way to many, which a screen may lack.
void FavoursController::InitData() {
    constexpr int kInARow = 3;
    int offered = 0;
    for (const auto& button : listFreeResourcesButton) {
        button->InitData();
        offered += button->IsOffered();
    }
    few->SetActive(offered <= kInARow);
    if (many) many->SetActive(offered > kInARow);
}

void FreeResourcesPopupController::Init() {
    OpenWithScaleAnimation();
    // The last sibling is drawn over the others, so the popup isn't hidden behind one opened
    // before.
    transform().SetAsLastSibling();
}

}  // namespace FreeResources

// Shares its name with the cards' base class but is no card: it only opens the popup that holds
// them.
void LifetimePopup::FreeResourcesButtonController::OnClick() {
    ButtonController::OnClick();
    LifetimeCanvas::Instance().freeResourcesPopupController().Init();
}

// --- the neighbours' game ---------------------------------------------------------------------------------------

static bool IsPaid() {
    // Set by ClaimReward, and what keeps the gems from being given twice.
    return ReadWriteDataOffers::Instance().IsOfferProcessed(ReadWriteDataOffers::KEY_INSTALL_VEXA);
}

void LinkGamePopupController::Init() {
    OpenWithScaleAnimation();
    transform().SetAsLastSibling();
    linkWithGems->SetActive(!IsPaid());
    linkWithoutGems->SetActive(IsPaid());
    gemAmount->text = Gems(Friends().GetFreeResources(REWARD_ID_INSTALL_VEXA));
}

// Following the link pays nothing yet. The gems come with a later tap on LinkGameButtonController,
// when the game is found.
void LinkGamePopupController::DirectLinkToGame() {
    Log::Info("Link to store!");
    Device::OpenLink(std::string(MarketingConfig::vexa_trackingLink));
    CloseWithScaleAnimation();
}

void LinkGameButtonController::OnClick() {
    ButtonController::OnClick();
    const int gems = Friends().GetFreeResources(REWARD_ID_INSTALL_VEXA);
    // Pays only if there is something to give, it wasn't given before and the game is there. The
    // device is asked last, so it isn't troubled once the gems are paid. In the other cases the
    // popup with the link opens.
    if (gems > 0 && !IsPaid() && StaticMethod::CheckPackageAppIsPresent(MarketingConfig::vexa_packageName))
        return ClaimReward(gems);
    WorldMap::UIRootController::linkGamePopupController().Init();
}

// The flag is set before the gems are given, and the world map's button is refreshed last, when it
// can see the new flag.
void LinkGameButtonController::ClaimReward(int gems) {
    ReadWriteDataOffers::Instance().SetOfferStatus(ReadWriteDataOffers::KEY_INSTALL_VEXA, true);
    GiveGems(gems);
    WorldMap::UIRootController::Instance().RefrestLinkGameButtonStatus();
}

namespace FreeResources {

COMPONENT(FreeResourcesButtonController, ButtonController) {
    FIELDS(gemAmount, titleReceived, timeCountDown, notification, highlight, icon,
           visualDependOnRemoteSetting);
}
COMPONENT(LoginButtonController, FreeResourcesButtonController) {}
COMPONENT(LikeFanpageButtonController, FreeResourcesButtonController) {}
COMPONENT(JoinGroupButtonController, FreeResourcesButtonController) {}
COMPONENT(ShareFanpageButtonController, FreeResourcesButtonController) {}
COMPONENT(InviteFriendsButtonController, FreeResourcesButtonController) {
    FIELDS(currentGemRewardProgress, progress);
}
COMPONENT(WatchAdButtonController, FreeResourcesButtonController) { FIELDS(waiting, timeToWait); }
COMPONENT(FavoursController) { FIELDS(listFreeResourcesButton, few, many); }
COMPONENT(FreeResourcesPopupController, GameplayPopupController) {}

}  // namespace FreeResources

// Named with its namespace, since FreeResources has a class of the same name.
COMPONENT(LifetimePopup::FreeResourcesButtonController, ButtonController) {}
COMPONENT(LinkGamePopupController, GameplayPopupController) {
    FIELDS(linkWithoutGems, linkWithGems, gemAmount);
    CALLS(DirectLinkToGame);
}
COMPONENT(LinkGameButtonController, ButtonController) {}

}  // namespace varnholt
