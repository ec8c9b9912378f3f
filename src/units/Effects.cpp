/*
 * Runs pooled effects from first show to return. SpawnFX takes an inactive object from the pool
 * and makes it its own child; an Init then places it, activates it and, given a life time,
 * schedules its shrinking and its return. Effects follow a target by copying its position each
 * late frame rather than by hanging below it. When one is disabled, its authored look is put back
 * for the next use. The casters are thin users of this path.
 */
#include "units/Effects.h"

#include "runtime/animation/FigureRenderer.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "runtime/scene/Template.h"
#include "runtime/time/Tween.h"
#include "units/CharacterModel.h"

namespace varnholt {

// --- one effect --------------------------------------------------------------------------------------------

void EffectController::OnCreate() {
    // Remembers the authored look before any use can change it. Without a renderer there is just
    // the scale to restore.
    shown = GetComponentInChildren<Renderer>(true);
    authoredScale = transform().LocalScale();
    if (!shown) return;
    authoredAlpha = shown->color.a;
    authoredLayer = shown->sortingLayer;
    authoredOrder = shown->sortingOrder;
}

// The next use begins as the first one did.
void EffectController::OnDisable() {
    // A leftover target would drag the next use along, and the scale may have been shrunk to 0 by
    // Leave.
    Target = nullptr;
    transform().SetLocalScale(authoredScale);
    if (!shown) return;
    shown->color.a = authoredAlpha;
    shown->sortingLayer = authoredLayer;
    shown->sortingOrder = authoredOrder;
}

// What was there for a while doesn't vanish all at once.
constexpr float kFarewell = 0.15f;

// An earlier use may have left a return behind.
void EffectController::Init(float lifeTime) {
    constexpr float kWhile = 1;
    CustomCancelInvoke(&EffectController::ReturnPool);
    CustomCancelInvoke(&EffectController::Leave);
    LifeTime = lifeTime;
    untilGone.Start(lifeTime);
    SetActive(true);
    CustomInvoke(&EffectController::ReturnPool, lifeTime);
    // The shrinking ends just as the object goes back: with 2 seconds it starts at 1.85. An effect
    // shorter than kWhile, say of 0.5 seconds, keeps its size to the end.
    if (lifeTime >= kWhile) CustomInvoke(&EffectController::Leave, lifeTime - kFarewell);
}

void EffectController::Leave() { Tween::Scale(transform(), 0, kFarewell).SetEase(Ease::InQuad); }

void EffectController::Init(Transform& target) {
    // With no new return scheduled, one left from an earlier use would cut this one short.
    CustomCancelInvoke(&EffectController::ReturnPool);
    CustomCancelInvoke(&EffectController::Leave);
    Target = target;
    transform().SetPosition(target.Position());
    SetActive(true);
}

void EffectController::Init(float lifeTime, Transform& target) {
    // The target comes first, because that Init cancels the pending return; the other way round
    // the effect would never go by itself.
    Init(target);
    Init(lifeTime);
}

void EffectController::Init(float lifeTime, Transform& target, float targetSize) {
    // A target 128 wide gives the scale 2 with the default sample of 64.
    transform().SetLocalScale(targetSize / sampleTargetSize);
    Init(lifeTime, target);
}

void EffectController::Init(float lifeTime, Vector2 place) {
    transform().SetPosition(place);
    Init(lifeTime);
}

void EffectController::OnLateFrame() {
    if (Target) transform().SetPosition(Target->Position());
}

void EffectController::ReturnPool() { Pool::GiveBack(object()); }

// Changes nothing but the alpha; an effect faded out stays active until it is returned, and
// OnDisable then restores the authored alpha.
void EffectController::Fade(float from, float to, float seconds) {
    const auto show = [this](float alpha) { shown->color.a = alpha; };
    Tween::Value(*this, from, to, seconds, show).SetEase(Ease::Linear);
}

void EffectController::DoFadeIn(float lifeTime, float targetValue) { Fade(0, targetValue, lifeTime); }
void EffectController::DoFadeOut(float lifeTime, float originValue) { Fade(originValue, 0, lifeTime); }

void EffectController::SetBiggerOverTime(float duration) {
    // Leave would shrink the effect while or after it grows. As Init is what schedules Leave, this
    // must be called after Init; the return itself stays scheduled.
    CustomCancelInvoke(&EffectController::Leave);
    transform().SetLocalScale(0);
    Tween::Scale(transform(), 1, duration);
}

void EffectController::SetSize(int targetSize) {
    // With the defaults, a target size of 20 gives 20 / 10 * 0.25 = 0.5. It replaces the scale
    // rather than multiplying it.
    transform().SetLocalScale(float(targetSize) / sampleEnemysize * sampleFrostEffectSize);
}

void EffectController::SetLayerOverTarget(const SceneObject& target) {
    const auto* below = target.GetComponentInChildren<Renderer>(true);
    if (!below || !shown) return;
    // One step above the target within the same layer. It is copied once, so a later change of the
    // target's order is not followed.
    shown->sortingLayer = below->sortingLayer;
    shown->sortingOrder = below->sortingOrder + 1;
}

void EffectCaster::CastEffect(std::string_view effectName, float duration, Vector2 targetPosition) const {
    SpawnFX::Instance().GetEffect(effectName).Init(duration, targetPosition);
}

void CastEffectOnDiedTarget::CastEffect(const Transform& targetTransform) const {
    EffectController& effect = SpawnFX::Instance().GetEffect(effectName);
    effect.transform().SetPosition(targetTransform.Position());
    effect.Init(effectDuration);
    if (isLayerOverTarget) effect.SetLayerOverTarget(targetTransform.object());
}

void ExplosionInTarget::CastExplosion(Transform& targetTransform) const {
    if (!targetTransform.object().IsActive()) return;
    SpawnFX::Instance().GetEffect(explosionFXName).Init(explosionDuration, targetTransform);
}

// --- the pool ----------------------------------------------------------------------------------------------

static const SceneObject& TemplateOf(std::string_view effectName) {
    static std::string path;  // kept, so that hits in a crowd allocate nothing
    path = "FXs/";
    path += effectName;
    return Template::Load(path);
}

void SpawnFX::InitFX(std::string_view effectName, int numberOfAllocate) {
    Pool::Prepare(TemplateOf(effectName), numberOfAllocate);
}

void InitFXsByName::OnCreate() {
    for (const std::string& name : effectName) SpawnFX::InitFX(name);
}

void InitPoolFXByName::InitPoolFXs() {
    for (const std::string& name : listEffectsName) SpawnFX::InitFX(name);
}

void SpawnFX::TakeOff(const Transform& unit) {
    const SpawnFX* effects = Existing();
    // Walks backwards, since returning an effect may take it out of the children and shift those
    // behind it. With no SpawnFX there the count is 0 and nothing happens.
    for (int i = effects ? effects->transform().ChildCount() : 0; i-- > 0;) {
        auto* effect = effects->transform().Child(i).GetComponent<EffectController>();
        if (effect && effect->Target && effect->Target->IsChildOf(unit)) effect->ReturnPool();
    }
}

void SpawnFX::ShowOn(const CharacterModel& unit, std::string_view effectName, float seconds) {
    constexpr float kPixels = 100;  // a world unit
    // Bounds are in world units but the sample size is in pixels: a figure 0.64 wide becomes 64,
    // which gives the scale 1 by default. The width is measured once, when the effect is shown.
    const float width = Ref(unit.GetComponentInChildren<FigureRenderer>())->Bounds().width * kPixels;
    Instance().GetEffect(effectName).Init(seconds, unit.transform(), width);
}

EffectController& SpawnFX::GetEffect(std::string_view effectName) {
    SceneObject& effect = Pool::For(TemplateOf(effectName)).TakeInactive();
    // TakeOff searches the children of this object, so an effect moved elsewhere would be missed
    // there.
    effect.SetParent(&transform(), false);
    // Clears the place of the last use; the object stays inactive until an Init turns it on.
    effect.SetLocalPosition({});
    return effect.Ensure<EffectController>();
}

COMPONENT(EffectController) {
    FIELDS(sampleEnemysize, sampleFrostEffectSize, sampleTargetSize);
    CALLS(ReturnPool);
}
COMPONENT(EffectCaster) {}
COMPONENT(CastEffectOnDiedTarget) { FIELDS(effectName, effectDuration, isLayerOverTarget); }
COMPONENT(ExplosionInTarget) { FIELDS(explosionDuration, explosionFXName); }
COMPONENT(InitFXsByName) { FIELDS(effectName); }
COMPONENT(InitPoolFXByName) {
    FIELDS(listEffectsName);
    CALLS(InitPoolFXs);
}
COMPONENT(SpawnFX) {}

}  // namespace varnholt
