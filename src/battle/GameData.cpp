/*
 * Keeps the state of a battle and raises events when gold, towers or chest turns change. The wave
 * script is built entry by entry with AddWavesEnemyData, then PostprocessWavesEnemyData marks the
 * last enemy of each wave, and from then on it is read by wave number, counted from 0. The unit
 * lists hold plain pointers and own nothing, so a unit has to be taken out before it is destroyed.
 */
#include "battle/GameData.h"

#include <algorithm>

#include "app/GameEventCenter.h"
#include "app/MiddleDelivery.h"
#include "app/ModeManager.h"
#include "battle/BattleMode.h"
#include "battle/PowerupItemData.h"
#include "runtime/base/Log.h"
#include "runtime/scene/Describe.h"
#include "save/Maps.h"

namespace varnholt {

template <class T>
static void AddOnce(std::vector<T>& list, T item) {
    // Keeps the order of first appearance: 3, 5, 3 becomes 3, 5.
    if (std::find(list.begin(), list.end(), item) == list.end()) list.push_back(item);
}

void GameData::OnCreate() {
    SetDefaultGameData();
    // The reset doesn't touch the heroes, so copying them once is enough.
    ListHeroesIdsSelected = MiddleDelivery::Instance().ListHeroesIdsSelected;
}

void GameData::SetDefaultGameData() {
    IsGameStart = IsGameOver = IsPause = IsVictory = IsLastEnemyInBattle = PlayerKnowHowToUseSkill = false;
    IsAnyPopupOpen = IsAnyTutorialPopupOpen = false;
    // CurrentWave goes back to 0 while the script and TotalWave stay, so the same waves can be
    // started again from the first.
    TotalEnemy = GameplayGem = TotalExp = CurrentWave = 0;
    CurrentOpenChestTurn = 3;
    CurrentOpenChestOffer = 2;
    resetDataPlayVideo();
    if (PowerupItemData) PowerupItemData->InitValue();
    // In other modes the count keeps its old value.
    if (ModeManager::Instance().gameMode == GameMode::CampaignMode)
        PlayCountMapInCampaign = ReadWriteDataMap::Instance().GetCurrentPlayCount(MapID());
    // Has to come before OnReset: a listener that subscribes anew in answer to OnReset would
    // otherwise lose that subscription at once.
    GameEventCenter::Instance().UnsubscribeIngameEvent();
    // Listeners still find the old tournament time and Result here, as these are cleared
    // afterwards.
    OnReset();
    tournamentBattleTime = 0;
    Result = {};
}

void GameData::OnFrame() {
    // Time before the first wave, during a pause and after the end doesn't count as survived.
    if (BattleMode::Current().IsEndless() && IsGameStart && !IsGameOver && !IsPause)
        TournamentBattleTimeCount();
}

int GameData::MapID() const { return MiddleDelivery::Instance().MapIDSelected; }

void GameData::IncreaseMoney(int amount) {
    Money = Sum(Money, amount);
    // Only a gain is reported as earned gold; OnMoneyChange follows for any amount, even 0.
    if (amount > 0)
        GameEventCenter::Instance().Trigger(GameEventType::EventEarnGold,
                                            EventTriggerData(EventTriggerType::EarnGold, amount, false));
    OnMoneyChange();
}

void GameData::DecreaseMoney(int amount) {
    // Takes the gold without asking whether there is enough. TryToPay is the way that asks first.
    Money -= amount;
    OnMoneyChange();
}

bool GameData::TryToPay(int price) {
    // A refusal changes nothing and raises no event, so telling the player is up to the caller. A
    // price of 0 passes.
    if (!CanPay(price)) return false;
    DecreaseMoney(price);
    return true;
}

// --- the wave script ---------------------------------------------------------------------------------------

void GameData::AddWavesEnemyData(int wave, int time, int enemyID, int gate, int formationId,
                                 int minDifficulty) {
    // With three waves there, 0 to 2 add to an existing wave, 3 opens the next, and 4 throws.
    if (wave < 0 || wave > int(listAllEnemyWave.size()))
        throw std::out_of_range("wave " + std::to_string(wave) + " comes before its turn");
    if (wave == int(listAllEnemyWave.size())) listAllEnemyWave.emplace_back();
    listAllEnemyWave[size_t(wave)].push_back({wave, time, enemyID, false, gate, formationId, minDifficulty});
    TotalWave = wave + 1;
    CreateListEnemyID(enemyID);
}

void GameData::PostprocessWavesEnemyData() {
    for (auto& wave : listAllEnemyWave) {
        // The entries needn't be sorted by time. If several share the latest time, the first of
        // them is marked: of 0, 500, 500 it is the second entry.
        const auto last = std::max_element(
            wave.begin(), wave.end(), [](const EnemyData& a, const EnemyData& b) { return a.time < b.time; });
        if (last != wave.end()) last->isLastInWave = true;
    }
}

std::span<const EnemyData> GameData::GetListEnemyWithWave(int wave) const {
    // A negative number passes this test and makes at() throw. The span points into the script, so
    // it must not be kept while entries are still being added.
    if (wave >= int(listAllEnemyWave.size())) return {};
    return listAllEnemyWave.at(size_t(wave));
}

std::vector<int> GameData::GetListEnemyIDWithWave(int wave) const {
    std::vector<int> ids;
    // Unlike GetListEnemyWithWave, this throws for a wave behind the last.
    for (const EnemyData& entry : listAllEnemyWave.at(size_t(wave))) AddOnce(ids, entry.id);
    return ids;
}

int GameData::GetTotalEnemyInWave(int enemyID, int wave) const {
    const auto& entries = listAllEnemyWave.at(size_t(wave));
    return int(std::count_if(entries.begin(), entries.end(),
                             [&](const EnemyData& entry) { return entry.id == enemyID; }));
}

void GameData::CreateListEnemyID(int id) { AddOnce(ListEnemyID, id); }

// --- units -------------------------------------------------------------------------------------------------

void GameData::AddEnemyToListActiveEnemy(EnemyModel* enemy) { AddOnce(ListActiveEnemy, enemy); }

bool GameData::IsListActiveEnemyContainThis(const EnemyModel* enemy) const {
    return std::find(ListActiveEnemy.begin(), ListActiveEnemy.end(), enemy) != ListActiveEnemy.end();
}

void GameData::AddTowerToActiveList(TowerModel* tower) {
    // No check for duplicates, unlike the enemies' list: a tower must be added once. The event
    // comes after the change, so listeners find the tower in the list.
    ListActiveTower.push_back(tower);
    OnTowerAdded(tower);
}

void GameData::RemoveTowerFromActiveList(TowerModel* tower, bool isSold) {
    // Listeners no longer find the tower in the list, but the pointer is still handed to them. The
    // event is raised even if the tower wasn't listed.
    std::erase(ListActiveTower, tower);
    OnTowerRemoved(tower, isSold);
}

// --- videos and chests -------------------------------------------------------------------------------------

void GameData::resetDataPlayVideo() {
    PlayedVideoLucky = PlayedGameplayVideo_ForMoney = PlayedGameplayVideo_ForLife = false;
    IsPlayingVideoAds = PlayedVideoEndGame = false;
}

void GameData::ChangeOpenChestTurn(int amount) {
    // A negative amount uses turns up: from 3, -1 leaves 2.
    CurrentOpenChestTurn += amount;
    OnOpenChestTurnChange();
}

int GameData::GetActuallyGemAmount() const {
    Log::Info("Tổng số gem nhận đc là = " + std::to_string(GameplayGem));
    return GameplayGem;
}

COMPONENT(GameData) {
    Order(-90);  // before everything that subscribes to the events of a battle
    FIELDS(PowerupItemData);
}

}  // namespace varnholt
