#include "common/Progression/PaidMoves.h"

#include "common/Values/Kept.h"

namespace Common {

static const Kept<int> Moves{"PAID_MOVES", MergeRule::Amount};

void PaidMoves::Keep(int moves) {
    if (moves > 0) Moves.Add(moves);
}

int PaidMoves::Take() {
    const int moves = Moves.Get();
    if (moves > 0) Moves.Set(0);
    return moves;
}

}
