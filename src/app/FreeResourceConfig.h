/*
 * Holds nothing but lookup keys fixed at compile time, so a key changed here must be changed in
 * the data that is searched with it as well.
 */
#pragma once

#include <string_view>

// By which the amounts of gems, gold and lives that are given for nothing are looked up.
namespace varnholt::FreeResourceConfig {

// The views point at literals, which last as long as the program, so they may be kept without a
// copy.
inline constexpr std::string_view REWARD_ID_LOGIN = "reward_id_login";
inline constexpr std::string_view REWARD_ID_LIKE_FANPAGE = "reward_id_like_fanpage";
inline constexpr std::string_view REWARD_ID_INVITE_FRIEND = "reward_id_invite_friend";
inline constexpr std::string_view REWARD_ID_SHARE_FANPAGE = "reward_id_share_fanpage";
inline constexpr std::string_view REWARD_ID_SHARE_PROMOTION_IMAGE = "reward_id_share_promotion_image";
inline constexpr std::string_view REWARD_ID_SHARE_SCREENSHOT = "reward_id_share_screenshot";
inline constexpr std::string_view REWARD_ID_JOIN_GROUP = "reward_id_join_group";
inline constexpr std::string_view REWARD_ID_SHARE_LINK_GAME = "reward_id_share_link_game";
inline constexpr std::string_view REWARD_ID_WATCH_AD = "reward_id_watch_ad";
// This key and the next don't begin with "reward_id_", so a key can't be told by that prefix.
inline constexpr std::string_view REWARD_ID_VIDEOREWARD_MONEY = "tarvo_vd_rd_money";
inline constexpr std::string_view REWARD_ID_VIDEOREWARD_LIFE = "tarvo_vd_rd_life";
inline constexpr std::string_view REWARD_ID_INSTALL_VEXA = "reward_id_install_vexa";

}  // namespace varnholt::FreeResourceConfig
