/*
 * Keeps the heroes' levels, experience, skill points, pets and ownership in one saved record, and
 * the last line-up in another. Progress rests on the total experience: AddExp changes it and works
 * out the level again from the hero table, and LevelUp goes through AddExp. Single heroes are
 * looked up through Hero(), which throws for an id without a record, so Mend has to create the
 * records first. While ModeManager says that heroes are lent, questions about level and pet are no
 * longer answered from the record.
 */
#include "save/Heroes.h"

#include <algorithm>
#include <numeric>
#include <stdexcept>

#include "app/GameTools.h"
#include "app/ModeManager.h"
#include "data/Heroes.h"
#include "runtime/base/Log.h"
#include "save/CloudRecords.h"
#include "save/Maps.h"

namespace varnholt {

constexpr int kHeroes = 20;  // that have a record; the game has fewer
constexpr int kSkills = 4;

// The total experience at which a hero leaves that level.
static int ExpOf(int heroID, int level) {
    return HeroParameter::Instance().GetEXPForCurrentLevel(heroID, level);
}

HeroSerializeData ReadWriteDataHero::NewPlayer() const { return {}; }

void ReadWriteDataHero::Mend() {
    for (int id = 0; id < kHeroes; ++id) {
        // The index operator adds a record that is missing, so afterwards Hero() finds all ids
        // from 0 to 19.
        HeroData& hero = data.listHeroesData[id];
        hero.level = std::clamp(hero.level, 0, maxLevel);
        hero.totalExp = std::clamp(hero.totalExp, 0, kMost);
        // The first skill begins with 1. An empty list becomes 1 and is then filled up to 1, 0, 0,
        // 0; a list that is too long loses its end.
        if (hero.skillPoints.empty()) hero.skillPoints = {1};
        hero.skillPoints.resize(kSkills);
        for (int& points : hero.skillPoints) points = std::clamp(points, 0, maxSkillLevel);
    }
    // Ids without a record have to go, or a later look at an owned hero would throw.
    std::erase_if(data.listHeroOwned, [](int id) { return id < 0 || id >= kHeroes; });
    // Everybody begins with this one, and without any hero no battle can begin.
    constexpr int kFirst = 2;
    if (!IsHeroOwned(kFirst)) data.listHeroOwned.push_back(kFirst);
}

const HeroData& ReadWriteDataHero::Hero(int heroID) const {
    if (const HeroData* hero = data.listHeroesData.Find(heroID)) return *hero;
    throw std::out_of_range("there is no hero " + std::to_string(heroID));
}

void ReadWriteDataHero::OnSkillPointChange(bool isDispatchEventChange) {
    if (isDispatchEventChange) OnSkillPointChangeEvent();
}
void ReadWriteDataHero::OnLevelChange(bool isDispatchEventChange) {
    if (isDispatchEventChange) OnHeroLevelChangeEvent();
}

int ReadWriteDataHero::GetCurrentHeroLevel(int heroID) const {
    return ModeManager::Instance().AreHeroesLent() ? maxLevel : Hero(heroID).level;
}
int ReadWriteDataHero::GetCurrentExp(int heroID) const {
    const int level = GetCurrentHeroLevel(heroID);
    // The limit of the level below is where this level began. If level 0 ends at 100 and level 1
    // at 250, a hero with 180 in total is at level 1 with 80 inside it, and 70 are missing for
    // level 2.
    return GetCurrentHeroTotalExp(heroID) - (level > 0 ? ExpOf(heroID, level - 1) : 0);
}
int ReadWriteDataHero::GetExpToLevelUp(int heroID) const {
    return ExpOf(heroID, GetCurrentHeroLevel(heroID)) - GetCurrentHeroTotalExp(heroID);
}

bool ReadWriteDataHero::IsReachMaxLevel(int heroID) const {
    if (GetCurrentHeroLevel(heroID) < maxLevel) return false;
    Log::Info("Hero đã max level!");
    return true;
}

void ReadWriteDataHero::AddExp(int heroID, int amountEXP) {
    if (IsReachMaxLevel(heroID)) return;
    HeroData& hero = Hero(heroID);
    const int most = ExpOf(heroID, maxLevel);
    // Every hero would be at the highest level in an empty table.
    if (most <= 0) throw std::runtime_error("the hero table has no levels of hero " + std::to_string(heroID));
    hero.totalExp = Sum(hero.totalExp, amountEXP);
    // Stops at the limit of the highest level, so the total doesn't grow beyond the table.
    if (hero.totalExp >= most) {
        Log::Info("Hero đã đạt max level");
        hero.totalExp = most;
    }
    // Counted again from 0, so one large gain can pass several levels. With limits of 100, 250 and
    // 450, a total of 300 passes levels 0 and 1 and stops at 2.
    hero.level = 0;
    while (hero.level < maxLevel && hero.totalExp >= ExpOf(heroID, hero.level)) ++hero.level;
    SaveAll();
}

void ReadWriteDataHero::LevelUp(int heroID) {
    if (IsReachMaxLevel(heroID)) return;
    const int missing = GetExpToLevelUp(heroID);
    Log::Info("Current exp = " + std::to_string(GetCurrentHeroTotalExp(heroID)));
    Log::Info("Exp level tiep theo = " + std::to_string(ExpOf(heroID, GetCurrentHeroLevel(heroID))));
    Log::Info("Exp can thiet de len level = " + std::to_string(missing));
    // Brings the total exactly to the limit, which AddExp already counts as the next level. What
    // the hero had gathered inside the level is used for it.
    AddExp(heroID, missing);
}
void ReadWriteDataHero::LevelUpTo(int heroID, int heroLevel) {
    // Once the highest level is reached, the remaining rounds return without a change.
    for (int i = 0; i < heroLevel; ++i) LevelUp(heroID);
}

std::vector<int> ReadWriteDataHero::GetListHeroIDNotOwned() const {
    // Starts from the hero table, not from the records, because there are more records than
    // heroes.
    std::vector<int> heroes = HeroParameter::Instance().GetListHeroID();
    std::erase_if(heroes, [this](int id) { return IsHeroOwned(id); });
    return heroes;
}
bool ReadWriteDataHero::IsHeroOwned(int heroID) const {
    return std::ranges::find(data.listHeroOwned, heroID) != data.listHeroOwned.end();
}
bool ReadWriteDataHero::IsHeroOwned(const std::vector<int>& listHeroID) const {
    return std::ranges::any_of(listHeroID, [this](int id) { return IsHeroOwned(id); });
}
void ReadWriteDataHero::UnlockHero(int heroID) {
    // Doesn't look for the id in the list, so ask IsHeroOwned first, as LostHeroesDataFixer does;
    // otherwise the hero would be counted twice.
    data.listHeroOwned.push_back(heroID);
    SaveAll();
    Log::Info("Unlock Hero " + std::to_string(heroID));
    OnBuyNewHero();
}

int ReadWriteDataHero::GetTotalSkillPoint(int heroID, int heroLevel) const {
    return HeroParameter::Instance().GetTotalSkillPoint(heroID, heroLevel);
}
int ReadWriteDataHero::GetUsedSkillPoint(int heroID) const {
    const Array<int>& points = Hero(heroID).skillPoints;
    return std::accumulate(points.begin(), points.end(), 0);
}
int ReadWriteDataHero::GetCurrentSkillPoint(int heroID) const {
    // The point that the first skill begins with counts as used, so the total from the table has
    // to include it.
    return GetTotalSkillPoint(heroID, GetCurrentHeroLevel(heroID)) - GetUsedSkillPoint(heroID);
}
void ReadWriteDataHero::IncreaseSkillLevel(int heroID, int skillID) {
    ++Hero(heroID).skillPoints.at(size_t(skillID));
    SaveAll();
}
void ReadWriteDataHero::ResetSkillPoint(int heroID) {
    // Gives back all points but the one the first skill begins with, the same start as in Mend.
    Hero(heroID).skillPoints = {1, 0, 0, 0};
    SaveAll();
}

std::vector<int> ReadWriteDataHero::GetListHeroIDOwnPet() const {
    std::vector<int> heroes = data.listHeroOwned;
    std::erase_if(heroes, [this](int id) { return !IsPetUnlocked(id); });
    return heroes;
}
bool ReadWriteDataHero::IsPetUnlocked(int heroID) const {
    // With lent heroes the record isn't looked up at all, so an unknown id doesn't throw then.
    return ModeManager::Instance().AreHeroesLent() || Hero(heroID).havePet;
}
void ReadWriteDataHero::UnlockPet(int heroID) {
    Hero(heroID).havePet = true;
    SaveAll();
}

void ReadWriteDataHero::RestoreDataFromCloud(const UserData_Hero& restoredData) {
    for (const UserData_Hero_Unique& entry : restoredData.listHeroData) {
        if (entry.id < 0 || entry.id >= kHeroes) continue;
        // Ownership is only added: a hero owned now stays owned even if the backup says otherwise.
        if (entry.isOwned && !IsHeroOwned(entry.id)) data.listHeroOwned.push_back(entry.id);
        HeroData& hero = data.listHeroesData[entry.id];
        // The values go in by position and must follow the order of the fields in HeroData. The
        // skill points are filled in by the next step.
        hero = {entry.level, entry.exp, {}, entry.ownedPet};
        hero.skillPoints.assign(entry.skillUpgraded.begin(), entry.skillUpgraded.end());
    }
    SaveRestored();
}

void ReadWriteDataHeroPrepare::Mend() {
    // Missing places are filled with -1, and ids without a record become -1 as well: 2, 25 turns
    // into 2, -1, -1.
    data.listHeroIDSaved.resize(3, -1);
    for (int& id : data.listHeroIDSaved) id = id < kHeroes ? std::max(id, -1) : -1;
}

void ReadWriteDataHeroPrepare::Save(const std::vector<int>& listHeroID) {
    // A list with fewer than three ids throws before the old line-up is touched.
    data.listHeroIDSaved = {listHeroID.at(0), listHeroID.at(1), listHeroID.at(2)};
    SaveAll();
}

void ReadWriteDataHeroPrepare::LeaveOutStrangers() {
    // This is a copy, so the changes count only once Save is called. An empty place isn't owned
    // either and stays -1.
    std::vector<int> heroes = GetListHeroIDSaved();
    for (int& id : heroes)
        if (!ReadWriteDataHero::Instance().IsHeroOwned(id)) id = -1;
    Save(heroes);
}

bool GameTools::IsUltimateHero(int heroID) {
    // A pet has the id of its hero plus 1000: for hero 2 the question is about pet 1002.
    return IsPetAvailable(heroID + 1000) && ReadWriteDataHero::Instance().IsPetUnlocked(heroID);
}

void LostHeroesDataFixer::Fix() {
    ReadWriteDataHero& heroes = ReadWriteDataHero::Instance();
    const int unlocked = ReadWriteDataMap::Instance().GetMapIDUnlocked();
    // Winning map 1 while it is the newest one raises the unlocked id to 2, which is past 1, so
    // hero 1 is due. In the same way hero 0 waits until map 4 is won.
    if (!heroes.IsHeroOwned(1) && unlocked > 1) heroes.UnlockHero(1);
    if (!heroes.IsHeroOwned(0) && unlocked > 4) heroes.UnlockHero(0);
}

}  // namespace varnholt
