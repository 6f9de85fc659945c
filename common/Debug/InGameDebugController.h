#pragma once
#include "common/Namespaces.h"
#include "engine/Animation/Easing.h"
#include "engine/Scene/Component.h"

namespace Engine {
class TextField;
}

namespace Common {

// The testers' panel in a level: it slides in from the edge, goes to other levels, and wins or loses this one.
class InGameDebugController : public Component {
    DESCRIBED(InGameDebugController, Component)
public:
    static constexpr float OFFSCREEN_DISTANCE = 250, LEVEL_SELECT_OFFSCREEN_DISTANCE = 500;

    void AnimateDebugPanel();
    void SlideInUI() { Slide(_main, true); }
    virtual void SlideOutUI();
    void OpenLevelSelect() { Slide(_levelSelect, !_levelSelect.isOpen); }

    void GoToPreviousLevel();
    void GoToNextLevel();
    void ReloadLevel();
    void LoadLevel(); // whose number was typed
    void WinLevel();
    void LoseLevel();

protected:
    struct Drawer {
        Ref<SceneObject> panel;
        Vector2 start, target; // hidden and shown
        bool isOpen = false;
    };

    void OnStarted() override;
    static Drawer MakeDrawer(SceneObject& panel, float wayDown);
    void Slide(Drawer& drawer, bool open);

private:
    void GoTo(int levelsCompleted);

    Easing _uiInOutCurve = Easing::Linear;
    float _slideTime = 0.5f;
    Ref<SceneObject> _debugPanel, _levelSelectPanel;
    Ref<TextField> _levelSelectInput;
    Drawer _main, _levelSelect;
    std::string _activeGameMode;
    int _numLevelsCompleted = 0;
};

}
