/*
 * Fills numbered placeholders in a text and writes numbers and dates the same way whatever the
 * system's language. Format cuts the text at its braces and gives the value and its form to
 * ValueText, which chooses by the type of the value. The helpers answer with an empty optional for
 * a form they don't know, and Format then copies the placeholder unchanged. Filled-in values
 * aren't searched again, so braces in them stay plain text.
 */
#include "runtime/base/Format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>

namespace runtime {

namespace {

// `decimals` below 0: as many as it takes to read back the same number.
template <class T>
std::string NumberText(T value, int decimals = -1) {
    // ReadIndex allows 99 decimals at most, so the longest text has a sign, 309 digits, a point
    // and 99 more digits: 410 characters.
    char digits[512];  // the longest double has 309 before the point
    value += T(0);     // no "-0"
    const auto end = decimals < 0
                         ? std::to_chars(digits, std::end(digits), value, std::chars_format::fixed)
                         : std::to_chars(digits, std::end(digits), value, std::chars_format::fixed, decimals);
    return std::string(digits, end.ptr);
}

// Missing zeros go between the sign and the digits: -5 with three digits becomes "-005". A longer
// number isn't cut.
std::string WholeText(double value, size_t leastDigits) {
    std::string text = NumberText(std::round(value), 0);
    const size_t sign = text.starts_with('-');
    if (text.size() - sign < leastDigits) text.insert(sign, leastDigits - (text.size() - sign), '0');
    return text;
}

// Takes runs of the same letter, whose length is the least number of digits: for 5 March 2026,
// "d.MM.yy" gives "5.03.26". A letter or digit without a meaning here makes the whole form
// unknown.
std::optional<std::string> DateText(DateTime date, std::string_view form) {
    std::string text;
    for (size_t i = 0; i < form.size();) {
        size_t length = 1;
        while (i + length < form.size() && form[i + length] == form[i]) ++length;
        switch (form[i]) {
            case 'y':
                text += WholeText(length > 2 ? date.Year() : date.Year() % 100, length);
                break;
            case 'M':
                text += WholeText(date.Month(), length);
                break;
            case 'd':
                text += WholeText(date.Day(), length);
                break;
            case 'H':
                text += WholeText(date.Hour(), length);
                break;
            case 'm':
                text += WholeText(date.Minute(), length);
                break;
            case 's':
                text += WholeText(date.Second(), length);
                break;
            default:
                if (std::isalnum(static_cast<unsigned char>(form[i]))) return {};
                text.append(length, form[i]);
        }
        i += length;
    }
    return text;
}

// The whole text must be the number, so "", "1a" and "-1" give nothing.
std::optional<int> ReadIndex(std::string_view text) {
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || number < 0 || number > 99) return {};
    return number;
}

// "00" or "D2": a whole number of so many digits at least. "f1": so many decimals.
std::optional<std::string> FormedNumber(double value, std::string_view form) {
    // ValueText deals with an empty form itself, so there is at least one character here.
    if (form.find_first_not_of('0') == form.npos) return WholeText(value, form.size());
    const std::optional<int> count = ReadIndex(form.substr(1));
    if (!count) return {};
    if (form[0] == 'D' || form[0] == 'd') return WholeText(value, size_t(*count));
    if (form[0] == 'F' || form[0] == 'f') return NumberText(value, *count);
    return {};
}

std::optional<std::string> ValueText(const FormatValue& value, std::string_view form) {
    // A form makes a double of any number. Without one the number keeps its type, so that a float
    // of 0.1 becomes "0.1" and not the longer digits of its double.
    return std::visit(
        [&](const auto& v) -> std::optional<std::string> {
            using T = std::decay_t<decltype(v)>;
            if constexpr (std::is_same_v<T, std::string_view>)
                return form.empty() ? std::optional(std::string(v)) : std::nullopt;
            else if constexpr (std::is_same_v<T, DateTime>)
                return form.empty() ? v.ToText() : DateText(v, form);
            else if (!form.empty())
                return FormedNumber(double(v), form);
            else if constexpr (std::is_integral_v<T>)
                return std::to_string(v);
            else
                return NumberText(v);
        },
        value);
}

}  // namespace

std::string Format(std::string_view text, std::span<const FormatValue> values) {
    std::string result;
    while (!text.empty()) {
        const size_t open = std::min(text.find('{'), text.size());
        result += text.substr(0, open);
        text.remove_prefix(open);
        const size_t close = text.find_first_of("{}", 1);
        // A brace that isn't closed before the next one opens is plain text, so "{{0}}" with the
        // value 5 gives "{5}". Behind the last brace the text is empty by now, nothing is added
        // and the loop ends.
        if (close == text.npos || text[close] == '{') {
            const size_t plain = std::min(close, text.size());
            result += text.substr(0, plain);
            text.remove_prefix(plain);
            continue;
        }
        const std::string_view inside = text.substr(1, close - 1);
        const size_t colon = std::min(inside.find(':'), inside.size());
        const std::optional<int> index = ReadIndex(inside.substr(0, colon));
        std::optional<std::string> filled;
        if (index && size_t(*index) < values.size())
            filled = ValueText(values[size_t(*index)], inside.substr(std::min(colon + 1, inside.size())));
        result += filled ? *filled : text.substr(0, close + 1);
        text.remove_prefix(close + 1);
    }
    return result;
}

std::string ToText(float value) { return NumberText(value); }

}  // namespace runtime
