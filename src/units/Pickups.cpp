#include "units/Pickups.h"

#include "battle/GameData.h"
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

void ProducedGoldController::TapOnGold() {
    GameData::Instance().IncreaseMoney(totalGold);
    if (totalGold > 0) SpawnExtendFX::Show("GoldTaken", transform().Position());
    ResetParameter();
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
