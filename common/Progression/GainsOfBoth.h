#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Json.h"

namespace Common {

// For a merge: `here`, with what each of two computers has given since `before`, where of both values only one would hold.
// Two gifts of endless lives last as long as both together, and a streak that both went on with has the wins of both.
Json WithGainsOfBoth(const Json& before, const Json& here, const Json& there, std::string_view streak);

}
