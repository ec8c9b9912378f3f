/*
 * Moves values over time by blending from a start to an end value along an easing curve. The
 * factory functions append an entry to one shared deque and return a handle that holds its number;
 * each setting or query looks the entry up again by that number. Frame advances the entries, reads
 * the start value at the first step after the delay, applies the new value and calls the
 * completion. Ended entries are marked at once but erased after the loop, so callbacks may start,
 * stop or complete tweens while it runs.
 */
#include "runtime/time/Tween.h"

#include <algorithm>
#include <deque>
#include <utility>

#include "runtime/base/Random.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Guard.h"

namespace runtime {

// Every curve leads from 0 at t = 0 to 1 at t = 1, apart from rounding. The Back and Elastic ones
// leave that range on the way: InBack gives about -0.09 at 0.5.
float Eased(Ease ease, float t) {
    constexpr float back = 1.70158f, pi = std::numbers::pi_v<float>;
    const float u = t - 1;
    switch (ease) {
        case Ease::Linear:
            return t;
        case Ease::InQuad:
            return t * t;
        case Ease::OutQuad:
            return 1 - u * u;
        case Ease::InOutQuad:
            return t < 0.5f ? 2 * t * t : 1 - 2 * u * u;
        case Ease::InCubic:
            return t * t * t;
        case Ease::OutCubic:
            return 1 + u * u * u;
        case Ease::InOutSine:
            return (1 - std::cos(pi * t)) / 2;
        // The power alone would start at 2^-10 instead of 0; OutExpo has the same gap at its end.
        case Ease::InExpo:
            return t <= 0 ? 0 : std::pow(2.f, 10 * u);
        case Ease::OutExpo:
            return t >= 1 ? 1 : 1 - std::pow(2.f, -10 * t);
        case Ease::InBack:
            return t * t * ((back + 1) * t - back);
        case Ease::OutBack:
            return 1 + u * u * ((back + 1) * u + back);
        case Ease::InOutBack: {
            constexpr float more = back * 1.525f;
            if (t < 0.5f) return 2 * t * t * ((more + 1) * 2 * t - more);
            return 1 + 2 * u * u * ((more + 1) * 2 * u + more);
        }
        case Ease::OutBounce: {
            // Four arcs, each lower than the one before.
            constexpr float n = 7.5625f, d = 2.75f;
            // `middle` is the time at which the arc touches its lowest point and `foot` the value
            // there. For t = 0.5 they are 0.545 and 0.75, which gives about 0.766.
            const float middle = t < 1 / d ? 0 : t < 2 / d ? 1.5f / d : t < 2.5f / d ? 2.25f / d : 2.625f / d;
            const float foot = t < 1 / d ? 0 : t < 2 / d ? 0.75f : t < 2.5f / d ? 0.9375f : 0.984375f;
            return n * (t - middle) * (t - middle) + foot;
        }
        case Ease::OutElastic:
            // The wave misses 1 by about 0.0005 at the end, so both ends are set exactly. In
            // between it swings past: t = 0.15 gives about 1.35.
            if (t <= 0 || t >= 1) return t;
            return std::pow(2.f, -10 * t) * std::sin((10 * t - 0.75f) * 2 * pi / 3) + 1;
    }
    return t;
}

struct Tween::Running {
    enum class Kind { Nothing, Move, LocalMove, MoveX, MoveY, Scale, Rotate, Jump, Shake, Value };

    unsigned long number;
    Ref<Object> target;
    Transform* transform = nullptr;  // the target, or that of the target component
    SceneObject* counted = nullptr;  // its count of waiting things includes this tween
    Kind kind = Kind::Nothing;
    // `from` is filled by Start, except for Value, which gets it at creation. For Shake, `to`
    // holds the strength and not a place.
    Vector3 from, to;
    float height = 0;
    // Number of arcs of a Jump, but swings per second of a Shake.
    int arcs = 1;
    float duration, elapsed = 0, delay = 0;
    Ease ease = kDefaultEase;
    bool unscaled = false, begun = false, over = false, backAndForth = false;
    int loops = 1;
    std::function<void(float)> set;
    std::function<void()> complete;

    void Start();
    void Apply(float t);
    // Ends the tween once, however often it is called, so the object's count drops by one at most.
    // `counted` is a plain pointer and is followed only while the target lives.
    void End() {
        if (over) return;
        over = true;
        if (target) --Tween::Waiting(*counted);
    }
    // What moves stays where it is, but who is shaken must not be left beside his place.
    void Stop() {
        End();
        // Before Start has run, `from` holds no place to return to.
        if (kind == Kind::Shake && begun) transform->SetLocalPosition(from);
    }
};

// A deque keeps its entries in place while a completion call adds others.
std::deque<Tween::Running>& Tween::All() {
    static auto* all = new std::deque<Running>;
    return *all;
}

// Counts the tween as waiting at once, even if a delay follows. The target must be a Component or
// a SceneObject; for anything else the cast to a reference throws.
Tween::Running& Tween::Begin(Object& target, float seconds) {
    static unsigned long last = 0;
    Running& tween = All().emplace_back();
    tween.number = ++last;
    tween.target = &target;
    tween.duration = seconds;
    if (auto* component = dynamic_cast<Component*>(&target))
        tween.counted = &component->object();
    else
        tween.counted = &dynamic_cast<SceneObject&>(target);
    tween.transform = tween.counted;
    ++tween.counted->waiting;
    return tween;
}

// Needs a parameter called `seconds` and leaves `tween` declared for the lines after it.
#define TWEEN(target, kindName, end)         \
    Running& tween = Begin(target, seconds); \
    tween.kind = Running::Kind::kindName;    \
    tween.to = end

Tween Tween::Move(Transform& target, const Vector3& to, float seconds) {
    TWEEN(target, Move, to);
    return Tween(tween.number);
}
Tween Tween::LocalMove(Transform& target, const Vector3& to, float seconds) {
    TWEEN(target, LocalMove, to);
    return Tween(tween.number);
}
Tween Tween::LocalMoveX(Transform& target, float to, float seconds) {
    TWEEN(target, MoveX, Vector3(to, 0));
    return Tween(tween.number);
}
Tween Tween::LocalMoveY(Transform& target, float to, float seconds) {
    TWEEN(target, MoveY, Vector3(0, to));
    return Tween(tween.number);
}
Tween Tween::Scale(Transform& target, const Vector3& to, float seconds) {
    TWEEN(target, Scale, to);
    return Tween(tween.number);
}
Tween Tween::Rotate(Transform& target, float degrees, float seconds) {
    TWEEN(target, Rotate, Vector3(0, 0, degrees));
    return Tween(tween.number);
}
Tween Tween::Jump(Transform& target, const Vector3& to, float height, int arcs, float seconds) {
    TWEEN(target, Jump, to);
    tween.height = height;
    tween.arcs = std::max(1, arcs);
    // With an even pace all arcs take equally long; a curve set later through SetEase would
    // stretch some of them.
    tween.ease = Ease::Linear;
    return Tween(tween.number);
}
Tween Tween::Shake(Transform& target, const Vector3& strength, float seconds, int vibrato) {
    TWEEN(target, Shake, strength);
    tween.arcs = std::max(1, vibrato);
    tween.ease = Ease::Linear;
    return Tween(tween.number);
}
#undef TWEEN

Tween Tween::Value(Object& target, float from, float to, float seconds, std::function<void(float)> set) {
    Running& tween = Begin(target, seconds);
    tween.kind = Running::Kind::Value;
    tween.from.x = from;
    tween.to.x = to;
    tween.set = std::move(set);
    return Tween(tween.number);
}
Tween Tween::Wait(Object& target, float seconds) { return Tween(Begin(target, seconds).number); }

// Runs after the delay, so a tween placed behind another picks up the value that the first one
// left.
void Tween::Running::Start() {
    begun = true;
    switch (kind) {
        case Kind::Move:
        case Kind::Jump:
            from = transform->Position();
            break;
        case Kind::Scale:
            from = transform->LocalScale();
            break;
        case Kind::Rotate:
            // All three angles are blended as plain numbers, with no search for the shorter way:
            // 350 to 10 passes through 180. The x and y angles go to 0.
            from = transform->LocalAngles();
            break;
        case Kind::Value:
        case Kind::Nothing:
            break;
        default:
            from = transform->LocalPosition();
    }
    // Shakes that overlap shake around the same place, or each would carry it a little further.
    if (kind == Kind::Shake)
        for (const Running& other : Tween::All())
            if (&other != this && other.kind == kind && other.transform == transform && other.begun &&
                !other.over)
                from = other.from;
}

// A height of 1 in the middle of each arc.
static float Arc(float t, int arcs) {
    // For two arcs, t = 0.25 gives u = 0.5 and the full height; t = 0.5 gives u = 0, the landing
    // between them.
    const float u = t >= 1 ? 1 : t * float(arcs) - std::floor(t * float(arcs));
    return 4 * u * (1 - u);
}

void Tween::Running::Apply(float t) {
    const float f = Eased(ease, t);
    // Takes `to` itself at the end, since the sum may miss it by a rounding error.
    const Vector3 value = t >= 1 && f == 1 ? to : from + (to - from) * f;
    // Read anew at each step, so that MoveX and MoveY can run on one transform together without
    // overwriting each other's axis.
    const Vector3 place = transform->LocalPosition();
    switch (kind) {
        case Kind::Nothing:
            break;
        case Kind::Move:
            transform->SetPosition(value);
            break;
        case Kind::LocalMove:
            transform->SetLocalPosition(value);
            break;
        case Kind::MoveX:
            transform->SetLocalPosition({value.x, place.y, place.z});
            break;
        case Kind::MoveY:
            transform->SetLocalPosition({place.x, value.y, place.z});
            break;
        case Kind::Scale:
            transform->SetLocalScale(value);
            break;
        case Kind::Rotate:
            transform->SetLocalAngles(value);
            break;
        case Kind::Jump:
            transform->SetPosition(value + Vector3(0, height * Arc(t, arcs)));
            break;
        case Kind::Shake: {
            // `arcs` swings to one side or the other in a second, and a little rough.
            const float swing = std::numbers::pi_v<float> * float(arcs) * t * duration, fade = 1 - t;
            const auto side = [&](float strength, float pace) {
                return strength * fade * std::sin(pace * swing) * Random::Range(0.8f, 1.f);
            };
            const float x = side(to.x, 1), y = side(to.y, 1.3f), z = side(to.z, 1);
            transform->SetLocalPosition(from + Vector3(x, y, z));
            break;
        }
        case Kind::Value:
            set(value.x);
            break;
    }
}

void Tween::Frame() {
    auto& all = All();
    // Tweens added by callbacks lie behind `count` and take their first step in the next frame.
    const size_t count = all.size();
    for (size_t i = 0; i < count; ++i) {
        Running& tween = all[i];
        if (tween.over) continue;
        if (!tween.target) {
            tween.over = true;
            continue;
        }
        float step = tween.unscaled ? Clock::UnscaledDeltaTime() : Clock::DeltaTime();
        if (tween.delay > 0) {
            tween.delay -= step;
            if (tween.delay > 0) continue;
            // Time beyond the delay already counts for the movement: 0.01 left and a frame of 0.02
            // make a first step of 0.01.
            step = -tween.delay;
            tween.delay = 0;
        }
        if (!tween.begun) tween.Start();
        tween.elapsed += step;
        // One that never ends still has to run smoothly after hours.
        if (tween.loops < 0 && tween.duration > 0)
            tween.elapsed = std::fmod(tween.elapsed, 2 * tween.duration);
        bool done = false;
        float t = 1;
        if (tween.duration > 0) {
            // A duration of 0.5 and 0.6 elapsed make 1.2 rounds: t is 0.2, or 0.8 on the way back.
            // With two rounds back and forth the last one is odd, so the tween ends at its start
            // value.
            const float rounds = tween.elapsed / tween.duration;
            done = tween.loops >= 0 && rounds >= float(tween.loops);
            const float round = std::floor(rounds);
            t = done ? 1 : rounds - round;
            if (tween.backAndForth && (int(done ? tween.loops - 1 : round) & 1)) t = 1 - t;
        } else {
            done = true;
        }
        Guard(tween.target, "tween", [&] { tween.Apply(t); });
        // Applying may have run a callback that stopped or completed this very tween; its
        // completion must not follow a second time.
        if (!done || tween.over) continue;
        // Ended before the completion call, which therefore sees it as no longer running.
        tween.End();
        if (tween.complete) Guard(tween.target, "completion of a tween", std::move(tween.complete));
    }
    // Erasing moves entries, so no pointer from Find may be kept across frames.
    std::erase_if(all, [](const Running& tween) { return tween.over; });
}

// A tween whose target is gone counts as over here, even before Frame has marked it.
Tween::Running* Tween::Find(unsigned long number) {
    for (Running& tween : All())
        if (tween.number == number && !tween.over && tween.target) return &tween;
    return nullptr;
}

// Settings of a tween that is over already go nowhere.
template <class Change>
static Tween& With(Tween& handle, auto* running, Change change) {
    if (running) change(*running);
    return handle;
}

Tween& Tween::SetEase(Ease ease) {
    return With(*this, Find(number), [&](Running& tween) { tween.ease = ease; });
}
// Replaces the delay that is left. On a tween that has begun it acts as a pause, because Frame
// serves the delay first.
Tween& Tween::SetDelay(float seconds) {
    return With(*this, Find(number), [&](Running& tween) { tween.delay = seconds; });
}
Tween& Tween::SetUnscaled(bool unscaled) {
    return With(*this, Find(number), [&](Running& tween) { tween.unscaled = unscaled; });
}
Tween& Tween::SetLoops(int count, bool backAndForth) {
    return With(*this, Find(number), [&](Running& tween) {
        tween.loops = count;
        tween.backAndForth = backAndForth;
    });
}
Tween& Tween::OnComplete(std::function<void()> call) {
    return With(*this, Find(number), [&](Running& tween) { tween.complete = std::move(call); });
}
Tween& Tween::After(const Tween& before) {
    const Running* first = Find(before.number);
    // The time that `before` still needs: three rounds of 2 seconds with 0.5 elapsed give 5.5. It
    // is worked out once, so later changes to `before` don't shift this one.
    return SetDelay(first ? first->delay + first->duration * float(std::max(1, first->loops)) - first->elapsed
                          : 0);
}

void Tween::Stop() {
    if (Running* tween = Find(number)) tween->Stop();
}

void Tween::Complete() {
    Running* tween = Find(number);
    if (!tween) return;
    // Start has to come first, as an even number of rounds back and forth ends at `from`.
    if (!tween->begun) tween->Start();
    tween->End();
    tween->Apply(tween->backAndForth && tween->loops % 2 == 0 ? 0 : 1);
    // Emptied before the call, so that it can't run twice.
    if (tween->complete) std::exchange(tween->complete, nullptr)();
}

bool Tween::IsRunning() const { return Find(number); }

void Tween::StopAll(const Object& target) {
    const auto* object = dynamic_cast<const SceneObject*>(&target);
    for (Running& tween : All()) {
        if (tween.over || !tween.target) continue;
        // A scene object stops what runs on its whole branch; a component stops just the tweens
        // that were started with it as target.
        if (object ? tween.counted->IsChildOf(*object) : tween.target.Get() == &target) tween.Stop();
    }
}

}  // namespace runtime
