/*
 * Remembers which enemies, gameplay tips and map towers the player has met, as one integer for
 * each key in the key-value store, where 0 means not met. Enemies and tips also have a static list
 * in memory, which the component's OnCreate fills and later questions read. A first question
 * answers true and marks the thing as met in both places.
 */
#include "save/FirstMeetings.h"

#include "data/Enemies.h"
#include "runtime/base/Format.h"
#include "runtime/scene/Describe.h"
#include "runtime/storage/KeyValueStore.h"

namespace varnholt {

// The list is the inverse of the store: stored values 0, 1, 0 become true, false, true.
static std::vector<bool> Load(std::string_view keyFormat, int count) {
    std::vector<bool> firstTime;
    for (int id = 0; id < count; ++id) firstTime.push_back(KeyValueStore::GetInt(Format(keyFormat, id)) == 0);
    return firstTime;
}

static void Meet(std::string_view keyFormat, std::vector<bool>& firstTime, int id) {
    // An id outside the list throws here, before anything is written to the store.
    firstTime.at(size_t(id)) = false;
    KeyValueStore::SetInt(Format(keyFormat, id), 1);
}

// Works on a copy, so that flipping it leaves the static list of the caller as it was.
static std::vector<bool> Met(std::vector<bool> firstTime) {
    firstTime.flip();
    return firstTime;
}

void UnlockedEnemies::OnCreate() {
    instance = this;
    // The count has to be set before loading, since it decides how long the list becomes.
    NumberOfEnemies = EnemyParameterManager::Instance().GetNumberOfEnemy();
    LoadEnemiesFirstTime();
}
void UnlockedEnemies::LoadEnemiesFirstTime() { enemiesFirstTime = Load(KeyFormat, NumberOfEnemies); }
void UnlockedEnemies::UnlockEnemy(int enemyId) { Meet(KeyFormat, enemiesFirstTime, enemyId); }
bool UnlockedEnemies::IsEnemyFirstTime(int enemyId) {
    if (EnemyAppeared(enemyId)) return false;
    UnlockEnemy(enemyId);
    return true;
}
std::vector<bool> UnlockedEnemies::GetListEnemyUnlockStatus() const { return Met(enemiesFirstTime); }

void UnlockedGameplayTips::OnCreate() {
    constexpr int kTips = 7;
    instance = this;
    NumberOfTips = kTips;
    LoadTipsFirstTime();
}
void UnlockedGameplayTips::LoadTipsFirstTime() { tipsFirstTime = Load(KeyFormat, NumberOfTips); }
void UnlockedGameplayTips::UnlockTip(int tipID) { Meet(KeyFormat, tipsFirstTime, tipID); }
bool UnlockedGameplayTips::IsTipFirstTime(int tipID) {
    if (TipAppeared(tipID)) return false;
    UnlockTip(tipID);
    return true;
}
std::vector<bool> UnlockedGameplayTips::GetListTipsUnlockStatus() const { return Met(tipsFirstTime); }

// There is no list in memory for maps, so the old value must be read before the 1 is written over
// it.
bool MeetTowersOf(int mapID) {
    const std::string key = Format("TowersMet_{0}", mapID);
    const bool isFirstTime = KeyValueStore::GetInt(key) == 0;
    KeyValueStore::SetInt(key, 1);
    return isFirstTime;
}

COMPONENT(UnlockedEnemies) {}
COMPONENT(UnlockedGameplayTips) {}

}  // namespace varnholt
