// What changes in one frame belongs together: gems go from one file, a hero comes to another, the settings remember a
// present that was taken. Until all of it is kept, the files stand aside as they were before; if the program is killed
// meanwhile, the next start takes back the whole step. What the player sees is always kept already.
#pragma once

#include "app/CustomComponent.h"

namespace varnholt {

class WholeStep : public CustomComponent {
public:
    static void Keep(const std::string& path);  // before that file changes
    static void End();
    static void TakeBackUnfinished();

protected:
    void OnLateFrame() override { End(); }
    void OnDestroy() override { End(); }
};

}  // namespace varnholt
