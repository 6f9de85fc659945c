#pragma once
#include "common/Namespaces.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

enum class MainMenuPageType { LEFT, CENTER_LEFT, CENTER, CENTER_RIGHT, RIGHT };

// One button of the bar below the main menu's pages.
class MainMenuPageButton : public Button {
    DESCRIBED(MainMenuPageButton, Button)
public:
    enum class State { NONE, UNLOCKED, LOCKED };

    MainMenuPageType NextPage = MainMenuPageType::CENTER;

    // What code had added to its click goes.
    virtual void Init(State lockState, std::function<void(int)> unlockedAction,
                      std::function<void()> lockedAction);
    void SetState(State lockState);

protected:
    virtual void OnUnlockedClick();
    virtual void OnLockedClick();

private:
    void OnClick();

    Ref<SceneObject> _unlockedVisuals, _lockedVisuals;
    std::function<void(int)> _unlockedAction;
    std::function<void()> _lockedAction;
    State _lockState = State::NONE;
};

}
