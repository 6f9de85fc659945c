#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {
class BaseWinStreakProgressBarUI;
}
namespace Engine {
class Animator;
class AnimatorStateHandler;
class CanvasGroup;
class Image;
}

namespace Match3 {

// Shows below a level's last dialog what has become of the win streak. It is not seen where the player has
// none yet.
class EndGameBottomPanel : public Component {
    DESCRIBED(EndGameBottomPanel, Component)
public:
    // SHOW is the trigger that brings the panel in, DONE the number of the state in which it stands.
    enum class AnimationState { NONE, SHOW, DONE };

    // Adds the panel to a dialog, which moves to that height if the panel needs the room.
    static void Show(const EndGameBottomPanel* panelTemplate, SceneObject& parent, bool didWin,
                     SceneObject* dialog, bool makesRoom, float dialogHeight);

    void ShowWinStreak(bool didWin, bool showDescriptionButton, CanvasGroup* priorDialogCanvasGroup);
    void ShowPanel();
    void DoWinStreak();

protected:
    void OnCreated() override;

private:
    static bool UsesAlternateSystem();
    BaseWinStreakProgressBarUI* ActiveBar() const;
    void ShowActiveBar();

    Ref<Animator> _bottomPanelAnimator;
    Ref<AnimatorStateHandler> _bottomPanelAnimatorStateHandler;
    Ref<BaseWinStreakProgressBarUI> _winStreakProgressBarUI, _winStreakAlternateProgressBarUI;
    Ref<Image> _panelBackground;
    bool _hidePanel = false;
};

}
