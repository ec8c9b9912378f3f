#pragma once

#include "app/Popups.h"
#include "battle/BattleResult.h"
#include "battle/FieldSearch.h"
#include "data/BattleStage.h"
#include "runtime/scene/Event.h"

namespace varnholt {

class CharacterModel;
class EnemyModel;
class PowerupItemData;
class TowerModel;

// The state of one battle. It holds no rules of its own. A scene without a battle gets an empty one when it
// is first asked for, and every new one clears the subscriptions to the events of a battle.
class GameData : public SingletonComponent<GameData>, public PopupFlags {
public:
    static constexpr float PIXEL_PER_UNIT = 80;  // distances in tables to world units
    static constexpr float REVERSE_PIXEL_PER_UNIT = 1 / PIXEL_PER_UNIT;

    static inline Event<> OnReset;  // when a battle state begins anew; for listeners that live longer
    Event<TowerModel*> OnTowerAdded;
    Event<TowerModel*, bool> OnTowerRemoved;  // the flag: it was sold
    Event<> OnMoneyChange, OnOpenChestTurnChange;
    Event<> OnTooDear;  // the player wanted something that there isn't enough gold for

    bool IsGameStart = false;  // the first wave has been started
    bool IsGameOver = false;   // the end has begun
    bool IsPause = false;
    bool IsVictory = false;
    bool IsLastEnemyInBattle = false;  // the script's last entry has come; never in a tournament
    bool RecordingPosition = false;    // the next tap on the map places the soldiers of CurrentTowerSelected
    TowerModel* CurrentTowerSelected = nullptr;
    bool PlayerKnowHowToUseSkill = false;

    int Money = 0;
    int CurrentHealth = 0;  // lives left; may fall below 0
    int TotalHealth = 0;
    int TotalEnemy = 0;  // lives of enemies still to be dealt with
    int GameplayGem = 0;
    int TotalExp = 0;
    int PlayCountMapInCampaign = 0;
    float tournamentBattleTime = 0;  // seconds survived
    Ref<varnholt::PowerupItemData> PowerupItemData;

    int MapID() const;
    std::vector<int> ListHeroesIdsSelected;

    void SetDefaultGameData();  // leaves gold, lives, waves and the lists of units as they are
    void TournamentBattleTimeCount() { tournamentBattleTime += Clock::DeltaTime(); }
    void IncreaseMoney(int amount);
    void DecreaseMoney(int amount);
    bool CanPay(int price) const { return price >= 0 && Money >= price; }  // below 0: it is not for sale
    bool TryToPay(int price);

    // --- the wave script -----------------------------------------------------------------------------------
    int TotalWave = 0;
    int CurrentWave = 0;           // waves started so far, which is also the number of the next one
    int DeltaTimeWave = 0;         // ms until the next wave comes by itself
    std::vector<int> ListEnemyID;  // that occur in the script

    // Waves come in order: an entry may open the next wave, no later one.
    void AddWavesEnemyData(int wave, int time, int enemyID, int gate, int formationId, int minDifficulty);
    void PostprocessWavesEnemyData();                                 // once all entries are there
    std::span<const EnemyData> GetListEnemyWithWave(int wave) const;  // empty behind the last wave
    std::vector<int> GetListEnemyIDWithWave(int wave) const;
    int GetTotalEnemyInWave(int enemyID, int wave) const;
    void CreateListEnemyID(int id);
    void ClearListEnemyID() { ListEnemyID.clear(); }

    // --- units on the field --------------------------------------------------------------------------------
    std::vector<EnemyModel*> ListActiveEnemy;  // without those in a tunnel
    std::vector<EnemyModel*> ListOnScreenEnemy;
    std::vector<TowerModel*> ListActiveTower;
    std::vector<CharacterModel*> ListActiveAlly;  // heroes, pets, soldiers; each adds and removes itself

    void AddEnemyToListActiveEnemy(EnemyModel* enemy);
    void RemoveEnemyFromListActiveEnemy(EnemyModel* enemy) { std::erase(ListActiveEnemy, enemy); }
    bool IsListActiveEnemyContainThis(const EnemyModel* enemy) const;
    bool IsNoEnemyLeft() const { return ListActiveEnemy.empty(); }
    void AddTowerToActiveList(TowerModel* tower);
    void RemoveTowerFromActiveList(TowerModel* tower, bool isSold);

    // All distances are measured in the plane, and results replace what the list held. The callers know the
    // units' classes.
    template <class Enemy>
    void GetInRangeEnemies(Vector2 center, float range, std::vector<Enemy*>& result) const {
        FieldSearch::EnemiesInRange<Enemy>(ListActiveEnemy, center, range, result);
    }
    template <class Enemy = EnemyModel>
    void SetListEnemyOnScreen() {
        FieldSearch::EnemiesOnScreen<Enemy>(ListActiveEnemy, ListOnScreenEnemy);
    }
    template <class Enemy = EnemyModel>
    Enemy* getEnemyWithHighestHealth(bool isFlyEnemy, bool isUndergroundEnemy) {
        SetListEnemyOnScreen<Enemy>();
        return FieldSearch::HighestHealth<Enemy>(ListOnScreenEnemy, isFlyEnemy, isUndergroundEnemy);
    }
    template <class Tower>
    void GetInRangeTowers(Vector2 center, float range, const std::vector<Tower*>& towers,
                          std::vector<Tower*>& result) const {
        FieldSearch::TowersInRange(towers, center, range, result);
    }
    template <class Tower>
    void GetInRangeTowers(Vector2 center, float range, std::vector<Tower*>& result) const {
        FieldSearch::TowersInRange<Tower>(ListActiveTower, center, range, result);
    }
    template <class Tower>
    void GetNearestTowers(Vector2 center, int maxTowers, const std::vector<Tower*>& towers,
                          std::vector<Tower*>& result, std::vector<float>& sqrDistances) const {
        FieldSearch::NearestTowers(towers, center, maxTowers, result, sqrDistances);
    }

    // These measure depth, too.
    static float SqrDistance(const Vector3& a, const Vector3& b) { return (a - b).SquaredLength(); }
    static float SqrDistance(const Transform& a, const Transform& b) {
        return SqrDistance(a.Position(), b.Position());
    }
    static bool IsInRange(const Transform& source, const Transform& target, float sqrMaxRange,
                          float sqrMinRange) {
        const float distance = SqrDistance(source, target);
        return sqrMinRange <= distance && distance <= sqrMaxRange;
    }

    // --- videos and chests ---------------------------------------------------------------------------------
    bool PlayedGameplayVideo_ForMoney = false, PlayedGameplayVideo_ForLife = false;
    bool PlayedVideoEndGame = false, PlayedVideoLucky = false, PlayedVideoGems = false;
    void resetDataPlayVideo();

    int CurrentOpenChestTurn = 3;
    int CurrentOpenChestOffer = 2;
    void ChangeOpenChestTurn(int amount);
    void ChangeOpenChestOffer() { --CurrentOpenChestOffer; }
    bool isAvailableOpenChestTurn() const { return CurrentOpenChestTurn > 0; }
    bool isAvailableOpenChestOffer() const { return CurrentOpenChestOffer > 0; }
    int GetActuallyGemAmount() const;
    BattleResult Result;

protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override { IsAnyPopupOpen = IsAnyTutorialPopupOpen = false; }

private:
    std::vector<std::vector<EnemyData>> listAllEnemyWave;
};

}  // namespace varnholt
