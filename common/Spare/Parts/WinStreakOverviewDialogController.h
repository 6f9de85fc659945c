#pragma once
#include "common/Dialogs/BasePopupDialogController.h"

namespace Engine {
class Text;
}

namespace Common {

class WinStreakAlternateProgressBarUI;
class WinStreakCTAButton;

// The player's streak, his best one, and the steps. Its button leads to what was set with SetOnOpenDialog.
class WinStreakOverviewDialogController : public BasePopupDialogController {
    DESCRIBED(WinStreakOverviewDialogController, BasePopupDialogController)
public:
    void OpenDialog() override;
    void OnPlayButtonPress();

private:
    Ref<WinStreakAlternateProgressBarUI> _progressBar;
    Ref<WinStreakCTAButton> _winStreakButton;
    Ref<Text> _currentStreakText, _allTimeStreakText;
};

// Shows the streak as one of several pictures, from a streak of 0 on. It looks at it once.
class WinStreakProgressDisplayUI : public Component {
    DESCRIBED(WinStreakProgressDisplayUI, Component)
protected:
    void OnCreated() override;

private:
    std::vector<Ref<SceneObject>> _displays;
    Ref<Text> _streakText, _countDownText; // the second counts the wins to the last picture
};

}
