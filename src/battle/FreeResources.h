// Help from next door: gold and lives for a film, each once in a battle.
#pragma once

#include "app/Buttons.h"
#include "battle/DroppingPopup.h"
#include "runtime/ui/Graphic.h"

namespace runtime {
class Button;
}

namespace varnholt {

// One of the two. It is grey once it was taken, and while there is no film.
class GameplayVideoButtonController : public CustomComponent {
public:
    std::string rewardID;
    Ref<Text> rewardValueText;
    std::vector<Ref<Button>> buttons;
    Ref<SceneObject> card;  // seen while it can be had
    std::vector<Ref<Graphic>> listImages;
    bool IsPlayed = false;

    void RefreshStatus();

protected:
    void OnStart() override;
};

namespace Gameplay {

class FreeResourcesPopupController : public DroppingPopup {
public:
    Ref<GameplayVideoButtonController> videoMoney, videoLife;

    void PlayVideo_Money();
    void PlayVideo_Life();

protected:
    void OnFrame() override;
};

// The way there. It is seen only while there is something to be had.
class FreeResourcesButtonController : public CustomComponent {
public:
    Ref<SceneObject> button;

    void OpenPopup();

protected:
    void OnStart() override;

private:
    void Refresh();
};

}  // namespace Gameplay
}  // namespace varnholt
