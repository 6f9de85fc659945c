#pragma once
#include "common/Events/EventManager.h"
#include "engine/Core/Json.h"

namespace Common {

// An event manager with the game's tables and the test's own events, in place of one that is there.
class TestEvents {
public:
    // Definitions that run from an hour ago for three days. The id of a collection event is its goal, and step n
    // pays (n + 1) * 100 coins.
    static Json Event(std::string type, std::string id);
    static Json Collection(std::string goal, std::vector<int> stepGoals);
    static Json Pass(int extraMaxLives);
    static Json Steps(std::vector<int> stepGoals);
    // With the members of that text in place of its own.
    static Json With(Json definition, std::string_view members);

    // Initialized: the events have yet to start.
    static EventManager& Make(const std::vector<Json>& definitions);
    // The player has begun them.
    static EventManager& Running(const std::vector<Json>& definitions);
    // And a level has started.
    static EventManager& InLevel(const std::vector<Json>& definitions);
};

}
