/*
 * Fills the places of a line-up from a list of hero buttons. A tap on a button runs through Choose
 * to ChooseHero, which takes the first free slot; a tap on a slot clears the slot, its entry and
 * the button's mark. Both then save listHeroesIDSelected, the state that slots, buttons and battle
 * share. InitHeroesSlot has to run before InitListHeroToSelect, because it links the slots to
 * their group and empties them, and the latter puts the saved heroes in.
 */
#include "screens/HeroLineUp.h"

#include <algorithm>

#include "app/GameTools.h"
#include "app/MiddleDelivery.h"
#include "app/ScenePopups.h"
#include "app/Tournament.h"
#include "app/UISoundManager.h"
#include "data/Heroes.h"
#include "data/Texts.h"
#include "runtime/base/Format.h"
#include "runtime/scene/Describe.h"
#include "save/Flags.h"
#include "save/Heroes.h"
#include "screens/camp/HeroCamp.h"
#include "screens/LevelSelect.h"
#include "services/Services.h"

namespace varnholt {

static constexpr Color kAway{0.55f, 0.52f, 0.57f, 1};  // of heroes who don't come along

// Levels are stored from 0 and shown from 1, so a stored 4 reads "5".
static std::string ShownLevel(int heroID) {
    return std::to_string(ReadWriteDataHero::Instance().GetCurrentHeroLevel(heroID) + 1);
}

// --- all together ----------------------------------------------------------------------------------------------

void HeroesInputGroupController::BringChosen(int most) const {
    MiddleDelivery::Instance().ClearListHeroID();
    const std::vector<int>& chosen = heroesSelectedController->listHeroesIDSelected;
    // Positions are counted, not heroes: of {4, -1, 7} with a limit of 2 only hero 4 goes, since 7
    // stands in the third place. A hero waiting in a closed slot stays at home in the same way.
    for (size_t i = 0; i < std::min(chosen.size(), size_t(most)); ++i)
        if (chosen[i] >= 0) MiddleDelivery::Instance().AddHeroIDToList(chosen[i]);
}

void HeroesInputGroupController::RememberChosen() const {
    // Saved with its gaps and with those who wait in closed slots, so that they aren't forgotten
    // on a map with less room.
    ReadWriteDataHeroPrepare::Instance().Save(heroesSelectedController->listHeroesIDSelected);
}

void HeroesInputGroupController::Leave() const {
    RememberChosen();
    if (askToBuyHeroPopupController->isOpen) askToBuyHeroPopupController->CloseWithScaleAnimation();
}

// --- the places ------------------------------------------------------------------------------------------------

void HeroSlotController::OnCreate() {
    button = GetComponent<Button>();
    button->interactable = false;
}

void HeroSlotController::InitHeroSlot(int newSlot, int newHeroID) {
    slot = newSlot;
    heroID = newHeroID;
    IsInitValue = true;
    button->interactable = true;
    SetHeroAvatar();
    SetHeroLevel();
    // Only a map's preparation has this popup. Without it the line-up is the cup's, the one place
    // where the blessed hero's booster may show.
    const bool isCup = !heroesInputGroupController->heroesSelectedController->mapLevelSelectPopupController;
    boosterObj->SetActive(isCup && heroID == GameTools::blessedHeroId);
    emptyView->SetActive(false);
    HopIn();
}

void HeroSlotController::HopIn() {
    // It has to go off first: switching on a view that is already active would change nothing.
    filledView->SetActive(false);
    filledView->SetActive(true);
}

void HeroSlotController::SetHeroAvatar() {
    image->sprite = Sprite::Load(Format("HeroesAvatar/avatar_hero_{0}", heroID));
}

void HeroSlotController::SetHeroLevel() { heroLevelText->text = ShownLevel(heroID); }

void HeroSlotController::ViewUnChoose() {
    // heroID keeps its old value here, so it means something only while IsInitValue is true.
    // SetDefaultValue resets it as well.
    IsInitValue = false;
    button->interactable = false;
    heroLevelText->text.clear();
    filledView->SetActive(false);
    emptyView->SetActive(!isClosed);
}

void HeroSlotController::SetClosed(bool closed) {
    isClosed = closed;
    closedView->SetActive(closed);
    emptyView->SetActive(!closed);
}

void HeroSlotController::SetDefaultValue() {
    heroID = -1;
    ViewUnChoose();
}

void HeroSlotController::OnClick() {
    ButtonController::OnClick();
    if (!IsInitValue) return;
    heroesInputGroupController->heroesSelectedController->UnChooseHero(slot);
    heroesInputGroupController->heroesSelectController->UnChooseHero(heroID);
    // This comes after the slot's entry was set to -1; saved any earlier, the hero sent back would
    // be there again next time.
    heroesInputGroupController->RememberChosen();
    ViewUnChoose();
}

void HeroesSelectedGroupController::OnStart() {
    ReadWriteDataHero& heroes = ReadWriteDataHero::Instance();
    heroes.OnBuyNewHero.Add(*this, &HeroesSelectedGroupController::UpdateHeroes);
    heroes.OnHeroLevelChangeEvent.Add(*this, &HeroesSelectedGroupController::UpdateHeroes);
}

void HeroesSelectedGroupController::UpdateHeroes() {
    // Beyond the levels this unlocks the button of a hero just bought and moves it up among the
    // owned ones.
    heroesInputGroupController->heroesSelectController->UpdateButtonsStatus();
    for (const auto& slot : listHeroesSlot)
        if (slot->IsInitValue) slot->SetHeroLevel();
}

void HeroesSelectedGroupController::InitHeroesSlot() {
    maxHeroCanBring = 3;
    InitDefaultValue();
    for (int i = 0; i < int(listHeroesSlot.size()); ++i)
        i < maxHeroCanBring ? listHeroesSlot[size_t(i)]->Show() : listHeroesSlot[size_t(i)]->Hide();
}

void HeroesSelectedGroupController::CloseSlots(int first) {
    // CloseSlots(2) leaves the slots 0 and 1 open and closes the third. Do this before the saved
    // heroes are put in, because the choice of a slot goes by isClosed.
    for (int i = 0; i < int(listHeroesSlot.size()); ++i) listHeroesSlot[size_t(i)]->SetClosed(i >= first);
}

void HeroesSelectedGroupController::InitDefaultValue() {
    for (size_t i = 0; i < listHeroesSlot.size(); ++i) {
        listHeroesSlot[i]->Init(*heroesInputGroupController);
        listHeroesSlot[i]->SetDefaultValue();
        listHeroesIDSelected[i] = -1;
    }
}

void HeroesSelectedGroupController::ChooseHero(int heroID) {
    const int slot = GetAvailableSlot();
    if (slot < 0) return;
    // His old entry goes before the new one is written, so that he is in the list only once: {4,
    // -1, 5} with 5 moving to slot 1 becomes {4, 5, -1}.
    std::ranges::replace(listHeroesIDSelected, heroID, -1);  // he may have waited for a map with more room
    listHeroesSlot[size_t(slot)]->InitHeroSlot(slot, heroID);
    listHeroesIDSelected[size_t(slot)] = heroID;
    if (mapLevelSelectPopupController) mapLevelSelectPopupController->OnChooseHero();
}

// A hidden slot would pass as free here. OnClick and InitSavedValue therefore ask IsFullSlot
// first, which doesn't count hidden ones as room.
int HeroesSelectedGroupController::GetAvailableSlot() const {
    const auto free = std::ranges::find_if(
        listHeroesSlot, [](const auto& slot) { return !slot->IsInitValue && !slot->isClosed; });
    return free == listHeroesSlot.end() ? -1 : int(free - listHeroesSlot.begin());
}

bool HeroesSelectedGroupController::IsFullSlot() const {
    // Full means that nobody else can be taken: closed and hidden slots count as full, so the
    // answer is also true when no slot is open at all.
    return std::ranges::all_of(listHeroesSlot, [](const auto& slot) {
        return slot->IsInitValue || slot->isClosed || !slot->object().IsActiveSelf();
    });
}

bool HeroesSelectedGroupController::IsChooseAtLeastOneHero() const {
    return std::ranges::any_of(listHeroesSlot, [](const auto& slot) { return slot->IsInitValue; });
}

// --- all heroes ------------------------------------------------------------------------------------------------

void HeroSelectButtonController::Init(int newHeroID, HeroesInputGroupController& group) {
    heroID = newHeroID;
    heroesInputGroupController = group;
    SetHeroAvatar();
    SetHeroLevel();
}

void HeroSelectButtonController::SetHeroAvatar() {
    image->sprite = Sprite::Load(Format("HeroesMiniAvatar/mini_avatar_hero_{0}", heroID));
}

void HeroSelectButtonController::SetHeroLevel() { heroLevelText->text = ShownLevel(heroID); }

void HeroSelectButtonController::Shade() {
    const bool canCome = ReadWriteDataHero::Instance().IsHeroOwned(heroID) && !Selected;
    image->color = canCome ? Color{} : kAway;
}

// Those that can come stand first.
void HeroSelectButtonController::UpdateStatus() {
    const bool owned = ReadWriteDataHero::Instance().IsHeroOwned(heroID);
    Shade();
    lockImage->SetActive(!owned);
    heroLevelText->SetActive(owned);
    // Each owned hero goes to the very front in turn, so the last one updated ends up first: owned
    // heroes 1, 2 and 3 stand as 3, 2, 1. UpdateButtonsStatus walks its own list and not the shown
    // order, so updating again gives the same result.
    transform().SetSiblingIndex(owned ? 0 : -1);
}

void HeroSelectButtonController::OnClick() {
    ButtonController::OnClick();
    HeroesInputGroupController& group = *heroesInputGroupController;
    if (!ReadWriteDataHero::Instance().IsHeroOwned(heroID)) {
        group.askToBuyHeroPopupController->Init(heroID);
        return;
    }
    // His button doesn't send a chosen hero back; that takes a tap on his slot. Nothing in the
    // line-up changes here.
    if (Selected || group.heroesSelectedController->IsFullSlot()) {
        ShowWhoCouldGo();
        return Ensure<Button>().refused();
    }
    Choose();
    // Saving is kept out of Choose because InitSavedValue calls that too, while it is still
    // reading the saved list; a half-filled list could then replace entries not yet read.
    group.RememberChosen();
    SendEvent_ChooseHero();
}

// His own place, or all that are taken: a tap there sends somebody back.
void HeroSelectButtonController::ShowWhoCouldGo() const {
    for (const auto& slot : heroesInputGroupController->heroesSelectedController->listHeroesSlot)
        if (slot->IsInitValue && (!Selected || slot->heroID == heroID)) slot->HopIn();
}

void HeroSelectButtonController::Choose() {
    // Needs a free slot: without one ChooseHero returns quietly, and the button would be marked as
    // chosen all the same.
    heroesInputGroupController->heroesSelectedController->ChooseHero(heroID);
    SetView(true);
}

// He stays where he is, so that a quick second tap hits nobody else.
void HeroSelectButtonController::SetView(bool isSelected) {
    Selected = isSelected;
    chosen->SetActive(isSelected);
    Shade();
}

void HeroSelectButtonController::SendEvent_ChooseHero() const {
    Analytics().SendEvent_ChooseHeroAtMapLevelSelect(HeroParameter::Instance().GetHeroName(heroID));
}

void HeroesSelectGroupController::InitListHeroToSelect() {
    // The buttons are made once. Later calls keep them and only bring their state up to date.
    if (listHeroToSelect.empty())
        for (const int id : HeroParameter::Instance().GetListHeroID()) {
            auto& button = SceneObject::Copy(*heroSelectButtonTemplate, listButtonParent)
                               .Ensure<HeroSelectButtonController>();
            button.object().name = Format("Hero_{0}", id);
            button.Init(id, *heroesInputGroupController);
            listHeroToSelect.push_back(button);
        }
    UpdateButtonsStatus();
    SetContentSize();
    // All marks go off before the saved heroes are put in. The other way round the slots would be
    // filled while no button showed it.
    SetDefaultValue();
    InitSavedValue();
}

void HeroesSelectGroupController::UpdateButtonsStatus() {
    for (const auto& button : listHeroToSelect) {
        button->UpdateStatus();
        button->SetHeroLevel();
    }
}

void HeroesSelectGroupController::SetContentSize() {
    // Locked heroes take up room as well: 10 buttons with a cellSize of 80 make 800.
    if (content) content->SetHeight(cellSize * float(listHeroToSelect.size()));
}

void HeroesSelectGroupController::SetDefaultValue() {
    for (const auto& button : listHeroToSelect) button->SetDefaultValue();
}

// One for whom this map has no room isn't seen, but keeps his place for the next.
void HeroesSelectGroupController::InitSavedValue() {
    HeroesSelectedGroupController& places = *heroesInputGroupController->heroesSelectedController;
    for (size_t position = 0; position < 3; ++position) {
        const int saved = ReadWriteDataHeroPrepare::Instance().GetListHeroIDSaved().at(position);
        for (const auto& button : listHeroToSelect) {
            // A hero who isn't owned is dropped. As ChooseHero takes the first free slot, gaps
            // close up: a saved {-1, 5, 7} with three open slots puts 5 into slot 0 and 7 into
            // slot 1.
            if (button->HeroID() != saved || !ReadWriteDataHero::Instance().IsHeroOwned(saved)) continue;
            if (places.IsFullSlot()) {
                // The open slots were filled from earlier positions, so this entry belongs to a
                // closed one. With two open slots a saved {5, 7, 9} keeps 9 in the third entry,
                // unseen.
                places.listHeroesIDSelected[position] = saved;
                continue;
            }
            button->Choose();
            button->SendEvent_ChooseHero();
        }
    }
    // This looks at the slots and not at the list, so a hero who merely waits doesn't count.
    if (!places.IsChooseAtLeastOneHero()) ChooseTheOnlyOne();
}

// A lesson asks for him first.
void HeroesSelectGroupController::ChooseTheOnlyOne() {
    using Lessons = ReadWriteDataTutorial;
    const std::vector<int> owned = ReadWriteDataHero::Instance().GetListHeroIDOwned();
    // With two or more heroes there is something to decide, and the slots stay empty for the
    // player.
    if (owned.size() != 1 || !Lessons::Instance().GetTutorialStatus(Lessons::TUTORIAL_ID_BRING_FIRST_HERO))
        return;
    // Nothing is saved at this point; the next choice, a hero sent back or Leave does that.
    for (const auto& button : listHeroToSelect)
        if (button->HeroID() == owned[0]) button->Choose();
}

void HeroesSelectGroupController::UnChooseHero(int heroID) {
    // Only the button changes here. The slot and its entry in the list are cleared by
    // HeroSlotController::OnClick.
    for (const auto& button : listHeroToSelect)
        if (button->HeroID() == heroID) button->SetView(false);
}

void AskToBuyHeroPopupController::Init(int heroID) {
    // Kept for GoToHeroCamp, which opens the camp at this hero. Before the first Init it is -1.
    currentHeroIDSelected = heroID;
    portrait->sprite = Sprite::Load(Format("HeroesAvatar/avatar_hero_{0}", heroID));
    heroName->text = HeroDescription::Instance().GetHeroName(heroID);
    OpenWithScaleAnimation();
}

void AskToBuyHeroPopupController::GoToHeroCamp() {
    UISoundManager::Instance().PlayClick();
    ScenePopups::Of<HeroCampPopupController>().OpenFor(currentHeroIDSelected);
    CloseWithScaleAnimation();
}

// --- data ------------------------------------------------------------------------------------------------------

COMPONENT(HeroesInputGroupController) {
    FIELDS(heroesSelectedController, heroesSelectController, askToBuyHeroPopupController);
}
COMPONENT(HeroSlotController, ButtonController) {
    FIELDS(filledView, emptyView, closedView, image, heroLevelText, boosterObj);
}
COMPONENT(HeroesSelectedGroupController) {
    FIELDS(mapLevelSelectPopupController, heroesInputGroupController, listHeroesSlot);
}
COMPONENT(HeroSelectButtonController, ButtonController) { FIELDS(image, heroLevelText, lockImage, chosen); }
COMPONENT(HeroesSelectGroupController) {
    FIELDS(heroesInputGroupController, heroSelectButtonTemplate, listButtonParent, cellSize, content);
}
COMPONENT(AskToBuyHeroPopupController, GameplayPopupController) {
    FIELDS(portrait, heroName);
    CALLS(GoToHeroCamp);
}

}  // namespace varnholt
