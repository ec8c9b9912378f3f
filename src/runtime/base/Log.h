// The game's log. Lines go to the standard error stream; a test can collect them instead.
#pragma once

#include <functional>
#include <string_view>

namespace runtime::Log {

enum class Level { Info, Warning, Error };

void Info(std::string_view message);
void Warning(std::string_view message);
void Error(std::string_view message);

// Receives every line until the listener is destroyed; the newest listener gets it first and alone.
class Listener {
public:
    explicit Listener(std::function<void(Level, std::string_view)> receive);
    ~Listener();
    Listener(const Listener&) = delete;

private:
    friend void Write(Level, std::string_view);
    std::function<void(Level, std::string_view)> receive;
    Listener* outer;
};

}  // namespace runtime::Log
