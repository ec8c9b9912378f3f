/*
 * Answers what a battle is fought with, how it goes and what it leaves behind; the campaign's
 * answers are the defaults that other modes override. A mode's object enters itself in a table
 * under its GameMode when it is constructed, and Current finds it there by the mode that is set.
 * At the end Keep writes counts, stars, gems, experience and chests to the save and tells the
 * events, while ShowEnd just opens the popup and plays the sound, so nothing is lost if the popup
 * isn't seen.
 */
#include "battle/BattleMode.h"

#include <array>
#include <cmath>

#include "app/Config.h"
#include "app/GameEventCenter.h"
#include "app/Localization.h"
#include "app/MiddleDelivery.h"
#include "app/ScreenTexts.h"
#include "app/UISoundManager.h"
#include "battle/EndGamePopup.h"
#include "battle/GameData.h"
#include "battle/UIRootController.h"
#include "data/GameConfig.h"
#include "data/MapRules.h"
#include "heroes/HeroesManager.h"
#include "runtime/base/Format.h"
#include "save/Currencies.h"
#include "save/Maps.h"

namespace varnholt {

// The table is made on first use, because modes are static objects in several files and the order
// in which those are constructed isn't fixed.
static auto& Modes() {
    static std::array<const BattleMode*, 3> modes{};
    return modes;
}

BattleMode::BattleMode(GameMode mode) { Modes().at(size_t(mode)) = this; }

// An object for the mode must exist already: an empty place in the table is null.
const BattleMode& BattleMode::Current() { return *Modes().at(size_t(ModeManager::Instance().gameMode)); }

// Changes no answer; it is there to give the campaign its place in the table.
static const struct Campaign final : BattleMode {
    Campaign() : BattleMode(GameMode::CampaignMode) {}
} campaign;

// --- what it is fought with -------------------------------------------------------------------------------

std::string BattleMode::Map() const { return "campaign_" + std::to_string(GameData::Instance().MapID()); }

std::string BattleMode::WaveScript() const {
    return "Parameters/MapCampaign/map_" + std::to_string(MiddleDelivery::Instance().MapIDSelected);
}

std::vector<int> BattleMode::Heroes() const { return GameData::Instance().ListHeroesIdsSelected; }

int BattleMode::HighestTowerLevel(int tower) const {
    return MapRuleParameter::Instance().GetMaxLevelTowerCanUpgrade_Campaign(GameData::Instance().MapID(),
                                                                            tower);
}

// Its towers are lent map by map.
std::string BattleMode::WhereItComes(int tower, int level) const {
    // Maps count from 0 and are shown from 1; a negative number means that no map allows this
    // level.
    const int map = MapRuleParameter::Instance().FirstMapAllowing(tower, level);
    if (map < 0) return "";
    return Format(GameTools::GetLocalization("TOWER_COMES"), map + 1,
                  GameTools::GetLocalization("MAP_NAME_" + std::to_string(map)));
}

// --- how it goes ------------------------------------------------------------------------------------------

int BattleMode::PayForEarlyCall(float secondsLeft) const {
    // Rounds to the nearest instead of cutting off: 2 gold a second with 3.4 seconds left is 6.8,
    // so 7. The money is paid here, and the caller has only to show the answer.
    const int bonus = int(std::lrint(float(Config::Instance().EarlyCallMoney) * secondsLeft));
    GameData::Instance().IncreaseMoney(bonus);
    return bonus;
}

std::string BattleMode::AboutLeaving() const { return ScreenTexts::Shown(kNothingKept); }

std::string BattleMode::WhereItStands() const {
    const GameData& battle = GameData::Instance();
    return Format(GameTools::GetLocalization("WHERE_IT_STANDS"),
                  GameTools::GetLocalization("MAP_NAME_" + std::to_string(battle.MapID())),
                  battle.CurrentWave, battle.TotalWave) +
           " ";
}

// --- how it ends ------------------------------------------------------------------------------------------

static void Tell(EventTriggerType type) {
    GameEventCenter::Instance().Trigger(GameEventType::EventCampaign, EventTriggerData(type, 1, true));
}

static std::vector<HeroProgress> ProgressOf(const std::vector<int>& heroes) {
    std::vector<HeroProgress> progress;
    for (const int hero : heroes) progress.push_back(HeroProgress::Of(hero));
    return progress;
}

void BattleMode::Keep(BattleStatus status) const {
    GameData& battle = GameData::Instance();
    ReadWriteDataMap& maps = ReadWriteDataMap::Instance();
    const int map = battle.MapID();
    maps.IncreaseMapPlaycount(map, status);
    // A defeat has been counted by now and brings nothing else.
    if (status != BattleStatus::Victory) return Tell(EventTriggerType::LoseCampaign);

    maps.IncreaseMapIdUnlock(map);
    maps.IncreaseModeResult(map);
    maps.IncreaseMapPlaycount(map);
    // Multiplies before dividing, as whole numbers would otherwise give 0: 7 of 20 health is 700 /
    // 20 = 35 percent.
    battle.Result.stars = StarParameter::Instance().GetStar(battle.CurrentHealth * 100 / battle.TotalHealth);
    maps.SaveStarEarned(map, battle.Result.stars);
    ReadWriteDataPlayerCurrency::Instance().ChangeGem(battle.GetActuallyGemAmount(), false);
    // CalculateExp has to stand between the two snapshots. The chests are filled after the second,
    // since a prize may raise a hero's level and that mustn't show as experience.
    battle.Result.heroesBefore = ProgressOf(battle.ListHeroesIdsSelected);
    HeroesManager::Instance().CalculateExp();
    battle.Result.heroesAfter = ProgressOf(battle.ListHeroesIdsSelected);
    if (maps.IsFirstVictory(map)) battle.Result.FillChests();

    Tell(EventTriggerType::WinCampaign);
    const std::vector<int>& heroes = battle.ListHeroesIdsSelected;
    // Goes from the last hero to the first; testing before the decrement keeps the unsigned index
    // from wrapping, also for an empty list.
    for (size_t i = heroes.size(); i-- > 0;)
        GameEventCenter::Instance().Trigger(
            GameEventType::EventUseHero,
            EventTriggerData(EventTriggerType::UseHeroWinCampaign, heroes[i], 1, true));
}

void BattleMode::ShowEnd(BattleStatus status) const {
    Gameplay::UIRootController::Instance().endGamePopupController().Init(status);
    if (status == BattleStatus::Victory)
        UISoundManager::Instance().PlayVictory();
    else
        UISoundManager::Instance().PlayDefeat();
}

}  // namespace varnholt
