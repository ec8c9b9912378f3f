/*
 * Checks what the player owns: gems and stars, items and tower upgrades. The tests change amounts
 * and listen to the events, write an older save file and load it with Start, or restore a cloud
 * backup and compare what is left. Start is followed by a fresh call to Instance, as the fixture's
 * references are meant for the time before it.
 */
#include "save/Currencies.h"

#include <gmock/gmock.h>

#include "app/GameEventCenter.h"
#include "app/GameTools.h"
#include "app/TestConfig.h"
#include "Fixture.h"
#include "save/CloudRecords.h"
#include "save/Maps.h"

using namespace varnholt;
using testing::ElementsAre;

namespace {

class Currencies : public ProgressTest {
protected:
    // TestConfig is a singleton and would carry a developer's amounts into the next test.
    ~Currencies() override { TestConfig::Instance().gemNumber = TestConfig::Instance().starsNumber = 0; }

    ReadWriteDataPlayerCurrency& gems = ReadWriteDataPlayerCurrency::Instance();
    ReadWriteDataPowerUpItem& items = ReadWriteDataPowerUpItem::Instance();
    ReadWriteDataGlobalUpgrade& upgrades = ReadWriteDataGlobalUpgrade::Instance();
};

}  // namespace

TEST_F(Currencies, SpentGemsAreToldBeforeTheyAreGone) {
    std::string heard;
    const int id = GameTools::GetUniqueId();
    GameEventCenter::Instance().Subscribe(GameEventType::EventUseGem,
                                          EventTriggerSubscriberData(id, [&](const EventTriggerData* data) {
                                              heard += "spends " + std::to_string(data->addedQuantity) +
                                                       " of " + std::to_string(gems.GetCurrentGem());
                                          }));
    gems.OnGemChangeEvent.Add(gems, [&] { heard += ", has " + std::to_string(gems.GetCurrentGem()); });
    // The use event comes while the 20 gems are still there and names the amount as a positive 30;
    // the change event follows with -10, so there is no floor at zero. With false, as in the next
    // change, neither event is heard.
    gems.ChangeGem(-30, true);
    EXPECT_EQ(heard, "spends 30 of 20, has -10");
    gems.ChangeGem(15, false);
    EXPECT_EQ(heard, "spends 30 of 20, has -10");
    EXPECT_EQ(gems.GetCurrentGem(), 5);
    gems.RestoreDataFromCloud({"", "", 0, 0, "", 0, 0, "", 400, ""});
    EXPECT_EQ(heard, "spends 30 of 20, has -10, has 400");
    // The subscriber refers to local variables of this test, and the event center lives on after
    // it.
    GameEventCenter::Instance().Unsubscribe(id);
}

TEST_F(Currencies, ADeveloperGetsGemsAndStars) {
    ReadWriteDataMap::Instance().SaveStarEarned(0, 2);
    EXPECT_EQ(gems.GetCurrentStar(), 2);
    TestConfig::Instance().gemNumber = 500;
    TestConfig::Instance().starsNumber = 40;
    EXPECT_EQ(gems.GetCurrentStar(), 2);
    KeyValueStore::SetInt("TESTgemNumber", 1);
    KeyValueStore::SetInt("TESTstarsNumber", 1);
    Start();
    EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(), 20) << "in the player's game";
    EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentStar(), 2);
    const Developing developer;
    // The gems are added at each Start and saved, so two give 20 + 500 + 500 = 1020. The stars are
    // replaced instead: 40, not 42.
    Start();
    Start();
    EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(), 1020);
    EXPECT_EQ(ReadWriteDataPlayerCurrency::Instance().GetCurrentStar(), 40);
}

TEST_F(Currencies, ItemsOfAnOlderFileAreKept) {
    // Seven quantities are written where nine are now kept; the missing two are filled with 0.
    // Reading the file back below shows that each change is saved at once.
    Files::Write(File(items.DB_NAME), ObjectStream::Write(PowerUpItemData{{1, 2, 3, 4, 5, 6, 7}}));
    Start();
    ReadWriteDataPowerUpItem& again = ReadWriteDataPowerUpItem::Instance();
    int changes = 0;
    again.OnItemQuantityChangeEvent.Add(again, [&] { ++changes; });
    again.ChangeItemQuantity(0, -1);
    again.ChangeItemQuantity(8, 2);
    EXPECT_EQ(changes, 2);
    EXPECT_THAT(ObjectStream::Read<PowerUpItemData>(Files::Read(File(items.DB_NAME)).value()).itemQuantity,
                ElementsAre(0, 2, 3, 4, 5, 6, 7, 0, 2));
    EXPECT_THROW(again.ChangeItemQuantity(9, 1), std::out_of_range);
    // Quantities go by their place in the list, not by the leading 4 and 0, and items without an
    // entry fall to 0.
    again.RestoreDataFromCloud({{{4, 10}, {0, 20}}});
    EXPECT_THAT(again.Data().itemQuantity, ElementsAre(10, 20, 0, 0, 0, 0, 0, 0, 0));
}

TEST_F(Currencies, UpgradesHaveTheirPriceAndValue) {
    for (int tower = 0; tower < 4; ++tower) EXPECT_EQ(upgrades.GetCurrentUpgradeLevel(tower), -1);
    const int first = upgrades.GetStarRequireForUpgrade(2, 0), last = upgrades.GetStarRequireForUpgrade(2, 4);
    EXPECT_GT(first, 0);
    EXPECT_GT(last, first);
    // A tier of -1 costs the same as tier 0, a tier past the last costs 0, and an unknown tower
    // gives -1 whatever the tier. The value and level lookups below throw instead.
    for (const auto& [tower, tier, stars] : {std::tuple(2, -1, first), {2, 5, 0}, {-1, 0, -1}, {-1, 7, -1}})
        EXPECT_EQ(upgrades.GetStarRequireForUpgrade(tower, tier), stars) << tower << " " << tier;
    EXPECT_GT(upgrades.GetUpgradeValue(0, 3), 0);
    EXPECT_THROW(upgrades.GetUpgradeValue(99, 0), std::out_of_range);
    EXPECT_THROW(upgrades.GetCurrentUpgradeLevel(4), std::out_of_range);
}

TEST_F(Currencies, ABackupOfSomeUpgradesResetsTheOthers) {
    upgrades.Save(0, 2);
    upgrades.Save(1, 3);
    // Here an entry goes by its tower number. Tower 1 has its 90 cut to 4, the unknown tower 8 is
    // dropped, and towers 0 and 2, which have no entry, are set to -1.
    upgrades.RestoreDataFromCloud({{{3, 4}, {1, 90}, {8, 1}}});
    std::vector<int> tiers;
    for (const auto& [tower, upgrade] : upgrades.Data().listUpgradeData) {
        EXPECT_EQ(upgrade.towerID, tower);
        EXPECT_EQ(upgrade.currentUpgradeLevel, upgrades.GetCurrentUpgradeLevel(tower));
        tiers.push_back(upgrade.currentUpgradeLevel);
    }
    EXPECT_THAT(tiers, testing::UnorderedElementsAre(-1, 4, -1, 4));
    EXPECT_EQ(upgrades.GetCurrentUpgradeLevel(0), -1);
}
