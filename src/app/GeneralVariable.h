// Names that scenes, templates and code share.
#pragma once

#include <string>
#include <string_view>

namespace varnholt::GeneralVariable {

inline constexpr std::string_view NONE = "";

// Tags of what can be tapped in a battle.
inline constexpr std::string_view HERO_TAG = "Hero";
inline constexpr std::string_view ALLY_TAG = "Ally";
inline constexpr std::string_view ENEMY_TAG = "Enemy";
inline constexpr std::string_view TOWER_TAG = "Tower";
inline constexpr std::string_view PET_TAG = "Pet";
inline constexpr std::string_view BUILD_REGION_TAG = "BuildRegion";
inline constexpr std::string_view DROPPED_GOLD = "DroppedGold";

// Tags of a map's areas and places.
inline constexpr std::string_view ROAD_TAG = "Road";               // where soldiers can be sent
inline constexpr std::string_view UN_MOVEABLE_TAG = "UnMoveable";  // neither heroes nor skills
inline constexpr std::string_view TUNNEL_IN_NAME = "TunnelIn";
inline constexpr std::string_view TUNNEL_OUT_NAME = "TunnelOut";
inline constexpr std::string_view ANIM_BOSS_IN_MAP = "AnimBossInMap";  // plays a boss's entrance
inline constexpr std::string_view WATCH_OFFER_BUTTON = "WatchOfferButton";

inline constexpr std::string_view SELECT_ENEMY_INDICATOR_PATH = "FXs/SelectEnemyIndicator";
inline constexpr std::string_view SELECT_ENEMY_INDICATOR_NAME = "SelectEnemyIndicator(Clone)";  // in its pool

inline constexpr int CONNECTION_TIMEOUT = 60;  // seconds
inline constexpr std::string_view listPermissionLogin[] = {"public_profile", "email", "user_friends"};

// Paths of templates and music by their ids.
class ResourcePathNames {
public:
    static const ResourcePathNames& Instance();

    std::string towerPrefix = "Towers/tower_";
    std::string bulletPrefix = "Bullets/bullet_";
    std::string mapPrefix = "Maps/map_";
    std::string explosionPrefix = "Explosions/explosion_";

    std::string GetTowerTemplateName(int id, int level) const;
    std::string GetBulletTemplateName(int id, int level) const;
    std::string GetExplosionTemplateName(int id) const;
    std::string GetMapTemplateName(int id) const;
    std::string GetAirCraftRocketExplosion() const;
    std::string GetMenuBackgroundMusicTemplateName() const;
    std::string GetGameplayBackgroundMusicTemplateName(int theme) const;  // empty for an unknown theme
};

}  // namespace varnholt::GeneralVariable
