/*
 * Shows the chests after a victory, from the preview of what may be inside to the greeting of a
 * hero who was. The prizes are drawn and booked in BattleResult beforehand; a click on a chest
 * takes the next one, spends a key and shows it after a pause. Each change in the number of keys
 * comes back to EndGameRewardPopupController, which fills chests and sets its buttons anew. On the
 * way out it opens the remaining chests, waits for offers and greetings, and offers more keys
 * unless the player has declined.
 */
#include "battle/Chests.h"

#include <algorithm>
#include <array>

#include "app/LifetimeCanvas.h"
#include "app/Localization.h"
#include "app/ScenePopups.h"
#include "app/ScreenTexts.h"
#include "app/UISoundManager.h"
#include "battle/GameData.h"
#include "data/LuckyChests.h"
#include "data/Texts.h"
#include "runtime/animation/FigureRenderer.h"
#include "runtime/base/Format.h"
#include "runtime/scene/Describe.h"
#include "save/Currencies.h"
#include "save/Heroes.h"

namespace varnholt {

void PrizeSizes::Show(const std::string& prize, Image& image) const {
    image.sprite = Sprite::Load("LuckyChest/Items/lucky_item_" + prize);
    // Goes by the picture's name: "pw_0" gets the size of items, and whatever is neither gem nor
    // item, "hero_offer" included, that of heroes.
    image.scale = prize == "gem" ? gem : prize.starts_with("pw_") ? item : hero;
}

// --- chests -------------------------------------------------------------------------------------------------------

void ChestItem::OnClick() {
    ButtonController::OnClick();
    GameData& battle = GameData::Instance();
    // Without a key the chest stays closed and can be tapped again later.
    if (!battle.isAvailableOpenChestTurn()) return onNoKey.Invoke();
    // Set before the key is spent, because that change makes the popup ask for the first closed
    // chest, and this one mustn't be it.
    IsOpened = true;
    button->interactable = false;
    animatorChest->SetTrigger("Anim");
    // Prize and key go together. Between these steps there is one prize fewer than keys, so a
    // FillChests in between would draw one too many.
    DisplayReward(battle.Result.OpenChest());
    battle.ChangeOpenChestTurn(-1);
}

// Takes the prize by value, since the routine runs on after OnClick has returned. The player owns
// the prize already; what waits here is the picture, the number and the news of his gems, so that
// the counter doesn't give the prize away before the lid is open.
Routine ChestItem::DisplayReward(Prize prize) {
    co_await Seconds{timeToOpen};
    sizes.Show(prize.picture, *rewardImage);
    rewardImage->object().SetActive(true);
    rewardValueText->object().SetActive(prize.value > 0);
    rewardValueText->text = std::to_string(prize.value);
    ReadWriteDataPlayerCurrency::Instance().DispatchGemChangeEvent(true);
    UISoundManager::Instance().PlayluckyChestSound();
    StoreDoor* store = StoreDoor::Existing();
    if (store && prize.offeredHero >= 0) store->OfferHero(prize.offeredHero);
    // The rest is for a hero who stays; he is seen rising from the chest before the greeting
    // covers it.
    if (prize.newHero < 0) co_return;
    constexpr float kSecondsToRise = 0.6f;
    co_await Seconds{kSecondsToRise};
    ScenePopups::Of<HeroGreetingController>().Greet(prize.newHero);
}

// Goes by the order of the list; null once all are open.
ChestItem* ChestGroupController::FirstClosed() const {
    for (const Ref<ChestItem>& chest : listChestItems)
        if (!chest->IsOpened) return chest;
    return nullptr;
}

void ChestGroupController::AutoOpenChest() {
    // The number of keys is read once, as each click lowers it: compared anew in each round, 3
    // keys would open 2 chests. Keys beyond the last closed chest are left over.
    for (int keys = GameData::Instance().CurrentOpenChestTurn; keys > 0; --keys)
        if (ChestItem* chest = FirstClosed()) chest->OnClick();
}

// --- what may be inside -------------------------------------------------------------------------------------------

// The one who waits behind the lids, or any who might.
static int HeroInside() {
    // Above 1 leaves out the heroes 0 and 1, who have kinds of their own, and the -1 of prizes
    // without a hero.
    for (const Prize& prize : GameData::Instance().Result.prizes)
        if (prize.newHero > 1) return prize.newHero;
    return BattleResult::AnyOtherHero();
}

// Whoever had a hero before gets gems instead.
static std::string HeroOrGems(int hero) {
    const std::vector<Prize>& closed = GameData::Instance().Result.prizes;
    // A hero in a closed chest is owned since the draw, so ownership alone would show gems where
    // he is waiting; the closed prizes are asked first. With hero -1 the search finds any prize
    // that has no hero, which is why the number is checked as well.
    const bool isNew = std::ranges::find(closed, hero, &Prize::newHero) != closed.end() ||
                       !ReadWriteDataHero::Instance().IsHeroOwned(hero);
    return hero >= 0 && isNew ? "hero_" + std::to_string(hero) : "gem";
}

constexpr int kKinds = LuckyChestParameter::kKinds;

static std::string PictureOf(int kind) {
    // One picture for each kind. The empty ones, 0, 12 and 13, depend on who is owned and are
    // worked out below.
    static constexpr const char* pictures[kKinds] = {
        "",     "hero_offer", "hero_1_max", "hero_2_max", "gem", "gem", "gem",       "pw_0",
        "pw_1", "pw_2",       "pw_3",       "pw_1",       "",    "",    "hero_offer"};
    if (kind == 0) return HeroOrGems(HeroInside());
    return kind == 12 || kind == 13 ? HeroOrGems(kind - 12) : pictures[kind];
}

// From the least to the most that any key of this battle can bring.
static std::string AmountOf(std::span<const std::string> pictures, const std::string& picture) {
    constexpr int kTurns = 3;  // keys that one has, and those of two offers
    const LuckyChestParameter& table = LuckyChestParameter::Instance();
    int least = 0, most = 0;
    for (int kind = 0; kind < int(pictures.size()); ++kind)
        for (int turn = 0; turn < kTurns; ++turn) {
            // Rates are added up, so a kind that doesn't rise above the one before has no share in
            // that round, and its value mustn't widen the range.
            const int before = kind > 0 ? table.GetChestRate(kind - 1, turn) : 0;
            if (pictures[size_t(kind)] != picture || table.GetChestRate(kind, turn) <= before) continue;
            const int value = table.GetChestValue(kind, turn);
            // most is 0 until a first value is found, which then starts both ends. Values of 20,
            // 50 and 30 give "20-50"; a single value is written once.
            least = most == 0 ? value : std::min(least, value);
            most = std::max(most, value);
        }
    return least == most ? std::to_string(most) : std::to_string(least) + "-" + std::to_string(most);
}

void PreviewRewardGroupController::InitListPreviewItems() {
    std::array<std::string, kKinds> pictures;
    // Worked out once for all kinds, because HeroInside may pick at random: asked again, it could
    // name somebody else, and the comparison with pictures[0] below would fail.
    for (int kind = 0; kind < kKinds; ++kind) pictures[size_t(kind)] = PictureOf(kind);
    std::vector<std::string> shown;
    for (const int kind : LuckyChestParameter::Instance().GetListItemsPreview())
        if (std::ranges::find(shown, pictures.at(size_t(kind))) == shown.end())
            shown.push_back(pictures[size_t(kind)]);
    for (size_t i = 0; i < listItem.size(); ++i) {
        Text& quantity = *listItemQuantity.at(i);
        // Hides the whole place, not just its number, when there are fewer pictures than places.
        quantity.transform().Parent()->object().SetActive(i < shown.size());
        if (i >= shown.size()) continue;
        sizes.Show(shown[i], *listItem[i]);
        // Wren and Pip wait in chests of their own, anybody else seldom does.
        const bool isHero = shown[i].starts_with("hero"), isAny = shown[i] == pictures[0];
        // A hero has no amount. The one of kind 0 is marked as rare, and other heroes have no
        // words beneath them.
        quantity.object().SetActive(!isHero || isAny);
        quantity.text = isHero ? GameTools::GetLocalization("RARE") : AmountOf(pictures, shown[i]);
    }
}

// --- the introduction ---------------------------------------------------------------------------------------------

void LuckyChestIntroPopupController::Init() {
    SetActive(true);
    description->text = ScreenTexts::Shown(Message(descriptionsKey.at(currentStep)));
    for (size_t i = 0; i < turns.size(); ++i) turns[i]->SetActive(i == currentStep);
}

void LuckyChestIntroPopupController::OnClickButtonNext() {
    // Taps after the last step do nothing, so the end is told once. With three descriptions, two
    // taps turn the page and the third ends it.
    if (currentStep >= descriptionsKey.size()) return;
    if (++currentStep < descriptionsKey.size())
        Init();
    else
        OnShowDescriptionComplete.Dispatch();
}

// --- the popup ----------------------------------------------------------------------------------------------------

void EndGameRewardPopupController::OnCreate() {
    GameData::Instance().OnOpenChestTurnChange.Add(*this,
                                                   &EndGameRewardPopupController::OnOpenChestTurnChange);
}

void EndGameRewardPopupController::Init() {
    constexpr float kSecondsToGrow = 0.6f;
    OpenWithScaleAnimation();
    // Called by hand for the keys that are there already. It has to come before the preview, which
    // looks into the filled chests.
    OnOpenChestTurnChange();
    previewRewardGroupController->InitListPreviewItems();
    // Kept away until the popup has grown and the lesson has had its chance.
    ShowButtons(false);
    CustomInvoke(&EndGameRewardPopupController::GiveLesson, kSecondsToGrow);
}

void EndGameRewardPopupController::ShowButtons(bool shown) {
    continueGroup->SetActive(shown);
    autoOpenChestButton->SetActive(shown);
}

void EndGameRewardPopupController::GiveLesson() {
    tutorialOpenLuckyChest->CheckCondition();
    // If the lesson is shown, the buttons stay hidden for now, so that the player can't go on past
    // it.
    if (!tutorialOpenLuckyChest->showed) EnableContinueGroup();
}

static void Beckon(Animator& animator, bool on) { animator.Play(on ? "Beckon" : "Rest"); }

void EndGameRewardPopupController::OnOpenChestTurnChange() {
    GameData& battle = GameData::Instance();
    battle.Result.FillChests();
    for (size_t i = 0; i < listCountObject.size(); ++i)
        listCountObject[i]->color = int(i) < battle.CurrentOpenChestTurn ? Color() : usedKey;
    // A key alone isn't enough: there must be a lid left to open. One of the two buttons beckons,
    // depending on this.
    const bool canOpen = battle.isAvailableOpenChestTurn() && chestGroupController->FirstClosed();
    autoOpenChestButton->interactable = canOpen;
    Beckon(*autoOpenAnimator, canOpen);
    Beckon(*continueAnimator, !canOpen);
    tutorialOpenLuckyChest->SetTutorialPassed();  // whichever chest it was
    if (!battle.isAvailableOpenChestTurn()) return;
    // With keys in hand, an earlier refusal or wish to leave no longer counts, so new keys can be
    // offered once these are used.
    isDeclined = isGoingOn = false;
    // An open offer here means that its keys have just come.
    if (!chestOfferController->object().IsActive()) return;
    chestOfferController->Close();
    previewRewardGroupController->InitListPreviewItems();  // whoever has come out of a chest isn't in another
}

// --- more keys ----------------------------------------------------------------------------------------------------

// Only once the player wants more, or wants to go: until then he looks at what was in the chests.
bool EndGameRewardPopupController::OfferKeys() {
    // Keys are of no use without a closed chest, even if an offer is left.
    if (!GameData::Instance().isAvailableOpenChestOffer() || !chestGroupController->FirstClosed())
        return false;
    EnableContinueGroup();
    chestOfferController->Init();
    return true;
}

void EndGameRewardPopupController::AskForKeys() {
    if (!OfferKeys()) Tell(Message::NoKeyLeft);
}

void EndGameRewardPopupController::Decline() {
    // Remembered so that DoContinue doesn't open the same offer again. If the offer came up on the
    // way out, the way out goes on.
    isDeclined = true;
    chestOfferController->Close();
    if (isGoingOn) DoContinue();
}

bool EndGameRewardPopupController::GoBack() {
    // Cleared before Decline, which would otherwise leave the popup; going back closes just the
    // offer.
    isGoingOn = false;
    if (chestOfferController->object().IsActive()) Decline();
    return true;
}

// --- the way on ---------------------------------------------------------------------------------------------------

void EndGameRewardPopupController::Continue() {
    constexpr float kSecondsToLook = 2;
    // Read before the chests are opened, as using the keys turns the button off.
    const bool canOpen = autoOpenChestButton->interactable;
    if (canOpen) AutoOpen();
    // Set after AutoOpen, because each key spent while others remain clears it.
    isGoingOn = true;
    canOpen ? CustomInvoke(&EndGameRewardPopupController::DoContinue, kSecondsToLook) : DoContinue();
}

// Nobody who has just come out of a chest is taken away from under the player's finger, and nobody leaves without having
// been offered keys.
void EndGameRewardPopupController::DoContinue() {
    // A second tap may come while a call is still pending; without this the player could be sent
    // on twice.
    CustomCancelInvoke(&EndGameRewardPopupController::DoContinue);
    StoreDoor* store = StoreDoor::Existing();
    // Looks again every 0.3 seconds until the store's offer and the greeting are gone.
    if ((store && store->IsOffering()) || SceneObject::FindFirst<HeroGreetingController>())
        return CustomInvoke(&EndGameRewardPopupController::DoContinue, 0.3f);
    // When keys are offered the way ends here for now: Decline takes it up again, and after new
    // keys the player has to tap once more.
    if (isDeclined || !OfferKeys()) onContinue.Invoke();
}

// --- who was inside -----------------------------------------------------------------------------------------------

void HeroGreetingController::Greet(int hero) {
    // Several chests can open at once. Whoever comes while a greeting is open waits in line, and
    // the first to come is the first to be greeted.
    waiting.push_back(hero);
    if (!object().IsActive()) GreetNext();
}

void HeroGreetingController::GreetNext() {
    if (waiting.empty()) return;
    const int hero = waiting.front();
    waiting.erase(waiting.begin());
    const HeroDescription& words = HeroDescription::Instance();
    title->text = words.GetHeroName(hero);
    sentence->text = Format(GameTools::GetLocalization("HERO_STAYS"), title->text) + "\n" +
                     words.GetHeroShortDescription(hero);
    figure->figure.SetFigure(&Figure::Load("hero_" + std::to_string(hero)));
    // The last sibling is drawn over the others, so the greeting lies above popups that were
    // opened earlier.
    transform().SetAsLastSibling();
    OpenWithScaleAnimation();
}

RECORD(PrizeSizes) { FIELDS(hero, gem, item); }
COMPONENT(ChestItem, ButtonController) {
    FIELDS(button, animatorChest, rewardImage, rewardValueText, sizes, timeToOpen, onNoKey);
}
COMPONENT(ChestGroupController) { FIELDS(listChestItems); }
COMPONENT(PreviewRewardGroupController) { FIELDS(listItem, listItemQuantity, sizes); }
COMPONENT(LuckyChestIntroPopupController) {
    FIELDS(OnShowDescriptionComplete, descriptionsKey, description, turns);
    CALLS(Init, OnClickButtonNext, Close);
}
COMPONENT(EndGameRewardPopupController, GameplayPopupController) {
    FIELDS(chestGroupController, chestOfferController, previewRewardGroupController, listCountObject, usedKey,
           continueGroup, autoOpenChestButton, continueAnimator, autoOpenAnimator, tutorialOpenLuckyChest,
           onContinue);
    CALLS(EnableContinueGroup, AutoOpen, AskForKeys, Decline, Continue);
}
COMPONENT(HeroGreetingController, GameplayPopupController) { FIELDS(title, sentence, figure); }

}  // namespace varnholt
