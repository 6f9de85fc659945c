#pragma once
#include "common/Loading/InitializationModule.h"

namespace Snorb {

// Asks the game server for the gifts that wait for the player. The start does not wait long for them.
class InitializeAdminRewards : public InitializationModule {
    DESCRIBED(InitializeAdminRewards, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;
};

}
