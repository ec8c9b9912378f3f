// Which enemies and tips the player has met. Each stays met for good; a scene that asks has a registry of each.
#pragma once

#include "app/CustomComponent.h"

namespace varnholt {

class UnlockedEnemies : public CustomComponent {
public:
    static constexpr std::string_view KeyFormat = "EnemyUnlocked_{0}";
    static inline std::vector<bool> enemiesFirstTime;  // by enemy: not met yet
    int NumberOfEnemies = 0;

    static UnlockedEnemies& Instance() { return *instance; }  // the latest
    static UnlockedEnemies* Existing() { return instance; }
    void LoadEnemiesFirstTime();
    bool IsEnemyFirstTime(int enemyId);  // true only once; from then on it is met
    static void UnlockEnemy(int enemyId);
    static bool EnemyAppeared(int enemyId) { return !enemiesFirstTime.at(size_t(enemyId)); }
    std::vector<bool> GetListEnemyUnlockStatus() const;

protected:
    void OnCreate() override;

private:
    static inline Ref<UnlockedEnemies> instance;
};

class UnlockedGameplayTips : public CustomComponent {
public:
    static constexpr std::string_view KeyFormat = "TipUnlocked_{0}";
    static inline std::vector<bool> tipsFirstTime;  // by tip: not seen yet
    int NumberOfTips = 0;

    static UnlockedGameplayTips& Instance() { return *instance; }
    void LoadTipsFirstTime();
    bool IsTipFirstTime(int tipID);
    static void UnlockTip(int tipID);
    static bool TipAppeared(int tipID) { return !tipsFirstTime.at(size_t(tipID)); }
    std::vector<bool> GetListTipsUnlockStatus() const;

protected:
    void OnCreate() override;

private:
    static inline Ref<UnlockedGameplayTips> instance;
};

bool MeetTowersOf(int mapID);  // the new ones there; true only once

}  // namespace varnholt
