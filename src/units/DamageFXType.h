/*
 * Names the visible effects of debuffs and pairs each value with its spelling in a table that can
 * be built at compile time.
 */
#pragma once

#include <array>
#include <string_view>
#include <utility>

namespace varnholt {

// What is seen on an enemy together with a debuff.
enum class DamageFXType {
    None,
    Critical,
    Slow,
    Stun,
    Poison,
    Freezing,
    Root,
    Electric,
    Thunder,
    Bleed,
    DefDown,
    Poison1,
    Drowsy
};
// The argument serves just to select the enum by its type; its value is ignored. A new enumerator
// needs its own pair here, as nothing in this code reports a forgotten one.
constexpr auto NamesOf(DamageFXType) {
    using enum DamageFXType;
    using Name = std::pair<std::string_view, DamageFXType>;
    return std::array{Name("None", None),    Name("Critical", Critical), Name("Slow", Slow),
                      Name("Stun", Stun),    Name("Poison", Poison),     Name("Freezing", Freezing),
                      Name("Root", Root),    Name("Electric", Electric), Name("Thunder", Thunder),
                      Name("Bleed", Bleed),  Name("DefDown", DefDown),   Name("Poison1", Poison1),
                      Name("Drowsy", Drowsy)};
}

}  // namespace varnholt
