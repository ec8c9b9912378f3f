#include "battle/Counters.h"

#include "battle/GameData.h"
#include "runtime/scene/Describe.h"
#include "runtime/time/Tween.h"

namespace varnholt {

void CounterController::OnFrame() {
    const int value = Value();
    if (value == shown) return;
    const bool isLess = value < shown;
    shown = value;
    if (!message) message = GetComponent<Text>();
    message->text = std::to_string(value);
    SceneObject& number = message->object();
    Tween::StopAll(number);
    const Tween grow = Tween::Scale(number, 1.2f, 0.2f);
    Tween::Scale(number, 1, 0.1f).After(grow);
    if (isLess) onLess.Dispatch();
}

int MoneyController::Value() const { return GameData::Instance().Money; }
int PlayerHealthController::Value() const { return GameData::Instance().CurrentHealth; }

COMPONENT(CounterController) { FIELDS(onLess); }
COMPONENT(MoneyController, CounterController) {}
COMPONENT(PlayerHealthController, CounterController) {}

}  // namespace varnholt
