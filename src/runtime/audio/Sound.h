// Sounds and pieces of music as the mixer needs them; the game has AudioClip. They are decoded beside the
// main thread.
#pragma once

#include <atomic>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/audio/Decoder.h"
#include "runtime/scene/Describe.h"

struct Mix_Chunk;

namespace runtime {

// How sounds take their places among the others. Resources/Sounds/mixing.json lists the rules.
struct Mixing {
    DESCRIBED_RECORD();

    std::string sounds;  // which; * stands for any letters
    float pitch = 0;     // each play is higher or lower by up to this part
    float again = 0;     // real seconds before the same one can be heard again
    bool minor = false;  // gives way when too many sound at once
    float music = 1;     // what it leaves of the music's volume
};

struct Sound {
    std::string path;
    std::vector<std::string> files;  // its variants
    Mixing mixing;
    double lastPlay = -1000;
    int lastVariant = -1;

    std::atomic<bool> ready = false;
    std::vector<Samples> variants;  // once it is ready, of the files that can be decoded
    bool asked = false;
    int lastUse = 0;  // the frame in which it was last asked for or heard

    // `folder` is Sounds or Music. A missing one is logged once and gives none.
    static Sound* Find(std::string_view folder, std::string_view path);
    void Load();
    void Free();
    Mix_Chunk Chunk(int variant) const;  // what the mixer plays; it reads from here
    static void Frame();
    static void FreeAll();
};

}  // namespace runtime
