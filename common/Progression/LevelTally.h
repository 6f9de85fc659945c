#pragma once
#include "common/Namespaces.h"

#include <map>
#include <string>
#include <string_view>

namespace Common {

// What the player has done in levels since the main menu last counted it, by the names of the stats. Unlike the
// StatsCache, which knows one try, it outlasts all of them, and a game that ends in the middle of one.
class LevelTally {
public:
    static void Add(std::string_view stat, int amount);
    static std::map<std::string, int> Take(); // once
};

}
