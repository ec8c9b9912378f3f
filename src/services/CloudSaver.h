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
    virtual void BackupData() = 0;
    virtual void RestoreData() = 0;
    virtual void AutoBackUpData() = 0;  // without a word to the player
    virtual void RetrieveData(std::string_view dbRefPath, const DataCallback& callback) = 0;
    virtual void RetrieveDataWithMainThreadCallback(std::string_view dbRef, const DataCallback& callback) = 0;
    // Several values at once, each by its path below `dbRefPath`; an empty one is the root.
    virtual void UpdateData(const std::map<std::string, Data>& updateList, std::string_view dbRefPath) = 0;
    virtual void WriteData(const Data& data, std::string_view dbRefPath) = 0;
    virtual void WriteDataWithMainThreadCallback(const Data& data, std::string_view dbRefPath,
                                                 const DataCallback& callback) = 0;
    // One more player in a group of the tournament.
    virtual void WriteGroupInfoTransaction(std::string_view groupInfoPath, bool isUserPremium, int tier) = 0;
    virtual void WriteNewGroupInfoTransaction(int newGroupId, bool isUserPremium, int tier) = 0;
    virtual void ClaimPremiumUserInfor(std::string_view userID, std::string_view userName,
                                       std::string_view userEmail, std::string_view userPhoneNumber) = 0;
};

// Without a cloud: tells the player what he would be told, finds nothing and keeps nothing.
class DataCloudSaverEditor : public Component, public IDataCloudSaver {
public:
    void BackupData() override;
    void RestoreData() override;
    void AutoBackUpData() override;
    void RetrieveData(std::string_view dbRefPath, const DataCallback& callback) override;
    void RetrieveDataWithMainThreadCallback(std::string_view dbRef, const DataCallback& callback) override;
    void UpdateData(const std::map<std::string, Data>&, std::string_view) override {}
    void WriteData(const Data&, std::string_view) override {}
    void WriteDataWithMainThreadCallback(const Data&, std::string_view, const DataCallback&) override {}
    void WriteGroupInfoTransaction(std::string_view, bool, int) override {}
    void WriteNewGroupInfoTransaction(int, bool, int) override {}
    void ClaimPremiumUserInfor(std::string_view userID, std::string_view userName, std::string_view userEmail,
                               std::string_view userPhoneNumber) override;
};

}  // namespace varnholt
