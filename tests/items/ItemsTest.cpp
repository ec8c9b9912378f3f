// What comes out of the bag, used as a player uses it, and what it does on the field.
#include "items/PowerUpTray.h"

#include <utility>

#include "app/LifetimeCanvas.h"
#include "app/ModeManager.h"
#include "battle/GameLogicController.h"
#include "battle/GameplayManager.h"
#include "battle/PowerupItemData.h"
#include "data/DailyTrials.h"
#include "data/GameConfig.h"
#include "data/MapRules.h"
#include "data/Texts.h"
#include "heroes/Fixture.h"
#include "runtime/physics/Physics.h"
#include "save/Calendar.h"
#include "store/Store.h"
#include "towers/barracks/AllyModel.h"
#include "towers/SpawnTower.h"
#include "towers/TowerAttack.h"
#include "towers/TowerModel.h"
#include "towers/ui/BuildRegion.h"
#include "towers/ui/BuyTowerPopup.h"
#include "units/TableUnits.h"

using namespace varnholt;

namespace {

// Both are paths into the scene. A slot is named by its item's id, so kItems + "3" is the slot of
// item 3. kItems is built from kBag, so kBag must stay first in this declaration.
const std::string kBag = "Canvas/Hud/Corner/Late/Bag/", kItems = kBag + "Place/Items/Panel/";

// Enter fills hero, foe and place, and the helpers below rely on them. The using line makes
// helpers of HeroTest public because the watchers in kAll are free functions outside the class.
class ItemsTest : public HeroTest {
public:
    using HeroTest::Battle, HeroTest::Pass, HeroTest::TakeLoss;

    // A wounded hero on the road, and somebody who stands beside him.
    void Enter() {
        // Two of each item, so that one use leaves 1. Most tests below compare with these two
        // numbers.
        for (int item = 0; item < 9; ++item) ReadWriteDataPowerUpItem::Instance().Save(item, 2);
        HeroTest::Enter({2}, 0);
        hero = Hero(2);
        hero->SetEnabled(false);
        foe = Face(*hero);
        foe->SetPath(MonsterPathData(foe->transform().Position()));
        // This is a copy: when the foe moves or is blown away later, taps still go to the spot
        // where he stood at the start. A test may also shift it before it taps.
        place = foe->transform().Position();
    }
    // The hero is in this list too, so two neighbours beside a living hero make 3. Those who have
    // fallen but are still listed don't count.
    static int CountAllies() {
        return int(std::ranges::count_if(Battle().ListActiveAlly, &CharacterModel::IsAlive));
    }
    // This is what the player owns as it is saved, not the number that the bag shows. In a daily
    // trial the two differ.
    static int Left(int item) { return ReadWriteDataPowerUpItem::Instance().GetCurrentItemQuantity(item); }
    // The button opens and closes in turn, so this may only be called while the bag is closed. The
    // wait lets it finish opening.
    static void Open() {
        TapOn(kBag + "Button");
        Pass(0.6f);
    }
    // Whether this already spends the item depends on the item: 0 is gone at once, while 1 is only
    // chosen and waits for a tap on the field.
    static void Take(int item) {
        Open();
        TapOn(kItems + std::to_string(item));
        Pass(0.4f);
    }
    void TapOnTheRoad() const {
        hand::Tap(place);
        App::Frame(0.02f);
    }
    // Works for both sorts of item: those that need a place get it by the second tap, and for the
    // others that tap spends nothing more.
    void Use(int item) {
        Take(item);
        TapOnTheRoad();
    }

    // Things for Moods wait until there is one.
    static void SendSomebody() { SpawnEnemy::Instance().SpawnAdditionEnemyAtGate(0, 0)->SetEnabled(false); }

    Ref<HeroModel> hero;
    Ref<EnemyModel> foe;
    Vector2 place;
};

// The name becomes part of the test's name, so it may hold only letters, digits and underscores. A
// watcher is a plain function pointer: its lambda can't capture anything and gets the battle as
// its argument.
struct Item {
    int id;
    std::string name;
    void (*watch)(ItemsTest& battle);
};

// Each watcher is called right after Use, and its waits add up from there. A wait that is changed
// shifts every later check in the same watcher.
const Item kAll[] = {
    {0, "SnowGlobe",
     [](ItemsTest& battle) {
         // The checks lie on both sides of the four seconds that the item lasts: he still stands
         // after 3.5, and after 3.5 + 1 = 4.5 he walks again.
         EXPECT_EQ(battle.foe->movementController->Speed, 0);
         const Vector3 place = battle.foe->transform().Position();
         battle.Pass(3.5f);
         EXPECT_EQ(battle.foe->transform().Position(), place);
         battle.Pass(1);
         EXPECT_GT(battle.foe->movementController->Speed, 0) << "it thaws";
     }},
    {1, "WishingStars",
     [](ItemsTest& battle) {
         battle.Pass(2.5f);
         EXPECT_GE(battle.TakeLoss(*battle.foe), 110);
     }},
    {2, "SoupLadle",
     [](ItemsTest& battle) {
         const int spoonful = PowerUpItemParameter::Instance().GetCustomValue(2).at(1);
         HeroHealthController& health = *battle.hero->heroHealthController;
         health.SetCurrentHealth(1);
         battle.Pass(1.2f);
         // Exactly one spoonful must have come by now: none would leave 1, and two would give 1 +
         // 2 * spoonful.
         EXPECT_EQ(battle.hero->GetCurHp(), 1 + spoonful);
         battle.Pass(6);
         // Health is put back to 1 once the soup should be used up, 7.2 seconds after the start.
         // Only a whole spoonful within the next three seconds would fail the check below.
         health.SetCurrentHealth(1);
         battle.Pass(3);
         EXPECT_LT(battle.hero->GetCurHp(), 1 + spoonful) << "the pot is empty";
     }},
    {3, "LostSock",
     [](ItemsTest& battle) {
         // Read after the item was used, so the gold must not come with the tap itself but within
         // the 1.1 seconds after it.
         const int gold = battle.Battle().Money;
         battle.Pass(1.1f);
         EXPECT_EQ(battle.Battle().Money, gold + PowerUpItemParameter::Instance().GetCustomValue(3).at(0));
     }},
    {4, "StrongCoffee",
     [](ItemsTest& battle) {
         // The towers are built when the coffee is already on its way, one 2 units from it and one
         // 2.2. Its reach must end between the two, so a small change of its range shows here.
         TowerModel &near = SpawnTower::Instance().Build(0, 0, 0),
                    &far = SpawnTower::Instance().Build(0, 0, 1);
         near.transform().SetPosition(battle.place + Vector2{2, 0});
         far.transform().SetPosition(battle.place + Vector2{2.2f, 0});
         // 1 means an unchanged tower, more means a faster one: a reload time that goes down from
         // 1.5 to 1 gives 1.5.
         const auto speed = [](const TowerModel& tower) {
             const TowerAttackController& attack = *tower.towerAttackController;
             return attack.originReloadTime / attack.currentReloadTime;
         };
         battle.Pass(1.3f);
         EXPECT_EQ(speed(near), 1) << "it is only now being poured";
         battle.Pass(1.7f);
         EXPECT_GT(speed(near), 1);
         EXPECT_EQ(speed(far), 1);
         // 13 seconds have passed by then: time for pouring and for the ten seconds that the
         // effect lasts.
         battle.Pass(10);
         EXPECT_EQ(speed(near), 1) << "it is cold";
     }},
    {5, "OldCheese",
     [](ItemsTest& battle) {
         battle.Pass(4);
         // At least two bites of 25 within the first four seconds.
         EXPECT_GE(battle.TakeLoss(*battle.foe), 2 * 25);
         battle.Pass(5);
         // This loss is thrown away on purpose. It takes what the cheese still did up to here, so
         // that the last check sees only the two seconds after it.
         battle.TakeLoss(*battle.foe);
         battle.Pass(2);
         EXPECT_EQ(battle.TakeLoss(*battle.foe), 0) << "it is gone";
     }},
    {6, "VillageWhistle",
     [](ItemsTest& battle) {
         EXPECT_EQ(battle.Battle().ListActiveAlly.size(), 3u) << "two neighbours beside the hero";
         battle.Pass(5);
         EXPECT_GT(battle.TakeLoss(*battle.foe), 0);
         // 5 + 11 = 16 seconds, one more than the 15 that neighbours stay. The list itself is
         // checked here, so they must have left it and not merely have fallen.
         battle.Pass(11);
         EXPECT_EQ(battle.Battle().ListActiveAlly.size(), 1u) << "they go home again";
     }},
    {7, "KiteWhistle",
     [](ItemsTest& battle) {
         battle.foe->IsAir = true;  // out of reach for forks
         battle.Pass(5);
         EXPECT_GT(battle.TakeLoss(*battle.foe), 0);
     }},
    {8, "PocketWhirlwind",
     [](ItemsTest& battle) {
         // Both are copied before the wind blows, because the anchor is read again from the same
         // object afterwards.
         const float before = battle.foe->monsterPathData->firstAnchor.lenProgress;
         const int segment = battle.foe->monsterPathData->firstAnchor.pathSegmentId;
         float way = 0;
         // 200 frames of 0.02 are four seconds. The steps are added up whichever way they go, so
         // that moving to and fro counts, which a comparison of the first and last position would
         // hide.
         for (int frame = 0; frame < 200; ++frame) {
             const Vector3 from = battle.foe->transform().Position();
             battle.Pass(0.02f);
             way += (battle.foe->transform().Position() - from).Length();
         }
         EXPECT_LT(way, 2 * InUnits(float(PowerUpItemParameter::Instance().GetCustomValue(8).at(0))))
             << "two gusts, and it is still again";
         const MonsterPathAnchor& now = battle.foe->monsterPathData->firstAnchor;
         // Progress is counted within a segment. Back in an earlier segment it may well be the
         // larger number, so a lower segment is enough by itself; in the same one he must have
         // lost more than 1.
         EXPECT_TRUE(now.pathSegmentId < segment || now.lenProgress < before - 1) << "blown back";
     }},
};

// The parameter is added here and not in ItemsTest, so that plain TEST_F tests can go on using
// ItemsTest.
class EveryItem : public ItemsTest, public testing::WithParamInterface<Item> {};

}  // namespace

TEST_P(EveryItem, DoesWhatItPromises) {
    Enter();
    const auto& [id, name, watch] = GetParam();
    std::vector<int> told;
    // Subscribed before the item is used, or its event would be missed. The listener writes into a
    // local vector, so it must be unsubscribed before this test returns; an ASSERT in between
    // could leave too early.
    GameEventCenter::Instance().Subscribe(GameEventType::EventUseItem,
                                          EventTriggerSubscriberData(1, [&](const EventTriggerData* event) {
                                              told.push_back(event->triggerValue);
                                          }));
    Use(id);
    EXPECT_EQ(Left(id), 1);
    watch(*this);
    // Compared only after the watcher is through, so that a second event while the item works
    // would be noticed as well.
    EXPECT_EQ(told, std::vector{id}) << "quests count it once";
    GameEventCenter::Instance().Unsubscribe(1);
}
INSTANTIATE_TEST_SUITE_P(Bag, EveryItem, testing::ValuesIn(kAll),
                         [](const auto& item) { return item.param.name; });

namespace {

// The same promise twice, as words for the text and as a number for the clock. Both must be
// changed together. The function is asked after each frame whether the item works at that moment.
struct Lasting {
    int item;
    std::string says;  // the English text
    float seconds;
    bool (*works)(const ItemsTest& battle);
};
const Lasting kLasting[] = {
    {0, "four seconds", 4,
     [](const ItemsTest& battle) { return battle.foe->movementController->Speed == 0; }},
    {4, "ten seconds", 10,
     [](const ItemsTest& battle) {
         // The test builds one tower, and it is taken to be the first in the list.
         const TowerAttackController& attack = *battle.Battle().ListActiveTower[0]->towerAttackController;
         return attack.currentReloadTime < attack.originReloadTime;
     }},
    {6, "15 seconds", 15, [](const ItemsTest& battle) { return battle.CountAllies() == 3; }},
    {7, "15 seconds", 15, [](const ItemsTest& battle) { return battle.CountAllies() == 3; }},
};

class LastingItems : public ItemsTest, public testing::WithParamInterface<std::tuple<Lasting, float>> {};

}  // namespace

TEST_P(LastingItems, WorkAsLongAsTheirTextsSay) {
    const auto& [promise, frame] = GetParam();
    const auto& [item, says, seconds, works] = promise;
    // If somebody rewrites the description, this fails, even when the item itself still lasts as
    // long as before.
    EXPECT_NE(PowerupItemDescription::Instance().GetDescription(item).find(says), std::string::npos);
    Enter();
    // He has to outlive the item: the snow globe is judged by his speed, and neighbours fight him
    // the whole time.
    foe->healthController->OriginHealth = 1'000'000;
    foe->healthController->SetCurrentHealth(1'000'000);
    // Right on the spot, so that it is in reach of the coffee. The other items don't mind it.
    SpawnTower::Instance().Build(0, 0, 0).transform().SetPosition(place);
    Use(item);
    // Only frames in which the item works are added up, so a late start such as the pouring of
    // coffee costs nothing. The five seconds more show an item that lasts too long.
    float passed = 0, worked = 0;
    for (; passed < seconds + 5; passed += frame) {
        App::Frame(frame);
        if (works(*this)) worked += frame;
    }
    // With frames of 0.02 the result may be off by 0.44 seconds, with frames of 2/15 by about
    // 0.67. An item that is spent in the bag already works while Take still waits its 0.4 seconds.
    EXPECT_NEAR(worked, seconds, 0.4f + 2 * frame);  // the bag closes first
}
// Each promise is tried with 50 frames a second and with 7.5, so that a duration mustn't depend on
// how fast the device draws.
INSTANTIATE_TEST_SUITE_P(Bag, LastingItems,
                         testing::Combine(testing::ValuesIn(kLasting), testing::Values(0.02f, 2 / 15.f)));

TEST_F(ItemsTest, DrawTheirRingsAsFarAsTheyReach) {
    struct Ring {
        int item;
        size_t range;  // its place among the item's values
        std::string picture;
    };
    Enter();
    for (const auto& [item, range, picture] :
         {Ring{2, 0, "soup"}, Ring{4, 1, "brew"}, Ring{5, 1, "cheese"}, Ring{8, 1, "storm"}}) {
        // The reach is compared with half the width of the shadow's box, its radius. Whoever
        // changes a range in the parameters must therefore also change the picture, unless it
        // stays within 0.1.
        const float reach = InUnits(float(PowerUpItemParameter::Instance().GetCustomValue(item).at(range)));
        EXPECT_NEAR(Sprite::Load("fx/" + picture + "/shadow").Box().width / 2, reach, 0.1f) << picture;
    }
}

TEST_F(ItemsTest, ForMoodsStayInTheBagWhileThereAreNone) {
    Enter();
    foe->ReturnPool(0);
    // An item that is refused must cost nothing. The wait until the note has gone makes sure that
    // the next item has to show its own.
    const auto readNote = [](int item) {
        const SceneObject& note = LifetimeCanvas::Instance().toastPopupController->object();
        EXPECT_TRUE(note.IsActive()) << item;
        EXPECT_EQ(Left(item), 2) << item;
        Pass(2.5f);
        EXPECT_FALSE(note.IsActive()) << "it goes by itself";
    };
    // Opened once for all four: a refused item leaves the bag open. Open in the loop would close
    // it.
    Open();
    for (const int item : {0, 1, 5, 8}) {
        TapOn(kItems + std::to_string(item));
        readNote(item);
    }
    SendSomebody();
    TapOn(kItems + "1");
    Pass(0.4f);
    EXPECT_EQ(PowerUpItemPopupController::Instance().selectingItemID, 1);
    // He was there when the item was chosen and has gone when the place is tapped. So it must be
    // checked at both moments, or the stars would be spent on nobody.
    SendEverybodyHome();
    TapOnTheRoad();
    readNote(1);
    Use(2);
    EXPECT_EQ(Left(2), 1) << "soup is for friends";
}

TEST_F(ItemsTest, NeighboursGoByTheNameOfTheirWhistle) {
    Enter();
    // The tap falls off the road on purpose. Only then does it show who walks to the road and who
    // doesn't.
    place = place + Vector2{0, 1.2f};  // beside the road
    for (const int whistle : {6, 7}) {
        Use(whistle);
        // The last of the list is the one who came last, so neighbours of the first whistle who
        // are still there don't disturb the second round.
        EXPECT_EQ(Physics::At(Vector2(Battle().ListActiveAlly.back()->transform().Position()), "Map")
                      .HasTag("Road"),
                  whistle == 6)
            << "forks go where the Moods are";
        // The cast throws if the last ally is no neighbour, such as the hero, and the test fails
        // at once. The tap fills the panel whose name is read next.
        dynamic_cast<AllyModel&>(*Battle().ListActiveAlly.back()).OnTap();
        EXPECT_EQ(Find("Canvas/Hud/Soldier/Panel/Name").GetComponent<Text>()->text,
                  PowerupItemDescription::Instance().GetName(whistle));
    }
}

TEST_F(ItemsTest, IsSpentOnce) {
    Enter();
    Take(1);
    EXPECT_EQ(Left(1), 2) << "it waits for a place";
    // The second tap comes when nothing is chosen any more and must not spend another.
    TapOnTheRoad();
    TapOnTheRoad();
    EXPECT_EQ(Left(1), 1);
    Open();
    // Item 1 has just been used and is refused. The first tap on 0 spends it, the second finds it
    // resting. So the tap on the road afterwards must have nothing to place.
    for (const int item : {1, 0, 0}) TapOn(kItems + std::to_string(item));
    Pass(0.5f);
    TapOnTheRoad();
    EXPECT_EQ(Left(1), 1) << "it still rests";
    EXPECT_EQ(Left(0), 1) << "tapped twice";
    // The order matters: a minute before the battle starts must not shorten the rest, and the same
    // minute after it ends it. The other way round the item would already be ready.
    for (const bool hasBegun : {false, true}) {
        Battle().IsGameStart = hasBegun;
        Pass(60, 0.1f);
        Open();
        EXPECT_EQ(Find(kItems + "1").GetComponent<Button>()->CanBeUsed(), hasBegun) << "waves count the time";
        // Closes the bag, so that Open in the next round really opens it.
        TapOn(kBag + "Button");
    }
}

// Whoever is in a hurry knows where it lies.
TEST_F(ItemsTest, AnswersAsSoonAsTheBagIsOpen) {
    Enter();
    TapOn(kBag + "Button");
    // Half the time that Open waits. The slot has to hear the tap before that wait is over.
    Pass(0.3f);
    TapOn(kItems + "0");
    Pass(0.1f);
    EXPECT_EQ(Left(0), 1);
}

TEST_F(ItemsTest, WaitsWhenItsButtonIsTappedTwice) {
    Enter();
    Open();
    // The place is kept, because the second tap must hit the same point of the screen, whatever
    // the bag has done by then.
    const Vector2 button(Find(kItems + "2").Position());
    for (int tap = 0; tap < 2; ++tap) {
        hand::Tap(button);
        Pass(0.5f);
    }
    EXPECT_EQ(Left(2), 2);
    TapOnTheRoad();
    EXPECT_EQ(Left(2), 1);
}

TEST_F(ItemsTest, ASecondTapReachesNobodyBelowTheBag) {
    Enter();
    Open();
    const Vector2 button(Find(kItems + "3").Position());
    hero->transform().SetPosition(button - Vector2{0, 0.4f});
    // The hero stands below the slot. The first tap uses the item, the second half a second later
    // must not fall through to him, and the third selects him. So the guard against hasty taps
    // must end in time.
    for (const int chosen : {-1, -1, 2}) {
        hand::Tap(button);
        Pass(0.5f);
        EXPECT_EQ(HeroesManager::Instance().heroIDChoosing, chosen);
    }
    EXPECT_EQ(Left(3), 1);
}

TEST_F(ItemsTest, GoesBackIntoTheBag) {
    Enter();
    Take(1);
    // While an item is chosen, this button puts it back, and the tap on the road that follows
    // finds nothing to place.
    TapOn(kBag + "Button");
    TapOnTheRoad();
    EXPECT_EQ(Left(1), 2) << "by its cross";
    Take(1);
    GameplayManager::Instance().gameLogicController->DecreaseHealth(100);
    TapOnTheRoad();
    Pass(0.5f);
    EXPECT_EQ(Left(1), 2) << "when the battle ends";
}

// What the day lends is used up first, and the player keeps his own.
TEST_F(ItemsTest, OfADailyTrialAreLent) {
    // Another number than Enter would save, and Begin is called directly, because the player's own
    // stock must be told apart from what is lent.
    ReadWriteDataPowerUpItem::Instance().Save(0, 5);
    ModeManager::Instance().gameMode = GameMode::DailyTrialMode;
    Begin(0);
    SendSomebody();
    const int lent = DailyTrialParameter::Instance().getListInputItem(0).at(0);
    const auto shown = [] { return Find(kItems + "0/Count").GetComponent<Text>()->text; };
    EXPECT_EQ(shown(), std::to_string(lent));
    Take(0);
    EXPECT_EQ(shown(), std::to_string(std::max(lent - 1, 0)));
    EXPECT_EQ(Left(0), 5);
    // The manager is shared by all tests and outlives this one, so the next would begin in the
    // wrong mode.
    ModeManager::Instance().gameMode = GameMode::CampaignMode;
}

// However many the player has.
TEST_F(ItemsTest, OfACupAreLimited) {
    // Nothing is left of item 8, so that its slot offers to buy more. Of the others there is more
    // than the limit allows.
    for (int item = 0; item < 9; ++item) ReadWriteDataPowerUpItem::Instance().Save(item, item == 8 ? 0 : 9);
    constexpr int limit = 2;
    TournamentMap rule;
    rule.seasonID = "ss0";
    rule.powerupItemLimit = limit;
    // Takes the rules away and leaves empty ones in their place. They are put back at the end,
    // since all tests share them.
    const MapRuleParameter before = std::exchange(MapRuleParameter::Instance(), {});
    MapRuleParameter::Instance().SetMapRuleParameter(rule);
    MapRuleParameter::Instance().SetCurrentSeasonID(0);
    ModeManager::Instance().gameMode = GameMode::TournamentMode;
    Begin(0);
    SendSomebody();
    const auto canUse = [](int item) {
        return Find(kItems + std::to_string(item)).GetComponent<Button>()->CanBeUsed();
    };
    EXPECT_TRUE(Find(kItems + "8/More").IsActive());
    for (int used = 0; used < limit; ++used) {
        EXPECT_EQ(Find(kBag + "Place/Items/Limit/Text").GetComponent<Text>()->text,
                  "Still allowed: " + std::to_string(limit - used));
        // Items 0 and 3 take turns, as both are spent without a place. Item 1 is never used, so if
        // its button is blocked it can only be by the limit: after the first use 1 < 2 holds,
        // after the second 2 < 2 doesn't.
        Take(used % 2 == 0 ? 0 : 3);
        Open();
        EXPECT_EQ(canUse(1), used + 1 < limit) << used;
        TapOn(kBag + "Button");
        Pass(30);  // until they have rested
    }
    Take(0);
    // One more try after the limit must be refused: 9 + 9 - 2 = 16 are left.
    EXPECT_EQ(Left(0) + Left(3), 18 - limit);
    EXPECT_FALSE(Find(kItems + "8/More").IsActive()) << "nobody buys what he may not use";
    MapRuleParameter::Instance() = before;
    ModeManager::Instance().gameMode = GameMode::CampaignMode;
}

TEST_F(ItemsTest, TheBagKnowsWhetherItIsOpen) {
    Enter();
    const SceneObject &panel = Find(kBag + "Place/Items"), &button = Find(kBag + "Button"),
                      &face = Find("Canvas/Hud/Heroes/Faces").Child(0);
    for (const SceneObject* next : {&button, &face}) {  // tapped while it opens
        TapOn(kBag + "Button");
        Pass(0.06f);
        hand::Tap(Vector2(next->Position()));
        Pass(0.5f);
        // Either state is fine after such hasty taps. What counts is that the next tap turns it
        // round, so the bag's own idea of its state agrees with what is seen.
        const bool wasOpen = panel.LocalScale().x > 0;
        TapOn(kBag + "Button");
        Pass(0.5f);
        EXPECT_EQ(panel.LocalScale().x > 0, !wasOpen) << next->name;
        // The tap above has then opened it. It is closed again, so that each round begins alike.
        if (!wasOpen) TapOn(kBag + "Button");
        Pass(0.5f);
    }
}

TEST_F(ItemsTest, MakeRoomForWhatIsTappedOnTheField) {
    Enter();
    TapOn(kBag + "Button");
    Pass(0.5f);
    // One tap must do both: close the bag and open the popup for the tower.
    hand::Tap(Vector2(BuildRegionManager::Instance().Region(1).transform().Position()));
    Pass(0.5f);
    EXPECT_TRUE(Gameplay::UIRootController::Instance().buyTowerPopupController->isOpen);
    EXPECT_EQ(Find(kBag + "Place/Items").LocalScale().x, 0);
}

TEST_F(ItemsTest, AreOutOfTheWayWhileTheBattleWaits) {
    Enter();
    const SceneObject& panel = Find(kBag + "Place/Items");
    // Paused late and early while the bag is opening. In neither case may the movement go on,
    // neither behind the pause nor after it.
    for (const float opening : {0.3f, 0.1f}) {
        TapOn(kBag + "Button");
        Pass(opening);
        TapOn("Canvas/Hud/Top/Pause");
        Pass(0.3f);
        EXPECT_EQ(panel.LocalScale().x, 0) << opening;
        hand::Back();
        Pass(0.5f);
        EXPECT_EQ(panel.LocalScale().x, 0);
    }
    // Take taps the button once only, so this also shows that the bag takes itself for closed.
    Take(0);
    EXPECT_EQ(Left(0), 1) << "and there again";
}

TEST_F(ItemsTest, ThatAreMissingCanBeBoughtWhileTheBattleWaits) {
    Enter();
    ReadWriteDataPowerUpItem::Instance().Save(3, 0);
    Open();
    EXPECT_FALSE(Find(kItems + "1/More").IsActive());
    TapOn(kItems + "3/Picture");  // the whole slot leads to the shop
    Pass(0.5f);
    EXPECT_TRUE(LifetimeCanvas::Instance().storePopupController().isOpen);
    EXPECT_FLOAT_EQ(Clock::Scale(), 0.001f);
    // Nothing runs between this and the checks, not a single frame: the slot must follow the
    // change of the stock at once.
    ReadWriteDataPowerUpItem::Instance().ChangeItemQuantity(3, 1);
    EXPECT_EQ(Find(kItems + "3/Count").GetComponent<Text>()->text, "1");
    EXPECT_FALSE(Find(kItems + "3/More").IsActive());
}
