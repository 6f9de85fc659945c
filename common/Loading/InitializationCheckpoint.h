#pragma once
#include "common/Loading/InitializationModule.h"

namespace Common {

// A module that does nothing: a name for "all of these are loaded" on which others can depend.
class InitializationCheckpoint : public InitializationModule {
    DESCRIBED(InitializationCheckpoint, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;
};

}
