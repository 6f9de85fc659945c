#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Object.h"

#include <string>
#include <vector>

namespace Snorb {

// A letter of a blocked word, and what people write in its place.
struct SwappableCharacter {
    RECORD(SwappableCharacter)
    std::string Character;
    std::vector<std::string> Swappables;
};

}
