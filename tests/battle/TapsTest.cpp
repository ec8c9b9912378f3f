/*
 * Plays fingers, the wheel and the back key into a running battle and checks who answers: an
 * enemy, a free spot, a hero, coins, a menu or the camera. A test begins a map, sets up towers and
 * heroes through the game's singletons, gives input through hand and lets frames go by before it
 * looks at the result. What was reached is read from those singletons or from the fixture's own
 * records, selected and spots, which fill only after Listen. Both run on through a whole test, so
 * a loop either expects the running total or clears it.
 */
#include <gmock/gmock.h>

#include "app/GameEventCenter.h"
#include "app/GameTools.h"
#include "battle/Fixture.h"
#include "battle/IncomingWavePopup.h"
#include "battle/InputFilterManager.h"
#include "enemies/SpawnEnemy.h"
#include "heroes/HeroBar.h"
#include "heroes/HeroesManager.h"
#include "heroes/HeroModel.h"
#include "items/PowerUpTray.h"
#include "runtime/animation/FigureRenderer.h"
#include "runtime/render/Camera.h"
#include "runtime/render/Screen.h"
#include "towers/SpawnTower.h"
#include "towers/TowerModel.h"
#include "towers/ui/BuildRegion.h"
#include "towers/ui/BuyTowerPopup.h"
#include "units/Pickups.h"

using namespace varnholt;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class TapsTest : public BattleTest {
protected:
    // The subscribed handler holds this, so it has to go before the members it writes to. It also
    // runs after tests that never called Listen.
    ~TapsTest() override { GameEventCenter::Instance().Unsubscribe(listener); }
    // Comes after Begin, and after whatever should not be counted: ReachWhatStandsThere first lets
    // its enemy arrive, so that its records hold nothing but the answers to its own taps.
    void Listen() {
        // The id -1 is recorded too and means that nobody is selected.
        GameEventCenter::Instance().Subscribe(
            GameEventType::OnSelectEnemy,
            SelectCharacterSubscriberData(listener, [this](int id) { selected.push_back(id); }));
        // Counts the clicks without telling which spot was meant, so a test has to know what lies
        // under its finger.
        InputFilterManager::Instance().onClickBuildRegion.Add([this] { ++spots; });
    }
    // Across the middle of the screen.
    static void Drag(Vector2 way, int times) {
        // The finger goes from half of way before the middle to half of way behind it, and the map
        // follows it. With {-4, 0} it starts 2 to the right and ends 2 to the left, so the view
        // moves to the right. The middle is asked for anew in each round because the drag before
        // has moved it. Half of way must fit into half of the view, or the finger would start
        // outside the screen.
        for (int i = 0; i < times; ++i) {
            hand::Press(Camera::View().Center() - way / 2);
            App::Frame(0.02f);
            hand::Move(Camera::View().Center() + way / 2);
            App::Frame(0.02f);
            hand::Release();
            App::Frame(0.02f);
        }
    }
    // An id of its own keeps the unsubscribing in the destructor from touching other listeners.
    const int listener = GameTools::GetUniqueId();
    std::vector<int> selected;
    int spots = 0;
};

}  // namespace

TEST_F(TapsTest, ReachWhatStandsThere) {
    Begin(0);
    CallWave();
    Pass(4);
    Listen();
    // An enemy must be on the road by now; at throws if none has come, rather than reading past
    // the list.
    EnemyModel& enemy = *Battle().ListActiveEnemy.at(0);
    const Vector2 body = Vector2(enemy.transform().Position()) + Vector2{0, 0.3f};
    hand::Tap(body);
    App::Frame(0.02f);
    EXPECT_THAT(selected, ElementsAre(-1, enemy.Id)) << "first nobody, then the one that was tapped";

    hand::Tap(Vector2(Find("Battle/map_campaign_0(Clone)/Spots/spot(Clone)").Position()));
    App::Frame(0.02f);
    EXPECT_EQ(spots, 1);

    // A drag ends on the spot, and a button was just tapped: both are no taps on the map.
    selected.clear();
    // The finger goes down on the enemy and slips by 0.5, more than a tap may, so its release must
    // select nobody.
    hand::Press(body);
    App::Frame(0.02f);
    hand::Move(body + Vector2{0, 0.5f});
    App::Frame(0.02f);
    hand::Release();
    App::Frame(0.02f);
    TapOn("Canvas/Hud/Top/Speed");
    // The position is read again, since the enemy may have walked on during the frames of the
    // drag.
    hand::Tap(Vector2(enemy.transform().Position()) + Vector2{0, 0.3f});
    App::Frame(0.02f);
    // Messages that nobody is selected are welcome here in any number, even none; an enemy's id is
    // not.
    EXPECT_THAT(selected, testing::Each(-1));
    EXPECT_EQ(spots, 1);
}

// On the fifteenth map a tower stands right in front of a free spot.
TEST_F(TapsTest, GoToWhoseMiddleIsNearest) {
    Begin(14, {1, 2});
    const auto spot = [](int number) -> SceneObject& {
        return BuildRegionManager::Instance().Region(number).object();
    };
    const auto build = [](int id, int level, int place) -> SceneObject& {
        return SpawnTower::Instance().Build(id, level, place).object();
    };
    // Lamp and mint stand still for the whole test, while the two heroes are put where they
    // overlap something: the rider 0.3 beside and 0.3 below the lamp's foot, the other hero 0.1
    // below the middle of spot 5.
    SceneObject& lamp = build(3, 2, 7);
    SceneObject& mint = build(4, 0, 0);
    auto& coins = *mint.GetComponentInChildren<ProducedGoldController>(true);
    coins.Init(9);
    SceneObject& hero = HeroesManager::Instance().GetHero(2)->object();
    SceneObject& rider = HeroesManager::Instance().GetHero(1)->object();
    rider.SetPosition(lamp.Position() + Vector3{0.3f, -0.3f});
    hero.SetPosition(Vector3(Vector2(spot(5).Position()) + Vector2{0, -0.1f}));
    Pass(0.3f);  // the bubble grows
    // A case taps at the position of foot, raised by up, and expects taker. So {0, 1.1f} over the
    // lamp hits its roof, where a free spot lies behind. Over the mint the height decides: 1.3 and
    // 0.8 belong to the coins, 0.1 to the mint itself.
    const struct {
        const char* where;
        const SceneObject& foot;
        Vector2 up;
        const SceneObject& taker;
    } cases[] = {
        {"a roof with a free spot behind it", lamp, {0, 1.1f}, lamp},
        {"a free spot behind a tower", spot(4), {0, 0}, spot(4)},
        {"a hero in front of a tower", rider, {0, 0.4f}, rider},
        {"a tower behind a hero", lamp, {0, 0.6f}, lamp},
        {"a free spot under a hero's feet", spot(5), {0, 0}, spot(5)},
        {"a hero on a free spot", hero, {0, 0.6f}, hero},
        {"coins", mint, {0, 1.3f}, coins.object()},
        {"the roof below coins", mint, {0, 0.8f}, coins.object()},
        {"a mint's door", mint, {0, 0.1f}, mint},
    };
    for (const auto& [where, foot, up, taker] : cases) {
        const ColliderHit hit = InputFilterManager::WhoTakes(Vector2(foot.Position()) + up);
        // Objects are compared by address. A tap that hits nothing gives null and fails with the
        // name of its case, rather than reading a collider that isn't there.
        EXPECT_EQ(hit ? &hit.collider->object() : nullptr, &taker) << where;
    }
    // Number 4 was the free spot of the cases above. With a tower on it the lamp must still win
    // 1.1 above its own foot, while the new tower answers 1.6 above its foot.
    SceneObject& behind = build(0, 2, 4);
    const auto taker = [](Vector2 at) { return &InputFilterManager::WhoTakes(at).collider->object(); };
    EXPECT_EQ(taker(Vector2(lamp.Position()) + Vector2{0, 1.1f}), &lamp) << "one tower hides another";
    EXPECT_EQ(taker(Vector2(behind.Position()) + Vector2{0, 1.6f}), &behind);
}

// Their bubble floats above the roof, which may be beyond the screen or below its counters.
TEST_F(TapsTest, ReachTheCoinsOfEveryMint) {
    const struct { int map, spot; } cases[] = {{6, 6}, {7, 6}, {9, 5}, {13, 8}, {13, 9}, {14, 8}};
    for (const auto& [map, spot] : cases) {
        Begin(map);
        // No wave is called here, so the battle is marked as started by hand.
        Battle().IsGameStart = true;
        TowerModel& mint = SpawnTower::Instance().Build(4, 2, spot);
        auto& coins = *mint.GetComponentInChildren<ProducedGoldController>(true);
        coins.Init(28);
        App::Frame(0.02f);
        const int before = Battle().Money;
        // The bubble is asked for its place only after a frame has passed since Init, so the tap
        // follows it to wherever it floats by then.
        hand::Tap(Vector2(coins.transform().Position()));
        // The gold must be there after a single frame, and exactly as much as Init was given: 28.
        App::Frame(0.02f);
        EXPECT_EQ(Battle().Money, before + 28) << map << ", " << spot;
    }
}

TEST_F(TapsTest, DontOpenTheSpotBehindCoinsThatWereJustTaken) {
    Begin(14);
    Listen();
    auto& coins = *SpawnTower::Instance().Build(4, 0, 7).GetComponentInChildren<ProducedGoldController>(true);
    coins.Init(9);
    Pass(0.3f);
    // Kept as a copy, since all three taps must hit the same place, also once the coins are gone.
    const Vector2 bubble(coins.transform().Position());
    // The count is a running total. The first tap takes the coins. The second comes 0.1 s later
    // and must open nothing, which is checked for a whole second. The third comes after that
    // second and opens the spot, so the total becomes 1.
    for (const auto& [wait, opened] : {std::pair(0.1f, 0), {1.f, 0}, {0.1f, 1}}) {
        hand::Tap(bubble);
        Pass(wait);
        EXPECT_EQ(spots, opened);
    }
}

// A hero's button puts back the order that soldiers were waiting for.
TEST_F(TapsTest, GiveOneOrderAtATime) {
    Begin(0, {2});
    TowerModel& barracks = SpawnTower::Instance().Build(1, 0, 0);
    // The tower's menu needs its time to open before the button in it can be tapped.
    barracks.ChooseTower();
    Pass(0.3f);
    TapOn("Canvas/Towers/Upgrade/Content/Rally");
    EXPECT_TRUE(Battle().RecordingPosition);
    Pass(0.5f);
    // One click has to do both: choose hero 2 and end the recording of a position for the
    // soldiers.
    SceneObject::FindFirst<SelectHero>()->OnClick();
    EXPECT_EQ(HeroesManager::Instance().heroIDChoosing, 2);
    EXPECT_FALSE(Battle().RecordingPosition);
}

TEST_F(TapsTest, SendAHeroAShortStepButNotWhenHeIsTappedAgain) {
    Begin(0, {2});
    const SceneObject& hero = HeroesManager::Instance().GetHero(2)->object();
    // The two points lie on the hero or close to him: middle is 0.4 above his feet, pan 0.5 above
    // and 0.4 aside. His home is copied, so it stays put when he walks.
    const Vector2 home = hero.Position(), middle = home + Vector2{0, 0.4f}, pan = home + Vector2{0.4f, 0.5f};
    const struct {
        Vector2 place;
        float wait;
    } taps[] = {{pan, 0.3f}, {pan, 1}, {pan, 0}, {middle, 1}, {home + Vector2{0.35f, 0}, 0}};
    for (const auto& [place, wait] : taps) {
        // Looks at what the tap of the round before has done. So the four taps on pan and middle
        // must all leave him at home, however long the pause after them was; the fifth is judged
        // after the loop.
        EXPECT_EQ(Vector2(hero.Position()), home);
        hand::Tap(place);
        Pass(0.1f + wait);
    }
    // The step of 0.35 gets another second, and he may stop up to 0.05 beside its end.
    Pass(1);
    EXPECT_NEAR(hero.Position().x, home.x + 0.35f, 0.05f);
}

// He may fight there, and the next tap would send him away.
TEST_F(TapsTest, DontChooseAHeroWhereASpellWasJustCast) {
    Begin(0, {2});
    HeroesManager& heroes = HeroesManager::Instance();
    const Vector2 body = Vector2(heroes.GetHero(2)->transform().Position()) + Vector2{0, 0.3f};
    heroes.ChooseHeroSkill(2);
    // The first tap casts the spell and the second, 0.1 s later on the same place, must not choose
    // the hero. After a tap one unit aside, the same place chooses him again.
    const std::pair<Vector2, int> taps[] = {{body, -1}, {body, -1}, {body + Vector2{1, 0}, -1}, {body, 2}};
    for (const auto& [place, chosen] : taps) {
        hand::Tap(place);
        Pass(0.1f);
        EXPECT_EQ(heroes.heroIDChoosing, chosen);
    }
}

TEST_F(TapsTest, SeeWhoStandsBehindATower) {
    Begin(7, {2});
    const SceneObject& tower = SpawnTower::Instance().Build(3, 2, 4).object();
    SceneObject& hero = HeroesManager::Instance().GetHero(2)->object();
    // The hero stands 0.8 above the tower's foot and so behind it. Right behind, the tower must be
    // see-through after 0.6 s; one unit aside it must be opaque again, which shows that it also
    // fades back.
    for (const auto& [aside, isHidden] : {std::pair(0.f, true), {1.f, false}}) {
        hero.SetPosition(tower.Position() + Vector3{aside, 0.8f});
        Pass(0.6f);
        EXPECT_EQ(tower.GetComponent<FigureRenderer>()->color.a < 1, isHidden) << aside;
    }
}

// Fingers slip a little, and a slow one still drags the map.
TEST_F(TapsTest, ADragIsToldByItsWay) {
    // What counts is the whole way and not the speed: two steps of 0.04 make 0.08 and are still a
    // tap, forty steps of 0.01 make 0.4 and are a drag, although each of them is shorter.
    const struct {
        float step;
        int steps;
        bool isTap;
    } cases[] = {{0.04f, 2, true}, {0.01f, 40, false}};
    for (const auto& [step, steps, isTap] : cases) {
        Begin(0);
        Listen();
        const Vector2 spot(Find("Battle/map_campaign_0(Clone)/Spots/spot(Clone)").Position());
        const float before = Camera::View().x;
        hand::Press(spot);
        App::Frame(0.02f);
        for (int i = 1; i <= steps; ++i) {
            // Given in pixels, 100 to a unit with y pointing down and the map's origin at 640,
            // 360. A place on the map would shift under the finger as soon as the drag moves the
            // camera.
            hand::Move(640 + 100 * (spot.x + step * float(i)), 360 - 100 * spot.y);
            App::Frame(0.02f);
        }
        hand::Release();
        App::Frame(0.02f);
        EXPECT_EQ(spots, isTap ? 1 : 0) << step;
        // Meant exactly: a tap may not move the camera at all, not even by the little that the
        // finger slipped.
        EXPECT_EQ(Camera::View().x == before, isTap) << step;
        // Begin starts a new battle, but this count belongs to the fixture and would run on into
        // the next case.
        spots = 0;
    }
}

TEST_F(TapsTest, CountAgainAfterEveryGesture) {
    Begin(0);
    Listen();
    hand::Press(500, 300);
    hand::Press(700, 300, 1);
    App::Frame(0.02f);
    hand::Release(0);  // the other one moves on alone
    App::Frame(0.02f);
    // The finger that stays goes on from 700 to 780 pixels. Neither its way nor the pair of
    // fingers may be remembered by the tap that follows.
    for (int i = 1; i < 5; ++i) {
        hand::Move(700 + 20 * float(i), 300, 1);
        App::Frame(0.02f);
    }
    hand::Release(1);
    Pass(0.5f);
    const Vector2 spot(Find("Battle/map_campaign_0(Clone)/Spots/spot(Clone)").Position());
    hand::Tap(spot);
    App::Frame(0.02f);
    EXPECT_EQ(spots, 1);
    // Each slips by 0.08, which is still a tap. If the ways were added up, the last one would have
    // 0.24 behind it and be taken for a drag.
    for (const Vector2 place : {Vector2{3, -3}, {3, -3}, spot}) {  // each slips a little
        hand::Press(place);
        App::Frame(0.02f);
        hand::Move(place + Vector2{0.08f, 0});
        App::Frame(0.02f);
        hand::Release();
        App::Frame(0.02f);
    }
    EXPECT_EQ(spots, 2);
}

// On the fifth map a spot lies so low that they reach into the box of its menu.
TEST_F(TapsTest, OnHeroesFacesCloseTheMenuOfASpot) {
    Begin(4, {0});
    BuildRegionManager::Instance().InvokeClickk(5);
    Pass(0.5f);
    const auto& menu = *Gameplay::UIRootController::Instance().buyTowerPopupController;
    const Vector2 face =
        Vector2(SceneObject::FindFirst<SelectHeroSkill>()->transform().Position()) + Vector2{0, 0.1f};
    // The test says something only while the face really lies inside the box of the open menu. If
    // the layout changes, it stops here.
    ASSERT_TRUE(menu.isOpen && RectTransform::Of(menu.object())->Contains(face));
    hand::Tap(face);
    Pass(0.1f);
    // One tap does both: it chooses the skill of hero 0 and closes the menu, although it fell into
    // the menu's box.
    EXPECT_EQ(HeroesManager::Instance().heroSkillIDChoosing, 0);
    EXPECT_FALSE(menu.isOpen);
}

TEST_F(TapsTest, ChooseASpotThatLooksOutOfATowersRing) {
    Begin(13);
    SpawnTower::Instance().Build(4, 0, 4).ChooseTower();
    Pass(0.5f);
    // A single tap has to leave the tower's ring and open the menu of spot 1; no tap is spent on
    // closing.
    hand::Tap(Vector2(BuildRegionManager::Instance().Region(1).transform().Position()));
    Pass(0.5f);
    EXPECT_TRUE(Gameplay::UIRootController::Instance().buyTowerPopupController->isOpen);
    EXPECT_EQ(BuildRegionManager::Instance().currentTowerRegionIDSelected, 1);
}

TEST_F(TapsTest, TakeCoinsThatLookOutOfASpotsRing) {
    Begin(13);
    auto& coins = *SpawnTower::Instance().Build(4, 2, 4).GetComponentInChildren<ProducedGoldController>(true);
    coins.Init(28);
    // The reverse of the test above: here a spot's menu is open and the tap beside it must reach
    // the coins.
    BuildRegionManager::Instance().InvokeClickk(1);
    Pass(0.5f);
    const int before = Battle().Money;
    hand::Tap(Vector2(coins.transform().Position()));
    App::Frame(0.02f);
    EXPECT_EQ(Battle().Money, before + 28);
}

TEST_F(TapsTest, ChooseASpotBesideAnOpenPreview) {
    Begin(0);
    Listen();
    const Vector2 spot(Find("Battle/map_campaign_0(Clone)/Spots/spot(Clone)").Position());
    // The spot is held for no time at all and then for 0.08 s, as a quick and a slower finger
    // would.
    for (const float seconds : {0.f, 0.08f}) {
        hand::Tap(Vector2(SceneObject::FindFirst<InMapStartWaveButton>()->transform().Position()));
        Pass(0.5f);
        ASSERT_TRUE(SceneObject::FindFirst<IncomingWavePopupController>());
        hand::Press(spot);
        Pass(seconds, 0.02f);
        hand::Release();
        Pass(0.5f);
        // Reads the count and sets it back to 0, so that both rounds expect one click.
        EXPECT_EQ(std::exchange(spots, 0), 1) << seconds;
        // Without this the second round would begin with the spot's menu still open.
        Gameplay::UIRootController::Instance().buyTowerPopupController->Close();
        Pass(0.5f);
    }
}

// Two fingers seldom leave the screen together.
TEST_F(TapsTest, DontComeFromAPinch) {
    Begin(0);
    Listen();
    const Vector2 spot(Find("Battle/map_campaign_0(Clone)/Spots/spot(Clone)").Position());
    hand::Press(spot);
    hand::Press(1000, 300, 1);
    App::Frame(0.02f);
    // The first finger has not moved and lifts half a second later from the very spot it was put
    // on. It was part of a pinch, though, so this is no tap.
    hand::Release(1);
    Pass(0.5f);
    hand::Release();
    App::Frame(0.02f);
    EXPECT_EQ(spots, 0);
}

// On the second map a bridge carries the road over a river that runs into a pond.
TEST_F(TapsTest, SayWhereAHeroActs) {
    Begin(1);
    HeroesManager& heroes = HeroesManager::Instance();
    std::vector<int> casts;
    heroes.onCastHeroSkillToAssignedPosition.Add([&](int hero, Vector2) { casts.push_back(hero); });
    const Vector2 river{0.3f, 3.2f}, pond{0.9f, 0.2f}, bridge{0.3f, 1.5f}, grass{-3, -0.3f};
    int hero = 0;
    for (const Vector2 place : {river, pond, bridge, grass}) {
        // The hero's number also tells the place: 0 river, 1 pond, 2 bridge, 3 grass. Casts of 2
        // and 3 alone thus mean that water refuses a spell and the bridge above it doesn't.
        heroes.ChooseHeroSkill(hero++);
        hand::Tap(place);
        App::Frame(0.02f);
        EXPECT_EQ(heroes.heroSkillIDChoosing, -1) << "one tap is enough, wherever it goes";
    }
    EXPECT_THAT(casts, ElementsAre(2, 3));
}

TEST_F(TapsTest, MoveTheCameraWithinTheMap) {
    const struct {
        int width;
        // The view is 7.2 high at home, and its width follows the shape of the screen: 7.2 * 320 /
        // 180 = 12.8 and 7.2 * 400 / 180 = 16.
        float viewWidth, edge;  // at home, and how far the view reaches when it is as near as possible
    } screens[] = {{320, 12.8f, 7.2f}, {400, 16, 7.2f}};
    for (const auto& [width, viewWidth, edge] : screens) {
        Screen::Open(Screen::Kind::Unseen, width, 180);
        Begin(0);
        EXPECT_NEAR(Camera::View().width, viewWidth, 0.01f) << "the whole map";
        EXPECT_NEAR(Camera::View().height, 7.2f, 0.01f);
        // More than is needed, so that the zoom stops at its limit, a view 4 high.
        hand::Wheel(50);
        Pass(1);
        EXPECT_NEAR(Camera::View().height, 4, 0.01f);
        // On the narrow screen the near view is 4 * 320 / 180 = 7.1 wide and has 14.4 - 7.1 = 7.3
        // to go from edge to edge. Four drags of 4 are more than that, so it is the edge that
        // stops it.
        Drag({-4, 0}, 4);
        EXPECT_NEAR(Camera::View().x + Camera::View().width, edge, 0.01f);
        Drag({4, 0}, 4);
        EXPECT_NEAR(Camera::View().x, -edge, 0.01f);
        Drag({0, -3}, 4);
        EXPECT_NEAR(Camera::View().y + Camera::View().height, 4.1f, 0.01f);
        Drag({0, 3}, 5);
        EXPECT_NEAR(Camera::View().y, -4.1f, 0.01f);
        Screen::Close();
    }
}

TEST_F(TapsTest, TheBackKeyPutsAwayWhatIsOpenAndThenPauses) {
    Begin(0, {2});
    auto& ui = Gameplay::UIRootController::Instance();
    HeroesManager& heroes = HeroesManager::Instance();
    // Functions and not values, since a thing is opened and asked about only when its turn comes,
    // with the ones before it put away.
    const struct {
        const char* what;
        std::function<void()> open;
        std::function<bool()> isOpen;
    } kThings[] = {
        {"a spot's menu",
         [] { hand::Tap(Vector2(Find("Battle/map_campaign_0(Clone)/Spots/spot(Clone)").Position())); },
         [&] { return ui.buyTowerPopupController->isOpen; }},
        {"the bag", [] { PowerUpItemPopupController::Instance().OnClick(); },
         [] { return PowerUpItemPopupController::Instance().IsInUse(); }},
        {"a hero's way", [&] { heroes.ChooseHero(2); }, [&] { return heroes.heroIDChoosing >= 0; }},
        {"a hero's skill", [&] { heroes.ChooseHeroSkill(2); },
         [&] { return heroes.heroSkillIDChoosing >= 0; }},
        {"a post for soldiers",
         [] {
             SpawnTower::Instance().Build(1, 0, 0).ChooseTower();
             Pass(0.3f);
             TapOn("Canvas/Towers/Upgrade/Content/Rally");
         },
         [] { return Battle().RecordingPosition; }},
    };
    for (const auto& [what, open, isOpen] : kThings) {
        open();
        Pass(0.5f);
        EXPECT_TRUE(isOpen()) << what;
        hand::Back();
        Pass(0.5f);
        EXPECT_FALSE(isOpen()) << what;
        // The key that closed something must not pause the battle as well.
        EXPECT_FALSE(Battle().IsPause) << what;
    }
    // Nothing is open any more, so now the same key pauses.
    hand::Back();
    Pass(0.5f);
    EXPECT_TRUE(Battle().IsPause);
}
