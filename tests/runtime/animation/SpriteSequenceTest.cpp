/*
 * Plays a sequence of three coloured pictures for a number of frames and checks the colour in the
 * middle of the sketch.
 */
#include "runtime/animation/SpriteSequence.h"

#include <gtest/gtest.h>

#include "runtime/render/Sketch.h"

using namespace runtime;

TEST(SpriteSequence, ShowsOnePictureAfterTheOtherFromTheFirst) {
    Sketch sketch;
    SceneObject& object = SceneObject::Create("Coin", sketch.root);
    auto& sequence = object.AddComponent<SpriteSequence>();
    for (const char* color : {"#ff0000", "#00ff00", "#0000ff"})
        sequence.pictures.push_back(Sketch::Plain(color, {-50, -50, 100, 100}, color));
    struct Case {
        bool loops;
        int frames;  // of a fortieth of a second
        const char* shown;
    };
    // Each picture lasts 0.1 seconds. Ten frames are 0.25, halfway through blue, which fades if
    // nothing follows but not in a loop. After 18 frames the end is past.
    const Case cases[] = {{false, 2, "r"}, {false, 6, "g"}, {false, 10, "0 0 128"}, {false, 18, "k"},
                          {true, 2, "r"},  {true, 10, "b"}, {true, 14, "r"}};
    for (const Case& one : cases) {
        sequence.loops = one.loops;
        // Off and on again starts the sequence anew.
        object.SetActive(false);
        object.SetActive(true);
        for (int i = 0; i < one.frames; ++i) App::Frame(0.025f);
        sketch.Look();
        EXPECT_EQ(sketch.At(160, 90), one.shown) << one.frames;
    }
}
