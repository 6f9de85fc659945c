#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {
class BasePopupDialogController;
class CounterUI;
}
namespace Engine {
class Button;
}

namespace Snorb {

class LevelSelectGoal;
class StageSelectButtonController;

// The menu: what the player owns, and the way into his next level. When he comes from a level that he has
// won, its coins and its star fly to their counters; they are his already.
class StartScreen : public Component {
    DESCRIBED(StartScreen, Component)
protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    void ShowNextLevel();
    void WelcomeBack();
    void StartNextLevel();
    void OpenLives();
    void OpenOnce(Ref<BasePopupDialogController>& dialog, const BasePopupDialogController* dialogTemplate);

    Ref<CounterUI> _coins, _stars;
    Ref<SceneObject> _goals; // of the next level
    Ref<LevelSelectGoal> _goalTemplate;
    Ref<Button> _play, _settings, _lives;
    Ref<StageSelectButtonController> _difficulty;
    Ref<BasePopupDialogController> _settingsTemplate, _outOfLivesTemplate;
    Ref<BasePopupDialogController> _settingsDialog, _outOfLivesDialog;
    bool _isWelcome = false;
};

}
