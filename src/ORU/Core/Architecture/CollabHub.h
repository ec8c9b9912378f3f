// Starts a group of components together and tells when all of them are done.
#pragma once

#include "app/CustomComponent.h"
#include "runtime/scene/Event.h"

namespace varnholt::ORU::Core::Architecture {

// A component that others see as a T only.
template <class T>
class ClassEncapsulator : public Component {
public:
    T& EncapsulatedClass() {
        if (firstReference) {
            firstReference = false;
            OnFirstReference();
        }
        return GetEncapsulatedClass();
    }

protected:
    virtual T& GetEncapsulatedClass() = 0;
    virtual void OnFirstReference() {}

private:
    bool firstReference = true;
};

class ICollabMember {
public:
    virtual ~ICollabMember() = default;
    virtual void OnStartWorking() = 0;
    virtual bool IsFinished() const = 0;
};

// What the members see of a hub.
class ICollabHubRegister {
public:
    virtual ~ICollabHubRegister() = default;
    virtual bool IsOpening() const = 0;
    virtual Event<>& Finish() = 0;  // raised when all are done
    virtual void Register(ICollabMember& member) = 0;
};

// What the one who runs it sees.
class ICollabHub : public ICollabHubRegister {
public:
    virtual bool IsFinished() const = 0;
    virtual void OpenRegistration() = 0;
    virtual void CloseRegistration() = 0;
    virtual void StartWorking() = 0;
};

class CollabHub : public ClassEncapsulator<ICollabHub>, public ICollabHub {
public:
    bool isOpening = false;
    OrderedEventDispatcher onFinished;

    bool IsOpening() const override { return isOpening; }
    bool IsFinished() const override { return isFinished; }
    Event<>& Finish() override { return finish; }

    void OpenRegistration() override;  // forgets the members of an earlier work
    void CloseRegistration() override { isOpening = false; }
    void Register(ICollabMember& member) override { collabMembers.push_back(&member); }
    void StartWorking() override;

protected:
    ICollabHub& GetEncapsulatedClass() override { return *this; }
    void OnEnable() override;
    void OnFrame() override;

private:
    bool isFinished = false;
    bool working = false;
    std::vector<Ref<ICollabMember>> collabMembers;
    Event<> finish;
};

class CollabMember : public Component, public ICollabMember {
public:
    Ref<CollabHub> collabHub;
    bool registerAtWake = false;

    void OnStartWorking() override {}

protected:
    void OnCreate() override;
};

}  // namespace varnholt::ORU::Core::Architecture
