/*
 * Holds the empty description of the component that names the server.
 */
#include "server_client/Handler/NakamaKeyReference.h"

#include "engine/Core/Describe.h"

namespace QuorNakama {

DESCRIBE(NakamaKeyReference) {}

}
