// Small tools for numbers, ids and dictionaries.
#pragma once

#include <map>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

#include "runtime/base/Format.h"
#include "runtime/base/Math.h"
#include "runtime/scene/SceneObject.h"

namespace varnholt::ORU::Core::Architecture {

// A component that is known by a key.
template <class K>
class IDictionaryValue {
public:
    virtual ~IDictionaryValue() = default;
    virtual K DictionaryKey() const = 0;
};

class IIdsService {
public:
    virtual ~IIdsService() = default;
    virtual void Initialize(std::span<const int> usedIds) = 0;
    virtual void FreeId(int id) = 0;
    virtual int GetNewId() = 0;
};

// Hands out ids. The one freed last is used again first.
class IdsService : public IIdsService {
public:
    void Initialize(std::span<const int> usedIds) override;
    void FreeId(int id) override;
    int GetNewId() override;

private:
    std::vector<int> freeIds, ids;
    int currentMaxId = -1;
};

namespace Helper {

namespace DictionaryBuilder {

// The active components of class V at and below `root`, by their keys.
template <class K, class V>
std::map<K, runtime::Ref<V>> GetDictionary(const runtime::SceneObject& root) {
    std::map<K, runtime::Ref<V>> dictionary;
    for (IDictionaryValue<K>* keyed : root.GetComponentsInChildren<IDictionaryValue<K>>()) {
        V* value = dynamic_cast<V*>(keyed);
        if (value && !dictionary.emplace(keyed->DictionaryKey(), value).second)
            throw std::runtime_error(runtime::Format("Key {0} is duplicated", keyed->DictionaryKey()));
    }
    return dictionary;
}

}  // namespace DictionaryBuilder

namespace DictionaryExtension {

// An absent key gives the first value of its type: 0, false, none.
template <class K, class V>
V TryGetValue(const std::map<K, V>& dictionary, const K& key) {
    const auto found = dictionary.find(key);
    return found == dictionary.end() ? V() : found->second;
}

}  // namespace DictionaryExtension

namespace NumberReducer {

inline constexpr float OneMega = 1'000'000, OneKilo = 1'000;

std::string ToMegaFormat(float value);  // "12M", from a million on
std::string ToKiloFormat(float value);  // "12K", from a thousand on

}  // namespace NumberReducer

// Draws the numbers below `numberOfElements` in random order, each once before any comes again.
class PermutationList {
public:
    explicit PermutationList(int numberOfElements);
    void Reset();
    int GetNextIndex();

private:
    int numberOfElements;
    std::vector<int> indexes;
};

namespace SMath {

// Shrinks a size until it fits, keeping its shape.
runtime::Vector2 ClampSize(runtime::Vector2 size, runtime::Vector2 maximum);

}  // namespace SMath

}  // namespace Helper
}  // namespace varnholt::ORU::Core::Architecture
