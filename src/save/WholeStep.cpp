#include "save/WholeStep.h"

#include <filesystem>

#include "runtime/base/Log.h"
#include "runtime/storage/Files.h"
#include "runtime/storage/ObjectStream.h"

namespace varnholt {

using namespace runtime;

namespace {

// All files as they were before the step.
struct Before {
    std::vector<std::string> names, contents;
    STREAMED("Data.Before", names, contents)
};

std::string PathOfBefore() { return Files::PrivateFolder() + "/unfinishedStep"; }

}  // namespace

WholeStep::WholeStep() {
    if (depth++ > 0) return;
    try {
        Before before;
        for (const auto& file : std::filesystem::directory_iterator(Files::PrivateFolder()))
            if (file.path().extension() == ".dat") {
                before.names.push_back(file.path().filename());
                before.contents.push_back(Files::Read(file.path()).value());
            }
        Files::Write(PathOfBefore(), ObjectStream::Write(before));
    } catch (const std::exception& error) {  // the step itself can still be made
        Log::Warning("A step can't be taken back: " + std::string(error.what()));
    }
}

WholeStep::~WholeStep() {
    std::error_code ignored;
    if (--depth == 0) std::filesystem::remove(PathOfBefore(), ignored);
}

void WholeStep::TakeBackUnfinished() {
    try {
        const auto bytes = Files::Read(PathOfBefore());
        if (!bytes) return;
        const Before before = ObjectStream::Read<Before>(*bytes);
        for (size_t i = 0; i < before.names.size(); ++i)
            Files::Write(Files::PrivateFolder() + "/" + before.names[i], before.contents.at(i));
        Log::Warning("The program ended in the middle of a step, which was taken back.");
    } catch (const std::exception& error) {
        Log::Error(PathOfBefore() + ": " + error.what());
    }
    // Also where it failed: a later start would take back all that is played until then.
    std::error_code ignored;
    std::filesystem::remove(PathOfBefore(), ignored);
}

}  // namespace varnholt
