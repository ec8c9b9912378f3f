/*
 * Hands a unit from state to state along the transitions allowed to it. The machine owns its
 * states, stored by enum, and they point at each other as targets. Updates and inputs go to the
 * current state, which calls SetTransition to hand over. States have to be added before a
 * transition names them, since StateOf throws for a missing one.
 */
#include "units/StateMachine.h"

#include <algorithm>
#include <stdexcept>
#include <string>

namespace varnholt {

void NewEntityState::InitTransition(EntityStateEnum stateEnum, NewEntityState& state) {
    NewEntityState*& target = targetEnumToTargetState[size_t(stateEnum)];
    if (!target) target = &state;
}

void NewEntityState::SetTransition(EntityStateEnum stateEnum) {
    NewEntityState* target = targetEnumToTargetState[size_t(stateEnum)];
    if (!target || fsmController.GetCurrentState() != this) return;
    // Exit runs while the old state is still the current one; SetCurrentState then starts the
    // next.
    OnExitState();
    fsmController.SetCurrentState(*target);
}

std::function<void()> NewEntityState::Later(EntityStateEnum stateEnum) {
    return [machine = runtime::Ref(&fsmController), this, stateEnum] {
        // The machine owns this state, so it has to be found alive before anything here touches
        // `this`.
        if (machine) SetTransition(stateEnum);
    };
}

void EntityFSMController::SetCurrentState(NewEntityState& state) {
    currentState = &state;
    ++changes;
    state.OnStartState();
}

void EntityFSMController::OnUpdate(float dt) {
    // Holds the machine until the step is over, even if a state makes the unit let go of it.
    const auto untilTheEnd = weak_from_this().lock();
    currentState->Update(dt);
    for (size_t i = backgroundStates.size(); i-- > 0;) backgroundStates[i]->Update(dt);
}

bool EntityFSMController::OnInput(StateInputType inputType, const StateArgument& argument) {
    const auto untilTheEnd = weak_from_this().lock();
    const int before = changes;
    if (currentState) currentState->OnInput(inputType, argument);
    // Counting catches what comparing states would miss: from one state to another and back raises
    // the counter by 2.
    return changes != before;
}

void EntityFSMController::AddState(EntityStateEnum stateEnum, std::unique_ptr<NewEntityState> state) {
    std::unique_ptr<NewEntityState>& place = stateDictionary[size_t(stateEnum)];
    if (place) throw std::logic_error("state " + std::to_string(int(stateEnum)) + " is there already");
    state->entityStateEnum = stateEnum;
    place = std::move(state);
}

NewEntityState& EntityFSMController::StateOf(EntityStateEnum stateEnum) const {
    NewEntityState* state = stateDictionary[size_t(stateEnum)].get();
    if (!state) throw std::logic_error("there is no state " + std::to_string(int(stateEnum)));
    return *state;
}

void EntityFSMController::CreateTransition(EntityStateEnum fromState, EntityStateEnum toState) {
    StateOf(fromState).InitTransition(toState, StateOf(toState));
}

void EntityFSMController::CreateTransitionFromAllState(
    EntityStateEnum toState, std::initializer_list<EntityStateEnum> exceptionStates) {
    for (const auto& state : stateDictionary)
        if (state && state->entityStateEnum != toState &&
            std::ranges::find(exceptionStates, state->entityStateEnum) == exceptionStates.end())
            CreateTransition(state->entityStateEnum, toState);
}

}  // namespace varnholt
