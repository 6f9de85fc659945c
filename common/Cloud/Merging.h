#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Json.h"
#include "engine/Time/DateTime.h"

#include <functional>
#include <map>

namespace Common {

// In such a list each place has its own meaning.
bool IsListOfNumbers(const Json& value);
// Null where there is none.
const Json& ItemAt(const Json& list, size_t place);
// Of two dates, or else of two texts. Either may be missing.
Json Later(const Json& a, const Json& b);

// How a value becomes one that was changed on two computers since they last agreed. Where no rule is named, its kind
// decides.
enum class MergeRule {
    Amount, // what was earned and spent here is carried over. The rule of numbers
    Higher, // levels and records. The later of two dates
    Joined, // what came or went here does so there. The rule of lists, unless of numbers; a text is names between commas
    Latest, // as it was last changed here, or else there. The rule of texts and flags
    Streak, // the latest. Where both went on with it, it has the wins of both; a loss ends none that goes on elsewhere
    Places, // a list in which each place has its own meaning, or an object whose names are data and follow no rule
};

// The rules of one record. They stand beside its description.
struct MergeRules {
    std::map<std::string, MergeRule, std::less<>> members; // by name, at any depth
    // Members that only make sense together: all come from where the first is higher. Where that is a date,
    // from where a later one has come since.
    std::vector<std::vector<std::string>> groups;
    // For members whose names are only known when the game runs. May be none.
    std::optional<MergeRule> (*others)(std::string_view name) = nullptr;
};

// `before` is the last copy that both computers knew. Null, or without a member, it is unknown: then nothing is taken
// away, and of two amounts the higher one holds. Within a member that it has, a missing count was 0.
Json Merge(const Json& before, const Json& here, const Json& there, const MergeRules& rules);

}
