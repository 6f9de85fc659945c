#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Button;
}

namespace Common {

// Explains the win streak over the dialog that shows its bar. The bar makes it and shows it.
class BaseWinStreakDescriptionDialog : public Component {
    DESCRIBED(BaseWinStreakDescriptionDialog, Component)
public:
    virtual void Init(int currStreak, std::function<void()> onCloseAction);

private:
    std::vector<Ref<Button>> _closeButtons;
};

// For the streak that is shown as gifts: the player's own gift is marked.
class WinStreakDescriptionDialog : public BaseWinStreakDescriptionDialog {
    DESCRIBED(WinStreakDescriptionDialog, BaseWinStreakDescriptionDialog)
public:
    void Init(int currStreak, std::function<void()> onCloseAction) override;

private:
    std::vector<Ref<SceneObject>> _activeBanners; // for a streak of 1, 2, ...
    Ref<Button> _playButton;
};

// For the streak that is shown as steps.
class WinStreakAlternateDescriptionDialog : public BaseWinStreakDescriptionDialog {
    DESCRIBED(WinStreakAlternateDescriptionDialog, BaseWinStreakDescriptionDialog)
};

}
