#pragma once
#include "common/Loading/InitializationModule.h"
#include "server_client/Namespaces.h"

namespace QuorNakama {
class NakamaKeyReference;
}

namespace Snorb {

// Reads whether data may be collected, as it was settled in an earlier run.
class InitializeDataCollection : public InitializationModule {
    DESCRIBED(InitializeDataCollection, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;
};

// Settles it. A player who has not won a level yet is asked for the date of birth, and the boot waits for the answer.
class InitializeAgeVerification : public InitializationModule {
    DESCRIBED(InitializeAgeVerification, InitializationModule)
public:
    static constexpr bool RequireAgeVerificationOnFirstLoad = true;

protected:
    Task<Result> InitializeInternal() override;

private:
    Ref<NakamaKeyReference> _keyReference;
};

}
