#pragma once

#include "enemies/EnemyController.h"
#include "enemies/Lines.h"

namespace runtime {
class Animator;
}

namespace varnholt {

// Great-Aunt Gloom. She flies to some place on the road as an owl, calls others to it, walks on a little and takes off
// again. After the tenth time she goes all the way.
class LogicEnemyBossW3 : public EnemyController {
public:
    Ref<SceneObject> behitTurnAllyTemplate,
        monsterTransformationTemplate;  // effects on soldiers who join her
    Ref<SceneObject> summonEffectTemplate;
    Ref<SceneObject> bird;  // her other figure
    float teleSpeed = 4;    // world units a second, in the air

    void Initialize() override;
    void OnAppear() override;
    void OnReturnPool() override;

    // On any line, between these parts of its length.
    static MonsterPathAnchor GetRandomPosOnRoad(float minLineProp, float maxLineProp);

private:
    // Each ends with the next.
    Routine WakeUp();
    Routine Teleport(float minLineProp, float maxLineProp);
    Routine TurnAndSummonEnemies();
    Routine MoveCloseToGoal();
    void MoveToGoal();

    void StandStill();
    void ShowBird(bool shown);
    void OnCompletePath();
    std::vector<Vector3> TakeSoldiers();
    void SummonGroup(MonsterPathAnchor at);

    Ref<Animator> animator;
    int summonRoutineCountdown = 0;
};

// On her map: the lady in the ice, in whose place she steps, and the chair by the fire, which nobody had set for her.
class BossW3StatueManager : public CustomComponent {
public:
    static inline Ref<BossW3StatueManager> instance;

    Vector3 Place() const { return bossStatue->Position(); }
    void BreakIce();
    void Hide() { bossStatue->SetActive(false); }
    Routine AskToSupper(Vector3 place);  // from there, when her bad mood is over

protected:
    void OnStart() override;

private:
    Ref<SceneObject> bossStatue;
};

}  // namespace varnholt
