#pragma once
#include "common/WinStreak/WinStreakAlternateStepUI.h"

namespace Match3 {

// One moment of a step's celebration: some objects come, others go.
class WinStreakAnimationStep : public Component {
    DESCRIBED(WinStreakAnimationStep, Component)
public:
    void PlayStep();
    void SetToEndPose();
    // No moment leads on to another: only the first of a chain is played.
    void ChainNextAnimationStep(WinStreakAnimationStep* /*nextStep*/) {}
    void ChainNextEndPose(WinStreakAnimationStep* /*nextStep*/) {}

protected:
    void OnCreated() override;

private:
    using Objects = std::vector<Ref<SceneObject>>;
    Routine Play();
    void SetToStartPose();

    float DelayBeforeAnimation = 0;
    Objects ActivateBeforeAnimation, ActivateAfterAnimation, DeactivateBeforeAnimation,
        DeactivateAfterAnimation;
};

// A step of the streak's bar that celebrates when a level has reached it, and only shows that in the menu.
class AnimatedWinStreakAlternateStepUI : public WinStreakAlternateStepUI {
    DESCRIBED(AnimatedWinStreakAlternateStepUI, WinStreakAlternateStepUI)
public:
    void MarkAsCurrent_InGame(SceneObject* markerBackground, SceneObject* markerForeground) override;
    void MarkAsCurrent_MainMenu(SceneObject* markerBackground, SceneObject* markerForeground) override;

private:
    void TakeMarkers(SceneObject* markerBackground, SceneObject* markerForeground);
    std::vector<Ref<WinStreakAnimationStep>> animationsChain; // only the first is started
};

}
