#include "runtime/render/TextBlock.h"

#include <algorithm>
#include <charconv>
#include <string>
#include <vector>

#include "runtime/render/Font.h"
#include "runtime/render/Painter.h"
#include "runtime/render/PenLetters.h"
#include "runtime/resources/Resources.h"
#include "runtime/scene/Describe.h"

namespace runtime {

// Measures in here are capitals, until the size of the whole text is known.
struct TextBlock::Layout {
    struct Letter {
        char32_t code = 0;
        Sprite sprite;    // instead of a letter
        float scale = 1;  // from markup
        float advance = 0;
        Color color;
        Vector2 at;  // on the baseline, in interface pixels from the origin
    };
    std::vector<Letter> letters;
    Vector2 size;
    Font::Hand hand = Font::Hand::Text;
    float capital = 0;  // in interface pixels
    float rim = 0;
    Color rimColor;
};

namespace {

using Letter = TextBlock::Layout::Letter;

bool IsSpace(char32_t c) { return c == ' ' || c == 0x3000; }

// Chinese and Japanese marks are half empty: whatever puts a space behind them need not know the language.
bool BringsItsSpace(char32_t c) {
    constexpr std::u32string_view marks = U"、。，．：；！？";
    return marks.find(c) != marks.npos;
}

// --- reading ---

bool ReadColor(std::string_view name, Color& color) {
    static constexpr std::pair<std::string_view, unsigned> names[] = {
        {"white", 0xffffff},  {"black", 0x000000},  {"red", 0xe2584a},
        {"lime", 0x3c8b33},   {"green", 0x3c8b33},  {"blue", 0x4f93da},
        {"yellow", 0xffe04a}, {"orange", 0xf8a83a}, {"grey", 0x8d8592}};
    unsigned value = 0;
    if (name.starts_with('#')) {
        const auto read = std::from_chars(name.data() + 1, name.data() + name.size(), value, 16);
        if (read.ec != std::errc() || name.size() != 7) return false;
    } else {
        const auto* found =
            std::find_if(std::begin(names), std::end(names), [&](const auto& n) { return n.first == name; });
        if (found == std::end(names)) return false;
        value = found->second;
    }
    color = {float(value >> 16 & 255) / 255, float(value >> 8 & 255) / 255, float(value & 255) / 255,
             color.a};
    return true;
}

// The state that markup changes. A tag that nobody knows is text.
struct Markup {
    std::vector<Color> colors;
    std::vector<float> scales{1};

    bool Read(std::string_view tag, std::vector<Letter>& letters) {
        const size_t equals = tag.find('=');
        const std::string_view name = tag.substr(0, equals);
        const std::string_view value = equals == tag.npos ? "" : tag.substr(equals + 1);
        if (name == "color") {
            Color color = colors.front();
            if (!ReadColor(value, color)) return false;
            colors.push_back(color);
        } else if (name == "size") {
            int percent = 0;
            std::from_chars(value.data(), value.data() + value.size(), percent);
            if (percent <= 0 || !value.ends_with('%')) return false;
            scales.push_back(float(percent) / 100);
        } else if (name == "sprite") {
            Letter letter;
            letter.sprite = Sprite::Load("Text/sprite_" + std::string(value));
            letter.scale = scales.back();
            letter.color = {1, 1, 1, colors.front().a};
            letters.push_back(letter);
        } else if (name == "/color") {
            if (colors.size() > 1) colors.pop_back();
        } else if (name == "/size") {
            if (scales.size() > 1) scales.pop_back();
        } else {
            return false;
        }
        return true;
    }
};

std::vector<Letter> ReadLetters(std::string_view text, const TextStyle& style) {
    std::vector<Letter> letters;
    letters.reserve(text.size());
    Markup markup{{style.color}};
    while (!text.empty()) {
        if (style.markup && text.front() == '<') {
            const size_t end = text.find('>');
            if (end != text.npos && markup.Read(text.substr(1, end - 1), letters)) {
                text.remove_prefix(end + 1);
                continue;
            }
        }
        Letter letter;
        letter.code = NextLetter(text);
        if (letter.code == '\r') continue;
        if (letter.code == '\n' && !style.markup) letter.code = ' ';  // nobody's name has two lines
        if (letter.code == ' ' && !letters.empty() && BringsItsSpace(letters.back().code)) continue;
        // What somebody types stays on its line, and he sees its spaces also while they are the last of it.
        if (letter.code == ' ' && !style.markup && !style.wrap) letter.code = 0xa0;
        if (style.title) letter.code = Capital(letter.code);
        letter.scale = markup.scales.back();
        letter.color = markup.colors.back();
        if (style.title && letter.code == U'ß') {
            letter.code = 'S';
            letters.push_back(letter);  // it has no capital, but two
        }
        letters.push_back(letter);
    }
    return letters;
}

// --- measuring ---

constexpr float kInlinePicture = 1.5f;  // height

void Measure(std::vector<Letter>& letters, Font::Hand hand) {
    for (Letter& letter : letters) {
        const Rect box = letter.sprite.Box();
        if (letter.code == '\n')
            letter.advance = 0;
        else if (letter.code)
            letter.advance = Font::Advance(letter.code, hand) * letter.scale;
        else if (letter.sprite)
            letter.advance = (kInlinePicture * box.width / box.height + 0.15f) * letter.scale;
    }
}

// Ends in dots where there is no more room.
void CutOff(std::vector<Letter>& letters, float width, Font::Hand hand) {
    Letter dots = letters.front();
    dots.code = U'…';
    dots.advance = Font::Advance(dots.code, hand) * dots.scale;
    float x = dots.advance;
    size_t kept = 0;
    while (kept < letters.size() && x + letters[kept].advance <= width) x += letters[kept++].advance;
    letters.resize(kept);
    letters.push_back(dots);
}

// --- lines ---

struct Line {
    size_t first, last;  // without the spaces at its end
    float width;
};

// Chinese and Japanese may break between any two letters, but no line begins with a closing mark.
bool MayBreakBetween(char32_t left, char32_t right) {
    const auto isIdeograph = [](char32_t c) {
        return (c >= 0x2e80 && c < 0xac00) || (c >= 0xf900 && c < 0x10000);
    };
    constexpr std::u32string_view closing =
        U"、。，．：；！？）」』】》〉・ー々ゃゅょっァィゥェォャュョッ”’…,.!?:;)";
    constexpr std::u32string_view opening = U"（「『【《〈“‘(";
    if (opening.find(left) != opening.npos || closing.find(right) != closing.npos) return false;
    return isIdeograph(left) || isIdeograph(right);
}

// Whether a line may begin with that letter. Spaces stay at the end of the one before.
bool MayBegin(const std::vector<Letter>& letters, size_t next) {
    const char32_t left = letters[next - 1].code, right = letters[next].code;
    return !IsSpace(right) && (IsSpace(left) || MayBreakBetween(left, right));
}

// Whether the word that ends there leaves a reader waiting: a number, a single letter, or a short one that begins a
// sentence.
bool LeansOnNext(const std::vector<Letter>& letters, size_t end) {
    constexpr size_t kShort = 3;
    constexpr char32_t kLastAlphabet = 0x1000;  // a letter of Korean says more
    constexpr std::u32string_view marks = U".,:;!?…»”)", ends = U".!?";
    size_t first = end;
    while (first > 0 && !IsSpace(letters[first - 1].code)) --first;
    if (first == end) return false;
    const char32_t last = letters[end - 1].code;
    if (last >= kLastAlphabet || marks.find(last) != marks.npos) return false;
    const bool begins = first < 2 || ends.find(letters[first - 2].code) != ends.npos;
    return end - first == 1 || (last >= '0' && last <= '9') || (begins && end - first <= kShort);
}

// How much a line that begins with that letter tears apart: 1 for a word, less for what only belongs together. A reader
// pauses behind a mark, and where other letters follow the small ones that end most Japanese words.
float TornBefore(const std::vector<Letter>& letters, size_t next) {
    constexpr std::u32string_view marks = U"、。，．：；！？）」』】》〉", polite = U"おご";  // before a word
    const auto isHiragana = [](char32_t c) { return c >= 0x3040 && c < 0x30a0; };
    const auto isKatakana = [](char32_t c) { return c >= 0x30a0 && c < 0x3100; };
    if (next == letters.size()) return 0;
    const char32_t left = letters[next - 1].code, right = letters[next].code;
    if (IsSpace(left)) return LeansOnNext(letters, next - 1) ? 0.2f : 0;
    if (marks.find(left) != marks.npos) return 0;
    if (isHiragana(left) && !isHiragana(right) && polite.find(left) == polite.npos) return 0.1f;
    if (left == U'て' || left == U'を') return 0.5f;
    return isKatakana(left) && !isKatakana(right) ? 0.6f : 1;
}

Line LineOf(const std::vector<Letter>& letters, size_t first, size_t next) {
    if (next > first && letters[next - 1].code == '\n') --next;
    while (next > first && IsSpace(letters[next - 1].code)) --next;
    float width = 0;
    for (size_t i = first; i < next; ++i) width += letters[i].advance;
    return {first, next, width};
}

// Each line takes as much as it can.
std::vector<Line> BreakLines(const std::vector<Letter>& letters, float width) {
    std::vector<Line> lines;
    size_t first = 0, breakAt = 0;  // where the line may end, and the next one begin
    float x = 0;
    const auto end = [&](size_t next) {
        lines.push_back(LineOf(letters, first, next));
        first = breakAt = next;
        x = 0;
    };
    for (size_t i = 0; i < letters.size(); ++i) {
        const char32_t code = letters[i].code;
        if (code == '\n') {
            end(i + 1);
            continue;
        }
        if (i > first && MayBegin(letters, i)) breakAt = i;
        x += letters[i].advance;
        if (x > width && !IsSpace(code) && breakAt > first) {
            end(breakAt);
            for (size_t k = first; k <= i; ++k) x += letters[k].advance;
        }
    }
    end(letters.size());
    return lines;
}

float Widest(const std::vector<Line>& lines) { return std::ranges::max(lines, {}, &Line::width).width; }

// What makes lines worse: that there are many, and words that they tear. One that is half empty costs a quarter.
struct Costs {
    float line, tear;
};
constexpr Costs kFewLines{1000, 0.5f}, kWholeWords{0.1f, 1};

// Breaks one paragraph into lines that tear as little as possible and are about equally full: none stands alone below
// the others. Letter by letter, it remembers the best way to begin a line there.
std::vector<Line> BreakEvenly(const std::vector<Letter>& letters, float width, Costs costs) {
    constexpr float kNever = 1e9f;
    std::vector<Line> lines = BreakLines(letters, width);
    if (letters.empty()) return lines;  // a blank one
    const float widest = Widest(lines);
    struct Way {
        float faults = kNever;
        size_t from = 0;
    };
    std::vector<Way> ways(letters.size() + 1);
    ways[0].faults = 0;
    for (size_t first = 0; first < letters.size(); ++first) {
        if (ways[first].faults >= kNever) continue;
        float x = 0, full = 0;  // with and without the spaces at its end
        for (size_t next = first + 1; next <= letters.size(); ++next) {
            const Letter& last = letters[next - 1];
            x += last.advance;
            if (!IsSpace(last.code)) full = x;
            if (full > width) break;
            if (next < letters.size() && !MayBegin(letters, next)) continue;
            const float empty = 1 - full / widest;
            const float faults =
                ways[first].faults + costs.line + costs.tear * TornBefore(letters, next) + empty * empty;
            if (faults < ways[next].faults) ways[next] = {faults, first};
        }
    }
    std::vector<Line> better;
    for (size_t next = letters.size(); next > 0; next = ways[next].from) {
        if (ways[next].faults >= kNever) return lines;  // a word is longer than a line
        better.insert(better.begin(), LineOf(letters, ways[next].from, next));
    }
    return better;
}

bool EndsParagraph(const std::vector<Letter>& letters, size_t next) {
    return next == letters.size() || letters[next - 1].code == '\n';
}
bool EndsSentence(const std::vector<Letter>& letters, size_t next) {
    constexpr std::u32string_view marks = U".!?", wideMarks = U"。！？";
    if (EndsParagraph(letters, next)) return true;
    if (IsSpace(letters[next].code)) return false;
    const bool hasSpace = IsSpace(letters[next - 1].code) && next > 1;
    const char32_t last = letters[next - 1 - hasSpace].code;
    return wideMarks.find(last) != wideMarks.npos || (hasSpace && marks.find(last) != marks.npos);
}

// Breaks each part for itself.
template <class Ends, class Break>
std::vector<Line> BreakParts(const std::vector<Letter>& letters, float width, Ends ends, Break breakPart,
                             Costs costs) {
    std::vector<Line> lines;
    for (size_t first = 0, next = 1; next <= letters.size(); ++next) {
        if (!ends(letters, next)) continue;
        const size_t last = next - (letters[next - 1].code == '\n');
        const std::vector<Letter> part(letters.begin() + long(first), letters.begin() + long(last));
        for (const Line& line : breakPart(part, width, costs))
            lines.push_back({first + line.first, first + line.last, line.width});
        first = next;
    }
    return lines;
}

// Each sentence begins a line, if there are no more lines by that and none is much shorter than the others.
std::vector<Line> BreakParagraph(const std::vector<Letter>& letters, float width, Costs costs) {
    constexpr float kShort = 0.5f;
    std::vector<Line> lines = BreakEvenly(letters, width, costs);
    std::vector<Line> sentences = BreakParts(letters, width, EndsSentence, BreakEvenly, costs);
    if (sentences.size() != lines.size()) return lines;
    const float shortest = std::ranges::min(sentences, {}, &Line::width).width;
    return shortest >= kShort * Widest(sentences) ? sentences : lines;
}

// Japanese shows where its words end, by the small letters between them. Chinese does not.
bool ShowsItsWords(const std::vector<Letter>& letters) {
    return std::ranges::any_of(letters, [](const Letter& l) { return l.code >= 0x3040 && l.code < 0x3100; });
}

}  // namespace

// --- the block ---

TextBlock::TextBlock() = default;
TextBlock::~TextBlock() = default;
TextBlock::TextBlock(TextBlock&&) noexcept = default;
TextBlock& TextBlock::operator=(TextBlock&&) noexcept = default;

TextBlock::TextBlock(std::string_view text, const TextStyle& style) : layout(std::make_unique<Layout>()) {
    std::vector<Letter> letters = ReadLetters(text, style);
    constexpr float kTitleRim = 0.11f;
    layout->hand = style.title ? Font::Hand::Title : Font::Hand::Text;
    layout->rim = style.title ? kTitleRim : style.outline / style.size;
    layout->rimColor = style.outlineColor;
    Measure(letters, layout->hand);

    // Smaller and smaller until it fits.
    constexpr float kNoLimit = 1e9f, kBelowBaseline = 0.3f;
    float capital = style.size, room = kNoLimit;
    std::vector<Line> lines;
    const auto heightOf = [&](const std::vector<Line>& some) {
        return (float(some.size() - 1) * style.lineHeight + 1) * capital;
    };
    const auto hasRoomFor = [&](const std::vector<Line>& some) {
        return heightOf(some) + kBelowBaseline * capital <= style.height;
    };
    while (true) {
        if (style.wrap && style.width > 0) room = style.width / capital;
        lines = BreakLines(letters, room);
        const bool fits = (style.width <= 0 || Widest(lines) * capital <= style.width + 0.01f) &&
                          (style.height <= 0 || lines.size() == 1 || hasRoomFor(lines));
        const float smallest = style.size * style.smallest;
        if (fits || capital <= smallest) break;
        capital = std::max(capital * 0.95f, smallest);
    }
    if (!style.markup && !style.wrap && style.width > 0 && Widest(lines) * capital > style.width + 0.01f) {
        CutOff(letters, style.width / capital, layout->hand);
        lines = BreakLines(letters, kNoLimit);
    }
    if (style.wrap && lines.size() > 1) {
        lines = BreakParts(letters, room, EndsParagraph, BreakParagraph, kFewLines);
        if (ShowsItsWords(letters)) {  // rather one more than a torn word
            std::vector<Line> more = BreakParts(letters, room, EndsParagraph, BreakParagraph, kWholeWords);
            if (hasRoomFor(more)) lines = std::move(more);
        }
    }
    layout->size = {Widest(lines) * capital, heightOf(lines)};
    layout->capital = capital;

    float y = layout->size.y / 2 - capital;
    for (const Line& line : lines) {
        float x = style.align == Align::Left     ? 0
                  : style.align == Align::Center ? -line.width / 2
                                                 : -line.width;
        for (size_t i = line.first; i < line.last; ++i) {
            letters[i].at = {x * capital, y};
            x += letters[i].advance;
            if (!IsSpace(letters[i].code)) layout->letters.push_back(letters[i]);
        }
        y -= style.lineHeight * capital;
    }
}

Vector2 TextBlock::Size() const { return layout ? layout->size : Vector2{}; }

// --- drawing ---

void Painter::DrawText(const TextBlock& text, const Matrix& place, Color tint) {
    if (!text.layout || tint.a <= 0) return;
    const TextBlock::Layout& layout = *text.layout;
    const Matrix m = toPixels * place;
    const float scale = std::hypot(m.c, m.d);
    const float capital = layout.capital * scale;
    if (!(capital > 3)) return;  // too small to be seen
    // A text that stands still keeps the pixels that the pen gave it. One that turns or grows moves smoothly instead,
    // and if it does not grow much, it needs no new letters.
    const float usual = layout.capital * atlas->unitPixels * 2, growth = capital / usual;
    const bool still = m.b == 0 && m.c == 0 && std::abs(growth - 1) < 0.002f;
    const float drawn = growth > 0.7f && growth < 1.3f ? usual : capital;

    const auto drawLetters = [&](float rim, const Color* color) {
        for (const TextBlock::Layout::Letter& letter : layout.letters) {
            if (letter.sprite) continue;
            const Atlas::Letter& found =
                Font::Find(*atlas, letter.code, layout.hand, drawn * letter.scale, rim);
            if (found.spot.area.width == 0) continue;
            Vector2 at = m * letter.at;
            if (still) at = {std::round(at.x), std::round(at.y)};
            const float k = still ? 1 / scale : layout.capital * letter.scale / found.capital;
            const Color c = color ? *color : letter.color;
            AddPiece(found.spot.page, found.spot.area, {0, 0, 1, 1},
                     {found.offset.x, found.offset.y + found.spot.area.height, found.spot.area.width,
                      -found.spot.area.height},
                     {m.a * k, m.b * k, -m.c * k, -m.d * k, at.x, at.y},
                     Greyed({c.r * tint.r, c.g * tint.g, c.b * tint.b, c.a * tint.a}));
        }
    };
    if (layout.rim > 0) drawLetters(layout.rim, &layout.rimColor);
    drawLetters(0, nullptr);

    for (const TextBlock::Layout::Letter& letter : layout.letters) {
        if (!letter.sprite) continue;
        const float size = layout.capital * letter.scale;
        const Rect box = letter.sprite.Box();
        const float height = kInlinePicture * size, width = height * box.width / box.height;
        Draw(letter.sprite, {letter.at.x, letter.at.y + (size - height) / 2, width, height}, place,
             {1, 1, 1, letter.color.a * tint.a});
    }
}

static const Data& Looks() {
    static const Data* all = new Data(Data::Parse(Resources::Text("UI/styles.json"), "UI/styles.json"));
    return *all;
}

void ReadValue(const Data& data, TextStyle& value, Reading& reading) {
    if (data.IsText()) {
        const Data* look = Looks().Find(data.text);
        if (!look) reading.Fail("there is no text style \"" + data.text + "\" in UI/styles.json");
        ReadValue(*look, value, reading);
        return;
    }
    Data own = data;
    if (const Data* like = data.Find("like")) {
        ReadValue(*like, value, reading);
        own.Remove("like");
    }
    ReadValue<TextStyle>(own, value, reading);
}

RECORD(TextStyle) {
    FIELDS(size, color, align, width, height, wrap, smallest, lineHeight, title, outline, outlineColor,
           markup);
}

}  // namespace runtime
