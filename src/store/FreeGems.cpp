#include "store/FreeGems.h"

#include "app/FreeResourceConfig.h"
#include "app/Products.h"
#include "app/StaticMethod.h"
#include "battle/GameData.h"
#include "runtime/base/Log.h"
#include "runtime/device/Device.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Control.h"
#include "save/Calendar.h"
#include "save/Currencies.h"
#include "save/Flags.h"
#include "save/WholeStep.h"
#include "screens/WorldMap.h"
#include "services/ApplicationEntry.h"
#include "services/Services.h"
#include "services/SocialServices.h"

namespace varnholt {

using namespace FreeResourceConfig;

static IPlatformSpecificServices& Services() { return PlatformSpecificServicesProvider::Services(); }
static IFacebookServices& Friends() { return Services().FacebookServices(); }
static std::string Gems(int gems) { return "+" + std::to_string(gems) + "<sprite=11>"; }

static void GiveGems(int gems) {
    ReadWriteDataPlayerCurrency::Instance().ChangeGem(gems, true);
    LifetimeCanvas::Instance().rewardPopupController->Init({RewardItem(RewardType::Gem, gems, true)});
}

namespace FreeResources {

// --- films -----------------------------------------------------------------------------------------------------

bool VideoPlayerManager::CheckIfVideoExits() const { return Services().Ad().IsOfferVideoAvailable(); }

void VideoPlayerManager::PlayRewardVideo(std::function<void(bool)> callback) const {
    Services().Ad().ShowOfferVideo(std::move(callback));
}
void VideoPlayerManager::playVideoGameplay_ForGem() {
    PlayRewardVideo([this](bool completed) { OfferVideoGameplayCallback_Gem(completed); });
}

void VideoPlayerManager::OfferVideoGameplayCallback_Gem(bool completed) {
    if (!completed) return;
    if (GameData* battle = GameData::Existing()) battle->PlayedVideoGems = true;
    GetReward();
}

void VideoPlayerManager::GetReward() {
    const int gems = Friends().GetFreeResources(REWARD_ID_WATCH_AD);
    auto& saved = ReadWriteDataFreeResources::Instance();
    {
        const WholeStep step;
        saved.SetCurrentWatchAdsPerDay(saved.GetCurrentWatchAdsPerDay() - 1);
        GiveGems(gems);
    }
    Log::Info("Get reward video: Gem + " + std::to_string(gems));
    Friends().SendEvent_GetFreeResourcesComplete(FreeResourcesType::WatchAds);
    OnRewarded();
}

// --- the cards -------------------------------------------------------------------------------------------------

ReadWriteDataFreeResources& FreeResourcesButtonController::Saved() {
    return ReadWriteDataFreeResources::Instance();
}

void FreeResourcesButtonController::InitData() {
    static constexpr Color kResting{0.553f, 0.522f, 0.573f, 1};
    SetActive(IsOffered());
    const State state = GetState();
    const bool isOpen = state == State::Open;
    highlight->SetActive(isOpen);
    gemAmount->SetActive(isOpen);
    gemAmount->text = Gems(Friends().GetFreeResources(RewardID()));
    titleReceived->SetActive(state == State::Done);
    timeCountDown->SetActive(state == State::Tomorrow);
    icon->color = isOpen ? Color() : kResting;
    if (visualDependOnRemoteSetting) SetDisplayByRemoteSetting(isOpen);
}

void FreeResourcesButtonController::SetDisplayByRemoteSetting(bool isOpen) {
    const bool isOn = ApplicationEntry::Instance().ReadWriteRemoteSettingData().isDisplayFreeGem();
    gemAmount->SetActive(isOn && isOpen);
    if (notification) notification->SetActive(isOn && isOpen);
    if (!isOn) titleReceived->SetActive(false);
}

void FreeResourcesButtonController::OnClick() {
    ButtonController::OnClick();
    if (GetState() != State::Open) return Refuse();
    Do();
    InitData();
}
void FreeResourcesButtonController::Refuse() {
    if (const std::string_view reason = DoneMessage(); !reason.empty()) Log::Info(reason);
    Ensure<Button>().refused();
}

std::string_view LoginButtonController::RewardID() const { return REWARD_ID_LOGIN; }
auto LoginButtonController::GetState() const -> State {
    return Saved().IsUserGetReward_LogInFacebook() ? State::Done : State::Open;
}
void LoginButtonController::Do() { Friends().LogIn(); }

bool LikeFanpageButtonController::IsOffered() const {
    return MarketingConfig::LeadsSomewhere(MarketingConfig::fbFanpageLinkWeb);
}
std::string_view LikeFanpageButtonController::RewardID() const { return REWARD_ID_LIKE_FANPAGE; }
auto LikeFanpageButtonController::GetState() const -> State {
    return Saved().IsUserGetReward_LikeFanpage() ? State::Done : State::Open;
}
void LikeFanpageButtonController::Do() { Friends().LikeFanpage(); }

bool JoinGroupButtonController::IsOffered() const {
    return MarketingConfig::LeadsSomewhere(MarketingConfig::fbGroupLinkWeb);
}
std::string_view JoinGroupButtonController::RewardID() const { return REWARD_ID_JOIN_GROUP; }
auto JoinGroupButtonController::GetState() const -> State {
    return Saved().IsUserGetReward_JoinGroup() ? State::Done : State::Open;
}
void JoinGroupButtonController::Do() { Friends().InviteToGroup(); }

bool ShareFanpageButtonController::IsOffered() const {
    return MarketingConfig::LeadsSomewhere(MarketingConfig::fbFanpageLinkWeb);
}
std::string_view ShareFanpageButtonController::RewardID() const { return REWARD_ID_SHARE_FANPAGE; }
auto ShareFanpageButtonController::GetState() const -> State {
    return Saved().GetCurrentSharePerDay() > 0 ? State::Open : State::Tomorrow;
}
void ShareFanpageButtonController::Do() {
    Saved().SetCurrentSharePerDay(Saved().GetCurrentSharePerDay() - 1);
    Friends().ShareFanpage();
}

void InviteFriendsButtonController::InitData() {
    constexpr int kMost = ReadWriteDataFreeResources::MAX_INVITE_GEM;
    FreeResourcesButtonController::InitData();
    const int gems = Saved().GetCurrentGemCollectedByInvite();
    currentGemRewardProgress->text = std::to_string(gems) + "/" + std::to_string(kMost);
    progress->fill = float(gems) / kMost;
}
std::string_view InviteFriendsButtonController::RewardID() const { return REWARD_ID_INVITE_FRIEND; }
auto InviteFriendsButtonController::GetState() const -> State {
    const int gems = Saved().GetCurrentGemCollectedByInvite();
    return gems < ReadWriteDataFreeResources::MAX_INVITE_GEM ? State::Open : State::Done;
}
void InviteFriendsButtonController::Do() { Friends().InviteFriend(); }

void WatchAdButtonController::OnCreate() {
    VideoPlayerManager::Instance().OnRewarded.Add(*this, &WatchAdButtonController::InitData);
}
void WatchAdButtonController::OnFrame() {
    if (!nextLook.IsOver()) return;
    nextLook.Start(1);
    if (wasReady != VideoPlayerManager::Instance().CheckIfVideoExits()) InitData();
}
void WatchAdButtonController::InitData() {
    FreeResourcesButtonController::InitData();
    wasReady = VideoPlayerManager::Instance().CheckIfVideoExits();
    const bool isWaiting = !wasReady && GetState() == State::Open;
    waiting->SetActive(isWaiting);
    if (!isWaiting) return;
    highlight->SetActive(false);
    gemAmount->SetActive(false);
}
std::string_view WatchAdButtonController::RewardID() const { return REWARD_ID_WATCH_AD; }
auto WatchAdButtonController::GetState() const -> State {
    return Saved().GetCurrentWatchAdsPerDay() > 0 ? State::Open : State::Tomorrow;
}
void WatchAdButtonController::Do() {
    constexpr int kNoFilm = 19;
    VideoPlayerManager& films = VideoPlayerManager::Instance();
    if (films.CheckIfVideoExits())
        films.playVideoGameplay_ForGem();
    else
        LifetimeCanvas::Instance().notifyPopupController->Init(kNoFilm);
}

// --- all of them -----------------------------------------------------------------------------------------------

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
    transform().SetAsLastSibling();
}

}  // namespace FreeResources

void LifetimePopup::FreeResourcesButtonController::OnClick() {
    ButtonController::OnClick();
    LifetimeCanvas::Instance().freeResourcesPopupController().Init();
}

// --- the neighbours' game ---------------------------------------------------------------------------------------

static bool IsPaid() {
    return ReadWriteDataOffers::Instance().IsOfferProcessed(ReadWriteDataOffers::KEY_INSTALL_VEXA);
}

void LinkGamePopupController::Init() {
    OpenWithScaleAnimation();
    transform().SetAsLastSibling();
    linkWithGems->SetActive(!IsPaid());
    linkWithoutGems->SetActive(IsPaid());
    gemAmount->text = Gems(Friends().GetFreeResources(REWARD_ID_INSTALL_VEXA));
}

void LinkGamePopupController::DirectLinkToGame() {
    Log::Info("Link to store!");
    Device::OpenLink(std::string(MarketingConfig::vexa_trackingLink));
    CloseWithScaleAnimation();
}

void LinkGameButtonController::OnClick() {
    ButtonController::OnClick();
    const int gems = Friends().GetFreeResources(REWARD_ID_INSTALL_VEXA);
    if (gems > 0 && !IsPaid() && StaticMethod::CheckPackageAppIsPresent(MarketingConfig::vexa_packageName))
        return ClaimReward(gems);
    WorldMap::UIRootController::linkGamePopupController().Init();
}

void LinkGameButtonController::ClaimReward(int gems) {
    const WholeStep step;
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
COMPONENT(WatchAdButtonController, FreeResourcesButtonController) { FIELDS(waiting); }
COMPONENT(FavoursController) { FIELDS(listFreeResourcesButton, few, many); }
COMPONENT(FreeResourcesPopupController, GameplayPopupController) {}

}  // namespace FreeResources

COMPONENT(LifetimePopup::FreeResourcesButtonController, ButtonController) {}
COMPONENT(LinkGamePopupController, GameplayPopupController) {
    FIELDS(linkWithoutGems, linkWithGems, gemAmount);
    CALLS(DirectLinkToGame);
}
COMPONENT(LinkGameButtonController, ButtonController) {}

}  // namespace varnholt
