// The base of the components that make up a friendly unit. Its model finds all of them below it and calls
// their hooks: soldiers are used again and again, and heroes come back from their naps, so whatever a life
// leaves behind must be set back in OnAppear.
#pragma once

#include "units/CharacterModel.h"

namespace varnholt {

class CharacterController : public CustomComponent {
public:
    Ref<CharacterModel> characterModel;

    virtual void Initialize() {}    // once, before this component's own created hook
    virtual void OnAppear() {}      // at the start of each life
    virtual void OnDead() {}        // heroes and pets, who stay on the field
    virtual void OnReturnPool() {}  // leaves the field
};

}  // namespace varnholt
