#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "engine/Localisation/LocalisedText.h"
#include "match3/GameMode/GameModeBase.h"

namespace Common {
struct BoosterOrPowerupInfo;
class BoosterShopPopup;
class BoosterToggle;
}
namespace Engine {
class Animator;
class CanvasGroup;
class Image;
class Text;
}

namespace Match3 {

class EndGameBottomPanel;

// One goal of the lost level: reached, or missed by so many.
class TryAgainGoal : public Component {
    DESCRIBED(TryAgainGoal, Component)
public:
    void SetImage(const LevelGoalWithStatus& goal);

private:
    Ref<SceneObject> _goalFailedMarker, _goalCompletedMarker;
    Ref<Image> _goalImage;
    Ref<Text> _remainingText;
};

// The level is lost: shows which goals were missed, and lets the player try again or leave. What that means
// is up to those who show it.
class TryAgainDialog : public BasePopupDialogController {
    DESCRIBED(TryAgainDialog, BasePopupDialogController)
public:
    void SetUp(const std::string& gameMode, const std::vector<LevelGoalWithStatus>& goalsWithStatus);
    // One for each boost by number from 1.
    std::vector<Ref<BoosterToggle>>
    CreateBoosterToggles(int numBoosters, const std::vector<BoosterOrPowerupInfo>& boosterInfos);
    void Show(std::function<void()> tryAgainCallback, std::function<void()> cancelCallback);
    // It steps aside for another dialog, and comes back.
    void Show();
    void Hide() { HideDialog(); }

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnDestroyed() override;

    virtual int GetCurrentLevel(const std::string& gameMode);
    virtual void OnTryAgain() { TryAgainAction(); }
    virtual void OnCancel() { CancelAction(); }
    void TryAgainAction();
    void CancelAction();

private:
    void ShowLives();

    Ref<Button> _tryAgainButton, _cancelButton;
    Ref<Text> _levelText;
    Ref<SceneObject> _endlessLives, _livesLeft; // one of them is shown
    Ref<Animator> _lostLife;                    // its heart is grey, with "-1", while LOST
    Ref<Text> _livesLeftText;
    LocalisedText _levelPrefix, _randomModeName; // the prefix has a place for the number
    Ref<TryAgainGoal> _goalTemplate;
    Ref<SceneObject> _goalsParent;
    Ref<BoosterToggle> _boosterToggleTemplate;
    Ref<BoosterShopPopup> _boosterShopTemplate, _boosterShopPopup;
    Ref<CanvasGroup> _mainPanelCanvasGroup; // gives way to the shop
    Ref<SceneObject> _boosterToggleParent;
    Ref<EndGameBottomPanel> _endGameBottomPanelTemplate;
    Ref<SceneObject> _endGameBottomPanelParent;
    Ref<SceneObject> _mainDialogRect; // makes room for the panel
    bool _useOffsetForDefaultWinStreakUI = false;
    float _yOffsetWithAlternateWinStreakUI = 0;

    int _currLevel = 0, _livesAfterLoss = 0;
    std::function<void()> _tryAgainCallback, _cancelCallback;
};

}
