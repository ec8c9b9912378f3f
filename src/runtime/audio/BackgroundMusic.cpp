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
        next->Load();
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
        if (next && !next->chunks.empty()) {
            deck.chunk = *next->chunks[0];
            deck.chunk.volume = Volume();
            Mix_FadeInChannel(channel(current), &deck.chunk, wanted->loop ? -1 : 0,
                              silence ? kFadeIn : kCrossFade);
        }
    }
    // Decoded music is large.
    Deck& other = decks[1 - current];
    if (other.sound && !Mix_Playing(channel(1 - current))) {
        if (other.sound != decks[current].sound) other.sound->Free();
        other.sound = nullptr;
    }
}

void BackgroundMusic::Stop() {
    for (Deck& deck : decks) deck = {};
    volume = heard = 1;
}

void BackgroundMusic::OnEnable() {
    sound = piece.empty() ? nullptr : Sound::Find("Music", piece);
    if (sound) sound->Load();
    begin = Clock::RealTime() + double(delay);
    wishes.push_back(this);
}

void BackgroundMusic::OnDisable() { std::erase(wishes, this); }

COMPONENT(BackgroundMusic) { FIELDS(piece, loop, delay); }

}  // namespace runtime
