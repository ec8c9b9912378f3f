/*
 * Keeps inactive copies of authored objects at a parking place, lends them out and takes them
 * back. A pool is found by name or by the authored object itself, and makes one more copy when its
 * free list is empty. GiveBack returns an object to the pool that the object itself names, so the
 * caller needn't know it. Destroyed objects leave through Forget, and DropEmpty removes pools that
 * have no members left.
 */
#include "runtime/scene/Pool.h"

#include <algorithm>
#include <memory>

#include "runtime/scene/Component.h"
#include "runtime/scene/Template.h"
#include "runtime/time/Tween.h"

namespace runtime {

static constexpr Vector3 kParkingPlace{1000, 100, 0};

static std::vector<std::unique_ptr<Pool>>& Pools() {
    static auto* all = new std::vector<std::unique_ptr<Pool>>;
    return *all;
}

Pool* Pool::Find(std::string_view name) {
    if (name.ends_with("(Clone)")) name.remove_suffix(7);
    for (const auto& pool : Pools())
        if (pool->source.name == name) return pool.get();
    return nullptr;
}

Pool& Pool::Make(const SceneObject& source) { return *Pools().emplace_back(new Pool(source)); }

Pool& Pool::For(const SceneObject& wanted) {
    const SceneObject& source = wanted.source ? *wanted.source : wanted;
    for (const auto& pool : Pools())
        if (&pool->source == &source) return *pool;
    return Make(source);
}

Pool& Pool::Register(const SceneObject& wanted, int count) {
    const SceneObject& source = wanted.source ? *wanted.source : wanted;
    Pool* known = Find(source.name);
    Pool& pool = known ? *known : Make(source);
    for (int i = 0; i < count; ++i) pool.Add();
    return pool;
}

Pool& Pool::Prepare(const SceneObject& wanted, int count) {
    Pool& pool = Register(wanted, 0);
    // Counted once: with 5 wanted and 3 free it adds 2, and a copy that destroys itself can't keep
    // the loop going.
    for (int missing = count - pool.FreeCount(); missing > 0; --missing) pool.Add();
    return pool;
}

// Created hooks run now, while the battle loads, and not at the first use.
void Pool::Add() {
    // Counted before the copy exists, since its hooks may destroy it and Forget then takes one off
    // again.
    ++members;
    SceneObject& object = Template::Copy(source, nullptr, &kParkingPlace, this);
    if (object.IsDestroyed() || object.parked) return;  // by its own hooks
    if (!object.IsActiveSelf()) object.SetActive(true);
    GiveBack(object);
}

SceneObject& Pool::TakeInactive() {
    if (free.empty()) Add();
    if (free.empty())
        throw std::runtime_error("\"" + source.name + "\" destroys itself before it can be used");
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
    if (object.parked || object.ending) return;
    if (!object.pool) {
        object.Destroy();
        return;
    }
    // Set before the disabled hooks run, so that a hook that gives the object back once more
    // returns at once.
    object.parked = true;
    object.SetActive(false);
    if (object.ending) return;  // a hook destroyed it
    if (object.AnythingWaiting()) {
        Calls::CancelAll(object);
        Routine::StopAll(object);
        Tween::StopAll(object);
    }
    object.SetParent(nullptr, false);
    object.SetLocalPosition(kParkingPlace);
    // Listed last, so that no hook above can take the object while it is still being parked.
    object.pool->free.push_back(&object);
}

void Pool::Forget(SceneObject& object) {
    // Finds nothing for an object that is lent out; members counts those as well as the parked
    // ones.
    std::erase(free, &object);
    object.pool = nullptr;
    --members;
}

void Pool::DropEmpty() {
    std::erase_if(Pools(), [](const auto& pool) { return pool->members == 0; });
}

}  // namespace runtime
