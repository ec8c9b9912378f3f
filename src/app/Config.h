#pragma once

#include <string>
#include <string_view>

#include "app/Singleton.h"

namespace varnholt {

// The player's switches and language, and what the game-config table sets for battles.
class Config : public Singleton<Config> {
public:
    static constexpr std::string_view LANGUAGE_KEY_ENGLISH = "lg_en";
    static constexpr std::string_view LANGUAGE_KEY_VIETNAMESE = "lg_vi";
    static constexpr std::string_view LANGUAGE_KEY_FRENCH = "lg_french";
    static constexpr std::string_view LANGUAGE_KEY_SPANISH = "lg_spanish";
    static constexpr std::string_view LANGUAGE_KEY_RUSSIAN = "lg_russian";
    static constexpr std::string_view LANGUAGE_KEY_BRAZIL = "lg_brazil";
    static constexpr std::string_view LANGUAGE_KEY_GERMAN = "lg_german";
    static constexpr std::string_view LANGUAGE_KEY_POLISH = "lg_polish";
    static constexpr std::string_view LANGUAGE_KEY_KOREAN = "lg_korean";
    static constexpr std::string_view LANGUAGE_KEY_CHINESE = "lg_chinese";
    static constexpr std::string_view LANGUAGE_KEY_JAPANESE = "lg_japanese";

    // Ask each time; then a change reaches everybody at once.
    bool Sound() const { return isSoundOn; }
    bool Music() const { return isMusicOn; }
    bool Vibration() const { return isVibrationOn; }
    bool AllowPushNoti() const { return isAllowPushNoti; }
    void SetSound(bool on);
    void SetMusic(bool on);
    void SetVibration(bool on);
    void SetAllowPushNoti(bool on);

    std::string LanguageID() const;  // one of the keys above
    void SetLanguageID(std::string_view key);

    // From the game-config table; 0 until it has been read.
    int LineCount = 0;       // lanes of each path
    int EarlyCallMoney = 0;  // gold for each second left when a wave is called early
    int LifePercent2Star = 0, LifePercent3Star = 0;
    // Percent of an enemy's chance to drop a gem, for the first, second and later plays of a map.
    int FirstTimeGemTakenPercentage = 0, SecondTimeGemTakenPercentage = 0, ThirdTimeGemTakenPercentage = 0;

private:
    friend Singleton<Config>;
    Config();

    bool isSoundOn = true, isMusicOn = true, isVibrationOn = true, isAllowPushNoti = true;
};

}  // namespace varnholt
