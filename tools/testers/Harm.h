#pragma once
#include "common/Namespaces.h"

#include <cstdint>
#include <string>

namespace Snorb {

// The ways in which something that was kept or sent may be wrong.
enum class Harm {
    // To the whole of it.
    Missing,
    WrongKind, // a number for a text, and a text for a number
    Empty,
    Garbage,
    Cut,
    OtherShape, // a list for an object, and an object for a list
    Hollow,     // an object without members
    // To everything of its kind within it, also within the JSON that a text holds.
    NullMembers,
    NullItems,
    NullValues,
    WrongValues,
    EmptyLists,
    Negative, // dates go to the year 1
    Zero,
    Huge, // and to 9999
    // Some values within it, by chance, become others of their kind: one that switches a feature off would hide the rest.
    Scattered,
    // To a server's answer alone.
    Refused,
    Unauthorised,
    ServerError,
};

// The text after that harm; the same text where the harm finds nothing to hurt.
std::string Spoil(const std::string& text, Harm harm, uint64_t seed);

}
