/*
 * Turns saved progress into the showing and hiding of dots. CheckCondition asks the subclass's
 * ShouldShowNotify and dispatches one of two events; whatever listens to them changes the picture.
 * Each answer is worked out afresh and nothing is kept here, so a dot stays as it is until
 * CheckCondition is called again.
 */
#include "screens/Badges.h"

#include <algorithm>

#include "app/Outside.h"
#include "app/Products.h"
#include "app/Tournament.h"
#include "data/Heroes.h"
#include "runtime/scene/Describe.h"
#include "save/Calendar.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "save/Prices.h"
#include "services/Services.h"

namespace varnholt {

void NotifyUnit::CheckCondition() { (ShouldShowNotify() ? onShowNotify : onNotShowNotify).Dispatch(); }

bool NotifyDailyTrial::ShouldShowNotify() const {
    auto& trial = ReadWriteDataDailyTrial::Instance();
    return !trial.IsDoneMaxTierMission(trial.GetCurrentDayIndex());
}

bool NotifyNextDailyTrial::ShouldShowNotify() const {
    auto& trial = ReadWriteDataDailyTrial::Instance();
    const int day = trial.GetCurrentDayIndex();
    // On the day numbered maxDay none follows, so this stays false even when all is done. The two
    // trial dots never show for the same day together, since one needs the hardest mission open
    // and the other needs it done.
    return day < ReadWriteDataDailyTrial::maxDay && trial.IsDoneMaxTierMission(day);
}

bool NotifyCup::ShouldShowNotify() const { return GameTools::IsPrizeWaiting(); }

// The bees need their time after each present, wherever it was taken.
static bool IsNextReady() { return Services().Ad().IsOfferVideoAvailable(); }

bool NotifyFreeResources::ShouldShowNotify() const {
    auto& free = ReadWriteDataFreeResources::Instance();
    const bool hasPage = MarketingConfig::LeadsSomewhere(MarketingConfig::fbFanpageLinkWeb);
    const bool hasGroup = MarketingConfig::LeadsSomewhere(MarketingConfig::fbGroupLinkWeb);
    // An offer counts only where there is a way to take it: a link that leads somewhere, or a
    // service that is there. Sharing needs the link of the page as well.
    return (IsThere(Outside::Accounts) && !free.IsUserGetReward_LogInFacebook()) ||
           (hasPage && !free.IsUserGetReward_LikeFanpage()) ||
           (hasGroup && !free.IsUserGetReward_JoinGroup()) || (hasPage && free.GetCurrentSharePerDay() > 0) ||
           (free.GetCurrentWatchAdsPerDay() > 0 && IsNextReady()) ||
           (IsThere(Outside::Friends) &&
            free.GetCurrentGemCollectedByInvite() < ReadWriteDataFreeResources::MAX_INVITE_GEM);
}

bool NotifyGlobalUpgrade::ShouldShowNotify() const {
    auto& upgrades = ReadWriteDataGlobalUpgrade::Instance();
    const int stars = UpgradeStarCalculator::GetCurrentStar();
    for (int tower = 0; tower < 4; ++tower) {
        const int next = upgrades.GetCurrentUpgradeLevel(tower) + 1;
        // The limit is checked before the price is asked for: at level 3 the next tier is 4 and is
        // compared with the stars, at level 4 it would be 5 and the tower is passed over.
        if (next < 5 && stars >= upgrades.GetStarRequireForUpgrade(tower, next)) return true;
    }
    return false;
}

bool NotifyHeroCamp::ShouldShowNotify() const {
    return std::ranges::any_of(HeroParameter::Instance().GetListHeroID(), CallsFor);
}

bool NotifyHeroCamp::CallsFor(int heroID) {
    const auto& heroes = ReadWriteDataHero::Instance();
    const UnlockHeroParameter& ways = UnlockHeroParameter::Instance();
    // For an owned hero the skill points alone decide; the ways to get him no longer matter.
    if (heroes.IsHeroOwned(heroID)) return heroes.GetCurrentSkillPoint(heroID) > 0;
    return (ways.IsHeroUnlockByGem(heroID) && ways.IsHeroAvailableToBuy(heroID)) ||
           (ways.IsHeroUnlockByPlay(heroID) && ways.IsHeroAvailableToUnlock(heroID));
}

COMPONENT(NotifyUnit) {
    FIELDS(onShowNotify, onNotShowNotify);
    CALLS(CheckCondition);
}
COMPONENT(NotifyDailyTrial, NotifyUnit) {}
COMPONENT(NotifyNextDailyTrial, NotifyUnit) {}
COMPONENT(NotifyCup, NotifyUnit) {}
COMPONENT(NotifyFreeResources, NotifyUnit) {}
COMPONENT(NotifyGlobalUpgrade, NotifyUnit) {}
COMPONENT(NotifyHeroCamp, NotifyUnit) {}

}  // namespace varnholt
