// A battle of the daily trial: its day lends heroes and says what may be built, wave by wave. Waves wait for the
// player.
#include "app/Localization.h"
#include "app/ScenePopups.h"
#include "app/ScreenTexts.h"
#include "app/UISoundManager.h"
#include "battle/BattleMode.h"
#include "battle/BattleReports.h"
#include "battle/GameData.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "data/DailyTrials.h"
#include "data/MapRules.h"
#include "modes/TrialResult.h"
#include "runtime/base/Format.h"
#include "save/Calendar.h"

namespace varnholt {

static int Day() { return ReadWriteDataDailyTrial::Instance().GetCurrentDayIndex(); }

// Holds no data of its own: whatever depends on the day or the wave is looked up anew each time it
// is asked, so one const object serves battle after battle.
static const struct TrialMode final : BattleMode {
    TrialMode() : BattleMode(GameMode::DailyTrialMode) {}

    std::string Map() const override {
        return "daily_" + std::to_string(DailyTrialParameter::Instance().GetParameter(Day()).map_id);
    }
    std::string WaveScript() const override {
        return "Parameters/MapDailyTrial/map_daily_" + std::to_string(Day());
    }
    std::vector<int> Heroes() const override {
        return DailyTrialParameter::Instance().getListInputHeroesID(Day());
    }
    std::vector<int> LentItems() const override {
        return DailyTrialParameter::Instance().getListInputItem(Day());
    }
    int HighestTowerLevel(int tower) const override {
        return DailyTrialParameter::Instance().GetMaxLevelTowerCanUpgrade(Day(), tower);
    }
    // HighestTowerLevel gives the ceiling of the day; this one follows CurrentWave, so its answer
    // can change while the battle runs.
    int HighestTowerLevelNow(int tower) const override {
        return MapRuleParameter::Instance().GetMaxLevelTowerCanUpgrade_Daily(GameData::Instance().CurrentWave,
                                                                             tower);
    }
    // A negative wave means that no wave allows this level, and then the text names none;
    // otherwise the number of the first one is put into it.
    std::string WhereItComes(int tower, int level) const override {
        const int wave = MapRuleParameter::Instance().FirstWaveAllowing(tower, level);
        return wave < 0 ? GameTools::GetLocalization("TOWER_NOT_TODAY")
                        : Format(GameTools::GetLocalization("TOWER_COMES_WITH_WAVE"), wave);
    }

    bool KillsPay() const override { return false; }
    bool DropsGems() const override { return false; }
    bool WavesComeByThemselves() const override { return false; }
    bool WavesOverlap() const override { return false; }
    // Missions are paid in mid-battle. Pay goes on from the last tier marked as done, so Keep can
    // call it again at the end without giving anything twice.
    void OnWaveHeld(int waves) const override { TrialMissions::Pay(waves); }
    bool WavesBringNewTowers() const override { return true; }
    // Gold and health are both credited here, by the bonuses of the current wave, and the argument
    // is ignored. The returned 0 leaves no sum to be credited a second time.
    int PayForEarlyCall(float) const override {
        const MapRuleParameter& rules = MapRuleParameter::Instance();
        GameData& battle = GameData::Instance();
        battle.IncreaseMoney(rules.GetGoldBonusForCallEnemy(battle.CurrentWave));
        GameplayManager::Instance().gameLogicController->IncreaseHealth(
            rules.GetHealthBonusForCallEnemy(battle.CurrentWave));
        return 0;
    }
    bool MayGoOnAfterDefeat() const override { return false; }
    std::string WhereItStands() const override { return {}; }
    std::string AboutLeaving() const override { return ScreenTexts::Shown(kHeldCounts); }

    // The current wave counts as held only after a victory: a battle that ends in wave 7 gives 7
    // when won and 6 when lost.
    void Keep(BattleStatus status) const override {
        const int waves = GameData::Instance().CurrentWave - (status == BattleStatus::Victory ? 0 : 1);
        TrialMissions::Pay(waves);
        BattleReports::DailyTrialEnded(waves);
    }
    // The popup shows the waves that Pay noted last, so Keep has to come first. Only the sound
    // follows the status; the popup takes its title from the missions, so a lost battle may still
    // be called well held.
    void ShowEnd(BattleStatus status) const override {
        GameplayManager::Instance().gameLogicController->EndGame();
        ScenePopups::Of<DailyTrialResultPopupController>().Init(status);
        if (status == BattleStatus::Victory)
            UISoundManager::Instance().PlayVictory();
        else
            UISoundManager::Instance().PlayDefeat();
    }
} dailyTrial;

}  // namespace varnholt
