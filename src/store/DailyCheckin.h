// What waits for the player on the world map: the presents of each day, and now and then a question or an offer. One thing
// comes at each visit, through the queue of popups.
#pragma once

#include <vector>

#include "app/PersistentComponent.h"
#include "app/RewardItem.h"
#include "runtime/base/DateTime.h"

namespace varnholt {

class WorldMapTutorial;

class DailyCheckinManager : public PersistentComponent<DailyCheckinManager> {
public:
    static constexpr std::string_view kDayOfOffer = "dayOfSpecialOffer";  // setting

    bool isRatingDue = false;

    void WorldMapCheckIn(WorldMapTutorial& tutorial);

    // How many days are to be paid. Nothing for a clock that went back; one for a player who is new.
    static int DaysSince(DateTime last, DateTime now);
    // What the basket of so many days holds, today's being the last: one kind after the other, from day to day.
    static std::vector<RewardItem> Basket(const SaleBundleConfigData& booster, int days);

private:
    // Each tells whether something has come.
    bool CheckDailyBooster();
    bool CheckDailyReward();
    bool AskToRate();
    void ShowSpecialOfferPopup();
};

// Stands on the world map and tells when the player comes. Lessons go first: a popup would lie over them, or over the
// battle that the last one leads to.
class ArrivalOnWorldMap : public Component {
public:
    Ref<WorldMapTutorial> tutorial;

protected:
    void OnStart() override { CheckIn(); }

private:
    Routine CheckIn();
};

}  // namespace varnholt
