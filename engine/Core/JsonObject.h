#pragma once
#include "engine/Core/Json.h"

namespace Engine {

// An object whose members are known to have names of their own. Json::Set looks for each name among all that are there,
// which takes long in a large object.
Json JsonObjectOf(std::vector<Json::Member> members);

}
