/*
 * Registers the section "local.server" under the global object that the server's code reads, and
 * describes its fields by member pointer, so a new setting needs a line here as well as in the
 * struct.
 */
#include "local/Server/BuiltInServerSettings.h"

#include "engine/Core/Describe.h"

namespace Local {

SETTINGS_SECTION(BuiltInServerSettings, builtInServerSettings, "local.server");

DESCRIBE(BuiltInServerSettings) {
    Field<&Self::file>();
    Field<&Self::port>();
    Field<&Self::serverKey>();
    Field<&Self::httpKey>();
    Field<&Self::tokenSeconds>();
    Field<&Self::refreshTokenSeconds>();
    Field<&Self::delayMs>();
    Field<&Self::only>();
    Field<&Self::offline>();
    Field<&Self::hangs>();
    Field<&Self::loseRequests>();
    Field<&Self::loseAnswers>();
    Field<&Self::failAnswers>();
}

}
