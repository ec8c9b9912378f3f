/*
 * Delivers each triggered event to its subscribers and keeps their records, one list per event.
 * The constructor makes all the lists, and every later access goes through a lookup that throws
 * for an unknown number. Withdrawing only marks a record; marked records and those of vanished
 * subscribers are erased when no round is running on that list. That lets a subscriber withdraw
 * itself or others, or add new ones, while it is being called.
 */
#include "app/GameEventCenter.h"

#include <stdexcept>
#include <string>

#include "runtime/base/Log.h"

namespace varnholt {

using namespace runtime;
using enum GameEventType;

static constexpr GameEventType kIngameEvents[] = {OnTournamentMapRuleReceived,
                                                  OnTournamentPriceConstantsReceived,
                                                  OnEnemyMoveToEndPoint,
                                                  OnSelectAlly,
                                                  OnSelectEnemy,
                                                  OnSelectHero,
                                                  OnSelectPet,
                                                  OnClickButton,
                                                  OnAfterCalculateMagicDamage,
                                                  OnAfterCalculatePhysicsDamage,
                                                  OnBeforeCalculatePhysicsDamage,
                                                  OnCompletePurchase};
static constexpr GameEventType kEventQuestEvents[] = {
    EventKillMonster,    EventCampaign,     EventUseItem,  EventUseHero,
    EventPlayTournament, EventInviteFriend, EventEarnGold, EventUseGem};

GameEventCenter::GameEventCenter() {
    // Indexing creates the empty list. No list is added or removed later, so references to them
    // stay valid while subscribers run.
    for (const GameEventType event : kIngameEvents) subscriptions[event];
    for (const GameEventType event : kEventQuestEvents) subscriptions[event];
    // These two belong to neither group above, so their subscriptions outlive both group
    // clearings.
    for (const GameEventType event : {OnTournamentTierUp, OnLanguageChanged}) subscriptions[event];
}

GameEventCenter::Subscriptions& GameEventCenter::Of(GameEventType event) {
    const auto found = subscriptions.find(event);
    if (found == subscriptions.end())
        throw std::invalid_argument("there is no game event " + std::to_string(int(event)));
    return found->second;
}

void GameEventCenter::Subscriptions::DropDead() {
    // Erasing during a round would shift the records that the round has yet to visit. The last
    // round to end does it instead.
    if (rounds == 0) std::erase_if(records, [](const auto& record) { return !record->IsAlive(); });
}

void GameEventCenter::Add(GameEventType event, std::unique_ptr<ISubscriberData> data) {
    Subscriptions& list = Of(event);
    // The division finds the group: OnSelectPet is 2003 and gives 2, OnCompletePurchase is 8 and
    // gives 0. A record of another group is destroyed here without an error, although its id may
    // already have been handed out.
    if (data->group == int(event) / 1000) list.records.push_back(std::move(data));
}

void GameEventCenter::Unsubscribe(int subscriberId, GameEventType event) {
    Subscriptions& list = Of(event);
    for (const auto& record : list.records)
        if (record->subscriberId == subscriberId) record->withdrawn = true;
    list.DropDead();
}

void GameEventCenter::Unsubscribe(int subscriberId) {
    // The inner call changes the records of a list but not the map, so this loop may go on.
    for (const auto& [event, list] : subscriptions) Unsubscribe(subscriberId, event);
}

void GameEventCenter::Unsubscribe(GameEventType event) {
    Subscriptions& list = Of(event);
    for (const auto& record : list.records) record->withdrawn = true;
    list.DropDead();
}

void GameEventCenter::UnsubscribeAll() {
    Log::Info("__Unsubscribe all events");
    for (const auto& [event, list] : subscriptions) Unsubscribe(event);
}

void GameEventCenter::UnsubscribeIngameEvent() {
    Log::Info("___ unsubscribe all ingame events");
    for (const GameEventType event : kIngameEvents) Unsubscribe(event);
}

void GameEventCenter::UnsubscribeEventQuestEvent() {
    for (const GameEventType event : kEventQuestEvents) Unsubscribe(event);
}

void GameEventCenter::Trigger(GameEventType event, const GameEventPayload& payload) {
    Subscriptions& list = Of(event);
    if (list.records.empty()) return;
    // Rounds can nest. If a subscriber triggers the same event again, the count goes to 2; the
    // inner round leaves it at 1 and erases nothing, and the outer one brings it to 0 and cleans
    // up.
    ++list.rounds;
    struct Leave {
        Subscriptions& list;
        // A destructor does this so that the count also falls when a subscriber throws; otherwise
        // the list would never be cleaned again.
        ~Leave() {
            --list.rounds;
            list.DropDead();
        }
    } leave{list};
    // Those added during the round stand behind its start and are not called by it.
    for (size_t i = list.records.size(); i-- > 0;)
        if (const ISubscriberData& record = *list.records[i]; record.IsAlive())
            record.OnEventTrigger(payload);
}

}  // namespace varnholt
