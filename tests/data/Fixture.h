// For tests with tables of their own: a folder that stands in for Resources/ while the test runs.
#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "runtime/base/Log.h"
#include "runtime/resources/Resources.h"

class TablesTest : public testing::Test {
protected:
    TablesTest() {
        std::filesystem::create_directories(folder);
        runtime::Resources::SetRoot(folder);
    }
    ~TablesTest() override {
        runtime::Resources::SetRoot(shipped);
        std::filesystem::remove_all(folder);
    }

    void Write(const std::string& path, const std::string& text) const {
        const std::filesystem::path file = folder + "/" + path;
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file, std::ios::binary) << text;
    }

    const std::string shipped = runtime::Resources::Root();
    const std::string folder =
        (std::filesystem::temp_directory_path() / ("varnholt-tables-" + std::to_string(getpid()))).string();
    std::vector<std::string> log;
    runtime::Log::Listener listener{
        [this](runtime::Log::Level, std::string_view line) { log.emplace_back(line); }};
};
