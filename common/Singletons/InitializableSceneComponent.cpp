/*
 * Describes the base component, which adds no content fields of its own.
 */
#include "common/Singletons/InitializableSceneComponent.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(InitializableSceneComponent) {}

}
