/*
 * Reads the wave and formation tables into memory, writes them back as comma-separated text and
 * counts the waves. Both readers hand ReadRows a lambda that takes one row at a time. Money,
 * health and delta time belong to the whole map, so they are taken from the first row and written
 * into the first row only.
 */
#include "devtools/WaveTables.h"

#include <cmath>
#include <set>

#include "app/Table.h"

namespace varnholt {

template <class Take>
static void ReadRows(const std::string& path, Take take) {
    try {
        // The call of take lies inside the try as well, so a row that it fails on is reported with
        // the path just like a failure of the reading itself.
        for (const CSVReader::Row& row : CSVReader::Read(path)) take(row);
    } catch (...) {
        TableReader::ShowError(path);
        // Passes on the same exception with its type, so callers still learn that the table is
        // unusable.
        throw;
    }
}

WaveTable WaveTable::Read(int mapID) {
    WaveTable table;
    ReadRows("Parameters/MapCampaign/map_" + std::to_string(mapID), [&](const CSVReader::Row& row) {
        // Only the first row finds lines empty, so this has to stand before the push_back.
        if (table.lines.empty()) {
            table.money = std::to_string(row.Int("money"));
            table.health = std::to_string(row.Int("health"));
            table.deltaTime = std::to_string(row.Int("delta_time"));
        }
        table.lines.push_back({row.Int("wave"), row.Int("time"), row.Int("enemy_id"), false, row.Int("gate"),
                               row.Int("formation_id"), row.Int("min_difficulty")});
    });
    return table;
}

Formations WaveTable::ReadFormations() {
    Formations formations;
    ReadRows("Parameters/MapCampaign/enemy_formation", [&](const CSVReader::Row& row) {
        // The first row of an id creates its formation, so rows of one id need not stand together.
        // A time of 1500 is kept as 1.5 seconds.
        formations[row.Int("formation_id")].AddTime(float(row.Int("time")) / 1000);
    });
    return formations;
}

static std::string Join(std::initializer_list<std::string> cells) {
    std::string line;
    // Compares addresses, not texts, so a cell equal to the first one still gets its comma: "a",
    // "", "a" becomes "a,,a".
    for (const std::string& cell : cells) line += (&cell == cells.begin() ? "" : ",") + cell;
    return line + "\n";
}

std::string WaveTable::ToText() const {
    if (lines.empty()) throw std::logic_error("a map without waves");
    std::string text = Join({"wave", "no", "time", "is_last_in_wave", "enemy_id", "gate", "formation_id",
                             "min_difficulty", "money", "health", "delta_time"});
    const auto number = [](int value) { return std::to_string(value); };
    for (const EnemyData& line : lines) {
        const bool isFirst = &line == lines.data();
        // The empty cells hold the places of "no" and "is_last_in_wave"; without them all later
        // values would slip under the wrong heading.
        text += Join({number(line.wave), "", number(line.time), "", number(line.id), number(line.gate),
                      number(line.formationId), number(line.minDifficulty), isFirst ? money : "",
                      isFirst ? health : "", isFirst ? deltaTime : ""});
    }
    return text + "\n";
}

std::string WaveTable::ToText(const Formations& formations) {
    if (formations.empty()) throw std::logic_error("no formations");
    std::string text = Join({"formation_id", "time"});
    // The map is sorted, so formations are written by ascending id, whatever their order was when
    // read.
    for (const auto& [id, formation] : formations)
        for (const float seconds : formation.times)
            text += Join({std::to_string(id), std::to_string(std::lrint(double(seconds) * 1000))});
    return text + "\n";
}

int WaveTable::CountWaves() const {
    // The set drops repeated numbers: lines of the waves 1, 1 and 2 count as 2.
    std::set<int> waves;
    for (const EnemyData& line : lines) waves.insert(line.wave);
    return int(waves.size());
}

}  // namespace varnholt
