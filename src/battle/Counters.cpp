/*
 * Polls a number of the battle each frame and, when it differs from the one shown, rewrites the
 * text and makes it beat. Subclasses supply only the number.
 */
#include "battle/Counters.h"

#include "battle/GameData.h"
#include "runtime/scene/Describe.h"
#include "runtime/time/Tween.h"

namespace varnholt {

void CounterController::OnFrame() {
    const int value = Value();
    if (value == shown) return;
    // The first frame finds INT_MIN in `shown`, so it writes the text and beats, but can't count
    // as a loss.
    const bool isLess = value < shown;
    shown = value;
    if (!message) message = GetComponent<Text>();
    message->text = std::to_string(value);
    Beat(1.2f);
    if (isLess) onLess.Dispatch();
    if (isLess && value == 1) onLast.Dispatch();
}

void CounterController::Beat(float largest) {
    Tween::StopAll(object());
    const Tween grow = Tween::Scale(transform(), largest, 0.2f);
    Tween::Scale(transform(), 1, 0.1f).After(grow);
}

void MoneyController::OnStart() { GameData::Instance().OnTooDear.Add(*this, &MoneyController::SayNo); }
int MoneyController::Value() const { return GameData::Instance().Money; }
int PlayerHealthController::Value() const { return GameData::Instance().CurrentHealth; }

COMPONENT(CounterController) { FIELDS(onLess, onLast); }
COMPONENT(MoneyController, CounterController) {}
COMPONENT(PlayerHealthController, CounterController) {}

}  // namespace varnholt
