#include "screens/BackKey.h"

#include <algorithm>

#include "app/Popups.h"

namespace varnholt {

static bool CloseIfOpen(CustomComponent* component) {
    if (auto* popup = dynamic_cast<GameplayPopupController*>(component); popup && popup->isOpen) {
        popup->CloseWithScaleAnimation();
        return true;
    }
    if (auto* popup = dynamic_cast<GeneralPopupController*>(component); popup && popup->isOpen) {
        popup->Close();
        return true;
    }
    return false;
}

// Inner popups stand behind the outer one in the tree, and close first.
bool BackKey::Close(const SceneObject* popup) {
    if (!popup) return false;
    const auto all = popup->GetComponentsInChildren<CustomComponent>();
    return std::any_of(all.rbegin(), all.rend(), CloseIfOpen);
}

}  // namespace varnholt
