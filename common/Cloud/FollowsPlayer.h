#pragma once
#include "common/Cloud/Merging.h"
#include "engine/Core/Event.h"

namespace Common {

// The small values of the device store that follow the player to his other computers: they travel in his main record.
// A Kept value says so by its merge rule. This is for keys that are made elsewhere:
//   static const FollowsPlayer freeForAWhile{MergeRule::Higher, {"INFINITE_BOOST_END_TIME*"}};
// One that ends with * stands for all that begin so. A text may hold JSON, and is then put together as such.
class FollowsPlayer {
public:
    FollowsPlayer(MergeRule rule, std::initializer_list<std::string_view> keys);

    // All that this computer has, by key.
    static Json Gather();
    // Takes them over, with those of a later game, and tells those who hold some in memory.
    static void Restore(const Json& values);
    static Event<>& Arrived() { return *_arrived; }

    // The rule of a key; none for one that does not travel.
    static std::optional<MergeRule> RuleOf(std::string_view key);

private:
    static inline AppStatic<Event<>> _arrived;
};

}
