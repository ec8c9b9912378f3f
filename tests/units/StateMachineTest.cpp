/*
 * Checks the order in which a state machine calls its states and which transitions it allows. Each
 * Noting writes its calls into the shared text heard, which Machine clears when it is made, so the
 * tests can compare whole sequences. States have to be added before the transitions that name
 * them.
 */
#include "units/StateMachine.h"

#include <gtest/gtest.h>

using namespace varnholt;
using enum EntityStateEnum;

namespace {

std::string heard;

class Noting : public NewEntityState {
public:
    Noting(EntityFSMController& machine, std::string name) : NewEntityState(machine), name(std::move(name)) {}
    void Update(float) override { heard += name + " "; }
    void OnStartState() override { heard += name + "> "; }
    void OnExitState() override { heard += "<" + name + " "; }
    using NewEntityState::Later;

private:
    const std::string name;
};

class Machine : public EntityFSMController {
public:
    // These initialisers run before the constructor's body, so the three states exist when the
    // transitions are created there. The references stay good because the machine keeps the
    // states.
    Noting &idle = Add(HeroIdle, "idle"), &move = Add(HeroMove, "move"), &die = Add(HeroDie, "die");

    Machine() {
        heard.clear();
        // Background states are updated after the current one and the last added comes first,
        // hence "idle b a".
        AddBackgroundState(std::make_unique<Noting>(*this, "a"));
        AddBackgroundState(std::make_unique<Noting>(*this, "b"));
        CreateTransition(HeroIdle, HeroMove);
        CreateTransitionFromAllState(HeroDie, {HeroMove});
    }
    using EntityFSMController::AddState;
    using EntityFSMController::CreateTransition;

private:
    Noting& Add(EntityStateEnum key, const std::string& name) {
        auto state = std::make_unique<Noting>(*this, name);
        // The reference is taken before the pointer is moved away. The state itself stays where it
        // is.
        Noting& added = *state;
        AddState(key, std::move(state));
        return added;
    }
};

}  // namespace

TEST(StateMachine, OnlyTheCurrentStateHandsOverAndOnlyWhereItMay) {
    Machine machine;
    machine.Start();
    machine.OnUpdate(1);
    EXPECT_EQ(heard, "idle> idle b a ");
    heard.clear();
    machine.die.SetTransition(HeroMove);      // is not current
    machine.idle.SetTransition(HeroDestroy);  // there is no such state
    machine.idle.SetTransition(HeroMove);
    machine.idle.SetTransition(HeroDie);  // no longer current
    machine.move.SetTransition(HeroDie);  // the one exception
    EXPECT_EQ(heard, "<idle move> ");
    EXPECT_EQ(machine.GetCurrentStateEnum(), HeroMove);
}

TEST(StateMachine, ErrorsInItsMakingAreRaised) {
    Machine machine;
    EXPECT_THROW(machine.AddState(HeroIdle, std::make_unique<Noting>(machine, "again")), std::logic_error);
    EXPECT_THROW(machine.CreateTransition(HeroIdle, HeroDestroy), std::logic_error);
}

TEST(StateMachine, WhatComesTooLateDoesNoHarm) {
    auto machine = std::make_shared<Machine>();
    machine->Start();
    const auto call = machine->idle.Later(HeroMove);
    // The call outlives its machine. It has to notice that and do nothing, neither enter a state
    // nor touch one that is gone.
    machine.reset();
    heard.clear();
    call();
    EXPECT_EQ(heard, "");
}
