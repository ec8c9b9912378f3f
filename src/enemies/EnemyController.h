// The base of the components that make up an enemy. The model finds all of them below it and calls their
// hooks: enemies are used again and again, so whatever a life leaves behind must be set back in OnAppear.
#pragma once

#include "app/CustomComponent.h"

namespace varnholt {

class EnemyModel;

class EnemyController : public CustomComponent {
public:
    Ref<EnemyModel> enemyModel;

    virtual void Initialize() {}    // once, before this component's own created hook
    virtual void OnAppear() {}      // at the start of each life
    virtual void OnReturnPool() {}  // at its end

protected:
    bool IsCurrentSpeedGreaterThanMinSpeed() const;  // it walks
    bool IsEnemyAlive() const;
};

}  // namespace varnholt
