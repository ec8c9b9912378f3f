// The game's read-only files. Paths are relative to Resources/ and never lead out of it.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace runtime::Resources {

// Where Resources/ lies; found at start beside the program or above it.
void SetRoot(std::string folder);
const std::string& Root();

// Raises DataError if the file is missing or the path leads out of Resources/.
std::string Text(std::string_view path);
bool Exists(std::string_view path);
std::string File(std::string_view path);  // the full name, for libraries that open files themselves
std::vector<std::string> List(std::string_view ending);  // all files with that ending, sorted

}  // namespace runtime::Resources
