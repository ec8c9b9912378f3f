// The device that AudioSource and BackgroundMusic play on. Without a call of Open all is silent.
#pragma once

namespace runtime {

class AudioClip;
class AudioSource;

class Audio {
public:
    static void Open();  // without a sound device everything runs as usual, but nobody hears it
    static void Close();

    // Stops all sources but those that play on while paused. Music goes on.
    static void SetPaused(bool paused);

private:
    friend class App;
    friend class AudioSource;
    static void Frame();
    static void HoldAll(bool hold);  // while the app sleeps
    static void ReplaceLostDevice();

    static void Play(AudioSource& source, const AudioClip& clip, float scale, bool oneShot);
    static void Stop(const AudioSource& source, bool oneShots);
    static bool IsPlaying(const AudioSource& source);
};

}  // namespace runtime
