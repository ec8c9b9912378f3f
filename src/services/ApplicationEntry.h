// The first object of the game: begins each new day, and knows the settings that can be changed from afar.
#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "app/PersistentComponent.h"
#include "runtime/scene/Event.h"

namespace varnholt {

// The service that hands out settings. What arrived last outlives the program. Where nobody is asked, what the game
// suggests itself holds.
class RemoteSettings {
public:
    static int GetInt(std::string_view key, int missing);
    static std::string GetText(std::string_view key, std::string_view missing);
    // New values have arrived; they take the place of all earlier ones.
    static void Receive(const std::map<std::string, std::string>& values);
    // What holds for each of them until another value arrives.
    static void Suggest(const std::map<std::string, std::string>& values);
    static Event<>& Updated();
};

enum class RatingBehavior { thanknhide, tostore };

// Copies each remote setting into the key-value store, where it outlives the program, and reads it from there.
class ReadWriteRemoteSettingData : public CustomComponent {
public:
    int defaultRemoteSettingValue_gem = 0;  // percent: free-gem offers on a day
    int defaultRemoteSettingValue_ads = 0;  // percent: an advert after a battle, and while a scene loads
    int defaultRemoteSettingValue_askRating = 0;
    int defaultRemoteSettingValue_heroBundleOption = 0;

    void WriteDefaultRemoteSettingValue_Gem();  // also rolls whether today's offers are shown
    void WriteDefaultRemoteSettingValue_Ads();
    void WriteDefaultRemoteSettingValue_AskRating();
    void WriteDefaultRemoteSettingValue_RatingBehavior();
    void WriteDefaultRemoteSettingValue_HeroBundleOption();
    void GetHolidayEvent();
    void RemoteSettingHandleUpdate();

    bool isDisplayFreeGem() const;
    int ChanceToShowInterAds_EndGame() const;
    int ChanceToShowInterAds_Loading() const;
    int GetChanceToShowAskRating() const;
    std::string GetRatingBehavior() const;  // the name of a RatingBehavior
    int GetHeroBundleOption() const;
    int GetHolidayEventId() const;            // 0 or less: none
    std::int64_t GetHolidayStartDay() const;  // milliseconds since 1970 began here

protected:
    void OnCreate() override;
    void OnStart() override;
};

class ApplicationEntry : public PersistentComponent<ApplicationEntry> {
public:
    Ref<varnholt::ReadWriteRemoteSettingData> readWriteRemoteSettingData;
    static inline Event<> dayBegan;  // all that goes by days has been renewed

    varnholt::ReadWriteRemoteSettingData& ReadWriteRemoteSettingData() const {
        return *readWriteRemoteSettingData;
    }

protected:
    void OnStart() override;

private:
    Routine BeginDays();
    void BeginDay();
};

}  // namespace varnholt
