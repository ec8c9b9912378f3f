/*
 * Keeps timed buffs in one list, where a key may stand more than once. Find picks the strongest
 * entry of a key, and the value queries and AddBuff go through it, so weaker entries lie dormant
 * until the stronger ones end. AddBuff merges into that entry, while AddEffect puts a new one
 * beside it. OnFrame counts the durations down and drops what has run out. Changes are announced
 * after the list has been altered, so a listener that asks for the value gets the new one;
 * ResetBuffs alone is silent.
 */
#include "units/BuffsHolder.h"

#include <algorithm>

#include "runtime/scene/Describe.h"

namespace varnholt {

// Used for values and durations alike. Old 30 and new 20 give 50, 20, 30 and 20 in the order of
// the cases; a number outside the enum ends in the throw.
float BuffStackLogicHelper::GetStackedValue(BuffStackLogic stackLogic, float oldValue, float newValue) {
    switch (stackLogic) {
        case BuffStackLogic::StackUp:
            return oldValue + newValue;
        case BuffStackLogic::ChooseMin:
            return std::min(oldValue, newValue);
        case BuffStackLogic::ChooseMax:
            return std::max(oldValue, newValue);
        case BuffStackLogic::ChooseNew:
            return newValue;
    }
    throw std::invalid_argument("there is no way " + std::to_string(int(stackLogic)) + " to stack buffs");
}

// Of equal values the earliest entry wins, as the comparison is strict. The pointer leads into the
// vector, so it must not be kept across an addition or removal.
const BuffsHolder::Entry* BuffsHolder::Find(std::string_view buffKey) const {
    const Entry* strongest = nullptr;
    for (const Entry& entry : buffs)
        if (entry.key == buffKey && (!strongest || entry.buff.value > strongest->buff.value))
            strongest = &entry;
    return strongest;
}

bool BuffsHolder::TryGetBuffValue(std::string_view buffKey, float& buffValue) const {
    const Entry* entry = Find(buffKey);
    // Written also when the key is absent, so a default that the caller put there is lost.
    buffValue = entry ? entry->buff.value : 0;
    return entry;
}

// Each key adds its strongest entry alone: 30 and 20 under one key and 10 under another make 40. A
// key listed twice counts twice.
float BuffsHolder::GetBuffsValue(std::span<const std::string> buffKeys) const {
    float sum = 0;
    for (const std::string& key : buffKeys)
        if (const Entry* entry = Find(key)) sum += entry->buff.value;
    return sum;
}

void BuffsHolder::AddBuff(std::string_view buffKey, const Buff& buff, BuffStackLogic valueStackLogic,
                          BuffStackLogic timeStackLogic) {
    using BuffStackLogicHelper::GetStackedValue;
    if (const Entry* known = Find(buffKey)) {
        // Find answers with a const entry, so its index is worked out to reach the one that may be
        // changed. Value and duration are merged separately: 30 for 2 seconds joined by 20 for 5
        // becomes 30 for 5 by default. The old isPositive stays.
        Buff& old = buffs[size_t(known - buffs.data())].buff;
        const float value = GetStackedValue(valueStackLogic, old.value, buff.value);
        old.duration = GetStackedValue(timeStackLogic, old.duration, buff.duration);
        old.value = value;
    } else {
        buffs.push_back({std::string(buffKey), buff});
    }
    OnBuffValueChanged(buffKey, true);
}

void BuffsHolder::AddEffect(std::string_view buffKey, const Buff& buff) {
    // Drops entries that the new one matches or beats in both value and time, as they could never
    // count again. With 30 for 2 seconds there, 20 for 5 is put beside it and takes over once the
    // 30 has ended.
    std::erase_if(buffs, [&](const Entry& old) {
        return old.key == buffKey && old.buff.value <= buff.value && old.buff.duration <= buff.duration;
    });
    buffs.push_back({std::string(buffKey), buff});
    OnBuffValueChanged(buffKey, true);
}

void BuffsHolder::RemoveBuffs(std::span<const std::string> buffKeys) {
    for (const std::string& key : buffKeys) {
        std::erase_if(buffs, [&](const Entry& entry) { return entry.key == key; });
        OnBuffValueChanged(key, false);
    }
}

void BuffsHolder::RemoveBuffs(bool isPositive) {
    // The keys are gathered first because removal alters the list being walked. Removal then goes
    // by key, so an entry of the other sign under the same key goes too.
    BuffKeys keys;
    for (const Entry& entry : buffs)
        if (entry.buff.isPositive == isPositive && !IsAmong(keys, entry.key)) keys.push_back(entry.key);
    RemoveBuffs(keys);
}

void BuffsHolder::TellAgain() {
    // Durations shrink even for lasting buffs, so they never equal kForGood for long; anything
    // above half of it still counts as lasting.
    for (size_t i = 0; i < buffs.size(); ++i)
        if (buffs[i].buff.duration > Buff::kForGood / 2) OnBuffValueChanged(buffs[i].key, true);
}

void BuffsHolder::CopyBuff(BuffsHolder& targetBuffsHolder) const {
    targetBuffsHolder.ResetBuffs();
    // AddEffect keeps several entries under one key apart, with the time each has left; AddBuff
    // would melt them into one.
    for (const Entry& entry : buffs) targetBuffsHolder.AddEffect(entry.key, entry.buff);
}

void BuffsHolder::OnFrame() {
    const auto isOver = [](const Entry& entry) { return entry.buff.duration <= 0; };
    // The check comes before the countdown, so a buff that reaches 0 in this frame still counts
    // until the next one.
    for (const Entry& entry : buffs)
        if (isOver(entry)) endedKeys.push_back(entry.key);
    if (!endedKeys.empty()) std::erase_if(buffs, isOver);
    for (Entry& entry : buffs) entry.buff.duration -= Clock::DeltaTime();
    // Told after the list is settled, so listeners may add buffs here. False means that an entry
    // ended, not that the key is gone: a weaker one may remain, and the value has to be asked for
    // again.
    for (const std::string& key : endedKeys) OnBuffValueChanged(key, false);
    endedKeys.clear();
}

COMPONENT(BuffsHolder) {}

}  // namespace varnholt
