// Threads read the environment while tests change it. The system's setenv may free the list that they are reading.
#include <cstdlib>
#include <deque>
#include <string>
#include <string_view>
#include <vector>

extern char** environ;

extern "C" int setenv(const char* name, const char* value, int replace) {
    static auto& lists = *new std::deque<std::vector<char*>>;
    static auto& texts = *new std::deque<std::string>;
    if (!replace && getenv(name)) return 0;
    const std::string start = std::string(name) + '=';
    std::vector<char*>& list = lists.emplace_back();
    for (char** entry = environ; *entry; ++entry)
        if (!std::string_view(*entry).starts_with(start)) list.push_back(*entry);
    list.push_back(texts.emplace_back(start + value).data());
    list.push_back(nullptr);
    environ = list.data();
    return 0;
}
