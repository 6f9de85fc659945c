/*
 * Shows or hides a step's contents and hangs the streak markers under the step's own two parents,
 * resetting their placement so that they land here.
 */
#include "common/WinStreak/WinStreakAlternateStepUI.h"

#include "engine/Core/Describe.h"

namespace Common {

void WinStreakAlternateStepUI::DisplayContents(bool display) {
    if (Contents != nullptr) Contents->SetActive(display);
}

void WinStreakAlternateStepUI::MarkAsCurrent(SceneObject* markerBackground, SceneObject* markerForeground) {
    // A marker that is none is skipped, and the other still moves.
    if (markerBackground != nullptr) markerBackground->SetParent(MarkerBackgroundParent, Placement::Reset);
    if (markerForeground != nullptr) markerForeground->SetParent(MarkerForegroundParent, Placement::Reset);
}

DESCRIBE(WinStreakAlternateStepUI) {
    Field<&Self::MarkerBackgroundParent>();
    Field<&Self::MarkerForegroundParent>();
    Field<&Self::Contents>();
}

}
