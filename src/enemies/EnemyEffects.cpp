/*
 * Shows on an enemy's body what happens to it: tints, flashes, ice, attached effects, the ways in
 * and out, and its bursting at the end. The field color holds the colour that it ought to have,
 * while the renderer may differ from it for the length of a flash. PlayDamageFX chooses between
 * tints and effects for a kind of damage. Many endings are delayed calls, so whatever begins anew
 * or reverses a state first cancels the one still pending. Effects are shared with other enemies,
 * so a listed one is touched only after IsMine has confirmed it.
 */
#include "enemies/EnemyModel.h"
#include "runtime/animation/Animator.h"
#include "runtime/render/SpriteRenderer.h"
#include "runtime/scene/Describe.h"
#include "units/Effects.h"

namespace varnholt {

void EnemyEffectController::Initialize() {
    shown = enemyModel->GetComponentInChildren<Renderer>(true);
    // The body stays as it is for dieAnimTime before it begins to fade.
    enemyModel->OnEnemyDied.Add(*this,
                                [this] { CustomInvoke(&EnemyEffectController::FadeOut, dieAnimTime); });
}

void EnemyEffectController::OnAppear() {
    SetNormalColor();
    RemoveAllFXs();
    // The last life may have ended hidden, after the burst into fluff or in the dark.
    Show();
    if (changeSpriteWhenFreezing) Thaw();
}

void EnemyEffectController::OnReturnPool() {
    SetNormalColor();
    RemoveAllFXs();
}

void EnemyEffectController::Show() { shown->SetEnabled(true); }
void EnemyEffectController::Hide() { shown->SetEnabled(false); }

// --- colours -----------------------------------------------------------------------------------------------

void EnemyEffectController::SetNormalColor() {
    // Both have to stop before the colour is set: a pending EndTint could bring the slow colour
    // back, and a running fade would paint over it.
    CustomCancelInvoke(&EnemyEffectController::EndTint);
    fade.Stop();
    shown->color = color = {};
}

// Of two tints the later one counts, also for how long.
void EnemyEffectController::Tint(const Color& tint, float seconds) {
    SetNormalColor();
    shown->color = color = tint;
    constexpr float kMoment = 0.1f;  // until its reason is gone, too
    CustomInvoke(&EnemyEffectController::EndTint, seconds + kMoment);
}

// Something else may slow it for longer.
void EnemyEffectController::EndTint() {
    const bool isSlow = enemyModel->buffsHolder->ContainsBuffKey(BuffKeysToEnemy::SLOW);
    // Tint with 0 seconds calls EndTint again after 0.1 seconds, so the slow colour is renewed in
    // short steps until the buff is gone.
    isSlow ? Tint(slowColor, 0) : SetNormalColor();
}

void EnemyEffectController::Freeze(float seconds) {
    // A new freeze replaces the pending thaw, so the later one decides: with 3 seconds left, a new
    // freeze of 1 second ends after 1.
    CustomCancelInvoke(&EnemyEffectController::Thaw);
    ShowFrozen(true);
    CustomInvoke(&EnemyEffectController::Thaw, seconds);
}

void EnemyEffectController::ShowFrozen(bool frozen) {
    Ref(enemyModel->GetComponentInChildren<Animator>(true))->SetEnabled(!frozen);
    Ref(enemyModel->GetComponentInChildren<SpriteRenderer>(true))->sprite =
        frozen ? freezingSprite : normalSprite;
}

// Not at every hit of a hail, or nobody would see who stands in it.
void EnemyEffectController::Flash() {
    constexpr float kSeconds = 0.07f, kAgain = 0.35f;
    // Flashes start at least 0.35 seconds apart and last 0.07, so the usual colour is seen for
    // most of the time even under constant hits.
    if (Clock::Time() < nextFlash) return;
    nextFlash = Clock::Time() + double(kAgain);
    // Only the renderer changes, and color stays untouched, so EndFlash finds the right tint even
    // if it changed meanwhile. The alpha is kept so that a half-faded enemy does not become solid.
    shown->color = {1, 0.5f, 0.45f, color.a};
    CustomCancelInvoke(&EnemyEffectController::EndFlash);
    CustomInvoke(&EnemyEffectController::EndFlash, kSeconds);
}

void EnemyEffectController::EndFlash() { shown->color = color; }

void EnemyEffectController::FadeOut() {
    constexpr float kSeconds = 0.1f, kSwollen = 1.2f;
    // If this is called before the delayed call is due, that one must not start the swelling a
    // second time.
    CustomCancelInvoke(&EnemyEffectController::FadeOut);
    if (!effectFadeOnDieAnim) return;
    Transform& enemy = enemyModel->transform();
    // Multiplying the present scale keeps its sign, so an enemy that is mirrored to face the other
    // way stays so.
    Tween::Scale(enemy, enemy.LocalScale() * kSwollen, kSeconds)
        .SetEase(Ease::OutQuad)
        .OnComplete(*this, &EnemyEffectController::BurstIntoFluff);
}

void EnemyEffectController::BurstIntoFluff() {
    constexpr float kSeconds = 0.9f;
    Hide();
    EffectController& fluff = SpawnFX::Instance().GetEffect("Fluff");
    fluff.SetSize(enemyModel->OriginalParameter.size);
    // Given as a point and not as a Transform, as the enemy itself may soon be used elsewhere.
    fluff.Init(kSeconds, Vector2(enemyModel->transform().Position()));
}

void EnemyEffectController::Shade(const Color& from, const Color& to, float seconds) {
    // Two fades at once would overwrite each other's colours.
    fade.Stop();
    const auto show = [=, this](float u) {
        const auto between = [u](float a, float b) { return a + (b - a) * u; };
        // Blends each channel in a straight line: from 0.6 to 1 it is 0.8 halfway. Writing color
        // as well lets a flash that ends during the fade return to the blend of that moment.
        shown->color = color = {between(from.r, to.r), between(from.g, to.g), between(from.b, to.b),
                                between(from.a, to.a)};
    };
    // Sets the first colour at once, or the old one could be seen until the tween takes its first
    // step.
    show(0);
    fade = Tween::Value(*this, 0, 1, seconds, show);
}

void EnemyEffectController::StepOut() {
    constexpr Color kGateLight{0.6f, 0.42f, 0.9f};
    Shade(kGateLight, {}, 0.7f);
}

void EnemyEffectController::GoIn(float seconds) {
    constexpr Color kDoorLight{1, 0.72f, 0.4f, 0};
    constexpr float kAsFarAsTheHall = 0.6f;
    Shade({}, kDoorLight, seconds);
    // Has to follow Shade, which puts the new tween into fade.
    fade.SetEase(Ease::InQuad);
    Transform& enemy = enemyModel->transform();
    Tween::Scale(enemy, enemy.LocalScale() * kAsFarAsTheHall, seconds).SetEase(Ease::Linear);
}

// The alpha of 0 makes the enemy vanish while it darkens, and fade in when it starts from here.
constexpr Color kDark{0.25f, 0.2f, 0.3f, 0};
constexpr float kDucked = 0.65f;  // or large ones would stick out of the hole

// Whichever way it turns meanwhile.
static void Grow(Transform& enemy, float from, float to, float seconds) {
    const auto show = [&enemy](float size) {
        // The sign of x is read anew at each step and the size replaces the old scale: an enemy
        // with x below 0 gets (-0.65, 0.65, 1) at size 0.65.
        enemy.SetLocalScale({enemy.LocalScale().x > 0 ? size : -size, size, 1});
    };
    Tween::Value(enemy, from, to, seconds, show);
}

void EnemyEffectController::GoIntoTheDark() {
    constexpr float kSeconds = 0.2f;
    RemoveAllFXs();  // they would go on over the hill
    // Starts from the present tint, so a slowed enemy does not jump to its normal colour first.
    Shade(color, kDark, kSeconds);
    Grow(enemyModel->transform(), 1, kDucked, kSeconds);
    CustomInvoke(&EnemyEffectController::Hide, kSeconds);
}

void EnemyEffectController::ComeOutOfTheDark() {
    constexpr float kSeconds = 0.35f;
    // If it comes out before the 0.2 seconds of going in are over, the pending Hide would make it
    // vanish again in the open.
    CustomCancelInvoke(&EnemyEffectController::Hide);
    Show();
    Shade(kDark, {}, kSeconds);
    Grow(enemyModel->transform(), kDucked, 1, kSeconds);
}

// --- effects -----------------------------------------------------------------------------------------------

void EnemyEffectController::Attach(std::string_view effectName, Transform& at, float seconds) {
    // Those that are over may belong to somebody else by now.
    std::erase_if(listEffectsOnEnemy, [this](const EffectController* effect) { return !IsMine(effect); });
    constexpr float kWhile = 1;
    // Only an effect of a second or more prolongs one that is already there; a shorter one gets an
    // object of its own.
    if (EffectController* known = seconds >= kWhile ? FindOnEnemy(effectName) : nullptr) {
        // The longer time wins: with 3 seconds left, a new effect of 2 seconds does not shorten
        // it.
        seconds = std::max(seconds, known->TimeLeft());
        Tween::StopAll(known->object());  // it may be leaving already
        known->SetSize(enemyModel->OriginalParameter.size);
        return known->Init(seconds, at);
    }
    EffectController& effect = SpawnFX::Instance().GetEffect(effectName);
    effect.SetSize(enemyModel->OriginalParameter.size);
    effect.Init(seconds, at);
    listEffectsOnEnemy.emplace_back(effect);
}

Transform& EnemyEffectController::Feet() const { return feet ? *feet : enemyModel->transform(); }

// A second flame on somebody who burns already would only hide him.
EffectController* EnemyEffectController::FindOnEnemy(std::string_view effectName) const {
    for (EffectController* effect : listEffectsOnEnemy) {
        const std::string_view name = effect->object().name;  // "Burning(Clone)"
        // Without a bracket find returns npos, and substr then takes the whole name.
        if (name.substr(0, name.find('(')) == effectName) return effect;
    }
    return nullptr;
}

bool EnemyEffectController::IsMine(const EffectController* effect) const {
    // An effect that went back to the pool may since have been given another target, so what
    // counts is whether its target belongs to this enemy.
    return effect && effect->Target && effect->Target->IsChildOf(enemyModel->transform());
}

void EnemyEffectController::RemoveAllFXs() {
    // Those that are no longer its own are just forgotten; returning them would take them from
    // another enemy.
    for (EffectController* effect : listEffectsOnEnemy)
        if (IsMine(effect)) effect->ReturnPool();
    listEffectsOnEnemy.clear();
}

void EnemyEffectController::PlayDamageFX(DamageFXType type, float activationTime) {
    constexpr float kCriticalSeconds = 2, kThunderSeconds = 1;
    Transform& below = Feet();
    switch (type) {
        case DamageFXType::None:
        case DamageFXType::Poison:
            return;
        case DamageFXType::Critical:
            // Critical and Thunder have lengths of their own and ignore activationTime.
            return PlayFXCritical(kCriticalSeconds);
        case DamageFXType::Slow:
            return Tint(slowColor, activationTime);
        case DamageFXType::Freezing:
            // Enemies with a sprite for freezing change their picture, and get neither the tint
            // nor the attached ice.
            if (changeSpriteWhenFreezing) return Freeze(activationTime);
            Tint(freezeColor, activationTime);
            return Attach(SpawnFX::EFFECT_ITEM_FREEZE, below, activationTime);
        case DamageFXType::Stun:
            return Attach(SpawnFX::EFFECT_STUN, *pointEffectPosition, activationTime);
        case DamageFXType::Root:
            return Attach(SpawnFX::EFFECT_ROOT, below, activationTime);
        case DamageFXType::Bleed:
            return Attach(SpawnFX::EFFECT_BLEED, *pointEffectPosition, activationTime);
        case DamageFXType::DefDown:
            return Attach(SpawnFX::EFFECT_DEF_DOWN, *pointEffectPosition, activationTime);
        case DamageFXType::Poison1:
            return Attach(SpawnFX::EFFECT_POISON1, below, activationTime);
        case DamageFXType::Electric:
            return Attach(SpawnFX::EFFECT_ELECTRIC, *centerPosition, activationTime);
        case DamageFXType::Drowsy:
            return Attach(SpawnFX::EFFECT_DROWSY, *pointEffectPosition, activationTime);
        case DamageFXType::Thunder:
            return Place(SpawnFX::EFFECT_THUNDER, below, kThunderSeconds);
    }
}

void EnemyEffectController::PlayFXCritical(float time) {
    Place(SpawnFX::EFFECT_CRITICAL, *pointEffectPosition, time);
}
void EnemyEffectController::PlayFXMiss(float time) {
    Attach(SpawnFX::EFFECT_MISS, *pointEffectPosition, time);
}
void EnemyEffectController::PlayFXBurning(float time) { Attach(SpawnFX::EFFECT_BURNING, Feet(), time); }

void EnemyEffectController::Place(std::string_view effectName, const Transform& at, float seconds) {
    // Unlike Attach, this gives a fixed point and keeps no entry in the list, so RemoveAllFXs
    // leaves the effect to run out by itself.
    SpawnFX::Instance().GetEffect(effectName).Init(seconds, Vector2(at.Position()));
}

COMPONENT(EnemyEffectController) {
    FIELDS(pointEffectPosition, centerPosition, feet, effectFadeOnDieAnim, dieAnimTime,
           changeSpriteWhenFreezing, freezingSprite, normalSprite);
    CALLS(Flash);
}

}  // namespace varnholt
