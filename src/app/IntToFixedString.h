#pragma once

#include <string>

namespace varnholt {

// Texts of small numbers, made once.
class IntToFixedString {
public:
    static constexpr int MaxValue = 200;

    // From 0 to MaxValue.
    static const std::string& ToFixedString(int numberUnder100);
    static const std::string& ToFixedStringPercentage(int numberUnder100);  // "75%"
};

}  // namespace varnholt
