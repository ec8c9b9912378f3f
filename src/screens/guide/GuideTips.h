/*
 * Declares the page of tips, with buttons that each carry a tip's ID and a panel that shows the
 * chosen tip.
 */
#pragma once

#include "app/Buttons.h"
#include "screens/guide/Guide.h"

namespace varnholt {

class GuideTipsController;
class SceneryChoice;

class SelectTipButtonController : public ButtonController {
public:
    // Goes to the name, the description and the picture alike.
    int tipID = 0;
    Ref<Text> tipName;
    Ref<SceneObject> mark;  // the player looks at it
    Ref<GuideTipsController> page;

    void OnClick() override;

protected:
    void OnEnable() override;  // the language may have changed
};

class TipInformationController : public CustomComponent {
public:
    Ref<SceneryChoice> picture;
    Ref<Text> tipName, tipDescription;

    void InitInformation(int tipID);
};

class GuideTipsController : public GuidePage {
public:
    // The first entry is the one shown when the page opens.
    std::vector<Ref<SelectTipButtonController>> listSelectTips;
    Ref<TipInformationController> tipInformationController;

    void Init() override;
    void Select(SelectTipButtonController& tip);
};

}  // namespace varnholt
