// Numbers of the battle's interface that beat when they change.
#pragma once

#include <climits>

#include "app/CustomComponent.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

class CounterController : public CustomComponent {
public:
    OrderedEventDispatcher onLess;  // the number has fallen
    OrderedEventDispatcher onLast;  // and only one is left

protected:
    virtual int Value() const = 0;
    void OnFrame() override;
    void Beat(float largest);

private:
    Ref<Text> message;  // on the same object
    int shown = INT_MIN;
};

class MoneyController : public CounterController {
    void OnStart() override;
    int Value() const override;
    void SayNo() { Beat(1.6f); }  // there isn't enough
};
class PlayerHealthController : public CounterController {
    int Value() const override;
};

}  // namespace varnholt
