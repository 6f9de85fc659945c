/*
 * Gives each Object a slot in one shared table and a generation, which together form its id. Free
 * slots are chained through nextFree from freeSlot, and destroying an object raises its slot's
 * generation so that old ids stop matching. Nothing here locks, so creation and destruction must
 * not run at the same time on several threads.
 */
#include "engine/Core/Object.h"

#include "engine/Core/Describe.h"

namespace Engine {

namespace {

constinit uint32_t freeSlot = 0;
constinit uint32_t capacity = 1;

}

// Slot 0 is the slot of no object.
constinit Object::Slot Object::_none;
// Set at compile time, so that static objects can be constructed before main in any order.
constinit Object::Slot* Object::_slots = &Object::_none;

void Object::Grow() {
    const uint32_t larger = capacity == 1 ? 4096 : capacity * 2;
    Slot* slots = new Slot[larger];
    std::copy_n(_slots, capacity, slots);
    // The first table is the static _none, which did not come from new.
    if (capacity > 1) delete[] _slots;
    // Counts down so that the lowest new slot ends up at the head of the chain.
    for (uint32_t i = larger; i-- > capacity;) {
        slots[i].generation = 1;
        slots[i].nextFree = freeSlot;
        freeSlot = i;
    }
    _slots = slots;
    capacity = larger;
}

Object::Object() {
    if (freeSlot == 0) Grow();
    _slot = freeSlot;
    Slot& slot = _slots[_slot];
    freeSlot = slot.nextFree;
    _generation = slot.generation;
    slot.object = this;
}

Object::~Object() {
    Forget();
    Slot& slot = _slots[_slot];
    slot.generation++;
    if (slot.generation == 0) return; // used up: an id never comes back
    slot.nextFree = freeSlot;
    freeSlot = _slot;
}

void Object::Forget() {
    _slots[_slot].object = nullptr;
}

DESCRIBE(Object) {}

}
