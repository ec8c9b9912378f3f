#include "save/SaveStore.h"

#include <filesystem>

#include "app/LifetimeCanvas.h"
#include "runtime/base/Log.h"
#include "runtime/storage/Files.h"

namespace varnholt {

SaveFile::SaveFile(std::string_view name) : path(Files::PrivateFolder() + std::string(name)) {}

void SaveFile::SaveDefaultData() {
    std::error_code error;
    if (std::filesystem::exists(path, error) || error) return;
    BeginAnew();
    SaveAll();
}

void SaveFile::Load() {
    if (isUnsaved) return;
    try {
        const std::uint64_t version = Files::Version(path);
        const bool isGone = version == 0 && seen != 0;  // taken away while the game runs
        const std::string fault = version == seen || isGone ? "" : Take();
        if (!fault.empty())
            Log::Error(path + ": " + fault + ". The old file is kept as " + Files::KeepDamaged(path));
        seen = version;
        isUnread = false;
        if (isGone || !fault.empty()) SaveAll();
    } catch (const std::exception& error) {
        if (seen == 0 && !isUnread) BeginAnew();
        Ensure<SaveWarnings>().Tell(SaveWarnings::kNotRead, error.what());
        if (!std::exchange(isUnread, true)) ReadLater();
    }
}

std::string SaveFile::Take() {
    try {
        constexpr std::uintmax_t kLargest = 1 << 20;
        if (std::filesystem::file_size(path) > kLargest) throw DataError("is too large for a save file");
        Read(Files::Read(path).value());
        const std::string found = Write();
        Mend();
        return Write() == found ? "" : "holds missing or impossible values, which were mended";
    } catch (const DataError& damage) {
        if (seen == 0) TakeBefore();
        return damage.what();
    }
}

void SaveFile::TakeBefore() {
    try {
        Read(Files::Read(Files::Before(path)).value());
        Mend();
    } catch (const std::exception&) {  // there is none, or it is damaged, too
        BeginAnew();
    }
}

// Until the file can be read, the player sees a new game; so this doesn't wait for the next save.
Routine SaveFile::ReadLater() {
    while (isUnread) {
        co_await RealSeconds{1};
        Load();
    }
}

void SaveFile::SaveAll() {
    if (isUnread) Load();
    if (isUnread) return;
    isUnsaved = true;
    for (SaveFile* store : GetComponentsInChildren<SaveFile>(true)) store->WriteUnsaved();
}

void SaveFile::WriteUnsaved() {
    if (!isUnsaved) return;
    try {
        Files::WriteSoon(path, Write());
        seen = Files::Version(path);
        isUnsaved = false;
    } catch (const std::exception& error) {
        Ensure<SaveWarnings>().Tell(SaveWarnings::kNotSaved, error.what());
    }
}

void SaveFile::SaveRestored() {
    Mend();
    Log::Info("restored " + path);
    SaveAll();
}

void SaveWarnings::Tell(int message, std::string_view fault) {
    if (!told.insert(message).second) return;
    Log::Error(fault);
    LifetimeCanvas::NotifyLater(*this, message);
}

}  // namespace varnholt
