/*
 * Checks which sale pack is current, whether it may be offered, and how long its countdown still
 * runs. The fixture writes three rows into CommonData before each test, and the indices expected
 * below are positions in that array. The suite makes a CommonData if there is none yet.
 */
#include "save/SaleBundle.h"

#include <gmock/gmock.h>

#include "app/CommonData.h"
#include "Fixture.h"
#include "save/CloudRecords.h"
#include "save/Maps.h"

using namespace varnholt;

namespace {

class Packs : public ProgressTest {
protected:
    Packs() {
        CommonData::Instance().saleBundleConfig.dataArray = {
            Bundle("vh.sale.bundle.starter", "Starter", 0, 0),
            Bundle("vh.sale.bundle.comboherotrinity", "TimeLimited", 24, 5),
            Bundle("vh.sale.bundle.comboherolanskyduo", "Booster", 0, 0)};
    }
    static void SetUpTestSuite() {
        if (!CommonData::Existing()) SceneObject::Create("CommonData").AddComponent<CommonData>();
    }
    static void TearDownTestSuite() {
        CommonData::Instance().object().Destroy();
        App::Frame(0);
    }
    static SaleBundleConfigData Bundle(const char* product, const char* type, int hours, int map) {
        SaleBundleConfigData row;
        row.productid = product;
        row.bundletype = type;
        row.timecountdown = hours;
        row.condition = map;
        return row;
    }

    ReadWriteDataSaleBundle& packs = ReadWriteDataSaleBundle::Instance();
};

}  // namespace

TEST_F(Packs, AreOfferedOneAfterTheOther) {
    EXPECT_EQ(packs.GetCurrentAvailableSpeciakPackIndex(), 0);
    packs.SetSpecialPackBought("vh.sale.bundle.starter");
    EXPECT_EQ(packs.GetCurrentSpecialPackIndex(), 1);
    // The row at index 1 has condition 5, and the map must be past it: 5 still gives -1, 6 gives
    // 1.
    for (const auto& [map, index] : {std::pair(5, -1), {6, 1}}) {
        ReadWriteDataMap::Instance().RestoreDataFromCloud({map, 0, 0, {}});
        EXPECT_EQ(packs.GetCurrentAvailableSpeciakPackIndex(), index) << map;
    }
    packs.SetSpecialPackExpired("vh.sale.bundle.comboherotrinity");
    EXPECT_EQ(packs.GetCurrentSpecialPackIndex(), 2);
    EXPECT_EQ(packs.GetCurrentAvailableSpeciakPackIndex(), -1) << "that one is not sold so";
    packs.SetSpecialPackBought("unknown");
    EXPECT_FALSE(packs.GetSpecialPackBuyStatus("unknown"));
    // Nine entries meet a config of three rows; the surplus must do no harm.
    packs.RestoreDataFromCloud({std::vector<UserData_SaleBundle_Unique>(9, {"", true, false})});
    EXPECT_EQ(packs.GetCurrentSpecialPackIndex(), -1);
    EXPECT_EQ(packs.GetCurrentAvailableSpeciakPackIndex(), -1);
}

TEST_F(Packs, TheClockRunsFromTheLastStart) {
    EXPECT_EQ(packs.GetLastTimePlay().ticks, 0);
    packs.SetLastTimePlay();
    EXPECT_EQ(packs.GetLastTimePlay(), DateTime::Now());
    // The countdown began at 13:05 with 24 hours to run. An hour later 23 are left, and with the
    // clock set back to the start it shows 24 again.
    for (const auto& [hour, left] : {std::pair(14, 23), {37 - 24, 24}}) {
        DateTime::SetNow(DateTime(2026, 12, 25, hour, 5));
        EXPECT_EQ(packs.getCountdownTime("vh.sale.bundle.comboherotrinity").TotalSeconds(), left * 3600);
    }
    // Twenty-five hours after the start the rest stays at zero and doesn't become negative.
    DateTime::SetNow(DateTime(2026, 12, 26, 14, 5));
    EXPECT_EQ(packs.getCountdownTime("vh.sale.bundle.comboherotrinity").ticks, 0);
}

TEST_F(Packs, AMomentMayBeStoredInEachOfItsForms) {
    // The value is copied, as setenv may overwrite what getenv points to. The pointer still tells
    // whether TZ was set at all.
    const char* const before = getenv("TZ");
    const std::string usual = before ? before : "";
    setenv("TZ", "EST5", 1);
    tzset();
    const std::int64_t noon = DateTime(2026, 7, 1, 12).ticks;
    // The top two bits hold the kind. Kind 2 is read as UTC and turned into local time, so noon
    // becomes 7 in a zone five hours behind. It also sets the sign bit, so the stored text is a
    // negative number.
    for (const auto& [kind, hour] : {std::pair(0ull, 12), {1ull, 12}, {2ull, 7}}) {
        SaleBundleData data;
        data.lastTimePlayed = std::to_string(std::int64_t(kind << 62 | std::uint64_t(noon)));
        Files::Write(File(packs.DB_NAME), ObjectStream::Write(data));
        EXPECT_EQ(packs.GetLastTimePlay(), DateTime(2026, 7, 1, hour)) << kind;
    }
    before ? setenv("TZ", usual.c_str(), 1) : unsetenv("TZ");
    tzset();
}
