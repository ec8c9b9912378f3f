// For tests that need the player's progress: a new player with a folder of his own, gone when the test ends.
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "app/Config.h"
#include "app/ModeManager.h"
#include "KillWhile.h"
#include "runtime/App.h"
#include "runtime/base/DateTime.h"
#include "runtime/base/Log.h"
#include "runtime/scene/SceneObject.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/storage/Files.h"
#include "runtime/storage/KeyValueStore.h"
#include "save/SaveStores.h"

// As long as it lives, this is a developer's game.
struct Developing {
    Developing() { setenv("VARNHOLT_DEVELOPER", "1", 1); }
    ~Developing() { setenv("VARNHOLT_DEVELOPER", "", 1); }
};

// The program keeps the player's language and switches, even when his progress is gone.
inline void ResetSettings() {
    using varnholt::Config;
    Config& settings = Config::Instance();
    settings.SetLanguageID(Config::LANGUAGE_KEY_ENGLISH);
    for (const auto turn :
         {&Config::SetSound, &Config::SetMusic, &Config::SetVibration, &Config::SetAllowPushNoti})
        (settings.*turn)(true);
}

class ProgressTest : public testing::Test {
protected:
    ProgressTest() : folder(testing::TempDir() + "varnholt-progress-" + std::to_string(getpid())) {
        // Some things wait until no battle is on, such as the one of another test.
        runtime::Template::FromText("Scenes/Quiet", "{}");
        runtime::Scenes::Load("Quiet");
        runtime::App::Frame(0);
        std::filesystem::remove_all(folder);
        runtime::Files::SetPrivateFolder(folder);
        runtime::DateTime::SetNow(runtime::DateTime(2026, 12, 25, 13, 5));
        Start();
    }
    ~ProgressTest() override {
        varnholt::ModeManager::Instance().gameMode = varnholt::GameMode::CampaignMode;
        runtime::DateTime::SetNow({});
        runtime::SceneObject::FindByName("SaveStores")->Destroy();
        runtime::App::Frame(0);  // frees it
        runtime::KeyValueStore::Close();
        runtime::Files::WaitForDisk();
        std::filesystem::remove_all(folder);
    }

    // The program begins again and reads what it wrote.
    static void Start() {
        runtime::KeyValueStore::Open(runtime::Files::PrivateFolder() + "/settings.db");
        varnholt::SaveStores::Open();
    }

    // Plays `write(1)`, `write(2)` and so on, a frame each, in a process that is killed at some moment, and starts
    // again. Answers the last frame that was complete.
    template <class Write>
    static int KillWhilePlaying(Write write) {
        runtime::App::Frame(0);
        runtime::KeyValueStore::Close();
        const int last = KillWhile([&](int i) {
            if (i == 1) Start();
            write(i);
            runtime::App::Frame(0);
        });
        Start();
        return last;
    }

    std::string File(std::string_view name) const { return folder + std::string(name); }

    const std::string folder;
    std::vector<std::string> log;
    runtime::Log::Listener listener{
        [this](runtime::Log::Level, std::string_view line) { log.emplace_back(line); }};
};
