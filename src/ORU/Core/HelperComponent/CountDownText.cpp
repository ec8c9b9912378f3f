#include "ORU/Core/HelperComponent/CountDownText.h"

#include "runtime/scene/Describe.h"
#include "runtime/ui/Graphic.h"

namespace varnholt::ORU::Core::HelperComponent {

void CountDownText::SetContent() { Text().text = std::to_string(currentNumber); }

void CountDownText::StartCountDown() {
    if (!counting) count = Count();
}

void CountDownText::StopCounting() {
    counting = false;
    count.Stop();
}

Routine CountDownText::Count() {
    counting = true;
    currentNumber = startNumber;
    co_await RealSeconds{interval};
    while (currentNumber != endNumber) {
        currentNumber += startNumber > endNumber ? -1 : 1;
        co_await RealSeconds{interval};
    }
    onFinish.Dispatch();
    counting = false;
}

COMPONENT(CountDownText, Architecture::UI::TextContentSetter) {
    FIELDS(startNumber, endNumber, interval, onFinish);
    CALLS(StartCountDown, StopCounting, SetContent);
}

}  // namespace varnholt::ORU::Core::HelperComponent
