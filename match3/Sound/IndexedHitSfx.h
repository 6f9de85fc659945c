#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Object.h"

#include <string>

namespace Match3 {

// The sound of an obstacle's n-th hit, where that has one of its own.
struct IndexedHitSfx {
    RECORD(IndexedHitSfx)
    int HitIndex = 0;
    std::string HitSfxName;
};

}
