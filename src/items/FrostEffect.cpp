/*
 * Fades a screen cover in or out with a tween and switches it off by a timer.
 */
#include "items/FrostEffect.h"

#include "runtime/render/SpriteRenderer.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

void FrostEffect::Init(float duration) {
    // Drops the timer of an earlier Init, which would end this one too soon. Init also stops a
    // running tween, so it has to come before the fade.
    CustomCancelInvoke(&FrostEffect::TurnOffEffect);
    tween.Stop();
    CustomInvoke(&FrostEffect::TurnOffEffect, duration);
}

void FrostEffect::Blend(float from, float to, float seconds) {
    const Ref<ScreenCover> cover = GetComponent<ScreenCover>();
    cover->SetEnabled(true);
    const auto show = [this, cover](float amount) {
        FrostAmount = amount;
        // With limits of 0.2 and 0.6, an amount of 0.5 gives an alpha of 0.4.
        cover->SetAlpha(Clamp01(Lerp(minFrost, maxFrost, Clamp01(amount))));
    };
    tween = Tween::Value(*this, from, to, seconds, show).SetEase(Ease::Linear);
}

void FrostEffect::TurnOffEffect() {
    const Ref<ScreenCover> cover = GetComponent<ScreenCover>();
    if (cover) cover->SetEnabled(false);
}

COMPONENT(FrostEffect) { FIELDS(minFrost, maxFrost); }

}  // namespace varnholt
