/*
 * Gives the four test hitters their descriptions, with nothing listed inside.
 */
#include "tests/match3/HitSources.h"

#include "engine/Core/Describe.h"

namespace Match3 {

DESCRIBE(TestPowerup) {}
DESCRIBE(TestHelicopter) {}
DESCRIBE(TestRocket) {}
DESCRIBE(TestHammer) {}

}
