/*
 * Stages the coming and the end of a boss: the camera visits him, his figure on the map gives way,
 * parts of the interface turn thin in front of him, and fluff and coins follow his death.
 * BossEntrance and BossFarewell start from the hooks of the enemy, whereas ShowsBosses checks the
 * active enemies in each frame. What comes later is timed by delayed calls, tweens and a routine.
 */
#include "enemies/BossEntrance.h"

#include <algorithm>

#include "app/GeneralVariable.h"
#include "battle/BattleCamera.h"
#include "battle/GameData.h"
#include "battle/UIRootController.h"
#include "enemies/EnemyModel.h"
#include "runtime/animation/Animator.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"
#include "runtime/time/Tween.h"
#include "runtime/ui/Canvas.h"
#include "units/Effects.h"
#include "units/Pickups.h"

namespace varnholt {

void LookAtBoss(const EnemyModel& boss) {
    constexpr float kWay = 0.7f, kLook = 3, kNear = 2;
    // Without a camera controller the whole scene is left out, the cinematic interface included.
    if (!CameraController::Existing()) return;
    PinchZoomFov& camera = *CameraController::Instance().pinchZoomFov;
    camera.MoveAndZoomToPosition(boss.effectController->centerPosition->Position(), kWay, kNear);
    // The three seconds count from this call and not from the camera's arrival, so the way there
    // is part of them.
    Tween::Wait(camera, kLook).OnComplete(camera, &PinchZoomFov::MoveToOriginPos);
    Gameplay::UIRootController::Instance().uICinematicEffectController->OpenCinematic();
}

void BossEntrance::OnAppear() { CustomInvoke(&BossEntrance::WakeUp, 0); }  // by then he stands at his gate

void BossEntrance::WakeUp() {
    LookAtBoss(*enemyModel);
    const Ref<SceneObject> figure = SceneObject::FindByTag(GeneralVariable::ANIM_BOSS_IN_MAP);
    if (!figure) return;
    if (Animator* animator = figure->GetComponent<Animator>(); animator && figureTime > 0)
        animator->SetTrigger("Effect");
    // The lambda keeps its own copy of the Ref, because the local one is gone when the wait ends.
    Tween::Wait(*figure, figureTime).OnComplete([figure] { figure->Destroy(); });
}

static bool IsBehind(const RectTransform& part, const EnemyModel& boss) {
    constexpr float kHalfWidth = 0.7f, kHeight = 2.2f;  // of a boss
    const Vector2 feet = boss.transform().Position();
    const Vector2 middle = part.transform().LocalToWorld() * part.LocalRect().Center();
    // The point of the boss's box that is nearest to the middle of the part; if the part contains
    // it, the two overlap. With feet at (0, 0) and the middle at (3, 4) it is (0.7, 2.2), the
    // upper right corner of the box.
    const Vector2 nearest{std::clamp(middle.x, feet.x - kHalfWidth, feet.x + kHalfWidth),
                          std::clamp(middle.y, feet.y, feet.y + kHeight)};
    return part.Contains(nearest);
}

void ShowsBosses::OnFrame() {
    constexpr float kThin = 0.35f, kSeconds = 0.3f;
    const GameData* battle = GameData::Existing();
    if (!battle) return;
    const RectTransform& part = RectTransform::Ensure(object());
    const bool isHiding = std::ranges::any_of(battle->ListActiveEnemy, [&](const EnemyModel* enemy) {
        return enemy->OriginalParameter.isBoss && IsBehind(part, *enemy);
    });
    float& alpha = Ensure<CanvasGroup>().alpha;
    // A full change of 1 would take 0.3 seconds, so the way from 1 to 0.35 takes about 0.2.
    // Unscaled time keeps the fade going at its pace when the game's clock is slowed or stopped.
    alpha = MoveToward(alpha, isHiding ? kThin : 1, Clock::UnscaledDeltaTime() / kSeconds);
}

void BossFarewell::Initialize() {
    enemyModel->OnEnemyDied.Add(*this, [this] { Farewell(); });
}

Routine BossFarewell::Farewell() {
    constexpr int kArmfuls = 9;
    constexpr float kFluffSeconds = 0.9f, kNext = 0.05f;
    co_await Seconds{delay};
    // Taken once, after the delay: all the fluff spreads around this point, wherever the model is
    // by the later rounds.
    const Vector2 feet(enemyModel->transform().Position());
    if (CameraController* camera = CameraController::Existing()) camera->ShakeNormal();
    SpawnExtendFX::Show("GoldShower", feet + Vector2{0, 0.5f});
    // The puffs start 0.05 seconds apart, so the ninth comes 0.4 seconds after the first.
    for (int i = 0; i < kArmfuls; ++i) {
        EffectController& fluff = SpawnFX::Instance().GetEffect("Fluff");
        fluff.SetSize(enemyModel->OriginalParameter.size);
        fluff.Init(kFluffSeconds, feet + Vector2{Random::Range(-0.9f, 0.9f), Random::Range(-0.1f, 1.1f)});
        co_await Seconds{kNext};
    }
}

COMPONENT(ShowsBosses) {}
COMPONENT(BossFarewell) { FIELDS(delay); }
COMPONENT(BossEntrance) { FIELDS(figureTime); }

}  // namespace varnholt
