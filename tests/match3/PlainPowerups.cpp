/*
 * Gives both test components their DESCRIBE definitions, with empty bodies.
 */
#include "tests/match3/PlainPowerups.h"

namespace Match3 {

DESCRIBE(PlainBlast) {}
DESCRIBE(PlainPowerups) {}

}
