#pragma once

#include "enemies/EnemyController.h"
#include "runtime/render/Renderer.h"
#include "runtime/time/Tween.h"
#include "units/DamageFXType.h"

namespace varnholt {

class EffectController;

// Shows on an enemy what happens to it.
class EnemyEffectController : public EnemyController {
public:
    static constexpr Color freezeColor{0.5372549f, 0.9411765f, 1}, slowColor{0.68f, 0.94f, 1};

    Ref<Transform> pointEffectPosition;  // where hits are shown
    Ref<Transform> centerPosition;
    Ref<Transform> feet;              // where what holds or burns it is seen; none: on the ground
    bool effectFadeOnDieAnim = true;  // off: it stays where it fell
    float dieAnimTime = 0;            // seconds from its end until it goes up in fluff
    // One that is drawn as a single picture may have another while it is frozen, in place of ice and colour.
    bool changeSpriteWhenFreezing = false;
    Sprite freezingSprite, normalSprite;

    void PlayDamageFX(DamageFXType type, float activationTime);
    void PlayFXCritical(float time);
    void PlayFXMiss(float time);
    void PlayFXBurning(float time);
    void Flash();  // it was hit

    void Show();
    void Hide();
    void SetNormalColor();
    void RemoveAllFXs();
    void FadeOut();            // swells, and nothing but fluff is left
    void StepOut();            // of the violet light of a gate
    void GoIn(float seconds);  // into the light of the door
    void GoIntoTheDark();      // of a tunnel, where nobody is seen
    void ComeOutOfTheDark();

    void Initialize() override;
    void OnAppear() override;
    void OnReturnPool() override;

private:
    void Shade(const Color& from, const Color& to, float seconds);
    void Tint(const Color& color, float seconds);
    void EndTint();
    void Freeze(float seconds);
    void Thaw() { ShowFrozen(false); }
    void ShowFrozen(bool frozen);
    void EndFlash();
    void BurstIntoFluff();
    // Follows a point of the enemy, as large as the enemy is, and goes with it at the latest.
    void Attach(std::string_view effectName, Transform& at, float seconds);
    static void Place(std::string_view effectName, const Transform& at, float seconds);
    Transform& Feet() const;
    EffectController* FindOnEnemy(std::string_view effectName) const;  // one that is shown now
    bool IsMine(const EffectController* effect) const;

    Ref<Renderer> shown;
    Color color;  // that it has when it does not flash
    double nextFlash = 0;
    Tween fade;
    std::vector<Ref<EffectController>> listEffectsOnEnemy;
};

}  // namespace varnholt
