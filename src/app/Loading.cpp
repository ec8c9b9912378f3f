#include "app/Loading.h"

#include <algorithm>

#include "app/GameApplication.h"
#include "app/MiddleDelivery.h"
#include "app/ScreenTexts.h"
#include "app/UISoundManager.h"
#include "runtime/device/Device.h"
#include "runtime/input/Input.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/time/Tween.h"

namespace varnholt {

void ShowTextTips::GetContentTextTip() {
    textTipContent = ScreenTexts::Instance().GetRandomTextTipContent(
        nextMap.value_or(MiddleDelivery::Instance().MapIDSelected));
}

constexpr float kClosed = 320, kOpen = 960;  // of the right door; the left one mirrors it

void Loading::OnFirstCreate() {
    Scenes::OnLoaded(*this, [this] { OnSceneLoaded(); });
    showTextTips->DisableTextTip();
    Device::KeepAwake();
}

// The doors move in real time, since some changes of scene begin in a paused battle.
static Tween MoveDoors(SceneObject& left, SceneObject& right, float to, float seconds, Ease ease) {
    Tween::StopAll(left);
    Tween::StopAll(right);
    Tween::LocalMoveX(left, -to, seconds).SetEase(ease).SetUnscaled();
    return Tween::LocalMoveX(right, to, seconds).SetEase(ease).SetUnscaled();
}

void Loading::ShowLoading(std::optional<int> nextMap) {
    if (isLoading) return;
    showTextTips->nextMap = nextMap;
    StopRoutines();
    gate->SetActive(true);
    MoveDoors(*leftDoor, *rightDoor, kClosed, timeToClose, Ease::OutQuad)
        .OnComplete(*this, &Loading::OnShowLoadComplete);
    isLoading = true;
    UISoundManager::Instance().PlayOpenLoading();
}

void Loading::OnShowLoadComplete() {
    for (SceneObject* door : {leftDoor.Get(), rightDoor.Get()}) {  // they bump against one another
        const float closed = door->LocalPosition().x;
        const Tween apart = Tween::LocalMoveX(*door, closed * 1.02f, 0.06f).SetUnscaled();
        Tween::LocalMoveX(*door, closed, 0.1f).SetUnscaled().After(apart);
    }
    ShowLight(true);
    showTextTips->EnableTextTip();
    showTextTips->GetContentTextTip();
    showTextTips->ShowContentTextTip();
    tipSince = Clock::RealTime();
}

void Loading::OnSceneLoaded() {
    if (Scenes::Active() != GameApplication::GameplaySceneName) LoadSceneCompleted();
}

void Loading::LoadSceneCompleted() {
    if (MiddleDelivery::Instance().OpenSceneCount > 0) IEOnReloadComplete();
    MiddleDelivery::Instance().IncreaseOpenSceneCount();
}

// By its bytes, since the signs that take more of them say more.
static double SecondsToRead(std::string_view tip) {
    constexpr double kToFindIt = 0.5, kForAByte = 0.04;
    return tip.empty() ? 0 : kToFindIt + kForAByte * double(tip.size());
}

// Whoever has read its sentence, or doesn't want to, opens it with a tap.
Routine Loading::IEOnReloadComplete() {
    const double read = tipSince + std::min(SecondsToRead(showTextTips->textTipContent), double(longestRead));
    while (Clock::RealTime() < read && !Input::PointerWentDown()) co_await NextFrame{};
    co_await EndOfFrame{};
    HideLoading();
    ShowLight(false);
    showTextTips->DisableTextTip();
}

void Loading::HideLoading() {
    UISoundManager::Instance().PlayCloseLoading();
    MoveDoors(*leftDoor, *rightDoor, kOpen, timeToOpen, Ease::InCubic)
        .OnComplete(*this, &Loading::OnHideLoadComplete);
}

void Loading::OnHideLoadComplete() {
    isLoading = false;
    gate->SetActive(false);  // on long screens the doors' edges would stay in sight
}

void Loading::ShowLight(bool on) {
    leftLightning->SetActive(on);
    rightLightning->SetActive(on);
}

COMPONENT(ShowTextTips) { FIELDS(textTipShow); }

COMPONENT(Loading) {
    FIELDS(gate, leftDoor, rightDoor, leftLightning, rightLightning, showTextTips, timeToClose, timeToOpen,
           longestRead);
}

}  // namespace varnholt
