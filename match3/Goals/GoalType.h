#pragma once
#include "match3/Obstacles/ObstacleType.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {

// What a level asks for. Level files hold the numbers, counters the names.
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
