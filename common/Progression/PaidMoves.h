#pragma once
#include "common/Namespaces.h"

namespace Common {

// Moves that were paid for when no level could take them. The next one that runs out of moves goes on with them.
struct PaidMoves {
    static void Keep(int moves);
    static int Take(); // all of them, once

    // A level has got them. If it ends before the next move or powerup, they are kept again.
    static void Lend(int moves);
    static void Use();
    static void KeepUnused();
};

}
