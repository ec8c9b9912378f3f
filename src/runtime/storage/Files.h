// The app's private folder. A file is written beside the old one and renamed over it, so that a kill at any
// moment leaves either the old or the new content.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace runtime::Files {

const std::string& PrivateFolder();         // without a slash at its end
void SetPrivateFolder(std::string folder);  // made if missing; tests use one of their own

std::optional<std::string> Read(const std::string& path);     // none if there is no such file
void Write(const std::string& path, std::string_view bytes);  // raises std::runtime_error if it can't be done
// Another number after each change of the file, 0 while there is none. Costs far less than reading it.
std::uint64_t Version(const std::string& path);
// Keeps a damaged file under a free name beside the old one and answers that name.
std::string SetAside(const std::string& path);

}  // namespace runtime::Files
