// The longer texts, from tables that exist once for each language:
// Parameters/Description/<table>_<language>.csv. Lookups answer the texts of the language read last, and "--"
// or "_" for a number that the table does not have. Screens show "@" as a line break and "#" as "-".
#pragma once

#include <map>

#include "app/Config.h"
#include "app/Singleton.h"
#include "app/Table.h"
#include "data/Rows.h"

namespace varnholt {

struct Notification {
    int notiID = 0;
    std::string notiContent;
    // The stem of the file name: if LanguageID() answers "en", ReadTexts asks for
    // Parameters/Description/notification_en.
    static constexpr const char* kTable = "notification";
    static const Columns<Notification> kColumns;
};

// The numbered messages of all screens.
class NotificationDescription : public Singleton<NotificationDescription> {
public:
    // TextTable calls this before each reading. Without it AddInTurn would find the numbers taken,
    // drop the new rows and leave the former language in place.
    void ClearData() { listNoti.clear(); }
    void SetNotiParameter(const Notification& row);
    bool CheckId(int id) const { return Find(listNoti, id); }
    // The reference points into listNoti or at a fixed text. ReadParameter empties the list, so
    // copy the text if it has to outlive a change of language.
    const std::string& GetNotiContent(int notiID) const;

private:
    // Position stands for notiID, so the table must count from 0 without gaps.
    std::vector<Notification> listNoti;
};

struct GameplayTip {
    int id = 0;
    std::string name, description;
    static constexpr const char* kTable = "gameplay_tip";
    static const Columns<GameplayTip> kColumns;
};

class GameplayTipsDescription : public Singleton<GameplayTipsDescription> {
public:
    void ClearData() { listTip.clear(); }
    void SetGameplayTipParameter(const GameplayTip& row);
    // A null pointer from Find becomes false, so negative numbers and those past the end answer
    // false.
    bool CheckId(int id) const { return Find(listTip, id); }
    const std::string& GetName(int tipID) const;
    const std::string& GetDescription(int tipID) const;

private:
    std::vector<GameplayTip> listTip;
};

struct GlobalUpgradeDes {
    int id = 0;
    std::string title, description;
    static constexpr const char* kTable = "global_upgrade_description";
    static const Columns<GlobalUpgradeDes> kColumns;
};

// Titles and descriptions of the global upgrades by number. There is no CheckId here; an unknown
// number shows itself by the answer "--".
class GlobalUpgradeDescription : public Singleton<GlobalUpgradeDescription> {
public:
    void ClearData() { listUpgradeDescription.clear(); }
    void SetGlobalUpgradeParameters(const GlobalUpgradeDes& row);
    const std::string& GetTitle(int guID) const;
    const std::string& GetDescription(int guID) const;

private:
    std::vector<GlobalUpgradeDes> listUpgradeDescription;
};

struct PowerupItemDes {
    int id = 0;
    std::string name, description;
    static constexpr const char* kTable = "powerup_item_description";
    static const Columns<PowerupItemDes> kColumns;
};

// Follows the same scheme as the tips: rows by position, the first of a repeated number stays,
// "--" for an unknown item.
class PowerupItemDescription : public Singleton<PowerupItemDescription> {
public:
    void ClearData() { listPowerupItemDescription.clear(); }
    void SetPowerupItemParameter(const PowerupItemDes& row);
    bool CheckId(int id) const { return Find(listPowerupItemDescription, id); }
    const std::string& GetName(int itemID) const;
    const std::string& GetDescription(int itemID) const;

private:
    std::vector<PowerupItemDes> listPowerupItemDescription;
};

// One row stands for one skill of one hero. The hero's own name and descriptions are read from the
// row of skill 0, so they must be filled in there.
struct HeroDes {
    int id = 0;
    std::string name;
    int skillID = 0;
    std::string shortDescription, fullDescription;
    std::string skillName, skillType;
    std::string skillDescription;  // {0} and {1}: the skill's main values
    std::string skillUnlock;
    static constexpr const char* kTable = "hero_description";
    static const Columns<HeroDes> kColumns;
};

// Rows are kept as [hero][skill]. What some methods call a level is the skill's number.
class HeroDescription : public Singleton<HeroDescription> {
public:
    void ClearData() { listHeroDes.clear(); }
    void SetHeroParameter(const HeroDes& row);
    int GetNumberOfHero() const { return int(listHeroDes.size()); }
    // Measured at hero 0, and CheckParameter uses it for every hero, so the table should give each
    // hero the same number of skills. With 4 rows for hero 0, levels 0 to 3 pass.
    int GetNumberOfLevel() const { return listHeroDes.empty() ? 0 : int(listHeroDes[0].size()); }
    bool CheckParameter(int id, int level) const {
        return id >= 0 && id < GetNumberOfHero() && level >= 0 && level < GetNumberOfLevel();
    }
    // For a missing row the answer is an empty one, whereas the text lookups below give "_".
    const HeroDes& GetHeroParameter(int id, int level) const { return OrEmpty(Find(listHeroDes, id, level)); }

    const std::string& GetHeroName(int heroId) const { return Text(heroId, 0, &HeroDes::name); }
    const std::string& GetHeroShortDescription(int heroId) const {
        return Text(heroId, 0, &HeroDes::shortDescription);
    }
    const std::string& GetHeroFullDescription(int heroId) const {
        return Text(heroId, 0, &HeroDes::fullDescription);
    }
    const std::string& GetHeroSkillName(int heroId, int skillID) const {
        return Text(heroId, skillID, &HeroDes::skillName);
    }
    const std::string& GetHeroSkillType(int heroId, int skillID) const {
        return Text(heroId, skillID, &HeroDes::skillType);
    }
    const std::string& GetHeroSkillDescription(int heroId, int skillID) const {
        return Text(heroId, skillID, &HeroDes::skillDescription);
    }
    const std::string& GetHeroSkillUnlock(int heroId, int skillID) const {
        return Text(heroId, skillID, &HeroDes::skillUnlock);
    }

private:
    // The pointer to member picks the text, so that the lookups above share one search and one
    // fallback.
    const std::string& Text(int heroId, int skillID, std::string HeroDes::*text) const;
    Levels<HeroDes> listHeroDes;
};

struct TextTip {
    int level = 0;  // the battle's map
    int id = 0;
    std::string textTipContent;
    static constexpr const char* kTable = "text_tip";
    static const Columns<TextTip> kColumns;
};

// What the curtain says before a battle.
class TextTipParameter : public Singleton<TextTipParameter> {
public:
    void ClearData() { listTextTip.clear(); }
    void SetTextTipParameter(const TextTip& row);
    int GetNumberOfLevel() const { return int(listTextTip.size()); }
    int GetNumberTextTipByLevel(int level) const;
    const std::string& GetRandomTextTipContent(int level) const;  // empty if there are none
    bool CheckParameter(int level, int id) const { return Find(listTextTip, level, id); }
    const TextTip& GetTextTipParameter(int level, int id) const {
        return OrEmpty(Find(listTextTip, level, id));
    }

private:
    Levels<TextTip> listTextTip;
};

// Keyed by text instead of a number, so the rows may stand in any order.
struct TutorialDes {
    std::string id, description;
    static constexpr const char* kTable = "tutorial";
    static const Columns<TutorialDes> kColumns;
};

class TutorialDescription : public Singleton<TutorialDescription> {
public:
    void ClearData() { listTutorialDescription.clear(); }
    // emplace leaves an existing key alone: of two rows with the same id the first holds until
    // ClearData.
    void SetTutParameter(const TutorialDes& row) { listTutorialDescription.emplace(row.id, row.description); }
    const std::string& GetDescription(std::string_view tutID) const;  // empty for an unknown key

private:
    // std::less<> lets find compare the keys with a std::string_view without building a
    // std::string.
    std::map<std::string, std::string, std::less<>> listTutorialDescription;
};

struct TowerDes {
    int id = 0;
    std::string name, type;
    int level = 0;
    std::string shortDescription, fullDescription, unlockDescription;
    static constexpr const char* kTable = "tower_description";
    static const Columns<TowerDes> kColumns;
};

// Tower, level, branch and skill together name a row. The branch has to agree with the level, or
// GetTowerUltimateName and GetTowerUltimateDescription pass the row over.
struct TowerSkillDes {
    int id = 0, level = 0, ultimateBranch = 0, skillID = 0;
    std::string name, ultimateName, ultimateDescription;
    static constexpr const char* kTable = "tower_skill_description";
    static const Columns<TowerSkillDes> kColumns;
};

// These answer an empty text for an unknown tower or level.
class TowerDescription : public Singleton<TowerDescription> {
public:
    void ClearTowerData() { listTowerDes.clear(); }
    void SetTowerParameter(const TowerDes& row);
    int GetNumberOfTower() const { return int(listTowerDes.size()); }
    // Counts the levels of tower 0, which CheckParameter then takes as the limit for each tower.
    int GetNumberOfLevel() const { return listTowerDes.empty() ? 0 : int(listTowerDes[0].size()); }
    bool CheckParameter(int id, int level) const {
        return id >= 0 && id < GetNumberOfTower() && level >= 0 && level < GetNumberOfLevel();
    }
    const TowerDes& GetTowerParameter(int id, int level) const {
        return OrEmpty(Find(listTowerDes, id, level));
    }
    const std::string& GetTowerName(int towerId) const { return GetTowerParameter(towerId, 0).name; }
    const std::string& GetTowerType(int towerId) const { return GetTowerParameter(towerId, 0).type; }
    const std::string& GetTowerDescription(int towerId, int towerLevel) const {
        return GetTowerParameter(towerId, towerLevel).fullDescription;
    }
    const std::string& GetTowerShortDescription(int towerId, int towerLevel) const {
        return GetTowerParameter(towerId, towerLevel).shortDescription;
    }
    const std::string& GetTowerUnlockDescription(int towerId, int towerLevel) const {
        return GetTowerParameter(towerId, towerLevel).unlockDescription;
    }

    // Of the ultimate branch that stands at that level.
    void ClearTowerSkillData() { listTowerSkillDes.clear(); }
    // Appends without a check of order or repeats; of rows with the same four numbers the one read
    // last wins in the two lookups below.
    void SetTowerSkillParameter(const TowerSkillDes& row) { listTowerSkillDes.push_back(row); }
    const std::vector<TowerSkillDes>& GetListTowerSkillDes() const { return listTowerSkillDes; }
    // Searches the whole list on each call and returns a copy, so the result survives
    // ClearTowerSkillData.
    std::string GetTowerUltimateName(int towerId, int towerLevel, int skillID) const;
    // With its numbers.
    std::string GetTowerUltimateDescription(int towerId, int towerLevel, int skillID) const;

private:
    // Kept as [tower][level] and filled in order; a gap raises std::out_of_range.
    Levels<TowerDes> listTowerDes;
    std::vector<TowerSkillDes> listTowerSkillDes;
};

struct EnemyDes {
    int id = 0;
    std::string name;
    int level = 0;
    std::string decription, specialAbility;
    static constexpr const char* kTable = "enemy_description";
    static const Columns<EnemyDes> kColumns;
};

class EnemyDescription : public Singleton<EnemyDescription> {
public:
    void ClearData() { listEnemy.clear(); }
    void SetEnemyDescription(const EnemyDes& row);
    int GetNumberOfEnemy() const { return int(listEnemy.size()); }
    bool CheckParameter(int id) const { return id < GetNumberOfEnemy(); }
    // Reaches every level stored, while the name and the two texts below are those of level 0.
    const EnemyDes& GetEnemyParameter(int id, int level) const { return OrEmpty(Find(listEnemy, id, level)); }
    const std::string& GetEnemyName(int enemyID) const { return Text(enemyID, &EnemyDes::name); }
    const std::string& GetEnemyDescription(int enemyID) const { return Text(enemyID, &EnemyDes::decription); }
    const std::string& GetEnemySpecialAbility(int enemyID) const {
        return Text(enemyID, &EnemyDes::specialAbility);
    }

private:
    const std::string& Text(int enemyID, std::string EnemyDes::*text) const;
    Levels<EnemyDes> listEnemy;
};

// --- the readers -------------------------------------------------------------------------------------------

class ReadCommonDescription : public TableReader {
public:
    // Runs again after a change of language, so an implementation must empty its store before
    // filling it.
    virtual void ReadParameter() = 0;
};

// Hands the texts in the player's language to `take`.
template <class Row, class Take>
void ReadTexts(Take&& take) {
    ReadTable<Row>(
        "Parameters/Description/" + std::string(Row::kTable) + "_" + Config::Instance().LanguageID(), take);
}

// Reads one of the tables above anew into its store.
template <auto set>
class TextTable;
// Takes the setter's type apart: from &HeroDescription::SetHeroParameter follow Store =
// HeroDescription and Row = HeroDes. A setter must therefore return void, take one const Row& and
// not be const itself; anything else falls to the primary template, which has no body, and does
// not compile.
template <class Store, class Row, void (Store::*set)(const Row&)>
class TextTable<set> : public ReadCommonDescription {
public:
    void ReadParameter() override {
        // Store must offer Instance() and ClearData() under these names, which a new store has to
        // keep to.
        Store& store = Store::Instance();
        store.ClearData();
        ReadTexts<Row>([&](const Row& row) { (store.*set)(row); });
    }
};
class ReadNotificationsDescription : public TextTable<&NotificationDescription::SetNotiParameter> {};
class ReadGameplayTips : public TextTable<&GameplayTipsDescription::SetGameplayTipParameter> {};
class ReadGlobalUpgradeDescription : public TextTable<&GlobalUpgradeDescription::SetGlobalUpgradeParameters> {
};
class ReadPowerupItemDescription : public TextTable<&PowerupItemDescription::SetPowerupItemParameter> {};
class ReadHeroDescription : public TextTable<&HeroDescription::SetHeroParameter> {};
class ReadTextTipDescription : public TextTable<&TextTipParameter::SetTextTipParameter> {};
class ReadTutorialDescription : public TextTable<&TutorialDescription::SetTutParameter> {};
class ReadEnemyDescription : public TextTable<&EnemyDescription::SetEnemyDescription> {};

// Written out by hand because TowerDescription takes two tables and clears them separately, which
// does not fit TextTable's one setter and one ClearData.
class ReadTowerDescription : public ReadCommonDescription {
public:
    void ReadParameter() override;
    void ReadTowerParameter();
    void ReadTowerSkillParameter();
};

// Stands on the object of the common data, with the nine readers behind it. The first one that fails ends the
// round.
class MultiLanguaguageDataReader : public CustomComponent {
public:
    std::vector<Ref<ReadCommonDescription>> listDescriptionReader;  // in the order in which they stand there
    // Reads the tables of all listed readers anew. References handed out earlier by the stores
    // must not be used afterwards.
    void ReadParameters();
    void ReloadParameters() { ReadParameters(); }  // after a change of language

protected:
    void OnCreate() override;
    void OnStart() override;

private:
    // The language of the last round, compared in OnStart to spare a second reading when nothing
    // has changed.
    std::string languageRead;
};

}  // namespace varnholt
