/*
 * Checks drawing by the pixels it leaves, read back as letters for pure colours or as three
 * numbers. Tests either hang renderers below the sketch's root and look, or call the painter
 * inside Draw. With the origin in the middle, a sketch of 320 by 180 has 25 pixels to a unit of
 * the world and one of 1280 by 720 has 100; 200 units of a picture make one unit of the world.
 * Tests of text mostly compare blocks with one another, so they depend little on the widths of
 * letters.
 */
#include <gtest/gtest.h>

#include <random>

#include "runtime/App.h"
#include "runtime/base/Log.h"
#include "runtime/render/Camera.h"
#include "runtime/render/SpriteRenderer.h"
#include "runtime/render/TextBlock.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "Sketch.h"

using namespace runtime;

namespace {

// In a canvas of this size one interface pixel is a quarter of a pixel of the screen.
constexpr Matrix kCanvas{0.01f, 0, 0, 0.01f, 0, 0};

}  // namespace

TEST(Painter, APictureStandsOnItsPivotAtItsScale) {
    Sketch sketch;
    // 200 x 100 units, one to the right of its pivot and half a unit up: 25 x 12.5 pixels.
    const Sprite sprite = Sketch::Plain("test/flag", {0, -100, 200, 100}, "#ff0000");
    SpriteRenderer& renderer = SceneObject::Create("Flag", sketch.root).AddComponent<SpriteRenderer>();
    renderer.sprite = sprite;
    sketch.Look();
    // Row and Column take the fixed coordinate, then the range without its end, then the step. The
    // pivot is at pixel 160, so the flag covers 160 to 184.
    EXPECT_EQ(sketch.Row(85, 158, 187), "kk" + std::string(25, 'r') + "kk");
    EXPECT_EQ(sketch.Column(170, 76, 92, 2), "krrrrrrk");

    renderer.transform().SetLocalScale(2);
    renderer.transform().SetLocalPosition({-2, -1});
    renderer.flipX = true;
    sketch.Look();
    // The pivot is now at pixel 110, and the mirrored flag goes 50 pixels to the left of it.
    EXPECT_EQ(sketch.Row(105, 58, 112), "kk" + std::string(50, 'r') + "kk");
    // Bounds are in the renderer's own space: scale, place and flipX do not change them.
    EXPECT_EQ(renderer.Bounds(), (Rect{0, 0, 1, 0.5f}));

    renderer.flipX = false;
    renderer.transform().SetLocalAngles({0, 0, 90});
    sketch.Look();
    // Angles turn against the clock here: what went to the right now goes up, from the pivot at
    // row 115 to row 65.
    EXPECT_EQ(sketch.Column(105, 62, 118), std::string(3, 'k') + std::string(50, 'r') + std::string(3, 'k'));
}

TEST(Painter, HigherLayersAndOrdersCoverLowerOnes) {
    Sketch sketch;
    const auto add = [&](const char* color, SortingLayer layer, int order) -> SpriteRenderer& {
        SpriteRenderer& renderer = SceneObject::Create(color, sketch.root).AddComponent<SpriteRenderer>();
        renderer.sprite = Sketch::Plain(color, {-50, -50, 100, 100}, color);
        renderer.sortingLayer = layer;
        renderer.sortingOrder = order;
        return renderer;
    };
    SpriteRenderer& white = add("#ffffff", SortingLayer::Default, 0);
    // An order of 9 does not help it, since layers are compared first and Ground lies below
    // Default.
    SpriteRenderer& blue = add("#0000ff", SortingLayer::Ground, 9);
    SpriteRenderer& red = add("#ff0000", SortingLayer::Default, 0);
    SpriteRenderer& green = add("#00ff00", SortingLayer::Default, 0);
    white.Destroy();  // which mixes up nobody else
    sketch.Look();
    EXPECT_EQ(sketch.At(160, 90), "g") << "among equals, the newer one lies on top";
    red.sortingOrder = 1;
    sketch.Look();
    EXPECT_EQ(sketch.At(160, 90), "r");
    blue.sortingLayer = SortingLayerNamed("Effects");
    sketch.Look();
    EXPECT_EQ(sketch.At(160, 90), "b");
    // One is hidden through its object, the other through its component alone; both ways must
    // uncover the green one.
    blue.SetActive(false);
    red.SetEnabled(false);
    sketch.Look();
    EXPECT_EQ(sketch.At(160, 90), "g");
    green.color.a = 0.5f;
    sketch.Look();
    EXPECT_EQ(sketch.At(160, 90), "0 128 0");
}

TEST(Painter, BordersOfAStretchedPictureKeepTheirWidth) {
    Sketch sketch(1280, 720);
    const Sprite panel = Sprite::FromSvg(
        "test/panel", R"(<svg viewBox="0 0 100 100"><rect width="100" height="100" fill="#f00"/>
        <rect x="20" y="20" width="60" height="60" fill="#00f"/></svg>)");
    // 20 units are 10 pixels of the interface.
    sketch.Draw([&](Painter& p) { p.DrawNine(panel, {-100, -50, 200, 100}, 30, kCanvas); });
    // The border of 30 units is 15 pixels wide, 10 of them red. Stretching the picture as a whole
    // would make the red 40 pixels wide.
    EXPECT_EQ(sketch.Row(360, 535, 745, 5), "krr" + std::string(36, 'b') + "rrk");
    EXPECT_EQ(sketch.Column(640, 305, 415, 5), "krr" + std::string(16, 'b') + "rrk");
    // Twice as thick; and in a box too small for them they share the room.
    sketch.Draw([&](Painter& p) { p.DrawNine(panel, {-100, -50, 200, 100}, 30, kCanvas, {}, 2); });
    EXPECT_EQ(sketch.Row(360, 535, 745, 5), "krrrr" + std::string(32, 'b') + "rrrrk");
    // Two borders of 40 units would need 20 pixels each, but the box has 20 in all. Both shrink to
    // 10, half red and half blue, and nothing of the middle is left.
    sketch.Draw([&](Painter& p) { p.DrawNine(panel, {-10, -50, 20, 100}, 40, kCanvas); });
    EXPECT_EQ(sketch.Row(360, 628, 652), "kkrrrrrbbbbbbbbbbrrrrrkk");
    // The ends of a bar are as long as it is high, together.
    const Sprite bar =
        Sprite::FromSvg("test/bar", R"(<svg viewBox="0 0 100 40"><rect width="100" height="40" fill="#f00"/>
        <rect x="20" width="60" height="40" fill="#00f"/></svg>)");
    // At this height the picture's 40 units become 20 pixels, so each end of 10 pixels shows just
    // its 20 red units.
    sketch.Draw([&](Painter& p) { p.DrawBar(bar, {-100, -10, 200, 20}, kCanvas); });
    EXPECT_EQ(sketch.Row(360, 535, 755, 10), "kr" + std::string(18, 'b') + "rk");
}

TEST(Painter, ACoolDownCoversClockwiseFromTheTop) {
    Sketch sketch;
    const Sprite cover = Sketch::Plain("test/cover", {-100, -100, 200, 200}, "#ffffff");
    const struct {
        float fill;
        std::string seen;  // upper right, lower right, lower left, upper left
    } cases[] = {{0, "kkkk"}, {0.25f, "wkkk"}, {0.5f, "wwkk"}, {0.75f, "wwwk"}, {1, "wwww"}};
    for (const auto& [fill, seen] : cases) {
        sketch.Draw([&, f = fill](Painter& p) { p.DrawRadial(cover, f, {-2, -2, 4, 4}, {}); });
        EXPECT_EQ(sketch.At(180, 70) + sketch.At(180, 110) + sketch.At(140, 110) + sketch.At(140, 70), seen)
            << fill;
    }
    // The last argument picks a part of the picture, here its left quarter. It stays in its place,
    // pixels 110 to 134, and is not stretched over the box.
    sketch.Draw([&](Painter& p) { p.Draw(cover, {-2, -2, 4, 4}, {}, {}, {0, 0, 0.25f, 1}); });
    EXPECT_EQ(sketch.Row(90, 105, 215, 10), "kwwkkkkkkkk");
}

TEST(Painter, NothingLeavesAClip) {
    Sketch sketch;
    const Sprite white = Sketch::Plain("test/white", {-200, -200, 400, 400}, "#ffffff");
    sketch.Draw([&](Painter& p) {
        p.BeginClip({-1, -1, 2, 2}, {});
        // Within the first clip only what both share is left: x from 0 to 1, pixels 160 to 184.
        p.BeginClip({0, -3, 3, 6}, {});
        p.Draw(white, {-3, -3, 6, 6}, Matrix{});
        p.EndClip();
        // The inner clip is over, but the outer one still cuts this tall strip at y = 1, which is
        // row 65.
        p.Draw(white, {-0.8f, 0, 0.4f, 6}, Matrix{});
        p.EndClip();
        // With both clips over, this shows although it lies outside of the first.
        p.Draw(white, {2, 0, 1, 1}, Matrix{});
    });
    EXPECT_EQ(sketch.Row(100, 130, 250, 5), "kkkkkkwwwwwkkkkkkkkkkkkk");
    EXPECT_EQ(sketch.Column(145, 50, 100, 5), "kkkwwwwwkk");
    EXPECT_EQ(sketch.At(220, 80), "w");
}

TEST(Painter, GreyPicturesKeepTheirLight) {
    Sketch sketch;
    const Sprite red = Sketch::Plain("test/red", {-100, -100, 200, 200}, "#ff0000");
    // Grey keeps the brightness of red, 0.299 * 255 = 76. At 0.5 each channel is halfway there:
    // red between 255 and 76, the others between 0 and 76.
    const struct {
        float greyness;
        std::string seen;
    } cases[] = {{0, "r"}, {0.5f, "165 38 38"}, {1, "76 76 76"}};
    for (const auto& [greyness, seen] : cases) {
        sketch.Draw([&, g = greyness](Painter& p) {
            p.SetGreyness(g);
            p.Draw(red, {});
            // The greyness holds for what is drawn after the call, so the second picture stays red
            // in the same frame.
            p.SetGreyness(0);
            p.Draw(red, {1, 0, 0, 1, 2, 0});
        });
        EXPECT_EQ(sketch.At(160, 90), seen);
        EXPECT_EQ(sketch.At(210, 90), "r");
    }
}

TEST(Painter, PicturesStayInPlaceAndSharpWhenTheWindowChanges) {
    Sketch sketch;
    SpriteRenderer& renderer = SceneObject::Create("Square", sketch.root).AddComponent<SpriteRenderer>();
    renderer.sprite = Sketch::Plain("test/square", {-100, -100, 200, 200}, "#ff0000");
    sketch.Look();
    Screen::Resize(1280, 720);
    for (int i = 0; i < 20; ++i) Screen::DrawFrame();
    sketch.Look();
    // A unit is now 100 pixels, so the square covers 590 to 689. A blurred edge would not read as
    // pure red or black.
    EXPECT_EQ(sketch.Row(360, 588, 692), "kk" + std::string(100, 'r') + "kk");
    // Narrower than the game can be: bars above and below.
    Screen::Resize(640, 480);
    // A width of 640 allows 360 rows, which leaves 60 for each bar. Points of the window lose
    // those 60, so 240 becomes 180.
    EXPECT_EQ(Screen::Height(), 360);
    EXPECT_EQ(Screen::FromWindow({320, 240}), (Vector2{320, 180}));
    EXPECT_LT(Camera::ScreenToWorld({320, 180}).Length(), 1e-5f);
    // The view is still 7.2 units high, so 360 rows give 50 pixels to a unit.
    EXPECT_EQ(Camera::WorldToScreen({1, 1}), (Vector2{370, 130}));
    sketch.Look();
    EXPECT_EQ(sketch.Column(320, 150, 220, 10), "krrrrrk");
}

TEST(Painter, LargePicturesGoWithTheirScene) {
    Sketch sketch;
    // The sketch is used after each change of scene, so its root must not go with the old one.
    sketch.root->KeepAcrossScenes();
    // An empty scene under the name that Load("Field") looks for.
    Template::FromText("Scenes/Field", "{}");
    const auto begin = [](const char* color) {
        Scenes::Load("Field");
        App::Frame(0);
        auto& ground = SceneObject::Create("Ground").AddComponent<SpriteRenderer>();
        ground.sprite = Sketch::Plain("test/ground", {-5000, -100, 10000, 200}, color);
        for (int i = 0; i < 15; ++i) Screen::DrawFrame();
        return Screen::PixelsOfPictures();
    };
    const size_t first = begin("#ff0000");
    // If the ground of the scene before kept its place, the count would grow with each scene. The
    // name stays the same in another colour, too.
    EXPECT_EQ(begin("#ff0000"), first) << "the same once more";
    EXPECT_EQ(begin("#00ff00"), first) << "another one";
}

// A wall out of sight fills most of what pictures share; letters are drawn before it, then after it.
TEST(Painter, LettersAreMadeAnewForEachScene) {
    Sketch sketch;
    sketch.root->KeepAcrossScenes();
    Template::FromText("Scenes/Field", "{}");
    size_t pixels = 0;
    for (const SortingLayer layer : {SortingLayer::Ground, SortingLayer::Effects}) {
        Scenes::Load("Field");
        App::Frame(0);
        auto& wall = SceneObject::Create("Wall").AddComponent<SpriteRenderer>();
        wall.sprite = Sketch::Plain("test/wall", {-2000, -2000, 4000, 4000}, "#0000ff");
        // The wall is 20 units wide, so it covers 10 to 30, while the view ends at 6.4.
        wall.transform().SetLocalPosition({20, 0});
        auto& word = SceneObject::Create("Word").AddComponent<WorldText>();
        word.text = "I";
        word.style.size = 200;
        word.sortingLayer = layer;
        sketch.Look();
        EXPECT_EQ(sketch.At(160, 80), "w");
        // The first round has nothing to compare with.
        if (pixels) {
            EXPECT_EQ(Screen::PixelsOfPictures(), pixels) << "the old wall still takes its place";
        }
        pixels = Screen::PixelsOfPictures();
    }
}

// Whole pages full of pictures, the widest of which get their own. Of each, its upper left corner is seen.
TEST(Painter, PicturesOfAllSizesKeepOutOfOneAnother) {
    constexpr int kColumns = 16, kRows = 10, kStep = 8;
    const std::string colors[] = {"#ff0000", "#00ff00", "#0000ff"}, letters = "rgb";
    Sketch sketch;
    std::string expected, seen;
    // It has a fixed seed by default, so the sizes and colours are the same in each run.
    std::minstd_rand dice;
    for (int i = 0; i < kRows * kColumns; ++i) {
        // At least 80 units are 10 pixels, more than the step of 8, so a card fills its own cell.
        const Rect box{0, 0, float(80 + dice() % 2500), float(80 + dice() % 1500)};
        auto& renderer = SceneObject::Create("Card", sketch.root).AddComponent<SpriteRenderer>();
        const size_t color = dice() % 3;
        renderer.sprite = Sketch::Plain("test/card" + std::to_string(i), box, colors[color]);
        // Later cards lie on top, but begin further right or further down. So cell i shows card i,
        // although earlier ones reach across it.
        renderer.sortingOrder = i;
        renderer.transform().SetLocalPosition(
            Camera::ScreenToWorld({float(i % kColumns * kStep), float(i / kColumns * kStep)}));
        expected += letters[color];
    }
    sketch.Look();
    for (int i = 0; i < kRows * kColumns; ++i)
        seen += sketch.At(i % kColumns * kStep + kStep / 2, i / kColumns * kStep + kStep / 2);
    EXPECT_EQ(seen, expected);
    const int calls = Screen::DrawCalls();
    sketch.Look();
    EXPECT_EQ(Screen::DrawCalls(), calls) << "the frame before is drawn once more";
}

TEST(Painter, TheCameraDecidesWhatIsSeen) {
    Sketch sketch;
    Camera& camera = SceneObject::Create("Camera", sketch.root).AddComponent<Camera>();
    SpriteRenderer& renderer = SceneObject::Create("Square", sketch.root).AddComponent<SpriteRenderer>();
    renderer.sprite = Sketch::Plain("test/square", {-100, -100, 200, 200}, "#ff0000");
    // Half of the height that is seen, in units: 3.6 units on 180 rows make 50 pixels to a unit.
    camera.orthographicSize = 1.8f;
    camera.transform().SetLocalPosition({1, 0, -10});
    sketch.Look();
    // Seen from a camera at 1, the square at 0 stands 50 pixels left of the middle, around pixel
    // 110.
    EXPECT_EQ(sketch.Row(90, 75, 145, 10), "krrrrrk");
    // A cover lies over all that is seen, wherever that is.
    ScreenCover& cover = SceneObject::Create("Fade", sketch.root).AddComponent<ScreenCover>();
    cover.color = {0, 0, 1, 1};
    sketch.Look();
    EXPECT_EQ(sketch.At(0, 0) + sketch.At(319, 0) + sketch.At(0, 179) + sketch.At(319, 179), "bbbb");
}

TEST(Text, FitsIntoItsBox) {
    const std::string sentence = "Some arrows are icicles, and slow whoever they hit for three seconds.";
    // A height of 0 sets no limit, so that sentence may take as many lines as it needs.
    const struct {
        std::string text;
        float width, height;
    } cases[] = {
        {"Short", 200, 30},
        {sentence, 300, 0},
        {sentence, 300, 60},
        {"Donaudampfschifffahrtsgesellschaft", 350, 30},
        {"需要更多金币才能建造塔，需要更多金币才能建造塔。", 200, 80},
        {"Two lines,\nthe second of which is longer", 240, 100},
        {"\nBlank lines\n\nand others", 240, 160},
    };
    for (const auto& [text, width, height] : cases) {
        TextStyle style;
        style.width = width;
        style.height = height;
        const Vector2 size = TextBlock(text, style).Size();
        EXPECT_LE(size.x, width + 0.1f) << text;
        // A text shrunk to almost nothing would fit as well, so it must also fill a fair part of
        // the width.
        EXPECT_GT(size.x, width * 0.2f) << text;
        if (height > 0) {
            EXPECT_LE(size.y, height) << text;
        }
    }
    TextStyle name;
    name.width = 150;
    name.markup = name.wrap = false;
    const Vector2 cut = TextBlock("Bartholomew Butterworth\nof the Seven Kettles 湯湯湯湯", name).Size();
    EXPECT_LE(cut.x, 150.1f);
    EXPECT_GT(cut.x, 120);
    // Without wrap, the name goes down to `smallest` of its size and no further, and its line
    // break makes no second line.
    EXPECT_EQ(cut.y, TextBlock("B", name).Size().y * name.smallest) << "one line";
    EXPECT_GT(TextBlock("Anna ", name).Size().x, TextBlock("Anna", name).Size().x + 3)
        << "nobody sees the space that he typed";
    TextStyle title;
    title.title = true;
    // A title is set in capitals, and ß becomes two letters, SS.
    EXPECT_FLOAT_EQ(TextBlock("Großer Knall", title).Size().x, TextBlock("GROSSER KNALL", title).Size().x);
    TextStyle large;
    large.size = 34;
    EXPECT_FLOAT_EQ(TextBlock("Width", large).Size().x, 2 * TextBlock("Width", {}).Size().x);
    EXPECT_FLOAT_EQ(TextBlock("<size=200%>I</size>I", {}).Size().x, 3 * TextBlock("I", {}).Size().x);
}

TEST(Text, LinesEndWhereTheyReadWell) {
    // Gives the width of the longest line. A room of 0 sets no limit, so a text is first measured
    // in one piece and then offered one unit less, which forces a break.
    const auto widthOf = [](std::string_view text, Align align, float room) {
        TextStyle style;
        style.align = align;
        style.width = room;
        return TextBlock(text, style).Size().x;
    };
    const float whole = widthOf("Every step of this tower costs less.", Align::Center, 0);
    // Broken as late as possible, the first line would keep all words but the last and be much
    // wider than this.
    for (const Align align : {Align::Left, Align::Center, Align::Right})
        EXPECT_LT(widthOf("Every step of this tower costs less.", align, whole - 1), whole * 0.65f)
            << "the last word stands alone";
    const std::string twoSentences = "Now tap the road. He stops whoever comes.";
    // The second sentence is the longer one, so the block is as wide as that sentence only if the
    // break falls right between the two.
    EXPECT_FLOAT_EQ(widthOf(twoSentences, Align::Left, widthOf(twoSentences, Align::Left, 0) - 1),
                    widthOf("He stops whoever comes.", Align::Left, 0))
        << "a sentence was cut in two";
    const float japanese = widthOf("ここにすわるレモン", Align::Left, 0);
    // More letters would fit into the first line, but the break goes before レモン, where hiragana
    // turns to katakana.
    EXPECT_FLOAT_EQ(widthOf("ここにすわるレモン", Align::Left, japanese - 1),
                    widthOf("ここにすわる", Align::Left, 0))
        << "a lemon was cut in two";
    // Six letters would fit and leave す below. The break comes two letters earlier, which puts います
    // there.
    EXPECT_FLOAT_EQ(widthOf("はいっています", Align::Left, widthOf("はいっています", Align::Left, 0) - 1),
                    widthOf("はいって", Align::Left, 0))
        << "the last letter stands alone";
    // Seven letters would fit, yet the break falls after カミナリ, so the second line with its five is
    // the widest.
    EXPECT_FLOAT_EQ(widthOf("カミナリばあちゃん", Align::Center, widthOf("カミナリばあち", Align::Center, 0)),
                    widthOf("ばあちゃん", Align::Center, 0));
    const std::string japaneseSentences = "いぬですか？　ねこですか？";
    // Both sentences have six letters. The wide space between them is dropped at the break; in
    // either line it would make a seventh.
    EXPECT_FLOAT_EQ(widthOf(japaneseSentences, Align::Left, widthOf(japaneseSentences, Align::Left, 0) - 1),
                    widthOf("いぬですか？", Align::Left, 0))
        << "a line begins with a space";
    EXPECT_FLOAT_EQ(widthOf("いぬ。 ねこ： 3", Align::Left, 0), widthOf("いぬ。ねこ：3", Align::Left, 0))
        << "a wide mark was followed by another space";
    // Four lines with the pauses, three without them: a text does not grow for them.
    TextStyle style;
    style.width = widthOf("ねこといぬ木", Align::Left, 0) + 1;
    // Both texts have 18 letters in a room for six, so three lines hold them if none ends early.
    EXPECT_FLOAT_EQ(TextBlock("ねこといぬ木木ねこといぬ木木木木木木", style).Size().y,
                    TextBlock("木木木木木木木木木木木木木木木木木木", style).Size().y);
    // But it does where its box has room and a word would be torn, as far as its letters show its words.
    style.width = widthOf("ねこです、いぬで", Align::Left, 0) + 1;
    TextStyle high = style;
    high.height = 200;
    // Eight letters would fit, which needs two lines for the 15 but tears a です. With height to
    // spare it takes three lines of five.
    EXPECT_FLOAT_EQ(TextBlock("ねこです、いぬです、とりです。", high).Size().x,
                    widthOf("ねこです、", Align::Left, 0));
    EXPECT_LT(TextBlock("ねこです、いぬです、とりです。", style).Size().y,
              TextBlock("ねこです、いぬです、とりです。", high).Size().y);
    // Kanji alone do not show where a word ends, so the spare height is not used for another line.
    EXPECT_FLOAT_EQ(TextBlock("木木木木、木木木木、木木木木。", style).Size().y,
                    TextBlock("木木木木、木木木木、木木木木。", high).Size().y);
}

// The first line is as long as it must be. Below it, four words and one would fit, but three and two read better.
TEST(Text, TheLastWordIsNotAloneBelowALongOne) {
    Sketch sketch(1280, 720);
    TextStyle style;
    style.size = 40;
    style.align = Align::Left;
    const auto widthOf = [&](std::string_view text) { return TextBlock(text, style).Size().x; };
    // The middle of the second word's first letter, between where it begins and where it ends.
    const float secondWord = (widthOf("LLL ") + widthOf("LLL L")) / 2;
    style.width = widthOf("LLLLLLLLLLLLLLLL") + 1;
    const TextBlock block("LLLLLLLLLLLLLLLL LLL LLL LLL LLL LLL", style);
    sketch.Draw([&](Painter& p) { p.DrawText(block, kCanvas); });
    // Just above the foot of the last line, where an L has its long stroke. White there means that
    // the line has a second word.
    const float foot = block.Size().y / 2 - 3;
    EXPECT_EQ(sketch.At(640 + int(secondWord), 360 + int(foot)), "w");
}

TEST(Text, IsAlignedAndColouredAsItSays) {
    Sketch sketch(1280, 720);
    TextStyle style;
    style.size = 100;
    style.align = Align::Left;
    // Draws a block around the middle of the sketch and reads the pixel x to the right of it and y
    // above it; a negative y lies below.
    const auto seen = [&](std::string_view text, const TextStyle& like, int x, int y) {
        const TextBlock block(text, like);
        sketch.Draw([&](Painter& p) { p.DrawText(block, kCanvas); });
        return sketch.At(640 + x, 360 - y);
    };
    // An I begins beside the origin and is as high as the text's size.
    EXPECT_EQ(seen("I", style, 12, 51), "k");
    EXPECT_EQ(seen("I", style, 12, 49), "w");
    EXPECT_EQ(seen("I", style, 12, -48), "w");
    EXPECT_EQ(seen("<color=#ff0000>I</color>I", style, 12, 0), "r");
    EXPECT_EQ(seen("<color=#ff0000>I</color>I", style, 44, 0), "w");
    // The tag is not closed and holds to the end. This lime is a shade of its own, not full green.
    EXPECT_EQ(seen("<color=lime>I", style, 12, 0), "60 139 51");
    EXPECT_NE(seen("<sprite=11>", style, 75, 0), "k");
    // Each point lies on the accent alone, so it is white with the accent and black without it.
    const struct {
        std::string_view with, without;
        int x, y;
    } accents[] = {{"é", "e", 29, 35}, {"É", "E", 30, 63}, {"ạ", "a", 28, -61}};
    for (const auto& [with, without, x, y] : accents)
        EXPECT_EQ(seen(with, style, x, y) + seen(without, style, x, y), "wk") << with;
    style.align = Align::Right;
    EXPECT_EQ(seen("I", style, -20, 0), "w");
    style.align = Align::Center;
    style.outline = 10;
    style.outlineColor = {0, 0, 1, 1};
    EXPECT_EQ(seen("I", style, -18, 0), "b");
    // A mouth: two upright strokes with nothing between them. A growing text keeps its letters.
    for (const float growth : {1.f, 1.2f}) {
        const TextBlock mouth("口", style);
        sketch.Draw([&](Painter& p) { p.DrawText(mouth, kCanvas * Matrix{growth, 0, 0, growth, 0, 0}); });
        const auto at = [&](float x, float y) {
            return sketch.At(640 + int(x * growth), 360 - int(y * growth));
        };
        // In order: the left stroke, the upper stroke, the hollow that the outline must not fill,
        // and the outline at the right. The points grow with the text and so meet the same places.
        EXPECT_EQ(at(-39, 0) + at(0, 42) + at(0, 0) + at(50, 0), "wwkb") << growth;
    }
    style.outline = 0;
    const Vector2 wall[] = {{-200, -100}, {200, -100}, {200, 100}, {-200, 100}};
    sketch.Draw([&](Painter& p) {
        p.DrawPolygon(wall, kCanvas, {});
        p.DrawText(TextBlock("A口", style), kCanvas);
    });
    // White on white must stay white all along; edges mixed with a darker colour would break the
    // row.
    EXPECT_EQ(sketch.Row(360, 500, 780), std::string(280, 'w')) << "white letters have dark edges";

    // What somebody else wrote is no markup, and neither is what nobody knows.
    const float width = TextBlock("<color=lime>I", style).Size().x;
    style.markup = false;
    // Taken as plain letters, the tag is shown too, which makes the line far longer than its
    // single I.
    EXPECT_GT(TextBlock("<color=lime>I", style).Size().x, 4 * width);
    style.markup = true;
    EXPECT_GT(TextBlock("a < b > c", style).Size().x, TextBlock("a c", style).Size().x);
    EXPECT_GT(TextBlock("<sprite=3>", style).Size().x, 100);
}

TEST(Painter, LinesBendAndAreasStandAlone) {
    Sketch sketch;
    const LinePoint bent[] = {{{-4, 2}, 0.4f, {}}, {{0, 2}, 0.4f, {}}, {{0, -2}, 0.4f, {}}};
    const Vector2 left[] = {{-4, -1}, {-3, -1}, {-3, 0}, {-4, 0}},
                  right[] = {{3, -1}, {4, -1}, {4, 0}, {3, 0}};
    sketch.Draw([&](Painter& p) {
        p.DrawLine(bent, {});
        p.DrawPolygon(left, {}, {1, 0, 0, 1});
        p.DrawPolygon(right, {}, {0, 0, 1, 1});
    });
    EXPECT_EQ(sketch.Row(40, 50, 180, 5), "kk" + std::string(21, 'w') + "kkk");
    // The white starts at row 35, half a width above the bend at row 40, so the corner is filled
    // to its outer edge.
    EXPECT_EQ(sketch.Column(160, 20, 150, 5), "kkk" + std::string(21, 'w') + "kk");
    // This row crosses both areas and the upright piece of the line. The black between them shows
    // that the areas are not joined, though one is drawn right after the other.
    EXPECT_EQ(sketch.Row(100, 50, 270, 5), "kkrrrrrkkkkkkkkkkkkkkwwkkkkkkkkkkkkkkbbbbbkk");
}

// Without a graphics card, large ones once ended the program.
TEST(Painter, PicturesCanBeOfAnySizeTurnedAndMirrored) {
    Sketch sketch;
    SpriteRenderer& renderer = SceneObject::Create("Rays", sketch.root).AddComponent<SpriteRenderer>();
    const std::string across(320, 'r');
    // 8000 units are 40 in the world, about three times the width that is seen, and 50 at a scale
    // of 160 are just as many. So the row is red at each angle, whether the size comes from the
    // picture or from the scale.
    const std::pair<float, float> cases[] = {{8000, 1}, {8000, -1}, {50, 160}, {50, -160}, {50, 1e6f}};
    for (const auto& [size, scale] : cases) {
        renderer.sprite =
            Sketch::Plain("test/rays" + std::to_string(size), {-size / 2, -size / 2, size, size}, "#ff0000");
        for (const float angle : {0.f, 7.f, 45.f, 200.f}) {
            // Only x takes the sign, which mirrors the picture; a minus on both would be a half
            // turn.
            renderer.transform().SetLocalScale({scale, std::abs(scale), 1});
            renderer.transform().SetLocalAngles({0, 0, angle});
            sketch.Look();
            EXPECT_EQ(sketch.Row(90, 0, 320), across)
                << size << " times " << scale << ", " << angle << " degrees";
        }
    }
    // A place that is not a number leaves the picture out, and the frame is drawn without it.
    renderer.transform().SetLocalPosition({NAN, 0});
    sketch.Look();
    EXPECT_EQ(sketch.At(160, 90), "k");
}
