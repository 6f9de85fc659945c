#include "common/Progression/PaidMoves.h"

#include "common/Cloud/FollowsPlayer.h"
#include "common/Values/Sums.h"
#include "engine/Store/DeviceStore.h"

namespace Common {

constexpr const char* PaidMovesKey = "PAID_MOVES";
static const FollowsPlayer paidMoves{MergeRule::Amount, {PaidMovesKey}};

void PaidMoves::Keep(int moves) {
    if (moves > 0)
        DeviceStore::SetInt(PaidMovesKey, SaturatedSum(DeviceStore::GetCount(PaidMovesKey), moves));
}

int PaidMoves::Take() {
    const int moves = DeviceStore::GetCount(PaidMovesKey);
    if (moves > 0) DeviceStore::SetInt(PaidMovesKey, 0);
    return moves;
}

}
