// For tests with tables of their own: a folder that stands in for Resources/, and stores that are as they were
// afterwards.
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "app/Table.h"
#include "data/PlayerProgress.h"
#include "runtime/base/Log.h"
#include "runtime/Probe.h"
#include "runtime/resources/Resources.h"

namespace varnholt {

// A table with all columns of a record. Cells that a row does not give are 0, or "x" for texts.
template <class Record>
std::string Csv(const std::vector<std::map<std::string_view, std::string>>& rows) {
    std::string text;
    for (const auto& column : Record::kColumns.all)
        text += (text.empty() ? "" : ",") + std::string(column.name);
    for (const auto& row : rows) {
        std::string line;
        for (const auto& column : Record::kColumns.all) {
            const auto cell = row.find(column.name);
            const bool isText = std::holds_alternative<std::string Record::*>(column.field);
            line += (line.empty() ? "" : ",") + (cell != row.end() ? cell->second : isText ? "x" : "0");
        }
        text += "\n" + line;
    }
    return text;
}

// A player without anything, until a test gives something.
class FakeProgress : public PlayerProgress {
public:
    int tier = -1, day = 0, skillLevel = 0, mapUnlocked = 0, gems = 0;
    std::vector<int> heroes;

    int GetCurrentUpgradeLevel(int) override { return tier; }
    int GetUpgradeValue(int upgradeID, int) override { return upgradeID + 1; }
    int GetCurrentDayIndex() override { return day; }
    int GetSkillPoint(int, int) override { return skillLevel; }
    bool IsHeroOwned(int heroID) override {
        return std::find(heroes.begin(), heroes.end(), heroID) != heroes.end();
    }
    int GetMapIDUnlocked() override { return mapUnlocked; }
    int GetCurrentGem() override { return gems; }
};

class TablesTest : public RuntimeTest {
protected:
    TablesTest() {
        std::filesystem::create_directories(folder);
        Resources::SetRoot(folder);
    }
    ~TablesTest() override {
        Resources::SetRoot(shipped);
        std::filesystem::remove_all(folder);
        for (const auto& restore : stores) restore();
    }

    void Write(const std::string& path, const std::string& text) const {
        const std::filesystem::path file = folder + "/" + path;
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file, std::ios::binary) << text;
    }
    // The process's store, empty for this test.
    template <class Store>
    Store& Fresh() {
        stores.push_back([earlier = Store::Instance()] { Store::Instance() = earlier; });
        return Store::Instance() = Store{};
    }
    // Makes a component that reads tables when it is created, and answers what was logged meanwhile.
    template <class Reader>
    std::vector<std::string> Read() {
        log.clear();
        SceneObject::Create("Reader").AddComponent<Reader>().object().Destroy();
        return log;
    }

    const std::string shipped = Resources::Root();
    const std::string folder =
        (std::filesystem::temp_directory_path() / ("varnholt-tables-" + std::to_string(getpid()))).string();
    std::vector<std::string> log;
    FakeProgress player;

private:
    Log::Listener listener{[this](Log::Level, std::string_view line) { log.emplace_back(line); }};
    std::vector<std::function<void()>> stores;
};

}  // namespace varnholt
