// Configuration sheets: lists of records that scene objects hold. They lie in Resources/Parameters/Sheets,
// one row a line, and a scene names the file in place of the value: "itemConfig":
// "=Parameters/Sheets/itemConfig". Times are ms, distances px (80 to a world unit), unless said otherwise.
#pragma once

#include <span>

#include "app/GameEventCenter.h"
#include "runtime/scene/Describe.h"

namespace varnholt {

using namespace runtime;

template <class Row>
struct Sheet {
    std::vector<Row> dataArray;
};
template <class Row>
void ReadValue(const Data& data, Sheet<Row>& sheet, Reading& reading) {
    ReadValue(data, sheet.dataArray, reading);
}

// Short texts by key, in all languages.
struct TdLocalizationData {
    std::string key, brazil, en, french, german, korean, polish, russian, spanish, vi, chinese, japanese;
    DESCRIBED_RECORD();
};
using TdLocalization = Sheet<TdLocalizationData>;

struct ItemConfigData {
    int id = 0;
    std::string name;
    int price_to_buy = 0;  // gems; 0 or less: not sold
    int time_cooldown = 0, activation_time = 0;
    std::vector<int> customvalues;  // see power-up effects
    DESCRIBED_RECORD();
};
using ItemConfig = Sheet<ItemConfigData>;

// Row i is the pet of hero i.
struct PetConfigData {
    int id = 0;
    std::string petname;
    int atk_cooldown = 0;
    int atk_physics_min = 0, atk_physics_max = 0, atk_magic_min = 0, atk_magic_max = 0;
    int atk_range_min = 0, atk_range_avg = 0, atk_range_max = 0;
    int can_attack_air = 0;
    int respawn_time = 0, health_regen = 0, health_regen_cooldown = 0, health = 0;
    int armor_physics = 0, armor_magic = 0;  // percent
    std::vector<int> skillvalues;
    int speed = 0;
    std::string desc;              // key of its text
    std::vector<int> desc_values;  // for the text's placeholders
    int is_available = 0;
    int price = 0;  // gems
    DESCRIBED_RECORD();
};
using PetConfig = Sheet<PetConfigData>;

// The words that data use for the members of an enumeration.
template <class T>
using Names = std::span<const std::pair<std::string_view, T>>;

enum class RewardType { Gem, Life, Money, SingleHero, Item, League };
using BonusType = RewardType;
Names<RewardType> NamesOf(RewardType);

// Row i is day i.
struct DailyRewardConfigData {
    int id = 0;
    RewardType rewardtype = RewardType::Gem;
    int rewardid = 0, rewardquantity = 0;
    BonusType bonustype = BonusType::Gem;
    int bonusid = 0, bonusquantity = 0;
    DESCRIBED_RECORD();
};
using DailyRewardConfig = Sheet<DailyRewardConfigData>;

struct TournamentPrizeConfigData {
    int leagueindex = 0;                         // 1000: prizes among friends
    int rankrangelower = 0, rankrangeupper = 0;  // the upper place has the smaller number
    std::string itemtypes;                       // "Gem,Item0,League"
    std::vector<int> itemquantities;             // one for each of them
    DESCRIBED_RECORD();
};
using TournamentPrizeConfig = Sheet<TournamentPrizeConfigData>;

struct SaleBundleConfigData {
    std::string id, title, productid, bundletype;
    int timecountdown = 0;  // hours
    int condition = 0;      // offered once a map above this one is open
    std::vector<int> heroid;
    int herolevel = 0;
    bool havepet = false;
    std::vector<int> itemids, itemquatities;
    int gembonus = 0;
    float originalprice = 0, defaultprice = 0;
    int saleoffpercent = 0;
    int subcribedur = 0;  // days
    DESCRIBED_RECORD();
};
using SaleBundleConfig = Sheet<SaleBundleConfigData>;

enum class EventQuestType { Easy, Hard, Event };
enum class CompareValueMode { None, OneAmong, OneToOne };
enum class EventIconType { Tournament, Hero, KillMonster, Gold, UseItem, Campaign, Friends, Gem };
Names<EventQuestType> NamesOf(EventQuestType);
Names<EventTriggerType> NamesOf(EventTriggerType);
Names<CompareValueMode> NamesOf(CompareValueMode);
Names<EventIconType> NamesOf(EventIconType);

struct EventConfigData {
    int eventid = 0;  // up to 255
    EventIconType eventicontype = EventIconType::Tournament;
    int durationinday = 0;  // 0 or less: not in use
    EventQuestType eventquesttype = EventQuestType::Easy;
    EventTriggerType eventtriggertype = EventTriggerType::KillMonster;
    std::vector<int> triggervalue;
    CompareValueMode comparevaluemode = CompareValueMode::None;
    int targetquantity = 0;
    std::string eventtitlekey;  // {0}: target, {1}: textextradata
    RewardType rewardtype = RewardType::Gem;
    int rewardid = 0, rewardquantity = 0;
    std::string textextradata;
    DESCRIBED_RECORD();
};
using EventConfig = Sheet<EventConfigData>;

}  // namespace varnholt
