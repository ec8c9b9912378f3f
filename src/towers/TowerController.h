// The base of the components that make up a tower. The model finds all of them below it and calls their
// hooks: towers are used again and again, so whatever a life leaves behind must be set back in OnAppear or
// OnReturnPool.
#pragma once

#include "app/CustomComponent.h"
#include "runtime/time/Countdown.h"

namespace varnholt {

class TowerModel;

class TowerController : public CustomComponent {
public:
    Ref<TowerModel> towerModel;

    virtual void Initialize() {}       // once, before this component's own created hook
    virtual void OnBuildFinished() {}  // each time it is built; then
    virtual void OnAppear() {}         // it begins to work
    virtual void OnReturnPool() {}     // sold or replaced by its next level; its object is inactive already
};

}  // namespace varnholt
