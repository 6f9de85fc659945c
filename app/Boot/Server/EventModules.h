#pragma once
#include "common/Loading/InitializationModule.h"
#include "engine/Scene/SceneObject.h"

namespace Snorb {

// Makes the manager of the live events, which subscribes to the cloud save as it starts. A player of whom no data may
// be collected gets the one that needs no server.
class InitializeEventManagerTemplate : public InitializationModule {
    DESCRIBED(InitializeEventManagerTemplate, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;

private:
    Ref<SceneObject> _eventManagerTemplate, _eventManagerTemplateOfflineMode, _eventManagerInstance;
};

// Brings it the latest definitions of events: they name the records that the first load asks for.
class InitializeEventManager : public InitializationModule {
    DESCRIBED(InitializeEventManager, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;
};

}
