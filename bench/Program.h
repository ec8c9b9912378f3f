// The whole program as a player has it who owns everything, in a folder of its own that goes with it.
#pragma once

#include "runtime/base/Log.h"
#include "runtime/scene/Scenes.h"

namespace varnholt {

class Program {
public:
    enum class Picture { None, Drawn };
    explicit Program(Picture picture);
    ~Program();

    static void OwnEverything();
    static void Frames(int count);  // of 1/60 s

private:
    const runtime::Log::Listener silence{[](runtime::Log::Level, std::string_view) {}};
};

}  // namespace varnholt
