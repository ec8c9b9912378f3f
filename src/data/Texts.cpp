/*
 * Turns the text tables of the current language into stores and answers lookups from them.
 * MultiLanguaguageDataReader collects the readers below it and runs them in turn; each clears its
 * store and hands it the rows one at a time. Except for tutorials and tower skills, a row's number
 * is its position in the store, so the order of rows in a table matters. Lookups that return
 * references point into the stores or at fixed fallback texts, and the former go stale when the
 * next round clears the stores. Tower skill descriptions are put together on each call from a text
 * and the numbers of TowerSkillParameter.
 */
#include "data/Texts.h"

#include "app/CommonData.h"
#include "app/Outside.h"
#include "app/ScreenTexts.h"
#include "data/Towers.h"
#include "runtime/base/Format.h"
#include "runtime/base/Random.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

// The names on the left are those of the table's columns, the right side tells which member each
// one fills.
const Columns<Notification> Notification::kColumns = {
    {"noti_id", &Notification::notiID},
    {"noti_content", &Notification::notiContent},
};
const Columns<GameplayTip> GameplayTip::kColumns = {
    {"tip_id", &GameplayTip::id},
    {"tip_name", &GameplayTip::name},
    {"tip_description", &GameplayTip::description, Breaks::AtDollar},
};
const Columns<GlobalUpgradeDes> GlobalUpgradeDes::kColumns = {
    {"upgrade_id", &GlobalUpgradeDes::id},
    {"upgrade_title", &GlobalUpgradeDes::title},
    {"upgrade_description", &GlobalUpgradeDes::description, Breaks::AtDollar},
};
const Columns<PowerupItemDes> PowerupItemDes::kColumns = {
    {"item_id", &PowerupItemDes::id},
    {"item_name", &PowerupItemDes::name},
    {"item_description", &PowerupItemDes::description, Breaks::AtDollar},
};
const Columns<HeroDes> HeroDes::kColumns = {
    {"id", &HeroDes::id},
    {"name", &HeroDes::name},
    {"skill_id", &HeroDes::skillID},
    {"short_description", &HeroDes::shortDescription, Breaks::AtDollar},
    {"full_description", &HeroDes::fullDescription, Breaks::AtDollar},
    {"skill_name", &HeroDes::skillName, Breaks::AtDollar},
    {"skill_type", &HeroDes::skillType, Breaks::AtDollar},
    {"skill_description", &HeroDes::skillDescription, Breaks::AtDollar},
    {"skill_unlock", &HeroDes::skillUnlock, Breaks::AtDollar},
};
const Columns<TextTip> TextTip::kColumns = {
    {"level", &TextTip::level},
    {"id", &TextTip::id},
    {"text_tip_content", &TextTip::textTipContent},
};
const Columns<TutorialDes> TutorialDes::kColumns = {
    {"tut_id", &TutorialDes::id},
    {"tut_description", &TutorialDes::description, Breaks::AtDollar},
};
const Columns<TowerDes> TowerDes::kColumns = {
    {"id", &TowerDes::id},
    {"name", &TowerDes::name},
    {"type", &TowerDes::type},
    {"level", &TowerDes::level},
    {"short_description", &TowerDes::shortDescription, Breaks::AtDollar},
    {"description", &TowerDes::fullDescription, Breaks::AtDollar},
    {"unlock_description", &TowerDes::unlockDescription, Breaks::AtDollar},
};
const Columns<TowerSkillDes> TowerSkillDes::kColumns = {
    {"id", &TowerSkillDes::id},
    {"level", &TowerSkillDes::level},
    {"ultimate_id", &TowerSkillDes::ultimateBranch},
    {"skill_id", &TowerSkillDes::skillID},
    {"name", &TowerSkillDes::name},
    {"ultimate_name", &TowerSkillDes::ultimateName, Breaks::AtDollar},
    {"ultimate_description", &TowerSkillDes::ultimateDescription, Breaks::AtDollar},
};
const Columns<EnemyDes> EnemyDes::kColumns = {
    {"id", &EnemyDes::id},
    {"name", &EnemyDes::name},
    {"level", &EnemyDes::level},
    {"desctiption", &EnemyDes::decription},
    {"special_ability", &EnemyDes::specialAbility},
};

// --- stores ------------------------------------------------------------------------------------------------

template <class Row>
static void AddInTurn(std::vector<Row>& rows, int id, const Row& row) {
    // Takes a row if its number is not yet covered: with 3 rows stored, number 1 is ignored and
    // number 3 is appended. The row lands at the end whatever its number, so position and number
    // agree when the table counts 0, 1, 2 without gaps.
    if (id >= int(rows.size())) rows.push_back(row);
}

// Answers for a number that the table does not have.
static const std::string kNoText = "--", kNobody = "_";

// The answer is a reference, so missing must outlive the call. A literal in its place would make a
// temporary string and leave the reference dangling.
template <class Row>
static const std::string& TextOf(const Row* row, std::string Row::*text, const std::string& missing) {
    return row ? row->*text : missing;
}

void NotificationDescription::SetNotiParameter(const Notification& row) {
    AddInTurn(listNoti, row.notiID, row);
}
const std::string& NotificationDescription::GetNotiContent(int notiID) const {
    // TrueMessage is applied to the number first; CheckId looks up the number as given.
    return TextOf(Find(listNoti, TrueMessage(notiID)), &Notification::notiContent, kNoText);
}

void GameplayTipsDescription::SetGameplayTipParameter(const GameplayTip& row) {
    AddInTurn(listTip, row.id, row);
}
const std::string& GameplayTipsDescription::GetName(int tipID) const {
    return TextOf(Find(listTip, tipID), &GameplayTip::name, kNoText);
}
const std::string& GameplayTipsDescription::GetDescription(int tipID) const {
    return TextOf(Find(listTip, tipID), &GameplayTip::description, kNoText);
}

void GlobalUpgradeDescription::SetGlobalUpgradeParameters(const GlobalUpgradeDes& row) {
    AddInTurn(listUpgradeDescription, row.id, row);
}
const std::string& GlobalUpgradeDescription::GetTitle(int guID) const {
    return TextOf(Find(listUpgradeDescription, guID), &GlobalUpgradeDes::title, kNoText);
}
const std::string& GlobalUpgradeDescription::GetDescription(int guID) const {
    return TextOf(Find(listUpgradeDescription, guID), &GlobalUpgradeDes::description, kNoText);
}

void PowerupItemDescription::SetPowerupItemParameter(const PowerupItemDes& row) {
    AddInTurn(listPowerupItemDescription, row.id, row);
}
const std::string& PowerupItemDescription::GetName(int itemID) const {
    return TextOf(Find(listPowerupItemDescription, itemID), &PowerupItemDes::name, kNoText);
}
const std::string& PowerupItemDescription::GetDescription(int itemID) const {
    return TextOf(Find(listPowerupItemDescription, itemID), &PowerupItemDes::description, kNoText);
}

// Insert is stricter than AddInTurn: a hero's rows must start with skill 0 and count up, and
// heroes must follow in order. With one skill stored, a row for skill 2 raises std::out_of_range,
// since the next free position is 1.
void HeroDescription::SetHeroParameter(const HeroDes& row) { Insert(listHeroDes, row.id, row.skillID, row); }
const std::string& HeroDescription::Text(int heroId, int skillID, std::string HeroDes::*text) const {
    return TextOf(Find(listHeroDes, heroId, skillID), text, kNobody);
}

void TextTipParameter::SetTextTipParameter(const TextTip& row) {
    Insert(listTextTip, row.level, row.id, row);
}
int TextTipParameter::GetNumberTextTipByLevel(int level) const {
    const auto* tips = Find(listTextTip, level);
    return tips ? int(tips->size()) : 0;
}
const std::string& TextTipParameter::GetRandomTextTipContent(int level) const {
    // Without tips for the level the range is 0 to 0, Find comes back null and the empty row's
    // text is returned.
    return GetTextTipParameter(level, Random::Range(0, GetNumberTextTipByLevel(level))).textTipContent;
}

const std::string& TutorialDescription::GetDescription(std::string_view tutID) const {
    static const std::string kNone;
    const auto found = listTutorialDescription.find(TrueText(tutID));
    return found == listTutorialDescription.end() ? kNone : found->second;
}

void EnemyDescription::SetEnemyDescription(const EnemyDes& row) { Insert(listEnemy, row.id, row.level, row); }
const std::string& EnemyDescription::Text(int enemyID, std::string EnemyDes::*text) const {
    // Names and descriptions are taken from the enemy's level 0, whatever other levels are stored.
    return TextOf(Find(listEnemy, enemyID, 0), text, kNobody);
}

// --- towers ------------------------------------------------------------------------------------------------

void TowerDescription::SetTowerParameter(const TowerDes& row) {
    Insert(listTowerDes, row.id, row.level, row);
}

// A row fits if tower, level and skill match and its branch is the one that
// GetUltimateBranchByLevel gives for the level; a row whose level and branch disagree is passed
// over.
static bool IsSkill(const TowerSkillDes& row, int towerId, int towerLevel, int skillID) {
    return row.id == towerId && row.level == towerLevel && row.skillID == skillID &&
           row.ultimateBranch == TowerParameter::GetUltimateBranchByLevel(towerLevel);
}

std::string TowerDescription::GetTowerUltimateName(int towerId, int towerLevel, int skillID) const {
    std::string name;
    // The loop runs to the end, so of several fitting rows the last one counts; with none the name
    // stays empty.
    for (const TowerSkillDes& row : listTowerSkillDes)
        if (IsSkill(row, towerId, towerLevel, skillID)) name = row.ultimateName;
    return name;
}

std::string TowerDescription::GetTowerUltimateDescription(int towerId, int towerLevel, int skillID) const {
    const int branch = TowerParameter::GetUltimateBranchByLevel(towerLevel);
    const TowerSkillParameter& skills = TowerSkillParameter::Instance();
    std::string description;
    for (const TowerSkillDes& row : listTowerSkillDes) {
        if (!IsSkill(row, towerId, towerLevel, skillID)) continue;
        // These are positions of parameters, not values. If the list is 0, 2, GetParam is asked
        // for 0 and then 2, and the results go to Format in that order.
        const std::vector<int> shown = skills.GetListParamNumber(towerId, branch, skillID, 0);
        // A skill with more than three numbers is skipped, and description keeps what it held,
        // empty at first.
        if (shown.size() > 3) continue;
        std::vector<std::string> numbers;
        for (int index : shown) numbers.push_back(skills.GetParam(towerId, branch, skillID, index));
        const std::vector<FormatValue> values(numbers.begin(), numbers.end());
        description = Format(row.ultimateDescription, std::span(values));
    }
    return description;
}

// --- readers -----------------------------------------------------------------------------------------------

void ReadTowerDescription::ReadParameter() {
    ReadTowerParameter();
    ReadTowerSkillParameter();
}
void ReadTowerDescription::ReadTowerParameter() {
    // Without this, Insert would push the old rows up instead of replacing them: if tower 0 has
    // levels 0 to 2, it would hold six rows after a second reading, and GetNumberOfLevel would
    // answer 6.
    TowerDescription::Instance().ClearTowerData();
    ReadTexts<TowerDes>([](const TowerDes& row) { TowerDescription::Instance().SetTowerParameter(row); });
}
void ReadTowerDescription::ReadTowerSkillParameter() {
    // Skill rows are appended, so those of the former language would otherwise stay in the list
    // beside the new ones.
    TowerDescription::Instance().ClearTowerSkillData();
    ReadTexts<TowerSkillDes>(
        [](const TowerSkillDes& row) { TowerDescription::Instance().SetTowerSkillParameter(row); });
}

// The readers must be collected before ReadParameters, which walks through the list; with an empty
// list it would read nothing.
void MultiLanguaguageDataReader::OnCreate() {
    for (ReadCommonDescription* reader : GetComponentsInChildren<ReadCommonDescription>(true))
        listDescriptionReader.push_back(reader);
    CommonData::Instance().multiLanguaguageDataReader = this;
    ReadParameters();
}

// On the first run the language of the device is chosen only after the texts have been read.
void MultiLanguaguageDataReader::OnStart() {
    if (languageRead != Config::Instance().LanguageID()) ReloadParameters();
}

void MultiLanguaguageDataReader::ReadParameters() {
    // Noted before the readers run, so that OnStart can tell whether the language has changed
    // since.
    languageRead = Config::Instance().LanguageID();
    for (const auto& reader : listDescriptionReader) reader->ReadParameter();
}

// The common interface asks for these.
static const class : public ScreenTexts {
    const std::string& GetNotiContent(int notiID) override {
        return NotificationDescription::Instance().GetNotiContent(notiID);
    }
    // The map's number serves as the level of the tips.
    const std::string& GetRandomTextTipContent(int mapID) override {
        return TextTipParameter::Instance().GetRandomTextTipContent(mapID);
    }
} screenTexts;

// The readers have no fields: the table's name comes from the row type, the language from Config.
COMPONENT(ReadNotificationsDescription) {}
COMPONENT(ReadGameplayTips) {}
COMPONENT(ReadGlobalUpgradeDescription) {}
COMPONENT(ReadPowerupItemDescription) {}
COMPONENT(ReadHeroDescription) {}
COMPONENT(ReadTextTipDescription) {}
COMPONENT(ReadTutorialDescription) {}
COMPONENT(ReadEnemyDescription) {}
COMPONENT(ReadTowerDescription) {}
COMPONENT(MultiLanguaguageDataReader) { CALLS(ReloadParameters); }

}  // namespace varnholt
