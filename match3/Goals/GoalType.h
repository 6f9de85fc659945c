#pragma once
#include "match3/Obstacles/ObstacleType.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {

// What a level asks for. Level files hold the numbers, counters the names. Each obstacle that names its kind by
// AddObstacleType is one more, which level files call by its name.
enum class GoalType {
    NONE,
    TOTAL_GEMS,
    GEMS_BLUE,
    GEMS_RED,
    GEMS_YELLOW,
    GEMS_PURPLE,
    GEMS_GREEN,
    GRASS,
    CRATE,
    BALLOON,
    CUPBOARD,
    MAILBOX,
    COIN,
    BUBBLE,
    POTIONS,
    DUCK,
    BIGDUCK,
    VASE,
    OWLSTATUE,
    BUSH,
    HONEY,
    SAFE,
    ICEMACHINE,
    PIGGYBANK,
    OYSTER,
    POTTEDPLANT,
    DYNAMITEBOX,
    TEACUPSHELF,
    BIRDHOUSE,
    ROCKGEM,
    SOIL,
    LIGHTBULB,
    FROG,
    STEELPIPE,
    COOKIEJAR,
    BOWTIE,
    PUMPKIN,
    LANTERN,
    BOWLINGBOX,
    ROOFTILE,
    CRATE_GUMMY,
    UFO_LAUNCHER,
    JELLY,
    SOAP,
    MOLEBOX,
    TREASUREMAP,
    HONEYPOT,
    POLARBEAR,
};

}

template <>
const Engine::Enumeration& Engine::EnumerationOf<Match3::GoalType>();
