/*
 * Saves data under a key and reads it back, through an asset with defaults and through managers
 * used directly. The fixture empties a folder of its own, points Files at it and then clears the
 * process-wide manager, so no test sees another's keys. A second asset or manager with the same
 * key shows what outlives the first.
 */
#include "ORU/Core/Architecture/WritableData/WritableData.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "runtime/storage/Files.h"

using namespace runtime;
using namespace varnholt::ORU::Core::Architecture::WritableData;
using WritableDataManagerProvider::WritableDataManager;
namespace fs = std::filesystem;

namespace {

struct Garden {
    std::vector<int> beds;
    STREAMED("Data.Garden", beds)
};

class GardenAsset : public WritableDataAsset<Garden> {
public:
    int loads = 0;

protected:
    void OnDataLoaded() override { ++loads; }
};

struct WritableDataTest : testing::Test {
    WritableDataTest() {
        fs::remove_all(folder);
        Files::SetPrivateFolder(folder);
        WritableDataManagerProvider::GetManager().DeleteAllData();  // it lives as long as the process
        asset.key = "garden";
        asset.defaultData.beds = {1, 2};
    }
    ~WritableDataTest() override { fs::remove_all(folder); }
    std::string FileOf(const std::string& key) const { return folder + "/WritableData_" + key + ".ORU"; }

    // The process id keeps runs that go on side by side out of each other's files.
    const std::string folder = testing::TempDir() + "varnholt-writable-" + std::to_string(getpid());
    GardenAsset asset;
};

}  // namespace

TEST_F(WritableDataTest, AnAssetBeginsWithItsDefaultsAndGoesOnFromWhatWasSaved) {
    asset.Data({{9}});
    EXPECT_EQ(asset.Data().beds, (std::vector{1, 2})) << "the first reading replaces what was set before";
    // Data() hands out the live object, so this changes the current beds to three while the
    // defaults keep their two.
    asset.Data().beds.push_back(3);
    EXPECT_EQ(asset.defaultData.beds.size(), 2u);
    EXPECT_EQ(asset.loads, 1);
    asset.SaveData();

    // It has no defaults of its own, so the three beds can come only from the save.
    GardenAsset later;
    later.key = "garden";
    EXPECT_EQ(later.Data().beds, (std::vector{1, 2, 3}));
    later.defaultData.beds = {7};
    later.CopyDefaultDataToCurrentData();
    EXPECT_EQ(later.Data().beds, std::vector{7});
    // Copying the defaults saved nothing, so loading brings back the three beds in place of {7}.
    later.LoadData();
    EXPECT_EQ(later.Data().beds.size(), 3u);
}

TEST_F(WritableDataTest, KeysAreListedInAFileOfTheirOwn) {
    WritableDataManager first;
    first.SaveData("garden", Garden{{1}});
    const std::uint64_t listed = Files::Version(FileOf("DatakeyList"));
    first.SaveData("garden", Garden{{2}});
    EXPECT_EQ(Files::Version(FileOf("DatakeyList")), listed) << "written for new keys only";
    first.SaveData("pond", Garden{{3}});
    first.DeleteData("garden");

    WritableDataManager later;
    // "Pond" differs from the listed "pond" in case alone, and that is enough to miss.
    EXPECT_FALSE(later.ContainsKey("garden") || later.ContainsKey("Pond"));
    EXPECT_TRUE(later.ContainsKey("pond"));
    EXPECT_EQ(later.LoadData<Garden>("garden").beds, std::vector{2}) << "the file stays";
    later.DeleteAllData();
    EXPECT_FALSE(WritableDataManager().ContainsKey("pond"));
}

TEST_F(WritableDataTest, WhatCantBeReadIsTriedAgain) {
    asset.SaveData();
    const std::string saved = Files::Read(FileOf("garden")).value();
    fs::remove(FileOf("garden"));
    EXPECT_THROW(asset.Data(), std::runtime_error);
    // A well-formed stream of the wrong type, a string where a Garden is expected.
    Files::Write(FileOf("garden"), ObjectStream::Write(std::string("weeds")));
    EXPECT_THROW(asset.Data(), DataError);
    Files::Write(FileOf("garden"), saved);
    EXPECT_NO_THROW(asset.Data());
    // The two failed readings didn't count as loads.
    EXPECT_EQ(asset.loads, 1);
}
