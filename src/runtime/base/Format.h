// The one formatter for texts from tables: {0}, {1:00}, {2:000}, {0:f1}, {0:dd.MM.yyyy}. A placeholder without a
// value or with an unknown form stays as it stands. Numbers always use a point. Such texts never reach a C format
// function.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <variant>

#include "runtime/base/DateTime.h"

namespace runtime {

using FormatValue = std::variant<int, long, float, double, std::string_view, DateTime>;
std::string Format(std::string_view text, std::span<const FormatValue> values);

template <class... V>
std::string Format(std::string_view text, const V&... values) {
    const FormatValue all[] = {FormatValue(values)..., 0};
    return Format(text, std::span(all, sizeof...(V)));
}

std::string ToText(float value);  // the shortest form that reads back as the same number: "1.5", "10"

}  // namespace runtime
