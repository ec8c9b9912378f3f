/*
 * Ties the configuration records to their data: NamesOf lists the words for the members of each
 * enumeration, and the RECORD blocks list the fields of each row type. Both must keep step with
 * the declarations in the header, where a new member or field also needs its entry here.
 */
#include "app/Sheets.h"

namespace varnholt {

// The argument's value is ignored; its type alone picks the overload.
Names<RewardType> NamesOf(RewardType) {
    using enum RewardType;
    // The tables are static because the returned span only points at them; a local array would be
    // gone after the return.
    static constexpr std::pair<std::string_view, RewardType> kNames[] = {
        {"Gem", Gem},   {"Life", Life},    {"Money", Money}, {"SingleHero", SingleHero},
        {"Item", Item}, {"League", League}};
    return kNames;
}
Names<EventQuestType> NamesOf(EventQuestType) {
    using enum EventQuestType;
    static constexpr std::pair<std::string_view, EventQuestType> kNames[] = {
        {"Easy", Easy}, {"Hard", Hard}, {"Event", Event}};
    return kNames;
}
Names<EventTriggerType> NamesOf(EventTriggerType) {
    using enum EventTriggerType;
    // Each word is paired with its member, so the order of the rows need not follow the
    // enumeration.
    static constexpr std::pair<std::string_view, EventTriggerType> kNames[] = {
        {"KillMonster", KillMonster},
        {"WinCampaign", WinCampaign},
        {"LoseCampaign", LoseCampaign},
        {"UseItem", UseItem},
        {"UseHeroWinCampaign", UseHeroWinCampaign},
        {"PlayTournament", PlayTournament},
        {"InviteFriend", InviteFriend},
        {"EarnGold", EarnGold},
        {"UseGem", UseGem}};
    return kNames;
}
Names<CompareValueMode> NamesOf(CompareValueMode) {
    using enum CompareValueMode;
    static constexpr std::pair<std::string_view, CompareValueMode> kNames[] = {
        {"None", None}, {"OneAmong", OneAmong}, {"OneToOne", OneToOne}};
    return kNames;
}
Names<EventIconType> NamesOf(EventIconType) {
    using enum EventIconType;
    static constexpr std::pair<std::string_view, EventIconType> kNames[] = {
        {"Tournament", Tournament}, {"Hero", Hero},         {"KillMonster", KillMonster}, {"Gold", Gold},
        {"UseItem", UseItem},       {"Campaign", Campaign}, {"Friends", Friends},         {"Gem", Gem}};
    return kNames;
}

// One key and eleven languages, each a plain text.
RECORD(TdLocalizationData) {
    FIELDS(key, brazil, en, french, german, korean, polish, russian, spanish, vi, chinese, japanese);
}

RECORD(ItemConfigData) { FIELDS(id, name, price_to_buy, time_cooldown, activation_time, customvalues); }

// skillvalues and desc_values are lists; the other numbers are single ones, even can_attack_air
// and is_available, which are int and not bool.
RECORD(PetConfigData) {
    FIELDS(id, petname, atk_cooldown, atk_physics_min, atk_physics_max, atk_magic_min, atk_magic_max,
           atk_range_min, atk_range_avg, atk_range_max, can_attack_air, respawn_time, health_regen,
           health_regen_cooldown, health, armor_physics, armor_magic, skillvalues, speed, desc, desc_values,
           is_available, price);
}

// The reward and the bonus are two equal groups of type, ID and quantity. BonusType is another
// name for RewardType, so both use the same words.
RECORD(DailyRewardConfigData) {
    FIELDS(id, rewardtype, rewardid, rewardquantity, bonustype, bonusid, bonusquantity);
}

// itemtypes is one text and itemquantities a list, matched by position: in "Gem,Item0,League" the
// third quantity belongs to League. The text is not split here, so its words aren't checked
// against RewardType in this record.
RECORD(TournamentPrizeConfigData) {
    FIELDS(leagueindex, rankrangelower, rankrangeupper, itemtypes, itemquantities);
}

// heroid, itemids and itemquatities are lists, so one bundle can hold several heroes and items,
// while herolevel is a single number.
RECORD(SaleBundleConfigData) {
    FIELDS(id, title, productid, bundletype, timecountdown, condition, heroid, herolevel, havepet, itemids,
           itemquatities, gembonus, originalprice, defaultprice, saleoffpercent, subcribedur);
}

// Five fields are enumerations: the icon, the quest type, the trigger, the comparison and the
// reward. triggervalue is a list, whereas targetquantity is one number for the whole event.
RECORD(EventConfigData) {
    FIELDS(eventid, eventicontype, durationinday, eventquesttype, eventtriggertype, triggervalue,
           comparevaluemode, targetquantity, eventtitlekey, rewardtype, rewardid, rewardquantity,
           textextradata);
}

}  // namespace varnholt
