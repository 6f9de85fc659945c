/*
 * Supplies the description that Blocker declares, without any entries.
 */
#include "tests/match3/Blocker.h"

#include "engine/Core/Describe.h"

namespace Match3 {

DESCRIBE(Blocker) {}

}
