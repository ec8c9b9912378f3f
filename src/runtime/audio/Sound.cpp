/*
 * Keeps sounds and pieces of music by resource name and has their files decoded by a worker. Find
 * makes the entry, Load puts it into `waiting`, and Frame hands that list to the worker once the
 * last batch is done. Until `ready` is set, `variants` belongs to the worker; afterwards it can be
 * read and played, until Free empties it and the next Load queues it anew.
 */
#include "runtime/audio/Sound.h"

#include <fnmatch.h>
#include <SDL_mixer.h>
#include <SDL_timer.h>

#include <map>
#include <memory>
#include <utility>

#include "runtime/audio/AudioClip.h"
#include "runtime/base/Log.h"
#include "runtime/resources/Resources.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/time/Worker.h"

namespace runtime {

// The one component of Resources/Sounds/mixing.json.
class SoundMixing : public Component {
public:
    std::vector<Mixing> rules;  // the last that fits a sound counts
};

// By resource, with an empty place for a missing one.
static std::map<std::string, std::unique_ptr<Sound>, std::less<>> sounds;
static std::vector<Sound*> waiting;
static Worker decoder;
// Read by the worker before each sound, so FreeAll waits for one sound at most and not for the
// whole batch.
static std::atomic<bool> closing = false;

static Mixing MixingOf(const std::string& path) {
    Mixing fitting;
    if (!Template::Exists("Sounds/mixing")) return fitting;
    const Ref<SoundMixing> mixing = Template::Load("Sounds/mixing").GetComponent<SoundMixing>();
    for (const Mixing& rule : mixing->rules)
        if (fnmatch(rule.sounds.c_str(), path.c_str(), 0) == 0) fitting = rule;
    return fitting;
}

static std::unique_ptr<Sound> FindFiles(const std::string& resource, std::string_view path) {
    if (!Resources::Exists(resource + ".ogg")) {
        Log::Error("there is no sound \"" + resource + ".ogg\"");
        return nullptr;
    }
    auto sound = std::make_unique<Sound>();
    sound->path = path;
    sound->files.push_back(Resources::File(resource + ".ogg"));
    // The first gap ends the search: with _b and _d but no _c, only _b is taken.
    for (char variant = 'b'; Resources::Exists(resource + '_' + variant + ".ogg"); ++variant)
        sound->files.push_back(Resources::File(resource + '_' + variant + ".ogg"));
    sound->mixing = MixingOf(sound->path);
    return sound;
}

Sound* Sound::Find(std::string_view folder, std::string_view path) {
    std::string resource = std::string(folder) + '/' + std::string(path);
    const auto known = sounds.find(resource);
    if (known != sounds.end()) return known->second.get();
    auto found = FindFiles(resource, path);
    // A missing sound is kept as null, so it is neither searched for nor logged again. Entries
    // stay, which keeps the bare pointers in clips valid.
    return sounds.emplace(std::move(resource), std::move(found)).first->second.get();
}

void Sound::Load() {
    // Renewed even if the sound is decoded already, which puts off FreeUnheard.
    lastUse = Clock::FrameCount();
    if (!std::exchange(asked, true)) waiting.push_back(this);
}

// The chunk only borrows the samples: its leading 0 tells the mixer not to free them, and it is
// good only until Free. One second is 88200 samples, so 176400 bytes.
Mix_Chunk Sound::Chunk(int variant) const {
    const auto& samples = variants[size_t(variant)];
    auto* bytes = reinterpret_cast<Uint8*>(const_cast<Sint16*>(samples.data()));
    return {0, bytes, Uint32(samples.size() * sizeof(Sint16)), MIX_MAX_VOLUME};
}

void Sound::Free() {
    // Chunks are copied, so a channel is recognised by the buffer that it reads. It must be halted
    // before `variants` goes.
    for (int variant = 0; variant < int(variants.size()); ++variant)
        for (int channel = Mix_AllocateChannels(-1); channel-- > 0;)
            if (const Mix_Chunk* playing = Mix_GetChunk(channel);
                playing && playing->abuf == Chunk(variant).abuf && Mix_Playing(channel))
                Mix_HaltChannel(channel);
    variants.clear();
    ready = asked = false;
}

static void ReadFiles(Sound& sound) {
    for (const std::string& file : sound.files) {
        try {
            sound.variants.push_back(Decode(file));
        } catch (const std::exception& error) {
            // A file that fails leaves no gap, so an index into `variants` need not match `files`.
            Log::Error("can't play \"" + file + "\": " + error.what());
        }
    }
    sound.ready.store(true, std::memory_order_release);
}

// Templates stay, and so would all sounds of the evening. Whoever plays one again waits a frame for it. Counted in
// frames, since none goes by while the app sleeps in the middle of a sound.
static void FreeUnheard() {
    constexpr int kAWhile = 3600;
    // A sound last used in frame 100 stays at the check in frame 3600, being 3500 frames old, and
    // goes at 7200. Music is left to BackgroundMusic::FreeUnused.
    if (Clock::FrameCount() % kAWhile != 0) return;
    for (const auto& [resource, sound] : sounds)
        if (sound && sound->ready && resource.starts_with("Sounds/") &&
            Clock::FrameCount() - sound->lastUse > kAWhile)
            sound->Free();
}

void Sound::Frame() {
    FreeUnheard();
    if (waiting.empty() || !decoder.IsDone()) return;
    decoder = Worker([batch = std::exchange(waiting, {})] {
        for (Sound* sound : batch)
            if (!closing) ReadFiles(*sound);
    });
}

void Sound::FreeAll() {
    closing = true;
    while (!decoder.IsDone()) SDL_Delay(1);
    closing = false;
    waiting.clear();
    for (const auto& [resource, sound] : sounds)
        if (sound) sound->Free();
}

// --- clips --------------------------------------------------------------------------------------------------

AudioClip AudioClip::Load(std::string_view path) {
    AudioClip clip;
    if (!path.empty()) clip.sound = Sound::Find("Sounds", path);
    // Now rather than when it is first played: templates are read behind the loading curtain.
    if (clip.sound) clip.sound->Load();
    return clip;
}

const std::string& AudioClip::Path() const {
    static const std::string none;
    return sound ? sound->path : none;
}

void ReadValue(const Data& data, AudioClip& value, Reading& reading) {
    std::string path;
    // None leaves the path empty, which gives an empty clip without an error.
    if (!data.IsNone()) ReadValue(data, path, reading);
    value = AudioClip::Load(path);
}

RECORD(Mixing) { FIELDS(sounds, pitch, again, minor, music); }

COMPONENT(SoundMixing) { FIELDS(rules); }

}  // namespace runtime
