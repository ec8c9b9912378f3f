// Everything that can be referred to: scene objects and their components.
// A Ref is a checked reference: as soon as its object is destroyed it reads as none.
#pragma once

#include <stdexcept>
#include <type_traits>

namespace runtime {

class Object {
public:
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    int InstanceId() const { return id; }  // unique in the run, never 0
    bool IsDestroyed() const { return lives[slot] != life; }

protected:
    Object();
    virtual ~Object();
    void EndLife();  // from here on every reference reads as none

private:
    template <class T>
    friend class Ref;
    friend class SceneObject;

    // One number for each slot; it changes when the slot's object is destroyed.
    static unsigned* lives;
    unsigned slot, life;
    int id;
};

// Raised by `->` on a reference to nothing. The runtime logs it and the frame goes on.
class MissingReference : public std::runtime_error {
public:
    MissingReference() : std::runtime_error("used a reference to nothing") {}
};

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : target(object) {
        if (!object) return;
        const Object* identity;
        if constexpr (std::is_base_of_v<Object, T>)
            identity = object;
        else
            identity = dynamic_cast<const Object*>(object);  // an interface of a component
        slot = identity->slot;
        life = identity->life;
    }
    Ref(T& object) : Ref(&object) {}
    template <class U>
    requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>) Ref(const Ref<U>& other)
        : Ref(static_cast<T*>(other.Get())) {}

    T* Get() const { return target && Object::lives[slot] == life ? target : nullptr; }
    operator T*() const { return Get(); }
    T* operator->() const { return &**this; }
    T& operator*() const {
        T* object = Get();
        if (!object) throw MissingReference();
        return *object;
    }

private:
    T* target = nullptr;
    unsigned slot = 0, life = 0;
};

}  // namespace runtime
