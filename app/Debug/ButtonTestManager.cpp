/*
 * Writes an error line with its own name to the log whenever its one operation is called.
 */
#include "app/Debug/ButtonTestManager.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"

namespace Snorb {

void ButtonTestManager::TestButton() {
    Log::Error(Name() + " test behavior");
}

DESCRIBE(ButtonTestManager) {
    Operation<&Self::TestButton>();
}

}
