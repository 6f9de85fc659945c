/*
 * Turns a piece's record into one short line of text.
 */
#include "match3/Pieces/PieceInfo.h"

namespace Match3 {

std::string PieceInfo::Print() const {
    return std::string(NameOf(PieceType)) + "," + std::string(NameOf(ColorType)) + "," +
           std::to_string(StartState);
}

}
