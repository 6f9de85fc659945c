#pragma once
#include "common/Loading/InitializationModule.h"

namespace Snorb {

// Asks the game server for the gifts that wait for the player. Without the server they wait for the next start.
class InitializeAdminRewards : public InitializationModule {
    DESCRIBED(InitializeAdminRewards, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;
};

}
