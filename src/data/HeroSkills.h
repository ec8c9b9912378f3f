// The heroes' skills: a row type (Hero3Skill1Param) and a store (HeroSkillParameter_3_1) for each of the 48
// tables, made from the list in HeroSkills.def. A skill asks for the row of its level, from 1:
//
//     const Hero3Skill1Param& param = HeroSkillRow<HeroSkillParameter_3_1>(level);
#pragma once

#include <functional>
#include <memory>

#include "app/Singleton.h"
#include "app/Table.h"
#include "data/Rows.h"

namespace varnholt {

// What one skill's table gives at each level. The two lists hold its main values, for the hero camp.
class HeroSkillParameterBasic {
public:
    virtual ~HeroSkillParameterBasic() = default;
    std::vector<float> mainParam0, mainParam1;
};

template <class Row, int Hero, int Skill>
class HeroSkillTable : public HeroSkillParameterBasic {
public:
    using Param = Row;
    static constexpr int heroID = Hero, skillID = Skill;

    std::vector<Row> listParam;

    void AddParamToList(const Row& row) {
        listParam.push_back(row);
        const std::vector<float> values = row.MainValues();
        mainParam0.push_back(values[0]);
        if (values.size() > 1) mainParam1.push_back(values[1]);
    }
    const Row& getParam(int skillLevel) const { return Get(listParam, skillLevel); }  // from 0
};

template <class... V>
std::vector<float> HeroSkillValues(V... values) {
    return {float(values)...};
}

#define INT(field) int field = 0;
#define INT_AS(column, field) int field = 0;
#define TEXT(field) std::string field;
#define HERO_SKILL(hero, skill, fields, ...)                                                  \
    struct Hero##hero##Skill##skill##Param {                                                  \
        int skill_level = 0;                                                                  \
        fields std::vector<float> MainValues() const { return HeroSkillValues(__VA_ARGS__); } \
        using Self = Hero##hero##Skill##skill##Param;                                         \
        static const Columns<Self> kColumns;                                                  \
    };                                                                                        \
    using HeroSkillParameter_##hero##_##skill = HeroSkillTable<Hero##hero##Skill##skill##Param, hero, skill>;

#include "data/HeroSkills.def"
#undef INT
#undef INT_AS
#undef TEXT
#undef HERO_SKILL

// The stores of all skills. Raises std::out_of_range for an unknown hero or skill.
class HeroSkillParameter : public Singleton<HeroSkillParameter> {
public:
    void SetHeroSkillParameter(int heroID, int skillID, std::shared_ptr<HeroSkillParameterBasic> store);
    // None before its table is read.
    HeroSkillParameterBasic* GetHeroSkillsParameter(int heroID, int skillID) const;
    int GetNumberOfMainParam(int heroID, int skillID) const;
    const std::vector<float>& GetMainParams0(int heroID, int skillID) const;
    const std::vector<float>& GetMainParams1(int heroID, int skillID) const;

private:
    const HeroSkillParameterBasic& Store(int heroID, int skillID) const;

    static constexpr int kHeroes = 12, kSkills = 4;
    std::shared_ptr<HeroSkillParameterBasic> slots[kHeroes][kSkills];
};

// What a skill does. `show` writes the values of its three levels where the text has a number.
std::string DescribeHeroSkill(int heroID, int skillID,
                              const std::function<std::string(const std::vector<float>&)>& show);

template <class Store>
const typename Store::Param& HeroSkillRow(int skillLevel) {
    const auto* store = HeroSkillParameter::Instance().GetHeroSkillsParameter(Store::heroID, Store::skillID);
    if (!store) throw std::out_of_range("the hero's skills have not been read");
    return static_cast<const Store&>(*store).getParam(skillLevel - 1);
}

}  // namespace varnholt
