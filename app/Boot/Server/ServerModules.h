#pragma once
#include "common/Loading/InitializationTemplate.h"

// The start-up modules that bring the game to its server and its progress from there. None of them fails for want of a
// connection, and all but the first skip their work where no data may be collected.
namespace Snorb {

// Starts the watcher of the connection, and waits for its first answer.
class InitializeConnectionCheck : public InitializationTemplate {
    DESCRIBED(InitializeConnectionCheck, InitializationTemplate)
protected:
    Task<Result> InitializeInternal() override;
};

// Makes the handler, which does not connect yet: the owners of records subscribe first.
class InitializeNakamaHandlerTemplate : public InitializationModule {
    DESCRIBED(InitializeNakamaHandlerTemplate, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;

private:
    Ref<SceneObject> _nakamaHandlerTemplate, _nakamaHandlerInstance;
};

// Subscribes the player's progress to the cloud save.
class InitializeCloudSubscription : public InitializationModule {
    DESCRIBED(InitializeCloudSubscription, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;
};

// Connects, signs in and loads the records of all subscribers.
class InitializeCloudServices : public InitializationModule {
    DESCRIBED(InitializeCloudServices, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;
};

// Waits for that load, and then loads the progress once more.
class InitializeDataLoad : public InitializationModule {
    DESCRIBED(InitializeDataLoad, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;
};

}
