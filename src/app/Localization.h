// Short texts by key, in the player's language. Longer ones stand in tables: see data/Texts.h.
#pragma once

#include <string>
#include <string_view>

namespace varnholt::GameTools {

// Empty for a key that the sheet does not have.
const std::string& GetLocalization(std::string_view key);
void SetCurrentLanguage(std::string_view code);  // one of Config's keys; English for any other

}  // namespace varnholt::GameTools
