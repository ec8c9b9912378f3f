#include "app/Sheets.h"

namespace varnholt {

Names<RewardType> NamesOf(RewardType) {
    using enum RewardType;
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

RECORD(TdLocalizationData) {
    Field("key", &Self::key);
    Field("brazil", &Self::brazil);
    Field("en", &Self::en);
    Field("french", &Self::french);
    Field("german", &Self::german);
    Field("korean", &Self::korean);
    Field("polish", &Self::polish);
    Field("russian", &Self::russian);
    Field("spanish", &Self::spanish);
    Field("vi", &Self::vi);
    Field("chinese", &Self::chinese);
    Field("japanese", &Self::japanese);
}

RECORD(ItemConfigData) {
    Field("id", &Self::id);
    Field("name", &Self::name);
    Field("price_to_buy", &Self::price_to_buy);
    Field("time_cooldown", &Self::time_cooldown);
    Field("activation_time", &Self::activation_time);
    Field("customvalues", &Self::customvalues);
}

RECORD(PetConfigData) {
    Field("id", &Self::id);
    Field("petname", &Self::petname);
    Field("atk_cooldown", &Self::atk_cooldown);
    Field("atk_physics_min", &Self::atk_physics_min);
    Field("atk_physics_max", &Self::atk_physics_max);
    Field("atk_magic_min", &Self::atk_magic_min);
    Field("atk_magic_max", &Self::atk_magic_max);
    Field("atk_range_min", &Self::atk_range_min);
    Field("atk_range_avg", &Self::atk_range_avg);
    Field("atk_range_max", &Self::atk_range_max);
    Field("can_attack_air", &Self::can_attack_air);
    Field("respawn_time", &Self::respawn_time);
    Field("health_regen", &Self::health_regen);
    Field("health_regen_cooldown", &Self::health_regen_cooldown);
    Field("health", &Self::health);
    Field("armor_physics", &Self::armor_physics);
    Field("armor_magic", &Self::armor_magic);
    Field("skillvalues", &Self::skillvalues);
    Field("speed", &Self::speed);
    Field("desc", &Self::desc);
    Field("desc_values", &Self::desc_values);
    Field("is_available", &Self::is_available);
    Field("price", &Self::price);
}

RECORD(DailyRewardConfigData) {
    Field("id", &Self::id);
    Field("rewardtype", &Self::rewardtype);
    Field("rewardid", &Self::rewardid);
    Field("rewardquantity", &Self::rewardquantity);
    Field("bonustype", &Self::bonustype);
    Field("bonusid", &Self::bonusid);
    Field("bonusquantity", &Self::bonusquantity);
}

RECORD(TournamentPrizeConfigData) {
    Field("leagueindex", &Self::leagueindex);
    Field("rankrangelower", &Self::rankrangelower);
    Field("rankrangeupper", &Self::rankrangeupper);
    Field("itemtypes", &Self::itemtypes);
    Field("itemquantities", &Self::itemquantities);
}

RECORD(SaleBundleConfigData) {
    Field("id", &Self::id);
    Field("title", &Self::title);
    Field("productid", &Self::productid);
    Field("bundletype", &Self::bundletype);
    Field("timecountdown", &Self::timecountdown);
    Field("condition", &Self::condition);
    Field("heroid", &Self::heroid);
    Field("herolevel", &Self::herolevel);
    Field("havepet", &Self::havepet);
    Field("itemids", &Self::itemids);
    Field("itemquatities", &Self::itemquatities);
    Field("gembonus", &Self::gembonus);
    Field("originalprice", &Self::originalprice);
    Field("defaultprice", &Self::defaultprice);
    Field("saleoffpercent", &Self::saleoffpercent);
    Field("subcribedur", &Self::subcribedur);
}

RECORD(EventConfigData) {
    Field("eventid", &Self::eventid);
    Field("eventicontype", &Self::eventicontype);
    Field("durationinday", &Self::durationinday);
    Field("eventquesttype", &Self::eventquesttype);
    Field("eventtriggertype", &Self::eventtriggertype);
    Field("triggervalue", &Self::triggervalue);
    Field("comparevaluemode", &Self::comparevaluemode);
    Field("targetquantity", &Self::targetquantity);
    Field("eventtitlekey", &Self::eventtitlekey);
    Field("rewardtype", &Self::rewardtype);
    Field("rewardid", &Self::rewardid);
    Field("rewardquantity", &Self::rewardquantity);
    Field("textextradata", &Self::textextradata);
}

}  // namespace varnholt
