#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/Singletons/InstanceSlot.h"
#include "engine/Localisation/LocalisedText.h"

namespace Common {
class CounterUI;
class FlyToTargetUI;
class WinStreakMultiplierUI;
}
namespace Engine {
class Animator;
class Image;
class Text;
}

namespace Match3 {

class EndGameBottomPanel;

// The result of a won level. Whichever way the player closes it, the level is over.
class LevelCompleteDialog : public BasePopupDialogController {
    DESCRIBED(LevelCompleteDialog, BasePopupDialogController)
public:
    static LevelCompleteDialog* Instance() { return _instance.Get(); }

    using BasePopupDialogController::OpenDialog;
    void OpenDialog(const std::string& gameMode);
    void SetCompleteCallback(std::function<void()> callback) { _callback = std::move(callback); }
    // The win streak can grow no more: its multiplier flies in after the delay.
    void ShowStreakMax(SceneObject& flyingUIOrigin, float delaySeconds);
    virtual void OnClick();

protected:
    void OnCreated() override;
    void OnStarted() override;

private:
    void ShowBottomPanel();
    Routine FlyMultiplier(Ref<SceneObject> origin, float delaySeconds);
    void OnMultiplierLanded();

    static inline InstanceSlot<LevelCompleteDialog> _instance;
    Ref<Button> _xButton, _continueButton;
    Ref<Text> _levelText;
    LocalisedText _levelPrefix, _randomModeName; // the prefix has a place for the number
    // A level of a variant, such as an area's bonus level, has no number and brings no star but a prize of its own:
    // an unseen image, which may choose its picture as it is switched on.
    LocalisedText _variantName;
    Ref<Image> _variantPrize;
    float _randomModeStarHue = 0;         // the levels after the last one bring stars of another colour
    std::vector<Ref<Image>> _prizeImages; // of each celebration
    Ref<CounterUI> _coins;                // that the level has brought
    Ref<SceneObject> _scaleableParent;
    bool _scaleOnAwake = false; // its animation begins at nothing
    std::string _sfx = "level_complete_dialog";

    Ref<EndGameBottomPanel> _endGameBottomPanelTemplate;
    Ref<SceneObject> _endGameBottomPanelParent;
    Ref<SceneObject> _dialogTransform; // makes room for the panel
    bool _useOffsetForDefaultWinStreakUI = false;
    float _yOffsetWithAlternateWinStreakUI = 0;

    Ref<SceneObject> _streakMax, _defaultCelebration;
    Ref<FlyToTargetUI> _streakMaxMultiplierFlyingUI;
    Ref<WinStreakMultiplierUI> _streakMaxMultiplier;
    Ref<Animator> _streakMaxAnimator;
    std::string _streakMaxContentsTrigger = "BounceContents";
    std::function<void()> _callback;
};

}
