/*
 * Defines the columns of the skill tables, reads the tables and answers for their main values.
 * HeroSkills.def is expanded twice here, first into column lists and then into calls of ReadSkill,
 * which put one store for each table into its slot by hero and skill. DescribeHeroSkill joins
 * those values with the skill's text, so the tables must have been read before it is called.
 */
#include "data/HeroSkills.h"

#include "data/Heroes.h"
#include "data/Texts.h"
#include "runtime/base/Format.h"

namespace varnholt {

// In the header the same names declare members; here they make entries of the column list, each
// with its own comma. Self is found because the initialiser of a static member is looked up in the
// scope of its class. INT_AS is for headings that differ from the field.
#define INT(field) {#field, &Self::field},
#define INT_AS(column, field) {#column, &Self::field},
#define TEXT(field) {#field, &Self::field},
#define HERO_SKILL(hero, skill, fields, ...)                                                     \
    const Columns<Hero##hero##Skill##skill##Param> Hero##hero##Skill##skill##Param::kColumns = { \
        {"skill_level", &Self::skill_level}, fields};
#include "data/HeroSkills.def"
#undef HERO_SKILL

void HeroSkillParameter::SetHeroSkillParameter(int heroID, int skillID,
                                               std::shared_ptr<HeroSkillParameterBasic> store) {
    // Called only for its range check, which throws before the array is touched.
    GetHeroSkillsParameter(heroID, skillID);
    slots[heroID][skillID] = std::move(store);
}

HeroSkillParameterBasic* HeroSkillParameter::GetHeroSkillsParameter(int heroID, int skillID) const {
    // Only numbers out of range throw here. A slot that is not filled yet answers null, and
    // callers have to test for it, as Store and HeroSkillRow do.
    if (heroID < 0 || heroID >= kHeroes || skillID < 0 || skillID >= kSkills)
        throw std::out_of_range("there is no skill " + std::to_string(skillID) + " of hero " +
                                std::to_string(heroID));
    return slots[heroID][skillID].get();
}

const HeroSkillParameterBasic& HeroSkillParameter::Store(int heroID, int skillID) const {
    if (const auto* store = GetHeroSkillsParameter(heroID, skillID)) return *store;
    throw std::out_of_range("the hero's skills have not been read");
}

int HeroSkillParameter::GetNumberOfMainParam(int heroID, int skillID) const {
    const HeroSkillParameterBasic& store = Store(heroID, skillID);
    // AddParamToList fills the second list only for rows with a second main value, so a store that
    // has rows gives 1 or 2.
    return int(!store.mainParam0.empty()) + int(!store.mainParam1.empty());
}

const std::vector<float>& HeroSkillParameter::GetMainParams0(int heroID, int skillID) const {
    return Store(heroID, skillID).mainParam0;
}

const std::vector<float>& HeroSkillParameter::GetMainParams1(int heroID, int skillID) const {
    return Store(heroID, skillID).mainParam1;
}

std::string DescribeHeroSkill(int heroID, int skillID,
                              const std::function<std::string(const std::vector<float>&)>& show) {
    const std::string& text = HeroDescription::Instance().GetHeroSkillDescription(heroID, skillID);
    const HeroSkillParameter& table = HeroSkillParameter::Instance();
    // The count decides how many arguments the text gets: the first list goes to {0}, the second
    // to {1}.
    switch (table.GetNumberOfMainParam(heroID, skillID)) {
        case 1:
            return Format(text, show(table.GetMainParams0(heroID, skillID)));
        case 2:
            return Format(text, show(table.GetMainParams0(heroID, skillID)),
                          show(table.GetMainParams1(heroID, skillID)));
        default:
            return text;
    }
}

// Registered with its first row: a table that breaks off later still gives what came before.
template <class Store>
static void ReadSkill() {
    // A new store for each reading, so reading again replaces the old rows and does not append to
    // them. The slot shares ownership and keeps it alive after the return.
    const auto store = std::make_shared<Store>();
    // Hero 3 and skill 1 make the name hero_skill_3_1.
    const std::string name = std::to_string(Store::heroID) + "_" + std::to_string(Store::skillID);
    ReadTable<typename Store::Param>("Parameters/HeroSkills/hero_skill_" + name, [&](const auto& row) {
        store->AddParamToList(row);
        HeroSkillParameter::Instance().SetHeroSkillParameter(Store::heroID, Store::skillID, store);
    });
}

void ReadDataHero::ReadHeroSkillParameter() {
// Only the two numbers of an entry are used; the variadic part takes up its fields and main
// values.
#define HERO_SKILL(hero, skill, ...) ReadSkill<HeroSkillParameter_##hero##_##skill>();
#include "data/HeroSkills.def"
#undef HERO_SKILL
}

}  // namespace varnholt
