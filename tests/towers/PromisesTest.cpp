// What the branches of the towers say that they can do is measured on the field and compared with their table: how
// much, how many, how far and how long. After each step, with short and long frames, and beside a Lullaby Bell.
#include "data/Texts.h"
#include "data/Towers.h"
#include "towers/barracks/AllyControllers.h"
#include "towers/barracks/AllyModel.h"
#include "towers/barracks/SpawnAlly.h"
#include "towers/barracks/TowerSpawnAllyController.h"
#include "towers/Towers.h"
#include "towers/TowerUltimate.h"

using namespace varnholt;

namespace {

// Promise points to a function that takes the fixture, and the fixture is parameterised by
// Promise, so one has to be named ahead.
class TowerPromises;
// tower, branch and skill are the indices handed to the tables and to BuyStep. watch is a plain
// function pointer, so the lambdas in kPromises cannot capture and reach the field through their
// argument.
struct Promise {
    int tower, branch, skill;
    std::string name;
    void (*watch)(TowerPromises& field);

    friend void PrintTo(const Promise& promise, std::ostream* out) { *out << promise.name; }
};
// step counts from zero and serves twice: Prepare buys that many steps, and Says reads the row
// with that index. With step 2, two are bought beforehand, Learn buys the third, and row 2 holds
// its promise.
struct Evening {
    std::string name;
    int step;
    float frame;  // seconds of the battle
    bool hasBell, hasCoffee = false;

    friend void PrintTo(const Evening& evening, std::ostream* out) { *out << "step " << evening.step; }
};
using Occasion = std::tuple<Promise, Evening>;

class TowerPromises : public Towers, public testing::WithParamInterface<Occasion> {
public:
    using Towers::battle, Towers::Lost, Towers::Send, Towers::Stand;
    static inline const Enemy kTough{.health = 1'000'000, .speed = 80, .lifeCount = 1};

    // A tower with all steps but the one that is watched. It fires only when it is told to.
    void Prepare() {
        rows = {};
        SceneObject::Create("Tables").AddComponent<ReadDataTower>();
        battle.IsGameStart = true;
        // The bell gets a second of its own first, so watchers measure on top of what it does
        // already, such as slowing enemies.
        if (evening.hasBell) {
            Towers::Build(4, TowerParameter::GetNextLevel(2, 1), 1).transform().SetPosition({0, 1.2f});
            Pass(1);
        }
        tower = Towers::Build(promise.tower, TowerParameter::GetNextLevel(2, promise.branch));
        // A tower may have no attack controller, hence the check. Attack makes none, so a watcher
        // may call it only for towers that shoot. The long reload holds ordinary fire back.
        if (TowerAttackController* attack = tower->towerAttackController) attack->reload.Start(9999);
        for (int step = 0; step < evening.step; ++step)
            tower->towerUltimateController->BuyStep(promise.skill);
        if (evening.hasCoffee)
            tower->buffsHolder->AddBuff(BuffKeysToTower::INCREASE_ATTACK_SPEED_BY_PERCENTAGE,
                                        {false, 200, 9999});
        Pass(2);
    }
    void Learn() const { tower->towerUltimateController->BuyStep(promise.skill); }
    float Says(int parameter) const {
        return float(TowerSkillParameter::Instance().GetParamBySkillLevel(
            promise.tower, promise.branch, promise.skill, evening.step, parameter));
    }

    void Pass(float seconds) const { Towers::Pass(seconds, evening.frame); }
    void Attack() const {
        // One frame with the reload at 0 lets a shot go, and the long reload is back before the
        // next frame.
        tower->towerAttackController->reload.Start(0);
        App::Frame(evening.frame);
        tower->towerAttackController->reload.Start(9999);
    }
    // Until it holds; answers the seconds.
    float Until(const std::function<bool()>& holds, float longest = 60) const {
        // It asks before it steps: a condition that already holds answers 0, otherwise the answer
        // is a sum of whole frames. When time runs out the expectation fails, but the watcher goes
        // on.
        float passed = 0;
        for (; !holds() && passed < longest; passed += evening.frame) App::Frame(evening.frame);
        EXPECT_LT(passed, longest) << "it never came";
        return passed;
    }
    // They stand in a row along x from 0.3 outwards, so an index tells a distance: with the
    // default gap, index 10 stands at 1.3. Watchers that measure a radius rely on this order.
    std::vector<EnemyModel*> Crowd(int size, float between = 0.1f) {
        std::vector<EnemyModel*> crowd;
        for (int i = 0; i < size; ++i) crowd.push_back(&Stand({0.3f + between * float(i), 0}, kTough));
        return crowd;
    }
    void Expect(const char* what, float is, float should, float nearly) const {
        EXPECT_NEAR(is, should, nearly) << what;
    }
    // Of something that lasts: it ends with a frame.
    void ExpectSeconds(float is, float should) const {
        // Two frames are allowed, because start and end are both noticed only between frames: 0.05
        // s with frames of 0.02 s, about 0.28 s with frames of 2/15 s.
        Expect("seconds", is, should, 2 * evening.frame + 0.01f);
    }
    // The percentage of the original speed that is missing: 60 left of 80 gives 25. An original
    // speed of 0 must not come here, as it is the divisor.
    static float Slowness(const EnemyModel& enemy) {
        const EnemyMovementController& legs = *enemy.movementController;
        return 100 * (1 - legs.Speed / legs.OriginSpeed);
    }
    static float Buff(const EnemyModel& enemy, std::string_view key) {
        float value = 0;
        enemy.buffsHolder->TryGetBuffValue(key, value);
        return value;
    }
    static int Hit(EnemyModel& enemy, const CommonAttackDamage& damage) {
        const int before = Lost(enemy);
        enemy.ProcessDamage(DamageType::Range, damage);
        return Lost(enemy) - before;
    }
    AllyModel& Guard() const { return *tower->towerSpawnAllyController->listAllyControl[0]; }

    const Promise& promise = std::get<0>(GetParam());
    const Evening& evening = std::get<1>(GetParam());
    Ref<TowerModel> tower;

private:
    // Copies a shared table when the fixture is made, before Prepare runs, and writes the copy
    // back when the fixture goes. Without it, values changed in one test would still be there for
    // the next.
    template <class Table>
    struct Kept {
        ~Kept() { Table::Instance() = before; }
        const Table before = Table::Instance();
    };
    Kept<TowerSkillParameter> skills;
    Kept<TowerDefaultSkillParameter> builtIn;
};

// Everybody is hit harder than the tables say, by towers and heroes alike.
float Boosted(float damage) { return float(std::lround(damage * 1.64f)); }

const Promise kPromises[] = {
    {0, 0, 0, "Cloudburst",
     [](TowerPromises& field) {
         field.Crowd(1);
         field.Pass(0.5f);
         // Where each flying shot was a frame ago. Inactive shots are dropped, so that an object
         // used again is taken for a new arrow.
         std::map<const SceneObject*, Vector2> places;
         int arrows = 0;
         field.Learn();
         for (float passed = 0; passed < 4; passed += field.evening.frame) {
             App::Frame(field.evening.frame);
             for (const SceneObject* shot : SpawnBullet::Instance().transform().Children()) {
                 if (!shot->name.starts_with("Tower0Ultimate0Bullet") || !shot->IsActive()) {
                     places.erase(shot);
                     continue;
                 }
                 // An arrow in flight moves the way it points, so the angles agree and it is not
                 // counted again. A new one has no entry and is reckoned from the default place,
                 // and a reused object jumps; a way that disagrees with the rotation counts as
                 // another arrow. The remainder folds 359.95 degrees to -0.05.
                 const Vector2 place = shot->Position(), way = place - places[shot];
                 const float angle = std::atan2(way.y, way.x) / kRadians - shot->Rotation();
                 arrows += std::abs(std::remainder(angle, 360.f)) >
                           0.1f;  // another one, that is, not the same farther on
                 places[shot] = place;
             }
         }
         field.Expect("arrows", float(arrows), field.Says(1), 0);
     }},
    {0, 0, 1, "ColdSnap",
     [](TowerPromises& field) {
         const EnemyModel& enemy = *field.Crowd(1)[0];
         field.Pass(0.5f);
         // A bell may have slowed the enemy already, so the effect begins with a rise above this
         // value, not above 0.
         const float before = field.Slowness(enemy);
         field.Learn();
         field.Until([&] { return field.Slowness(enemy) > before; });
         field.Expect("percent", field.Slowness(enemy), field.Says(2), 0.1f);
         // The end is a fall below the promised percentage, not to 0, since a bell's slowing may
         // remain.
         field.ExpectSeconds(field.Until([&] { return field.Slowness(enemy) < field.Says(2) - 0.1f; }),
                             field.Says(3));
     }},
    {0, 1, 0, "LightsOut",
     [](TowerPromises& field) {
         field.Crowd(1);
         field.Learn();
         field.Pass(0.5f);
         int shots = 0, hard = 0;
         struct Witness : CustomComponent {
             std::function<void(CommonAttackDamage*)> hear;
             void Hear(CommonAttackDamage* damage) { hear(damage); }
         };
         auto& witness = SceneObject::Create("Witness").AddComponent<Witness>();
         witness.hear = [&](CommonAttackDamage* damage) {
             ++shots;
             // Counts the flag and clears it in one go, so the enemy survives a deadly shot and
             // serves for the whole series.
             hard += std::exchange(damage->isInstantKill, false);
         };
         Subscribe(GameEventType::OnBeforeCalculatePhysicsDamage, witness, &Witness::Hear);
         // The tolerance below goes with the number of shots: at a chance of 10 percent, 2500
         // shots have a standard deviation of 0.6 points, a third of the 1.8 allowed.
         for (int i = 0; i < 2500; ++i) field.Attack();
         EXPECT_GT(shots, 1000);
         field.Expect("of 100 shots", 100 * float(hard) / float(shots), field.Says(0), 1.8f);
     }},
    {0, 1, 1, "LooseStitch",
     [](TowerPromises& field) {
         EnemyModel& enemy = *field.Crowd(1)[0];
         field.Learn();
         field.Pass(0.5f);
         const CommonAttackDamage hit{.physicsDamage = 1000};
         // The same hit is dealt before and during the bleeding, so whatever scales both cancels
         // out: 1200 after 1000 is 20 percent more.
         const int before = field.Hit(enemy, hit);
         for (int i = 0; i < 500 && field.Buff(enemy, "Bleed") == 0; ++i) field.Attack();
         field.Expect("percent more", 100 * float(field.Hit(enemy, hit)) / float(before) - 100, field.Says(1),
                      0.1f);
         field.ExpectSeconds(field.Until([&] { return field.Hit(enemy, hit) == before; }), field.Says(2));
     }},
    {1, 0, 0, "FlyingSpoons",
     [](TowerPromises& field) {
         Vector3 guard{-100, 0};  // the foremost
         // The guard with the largest x reaches farthest towards the two enemies, so the distances
         // are measured from it.
         for (const AllyModel* each : field.tower->towerSpawnAllyController->listAllyControl)
             if (each->transform().Position().x > guard.x) guard = each->transform().Position();
         // Distances in the table are divided by 80 to get units of the field: 120 becomes 1.5.
         // One enemy stands 0.1 inside the lengthened reach, the other 0.1 outside.
         const float reach = field.Guard().AttackRangeMax + field.Says(0) / 80;
         const EnemyModel& far = field.Stand(guard + Vector3{reach + 0.1f, 0}, TowerPromises::kTough);
         const EnemyModel& near = field.Stand(guard + Vector3{reach - 0.1f, 0}, TowerPromises::kTough);
         // These seconds show that the near enemy is out of reach until the step is bought;
         // otherwise its later loss would prove nothing.
         field.Pass(5);
         EXPECT_EQ(TowerPromises::Lost(near), 0);
         field.Learn();
         field.Pass(5);
         EXPECT_GT(TowerPromises::Lost(near), 0);
         EXPECT_EQ(TowerPromises::Lost(far), 0);
     }},
    {1, 0, 1, "SecondCoat",
     [](TowerPromises& field) {
         const auto blow = [&] {
             const int before = field.Guard().GetCurHp();
             field.Guard().ProcessDamage(DamageType::Melee, {.physicsDamage = 100});
             return before - field.Guard().GetCurHp();
         };
         // A blow of 100 lets armour be read as points: with armour 20 and a promise of 15, the
         // guard should lose 65.
         const float armour = float(TowerParameter::Instance().GetTowerParameter(1, 3).unit_armor_physics);
         field.Learn();
         field.Expect("of 100 points", float(blow()), 100 - armour - field.Says(0), 1);
     }},
    {1, 1, 0, "FancyFootwork",
     [](TowerPromises& field) {
         field.Learn();
         AllyModel& guard = field.Guard();
         int dodged = 0;
         for (int i = 0; i < 4000; ++i) {
             // Full health before each blow makes full health after it the sign of a dodge. Of
             // 4000 blows, 600 dodged over 40 give 15 percent.
             guard.RestoreHealth();
             guard.ProcessDamage(DamageType::Melee, {.physicsDamage = 10});
             dodged += guard.GetCurHp() == guard.GetMaxHp();
         }
         field.Expect("of 100 blows", float(dodged) / 40, field.Says(0), 2.5f);
     }},
    {1, 1, 1, "Flourish",
     [](TowerPromises& field) {
         AllyModel& guard = field.Guard();
         EnemyModel& enemy =
             field.Stand(guard.transform().Position() + Vector3{0.3f, 0}, TowerPromises::kTough);
         const auto whirls = [&] { return guard.curState == EntityStateEnum::HeroSpecialState; };
         field.Learn();
         guard.AddTarget(&enemy);
         field.Until(whirls);
         const float whirled = field.Until([&] { return !whirls(); });
         const float period = whirled + field.Until(whirls), blow = guard.GetAtkCooldownDuration();
         // Anything from the promised time to one blow later passes, give or take two frames: 6
         // seconds promised and a blow each second make 6.5 plus or minus 0.5.
         field.Expect("seconds", period, field.Says(2) + blow / 2,
                      blow / 2 + 2 * field.evening.frame);  // in place of a blow
     }},
    {2, 0, 0, "TheBigPudding",
     [](TowerPromises& field) {
         const std::vector<EnemyModel*> crowd = field.Crowd(30);
         // The flyer has the most health of all, and the first in the row gets ten points more
         // than its neighbours. The blow is expected around that first one, the healthiest on the
         // ground, and its radius is counted from there.
         field.Stand({0.2f, 0.5f}, {.health = 2'000'000, .lifeCount = 1, .isAir = true});
         crowd[0]->healthController->OriginHealth += 10;
         crowd[0]->healthController->SetCurrentHealth(crowd[0]->healthController->OriginHealth);
         field.Learn();
         field.Until([&] { return TowerPromises::Lost(*crowd[0]) > 0; });
         // The first unhurt enemy marks the edge: index 13 means 1.3 units, which fits a promise
         // of 100, or 1.25 units.
         const auto last = std::ranges::find_if(
             crowd, [](const EnemyModel* enemy) { return TowerPromises::Lost(*enemy) == 0; });
         field.Expect("points", float(TowerPromises::Lost(*crowd[0])), Boosted(field.Says(0)), 1);
         field.Expect("units", 0.1f * float(last - crowd.begin()), field.Says(1) / 80, 0.15f);
     }},
    {2, 0, 1, "HotCustard",
     [](TowerPromises& field) {
         EnemyModel& enemy = *field.Crowd(1)[0];
         field.Learn();
         field.Pass(0.5f);
         field.Attack();
         field.Until([&] { return field.Buff(enemy, "Burning") > 0; });
         // Read once the fire burns, so that the loss up to then is left out. A promise of 10 and
         // 5 makes 50 points, and the wait of 8 seconds must outlast the burning.
         const int before = TowerPromises::Lost(enemy);
         field.Pass(8);
         field.Expect("points", float(TowerPromises::Lost(enemy) - before), field.Says(1) * field.Says(2), 1);
     }},
    {2, 1, 0, "StaticShock",
     [](TowerPromises& field) {
         const std::vector<EnemyModel*> crowd = field.Crowd(12);
         // More than 99 percent means standing still, so enemies merely slowed by a bell do not
         // count.
         const auto held = [&] {
             return std::ranges::count_if(
                 crowd, [&](const EnemyModel* enemy) { return field.Slowness(*enemy) > 99; });
         };
         field.Learn();
         // One round may catch fewer than promised, so the largest of eight is compared, while the
         // duration is checked each time. The count is taken on the first frame that holds
         // anybody, so later arrivals in a round are not counted.
         float most = 0;
         for (int i = 0; i < 8; ++i) {
             field.Until([&] { return held() > 0; }, 200);
             most = std::max(most, float(held()));
             field.ExpectSeconds(field.Until([&] { return held() == 0; }), field.Says(2));
         }
         field.Expect("Moods", most, field.Says(1), 0);
     }},
    {2, 1, 1, "SpoutLightning",
     [](TowerPromises& field) {
         const std::vector<EnemyModel*> crowd = field.Crowd(12);
         for (size_t i = 0; i < crowd.size(); i += 2) crowd[i]->IsAir = true;
         field.Learn();
         field.Pass(0.3f);
         float total = 0;
         for (const EnemyModel* enemy : crowd) total += float(TowerPromises::Lost(*enemy));
         // The sum does not ask who was struck: 5 targets at 100 points make 5 times 164, with one
         // point of tolerance for each target.
         field.Expect("points", total, field.Says(1) * Boosted(field.Says(0)), field.Says(1));
     }},
    {3, 0, 0, "PaperDragons",
     [](TowerPromises& field) {
         const EnemyModel& enemy = *field.Crowd(1)[0];
         const auto bites = [&] {
             const int before = TowerPromises::Lost(enemy);
             field.Attack();
             field.Pass(3);
             return float(TowerPromises::Lost(enemy) - before);
         };
         // This is a copy, so the zeros mean nothing until SetTowerParameter stores it. They take
         // the row's own magic damage out of both measurements.
         Tower row = TowerParameter::Instance().GetTowerParameter(3, 3);
         row.damage_Magic_min = row.damage_Magic_max = 0;
         TowerParameter::Instance().SetTowerParameter(row);
         field.tower->towerAttackController->singleTargetAttackControllers[0]->SetEnabled(true);
         field.Pass(1);
         const float before = bites();
         field.Learn();
         field.Pass(1);
         field.Expect("points more", bites() - before, Boosted(field.Says(1)), 100);
     }},
    {3, 0, 1, "WarmRing",
     [](TowerPromises& field) {
         Hero row;
         row.health = 1000;
         // A cooldown of 1000 milliseconds reads back as 1 second, so 20 percent less makes 0.8.
         // Starting at 100 of 1000 health leaves room for two healings.
         row.attack_cooldown = 1000;
         const auto call = [&](float x) -> AllyModel& {
             AllyModel& friendly = SpawnAlly::Instance().Get(1, 0);
             friendly.transform().SetPosition({x, 0});
             friendly.InitFromHero(row, 1, 1000);
             friendly.SetActive(true);
             friendly.allyHealthController->SetCurrentHealth(100);
             return friendly;
         };
         field.Learn();
         const float reach = field.Says(2) / 80;
         AllyModel &near = call(reach - 0.1f), &far = call(reach + 0.1f);
         field.Until([&] { return near.GetCurHp() > 100; });
         field.Expect("points", float(near.GetCurHp()) - 100, field.Says(0), 0);
         field.Expect("seconds for a blow", near.GetAtkCooldownDuration(), 1 - field.Says(1) / 100, 0.001f);
         // Counting starts on the frame of the first healing, so the time to the second is a full
         // period.
         field.ExpectSeconds(field.Until([&] { return float(near.GetCurHp()) > 100 + field.Says(0); }),
                             field.Says(3));
         field.Expect("points the second time", float(near.GetCurHp()) - 100, 2 * field.Says(0), 0);
         field.Expect("for others", float(far.GetCurHp()), 100, 0);
     }},
    {3, 1, 0, "WindItBack",
     [](TowerPromises& field) {
         std::vector<EnemyModel*> crowd;
         for (int i = 0; i < 10; ++i) {
             crowd.push_back(&field.Send(0, {.health = 1000, .speed = 1, .lifeCount = 1}));
             crowd.back()->SetPath(MonsterPathData(Vector3{1 + 0.01f * float(i), 0}));
         }
         field.Learn();
         std::map<const EnemyModel*, float> pulled;
         for (float passed = 0; passed < 6; passed += field.evening.frame) {
             App::Frame(field.evening.frame);
             // Overwritten each frame, so the place after the last frame is what counts. The way
             // is measured from x = 1 for all ten, although their paths are set up to 0.09 farther
             // on; the tolerance of 0.2 covers that.
             for (const EnemyModel* enemy : crowd) pulled[enemy] = 1 - enemy->transform().Position().x;
         }
         float farthest = 0, count = 0;
         for (const auto& [enemy, way] : pulled) {
             farthest = std::max(farthest, way);
             count += way > 0.5f;
         }
         field.Expect("Moods", count, field.Says(0), 0);
         field.Expect("units", farthest, field.Says(2) / 80, 0.2f);
     }},
    {3, 1, 1, "LooseThreads",
     [](TowerPromises& field) {
         const std::vector<EnemyModel*> crowd = field.Crowd(40);
         for (EnemyModel* enemy : crowd) {
             enemy->healthController->OriginMagicArmor = 0.5f;
             enemy->healthController->SetCurrentMagicArmor(0.5f);
         }
         const CommonAttackDamage hit{.magicDamage = 1000};
         // Steps bought earlier may have weakened the armour already, so this waits for a gap to
         // measure the hit at full armour.
         field.Until([&] { return field.Buff(*crowd[0], "ReduceMagicArmor") == 0; });
         const float before = float(field.Hit(*crowd[0], hit));
         field.Learn();
         field.Until([&] { return field.Buff(*crowd[0], "ReduceMagicArmor") == field.Says(0); });
         // The first hit stands for the 50 percent that pass armour of 0.5. Armour lowered by 20
         // points lets 70 through, a ratio of 1.4, and 50 times 1.4 less 50 is 20.
         field.Expect("percent", 50 * float(field.Hit(*crowd[0], hit)) / before - 50, field.Says(0), 0.2f);
         const auto last = std::ranges::find_if(
             crowd, [&](const EnemyModel* enemy) { return field.Buff(*enemy, "ReduceMagicArmor") == 0; });
         // The radius is reckoned from x = 0 here, so the 0.3 of the first place is added.
         // Neighbours stand 0.1 apart, hence the tolerance of 0.11.
         field.Expect("units", 0.3f + 0.1f * float(last - crowd.begin()), field.Says(1) / 80, 0.11f);
         field.Until([&] { return field.Buff(*crowd[0], "ReduceMagicArmor") == 0; }, 9);
     }},
};

// Together they cover steps 0 to 2, with and without a bell, in frames from 0.02 to 2/15 of a
// second. The first name is empty, so its tests bear the promise's name alone.
const Evening kEvenings[] = {{"", 0, 0.02f, false},
                             {"BesideABell", 1, 0.02f, true},
                             {"WithStrongCoffee", 2, 0.02f, false, true},
                             {"InLongFrames", 2, 1 / 15.f, true},       // 30 a second at double speed
                             {"InVeryLongFrames", 0, 2 / 15.f, true}};  // 15

}  // namespace

TEST_P(TowerPromises, AreKept) {
    Prepare();
    promise.watch(*this);
}

INSTANTIATE_TEST_SUITE_P(Branches, TowerPromises,
                         testing::Combine(testing::ValuesIn(kPromises), testing::ValuesIn(kEvenings)),
                         [](const auto& occasion) {
                             // Joined as in ColdSnapBesideABell. GoogleTest wants these names
                             // unique and without spaces, which binds new promises and evenings
                             // too.
                             return std::get<0>(occasion.param).name + std::get<1>(occasion.param).name;
                         });

namespace {

class TowerSteps : public Towers {
protected:
    TowerSteps() {
        rows = {};
        SceneObject::Create("Tables").AddComponent<ReadDataTower>();
        SceneObject::Create("Texts").AddComponent<ReadTowerDescription>().ReadParameter();
        battle.IsGameStart = true;
    }
    // What one Mood loses in a minute.
    float Harm(int tower, int level) {
        TowerModel& built = Build(tower, level);
        EnemyModel& enemy = Stand({0.8f, 0}, {.health = 1'000'000, .lifeCount = 1});
        Pass(60);
        const int lost = Lost(enemy);
        // Enemy and tower are cleared away and given a second to go, because one test calls this
        // three times in the same battle.
        enemy.healthController->SetCurrentHealth(0);
        built.Destroy();
        Pass(1);
        return float(lost);
    }
    // Least plus greatest is twice the mean; the callers use it in ratios, where the 2 cancels
    // out.
    static float Blow(int tower, int level) {
        const Tower& row = TowerParameter::Instance().GetTowerParameter(tower, level);
        return float(row.damage_Physics_min + row.damage_Physics_max);
    }
};

}  // namespace

// A card shows what one arrow does, not how many there are: the words say that.
TEST_F(TowerSteps, HaveAsManyArrowsAsTheirTextsSay) {
    const struct {
        int level;
        const char* says;
        float arrows;
    } steps[] = {{1, "Two arrows instead of one", 2}, {3, "three arrows at a time", 3}};
    const float one = Harm(0, 0) / Blow(0, 0);
    for (const auto& [level, says, arrows] : steps) {
        const TowerDes& words = TowerDescription::Instance().GetTowerParameter(0, level);
        EXPECT_NE(words.shortDescription.find(says), std::string::npos) << words.shortDescription;
        // Dividing by the blow takes out stronger arrows: if the first tower gives 30, a step that
        // does 1200 with a blow of 20 gives 60, which is 2 arrows. The tolerance stays under a
        // half, so 2 and 3 cannot be confused.
        EXPECT_NEAR(Harm(0, level) / Blow(0, level) / one, arrows, 0.45f) << level;
    }
}

TEST_F(TowerSteps, ABellEarnsAsBeforeAndSlowsWhoeverIsNear) {
    const auto& table = TowerParameter::Instance();
    EXPECT_EQ(table.GetTowerParameter(4, 4).goldProduce, table.GetTowerParameter(4, 2).goldProduce);
    Build(4, 4);
    const EnemyModel &near = Stand({2.2f, 0}, {.health = 100, .speed = 80, .lifeCount = 1}),
                     &far = Stand({2.3f, 0}, {.health = 100, .speed = 80, .lifeCount = 1});
    // Looking once a second shows that the slowing neither lapses nor piles up: the speed stays at
    // 70 percent. Its edge must lie between 2.2 and 2.3 units.
    for (int second = 0; second < 20; ++second) {
        Pass(1);
        EXPECT_NEAR(near.movementController->Speed, 0.7f * near.movementController->OriginSpeed, 0.001f)
            << second;
        EXPECT_EQ(far.movementController->Speed, far.movementController->OriginSpeed) << second;
    }
}
