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
    // By how a request's path begins; the longest such beginning counts. No answer: it never comes.
    using Answers = std::map<std::string, std::optional<CloudAnswer>>;

    std::shared_ptr<CloudDatabase> otherwise;  // who answers all else; nobody: there is nothing

    // From now on.
    void SetAnswers(Answers all) {
        const std::lock_guard lock(mutex);
        answers = std::move(all);
    }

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
        std::unique_lock lock(mutex);
        const auto known = std::find_if(answers.rbegin(), answers.rend(),
                                        [&](const auto& one) { return path.starts_with(one.first); });
        if (known == answers.rend()) return false;
        const std::optional<CloudAnswer> said = known->second;
        if (!said) late.push_back(answer);
        lock.unlock();
        if (said) answer(*said);
        return true;
    }

    std::mutex mutex;  // requests come from another thread
    Answers answers;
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
