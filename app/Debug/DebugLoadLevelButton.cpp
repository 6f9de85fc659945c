/*
 * Sets a flag on the progression handler when the operation is called; no level is loaded here.
 */
#include "app/Debug/DebugLoadLevelButton.h"

#include "engine/Core/Describe.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

void DebugLoadLevelButton::LoadDebugLevel() {
    PKXProgressionHandler::Instance()->LoadDebugLevel = true;
}

DESCRIBE(DebugLoadLevelButton) {
    Operation<&Self::LoadDebugLevel>();
}

}
