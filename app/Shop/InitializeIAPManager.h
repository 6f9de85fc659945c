#pragma once
#include "common/Loading/InitializationModule.h"

namespace Snorb {

// Connects to the store, without waiting for it.
class InitializeIAPManager : public InitializationModule {
    DESCRIBED(InitializeIAPManager, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;
};

}
