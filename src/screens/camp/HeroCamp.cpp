/*
 * Runs the hero screen: the list of heroes, the chosen one's level, skills, pet and avatar, and
 * the buttons that buy him or raise his level for gems. Choosing a list button stores its hero in
 * currentHeroID, and the panels are then redrawn from that id and the save data, so the id has to
 * be set before a refresh. A purchase goes through BuyForGems, whose callback reports it, changes
 * the save and plays the effects. The screen and the list also listen to the save's events, to
 * redraw after changes.
 */
#include "screens/camp/HeroCamp.h"

#include <algorithm>

#include "app/GameTools.h"
#include "app/LifetimeCanvas.h"
#include "app/Localization.h"
#include "app/ScenePopups.h"
#include "app/ScreenTexts.h"
#include "app/UISoundManager.h"
#include "battle/Chests.h"
#include "data/Heroes.h"
#include "data/Texts.h"
#include "runtime/base/Format.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/ui/Interface.h"
#include "save/Currencies.h"
#include "save/Flags.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "save/Prices.h"
#include "screens/Badges.h"
#include "screens/camp/HeroSkills.h"
#include "screens/camp/HeroStats.h"
#include "screens/camp/Pets.h"
#include "screens/tutorial/WorldMapTutorial.h"
#include "screens/WorldMap.h"
#include "services/BuyForGems.h"
#include "services/CloudSaver.h"
#include "services/Services.h"

namespace varnholt {

static int Gems() { return ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(); }
static int LastMap() { return ReadWriteDataMap::Instance().GetMapIDUnlocked() + 1; }  // from 1

// --- the whole screen --------------------------------------------------------------------------------------------

void HeroCampPopupController::OnCreate() {
    instance = this;
    Heroes().OnBuyNewHero.Add(*this, &HeroCampPopupController::NewHeroCame);
}

// OnInitEvent belongs to this entrance alone; a caller that goes straight to OpenFor opens the
// screen without raising it.
void HeroCampPopupController::Init() {
    constexpr int kHumbert = 2;  // everybody has him
    OpenFor(kHumbert);
    OnInitEvent.Dispatch();
}

void HeroCampPopupController::OpenFor(int heroID) {
    OpenWithScaleAnimation();
    transform().SetAsLastSibling();
    // Sorting comes before choosing, because the selection mark is placed by the chosen button's
    // transform and sorting can move that button.
    selectHeroButtonGroupController->PutOwnedFirst();
    ChooseDefaultHero(heroID);
    SendEventOpenPanel();
}

void HeroCampPopupController::SendEventOpenPanel() const {
    Analytics().SendEvent_OpenHeroCamp(Gems(), LastMap());
}

void HeroCampPopupController::CloseWithScaleAnimation() {
    GameplayPopupController::CloseWithScaleAnimation();
    HideSelectedHeroImage();
    // While the world map tutorial is unfinished, closing this screen is one of its steps and
    // moves it on.
    if (!ReadWriteDataTutorial::Instance().GetTutorialStatus(ReadWriteDataTutorial::TUTORIAL_ID_WORLD_MAP))
        WorldMapManager::Instance().WorldMapTutorial().NextStep();
    // The backup is asked for on leaving; the buying and levelling code below does not ask for one
    // itself.
    Services().DataCloudSaver().AutoBackUpData();
}

void HeroCampPopupController::ChooseDefaultHero(int heroID) {
    selectHeroButtonGroupController->AutoChoseHero(heroID);
}

// Redraws everything that depends on currentHeroID. The last call renews only levels and locks in
// the list and selects nobody, so it does not lead back here through Select.
void HeroCampPopupController::RefreshHeroInformation() {
    heroLevelInformation->Init(currentHeroID, Heroes().GetCurrentHeroLevel(currentHeroID));
    heroSkillGroupController->Init(currentHeroID);
    upgradeNBuyGroupController->RefreshStatus();
    heroActionAvatarGroupController->ShowSelectedHeroActionAvatar(currentHeroID);
    TryToShowPetInfor();
    selectHeroButtonGroupController->Init();
}

void HeroCampPopupController::NewHeroCame() {
    // The listener stays on while the screen is closed. Nothing is lost by skipping the redraw
    // then, since the next opening selects a hero and redraws anyway.
    if (isOpen) RefreshHeroInformation();
}

void HeroCampPopupController::ShowUnlockEffect(int heroID) {
    // One animator serves the whole list, so it is moved onto the hero's button before it is
    // triggered.
    for (const auto& button : selectHeroButtonGroupController->listSelectHeroButton)
        if (button->heroID == heroID)
            unlockedEffectAnimator->transform().SetPosition(button->transform().Position());
    unlockedEffectAnimator->SetTrigger("Effect");
}

// Where his price was there is now that of his next level, so until he is greeted nobody hears a tap.
Routine HeroCampPopupController::Greet(int heroID) {
    // Taps rest for 0.8 seconds in all: 0.6 until the greeting is called and 0.2 more while it
    // comes up.
    constexpr float kLockDropsOff = 0.6f, kMoment = 0.2f;
    Interface::Rest(kLockDropsOff + kMoment);
    co_await RealSeconds{kLockDropsOff};
    ScenePopups::Of<HeroGreetingController>().Greet(heroID);
}

void HeroCampPopupController::ShowSelectedHeroImage(Transform& target) {
    selectedHeroImage->SetActive(true);
    selectedHeroImage->Init(target);
}

// --- the list of heroes --------------------------------------------------------------------------------------------

void SelectHeroButtonController::OnCreate() {
    portrait->sprite = Sprite::Load(Format("HeroesMiniAvatar/mini_avatar_hero_{0}", heroID));
}

void SelectHeroButtonController::OnClick() {
    ButtonController::OnClick();
    Select();
}

// Shared by a tap and by AutoChoseHero, which calls it directly and so skips the base class's
// click handling. The id is stored first because the refresh, and the buying group within it, read
// it from the screen.
void SelectHeroButtonController::Select() {
    HeroCampPopupController& camp = HeroCampPopupController::Instance();
    camp.currentHeroID = heroID;
    camp.ShowSelectedHeroImage(transform());
    camp.RefreshHeroInformation();
}

void SelectHeroButtonController::UpdateHeroLevel() {
    constexpr Color kAway{0.55f, 0.52f, 0.57f, 1};
    const bool owned = Heroes().IsHeroOwned(heroID);
    // Levels are saved from 0 and shown from 1, so a saved 4 reads "5". The text is set for a hero
    // not owned too, but stays hidden behind the lock.
    heroLevel->text = std::to_string(Heroes().GetCurrentHeroLevel(heroID) + 1);
    heroLevel->SetActive(owned);
    lockImage->SetActive(!owned);
    portrait->color = owned ? Color{} : kAway;
}

void SelectHeroButtonController::UpdateNotifyHeroSkill() {
    generalNotify->TryShowNotify(NotifyHeroCamp::CallsFor(heroID));
}

void SelectHeroButtonGroupController::OnStart() {
    // The first pass is made by hand; afterwards each of these events checks the whole list again.
    UpdateNotify();
    using Self = SelectHeroButtonGroupController;
    Heroes().OnSkillPointChangeEvent.Add(*this, &Self::UpdateNotify);
    Heroes().OnHeroLevelChangeEvent.Add(*this, &Self::UpdateNotify);
    Heroes().OnBuyNewHero.Add(*this, &Self::UpdateNotify);
    ReadWriteDataPlayerCurrency::Instance().OnGemChangeEvent.Add(*this, &Self::UpdateNotify);
}

void SelectHeroButtonGroupController::AutoChoseHero(int heroID) {
    // An id without a button selects nobody, and the screen keeps the hero it had.
    for (const auto& button : listSelectHeroButton)
        if (button->heroID == heroID) button->Select();
}

void SelectHeroButtonGroupController::Init() {
    for (const auto& button : listSelectHeroButton) button->UpdateHeroLevel();
}

void SelectHeroButtonGroupController::UpdateNotify() {
    for (const auto& button : listSelectHeroButton) button->UpdateNotifyHeroSkill();
}

void SelectHeroButtonGroupController::PutOwnedFirst() {
    // Two passes share one counter: the owned heroes take the first places and the others follow,
    // each group in list order. With heroes 0 to 3 in the list and 0 and 2 owned, the order
    // becomes 0, 2, 1, 3. The list itself is not reordered, so repeating this gives the same
    // result.
    int place = 0;
    for (const bool owned : {true, false})
        for (const auto& button : listSelectHeroButton)
            if (Heroes().IsHeroOwned(button->heroID) == owned) button->transform().SetSiblingIndex(place++);
}

void HeroActionAvatarGroupController::ShowSelectedHeroActionAvatar(int heroID) {
    // A negative id counts as found from the start, so no template is loaded for it.
    bool found = heroID < 0;
    for (const auto& avatar : listHeroActionAvatar) {
        // The loop does not stop at a match, because the avatars after it still have to be
        // switched off.
        avatar->SetActive(avatar->HeroID() == heroID);
        found = found || avatar->HeroID() == heroID;
    }
    if (found) return;
    // Reached the first time a hero is shown. His copy is made under the holder and kept in the
    // list, so later calls just switch it on and off. Without Init he would not be recognised by
    // his id, and without the list entry he would be loaded again.
    const SceneObject& source =
        Template::Load(Format("HeroCamp/MiniActionAvatars/action_avatar_hero_{0}", heroID));
    auto& avatar =
        *SceneObject::Copy(source, heroActionAvatarHolder).GetComponent<HeroActionAvatarController>();
    avatar.Init(heroID);
    listHeroActionAvatar.emplace_back(avatar);
}

// --- buying ----------------------------------------------------------------------------------------------------------

void UpgradeNBuyGroupController::RefreshStatus() {
    const int hero = HeroCampPopupController::Instance().currentHeroID;
    const UnlockHeroParameter& ways = UnlockHeroParameter::Instance();
    // Exactly one of the three buttons is shown: the upgrade for an owned hero, the purchase for
    // one sold for gems, and the lock for the rest. Prices are looked up only in the case that
    // needs them.
    const bool owned = Heroes().IsHeroOwned(hero), forSale = !owned && ways.IsHeroUnlockByGem(hero);
    upgradeButtonController->SetActive(owned);
    if (owned) upgradeButtonController->Refresh(hero);
    buyButtonController->SetActive(forSale);
    if (forSale) buyButtonController->InitBuyPriceGem(ways.GetGemAmountToUnlockHero(hero));
    lockButton->SetActive(!owned && !forSale);
}

void UpgradeNBuyGroupController::TellTheWay() {
    const int hero = HeroCampPopupController::Instance().currentHeroID;
    // The map named is one below the unlocking id, so an id of 5 gives MAP_NAME_4.
    const int map = UnlockHeroParameter::Instance().GetMapIDToUnlockHero(hero) - 1;
    LifetimeCanvas::Instance().notifyPopupController->Init(
        Format(ScreenTexts::Shown(Message::HeroIsInAChest), HeroDescription::Instance().GetHeroName(hero),
               GameTools::GetLocalization(Format("MAP_NAME_{0}", map))));
}

void BuyButtonController::OnClick() {
    ButtonController::OnClick();
    Analytics().SendEvent_ClickButtonBuyHero();
    const int hero = HeroCampPopupController::Instance().currentHeroID;
    const UnlockHeroParameter& ways = UnlockHeroParameter::Instance();
    // Asked again at the tap, before a price is read or gems are touched. The click has been
    // reported by then, whether or not a purchase follows.
    if (!ways.IsHeroUnlockByGem(hero) || Heroes().IsHeroOwned(hero)) return;
    const int price = ways.GetGemAmountToUnlockHero(hero);
    // The lambda refers to hero and price in this call, so it has to run before OnClick returns.
    BuyForGems(price, [&] { BuyHeroByGem(hero, price); });
}

void BuyButtonController::BuyHeroByGem(int heroID, int price) {
    Log::Info("Đã đủ Gem để mua, Process Buy");
    // The gems are already paid here, so adding the price gives the balance before: 200 left after
    // a price of 300 is reported as 500 and 200. The number of owned heroes is read before
    // UnlockHero and does not yet include the new one.
    Analytics().SendEvent_BoughtHero(heroID, HeroDescription::Instance().GetHeroName(heroID), Gems() + price,
                                     Gems(), LastMap(), Heroes().GetHeroOwnedAmount());
    // No redraw is called here; that is left to NewHeroCame, which listens for a new hero.
    Heroes().UnlockHero(heroID);
    HeroCampPopupController& camp = HeroCampPopupController::Instance();
    camp.ShowUnlockEffect(heroID);
    Ref(camp.heroActionAvatarGroupController->GetComponentInChildren<Animator>())->SetTrigger("Effect");
    camp.ShowLevelUpEffect();
    UISoundManager::Instance().PlayBuySuccess();
    camp.Greet(heroID);
}

// --- the next level ----------------------------------------------------------------------------------------

namespace HeroCamp {

void UpgradeButtonController::Refresh(int heroID) {
    // At the top level the button stays in view but takes no taps, and price and gem disappear.
    // The price is not even asked for, as there is no next level to pay for.
    const bool top = Heroes().IsReachMaxLevel(heroID);
    Ensure<Button>().interactable = !top;
    statusText->text = ScreenTexts::Shown(top ? Message::TopLevel : Message::LevelUp);
    upgradePriceText->SetActive(!top);
    miniGem->SetActive(!top);
    if (!top)
        upgradePriceText->text = std::to_string(HeroesLevelGemCalculator::GetGemAmountToLevelUp(heroID));
}

void UpgradeButtonController::OnClick() {
    ButtonController::OnClick();
    const int hero = HeroCampPopupController::Instance().currentHeroID;
    // This check must stay ahead of the price, which is meant for a hero who can still rise.
    if (Heroes().IsReachMaxLevel(hero)) return Log::Info("Không thể nâng cấp thêm");
    const int price = HeroesLevelGemCalculator::GetGemAmountToLevelUp(hero);
    BuyForGems(price, [&] { LevelUpHero(hero, price); });
}

void UpgradeButtonController::SendEventUpgradeHeroLevel(int heroID, int price) const {
    // The event is sent before the level rises, hence the 2: one for the step to come and one
    // because levels are saved from 0. A saved 3 is shown as 4, and the report names the new
    // level, 5.
    Analytics().SendEvent_UpgradeHeroLevel(HeroDescription::Instance().GetHeroName(heroID), Gems() + price,
                                           Gems(), Heroes().GetCurrentHeroLevel(heroID) + 2, LastMap(),
                                           Heroes().GetHeroOwnedAmount());
}

void UpgradeButtonController::LevelUpHero(int heroID, int price) {
    // Has to come before LevelUp; after it, the level in the report would be one too high.
    SendEventUpgradeHeroLevel(heroID, price);
    Heroes().LevelUp(heroID);
    HeroCampPopupController::Instance().heroLevelInformation->DisplayLevelUpHero();
    UISoundManager::Instance().PlayUpgradeSuccess();
    // Comes after LevelUp, so whatever it sets off reads the new level.
    Heroes().OnLevelChange(true);
}

}  // namespace HeroCamp

// --- data --------------------------------------------------------------------------------------------------

COMPONENT(HeroCampPopupController, GameplayPopupController) {
    Single<&HeroCampPopupController::Instance>();
    FIELDS(OnInitEvent, heroLevelInformation, heroSkillGroupController, selectHeroButtonGroupController,
           selectedHeroImage, upgradeNBuyGroupController, heroActionAvatarGroupController,
           petActionAvatarGroupController, ultimateUpgradePopupController, unlockedEffectAnimator,
           levelUpAnimator);
    CALLS(ChooseDefaultHero);
}
COMPONENT(SelectHeroButtonController, ButtonController) {
    FIELDS(heroID, heroLevel, portrait, lockImage, generalNotify);
}
COMPONENT(SelectHeroButtonGroupController) { FIELDS(listSelectHeroButton); }
COMPONENT(HeroActionAvatarController) {}
// listHeroActionAvatar is not among the fields, since ShowSelectedHeroActionAvatar fills it as
// heroes are first shown.
COMPONENT(HeroActionAvatarGroupController) { FIELDS(heroActionAvatarHolder); }
// Adds no fields of its own; the holder comes with the base named here.
COMPONENT(PetActionAvatarGroupController, HeroActionAvatarGroupController) {}
COMPONENT(BuyButtonController, ButtonController) { FIELDS(buyValue_Gem); }
COMPONENT(HeroCamp::UpgradeButtonController, ButtonController) {
    FIELDS(statusText, upgradePriceText, miniGem);
}
COMPONENT(UpgradeNBuyGroupController) {
    FIELDS(upgradeButtonController, buyButtonController, lockButton);
    CALLS(TellTheWay);
}

}  // namespace varnholt
