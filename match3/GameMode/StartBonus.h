#pragma once
#include "engine/Scene/Component.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {
class Piece;
class Tile;
}

// What boosts and the gifts of a win streak have in common: while the player waits, they turn ordinary pieces into
// powerups.
namespace Match3::StartBonus {

void PausePlay();
void ResumePlay();
Routine UntilBoardRests(const Component& waiting);

// A disco ball is a super one while that is active.
PieceType Upgraded(PieceType type);
// The chosen tile, or another one where a move has meanwhile taken its piece; none on a board without any.
Tile* FindPlace(Tile* chosen);
// With its sound. A rocket points either way.
void Transform(Piece& piece, PieceType type, Object& source, int index);

}
