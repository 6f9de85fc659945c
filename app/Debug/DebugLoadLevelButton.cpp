#include "app/Debug/DebugLoadLevelButton.h"

#include "engine/Core/Describe.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

void DebugLoadLevelButton::LoadDebugLevel() {
    if (!ProgressionHandler::Exists()) return;
    if (auto* player = PKXProgressionHandler::Instance()) player->LoadDebugLevel = true;
}

DESCRIBE(DebugLoadLevelButton) {
    Operation<&Self::LoadDebugLevel>();
}

}
