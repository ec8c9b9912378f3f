// Keyed motion of named parts. Figures and interface objects move by the same clips, written the same way:
//
//     clip Idle 1.2                      name and seconds
//     head r 0:-1 0.6:2 1.2:-1           part, property, time:value ...
//
// x, y and r are added to where the part rests, sx, sy and a (opacity) are factors. Between keys values ease.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace runtime {

// How far a part is from its place of rest.
struct PartMotion {
    float x = 0, y = 0, rotation = 0;
    float scaleX = 1, scaleY = 1, alpha = 1;
};

class Clip {
public:
    std::string name;
    float length = 1;

    // `keys` as in "0:-1 0.6:2". Raises DataError if they are not in order or lie behind the clip's end.
    void AddTrack(int part, std::string_view property, std::string_view keys, float factor = 1);
    // Writes the motion at `time`; parts and properties without a track keep what they have.
    void Apply(float time, std::span<PartMotion> parts) const;
    float LastKey() const;  // its time

private:
    struct Key {
        float time, value;
    };
    struct Track {
        int part;
        float PartMotion::*property;
        int first, count;  // of the keys
    };
    std::vector<Track> tracks;
    std::vector<Key> keys;
};

// Cuts the first word off a line; empty at its end.
std::string_view TakeWord(std::string_view& line);
float ReadNumber(std::string_view word);  // raises DataError

}  // namespace runtime
