#pragma once

#include "enemies/EnemyController.h"

namespace runtime {
class Collider;
}

namespace varnholt {

// How fast an enemy walks, where it rests, and what happens when it gets in. Its machine does the walking.
class EnemyMovementController : public EnemyController {
public:
    OrderedEventDispatcher onFinishPath;
    std::vector<std::string> slowBuffKeys{"Slow"}, stunBuffKeys{"Stun"};

    bool haveRestOnTheWay = false;
    float timeStepToRest = 0;  // of walking between two rests
    float restTimeMin = 0, restTimeMax = 0;

    int currentLine = 0;
    float Speed = 0, OriginSpeed = 0;  // world units a second

    void OnMoveToEndPoint(EnemyModel* enemy);

    void Initialize() override;
    void OnAppear() override;
    void OnReturnPool() override;

private:
    void OnBuffValueChanged(std::string_view buffKey, bool added);

    float currentSlowPercentage = 0, currentStunPercentage = 0;
};

// Takes enemies out of sight between the way into a tunnel and the way out.
class EnemyTunnelTracking : public EnemyController {
public:
    void OnGoIntoTunnel();
    void OnGoOutOfTunnel();

protected:
    void OnTriggerEnter(Collider& other) override;
};

}  // namespace varnholt
