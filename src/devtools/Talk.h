// What developers type, and what they are told.
#pragma once

#include "runtime/ui/InputField.h"

namespace varnholt {

// What is no number is told, and ends the action before anything changes: std::invalid_argument.
int WholeNumber(const runtime::InputField& field);
int Milliseconds(const runtime::InputField& field);  // typed as seconds

void Tell(const std::string& what);  // to the log, and on the screen for a moment

std::string Words(runtime::Vector2 place);
std::string Words(const runtime::Vector3& place);

}  // namespace varnholt
