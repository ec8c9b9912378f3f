#pragma once

#include "app/Popups.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

// The last lamp is out: lives for a film, as long as there is time to decide. The battle waits, the time doesn't.
class EndGameVideoController : public GameplayPopupController {
public:
    Ref<Text> title;  // what would be lost
    Ref<Text> lifeAmount, countdownText;
    Color lastSeconds;                // of the number
    OrderedEventDispatcher onSecond;  // each time it changes

    static int Lives();  // that a film brings

    void Init() override;
    bool GoBack() override { return true; }  // it wants an answer
    void Watch();
    void Skip();

private:
    Routine ICountDown();
    void ShowSecond(int left);
    void OutOfTime();
    void GoOn();

    Routine countdown;
};

}  // namespace varnholt
