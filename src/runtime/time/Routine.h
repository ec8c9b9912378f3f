// Code that waits across frames, written as it happens:
//
//     Routine TowerAttackController::FireVolley(Ref<EnemyModel> target) {
//         for (const BulletParameter& shot : volley) {
//             co_await Seconds{shot.delayTime};
//             Fire(shot, target);
//         }
//     }
//
// Calling it starts it: the part up to the first wait runs at once. It belongs to the component whose member it
// is (or to the first component among its arguments) and ends without notice when that component's object is
// deactivated or destroyed. Pass arguments by value: references may be gone after a wait.
#pragma once

#include <coroutine>
#include <cstddef>
#include <functional>
#include <type_traits>
#include <utility>

#include "runtime/scene/Object.h"

namespace runtime {

class Component;
class SceneObject;

struct NextFrame {};
struct EndOfFrame {};  // after everything has been drawn
struct Seconds {
    float seconds;
};  // of game time; 0 or less: the next frame
struct RealSeconds {
    float seconds;
};              // whatever the game's speed
struct Until {  // asked once a frame, first in the next one
    template <class Question>
    requires std::is_invocable_r_v<bool, Question&> Until(Question&& question)
        : holds(std::forward<Question>(question)) {
        static_assert(std::is_lvalue_reference_v<Question> || std::is_trivially_destructible_v<Question>,
                      "GCC 12 destroys a lambda inside of a co_await twice; give this one a name before it");
    }
    std::function<bool()> holds;
};

class Routine {
public:
    class promise_type;

    Routine() = default;
    void Stop();
    bool IsRunning() const;

    static void StopAll(const Component& owner);
    static void StopAll(const SceneObject& object);  // of this object and all below

private:
    friend class App;
    explicit Routine(unsigned long number) : number(number) {}
    static void Frame();
    static void FrameEnd();
    friend class Scenes;
    static void Resume(bool endOfFrame);
    static void DropStopped();  // must come before the memory of their owners is freed
    static promise_type* Find(unsigned long number);

    unsigned long number = 0;
};

class Routine::promise_type {
public:
    template <class... A>
    explicit promise_type(A&... arguments) {
        (TakeOwner(arguments), ...);
        Begin();
    }
    ~promise_type();
    static void* operator new(size_t size);
    static void operator delete(void* memory, size_t size);

    Routine get_return_object() const { return Routine(number); }
    std::suspend_never initial_suspend() const noexcept { return {}; }
    // A routine that never waited frees itself; the others are freed by the list that resumes them.
    auto final_suspend() const noexcept {
        struct Final {
            bool listed;
            bool await_ready() const noexcept { return !listed; }
            void await_suspend(std::coroutine_handle<>) const noexcept {}
            void await_resume() const noexcept {}
        };
        return Final{listed};
    }
    void return_void() const {}
    void unhandled_exception() const;

    struct Wait {
        promise_type& promise;
        bool ready = false;
        bool await_ready() const { return ready; }
        void await_suspend(std::coroutine_handle<promise_type> handle) const { promise.Suspend(handle); }
        void await_resume() const {}
    };
    Wait await_transform(NextFrame) { return Set(Kind::Game, 0); }
    Wait await_transform(EndOfFrame) { return Set(Kind::End, 0); }
    Wait await_transform(Seconds wait) { return Set(Kind::Game, wait.seconds); }
    Wait await_transform(RealSeconds wait) { return Set(Kind::Real, wait.seconds); }
    Wait await_transform(Until wait) {
        holds = std::move(wait.holds);
        return Set(Kind::Condition, 0);
    }
    // Until a worker or a request is done.
    template <class T>
    requires requires(const T& work) { work.IsDone(); }
    Wait await_transform(const T& work) {
        const auto holds = [work] { return work.IsDone(); };
        return await_transform(Until{holds});
    }
    Wait await_transform(Routine other) {  // until it is over
        if (!other.IsRunning()) return {*this, true};
        return await_transform(Until{[other] { return !other.IsRunning(); }});
    }

private:
    friend class Routine;
    enum class Kind { Game, Real, Condition, End };

    void TakeOwner(Component& component) {
        if (!owner) owner = &component;
    }
    template <class T>
    void TakeOwner(T&) {}
    template <class T>
    requires std::is_base_of_v<Component, T>
    void TakeOwner(T& component) { TakeOwner(static_cast<Component&>(component)); }

    void Begin();
    Wait Set(Kind kind, float seconds) {
        waitingFor = kind;
        left = seconds;
        return {*this};
    }
    void Suspend(std::coroutine_handle<promise_type> handle);

    Component* owner = nullptr;
    unsigned long number = 0;
    std::coroutine_handle<promise_type> handle;
    Kind waitingFor = Kind::Game;
    float left = 0;
    std::function<bool()> holds;
    int frame = 0;  // in which the wait began
    bool listed = false;
    bool stopped = false;
};

}  // namespace runtime
