// What holds for every screen of the game, in every language and on every phone.
#pragma once

#include <string>
#include <string_view>

namespace runtime {
class SceneObject;
}

namespace screens {

// What breaks a rule in what is seen of `screen` now:
//   - each text fits into its box, and each image has a picture
//   - each button that can be tapped is at least 70 x 70, lies on the screen, and is covered by nothing
// The answer is empty for a good screen.
std::string Faults(const runtime::SceneObject& screen);

// The same of a template that needs no game behind it, on a canvas of its own, 720 high and as wide as given.
std::string Faults(std::string_view path, std::string_view language, int width = 1280);

}  // namespace screens
