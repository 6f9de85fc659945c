/*
 * Keeps two stored counts: moves waiting for a level, and moves lent but not yet used. Use drops
 * the second, while KeepUnused adds it back to the first.
 */
#include "common/Progression/PaidMoves.h"

#include "common/Values/Kept.h"

namespace Common {

static const Kept<int> Moves{"PAID_MOVES", MergeRule::Amount};
static const Kept<int> Unused{"PAID_MOVES_UNUSED"};

void PaidMoves::Keep(int moves) {
    if (moves > 0) Moves.Add(moves);
}

int PaidMoves::Take() {
    const int moves = Moves.Get();
    if (moves > 0) Moves.Set(0);
    return moves;
}

void PaidMoves::Lend(int moves) {
    if (moves > 0) Unused.Add(moves);
}

void PaidMoves::Use() {
    Unused.Delete();
}

void PaidMoves::KeepUnused() {
    Keep(Unused.Take());
}

}
