/*
 * Registers CommandWithBooleanResult with the engine, without any fields.
 */
#include "app/Boot/Command.h"

#include "engine/Core/Describe.h"

namespace Snorb {

DESCRIBE(CommandWithBooleanResult) {}

}
