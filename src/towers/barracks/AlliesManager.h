#pragma once

#include "app/SingletonComponent.h"
#include "runtime/scene/Event.h"

namespace varnholt {

class TowerModel;

// The player's orders to soldiers. Each barracks listens for its own.
class AlliesManager : public SingletonComponent<AlliesManager> {
public:
    Event<TowerModel*, Vector2> onAlliesMoveToAssignedPosition;

    void MoveAlliesToAssignedPosition(TowerModel* tower, Vector2 targetPosition) {
        onAlliesMoveToAssignedPosition(tower, targetPosition);
    }
};

}  // namespace varnholt
