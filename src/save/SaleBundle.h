#pragma once

#include "runtime/base/DateTime.h"
#include "save/SaveStore.h"

namespace varnholt {

struct UserData_SaleBundle;

struct SerializeBundleItem {
    std::string bundleID;
    bool isExpired = false, isBought = false;
    STREAMED("Data.SerializeBundleItem", bundleID, isExpired, isBought)
};
struct SaleBundleData {
    std::vector<SerializeBundleItem> listSpecialBundleData;
    std::optional<std::string> lastTimePlayed;
    STREAMED("Data.SaleBundleData", listSpecialBundleData, lastTimePlayed)
};

// The special packs, offered one after the other, and since when the clock of a time-limited one runs.
class ReadWriteDataSaleBundle : public SaveStore<ReadWriteDataSaleBundle, SaleBundleData> {
public:
    static constexpr std::string_view DB_NAME = "/saleBundleInfor.dat";

    void SetLastTimePlay();
    DateTime GetLastTimePlay();  // the first moment of year 1 if there is none

    std::optional<SerializeBundleItem> GetSerializeBundleItem(std::string_view bundleID) const;
    int GetCurrentSpecialPackIndex() const;     // the first that is neither bought nor expired; -1: none
    int GetCurrentAvailableSpeciakPackIndex();  // the next for this player, if it may be offered now; else -1
    bool IsSpecialPackAvailable(int index);
    TimeSpan getCountdownTime(std::string_view bundleID);

    // A product that is no special pack is neither, and stays so.
    bool GetSpecialPackExpireStatus(std::string_view bundleID);
    bool GetSpecialPackBuyStatus(std::string_view bundleID);
    void SetSpecialPackExpired(std::string_view bundleID) { Set(bundleID, &SerializeBundleItem::isExpired); }
    void SetSpecialPackBought(std::string_view bundleID) { Set(bundleID, &SerializeBundleItem::isBought); }

    void RestoreDataFromCloud(const UserData_SaleBundle& restoredData);

protected:
    void OnAppQuit() override { SetLastTimePlay(); }

private:
    SaleBundleData NewPlayer() const override { return {}; }
    void Mend() override;
    bool IsOver(std::string_view bundleID) const;
    void Set(std::string_view bundleID, bool SerializeBundleItem::*flag);
};

}  // namespace varnholt
