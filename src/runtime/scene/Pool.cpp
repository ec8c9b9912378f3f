#include "runtime/scene/Pool.h"

#include <algorithm>
#include <map>
#include <memory>

#include "runtime/scene/Component.h"
#include "runtime/time/Tween.h"

namespace runtime {

static constexpr Vector3 kParkingPlace{1000, 100, 0};

static std::map<std::string, std::unique_ptr<Pool>, std::less<>>& Pools() {
    static auto* all = new std::map<std::string, std::unique_ptr<Pool>, std::less<>>;
    return *all;
}

Pool* Pool::Find(std::string_view name) {
    if (name.ends_with("(Clone)")) name.remove_suffix(7);
    const auto found = Pools().find(name);
    return found == Pools().end() ? nullptr : found->second.get();
}

Pool& Pool::Register(const SceneObject& wanted, int count) {
    const SceneObject& source = wanted.source ? *wanted.source : wanted;
    std::unique_ptr<Pool>& pool = Pools()[source.name];
    if (!pool) pool.reset(new Pool(source));
    for (int i = 0; i < count; ++i) pool->Add();
    return *pool;
}

// Created hooks run now, while the battle loads, and not at the first use.
void Pool::Add() {
    SceneObject& object = SceneObject::Copy(source, nullptr, kParkingPlace);
    object.pool = this;
    ++members;
    if (!object.IsActiveSelf()) object.SetActive(true);
    GiveBack(object);
}

SceneObject& Pool::TakeInactive() {
    if (free.empty()) Add();
    SceneObject& object = *free.back();
    free.pop_back();
    object.parked = false;
    return object;
}

SceneObject& Pool::Take(const Vector3& position) {
    SceneObject& object = TakeInactive();
    object.SetPosition(position);
    object.SetActive(true);
    return object;
}

void Pool::GiveBack(SceneObject& object) {
    if (object.parked || object.IsDestroyed()) return;
    if (!object.pool) {
        object.Destroy();
        return;
    }
    object.parked = true;
    object.SetActive(false);
    if (object.AnythingWaiting()) {
        Calls::CancelAll(object);
        Routine::StopAll(object);
        Tween::StopAll(object);
    }
    object.SetParent(nullptr, false);
    object.SetLocalPosition(kParkingPlace);
    object.pool->free.push_back(&object);
}

void Pool::Forget(SceneObject& object) {
    std::erase(free, &object);
    if (--members > 0) return;
    const auto self = std::find_if(Pools().begin(), Pools().end(), [&](const auto& p) { return p.second.get() == this; });
    if (self != Pools().end()) Pools().erase(self);
}

}  // namespace runtime
