#include <gmock/gmock.h>

#include "app/GameEventCenter.h"
#include "app/GameTools.h"
#include "battle/Fixture.h"
#include "battle/InputFilterManager.h"
#include "heroes/HeroesManager.h"
#include "heroes/HeroModel.h"
#include "runtime/render/Camera.h"
#include "runtime/render/Screen.h"

using namespace varnholt;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class TapsTest : public BattleTest {
protected:
    ~TapsTest() override { GameEventCenter::Instance().Unsubscribe(listener); }
    void Listen() {
        GameEventCenter::Instance().Subscribe(
            GameEventType::OnSelectEnemy,
            SelectCharacterSubscriberData(listener, [this](int id) { selected.push_back(id); }));
        InputFilterManager::Instance().onClickBuildRegion.Add([this] { ++spots; });
    }
    // Across the middle of the screen.
    static void Drag(Vector2 way, int times) {
        for (int i = 0; i < times; ++i) {
            hand::Press(Camera::View().Center() - way / 2);
            App::Frame(0.02f);
            hand::Move(Camera::View().Center() + way / 2);
            App::Frame(0.02f);
            hand::Release();
            App::Frame(0.02f);
        }
    }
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
    hand::Press(body);
    App::Frame(0.02f);
    hand::Move(body + Vector2{0, 0.5f});
    App::Frame(0.02f);
    hand::Release();
    App::Frame(0.02f);
    TapOn("Canvas/Hud/Top/Speed");
    hand::Tap(Vector2(enemy.transform().Position()) + Vector2{0, 0.3f});
    App::Frame(0.02f);
    EXPECT_THAT(selected, testing::Each(-1));
    EXPECT_EQ(spots, 1);
}

TEST_F(TapsTest, ReachASpotUnderAHero) {
    Begin(0, {2});
    Listen();
    const Vector2 spot(Find("Battle/map_campaign_0(Clone)/Spots/spot(Clone)").Position());
    HeroesManager::Instance().GetHero(2)->transform().SetPosition(Vector3(spot + Vector2{0, -0.1f}));
    App::Frame(0.02f);
    hand::Tap(spot);
    App::Frame(0.02f);
    EXPECT_EQ(spots, 1);
    EXPECT_EQ(HeroesManager::Instance().heroIDChoosing, -1);
}

// Fingers slip a little, and a slow one still drags the map.
TEST_F(TapsTest, ADragIsToldByItsWay) {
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
            hand::Move(640 + 100 * (spot.x + step * float(i)), 360 - 100 * spot.y);
            App::Frame(0.02f);
        }
        hand::Release();
        App::Frame(0.02f);
        EXPECT_EQ(spots, isTap ? 1 : 0) << step;
        EXPECT_EQ(Camera::View().x == before, isTap) << step;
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
    for (int i = 1; i < 5; ++i) {
        hand::Move(700 + 20 * float(i), 300, 1);
        App::Frame(0.02f);
    }
    hand::Release(1);
    Pass(0.5f);
    hand::Tap(Vector2(Find("Battle/map_campaign_0(Clone)/Spots/spot(Clone)").Position()));
    App::Frame(0.02f);
    EXPECT_EQ(spots, 1);
}

// On the second map a bridge carries the road over a river that runs into a pond.
TEST_F(TapsTest, SayWhereAHeroActs) {
    Begin(1);
    HeroesManager& heroes = HeroesManager::Instance();
    std::vector<int> casts;
    heroes.onCastHeroSkillToAssignedPosition.Add([&](int hero, Vector2) { casts.push_back(hero); });
    const Vector2 river{0.3f, 3.2f}, pond{0.9f, 0.2f}, bridge{0.3f, 1.5f}, grass{-3, -0.3f};
    for (const Vector2 place : {river, pond, bridge, grass}) {
        heroes.ChooseHeroSkill(int(casts.size()) + 5);
        hand::Tap(place);
        App::Frame(0.02f);
        EXPECT_EQ(heroes.heroSkillIDChoosing, -1) << "one tap is enough, wherever it goes";
    }
    EXPECT_THAT(casts, ElementsAre(5, 6));
}

TEST_F(TapsTest, MoveTheCameraWithinTheMap) {
    const struct {
        int width;
        float viewWidth, edge;  // at home, and how far the view reaches when it is as near as possible
    } screens[] = {{320, 12.8f, 7.2f}, {400, 16, 7.2f}};
    for (const auto& [width, viewWidth, edge] : screens) {
        Screen::Open(Screen::Kind::Unseen, width, 180);
        Begin(0);
        EXPECT_NEAR(Camera::View().width, viewWidth, 0.01f) << "the whole map";
        EXPECT_NEAR(Camera::View().height, 7.2f, 0.01f);
        hand::Wheel(50);
        Pass(1);
        EXPECT_NEAR(Camera::View().height, 4, 0.01f);
        Drag({-4, 0}, 4);
        EXPECT_NEAR(Camera::View().x + Camera::View().width, edge, 0.01f);
        Drag({4, 0}, 4);
        EXPECT_NEAR(Camera::View().x, -edge, 0.01f);
        Screen::Close();
    }
}
