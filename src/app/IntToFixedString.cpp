/*
 * Serves number texts from two tables, each filled at its first use, so that later calls build no
 * string.
 */
#include "app/IntToFixedString.h"

#include <vector>

namespace varnholt {

static std::vector<std::string> NumbersWith(std::string_view ending) {
    std::vector<std::string> texts;
    // The upper end is included, so MaxValue itself has an entry and a text's index is its number.
    for (int i = 0; i <= IntToFixedString::MaxValue; ++i) texts.push_back(std::to_string(i).append(ending));
    return texts;
}

const std::string& IntToFixedString::ToFixedString(int numberUnder100) {
    static const std::vector<std::string> fixedStrings = NumbersWith("");
    // Numbers outside the table throw, negative ones too, since the cast makes them huge.
    return fixedStrings.at(size_t(numberUnder100));
}

const std::string& IntToFixedString::ToFixedStringPercentage(int numberUnder100) {
    static const std::vector<std::string> fixedStringsPercentage = NumbersWith("%");
    return fixedStringsPercentage.at(size_t(numberUnder100));
}

}  // namespace varnholt
