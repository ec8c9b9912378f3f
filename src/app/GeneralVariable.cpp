/*
 * Builds resource paths by adding ids to the prefixes of one shared, constant object. It doesn't
 * check whether a resource exists under the path.
 */
#include "app/GeneralVariable.h"

#include "runtime/base/Format.h"

namespace varnholt::GeneralVariable {

using runtime::Format;

const ResourcePathNames& ResourcePathNames::Instance() {
    // Made at the first call and kept until the program ends, so the reference may be stored.
    static const ResourcePathNames instance;
    return instance;
}

std::string ResourcePathNames::GetTowerTemplateName(int id, int level) const {
    // Tower 3 at level 2 gives "Towers/tower_3_2".
    return Format("{0}{1}_{2}", towerPrefix, id, level);
}
std::string ResourcePathNames::GetBulletTemplateName(int id, int level) const {
    return Format("{0}{1}_{2}", bulletPrefix, id, level);
}
std::string ResourcePathNames::GetExplosionTemplateName(int id) const {
    return explosionPrefix + std::to_string(id);
}
std::string ResourcePathNames::GetMapTemplateName(int id) const { return mapPrefix + std::to_string(id); }
std::string ResourcePathNames::GetAirCraftRocketExplosion() const { return explosionPrefix + "rocket"; }

std::string ResourcePathNames::GetMenuBackgroundMusicTemplateName() const {
    return "AudioSources/Background/mainTheme";
}
std::string ResourcePathNames::GetGameplayBackgroundMusicTemplateName(int theme) const {
    if (theme < 0 || theme > 2) return "";
    // Themes count from 0 but their files from 1, so theme 2 plays gameplay_theme3.
    return Format("AudioSources/Background/gameplay_theme{0}", theme + 1);
}

}  // namespace varnholt::GeneralVariable
