/*
 * Checks what an event does when its listeners change, lose their owner or destroy the event
 * during a call.
 */
#include "engine/Core/Event.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct Listener : Object {
    std::string heard;
    void Hear(int value) { heard += std::to_string(value); }
};

}

TEST(Event, ListenersAreCalledOverACopyInOrder) {
    Event<int> event;
    std::string calls;
    ListenerId second = 0;
    // The first call runs over a copy, so b is still heard after its removal and c is not yet:
    // "ab". The second gives "ac"; the c added during it has to wait.
    event.Add([&](int) {
        calls += "a";
        event.Remove(second);
        event.Add([&](int) { calls += "c"; });
    });
    second = event.Add([&](int) { calls += "b"; });
    event(1);
    EXPECT_EQ(calls, "ab");
    calls.clear();
    event(1);
    EXPECT_EQ(calls, "ac");
}

TEST(Event, AListenerWhoseOwnerIsGoneIsSkipped) {
    Event<int> event;
    auto gone = std::make_unique<Listener>();
    Listener stays;
    event.Add(gone.get(), &Listener::Hear);
    event.Add(&stays, &Listener::Hear);
    event.Add(&stays, &Listener::Hear);
    gone = nullptr;
    event(1);
    // Removes one of the two equal entries, so 1 is heard twice and 2 once.
    event.Remove(&stays, &Listener::Hear);
    event(2);
    EXPECT_EQ(stays.heard, "112");
}

TEST(Event, ListenersThatAreGoneDoNotPileUp) {
    Event<> event;
    const auto held = std::make_shared<int>();
    // The temporary owner dies at the end of the statement, so adding has to clear out dead
    // listeners, or held would be shared about a thousand times.
    for (int i = 0; i < 1000; i++) event.Add(Listener(), [held] {});
    EXPECT_LT(held.use_count(), 10);
}

TEST(Event, MayDestroyItselfWhileItCalls) {
    auto event = std::make_unique<Event<>>();
    int calls = 0;
    event->Add([&] { event = nullptr; });
    event->Add([&] { calls++; });
    (*event)();
    EXPECT_EQ(calls, 1);
}
