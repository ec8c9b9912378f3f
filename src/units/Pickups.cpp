/*
 * Shows what is won in battle and collects the gold that towers make. Won amounts appear as text
 * on a short effect, while a tower's gold adds up in a bubble until a tap pays it into GameData.
 * The tap then starts an effect whose routine sends coins one by one to the object tagged as their
 * goal.
 */
#include "units/Pickups.h"

#include "battle/GameData.h"
#include "battle/InputFilterManager.h"
#include "runtime/render/Camera.h"
#include "runtime/render/SpriteRenderer.h"
#include "runtime/scene/Describe.h"
#include "runtime/time/Tween.h"
#include "units/Effects.h"

namespace varnholt {

void DroppedAmount::Init(Vector2 place, int amount) {
    amountText->SetText("+ " + std::to_string(amount));
    Ensure<EffectController>().Init(lifeTime, place);
}

void ProducedGoldController::ResetParameter() {
    totalGold = 0;
    Hide();
}

void ProducedGoldController::Init(int amount) {
    totalGold += amount;
    totalGoldText->SetText(std::to_string(totalGold));
    Show();
}

// It stays on the screen, and below the counters and round buttons in its upper corners.
void ProducedGoldController::OnLateFrame() {
    constexpr float kHalfWidth = 0.35f, kHalfHeight = 0.4f, kEdge = 5;
    constexpr float kCounters = 440, kButtons = 225, kCorners = 95;  // pixels
    const Rect view = Camera::View();
    const float pixel = view.height / 720;
    // Begins at home each frame, so that the shift below does not add up and the bubble rises
    // again once there is room.
    transform().SetLocalPosition(home);
    Vector3 place = transform().Position();
    const bool isInCorner = place.x - kHalfWidth < view.x + kCounters * pixel ||
                            place.x + kHalfWidth > view.x + view.width - kButtons * pixel;
    // In a view 7.2 high a pixel is 0.01, so the centre stays 0.45 below the upper edge, or 1.35
    // in a corner.
    const float highest = view.y + view.height - (isInCorner ? kCorners : kEdge) * pixel - kHalfHeight;
    if (place.y <= highest) return;
    place.y = highest;
    transform().SetPosition(place);
}

void ProducedGoldController::TapOnGold() {
    GameData::Instance().IncreaseMoney(totalGold);
    if (totalGold > 0) SpawnExtendFX::Show("GoldTaken", transform().Position());
    // Comes last, because it sets the total to 0 and hides the bubble.
    ResetParameter();
}

// Its bubble may hide the next spot.
void ProducedGoldController::OnTap() {
    InputFilterManager::Instance().IgnoreSecondTap();
    TapOnGold();
}

void FlyingCoinController::Init(const Vector3& target) {
    Tween::Move(transform(), target, timeToMove).SetEase(Ease::Linear);
}

void SpawnExtendFX::OnStart() {
    SpawnFX::InitFX(SpawnFX::FLYING_COIN, amountOfEffect);
    targetPosition = SceneObject::FindByTag("CoinPosition");
}

Routine SpawnExtendFX::Init() {
    co_await Seconds{delayTime};
    // Without a goal on the screen no coins are sent.
    if (!targetPosition) co_return;
    for (int i = 0; i < amountOfEffect; ++i) {
        EffectController& coin = SpawnFX::Instance().GetEffect(SpawnFX::FLYING_COIN);
        coin.transform().SetPosition(transform().Position());
        coin.Init(effectLifeTime);
        const Ref<FlyingCoinController> flight = coin.GetComponent<FlyingCoinController>();
        flight->Init(targetPosition->Position());
        co_await Seconds{timeStepBetweenEffect};
    }
}

void SpawnExtendFX::Show(std::string_view effectName, Vector2 place) {
    EffectController& effect = SpawnFX::Instance().GetEffect(effectName);
    const Ref<SpawnExtendFX> coins = effect.GetComponent<SpawnExtendFX>();
    // The effect has to last until its last coin has left, since the coins start from its place.
    // With the defaults that is 0 + 0.1 * 10 + 0.1 = 1.1 seconds.
    effect.Init(coins->delayTime + coins->timeStepBetweenEffect * float(coins->amountOfEffect) + 0.1f, place);
    coins->Init();
}

COMPONENT(DroppedAmount) { FIELDS(lifeTime, amountText); }
COMPONENT(GemController, DroppedAmount) {}
COMPONENT(DroppedGoldController, DroppedAmount) {}
COMPONENT(ProducedGoldController) {
    FIELDS(totalGoldText);
    CALLS(TapOnGold);
}
COMPONENT(FlyingCoinController) { FIELDS(timeToMove); }
COMPONENT(SpawnExtendFX) { FIELDS(delayTime, timeStepBetweenEffect, effectLifeTime, amountOfEffect); }

}  // namespace varnholt
