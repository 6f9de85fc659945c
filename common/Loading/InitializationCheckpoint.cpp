/*
 * Finishes at once with Initialized, so its dependencies alone decide when it's done.
 */
#include "common/Loading/InitializationCheckpoint.h"

#include "engine/Core/Describe.h"

namespace Common {

Task<InitializationModule::Result> InitializationCheckpoint::InitializeInternal() {
    co_return Result::Initialized;
}

DESCRIBE(InitializationCheckpoint) {}

}
