/*
 * Checks that a component's sheet fields, or the whole component, can be filled from a JSON file
 * that the object's text names with "=". The files go into the fixture's folder before the
 * template is built, and faults in them are logged while loading goes on.
 */
#include "app/Sheets.h"

#include "data/Fixture.h"
#include "runtime/scene/Template.h"

using namespace varnholt;

namespace {

class Holder : public Component {
public:
    DailyRewardConfig days;
    ItemConfig items;
};

// The names listed here are the keys that the JSON is matched against.
COMPONENT(Holder) { FIELDS(days, items); }

class Sheets : public TablesTest {};

}  // namespace

TEST_F(Sheets, StandInFilesThatObjectsName) {
    // Comments are allowed in the JSON, and enums go by name or by number.
    Write("Parameters/Sheets/days.json", R"(// a comment
        [{"id": 0, "rewardtype": "Item", "rewardid": 2}, {"id": 1, "bonustype": 5}])");
    Write("Parameters/Sheets/items.json", R"([{"id": 0, "customvalues": [1, 2]}, {"id": 1, "prise": 4}])");
    const SceneObject& object = Template::FromText(
        "Holder",
        R"({"components": {"Holder": {"days": "=Parameters/Sheets/days", "items": "=Parameters/Sheets/items"}}})");
    const Holder& holder = *object.GetComponent<Holder>();
    ASSERT_EQ(holder.days.dataArray.size(), 2u);
    EXPECT_EQ(holder.days.dataArray[0].rewardtype, RewardType::Item);
    EXPECT_EQ(holder.days.dataArray[1].bonustype, BonusType::League);
    ASSERT_EQ(log.size(), 1u);
    EXPECT_EQ(log[0], "Holder: Holder: Holder.items: has no field \"prise\"");

    Write("Parameters/Sheets/all.json", R"({"items": [{"id": 7}]})");
    const SceneObject& whole = Template::FromText(
        "Whole", R"({"components": {"Holder": "=Parameters/Sheets/all", "Holder 2": "=gone"}})");
    EXPECT_EQ(whole.GetComponent<Holder>()->items.dataArray.at(0).id, 7);
    ASSERT_EQ(log.size(), 2u);
    EXPECT_EQ(log[1], "Whole: Whole: Holder: there is no resource \"gone.json\"");
}
