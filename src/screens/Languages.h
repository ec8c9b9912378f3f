// The choice of the game's language, on the main menu and in the settings.
#pragma once

#include "app/Buttons.h"
#include "runtime/animation/Animator.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

// Shows the flag of the language that is set.
class LanguageButtonController : public ButtonController {
public:
    Ref<Image> imageButton;

    void OnClick() override;
    void UpdateButtonImage();

protected:
    void OnStart() override { UpdateButtonImage(); }
};

class LanguageChooseButtonController : public ButtonController {
public:
    std::string languageID;  // one of Config's keys
    Ref<SceneObject> selectedImage;
    Ref<Animator> flag;

    void OnClick() override;

protected:
    void OnEnable() override { ShowWhetherSelected(); }

private:
    void ShowWhetherSelected();
};

}  // namespace varnholt
