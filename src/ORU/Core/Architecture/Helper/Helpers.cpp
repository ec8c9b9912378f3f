#include "ORU/Core/Architecture/Helper/Helpers.h"

#include <algorithm>
#include <numeric>

#include "runtime/base/Random.h"

namespace varnholt::ORU::Core::Architecture {

void IdsService::Initialize(std::span<const int> usedIds) {
    freeIds.clear();
    ids.assign(usedIds.begin(), usedIds.end());
    for (const int id : ids) currentMaxId = std::max(currentMaxId, id);
}

void IdsService::FreeId(int id) {
    const auto used = std::find(ids.begin(), ids.end(), id);
    if (used != ids.end()) ids.erase(used);
    freeIds.push_back(id);
}

int IdsService::GetNewId() {
    if (freeIds.empty()) return ids.emplace_back(++currentMaxId);
    const int id = freeIds.back();
    freeIds.pop_back();
    return ids.emplace_back(id);
}

namespace Helper {

std::string NumberReducer::ToMegaFormat(float value) {
    return value >= OneMega ? runtime::Format("{0:00}M", value / OneMega) : runtime::ToText(value);
}

std::string NumberReducer::ToKiloFormat(float value) {
    return value >= OneKilo ? runtime::Format("{0:00}K", value / OneKilo) : runtime::ToText(value);
}

PermutationList::PermutationList(int numberOfElements) : numberOfElements(numberOfElements) { Reset(); }

void PermutationList::Reset() {
    indexes.resize(size_t(numberOfElements));
    std::iota(indexes.begin(), indexes.end(), 0);
}

int PermutationList::GetNextIndex() {
    if (indexes.empty()) Reset();
    const size_t position = size_t(runtime::Random::Range(0, int(indexes.size())));
    const int index = indexes.at(position);
    indexes.erase(indexes.begin() + long(position));
    return index;
}

runtime::Vector2 SMath::ClampSize(runtime::Vector2 size, runtime::Vector2 maximum) {
    if (size.x > maximum.x) size *= maximum.x / size.x;
    if (size.y > maximum.y) size *= maximum.y / size.y;
    return size;
}

}  // namespace Helper
}  // namespace varnholt::ORU::Core::Architecture
