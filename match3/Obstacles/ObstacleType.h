#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Enumeration.h"

namespace Match3 {

// What stands on or under the pieces. Level files spell these names.
enum class ObstacleType {
    NONE,
    GRASS,
    CRATE,
    CRATE_2,
    CRATE_3,
    CRATE_4,
    CUPBOARD,
    GRASS_2,
    MAILBOX,
    BUBBLE,
    POTIONS,
    OWLSTATUE,
    BUSH,
    HONEY,
    SAFE,
    ICEMACHINE,
    HELPER,
    CURTAIN,
    MAGICHAT,
    DYNAMITEBOX,
    TEACUPSHELF,
    TEACUPHELPER,
    BIRDHOUSE,
    SOIL,
    SOILHELPER,
    DRILL,
    LIGHTBULB,
    STEELPIPE,
    COOKIEJAR,
    CAULDRON,
    CHAIN,
    BOWLINGBOX,
    ROOFTILE,
    SEEDBOX,
    GUMMYMAKER,
    GUMMY_CRATE,
    UFOLAUNCHER,
    JELLY,
    MOLEBOX,
    TREASUREMAP,
    TREASUREMAPHELPER,
    HONEYPOT,
};

// A kind that no other source speaks of needs no line above, where it would have the whole board compiled anew: a
// constant in its own source begins with this. It is a goal of the same name, too. Its numbers may change with every
// build.
ObstacleType AddObstacleType(std::string_view name);

enum class ObstacleLayer {
    NONE,   // in the piece's place
    BOTTOM, // under the piece
    TOP,    // over the piece
};

enum class DamageStates { NONE, HIT, MATCH };

}

template <>
const Engine::Enumeration& Engine::EnumerationOf<Match3::ObstacleType>();
