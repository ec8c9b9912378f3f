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
// Until the program ends, no other one can have the folder for itself. False if another one has it.
bool TakePrivateFolder();

// All of these raise std::runtime_error if it can't be done.
std::optional<std::string> Read(const std::string& path);  // none if there is no such file
void Write(const std::string& path, std::string_view bytes);
// Another number after each change of the file, 0 while there is none. Costs far less than reading it.
std::uint64_t Version(const std::string& path);
// What the file holds now stays under another name, whatever is written to it later.
void KeepAs(const std::string& path, const std::string& other);
// Does so under a free name beside a damaged file, and answers that name.
std::string KeepDamaged(const std::string& path);

// A kill loses nothing of what was written, but a loss of power may lose all that the disk was told last, and
// leave an empty file. Write therefore waits for the disk, sometimes for long. This one doesn't: whoever calls it
// must know the content from elsewhere until the disk has it.
void WriteWithoutWaiting(const std::string& path, std::string_view bytes);

// Done beside the game, one after the other. Once the disk refuses something, nothing is removed any more.
void BringToDiskSoon(const std::string& path);
void RemoveSoon(const std::string& folder);
bool IsAllOnDisk();
void WaitForDisk();  // until it is

}  // namespace runtime::Files
