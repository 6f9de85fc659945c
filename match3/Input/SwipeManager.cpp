/*
 * Hands the start, check and stop of a drag on to the one selected swiping component; with none
 * selected, each of these calls is logged and a check answers NONE.
 */
#include "match3/Input/SwipeManager.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"

namespace Match3 {

void SwipeManager::SetSwipeMode(Match3Swiping* mode, std::string_view name) {
    // A way that is not found leaves the one chosen before in use.
    if (mode == nullptr) {
        Log::Error("Cannot find swiping implementation: " + std::string(name));
        return;
    }
    CurrentSwipeMode = mode;
}

Match3Swiping* SwipeManager::Mode() const {
    if (CurrentSwipeMode == nullptr) Log::Error("No swiping implementation selected");
    return CurrentSwipeMode;
}

void SwipeManager::StartSwiping() {
    if (Match3Swiping* mode = Mode()) mode->StartSwiping();
}
Directions SwipeManager::CheckForSwipe() {
    Match3Swiping* mode = Mode();
    return mode != nullptr ? mode->CheckForSwipe() : Directions::NONE;
}
void SwipeManager::StopSwiping() {
    if (Match3Swiping* mode = Mode()) mode->StopSwiping();
}

DESCRIBE(SwipeManager) {
    Field<&Self::CurrentSwipeMode>();
}

}
