#pragma once

#include "app/CustomComponent.h"
#include "battle/TapTarget.h"

namespace runtime {
class WorldText;
}

namespace varnholt {

// "+ 3" floats up where something was won, and goes. It stands on an effect.
class DroppedAmount : public CustomComponent {
public:
    float lifeTime = 1;  // seconds
    Ref<WorldText> amountText;

    void Init(Vector2 place, int amount);
};

// Gems of an enemy.
class GemController : public DroppedAmount {};

// Gold of a beaten enemy, or of the fisherman.
class DroppedGoldController : public DroppedAmount {};

// The gold that a tower has made so far, in a bubble that waits for a tap: see Towers/gold_bubble.json.
class ProducedGoldController : public CustomComponent, public TapTarget {
public:
    Ref<WorldText> totalGoldText;
    int totalGold = 0;

    void ResetParameter();  // what was not banked is lost
    void Init(int amount);  // so much more
    void TapOnGold();       // into the battle's purse
    void OnTap() override;
    void Show() { SetActive(true); }
    void Hide() { SetActive(false); }

protected:
    void OnCreate() override { home = transform().LocalPosition(); }
    void OnLateFrame() override;

private:
    Vector3 home;  // above the roof
};

class FlyingCoinController : public CustomComponent {
public:
    float timeToMove = 0.6f;  // seconds

    void Init(const Vector3& target);
};

// Coins that fly one by one to the purse in the corner of the screen, from where an effect is shown.
class SpawnExtendFX : public CustomComponent {
public:
    float delayTime = 0, timeStepBetweenEffect = 0.1f, effectLifeTime = 0.6f;  // seconds
    int amountOfEffect = 10;

    Routine Init();
    // Begins an effect that has one.
    static void Show(std::string_view effectName, Vector2 place);

protected:
    void OnStart() override;

private:
    Ref<SceneObject> targetPosition;
};

}  // namespace varnholt
