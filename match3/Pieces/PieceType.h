#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Enumeration.h"

namespace Match3 {

// What a piece is. Level files, goals and statistics spell these names.
enum class PieceType {
    NONE,
    BLUE,
    GREEN,
    YELLOW,
    RED,
    PURPLE,
    ROCKET_VERTICAL,
    ROCKET_HORIZONTAL,
    BOMB,
    HELICOPTER,
    DISCO,
    BALLOON,
    COIN,
    DUCK,
    BIGDUCK,
    VASE,
    PIGGYBANK,
    OYSTER,
    POTTEDPLANT,
    ROCKGEM,
    FROG,
    BOWTIE,
    PUMPKIN,
    POUCH,
    LANTERN,
    GUMMY_CONTAINER_VERTICAL,
    GUMMY_CONTAINER_HORIZONTAL,
    SOAP,
    TREASUREBOTTLE,
    HONEYPOT,
    POLARBEAR,
    SUPER_DISCO,
};

constexpr bool IsColorPiece(PieceType type) {
    return type >= PieceType::BLUE && type <= PieceType::PURPLE;
}
constexpr bool IsDiscoType(PieceType type) {
    return type == PieceType::DISCO || type == PieceType::SUPER_DISCO;
}
constexpr bool IsPowerup(PieceType type) {
    return (type >= PieceType::ROCKET_VERTICAL && type <= PieceType::DISCO) || type == PieceType::SUPER_DISCO;
}
// Everything in the pieces' layer that is neither a colour nor a powerup; coins count.
constexpr bool IsObstaclePiece(PieceType type) {
    return type > PieceType::DISCO && type != PieceType::SUPER_DISCO;
}
// Those that cover more than one tile.
constexpr bool IsLargePiece(PieceType type) {
    return type == PieceType::BIGDUCK || type == PieceType::POLARBEAR ||
           type == PieceType::GUMMY_CONTAINER_VERTICAL || type == PieceType::GUMMY_CONTAINER_HORIZONTAL;
}
// Those whose matches fly to the goal display.
constexpr bool IsFlyingGoalPiece(PieceType type) {
    return IsColorPiece(type) || type == PieceType::BOWTIE || type == PieceType::SOAP;
}

}
