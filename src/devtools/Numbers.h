// Numbers that developers type. What is none ends the action before anything changes.
#pragma once

#include <charconv>
#include <stdexcept>

#include "runtime/ui/InputField.h"

namespace varnholt {

template <class Number>
Number Parse(const std::string& text) {
    Number number{};
    const char* end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, number);
    if (error != std::errc() || rest != end) throw std::invalid_argument("\"" + text + "\" is no number");
    return number;
}
inline int WholeNumber(const runtime::InputField& field) { return Parse<int>(field.text); }

}  // namespace varnholt
