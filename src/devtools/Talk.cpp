/*
 * Turns typed text into numbers and brings messages to the log and the screen. Text that does not
 * parse is shown first and then thrown, so the caller's action ends before it has a value to work
 * with.
 */
#include "devtools/Talk.h"

#include <charconv>

#include "app/LifetimeCanvas.h"
#include "runtime/base/Format.h"
#include "runtime/base/Log.h"

namespace varnholt {

static void Show(const std::string& what) {
    if (LifetimeCanvas* overlay = LifetimeCanvas::Existing()) overlay->toastPopupController->Init(what);
}
void Tell(const std::string& what) {
    Log::Info(what);
    Show(what);
}

template <class Number>
static Number Read(const std::string& text) {
    Number number{};
    const char* end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, number);
    // from_chars stops at the first character that does not fit: "12a" yields 12 but leaves rest
    // short of end, so it is refused like an empty text.
    if (error == std::errc() && rest == end) return number;
    const std::string fault = "\"" + text + "\" is no number";
    Show(fault);
    throw std::invalid_argument(fault);
}
int WholeNumber(const InputField& field) { return Read<int>(field.text); }
// Rounded, not cut: "0.29" is a little less than 0.29 as a float and would otherwise become 289
// instead of 290.
int Milliseconds(const InputField& field) { return int(std::lrint(double(Read<float>(field.text)) * 1000)); }

std::string Words(Vector2 place) { return "(" + ToText(place.x) + ", " + ToText(place.y) + ")"; }
std::string Words(const Vector3& place) {
    return "(" + ToText(place.x) + ", " + ToText(place.y) + ", " + ToText(place.z) + ")";
}

}  // namespace varnholt
