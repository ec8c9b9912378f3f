#include "save/SaveStore.h"

#include <filesystem>

#include "runtime/base/Log.h"
#include "runtime/storage/Files.h"

namespace varnholt {

SaveFile::SaveFile(std::string_view name) : path(Files::PrivateFolder() + std::string(name)) {}

void SaveFile::SaveDefaultData() {
    if (Files::Version(path) != 0) return;
    BeginAnew();
    SaveAll();
}

void SaveFile::Load() {
    const std::uint64_t version = Files::Version(path);
    if (version == seen) return;
    if (version == 0) return SaveAll();  // it was taken away while the game runs

    std::string fault;
    try {
        constexpr std::uintmax_t kLargest = 1 << 20;
        if (std::filesystem::file_size(path) > kLargest) throw DataError("is too large for a save file");
        Read(Files::Read(path).value());
        const std::string found = Write();
        Mend();
        if (Write() == found) {
            seen = version;
            return;
        }
        fault = "holds missing or impossible values, which were mended";
    } catch (const std::exception& error) {
        fault = error.what();
        if (seen == 0) BeginAnew();
    }
    Log::Error(path + ": " + fault + ". The old file is kept as " + Files::SetAside(path));
    SaveAll();
}

void SaveFile::SaveAll() {
    Files::Write(path, Write());
    seen = Files::Version(path);
}

void SaveFile::SaveRestored() {
    Mend();
    Log::Info("restored " + path);
    SaveAll();
}

}  // namespace varnholt
