/*
 * Fills the cup's ranking and its list of prizes, and finds the prize that belongs to a place.
 * SetupLeaderboard shows one row for each player, has it fill itself through Init, and then rolls
 * the list towards the player's own row. Ranks and places count from 0 in the code, while the
 * numbers on the screen and the prize ranges count from 1.
 */
#include "screens/cup/Leaderboard.h"

#include "app/Localization.h"
#include "runtime/base/Format.h"
#include "save/UserProfile.h"
#include "screens/UserProfilePopup.h"

namespace varnholt {

std::string TourRankEntryManager::ToText(TimeSpan time) {
    // 83,456 milliseconds become 1:23.456. Minutes do not turn into hours: a full hour reads
    // 60:00.000.
    const long milliseconds = long(time.ticks / (TimeSpan::kSecond / 1000));
    return Format("{0}:{1:00}.{2:000}", milliseconds / 60'000, milliseconds / 1000 % 60, milliseconds % 1000);
}

void TourRankEntryManager::Init(const TourPlayerInfo& player) {
    constexpr int kHeroes = 12;
    constexpr Color kGold{1, 0.878f, 0.541f, 1};
    highlightBg->SetActive(player.isYou);
    // The first ranks get a medal in place of the number, as many as there are medal pictures. A
    // negative rank turns into a huge size_t and gets none.
    const bool hasMedal = size_t(player.rank) < medals.size();
    medal->SetActive(hasMedal);
    rankText->SetActive(!hasMedal);
    if (hasMedal) medal->sprite = medals[size_t(player.rank)];
    rankText->text = std::to_string(player.rank + 1);
    userNameText->text = ReadWriteDataUserProfile::ToRead(player.name);
    timeText->text = ToText(player.time);
    timeText->color = player.isYou ? kGold : Color{};
    flagImage->sprite = GameTools::GetCountryFlag(player.countryCode);
    // Without a picture for the country the image is hidden.
    flagImage->SetActive(bool(flagImage->sprite));
    for (size_t i = 0; i < heroIcons.size(); ++i) {
        // Icons beyond the player's heroes get -1. With three icons and the heroes 4 and 12, only
        // the first is shown: 12 is out of range and the third has nobody. The icon's parent is
        // hidden along with it.
        const int hero = i < player.heroIds.size() ? player.heroIds[i] : -1;
        const bool isThere = hero >= 0 && hero < kHeroes;
        heroIcons[i]->transform().Parent()->object().SetActive(isThere);
        if (isThere)
            GameTools::SetRewardSprite(RewardItem(RewardType::SingleHero, hero, 1, false), *heroIcons[i]);
    }
}

void TourLeaderboard::SetupLeaderboard(const std::vector<TourPlayerInfo>& players) {
    constexpr int kRowsAbove = 3;
    constexpr float kDelay = 0.3f, kSeconds = 0.7f;
    rankEntries.Show(players.size(), *sampleRankEntry, scrollContent->transform());
    for (size_t i = 0; i < players.size(); ++i) {
        RectTransform::Of(rankEntries[i].object())->SetWidth(scrollContent->Size().x);
        rankEntries[i].Init(players[i]);
    }

    const float window = RectTransform::Above(scrollContent->object())->Size().y;
    // With 20 rows of 100 and a window of 600, the list can move by 1400 at most. Index 10 rolls
    // to 700, leaving three rows above; index 2 stays at 0, and index 19 stops at 1400 instead of
    // 1600. A list shorter than its window gives 0.
    const float lowest = std::max(0.f, heightOfRankEntry * float(players.size()) - window);
    const float place =
        std::clamp(heightOfRankEntry * float(GameTools::GetYourIndex(players) - kRowsAbove), 0.f, lowest);
    const auto moveTo = [content = scrollContent.Get()](float y) { content->SetAnchoredPosition({0, y}); };
    // An earlier roll has to stop before the list goes back to the top, or it would go on moving
    // it.
    roll.Stop();
    moveTo(0);
    if (place > 0)
        roll = Tween::Value(*scrollContent, 0, place, kSeconds, moveTo)
                   .SetDelay(kDelay)
                   .SetEase(Ease::InOutQuad)
                   .SetUnscaled();
}

void TourTabManager::SetFocus(bool focused) {
    constexpr Color kOff{0.953f, 0.863f, 0.8f, 1};
    isFocused = focused;
    tabBg->SetActive(focused);
    tabTitleText->color = focused ? Color{} : kOff;
}

void TourRankPrizeManager::Init(const TournamentPrizeConfigData& prize) {
    // The upper end is the smaller number: 4 and 10 read "4-10", while 1 and 1 read just "1".
    const std::string places = prize.rankrangeupper == prize.rankrangelower
                                   ? std::to_string(prize.rankrangeupper)
                                   : Format("{0}-{1}", prize.rankrangeupper, prize.rankrangelower);
    rangeOfRankText->text = Format("{0} {1}", GameTools::GetLocalization("RANK"), places);
    const std::vector<RewardItem> rewards = GameTools::GetTournamentRewardList(prize);
    // Entries left over are hidden; rewards beyond the last entry are not shown.
    for (size_t i = 0; i < rewardEntries.size(); ++i) {
        rewardEntries[i]->SetActive(i < rewards.size());
        if (i < rewards.size()) rewardEntries[i]->Init(rewards[i]);
    }
}

// Place 3 is the fourth, so it fits a range of 4 to 10 but not 1 to 3; both ends belong to the
// range. The first row that fits wins, and the caller's own value comes back if none does.
size_t GameTools::GetPrizeRow(const std::vector<TournamentPrizeConfigData>& prizes, int place,
                              size_t otherwise) {
    const auto found = std::ranges::find_if(prizes, [place](const TournamentPrizeConfigData& prize) {
        return prize.rankrangeupper <= place + 1 && place + 1 <= prize.rankrangelower;
    });
    return found == prizes.end() ? otherwise : size_t(found - prizes.begin());
}

int GameTools::GetGemsForFriends() {
    constexpr int kFriends = 1000;  // in place of a league
    const std::vector<TournamentPrizeConfigData> prizes = GetLeagueAllPrize(kFriends);
    // The first quantity of the first row, or 0 when there is no row or it holds no quantities.
    return prizes.empty() || prizes[0].itemquantities.empty() ? 0 : prizes[0].itemquantities[0];
}

COMPONENT(TourRankEntryManager) {
    FIELDS(rankText, userNameText, timeText, heroIcons, highlightBg, flagImage, medal, medals);
}
COMPONENT(TourLeaderboard) { FIELDS(sampleRankEntry, scrollContent, heightOfRankEntry); }
COMPONENT(TourTabManager) { FIELDS(tabBg, tabTitleText); }
COMPONENT(TourRankPrizeManager) { FIELDS(rangeOfRankText, rewardEntries); }

}  // namespace varnholt
