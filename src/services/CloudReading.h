// A question to the cloud, for routines that wait for its answer:
//
//     const CloudReading season("Tournament/Seasoninfo");
//     co_await season;
//     if (season.Found()) Show(season.As<TourSeason_SeasonInfo>());
#pragma once

#include <memory>

#include "runtime/storage/JsonRecord.h"
#include "services/CloudSaver.h"
#include "services/Services.h"

namespace varnholt {

class CloudReading {
public:
    explicit CloudReading(std::string path) : path(std::move(path)) {
        Services().DataCloudSaver().RetrieveDataWithMainThreadCallback(
            this->path, [held = answer](const IDataSnapshot& found) {
                *held = {true, found.IsFaulted(), found.IsFaulted() ? "" : found.GetRawJsonValue()};
            });
    }

    bool IsDone() const { return answer->isThere; }
    bool IsFaulted() const { return answer->isFaulted; }
    bool IsAnswered() const { return IsDone() && !IsFaulted(); }
    bool Found() const { return !answer->json.empty(); }
    // Raises DataError for anything else. Where nothing was found it is a new one.
    template <class T>
    T As() const {
        return Found() ? FromData<T>(Data::Parse(answer->json, path), path) : T();
    }

private:
    struct Answer {
        bool isThere = false, isFaulted = false;
        std::string json;
    };
    std::string path;
    std::shared_ptr<Answer> answer = std::make_shared<Answer>();
};

}  // namespace varnholt
