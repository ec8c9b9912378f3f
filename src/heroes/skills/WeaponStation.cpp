/*
 * Runs a planted shooter from its appearance until it goes back to the pool. InitFromHero stores
 * the numbers of the shot and sets two timers, one that unlocks shooting and one that ends its
 * life. In between, each CastSkill picks a random enemy in range and sends a bullet in the name of
 * the hero, known only by its ID.
 */
#include "heroes/skills/WeaponStation.h"

#include "battle/GameData.h"
#include "enemies/EnemyModel.h"
#include "runtime/animation/Animator.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "towers/BulletModel.h"
#include "towers/SpawnBullet.h"
#include "units/Targeting.h"

namespace varnholt {

void WeaponStation::OnCreate() {
    animator = GetComponentInChildren<Animator>();
    SpawnBullet::Instance().InitExtendBullet(*bulletTemplate);
}

void WeaponStation::InitFromHero(int heroID, int damage, float cooldown, float range, float lifeTime) {
    sourceHero = heroID;
    physicsDamage = damage;
    cooldownTime = cooldown;
    attackRange = range;
    unlock = false;
    animator->Play("Appear");
    rest.Start(cooldown);
    CustomInvoke(&WeaponStation::GetReady, appearAnimDuration);
    // Counted from the end of the appearance: a lifeTime of 5 s ends it after 5.6 s by default.
    CustomInvoke(&WeaponStation::EndOfLifeTime, appearAnimDuration + lifeTime);
}

bool WeaponStation::IsAwake() const { return unlock && GameData::Instance().IsGameStart; }

Routine WeaponStation::CastSkill() {
    // Comes before the search, so an empty range also costs a cooldown.
    rest.Start(cooldownTime);
    const Ref<EnemyModel> enemy =
        GameTools::GetRandomEnemyInRange(transform().Position(), {.aoeRange = attackRange});
    if (!enemy) co_return;
    Ref(GetComponentInChildren<FigureRenderer>())->AimAt(enemy->transform().Position());
    animator->Play("Attack");
    co_await Seconds{delayTimeCastSkill};
    SpawnBullet::Instance()
        .GetBulletByName(bulletTemplate->name, gunPos->Position())
        ->InitFromHero(sourceHero, {.physicsDamage = physicsDamage}, enemy);
}

void WeaponStation::EndOfLifeTime() {
    // Locked first, so that no new shot begins while it disappears.
    unlock = false;
    animator->Play("Disappear");
    CustomInvoke(&WeaponStation::ReturnPool, disAppearAnimDuration);
}

void WeaponStation::ReturnPool() { Pool::GiveBack(object()); }

COMPONENT(WeaponStation) {
    FIELDS(gunPos, bulletTemplate, appearAnimDuration, disAppearAnimDuration, delayTimeCastSkill);
}

}  // namespace varnholt
