// Which components take part in a frame, and in which order: by the order number of their class, then as they were
// made, however often they were switched off and on since. Whoever joins during a frame takes its first step in the
// next one.
#pragma once

namespace runtime {

class Component;

class Schedule {
public:
    enum Phase { Fixed, Frame, Late };

    static void Join(Component& component);
    static void Rest(Component& component);
    static void Forget(Component& component);  // it is destroyed

    static void BeginFrame();  // started hooks of all that joined since the last one
    static void Run(Phase phase);
    static void EndFrame();
};

}  // namespace runtime
