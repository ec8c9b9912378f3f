/*
 * Drops an object straight down, then bursts where it lands. Init starts the fall and a shadow on
 * the ground and keeps the damage; the end of the fall shakes the camera, shows the explosion,
 * hurts the area and gives the object back.
 */
#include "towers/MeteorController.h"

#include "battle/BattleCamera.h"
#include "runtime/scene/Describe.h"
#include "runtime/time/Tween.h"
#include "towers/SpawnBullet.h"
#include "units/AreaDamage.h"
#include "units/Effects.h"

namespace varnholt {

void MeteorController::Init(int damage, float aoeRange, float lifeTime, float distance) {
    // The object must already stand at its starting height: from y = 8 a distance of 6 lands at y
    // = 2.
    const Vector3 from = transform().Position(), to = from - Vector3{0, distance};
    Tween::Move(transform(), to, lifeTime)
        .SetEase(Ease::Linear)
        .OnComplete(*this, &MeteorController::OnMoveComplete);
    EffectController& shadow = SpawnFX::Instance().GetEffect(SpawnFX::LIGHTNING_PROJECTILE_SHADOW);
    // The shadow waits at the landing place and lasts as long as the fall.
    shadow.Init(lifeTime, Vector2(to));
    shadow.DoFadeIn(lifeTime, 1);
    shadow.SetBiggerOverTime(lifeTime);
    commonAttackDamageSender = {.physicsDamage = damage, .aoeRange = aoeRange};
}

void MeteorController::OnMoveComplete() {
    if (CameraController* camera = CameraController::Existing()) camera->ShakeNormal();
    SpawnFX::Instance().GetEffect(explosion).Init(explosionDuration, Vector2(transform().Position()));
    Ensure<DamageToAOERange>().CastDamage(DamageType::Range, commonAttackDamageSender);
    // Last, since the effect and the damage still use this object.
    SpawnBullet::Instance().Push(object());
}

COMPONENT(MeteorController) { FIELDS(explosion, explosionDuration); }

}  // namespace varnholt
