// Brings what a phone says to the main thread, into a frame of whoever listens. What is said after he is gone isn't
// heard.
#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

#include "services/phone/Phone.h"

namespace varnholt {

class PhoneEar {
public:
    // For notices, which may come any number of times.
    template <class... T>
    std::function<void(T...)> Always(std::function<void(T...)> hear) const {
        return [sounds = sounds, hear = std::move(hear)](T... said) {
            const std::lock_guard lock(sounds->mutex);
            sounds->waiting.push_back([hear, said...] { hear(said...); });
        };
    }
    // For the answer to a question: only the first one counts.
    PhoneCallback Once(PhoneCallback hear) const {
        const auto isAnswered = std::make_shared<std::atomic<bool>>(false);
        return [isAnswered, tell = Always(std::move(hear))](PhoneAnswer answer) {
            if (!isAnswered->exchange(true)) tell(std::move(answer));
        };
    }
    // Once a frame. What one of them raises holds up no other.
    void Listen() const;

private:
    struct Sounds {
        std::mutex mutex;
        std::vector<std::function<void()>> waiting;
    };
    std::shared_ptr<Sounds> sounds = std::make_shared<Sounds>();
};

}  // namespace varnholt
