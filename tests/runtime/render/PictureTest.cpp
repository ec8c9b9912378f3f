/*
 * Loads pictures by name, draws some of them and compares the pixels or the log with what is
 * expected. What has to be seen goes through a Sketch: a Painter draws sprites on its screen, and
 * the test reads the colours back as short texts. The tests of names and files get by with return
 * values and a Log::Listener, and those of letters go from UTF-8 text through NextLetter to
 * PenLetter, without a screen.
 */
#include <gtest/gtest.h>

#include "runtime/base/Log.h"
#include "runtime/render/PenLetters.h"
#include "runtime/render/Picture.h"
#include "runtime/resources/Resources.h"
#include "Sketch.h"

using namespace runtime;

TEST(Picture, AMissingOneIsLoggedOnce) {
    std::vector<std::string> lines;
    // The listener has a name so that it lives to the end of the test; it writes into lines, which
    // therefore has to exist before it.
    const Log::Listener listener([&](Log::Level, std::string_view line) { lines.emplace_back(line); });
    EXPECT_FALSE(Sprite::Load("hero_99/head"));
    EXPECT_FALSE(Sprite::Load("hero_99/head"));
    // An ASSERT, because the next check reads lines[0].
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_NE(lines[0].find("hero_99/head"), std::string::npos);
    EXPECT_FALSE(Sprite::Load("../secret"));
    Sketch sketch;
    sketch.Draw([](Painter& p) { p.Draw(Sprite::Load("hero_99/head"), {}); });
}

TEST(Picture, EveryFileCanBeDrawn) {
    for (const std::string& file : Resources::List(".svg")) {
        const Picture picture(file, Resources::Text(file));
        SDL_Surface* surface = picture.Rasterise(picture.box, 8, 8);
        // An EXPECT lets the loop go on, so one run names each file that fails; SDL_FreeSurface
        // takes a null.
        EXPECT_TRUE(surface) << file;
        SDL_FreeSurface(surface);
    }
}

TEST(Picture, ADamagedOneMayNameTheLargestNumbers) {
    // A float ends near 3.4e38, so twice this width would be infinite. The surface may be null:
    // the call just has to come back.
    const Picture picture("test/damaged", R"(<svg viewBox="-3e38 -3e38 3e38 3e38"></svg>)");
    SDL_FreeSurface(picture.Rasterise(picture.box, 8, 8));
}

TEST(Picture, TheGameFindsEveryPictureItAsksFor) {
    const struct {
        std::string pattern;
        int count;  // for # from 0
    } cases[] = {
        {"HeroesAvatar/avatar_hero_#", 12},
        {"HeroesMiniAvatar/mini_avatar_hero_#", 12},
        {"HeroesName/name_hero_#", 12},
        {"Gameplay-HeroIcon/mini_icon_hero_#", 12},
        {"HeroCamp/SkillIcons/hero_#_skill_0", 12},
        {"HeroCamp/SkillIcons/hero_#_skill_3", 12},
        {"Preview/Towers/p_tower_#_0", 5},
        {"Preview/Towers/p_tower_4_#", 5},
        {"TowerUltimateUpgradeIcon/ultimate_#_1", 5},
        {"TowerUltimateUpgradeIcon/ultimate_#_0_1", 5},
        {"Preview/Enemies/p_enemy_#", 28},
        {"Preview/Enemies/FullAvatars/fa_enemy_#", 28},
        {"NewTip/avatar_tip_#", 7},
        {"LuckyChest/Items/lucky_item_hero_#", 12},
        {"LuckyChest/Items/lucky_item_pw_#", 9},
        {"EventQuest/icon/EventIcon#", 8},
        {"Text/sprite_#", 9},
    };
    const Log::Listener listener([](Log::Level, std::string_view line) { ADD_FAILURE() << line; });
    for (const auto& [pattern, count] : cases)
        for (int i = 0; i < count; ++i) {
            std::string name = pattern;
            // With i = 3, "hero_#_skill_0" becomes "hero_3_skill_0". A pattern without # would
            // make replace throw.
            name.replace(name.find('#'), 1, std::to_string(i));
            EXPECT_TRUE(Sprite::Load(name)) << name;
        }
    for (const char* name :
         {"HeroesAvatar/avatar_hero_combo", "LuckyChest/Items/lucky_item_hero_offer", "LuckyChest/Items/h8",
          "CountryFlags/flag_lg_vi", "CountryFlags2/gb", "CountryFlags2/is", "Text/sprite_11"})
        EXPECT_TRUE(Sprite::Load(name)) << name;
    EXPECT_EQ(Sprite::Load("CountryFlags2/is").Path(), "flag/other");
    EXPECT_EQ(Sprite::Load("LuckyChest/Items/lucky_item_hero_offer").Path(), "ui/prize_offer");
}

TEST(Picture, PartsArePutTogetherAsTheyWouldBeDrawn) {
    Sketch sketch;
    const Sprite bar = Sketch::Plain("test/bar", {0, -20, 200, 40}, "#ff0000");
    // A place holds where the x and y axes go, then the shift. 200 SVG units are one world unit,
    // 25 pixels here, so the first bar runs from x 160 to 185; the second has x turned upwards and
    // starts at 185.
    const SpritePart parts[] = {{bar, {1, 0, 0, 1, 0, 0}},
                                {bar, {0, 1, -1, 0, 1, 0}}};  // along x, then up from its end
    const Sprite angle = Sprite::Compose("test/angle", parts);
    sketch.Draw([&](Painter& p) { p.Draw(angle, {}); });
    const std::string whole = sketch.Row(88, 155, 195, 5) + sketch.Column(185, 60, 100, 5);
    sketch.Draw([&](Painter& p) {
        for (const SpritePart& part : parts) p.Draw(part.sprite, part.place);
    });
    // The comparison alone would also pass with two black screens, hence the text below.
    EXPECT_EQ(whole, sketch.Row(88, 155, 195, 5) + sketch.Column(185, 60, 100, 5));
    EXPECT_EQ(whole, "krrrrrrkkrrrrrkk");

    // Each has its own place, and may be faint.
    const Sprite red = Sketch::Plain("test/red", {0, 0, 200, 200}, "#ff0000");
    const SpritePart row[] = {{red, {1, 0, 0, 1, 2, 0}}, {red, {}}, {red, {1, 0, 0, 1, -2, 0}, 0.5f}};
    sketch.Draw([&](Painter& p) { p.Draw(Sprite::Compose("test/row", row), {}); });
    // Samples at 85, 110 and so on to 260. The squares begin at 110, 160 and 210, and the faint
    // one has half of 255.
    EXPECT_EQ(sketch.Row(100, 85, 270, 25), "k127 0 0krkrkk");
}

TEST(Letters, AllLanguagesHaveTheirOwn) {
    for (std::string_view text :
         {"Größe, Übung, schließen", "Où est passé le château ? Ça, c'est Noël.", "¿Mañana? ¡Sí!",
          "Więcej złota, żeby świętować", "Não há corações", "Cần thêm vàng để xây tháp mạnh hơn",
          "Съешь ещё этих мягких французских булок", "4,99 $ / 4.99 € + 15% (\"new\") – #1"}) {
        while (!text.empty()) {
            // Takes one letter, of one or more bytes, off the front of text, which is what ends
            // the loop.
            const char32_t letter = NextLetter(text);
            if (letter == ' ') continue;
            EXPECT_TRUE(PenLetter::Find(letter)) << std::hex << unsigned(letter);
            EXPECT_TRUE(PenLetter::Find(Capital(letter)) || letter == U'ß')
                << "capital of " << std::hex << unsigned(letter);
        }
    }
    // The distance differs between alphabets: ž and ợ come one after their capitals, я comes 32
    // after its own.
    EXPECT_EQ(Capital(U'ž'), U'Ž');
    EXPECT_EQ(Capital(U'ợ'), U'Ợ');
    EXPECT_EQ(Capital(U'я'), U'Я');
}
