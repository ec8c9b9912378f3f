/*
 * Keeps each record and its file in step. Load compares the file's version with the one last seen
 * and calls Take only if they differ; SaveAll marks its store as unsaved and writes every store
 * that is. Damaged content leads to a kept copy and a new file, while a file that can't be read
 * the first time blocks writing.
 */
#include "save/SaveStore.h"

#include <filesystem>

#include "app/LifetimeCanvas.h"
#include "runtime/base/Log.h"
#include "runtime/storage/Files.h"
#include "save/WholeStep.h"

namespace varnholt {

SaveFile::SaveFile(std::string_view name) : path(Files::PrivateFolder() + std::string(name)) {
    WholeStep::WriteAgainIfLost(path);
}

void SaveFile::SaveDefaultData() {
    std::error_code error;
    if (std::filesystem::exists(path, error) || error) return;
    BeginAnew();
    SaveAll();
}

void SaveFile::Load() {
    // The record is newer than the file here, and reading would undo the change that still waits
    // to be written.
    if (isUnsaved) return;
    try {
        const std::uint64_t version = Files::Version(path);
        const bool isGone = version == 0 && seen != 0;  // taken away while the game runs
        const std::string fault = version == seen || isGone ? "" : Take();
        if (!fault.empty())
            Log::Error(path + ": " + fault + ". The old file is kept as " + Files::KeepDamaged(path));
        seen = version;
        readFault.clear();
        if (isGone || !fault.empty()) SaveAll();
    } catch (const std::exception& error) {
        // The game knows what it read or wrote before, and goes on with that.
        if (seen == 0) readFault = error.what();
    }
}

std::string SaveFile::Take() {
    try {
        constexpr std::uintmax_t kLargest = 1 << 20;
        if (std::filesystem::file_size(path) > kLargest) throw DataError("is too large for a save file");
        Read(WholeStep::Read(path));
        // Comparing the bytes before and after Mend shows whether it had to change anything.
        const std::string found = Write();
        Mend();
        return Write() == found ? "" : "holds missing or impossible values, which were mended";
    } catch (const DataError& damage) {
        // Later on, the record still holds what was last read or written, and Load saves that.
        if (seen == 0) BeginAnew();
        return damage.what();
    }
}

void SaveFile::SaveAll() {
    if (!readFault.empty()) return;
    isUnsaved = true;
    for (SaveFile* store : GetComponentsInChildren<SaveFile>(true)) store->WriteUnsaved();
}

void SaveFile::WriteUnsaved() {
    if (!isUnsaved) return;
    try {
        WholeStep::Write(path, Write());
        // Without this, the next Load would take our own write for a change from elsewhere.
        seen = Files::Version(path);
        isUnsaved = false;
    } catch (const std::exception& error) {
        Ensure<SaveWarning>().Tell(error.what());
    }
}

void SaveFile::SaveRestored() {
    Mend();
    Log::Info("restored " + path);
    SaveAll();
}

void SaveWarning::Tell(std::string_view fault) {
    if (std::exchange(isTold, true)) return;
    Log::Error(fault);
    LifetimeCanvas::NotifyLater(*this, Message::NotSaved);
}

}  // namespace varnholt
