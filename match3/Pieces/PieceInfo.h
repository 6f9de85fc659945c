#pragma once
#include "engine/Core/Object.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {

// What a piece is to become: its type, and for types that come in colours the colour. Start state and details
// mean something to the type's variant alone. Spawn lists share their records, so they are held by pointer.
struct PieceInfo {
    Match3::PieceType PieceType = Match3::PieceType::NONE;
    Match3::PieceType ColorType = Match3::PieceType::NONE;
    int StartState = 0;
    std::vector<std::string> ExtraDetails;

    PieceInfo() = default;
    PieceInfo(Match3::PieceType type, Match3::PieceType color, int startState = 0,
              std::vector<std::string> extraDetails = {})
        : PieceType(type), ColorType(color), StartState(startState), ExtraDetails(std::move(extraDetails)) {}

    // Only type and colour count.
    bool operator==(const PieceInfo& other) const {
        return PieceType == other.PieceType && ColorType == other.ColorType;
    }
    // "COIN,RED,0"
    std::string Print() const;
};

using PieceInfoPtr = std::shared_ptr<PieceInfo>;

}
