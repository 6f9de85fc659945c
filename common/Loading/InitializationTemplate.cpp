/*
 * Puts a copy of the template into the scene, waits a frame and then polls its component each
 * frame; a copy without such a component counts as initialized after that first frame.
 */
#include "common/Loading/InitializationTemplate.h"

#include "common/Singletons/InitializableSceneComponent.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"

namespace Common {

Task<InitializationModule::Result> InitializationTemplate::InitializeInternal() {
    if (!_template) throw std::runtime_error("It has no template");
    // On a rerun the former copy goes first, or two would stand side by side.
    if (_instance && Rerunable()) _instance->Destroy();
    _instance = Instantiate(*_template);
    co_await NextFrame();
    const Ref<InitializableSceneComponent> component =
        _instance ? _instance->GetComponent<InitializableSceneComponent>() : nullptr;
    while (component && !component->Initialized()) co_await NextFrame();
    co_return Result::Initialized;
}

DESCRIBE(InitializationTemplate) {
    Field<&Self::_template>();
}

}
