#pragma once

#include "app/Singleton.h"

namespace varnholt {

enum class GameMode { CampaignMode, DailyTrialMode, TournamentMode };

// How a battle ended.
enum class BattleStatus { Victory, Defeat, EndlessResult };

// Which kind of battle is being prepared or fought. Set before the scene changes; back to the campaign with
// the world map.
class ModeManager : public Singleton<ModeManager> {
public:
    GameMode gameMode = GameMode::CampaignMode;

    // At their highest level, with all skills and a pet. The player's own progress is not asked.
    bool AreHeroesLent() const { return gameMode == GameMode::DailyTrialMode; }
};

}  // namespace varnholt
