#pragma once
#include "common/WinStreak/BaseWinStreakProgressBarUI.h"

namespace Engine {
class ViewWatcher;
}

namespace Common {

class WinStreakAlternateStepUI;
class WinStreakMultiplierUI;

// The streak as a row of steps, with a marker on the one that the player has reached.
class WinStreakAlternateProgressBarUI : public BaseWinStreakProgressBarUI {
    DESCRIBED(WinStreakAlternateProgressBarUI, BaseWinStreakProgressBarUI)
protected:
    int FullStreak() const override { return int(_steps.size()); }
    void Prepare() override;
    void ShowStreak(int from, int to) override;
    int DescribedStreak() const override { return 0; }

private:
    void SetupMenuGraphic(int streak);
    void SetupInGameGraphic(int currentStreak, int targetStreak);
    void ActivateNoStreakDisplays(bool active);
    void ActivateLossDisplay(bool isLossMarkerInView);
    bool IsCurrent(int step, int streak) const;

    static constexpr int CelebratedStreak = 5;

    std::vector<Ref<WinStreakAlternateStepUI>> _steps;
    bool _noStepsIntro = true; // without a streak the first step waits until the bar has filled
    Ref<SceneObject> _markerBackground, _markerForeground;
    Ref<SceneObject> _markerBackgroundLoss; // where a streak was lost
    Ref<ViewWatcher> _markerBackgroundLossWatcher;
    std::vector<Ref<SceneObject>> _noStreakDisplay;
    Ref<WinStreakAlternateStepUI> _lossDisplay;
    Ref<WinStreakMultiplierUI> _multiplierUI;
};

}
