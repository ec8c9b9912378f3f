#include <gtest/gtest.h>

#include "runtime/animation/SpriteSequence.h"
#include "runtime/App.h"
#include "runtime/render/Screen.h"

using namespace runtime;

TEST(SpriteSequence, ShowsOnePictureAfterTheOtherFromTheFirst) {
    Screen::Open(Screen::Kind::Unseen, 160, 90);
    SceneObject& object = SceneObject::Create("Coin");
    auto& sequence = object.AddComponent<SpriteSequence>();
    for (const char* picture : {"fx/coin1", "fx/coin2", "fx/coin3"})
        sequence.pictures.push_back(Sprite::Load(picture));
    struct Case {
        bool loops;
        int frames;  // of a twentieth of a second
        const char* shown;
    };
    const Case cases[] = {
        {false, 1, "fx/coin1"}, {false, 3, "fx/coin2"}, {false, 9, "fx/coin3"}, {true, 7, "fx/coin1"}};
    for (const Case& one : cases) {
        sequence.loops = one.loops;
        object.SetActive(false);
        object.SetActive(true);
        for (int i = 0; i < one.frames; ++i) App::Frame(0.05f);
        EXPECT_EQ(sequence.sprite.Path(), one.shown) << one.frames;
        EXPECT_EQ(sequence.color.a, 1) << "it can be shown again";
    }
    object.Destroy();
    App::Frame(0);
    Screen::Close();
}
