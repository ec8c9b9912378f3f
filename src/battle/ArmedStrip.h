#pragma once

#include <set>

#include "app/CustomComponent.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

// Says what the skill or thing does that waits for a tap on the map. Once a battle is enough: it lies over a road.
class ArmedStrip : public CustomComponent {
public:
    Ref<Image> picture;
    Ref<Text> title, words;

    void Tell(const std::string& icon, const std::string& name, const std::string& does);
    void Close() { SetActive(false); }

private:
    std::set<std::string> told;
};

}  // namespace varnholt
