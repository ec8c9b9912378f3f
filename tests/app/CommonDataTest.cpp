/*
 * Builds the CommonData component from a table and a template and checks the lookups it derives.
 * The table is written before the object is copied, so it is there when the component reads it.
 */
#include "app/CommonData.h"

#include "data/Fixture.h"
#include "runtime/scene/Template.h"

using namespace varnholt;

TEST_F(TablesTest, CommonDataDerivesFormationsAndQuestsOnce) {
    Write("Parameters/MapCampaign/enemy_formation.csv", "formation_id,time\n1,500\n2,0\n1,1500\n");
    const SceneObject& authored =
        Template::FromText("CommonData", R"({"components": {"CommonData": {"eventConfig": [
        {"eventid": 1, "durationinday": 0, "eventquesttype": "Easy"},
        {"eventid": 2, "durationinday": 1, "eventquesttype": "Hard"},
        {"eventid": 2, "durationinday": 7, "eventquesttype": "Hard"}]}}})");
    SceneObject& object = SceneObject::Copy(authored);
    const CommonData& data = CommonData::Instance();

    ASSERT_EQ(data.formationData.size(), 2u);
    // Milliseconds become seconds, and the rows of formation 1 are joined although formation 2
    // stands between them.
    EXPECT_EQ(data.formationData.at(1).times, (std::vector{0.5f, 1.5f}));
    EXPECT_EQ(data.formationData.at(1).GetDuration(), 1.5f);
    EXPECT_FALSE(data.eventTypeToEventData.contains(EventQuestType::Easy))
        << "a row without days is not in use";
    EXPECT_EQ(data.eventTypeToEventData.at(EventQuestType::Hard).size(), 2u);
    // Two rows share id 2: the list by type keeps both, the lookup by id the later one.
    EXPECT_EQ(data.eventIdToEventData.at(2)->durationinday, 7);

    SceneObject& copy = SceneObject::Copy(authored);
    EXPECT_TRUE(copy.IsDestroyed());
    EXPECT_EQ(&CommonData::Instance(), &data);
    object.Destroy();
}
