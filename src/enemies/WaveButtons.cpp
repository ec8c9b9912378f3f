/*
 * Lets the player call the next wave at the gates it will come from, or starts it when the time is
 * up. The manager makes one button per start position and shows those of the coming wave. A first
 * tap opens the preview, a second confirms, and a tap elsewhere withdraws the choice. Confirming
 * pays a bonus by the time left, starts the wave and restores allies and hero skills. Placement
 * works in two steps: a free place in the world is searched once, then fitted to the camera's view
 * each time the button is placed.
 */
#include "enemies/WaveButtons.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "app/Loading.h"
#include "app/UISoundManager.h"
#include "battle/BattleMode.h"
#include "battle/BattleReports.h"
#include "battle/GameData.h"
#include "battle/GameplayManager.h"
#include "battle/IncomingWavePopup.h"
#include "battle/InputFilterManager.h"
#include "battle/Lessons.h"
#include "battle/UIRootController.h"
#include "data/Enemies.h"
#include "data/MapRules.h"
#include "heroes/HeroBar.h"
#include "runtime/input/Input.h"
#include "runtime/physics/Physics.h"
#include "runtime/render/Camera.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "towers/barracks/SpawnAlly.h"
#include "towers/ui/BuildRegion.h"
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

// Out of the way of what lies at the upper edge, also of the strip about a tower, and of heroes, cards and the bag at
// the foot.
static Vector2 KeepClear(Vector2 at, Vector2 screen) {
    // Measured from the middle of the screen, y upwards. On 1280 by 720, x stays within 540 to
    // either side and y between -200 and 210, or 255 left of x = -245. std::clamp needs its bounds
    // in order, so the screen must be at least 200 wide.
    constexpr float kSide = 100, kCounters = 105, kStrip = 150, kStripBegins = -245, kFoot = 160;
    const float side = screen.x / 2 - kSide, top = at.x < kStripBegins ? kCounters : kStrip;
    return {std::clamp(at.x, -side, side), std::clamp(at.y, kFoot - screen.y / 2, screen.y / 2 - top)};
}

// From the world to interface units, with the height fixed at 720. A view 10 units high gives 72
// to a unit, so a place 2 units right of its centre lands at x = 144.
static Vector2 Seen(Vector2 place) {
    constexpr float kHeight = 720;
    const Rect view = Camera::View();
    const float pixels = kHeight / view.height;
    return KeepClear((place - view.Center()) * pixels, {view.width * pixels, kHeight});
}

// How much of a button there would lie on the road and its Moods, on what stands on the spots, coins and all, or on
// another gate than its own.
static float Hidden(Vector2 place, Vector2 gate) {
    // Tests eight points on the button's rim. A point on the road counts 1, one on a building spot
    // or near a foreign gate 2. The box about a spot reaches much farther up than down, to cover
    // what is built there.
    constexpr float kRadius = 0.46f, kHalfWidth = 0.5f, kBelow = 0.25f, kHeight = 2.1f, kGate = 0.6f;
    float hidden = 0;
    for (int i = 0; i < 8; ++i) {
        const float angle = float(i) * 45 * kRadians;
        const Vector2 rim = place + Vector2{std::cos(angle), std::sin(angle)} * kRadius;
        if (Physics::At(rim, "Map").HasTag("Road")) ++hidden;
        for (const Ref<BuildRegionController>& region : BuildRegionManager::Instance().listRegions) {
            const Vector2 way = rim - Vector2(region->transform().Position());
            if (std::abs(way.x) < kHalfWidth && way.y > -kBelow && way.y < kHeight) hidden += 2;
        }
        for (const Ref<Transform>& start : StartWavePositionManager::Instance().listStartPosition) {
            const Vector2 other = start->Position();
            // The button's own gate is recognised by its exact position, so the caller has to pass
            // that position unchanged.
            if (other != gate && (rim - other).Length() < kGate) hidden += 2;
        }
    }
    return hidden;
}

// As near to its gate as it can be without hiding anything.
static Vector2 FreePlaceAt(Vector2 gate) {
    // Hiding, way and push add up to one cost. A clear place 1.1 away costs 3.3 and beats one at
    // 0.7 that hides two road points, which costs 4.1. Ten pixels of push by the screen's edge
    // weigh as much as one such point.
    constexpr float kNearest = 0.7f, kFarthest = 2.3f, kStep = 0.2f, kWorth = 3,
                    kPush = 0.1f;  // rim points for a unit of way, and for a pixel
    Vector2 best = gate;
    float least = std::numeric_limits<float>::max();
    for (float way = kNearest; way < kFarthest; way += kStep)
        for (int i = 0; i < 16; ++i) {
            const float angle = float(i) * 22.5f * kRadians;
            const Vector2 place = gate + Vector2{std::cos(angle), std::sin(angle)} * way;
            const float pixels = 720 / Camera::View().height;
            // What is hidden is judged where the button would really appear, after KeepClear has
            // moved it, so the result is turned back into world units.
            const Vector2 seen = Camera::View().Center() + Seen(place) / pixels;
            const float cost = Hidden(seen, gate) + kWorth * way + kPush * (seen - place).Length() * pixels;
            // On a tie the earlier find stays, which is never farther from the gate.
            if (cost >= least) continue;
            least = cost;
            // Keeps the place before it was pushed, because Place fits it again to whatever the
            // camera shows then.
            best = place;
        }
    return best;
}

// Wherever the camera looks.
void InMapStartWaveButton::Place() {
    // The search runs only while no place is set; towers built later do not move the button.
    if (!place) place = FreePlaceAt(StartWavePosition->Position());
    transform().SetLocalPosition(Seen(*place));
    // Needs the button's new position, so it follows the line that sets it.
    indicator->PointRightAlong(StartWavePosition->Position() - transform().Position());
}

void InMapStartWaveButton::OnFrame() {
    // A tap on the button itself is left to the click, and while a tutorial popup is open no tap
    // withdraws anything.
    const RectTransform& box = RectTransform::Ensure(object());
    if (PopupFlags::IsAnyTutorialPopupOpen || !Input::PointerWentDown() ||
        box.Contains(Camera::ScreenToWorld(Input::PointerPosition())))
        return;
    // Only the button that waits for confirmation closes the preview; the others just reset
    // themselves.
    if (buttonStatus == ButtonStatus::Confirm) {
        Preview().Close();
        InputFilterManager::Instance().ResetTimeout();  // this tap may choose something at once
    }
    DisableConfirm();
}

void InMapStartWaveButton::OnClickAvailable() {
    InMapStartWaveButtonsManager& manager = InMapStartWaveButtonsManager::Instance();
    // Resets this button too, so it must come before the base call, or it would undo what that
    // sets.
    manager.DisableConfirmAllButton();
    GameplayButtonController::OnClickAvailable();
    Preview().Init(transform().LocalPosition(), RectTransform::Ensure(object()).Size());
    manager.DispatchEvent_ClickButton();
}

void InMapStartWaveButton::OnConfirm() {
    InMapStartWaveButtonsManager& manager = InMapStartWaveButtonsManager::Instance();
    manager.CallWave(*this);
    manager.DispatchEvent_ConfirmButton();
}

// --- all buttons ------------------------------------------------------------------------------------------------

void InMapStartWaveButtonsManager::OnStart() {
    if (Lessons::AreBringingInterface()) HideListButtonHolder();
}

void InMapStartWaveButtonsManager::InitListButtons() {
    // Buttons are added in the order of the start positions, so a button's index is its gate's
    // number. ShowButtons relies on this, and `at` throws for a gate without a button.
    for (const Ref<Transform>& start : StartWavePositionManager::Instance().listStartPosition) {
        auto& button = SceneObject::Copy(*buttonTemplate, listButtonHolder).Ensure<InMapStartWaveButton>();
        button.StartWavePosition = start;
        buttons.push_back(button);
    }
}

// Shows the first wave's buttons without starting a countdown, unlike Show.
void InMapStartWaveButtonsManager::ShowListButtonOnStart() {
    ShowButtons(0, EnemyParameterManager::Instance().getListEnemyGate(0));
    WarnWhenSeen();
}

Routine InMapStartWaveButtonsManager::WarnWhenSeen() {
    // The holder may be hidden by a lesson or covered by the loading curtain, and the sound waits
    // for both. No curtain at all counts as open.
    co_await Until([this] {
        const Loading* curtain = Loading::Existing();
        return listButtonHolder->object().IsActive() && !(curtain && curtain->IsLoading());
    });
    UISoundManager::Instance().PlayBeforeCallEnemy();
}

void InMapStartWaveButtonsManager::Show(int wave, const std::vector<int>& gates, float seconds) {
    // `countTime` runs down while `delayTime` keeps the full span, for the share shown on the
    // buttons.
    delayTime = countTime = seconds;
    isCounting = true;
    ShowButtons(wave, gates);
    UISoundManager::Instance().PlayBeforeCallEnemy();
}

void InMapStartWaveButtonsManager::ShowButtons(int wave, const std::vector<int>& gates) {
    // Clears the last wave's buttons first, since the new one may use other gates.
    HideButtons();
    for (const int gate : gates)
        buttons.at(size_t(gate))->Show(EnemyParameterManager::Instance().IsFlyEnemyInGate(wave, gate));
}

void InMapStartWaveButtonsManager::Hide() {
    // A time of 0 means that the wave is due, so `isCounting` has to be false as well to keep
    // OnFrame from starting it.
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
    // Reached on the frame after the time ran out. StartWave has to lead to Hide or a new Show, or
    // the next frame would start yet another wave.
    if (countTime == 0) {
        GameplayManager::Instance().StartWave();
        return BattleReports::WaveCalled(false);
    }
    constexpr float kLastSeconds = 3;
    const float before = std::ceil(countTime);
    CountDown(countTime, Clock::DeltaTime());
    // Fires when the time passes 3, 2 and 1, but not at 0. From 3.01 to 2.99 the rounded value
    // falls from 4 to 3, which is why 4 is still let in. A long frame that skips a second fires
    // once.
    if (before <= kLastSeconds + 1 && std::ceil(countTime) < before && countTime > 0)
        onLastSeconds.Dispatch();
    // A wave shown with no delay has nothing to divide by, so its fill is 0.
    for (const Ref<InMapStartWaveButton>& button : buttons)
        button->imageCooldown->fill = delayTime > 0 ? countTime / delayTime : 0;
}

// --- a call by the player ---------------------------------------------------------------------------------------

void InMapStartWaveButtonsManager::CallWave(const InMapStartWaveButton& button) {
    // Comes before StartWave because the bonus depends on `countTime`, which Hide sets to 0.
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
    // Without a bonus no text floats up.
    if (bonus <= 0) return;
    SceneObject& gold = Pool::For(*bonusMoneyTemplate).Take();
    gold.SetParent(&transform(), false);
    gold.SetPosition(place);
    gold.Ensure<BonusMoneyAnimController>().Init(bonus);
}

// Called on each use, since the object is pooled: it sets the text anew and gives itself back
// after `lifeTime`, so the caller need not keep it.
void BonusMoneyAnimController::Init(int amount) {
    bonusMoneyText->text = "+ " + std::to_string(amount);
    CustomInvoke(&BonusMoneyAnimController::Return, lifeTime);
}
void BonusMoneyAnimController::Return() { Pool::GiveBack(object()); }

COMPONENT(InMapStartWaveButton, GameplayButtonController) {
    Order(-10);  // before the battlefield, which waits while a preview is open
    FIELDS(imageCooldown, indicator, flyEnemiesImage);
}
static InMapStartWaveButtonsManager& Manager() { return InMapStartWaveButtonsManager::Instance(); }

COMPONENT(InMapStartWaveButtonsManager) {
    Single<&Manager>();
    FIELDS(onClickCallEnemyButtonEvents, onConfirmCallEnemyButtonEvents, onLastSeconds, buttonTemplate,
           bonusMoneyTemplate, listButtonHolder);
    CALLS(DispatchEvent_ClickButton, DispatchEvent_ConfirmButton, ShowListButtonHolder, HideListButtonHolder);
}
COMPONENT(BonusMoneyAnimController) { FIELDS(bonusMoneyText, lifeTime); }
COMPONENT(StartWavePositionManager) {}

}  // namespace varnholt
