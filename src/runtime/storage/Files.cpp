#include "runtime/storage/Files.h"

#include <SDL_filesystem.h>
#include <SDL_stdinc.h>
#include <sys/stat.h>

#include <cerrno>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdexcept>

namespace runtime::Files {

namespace fs = std::filesystem;

static std::string privateFolder;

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
        if (folder.empty()) throw std::runtime_error("there is no folder for the game's own files");
        SetPrivateFolder(folder);
    }
    return privateFolder;
}

void SetPrivateFolder(std::string folder) {
    while (folder.size() > 1 && folder.ends_with('/')) folder.pop_back();
    std::error_code error;
    fs::create_directories(folder, error);
    if (!fs::is_directory(folder)) Fail("make the folder", folder, error);
    privateFolder = std::move(folder);
}

std::optional<std::string> Read(const std::string& path) {
    std::error_code error;
    if (!fs::exists(path, error) && !error) return {};
    std::ifstream in(path, std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(in), {});
    if (!in.is_open() || in.bad() || fs::is_directory(path)) Fail("read", path, LastError());
    return bytes;
}

// No forced disk synchronisation: file systems keep the order of a write and the renaming that follows it,
// and stores are saved often.
void Write(const std::string& path, std::string_view bytes) {
    const std::string beside = path + ".new";
    std::ofstream out(beside, std::ios::binary | std::ios::trunc);
    out.write(bytes.data(), std::streamsize(bytes.size()));
    out.close();
    std::error_code error = out ? std::error_code() : LastError();
    if (!error) fs::rename(beside, path, error);
    if (!error) return;
    std::error_code ignored;
    fs::remove(beside, ignored);
    Fail("write", path, error);
}

// Each write makes a new file, so that even two within one tick of the clock differ.
std::uint64_t Version(const std::string& path) {
    struct stat file;
    if (stat(path.c_str(), &file) != 0) return 0;
    std::uint64_t version = 1;
    for (const auto part : {std::uint64_t(file.st_ino), std::uint64_t(file.st_size),
                            std::uint64_t(file.st_mtim.tv_sec), std::uint64_t(file.st_mtim.tv_nsec)})
        version = (version ^ part) * 0x100000001b3;
    return version;
}

std::string SetAside(const std::string& path) {
    std::string free = path + ".damaged";
    for (int i = 2; fs::exists(free); ++i) free = path + ".damaged" + std::to_string(i);
    std::error_code error;
    fs::rename(path, free, error);
    if (error) Fail("set aside", path, error);
    return free;
}

}  // namespace runtime::Files
