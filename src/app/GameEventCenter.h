// The process-wide bus of numbered events, for parts of the game that don't know each other:
//
//     GameEventCenter::Instance().Trigger(GameEventType::OnSelectHero, heroId);
//
//     Subscribe(GameEventType::OnSelectHero, *this, &Self::OnHeroSelected);
//
// A subscription ends with its subscriber, when the id that Subscribe answers is withdrawn, or when its group is
// cleared.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <variant>
#include <vector>

#include "app/GameTools.h"
#include "app/Singleton.h"
#include "runtime/scene/Object.h"

namespace varnholt {

class AllyModel;
class CommonAttackDamage;
class EnemyModel;

// The group is the number / 1000. Each group has one kind of subscription and of payload.
enum class GameEventType {
    OnTournamentMapRuleReceived = 4,
    OnTournamentTierUp = 5,
    OnLanguageChanged = 6,
    OnTournamentPriceConstantsReceived = 7,
    OnCompletePurchase = 8,
    OnEnemyMoveToEndPoint = 1001,
    OnSelectHero = 2001,  // these three carry an id, -1 when a tap selected nothing
    OnSelectEnemy = 2002,
    OnSelectPet = 2003,
    OnSelectAlly = 3001,
    OnClickButton = 4001,
    OnAfterCalculatePhysicsDamage = 5001,  // subscribers may change the damage
    OnAfterCalculateMagicDamage = 5002,
    OnBeforeCalculatePhysicsDamage = 5003,
    EventKillMonster = 6001,  // these feed the event quests
    EventCampaign = 6002,
    EventUseItem = 6003,
    EventUseHero = 6004,
    EventPlayTournament = 6005,
    EventInviteFriend = 6006,
    EventEarnGold = 6007,
    EventUseGem = 6008,
};

enum class ClickedObjectType {
    HeroIconBtn,
    HeroSkillBtn,
    ItemSkillBtn,
    NextWaveBtn,
    TowerControlBtn,
    BackKey
};

struct ClickedObjectData {
    ClickedObjectType clickedObjType;
    int id = -1;  // the hero's for its skill button
};

enum class EventTriggerType {
    KillMonster,
    WinCampaign,
    LoseCampaign,
    UseItem,
    UseHeroWinCampaign,
    PlayTournament,
    InviteFriend,
    EarnGold,
    UseGem
};

struct EventTriggerData {
    EventTriggerData(EventTriggerType type, int quantity, bool force)
        : EventTriggerData(type, 0, quantity, force) {}
    EventTriggerData(EventTriggerType type, int value, int quantity, bool force)
        : triggerType(type), triggerValue(value), addedQuantity(quantity), forceSaveProgress(force) {}

    EventTriggerType triggerType;
    int triggerValue;  // the enemy's, item's or hero's id
    int addedQuantity;
    bool forceSaveProgress;  // at once; otherwise a quest saves every few seconds
};

using GameEventPayload = std::variant<std::monostate, EnemyModel*, int, AllyModel*, const ClickedObjectData*,
                                      CommonAttackDamage*, const EventTriggerData*>;

class ISubscriberData {
public:
    virtual ~ISubscriberData() = default;
    virtual void OnEventTrigger(const GameEventPayload& payload) const = 0;

    int subscriberId;

protected:
    ISubscriberData(int subscriberId, int group) : subscriberId(subscriberId), group(group) {}
    ISubscriberData(int subscriberId, int group, runtime::Object& subscriber)
        : subscriberId(subscriberId), group(group), subscriber(&subscriber), ownedBySubscriber(true) {}

private:
    friend class GameEventCenter;
    bool IsAlive() const { return !withdrawn && (!ownedBySubscriber || subscriber); }

    int group;
    runtime::Ref<runtime::Object> subscriber;
    bool ownedBySubscriber = false;
    bool withdrawn = false;
};

template <int Group, class... Payload>
class SubscriberData final : public ISubscriberData {
public:
    using Method = std::function<void(Payload...)>;

    SubscriberData(int subscriberId, Method method)
        : ISubscriberData(subscriberId, Group), method(std::move(method)) {}
    template <class T, class Base>
    SubscriberData(int subscriberId, T& subscriber, void (Base::*call)(Payload...))
        : ISubscriberData(subscriberId, Group, subscriber),
          method([&subscriber, call](Payload... payload) { (subscriber.*call)(payload...); }) {}

    void OnEventTrigger(const GameEventPayload& payload) const override { method(As<Payload>(payload)...); }

private:
    template <class T>
    static T As(const GameEventPayload& payload) {
        if (const T* held = std::get_if<T>(&payload)) return *held;
        if (std::is_pointer_v<T> && payload.index() == 0) return {};
        throw std::invalid_argument("a game event came with the payload of another group");
    }
    Method method;
};

using SimpleSubscriberData = SubscriberData<0>;
using EnemySubscriberData = SubscriberData<1, EnemyModel*>;
using SelectCharacterSubscriberData = SubscriberData<2, int>;
using AllySubscriberData = SubscriberData<3, AllyModel*>;
using ClickButtonSubscriberData = SubscriberData<4, const ClickedObjectData*>;
using DamageInfoSubscriberData = SubscriberData<5, CommonAttackDamage*>;
using EventTriggerSubscriberData = SubscriberData<6, const EventTriggerData*>;

class GameEventCenter : public Singleton<GameEventCenter> {
public:
    // Ignores a subscription of another group's kind.
    template <int Group, class... Payload>
    void Subscribe(GameEventType event, SubscriberData<Group, Payload...> data) {
        Add(event, std::make_unique<SubscriberData<Group, Payload...>>(std::move(data)));
    }
    void Unsubscribe(int subscriberId, GameEventType event);
    void Unsubscribe(int subscriberId);
    void Unsubscribe(GameEventType event);
    void UnsubscribeAll();
    void UnsubscribeIngameEvent();
    void UnsubscribeEventQuestEvent();

    // Calls the newest subscriber first. An exception ends the round and reaches the caller.
    void Trigger(GameEventType event, const GameEventPayload& payload = {});
    void Trigger(GameEventType event, const ClickedObjectData& data) { Trigger(event, &data); }
    void Trigger(GameEventType event, const EventTriggerData& data) { Trigger(event, &data); }

private:
    friend Singleton<GameEventCenter>;
    GameEventCenter();

    struct Subscriptions {
        std::vector<std::unique_ptr<ISubscriberData>>
            records;  // withdrawn ones stay while a round is under way
        int rounds = 0;
        void DropDead();
    };
    Subscriptions& Of(GameEventType event);
    void Add(GameEventType event, std::unique_ptr<ISubscriberData> data);

    std::map<GameEventType, Subscriptions> subscriptions;
};

// What a method takes tells to which group it may listen.
template <class... Payload>
inline constexpr int kGroupOf = -1;
template <>
inline constexpr int kGroupOf<> = 0;
template <>
inline constexpr int kGroupOf<EnemyModel*> = 1;
template <>
inline constexpr int kGroupOf<int> = 2;
template <>
inline constexpr int kGroupOf<AllyModel*> = 3;
template <>
inline constexpr int kGroupOf<const ClickedObjectData*> = 4;
template <>
inline constexpr int kGroupOf<CommonAttackDamage*> = 5;
template <>
inline constexpr int kGroupOf<const EventTriggerData*> = 6;

// Answers the subscription's id.
template <class T, class Base, class... Payload>
int Subscribe(GameEventType event, T& subscriber, void (Base::*method)(Payload...)) {
    constexpr int group = kGroupOf<Payload...>;
    static_assert(group >= 0, "no game event brings this");
    const int id = GameTools::GetUniqueId();
    GameEventCenter::Instance().Subscribe(event, SubscriberData<group, Payload...>(id, subscriber, method));
    return id;
}

}  // namespace varnholt
