#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Object.h"

#include <string>
#include <vector>

namespace Match3 {

// Boosts that come with more moves.
struct ContinueBoosterInfo {
    RECORD(ContinueBoosterInfo)
    std::string Name;
    int NumKey = 0; // the boost's number
    int Amount = 0;
};

// What going on with a lost level costs and brings. Each further time in the same attempt has a record of its
// own.
struct ContinueData {
    RECORD(ContinueData)
    int Cost = 0; // coins
    std::vector<ContinueBoosterInfo> BoostersToSpawn;
};

}
