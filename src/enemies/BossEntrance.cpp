#include "enemies/BossEntrance.h"

#include "app/GeneralVariable.h"
#include "battle/BattleCamera.h"
#include "battle/UIRootController.h"
#include "enemies/EnemyModel.h"
#include "runtime/animation/Animator.h"
#include "runtime/scene/Describe.h"
#include "runtime/time/Tween.h"

namespace varnholt {

void BossEntrance::OnAppear() { CustomInvoke(&BossEntrance::LookAtHim, 0); }  // by then he stands at his gate

void BossEntrance::LookAtHim() {
    constexpr float kSeconds = 3, kNear = 2.3f;
    CameraController::Instance().pinchZoomFov->MoveAndZoomToPosition(enemyModel->transform().Position(),
                                                                     kSeconds, kNear);
    Gameplay::UIRootController::Instance().uICinematicEffectController->OpenCinematic();
    CustomInvoke(&BossEntrance::LookAway, kSeconds);

    const Ref<SceneObject> figure = SceneObject::FindByTag(GeneralVariable::ANIM_BOSS_IN_MAP);
    if (!figure) return;
    if (Animator* animator = figure->GetComponent<Animator>(); animator && figureTime > 0)
        animator->SetTrigger("Effect");
    Tween::Wait(*figure, figureTime).OnComplete([figure] { figure->Destroy(); });
}

void BossEntrance::LookAway() { CameraController::Instance().pinchZoomFov->MoveToOriginPos(); }

COMPONENT(BossEntrance) { FIELDS(figureTime); }

}  // namespace varnholt
