// What the parts of a state machine, and things that can be switched on and off, promise one another.
#pragma once

namespace varnholt::ORU::Core::Architecture {

class IActivatable {
public:
    virtual ~IActivatable() = default;
    virtual bool IsDestroyed() const = 0;
    virtual bool ActiveSelf() const = 0;
    virtual bool ActiveInHierarchy() const = 0;
    virtual void Initialize() = 0;
    virtual void SetActiveSelf(bool active) = 0;
    virtual void Destroy() = 0;
    virtual void DestroyImmediately() = 0;
};

template <class T>
class IStateController;

// T is what the states have in common: each is an IStateController<T>.
template <class T>
class IStateMachine {
public:
    virtual ~IStateMachine() = default;
    virtual IStateController<T>* currentStateController() const = 0;
    virtual void SetStateController(IStateController<T>& next) = 0;
};

template <class T>
class IStateController {
public:
    virtual ~IStateController() = default;
    virtual IStateMachine<T>& StateMachine() const = 0;
    virtual void Initialize() = 0;
    virtual void Activate(IStateController* previous) = 0;
    virtual void Deactivate(IStateController* next) = 0;
    virtual void StateUpdate() = 0;
};

// The same with states that are values S, such as an enumeration.
template <class T, class S>
class IFiniteStateMachine {
public:
    virtual ~IFiniteStateMachine() = default;
    virtual S CurrentState() const = 0;
    virtual void SetState(S next) = 0;
};

template <class T, class S>
class IFiniteStateController {
public:
    virtual ~IFiniteStateController() = default;
    virtual IFiniteStateMachine<T, S>& StateMachine() const = 0;
    virtual void Initialize() = 0;
    virtual void Activate(S previous) = 0;
    virtual void Deactivate(S next) = 0;
    virtual void StateUpdate() = 0;
};

}  // namespace varnholt::ORU::Core::Architecture
