// A battle of the cup: waves without end, and what counts is how long one holds.
#include "app/Localization.h"
#include "app/ScenePopups.h"
#include "battle/BattleMode.h"
#include "battle/GameData.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "battle/PowerupItemData.h"
#include "data/MapRules.h"
#include "data/Texts.h"
#include "modes/TournamentResultPopup.h"
#include "runtime/base/Format.h"
#include "services/TournamentResult.h"

namespace varnholt {

// Towers are limited by the season and not by the wave, and the battle is judged by its time
// alone, which is why the status is ignored at the end.
static const struct Tournament final : BattleMode {
    Tournament() : BattleMode(GameMode::TournamentMode) {}

    // The season chooses the map: map ID 3 gives "tournament_3".
    std::string Map() const override {
        return "tournament_" + std::to_string(MapRuleParameter::Instance().GetCurrentSeasonMapID());
    }
    std::string WaveScript() const override { return {}; }
    int HighestTowerLevel(int tower) const override {
        const MapRuleParameter& rules = MapRuleParameter::Instance();
        return rules.GetMaxLevelTowerCanUpgrade_Tournament(rules.GetCurrentSeasonID(), tower);
    }
    std::string WhereItComes(int tower, int level) const override {
        return Format(GameTools::GetLocalization("CUP_WITHOUT"),
                      TowerDescription::Instance().GetTowerParameter(tower, level).name);
    }
    bool HasBlessedHero() const override { return true; }

    bool IsEndless() const override { return true; }
    bool DropsGems() const override { return false; }
    // Unlike in the daily trial, calling a wave early brings nothing here, neither as a result nor
    // on the side.
    int PayForEarlyCall(float) const override { return 0; }
    bool MayBeRestarted() const override { return false; }
    std::optional<int> ItemsLeft() const override { return GameData::Instance().PowerupItemData->Left(); }
    bool HasFreeResources() const override { return false; }
    bool MayGoOnAfterDefeat() const override { return false; }
    std::string WhereItStands() const override { return GameTools::GetLocalization("ENTRY_STAMPED") + " "; }
    // A battle left before its clock has moved does not count. AboutLeaving asks this same method,
    // so the warning shown to the player agrees with the rule.
    bool CountsWhenLeft() const override { return GameData::Instance().tournamentBattleTime > 0; }
    std::string AboutLeaving() const override {
        return GameTools::GetLocalization(CountsWhenLeft() ? "RULE_CONTENT_2_VILLAGE" : "CUP_LEFT_EARLY");
    }

    // Seconds become whole milliseconds and the rest is cut off: 62.5 becomes 62500. The result
    // popup converts in the same way, so the time kept and the time shown are equal.
    void Keep(BattleStatus) const override {
        const GameData& battle = GameData::Instance();
        TournamentResult::Keep(int(battle.tournamentBattleTime * 1000), battle.ListHeroesIdsSelected);
    }
    // The popup reads the battle time and the selected heroes from GameData itself, so nothing is
    // handed to it.
    void ShowEnd(BattleStatus) const override {
        GameplayManager::Instance().gameLogicController->EndGame();
        ScenePopups::Of<TournamentResultPopupController>().Init();
    }
} tournament;

}  // namespace varnholt
