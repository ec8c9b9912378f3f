// What holds for every screen of the game, in every language and on every phone.
#pragma once

#include <string>
#include <string_view>

namespace screens {

// Shows the template on a canvas of its own, 720 high and as wide as given, and names what breaks a rule:
//   - each text fits into its box
//   - each button is at least 70 x 70, lies on the screen, and is covered by nothing
// The answer is empty for a good screen.
std::string Faults(std::string_view path, std::string_view language, int width = 1280);

}  // namespace screens
