/*
 * Keeps pools of shots and finds them in two ways: those of towers by id and level in a short
 * list, the others by template name. Registration fills the pools, and the getters return null for
 * a kind that has none.
 */
#include "towers/SpawnBullet.h"

#include "data/Towers.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "towers/BulletModel.h"

namespace varnholt {

// Used for both loading and lookup, so the two can't drift apart: hero 3 with index 0 gives
// "hero_3_bullet_0".
static std::string HeroBullet(int heroID, int bulletIndex) {
    return "hero_" + std::to_string(heroID) + "_bullet_" + std::to_string(bulletIndex);
}

void SpawnBullet::InitBulletsFromTower(int towerID, int towerLevel) {
    const std::string name = "bullet_" + std::to_string(towerID) + "_" + std::to_string(towerLevel);
    Pool& pool = Pool::Prepare(Template::Load("Bullets/" + name), 1);
    // Registering a kind again still prepares the pool, but adds no second entry.
    for (const Kind& kind : towerBullets)
        if (kind.pool == &pool) return;
    towerBullets.push_back({towerID, towerLevel, &pool});
}

void SpawnBullet::InitBulletsFromHeroes(int heroID, int bulletIndex) {
    Pool::Prepare(Template::Load("Bullets/" + HeroBullet(heroID, bulletIndex)), 1);
}

void SpawnBullet::InitExtendBullet(const SceneObject& bullet) { Pool::Prepare(bullet, 1); }

SceneObject* SpawnBullet::Take(Pool* pool, const Vector3& place) {
    if (!pool) return nullptr;
    SceneObject& bullet = pool->Take(place);
    // Shots hang under this object rather than under whoever fired them.
    bullet.SetParent(&transform());
    return &bullet;
}

BulletModel* SpawnBullet::GetForTower(int towerID, int towerLevel, const Vector3& place) {
    // Take can't return null here, since listed kinds hold a real pool.
    for (const Kind& kind : towerBullets)
        if (kind.tower == towerID && kind.level == towerLevel)
            return Take(kind.pool, place)->GetComponent<BulletModel>();
    return nullptr;
}

BulletModel* SpawnBullet::GetForHero(int heroID, int bulletIndex, const Vector3& place) {
    return GetBulletByName(HeroBullet(heroID, bulletIndex), place);
}

COMPONENT(SpawnBullet) {}

}  // namespace varnholt
