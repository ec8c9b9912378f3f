#include "runtime/base/Log.h"

#include <cstdio>
#include <mutex>

namespace runtime::Log {

static std::mutex mutex;
static Listener* newest = nullptr;

Listener::Listener(std::function<void(Level, std::string_view)> receive)
    : receive(std::move(receive)), outer(newest) {
    newest = this;
}

Listener::~Listener() { newest = outer; }

void Write(Level level, std::string_view message) {
    const std::lock_guard lock(mutex);
    if (newest) {
        newest->receive(level, message);
        return;
    }
    static constexpr const char* names[] = {"", "warning: ", "error: "};
    std::fprintf(stderr, "%s%.*s\n", names[int(level)], int(message.size()), message.data());
}

void Info(std::string_view message) { Write(Level::Info, message); }
void Warning(std::string_view message) { Write(Level::Warning, message); }
void Error(std::string_view message) { Write(Level::Error, message); }

}  // namespace runtime::Log
