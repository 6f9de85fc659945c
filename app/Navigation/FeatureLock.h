#pragma once
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"
#include "engine/Tasks/Task.h"
#include "player/Features/FeatureLockService.h"

namespace Engine {
class Button;
class Image;
class Text;
}

namespace Snorb {

// Base of the widgets that show whether a feature is open. They look when they are enabled, after each level won,
// and when the server is back.
class FeatureLockView : public Component {
    DESCRIBED(FeatureLockView, Component)
protected:
    void OnEnabled() override { Refresh(); }
    void OnStarted() override;
    void OnFrame() override;
    virtual void Refresh() = 0;
    bool IsLocked() const { return _featureLockService.IsFeatureLocked(_featureId); }

    std::string _featureId;
    FeatureLockService _featureLockService;

private:
    bool _wasOffline = false;
};

// Shows one group of objects while its feature is open, and another while it is locked. It needs neither.
class FeatureLock : public FeatureLockView {
    DESCRIBED(FeatureLock, FeatureLockView)
protected:
    void Refresh() override;

private:
    Ref<SceneObject> _disableIfLockedRoot, _enableIfLockedRoot;
};

// Says at which level its feature opens, in the place of what it will show then.
class FeatureLockTextArea : public FeatureLockView {
    DESCRIBED(FeatureLockTextArea, FeatureLockView)
protected:
    void Refresh() override;

    Ref<Text> _unlockText;

private:
    Ref<SceneObject> _disableIfLockedRoot;
};

// Lets the button on its object be pressed only while its feature is open. What content has bound to the click runs
// once the game server has answered, where the feature needs it; code listens to `allowed` instead of the click.
class FeatureLockButton : public FeatureLockView {
    DESCRIBED(FeatureLockButton, FeatureLockView)
public:
    Event<> allowed;

    void CheckState() { Refresh(); }
    bool IsAskingServer() const { return _check.IsRunning(); }
    Button& GetButtonSafe() const;

protected:
    void OnCreated() override;
    void OnAppFocused(bool hasFocus) override;
    void Refresh() override;

private:
    void OnButtonClick();
    Task<void> AskServer();

    Ref<SceneObject> _lockVisual;
    Ref<Image> _disabledVisual;
    AnyTask _check;
};

}
