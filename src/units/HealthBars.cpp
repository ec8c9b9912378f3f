/*
 * Draws a health bar above a unit. A bar is taken from a pool with Get, tied to a transform with
 * SetupHealth and then fed by UpdateHealth, which keeps just the filled share; Draw reads the
 * position afresh, so the bar follows the unit.
 */
#include "units/HealthBars.h"

#include <algorithm>

#include "runtime/scene/Describe.h"
#include "runtime/scene/Pool.h"
#include "runtime/scene/Template.h"

namespace varnholt {

void UnitHealthView::SetupHealth(CharacterType type, Transform& position) {
    characterType = type;
    healthBarPosition = position;
    // A bar from the pool may still hold the share of its last unit.
    part = 1;
    type == CharacterType::Boss ? Show() : Hide();
}

void UnitHealthView::UpdateHealth(int current, int origin) {
    // 30 of 120 gives 0.25, and more than the origin counts as full. An origin of 0 gives an empty
    // bar instead of a division by zero.
    part = origin > 0 ? Clamp01(float(current) / float(origin)) : 0;
    if (characterType != CharacterType::Boss) current == origin ? Hide() : Show();
}

void UnitHealthView::OnReturnPool() { Pool::GiveBack(object()); }

void UnitHealthView::Draw(Painter& painter) {
    constexpr float kRim = 1.5f, kPixel = 0.01f;
    if (!healthBarPosition) return;
    constexpr float kBelowUpperEdge = 0.14f;
    const Vector3 at = healthBarPosition->Position();
    const bool isBoss = characterType == CharacterType::Boss;
    const float highest = painter.View().y + painter.View().height - kBelowUpperEdge;
    const float height =
        isBoss ? std::min(at.y + raised, highest) : at.y + raised;  // he may be taller than the screen
    const Matrix place{kPixel, 0, 0, kPixel, at.x, height};
    const Vector2 size = isBoss ? bigSize : smallSize;
    const Rect whole{-size.x / 2, -size.y / 2, size.x, size.y};
    painter.DrawBar(frame, whole, place);
    // The rim comes off both sides before the share is applied: a width of 30 at half health gives
    // 27 * 0.5 = 13.5, starting from the left.
    const Rect inside{whole.x + kRim, whole.y + kRim, (size.x - 2 * kRim) * part, size.y - 2 * kRim};
    const bool isFriend = characterType == CharacterType::Ally || characterType == CharacterType::Hero;
    painter.DrawBar(fill, inside, place, isFriend ? friendColor : foeColor);
}

UnitHealthView& SpawnUnitHealthBar::Get() {
    SceneObject& bar = Pool::For(Template::Load("Units/health_bar")).Take();
    bar.SetParent(&transform(), false);
    return bar.Ensure<UnitHealthView>();
}

COMPONENT(UnitHealthView, Renderer) {
    FIELDS(frame, fill, smallSize, bigSize, friendColor, foeColor, raised);
}
COMPONENT(SpawnUnitHealthBar) {}

}  // namespace varnholt
