/*
 * Runs the callback that fits the new visibility, at most once for each time it was set.
 */
#include "common/Spare/Parts/MaskableGraphicOffscreenCallbackHandler.h"

#include "engine/Core/Describe.h"

namespace Common {

void MaskableGraphicOffscreenCallbackHandler::OnViewChanged(bool isInView) {
    // The slot is emptied before the call, so a callback may set its own successor.
    if (const auto callback = std::exchange(isInView ? _onVisibleCallback : _onInvisibleCallback, nullptr))
        callback();
}

DESCRIBE(MaskableGraphicOffscreenCallbackHandler) {}

}
