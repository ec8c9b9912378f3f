// The game's log. Lines go to the standard error stream; a test can collect them instead. What follows a "?" in an
// address is left out, since it can hold a key.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace runtime::Log {

enum class Level { Info, Warning, Error };

void Info(std::string_view message);
void Warning(std::string_view message);
void Error(std::string_view message);
std::string WithoutQueries(std::string message);

// From now on the standard error stream goes to that file, with what libraries complain of. When it has grown to a
// megabyte, and at each start, it begins anew; the one before is kept as "<file>.old".
void KeepIn(std::string file);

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
