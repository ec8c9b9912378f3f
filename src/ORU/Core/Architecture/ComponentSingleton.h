// Components of a scene that are there before all others ask for them.
#pragma once

#include "ORU/Core/ORULog.h"
#include "runtime/scene/Component.h"

namespace varnholt::ORU::Core::Architecture {

class IFirstWakeComponent {
public:
    virtual ~IFirstWakeComponent() = default;
    virtual void FirstWake() = 0;
    virtual bool Awoke() const = 0;
    virtual void Awoke(bool done) = 0;
};

class FirstWakeComponent : public runtime::Component, public IFirstWakeComponent {
public:
    bool Awoke() const override { return awoke; }
    void Awoke(bool done) override { awoke = done; }

private:
    bool awoke = false;
};

// Wakes the active components of its scene that wait for it, each once, before anything else there is created.
class FirstWakeService : public runtime::Component {
protected:
    void OnCreate() override;
};

// The base of a component that is found by its interface T. It counts from its first wake on, the newest before
// all others, and until it is destroyed.
template <class T>
class ComponentSingleton : public FirstWakeComponent {
public:
    static runtime::Ref<T> Instance() { return instance; }

    void FirstWake() override {
        if (instance) ORULog::LogWarning("there is a second single instance while the first one lives", this);
        instance = &GetInstance();
    }

protected:
    virtual T& GetInstance() = 0;

private:
    static inline runtime::Ref<T> instance;
};

// What is to be done once in each frame that has a fixed step, however many it has.
class IOneTimeFixedStepObject {
public:
    virtual ~IOneTimeFixedStepObject() = default;
    virtual bool Active() const = 0;
    virtual void OneTimeFixedStep() = 0;
};

class IOneTimeFixedStepService {
public:
    virtual ~IOneTimeFixedStepService() = default;
    virtual void AddFixedStepObject(IOneTimeFixedStepObject& object) = 0;
    virtual void RemoveFixedStepObject(IOneTimeFixedStepObject& object) = 0;
};

class OneTimeFixedStepService : public ComponentSingleton<IOneTimeFixedStepService>,
                                public IOneTimeFixedStepService {
public:
    void AddFixedStepObject(IOneTimeFixedStepObject& object) override { fixedStepObjects.push_back(&object); }
    void RemoveFixedStepObject(IOneTimeFixedStepObject& object) override;

protected:
    IOneTimeFixedStepService& GetInstance() override { return *this; }
    void OnFixedStep() override;

private:
    int lastFrameCount = 0;
    std::vector<runtime::Ref<IOneTimeFixedStepObject>> fixedStepObjects;
};

// Joins the service when it is created, so the scene must have one.
class OneTimeFixedStepObject : public runtime::Component, public IOneTimeFixedStepObject {
public:
    bool Active() const override { return IsActiveAndEnabled(); }

protected:
    void OnCreate() override;
};

}  // namespace varnholt::ORU::Core::Architecture
