#include "runtime/audio/BackgroundMusic.h"

#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "runtime/audio/Sound.h"
#include "runtime/scene/Describe.h"

namespace runtime {

namespace {

constexpr int kCrossFade = 800, kFadeIn = 300;   // milliseconds
constexpr float kStepBack = 0.15f, kReturn = 1;  // seconds, for the whole way

// Two decks take turns, so that one piece can go while the next one comes.
struct Deck {
    Sound* sound = nullptr;
    Mix_Chunk chunk{};
};

std::vector<BackgroundMusic*> wishes;  // in the order in which they were enabled
std::vector<Sound*> loaded;
Deck decks[2];
int current = 0;
float volume = 1, heard = 1;

Uint8 Volume() { return Uint8(std::lround(volume * heard * MIX_MAX_VOLUME)); }

}  // namespace

const BackgroundMusic* BackgroundMusic::Wanted() {
    for (auto music = wishes.rbegin(); music != wishes.rend(); ++music)
        if (Clock::RealTime() >= (*music)->begin) return *music;
    return nullptr;
}

void BackgroundMusic::SetVolume(float newVolume) { volume = Clamp01(newVolume); }

void BackgroundMusic::Frame(int firstChannel, float share) {
    heard = MoveToward(heard, share, Clock::UnscaledDeltaTime() / (share < heard ? kStepBack : kReturn));
    for (Deck& deck : decks) deck.chunk.volume = Volume();

    const auto channel = [&](int deck) { return firstChannel + deck; };
    const BackgroundMusic* wanted = Wanted();
    Sound* next = volume == 0 ? nullptr : wanted ? wanted->sound : decks[current].sound;
    if (next && !next->ready) {
        Load(*next);
        next = decks[current].sound;
    }
    if (next != decks[current].sound) {
        const bool silence = !Mix_Playing(channel(current));
        // A piece that has only just begun has nothing to fade.
        if (Mix_FadeOutChannel(channel(current), kCrossFade) == 0) Mix_HaltChannel(channel(current));
        current = 1 - current;
        Mix_HaltChannel(channel(current));
        Deck& deck = decks[current];
        deck.sound = next;
        if (next && !next->variants.empty()) {
            deck.chunk = next->Chunk(0);
            deck.chunk.volume = Volume();
            Mix_FadeInChannel(channel(current), &deck.chunk, wanted->loop ? -1 : 0,
                              silence ? kFadeIn : kCrossFade);
        }
    }
    if (Deck& other = decks[1 - current]; !Mix_Playing(channel(1 - current))) other.sound = nullptr;
    FreeUnused();
}

// Decoded music is large: only what is heard or may come back stays.
void BackgroundMusic::FreeUnused() {
    std::erase_if(loaded, [](Sound* piece) {
        const bool isUsed =
            !piece->ready || std::ranges::find(decks, piece, &Deck::sound) != std::end(decks) ||
            std::ranges::any_of(wishes, [&](const BackgroundMusic* wish) { return wish->sound == piece; });
        if (!isUsed) piece->Free();
        return !isUsed;
    });
}

void BackgroundMusic::Load(Sound& piece) {
    piece.Load();
    if (std::ranges::find(loaded, &piece) == loaded.end()) loaded.push_back(&piece);
}

void BackgroundMusic::Stop() {
    for (Deck& deck : decks) deck = {};
    loaded.clear();  // whoever closes the device frees all sounds
    volume = heard = 1;
}

void BackgroundMusic::OnEnable() {
    sound = piece.empty() ? nullptr : Sound::Find("Music", piece);
    if (sound) Load(*sound);
    begin = Clock::RealTime() + double(delay);
    wishes.push_back(this);
}

void BackgroundMusic::OnDisable() { std::erase(wishes, this); }

COMPONENT(BackgroundMusic) { FIELDS(piece, loop, delay); }

}  // namespace runtime
