#pragma once
#include "common/Namespaces.h"

namespace Common {

// Moves that were paid for when no level could take them. The next one that runs out of moves goes on with them.
struct PaidMoves {
    static void Keep(int moves);
    static int Take(); // all of them, once
};

}
