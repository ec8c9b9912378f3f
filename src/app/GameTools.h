// The game's toolbox: small functions that several rooms share. It is a namespace, so that each room can add
// what needs its own classes (the localisation, the battle's target searches) in a header of its own.
#pragma once

namespace varnholt::GameTools {

int GetUniqueId();  // of a subscriber to game events: 1, 2, 3 ...

}  // namespace varnholt::GameTools
