#pragma once
#include "common/Loading/InitializationModule.h"

namespace Snorb {

// Starts every analytics service, for a player who may be counted, and reports the start of the session.
class InitializeAnalytics : public InitializationModule {
    DESCRIBED(InitializeAnalytics, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;

private:
    static std::string InitializeZorvathAnalytics(); // answers the player's id
    static void SendInstallEvent();
};

}
