// A cloud that answers as badly as a test wants.
#pragma once

#include <unistd.h>

#include <optional>

#include "runtime/App.h"
#include "services/CloudDatabase.h"
#include "services/CloudSaver.h"
#include "services/Services.h"

namespace varnholt {

class ScriptedCloud : public CloudDatabase {
public:
    // What it says to requests whose path begins so; the longest such beginning counts. No text: it never answers.
    std::map<std::string, std::optional<CloudAnswer>> answers;
    std::shared_ptr<CloudDatabase> otherwise;  // who answers all else; nobody: there is nothing
    std::vector<Answer> late;                  // of those without an answer, to be given afterwards

    void Read(const std::string& path, const Answer& answer) override {
        if (Say(path, answer)) return;
        otherwise ? otherwise->Read(path, answer) : answer({});
    }
    void Write(const std::string& path, const Data& value, const Answer& answer) override {
        if (Say(path, answer)) return;
        otherwise ? otherwise->Write(path, value, answer) : answer({});
    }
    void Update(const std::string& path, const std::map<std::string, Data>& values,
                const Answer& answer) override {
        if (Say(path.empty() && !values.empty() ? values.begin()->first : path, answer)) return;
        otherwise ? otherwise->Update(path, values, answer) : answer({});
    }
    void Transact(const std::string& path, const Change& change, const Answer& answer) override {
        if (Say(path, answer)) return;
        otherwise ? otherwise->Transact(path, change, answer) : answer({});
    }

    // In place of the game's own.
    static ScriptedCloud& Open() {
        const auto cloud = std::make_shared<ScriptedCloud>();
        dynamic_cast<DataCloudSaverAndroid&>(PlatformSpecificServicesProvider::Services().DataCloudSaver())
            .FirebaseInit(cloud);
        return *cloud;
    }

private:
    bool Say(const std::string& path, const Answer& answer) {
        for (auto known = answers.rbegin(); known != answers.rend(); ++known) {
            if (!path.starts_with(known->first)) continue;
            known->second ? answer(*known->second) : late.push_back(answer);
            return true;
        }
        return false;
    }
};

// Frames, and time for the other threads between them, until it is so; false if it isn't for a long time. The game's
// clock soon stands still meanwhile, so that a busy machine never looks like a cloud that doesn't answer.
template <class Question>
bool Await(Question isSo) {
    constexpr int kPlayed = 2000, kLongest = 60'000;  // frames
    for (int frame = 0; frame < kLongest; ++frame) {
        if (isSo()) return true;
        runtime::App::Frame(frame < kPlayed ? 0.002f : 0);
        usleep(frame < kPlayed / 10 ? 500 : 2000);
    }
    return isSo();
}

}  // namespace varnholt
