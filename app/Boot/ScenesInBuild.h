#pragma once
#include "common/Namespaces.h"

namespace Snorb {

// The game's scenes; each is loaded by its name.
enum class ScenesInBuild { StubScene, TitleScene, MainMenuScene, Match3, MainMenuDebugScene };
// Those that stay beside the menu and the levels.
enum class AreaScenesInBuild { AreaScene };

}
