#include "screens/cup/StartGame.h"

#include "app/GameEventCenter.h"
#include "app/LifetimeCanvas.h"
#include "app/Localization.h"
#include "app/ScreenTexts.h"
#include "data/MapRules.h"
#include "runtime/base/Format.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/Heroes.h"
#include "save/Purchase.h"
#include "save/UserProfile.h"
#include "screens/cup/TournamentPopup.h"
#include "screens/HeroLineUp.h"
#include "screens/Scenery.h"
#include "screens/UserProfilePopup.h"
#include "screens/WorldMap.h"
#include "services/Services.h"

namespace varnholt {

static IPlatformSpecificServices& Services() { return PlatformSpecificServicesProvider::Services(); }
static NotifyPopupController& Note() { return *LifetimeCanvas::Instance().notifyPopupController; }

void TournamentButtonController::OnClick() {
    ButtonController::OnClick();
    TryToOpenTournamentPopup();
}

void TournamentButtonController::TryToOpenTournamentPopup() {
    if (!Services().IsOnline()) return Note().Init(Message::Offline);
    const std::string player = ReadWriteDataUserProfile::Instance().GetUserID();
    if (!player.empty() && player != "empty")
        return WorldMap::UIRootController::tournamentPopupController().Init();
    Note().Init(ScreenTexts::Shown(Message::SignInFirst), GameTools::GetLocalization("I_SEE"), {},
                [] { WorldMap::UIRootController::userProfilePopupController().Init(); });
}

// --- the entry --------------------------------------------------------------------------------------------------

bool TournamentPopupController::IsReadyToStart() const {
    if (Services().IsOnline()) return isInited && isOpen;
    Note().Init(Message::Offline);
    return false;
}

// An entry holds until its battle begins, whatever is closed in between.
static constexpr std::string_view kPaidEntry = "paidTourEntry";
static bool HasPaidEntry() { return KeyValueStore::GetInt(kPaidEntry) == 1; }

// None without the league's prices: they come from outside.
static std::optional<int> EntryPrice() {
    if (HasPaidEntry()) return 0;
    const auto& prices = MapRuleParameter::Instance().leagueIndexToPriceConstants;
    if (GameTools::GetNumOfPlayTourCount() > 0 &&
        !prices.contains(GameTools::tourUserSelfInfo.value().curtier))
        return {};
    return GameTools::GetGemQuantityTostartTour(false);
}

void TournamentPopupController::SetupPrice() {
    const std::optional<int> price = EntryPrice();
    gemQuantityToStartGameText->text = price ? std::to_string(*price) : "?";
}

void TournamentPopupController::OnStartWithGemButtonClicked() {
    if (!IsReadyToStart()) return;
    const std::optional<int> price = EntryPrice();
    if (!price) return Note().Init(GameTools::GetLocalization("CUP_NO_ANSWER"));
    if (HasPaidEntry()) return startGamePopupController->Init();
    BuyForGems(*price, [this] { Enter(); });
}

void TournamentPopupController::OnStartWithAdsButtonClicked() {
    if (!IsReadyToStart()) return;
    if (HasPaidEntry()) return startGamePopupController->Init();
    if (!isStartTourWithAdsAvai) return Note().Init(Message::NoFilm);
    Services().Ad().ShowOfferVideo([screen = Ref<TournamentPopupController>(*this)](bool completed) {
        if (completed && screen) screen->Enter();
    });
}

void TournamentPopupController::Enter() {
    KeyValueStore::SetInt(kPaidEntry, 1);
    IncreaseNumOfPlayTime();
    OpenStartGamePopup();
}

void TournamentPopupController::IncreaseNumOfPlayTime() {
    constexpr double kFreeEvery = 12 * 3600;  // seconds
    const int count = GameTools::GetNumOfPlayTourCount();
    if (count == 0)
        GameTools::WriteTimeStamp(NEXT_FREE_TIME_KEY,
                                  DateTime::DeviceNow() + TimeSpan::FromSeconds(kFreeEvery));
    GameTools::SaveNumOfPlayTourCount(count + 1);
    SetupNextFreeEntryTimeLeft();
}

void TournamentPopupController::SetupNextFreeEntryTimeLeft() {
    const TimeSpan left = GameTools::ReadTimeStamp(NEXT_FREE_TIME_KEY) - DateTime::DeviceNow();
    if (left <= TimeSpan()) {
        nextFreeEntryText->text.clear();
        GameTools::SaveNumOfPlayTourCount(0);
    } else {
        nextFreeEntryText->text = Format(GameTools::GetLocalization("FREE_ENTRY_TEXT"),
                                         Format("{0}h {1}m", left.Hours(), left.Minutes()));
    }
    nextFreeEntryText->transform().Parent()->object().SetActive(!nextFreeEntryText->text.empty());
    SetupPrice();
}

void TournamentPopupController::OpenStartGamePopup() {
    GameEventCenter::Instance().Trigger(GameEventType::EventPlayTournament,
                                        EventTriggerData(EventTriggerType::PlayTournament, 1, true));
    startGamePopupController->Init();
}

// --- the line-up ------------------------------------------------------------------------------------------------

void StartGamePopupController::Init() {
    constexpr int kPlaces[] = {3, 8, 11, 13, 15, 17};  // of the campaign, that the cups' maps look like
    const int cup = MapRuleParameter::Instance().GetCurrentSeasonMapID();
    MiddleDelivery::Instance().MapIDSelected = cup;
    cupName->text = GameTools::GetLocalization("CUP_NAME_" + std::to_string(cup));
    cupDescription->text = ScreenTexts::Shown(Message::AboutCup0 + cup);
    place->Show(kPlaces[std::clamp(cup, 0, 5)]);
    GameTools::SetRewardSprite(RewardItem(RewardType::SingleHero, GameTools::blessedHeroId, 1, false),
                               *blessedHeroIcon);
    OpenWithScaleAnimation();
    transform().SetAsLastSibling();
    buttonBelow->SetActive(false);
    heroesInputGroupController->heroesSelectedController->InitHeroesSlot();
    heroesInputGroupController->heroesSelectController->InitListHeroToSelect();
    powerUpItemGroupController->RefreshPowerupItems();
}

void StartGamePopupController::CloseWithScaleAnimation() {
    GameplayPopupController::CloseWithScaleAnimation();
    buttonBelow->SetActive(true);
    heroesInputGroupController->Leave();
}

void StartGamePopupController::InitListHeroesIDSelected() {
    heroesInputGroupController->BringChosen(
        heroesInputGroupController->heroesSelectedController->maxHeroCanBring);
}

void StartGamePopupController::SaveListHeroIDSelected() { heroesInputGroupController->RememberChosen(); }

void StartGameButtonController::OnCreate() {
    MapLevel::StartButtonController::OnCreate();
    startGamePopupController = object().GetComponentInParent<StartGamePopupController>();
}

void StartGameButtonController::OnPrepareToLoad() {
    BattleButton::OnPrepareToLoad();
    KeyValueStore::SetInt(kPaidEntry, 0);
    startGamePopupController->InitListHeroesIDSelected();
    startGamePopupController->SaveListHeroIDSelected();
}

// No place of the campaign is remembered.
void StartGameButtonController::DoLoadSceneGameplay() { BattleButton::DoLoadSceneGameplay(); }

COMPONENT(TournamentButtonController, ButtonController) {}
COMPONENT(EndlessPopupController, GameplayPopupController) {}
COMPONENT(StartGamePopupController, GameplayPopupController) {
    FIELDS(heroesInputGroupController, powerUpItemGroupController, place, cupName, cupDescription,
           blessedHeroIcon, buttonBelow);
}
COMPONENT(StartGameButtonController, MapLevel::StartButtonController) {}

}  // namespace varnholt
