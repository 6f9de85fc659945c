/*
 * Shows a step of the win streak's bar as the current one, by switching lists of objects on and
 * off. In the game the first animation step is played, after its delay; in the menu it is put
 * straight into its end pose. In both cases the markers are taken over first.
 */
#include "match3/WinStreak/AnimatedWinStreakAlternateStepUI.h"

#include "engine/Core/Describe.h"

namespace Match3 {

static void SetActive(const std::vector<Ref<SceneObject>>& objects, bool isActive) {
    for (SceneObject* object : objects) {
        // Empty entries in the lists are skipped.
        if (object != nullptr) object->SetActive(isActive);
    }
}

// What is to appear later is hidden from the beginning, whatever the scene had set.
void WinStreakAnimationStep::OnCreated() {
    SetActive(ActivateBeforeAnimation, false);
    SetActive(ActivateAfterAnimation, false);
}

void WinStreakAnimationStep::PlayStep() {
    // Without a delay the objects change within this call, not in a routine.
    if (DelayBeforeAnimation <= 0) return SetToStartPose();
    StartRoutine(Play());
}

Routine WinStreakAnimationStep::Play() {
    co_await Seconds(DelayBeforeAnimation);
    SetToStartPose();
}

void WinStreakAnimationStep::SetToStartPose() {
    SetActive(ActivateBeforeAnimation, true);
    SetActive(DeactivateBeforeAnimation, false);
}

void WinStreakAnimationStep::SetToEndPose() {
    // The end pose builds on the start pose, and the later lists win: an object in both
    // ActivateBeforeAnimation and DeactivateAfterAnimation ends up hidden. This order lets the
    // menu skip the playing.
    SetToStartPose();
    SetActive(ActivateAfterAnimation, true);
    SetActive(DeactivateAfterAnimation, false);
}

void AnimatedWinStreakAlternateStepUI::TakeMarkers(SceneObject* markerBackground,
                                                   SceneObject* markerForeground) {
    // The markers move together or not at all: if either parent is absent, both stay where they
    // are.
    if (MarkerBackgroundParent != nullptr && MarkerForegroundParent != nullptr)
        MarkAsCurrent(markerBackground, markerForeground);
}

void AnimatedWinStreakAlternateStepUI::MarkAsCurrent_InGame(SceneObject* markerBackground,
                                                            SceneObject* markerForeground) {
    TakeMarkers(markerBackground, markerForeground);
    if (!animationsChain.empty()) animationsChain.front()->PlayStep();
}

void AnimatedWinStreakAlternateStepUI::MarkAsCurrent_MainMenu(SceneObject* markerBackground,
                                                              SceneObject* markerForeground) {
    TakeMarkers(markerBackground, markerForeground);
    if (!animationsChain.empty()) animationsChain.front()->SetToEndPose();
}

DESCRIBE(WinStreakAnimationStep) {
    Field<&Self::DelayBeforeAnimation>();
    Field<&Self::ActivateBeforeAnimation>();
    Field<&Self::ActivateAfterAnimation>();
    Field<&Self::DeactivateBeforeAnimation>();
    Field<&Self::DeactivateAfterAnimation>();
}

DESCRIBE(AnimatedWinStreakAlternateStepUI) {
    Field<&Self::animationsChain>();
}

}
