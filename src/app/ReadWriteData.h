#pragma once

#include <string>
#include <string_view>

#include "app/Singleton.h"

namespace varnholt {

// Settings and a few counters in the key-value store. The game asks Config for the switches and the language.
class ReadWriteData : public Singleton<ReadWriteData> {
public:
    // On the first run only: everything on, and the language of the device.
    void WriteDefaultSetting();
    void WriteDefaultLanguage();

    // A switch is on until it is set to 0 or less.
    bool ReadSound() const;
    bool ReadMusic() const;
    bool ReadVibration() const;
    bool ReadNotification() const;
    void WriteSound(int sound);
    void WriteMusic(int music);
    void WriteVibration(int vibration);
    void WriteNotification(int isAllowPushNoti);

    std::string ReadLanguage() const;
    void WriteLanguage(std::string_view value);

    void WriteDateTime();  // today at midnight

    void SetDataRated();
    bool IsUserRated() const;

    int GetPlayCount() const;  // starts of the program, this one included
    int GetTournamentPlayCount() const;
    void IncreaseTournamentPlayCount();
    bool IsFirstTimeSession();  // true when it is first asked

private:
    friend Singleton<ReadWriteData>;
    ReadWriteData();

    bool isFirstTimeSession = true;
};

}  // namespace varnholt
