/*
 * Turns moments of a battle into analytics events, with numbers read from the running battle and
 * the save at the time of the call. The start and the calls of waves are dropped outside the
 * campaign; the other functions don't ask for the mode, so their callers have to pick the right
 * one.
 */
#include "battle/BattleReports.h"

#include "app/ModeManager.h"
#include "battle/GameData.h"
#include "data/Texts.h"
#include "save/Calendar.h"
#include "save/Currencies.h"
#include "save/Heroes.h"
#include "save/Maps.h"
#include "services/Services.h"

namespace varnholt {

static bool IsCampaign() { return ModeManager::Instance().gameMode == GameMode::CampaignMode; }
// Maps count from 0 in the game and from 1 in the reports.
static int MapNumber() { return GameData::Instance().MapID() + 1; }
// The best result in the save, which needn't be that of the battle being restarted.
static int BestStars() {
    return ReadWriteDataMap::Instance().GetStarEarnedByMap(GameData::Instance().MapID());
}

void BattleReports::Started() {
    if (!IsCampaign()) return;
    const std::vector<int>& heroes = GameData::Instance().ListHeroesIdsSelected;
    // The event has three places for heroes however many fight. With one hero, the second and
    // third are sent as "Empty" with level -1, which no real level can be mistaken for, as those
    // are sent from 1.
    const auto name = [&](size_t i) {
        return i < heroes.size() ? HeroDescription::Instance().GetHeroName(heroes[i]) : std::string("Empty");
    };
    const auto level = [&](size_t i) {
        return i < heroes.size() ? ReadWriteDataHero::Instance().GetCurrentHeroLevel(heroes[i]) + 1 : -1;
    };
    const auto items = [](int id) { return ReadWriteDataPowerUpItem::Instance().GetCurrentItemQuantity(id); };
    Analytics().SendEvent_StartGame(MapNumber(), name(0), level(0), name(1), level(1), name(2), level(2),
                                    items(0), items(1), items(2), items(3));
}

void BattleReports::WaveCalled(bool byPlayer) {
    // "Passive" stands for a wave that came without the player's call.
    if (IsCampaign())
        Analytics().SendEvent_CallEarlyEnemies(MapNumber(), GameData::Instance().CurrentWave,
                                               byPlayer ? "Active" : "Passive");
}

void BattleReports::Ended() { Analytics().SendEvent_EndGame(); }

void BattleReports::Won(int stars) {
    const GameData& battle = GameData::Instance();
    Analytics().SendEvent_EndGame(MapNumber(), stars, battle.GameplayGem,
                                  ReadWriteDataMap::Instance().GetCurrentPlayCount(battle.MapID()));
}

void BattleReports::RestartedFromPause() {
    Analytics().SendEvent_RestartGame_Setting(MapNumber(), BestStars());
}
void BattleReports::RestartedAfterEnd() {
    Analytics().SendEvent_RestartGame_EndGame(MapNumber(), BestStars());
}

void BattleReports::DailyTrialEnded(int wavesPassed) {
    Analytics().SendEvent_EndGameDailyTrial(ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex(),
                                            wavesPassed, 0, ReadWriteDataMap::Instance().GetMapIDUnlocked());
}

}  // namespace varnholt
