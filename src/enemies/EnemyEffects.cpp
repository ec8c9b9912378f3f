#include "enemies/EnemyModel.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

void EnemyEffectController::Initialize() {
    shown = enemyModel->GetComponentInChildren<Renderer>(true);
    enemyModel->OnEnemyDied.Add(*this,
                                [this] { CustomInvoke(&EnemyEffectController::FadeOut, dieAnimTime); });
}

void EnemyEffectController::OnAppear() {
    SetNormalColor();
    Show();
}

void EnemyEffectController::OnReturnPool() { SetNormalColor(); }

void EnemyEffectController::Show() { shown->SetEnabled(true); }
void EnemyEffectController::Hide() { shown->SetEnabled(false); }

void EnemyEffectController::SetNormalColor() {
    CustomCancelInvoke(&EnemyEffectController::SetNormalColor);
    fade.Stop();
    shown->color = {};
}

void EnemyEffectController::Tint(const Color& color, float seconds) {
    SetNormalColor();
    shown->color = color;
    CustomInvoke(&EnemyEffectController::SetNormalColor, seconds);
}

void EnemyEffectController::FadeOut() {
    if (!effectFadeOnDieAnim) return;
    const float seconds = (totalDieAnimTime - dieAnimTime) / 2;
    const auto show = [this](float value) { shown->color = {1, 1, 1, value / 255}; };
    fade = Tween::Value(*this, 255, 0, seconds, show).SetEase(Ease::Linear);
}

void EnemyEffectController::PlayDamageFX(DamageFXType type, float activationTime) {
    if (type == DamageFXType::Slow) Tint(slowColor, activationTime);
    if (type == DamageFXType::Freezing) Tint(freezeColor, activationTime);
}

COMPONENT(EnemyEffectController) {
    Field("pointEffectPosition", &Self::pointEffectPosition);
    Field("centerPosition", &Self::centerPosition);
    Field("effectFadeOnDieAnim", &Self::effectFadeOnDieAnim);
    Field("totalDieAnimTime", &Self::totalDieAnimTime);
    Field("dieAnimTime", &Self::dieAnimTime);
}

}  // namespace varnholt
