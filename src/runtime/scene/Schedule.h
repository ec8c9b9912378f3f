// Which components take part in a frame, and in which order: by the order number of their class, then as they
// became active. Whoever joins during a frame takes its first step in the next one.
#pragma once

#include <vector>

namespace runtime {

class Component;

class Schedule {
public:
    enum Phase { Fixed, Frame, Late };

    static void Add(Component& component);
    static void Remove(Component& component);

    static void BeginFrame();  // started hooks of all that joined since; then the lists are fixed for this frame
    static void Run(Phase phase);
    static void EndFrame();
    static Component* Current() { return current; }  // whose step is running

private:
    static inline Component* current = nullptr;
};

}  // namespace runtime
