#pragma once

#include "app/SingletonComponent.h"
#include "runtime/scene/Pool.h"

namespace varnholt {

class BulletModel;

// Hands out shots and whatever else skills throw, and takes them back. Templates must be registered before
// they are asked for; that also makes one more of them ready.
//
//     SpawnBullet::Instance().InitExtendBullet(*meteorTemplate);                      when the skill appears
//     auto* meteor = SpawnBullet::Instance().GetBulletByName<Meteor>("Meteor", at);   when it is cast
class SpawnBullet : public SingletonComponent<SpawnBullet> {
public:
    void InitBulletsFromTower(int towerID, int towerLevel);   // Bullets/bullet_<id>_<level>
    void InitBulletsFromHeroes(int heroID, int bulletIndex);  // Bullets/hero_<id>_bullet_<index>
    void InitExtendBullet(const SceneObject& bullet);

    // Active at that place. None for what was never registered.
    BulletModel* GetForTower(int towerID, int towerLevel, const Vector3& place = {});
    BulletModel* GetForHero(int heroID, int bulletIndex, const Vector3& place = {});
    template <class T = BulletModel>
    T* GetBulletByName(std::string_view name, const Vector3& place = {}) {
        SceneObject* bullet = Take(Pool::Find(name), place);
        return bullet ? bullet->GetComponent<T>() : nullptr;
    }
    void Push(SceneObject& object) { Pool::GiveBack(object); }

private:
    struct Kind {
        int tower, level;
        Pool* pool;
    };
    SceneObject* Take(Pool* pool, const Vector3& place);

    std::vector<Kind> towerBullets;  // found without a name, for they are many
};

}  // namespace varnholt
