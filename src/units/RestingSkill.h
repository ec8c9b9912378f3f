// For whatever does something now and then. It goes on top of the base of its room's components:
//
//     // Every four seconds it scares whoever stands near.
//     class TowerSkillScare : public WatchfulSkill<TowerController> {
//         bool IsAwake() const override { return GameData::Instance().IsGameStart; }
//         bool IsNeeded() override { return FindEnemies(); }
//         Routine CastSkill() override {
//             rest.Start(4);
//             PlayScream();
//             co_await Seconds{0.5f};
//             Scare();
//         }
//     };
//
// A cast that doesn't begin a rest is followed by the next.
#pragma once

#include "runtime/time/Countdown.h"
#include "runtime/time/Routine.h"

namespace varnholt {

// Rests after each cast. Others say when: an event that it listens to calls TryToCast.
template <class Base>
class RestingSkill : public Base {
protected:
    virtual bool IsAwake() const = 0;          // else it does nothing, and doesn't rest either
    virtual bool IsNeeded() { return true; }   // asked only when it could cast
    virtual runtime::Routine CastSkill() = 0;  // must begin the rest by its end

    bool IsReady() const { return IsAwake() && rest.IsOver() && !cast.IsRunning(); }
    void TryToCast() {
        if (IsReady() && IsNeeded()) cast = CastSkill();
    }
    void OnFrame() override {
        if (!IsAwake()) rest.Hold();
    }

    runtime::Countdown rest;

private:
    runtime::Routine cast;
};

// Looks by itself whether it is needed, as soon as it has rested. Many in a quiet crowd would otherwise ask everybody
// in every frame: so it looks again only after a moment.
template <class Base>
class WatchfulSkill : public RestingSkill<Base> {
protected:
    void OnFrame() override {
        constexpr float kBetweenLooks = 0.1f;
        RestingSkill<Base>::OnFrame();
        if (!nextLook.IsOver() || !this->IsReady()) return;
        nextLook.Start(kBetweenLooks);
        this->TryToCast();
    }

private:
    runtime::Countdown nextLook;
};

}  // namespace varnholt
