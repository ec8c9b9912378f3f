#include "runtime/audio/Decoder.h"

#include <dlfcn.h>
#include <SDL_mixer.h>
#include <vorbis/vorbisfile.h>

#include <memory>
#include <span>
#include <stdexcept>

namespace runtime {

namespace {

// The library below most mixers. Some come with another one, so it is not linked but opened if the system has it.
struct Vorbis {
    void* library = dlopen("libvorbisfile.so.3", RTLD_LAZY);
    decltype(ov_fopen)* open = Find<decltype(ov_fopen)>("ov_fopen");
    decltype(ov_info)* info = Find<decltype(ov_info)>("ov_info");
    decltype(ov_pcm_total)* length = Find<decltype(ov_pcm_total)>("ov_pcm_total");
    decltype(ov_read)* read = Find<decltype(ov_read)>("ov_read");
    decltype(ov_clear)* close = Find<decltype(ov_clear)>("ov_clear");

    bool IsThere() const { return open && info && length && read && close; }

private:
    template <class Function>
    Function* Find(const char* name) const {
        return reinterpret_cast<Function*>(dlsym(library ? library : RTLD_DEFAULT, name));
    }
};

// None if it is no Ogg Vorbis, or would have to be converted.
Samples DecodeVorbis(const std::string& path) {
    static const Vorbis vorbis;
    OggVorbis_File file;
    if (!vorbis.IsThere() || vorbis.open(path.c_str(), &file) != 0) return {};
    const std::unique_ptr<OggVorbis_File, decltype(vorbis.close)> closing(&file, vorbis.close);
    const vorbis_info& info = *vorbis.info(&file, -1);
    if (info.rate != kSampleRate || info.channels > 2) return {};

    Samples samples(size_t(vorbis.length(&file, -1)) * 2);
    size_t count = 0;
    for (;;) {
        std::int16_t piece[4096];
        int section = 0;
        const long bytes = vorbis.read(&file, reinterpret_cast<char*>(piece), sizeof piece,
                                       SDL_BYTEORDER == SDL_BIG_ENDIAN, sizeof *piece, 1, &section);
        if (bytes == OV_HOLE) continue;
        if (bytes <= 0) break;
        for (const std::int16_t sample : std::span(piece, size_t(bytes) / sizeof *piece))
            for (int sides = info.channels; sides <= 2 && count < samples.size(); ++sides)
                samples[count++] = sample;  // twice if there is one side only
    }
    samples.resize(count);
    return samples;
}

// It keeps the device waiting meanwhile, and with it all sounds and the game.
Samples DecodeByMixer(const std::string& path) {
    const std::unique_ptr<Mix_Chunk, decltype(&Mix_FreeChunk)> chunk(Mix_LoadWAV(path.c_str()),
                                                                     Mix_FreeChunk);
    if (!chunk) throw std::runtime_error(Mix_GetError());
    const auto* samples = reinterpret_cast<const std::int16_t*>(chunk->abuf);
    return {samples, samples + chunk->alen / sizeof *samples};
}

}  // namespace

Samples Decode(const std::string& path) {
    Samples samples = DecodeVorbis(path);
    return samples.empty() ? DecodeByMixer(path) : samples;
}

}  // namespace runtime
