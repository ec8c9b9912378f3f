#pragma once

#include "ORU/Core/Architecture/UI/ContentSetter.h"

namespace varnholt::ORU::Core::HelperComponent {

// Counts from one number to another, down or up, whatever the game's speed: 3, 2, 1.
class CountDownText : public Architecture::UI::TextContentSetter {
public:
    int startNumber = 3, endNumber = 1;
    float interval = 1;  // seconds that each number stays
    OrderedEventDispatcher onFinish;

    CountDownText() { setContentEachFrame = true; }

    void StartCountDown();  // unless it counts already
    void StopCounting();    // the number stays
    void SetContent() override;

private:
    Routine Count();

    int currentNumber = 0;
    bool counting = false;
    Routine count;
};

}  // namespace varnholt::ORU::Core::HelperComponent
