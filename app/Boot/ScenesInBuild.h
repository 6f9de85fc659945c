#pragma once
#include "common/Namespaces.h"

namespace Snorb {

// Scenes, each loaded by its name. StubScene and MainMenuDebugScene have no file.
enum class ScenesInBuild { StubScene, TitleScene, MainMenuScene, Match3, MainMenuDebugScene };
// Those that stay beside the menu and the levels.
enum class AreaScenesInBuild { AreaScene };

}
