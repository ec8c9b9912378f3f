// Which heroes the player has, how far they are, and who was taken into the last battle.
#pragma once

#include "save/SaveStore.h"

namespace varnholt {

struct UserData_Hero;

struct HeroData {
    int level = 0;  // 0 to 9
    int totalExp = 0;
    Array<int> skillPoints;  // put into each of the four skills; the first one begins with 1
    bool havePet = false;
    STREAMED("Data.HeroData", level, totalExp, skillPoints, havePet)
};

struct HeroSerializeData {
    Dictionary<int, HeroData> listHeroesData;
    std::vector<int> listHeroOwned;  // in the order in which they came
    STREAMED("Data.HeroSerializeData", listHeroesData, listHeroOwned)
};

// The daily trial lends heroes: there, all answers about levels and pets are those of a hero at the highest
// level.
class ReadWriteDataHero : public SaveStore<ReadWriteDataHero, HeroSerializeData> {
public:
    static constexpr std::string_view DB_NAME = "/heroInfor.dat";
    static constexpr int maxLevel = 9;
    static constexpr int maxSkillLevel = 3;

    // Raised by the screens that change these values, through the operations below; OnBuyNewHero by
    // UnlockHero.
    Event<> OnSkillPointChangeEvent, OnHeroLevelChangeEvent, OnBuyNewHero;
    void OnSkillPointChange(bool isDispatchEventChange);
    void OnLevelChange(bool isDispatchEventChange);

    int GetCurrentHeroLevel(int heroID) const;
    int GetCurrentHeroTotalExp(int heroID) const { return Hero(heroID).totalExp; }
    int GetCurrentExp(int heroID) const;    // within the level
    int GetExpToLevelUp(int heroID) const;  // what is missing
    bool IsReachMaxLevel(int heroID) const;
    void AddExp(int heroID, int amountEXP);
    void LevelUp(int heroID);
    void LevelUpTo(int heroID, int heroLevel);  // so many levels up

    int GetHeroOwnedAmount() const { return int(data.listHeroOwned.size()); }
    const std::vector<int>& GetListHeroIDOwned() const { return data.listHeroOwned; }
    std::vector<int> GetListHeroIDNotOwned() const;
    bool IsHeroOwned(int heroID) const;
    bool IsHeroOwned(const std::vector<int>& listHeroID) const;  // any of them
    void UnlockHero(int heroID);

    int GetSkillPoint(int heroID, int skillID) const { return Hero(heroID).skillPoints.at(size_t(skillID)); }
    int GetTotalSkillPoint(int heroID, int heroLevel) const;  // granted up to that level
    int GetUsedSkillPoint(int heroID) const;
    int GetCurrentSkillPoint(int heroID) const;  // left to spend
    bool IsMaxSkill(int heroID, int skillID) const { return GetSkillPoint(heroID, skillID) == maxSkillLevel; }
    void IncreaseSkillLevel(int heroID, int skillID);
    void ResetSkillPoint(int heroID);

    std::vector<int> GetListHeroIDOwnPet() const;
    int GetHeroOwnPetAmount() const { return int(GetListHeroIDOwnPet().size()); }
    bool IsPetUnlocked(int heroID) const;
    bool IsPetAvailable(int /*petID*/) const { return true; }
    void UnlockPet(int heroID);

    // Heroes that the backup doesn't name stay as they are.
    void RestoreDataFromCloud(const UserData_Hero& restoredData);
    void ForgetAll() { data = {}; }  // before a restore that knows everybody

private:
    HeroSerializeData NewPlayer() const override;
    void Mend() override;
    const HeroData& Hero(int heroID) const;  // raises std::out_of_range for an unknown one
    HeroData& Hero(int heroID) { return const_cast<HeroData&>(std::as_const(*this).Hero(heroID)); }
};

inline ReadWriteDataHero& Heroes() { return ReadWriteDataHero::Instance(); }

struct HeroPrepareSerializeData {
    Array<int> listHeroIDSaved;
    STREAMED("Data.HeroPrepareSerializeData", listHeroIDSaved)
};

// The last line-up: three hero ids, -1 for an empty place.
class ReadWriteDataHeroPrepare : public SaveStore<ReadWriteDataHeroPrepare, HeroPrepareSerializeData> {
public:
    static constexpr std::string_view DB_NAME = "/heroPrepareInfor.dat";

    std::vector<int> GetListHeroIDSaved() { return Reloaded().listHeroIDSaved; }
    void Save(const std::vector<int>& listHeroID);  // the first three of them
    void LeaveOutStrangers();                       // who is not owned

private:
    HeroPrepareSerializeData NewPlayer() const override { return {}; }
    void Mend() override;
};

namespace GameTools {
bool IsUltimateHero(int heroID);  // comes with a pet
}

// Heroes 1 and 0 come from the chests of maps 0 and 3, which are lost if the game is closed before they are opened.
// Whoever has won the map after that gets the hero all the same.
class LostHeroesDataFixer : public CustomComponent {
public:
    void Fix();

protected:
    void OnStart() override { Fix(); }
};

}  // namespace varnholt
