#pragma once
#include "common/Loading/InitializationModule.h"
#include "engine/Scene/SceneObject.h"

namespace Common {

// A module that copies a template into the scene, mostly that of a manager, and is done when the copy's
// InitializableSceneComponent is.
class InitializationTemplate : public InitializationModule {
    DESCRIBED(InitializationTemplate, InitializationModule)
protected:
    Task<Result> InitializeInternal() override;

private:
    Ref<SceneObject> _template, _instance;
};

}
