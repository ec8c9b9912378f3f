/*
 * Finds, measures and draws single letters. A letter is looked for among the pen letters first and
 * then in the system fonts in their order, which are opened when first needed. Drawn letters are
 * kept in the atlas and vanish with its Clear; widths taken from fonts are kept here for good, as
 * they do not depend on the size drawn.
 */
#include "runtime/render/Font.h"

#include <SDL_ttf.h>

#include <cstdlib>
#include <filesystem>
#include <string>

#include "runtime/base/Log.h"
#include "runtime/render/PenLetters.h"

namespace runtime::Font {

namespace fs = std::filesystem;

// Advances come in whole pixels, so measuring at a large size keeps the rounding error small.
static constexpr int kMeasureSize = 200;

namespace {

// The font is opened twice, so that changing size and outline for drawing leaves the measuring one
// as it is.
struct Face {
    const char* file;
    const char* package;
    TTF_Font* measure = nullptr;  // at kMeasureSize
    TTF_Font* draw = nullptr;     // at the size drawn last
    int size = 0, rim = 0;
    bool missing = false;

    bool Open();
};

Face faces[] = {{"DroidSansFallback.ttf", "fonts-droid-fallback"}, {"Comfortaa-Bold.ttf", "fonts-comfortaa"}};

// How our own letters are drawn and set, in hundredths of a capital.
struct Pen {
    float weight, gap, space;
};
// Indexed by Hand, so the order must be that of the enum: Text, then Title.
constexpr Pen kPens[] = {{18, 8, 33}, {20, 9, 36}};

// Searches each folder with all below it and returns the first match, or an empty path. A folder
// that does not exist or fails on the way just ends its own search.
std::string FindFile(std::string_view name) {
    const char* home = std::getenv("HOME");
    for (const std::string& folder :
         {std::string("/usr/share/fonts"), std::string("/usr/share/fonts-droid-fallback"),
          std::string("/usr/local/share/fonts"), std::string(home ? home : "") + "/.local/share/fonts"}) {
        std::error_code ignored;
        constexpr auto kReadable = fs::directory_options::skip_permission_denied;
        for (fs::recursive_directory_iterator at(folder, kReadable, ignored), end; at != end;
             at.increment(ignored))
            if (at->path().filename() == name) return at->path();
    }
    return {};
}

bool Face::Open() {
    if (measure || missing) return measure;
    const std::string path = FindFile(file);
    if (!TTF_WasInit()) TTF_Init();
    measure = TTF_OpenFont(path.c_str(), kMeasureSize);
    draw = TTF_OpenFont(path.c_str(), kMeasureSize);
    missing = !measure || !draw;
    if (missing) {
        Log::Error(std::string("the font ") + file + " is missing: install the package " + package);
        return false;
    }
    TTF_SetFontHinting(measure, TTF_HINTING_NONE);
    TTF_SetFontHinting(draw, TTF_HINTING_LIGHT);
    return true;
}

// Who has the letter; none if nobody does.
Face* FaceOf(char32_t letter) {
    // The order of the list decides who draws a letter that both have. The second font is not
    // opened until a letter is missing from the first.
    for (Face& face : faces)
        if (face.Open() && TTF_GlyphIsProvided32(face.measure, letter)) return &face;
    return nullptr;
}

constexpr float kCapital = 0.78f;  // of these fonts, as a part of their size

}  // namespace

bool IsThere(char32_t letter) { return letter == ' ' || PenLetter::Find(letter) || FaceOf(letter); }

// In capitals: a space in the Text hand is 33 hundredths, so 0.33.
float Advance(char32_t letter, Hand hand) {
    const Pen& pen = kPens[int(hand)];
    if (letter == ' ' || letter == 0xa0) return pen.space / 100;
    if (const PenLetter* drawn = PenLetter::Find(letter)) return (drawn->width + pen.gap) / 100;
    // Keyed by the letter alone, since the hand makes no difference to system fonts. A letter that
    // no font has is remembered with width 0.
    static std::unordered_map<char32_t, float> known;
    const auto [at, isNew] = known.try_emplace(letter, 0.f);
    if (!isNew) return at->second;
    const Face* face = FaceOf(letter);
    int advance = 0;
    if (face) TTF_GlyphMetrics32(face->measure, letter, nullptr, nullptr, nullptr, nullptr, &advance);
    // An advance of 156 pixels at size 200 is 156 / 200 / 0.78 = 1 capital.
    return at->second = float(advance) / kMeasureSize / kCapital;
}

// Droid's strokes are thinner than ours, so each gets a part of a pixel more on its right. Takes the place of `thin`.
static SDL_Surface* Thicken(SDL_Surface* thin, int size) {
    // At size 20 half of each pixel's alpha is added to its right neighbour, from size 40 on all
    // of it. The loop runs one column past the old width to fill the new one.
    const float more = std::min(float(size) / 40, 1.f);
    SDL_Surface* bold = SDL_CreateRGBSurfaceWithFormat(0, thin->w + 1, thin->h, 32, SDL_PIXELFORMAT_ARGB8888);
    for (int y = 0; y < thin->h; ++y) {
        const auto* from =
            reinterpret_cast<const Uint32*>(static_cast<Uint8*>(thin->pixels) + y * thin->pitch);
        auto* to = reinterpret_cast<Uint32*>(static_cast<Uint8*>(bold->pixels) + y * bold->pitch);
        float left = 0;
        for (int x = 0; x <= thin->w; ++x) {
            const float here = x < thin->w ? float(from[x] >> 24) : 0;
            to[x] = Uint32(std::min(here + left * more, 255.f)) << 24 | 0xffffff;
            left = here;
        }
    }
    SDL_FreeSurface(thin);
    return bold;
}

static Atlas::Letter DrawWithFont(Atlas& atlas, char32_t letter, int size, int rim) {
    Face* face = FaceOf(letter);
    if (!face) return {};
    // SDL_ttf throws away its cached glyphs when size or outline changes, so both are set only if
    // they differ.
    if (face->size != size) TTF_SetFontSize(face->draw, face->size = size);
    if (face->rim != rim) TTF_SetFontOutline(face->draw, face->rim = rim);
    SDL_Surface* surface = TTF_RenderGlyph32_Blended(face->draw, letter, {255, 255, 255, 255});
    if (!surface) return {};
    int left = 0;
    TTF_GlyphMetrics32(face->draw, letter, &left, nullptr, nullptr, nullptr, nullptr);
    const int ascent = TTF_FontAscent(face->draw);  // with a rim on both sides
    // The corner moves left for a glyph that begins before its origin, and up by the ascent. The
    // capital is filled in by Find.
    return {atlas.Add(Thicken(surface, size)), {float(std::min(left, 0) - rim), float(rim - ascent)}, 0};
}

const Atlas::Letter& Find(Atlas& atlas, char32_t letter, Hand hand, float capital, float rim) {
    const int height = std::clamp(int(std::lround(capital)), 4, 300);
    const int rimStep = int(std::lround(std::min(rim, 0.6f) * 100));
    // Height is at most 300 and the rim step at most 60, so the parts stay apart. The hand has a
    // single bit; a third one would run into the rim.
    const std::uint64_t key = std::uint64_t(letter) << 24 | std::uint64_t(height) << 8 |
                              std::uint64_t(rimStep) << 1 | std::uint64_t(hand);
    // The entry exists before the letter is drawn. If drawing fails it stays empty and is not
    // tried again until the atlas is cleared.
    const auto [at, isNew] = atlas.letters.try_emplace(key);
    if (!isNew) return at->second;
    if (const PenLetter* drawn = PenLetter::Find(letter)) {
        Vector2 corner;
        if (SDL_Surface* surface = drawn->Draw(kPens[int(hand)].weight, float(rimStep), height, corner))
            at->second = {atlas.Add(surface), corner, float(height)};
    } else {
        // A rim that was asked for gets at least one pixel: a capital of 10 with a rim of 0.03
        // would otherwise round to none.
        const int pixels = rimStep ? std::max(1, int(std::lround(capital * rim))) : 0;
        at->second = DrawWithFont(atlas, letter, int(std::lround(float(height) / kCapital)), pixels);
        at->second.capital = float(height);
    }
    return at->second;
}

}  // namespace runtime::Font
