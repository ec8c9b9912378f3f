// Values that move by themselves: positions, sizes, colours, numbers.
//
//     Tween::Scale(transform(), 1, 0.25f).SetEase(Ease::OutBack).OnComplete(*this, &Self::Opened);
//
// A tween starts from the value at its first step and writes absolute values, after the frame steps of all
// components. It goes on while its object is inactive and ends silently, without its completion call, when the
// object is destroyed or the tween is stopped. A duration of 0 sets the end value and completes once.
#pragma once

#include <deque>
#include <functional>

#include "runtime/scene/SceneObject.h"

namespace runtime {

enum class Ease {
    Linear,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutSine,
    InExpo,
    OutExpo,
    InBack,
    OutBack,
    InOutBack,
    OutBounce,
    OutElastic
};
constexpr Ease kDefaultEase = Ease::OutQuad;  // of the whole game
float Eased(Ease ease, float t);

class Tween {
public:
    static Tween Move(Transform& target, const Vector3& to, float seconds);
    static Tween LocalMove(Transform& target, const Vector3& to, float seconds);
    static Tween LocalMoveX(Transform& target, float to, float seconds);
    static Tween LocalMoveY(Transform& target, float to, float seconds);
    static Tween Scale(Transform& target, const Vector3& to, float seconds);
    static Tween Scale(Transform& target, float to, float seconds) {
        return Scale(target, {to, to, to}, seconds);
    }
    static Tween Rotate(Transform& target, float degrees, float seconds);  // local, about z
    // Goes to `to` in one or several arcs of that height.
    static Tween Jump(Transform& target, const Vector3& to, float height, int arcs, float seconds);
    // Swings around the place that the target has when it begins, `vibrato` times a second, and always ends there.
    static Tween Shake(Transform& target, const Vector3& strength, float seconds, int vibrato = 10);
    // Any number: calls `set` with values from `from` to `to`.
    static Tween Value(Object& target, float from, float to, float seconds, std::function<void(float)> set);
    // Only waits; for delays within a sequence and for completion calls.
    static Tween Wait(Object& target, float seconds);

    Tween& SetEase(Ease ease);
    Tween& SetDelay(float seconds);
    Tween& SetUnscaled(bool unscaled = true);               // runs on while the game is paused
    Tween& SetLoops(int count, bool backAndForth = false);  // -1: for ever
    Tween& OnComplete(
        std::function<void()> call);  // dropped with the target; capture nothing else that may go
    template <class T>
    Tween& OnComplete(T& owner, void (T::*method)()) {
        return OnComplete([to = Ref<T>(owner), method] {
            if (T* alive = to) (alive->*method)();
        });
    }
    // Begins when `before` is over, counted from now.
    Tween& After(const Tween& before);

    void Stop();      // stays where it is (shaken, returns to its place), no completion call
    void Complete();  // jumps to its end
    bool IsRunning() const;
    static void StopAll(const Object& target);  // of this object; for scene objects also of all below

    Tween() = default;

private:
    friend class App;
    struct Running;
    static Running& Begin(Object& target, float seconds);
    static Running* Find(unsigned long number);
    static std::deque<Running>& All();
    static int& Waiting(SceneObject& object) { return object.waiting; }
    static void Frame();

    explicit Tween(unsigned long number) : number(number) {}
    unsigned long number = 0;
};

}  // namespace runtime
