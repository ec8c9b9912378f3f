/*
 * Finds the game's private folder, and reads, replaces, compares and keeps copies of files. Both
 * ways of writing fill a file beside the old one and rename it; Write also waits until its bytes
 * are on the disk, while BringToDiskSoon leaves that to a worker. The worker takes orders from one
 * queue, guarded by `mutex`, and ends when it is empty. If an order fails, isRefusing stays set
 * until SetPrivateFolder is called again.
 */
#include "runtime/storage/Files.h"

#include <fcntl.h>
#include <SDL_error.h>
#include <SDL_filesystem.h>
#include <SDL_stdinc.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <mutex>
#include <stdexcept>
#include <utility>

#include "runtime/scene/Guard.h"
#include "runtime/time/Worker.h"

namespace runtime::Files {

namespace fs = std::filesystem;

static std::string privateFolder;
static std::atomic<bool> isRefusing = false;  // the disk lacks something, so nothing older goes any more

[[noreturn]] static void Fail(std::string_view what, const std::string& path, std::error_code why) {
    throw std::runtime_error("can't " + std::string(what) + " \"" + path + "\": " + why.message());
}
static std::error_code LastError() { return {errno, std::generic_category()}; }

const std::string& PrivateFolder() {
    if (privateFolder.empty()) {
        const char* chosen = SDL_getenv("VARNHOLT_DATA");
        char* usual = chosen ? nullptr : SDL_GetPrefPath("", "Varnholt");
        const std::string folder = chosen ? chosen : usual ? usual : "";
        SDL_free(usual);
        if (folder.empty())
            throw std::runtime_error(std::string("there is no folder for the game's own files: ") +
                                     SDL_GetError());
        // Goes through here so that the slash at the end of SDL's path is taken off too.
        SetPrivateFolder(folder);
    }
    return privateFolder;
}

void SetPrivateFolder(std::string folder) {
    while (folder.size() > 1 && folder.ends_with('/')) folder.pop_back();
    std::error_code error;
    fs::create_directories(folder, error);
    // What counts is whether a folder stands there now. The old privateFolder stays in force if
    // this raises.
    if (!fs::is_directory(folder)) Fail("make the folder", folder, error);
    privateFolder = std::move(folder);
    isRefusing = false;
}

// The system lets go of it when the program ends, however it does.
bool TakePrivateFolder() {
    static int taken = -1;
    // The lock lasts as long as this file stays open, so it is kept on purpose. A second call must
    // let go first, or it would meet its own lock. The first one closes -1, which does nothing.
    close(taken);
    taken = open(PrivateFolder().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // Only a lock held elsewhere counts as taken; where locking fails for another reason, the game
    // may still start.
    return flock(taken, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

std::optional<std::string> Read(const std::string& path) {
    std::error_code error;
    if (!fs::exists(path, error) && !error) return {};
    std::ifstream in(path, std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(in), {});
    // A folder can be opened like a file, so it is ruled out by name. An empty file passes and
    // gives an empty text, not none.
    if (!in.is_open() || in.bad() || fs::is_directory(path)) Fail("read", path, LastError());
    return bytes;
}

// What is gone by now needs no disk, and some file systems can't do it with a folder.
static void Sync(int file, int (*sync)(int), std::error_code& error) {
    // `file` comes straight from open, so errno still tells why that failed. The file is closed
    // here, not by the callers.
    if (file < 0 ? errno != ENOENT : sync(file) != 0 && errno != EINVAL) error = LastError();
    close(file);
}
static void BringToDisk(const std::string& path, std::error_code& error) {
    Sync(open(path.c_str(), O_RDONLY | O_CLOEXEC), fdatasync, error);
}
// A rename changes the folder, not the file, so the folder needs a sync of its own.
static void BringNamesToDisk(const std::string& folder, std::error_code& error) {
    Sync(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC), fsync, error);
}

// `rename` puts the new file in the place of the old one.
template <class Rename>
static void WriteBeside(const std::string& path, std::string_view bytes, Rename rename) {
    const std::string beside = path + ".new";
    std::ofstream out(beside, std::ios::binary | std::ios::trunc);
    out.write(bytes.data(), std::streamsize(bytes.size()));
    out.close();
    // The last bytes may leave the buffer only in close, so the stream is asked after it. It
    // remembers a failure of any earlier step as well.
    std::error_code error = out ? std::error_code() : LastError();
    if (!error) rename(beside, error);
    if (!error) return;
    std::error_code ignored;
    // Has an error of its own, so that Fail still tells the first reason.
    fs::remove(beside, ignored);
    Fail("write", path, error);
}

void Write(const std::string& path, std::string_view bytes) {
    WriteBeside(path, bytes, [&](const std::string& beside, std::error_code& error) {
        // The bytes must be there before the name points to them, or a loss of power could leave
        // an empty file under `path`.
        BringToDisk(beside, error);
        if (!error) fs::rename(beside, path, error);
    });
}

void WriteWithoutWaiting(const std::string& path, std::string_view bytes) {
    WriteBeside(path, bytes,
                [&](const std::string& beside, std::error_code& error) { fs::rename(beside, path, error); });
}

// What the disk shall still do, in this order.
struct Order {
    // A plain function pointer, so that Give can compare orders. A lambda fits only if it captures
    // nothing.
    void (*deed)(const std::string& path, std::error_code& error);
    std::string path;
    bool operator==(const Order&) const = default;
};
static std::deque<Order> orders;
static bool isWorking = false;
static std::mutex mutex;  // of both
static std::condition_variable done;

static void WorkOffOrders() {
    std::unique_lock lock(mutex);
    while (!orders.empty()) {
        const Order next = std::move(orders.front());
        // Taken out before it is done, so that an equal order given meanwhile is queued again and
        // covers what was written since.
        orders.pop_front();
        lock.unlock();
        bool isDone = false;
        Guard(nullptr, "disk", [&] {  // else others would wait for ever
            std::error_code error;
            next.deed(next.path, error);
            if (error) Fail("bring to the disk", next.path, error);
            isDone = true;
        });
        // Set before isWorking falls, so whoever WaitForDisk lets go on already sees the refusal
        // in IsAllOnDisk.
        if (!isDone) isRefusing = true;
        lock.lock();
    }
    // Still under the lock that found the queue empty, so Give either reaches this worker or
    // starts another, and no order is left lying.
    isWorking = false;
    done.notify_all();
}
static void Give(Order order) {
    const std::lock_guard lock(mutex);
    // An equal order that still waits does for both: a/1 and a/2 given together make three orders,
    // as they share the one for folder a.
    if (std::ranges::find(orders, order) == orders.end()) orders.push_back(std::move(order));
    if (!std::exchange(isWorking, true)) Worker{WorkOffOrders};
}

void BringToDiskSoon(const std::string& path) {
    Give({BringToDisk, path});
    Give({BringNamesToDisk, fs::path(path).parent_path()});
}
void RemoveSoon(const std::string& folder) {
    const auto remove = [](const std::string& path, std::error_code&) {
        std::error_code ignored;
        // Asked when its turn comes, not when the order is given, so a failed sync queued earlier
        // still prevents the removal.
        if (!isRefusing) fs::remove_all(path, ignored);
    };
    Give({remove, folder});
}

bool IsAllOnDisk() {
    const std::lock_guard lock(mutex);
    return !isWorking && !isRefusing;
}
void WaitForDisk() {
    std::unique_lock lock(mutex);
    // Also ends after a refusal; IsAllOnDisk tells the difference.
    done.wait(lock, [] { return !isWorking; });
}

// Each write makes a new file, so that even two within one tick of the clock differ.
std::uint64_t Version(const std::string& path) {
    struct stat file;
    if (stat(path.c_str(), &file) != 0) {
        if (errno == ENOENT) return 0;
        Fail("look at", path, LastError());
    }
    std::uint64_t version = 1;
    // The numbers are good only for telling equal from different: a later version may well be the
    // smaller one.
    for (const auto part : {std::uint64_t(file.st_ino), std::uint64_t(file.st_size),
                            std::uint64_t(file.st_mtim.tv_sec), std::uint64_t(file.st_mtim.tv_nsec)})
        version = (version ^ part) * 0x100000001b3;
    return version;
}

void KeepAs(const std::string& path, const std::string& other) {
    std::error_code error;
    // Both names share one file. That is enough because Write puts a new file under `path` and
    // leaves the old one's bytes alone.
    fs::create_hard_link(path, other, error);
    if (!error) return;
    // Without a link, such as when `other` exists already, a full copy is made first and then
    // renamed, so `other` is never half written.
    const std::string copy = path + ".copy";
    fs::copy_file(path, copy, fs::copy_options::overwrite_existing, error);
    if (!error) fs::rename(copy, other, error);
    if (error) Fail("keep a copy of", path, error);
}

std::string KeepDamaged(const std::string& path) {
    std::string copy = path + ".damaged";
    // With .damaged and .damaged2 there, the next is .damaged3. The file at `path` stays, and
    // removing it is up to the caller.
    for (int i = 2; fs::exists(copy); ++i) copy = path + ".damaged" + std::to_string(i);
    KeepAs(path, copy);
    return copy;
}

}  // namespace runtime::Files
