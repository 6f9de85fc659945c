#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Engine {
class Canvas;
}

namespace Common {

class HorizontalPageSwipingScrollRect;

// Locks and unlocks the main menu as a whole, and jumps between its pages. It stands in the main menu's scene
// and goes with it. The lock is a switch, not a count: whoever closes a dialog unlocks the menu, also when
// another one is still open. Whoever locks must unlock; should what he waits for never come, the lock ends by itself.
class MainMenuInputController : public Component {
    DESCRIBED(MainMenuInputController, Component)
public:
    static constexpr int HomePageIndex = 2;
    static constexpr float LongestLock = 60; // seconds in which nothing lies over the menu

    static MainMenuInputController* Instance() { return _instance.Get(); }

    bool IsInputEnabled() const { return _isInputEnabled; }
    void EnableMainMenuInput() { SetInput(true); }
    void DisableMainMenuInput() { SetInput(false); }

    // Whether the menu rests on the page that it starts on.
    bool IsMainMenuOnHomePage() const;
    // Whether no screen and no dialog lies over the pages.
    bool IsMainMenuOnTop() const;
    void GoToHomePageImmediate() { GoToPageImmediate(HomePageIndex); }
    void GoToPageImmediate(int pageIndex);
    int CurrentPage() const;
    std::string GetCurrentPageName() const;

    // The bar with the buttons of the pages.
    Component* MenuBarCanvas() const { return _menuBarCanvas; }

protected:
    void OnCreated() override { _instance.TakeOrDestroy(*this); }
    void OnFrame() override;

private:
    void SetInput(bool enabled);

    static inline InstanceSlot<MainMenuInputController> _instance;

    std::vector<Ref<Canvas>> _mainMenuInputReceivers;
    Ref<HorizontalPageSwipingScrollRect> _mainMenuScrollView;
    Ref<Component> _menuBarCanvas;
    bool _isInputEnabled = true;
    float _lockedSeconds = 0;
};

}
