// Music for as long as it is enabled. The one enabled last is heard; when it goes, the one before comes back.
// Pieces cross-fade, and a piece that plays already just goes on, also from scene to scene.
#pragma once

#include <string>

#include "runtime/scene/Component.h"

namespace runtime {

struct Sound;

class BackgroundMusic : public Component {
public:
    std::string piece;  // "mainTheme": a file of Resources/Music; none: silence
    bool loop = true;   // else once, then silence
    float delay = 0;    // real seconds until it begins

    static void SetVolume(float volume);  // of all music, 0 to 1; 0 stops it

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Audio;
    static constexpr int kChannels = 2;
    static void Frame(int firstChannel, float share);  // `share` of the volume is left for it
    static void Stop();
    static void Load(Sound& piece);
    static void FreeUnused();
    static const BackgroundMusic* Wanted();

    Sound* sound = nullptr;
    double begin = 0;
};

}  // namespace runtime
