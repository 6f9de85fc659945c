#pragma once
#include "common/Namespaces.h"

namespace Snorb {

// Where a Snorbel is to be had. Numbers and names are stored.
enum class CharacterSource {
    All,
    AreaClaw,
    LtsPool, // the limited-time store
    SeasonClaw,
    LastChance,
    PermanentStore,
};

// How a paid pull of any claw machine went with the magnet.
enum class AreaPullType { Normal, MagnetFail, MagnetSuccess };

class CharacterSourceExtensions {
public:
    static constexpr bool CanBeMagnetized(CharacterSource source) {
        return source == CharacterSource::AreaClaw || source == CharacterSource::SeasonClaw ||
               source == CharacterSource::LastChance;
    }
};

}
