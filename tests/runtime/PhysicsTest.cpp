/*
 * Checks touches between colliders, the search for a collider at a point, and the flight of
 * ballistic bodies. Circle puts named objects under a common root, and ToldIn runs frames and
 * returns what their Listening components wrote into one shared text. A touch appears there as
 * "hearer<other ", so the expected texts also fix who hears first. Moves made by a test take
 * effect on touches only once frames have run.
 */
#include "runtime/physics/Physics.h"

#include <gtest/gtest.h>

#include "runtime/App.h"
#include "runtime/physics/BallisticBody.h"
#include "runtime/render/LineRenderer.h"
#include "runtime/scene/Pool.h"
#include "runtime/scene/Template.h"
#include "runtime/time/Tween.h"

using namespace runtime;

namespace {

// Shared by all Listening components; the fixture and ToldIn clear it, so no test sees the touches
// of another.
std::string told;

// Writes down who touched it.
class Listening : public Component {
    void OnTriggerEnter(Collider& other) override { told += object().name + "<" + other.object().name + " "; }
};
class Vanishing : public Component {
    void OnTriggerEnter(Collider&) override { object().Destroy(); }
};

struct PhysicsTest : testing::Test {
    SceneObject& root = SceneObject::Create("root");
    PhysicsTest() { told.clear(); }
    // Takes along all that was created under it, so nothing is left to touch in the next test.
    ~PhysicsTest() override { root.Destroy(); }

    // The name also serves as the tag, and touches names the tag this circle feels for. With a
    // radius of 0.25 each, two unscaled circles touch when their centres are less than 0.5 apart.
    SceneObject& Circle(std::string name, Vector3 at, std::string touches = "") {
        SceneObject& object = SceneObject::Create(name, &root);
        object.SetLocalPosition(at);
        object.tag = name;
        auto& collider = object.AddComponent<CircleCollider>();
        collider.radius = 0.25f;
        collider.touches = touches;
        object.AddComponent<Listening>();
        return object;
    }
    std::string ToldIn(int frames, float seconds = 0.02f) {
        told.clear();
        for (int i = 0; i < frames; ++i) App::Frame(seconds);
        return told;
    }
};

}  // namespace

TEST_F(PhysicsTest, BothHearOfATouchOnceHoweverTheyMove) {
    SceneObject& enemy = Circle("enemy", {5, 0});
    SceneObject& arrow = Circle("arrow", {0, 0}, "enemy");
    const std::string touch = "arrow<enemy enemy<arrow ";
    EXPECT_EQ(ToldIn(3), "");

    // The tween is over after about half of the 20 frames; staying inside for the rest must not be
    // told again.
    Tween::Move(arrow, {4.9f, 0}, 0.2f);
    EXPECT_EQ(ToldIn(20), touch) << "moved by a tween";
    arrow.SetPosition({-5, 0});
    EXPECT_EQ(ToldIn(3), "");
    arrow.SetPosition({5, 0.4f});
    EXPECT_EQ(told, "") << "not before the next fixed step";
    EXPECT_EQ(ToldIn(3), touch) << "put there by hand";

    // Leaving by being disabled is silent, but being enabled again counts as a new touch.
    enemy.GetComponent<Collider>()->SetEnabled(false);
    EXPECT_EQ(ToldIn(2), "");
    enemy.GetComponent<Collider>()->SetEnabled(true);
    EXPECT_EQ(ToldIn(3), touch) << "stood inside already";
    for (SceneObject* one : {&enemy, &arrow}) {
        one->SetActive(false);
        one->SetActive(true);
        EXPECT_EQ(ToldIn(3), touch) << "became active again between two steps";
    }

    arrow.SetPosition({5, 2});
    EXPECT_EQ(ToldIn(2), "");
    // The radius grows to 0.25 * 8 = 2, and with the enemy's 0.25 that is more than the distance
    // of 2.
    arrow.SetLocalScale(8);
    EXPECT_EQ(ToldIn(3), touch) << "grew until it touched";
}

TEST_F(PhysicsTest, OnlyWantedTagsTouch) {
    Circle("enemy", {0, 0});
    Circle("enemy", {0, 0});
    Circle("ally", {0, 0});
    EXPECT_EQ(ToldIn(2), "");
    // One touch with each enemy, both sides told. The ally's tag is not wanted, so it hears
    // nothing.
    Circle("trap", {0, 0}, "enemy");
    EXPECT_EQ(ToldIn(2), "trap<enemy enemy<trap trap<enemy enemy<trap ");
    // The distance is about 0.57, more than 0.5, though squares round the two circles would
    // overlap.
    Circle("trap", {0.4f, 0.4f}, "enemy");
    EXPECT_EQ(ToldIn(2), "") << "round ones pass each other closely";
}

TEST_F(PhysicsTest, AFastShotJumpsOverNobodyButWhoIsPutElsewhereTouchesNothingOnTheWay) {
    Circle("enemy", {0, 0});
    SceneObject& shot = Circle("shot", {-0.9f, 0}, "enemy");
    EXPECT_EQ(ToldIn(1), "");
    // Both ends are 0.9 from the enemy, too far to touch, so only the way between them can meet
    // it.
    shot.SetPosition({0.9f, 0});
    EXPECT_EQ(ToldIn(2), "shot<enemy enemy<shot ");
    // This way also leads across the enemy, but a jump of 3.9 counts as being put elsewhere and
    // not as a move.
    shot.SetPosition({-3, 0});
    EXPECT_EQ(ToldIn(2), "");
    shot.SetPosition({-0.9f, 0});
    EXPECT_EQ(ToldIn(2), "");
    shot.SetActive(false);
    // As short as the first jump, but made while inactive, so the way between must not count.
    shot.SetPosition({0.9f, 0});
    shot.SetActive(true);
    EXPECT_EQ(ToldIn(2), "") << "also when it is used again not far away";
}

TEST_F(PhysicsTest, WhatATouchTakesAwayHearsAndTellsNoMore) {
    Circle("enemy", {0, 0});
    Circle("enemy", {0, 0});
    SceneObject& bomb = Circle("bomb", {0, 0}, "enemy");
    bomb.AddComponent<Vanishing>();
    // Only the first message gets out: the bomb's own Listening was added before Vanishing. The
    // enemy it touched is not told, and the second enemy is not touched at all.
    EXPECT_EQ(ToldIn(3), "bomb<enemy ");
    EXPECT_TRUE(root.FindChild("bomb") == nullptr);
}

TEST_F(PhysicsTest, APooledObjectTouchesNothingBeforeItIsPlaced) {
    Circle("enemy", {0, 0});
    Circle("enemy", {3, 0});
    SceneObject& source = Template::FromText("pooled shot", R"({"tag": "shot", "components": {
        "CircleCollider": {"radius": 0.1, "touches": "enemy"}}})");
    // Taken without a place; it must not touch the enemy at the origin before the next lines put
    // it elsewhere.
    SceneObject& shot = Pool::For(source).Take();
    shot.AddComponent<Listening>();
    shot.SetPosition({1.5f, 0});
    EXPECT_EQ(ToldIn(3), "");
    Pool::GiveBack(shot);
    // The same object comes back at 3, and the enemy there is the only one it may touch.
    EXPECT_EQ(&Pool::For(source).Take({3, 0}), &shot);
    EXPECT_EQ(ToldIn(3), "pooled shot(Clone)<enemy enemy<pooled shot(Clone) ");
    shot.Destroy();
}

TEST_F(PhysicsTest, ShapesFollowTurnsScalesAndParents) {
    SceneObject& parent = SceneObject::Create("parent", &root);
    parent.SetLocalPosition({10, 0});
    parent.SetLocalAngles({0, 0, 90});
    parent.SetLocalScale({-2, 2, 1});
    SceneObject& child = SceneObject::Create("child", &parent);
    child.SetLocalPosition({1, 0});
    auto& box = child.AddComponent<BoxCollider>();
    box.size = {1, 0.2f};
    auto& band = child.AddComponent<BandCollider>();
    // In the world the band runs from (10, -2) over (4, -2) to (4, -8), 0.5 to each side. The
    // point (3.6, -1.8) lies beyond the ends of both stretches and is inside only because the
    // corner is round.
    band.points = {{0, 0}, {0, 3}, {3, 3}};
    band.width = 0.5f;
    auto& circle = child.AddComponent<CircleCollider>();
    // The child is at (10, -2) in the world. The offset of -2 along its y becomes 4 to the right,
    // so this circle's centre is at (14, -2).
    circle.offset = {0, -2};
    // The child's x runs down in the world, its y to the left, and all is twice as large.
    const struct {
        Collider& collider;
        Vector2 point;
        bool inside;
    } cases[] = {
        {box, {10, -2}, true},        {box, {10.15f, -2.9f}, true}, {box, {10.25f, -2}, false},
        {box, {10, -3.1f}, false},    {circle, {14, -2}, true},     {circle, {14.9f, -2}, true},
        {circle, {15.1f, -2}, false}, {band, {7, -2}, true},        {band, {7, -2.6f}, false},
        {band, {4, -7}, true},        {band, {7, -5}, false},       {band, {3.6f, -1.8f}, true},
    };
    for (const auto& one : cases)
        EXPECT_EQ(one.collider.Contains(one.point), one.inside)
            << one.collider.Type().name << " at " << one.point.x << ", " << one.point.y;
}

TEST_F(PhysicsTest, ATapFindsTheNearestThenTheTopmost) {
    const auto at = [](std::string_view layer = "") {
        const ColliderHit hit = Physics::At({0.1f, 0}, layer);
        return hit ? hit.collider->object().name : "nothing";
    };
    EXPECT_EQ(at(), "nothing");
    Circle("road", {0, 0, -5}).layer = "Map";
    Circle("low", {0, 0});
    SceneObject& high = Circle("high", {0, 0});
    // The road is much nearer but lies in the layer Map, which a search without a layer passes
    // over.
    EXPECT_EQ(at(), "high") << "drawn later";
    EXPECT_EQ(at("Map"), "road");
    high.SetSiblingIndex(0);
    EXPECT_EQ(at(), "low");
    high.AddComponent<LineRenderer>().sortingOrder = 1;
    root.FindChild("low")->AddComponent<LineRenderer>();
    EXPECT_EQ(at(), "high") << "its picture is drawn on top";
    high.GetComponent<Renderer>()->sortingOrder = -1;
    EXPECT_EQ(at(), "low");
    // Depth goes before drawing order: it is the first sibling and still wins.
    Circle("near", {0, 0, -0.5f}).SetSiblingIndex(0);
    EXPECT_EQ(at(), "near");
    Circle("arrow", {0, 0, -1}, "low");
    EXPECT_EQ(at(), "near") << "what feels for others is no target";
    root.FindChild("near")->GetComponent<Collider>()->SetEnabled(false);
    // No frame runs after this, so the search must use the present position: low is now 0.4 from
    // the point, outside its radius.
    root.FindChild("low")->SetPosition({0.5f, 0});
    EXPECT_EQ(at(), "high") << "also for what has moved since the last fixed step";
}

TEST_F(PhysicsTest, ABallisticBodyKeepsToItsParabolaAtAnyFrameRate) {
    for (const float seconds : {0.2f, 0.05f, 1 / 128.f}) {
        auto& body = SceneObject::Create("shell", &root).AddComponent<BallisticBody>();
        body.Launch({2, 6});
        // Adds up to one second in 5, 20 or 128 frames. The bound is a little below 1 so that
        // rounding in the sum does not add a frame.
        for (float t = 0; t < 0.999f; t += seconds) App::Frame(seconds);
        EXPECT_NEAR(body.transform().Position().x, 2, 1e-4f) << seconds;
        // Rising at 6 and being at 1 after a second means that 5 were lost to gravity, whatever
        // the length of the frames.
        EXPECT_NEAR(body.transform().Position().y, 1, 1e-4f) << seconds;
        body.SetActive(false);
        body.SetActive(true);
        App::Frame(0.1f);
        EXPECT_NEAR(body.transform().Position().y, 1, 1e-4f) << "deactivation ends the flight";
    }
}
