// Things that fly for trial, and the probes that tell what lies below a tap.
#include "devtools/Shots.h"

#include <gmock/gmock.h>
#include <SDL.h>

#include "devtools/TapProbes.h"
#include "Hand.h"
#include "ORU/Stage.h"

using namespace varnholt;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Shots : Stage {
    static void Frames(int count, float seconds) {
        for (int i = 0; i < count; ++i) App::Frame(seconds);
    }
    // Gathers components from the trees of all roots. The pointers are good only until their
    // objects are destroyed, so a test that plays on keeps a Ref.
    template <class T>
    static std::vector<T*> All() {
        std::vector<T*> all;
        for (const SceneObject* root : SceneObject::Roots())
            for (T* found : root->GetComponentsInChildren<T>()) all.push_back(found);
        return all;
    }
    // A repeated key press goes through SDL's queue like a real one and is seen in the next frame.
    // The queue keeps its own copy of the event.
    static void HoldQ() {  // as the system repeats it
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = SDLK_q;
        event.key.repeat = 1;
        SDL_PushEvent(&event);
    }
};

}  // namespace

TEST_F(Shots, PathsBendToTheSideThatIsAskedFor) {
    auto& path = Make<QuadraticPath>(R"({"controlMagnitude": 2})");
    for (const float direction : {1.f, -1.f, 0.f}) {
        // Has to come before SetPoints, which places the control point.
        path.direction = direction;
        path.SetPoints({0, 0}, {4, 0});
        // The control point lies 2 to the side of the middle: (2, 2) for direction 1. Halfway
        // along, the curve has half of that, 0.25 * 0 + 0.5 * 2 + 0.25 * 0 = 1.
        EXPECT_EQ(path.controlPoint, Vector3(2, 2 * direction));
        EXPECT_EQ(path.GetPosition(0.5f), Vector3(2, direction));
    }
    // The bent path runs on beyond its end, with these points to x = 6, while the straight one
    // below stops at 4.
    EXPECT_GT(path.GetPosition(1.5f).x, 4);
    auto& straight = Make<StraightPath>();
    straight.SetPoints({0, 0}, {4, 0});
    EXPECT_EQ(straight.GetPosition(1.5f), Vector3(4, 0));
}

TEST_F(Shots, AMoverTellsItsEndOnceUnlessItIsStopped) {
    SceneObject& object = Place(R"-({"components": {"Gong": {}, "StraightPath": {},
        "WildMover": {"path": "", "duration": 1.25, "finishPos": [5, 0], "onFinish": "Gong.Ring(there)"}}})-");
    std::vector<float> places;
    Do(*object.GetComponent<WildMover>(), "WildMover.StartMoving");
    // Five units in 1.25 s make one unit per frame. The last three frames lie beyond the end,
    // where it must neither move nor ring again.
    for (int i = 0; i < 8; ++i) {
        App::Frame(0.25f);
        places.push_back(object.Position().x);
    }
    EXPECT_THAT(places, ElementsAre(1, 2, 3, 4, 5, 5, 5, 5));
    EXPECT_EQ(Gong::rung, "there ");

    // Starting again takes it from 5 back to 0. Switched off before the first frame, it stays
    // there and the gong is silent.
    object.GetComponent<WildMover>()->StartMoving();
    object.GetComponent<WildMover>()->SetEnabled(false);
    Frames(8, 0.25f);
    EXPECT_EQ(object.Position().x, 0);
    EXPECT_EQ(Gong::rung, "there ");
}

TEST_F(Shots, ACannonReckonsWithTheDistance) {
    auto& ball = Make<CannonBallBehavior>(R"({"firingAngle": 45, "gravity": -10})");
    ball.Init({3, 0});
    // The velocity in the log is a square: 3 * 10 / sin(90°) = 30. At 45 degrees the ball then
    // rises to 30 * 0.5 / (2 * 10) = 0.75, which the end of the test expects.
    EXPECT_THAT(Logged(), AllOf(HasSubstr("distance = 3\n"), HasSubstr(" target velocity 30\n"),
                                HasSubstr("shot direction = (1, -1)\n")))
        << "level with it counts as below";
    // Aims anew, a hair higher, which is enough to turn the direction upwards. The flight below is
    // the one from this second call.
    ball.Init({3, 0.001f});
    EXPECT_THAT(Logged(), HasSubstr("shot direction = (1, 1)\n"));
    float highest = 0;
    while (ball.transform().Position().x < 3) {
        App::Frame(0.01f);
        highest = std::max(highest, ball.transform().Position().y);
    }
    EXPECT_NEAR(ball.transform().Position().y, 0, 0.1f);
    EXPECT_NEAR(highest, 0.75f, 0.05f);
}

TEST_F(Shots, AThrownBallArrivesAfterASecond) {
    // To the right, to the left and straight up, where there is no horizontal distance to divide
    // by.
    for (const float x : {4.f, -4.f, 0.f}) {
        SceneObject& scene = Place(R"({"children": {
            "Hand": {}, "Goal": {"position": [)" +
                                   std::to_string(x) + R"(, 1]},
            "Thrower": {"components": {"Projectile": {
                "target": "Goal", "throwPoint": "Hand", "ball": "@UI/Workshop/thrown_ball", "gravity": -10}}}}})");
        scene.FindChild("Thrower")->GetComponent<Projectile>()->Throw();
        // There is one ball at a time, because that of the previous round has destroyed itself.
        // The Ref tells when this one does.
        const Ref<BulletScript> ball = All<BulletScript>().at(0);
        // One second in all. To climb 1 against a gravity of 10 in that time, the ball has to
        // start upwards at 1 + 5 = 6.
        Frames(100, 0.01f);
        ASSERT_TRUE(ball);
        EXPECT_LT(Distance(ball->transform().Position(), {x, 1}), 0.2f) << x;
        Frames(3, 0.01f);
        EXPECT_FALSE(ball);
        EXPECT_THAT(Logged(), HasSubstr("Thời gian bắn = 1\ndan den dich, tu huy!\n"));
    }
}

TEST_F(Shots, QSendsTwoBulletsAroundBothSidesOncePerPress) {
    Place(R"({"children": {
        "Goal": {"position": [4, 0], "components": {"TargetScript": {}}},
        "Tower": {"components": {"MagicTowerTest": {
            "target": "Goal", "templateBullet": "@UI/Workshop/magic_shot", "throwForce": 2, "duration": 1, "firePos": ""}}}}})");
    App::Frame(0.1f);
    hand::Key(SDLK_q);
    App::Frame(0.1f);
    // A held key keeps sending presses. The count of two below shows that only the first one
    // fires.
    HoldQ();
    Frames(4, 0.1f);
    // Half a second after the press, halfway through the flight, the two are farthest apart: the
    // first above the line, the second below.
    const std::vector<BulletMagic*> bullets = All<BulletMagic>();
    ASSERT_EQ(bullets.size(), 2u);
    EXPECT_GT(bullets[0]->transform().Position().y, 0.5f);
    EXPECT_LT(bullets[1]->transform().Position().y, -0.5f);
    // Another second takes them past the end of their flight, and nothing may be left.
    Frames(10, 0.1f);
    EXPECT_THAT(All<BulletMagic>(), testing::IsEmpty());
    Logged();
}

TEST_F(Shots, AMissileTurnsAfterItsTarget) {
    Place(R"({"tag": "Player", "position": [-2, 1], "components": {"CircleCollider": {"radius": 0.3}}})");
    const Ref<SceneObject> missile = Place(R"({"components": {"BallisticBody": {"gravity": 0},
        "CircleCollider": {"radius": 0.1, "touches": "Player"}, "HomingMissile": {"speed": 3}}})");
    // Up to 4 seconds, and at speed 3 the target is less than one second away in a straight line.
    // The missile disappears only when it touches something tagged Player.
    for (int i = 0; missile && i < 400; ++i) App::Frame(0.01f);
    EXPECT_FALSE(missile);
}

TEST_F(Shots, ProbesTellWhatLiesBelowATap) {
    Place(R"({"components": {"Raycast2dTest": {}, "TestClickObject": {}}})");
    SceneObject& spot =
        Place(R"({"tag": "BuildRegion", "position": [2, 0], "components": {"BoxCollider": {}}})");
    // Holds for a few frames before letting go, so that the probes see both the press and the
    // release. Reading the log also empties it, so each tap is judged by its own lines.
    const auto tap = [&](Vector2 place) {
        hand::Press(place);
        Frames(3, 0.1f);
        hand::Release();
        Frames(1, 0.1f);
        return Logged();
    };
    EXPECT_EQ(tap({-2, 0}), "Click wtf!\n");
    EXPECT_THAT(tap({2, 0}), testing::MatchesRegex("Stage.*\n.*, 0, 0\\)\n.*, 0, 0\\)\n1\n"));
    // The same place without the tag: the collider is still hit, but the line "1" belongs to build
    // regions alone.
    spot.tag = "";
    EXPECT_THAT(tap({2, 0}), testing::Not(HasSubstr("\n1\n")));
}
