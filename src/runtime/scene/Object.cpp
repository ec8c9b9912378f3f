/*
 * Gives each object a slot in a shared table of numbers; the object counts as alive while its own
 * number matches the slot's.
 */
#include "runtime/scene/Object.h"

#include <vector>

namespace runtime {

unsigned* Object::lives = nullptr;

// Never released: objects of other files may outlive any static here.
static std::vector<unsigned>& Lives() {
    static auto* all = new std::vector<unsigned>;
    return *all;
}
static std::vector<unsigned>& FreeSlots() {
    static auto* all = new std::vector<unsigned>;
    return *all;
}

Object::Object() {
    static int lastId = 0;
    id = ++lastId;
    if (FreeSlots().empty()) {
        slot = unsigned(Lives().size());
        Lives().push_back(0);
        // Growing the vector may move its numbers, so the shared pointer is fetched anew.
        lives = Lives().data();
    } else {
        slot = FreeSlots().back();
        FreeSlots().pop_back();
    }
    life = lives[slot];
}

Object::~Object() {
    EndLife();
    FreeSlots().push_back(slot);
}

void Object::EndLife() {
    // Counts once: life 4 makes the slot 5, a second call sees 5 against 4 and leaves it, and the
    // slot's next object starts with 5.
    if (!IsDestroyed()) ++lives[slot];
}

}  // namespace runtime
