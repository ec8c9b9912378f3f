#include "services/CloudSaver.h"

#include "app/LifetimeCanvas.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

namespace {

class DataSnapshotEditor : public IDataSnapshot {
public:
    std::string GetRawJsonValue() const override { return {}; }
    bool IsCompleted() const override { return true; }
    bool IsFaulted() const override { return false; }
};

}  // namespace

void DataCloudSaverEditor::BackupData() {
    constexpr int kBackupDone = 132;
    Log::Info("Backup data!");
    LifetimeCanvas::Instance().notifyPopupController->Init(kBackupDone);
    OnDataBackupCompletedEvent();
}

void DataCloudSaverEditor::RestoreData() {
    constexpr int kRestoreDone = 135;
    Log::Info("Restore data!");
    LifetimeCanvas::Instance().notifyPopupController->Init(kRestoreDone);
    OnDataRestoreCompletedEvent();
}

void DataCloudSaverEditor::AutoBackUpData() { Log::Info("Auto Backup data!"); }

void DataCloudSaverEditor::RetrieveData(std::string_view, const DataCallback& callback) {
    callback(DataSnapshotEditor());
}
void DataCloudSaverEditor::RetrieveDataWithMainThreadCallback(std::string_view dbRef,
                                                              const DataCallback& callback) {
    RetrieveData(dbRef, callback);
}

void DataCloudSaverEditor::ClaimPremiumUserInfor(std::string_view, std::string_view, std::string_view,
                                                 std::string_view) {
    throw std::runtime_error("buyers are recorded in the cloud only");
}

COMPONENT(DataCloudSaverEditor) {}

}  // namespace varnholt
