/*
 * Scales a circle's picture so that it shows a given radius, and keeps the tower's circle on its
 * target in every frame until it is hidden.
 */
#include "towers/ui/RangeCircle.h"

#include "battle/GameplayManager.h"
#include "runtime/render/SpriteRenderer.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

static float WidthOf(const Component& circle) { return circle.Ensure<SpriteRenderer>().Bounds().width; }

TowerRangeController& TowerRangeController::Current() {
    return *GameplayManager::Instance().CurrentTowerRange().GetComponent<TowerRangeController>();
}

// SetRangeAttackMax divides by this width, so it must be known before the first call and must not
// be 0.
void TowerRangeController::OnCreate() { originSize = WidthOf(*this); }

void TowerRangeController::OnFrame() {
    if (target) transform().SetPosition(target->Position());
}

void TowerRangeController::SetRangeAttackMax(Transform& around, float size) {
    constexpr float kWithRim = 2.25f;  // the picture's width when the line in it has the radius 1
    SetActive(true);
    target = &around;
    transform().SetPosition(around.Position());
    // For a picture 4.5 wide, a radius of 2 gives 2 * 2.25 / 4.5 = 1.
    transform().SetLocalScale(size * kWithRim / originSize);
}

void TowerRangeController::HideRange() {
    target = nullptr;
    SetActive(false);
}

void RangeCircleController::SetSize(float newSize) {
    size = newSize;
    transform().SetLocalScale(size * 2 / WidthOf(*this));
}

COMPONENT(TowerRangeController) {}
COMPONENT(RangeCircleController) { CALLS(SetSize); }

}  // namespace varnholt
