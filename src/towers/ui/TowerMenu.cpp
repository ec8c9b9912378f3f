#include "towers/ui/TowerMenu.h"

#include "app/UISoundManager.h"
#include "battle/BattleCamera.h"
#include "battle/BattleMode.h"
#include "battle/GameData.h"
#include "battle/InputFilterManager.h"
#include "data/Towers.h"
#include "runtime/input/Input.h"
#include "runtime/render/Camera.h"
#include "runtime/render/Screen.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Canvas.h"
#include "runtime/ui/Interface.h"
#include "towers/ui/RangeCircle.h"
#include "towers/ui/TowerInformation.h"
#include "units/TableUnits.h"

namespace varnholt {

// --- the ring ----------------------------------------------------------------------------------------------

void TowerMenu::OpenAt(Transform& place, Vector2 offset) {
    target = &place;
    KeepAboveHeroes(place.Position().y + offset.y);
    FollowTarget(offset);
    Open();
    SetActive(true);
    Ensure<CanvasGroup>().interactable = true;
    ControllTowerButtonController::DisableConfirmAllButton();
    tween.Stop();  // it may still be closing
    contentHolder->SetLocalScale(0.5f);
    tween = Tween::Scale(*contentHolder, 1, timeToOpen).SetEase(Ease::OutBack).SetUnscaled();
    TryToFocusTowerPosition();
    InputFilterManager::Instance().IgnoreSecondTap(25);  // near an edge a button may now lie under the finger
}

// Unless the camera can't go so low that the ring is still around its place.
void TowerMenu::KeepAboveHeroes(float height) const {
    constexpr float kUnseen = 35;  // pixels that the ring may lie too high
    const float pixel = Camera::View().height / 720;
    const float lowest = -CameraController::Instance().pinchZoomFov->mapHeight / 2;
    auto& ring = Ensure<FollowWorld>();
    const bool hasRoom = height - (ring.lowerRim.x + heroesHeight - kUnseen) * pixel >= lowest;
    ring.lowerRim.y = ring.lowerRim.x + (hasRoom ? heroesHeight : 0);
}

// Without a target it stays where it is.
void TowerMenu::FollowTarget(Vector2 offset) const {
    auto& follow = Ensure<FollowWorld>();
    follow.target = target;
    follow.offset = offset;
}

void TowerMenu::OnFrame() {
    if (Input::PointerWentDown()) pressed = Input::PointerPosition();
    if (!InputFilterManager::Instance().IsSecondTap()) GameplayPopupController::OnFrame();
    if (GameData::Instance().IsGameOver) Close();
}

bool TowerMenu::Catch() { return InputFilterManager::Instance().IsSecondTap(); }

// Its buttons rest at once: a tap while it shrinks must not do again what the last one did.
void TowerMenu::Close() {
    if (!isOpen) return;
    GameplayPopupController::Close();
    TowerMenu::HideNext();
    target = nullptr;
    FollowTarget({});
    CameraController::Instance().pinchZoomFov->ReturnFromBuildTowerPosition();
    Ensure<CanvasGroup>().interactable = false;
    ControllTowerButtonController::DisableConfirmAllButton();
    tween.Stop();
    tween = Tween::Scale(*contentHolder, 0.1f, timeToClose)
                .SetEase(Ease::InBack)
                .SetUnscaled()
                .OnComplete(*this, &TowerMenu::OnCloseComplete);
}

// A tap beside it may choose something else at once; a drag only closes it.
void TowerMenu::OnClickOutsideUp() {
    constexpr float kTap = 20 / 720.f;  // of the picture's height
    if (!isOpen) return;
    InputFilterManager& battlefield = InputFilterManager::Instance();
    const bool isTap = (Input::PointerPosition() - pressed).Length() < kTap * float(Screen::Height());
    isTap ? battlefield.ResetTimeout() : battlefield.SetIsClickingUI();
    if (isTap) battlefield.IgnoreSecondTap(25);  // the view goes back
    Close();
}

// Its box is no ring: the corners lie beside it, and between two buttons may look out a hero's face, the next spot or
// tower, or coins.
bool TowerMenu::IsBeside(const Vector2& point) const {
    constexpr float kReach = 155 / 720.f;  // of the ring with its buttons, in heights of the picture
    if (const SceneObject* top = Interface::TopAt(point)) return !top->IsChildOf(transform());
    const ColliderHit hit = InputFilterManager::WhoTakes(point);
    const bool isPlace = hit.HasTag("BuildRegion") || hit.HasTag("Tower") || hit.HasTag("DroppedGold");
    return (isPlace && !hit.collider->transform().IsChildOf(*target)) ||
           (point - Vector2(transform().Position())).Length() > kReach * Camera::View().height;
}

void TowerMenu::OnClick() {
    if (!isOpen) return;
    if (IsBeside(Camera::ScreenToWorld(Input::PointerPosition()))) return OnClickOutsideUp();
    if (Input::IsOverInterface(0)) return;  // a button was tapped
    ControllTowerButtonController::DisableConfirmAllButton();
    HideNext();
}

void TowerMenu::ShowNext(int towerID, int level, bool isLocked) {
    nextLevelInfomationPopoup->Init(towerID, level, transform(),
                                    isLocked ? BattleMode::Current().WhereItComes(towerID, level) : "");
    ShowRange(InUnits(TowerParameter::Instance().GetRangeMax(towerID, level)));
}

void TowerMenu::HideNext() {
    nextLevelInfomationPopoup->Close();
    TowerRangeController::Current().HideRange();
}

void TowerMenu::ShowRange(float radius) {
    TowerRangeController::Current().SetRangeAttackMax(*target, radius);
}

// A ring that has no room where it belongs brings the camera along.
void TowerMenu::TryToFocusTowerPosition() const {
    PinchZoomFov& camera = *CameraController::Instance().pinchZoomFov;
    const auto& ring = Ensure<FollowWorld>();
    const Rect view = Camera::View();
    const float pixel = view.height / 720;
    const Vector2 half{view.width / 2, view.height / 2}, middle = Vector2(target->Position()) + ring.offset;
    const Vector2 least = middle + ring.upperRim * pixel - half, most = middle - ring.lowerRim * pixel + half;
    const Vector2 now = camera.PlaceWithoutMenu();
    if (now.x < least.x || now.y < least.y || now.x > most.x || now.y > most.y)
        camera.TryToMoveToBuildTowerPosition(target->Position(), least, most);
}

// --- buttons -----------------------------------------------------------------------------------------------

void ControllTowerButtonController::OnCreate() {
    menu = object().GetComponentInParent<TowerMenu>();
    button = GetComponent<Button>();
    images = GetComponentsInChildren<Image>(true);
    button->refused.Add(*this, &ControllTowerButtonController::OnRefused);
}

void ControllTowerButtonController::KeepColors(const Transform& below) {
    std::erase_if(images, [&](const Image* image) { return image->transform().IsChildOf(below); });
}

void ControllTowerButtonController::OnRefused() {
    if (isAllowed) GameData::Instance().OnTooDear();
    DisableConfirmAllButton();
    menu->HideNext();
    Describe();
}

void ControllTowerButtonController::OnClickAvailable() {
    DisableConfirmAllButton();
    menu->HideNext();  // it belonged to the button that was armed before
    armed = this;
    GameplayButtonController::OnClickAvailable();
    UISoundManager::Instance().PlayClick();
    Describe();
}

void ControllTowerButtonController::DisableConfirmAllButton() {
    if (armed) armed->DisableConfirm();
    armed = nullptr;
}

void ControllTowerButtonController::ShowPrice(int price) {
    textPrice->transform().Parent()->object().SetActive(price >= 0);
    textPrice->text = std::to_string(price);
}

void ControllTowerButtonController::ShowAllowed(bool allowed) {
    isAllowed = allowed;
    lockImage->SetActive(!allowed);
    ShowAffordable(true);
    button->interactable = allowed;
}

void ControllTowerButtonController::ShowAffordable(bool affordable) {
    static constexpr Color kGold{1, 0.878f, 0.541f}, kWhite;
    button->interactable = affordable;
    for (Image* image : images) image->greyness = affordable ? 0 : 1;
    textPrice->color = affordable ? kGold : kWhite;
}

COMPONENT(TowerMenu, GameplayPopupController) {
    Order(-10);  // before the battlefield: a tap that closes it may choose something there
    FIELDS(nextLevelInfomationPopoup, heroesHeight);
}

COMPONENT(ControllTowerButtonController, GameplayButtonController) { FIELDS(picture, textPrice, lockImage); }

}  // namespace varnholt
