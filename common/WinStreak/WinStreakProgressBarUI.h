#pragma once
#include "common/WinStreak/BaseWinStreakProgressBarUI.h"

namespace Common {

// The streak as a gift that grows: one picture for each number of wins.
class WinStreakProgressBarUI : public BaseWinStreakProgressBarUI {
    DESCRIBED(WinStreakProgressBarUI, BaseWinStreakProgressBarUI)
protected:
    int FullStreak() const override;
    void ShowStreak(int from, int to) override;
    int DescribedStreak() const override { return currStreak; }

private:
    Ref<SceneObject> _giftGraphicsParent; // its children are the pictures, from a streak of 0 on
};

}
