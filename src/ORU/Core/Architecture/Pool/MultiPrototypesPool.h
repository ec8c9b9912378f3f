// Pools in which each member says what it is a copy of. Battles use the runtime's pools, which need no such
// members; these are for objects that scenes tie to a pool of their own.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "runtime/scene/Component.h"

namespace varnholt::ORU::Core::Architecture::Pool {

using runtime::Ref;

template <class T>
class ICloneable {
public:
    virtual ~ICloneable() = default;
    virtual T& Clone() = 0;
};

template <class T>
class IPoolMemberBase : public ICloneable<T> {
public:
    virtual bool InPool() const = 0;  // whether it waits there
    virtual void InPool(bool waits) = 0;
};

template <class T>
class IPool {
public:
    virtual ~IPool() = default;
    virtual void PushInstance(T& member) = 0;
    virtual void PushPrototype(T& member) = 0;
    virtual T& TakeInstance(bool forceCloning) = 0;
};

template <class T>
class IMultiPrototypesPool {
public:
    virtual ~IMultiPrototypesPool() = default;
    virtual void PushInstance(T& member) = 0;
    virtual void PushPrototype(T& member) = 0;
    virtual T& TakeInstance(int prototypeId, bool forceCloning) = 0;
    virtual bool ContainsPrototype(int prototypeId) const = 0;
};

// A member keeps the pool it belongs to.
template <class T>
class IPoolMember : public IPoolMemberBase<T> {
public:
    virtual std::shared_ptr<IPool<T>> Pool() const = 0;
    virtual void Pool(std::shared_ptr<IPool<T>> home) = 0;
};

template <class T>
class IMultiPrototypesPoolMember : public IPoolMemberBase<T> {
public:
    virtual std::shared_ptr<IMultiPrototypesPool<T>> Pool() const = 0;
    virtual void Pool(std::shared_ptr<IMultiPrototypesPool<T>> home) = 0;
    virtual int PrototypeId() const = 0;
    virtual void PrototypeId(int id) = 0;
};

// A prototype and the copies of it that wait.
template <class T>
struct Stock {
    Ref<T> prototype;
    std::vector<Ref<T>> instances;

    // Does nothing for one that waits already.
    template <class Home>
    void Push(T& member, const std::shared_ptr<Home>& home) {
        if (member.InPool()) return;
        member.Pool(home);
        member.InPool(true);
        instances.push_back(&member);
    }

    // The one that came last. Raises if none waits.
    template <class Home>
    T& TakeWaiting(const std::shared_ptr<Home>& home) {
        DropGone();
        if (instances.empty()) throw std::runtime_error("Pool memebers are not available to take");
        T& taken = *instances.back();
        instances.pop_back();
        return HandOut(taken, home);
    }
    template <class Home>
    T& TakeCopy(const std::shared_ptr<Home>& home) {
        return HandOut(prototype->Clone(), home);
    }
    template <class Home>
    T& Take(bool forceCloning, const std::shared_ptr<Home>& home) {
        DropGone();
        return forceCloning && instances.empty() ? TakeCopy(home) : TakeWaiting(home);
    }

private:
    // They went with their scene.
    void DropGone() {
        std::erase_if(instances, [](const Ref<T>& member) { return !member; });
    }
    template <class Home>
    static T& HandOut(T& member, const std::shared_ptr<Home>& home) {
        member.Pool(home);
        member.InPool(false);
        return member;
    }
};

// Pools are made with std::make_shared, since their members keep them.
template <class T>
class Pool : public IPool<T>, public std::enable_shared_from_this<Pool<T>> {
public:
    void PushPrototype(T& member) override { stock.prototype = &member; }
    void PushInstance(T& member) override { stock.Push(member, this->shared_from_this()); }
    T& TakeInstance(bool forceCloning) override { return stock.Take(forceCloning, this->shared_from_this()); }
    T& TakeAvailableInstance() { return stock.TakeWaiting(this->shared_from_this()); }
    T& TakeIntanceByClonning() { return stock.TakeCopy(this->shared_from_this()); }

private:
    Stock<T> stock;
};

// The same for many prototypes, each known by its id. An id without a prototype raises std::out_of_range.
template <class T>
class MultiPrototypesPool : public IMultiPrototypesPool<T>,
                            public std::enable_shared_from_this<MultiPrototypesPool<T>> {
public:
    void PushPrototype(T& member) override {
        if (!stocks.try_emplace(member.PrototypeId(), Stock<T>{&member, {}}).second)
            throw std::runtime_error("the pool has a prototype " + std::to_string(member.PrototypeId()) +
                                     " already");
    }
    void PushInstance(T& member) override {
        stocks.at(member.PrototypeId()).Push(member, this->shared_from_this());
    }
    T& TakeInstance(int prototypeId, bool forceCloning) override {
        return stocks.at(prototypeId).Take(forceCloning, this->shared_from_this());
    }
    T& TakeInstanceAvailableInDictionary(int prototypeId) {
        return stocks.at(prototypeId).TakeWaiting(this->shared_from_this());
    }
    T& TakeInstanceByClonning(int prototypeId) {
        return stocks.at(prototypeId).TakeCopy(this->shared_from_this());
    }
    T& TakeInstanceByPrototype(T& prototype) {
        if (!ContainsPrototype(prototype.PrototypeId())) PushPrototype(prototype);
        return TakeInstance(prototype.PrototypeId(), true);
    }
    bool ContainsPrototype(int prototypeId) const override { return stocks.contains(prototypeId); }

private:
    std::map<int, Stock<T>> stocks;
};

// The base of members that are components: class Plate : public MultiPrototypesPoolMemberComponent<Plate>.
template <class T>
class MultiPrototypesPoolMemberComponent : public runtime::Component, public IMultiPrototypesPoolMember<T> {
public:
    using Home = std::shared_ptr<IMultiPrototypesPool<T>>;

    Home Pool() const override { return pool; }
    void Pool(Home home) override { pool = std::move(home); }
    bool InPool() const override { return inPool; }
    void InPool(bool waits) override { inPool = waits; }

    // Its own, and that of all its copies, unless another is set.
    int PrototypeId() const override { return prototypeId.value_or(InstanceId()); }
    void PrototypeId(int id) override { prototypeId = id; }

    // A copy of its whole object.
    T& Clone() override {
        Ref<T> copy = runtime::SceneObject::Copy(object()).template GetComponent<T>();
        copy->PrototypeId(PrototypeId());
        copy->OnClone();
        return *copy;
    }

protected:
    virtual void OnClone() {}

private:
    Home pool;
    bool inPool = false;
    std::optional<int> prototypeId;
};

}  // namespace varnholt::ORU::Core::Architecture::Pool
