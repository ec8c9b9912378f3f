// The game's toolbox: small functions and a few facts that several rooms share. It is a namespace, so that
// each room can add what needs its own classes in a header of its own: Localization.h, Tournament.h,
// EventQuests.h beside this one.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "runtime/base/DateTime.h"

namespace varnholt::GameTools {

int GetUniqueId();  // of a subscriber to game events: 1, 2, 3 ...

// A whole number with nothing but blanks around it.
std::optional<std::int64_t> ReadWholeNumber(std::string_view text);

// Moments as servers count them, in milliseconds since 1970 began in Greenwich, and on the clock here.
std::int64_t ToUnixTime(runtime::DateTime time);
runtime::DateTime FromUnixTime(std::int64_t milliseconds);

// Moments in the key-value store: as milliseconds since 1970 began here, in decimal digits.
inline runtime::DateTime GetNow() { return runtime::DateTime::Now(); }
runtime::DateTime FromUnixTimeToDateTime(std::int64_t milliseconds);
void WriteTimeStamp(std::string_view key, runtime::DateTime time);
runtime::DateTime ReadTimeStamp(std::string_view key);  // the beginning of 1970 if there is none to read
runtime::DateTime GetMoment0(
    runtime::DateTime time);  // the same day without hours, minutes and whole seconds

// When a booster was last checked in for the day.
void SetLastTimeCheckInSubscription(int boosterID, runtime::DateTime time);
runtime::DateTime GetLastTimeCheckInSubscription(int boosterID);

std::string ConvertIconToText(int spriteID);  // for texts with an icon in the line

// The bits of a number; `index` counts on from the lowest one after the highest.
inline bool IsBitOn(unsigned number, int index) { return number >> (index & 31) & 1; }
inline void SetBit(unsigned& number, int index, bool on) {
    const unsigned bit = 1u << (index & 31);
    number = on ? number | bit : number & ~bit;
}

// The damage booster. Every battle has it, whatever these two say: see EnemyModel.
inline bool cachedHavingBooster = false;
inline float cachedBoosterMultiplier = 1;

// Pets. Their ids are 1000 above those of their heroes.
inline constexpr float petDisToOwnerThreshold = 0.4f;  // beside the hero, in world units
inline constexpr float sqPetDisToOwnerThreshold = petDisToOwnerThreshold * petDisToOwnerThreshold;
inline constexpr std::string_view pet1003BulletPath = "Bullets/hero_1003_bullet_0";
inline constexpr std::string_view pet1003BulletName = "hero_1003_bullet_0(Clone)";
std::string GetPetName(int petID);
std::string GetPetDescription(int petID);
bool IsPetAvailable(int petID);

}  // namespace varnholt::GameTools
