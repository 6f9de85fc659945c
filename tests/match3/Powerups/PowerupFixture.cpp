/*
 * Gives the Wall obstacle its DESCRIBE definition, with an empty body.
 */
#include "tests/match3/Powerups/PowerupFixture.h"

#include "engine/Core/Describe.h"

namespace Match3 {

DESCRIBE(Wall) {}

}
