// A shot on its way to an enemy. It comes from SpawnBullet and goes back by itself when it has hit:
//
//     BulletModel* arrow = SpawnBullet::Instance().GetForTower(id, level, gunBarrel->Position());
//     arrow->InitFromTower(tower, {.physicsDamage = 12, .criticalStrikeChance = 10}, enemy);
//
// BulletMoveController on the same object says how it flies.
#pragma once

#include "runtime/render/Sprite.h"
#include "runtime/scene/Event.h"
#include "units/AreaDamage.h"

namespace runtime {
class SpriteRenderer;
}

namespace varnholt {

class TowerModel;
class TowerSoundController;

class BulletModel : public CustomComponent {
public:
    Ref<DamageToAOERange> damageToAOERange;  // hits an area, around its object
    float damageAOERange = 0;                // above 0: the area of a hero's shot, whatever its record says

    bool isChangeAppearanceWhenCrit = false;  // shots of heroes
    Sprite critBulletImage, normalBulletImage;
    Ref<SceneObject> critBulletFX;

    bool hasExplosionAOE = false;       // where an area hit lands
    bool hasExplosionInTarget = false;  // on whom it was aimed at
    float explosionDuration = 0;
    std::string explosionFXName;

    CommonAttackDamage commonAttackDamage;  // of this shot
    EffectAttack effectAttack;              // comes with hits on one enemy
    Ref<EnemyModel> target;
    Vector2 targetPosition;  // of shots at a place
    Ref<TowerModel> towerModel;
    std::vector<EnemyModel*> enemiesInAoeRange;  // that the last hit reached

    Event<> OnInitialized;  // the flight begins
    Event<const std::vector<EnemyModel*>&> onDamageAoe;

    // Each rolls the chances of the record and lets it fly. InitCommon keeps the record's source.
    void InitFromTower(TowerModel& tower, const CommonAttackDamage& damage, EnemyModel* enemy);
    void InitFromTower(TowerModel& tower, const CommonAttackDamage& damage, const EffectAttack& effect,
                       EnemyModel* enemy);
    void InitCommon(const CommonAttackDamage& damage, EnemyModel* enemy);
    void InitCommon(const CommonAttackDamage& damage, const EffectAttack& effect, EnemyModel* enemy);
    void InitFromHero(int heroID, const CommonAttackDamage& damage, EnemyModel* enemy);
    void InitFromHero(int heroID, const CommonAttackDamage& damage, EnemyModel* enemy,
                      const EffectAttack& effect);
    void InitFromHero(int heroID, const CommonAttackDamage& damage, Vector2 place);
    void InitEvent() { OnInitialized(); }

    void AttackEnemy(EnemyModel* enemy);  // all around, if the record has an area; else this one
    void DamageWithAOE();
    void DamageWithoutAOE(EnemyModel& enemy);
    void OnMoveToPosition();  // hits the area there and is gone
    void ReturnPool();

    void Show();
    void Hide();

protected:
    void OnCreate() override;

private:
    static bool Roll(int chance);
    void RollCriticalAndArmor();
    void LaunchFromHero(int heroID);
    void SetBulletView();
    void ExplosionNoTarget();
    void ExplosionInTarget();
    static void ShowSleep(const EnemyModel& enemy);
    TowerSoundController* TowerSound() const;  // none for others' shots

    Ref<SpriteRenderer> spriteRenderer;
};

}  // namespace varnholt
