#pragma once
#include "common/Namespaces.h"
#include "engine/Animation/Tween.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Button;
class CanvasGroup;
class Slider;
class Text;
}

namespace Common {

class BaseWinStreakDescriptionDialog;

// Base of the bars that show the win streak which earns a bonus: in the menu as it is, after a level from
// what it was to what has become of it. Nothing changes while the feature is locked.
class BaseWinStreakProgressBarUI : public Component {
    DESCRIBED(BaseWinStreakProgressBarUI, Component)
public:
    // The group is that of the dialog below, which gives way to the description. Immediate: the bar fills at
    // once, not when UpdateProgressBar is called.
    void InitFromMainMenu(bool showDescriptionButton, CanvasGroup* priorDialogGroup,
                          bool updateProgressImmediate) {
        Init(false, false, showDescriptionButton, priorDialogGroup, updateProgressImmediate);
    }
    void InitFromGame(bool didWin, bool showDescriptionButton, CanvasGroup* priorDialogGroup,
                      bool updateProgressImmediate) {
        Init(true, didWin, showDescriptionButton, priorDialogGroup, updateProgressImmediate);
    }
    void UpdateProgressBar();

    void OnOpenDescription();
    void OnCloseDescription();

protected:
    void OnCreated() override;
    void OnFrame() override;

    virtual int FullStreak() const = 0;
    // Before ShowStreak is first called for this level or menu.
    virtual void Prepare() {}
    virtual void ShowStreak(int from, int to) = 0;
    virtual int DescribedStreak() const = 0;

    bool inGame = false;
    int currStreak = 0, previousStreak = 0;
    float progressBarUpdateTime = 0.5f;

private:
    void Init(bool fromInGame, bool didWin, bool showDescriptionButton, CanvasGroup* priorDialogGroup,
              bool updateProgressImmediate);
    void ShowText(int streak);
    void SetDialogBelow(bool shown);

    Ref<Slider> _progressSlider;
    Ref<Text> _progressText;
    Ref<Button> _descriptionButton;
    Ref<BaseWinStreakDescriptionDialog> _descriptionDialogTemplate, _descriptionDialog;
    Ref<CanvasGroup> _selfGroup, _priorDialogGroup;
    int _start = 0, _target = 0;
    TweenClock _fill;
};

}
