/*
 * Hands out the connected phone, and runs on the listener's thread what other threads have queued
 * in a PhoneEar.
 */
#include "services/phone/Phone.h"

#include "runtime/base/Log.h"
#include "services/phone/PhoneEar.h"

namespace varnholt {

Phone& Phone::Instance() {
    if (!connected) throw std::logic_error("no phone is connected");
    return *connected;
}

void PhoneEar::Listen() const {
    std::vector<std::function<void()>> heard;
    {
        // The lock covers the swap alone, so a sound may queue another without deadlock; that one
        // waits for the next Listen.
        const std::lock_guard lock(sounds->mutex);
        heard.swap(sounds->waiting);
    }
    for (const auto& sound : heard) try {
            sound();
        } catch (const std::exception& error) {
            runtime::Log::Error(error.what());
        }
}

}  // namespace varnholt
