#include "runtime/render/Font.h"

#include <SDL_ttf.h>

#include <cstdlib>
#include <filesystem>
#include <string>

#include "runtime/base/Log.h"

namespace runtime::Font {

namespace fs = std::filesystem;

static constexpr int kMeasureSize = 200;

namespace {

struct Face {
    const char* file;
    const char* package;
    int style;
    TTF_Font* measure = nullptr;  // at kMeasureSize
    TTF_Font* draw = nullptr;     // at the size drawn last
    int size = 0, rim = 0;
    bool missing = false;

    bool Open();
};

Face faces[] = {{"Comfortaa-Bold.ttf", "fonts-comfortaa", TTF_STYLE_NORMAL},
                {"DroidSansFallback.ttf", "fonts-droid-fallback", TTF_STYLE_NORMAL}};

std::string FindFile(std::string_view name) {
    const char* home = std::getenv("HOME");
    for (const std::string& folder : {std::string("/usr/share/fonts"), std::string("/usr/share/fonts-droid-fallback"), std::string("/usr/local/share/fonts"),
                                      std::string(home ? home : "") + "/.local/share/fonts"}) {
        std::error_code ignored;
        for (fs::recursive_directory_iterator at(folder, ignored), end; at != end; at.increment(ignored))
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
    for (TTF_Font* font : {measure, draw}) TTF_SetFontStyle(font, style);
    TTF_SetFontHinting(measure, TTF_HINTING_NONE);
    TTF_SetFontHinting(draw, TTF_HINTING_LIGHT);
    return true;
}

// Who has the letter; none if nobody does.
Face* FaceOf(char32_t letter) {
    for (Face& face : faces)
        if (face.Open() && TTF_GlyphIsProvided32(face.measure, letter)) return &face;
    return nullptr;
}

// Of Comfortaa, as a part of the font's size.
float CapitalHeight() {
    static const float height = [] {
        int top = 0;
        if (faces[0].Open())
            TTF_GlyphMetrics32(faces[0].measure, 'H', nullptr, nullptr, nullptr, &top, nullptr);
        return top > 0 ? float(top) / kMeasureSize : 0.75f;
    }();
    return height;
}

void AppendUtf8(std::string& text, char32_t letter) {
    if (letter < 0x80) {
        text += char(letter);
    } else if (letter < 0x800) {
        text += char(0xc0 | letter >> 6);
        text += char(0x80 | (letter & 63));
    } else {
        text += char(0xe0 | letter >> 12);
        text += char(0x80 | (letter >> 6 & 63));
        text += char(0x80 | (letter & 63));
    }
}

}  // namespace

float Advance(char32_t letter) {
    static std::unordered_map<char32_t, float> known;
    const auto [at, isNew] = known.try_emplace(letter, 0.f);
    if (!isNew) return at->second;
    const Face* face = FaceOf(letter);
    int advance = 0;
    if (face) TTF_GlyphMetrics32(face->measure, letter, nullptr, nullptr, nullptr, nullptr, &advance);
    return at->second = float(advance) / kMeasureSize / CapitalHeight();
}

float Kerning(char32_t left, char32_t right) {
    // Only Comfortaa has any; its letters lie below the Chinese ones.
    if (left >= 0x2e80 || right >= 0x2e80 || left == ' ' || right == ' ' || !faces[0].Open()) return 0;
    static std::unordered_map<std::uint64_t, float> known;
    const auto [at, isNew] = known.try_emplace(std::uint64_t(left) << 32 | right, 0.f);
    if (!isNew) return at->second;
    // The font tells only how long whole texts are, and the last letter may lean out of its place.
    std::string text;
    for (const char32_t letter : {left, right, U'|'}) AppendUtf8(text, letter);
    int width = 0;
    TTF_SizeUTF8(faces[0].measure, text.c_str(), &width, nullptr);
    const float kerned = float(width) / kMeasureSize / CapitalHeight();
    return at->second = kerned - Advance(left) - Advance(right) - Advance('|');
}

const Atlas::Letter& Find(Atlas& atlas, char32_t letter, float capital, int rim) {
    const int size = std::clamp(int(std::lround(capital / CapitalHeight())), 4, 400);
    const std::uint64_t key = std::uint64_t(letter) << 24 | std::uint64_t(size) << 8 | std::uint64_t(rim);
    const auto [at, isNew] = atlas.letters.try_emplace(key);
    if (!isNew) return at->second;
    Face* face = FaceOf(letter);
    if (!face) return at->second;
    if (face->size != size) TTF_SetFontSize(face->draw, face->size = size);
    if (face->rim != rim) TTF_SetFontOutline(face->draw, face->rim = rim);
    SDL_Surface* surface = TTF_RenderGlyph32_Blended(face->draw, letter, {255, 255, 255, 255});
    if (!surface) return at->second;
    int left = 0;
    TTF_GlyphMetrics32(face->draw, letter, &left, nullptr, nullptr, nullptr, nullptr);
    const int ascent = TTF_FontAscent(face->draw);  // with a rim on both sides
    at->second = {atlas.Add(surface), {float(std::min(left, 0) - rim), float(rim - ascent)}};
    return at->second;
}

}  // namespace runtime::Font
