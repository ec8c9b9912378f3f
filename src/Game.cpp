#include "Game.h"

#include <locale.h>
#include <malloc.h>

#include <SDL.h>

#include <filesystem>
#include <future>

#include "app/GameApplication.h"
#include "app/Languages.h"
#include "app/Message.h"
#include "data/Check.h"
#include "data/Texts.h"
#include "runtime/App.h"
#include "runtime/audio/Audio.h"
#include "runtime/base/DateTime.h"
#include "runtime/base/Log.h"
#include "runtime/resources/Resources.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/storage/Files.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/SaveStores.h"

namespace varnholt::Game {

void FindResources() {
    namespace fs = std::filesystem;
    char* base = SDL_GetBasePath();
    fs::path folder = base ? base : ".";
    SDL_free(base);
    for (folder = fs::weakly_canonical(folder); !fs::exists(folder / "Resources/Parameters");
         folder = folder.parent_path())
        if (folder == folder.parent_path())
            throw std::runtime_error("there is no folder Resources beside the program");
    Resources::SetRoot((folder / "Resources").string());
}

int Check() {
    int faults = Template::CheckAll();  // first: others load templates, too
    faults += CheckData();
    Log::Info(faults ? std::to_string(faults) + " faults in the game's data" : "The game's data are sound.");
    return faults;
}

static std::string FirstScene() { return std::string(GameApplication::MainMenuSceneName); }

void OpenScreen(Screen::Kind kind) {
    const auto reading = std::async(std::launch::async, [] {
        // While a window opens, the whole program speaks the player's language, and his numbers may have a comma.
        // This thread keeps the point that all data are written with.
        uselocale(newlocale(LC_ALL_MASK, "C", nullptr));
        Template::Load("Scenes/" + FirstScene());
    });
    Screen::Open(kind);
}  // not before both are done

static std::string MessageOfDevice(Message id) {
    std::string message;
    ReadTable<Notification>("Parameters/Description/notification_" + std::string(LanguageOfDevice().key),
                            [&](const Notification& row) {
                                if (row.notiID == int(id)) message = row.notiContent;
                            });
    std::ranges::replace(message, '@', '\n');
    return message;
}

[[noreturn]] static void FailToRead(const std::exception& fault) {
    throw std::runtime_error(MessageOfDevice(Message::NotRead) + "\n\n" + fault.what());
}

void TakePrivateFolder() {
    bool taken = false;
    try {
        taken = Files::TakePrivateFolder();
    } catch (const std::exception& fault) {
        FailToRead(fault);
    }
    if (!taken) throw std::runtime_error(MessageOfDevice(Message::OpenAlready));
}

// Pictures and sounds pass through large buffers. These go back to the system at once; the library would rather keep
// them, and has 200 MB more after two hours.
static void GiveLargeBuffersBack() {
#ifdef __GLIBC__
    constexpr int kLarge = 256 * 1024;
    mallopt(M_MMAP_THRESHOLD, kLarge);
#endif
}

void Start() {
    GiveLargeBuffersBack();
    try {
        KeyValueStore::Open(Files::PrivateFolder() + "/settings.db");
        DateTime::Resume();
        SaveStores::Open();
    } catch (const std::exception& fault) {
        FailToRead(fault);
    }
    Audio::Open();
    Scenes::Load(FirstScene());
}

void Run() {
    constexpr double kShortestFrame = 1 / 60.0;
    const auto now = [] {
        return double(SDL_GetPerformanceCounter()) / double(SDL_GetPerformanceFrequency());
    };
    double last = now() - kShortestFrame;
    while (!App::IsQuitting()) {
        if (const double early = last + kShortestFrame - now(); early > 0.001)
            SDL_Delay(Uint32(early * 1000));
        const double time = now();
        App::Frame(float(time - last));
        last = time;
    }
}

void End() { App::End(); }

}  // namespace varnholt::Game
