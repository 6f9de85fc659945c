#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Engine {
class Animator;
class Camera;
class Canvas;
struct Sprite;
}

namespace Common {

class QuitPanelController;

// The small column of buttons that flies in over the gear of a level: sound effects, music, and leaving. The
// level makes it, tells it what leaving means, and hears when it opens and closes.
class InGameSettingsMenuController : public Component {
    DESCRIBED(InGameSettingsMenuController, Component)
public:
    enum class SettingsButtonType { NONE, SETTINGS, SFX, MUSIC, QUIT };
    // Triggers of the animator; it is at REST when its menu is neither coming nor going.
    enum class AnimationState { REST, OPEN, CLOSE };

    struct SettingsButton {
        RECORD(SettingsButton)
        Common::InGameSettingsMenuController::SettingsButtonType SettingsButtonType =
            Common::InGameSettingsMenuController::SettingsButtonType::NONE;
        Ref<SceneObject> ButtonRect;
    };

    static InGameSettingsMenuController* Instance() { return _instance.Get(); }

    // The gear can't be pressed before SetUp.
    void Init(Camera* camera, int sortingOrder, SceneObject* gear);
    void SetUp(std::function<void()> quitCallback);
    void AddSettingsOpenListener(std::function<void()> callback) { _onOpenSettings = std::move(callback); }
    void AddSettingsCloseListener(std::function<void()> callback) { _onCloseSettings = std::move(callback); }
    void SkinButtonBacking(SettingsButtonType type, const Sprite* sprite);

    bool IsOpen() const { return _parent->ActiveSelf(); }
    bool IsClosing() const { return _isClosing; }
    bool IsAskingWhetherToQuit() const { return IsOpen() && !_buttonsParent->ActiveSelf(); }
    // While a level ends there is no menu: one that is open closes. SetUp makes it available again.
    void SetAvailable(bool isAvailable);
    void OnOpenSettings();
    void OnCloseSettings();
    void OnClickQuit();
    // A switch that is on means silence.
    void OnSfxToggleChanged(bool isOn);
    void OnMusicToggleChanged(bool isOn);

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    SceneObject* Find(SettingsButtonType type) const;
    void SetUpToggle(SettingsButtonType type, bool isSoundOn, void (Self::*onChanged)(bool));
    QuitPanelController* QuitPanel() const;
    void LayOut();
    void HideQuitPanels();
    void SetButtonsInteractable(bool interactable);
    Routine FlyIn();
    Routine Fly(size_t index, bool isIn, bool isLast);
    void OnRest();

    static inline InstanceSlot<InGameSettingsMenuController> _instance;

    Ref<Canvas> _canvas;
    Ref<SceneObject> _parent, _buttonsParent; // all of the menu; its column
    Ref<QuitPanelController> _quitPanelController, _quitPanelAlternateController;
    bool _doCodeSetupAndAnimations = true; // else the animator alone moves the column
    std::vector<SettingsButton> _settingsButtons;
    float _verticalSpacing = 200;
    float _moveSpeed = 20; // world units a second
    float _animateInDelay = 0.1f;
    float _overShootDist = 0.2f; // further for buttons further down
    Ref<Animator> _animator;

    Ref<SceneObject> _gear;
    std::vector<Vector3> _defaultPositions; // where each button flies from
    std::function<void()> _onOpenSettings, _onCloseSettings;
    bool _isClosing = false, _isAvailable = true;
};

}
