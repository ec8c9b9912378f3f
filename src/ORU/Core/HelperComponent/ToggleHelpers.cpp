#include "ORU/Core/HelperComponent/ToggleHelpers.h"

#include "runtime/ui/Control.h"

namespace varnholt::ORU::Core::HelperComponent {

void ToggleHelper::OnPlaced() {
    if (!toggle) toggle = GetComponent<Toggle>();
}

void ToggleObjectAttacher::OnCreate() {
    SetAttachedObjectActive(toggle->isOn);
    toggle->changed.Add(*this, &ToggleObjectAttacher::SetAttachedObjectActive);
}

void ToggleObjectAttacher::SetAttachedObjectActive(bool active) {
    if (attachedObject) attachedObject->SetActive(active);
}

void ToggleObjectSwaper::SwapObject::SetActive(bool active) const {
    if (mainObject) mainObject->SetActive(active);
}

void ToggleObjectSwaper::OnFrame() {
    onObject.SetActive(toggle->isOn);
    offObject.SetActive(!toggle->isOn);
    toggle->targetGraphic = (toggle->isOn ? onObject : offObject).targetGraphic;
}

void ToggleSpriteSwaper::OnPlaced() {
    ToggleHelper::OnPlaced();
    if (!targetGraphic) targetGraphic = GetComponent<Image>();
}

void ToggleSpriteSwaper::OnFrame() {
    if (targetGraphic) targetGraphic->sprite = toggle->isOn ? onSprite : offSprite;
}

COMPONENT(ToggleHelper) { FIELDS(toggle); }
COMPONENT(ToggleObjectAttacher, ToggleHelper) {
    FIELDS(attachedObject);
    CALLS(SetAttachedObjectActive);
}
RECORD(ToggleObjectSwaper::SwapObject) { FIELDS(mainObject, targetGraphic); }
COMPONENT(ToggleObjectSwaper, ToggleHelper) { FIELDS(onObject, offObject); }
COMPONENT(ToggleSpriteSwaper, ToggleHelper) { FIELDS(targetGraphic, onSprite, offSprite); }

}  // namespace varnholt::ORU::Core::HelperComponent
