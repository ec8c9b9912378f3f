/*
 * Offers the player keys for more chests, for a film or for gems. Init works out from the map and
 * the offers taken which ways are shown and what they cost, and the buttons then call one of the
 * two methods. Paying uses up an offer and adds keys; the popup behind hears of the new keys,
 * fills the chests and closes this one. The film's button just starts the film, reports it and
 * tells the player.
 */
#include "battle/ChestOffer.h"

#include "app/LifetimeCanvas.h"
#include "app/Localization.h"
#include "app/Outside.h"
#include "app/ScreenTexts.h"
#include "battle/GameData.h"
#include "battle/VideoPlayerManager.h"
#include "data/LuckyChests.h"
#include "runtime/base/Format.h"
#include "runtime/scene/Describe.h"
#include "services/Analytics.h"
#include "services/BuyForGems.h"
#include "services/Services.h"

namespace varnholt {

static void Report(FreeChestOfferType type, int offer) {
    Analytics().SendEvent_FreeChestOffer(GameData::Instance().MapID() + 1, type, offer);
}
static const ReadDataLuckyChest& Prices() { return *SceneObject::FindFirst<ReadDataLuckyChest>(); }
// There are two offers in a battle: 2 left means 0 taken, 1 left means 1.
static int OffersTaken() { return 2 - GameData::Instance().CurrentOpenChestOffer; }

void ChestOfferController::Init() {
    SetActive(true);
    PopupRims::Cover(object());
    const int bought = Prices().GetTurnAmountToBuyEach();
    title->text = Format(GameTools::GetLocalization("MORE_KEYS"), bought);
    for (size_t i = 0; i < keys.size(); ++i) keys[i]->SetActive(int(i) < bought);
    // On the first map the keys are a present: the price is 0, but the button takes the same way
    // through BuyForGems.
    const bool isFree = GameData::Instance().MapID() == 0;
    gemAmountToBuy = isFree ? 0 : Prices().GetGemAmountToBuyTurn();
    for (const Ref<Text>& price : gemAmountToBuyText)
        price->text = isFree ? ScreenTexts::Shown(Message::Free) : std::to_string(gemAmountToBuy);
    // Has to follow the loop, which has written the price on the button too.
    if (isFree) gemAmountToBuyText.back()->text = GameTools::GetLocalization("TAKE_IT");
    // A film is for the first offer alone, and not where the keys are free anyway.
    const bool hasFilm =
        !isFree && OffersTaken() == 0 && Gameplay::VideoPlayerManager::Instance().CheckIfVideoExits();
    const auto show = [](const std::vector<Ref<SceneObject>>& parts, bool on) {
        for (const Ref<SceneObject>& part : parts) part->SetActive(on);
    };
    show(groupWatchVideo, hasFilm);
    // Without a film gems are the one way left, so they are shown; beside a film they depend on
    // Outside::Films.
    show(groupGems, !hasFilm || IsThere(Outside::Films));
    show(gemSigns, !isFree);
    // Whoever taps on without looking means GO ON in the middle: he takes a present, but pays nothing.
    buttons->align = {isFree || hasFilm ? 0.f : 1.f, 0.5f};
    if (hasFilm) tutorialGetFreeLuckyChest->CheckCondition();
}

void ChestOfferController::Close() {
    SetActive(false);
    PopupRims::Uncover(object());
}

void ChestOfferController::GetMoreTurnByVideoOffer() {
    Gameplay::VideoPlayerManager& videos = Gameplay::VideoPlayerManager::Instance();
    // Asked once, so that what is done and what the player is told agree.
    const bool isThere = videos.CheckIfVideoExits();
    if (isThere) {
        videos.playVideoGameplay_ForOpenChestOffer();
        Report(FreeChestOfferType::WatchVideo, OffersTaken());
    }
    LifetimeCanvas::Instance().notifyPopupController->Init(isThere ? Message::FilmStarts : Message::NoFilm);
}

void ChestOfferController::GetMoreTurnByPayGem() {
    BuyForGems(gemAmountToBuy, [] {
        GameData& battle = GameData::Instance();
        // The offer goes first: new keys make the listeners fill chests, and Draw picks its column
        // by the offers left. The other way round, bought keys would be drawn at the rates of the
        // round before. The report comes last and counts this offer as taken.
        battle.ChangeOpenChestOffer();
        battle.ChangeOpenChestTurn(Prices().GetTurnAmountToBuyEach());
        Report(FreeChestOfferType::PayGem, OffersTaken());
    });
}

COMPONENT(ChestOfferController) {
    FIELDS(title, groupWatchVideo, groupGems, gemSigns, keys, gemAmountToBuyText, buttons,
           tutorialGetFreeLuckyChest);
    CALLS(GetMoreTurnByVideoOffer, GetMoreTurnByPayGem, Close);
}

}  // namespace varnholt
