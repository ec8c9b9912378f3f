/*
 * Checks that a first meeting is reported once and no more, and that enemies and tips are still
 * known after the registry object is made anew. Renew destroys the old registry and copies another
 * from a text template, so what the questions after the second Renew find must have been stored.
 */
#include <gmock/gmock.h>

#include "data/Enemies.h"
#include "runtime/scene/Template.h"
#include "save/FirstMeetings.h"
#include "save/Fixture.h"

using namespace varnholt;
using testing::Each;

namespace {

class FirstMeetingsTest : public ProgressTest {
protected:
    ~FirstMeetingsTest() override { registry->Destroy(); }
    void Renew() {
        if (registry) registry->Destroy();
        registry = SceneObject::Copy(Template::FromText("registry", R"({"components": {
            "ReadDataEnemy": {}, "UnlockedEnemies": {}, "UnlockedGameplayTips": {}}})"));
    }
    Ref<SceneObject> registry;
};

}  // namespace

TEST_F(FirstMeetingsTest, HappenOnce) {
    KeyValueStore::SetInt("TipUnlocked_4", 2);
    Renew();
    UnlockedEnemies& enemies = UnlockedEnemies::Instance();
    EXPECT_EQ(int(enemies.GetListEnemyUnlockStatus().size()),
              EnemyParameterManager::Instance().GetNumberOfEnemy());
    EXPECT_THAT(enemies.GetListEnemyUnlockStatus(), Each(false)) << "a new player has met nobody";
    EXPECT_FALSE(UnlockedEnemies::EnemyAppeared(3)) << "a question changes nothing";
    EXPECT_TRUE(enemies.IsEnemyFirstTime(3));
    EXPECT_FALSE(enemies.IsEnemyFirstTime(3));

    UnlockedGameplayTips& tips = UnlockedGameplayTips::Instance();
    EXPECT_FALSE(tips.IsTipFirstTime(4)) << "whatever was stored there";
    EXPECT_TRUE(tips.IsTipFirstTime(6));
    // Enemy 3 was already met above, so a true answer here shows a record apart from the enemies'
    // one.
    EXPECT_TRUE(MeetTowersOf(3));
    EXPECT_FALSE(MeetTowersOf(3));

    Renew();
    EXPECT_TRUE(UnlockedEnemies::EnemyAppeared(3));
    EXPECT_FALSE(UnlockedEnemies::EnemyAppeared(2));
    // Tip 4 was stored as 2 before the first Renew, and tip 6 became known by being asked about.
    EXPECT_EQ(UnlockedGameplayTips::Instance().GetListTipsUnlockStatus(),
              (std::vector<bool>{false, false, false, false, true, false, true}));
}
