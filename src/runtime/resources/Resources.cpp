/*
 * Finds and reads files below one root folder, by paths relative to it. File and Text throw a
 * DataError for a path that is refused, while Exists just answers false.
 */
#include "runtime/resources/Resources.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "runtime/base/Data.h"

namespace runtime::Resources {

namespace fs = std::filesystem;

// Needs no slash at its end: File adds one, and List cuts off the root's length plus one.
static std::string root = "Resources";

void SetRoot(std::string folder) { root = std::move(folder); }
const std::string& Root() { return root; }

// Some paths are put together from stored or downloaded texts.
static bool StaysInside(std::string_view path) {
    // Judges the text alone, so two dots are refused even within a name, as in "a..b".
    return !path.empty() && path.front() != '/' && path.find('\\') == path.npos &&
           path.find("..") == path.npos && path.find('\0') == path.npos;
}

std::string File(std::string_view path) {
    if (!StaysInside(path)) throw DataError("not a resource: \"" + std::string(path) + "\"");
    return root + "/" + std::string(path);
}

bool Exists(std::string_view path) {
    std::error_code ignored;
    return StaysInside(path) && fs::is_regular_file(root + "/" + std::string(path), ignored);
}

std::string Text(std::string_view path) {
    // Opened at its end, so that tellg gives the size.
    std::ifstream in(File(path), std::ios::binary | std::ios::ate);
    if (!in) throw DataError("there is no resource \"" + std::string(path) + "\"");
    std::string text(size_t(in.tellg()), '\0');
    in.seekg(0).read(text.data(), std::streamsize(text.size()));
    return text;
}

std::vector<std::string> List(std::string_view ending) {
    std::vector<std::string> all;
    std::error_code ignored;
    for (const auto& entry : fs::recursive_directory_iterator(root, ignored)) {
        const std::string path = entry.path().generic_string().substr(root.size() + 1);
        if (entry.is_regular_file() && path.ends_with(ending)) all.push_back(path);
    }
    // Directories are walked in no fixed order; sorting makes the result repeatable.
    std::sort(all.begin(), all.end());
    return all;
}

}  // namespace runtime::Resources
