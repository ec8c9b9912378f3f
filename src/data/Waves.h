// The wave loader: from the script of a battle to a battle that can begin.
#pragma once

#include "app/CSVReader.h"
#include "app/MiddleDelivery.h"
#include "app/SingletonComponent.h"
#include "data/BattleStage.h"
#include "data/Documents.h"

namespace varnholt {

struct WaveScript {
    int health = 0, money = 0;       // at the start
    int deltaTimeWave = 0;           // ms
    std::vector<EnemyData> entries;  // all enemies, in the order of the table
};

// A script as it is played at that difficulty. Raises DataError for one that no battle could play.
WaveScript ReadWaves(const std::vector<CSVReader::Row>& rows, BattleLevel level);

// Stands in the battle scene. The curtain stays closed until the battle is there; if that fails, it leads back to the
// world map.
class ReadDataWave : public SingletonComponent<ReadDataWave> {
public:
    std::vector<std::string> jsonDataTournamentMapString;  // addresses of the tournament's scripts, by map

    void ReadWaveData(const std::string& filePath);
    void InitPoolObjects();
    void ReadTournamentWaveData() { GetStoragedDataTournamentMap(); }
    Routine GetStoragedDataTournamentMap();
    void GetEditorDataTournamentMap();  // from the game's own table

    void CheckLoadingStatus();
    void DoLoad();

protected:
    void OnStart() override;
    void OnFrame() override;

private:
    void ReturnToWorldMap();

    std::vector<CSVReader::Row> data;
    float timeOutTracking = 0;
    bool isTrackingTimeOut = false, isReceivedWaveData = false;
};

}  // namespace varnholt
