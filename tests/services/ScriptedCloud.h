// A cloud that answers as badly as a test wants.
#pragma once

#include <unistd.h>

#include <mutex>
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

    // Requests that got no answer.
    size_t CountLate() {
        const std::lock_guard lock(mutex);
        return late.size();
    }
    void AnswerLate(const CloudAnswer& answer) {
        std::vector<Answer> all;
        {
            const std::lock_guard lock(mutex);
            all.swap(late);
        }
        for (const Answer& one : all) one(answer);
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
            if (known->second) {
                answer(*known->second);
            } else {
                const std::lock_guard lock(mutex);
                late.push_back(answer);
            }
            return true;
        }
        return false;
    }

    std::mutex mutex;  // requests come from another thread
    std::vector<Answer> late;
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
