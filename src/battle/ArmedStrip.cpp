/*
 * Fills and shows the strip the first time an icon is told; later calls with that icon change
 * nothing.
 */
#include "battle/ArmedStrip.h"

#include "runtime/scene/Describe.h"

namespace varnholt {

void ArmedStrip::Tell(const std::string& icon, const std::string& name, const std::string& does) {
    if (!told.insert(icon).second) return;
    picture->sprite = Sprite::Load(icon);
    title->text = name;
    words->text = does;
    SetActive(true);
}

COMPONENT(ArmedStrip) { FIELDS(picture, title, words); }

}  // namespace varnholt
