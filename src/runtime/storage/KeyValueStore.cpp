#include "runtime/storage/KeyValueStore.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <map>
#include <set>
#include <stdexcept>
#include <tuple>
#include <utility>
#include <variant>

#include "runtime/base/Log.h"
#include "runtime/storage/Files.h"

namespace runtime::KeyValueStore {

using Value = std::variant<int, std::string>;

static std::map<std::string, Value, std::less<>> values;
static std::set<std::string, std::less<>> unsaved;  // keys that were set or removed
static bool changedInFrame = false;
static bool isFailing = false;  // the last save went wrong
static sqlite3* database = nullptr;

namespace {

class DatabaseError : public std::runtime_error {
public:
    DatabaseError() : std::runtime_error(sqlite3_errmsg(database)), code(sqlite3_errcode(database)) {}
    bool MeansDamage() const {
        return code == SQLITE_CORRUPT || code == SQLITE_NOTADB || code == SQLITE_ERROR;
    }

private:
    int code;
};

class Statement {
public:
    explicit Statement(const char* sql) {
        if (sqlite3_prepare_v2(database, sql, -1, &statement, nullptr) != SQLITE_OK) throw DatabaseError();
    }
    ~Statement() { sqlite3_finalize(statement); }
    Statement(const Statement&) = delete;

    void Set(int place, int number) { sqlite3_bind_int(statement, place, number); }
    void Set(int place, const std::string& bytes) {
        sqlite3_bind_blob64(statement, place, bytes.data(), bytes.size(), SQLITE_STATIC);
    }
    bool Step() {  // true: there is a row
        const int result = sqlite3_step(statement);
        if (result == SQLITE_ROW) return true;
        if (result != SQLITE_DONE) throw DatabaseError();
        sqlite3_reset(statement);
        return false;
    }
    int Number(int column) { return sqlite3_column_int(statement, column); }
    std::string Bytes(int column) {
        const void* bytes = sqlite3_column_blob(statement, column);
        return std::string(static_cast<const char*>(bytes), size_t(sqlite3_column_bytes(statement, column)));
    }
    bool IsNumber(int column) { return sqlite3_column_type(statement, column) == SQLITE_INTEGER; }

private:
    sqlite3_stmt* statement = nullptr;
};

void Run(const char* sql) {
    if (sqlite3_exec(database, sql, nullptr, nullptr, nullptr) != SQLITE_OK) throw DatabaseError();
}

// A full disk still takes what is written where there is room already. So the log never gives all of its own back.
void KeepRoomForLog(const std::string& file) {
    if (file.empty()) return;  // settings without a file
    const int log = open((file + "-wal").c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0644);
    if (log < 0) return;  // nothing can be written there at all
    // Once the game has run as root, the player must still be able to write it, as with the library's own files.
    if (struct stat settings; geteuid() == 0 && stat(file.c_str(), &settings) == 0)
        std::ignore = fchown(log, settings.st_uid, settings.st_gid);
    const off_t size = lseek(log, 0, SEEK_END);
    constexpr off_t kRoom = 128 * 1024;  // twice what changes at most at once
    if (posix_fallocate(log, 0, kRoom) != 0) std::ignore = ftruncate(log, size);
    close(log);
}

void CloseFile() {
    sqlite3_close(database);
    database = nullptr;
}

// A file that could only just be begun, on a full disk, holds nothing yet.
bool IsBegun() { return Statement("SELECT 1 FROM sqlite_master WHERE name = 'entries'").Step(); }

void ReadAll() {
    Statement all("SELECT key, value FROM entries");
    while (all.Step()) {
        Value& value = values[all.Bytes(0)];
        if (all.IsNumber(1))
            value = all.Number(1);
        else
            value = all.Bytes(1);
    }
}

// In a folder that can't be written to, what stands there still holds.
void ReadWithoutWriting(const std::string& file) {
    std::string address = "file:";
    for (const char letter : file)
        address += letter == '%'   ? "%25"
                   : letter == '?' ? "%3f"
                   : letter == '#' ? "%23"
                                   : std::string(1, letter);
    address += "?immutable=1";
    try {
        const int flags = SQLITE_OPEN_READONLY | SQLITE_OPEN_URI;
        if (sqlite3_open_v2(address.c_str(), &database, flags, nullptr) != SQLITE_OK) throw DatabaseError();
        if (IsBegun()) ReadAll();
        CloseFile();
    } catch (const DatabaseError& error) {
        CloseFile();
        if (Files::Version(file) != 0)
            throw std::runtime_error("can't read \"" + file + "\": " + error.what());
    }
}

// Answers whether the file was sound.
bool Load(const std::string& file) {
    try {
        if (sqlite3_open(file.c_str(), &database) != SQLITE_OK) throw DatabaseError();
        sqlite3_busy_timeout(database, 1000);
        // Nobody else reads or writes here, so there is no file for taking turns, which a full disk has no room for.
        Run("PRAGMA locking_mode = EXCLUSIVE");
        // A change is appended to a log without waiting for the disk. The log is taken over between scenes, at
        // pauses and at the end, and not in the middle of a battle when it has grown.
        Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA wal_autocheckpoint = 0;"
            "CREATE TABLE IF NOT EXISTS entries (key BLOB PRIMARY KEY, value) WITHOUT ROWID");
        Statement check("PRAGMA quick_check(1)");
        check.Step();
        if (check.Bytes(0) != "ok") return false;
        ReadAll();
        return true;
    } catch (const DatabaseError& error) {
        if (error.MeansDamage()) return false;
        Log::Error("settings will not be kept: can't open \"" + file + "\": " + error.what());
        CloseFile();
        ReadWithoutWriting(file);
        return true;
    }
}

void Set(std::string_view key, Value value) {
    const auto found = values.find(key);
    if (found != values.end() && found->second == value) return;
    if (found != values.end())
        found->second = std::move(value);
    else
        values.emplace(key, std::move(value));
    unsaved.emplace(key);
    changedInFrame = true;
}

template <class T>
const T* Find(std::string_view key) {
    const auto found = values.find(key);
    return found == values.end() ? nullptr : std::get_if<T>(&found->second);
}

void WriteUnsaved() {
    Run("BEGIN IMMEDIATE");
    Statement set("REPLACE INTO entries VALUES (?, ?)");
    Statement remove("DELETE FROM entries WHERE key = ?");
    for (const std::string& key : unsaved) {
        const auto value = values.find(key);
        Statement& change = value == values.end() ? remove : set;
        change.Set(1, key);
        if (value != values.end()) std::visit([&](const auto& v) { change.Set(2, v); }, value->second);
        change.Step();
    }
    Run("COMMIT");
}

}  // namespace

void Open(const std::string& file) {
    Close();
    values.clear();
    unsaved.clear();
    if (Load(file)) return;
    CloseFile();
    values.clear();
    // What belongs to the damaged file must not be taken into the new one.
    for (const char* part : {"", "-wal", "-shm"}) {
        if (!std::filesystem::exists(file + part)) continue;
        Log::Error("the settings are damaged and begin anew; the old ones are kept as \"" +
                   Files::KeepDamaged(file + part) + "\"");
        std::filesystem::remove(file + part);
    }
    if (!Load(file)) CloseFile();
}

void Close() {
    Save();
    const std::string file = database ? sqlite3_db_filename(database, "main") : "";
    CloseFile();
    KeepRoomForLog(file);  // for the next start
}

bool Has(std::string_view key) { return values.contains(key); }

int GetInt(std::string_view key, int missing) {
    const int* number = Find<int>(key);
    return number ? *number : missing;
}
std::string GetText(std::string_view key, std::string_view missing) {
    const std::string* text = Find<std::string>(key);
    return text ? *text : std::string(missing);
}
std::string GetBytes(std::string_view key) { return GetText(key); }

bool IsSaved(std::string_view key) { return database && !unsaved.contains(key); }

void SetInt(std::string_view key, int value) { Set(key, value); }
void SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
void SetBytes(std::string_view key, std::string_view value) { Set(key, std::string(value)); }

void Remove(std::string_view key) {
    const auto found = values.find(key);
    if (found == values.end()) return;
    values.erase(found);
    unsaved.emplace(key);
    changedInFrame = true;
}

void Save() {
    changedInFrame = false;
    if (!database || unsaved.empty()) return;
    try {
        WriteUnsaved();
        unsaved.clear();
        isFailing = false;
        Files::BringToDiskSoon(std::string(sqlite3_db_filename(database, "main")) + "-wal");
    } catch (const DatabaseError& error) {
        sqlite3_exec(database, "ROLLBACK", nullptr, nullptr, nullptr);
        if (std::exchange(isFailing, true)) return;
        TakeOverLog();  // on a full disk there is room again where the log was
        Save();
        // What stays unsaved is written with the next change.
        if (isFailing) Log::Error(std::string("can't save settings: ") + error.what());
    }
}

void EndFrame() {
    if (changedInFrame) Save();
}

void TakeOverLog() {
    if (!database) return;
    sqlite3_wal_checkpoint_v2(database, nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr);
    KeepRoomForLog(sqlite3_db_filename(database, "main"));
}

void Pause() {
    Save();
    TakeOverLog();
}

}  // namespace runtime::KeyValueStore
