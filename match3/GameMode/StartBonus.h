#pragma once
#include "engine/Scene/Component.h"
#include "match3/Pieces/PieceType.h"

namespace Match3 {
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
// Turns the piece of the chosen tile into that powerup, or another one where a move has meanwhile taken it. It waits
// while everything moves; on a board without any piece for it nothing comes. A rocket points either way.
Routine GivePowerup(Ref<Tile> chosen, PieceType type, Object& source, int index);

}
