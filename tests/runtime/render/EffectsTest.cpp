/*
 * Checks what changes over time or comes from data: particles, lines, trails, text in the world,
 * and the fields that templates set. Settings go straight into the component, App::Frame lets time
 * pass, and then a sketch is read for its colours or the component is asked for its state. A
 * sketch has 320 by 180 pixels, the world's origin at (160, 90) and 25 pixels to a unit.
 */
#include <gtest/gtest.h>

#include "runtime/base/Log.h"
#include "runtime/render/LineRenderer.h"
#include "runtime/render/ParticleSystem.h"
#include "runtime/render/SpriteRenderer.h"
#include "runtime/scene/Template.h"
#include "Sketch.h"

using namespace runtime;

TEST(ParticleSystem, MakesMovesAndForgetsParticles) {
    SceneObject& object = SceneObject::Create("Sparks");
    // Off while it is being set up, because the burst comes as soon as the object is active and
    // must follow these settings.
    object.SetActive(false);
    ParticleSystem& sparks = object.AddComponent<ParticleSystem>();
    sparks.pictures = {Sketch::Plain("test/spark", {-10, -10, 20, 20}, "#ffffff")};
    sparks.rate = 10;
    sparks.burst = 3;
    sparks.maximum = 8;
    sparks.loops = false;
    sparks.startSpeed = 0;
    sparks.variety = 0;
    sparks.gravity = {0, -1};
    const auto after = [&](int tenths) {
        for (int i = 0; i < tenths; ++i) App::Frame(0.1f);
        return sparks.particles.size();
    };
    object.SetActive(true);
    EXPECT_EQ(sparks.particles.size(), 3u);
    // Three from the burst and one for each tenth of a second make 7. Four more would make 11, but
    // `maximum` holds them at 8.
    EXPECT_EQ(after(4), 7u);
    EXPECT_EQ(after(4), 8u) << "no more than the maximum";
    // It began at rest 0.8 seconds ago, so gravity alone gives this speed.
    EXPECT_NEAR(sparks.particles[0].velocity.y, -0.8f, 0.001f);

    // Those alive belong to everybody.
    sparks.particles.resize(1);
    sparks.particles[0].position = {5, 5};
    sparks.particles[0].lifetime = 9;
    sparks.Pause();
    // At this rate half a second would add five, but a paused system neither makes nor moves any.
    EXPECT_EQ(after(5), 1u);
    EXPECT_EQ(sparks.particles[0].position, (Vector2{5, 5}));
    EXPECT_EQ(sparks.CurrentState(), ParticleSystem::State::Paused);
    sparks.Play();
    after(3);
    // 0.8 seconds ran before the pause and 0.3 after it. The particle that was given a lifetime of
    // 9 outlasts the system's own time, so stopped does not yet mean empty.
    EXPECT_EQ(sparks.CurrentState(), ParticleSystem::State::Stopped) << "its second is over";
    EXPECT_TRUE(sparks.IsAlive());
    after(100);
    EXPECT_FALSE(sparks.IsAlive());
    object.Destroy();
    App::Frame(0);
}

TEST(ParticleSystem, DrawsThemWhereTheyHaveFlown) {
    Sketch sketch;
    SceneObject& object = SceneObject::Create("Snow", sketch.root);
    object.SetActive(false);
    ParticleSystem& snow = object.AddComponent<ParticleSystem>();
    snow.pictures = {Sketch::Plain("test/flake", {-50, -50, 100, 100}, "#ffffff")};
    snow.rate = 0;
    snow.burst = 1;
    snow.loops = false;
    snow.variety = snow.spread = 0;
    snow.direction = 0;
    snow.startLifetime = 4;
    snow.startSpeed = 2;
    snow.startSize = 0.5f;
    snow.fadeIn = 0.5f;
    object.SetLocalScale(2);
    object.SetLocalPosition({-2, 0});
    object.SetActive(true);
    object.SetLocalPosition({-2, 3});  // it stays behind
    App::Frame(0.25f);
    sketch.Look();
    // The object's scale doubles the speed of 2, so a quarter of a second leads from -2 to -1,
    // pixel 135. Fading in takes half of the 4 seconds; an eighth of that is over, and an eighth
    // of white is 32.
    EXPECT_EQ(sketch.At(135, 90), "32 32 32") << "it comes softly";
    for (int i = 0; i < 7; ++i) App::Frame(0.25f);
    sketch.Look();
    // At 2 seconds it is at 6, pixel 310. It is 12.5 pixels wide: half a unit of picture, halved
    // by startSize and doubled by the scale.
    EXPECT_EQ(sketch.Row(90, 290, 320, 4), "kkkkwwwk") << "eight units further";
}

TEST(LineRenderer, DrawsFromPointToPoint) {
    Sketch sketch;
    LineRenderer& line = SceneObject::Create("Beam", sketch.root).AddComponent<LineRenderer>();
    line.transform().SetLocalPosition({0, 1});
    line.points = {{-2, 0}, {2, 0}};
    line.startWidth = line.endWidth = 0.4f;
    sketch.Look();
    // Points are in the world by default, so the object's place one unit up changes nothing: the
    // line lies on row 90, from pixel 110 to 210.
    EXPECT_EQ(sketch.Row(90, 105, 220, 5), "k" + std::string(20, 'w') + "kk");
    EXPECT_EQ(sketch.Column(160, 82, 100, 5), "kwwk");
    line.inWorld = false;
    line.points[0].x = 0;
    sketch.Look();
    // Now the points count from the object, which lifts the line to row 65.
    EXPECT_EQ(sketch.At(170, 90) + sketch.At(170, 65) + sketch.At(150, 65), "kwk");
    line.points[0].x = -2;

    // Pieces of 1 unit: four of them fill the way, the second kind at every other place.
    line.pieces = {Sketch::Plain("test/piece", {0, -20, 200, 40}, "#ff0000"),
                   Sketch::Plain("test/piece2", {0, -20, 200, 40}, "#0000ff")};
    line.flicker = 0;
    sketch.Look();
    EXPECT_EQ(sketch.Row(65, 97, 235, 25), "krbrbk");
}

TEST(TrailRenderer, FollowsItsObjectAndFades) {
    Sketch sketch;
    TrailRenderer& trail = SceneObject::Create("Shot", sketch.root).AddComponent<TrailRenderer>();
    trail.startWidth = trail.endWidth = 0.4f;
    trail.lifetime = 0.5f;
    for (int i = 0; i <= 8; ++i) {
        trail.transform().SetLocalPosition({-2 + 0.5f * float(i), 0});
        App::Frame(0.1f);
    }
    sketch.Look();
    EXPECT_EQ(sketch.At(208, 90), "w");
    // The object passed here about 0.64 seconds ago.
    EXPECT_EQ(sketch.At(130, 90), "k") << "older than half a second";
    // It was here 0.24 seconds ago, about half the lifetime, so the trail is partly faded.
    EXPECT_NE(sketch.At(180, 90), "k");
    EXPECT_NE(sketch.At(180, 90), "w");

    // Moved while it is off: a trail that kept its old points would draw a line across to the new
    // place.
    trail.SetActive(false);
    trail.transform().SetLocalPosition({-2, 0});
    trail.SetActive(true);
    App::Frame(0.02f);
    sketch.Look();
    EXPECT_EQ(sketch.At(160, 90), "k") << "the next shot begins elsewhere";
}

TEST(WorldText, ShowsWhatItSaysNow) {
    Sketch sketch;
    WorldText& text = SceneObject::Create("Gold", sketch.root).AddComponent<WorldText>();
    text.style.size = 200;
    // One component goes from a word to none and back, so nothing that was drawn before may stay.
    for (const std::string word : {"I", "", "I"}) {
        text.text = word;
        sketch.Look();
        EXPECT_EQ(sketch.At(160, 90), word.empty() ? "k" : "w");
    }
    EXPECT_TRUE(text.Bounds().Contains({0, 0}));
}

TEST(SpriteRenderer, DataNamePicturesAndLayers) {
    std::string logged;
    const Log::Listener listener([&](Log::Level, std::string_view line) { logged += line; });
    SceneObject& object = SceneObject::Copy(Template::FromText("Heart", R"({"components": {
        "SpriteRenderer": {"sprite": "ui/icon_life", "sortingLayer": "Effects", "color": "#ff000080"}}})"));
    const auto& renderer = *object.GetComponent<SpriteRenderer>();
    EXPECT_EQ(renderer.sprite.Path(), "ui/icon_life");
    EXPECT_EQ(renderer.sortingLayer, SortingLayer::Effects);
    SceneObject& sign = SceneObject::Copy(Template::FromText("Sign", R"({"components": {
        "WorldText": {"style": {"like": "title", "size": 20}}}})"));
    // `like` brings in the named style, and the size beside it replaces that one value.
    const TextStyle& style = sign.GetComponent<WorldText>()->style;
    EXPECT_TRUE(style.title) << "a title is like a label";
    EXPECT_EQ(style.size, 20);
    EXPECT_EQ(logged, "");
    // The wrong name is told when the template is read; no copy has to be made.
    Template::FromText("Wrong", R"({"components": {"SpriteRenderer": {"sprite": "ui/icon_live"}}})");
    EXPECT_NE(logged.find("ui/icon_live"), std::string::npos);
    object.Destroy();
    sign.Destroy();
    App::Frame(0);
}
