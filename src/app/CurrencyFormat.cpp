/*
 * Writes an amount, given as text with a point, in the manner of its currency. The digits are
 * regrouped as characters and not through a floating number, so nothing is rounded unless the
 * currency is unknown.
 */
#include "app/CurrencyFormat.h"

#include <algorithm>

#include "runtime/base/Format.h"

namespace varnholt::CurrencyFormat {

struct Culture {
    std::string_view currency;
    std::string_view pattern;  // {0} is the amount
    std::string_view thousands, decimals;
};

static constexpr Culture kCultures[] = {
    {"USD", "${0}", ",", "."},    {"GBP", "£{0}", ",", "."},   {"EUR", "{0} €", ".", ","},
    {"BRL", "R$ {0}", ".", ","},  {"PLN", "{0} zł", " ", ","}, {"RUB", "{0} ₽", " ", ","},
    {"VND", "{0} ₫", ".", ","},   {"CNY", "¥{0}", ",", "."},   {"JPY", "¥{0}", ",", "."},
    {"KRW", "₩{0}", ",", "."},    {"CAD", "${0}", ",", "."},   {"AUD", "${0}", ",", "."},
    {"CHF", "CHF {0}", "’", "."}, {"MXN", "${0}", ",", "."},   {"INR", "₹{0}", ",", "."}};

std::string GetFormatCurrency(std::string_view ISOCurrencyCode, std::string_view amount) {
    const auto isUsed = [&](const Culture& culture) {
        // Clearing bit 0x20 turns small ASCII letters into capitals, so "eur" finds EUR. Both
        // ranges are given, so the lengths must match too.
        return std::equal(culture.currency.begin(), culture.currency.end(), ISOCurrencyCode.begin(),
                          ISOCurrencyCode.end(), [](char a, char b) { return a == (b & ~0x20); });
    };
    const auto* culture = std::find_if(std::begin(kCultures), std::end(kCultures), isUsed);
    // std::stod raises an exception if the amount doesn't begin with a number.
    if (culture == std::end(kCultures)) return runtime::Format("{0:f2}", std::stod(std::string(amount)));

    const size_t point = std::min(amount.find('.'), amount.size());
    std::string written;
    for (size_t i = 0; i < point; ++i) {
        // A separator goes where a multiple of three characters is left: 1234567 gets one before
        // the 2 and the 5. Every character before the point counts, so the amount must come
        // without sign or separators.
        if (i > 0 && (point - i) % 3 == 0) written += culture->thousands;
        written += amount[i];
    }
    if (point < amount.size()) written.append(culture->decimals).append(amount.substr(point + 1));
    return runtime::Format(culture->pattern, written);
}

}  // namespace varnholt::CurrencyFormat
