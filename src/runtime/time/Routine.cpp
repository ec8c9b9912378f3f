/*
 * Keeps suspended coroutines in one list and resumes each when its wait is over. The first wait
 * enters a routine in the list through Suspend; from then on Resume, run by Frame and again by
 * FrameEnd, counts down its time or asks its condition and continues it. Stopping just sets a
 * flag, and Resume or DropStopped destroys the coroutine later. One that finishes without waiting
 * is not entered and frees itself.
 */
#include "runtime/time/Routine.h"

#include <new>
#include <vector>

#include "runtime/scene/Component.h"
#include "runtime/scene/Guard.h"

namespace runtime {

using Promise = Routine::promise_type;

// All routines that have waited at least once, in the order in which they began. Entries of ended ones are null.
static std::vector<Promise*> listed;

// Memory of ended routines, by size, so that a battle that fires volleys allocates nothing.
static constexpr size_t kBlock = 64, kSizes = 32;
// Rounds up to whole blocks: 200 bytes give (200 + 63) / 64 = 4, the list for pieces of 256 bytes.
static std::vector<void*>& Spare(size_t size) {
    static auto* spare = new std::vector<void*>[kSizes];
    return spare[(size + kBlock - 1) / kBlock];
}

void* Promise::operator new(size_t size) {
    if (size > kBlock * (kSizes - 1)) return ::operator new(size);
    auto& spare = Spare(size);
    if (spare.empty()) return ::operator new((size + kBlock - 1) / kBlock * kBlock);
    void* memory = spare.back();
    spare.pop_back();
    return memory;
}

// Must use the same limit and rounding as operator new, or a piece would land in a list whose
// users expect more room.
void Promise::operator delete(void* memory, size_t size) {
    if (size > kBlock * (kSizes - 1))
        ::operator delete(memory);
    else
        Spare(size).push_back(memory);
}

// Numbers start at 1, so the 0 of a default Routine matches none.
void Promise::Begin() {
    static unsigned long last = 0;
    number = ++last;
}

Promise::~promise_type() {
    if (listed && owner) --owner->object().waiting;
}

void Promise::unhandled_exception() const { ReportException(owner, "routine"); }

void Promise::Suspend(std::coroutine_handle<promise_type> self) {
    handle = self;
    frame = Clock::FrameCount();
    if (listed) return;
    listed = true;
    if (owner) {
        ++owner->object().waiting;
        // Started on an object that sleeps, or by a component at its end: it ends before it resumes.
        if (!owner->object().IsActive() || owner->IsDestroyed()) stopped = true;
    }
    runtime::listed.push_back(this);
}

void Routine::Resume(bool endOfFrame) {
    // Routines that begin to wait meanwhile are appended behind `count` and left for a later pass;
    // an index survives the growth of the vector.
    const size_t count = listed.size();
    for (size_t i = 0; i < count; ++i) {
        Promise* promise = listed[i];
        if (!promise) continue;
        if (!promise->stopped) {
            const bool atEnd = promise->waitingFor == Promise::Kind::End;
            if (atEnd != endOfFrame || (!atEnd && promise->frame == Clock::FrameCount())) continue;
            // Seconds{0.05} at 0.02 a frame leaves 0.03, 0.01, then -0.01, and resumes in the
            // third frame.
            if (promise->waitingFor == Promise::Kind::Game) promise->left -= Clock::DeltaTime();
            if (promise->waitingFor == Promise::Kind::Real) promise->left -= Clock::UnscaledDeltaTime();
            if (promise->left > 0) continue;
            if (promise->waitingFor == Promise::Kind::Condition) {
                bool holds = false;
                Guard(promise->owner, "condition of a routine", [&] { holds = promise->holds(); });
                if (!holds || promise->stopped) continue;  // asking may have ended it
            }
            promise->handle.resume();
        }
        // Destroys what has finished or was stopped, even by itself while it ran. The entry is
        // cleared first and erased later, so indexes stay valid.
        if (!promise->stopped && !promise->handle.done()) continue;
        listed[i] = nullptr;
        promise->handle.destroy();
    }
    if (endOfFrame) std::erase(listed, nullptr);
}

void Routine::Frame() { Resume(false); }
void Routine::FrameEnd() { Resume(true); }

void Routine::DropStopped() {
    for (Promise*& promise : listed) {
        if (!promise || !promise->stopped) continue;
        const auto handle = promise->handle;
        promise = nullptr;
        handle.destroy();
    }
}

Promise* Routine::Find(unsigned long number) {
    for (Promise* promise : listed)
        if (promise && promise->number == number && !promise->stopped) return promise;
    return nullptr;
}

void Routine::Stop() {
    if (Promise* promise = Find(number)) promise->stopped = true;
}

bool Routine::IsRunning() const { return number && Find(number); }

void Routine::StopAll(const Component& owner) {
    for (Promise* promise : listed)
        if (promise && promise->owner == &owner) promise->stopped = true;
}

void Routine::StopAll(const SceneObject& object) {
    for (Promise* promise : listed)
        if (promise && promise->owner && promise->owner->object().IsChildOf(object)) promise->stopped = true;
}

}  // namespace runtime
