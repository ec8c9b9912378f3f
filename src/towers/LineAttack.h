// Towers that strike along a line instead of shooting, and how such lines are seen.
#pragma once

#include "towers/TowerController.h"
#include "units/AreaDamage.h"

namespace runtime {
class LineRenderer;
}

namespace varnholt {

class BulletModel;
class TowerAttackSingleTargetCommonController;

// A beam from `firePosition` to a point that moves. Its ends may be seen, too; the far one looks along it.
class LazeController : public CustomComponent {
public:
    Ref<SceneObject> effectStart, effectEnd;
    Ref<Transform> firePosition;

    void Init();
    void Resize(const Vector3& end, float strength);  // it fades below 1
    void StopImmediate();

private:
    void ShowEnds(bool shown) const;

    Ref<LineRenderer> line;
};

// Makes a beam of each shot of its attacker: it grows in the direction of an enemy, over a fixed distance,
// and hits everybody on its way once, those in the air and under the ground too.
class TowerAttackAnimLineController : public TowerController {
public:
    Ref<LazeController> lazeController;
    Ref<TowerAttackSingleTargetCommonController> towerAttackSingleTargetCommonController;
    float lineShotSpeed = 0, lineShotMaxRange = 0, bulletRadius = 0.45f;  // world units
    Ref<SceneObject> behitEffectTemplate;

    void OnAppear() override { Hide(); }
    void OnReturnPool() override;
    void Reset() { Hide(); }
    void OnLineShotComplete() { Hide(); }

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    void OnFireBullet(BulletModel* bullet, EnemyModel* enemy);
    const EnemyModel& GetTarget() const;
    void Strike(EnemyModel& enemy);
    void Show() { lazeController->SetActive(true); }
    void Hide() { lazeController->SetActive(false); }

    // Of the shot that it takes the place of.
    EffectAttack effectAttack;
    bool isCrit = false;
    Vector3 moveDir, endPos;
    float moveDisLeft = 0;
    std::vector<const EnemyModel*> enemyFlag;  // whom this beam has hit
};

// What is seen of a strike of lightning: a line from its source to whoever was struck.
class LightningBoltController : public AttackAnimationController {
public:
    void Init(SceneObject& struck, float lifeTime) override;

protected:
    void OnLateFrame() override;

private:
    Ref<LineRenderer> line;
    Ref<Transform> end;  // the middle of whoever was struck
    Countdown untilGone;
};

}  // namespace varnholt
