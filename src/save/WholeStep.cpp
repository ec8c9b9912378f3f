#include "save/WholeStep.h"

#include <cstdlib>
#include <filesystem>
#include <functional>
#include <limits>
#include <map>
#include <set>
#include <vector>

#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "runtime/storage/Files.h"
#include "runtime/storage/KeyValueStore.h"

namespace varnholt {

namespace fs = std::filesystem;

static constexpr std::string_view kStepsDone = "steps_done", kFolder = "step";
static std::map<std::string, std::string> changed;  // the files of this step, and what they hold now
static std::vector<std::string> aside;              // the folders of steps that aren't kept yet
static std::set<std::string> underway;              // those of earlier steps that the disk may not have yet

// Damaged settings may hold the highest number, which has no next one.
static int StepsDone() { return KeyValueStore::GetInt(kStepsDone) % std::numeric_limits<int>::max(); }
static int NextStep() { return StepsDone() + 1; }
static fs::path Folder(int step) {
    return fs::path(Files::PrivateFolder()) / (std::string(kFolder) + std::to_string(step));
}

static std::string Key(const fs::path& file) { return "underway/" + file.filename().string(); }

// Where there is no room for it nothing is written either: else a step that is kept in part could not be taken back.
static void KeepOld(const std::string& path) {
    const fs::path folder = Folder(NextStep()), kept = folder / fs::path(path).filename();
    std::error_code error;
    if (fs::exists(kept, error) || !fs::exists(path, error)) return;
    fs::create_directory(folder);
    Files::KeepAs(path, kept);
}

void WholeStep::Write(const std::string& path, const std::string& bytes) {
    changed[path] = bytes;
    underway.erase(path);  // the settings keep it for as long as there is no room for the file
    KeepOld(path);
    Files::WriteWithoutWaiting(path, bytes);
    underway.insert(path);
}

// The settings that changed, the number of the step and its files are written as one: from then on the step is done.
void WholeStep::End() {
    const int step = NextStep();
    if (!changed.empty()) KeyValueStore::SetInt(kStepsDone, step);
    for (const auto& [path, bytes] : changed) KeyValueStore::SetBytes(Key(path), bytes);
    if (changed.empty() && !underway.empty() && Files::IsAllOnDisk())
        for (const std::string& path : std::exchange(underway, {})) KeyValueStore::Remove(Key(path));
    KeyValueStore::Save();
    if (changed.empty()) return;
    aside.push_back(Folder(step));
    bool isKept = true;
    for (const auto& [path, bytes] : std::exchange(changed, {})) {
        Files::BringToDiskSoon(path);
        isKept = isKept && underway.contains(path);
    }
    // If neither a file nor the settings have room for a purchase, the next start gives back its price.
    if (isKept || KeyValueStore::IsSaved(kStepsDone))
        for (const std::string& folder : std::exchange(aside, {})) Files::RemoveSoon(folder);
}

void WholeStep::OnDestroy() {
    End();
    Files::WaitForDisk();
    End();
}

void WholeStep::TakeBackUnfinished() {
    const int done = StepsDone();
    std::map<int, fs::path, std::greater<>> steps;  // the newest first: several may be underway to the disk
    for (const auto& folder : fs::directory_iterator(Files::PrivateFolder())) {
        const std::string name = folder.path().filename();
        if (name.starts_with(kFolder) && folder.is_directory())
            steps[std::atoi(name.c_str() + kFolder.size())] = folder.path();
    }
    // A killed program may not have told the disk which steps are done. What takes them back mustn't go before that.
    if (!steps.empty()) KeyValueStore::Pause();
    for (const auto& [step, folder] : steps) {
        try {
            if (step > done) {
                for (const auto& kept : fs::directory_iterator(folder))
                    fs::rename(kept, fs::path(Files::PrivateFolder()) / kept.path().filename());
                Log::Warning("The program ended in the middle of a step, which was taken back.");
            }
            fs::remove_all(folder);
        } catch (const std::exception& error) {
            Log::Error(error.what());
        }
    }
}

std::string WholeStep::Read(const std::string& path) {
    const bool isFileOld = KeyValueStore::Has(Key(path)) && !underway.contains(path);
    return isFileOld ? KeyValueStore::GetBytes(Key(path)) : Files::Read(path).value();
}

void WholeStep::WriteAgainIfLost(const std::string& path) {
    if (!KeyValueStore::Has(Key(path))) return;
    try {
        const std::string bytes = KeyValueStore::GetBytes(Key(path));
        Files::WriteWithoutWaiting(path, bytes);  // also if it can be read: perhaps the disk doesn't have it
        Files::BringToDiskSoon(path);
        underway.insert(path);
    } catch (const std::exception& error) {
        Log::Error(error.what());
    }
}

COMPONENT(WholeStep) {
    Order(1000);  // after everybody else's late step, before the picture
}

}  // namespace varnholt
