// Things that go along with a toggle. Each takes the toggle of its own object if its template names none.
#pragma once

#include "app/CustomComponent.h"
#include "runtime/render/Sprite.h"
#include "runtime/scene/Describe.h"

namespace runtime {
class Graphic;
class Image;
class Toggle;
}  // namespace runtime

namespace varnholt::ORU::Core::HelperComponent {

class ToggleHelper : public Component {
public:
    Ref<Toggle> toggle;

protected:
    void OnPlaced() override;
};

// An object that is there while the toggle is on. It changes in the same moment.
class ToggleObjectAttacher : public ToggleHelper {
public:
    Ref<SceneObject> attachedObject;

    void SetAttachedObjectActive(bool active);

protected:
    void OnCreate() override;
};

// One object for on, another for off; with it goes the graphic that gets darker under the finger.
class ToggleObjectSwaper : public ToggleHelper {
public:
    struct SwapObject {
        Ref<SceneObject> mainObject;
        Ref<Graphic> targetGraphic;

        void SetActive(bool active) const;

        DESCRIBED_RECORD();
    };
    SwapObject onObject, offObject;

protected:
    void OnFrame() override;
};

// One picture for on, another for off.
class ToggleSpriteSwaper : public ToggleHelper {
public:
    Ref<Image> targetGraphic;  // that of its own object if left open
    Sprite onSprite, offSprite;

protected:
    void OnPlaced() override;
    void OnFrame() override;
};

}  // namespace varnholt::ORU::Core::HelperComponent
