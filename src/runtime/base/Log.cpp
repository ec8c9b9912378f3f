/*
 * Writes lines to the standard error stream or hands them to the newest listener. Both ways lead
 * through Write, which strips the queries first and holds the mutex until the line is out, so a
 * listener must not log anything while it receives one.
 */
#include "runtime/base/Log.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <mutex>

namespace runtime::Log {

static std::mutex mutex;
static Listener* newest = nullptr;
static std::string file;  // none: the terminal

Listener::Listener(std::function<void(Level, std::string_view)> receive)
    : receive(std::move(receive)), outer(newest) {
    newest = this;
}

// Listeners must go in the reverse order of their making, or newest would name the wrong one.
Listener::~Listener() { newest = outer; }

std::string WithoutQueries(std::string message) {
    for (size_t at = 0; (at = message.find("://", at)) != message.npos;) {
        const size_t end = std::min(message.find_first_of(" '\"\n", at), message.size());
        const size_t query = std::min(message.find('?', at), end);
        message.erase(query, end - query);
        // Goes on behind this address, since a message can hold several.
        at = query;
    }
    return message;
}

static void BeginFile() {
    std::rename(file.c_str(), (file + ".old").c_str());
    int opened = open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_APPEND | O_CLOEXEC, 0600);
    // If the file can't be opened, the lines vanish, but the stream stays usable.
    if (opened < 0) opened = open("/dev/null", O_WRONLY | O_CLOEXEC);
    dup2(opened, STDERR_FILENO);
    close(opened);
}

void KeepIn(std::string newFile) {
    const std::lock_guard lock(mutex);
    file = std::move(newFile);
    BeginFile();
}

static void BeginAnewIfLong() {
    constexpr off_t kLongest = 1 << 20;
    struct stat now {};
    // Asks the stream itself for its size, so what libraries wrote counts too.
    if (!file.empty() && fstat(STDERR_FILENO, &now) == 0 && now.st_size > kLongest) BeginFile();
}

void Write(Level level, std::string_view message) {
    const std::string line = WithoutQueries(std::string(message));
    const std::lock_guard lock(mutex);
    if (newest) {
        newest->receive(level, line);
        return;
    }
    static constexpr const char* names[] = {"", "warning: ", "error: "};
    std::fprintf(stderr, "%s%s\n", names[int(level)], line.c_str());
    BeginAnewIfLong();
}

void Info(std::string_view message) { Write(Level::Info, message); }
void Warning(std::string_view message) { Write(Level::Warning, message); }
void Error(std::string_view message) { Write(Level::Error, message); }

}  // namespace runtime::Log
