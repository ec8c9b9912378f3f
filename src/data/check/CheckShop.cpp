// What can be bought, won and given: items, pets, chests, bundles, presents and prizes.
#include <algorithm>
#include <cmath>
#include <map>

#include "app/CommonData.h"
#include "app/Volumes.h"
#include "data/check/Checking.h"
#include "data/DailyTrials.h"
#include "data/Heroes.h"
#include "data/LuckyChests.h"

namespace varnholt::Checking {

// Checks what is sold, won and given away, measuring most of it in gems: InGems turns a prize into
// gems, and InMoney turns a bundle into a price. CheckChests leaves the worth of the free chests
// in freeChests, and CheckPresents takes it off the cost of heroes and pets, so CheckChests must
// run first. Sheets that are read as plain Data go through Number, Text and Records, which answer
// NAN or something empty if a member is absent; the conditions are written so that this counts as
// a fault. Faults are reported, and the checks carry on.
static constexpr double kGemRate = 0.01;  // the price of one gem: 4.99 costs 499 gems

// The position in the list serves as the item's id. That holds only while the rows stand in the
// order of their ids, which CheckItems demands.
static std::vector<int> ItemPrices() {
    std::vector<int> prices;
    for (const ItemConfigData& item : CommonData::Instance().itemConfig.dataArray)
        prices.push_back(item.price_to_buy);
    return prices;
}
// Gems count as they are, items at their shop price, and anything else as 0. Callers use this to
// refuse other kinds of prizes: whatever is not above 0 is not paid.
static int InGems(RewardType type, int id, int count) {
    const auto prices = ItemPrices();
    if (type == RewardType::Gem) return count;
    if (type != RewardType::Item || id < 0 || id >= int(prices.size())) return 0;
    // Multiplies in long long, so that a huge count cannot overflow before it is clamped. A price
    // of 50 and a count of 3 give 150; a negative count stays negative and is refused by the
    // callers.
    return int(std::clamp<long long>(1ll * prices[size_t(id)] * count, -kMost, kMost));
}

// Members of sheets that other rooms read.
static double Number(const Data& record, std::string_view name) {
    // NAN fails each comparison except !=. Callers therefore write !(x > 0) or x != 0, which also
    // catch a member that is absent or no number; x <= 0 would let it pass.
    const Data* value = record.Find(name);
    return value && value->IsNumber() ? value->number : NAN;
}
static std::string Text(const Data& record, std::string_view name) {
    const Data* value = record.Find(name);
    return value ? value->text : "";
}
static std::vector<Data> Records(const Data& record, std::string_view name) {
    // Answers a copy, so callers may pass a record that lives only for this one call, as
    // CheckFreeGems does.
    const Data* value = record.Find(name);
    return value ? value->items : std::vector<Data>();
}
static Data ReadPlain(const std::string& name) {
    // After an error the caller gets an empty record and goes on. It then reports the absent
    // members too, so one unreadable file can lead to several faults.
    try {
        return ReadSheetData(name);
    } catch (const DataError& error) {
        Fault("Parameters/Sheets/" + name + ".json", error.what());
        return {};
    }
}

// --- items and pets ------------------------------------------------------------------------------------------

static void CheckItems() {
    // The position is the item's id. The count must match exactly: item 0 takes no values, item 1
    // takes four.
    constexpr size_t kValues[] = {0, 4, 2, 1, 2, 2, 10, 10, 3};  // that the effects read
    const auto& items = CommonData::Instance().itemConfig.dataArray;
    IdsInOrder(items, "itemConfig", &ItemConfigData::id, std::size(kValues));
    // Stops at the shorter of the two, so a row too many or too few is left to IdsInOrder and no
    // index runs over.
    for (size_t i = 0; i < std::min(items.size(), std::size(kValues)); ++i) {
        const std::string place = SheetRow("itemConfig", i);
        if (items[i].price_to_buy <= 0) Fault(place + ", price_to_buy", "must be above 0");
        if (items[i].time_cooldown <= 0) Fault(place + ", time_cooldown", "must be above 0");
        // The test of item 4 hangs on the else, so its first value is read only when the count is
        // right. There 120 passes, while 100 or less is reported.
        if (items[i].customvalues.size() != kValues[i])
            Fault(place + ", customvalues", "needs " + std::to_string(kValues[i]) + " values");
        else if (i == 4 && items[i].customvalues[0] <= 100)
            Fault(place + ", customvalues", "below 100 percent it slows the towers down");
    }
}

static void CheckPets() {
    constexpr size_t kValues[] = {1, 3, 3, 6, 1, 4, 4, 0, 3, 4, 6, 7};  // that the skills read
    const auto& pets = CommonData::Instance().petConfig.dataArray;
    IdsInOrder(pets, "petConfig", &PetConfigData::id, std::size(kValues));
    // Unlike items, pets may bring more values than their skills read; only too few are a fault.
    // For pet 10 this ensures six values before the fourth is read.
    for (size_t i = 0; i < std::min(pets.size(), std::size(kValues)); ++i) {
        const PetConfigData& pet = pets[i];
        const std::string place = SheetRow("petConfig", i);
        // Name and value side by side, so that one loop can test them all and still name the
        // column.
        const std::pair<const char*, int> above0[] = {{"health", pet.health},
                                                      {"speed", pet.speed},
                                                      {"respawn_time", pet.respawn_time},
                                                      {"health_regen_cooldown", pet.health_regen_cooldown},
                                                      {"atk_range_min", pet.atk_range_min},
                                                      {"atk_range_avg", pet.atk_range_avg},
                                                      {"price", pet.price},
                                                      {"is_available", pet.is_available}};
        for (const auto& [name, value] : above0)
            if (value <= 0) Fault(place + ", " + name, "must be above 0");
        if (pet.atk_range_max == 100)
            Fault(place + ", atk_range_max", "a reach of 100 is neither near nor far");
        if (pet.skillvalues.size() < kValues[i])
            Fault(place + ", skillvalues", "needs " + std::to_string(kValues[i]) + " values");
        else if (i == 10 && pet.skillvalues[3] < 2)
            Fault(place + ", skillvalues", "needs two projectiles or more");
        // These pets are held to an attack above 0; for the others 0 is allowed.
        if ((i == 5 || i == 7 || i == 8 || i == 9) && pet.atk_physics_min <= 0)
            Fault(place + ", atk_physics_min", "its skill needs an attack");
    }
}

// --- lucky chests --------------------------------------------------------------------------------------------

static double Worth(const LuckyChest& kind) {
    constexpr std::pair<int, int> kItems[] = {{7, 0}, {8, 1}, {9, 2}, {10, 3}, {11, 1}};  // kind, item
    for (const auto& [id, item] : kItems)
        if (kind.id == id) return InGems(RewardType::Item, item, kind.value);
    const bool isLevelUp = kind.id == 2 || kind.id == 3;
    return isLevelUp ? 0 : kind.value;  // heroes count as gems: most players own them already
}

// Answers what one opening on that map is worth in gems.
static double CheckTurn(const std::vector<Row<LuckyChest>>& rows, int turn, std::set<int>& possible) {
    constexpr int kOffers[] = {1, 14};
    double worth = 0;
    int before = 0;
    // The rows run by kind and, within a kind, by turn, so a turn is found on every third row:
    // turn 1 on rows 1, 4, 7 and so on. CheckChests makes sure of that order before it calls.
    for (size_t i = size_t(turn); i < rows.size(); i += 3) {
        const Row<LuckyChest>& kind = rows[i];
        // Rates are running totals. 30, 30, 100 means shares of 30, 0 and 70 percent.
        const int share = kind.rate - before;
        if (share < 0) Fault(kind, &LuckyChest::rate, "rates add up from kind to kind");
        before = kind.rate;
        // A kind without a share can't be drawn, so its value does not matter and it is not put
        // among the possible ones.
        if (share == 0) continue;
        possible.insert(kind.id);
        if (kind.value <= 0) Fault(kind, &LuckyChest::value, "an empty chest");
        if (kind.id == kOffers[0] || kind.id == kOffers[1])
            Fault(kind, &LuckyChest::rate, "chests hold presents, not offers");
        // Adds up the average: a share of 30 percent in 50 gems brings 15.
        worth += share * Worth(kind) / 100;
    }
    // The last kind's row for this turn. If its rate is not 100, the shares do not fill the whole
    // draw.
    if (before != 100) Fault(rows[rows.size() - 3 + size_t(turn)], &LuckyChest::rate, "the last rate is 100");
    return worth;
}

static double freeChests = 0;  // of all maps, in gems

void CheckChests() {
    constexpr int kKinds = 15, kTurns = 3, kPreviews = 7, kMostKeys = 5;
    const auto keys = ReadSheet<FreeChestOffer>("FreeChestOffer");
    if (keys.gemAmountToBuyTurn.size() != 3)
        Fault("Parameters/Sheets/FreeChestOffer.json", "needs three prices");
    if (keys.turnAmountToBuyEach < 1 || keys.turnAmountToBuyEach > kMostKeys)
        Fault("Parameters/Sheets/FreeChestOffer.json",
              "sells one to five keys at a time: the offer shows them");
    // Starts again from 0, so that a second run does not count the chests twice.
    freeChests = 0;
    for (int map = 0; map < 18; ++map) {
        const std::string path = "Parameters/LuckyChest/lucky_chest_param_map_" + std::to_string(map);
        const auto rows = ReadRows<LuckyChest>(path);
        // The steps below reckon with 15 kinds times 3 turns, 45 rows in order. A table that fails
        // is left out, and its free chests are then absent from the sum too.
        if (!InOrder(rows, path, {{&LuckyChest::id, kKinds}, {&LuckyChest::turn, kTurns}})) continue;
        // Shared by the three turns: a kind that can be drawn on any of them may be shown in the
        // preview.
        std::set<int> possible;
        for (int turn = 0; turn < kTurns; ++turn) {
            const double worth = CheckTurn(rows, turn, possible);
            // The first turn is free and counts as three openings for each map. For later turns
            // the keys must bring at least their price: two keys at an average of 20 gems are
            // worth 40, so a price of 40 passes and 45 is reported.
            if (turn == 0) freeChests += 3 * worth;
            // On the first map keys cost nothing.
            else if (map > 0 && keys.gemAmountToBuyTurn.size() == 3 &&
                     worth * keys.turnAmountToBuyEach < keys.gemAmountToBuyTurn[size_t(turn - 1)])
                Fault(rows[size_t(turn)].place, "keys for this turn cost more than they bring");
        }
        int shown = 0;
        for (const auto& row : rows) {
            // Only the row of the first turn decides whether a kind is shown; the mark on other
            // turns is passed over.
            if (row.turn != 0 || row.isPreview != 1) continue;
            ++shown;
            if (!possible.contains(row.id))
                Fault(row, &LuckyChest::isPreview, "shows what is never in a chest");
        }
        if (shown < kPreviews) Fault(path + ".csv", "shows fewer than seven kinds");
        // Two heroes join at fixed places.
        const int joins = map == 0 ? 13 : map == 3 ? 12 : -1;
        // The rate must jump from 0 to 100 at that kind, so the free turn can hold nothing else.
        // On the first map kind 12 on row 36 must stand at 0 and kind 13 on row 39 at 100.
        if (joins > 0 && (rows[size_t(joins - 1) * 3].rate != 0 || rows[size_t(joins) * 3].rate != 100))
            Fault(rows[size_t(joins) * 3], &LuckyChest::rate, "the free chests of this map hold a hero");
    }
}

// --- shop ----------------------------------------------------------------------------------------------------

static std::vector<Row<HeroUnlockParam>> Heroes() {
    // Callers use the position as the hero's id, so they compare a hero with the size before
    // looking him up.
    return ReadRows<HeroUnlockParam>("Parameters/hero_unlock_parameter");
}

// What the same would cost with gems of the biggest pack.
static double InMoney(const std::vector<int>& heroes, const std::vector<int>& items,
                      const std::vector<int>& counts, int gems) {
    const auto ways = Heroes();
    double sum = gems;
    // A hero outside the table adds nothing here; CheckBundle has already reported him.
    for (int hero : heroes)
        if (hero >= 0 && hero < int(ways.size())) sum += ways[size_t(hero)].gemAmountToUnlock;
    // Goes only as far as the shorter list. CheckBundle reports lists of different length on its
    // own.
    for (size_t i = 0; i < std::min(items.size(), counts.size()); ++i)
        sum += InGems(RewardType::Item, items[i], counts[i]);
    // A hero for 1000 gems, items worth 200 and 300 gems on top make 1500 gems, which is 15.00.
    return sum * kGemRate;
}

static void CheckBundle(const SaleBundleConfigData& bundle, size_t number) {
    const std::string place = SheetRow("saleBundleConfig", number);
    const bool isOffer = bundle.bundletype == "Starter" || bundle.bundletype == "TimeLimited";
    // Compares two answers, so it works both ways: an offer after the fourth row is a fault, and
    // so is another type among the first four.
    if (isOffer != (number < 4))
        Fault(place + ", bundletype", "the first four, and no others, are Starter or TimeLimited");
    if (bundle.itemids.size() != bundle.itemquatities.size())
        Fault(place + ", itemquatities", "as many as items");
    if (bundle.bundletype == "TimeLimited" && bundle.timecountdown <= 0)
        Fault(place + ", timecountdown", "needs a countdown");
    if (bundle.bundletype == "Booster" && (bundle.subcribedur <= 0 || bundle.itemquatities.empty()))
        Fault(place + ", subcribedur", "needs days and a quantity");
    // All that follows prices a hero together with his extras, so bundles without heroes end here.
    if (bundle.heroid.empty()) return;
    if (bundle.gembonus <= 0 || bundle.itemids.empty())
        Fault(place + ", gembonus", "items are only shown together with gems");
    const auto ways = Heroes();
    for (int hero : bundle.heroid)
        if (hero < 0 || hero >= int(ways.size()) || ways[size_t(hero)].isUnlockByGem != 1)
            Fault(place + ", heroid", "sells a hero that gems cannot buy");
    const double worth = InMoney(bundle.heroid, bundle.itemids, bundle.itemquatities, bundle.gembonus);
    // Prices are fractions, so they are compared within a cent instead of exactly. The message
    // rounds to cents, ready to be copied into the sheet.
    if (std::abs(double(bundle.originalprice) - worth) > 0.01)
        Fault(place + ", originalprice", "must be " + std::to_string(std::round(worth * 100) / 100));
    if (bundle.bundletype == "OneTimeOnly" && std::abs(double(bundle.defaultprice) - worth) > 0.01)
        Fault(place + ", defaultprice",
              "a hero costs the same in basket and camp: what he brings comes on top");
    // Against a worth of 20.00, a price of 15.00 takes off 25 percent: a sheet that says 25
    // passes, one that says 30 is reported.
    if (bundle.saleoffpercent > 0 && bundle.saleoffpercent > 100 * (1 - double(bundle.defaultprice) / worth))
        Fault(place + ", saleoffpercent", "promises more than it takes off");
}

static void CheckBundles() {
    constexpr const char* kProducts[] = {
        "starter", "comboherotrinity", "comboherolanskyduo", "comboherotwogod", "dailybooster", "",
        "",        "boosterone",       "boostertwo",         "shamanking",      "golem",        "naturequeen",
        "thor",    "njnjaassassin",    "tristana",           "junglelord",      "steeldragon",  "phoenix"};
    const auto& bundles = CommonData::Instance().saleBundleConfig.dataArray;
    // Leaves before the loops, because they use the row number as an index into the products and
    // read row 4 directly.
    if (bundles.size() != std::size(kProducts))
        return Fault(SheetRow("saleBundleConfig", bundles.size()), "needs 18 rows");
    for (size_t i = 0; i < bundles.size(); ++i) {
        // Rows 5 and 6 have names outside the bundle scheme, which is why their places in the list
        // are empty.
        const std::string product = i == 5   ? "vh.sale.hero.max.level"
                                    : i == 6 ? "vh.sale.hero.pet"
                                             : std::string("vh.sale.bundle.") + kProducts[i];
        if (bundles[i].productid != product)
            Fault(SheetRow("saleBundleConfig", i) + ", productid", "must be " + product);
        // From row 9 on, each bundle sells exactly one hero, and the row decides which: row 9 hero
        // 3, row 17 hero 11.
        if (i >= 9 && bundles[i].heroid != std::vector<int>{int(i) - 6})
            Fault(SheetRow("saleBundleConfig", i) + ", heroid", "must be hero " + std::to_string(i - 6));
        CheckBundle(bundles[i], i);
    }
    // What a booster gives is shared out by day: 14 over 7 days is 2 a day, while 10 over 7 leaves
    // 3 and is reported. The duration is tested first because a division by 0 must not happen.
    for (int count : bundles[4].itemquatities)
        if (bundles[4].subcribedur > 0 && count % bundles[4].subcribedur != 0)
            Fault(SheetRow("saleBundleConfig", 4) + ", itemquatities",
                  "totals that must share out over all days");
}

static void CheckOffers() {
    const std::string file = "Parameters/Sheets/OfferBundle.json";
    const std::map<int, std::string> products = {{0, "wukong"},      {3, "shamanking"}, {4, "golem"},
                                                 {5, "naturequeen"}, {6, "thor"},       {7, "ninjaassain"},
                                                 {8, "tristana"},    {9, "junglelord"}};
    const Data offers = ReadPlain("OfferBundle");
    const auto singles = Records(offers, "bundlesSingleHero");
    // Together with the lookup of each hero below this asks for eight offers. The heroes are the
    // keys of the list above.
    if (singles.size() != products.size()) Fault(file, "needs an offer for heroes 0 and 3 to 9");
    for (const Data& offer : singles) {
        const int hero = int(Number(offer, "heroID"));
        const std::string place = file + ", " + Text(offer, "offerBundleName");
        const auto product = products.find(hero);
        // The hero must be found before his product is read; for an unknown one the first test
        // already decides.
        if (product == products.end() ||
            Text(offer, "offerBundleID") != "vh.offer.luckychests." + product->second)
            Fault(place, "hero and offerBundleID do not fit");
        std::vector<int> counts;
        for (const Data& count : Records(offer, "itemsAmount")) counts.push_back(int(count.number));
        if (counts.size() != 4) Fault(place, "needs four items");
        // An offer without a saleRate is reported as well, since NAN differs from 0.
        if (Number(offer, "saleRate") != 0) Fault(place, "saleRate: nothing is taken off");
    }
    const auto items = Records(offers, "bundlesItems"), combos = Records(offers, "bundlesComboHeroes");
    // Only the first record is held to a product id; an empty list is reported the same way.
    if (items.empty() || Text(items[0], "offerBundleID") != "vh.offer.worldmap.starterbundle")
        Fault(file, "bundlesItems: the starter pack has its own product");
    if (combos.empty() || Text(combos[0], "offerBundleID") != "vh.offer.worldmap.special")
        Fault(file, "bundlesComboHeroes: the special offer has its own product");
}

void CheckShop() {
    CheckItems();
    CheckPets();
    const std::string file = "Parameters/Sheets/ShopItemAttribute.json";
    const Data shop = ReadPlain("ShopItemAttribute");
    const auto packs = Records(shop, "listGemPack"), heroes = Records(shop, "listHeroItem");
    if (packs.size() != 5) Fault(file, "five gem packs");
    // The products count from 1, so the pack at place 0 must end in 1 and the fifth in 5.
    for (size_t i = 0; i < packs.size(); ++i)
        if (Text(packs[i], "gemPackID") != "vh.v2.gem_pack_" + std::to_string(i + 1))
            Fault(file, "gem packs are out of order");
    // The size is tested first, because the other tests read both places. The order counts too:
    // hero 10 comes before hero 11.
    if (heroes.size() != 2 || Text(heroes[0], "heroItemID") != "vh.hero.dragon" ||
        Number(heroes[0], "heroID") != 10 || Text(heroes[1], "heroItemID") != "vh.hero.phoenix" ||
        Number(heroes[1], "heroID") != 11)
        Fault(file, "sells heroes 10 and 11 under their products");
    CheckBundles();
    CheckOffers();
}

// --- presents ------------------------------------------------------------------------------------------------

// Answers the gems that the errands of a day bring.
static double CheckErrands() {
    const auto& errands = CommonData::Instance().eventConfig.dataArray;
    std::set<int> ids;
    // Kept apart by quest type, which serves as the index: 0 for easy errands and 1 for hard ones.
    // A third type is added up but has no part in the answer.
    double sums[3] = {};
    int counts[3] = {};
    for (size_t i = 0; i < errands.size(); ++i) {
        const EventConfigData& errand = errands[i];
        const std::string place = SheetRow("eventConfig", i);
        const int gems = InGems(errand.rewardtype, errand.rewardid, errand.rewardquantity);
        // insert answers false if the id is already there, so the second errand with that id is
        // the one reported.
        if (!ids.insert(errand.eventid).second) Fault(place + ", eventid", "stands twice");
        if (errand.eventid < 1 || errand.eventid > 255) Fault(place + ", eventid", "must be from 1 to 255");
        if (errand.durationinday <= 0) Fault(place + ", durationinday", "must be above 0");
        if (errand.targetquantity <= 0) Fault(place + ", targetquantity", "must be above 0");
        // Catches other kinds of prizes, unknown items and quantities of 0 or less at once, since
        // none of them gives a worth above 0.
        if (gems <= 0) Fault(place + ", rewardtype", "only gems and items are paid");
        const EventTriggerType trigger = errand.eventtriggertype;
        if (trigger == EventTriggerType::LoseCampaign || trigger == EventTriggerType::InviteFriend ||
            trigger == EventTriggerType::UseGem)
            Fault(place + ", eventtriggertype", "nobody is paid for losing, pestering friends or spending");
        // Mode and list must agree: a comparison needs values, and None must have none. Either
        // half alone is a fault.
        if ((errand.comparevaluemode == CompareValueMode::None) != errand.triggervalue.empty())
            Fault(place + ", comparevaluemode", "does not fit to triggervalue");
        if (trigger == EventTriggerType::UseHeroWinCampaign)
            for (int hero : errand.triggervalue)
                if (hero != 1 && hero != 2)
                    Fault(place + ", triggervalue", "asks for a hero that not everybody has");
        sums[int(errand.eventquesttype)] += gems;
        ++counts[int(errand.eventquesttype)];
    }
    // Asks for at least three easy and two hard errands. It also keeps the averages below from
    // dividing by 0; the answer 0 then leaves errands out of the daily income.
    if (counts[0] <= 2 || counts[1] <= 1) {
        Fault("Parameters/Sheets/eventConfig.json", "needs more easy and hard errands than run at once");
        return 0;
    }
    // Averages, weighted: 100 gems over 5 easy errands make 20, times 1.4 is 28; 90 gems over 3
    // hard ones make 30, a third of it is 10; together 38 a day.
    return 1.4 * sums[0] / counts[0] + sums[1] / counts[1] / 3;
}

static double CheckDays() {
    const auto& days = CommonData::Instance().dailyRewardConfig.dataArray;
    IdsInOrder(days, "dailyRewardConfig", &DailyRewardConfigData::id, 14);
    double gems = 0;
    for (size_t i = 0; i < days.size(); ++i) {
        const DailyRewardConfigData& day = days[i];
        if (InGems(day.rewardtype, day.rewardid, day.rewardquantity) <= 0 ||
            InGems(day.bonustype, day.bonusid, day.bonusquantity) <= 0)
            Fault(SheetRow("dailyRewardConfig", i), "only gems and items are paid");
        // Only gems paid as the main reward count as income. Items and the bonus are checked but
        // not added, so the average stays on the low side.
        if (day.rewardtype == RewardType::Gem) gems += day.rewardquantity;
    }
    // The row of days is 14 long, so 70 gems in it make 5 a day.
    return gems / 14;
}

// Answers the gems for watching a film.
static double CheckFreeGems() {
    const std::string file = "Parameters/Sheets/FacebookServicesReward.json";
    std::map<std::string, double> gems;
    for (const Data& reward : Records(ReadPlain("FacebookServicesReward"), "listReward"))
        gems[Text(reward, "rewardID")] = Number(reward, "rewardAmount_Gem");
    // Looking up a name that is absent enters it with 0, which fails the test. Writing !(x > 0)
    // also catches NAN from an amount that is no number.
    for (const char* name :
         {"login", "like_fanpage", "join_group", "share_fanpage", "invite_friend", "share_link_game",
          "share_promotion_image", "share_screenshot", "watch_ad", "install_vexa"})
        if (!(gems[std::string("reward_id_") + name] > 0))
            Fault(file, std::string("reward_id_") + name + " must be above 0");
    // By now all ten names are in the map, read or entered by the lookup, so a different size
    // means that the sheet holds rewards that are not on the list.
    if (gems.size() != 10) Fault(file, "ten rewards");
    return gems["reward_id_watch_ad"];
}

static void CheckFilms() {
    std::map<std::string, double> help;
    for (const Data& reward : Records(ReadPlain("AdsReward"), "listReward"))
        help[Text(reward, "rewardID")] = Number(reward, "rewardValue");
    // An unreadable sheet leaves the map empty, and both lookups then give 0 and are reported
    // here.
    if (!(help["tarvo_vd_rd_money"] > 0) || !(help["tarvo_vd_rd_life"] > 0))
        Fault("Parameters/Sheets/AdsReward.json", "gold and lives above 0");
    const Data goingOn = ReadPlain("EndGameVideo");
    if (!(Number(goingOn, "lifeReward") > 0) || !(Number(goingOn, "countDownTimeSecond") >= 10))
        Fault("Parameters/Sheets/EndGameVideo.json", "lives, and ten seconds to think");
    // A value that is absent counts as wrong too, since NAN differs from 0.
    if (Number(ReadPlain("remoteSettingDefaults"), "defaultRemoteSettingValue_ads") != 0)
        Fault("Parameters/Sheets/remoteSettingDefaults.json", "no films without being asked for");
}

void CheckPresents() {
    CheckFilms();
    // The income of one day in gems: errands, the average of the daily rewards and one film.
    const double daily = CheckErrands() + CheckDays() + CheckFreeGems();
    // Starts below 0 with what the free chests bring. The gems of the missions are taken off next,
    // then the prices of heroes and pets are added; what is left has to be earned day by day.
    double wanted = -freeChests;
    for (const auto& mission : ReadRows<DailyTrialRewardParam>("Parameters/MapDailyTrial/map_daily_reward"))
        wanted -= mission.gem_bonus;
    for (const auto& hero : Heroes()) wanted += hero.gemAmountToUnlock;
    for (const PetConfigData& pet : CommonData::Instance().petConfig.dataArray) wanted += pet.price;
    constexpr double kPatience = 240;
    // With 50 gems a day the limit is 12000. Raising a price or cutting a daily present can both
    // break it, even though the fault names the hero table.
    if (wanted > kPatience * daily)
        Fault("Parameters/hero_unlock_parameter.csv", "heroes and pets take more than 240 days of play");
}

// --- prizes --------------------------------------------------------------------------------------------------

static void CheckPrize(const TournamentPrizeConfigData& prize, const std::string& place) {
    const auto kinds = Split(prize.itemtypes, ',');
    for (std::string_view kind : kinds) {
        // Exactly Item0 to Item3. The length is tested first, so Item12 is refused and the fifth
        // letter is there when it is read.
        const bool isItem = kind.size() == 5 && kind.starts_with("Item") && kind[4] >= '0' && kind[4] <= '3';
        if (kind != "Gem" && kind != "League" && !isItem)
            Fault(place + ", itemtypes", "an unknown kind of prize");
        // A prize of this kind leads one league up, and 6 is the highest, so from there on it has
        // nowhere to lead.
        if (kind == "League" && prize.leagueindex >= 6)
            Fault(place + ", itemtypes", "there is no league above this one");
    }
    const auto& counts = prize.itemquantities;
    // Kinds and quantities belong together by position: "Gem,Item2" needs two numbers, both above
    // 0.
    if (kinds.size() != counts.size() ||
        std::any_of(counts.begin(), counts.end(), [](int count) { return count <= 0; }))
        Fault(place + ", itemquantities", "a quantity above 0 for each kind");
}

void CheckPrizes() {
    constexpr int kFriends = 1000, kPlaces = 50;
    std::map<int, int> rows, next;  // by league: how many, and the first place without a prize
    const auto& prizes = CommonData::Instance().tournamentPrizeConfig.dataArray;
    for (size_t i = 0; i < prizes.size(); ++i) {
        const TournamentPrizeConfigData& prize = prizes[i];
        const std::string place = SheetRow("tournamentPrizeConfig", i);
        // A league met for the first time starts at place 1. The reference points into the map, so
        // setting it below moves that league on; rows of different leagues may therefore be mixed.
        int& first = next.try_emplace(prize.leagueindex, 1).first->second;
        // Rows for 1 to 1, 2 to 3 and 4 to 50 move the next place to 2, 4 and 51. A gap, an
        // overlap or a range that ends before it begins is reported.
        if (prize.rankrangeupper != first || prize.rankrangelower < first)
            Fault(place + ", rankrangeupper", "places follow each other, best first");
        first = prize.rankrangelower + 1;
        ++rows[prize.leagueindex];
        CheckPrize(prize, place);
    }
    // Next must be 51, so the prizes end exactly at place 50. A league without rows gives 0 and
    // fails. The friends' league needs one row, the others at least two.
    for (int league : {0, 1, 2, 3, 4, 5, 6, kFriends})
        if (rows[league] < (league == kFriends ? 1 : 2) || next[league] != kPlaces + 1)
            Fault("Parameters/Sheets/tournamentPrizeConfig.json",
                  "league " + std::to_string(league) + " needs prizes for 50 places");

    int league = 0;
    for (const CSVReader::Row& row : ReadLines("Parameters/MapTournament/tournament_price")) {
        // The reader keeps whole numbers and fractions as different types, so both are tried. An
        // absent column or a cell with text is reported like a factor below 1.
        const Cell* factor = row.Find("Jfactor");
        const bool rises =
            factor && (std::holds_alternative<int>(*factor)
                           ? std::get<int>(*factor) >= 1
                           : std::holds_alternative<float>(*factor) && std::get<float>(*factor) >= 1);
        if (!rises) Fault(row.Place() + ", column Jfactor", "prices never fall: 1 or more");
        try {
            // Goes up with each row that is compared, also after a mismatch, so at the end it
            // shows whether seven were read.
            if (row.Int("LeagueIndex") != league++) row.Fail("LeagueIndex", "leagues 0 to 6, in order");
            if (row.Int("InitGemQuantity") <= 0) row.Fail("InitGemQuantity", "must be above 0");
        } catch (const DataError& error) {
            Fault(error.what(), "the cup could not be entered");
        }
    }
    if (league != 7) Fault("Parameters/MapTournament/tournament_price.csv", "needs 7 leagues");
}

void CheckSounds() {
    // Takes a copy of the member, because the sheet itself is gone after this line.
    const VolumeAttribute volumes = ReadSheet<VolumeAdjust>("VolumeAdjust").volumeAttribute;
    // Both ends are allowed: 0 is silence and 1 the full volume.
    for (float volume :
         {volumes.volumeBGM, volumes.volumeUI, volumes.volumeUIEffect, volumes.volumeGameplayEffect})
        if (volume < 0 || volume > 1) Fault("Parameters/Sheets/VolumeAdjust.json", "volumes go from 0 to 1");
}

}  // namespace varnholt::Checking
