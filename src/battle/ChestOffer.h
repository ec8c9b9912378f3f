#pragma once

#include "app/CustomComponent.h"
#include "battle/TutorialUnit.h"
#include "runtime/ui/Graphic.h"
#include "runtime/ui/Layout.h"

namespace varnholt {

// Keys for more chests: the first time for a video or for gems, the second time for gems. Where the video is a present,
// nobody is asked for gems beside it.
class ChestOfferController : public CustomComponent {
public:
    Ref<Text> title;
    std::vector<Ref<SceneObject>> groupWatchVideo, groupGems;
    std::vector<Ref<SceneObject>> gemSigns;     // unless it costs nothing
    std::vector<Ref<SceneObject>> keys;         // that gems buy: as many of them are seen
    std::vector<Ref<Text>> gemAmountToBuyText;  // the last one stands on the button
    Ref<LayoutGroup> buttons;
    Ref<TutorialUnit> tutorialGetFreeLuckyChest;

    void Init();
    void Close();
    void GetMoreTurnByVideoOffer();
    void GetMoreTurnByPayGem();

private:
    int gemAmountToBuy = 0;
};

}  // namespace varnholt
