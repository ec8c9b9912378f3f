#pragma once

#include <string>
#include <string_view>

namespace varnholt::CurrencyFormat {

// A price as people write it where that money is used: "EUR", "1.50" is "1,50 €". The amount keeps its
// decimals; with an unknown currency it gets two.
std::string GetFormatCurrency(std::string_view ISOCurrencyCode, std::string_view amount);

}  // namespace varnholt::CurrencyFormat
