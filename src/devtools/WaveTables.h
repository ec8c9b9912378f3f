// The waves of a map and the groups that come in them, as the balancing tool reads and writes them.
#pragma once

#include <map>

#include "app/CommonData.h"
#include "data/BattleStage.h"

namespace varnholt {

using Formations = std::map<int, FormationConfigData>;

struct WaveTable {
    std::string money, health, deltaTime;  // as they were read
    std::vector<EnemyData> lines;

    // Both raise DataError for a table that no battle could read.
    static WaveTable Read(int mapID);
    static Formations ReadFormations();

    // Lines and groups in the form of their tables. A table without lines was never read: std::logic_error.
    std::string ToText() const;
    static std::string ToText(const Formations& formations);

    int CountWaves() const;  // distinct ones
};

}  // namespace varnholt
