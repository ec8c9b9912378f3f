// The cook asks whether it tastes; and the buttons that lead out of the game. Each is there only with a real address.
#pragma once

#include "app/Buttons.h"
#include "app/PriorityPopups.h"
#include "app/Products.h"
#include "runtime/ui/Control.h"
#include "store/SaleBundles.h"

namespace varnholt {

class AskToRatePopupController : public GameplayPriorityPopupController {
public:
    std::vector<Ref<SceneObject>> starGroup;
    Ref<Slider> starSlider;  // its value is the number of stars
    Ref<SceneObject> feedbackButton;
    Ref<Button> rateButton;

    void UpdateStarSliderValue();
    void Rate();
    void SendFeedback();
    static std::string MyEscapeURL(std::string_view text);

protected:
    void OnEnable() override;
};

// A special pack that introduces itself.
class SpecialOfferPriorityPopup : public GameplayPriorityPopupController {
public:
    Ref<SaleBundleItem> saleBundleItem;

    void InitPriority(PopupPriorityEnum newPriority) override;
};

class LinkButtonController : public ButtonController {
public:
    void OnClick() override;

protected:
    void OnCreate() override;
    virtual std::string_view Link() const = 0;
};
class RateGameButtonController : public LinkButtonController {
    std::string_view Link() const override { return MarketingConfig::rateGameLink; }
};
class OpenFBFanpageButtonController : public LinkButtonController {
    std::string_view Link() const override { return MarketingConfig::fbFanpageLinkWeb; }
};
class MoreGameButtonController : public LinkButtonController {
    std::string_view Link() const override { return MarketingConfig::moreGameLink; }
};

}  // namespace varnholt
