#include "common/Loading/SceneMarkers.h"

#include "engine/Core/Describe.h"

namespace Common {

DESCRIBE(DestroyOnCheatsDisabled) {}
DESCRIBE(EditorOnlySceneObject) {}

}
