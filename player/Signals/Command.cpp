/*
 * Registers the boolean command's base type, which has no fields to describe.
 */
#include "player/Signals/Command.h"

#include "engine/Core/Describe.h"

namespace Snorb {

DESCRIBE(CommandWithBooleanResult) {}

}
