/*
 * Carries requests to the cloud tree and moves the player's whole progress there and back. Each
 * operation wraps its work in a question; Ask puts it into the Line, starts a task that serves the
 * Line, waits for the answer and then calls the callback. Backups collect all records and write
 * them below the user ID, and a restore reads that same place, replaces the local records and
 * returns to the menu. The editor variant plugs in a local cloud. FirebaseInit has to come first:
 * without a Line, requests are answered as faulted.
 */
#include "services/CloudSaver.h"

#include <deque>
#include <mutex>

#include "app/GameApplication.h"
#include "app/LifetimeCanvas.h"
#include "app/Loading.h"
#include "app/Localization.h"
#include "app/ThreadedTask.h"
#include "runtime/base/Log.h"
#include "runtime/resources/Resources.h"
#include "runtime/scene/Describe.h"
#include "runtime/storage/Files.h"
#include "save/Backup.h"
#include "save/Maps.h"
#include "save/UserProfile.h"
#include "services/LocalCloud.h"
#include "services/Purchases.h"
#include "services/Services.h"
#include "services/VillageCup.h"

namespace varnholt {

namespace {

// Owns its answer, so it can be read without the request. Ask makes it after its wait, which is
// why it counts as completed even when faulted.
class DataSnapshotAndroid : public IDataSnapshot {
public:
    explicit DataSnapshotAndroid(CloudAnswer answer) : answer(std::move(answer)) {}
    std::string GetRawJsonValue() const override { return answer.json; }
    bool IsCompleted() const override { return true; }
    bool IsFaulted() const override { return answer.isFaulted; }

private:
    CloudAnswer answer;
};

// How "Tournament/Groupinfo" counts one more player in a group.
void CountPlayer(Data& group, bool isUserPremium) {
    const auto addOne = [&](std::string_view name) {
        Data& count = group.Member(name);
        // A count that is not there yet, or is no number, starts at 1; 7 becomes 8.
        count = count.IsNumber() ? count.number + 1 : 1;
    };
    addOne("quantity");
    // A premium player is counted twice, in the total and here.
    if (isUserPremium) addOne("premiumCount");
}

}  // namespace

// --- requests -------------------------------------------------------------------------------------------------

// Requests reach the database in their order, whichever of their threads comes first.
class DataCloudSaverAndroid::Line {
public:
    explicit Line(std::shared_ptr<CloudDatabase> database) : database(std::move(database)) {}

    // Takes `mutex` just for the push, so a caller on the main thread never waits for a request
    // that is running.
    void Add(std::function<void(CloudDatabase&)> request) {
        const std::lock_guard lock(mutex);
        waiting.push_back(std::move(request));
    }
    // `serving` is held until the queue is empty, so two threads cannot mix up the order: the
    // second one waits and takes what is left, if anything. A request must not call Serve itself,
    // as this mutex cannot be locked twice by one thread.
    void Serve() {
        const std::lock_guard turn(serving);
        while (const auto next = TakeNext()) next(*database);
    }

private:
    std::function<void(CloudDatabase&)> TakeNext() {
        const std::lock_guard lock(mutex);
        // The empty function ends the loop in Serve, so an empty one must not be added as a
        // request.
        if (waiting.empty()) return {};
        const auto next = std::move(waiting.front());
        waiting.pop_front();
        return next;
    }

    const std::shared_ptr<CloudDatabase> database;
    std::deque<std::function<void(CloudDatabase&)>> waiting;
    std::mutex mutex, serving;
};

void DataCloudSaverAndroid::FirebaseInit(std::shared_ptr<CloudDatabase> database) {
    // Tasks already started hold the earlier Line by their own pointer and finish on that one.
    line = std::make_shared<Line>(std::move(database));
}

// What was asked for is still done: the end of the program loses nothing.
void DataCloudSaverAndroid::OnDestroy() {
    // Waits for a request that is running on another thread, then does the rest on this one. There
    // is no Line if FirebaseInit was never called.
    if (line) line->Serve();
}

// Both arguments come by value because the routine outlives the call; references would dangle
// after the first wait.
Routine DataCloudSaverAndroid::Ask(Question question, DataCallback callback) {
    // Shared by the routine and the answer function, so an answer that comes late still has
    // somewhere to go.
    struct Request : TaskCompleteChecker {
        CloudAnswer answer;
        std::atomic<bool> isAnswered = false;
    };
    const auto request = std::make_shared<Request>();
    const CloudDatabase::Answer answer = [request](CloudAnswer given) {
        // The first answer wins. A question that answers and then raises an exception would
        // otherwise overwrite its result with a fault.
        if (request->isAnswered.exchange(true)) return;
        request->answer = std::move(given);
        // Set last: whoever sees it may read the answer.
        request->isTaskCompleted = true;
    };
    // Runs on the caller's thread before the request is queued, so that no worker can serve it
    // before the preparation is done.
    OnRequest();
    if (line)
        line->Add([question = std::move(question), answer](CloudDatabase& database) {
            // An exception becomes a faulted answer. It must not leave the worker thread, and the
            // routine would otherwise wait for an answer that does not come.
            try {
                question(database, answer);
            } catch (const std::exception& error) {
                Log::Error(error.what());
                answer({true, {}});
            }
        });
    else
        answer({true, {}});
    // The task serves whatever is waiting, so a request may be carried out by the task of another.
    // Its copy of the pointer keeps the Line alive.
    const auto task = [served = line] {
        if (served) served->Serve();
    };
    co_await WaitForThreadedTaskWithChecker(task, request, ThreadPriority::Lowest);
    // Plain writes and the group counts pass no callback, and calling an empty function would
    // raise an exception.
    if (callback) callback(DataSnapshotAndroid(request->answer));
}

void DataCloudSaverAndroid::RetrieveData(std::string_view dbRefPath, const DataCallback& callback) {
    // The path is copied into a string, since the caller's view may be gone when the worker gets
    // to it.
    const auto question = [path = std::string(dbRefPath)](CloudDatabase& database, const auto& answer) {
        database.Read(path, answer);
    };
    Ask(question, callback);
}
void DataCloudSaverAndroid::RetrieveDataWithMainThreadCallback(std::string_view dbRef,
                                                               const DataCallback& callback) {
    // Needs nothing more than RetrieveData, because Ask calls the callback from its routine and
    // not from the worker.
    RetrieveData(dbRef, callback);
}

void DataCloudSaverAndroid::UpdateData(const std::map<std::string, Data>& updateList,
                                       std::string_view dbRefPath, const DataCallback& callback) {
    const auto question = [updateList, path = std::string(dbRefPath)](CloudDatabase& database,
                                                                      const auto& answer) {
        database.Update(path, updateList, answer);
    };
    Ask(question, callback);
}

void DataCloudSaverAndroid::WriteData(const Data& data, std::string_view dbRefPath) {
    WriteDataWithMainThreadCallback(data, dbRefPath, {});
}
void DataCloudSaverAndroid::WriteDataWithMainThreadCallback(const Data& data, std::string_view dbRefPath,
                                                            const DataCallback& callback) {
    const auto question = [data, path = std::string(dbRefPath)](CloudDatabase& database, const auto& answer) {
        database.Write(path, data, answer);
    };
    Ask(question, callback);
}

void DataCloudSaverAndroid::WriteGroupInfoTransaction(std::string_view groupInfoPath, bool isUserPremium,
                                                      int) {
    // Counts only in a group that exists; any other value stays as it is. As a change may be tried
    // more than once, it works from the value it is given and keeps no count of its own.
    const auto count = [isUserPremium](Data& group) {
        if (group.IsRecord()) CountPlayer(group, isUserPremium);
    };
    const auto question = [count, path = std::string(groupInfoPath)](CloudDatabase& database,
                                                                     const auto& answer) {
        database.Transact(path, count, answer);
    };
    Ask(question, {});
}

void DataCloudSaverAndroid::WriteNewGroupInfoTransaction(int newGroupId, bool isUserPremium, int) {
    // Works on all groups at once, because the new one may not exist yet. If two players open
    // group 7, the first makes it with a quantity of 1 and the second raises it to 2 instead of
    // replacing it.
    const auto count = [=](Data& groups) {
        if (!groups.IsRecord()) return;
        Data& group = groups.Member(std::to_string(newGroupId));
        if (group.IsRecord() || group.IsNone()) CountPlayer(group, isUserPremium);
    };
    const auto question = [count](CloudDatabase& database, const auto& answer) {
        database.Transact("Tournament/Groupinfo/", count, answer);
    };
    Ask(question, {});
}

struct UserData_PremiumInfor {
    std::string userID, userName, userEmail, userPhoneNUmber;
    JSON_RECORD(userID, userName, userEmail, userPhoneNUmber)
};

void DataCloudSaverAndroid::ClaimPremiumUserInfor(std::string_view id, std::string_view userName,
                                                  std::string_view userEmail,
                                                  std::string_view userPhoneNumber) {
    const UserData_PremiumInfor buyer{std::string(id), std::string(userName), std::string(userEmail),
                                      std::string(userPhoneNumber)};
    WriteData(ToData(buyer), "PremiumUser/" + buyer.userID);
}

// --- all progress ---------------------------------------------------------------------------------------------

bool DataCloudSaverAndroid::FindUser(std::string_view what) {
    userID = Services().UserProfile().GetFireseBaseUserID();
    if (userID.empty()) Log::Info(std::string(what) + " - User ID cannot be empty!");
    return !userID.empty();
}

// All records in one update: there is never half a backup.
void DataCloudSaverAndroid::Save(std::function<void(bool isSaved)> whenDone) {
    Data nodes = Backup::ToNodes(Backup::Collect());
    // Written into the copy for the cloud; the local time of the last backup changes only once the
    // cloud has confirmed.
    nodes.Member("userdata_userprofile").Member("lastTimeBackup") = DateTime::Now().ToText();
    std::map<std::string, Data> values;
    // Names and items run in parallel: names[i] belongs to items[i].
    for (size_t i = 0; i < nodes.items.size(); ++i) values[nodes.names[i]] = nodes.items[i];
    UpdateData(values, userID, [this, whenDone](const IDataSnapshot& answer) {
        if (!answer.IsFaulted()) ReadWriteDataUserProfile::Instance().SaveLastTimeBackup();
        // The caller hears of the outcome before the event goes out, so BackupData has closed its
        // overlay by the time listeners run.
        whenDone(!answer.IsFaulted());
        if (!answer.IsFaulted()) OnDataBackupCompletedEvent();
    });
}

// The overlay gives up after a minute and says so. An answer that comes still later has nothing to add.
void DataCloudSaverAndroid::BackupData() {
    // Checked before the overlay opens, so that a missing ID leaves none standing.
    if (!FindUser("Backup")) return;
    Overlay().Open();
    Save([](bool isSaved) {
        if (!Overlay().IsObjectActive()) return;
        Overlay().Close();
        if (isSaved)
            Tell(Message::BackupDone);
        else
            LifetimeCanvas::Instance().notifyPopupController->Init(
                GameTools::GetLocalization("BACKUP_FAILED"));
    });
}

// Works without the player noticing: neither a refusal nor the outcome opens an overlay or a
// message, and they are at most logged.
void DataCloudSaverAndroid::AutoBackUpData() {
    constexpr int kFirstMap = 4;  // that must be open
    if (!Services().IsOnline()) return;
    const IUserProfile& profile = Services().UserProfile();
    // One of the two logins is enough.
    if (!profile.IsLoggedIn_Facebook() && !profile.IsLoggedIn_Google())
        return Log::Info("Auto Backup - Failed - Require Login Auth!");
    if (!FindUser("Auto Backup")) return;
    // With map 3 as the highest one open there is no automatic backup; from map 4 on there is.
    if (ReadWriteDataMap::Instance().GetMapIDUnlocked() < kFirstMap)
        return Log::Info("Can mo khoa map id4 de su dung auto backup!");
    Save([](bool isSaved) { Log::Info(isSaved ? "Auto Backup - Done!" : "Auto Backup - Failed!"); });
}

void DataCloudSaverAndroid::RestoreData() {
    Overlay().Open();
    if (!FindUser("Restore")) return;
    // Each restore takes a number. If a second one starts while the first still waits, `restores`
    // is 2 and the answer to attempt 1 is dropped, so progress is not replaced twice.
    RetrieveData(userID, [this, attempt = ++restores](const IDataSnapshot& found) {
        if (attempt != restores || !Overlay().IsObjectActive()) return;
        Overlay().Close();
        TakeBack(found);
    });
}

void DataCloudSaverAndroid::TakeBack(const IDataSnapshot& found) {
    const std::string json = found.GetRawJsonValue();
    // A failed read and an empty place get the same message, and the local records stay untouched.
    if (found.IsFaulted() || json.empty()) return Tell(Message::NothingFetched);
    // Unreadable data ends in the message, with no return to the menu and no completed event.
    try {
        Backup::Restore(Data::Parse(json, userID), Services().InApPurchase().TakesGems());
        ReadWriteDataUserProfile::Instance().SetUserID(userID);  // an old copy may know him by another name
    } catch (const std::exception& error) {
        Log::Error(error.what());
        return Tell(Message::NothingFetched);
    }
    // This routine waits inside, so the event below goes out before the menu is loaded.
    ReturnToMenu();
    OnDataRestoreCompletedEvent();
}

Routine DataCloudSaverAndroid::ReturnToMenu() {
    Tell(Message::RestoreDone);
    // Leaves the message a second before the loading screen comes; the second wait lets that
    // screen stand before the scene changes.
    co_await Seconds{1};
    Loading::Instance().ShowLoading(ReadWriteDataMap::Instance().NextMap());
    co_await Seconds{1};
    GameApplication::Instance().LoadScene(GameApplication::MainMenuSceneName);
}

// --- without anything outside -----------------------------------------------------------------------------------

// Before players had numbers all of them were called the same. Gives what stands under that name to this one; what he has
// by now is newer. Answers whether there was anything.
static bool GiveToPlayer(Data& place, const std::string& number) {
    constexpr std::string_view kEverybody = "userIDTest";
    bool isGiven = false;
    // With |= every branch is visited; a short-circuiting || would stop at the first one that had
    // something to give.
    for (Data& below : place.items) isGiven |= GiveToPlayer(below, number);
    const Data* found = place.Find(kEverybody);
    if (!found) return isGiven;
    // What the player already has under his number is kept. The right side is copied before Member
    // runs, so adding an item cannot invalidate `found` too early.
    if (!place.Find(number)) place.Member(number) = Data(*found);
    // The shared name goes in either case, so a second pass finds nothing and answers false.
    place.Remove(kEverybody);
    return true;
}

void DataCloudSaverEditor::OnCreate() {
    // Shared with the function below, so the cup lives as long as either of its holders.
    cup = std::make_shared<VillageCup>();
    const std::string beginning = "Parameters/Cloud/tree.json";
    // The number is read once, here; the function keeps using it even if the profile changes
    // later.
    const auto keepUp = [held = cup, number = Services().UserProfile().GetFireseBaseUserID()](
                            Data& tree, const std::string& path) {
        const bool isGiven = GiveToPlayer(tree, number);
        // KeepUp stands before isGiven on purpose: the other way round, || would skip it whenever
        // something had been given. For paths outside the tournament it is not called.
        return (path.starts_with("Tournament") && held->KeepUp(tree)) || isGiven;
    };
    FirebaseInit(std::make_shared<LocalCloud>(Files::PrivateFolder() + "/cloud.json",
                                              Data::Parse(Resources::Text(beginning), beginning), keepUp));
}

// Ask calls this before each request, so the cup has the device's current time when the request is
// served. It needs the cup from OnCreate.
void DataCloudSaverEditor::OnRequest() { cup->SetNow(GameTools::ToUnixTime(DateTime::DeviceNow())); }

COMPONENT(DataCloudSaverEditor) {}

}  // namespace varnholt
