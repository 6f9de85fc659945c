#include "common/Progression/PaidMoves.h"

#include "common/Progression/ProgressionHandler.h"
#include "common/Values/Kept.h"

namespace Common {

static const Kept<int> Moves{"PAID_MOVES", MergeRule::Amount};
static const Kept<int> Unused{"PAID_MOVES_UNUSED"};
static const Kept<std::map<int, int>> UnusedBoosts{"PAID_BOOSTS_UNUSED"}; // by number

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

void PaidMoves::LendBoosts(int boostNum, int amount) {
    std::map<int, int> boosts = UnusedBoosts.Get();
    boosts[boostNum] += amount;
    UnusedBoosts.Set(boosts);
}

void PaidMoves::Use() {
    Unused.Delete();
    UnusedBoosts.Delete();
}

void PaidMoves::KeepUnused() {
    Keep(Unused.Take());
    for (const auto& [boostNum, amount] : UnusedBoosts.Take())
        ProgressionHandler::Instance()->UpdateBoost(boostNum, amount, "gameplay", "level_continue", "", "");
}

}
