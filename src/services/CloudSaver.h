// The player's progress and the tournament's records in the cloud: one tree of values, addressed by paths such
// as "Tournament/Groupinfo/7".
#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "runtime/base/Data.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Event.h"
#include "runtime/time/Routine.h"
#include "services/CloudDatabase.h"

namespace varnholt {

using namespace runtime;

// The answer to a request.
class IDataSnapshot {
public:
    virtual ~IDataSnapshot() = default;
    virtual std::string GetRawJsonValue() const = 0;  // empty where nothing was found
    virtual bool IsCompleted() const = 0;
    virtual bool IsFaulted() const = 0;
};
using DataCallback = std::function<void(const IDataSnapshot&)>;

class IDataCloudSaver {
public:
    Event<> OnDataBackupCompletedEvent, OnDataRestoreCompletedEvent;

    virtual ~IDataCloudSaver() = default;
    virtual bool IsInCloud() const = 0;  // else all stays on this device
    virtual void BackupData() = 0;
    virtual void RestoreData() = 0;
    virtual void AutoBackUpData() = 0;  // without a word to the player
    virtual void RetrieveData(std::string_view dbRefPath, const DataCallback& callback) = 0;
    virtual void RetrieveDataWithMainThreadCallback(std::string_view dbRef, const DataCallback& callback) = 0;
    // Several values at once, each by its path below `dbRefPath`; an empty one is the root.
    virtual void UpdateData(const std::map<std::string, Data>& updateList, std::string_view dbRefPath,
                            const DataCallback& callback = {}) = 0;
    virtual void WriteData(const Data& data, std::string_view dbRefPath) = 0;
    virtual void WriteDataWithMainThreadCallback(const Data& data, std::string_view dbRefPath,
                                                 const DataCallback& callback) = 0;
    // One more player in a group of the tournament.
    virtual void WriteGroupInfoTransaction(std::string_view groupInfoPath, bool isUserPremium, int tier) = 0;
    virtual void WriteNewGroupInfoTransaction(int newGroupId, bool isUserPremium, int tier) = 0;
    virtual void ClaimPremiumUserInfor(std::string_view userID, std::string_view userName,
                                       std::string_view userEmail, std::string_view userPhoneNumber) = 0;
};

// Over any database.
class DataCloudSaverAndroid : public Component, public IDataCloudSaver {
public:
    void FirebaseInit(std::shared_ptr<CloudDatabase> database);  // until then all requests fail

    bool IsInCloud() const override;
    void BackupData() override;
    void RestoreData() override;
    void AutoBackUpData() override;
    void RetrieveData(std::string_view dbRefPath, const DataCallback& callback) override;
    void RetrieveDataWithMainThreadCallback(std::string_view dbRef, const DataCallback& callback) override;
    void UpdateData(const std::map<std::string, Data>& updateList, std::string_view dbRefPath,
                    const DataCallback& callback) override;
    void WriteData(const Data& data, std::string_view dbRefPath) override;
    void WriteDataWithMainThreadCallback(const Data& data, std::string_view dbRefPath,
                                         const DataCallback& callback) override;
    void WriteGroupInfoTransaction(std::string_view groupInfoPath, bool isUserPremium, int tier) override;
    void WriteNewGroupInfoTransaction(int newGroupId, bool isUserPremium, int tier) override;
    void ClaimPremiumUserInfor(std::string_view userID, std::string_view userName, std::string_view userEmail,
                               std::string_view userPhoneNumber) override;

protected:
    virtual void OnRequest() {}  // on the main thread, before the database hears of it
    void OnDestroy() override;

private:
    class Line;
    using Question = std::function<void(CloudDatabase&, const CloudDatabase::Answer&)>;
    Routine Ask(Question question, DataCallback callback);
    bool FindUser(std::string_view what);
    void Save(std::function<void(bool isSaved)> whenDone);
    void TakeBack(const IDataSnapshot& found);
    Routine ReturnToMenu();

    std::shared_ptr<Line> line;
    std::string userID;
    int restores = 0;  // begun; only the last one counts
};

// The cloud that needs nothing outside: a tree in the private folder, where the village holds its cup.
class DataCloudSaverEditor : public DataCloudSaverAndroid {
public:
    bool IsInCloud() const override { return false; }

protected:
    void OnCreate() override;
    void OnRequest() override;

private:
    std::shared_ptr<class VillageCup> cup;
};

}  // namespace varnholt
