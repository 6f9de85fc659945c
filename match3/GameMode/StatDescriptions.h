/*
 * Gives the names for level statistics, some fixed and some built from a piece type. Writers and
 * readers must build them here, or they count under different names.
 */
#pragma once
#include "match3/Pieces/PieceType.h"

#include <string>

namespace Match3 {

// The names under which a level counts what happened in it.
struct StatDescriptions {
    static constexpr std::string_view MATCH3_LEVELS_COMPLETED = "MATCH3_LEVELS_COMPLETED";
    // Matches the three codes of Match3BoostManager::BoosterCode, 1 to 3.
    static constexpr int NUM_TYPES_OF_BOOSTS = 3;
    static constexpr std::string_view FREE_COINS_FOR_EXTRA_MOVES_NAME = "FreeCoinsForExtraMoves";
    static constexpr std::string_view FREE_COINS_FOR_EXTRA_MOVES_VIEW_COUNT =
        "FREE_COINS_FOR_EXTRA_MOVES_VIEW_COUNT";
    static constexpr std::string_view COLLECTION_MULTIPLIER = "COLLECTION_MULTIPLIER";

    static std::string GetPieceMatchedStat(PieceType type) {
        return "PIECE_MATCHED_" + std::string(NameOf(type));
    }
    // Each type counts apart: a BOMB goes under POWERUP_CREATED_BOMB.
    static std::string GetPowerupCreatedStat(PieceType type) {
        return "POWERUP_CREATED_" + std::string(NameOf(type));
    }
};

}
