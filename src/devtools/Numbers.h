// Numbers that developers type, and places that the log tells them.
#pragma once

#include <charconv>
#include <stdexcept>

#include "runtime/base/Format.h"
#include "runtime/ui/InputField.h"

namespace varnholt {

// What is no number ends the action before anything changes.
template <class Number>
Number Parse(const std::string& text) {
    Number number{};
    const char* end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, number);
    if (error != std::errc() || rest != end) throw std::invalid_argument("\"" + text + "\" is no number");
    return number;
}
inline int WholeNumber(const runtime::InputField& field) { return Parse<int>(field.text); }

inline std::string Words(runtime::Vector2 place) {
    return "(" + runtime::ToText(place.x) + ", " + runtime::ToText(place.y) + ")";
}
inline std::string Words(const runtime::Vector3& place) {
    return "(" + runtime::ToText(place.x) + ", " + runtime::ToText(place.y) + ", " +
           runtime::ToText(place.z) + ")";
}

}  // namespace varnholt
