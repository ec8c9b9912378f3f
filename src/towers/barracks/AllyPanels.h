// What the player sees of soldiers, and how he sends them elsewhere.
#pragma once

#include "app/Buttons.h"

namespace runtime {
class Image;
class Text;
}  // namespace runtime

namespace varnholt {

class AllyModel;

// The next tap on the road is the new post of the chosen barracks' soldiers.
class MoveAllyButtonController : public ButtonController {
public:
    void OnClick() override;
};

// Describes the unit that was tapped, until something else is.
class AllyInformationPopup : public CustomComponent {
public:
    Ref<SceneObject> panel;
    Ref<Image> portrait;
    Ref<Text> nameText, physicsArmorText, magicArmorText, damageText, healthText;

    void SetInformation(AllyModel* allyModel);  // none hides it

protected:
    void OnStart() override;
};

// For developers: how many friendly units there are.
class AllyCounter : public Component {
public:
    Ref<Text> text;

protected:
    void OnFrame() override;

private:
    size_t shown = size_t(-1);
};

}  // namespace varnholt
