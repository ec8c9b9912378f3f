#pragma once

#include "app/SingletonComponent.h"
#include "runtime/render/Renderer.h"
#include "units/CommonAttackDamage.h"

namespace varnholt {

// Follows a unit and shows its health. It is only seen while something is missing; a boss always shows his.
class UnitHealthView : public Renderer {
public:
    Sprite frame, fill;
    Vector2 smallSize{30, 8}, bigSize{54, 10};  // interface pixels
    Color friendColor, foeColor;
    float raised = 0.08f;  // above the point that it follows

    void SetupHealth(CharacterType characterType, Transform& healthBarPosition);
    void UpdateHealth(int current, int origin);
    void Show() { SetEnabled(true); }
    void Hide() { SetEnabled(false); }
    void OnReturnPool();

    void Draw(Painter& painter) override;

private:
    CharacterType characterType = CharacterType::Ally;
    Ref<Transform> healthBarPosition;
    float part = 1;
};

class SpawnUnitHealthBar : public SingletonComponent<SpawnUnitHealthBar> {
public:
    UnitHealthView& Get();
};

}  // namespace varnholt
