/*
 * Reads keyed motion from text and works out its values at a given time. The keys of all tracks
 * lie in one list, where each track knows its first key and their number. AddTrack checks the keys
 * against the clip's length, which must be set before, and Apply relies on what it has checked: at
 * least one key in a track, and times that rise.
 */
#include "runtime/animation/Clip.h"

#include <algorithm>
#include <charconv>

#include "runtime/base/Data.h"

namespace runtime {

std::string_view TakeWord(std::string_view& line) {
    const size_t begin = line.find_first_not_of(" \t\r");
    // Only blanks were left. The line becomes empty as well, so callers can go on taking words
    // until they get an empty one.
    if (begin == line.npos) return line = {};
    const size_t end = std::min(line.find_first_of(" \t\r", begin), line.size());
    const std::string_view word = line.substr(begin, end - begin);
    line.remove_prefix(end);
    return word;
}

float ReadNumber(std::string_view word) {
    float value = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    // The number must fill the whole word: "1.5s" is refused because reading stops at the s, and
    // so is an empty word.
    if (error != std::errc() || end != word.data() + word.size())
        throw DataError("expected a number, found \"" + std::string(word) + "\"");
    return value;
}

static float PartMotion::*FindProperty(std::string_view name) {
    if (name == "x") return &PartMotion::x;
    if (name == "y") return &PartMotion::y;
    if (name == "r") return &PartMotion::rotation;
    if (name == "sx") return &PartMotion::scaleX;
    if (name == "sy") return &PartMotion::scaleY;
    if (name == "a") return &PartMotion::alpha;
    throw DataError("\"" + std::string(name) + "\" is none of x, y, r, sx, sy, a");
}

void Clip::AddTrack(int part, std::string_view property, std::string_view text, float factor) {
    // The new keys will begin where the list ends now. The track itself is added last, so a line
    // that fails leaves no track behind.
    Track track{part, FindProperty(property), int(keys.size()), 0};
    for (const Track& other : tracks)
        if (other.part == part && other.property == track.property)
            throw DataError("a second line for \"" + std::string(property) + "\" of this part");
    while (true) {
        const std::string_view word = TakeWord(text);
        if (word.empty()) break;
        const size_t colon = word.find(':');
        if (colon == word.npos) throw DataError("expected time:value, found \"" + std::string(word) + "\"");
        const Key key{ReadNumber(word.substr(0, colon)), ReadNumber(word.substr(colon + 1)) * factor};
        // Compares only within this track, as each track starts anew. Equal times are refused too,
        // so Apply never divides by a distance of zero.
        if (track.count && key.time <= keys.back().time)
            throw DataError("keys must stand in the order of time");
        if (key.time < 0 || key.time > length) throw DataError("a key lies outside of the clip");
        keys.push_back(key);
        ++track.count;
    }
    if (!track.count) throw DataError("a line without keys");
    tracks.push_back(track);
}

void Clip::Apply(float time, std::span<PartMotion> parts) const {
    for (const Track& track : tracks) {
        const Key* key = &keys[size_t(track.first)];
        // The search ends at the last key that is not later than the time. Before the first key
        // and after the last one, the value of that key holds.
        const Key* const last = key + track.count - 1;
        while (key < last && key[1].time <= time) ++key;
        float value = key->value;
        if (key < last && time > key->time) {
            const float u = (time - key->time) / (key[1].time - key->time);
            // Eases in and out. Between 0:0 and 0.4:10 at time 0.1, u is 0.25 and the factor 0.25
            // * 0.25 * 2.5 = 0.15625, which gives 1.5625 where a straight line would give 2.5.
            value += (key[1].value - value) * u * u * (3 - 2 * u);
        }
        parts[size_t(track.part)].*track.property = value;
    }
}

float Clip::LastKey() const {
    float last = 0;
    for (const Key& key : keys) last = std::max(last, key.time);
    return last;
}

}  // namespace runtime
