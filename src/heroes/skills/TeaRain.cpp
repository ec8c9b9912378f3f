/*
 * Pours a shower of drops over a place and damages enemies around it. Pour shares the damage out
 * and starts a Drop at each interval without waiting for it to land, so several can be in the air.
 * Each Drop flies, splashes and then deals its own share.
 */
#include "heroes/skills/TeaRain.h"

#include <cmath>

#include "battle/BattleCamera.h"
#include "heroes/HeroModel.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "units/AreaDamage.h"
#include "units/Effects.h"
#include "units/Missile.h"

namespace varnholt {

void TeaRain::OnCreate() {
    pourer = object().GetComponentInParent<HeroModel>();
    Pool::Register(*projectileTemplate, 2);
    SpawnFX::InitFX("TeaSplash", 2);
}

Routine TeaRain::Pour(Vector3 place, float range, int damage, float seconds, float delayBtwShoot) {
    // With 2 s, a flight of 0.3 s and a delay of 0.4 s this is int(1.85 / 0.4) = 4. At zero the
    // loop never runs, so nothing is divided by it.
    const int drops = int((seconds - projFlyDuration / 2) / delayBtwShoot);
    for (int i = 0; i < drops && pourer->IsAlive; ++i) {
        const Vector3 end = place + Vector3(Random::InsideUnitCircle() * range);
        // Rounds up: 10 damage over 4 drops gives 3 each, 12 in all.
        Drop(place, end, range, (damage + drops - 1) / drops);
        co_await Seconds{delayBtwShoot};
    }
}

Routine TeaRain::Drop(Vector3 place, Vector3 end, float range, int damage) {
    constexpr float kHeight = 0.6f, kSplash = 0.4f;
    const float seconds = projFlyDuration * Random::Range(0.75f, 1.1f);
    {
        const Missile drop(*projectileTemplate, barrelPos->Position());
        Tween::Jump(drop.transform(), end, kHeight, 1, seconds).SetEase(Ease::Linear);
        co_await Seconds{seconds};
    }
    if (CameraController* camera = CameraController::Existing()) camera->ShakeNormal();
    SpawnFX::Instance().GetEffect("TeaSplash").Init(kSplash, end);
    // Centred on place, not end, so the scatter changes only where drops are seen to land.
    Ensure<DamageToAOERange>().CastDamage(
        place, DamageType::Magic, {.targetType = {.isAir = true}, .magicDamage = damage, .aoeRange = range},
        {});
}

COMPONENT(TeaRain) { FIELDS(projectileTemplate, barrelPos, projFlyDuration); }

}  // namespace varnholt
