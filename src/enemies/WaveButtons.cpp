#include "enemies/WaveButtons.h"

#include <algorithm>
#include <cmath>

#include "app/Loading.h"
#include "app/UISoundManager.h"
#include "battle/BattleMode.h"
#include "battle/BattleReports.h"
#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "battle/IncomingWavePopup.h"
#include "battle/Lessons.h"
#include "battle/UIRootController.h"
#include "data/Enemies.h"
#include "data/MapRules.h"
#include "heroes/HeroBar.h"
#include "runtime/input/Input.h"
#include "runtime/render/Camera.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "towers/barracks/SpawnAlly.h"
#include "towers/ui/NewTowerPopup.h"

namespace varnholt {

static IncomingWavePopupController& Preview() {
    return Gameplay::UIRootController::Instance().incomingWavePopupController();
}

// --- a button ---------------------------------------------------------------------------------------------------

void InMapStartWaveButton::Show(bool isFlyEnemy) {
    SetActive(true);
    flyEnemiesImage->SetActive(isFlyEnemy);
    Place();
}

// Out of the way of counters and round buttons, which have the upper corners, and of heroes, cards and the bag at the
// foot.
static Vector2 KeepClear(Vector2 at, Vector2 screen) {
    constexpr float kSide = 100, kTop = 50, kRow = 105, kFoot = 160;
    const Vector2 most = screen / 2 - Vector2{kSide, kTop};
    at = {std::clamp(at.x, -most.x, most.x), std::clamp(at.y, kFoot - screen.y / 2, most.y)};
    if (at.y > screen.y / 2 - kRow) at.x = std::clamp(at.x, 480 - screen.x / 2, screen.x / 2 - 280);
    return at;
}

// A little way down the road from its gate, wherever the camera looks.
void InMapStartWaveButton::Place() {
    constexpr float kWay = 1.05f, kHeight = 720;
    const Rect view = Camera::View();
    const float pixels = kHeight / view.height;
    const Vector2 place = StartWavePosition->TransformPoint({kWay, 0});
    transform().SetLocalPosition(KeepClear((place - view.Center()) * pixels, {view.width * pixels, kHeight}));
    indicator->PointRightAlong(StartWavePosition->Position() - transform().Position());
}

void InMapStartWaveButton::OnFrame() {
    Place();
    const RectTransform& box = RectTransform::Ensure(object());
    if (PopupFlags::IsAnyTutorialPopupOpen || !Input::PointerWentDown() ||
        box.Contains(Camera::ScreenToWorld(Input::PointerPosition())))
        return;
    if (buttonStatus == ButtonStatus::Confirm) Preview().Close();
    DisableConfirm();
}

void InMapStartWaveButton::OnClickAvailable() {
    InMapStartWaveButtonsManager& manager = InMapStartWaveButtonsManager::Instance();
    manager.DisableConfirmAllButton();
    GameplayButtonController::OnClickAvailable();
    Preview().Init(transform().LocalPosition(), RectTransform::Ensure(object()).Size());
    manager.onClickCallEnemyButtonEvents.Dispatch();
}

void InMapStartWaveButton::OnConfirm() {
    InMapStartWaveButtonsManager& manager = InMapStartWaveButtonsManager::Instance();
    manager.CallWave(*this);
    manager.onConfirmCallEnemyButtonEvents.Dispatch();
}

// --- all buttons ------------------------------------------------------------------------------------------------

void InMapStartWaveButtonsManager::OnStart() {
    if (Lessons::AreBringingInterface()) HideListButtonHolder();
}

void InMapStartWaveButtonsManager::InitListButtons() {
    for (const Ref<Transform>& start : StartWavePositionManager::Instance().listStartPosition) {
        auto& button = SceneObject::Copy(*buttonTemplate, listButtonHolder).Ensure<InMapStartWaveButton>();
        button.StartWavePosition = start;
        buttons.push_back(button);
    }
}

void InMapStartWaveButtonsManager::ShowListButtonOnStart() {
    ShowButtons(0, EnemyParameterManager::Instance().getListEnemyGate(0));
    WarnWhenSeen();
}

Routine InMapStartWaveButtonsManager::WarnWhenSeen() {
    co_await Until([this] {
        const Loading* curtain = Loading::Existing();
        return listButtonHolder->object().IsActive() && !(curtain && curtain->IsLoading());
    });
    UISoundManager::Instance().PlayBeforeCallEnemy();
}

void InMapStartWaveButtonsManager::Show(int wave, const std::vector<int>& gates, float seconds) {
    delayTime = countTime = seconds;
    isCounting = true;
    ShowButtons(wave, gates);
    UISoundManager::Instance().PlayBeforeCallEnemy();
}

void InMapStartWaveButtonsManager::ShowButtons(int wave, const std::vector<int>& gates) {
    HideButtons();
    for (const int gate : gates)
        buttons.at(size_t(gate))->Show(EnemyParameterManager::Instance().IsFlyEnemyInGate(wave, gate));
}

void InMapStartWaveButtonsManager::Hide() {
    countTime = 0;
    isCounting = false;
    HideButtons();
}

void InMapStartWaveButtonsManager::HideButtons() {
    for (const Ref<InMapStartWaveButton>& button : buttons) button->Hide();
    Preview().Close();
    DisableConfirmAllButton();
}

void InMapStartWaveButtonsManager::DisableConfirmAllButton() {
    for (const Ref<InMapStartWaveButton>& button : buttons) button->DisableConfirm();
}

void InMapStartWaveButtonsManager::OnFrame() {
    if (!isCounting || GameData::Instance().IsGameOver || !BattleMode::Current().WavesComeByThemselves())
        return;
    if (countTime == 0) {
        GameplayManager::Instance().StartWave();
        return BattleReports::WaveCalled(false);
    }
    constexpr float kLastSeconds = 3;
    const float before = std::ceil(countTime);
    CountDown(countTime, Clock::DeltaTime());
    if (before <= kLastSeconds + 1 && std::ceil(countTime) < before && countTime > 0)
        onLastSeconds.Dispatch();
    for (const Ref<InMapStartWaveButton>& button : buttons)
        button->imageCooldown->fill = delayTime > 0 ? countTime / delayTime : 0;
}

// --- a call by the player ---------------------------------------------------------------------------------------

void InMapStartWaveButtonsManager::CallWave(const InMapStartWaveButton& button) {
    BonusMoney(button.transform().Position());
    GameplayManager::Instance().StartWave();
    SpawnAlly::Instance().RestoreHealthForAllAllies();
    GameplayUIHeroManager::Instance().RestoreAllCooldownSkill();
    UISoundManager::Instance().PlayCallEnemy();
    if (BattleMode::Current().WavesBringNewTowers() &&
        MapRuleParameter::Instance().HaveEventNewTower(GameData::Instance().CurrentWave))
        Gameplay::UIRootController::Instance().newTowerInformationUIManager->InitNewTowerInformationPanel();
    BattleReports::WaveCalled(true);
}

void InMapStartWaveButtonsManager::BonusMoney(const Vector3& place) {
    const int bonus = BattleMode::Current().PayForEarlyCall(countTime);
    if (bonus <= 0) return;
    SceneObject& gold = Pool::For(*bonusMoneyTemplate).Take();
    gold.SetParent(&transform(), false);
    gold.SetPosition(place);
    gold.Ensure<BonusMoneyAnimController>().Init(bonus);
}

void BonusMoneyAnimController::Init(int amount) {
    bonusMoneyText->text = "+ " + std::to_string(amount);
    CustomInvoke(&BonusMoneyAnimController::Return, lifeTime);
}
void BonusMoneyAnimController::Return() { Pool::GiveBack(object()); }

COMPONENT(InMapStartWaveButton, GameplayButtonController) {
    FIELDS(imageCooldown, indicator, flyEnemiesImage);
}
static InMapStartWaveButtonsManager& Manager() { return InMapStartWaveButtonsManager::Instance(); }

COMPONENT(InMapStartWaveButtonsManager) {
    Single<&Manager>();
    FIELDS(onClickCallEnemyButtonEvents, onConfirmCallEnemyButtonEvents, onLastSeconds, buttonTemplate,
           bonusMoneyTemplate, listButtonHolder);
    CALLS(ShowListButtonHolder, HideListButtonHolder);
}
COMPONENT(BonusMoneyAnimController) { FIELDS(bonusMoneyText, lifeTime); }
COMPONENT(StartWavePositionManager) {}

}  // namespace varnholt
