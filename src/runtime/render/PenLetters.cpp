/*
 * Reads an alphabet of pen strokes from a text file and turns single letters into images. The
 * first call of Find builds the whole Alphabet, line by line; letters with accents are put
 * together there from a base letter and an accent, so both must stand in the file before the line
 * that combines them. Draw then writes the strokes of one letter as SVG and lets Picture rasterise
 * them. NextLetter and Capital work on their own and also serve the reading of the file.
 */
#include "runtime/render/PenLetters.h"

#include <charconv>
#include <cstdio>
#include <map>
#include <unordered_map>

#include "runtime/base/Data.h"
#include "runtime/render/Picture.h"
#include "runtime/resources/Resources.h"

namespace runtime {

// The first byte tells the length, and each further byte adds six bits: C3 A9 gives 3, then 3 * 64
// + 41 = E9. `text` must not be empty, as at least one byte is taken off. A sequence that breaks
// off loses only the bytes read so far, so the letter after it is still found.
char32_t NextLetter(std::string_view& text) {
    const auto byte = [&](size_t i) { return i < text.size() ? unsigned(std::uint8_t(text[i])) : 0u; };
    const unsigned first = byte(0);
    const size_t length = first < 0x80       ? 1
                          : first >> 5 == 6  ? 2
                          : first >> 4 == 14 ? 3
                          : first >> 3 == 30 ? 4
                                             : 0;
    char32_t letter = length <= 1 ? first : first & (0x7fu >> length);
    size_t read = 1;
    for (; read < length && byte(read) >> 6 == 2; ++read) letter = letter << 6 | (byte(read) & 63);
    text.remove_prefix(read);
    return read == length ? letter : U'\xfffd';
}

// A letter for which no rule holds comes back unchanged, which Read takes to mean that it has no
// capital. The single cases come before the pairs, as 0x131 lies within a range of pairs and would
// otherwise become 0x130.
char32_t Capital(char32_t c) {
    if ((c >= 'a' && c <= 'z') || (c >= 0xe0 && c <= 0xfe && c != 0xf7) || (c >= 0x430 && c <= 0x44f))
        return c - 32;
    if (c >= 0x450 && c <= 0x45f) return c - 80;
    if (c == 0xff) return 0x178;
    if (c == 0x131) return 'I';  // the i without a dot
    // Elsewhere capitals and small letters take turns.
    const bool oddIsSmall = (c >= 0x100 && c <= 0x137) || (c >= 0x14a && c <= 0x177) || c == 0x1a1 ||
                            (c >= 0x218 && c <= 0x21b) || (c >= 0x1ea0 && c <= 0x1ef9);
    const bool evenIsSmall = (c >= 0x139 && c <= 0x148) || (c >= 0x179 && c <= 0x17e) || c == 0x1b0;
    return (oddIsSmall && c % 2 == 1) || (evenIsSmall && c % 2 == 0) ? c - 1 : c;
}

// --- the file ---

namespace {

// Heights of the pen's middle line, y down from the baseline. Half the weight is added on either
// side, so at weight 20 a capital reaches from -100 to 0.
constexpr float kSmallTop = -62, kCapitalTop = -90, kFoot = -10;

std::string_view TakeWord(std::string_view& line) {
    const size_t end = std::min(line.find(' '), line.size());
    const std::string_view word = line.substr(0, end);
    line.remove_prefix(std::min(end + 1, line.size()));
    return word;
}

struct Alphabet {
    std::unordered_map<char32_t, PenLetter> letters;
    struct Accent {
        std::string path;
        bool under;
    };
    std::map<std::string, Accent, std::less<>> accents;

    Alphabet() {
        const std::string text = Resources::Text("Art/font/letters.txt");
        std::string_view rest = text;
        for (int number = 1; !rest.empty(); ++number) {
            const size_t end = std::min(rest.find('\n'), rest.size());
            std::string_view line = rest.substr(0, end);
            rest.remove_prefix(std::min(end + 1, rest.size()));
            if (!line.empty() && line.front() != '#' && !Read(line))
                throw DataError("Art/font/letters.txt, line " + std::to_string(number) +
                                " is not as the others");
        }
    }

    // Answers false for a line that it cannot use, which the constructor turns into an error. A
    // `letter` line holds the letter, its width and a path, perhaps with a second path after
    // "thin"; `over` and `under` name an accent; `with` and `same` list pairs of a new letter and
    // its base.
    bool Read(std::string_view line) {
        const std::string_view kind = TakeWord(line);
        if (kind == "letter") {
            std::string_view name = TakeWord(line);
            const std::string_view width = TakeWord(line);
            PenLetter& letter = letters[NextLetter(name)];
            std::from_chars(width.data(), width.data() + width.size(), letter.width);
            const size_t thin = line.find(" thin ");
            letter.strokes.push_back({std::string(line.substr(0, thin)), {}});
            if (thin != line.npos) letter.strokes.push_back({std::string(line.substr(thin + 6)), {}, 0.5f});
            // A width that cannot be read stays 0, so the line is refused.
            return letter.width > 0;
        }
        if (kind == "over" || kind == "under") {
            const std::string name(TakeWord(line));
            accents[name] = {std::string(line), kind == "under"};
            return true;
        }
        const auto accent = kind == "with" ? accents.find(TakeWord(line)) : accents.end();
        if (kind != "same" && accent == accents.end()) return false;
        while (!line.empty()) {
            std::string_view pair = TakeWord(line);
            const char32_t letter = NextLetter(pair), base = NextLetter(pair);
            if (!letters.contains(base)) return false;
            // A copy, so that the accent added below does not end up on the base letter too.
            letters[letter] = PenLetter(letters[base]);
            if (kind == "same") continue;
            Add(letter, accent->second, kSmallTop);
            // One pair serves both cases: an e with an accent also gives the capital with that
            // accent, provided that the plain capital has been read already.
            const char32_t capital = Capital(letter);
            if (capital == letter || !letters.contains(Capital(base))) continue;
            letters[capital] = PenLetter(letters[Capital(base)]);
            Add(capital, accent->second, kCapitalTop);
        }
        return true;
    }

    // The origin of the accent's path goes to the middle of the letter's width. `top` counts only
    // for accents that lie over the letter.
    void Add(char32_t letter, const Accent& accent, float top) {
        PenLetter& drawn = letters[letter];
        drawn.strokes.push_back({accent.path, {drawn.width / 2, accent.under ? kFoot : top}, 0.67f});
    }
};

}  // namespace

// The pointer stays valid while the program runs, since the alphabet is not changed after it is
// built. It is null for a letter that the file does not have.
const PenLetter* PenLetter::Find(char32_t letter) {
    static const Alphabet alphabet;
    const auto found = alphabet.letters.find(letter);
    return found == alphabet.letters.end() ? nullptr : &found->second;
}

// At weight 20, no rim and `capital` 50 the scale is 50 / 100 and `foot` is 0. A letter 60 wide
// then spans -5 to 35 pixels across and -75 to 17 down. The caller owns the surface.
SDL_Surface* PenLetter::Draw(float weight, float rim, int capital, Vector2& corner) const {
    // Whole pixels between the foot and the top of a capital keep both sharp.
    const float scale = float(capital) / (kFoot - kCapitalTop + weight), foot = kFoot + weight / 2;
    // All that a pen may reach. Accents rise over capitals, tails hang below the baseline.
    const float margin = weight / 2 + rim, highest = -140, lowest = 24;
    const int left = int(std::floor(-margin * scale)), right = int(std::ceil((width + margin) * scale));
    const int top = int(std::floor((highest - margin) * scale)),
              bottom = int(std::ceil((lowest + margin) * scale));
    corner = {float(left), float(top)};

    // This viewBox only satisfies Picture, which refuses a text without one; Rasterise puts `area`
    // in its place.
    std::string svg = "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 1 1\">";
    for (const Stroke& stroke : strokes) {
        char head[200];
        // The rim counts twice because a stroke grows to both sides. It is not multiplied by the
        // stroke's own weight, so thin strokes and accents get the same rim.
        std::snprintf(
            head, sizeof head,
            "<path fill=\"none\" stroke=\"#fff\" stroke-linejoin=\"round\" stroke-linecap=\"round\" "
            "stroke-width=\"%.2f\" transform=\"translate(%.1f %.1f)\" d=\"",
            double(stroke.weight * weight + 2 * rim), double(stroke.at.x), double(stroke.at.y));
        svg += head + stroke.path + "\"/>";
    }
    const Rect area{float(left) / scale, float(top) / scale + foot, float(right - left) / scale,
                    float(bottom - top) / scale};
    return Picture("a letter", std::move(svg) + "</svg>").Rasterise(area, right - left, bottom - top);
}

}  // namespace runtime
