// What the branches of the moon lamps can learn.
#pragma once

#include "enemies/Lines.h"
#include "towers/TowerUltimate.h"
#include "units/AreaDamage.h"

namespace runtime {
class Animator;
class LineRenderer;
}  // namespace runtime

namespace varnholt {

class CharacterModel;

// A string from its object to whoever holds the other end. It needs a LineRenderer.
class Leash : public Component {
public:
    Ref<Transform> holder;

protected:
    void OnCreate() override;
    void OnLateFrame() override;

private:
    Ref<LineRenderer> line;
};

// A paper dragon, which spits when its tower attacks.
class MiniDragonController : public CustomComponent {
public:
    float delayTime = 0;  // seconds from the order to the shot
    Ref<Transform> gunPos;
    std::string bulletName;
    Ref<Leash> leash;

    void Init(TowerModel& tower, int damage);
    void StartAttack(EnemyModel* enemy);
    void ReturnPool();

protected:
    void OnCreate() override;

private:
    Routine Spit(Ref<EnemyModel> enemy);

    Ref<TowerModel> towerModel;
    Ref<Animator> animator;
    int magicDamage = 0;
    float width = 1;  // of its scale while it looks to the right
};

// One more dragon with each step. Those that are there keep the strength that they came with.
class Tower3Ultimate0Skill0 : public Ultimate<3, 0, 0> {
public:
    Ref<SceneObject> miniDragonTemplate, miniDragonBullet;
    std::vector<Ref<Transform>> miniDragonPositions;
    std::vector<std::string>
        nest;  // parts of the tower's figure that are hidden one by one when a dragon leaves

    void UnlockUltimate(int ultiLevel) override;
    void InitTowerModel(TowerModel& tower) override;
    void OnReturnPool() override;
    void StartAttack();

private:
    void TryToCreateMiniDragon(int damage);
    void ClearData();

    std::vector<Ref<MiniDragonController>> miniDragonControllers;
};

// A warm ring, in which friends heal and strike faster.
class Tower3Ultimate0Skill1 : public Ultimate<3, 0, 1, AutomaticUltimate> {
public:
    Ref<SceneObject> magicCircle;

    void UnlockUltimate(int ultiLevel) override;
    void OnReturnPool() override;

protected:
    void ReadParameter(int currentSkillLevel) override;
    Routine CastSkill() override;

private:
    void GetAlliesInRange();
    void HealingAlly(CharacterModel& ally) const;

    int hpGenerate = 0, reloadDecrease = 0;
    float skillRange = 0;
    std::vector<CharacterModel*> allyInRange;
};

// A knitted dragon walks back along the road and takes along whom it meets.
class Tower3Ultimate1Skill0 : public Ultimate<3, 1, 0, AutomaticUltimate> {
public:
    float dragonSpd = 0.4f, dragonRadius = 0.65f;  // world units, and a second
    std::string spawnEffect;                       // where it comes and goes
    Ref<SceneObject> dragonTemplate;

    void UnlockUltimate(int ultiLevel) override;
    void OnReturnPool() override;

protected:
    void ReadParameter(int currentSkillLevel) override;
    bool IsAwake() const override;
    bool IsNeeded() override;
    Routine CastSkill() override;

private:
    EnemyModel* GetNearest() const;
    Routine PushbackSequence(MonsterPathAnchor way);
    void FindCollidedEnemies(float pushDuration, const Vector3& dragonPos);
    void PullBack(float step);
    void ShowPuff(const Vector3& place) const;
    void RecycleDragon();

    int maxEnemyAffected = 0;
    float distance = 0;
    CommonAttackDamage commonAttackDamage;  // only says who is near enough
    std::vector<EnemyModel*> listNearbyEnemies, pushedbackEnemies;
    std::vector<const EnemyModel*> collidedFlag;  // everybody that this dragon has met
    int pushCount = 0;
    Ref<SceneObject> dragon;
};

// The magic armour of all nearby comes undone for a while.
class Tower3Ultimate1Skill1 : public Ultimate<3, 1, 1, AutomaticUltimate> {
public:
    float duration = 0;  // seconds
    DamageFXType damageFXType = DamageFXType::None;
    Ref<DamageToAOERange> damageToAOERange;

protected:
    void ReadParameter(int currentSkillLevel) override;
    bool IsAwake() const override;
    Routine CastSkill() override;

private:
    CommonAttackDamage commonAttackDamage;
    EffectAttack effectAttack;
};

}  // namespace varnholt
