// A sound ready to be played: a handle that is cheap to copy. Sounds lie below Resources/Sounds. click_b.ogg,
// click_c.ogg and so on are variants of click.ogg: each play of "ui/click" takes another one than the last.
#pragma once

#include <compare>
#include <string>
#include <string_view>

namespace runtime {

struct Data;
class Reading;
struct Sound;

class AudioClip {
public:
    AudioClip() = default;
    // "ui/click". A missing sound is logged once and gives an empty clip, which is silent.
    static AudioClip Load(std::string_view path);

    explicit operator bool() const { return sound; }
    auto operator<=>(const AudioClip&) const = default;
    const std::string& Path() const;

private:
    friend class Audio;
    Sound* sound = nullptr;
};

void ReadValue(const Data& data, AudioClip& value, Reading& reading);

}  // namespace runtime
