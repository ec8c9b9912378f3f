#pragma once

#include <stdexcept>
#include <string>

#include "runtime/scene/ComponentType.h"

namespace varnholt {

// The base of an interface that a lower room asks and a higher room answers: `class Clock : public
// Provided<Clock>`. The implementation made last is the one that is used, until it goes; the game has one, a
// test may put its own before it.
template <class T>
class Provided {
public:
    Provided(const Provided&) = delete;
    static T& Instance() {
        if (!last) throw std::logic_error("nobody provides " + std::string(runtime::NameOf<T>()));
        return static_cast<T&>(*last);
    }
    static T* Existing() { return static_cast<T*>(last); }

protected:
    Provided() : earlier(last) { last = this; }
    virtual ~Provided() { last = earlier; }

private:
    static inline Provided* last = nullptr;
    Provided* earlier;
};

}  // namespace varnholt
