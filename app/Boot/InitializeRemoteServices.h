#pragma once
#include "common/Loading/InitializationModule.h"

namespace Snorb {

// Puts the remote configuration in force, before any module reads it. A start without a connection does not wait for
// a new one.
class InitializeRemoteServices : public InitializationModule {
    DESCRIBED(InitializeRemoteServices, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;
};

}
