// What the book says about Moods is measured on the field, with the numbers that they have in battle.
#include "data/Texts.h"
#include "data/Towers.h"
#include "towers/Towers.h"

using namespace varnholt;

namespace {

// Declared ahead because Mood points to a function that takes the field, while the field takes
// Mood as its test parameter.
class MoodPromises;
// The words in says must stand in the enemy's description exactly as written here, and watch
// measures whether they are true. As watch is a plain function pointer, its lambdas can capture
// nothing and get all they need through the field.
struct Mood {
    int id;
    std::string name, says;
    void (*watch)(MoodPromises& field);

    // Without this, GoogleTest would print the parameter as raw bytes.
    friend void PrintTo(const Mood& mood, std::ostream* out) { *out << mood.name; }
};

class MoodPromises : public Towers, public testing::WithParamInterface<Mood> {
public:
    using Towers::battle, Towers::Build, Towers::Pass;

    // The fixture's own rows are emptied and the tables loaded in their place, so that changed
    // numbers in the data can break a promise here.
    MoodPromises() {
        rows = {};
        SceneObject& tables = SceneObject::Create("Tables");
        tables.AddComponent<ReadDataEnemy>();
        tables.AddComponent<ReadDataTower>();
        tables.AddComponent<ReadEnemyDescription>().ReadParameter();
        battle.IsGameStart = true;
    }

    // Only the health differs from the table. A million points outlast a hit of 1000 as well as
    // the 4000 blows on Jitter, which take 40,000 at most.
    EnemyModel& Come() {
        Enemy row = table.GetEnemyParameter(GetParam().id, 0);
        row.health = 1'000'000;
        return Send(row.id, row);
    }
    // Of a thousand points.
    static int Loss(EnemyModel& enemy, CommonAttackDamage damage) {
        const int before = enemy.healthController->CurrentHealth();
        // The damage is a copy, so the caller's value stays as it was. Callers need not name a
        // source, but for magic the tower's id can matter, as it does for Spite.
        damage.damageSource = CharacterType::Tower;
        enemy.healthController->ChangeHealth(damage);
        return before - enemy.healthController->CurrentHealth();
    }
    int Arrow() { return Loss(Come(), {.physicsDamage = 1000}); }
    int Light(int tower = 30) { return Loss(Come(), {.magicDamage = 1000, .sourceId = tower}); }
};

const Mood kMoods[] = {
    {4, "Stubborn", "arrows bounce off. Moonlight goes through",
     [](MoodPromises& field) {
         EXPECT_LT(field.Arrow(), 100);
         EXPECT_EQ(field.Light(), 1000);
     }},
    {6, "BigHuff", "magic tickles it. Use bows and pots",
     [](MoodPromises& field) {
         EXPECT_EQ(field.Arrow(), 1000);
         EXPECT_LT(field.Light(), 100);
     }},
    {15, "Gossip", "its feathers keep magic out. Bows are better",
     [](MoodPromises& field) { EXPECT_GT(field.Arrow(), 3 * field.Light()); }},
    {18, "Jitter", "Dodges one blow in four",
     [](MoodPromises& field) {
         EnemyModel& enemy = field.Come();
         int dodged = 0;
         for (int i = 0; i < 4000; ++i) {
             const int before = enemy.healthController->CurrentHealth();
             enemy.ProcessDamage(DamageType::Melee, {.physicsDamage = 10});
             dodged += enemy.healthController->CurrentHealth() == before;
         }
         // A quarter of 4000 is 1000. The tolerance of 100 is more than three times the usual
         // scatter of about 27.
         EXPECT_NEAR(dodged, 1000, 100);
     }},
    {18, "JitterBesideABell", "a Lullaby Bell does that best",
     [](MoodPromises& field) {
         field.Build(4, 4);
         EnemyModel& enemy = field.Come();
         enemy.SetPath(MonsterPathData(Vector3{0, 0}));
         field.Pass(2);
         const EnemyMovementController& legs = *enemy.movementController;
         int most = 0;  // of all that towers can learn, in percent
         for (int step = 0; step < 3; ++step)
             most = std::max(most, TowerSkillParameter::Instance().GetParamBySkillLevel(0, 0, 1, step, 2));
         // Turns the speed that is left into a loss in percent: at 4 of 10 it would be 60. That
         // must beat the strongest of the three steps.
         EXPECT_GT(100 * (1 - legs.Speed / legs.OriginSpeed), float(most));
     }},
    {20, "Hothead", "Thick skin against arrows and magic",
     [](MoodPromises& field) {
         EXPECT_LT(field.Arrow(), 700);
         EXPECT_LT(field.Light(), 700);
     }},
    {22, "Spite", "Untanglers hurt it twice as much",
     [](MoodPromises& field) { EXPECT_GE(field.Light(43), 2 * field.Light(33)); }},
    {26, "Hush", "a cosy over two towers",
     [](MoodPromises& field) {
         for (const float x : {-1.f, 0.f, 1.f}) field.Build(0, 0).transform().SetPosition({x, 0.5f});
         field.Come();
         // The type that count_if returns here; std::max needs both sides to be the same.
         std::ptrdiff_t most = 0;
         for (int i = 0; i < 40 / 0.1f; ++i) {
             field.Pass(0.1f);
             most =
                 std::max(most, std::ranges::count_if(field.battle.ListActiveTower, &TowerModel::IsSilent));
         }
         // Three towers stand in reach of the test, so a limit of two can be told from hushing
         // them all.
         EXPECT_EQ(most, 2);
     }},
    {27, "Dread", "Moonlight goes through",
     [](MoodPromises& field) {
         EXPECT_LT(field.Arrow(), 1000);
         EXPECT_EQ(field.Light(), 1000);
     }},
};

}  // namespace

TEST_P(MoodPromises, AreKept) {
    // The words are checked before the measuring, so a rewritten description is reported even if
    // the numbers still hold.
    EXPECT_NE(EnemyDescription::Instance().GetEnemySpecialAbility(GetParam().id).find(GetParam().says),
              std::string::npos)
        << "the book says something else now";
    GetParam().watch(*this);
}
// GoogleTest wants these names unique and without spaces, which is why the second entry for id 18
// has a longer one.
INSTANTIATE_TEST_SUITE_P(Book, MoodPromises, testing::ValuesIn(kMoods),
                         [](const auto& mood) { return mood.param.name; });
