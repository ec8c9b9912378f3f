/*
 * Announces new enemies and tips during a battle with small cards, each of which opens a popup
 * that explains its subject. A manager's TryActivateButton puts up a card, which takes a free
 * place in the row and leaves after its lifetime or when tapped. A tap passes the card's id to the
 * matching popup, which pauses the battle while it is open. Showing a card and opening its popup
 * are reported to the analytics separately.
 */
#include "battle/NewCards.h"

#include "app/ScreenTexts.h"
#include "app/UISoundManager.h"
#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "battle/GameSpeedController.h"
#include "battle/UIRootController.h"
#include "data/Texts.h"
#include "runtime/scene/Describe.h"
#include "save/FirstMeetings.h"
#include "services/Analytics.h"
#include "services/Services.h"

namespace varnholt {

constexpr std::string_view kNewEnemy = "New Enemy", kNewTips = "New Tips";  // for the analytics

// --- what a card explains -----------------------------------------------------------------------------------------

void NewInformationPopup::OpenWithScaleAnimation() {
    // Opening pauses the battle and closing resumes it, so a popup opened this way has to be
    // closed by the counterpart below, or the battle stands still.
    GameplayPopupController::OpenWithScaleAnimation();
    GameplayManager::Instance().gameSpeedController->PauseGame();
}
void NewInformationPopup::CloseWithScaleAnimation() {
    GameplayPopupController::CloseWithScaleAnimation();
    GameplayManager::Instance().gameSpeedController->UnPauseGame();
}

void NewEnemyInformationPopup::Init(int enemyID) {
    const EnemyDescription& words = EnemyDescription::Instance();
    avatar->Show("enemy_" + std::to_string(enemyID));
    // Opens through the override above, so filling in a card's words also pauses the battle.
    OpenWithScaleAnimation();
    enemyName->text = words.GetEnemyName(enemyID);
    enemyDescription->text = ScreenTexts::WithoutMarks(words.GetEnemyDescription(enemyID));
    enemySpecialAbility->text = ScreenTexts::WithoutMarks(words.GetEnemySpecialAbility(enemyID));
    Analytics().SendEvent_OpenTipsPopup(kNewEnemy, enemyID);
}

void GameplayTipInformationPopup::Init(int tipID) {
    const GameplayTipsDescription& words = GameplayTipsDescription::Instance();
    OpenWithScaleAnimation();
    imageAvatar->sprite = Sprite::Load("NewTip/avatar_tip_" + std::to_string(tipID));
    tipName->text = words.GetName(tipID);
    tipDescription->text = ScreenTexts::WithoutMarks(words.GetDescription(tipID));
    Analytics().SendEvent_OpenTipsPopup(kNewTips, tipID);
}

// --- the cards ----------------------------------------------------------------------------------------------------

// The first place that no other card has. When all are taken, the oldest one leaves: a second row would lie
// on the road.
static int FindPlace(const std::vector<SceneObject*>& cards) {
    constexpr int kPlaces = 4;
    const auto placeOf = [](const SceneObject* card) {
        return Ref(card->GetComponent<NewInformationButton>())->place;
    };
    // Gaps are filled first: with cards at 0 and 2 the new one gets 1, and no card has to move
    // when another leaves.
    for (int place = 0; place < kPlaces; ++place)
        if (std::ranges::none_of(cards, [&](const SceneObject* card) { return placeOf(card) == place; }))
            return place;
    // Children are taken to be in the order they were added, so the front one is the oldest. Its
    // place is read before it is destroyed, and the new card takes it over.
    const int place = placeOf(cards.front());
    cards.front()->Destroy();
    return place;
}

void NewInformationButton::ShowButton(int newId, float buttonLifeTime) {
    constexpr float kWidth = 94;
    id = newId;
    // The new card is itself a child of this parent and so is in the list. Until this line its
    // place must not be one of 0 to 3, or FindPlace would count that one as taken.
    place = FindPlace(Ref(transform().Parent())->Children());
    // The row grows to the left: place 2 lies at x -188.
    transform().SetLocalPosition({-kWidth * float(place), 0});
    CustomInvoke(&NewInformationButton::HideButton, buttonLifeTime);
}

void NewInformationButton::HideButton() { object().Destroy(); }

void NewInformationButton::OnClick() {
    UISoundManager::Instance().PlayClick();
    // Once the game is over a tap still clicks, but opens nothing and leaves the card where it is.
    if (GameData::Instance().IsGameOver) return;
    // The popup needs the id kept in this object, so the card is destroyed only afterwards.
    ShowCard();
    HideButton();
}

void NewEnemyInformationButton::ShowCard() {
    Gameplay::UIRootController::Instance().NewEnemyInformationPopup().Init(id);
}
void NewTipInformationButton::ShowCard() {
    Gameplay::UIRootController::Instance().GameplayTipPopup().Init(id);
}

void NewEnemyInformationUIManager::TryActivateButton(int enemyId) {
    Show(enemyId).sprite = Sprite::Load("Preview/Enemies/p_enemy_" + std::to_string(enemyId));
    Analytics().SendEvent_ShowTipsButton(kNewEnemy, enemyId);
    UISoundManager::Instance().PlayNewEnemyButton();
}

void NewEnemyInformationUIManager::SetCardsSeen(bool seen) {
    // Both are switched together, since a card that is merely transparent could still be tapped.
    // The cards themselves stay and keep their places.
    const Ref group = cardsRoot->object().GetComponent<CanvasGroup>();
    group->alpha = seen ? 1 : 0;
    group->taps = seen;
}

void NewTipInformationUIManager::TryActivateButton(int tipID) {
    constexpr int kLamps = 5, kGold = 6;
    Image& icon = Show(tipID);
    // Only these two tips set a picture of their own here; for other ids the icon stays as Show
    // returned it.
    if (tipID == kLamps) icon.sprite = Sprite::Load("NewTip/icon_newtips_lives");
    if (tipID == kGold) icon.sprite = Sprite::Load("NewTip/icon_newtips_coin");
    Analytics().SendEvent_ShowTipsButton(kNewTips, tipID);
    UISoundManager::Instance().PlayNewTipButton();
}

// The first map has its lessons.
void FirstTimeTipAppear::TryToGetTip() {
    NewTipInformationUIManager* cards = NewTipInformationUIManager::Existing();
    // The order of the conditions counts: whether the tip is new is asked last, so the question
    // isn't put at all when there is no manager or on the first map.
    if (cards && GameData::Instance().MapID() > 0 && UnlockedGameplayTips::Instance().IsTipFirstTime(tipID))
        cards->TryActivateButton(tipID);
}

COMPONENT(NewInformationPopup, GameplayPopupController) {}
COMPONENT(NewEnemyInformationPopup, NewInformationPopup) {
    FIELDS(avatar, enemyName, enemyDescription, enemySpecialAbility);
}
COMPONENT(GameplayTipInformationPopup, NewInformationPopup) { FIELDS(imageAvatar, tipName, tipDescription); }
COMPONENT(NewInformationButton) {
    FIELDS(avatar);
    CALLS(OnClick);
}
COMPONENT(NewEnemyInformationButton, NewInformationButton) {}
COMPONENT(NewTipInformationButton, NewInformationButton) {}
COMPONENT(NewEnemyInformationUIManager) {
    Single<&NewEnemyInformationUIManager::Instance>();
    FIELDS(buttonTemplate, cardsRoot, buttonLifeTime);
    CALLS(SetCardsSeen);
}
COMPONENT(NewTipInformationUIManager) { FIELDS(buttonTemplate, cardsRoot, buttonLifeTime); }
COMPONENT(FirstTimeTipAppear) {
    FIELDS(tipID, after);
    CALLS(TryToGetTip);
}

}  // namespace varnholt
