// What changes in one frame belongs together: gems go from one file, a hero comes to another, the settings remember a
// present that was taken. Until all of it is kept, the files stand aside as they were before; if the program is killed
// meanwhile, the next start takes back the whole step. What the player sees is always kept already.
//
// A loss of power takes what the disk was told last, of each file more or less. Only the settings then are of one moment
// for certain. So they hold the step's files, too, until the disk has these, and the next start writes them again.
#pragma once

#include "app/CustomComponent.h"

namespace varnholt {

class WholeStep : public CustomComponent {
public:
    static void Write(const std::string& path, const std::string& bytes);  // raises std::runtime_error
    // What the file holds, or the settings for as long as there is no room for it.
    static std::string Read(const std::string& path);
    static void End();
    static void TakeBackUnfinished();
    static void WriteAgainIfLost(const std::string& path);

protected:
    void OnLateFrame() override { End(); }
    void OnDestroy() override;
};

}  // namespace varnholt
