#include "common/Loading/SceneMarkers.h"

#include "engine/Core/Describe.h"
#include "engine/Platform/DebugOptions.h"

namespace Common {

void DestroyOnCheatsDisabled::OnCreated() {
    if (!Cheats::AreOn()) Owner().Destroy();
}

DESCRIBE(DestroyOnCheatsDisabled) {}
DESCRIBE(EditorOnlySceneObject) {}

}
